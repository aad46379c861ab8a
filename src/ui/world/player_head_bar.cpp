/*
 * Adds name, level, energy and charge to the health bar of the base class. Values are pushed in by
 * the setters, which lay out fills and ticks at once; what changes with time is worked out in
 * Update from the flags and times they leave behind. Ticks are pooled: they are hidden and used
 * again, and a copy is made when the pool runs short. BecomeFriends turns the same bar into the
 * small one of another player.
 */
#include "ui/world/player_head_bar.h"

#include "actors/body/actor_data.h"
#include "core/simulation/game_data.h"
#include "data/player/client_data.h"
#include "data/tables/cells.h"
#include "data/tables/hero_tables.h"
#include "data/tables/tuning.h"
#include "engine/animation/tween.h"
#include "engine/time.h"
#include "map/rooms/map_room.h"
#include "ui/world/camera_util.h"

COMPONENT(PlayerHeadBar);
COMPONENT(PlayerHeadBarMuilt);

namespace {
constexpr Color charged{1, 0.557f, 0, 1};
constexpr float energyHeight = 4;
constexpr uint32_t mostSteps = 40;  // more would run together

void HideAllButFirst(const std::vector<Handle<Node>>& steps) {
  for (size_t i = 1; i < steps.size(); i++) steps[i]->SetActive(false);
}

bool IsPlayerFighting() {
  Ptr<MapRoom> room = ClientData::actorData ? ClientData::actorData->mapRoom : nullptr;
  return room && room->HasLivingMonsters();
}

// Adds at most one copy a call, so indices have to be asked for in rising order from 0. The list
// needs its first tick, as that is what gets copied.
void ShowStep(std::vector<Handle<Node>>& steps, size_t index, float x) {
  if (index >= steps.size()) steps.push_back(Prefab::Copy(steps[0], steps[0]->Parent()));
  steps[index]->SetActive(true);
  steps[index]->position = {x, 0, 0};
}
}  // namespace

void PlayerHeadBar::OnCreated() {
  HeadBar::OnCreated();
  power->node->SetActive(false);
  energyBar3->node->SetActive(false);
}

void PlayerHeadBar::SetData(const ActorData& actorData) {
  hasName = true;
  // Kept because Update asks it in each frame whether he has fallen.
  record = &actorData;
  playerName->text = actorData.nickName;
  playerName->node->SetActive(true);
  UpdateLevel(actorData.level, actorData.exp);
}

void PlayerHeadBar::BecomeFriends() {
  constexpr float size = 0.56f, nameSize = 1.5f;
  isFriends = true;
  node->scale = {size, size, 1};
  node->SetIndex(0);
  playerName->node->scale = {nameSize, nameSize, 1};
  peril->SetSize(hpBar->node->Size() + Vec2{12, 12});
  peril->position = hpBar->node->position;
  // Faded out, not switched off: SetBarVisible and SetPower switch some of these nodes on again,
  // and they must stay unseen.
  for (Node* own : {energyBar1->node->Parent(), power->node, playerBg.Get(), playerLevel->node}) own->alpha = 0;
}

void PlayerHeadBar::ShowFriend(bool hasFallen) {
  playerName->node->alpha = hasFallen || !IsPlayerFighting() ? 1 : 0;
  for (Node* part : {hpBar->node, shieldBar->node, hpTxt->node}) part->alpha = hasFallen ? 0 : 1;
}

void PlayerHeadBar::UpdateLevel(uint32_t level, uint32_t exp) {
  playerLevel->text = std::to_string(level);
  // Levels count from 1, so level 3 reads row 2. At the last row there is nothing more to reach
  // and the bar stays full.
  bool isLast = level >= PlayerLevelCFG::items.size();
  playerExpProgress->fillAmount = isLast ? 1 : float(exp) / float(PlayerLevelCFG::items[level - 1].Exp);
}

// What he loses comes to rest beside his bar, and all else above it: neither he nor who stands before him is hidden.
Vec2 PlayerHeadBar::TextOffset(HurtingWordType type, float halfWidth) const {
  constexpr float besideBar = -31, aboveBar = 6, gap = 6;
  bool isLoss = type == HurtingWordType::Normal || type == HurtingWordType::Critical;
  // With width 100 and scale 1 a loss starts 56 units plus half its own width to the right; at a
  // friend's scale of 0.56 the 56 shrink to about 31. The offset 0 of the others makes them rise
  // straight up.
  return isLoss ? Vec2{(width / 2 + gap) * node->scale.x + halfWidth, besideBar} : Vec2{0, aboveBar};
}

