// The snail's shop: five shelves of goods, and the notice for goods that are nothing but a notice.
#include "core/services/event_type.h"
#include "data/player/client_data_util.h"
#include "data/player/net_send.h"
#include "data/tables/cells.h"
#include "data/tables/item_tables.h"
#include "data/tables/language_manager.h"
#include "data/tables/shop_tables.h"
#include "data/tables/text_keys.h"
#include "engine/time.h"
#include "engine/ui/scroll_rect.h"
#include "net/services/ads_manager.h"
#include "net/services/network_time.h"
#include "net/services/platform_services_manager.h"
#include "ui/menus/menu_parts.h"
#include "ui/widgets/item_reward_item.h"
#include "ui/widgets/time_util.h"

using namespace Menu;

namespace {
// Decides whether a row of the table appears on its shelf. The checks run from the row's own
// switches to what depends on the player.
bool IsOnOffer(const ShopVo& good) {
  if (!good.OnSale || !good.IsShow) return false;
  if (good.Type == GoodType::UnknownTrinket) return ClientDataUtil::ShopRandomAccessory();
  // Past this line Parameter is the id of an item; for the kinds that leave here it can mean
  // something else, such as hours for the free parcel.
  if (good.Type != GoodType::Item || good.CostType == PaidBy::Advert) return true;
  const ItemVo& item = ItemCFG::items[ToUInt(good.Parameter)];
  // Recipes are the exception among items: they appear while RecipeCondition gives 1.
  return item.Type != ItemType::SkillRecipe || ClientDataUtil::RecipeCondition(item.Id) == 1;
}

void GetFreeItem(const ShopVo& good) {
  // Asked again here, since time passes between the tap and the end of an advert; a parcel that is
  // not due yet gives nothing.
  if (UntilFreeParcel() > Ticks()) return;
  // Parameter is the wait in hours: with 4, a parcel taken at 10:00 makes the next one due at
  // 14:00. Set before the reward is given, so both are in the save below.
  Profile().set_shopadrewardtime(PackTime(NetworkTime::Now() + std::chrono::hours(ToUInt(good.Parameter))));
  auto granted = ClientDataUtil::GetChestReward(ItemCFG::items[ItemId::FreeParcel].ParamValue2);
  Windows::Open(WindowKey::ItemRewardView, {ClientDataUtil::RewardText(granted)});
  LocalData::SaveUserData();
  EventSystem::DispatchEvent(EventType::UpdateMoney);
  EventSystem::DispatchEvent(EventType::UpdateShopReward);
}

void BuyForDiamonds(const ShopVo& good) {
  // Holds a reference to the row, which must outlive the question and the payment; the rows come
  // from the shop's table.
  auto deliver = [&good] {
    NetSend::BuyItem(good);
    EventSystem::DispatchEvent(EventType::UpdateIteminfo);
  };
  Pay(Currency::Diamond, good.Price, deliver, "ShopBuy");
}

std::string CountOf(const ShopVo& good) {
  // One piece needs no number, and the empty text makes SetData hide its background.
  if (ShopTag(good.ShopTag) != ShopTag::Element)
    return good.Num == 1 ? "" : std::to_string(good.Num) + Say(Texts::PiecesUnit);
  // On this shelf a single good is a gift, and the number is what lies in it: a gift of 150 reads
  // "150", not "1". Its reward must name at least one amount, or at() throws.
  return std::to_string(good.Num == 1 ? AmountsOf(GiftCFG::items[ToUInt(good.Parameter)].Reward).at(0).count
                                      : good.Num);
}

void ShowGood(Image* icon, const ShopVo& good) {
  constexpr uint32_t heartSyrup = 2014, sparkSyrup = 2015;
  // These two have their pictures outside the atlas that ShowIcon uses by default.
  if (good.ShopId == heartSyrup || good.ShopId == sparkSyrup) icon->sprite = FindSprite("Icons/" + good.Image);
  else ShowIcon(icon, good.Image);
}

// One good on the shelf. SetData dresses the cell for a row, Update runs the countdown of the free
// parcel, and Buy leads to the advert, the exchange window or a question.
class ShopItem : public Component {
 public:
  void SetData(const ShopVo& good) {
    currShopVo = &good;
    itemName->text = Say(good.ShopName);
    ShowGood(itemIcon, good);
    // Cells are used again for other goods, so the marks of the last one go first; the branch
    // below shows those that this good needs.
    for (Node* mark : {adObj.Get(), redObj.Get(), bonus.Get(), itemPrice->node, itemCostIcon->node})
      mark->SetActive(false);
    itemNum->text = "";
    // Asked first, because the CostType of an exchange is an item id and could equal a value of
    // PaidBy by chance. IsForAdvert leaves exchanges out for the same reason.
    if (good.Type == GoodType::Exchange) ShowExchange(good);
    else if (good.CostType == PaidBy::Advert) ShowAdvert(good);
    else if (good.CostType == PaidBy::Diamonds) ShowDiamondPrice(good);
    // After the branches, as they decide whether there is a number.
    itemNumBg->SetActive(!itemNum->text.empty());
    ShowInside(good.Type == GoodType::Item ? InsideOf(ToUInt(good.Parameter)) : std::vector<Amount>());
  }

