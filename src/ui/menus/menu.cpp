/*
 * Holds what the windows have in common: texts and number formats, payment, amounts written as
 * text, and the placing of icons, effects and list cells. A sale goes through Pay, which checks
 * the balance, takes the price, runs the caller's delivery and then announces the change. If the
 * balance is too small, OfferShop asks whether to open the shop instead. Rewards and costs share
 * one notation, an item id and a count joined by an underscore, which AmountOf reads and
 * ShowReward writes.
 */
#include "ui/menus/menu.h"

#include "core/services/audio_manager.h"
#include "core/services/event_type.h"
#include "core/services/handlers_may_fail.h"
#include "core/services/resource_manager.h"
#include "core/simulation/game_data.h"
#include "data/tables/cells.h"
#include "data/tables/gear_tables.h"
#include "data/tables/home_tables.h"
#include "data/tables/item_tables.h"
#include "data/tables/language_manager.h"
#include "data/tables/shop_tables.h"
#include "data/tables/text_keys.h"
#include "engine/routine.h"
#include "engine/ui/scroll_rect.h"
#include "map/level/map_manager.h"
#include "net/services/network_time.h"
#include "net/services/platform_services_manager.h"
#include "ui/framework/ui_manager.h"
#include "ui/widgets/time_util.h"
#include "ui/windows/loading.h"
#include "ui/windows/make_sure_view.h"

const std::array<const char*, 2> purseChanges = {EventType::UpdateMoney, EventType::UpdateIteminfo};

void MenuView::Close() { Windows::Close(uiKey); }

