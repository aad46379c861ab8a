// Three cards with a weapon each. Of the first draw he keeps one; later draws cost dewdrops, and he keeps all three.
#include "core/services/event_type.h"
#include "data/player/client_data_util.h"
#include "data/tables/cells.h"
#include "data/tables/gear_tables.h"
#include "data/tables/shop_tables.h"
#include "data/tables/text_keys.h"
#include "data/tables/tuning.h"
#include "engine/animation/tween.h"
#include "engine/random.h"
#include "engine/routine.h"
#include "net/services/platform_services_manager.h"
#include "ui/menus/weapons/weapon_item.h"

using namespace Menu;
using GameOldProto::Weapon;

namespace {
// Of different kinds, each with three elements.
Weapons DrawWeapons(size_t count) {
  std::vector<uint32_t> pool;
  for (const WeaponVo& row : WeaponCFG::items)
    if (row.ElementCount == 3) pool.push_back(row.Id);
  Weapons drawn;
  // Compared before it is lowered, so a count of 0 draws nothing although the type is unsigned.
  while (count-- > 0) {
    int index = RandomInt(0, int(pool.size()));
    *drawn.Add() = ClientDataUtil::GetRandomWeapon(pool.at(size_t(index)));
    // A drawn kind leaves the pool, so it cannot come twice. The pool must therefore hold at least
    // as many kinds as are asked for.
    pool.erase(pool.begin() + index);
  }
  return drawn;
}

class WeaponCardItem : public WeaponItem {
 public:
  void TurnDown() {
    // Routine and tweens are stopped first; an opening still under way would otherwise go on
    // turning the card after the reset.
    StopRoutines(this);
    Tween::Stop(this);
    // An earlier opening has left the back at 90 degrees, edge on and invisible.
    backObj->euler = {};
    backObj->SetActive(true);
    for (Node* part : {frontObj, effect1, effect2, selectBtn}) part->SetActive(false);
  }
  void Deal(const Weapon& weapon) {
    bool isRare = weapon.elements_size() > 2;
    // Must precede StartRoutine, because it stops the routines of this card.
    TurnDown();
    Show(weapon);
    rareBg->SetActive(isRare);
    StartRoutine(this, OpenCard(isRare));
  }
  MORE_FIELDS(WeaponItem, rareBg, backObj, frontObj, effect1, effect2, selectBtn)

 private:
  static constexpr float quarterTurnSeconds = 0.2f;

  // Returns the tween so that the caller can attach what follows the turn.
  Tween& Turn(Node* side, float from, float to) {
    side->euler.y = from;
    return Tween::Value(this, from, to, quarterTurnSeconds, [side](float degrees) { side->euler.y = degrees; });
  }
  Routine OpenCard(bool isRare) {
    co_await Wait(0.2f);
    // The sides are swapped while the back stands edge on at 90 degrees, so the change is not
    // seen; the front then turns from 90 to 0. Wait and both turns take 0.2 seconds each, 0.6 in
    // all.
    Turn(backObj, 0, 90).OnComplete([this, isRare] {
      effect1->SetActive(true);
      effect2->SetActive(isRare);
      selectBtn->SetActive(!IsFirstDrawOver());
      backObj->SetActive(false);
      frontObj->SetActive(true);
      Turn(frontObj, 90, 0);
    });
  }

  Handle<Node> rareBg, backObj, frontObj, effect1, effect2, selectBtn;
};

class WeaponCardView : public WeaponWindow {
 public:
  void OnShown() override {
    for (WeaponCardItem* card : weaponCardItems) card->TurnDown();
    title->ShowKey(IsFirstDrawOver() ? Texts::DrawAWeapon : Texts::GiftFromTheSmith);
    costTxt->text = ParameterText(Tuning::WeaponDrawPrice);
    for (Node* part : {equipBtn, bagBtn, costObj}) part->SetActive(IsFirstDrawOver());
    ShowOffer(false);
    ShowBagFilling();
    for (const char* change : {EventType::SaleWeaponsSuccess, EventType::FreshShop})
      heard.Add(change, {this, &WeaponCardView::ShowBagFilling});
  }
  // Only now the cards are shown, and can turn.
  void SetParameters(const Parameters&) override {
    // Offers that were drawn but not yet chosen from are in the profile, so reopening the window
    // deals the same weapons again.
    if (DoOffersWait()) UpdateWeapons(Profile().randomweapons());
  }

