// Something on sale: it stands on its place and offers itself to the heroes beside it.
#pragma once
#include "actors/commands/process_action_util.h"
#include "core/simulation/usable.h"

struct AccessoryVo;

class ShopOffer : public BaseObject, public Usable {
 public:
  ShopOffer(Ptr<MapRoom> room, SceneEventType purchase) : BaseObject(room), purchase(purchase) { mapRoom = room; }

  static constexpr LVector2 leftStand{-0.4_lf, -0.1_lf}, rightStand{0.4_lf, -0.1_lf};  // from a shop with two

  void UpdateLogic() override;
  void OnRemoved() override { ProcessActionUtil::CancelAction(this); }

 protected:
  void Show(const std::string& resName, const std::string& iconName = "", uint32_t price = 0);
  static uint32_t Discounted(uint32_t price, const AccessoryVo& accessory);

 private:
  SceneEventType purchase;
};
