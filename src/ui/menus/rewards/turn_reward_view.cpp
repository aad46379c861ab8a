// The dormouse's wheel, and the two buttons that float beside him.
#include "core/services/event_type.h"
#include "data/player/client_data_util.h"
#include "data/tables/cells.h"
#include "data/tables/language_manager.h"
#include "data/tables/text_keys.h"
#include "data/tables/tuning.h"
#include "engine/animation/tween.h"
#include "engine/random.h"
#include "net/services/ads_manager.h"
#include "net/services/platform_services_manager.h"
#include "ui/menus/menu.h"
#include "ui/widgets/item_reward_item.h"
#include "ui/world/camera_util.h"

using namespace Menu;

namespace {
// A prize and its share of the luck. A weight counts against the sum of the weights, which need
// not be 100.
struct Sector {
  Amount reward;
  int weight;
};

// Clockwise from the top.
std::vector<Sector> Sectors() {
  std::vector<Sector> sectors;
  // An entry is item, count and weight: "7_50_3" is 50 of item 7 with weight 3. An entry with
  // fewer parts makes at() throw.
  for (std::string_view entry : Split(ParameterText(Tuning::WheelPrizes), ',')) {
    std::vector<std::string_view> parts = Split(entry, '_');
    sectors.push_back({{ToUInt(parts.at(0)), ToUInt(parts.at(1))}, ToInt(parts.at(2))});
  }
  return sectors;
}

// Draws a number below the sum and takes weights off it until it turns negative. With weights 5,
// 3, 2 a draw of 6 leaves 1, then -2, so it is the second sector; a weight of 0 cannot win here.
size_t DrawSector(const std::vector<Sector>& sectors) {
  int total = 0;
  for (const Sector& sector : sectors) total += sector.weight;
  int left = total > 0 ? RandomInt(0, total) : 0;
  for (size_t index = 0; index < sectors.size(); index++)
    if ((left -= sectors[index].weight) < 0) return index;
  // Reached when the weights sum to zero: then the sectors have equal chances.
  return size_t(RandomInt(0, int(sectors.size())));
}

// Signed, because the count may be above a limit that was lowered: 5 a day and 6 used gives -1,
// not a huge number.
int64_t SpinsLeft() { return int64_t(ParameterUInt(Tuning::WheelSpinsADay)) - Profile().turnrewardcount(); }

// Both buttons pass MayTurn and end in StartTurn, one after a payment and one after an advert. The
// prize is settled before the wheel moves; the turning just shows it.
class TurnRewardView : public MenuView {
 public:
  void OnShown() override {
    isRunning = false;
    elementNumTxt->text = ParameterText(Tuning::WheelPrice);
    FillFixed(itemRewardItems, Sectors(), [](ItemRewardItem& cell, const Sector& sector) {
      cell.SetData(sector.reward.itemId, sector.reward.count, cell.noName, cell.noEffect, nullptr, cell.evenOne);
    });
  }
  void Update() override {
    rewardNumTxt->text = Say(Texts::SpinsLeft, {SpinsLeft()});  // midnight brings new ones
    KnockPointer();
  }

  void TurnByElement() {
    if (!MayTurn()) return;
    // Asked ahead of Pay, which would offer the shop where this window wants a plain message.
    if (LocalData::ElementEnergy() < ParameterUInt(Tuning::WheelPrice)) return ShowToastOfKey(Texts::NotEnoughEssence);
    Pay(Currency::ElementEnergy, ParameterUInt(Tuning::WheelPrice), [this] {
      PlatformServicesManager::LogEvent("TurnByElement");
      StartTurn();
    });
  }
  void TurnByAD() {
    if (!MayTurn()) return;
    AdsManager::Instance()->Show(
        [view = Handle(this)] {
          PlatformServicesManager::LogEvent("TurnByAD");
          view->StartTurn();
        },
        "TurnReward");
  }
  MORE_FIELDS(BaseView, elementNumTxt, rewardNumTxt, turnPanel, pointer, itemRewardItems)
  MORE_OPERATIONS(BaseView, TurnByElement, TurnByAD)