  void RandomWeapon() { IsFirstDrawOver() ? DrawForDiamonds() : DrawFirst(); }
  void SelectIndex(int index) {
    // Once a weapon is taken the offers are gone, so a second click does nothing.
    if (!DoOffersWait()) return;
    *WeaponBag().Add() = Profile().randomweapons().at(index);
    // The weapon was copied into the drawer above, before the offers are cleared here. State,
    // drawer and offers then go into one save.
    Profile().set_randomweaponcount(firstPicked);
    Profile().clear_randomweapons();
    LocalData::SaveUserData();
    EventSystem::DispatchEvent(EventType::UpdateWorldKey);
    OpenWeaponEquipView();
  }
  MORE_FIELDS(BaseView, title, desc, costTxt, costObj, equipBtn, bagBtn, weaponEffect, bagNum, randomBtn,
              weaponCardItems)
  MORE_OPERATIONS(WeaponWindow, RandomWeapon, SelectIndex)

 private:
  static bool DoOffersWait() {
    return Profile().randomweaponcount() == offersWait && !Profile().randomweapons().empty();
  }
  void ShowBagFilling() { bagNum->text = BagFilling(); }
  void ShowOffer(bool isChoosing) {
    randomBtn->SetActive(!isChoosing);
    desc->SetActive(isChoosing);
  }
  void UpdateWeapons(const Weapons& weapons) {
    // Needs at least one weapon per card.
    for (size_t card = 0; card < weaponCardItems.size(); card++) weaponCardItems[card]->Deal(weapons.at(int(card)));
    ShowOffer(!IsFirstDrawOver());
    Sound(Sounds::Appears);
  }

  void DrawFirst() {
    // While offers wait there is no new draw, so he cannot draw again for better ones.
    if (DoOffersWait()) return;
    *Profile().mutable_randomweapons() = DrawWeapons(weaponCardItems.size());
    Profile().set_randomweaponcount(offersWait);
    UpdateWeapons(Profile().randomweapons());
    LocalData::SaveUserData();
  }

  // One free place is enough for all three.
  void DrawForDiamonds() {
    uint32_t price = ParameterUInt(Tuning::WeaponDrawPrice);
    if (LocalData::Diamond() < price) return ShowToastOfKey(Texts::NotEnoughDewdrops), OfferShop(ShopTag::Diamond);
    // Tests the count before the draw only: with room for 50 and 49 held, three cards bring it to
    // 52.
    if (uint32_t(WeaponBag().size()) >= ParameterUInt(Tuning::WeaponDrawerSize))
      return ShowToastOfKey(Texts::DrawerIsFull);
    PlatformServicesManager::LogEvent("RandomWeapon");
    Weapons drawn = DrawWeapons(weaponCardItems.size());
    // The drawn weapons are captured by reference, so Pay has to run this callback before the
    // function returns.
    Pay(Currency::Diamond, price, [&drawn] {
      WeaponBag().MergeFrom(drawn);
      LocalData::SaveUserData();
    });
    // Runs on the window and not on a card, so TurnDown, which stops the routines of its card,
    // does not end it.
    StartRoutine(this, ShowGetWeaponEffect());
    UpdateWeapons(drawn);
    ShowBagFilling();
  }

  Routine ShowGetWeaponEffect() {
    // As long as a card takes to open, so the icons set off when the fronts are visible.
    co_await Wait(0.6f);
    // With three cards the delays are 0.3, 0.2 and 0.1 seconds, so the last card's icon flies
    // first.
    for (size_t card = 0; card < weaponCardItems.size(); card++)
      FlyToBag(*weaponCardItems[card]->weaponIcon, float(3 - card) * 0.1f);
  }
  void FlyToBag(const Image& icon, float delay) {
    Node* flier = Prefab::Copy(weaponEffect, node);
    flier->Get<Image>()->sprite = icon.sprite;
    // Set in world coordinates, because the copy hangs under the window while the icon belongs to
    // a card.
    flier->SetWorldPosition(icon.node->WorldPosition());
    Tween::MoveWorld(flier, bagBtn->WorldPosition().XY(), 0.5f)
        .Delay(delay)
        .OnStart([flier] {
          // Started with the flight and not before, so that a delayed icon keeps its size while it
          // waits; both then last 0.5 seconds.
          Tween::Scale(flier, {0.5f, 0.5f}, 0.5f);
        })
        .OnComplete([flier, bag = bagBtn] {
          // The copy is removed on arrival. The bag is captured separately, as its short swell and
          // return outlast the flier.
          flier->Destroy();
          Sound(Sounds::PickedUp);
          Tween::Scale(bag, {1.1f, 1.1f}, 0.1f).OnComplete([bag] { Tween::Scale(bag, {1, 1}, 0.1f); });
        });
  }

  Handle<Text> title, costTxt, bagNum;
  Handle<Node> desc, costObj, equipBtn, bagBtn, weaponEffect, randomBtn;
  std::vector<Handle<WeaponCardItem>> weaponCardItems;
};
}  // namespace

COMPONENT(WeaponCardItem);
COMPONENT(WeaponCardView);