  void Update() override {
    // Once a second is enough for the countdown, and goods without one stop here.
    if (!currShopVo || !IsForAdvert() || Time::now <= tickTime) return;
    tickTime = Time::now + 1;
    Ticks wait = UntilFreeParcel();
    redObj->SetActive(wait < Ticks());
    itemNum->text = wait > Ticks() ? TimeUtil::GetDate(uint32_t(wait / std::chrono::seconds(1))) : Say(Texts::Collect);
  }

  void Buy() {
    const ShopVo& good = *currShopVo;
    if (IsForAdvert()) return WatchAdvert(good);
    if (good.Type == GoodType::Exchange) return Windows::Open(WindowKey::ExChangeView, {&good});
    std::string question = Say(Texts::BuyForDewdrops, {good.Price, ItemName(ItemId::Diamond), Say(good.ShopName)});
    if (good.Type == GoodType::Item) question += "\n\n" + ItemDescription(ToUInt(good.Parameter));
    // Keeps the row and not the cell, which may show another good by the time OK is pressed.
    Ask(question, [&good] { BuyForDiamonds(good); });
  }
  FIELDS(itemIcon, itemCostIcon, itemName, itemNum, itemPrice, bonusTxt, itemNumBg, adObj, redObj, bonus, insideBg,
         insideGrid, inside)
  OPERATIONS(Buy)

 private:
  bool IsForAdvert() const { return currShopVo->Type != GoodType::Exchange && currShopVo->CostType == PaidBy::Advert; }

  void ShowExchange(const ShopVo& good) {
    itemPrice->node->SetActive(true);
    itemPrice->text = Say(Texts::Redeem);
    ShowItemIcon(itemCostIcon, good.CostType);
  }
  void ShowAdvert(const ShopVo& good) {
    adObj->SetActive(true);
    redObj->SetActive(UntilFreeParcel() < Ticks());
    // Stands until Update writes the countdown or the call to collect over it.
    itemNum->text = std::to_string(good.Num) + Say(Texts::FreeUnit);
  }
  void ShowDiamondPrice(const ShopVo& good) {
    itemPrice->node->SetActive(true);
    itemPrice->text = std::to_string(good.Price);
    bonus->SetActive(!good.LabelDesc.empty());
    bonusTxt->text = Say(good.LabelDesc);
    itemNum->text = CountOf(good);
    ShowIcon(itemCostIcon, "Icon_Diamond", "MainTexture");
  }

  void ShowInside(const std::vector<Amount>& things) {
    insideBg->SetActive(!things.empty());
    FillFixed(inside, things, [](ItemRewardItem& part, Amount thing) {
      part.SetData(thing.itemId, thing.count, part.noName, part.noEffect);
    });
    insideGrid->ResetPosition();
    // As wide as its contents with 12 to spare: three things in a grid of width 60 make 192. The
    // height stays.
    insideBg->SetSize({insideGrid->width * float(things.size()) + 12, insideBg->Size().y});
  }

