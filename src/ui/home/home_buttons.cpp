// The buttons of the battle screen that lead into the menus, and the daily gift.
#include "actors/body/actor_data.h"
#include "core/services/event_type.h"
#include "core/services/resource_manager.h"
#include "core/simulation/constants.h"
#include "core/simulation/game_data.h"
#include "data/player/client_data.h"
#include "data/player/client_data_util.h"
#include "data/player/local_data.h"
#include "data/tables/cells.h"
#include "data/tables/language_manager.h"
#include "data/tables/shop_tables.h"
#include "data/tables/text_keys.h"
#include "data/tables/toast.h"
#include "data/tables/tuning.h"
#include "engine/screen.h"
#include "engine/time.h"
#include "map/level/map_manager.h"
#include "net/room.h"
#include "net/services/network_time.h"
#include "net/services/platform_services_manager.h"
#include "ui/battle/main_ui.h"
#include "ui/framework/window_manager.h"
#include "ui/menus/menu.h"
#include "ui/widgets/time_util.h"
#include "ui/windows/item_reward_view.h"

namespace {
// The hunt for the world's boss opens every six hours, for a quarter of an hour.
constexpr int secondsBetweenHunts = 6 * 3600, secondsOfHunt = 15 * 60;

// Counts from midnight in the hours that LocalDate gives, so hunts begin at 0, 6, 12 and 18
// o'clock. At 13:10:00 the day is 47400 seconds old, and 47400 % 21600 leaves 4200.
int SecondsSinceHunt() {
  std::tm now = LocalDate(NetworkTime::Now());
  return (now.tm_hour * 3600 + now.tm_min * 60 + now.tm_sec) % secondsBetweenHunts;
}

// The buttons are brought up to date on showing, by events while shown, and once a second at home.
// Most of the openers just name a window and its parameters; the daily gift and the boss check
// their conditions again when tapped.
class HomeButtons : public Component {
 public:
  void OnShown() override;
  // Pairs with the subscriptions in OnShown; without it each new showing would add them once more.
  void OnHidden() override { events.Clear(); }
  void Update() override;

  void OpenSetting() { Windows::Open(WindowKey::SettingView); }
  void OpenBag() { Windows::Open(WindowKey::ItemBagView); }
  void OpenDailySign();
  void OpenShopView() { Windows::Open(WindowKey::ShopView, {ShopTag::Diamond}); }
  void OpenChargeView() { OpenShopView(); }
  void OpenShopElementChargeView() { Windows::Open(WindowKey::ShopView, {ShopTag::Element}); }
  // Window parameters are text here, so the id is turned into a string.
  void OpenActorView() { Windows::Open(WindowKey::ActorView, {std::to_string(ClientData::actorData->cfgId)}); }
  void OpenTurnView() { Windows::Open(WindowKey::TurnRewardView); }
  void OpenWeaponCardView() { Windows::Open(WindowKey::WeaponCardView); }
  void EnterBattleBoss();

  FIELDS(headBtn, bagBtn, dailyBtn, shopBtn, turnRewardBtn, weaponBtn, battleBossBtn, battleBossTxt, headIcon,
         shopRewardObj, btnGrid)
  OPERATIONS(OpenSetting, OpenBag, OpenDailySign, OpenShopView, OpenChargeView, OpenShopElementChargeView,
             OpenActorView, OpenTurnView, OpenWeaponCardView, EnterBattleBoss)

 private:
  static bool IsHome() { return MapManager::sceneType == SceneType::Home; }
  // Needs both: isGetServerTime is set and today's reward isn't marked as taken.
  static bool HasDailyGift() { return NetworkTime::isGetServerTime && !LocalData::userData->dailysigntodayreward(); }
  void UpdateBtns();
  void OnUpdateHeadIcon();
  void UpdateShopReward();

  Handle<Node> headBtn, bagBtn, dailyBtn, shopBtn, turnRewardBtn, weaponBtn, battleBossBtn, shopRewardObj;
  Handle<Text> battleBossTxt;
  Handle<Image> headIcon;
  Handle<Grid> btnGrid;
  double tickTime = 0;  // engine seconds of the next refresh
  EventSubscriptions events;
};
COMPONENT(HomeButtons);

// Nobody fights in the camp, so there a control is smaller or moves aside, and the stalls can be seen.
class InCamp : public Component {
 public:
  // Remembered before Update first moves the node, so that it can go back when the camp is left.
  void OnCreated() override { usualPlace = node->position; }
  void Update() override {
    // During the guide the controls keep their usual size and place, even at home.
    bool isCamp = MapManager::sceneType == SceneType::Home && !GameData::isGuide;
    node->scale = isCamp ? Vec3{campScale, campScale, 1} : Vec3{1, 1, 1};
    if (campTop == 0) return;
    // The usual height is restored in every frame, and in the camp the next line replaces it. This
    // is how the node returns after the scene changes.
    node->position.y = usualPlace.y;
    // Takes half the screen's height as the upper edge: with a height of 720 and a campTop of 100
    // the node hangs at 260.
    if (isCamp) node->SetWorldPosition({node->WorldPosition().x, Screen::Size().y / 2 - campTop, 0});
  }
  FIELDS(campScale, campTop)

