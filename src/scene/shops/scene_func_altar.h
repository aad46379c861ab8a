// The element altar sells elements for the run's gold.
#pragma once
#include "core/commands/process_action_util.h"
#include "data/tables/item_tables.h"

// One of its offers.
class SceneFuncAltarItem : public BaseObject {
 public:
  explicit SceneFuncAltarItem(Ptr<MapRoom> mapRoom_) : BaseObject(mapRoom_) { mapRoom = mapRoom_; }

  Ptr<const ItemVo> itemVo;  // none on an empty stand
  uint32_t costMoney = 0;

  void PickElement() {}
  void UpdateLogic() override {
    BaseObject::UpdateLogic();
    ProcessActionUtil::CheckAction(this, SceneEventType::AltarEvent);
  }
  void Kill() override {
    BaseObject::Kill();
    ProcessActionUtil::CancelAction(this);
  }
};
