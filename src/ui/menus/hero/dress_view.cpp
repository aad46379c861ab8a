// The wardrobe: the dresses of the hero in play, to wear and to buy.
#include "actors/hero/actor_player.h"
#include "core/services/animation_name.h"
#include "core/services/event_type.h"
#include "data/player/client_data.h"
#include "data/player/client_data_util.h"
#include "data/player/profile_lists.h"
#include "data/tables/hero_tables.h"
#include "data/tables/language_manager.h"
#include "data/tables/shop_tables.h"
#include "data/tables/text_keys.h"
#include "ui/effects/sprite_animation.h"
#include "ui/menus/hero/dress_tip.h"

using namespace Menu;

namespace {
bool Owns(const DressVo& dress) { return Contains(Profile().dresses(), dress.Id); }

// Gives 0 for a hero who has no record in the profile.
uint32_t WornBy(uint32_t actorId) {
  Ptr<GameOldProto::Actor> hero = ClientData::GetActor(actorId);
  return hero ? hero->dressid() : 0;
}

// The row must be on sale and be an item whose Parameter, kept as text, spells the dress id. The
// first match wins; null means that the shop does not sell the dress.
const ShopVo* ShopRowOf(const DressVo& dress) {
  for (const ShopVo& good : ShopCFG::items)
    if (good.OnSale == 1 && good.Type == GoodType::Item && good.Parameter == std::to_string(dress.Id)) return &good;
  return nullptr;
}

void BuyDress(const DressVo& dress, Currency currency, uint32_t price) {
  // Checked once more, since time passes between the question and the answer and the dress must
  // not be paid for twice.
  if (Owns(dress)) return;
  auto deliver = [&dress] {
    // Added before the event goes out: its handler redraws the view, which asks Owns what to show.
    Profile().add_dresses(dress.Id);
    EventSystem::DispatchEvent(EventType::DressSuccess, dress.Id);
    ShowReward(dress.Id, 1);
    LocalData::SaveUserData();
  };
  // Without a reason Pay logs nothing, so only purchases with diamonds are logged.
  Pay(currency, price, deliver, currency == Currency::Diamond ? "BuyDress" : nullptr);
}

class DressView;
// A cell shows one dress and passes a choice on to the view above it. SelectAvatar is defined
// after DressView, as it needs the complete class.
class DressItem : public Component {
 public:
  void SetData(const DressVo& dress, uint32_t wornId) {
    currDressVo = &dress;
    equiped->SetActive(dress.Id == wornId);
    avatarName->text = Owns(dress) ? ItemName(dress.Id) : Say(Texts::NotYoursYet);
    Node* figure = ShowFigure(avatarIcon, dress.Id);
    figure->scale = {300, 300, 300};
    // A dress that is not owned is drawn half transparent.
    figure->Get<SpriteAnimation>()->ChangeColor(1, 1, 1, Owns(dress) ? 1 : 0.5f);
  }
  void SelectAvatar();
  FIELDS(avatarName, avatarIcon, equiped, selectIcon)
  OPERATIONS(SelectAvatar)

  const DressVo* currDressVo = nullptr;

 private:
  Handle<Text> avatarName;
  Handle<Node> avatarIcon, equiped, selectIcon;
};

// Each page shows the dresses of one hero. UpdateAvatar fills the cells, and the worn one selects
// itself, which makes SelectAvatar set the tip, the buttons and the status. Wearing and buying
// both end in DressSuccess, whose handler puts the dress on and draws the page again.
class DressView : public MenuView {
 public:
  void OnCreated() override {
    // Only heroes with IsShow 1 get a page, in table order.
    for (const PlayerVo& hero : PlayerCFG::items)
      if (hero.IsShow == 1) pageIndex_Id.push_back(hero.Id);
  }
  void OnShown() override {
    UpdateAvatar(Profile().actorid());
    heard.Add(EventType::DressSuccess, {this, &DressView::OnDressSuccess});
  }
  // However it was closed: the hero waits behind the screen for this.
  void OnClosed() override { EventSystem::DispatchEvent(EventType::DressOver); }

  void SelectAvatar(const DressVo& dress) {
    currDressVo = &dress;
    tipObj->Show(dress);
    statusTxt->text = "";
    // All buttons are switched off first, so that each case below only has to turn on what it
    // needs.
    for (Node* button : {selectBtn, buyDiamondBtn, buyZarnithBtn, btnOrTxt}) button->SetActive(false);
    // The order matters: a dress of a missing hero shows no prices, one not owned shows its prices
    // even if it belongs to another hero, and only an owned dress of the hero in play can offer
    // the wear button.
    if (!ClientData::GetActor(dress.ActorId)) statusTxt->text = Say(Texts::HeroNotYoursYet);
    else if (!Owns(dress)) ShowPrices(dress);
    else if (dress.ActorId != Profile().actorid()) statusTxt->text = Say(Texts::BelongsToAnotherHero);
    else selectBtn->SetActive(dress.Id != WornBy(dress.ActorId));
    wornTxt->SetActive(dress.Id == WornBy(Profile().actorid()));
    dressName->text = ItemName(dress.Id);
    ShowBigIcon(avatarIcon, dress.ShowIcon);
  }

