// Who carries which weapon. Every hero has exactly one, so taking one is always an exchange.
#include "actors/body/actor_data.h"
#include "core/services/event_type.h"
#include "data/player/client_data.h"
#include "data/tables/actor_tables.h"
#include "data/tables/language_manager.h"
#include "data/tables/text_keys.h"
#include "ui/menus/weapons/weapon_item.h"
#include "ui/widgets/scroll_list.h"

using namespace Menu;
using GameOldProto::Weapon;

namespace {
// Each cell keeps only its place and reads the weapon from the bag whenever it is drawn or tapped,
// so after a sort or an exchange it has to be drawn again.
class WeaponEquipItem : public WeaponCell {
 public:
  void SetData(int place, bool isSelected) {
    index = place;
    ShowWithCarrier(WeaponBag().at(index), isSelected);
  }
  void SelectItem();
  OPERATIONS(SelectItem)

 private:
  int index = 0;  // in the bag
};

class WeaponEquipView : public WeaponWindow {
 public:
  void OnCreated() override {
    scrollList->Init();
    scrollList->onItemRender = [this](int index, Node* cell) {
      // An empty currWeapon equals no index, so no cell is marked until he has chosen.
      cell->Get<WeaponEquipItem>()->SetData(index, index == currWeapon);
    };
  }
  void OnShown() override {
    tabGrid->Show([this](uint32_t actorId) {
      currActorId = actorId;
      UpdateActor();
    });
    weaponCardBtn->SetActive(IsFirstDrawOver());
    UpdateWeapons();
    heard.Add(EventType::SaleWeaponsSuccess, {this, &WeaponEquipView::UpdateWeapons});
  }

  void SelectItem(int index) {
    currWeapon = index;
    scrollList->ReBuild(false);
  }

  // The two change places, so that the old one is the selected one afterwards.
  void EquipWeapon() {
    if (!currWeapon) return ShowToastOfKey(Texts::TapWeaponFirst);
    Weapon& old = *ClientData::GetWeapon(currActorId);
    Weapon& chosen = WeaponBag().at(*currWeapon);
    // Swap exchanges the whole messages, the carrier's id included, while both references stay
    // where they are. So old now holds the chosen weapon and gets the hero's id, and chosen holds
    // the one he laid down and gets 0. Without the two lines below, each weapon would keep its
    // former carrier.
    old.Swap(&chosen);
    old.set_actorid(currActorId);
    chosen.set_actorid(0);
    LocalData::SaveUserData();
    if (ClientData::actorData->cfgId == currActorId) ClientData::UpdateActorData();
    UpdateActor();
    // The bag isn't sorted here, so currWeapon still names the same place, which now holds the
    // free old weapon.
    scrollList->ReBuild(false);
    for (Node* element : carried->elements->node->Children())
      if (element->IsActiveSelf()) ShowEffect("UI_UnlockEquipSlotOne", 2, element);
    Sound(Sounds::DressDone);
  }
  MORE_FIELDS(BaseView, tabGrid, actorName, actorRoot, carried, weaponNum, weaponCardBtn, scrollList)
  MORE_OPERATIONS(WeaponWindow, EquipWeapon)

 private:
  void UpdateActor() {
    actorName->text = Say(ActorCFG::items[currActorId].Name);
    carried->Show(*ClientData::GetWeapon(currActorId));
    ShowFigure(actorRoot, ClientData::GetActor(currActorId)->dressid());
  }
  void UpdateWeapons() {
    // Sorting moves weapons and a sale takes some away, so a place remembered from before could
    // name another weapon. It is dropped first.
    currWeapon.reset();
    SortWeapons();
    weaponNum->text = BagFilling();
    scrollList->SetChildCount(WeaponBag().size());
    scrollList->ReBuild(true);
  }

  Handle<HeroTabs> tabGrid;
  Handle<Text> actorName, weaponNum;
  Handle<Node> actorRoot, weaponCardBtn;
  Handle<WeaponItem> carried;
  Handle<ScrollList> scrollList;
  uint32_t currActorId = 0;
  std::optional<int> currWeapon;  // the place of a free one in the bag
};

void WeaponEquipItem::SelectItem() {
  // Carried weapons don't answer a tap, so currWeapon names a free one and an exchange can't take
  // a weapon from another hero.
  if (IsFree(WeaponBag().at(index))) node->GetInParents<WeaponEquipView>()->SelectItem(index);
}
}  // namespace

COMPONENT(WeaponEquipItem);
COMPONENT(WeaponEquipView);