  void WatchAdvert(const ShopVo& good) {
    if (UntilFreeParcel() > Ticks()) return ShowToastOfKey(Texts::NotYet);
    // With adverts switched off the parcel is given at once.
    if (!AdsManager::IsOpenAds) return GetFreeItem(good);
    AdsManager::Instance()->Show([&good] { GetFreeItem(good); }, "ShopReward");
  }

  Handle<Image> itemIcon, itemCostIcon;
  Handle<Text> itemName, itemNum, itemPrice, bonusTxt;
  Handle<Node> itemNumBg, adObj, redObj, bonus;
  Handle<Node> insideBg;  // what is in a gift
  Handle<Grid> insideGrid;
  std::vector<Handle<ItemRewardItem>> inside;
  const ShopVo* currShopVo = nullptr;
  double tickTime = 0;  // when the countdown is written next
};

// The open tab picks the shelf and UpdateData fills it from the table. A tab change goes back to
// the top, while a refresh leaves the scroll position alone.
class ShopView : public MenuView {
 public:
  void OnCreated() override {
    // Noted before Display moves the grid for the first time; a full shelf returns here.
    firstPlace = itemGrid->node->position;
    // Set on creation, because Tabs::Open calls it without asking whether it is there.
    toggles->onOpen = [this] {
      UpdateData();
      FitList(itemGrid);
    };
  }
  void OnShown() override {
    UpdateData();
    heard.Add(EventType::FreshShop, {this, &ShopView::UpdateData});
  }
  void SetParameters(const Parameters& args) override {
    // The value of the tag is the index of the tab. One without a tab leaves the open shelf as it
    // is.
    if (auto shelf = size_t(args.Get(0, ShopTag::Other)); shelf < toggles->Count()) toggles->Open(shelf);
  }
  MORE_FIELDS(BaseView, shopItemPrefab, itemGrid, toggles, soldOut)

 private:
  void UpdateData() {
    std::vector<const ShopVo*> goods;
    for (const ShopVo& good : ShopCFG::items)
      if (good.ShopTag == toggles->Current() && IsOnOffer(good)) goods.push_back(&good);
    Fill(shopItems, shopItemPrefab, goods, [](ShopItem& cell, const ShopVo* good) { cell.SetData(*good); });
    FitList(itemGrid, false);
    soldOut->SetActive(goods.empty());
    // Last, as it scales and moves the grid that FitList has just laid out.
    Display(goods.size());
  }

  // Less than a row of goods stands larger, in the middle of the shelf.
  void Display(size_t count) {
    bool areFew = count < size_t(itemGrid->lineCount);
    // A single good is largest; an empty shelf gets 1.3 as well, where it makes no difference.
    float scale = !areFew      ? 1
                  : count == 1 ? 1.7f
                               : 1.3f,
          middle = -itemGrid->node->GetInParents<ScrollRect>()->node->Size().y / 2;
    itemGrid->node->scale = {scale, scale, 1};
    // Moves the first good left by half the row, the step being the grid's height times the scale:
    // for three goods at 200 and 1.3 that is -260, so the second stands in the middle. A single
    // good stays at 0.
    itemGrid->node->position = areFew ? Vec3{(1 - float(count)) / 2 * itemGrid->height * scale, middle, 0} : firstPlace;
  }

  Handle<Node> shopItemPrefab, soldOut;
  Handle<Grid> itemGrid;
  std::vector<Handle<ShopItem>> shopItems;
  Handle<Tabs> toggles;  // by ShopTag
  Vec3 firstPlace;       // of a full shelf
};

// Is given the id of a row, not the row itself as the exchange window is, and shows its name and
// picture; it grants nothing.
class BuyShopSuccessView : public MenuView {
 public:
  void SetParameters(const Parameters& args) override {
    const ShopVo& good = ShopCFG::items[args.Get<uint32_t>(0)];
    desc->text = Say(Texts::YouGot, {Say(good.ShopName)});
    ShowGood(goodIcon, good);
  }
  MORE_FIELDS(BaseView, desc, goodIcon)

 private:
  Handle<Text> desc;
  Handle<Image> goodIcon;
};
}  // namespace

COMPONENT(ShopItem);
COMPONENT(ShopView);
COMPONENT(BuyShopSuccessView);
