// A cell with a thing that the player gains or looks at.
#pragma once
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/widgets/pop_up.h"

struct ItemVo;

// A box with a thing's name and description; the next press closes it.
class ItemTip : public PopUp {
 public:
  void Show(const std::string& name, const std::string& desc, Vec3 position);

  FIELDS(itemName, itemDesc)

 private:
  Handle<Text> itemName, itemDesc;
};

class ItemRewardItem : public Component {
 public:
  static constexpr bool noName = false, noEffect = false, evenOne = true;
  // Trinkets that are not in allLockAccessorys show the map that leads to them.
  void SetData(uint32_t itemId, uint32_t num, bool showName = true, bool showEffect = true,
               const std::vector<uint32_t>* allLockAccessorys = nullptr, bool showOneNum = false);
  void SetPale(bool isPale) { itemIcon->color.a = isPale ? 0.35f : 1; }
  void Clear();
  void OnClick();

  FIELDS(itemIcon, itemName, itemNum, itemTip)
  OPERATIONS(OnClick)

 private:
  Handle<Image> itemIcon;
  Maybe<Text> itemName;
  Handle<Text> itemNum;
  Maybe<ItemTip> itemTip;
  const ItemVo* itemVo = nullptr;
};