 private:
  // Eight sectors of 45 degrees make the circle, and 1800 degrees are five whole turns, which do
  // not change where the wheel stops.
  static constexpr float sectorAngle = 45, fullTurns = 1800, turnSeconds = 3;

  bool MayTurn() const {
    // Silent while the wheel turns; the message is for a day without spins left.
    if (isRunning) return false;
    if (SpinsLeft() <= 0) ShowToastOfKey(Texts::NoSpinsLeft);
    return SpinsLeft() > 0;
  }

  // By every peg that passes it.
  void KnockPointer() {
    // Rounds to the nearest sector, so the number changes on the borders: 22 degrees gives 0, 23
    // gives 1.
    int peg = int(std::floor(turnPanel->euler.z / sectorAngle + 0.5f));
    // Knocks when the number grows. The jump back to zero at the start of a turn lowers it without
    // a sound, and several pegs passed in one frame knock once.
    if (std::exchange(lastPeg, peg) >= peg) return;
    pointer->euler.z = -24;
    Tween::Stop(pointer);
    Tween::Rotate(pointer, 0, 0.18f);
    Sound(Sounds::Press);
  }

  // Booked and paid in one save, whatever ends the game while the wheel turns.
  void StartTurn() {
    isRunning = true;
    Profile().set_turnrewardcount(Profile().turnrewardcount() + 1);
    std::vector<Sector> sectors = Sectors();
    size_t currIndex = DrawSector(sectors);
    // Set before the item is gained, so that a purse drawn meanwhile does not betray the prize.
    surprise = sectors[currIndex].reward;
    ClientDataUtil::GainItem(surprise.itemId, surprise.count);
    LocalData::SaveUserData();
    // Back to zero, so that the target angle is the sector's own: index 3 turns to 1800 + 135 and
    // stops at 135.
    turnPanel->euler = {};
    Tween::Rotate(turnPanel, float(currIndex) * sectorAngle + fullTurns, turnSeconds)
        .Ease(Easing::ExpoOut)
        .OnComplete([this, won = surprise] {
          isRunning = false;
          // From here purses may show the prize; `won` keeps it for the window below.
          surprise = {};
          Sound(Sounds::Done);
          ShowRewardAtHome(won.itemId, won.count);
        });
  }

  Handle<Text> elementNumTxt, rewardNumTxt;
  Handle<Node> turnPanel, pointer;
  std::vector<Handle<ItemRewardItem>> itemRewardItems;
  bool isRunning = false;
  int lastPeg = 0;
};

// Keeps its buttons beside a node of the scene, following it on the screen, and shows them once
// that node is found.
class MysteryView : public MenuView {
 public:
  void OnCreated() override { Update(); }
  // Takes the place of the base's OnHidden, which clears `heard`; this view adds nothing to it.
  void OnHidden() override { content->SetActive(false); }
  void Update() override {
    // Searched for until it is found, then kept.
    if (!root) root = SceneTree::FindNode("RewardBoss");
    if (!root) return;
    content->SetActive(true);
    content->SetWorldPosition(CameraUtil::WorldToScreenPoint(root->WorldPosition()) + Vec3{150, 150, 0});
  }
  void OpenTurnView() {
    Windows::Open(WindowKey::TurnRewardView);
    Close();
  }
  void OpenCluesView() {
    ShowToastOfKey(Texts::OrderDoesNotMatter);
    Close();
  }
  MORE_FIELDS(BaseView, content)
  MORE_OPERATIONS(BaseView, OpenTurnView, OpenCluesView)

 private:
  Handle<Node> content, root;
};
}  // namespace

COMPONENT(TurnRewardView);
COMPONENT(MysteryView);