// With isPress the bar drains from full to empty, without it the bar fills up. The end is kept as
// a point in time, so Update can derive the fill without counting frames.
void PlayerHeadBar::SetPower(bool value, float time, bool isPress_) {
  power->node->SetActive(value);
  totalTime = value ? Time::now + time : 0;
  if (!value) return;
  maxTime = time;
  isFull = false;
  isPress = isPress_;
  power->fillAmount = isPress ? 1 : 0;
  power->color = {};
}

void PlayerHeadBar::Update() {
  HeadBar::Update();
  bool hasFallen = record && record->HasFallen();
  if (isFriends) ShowFriend(hasFallen);
  // The frame is no child that SetBarVisible handles, so it follows the health bar's own switch
  // here.
  peril->SetActive(isInPeril && !hasFallen && hpBar->node->IsActiveSelf());
  // Swings between 0.44 and 1, about once in 0.9 seconds.
  peril->alpha = 0.72f + 0.28f * float(std::sin(Time::now * 7));
  // This branch runs only for a time above 0, so maxTime is no zero divisor.
  if (Time::now < totalTime) {
    float left = float(totalTime - Time::now) / maxTime;
    power->fillAmount = isPress ? left : 1 - left;
  } else if (!std::exchange(isFull, true)) {
    power->fillAmount = isPress ? 0 : 1;
    power->color = charged;
  }
}

void PlayerHeadBar::UpdateHp(uint32_t curr, uint32_t max) {
  HeadBar::UpdateHp(curr, max);
  // Whole numbers: of 10 health, 2 or less is peril; of 3 or less, nothing is.
  isInPeril = curr > 0 && curr <= max / 4;
  // If HealthPerTick were 50, a maximum of 200 would give step 50 and three ticks at -25, 0 and
  // 25. A maximum of 4000 would raise the step to 100 and give 39 ticks instead of 79. A maximum
  // of 0 gives a count below 1 and no ticks.
  float step = std::max(std::stof(ParameterText(Tuning::HealthPerTick)), float(max) / mostSteps);
  HideAllButFirst(hpSteps);
  int count = step > 0 ? int(float(max) / step) - 1 : 0;
  for (int i = 1; i <= count; i++) ShowStep(hpSteps, size_t(i - 1), step / float(max) * width * float(i) - 50);
}

void PlayerHeadBar::UpdateEnergy(uint32_t currValue, uint32_t maxValue) {
  constexpr uint32_t point = GameData::MpPerCell;
  maxSpValue = maxValue;
  uint32_t points = maxValue / point;
  HideAllButFirst(spSteps);
  // Ticks stand between points, so there is one fewer than points. With no whole point the loop is
  // skipped, and nothing is divided by a maximum of 0.
  for (uint32_t k = 1; k < std::min(points, mostSteps); k++)
    ShowStep(spSteps, k - 1, width * float(point * k) / float(maxSpValue) - 40);
  energyBar1->fillAmount = maxValue ? float(currValue) / float(maxValue) : 0;
  // Rounds down to whole points: were a point 10, then 27 of 50 would give 20 and a length of 100
  // * 20 / 50 + 4 = 44 units.
  uint32_t whole = std::min(currValue / point, points) * point;
  float length = whole ? std::min(width * float(whole) / float(maxSpValue) + 4, width) : 0;
  energyBar2->node->SetSize({length, length > 0 ? energyHeight : 0});
}

void PlayerHeadBar::ShowNoEnergy(uint32_t count) {
  // Before a maximum is known, the whole bar flashes.
  float share = maxSpValue ? float(count * GameData::MpPerCell) / float(maxSpValue) : 1;
  energyBar3->node->SetSize({std::min(width * share, width), energyHeight});
  energyBar3->node->SetActive(true);
  // A second refusal may come while the first still flashes; two tweens would fight over the
  // colour.
  Tween::Stop(energyBar3);
  Tween::Value(energyBar3, 1, 0, 0.2f,
               [bar = energyBar3](float alpha) {
                 bar->color = {1, 1, 1, alpha};
               })
      .Loops(2)
      .OnComplete([bar = energyBar3] { bar->node->SetActive(false); });
}

void PlayerHeadBar::SetBarVisible(bool state) {
  HeadBar::SetBarVisible(state);
  // A bar that never got its data through SetData has no name to bring back.
  if (hasName) playerName->node->SetActive(state);
  playerBg->SetActive(state);
  playerLevel->node->SetActive(state);
}

void PlayerHeadBarMuilt::LateUpdate() {
  if (target) node->SetWorldPosition(CameraUtil::WorldToScreenPoint(target->WorldPosition()));
}