namespace Menu {
std::string ItemName(uint32_t itemId) { return Say(ItemCFG::items[itemId].Name); }
std::string ItemDescription(uint32_t itemId) { return Say(ItemCFG::items[itemId].Description); }
// Takes thousandths: 125 becomes 12 and 5 for the text with a tenth, while 120 uses the plain text
// with 12.
std::string Percent(uint32_t permille) {
  return Say(permille % 10 ? Texts::PercentWithTenth : Texts::Percent, {permille / 10, permille % 10});
}
std::string Energy(uint32_t mp) {
  uint32_t points = mp / GameData::MpPerCell, hundredths = mp % GameData::MpPerCell;
  if (!hundredths) return std::to_string(points);
  // Keeps a leading zero and drops a trailing one: a remainder of 5 gives 105 and so "05", 25
  // gives "25", and 50 gives "5".
  std::string decimals = hundredths % 10 ? std::to_string(100 + hundredths).substr(1) : std::to_string(hundredths / 10);
  return Say(Texts::Decimal, {points, decimals});
}
std::string EnergyRecovery(uint32_t mpPerSecond) {
  constexpr uint32_t seconds = 10;  // as the text says
  // Multiplied before formatting, so the fractions of a single second add up instead of being
  // rounded away.
  return Say(Texts::EnergyInTenSeconds, {Energy(mpPerSecond * seconds)});
}
void Sound(const std::string& audioKey) {
  // Without an audio manager the call is silently skipped.
  if (AudioManager* audio = AudioManager::Instance()) audio->Play(AudioCFG::items[audioKey].Value);
}

void Ask(const std::string& question, std::function<void()> ok) {
  MakeSureView::Open(Say(Texts::Confirm), question, Say(Texts::Ok), Say(Texts::Cancel), true, std::move(ok));
}

// Never longer than its row says, also when the moment was written while the clock was ahead.
Ticks UntilFreeParcel() {
  // The free parcel is the first row on the diamond shelf, and its Parameter holds the waiting
  // time in hours.
  const ShopVo& parcel = *std::ranges::find(ShopCFG::items, uint32_t(ShopTag::Diamond), &ShopVo::ShopTag);
  DateTime now = NetworkTime::Now(), latest = now + std::chrono::hours(ToUInt(parcel.Parameter));
  // With a wait of 4 hours, a stored moment 10 hours ahead is cut to 4 and saved, so the
  // correction lasts. A moment already past is kept.
  if (UnpackTime(Profile().shopadrewardtime()) > latest) {
    Profile().set_shopadrewardtime(PackTime(latest));
    LocalData::SaveUserData();
  }
  // Zero or less means that the parcel can be had now.
  return UnpackTime(Profile().shopadrewardtime()) - now;
}

void OfferShop(ShopTag shelf) {
  std::string question = Say(shelf == ShopTag::Diamond   ? Texts::TooFewDewdropsShop
                             : shelf == ShopTag::Element ? Texts::TooLittleEssenceShop
                                                         : Texts::TooLittleDustShop);
  // The waiting time is mentioned only for the diamond shelf, and only while there is still some
  // left.
  if (Ticks wait = UntilFreeParcel(); shelf == ShopTag::Diamond && wait > Ticks())
    question += "\n\n" + Say(Texts::NextFreeParcelIn, {TimeUtil::GetDate(uint32_t(wait / std::chrono::seconds(1)))});
  Ask(question, [shelf] { Windows::Open(WindowKey::ShopView, {shelf}); });
}

uint32_t Balance(Currency currency) {
  // Whatever is not Diamond is read as element energy.
  return currency == Currency::Diamond ? LocalData::Diamond() : LocalData::ElementEnergy();
}

uint32_t ShownBalance(Currency currency) {
  uint32_t balance = Balance(currency);
  // Holds back the part that belongs to the surprise: a balance of 80 with 50 in it shows 30. The
  // minimum keeps the unsigned result from wrapping, so 30 with 50 shows 0.
  return surprise.itemId == uint32_t(currency) ? balance - std::min(balance, surprise.count) : balance;
}

// Calls deliver before returning and at most once, so callers may capture their locals by
// reference. A null reason leaves the sale unlogged.
void Pay(Currency currency, uint32_t price, const std::function<void()>& deliver, const char* reason) {
  bool isDiamond = currency == Currency::Diamond;
  // Returns before anything is taken, and also guarantees that the subtractions below cannot fall
  // under zero.
  if (Balance(currency) < price) return OfferShop(isDiamond ? ShopTag::Diamond : ShopTag::Element);
  HandlersMayFail duringSale;  // whoever hears of it may not stop it halfway
  if (isDiamond) {
    LocalData::SetDiamond(LocalData::Diamond() - price);
    Profile().set_costdiamondtotal(Profile().costdiamondtotal() + price);
  } else {
    LocalData::SetElementEnergy(LocalData::ElementEnergy() - price);
  }
  Sound(Sounds::DiamondsPaid);
  // The price is gone and the goods are delivered before UpdateMoney is sent, so its listeners see
  // both sides of the sale.
  deliver();
  EventSystem::DispatchEvent(EventType::UpdateMoney);
  if (reason) PlatformServicesManager::LogEvent(isDiamond ? "DiamondCost" : "ElementCost", reason);
}

void ShowReward(uint32_t itemId, uint32_t count) {
  Windows::Open(WindowKey::ItemRewardView, {std::to_string(itemId) + "_" + std::to_string(count)});
}

namespace {
Routine WaitForHome(uint32_t itemId, uint32_t count) {
  // Waits for the home scene and for the loading screen to go, which would otherwise still be up
  // when the reward opens.
  co_await Until([] { return MapManager::sceneType == SceneType::Home && !Loading::Instance->node->IsActive(); });
  ShowReward(itemId, count);
  EventSystem::DispatchEvent(EventType::UpdateMoney);
}
}  // namespace

void ShowRewardAtHome(uint32_t itemId, uint32_t count) {
  // The routine is started on the UI manager, not on a window, so the window that asked for it may
  // close meanwhile.
  StartRoutine(UIManager::Instance(), WaitForHome(itemId, count));
}

Amount AmountOf(std::string_view text) {
  std::vector<uint32_t> numbers = NumbersOf(text, '_');
  // "12_3" means item 12, three times. With fewer than two numbers at() throws; further ones are
  // ignored.
  return {numbers.at(0), numbers.at(1)};
}

std::vector<Amount> InsideOf(uint32_t itemId) {
  const GiftVo* gift = GiftCFG::items.Find(itemId);
  // An item without a gift row has nothing inside and gives an empty list.
  return gift ? AmountsOf(gift->Reward) : std::vector<Amount>();
}

std::vector<Amount> AmountsOf(std::string_view text) {
  std::vector<Amount> amounts;
  // "1_5|2_3" gives two amounts. Empty text is caught here, because AmountOf would throw on an
  // empty entry.
  if (!text.empty())
    for (std::string_view entry : Split(text, '|')) amounts.push_back(AmountOf(entry));
  return amounts;
}

std::vector<uint32_t> NumbersOf(std::string_view text, char mark) {
  std::vector<uint32_t> numbers;
  if (!text.empty())
    for (std::string_view part : Split(text, mark)) numbers.push_back(ToUInt(part));
  return numbers;
}

void ShowIcon(Image* image, const std::string& name, const std::string& atlas) {
  ResourceManager::Instance()->LoadIcon(atlas, name, [image](const Sprite* sprite) {
    image->sprite = sprite;
    // The image is switched on only once its sprite has been set.
    image->node->SetActive(true);
  });
}

void ShowItemIcon(Image* image, uint32_t itemId) { ShowIcon(image, ItemCFG::items[itemId].ItemIcon); }

void ShowBigIcon(Image* image, const std::string& name) {
  ResourceManager::Instance()->LoadBigIcon(name, [image](const Sprite* sprite) {
    image->sprite = sprite;
    // Unlike ShowIcon, this hides the image when there is no sprite, so no empty frame is left.
    image->node->SetActive(sprite);
  });
}

Node* ShowFigure(Node* root, uint32_t dressId) {
  // A cell that is filled again would otherwise gather one figure on top of another.
  root->DestroyChildren();
  Node* figure = nullptr;
  ResourceManager::Instance()->LoadAvatarImage(DressCFG::items[dressId].ResName + "_IdleSprite",
                                               [&](const Prefab* prefab) {
                                                 if (prefab) figure = prefab->Instantiate(root);
                                               });
  return figure;
}

void ShowEffect(const std::string& name, float seconds, const Node* place, Vec2 offset) {
  // The effect hangs under the window's node instead of under place, so it is moved to the world
  // position of place afterwards.
  Node* effect = ResourceManager::Instance()->LoadEffectInstance(name, place->GetInParents<BaseView>()->node);
  if (!effect) return;
  effect->SetWorldPosition(place->WorldPosition() + Vec3{offset.x, offset.y, 0});
  effect->DestroyAfter(seconds);
}

// Moves one marker from cell to cell instead of making new ones. Its position is reset relative to
// the new parent, and it is made larger than the cell: 100 by 100 gives 110 by 110.
void Mark(Node* marker, Node* cell) {
  marker->SetParent(cell, false);
  marker->SetIndex(0);  // under the badges of the cell
  marker->position = {};
  marker->SetSize(cell->Size() + Vec2{10, 10});
  marker->SetActive(true);
}

void FitList(Grid* grid, bool backToTop) {
  constexpr float margin = 8;
  grid->ResetPosition();
  const std::vector<Node*>& cells = grid->node->Children();
  // Inactive cells are spares from an earlier, longer list and must not add to the height.
  auto count = int(std::count_if(cells.begin(), cells.end(), [](Node* cell) { return cell->IsActiveSelf(); }));
  // Rounds up: 7 cells at 3 to a line give (7 + 2) / 3 = 3 lines. With a line width of 120 the
  // content becomes 3 * 120 + 8 = 368 high.
  int lines = (count + grid->lineCount - 1) / grid->lineCount;
  auto* list = grid->node->GetInParents<ScrollRect>();
  list->content->SetSize({list->content->Size().x, float(lines) * grid->width + margin});
  if (backToTop) list->SetVerticalPosition(1);
}
}  // namespace Menu