 private:
  float campScale = 1;
  float campTop = 0;  // how far below the upper edge it hangs there; 0: where it always is
  Vec3 usualPlace;
};
COMPONENT(InCamp);

void HomeButtons::OnShown() {
  UpdateBtns();
  OnUpdateHeadIcon();
  UpdateShopReward();
  events.Add(EventType::UpdateHeadIcon, {this, &HomeButtons::OnUpdateHeadIcon});
  events.Add(EventType::UpdateShopReward, {this, &HomeButtons::UpdateShopReward});
}

// Works only at home and at most once a second. 600 seconds into a hunt the text says that it is
// open; at 4200 it shows the 17400 seconds left until the next.
void HomeButtons::Update() {
  if (!IsHome() || Time::now <= tickTime) return;
  tickTime = Time::now + 1;
  UpdateBtns();
  UpdateShopReward();
  int since = SecondsSinceHunt();
  battleBossTxt->text = since < secondsOfHunt ? LanguageManager::GetText(Texts::BossHuntIsOpen)
                                              : TimeUtil::GetDate(uint32_t(secondsBetweenHunts - since));
}

// Safe to call at any time, as each state is worked out afresh from the scene and the saved data.
// The bag is the one button for outside the home: when playing alone, or with others in story
// mode.
void HomeButtons::UpdateBtns() {
  headBtn->SetActive(IsHome());
  dailyBtn->SetActive(IsHome() && HasDailyGift());
  shopBtn->SetActive(IsHome());
  turnRewardBtn->SetActive(IsHome());
  weaponBtn->SetActive(IsHome() && LocalData::userData->randomweaponcount() == 2);
  battleBossBtn->SetActive(false);
  bagBtn->SetActive(!IsHome() && (!GameData::isMultPlayer || Room::roomMode == RoomMode::Story));
  // Comes last, once the state of every button is settled.
  btnGrid->ResetPosition();
}

// Outside the home the button is hidden, so its picture is left as it was.
void HomeButtons::OnUpdateHeadIcon() {
  if (!IsHome()) return;
  ResourceManager::Instance()->LoadBigIcon(ClientData::actorData->dressVo->BigIcon,
                                           [this](const Sprite* sprite) { headIcon->sprite = sprite; });
}

// Shown once the moment that UntilFreeParcel gives has passed.
void HomeButtons::UpdateShopReward() { shopRewardObj->SetActive(Menu::UntilFreeParcel() < Ticks()); }

void HomeButtons::OpenDailySign() {
  if (!HasDailyGift()) return;
  const std::string& reward = ParameterText(Tuning::DailyGift);
  // From here on HasDailyGift is false, so a second tap gives nothing, and UpdateBtns below hides
  // the button at once.
  LocalData::userData->set_dailysigntodayreward(true);
  ClientDataUtil::GetReward(reward);
  LocalData::SaveUserData();
  UpdateBtns();
  // Goes to the manager directly because Windows::Open takes no callback. The callback runs after
  // SetParameters, so the two texts set in it have the last word.
  WindowManager::Instance()->OpenWindow(WindowKey::ItemRewardView, {reward}, nullptr, [](BaseView* opened) {
    auto& view = dynamic_cast<ItemRewardView&>(*opened);
    view.title->ShowKey(Texts::GoodToSeeYou);
    view.description->ShowKey(Texts::ForComingBack);
  });
}

void HomeButtons::EnterBattleBoss() {
  // Asks the clock again, since the text on the button can be up to a second old.
  if (SecondsSinceHunt() >= secondsOfHunt) return ShowToastOfKey(Texts::BossHuntIsOver);
  PlatformServicesManager::LogEvent("MainUIBattleBoss");
  // Set before the map is entered, so that it already holds while the battle is being set up.
  GameData::isWorldBoss = true;
  MapManager::EnterMultBattleBoss();
}
}  // namespace