  // Wearing an owned dress sends the same event as a purchase, and OnDressSuccess does the rest.
  void MakeSure() { EventSystem::DispatchEvent(EventType::DressSuccess, currDressVo->Id); }
  void BuyDiamond() {
    const ShopVo* good = ShopRowOf(*currDressVo);
    if (!CanBuy() || !good) return;
    // The dress and its shop row are captured as they are now, so the answer buys what the
    // question named even if another cell was chosen meanwhile.
    Ask(Say(Texts::BuyForDewdrops, {good->Price, ItemName(ItemId::Diamond), Say(good->ShopName)}),
        [dress = currDressVo, good] { BuyDress(*dress, Currency::Diamond, good->Price); });
  }
  void BuyZarnith() {
    if (!CanBuy()) return;
    Amount cost = AmountOf(currDressVo->CostBall);
    // The cost is copied into the answer as well, so the sum asked about is the sum charged.
    Ask(Say(Texts::BuyForEssence, {cost.count}),
        [dress = currDressVo, cost] { BuyDress(*dress, Currency::ElementEnergy, cost.count); });
  }
  void AddPage() { UpdateAvatar(pageIndex_Id.at(currIndex + 1)); }
  void BackPage() { UpdateAvatar(pageIndex_Id.at(currIndex - 1)); }
  MORE_FIELDS(BaseView, dressName, statusTxt, wornTxt, avatarIcon, avatarGrid, avatarPrefab, selectBtn, btnGrid,
              btnOrTxt, buyDiamondCost, buyDiamondBtn, buyZarnithCost, buyZarnithIcon, buyZarnithBtn, tipObj)
  MORE_OPERATIONS(BaseView, MakeSure, BuyDiamond, BuyZarnith, AddPage, BackPage)

 private:
  // An owned dress is refused silently; a missing record of the hero in play is told in a toast.
  bool CanBuy() const {
    if (Owns(*currDressVo)) return false;
    if (ClientData::GetActor(Profile().actorid())) return true;
    ShowToastOfKey(Texts::HeroMissing);
    return false;
  }

  void UpdateAvatar(uint32_t actorId) {
    auto page = std::find(pageIndex_Id.begin(), pageIndex_Id.end(), actorId);
    // A hero without a page counts as page 0 for paging, while the cells below still show his own
    // dresses.
    currIndex = page == pageIndex_Id.end() ? 0 : size_t(page - pageIndex_Id.begin());
    std::vector<const DressVo*> dresses;
    for (const DressVo& dress : DressCFG::items)
      if (dress.ActorId == actorId) dresses.push_back(&dress);
    // The cell gets its data before it is selected, because SelectAvatar hands on the dress stored
    // in it.
    Fill(dressItems, avatarPrefab, dresses, [worn = WornBy(actorId)](DressItem& cell, const DressVo* dress) {
      cell.SetData(*dress, worn);
      if (dress->Id == worn) cell.SelectAvatar();
    });
    FitList(avatarGrid);
  }

  // The two ways to pay are independent: a shop row brings the diamond button, IsExchange 1 the
  // other one. If neither applies, the status tells how the dress is obtained.
  void ShowPrices(const DressVo& dress) {
    const ShopVo* good = ShopRowOf(dress);
    bool isForEnergy = dress.IsExchange == 1;
    buyDiamondBtn->SetActive(good);
    if (good) buyDiamondCost->text = std::to_string(good->Price);
    buyZarnithBtn->SetActive(isForEnergy);
    if (isForEnergy) {
      Amount cost = AmountOf(dress.CostBall);
      buyZarnithCost->text = std::to_string(cost.count);
      ShowItemIcon(buyZarnithIcon, cost.itemId);
    }
    // Follows the switching of both buttons, so the grid arranges those that are shown.
    btnGrid->ResetPosition();
    btnOrTxt->SetActive(good && isForEnergy);
    if (!good && !isForEnergy) statusTxt->text = Say(dress.UnlockDesc);
  }

  void OnDressSuccess(const EventData& event) {
    const DressVo& dress = DressCFG::items[event.data.Get<uint32_t>()];
    // Only the hero in play changes clothes; a dress bought for another hero is merely shown on
    // his page.
    if (dress.ActorId == Profile().actorid()) {
      GameOldProto::Actor& hero = *ClientData::GetActor(dress.ActorId);
      // Recorded before UpdateAvatar, which asks WornBy which cell to mark and select.
      hero.set_dressid(dress.Id);
      ClientData::actorPlayer->PlayAnimation(AnimationName::Idle);
      ClientDataUtil::ChangeDress(dress, hero);
    }
    UpdateAvatar(dress.ActorId);
    Sound(Sounds::DressDone);
    ShowEffect("UI_UnlockRole", 2, avatarIcon->node);
    EventSystem::DispatchEvent(EventType::UpdateHeadIcon);
    // Saves the choice of dress, since MakeSure gets here without the saving that a purchase does.
    LocalData::SaveUserData();
  }

  Handle<Text> dressName, statusTxt, buyDiamondCost, buyZarnithCost;
  Handle<Image> avatarIcon, buyZarnithIcon;
  Handle<Grid> avatarGrid, btnGrid;
  Handle<Node> avatarPrefab, wornTxt, selectBtn, btnOrTxt, buyDiamondBtn, buyZarnithBtn;
  Handle<DressTip> tipObj;
  std::vector<Handle<DressItem>> dressItems;
  const DressVo* currDressVo = nullptr;
  // AddPage and BackPage step through this list from currIndex.
  std::vector<uint32_t> pageIndex_Id;  // the hero of each page
  size_t currIndex = 0;
};

void DressItem::SelectAvatar() {
  // The view is looked up among the parents, so a cell works only inside a DressView.
  node->GetInParents<DressView>()->SelectAvatar(*currDressVo);
  Mark(selectIcon, node);
}
}  // namespace

COMPONENT(DressItem);
COMPONENT(DressView);
