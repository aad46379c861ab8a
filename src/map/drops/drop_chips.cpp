/*
 * Moves dropped coins, energy, experience and potions to a hero and pays them out. SetData
 * scatters a chip near its source and picks its look; after dropTime UpdateLogic searches for an
 * owner, then flies to him on later ticks until ReachOwner calls Reward and removes the chip.
 * Subclasses supply the look and the reward, and a potion also limits how far it follows.
 */
#include "actors/body/accessory_type.h"
#include "actors/body/view_factory.h"
#include "actors/hero/actor_player.h"
#include "core/math/lrandom.h"
#include "core/simulation/game_data.h"
#include "core/simulation/measures.h"
#include "data/tables/cells.h"
#include "data/tables/tuning.h"
#include "map/drops/drops.h"
#include "map/grid/map_grid.h"

namespace {
constexpr LFloat drawRange = 0.4_lf, takeRange = 0.05_lf, stepPerFrame = 0.08_lf;

// The look of an amount, by the parameter's three thresholds; none below the first.
std::string LookOf(uint32_t amount, const char* thresholds, std::initializer_list<const char*> names) {
  // With thresholds "1|10|50", an amount of 12 passes 1 and 10 and stops at 50, so it gets the
  // second name. The thresholds must rise, since the first one above the amount ends the search.
  std::string look;
  auto name = names.begin();
  for (std::string_view from : Split(ParameterText(thresholds), '|')) {
    if (amount < ToUInt(from) || name == names.end()) break;
    look = *name++;
  }
  return look;
}

bool GivesEnergy(uint32_t potion) { return potion == ItemId::BlueBerry || potion == ItemId::BlueJam; }

// What an accessory adds to a potion, in thousandths.
uint32_t PotionBonus(const AccessoryVo& worn, uint32_t potion) {
  if (worn.Type == AccessroyType::AddMpGridAndAddResMpBall && GivesEnergy(potion)) return ToUInt(worn.Parameter2);
  if (worn.Type == AccessroyType::BlueBeadRelifeAdd && GivesEnergy(potion)) return ToUInt(worn.Parameter1);
  if (worn.Type == AccessroyType::RedBeadRelifeAdd && !GivesEnergy(potion)) return ToUInt(worn.Parameter1);
  return 0;
}
}  // namespace

void DropBase::SetData(uint32_t id, uint32_t num, LVector2 pos) {
  dropNum = num;
  itemVo = &ItemCFG::items[id];
  lastPosition = pos;
  dropTime = Now() + 0.6_lf;
}

void DropChip::SetData(uint32_t id, uint32_t num, LVector2 pos) {
  DropBase::SetData(id, num, pos);
  LVector2 landing = MapManager::FindDropPos(pos, 1);
  landing.x += LRandom::Range(-0.1_lf, 0.1_lf);
  landing.y += LRandom::Range(-0.1_lf, 0.1_lf);
  SetPosition(landing);
  ShowAt(landing);
}

void DropChip::UpdateLogic() {
  DropBase::UpdateLogic();
  if (Now() <= dropTime) return;
  if (ownerPlayer) FlyToOwner();
  else ownerPlayer = FindOwner();
}

Ptr<ActorPlayer> DropChip::FindOwner() const {
  Ptr<ActorPlayer> owner;
  // Shrinks to the distance of the best hero so far. The comparison is strict: one at exactly 0.4
  // is not drawn, and of two at equal distance the earlier record wins.
  LFloat nearest = drawRange;
  for (Ptr<ActorData> record : GameData::actorDatas) {
    if (record->isDead || record->isLeave || !record->actorBase) continue;
    LFloat distance = LVector2::Distance(logicPosition, record->actorBase->logicPosition);
    if (distance >= nearest) continue;
    nearest = distance;
    owner = As<ActorPlayer>(record->actorBase);
  }
  return owner;
}

void DropChip::FlyToOwner() {
  LVector2 way = ownerPlayer->logicPosition - logicPosition;
  LFloat distance = way.Magnitude();
  if (!IsInReach(distance)) return;
  // A step may overshoot: from 0.06 away it ends 0.02 beyond him, within takeRange, and the chip
  // is taken on the next tick. A step of more than twice takeRange could carry it back and forth
  // past a hero who stands still.
  if (distance > takeRange) logicPosition += way.Normalized() * stepPerFrame;
  else ReachOwner();
}

void DropChip::ReachOwner() {
  Reward(*ownerPlayer);
  Kill();
}

void DropCoin::ShowAt(LVector2 pos) {
  ViewFactory::CreateDropItem2(
      this, LookOf(dropNum, Tuning::GoldLooks, {"Coin_SmallGold", "Coin_MidGold", "Coin_LargeGold"}), pos);
}
void DropCoin::Reward(ActorPlayer& player) { player.PickUpGoldCoin(dropNum); }

void DropEnergy::ShowAt(LVector2 pos) {
  auto looks = {"Coin_ElementChip", "Coin_ElementChipMid", "Coin_ElementChipLarge"};
  ViewFactory::CreateDropItem2(this, LookOf(dropNum, Tuning::EssenceLooks, looks), pos);
}
void DropEnergy::Reward(ActorPlayer& player) { player.PickUpBlueCoin(dropNum); }

void DropExp::ShowAt(LVector2 pos) { ViewFactory::CreateDropItem2(this, "Exp", pos); }
void DropExp::Reward(ActorPlayer& player) { player.PickUpExp(dropNum); }

void DropH2E::ShowAt(LVector2 pos) { ViewFactory::CreateDropItem(this, itemVo->ItemRecources, pos, ""); }
bool DropH2E::IsInReach(LFloat distance) const { return distance < drawRange; }

void DropH2E::Reward(ActorPlayer& player) {
  uint32_t value = ToUInt(itemVo->ParamValue), sum = value;
  // Bonuses are taken from the base value and do not compound: 200 with bonuses of 300 and 150
  // thousandths gives 200 + 60 + 30 = 290.
  for (Ptr<const AccessoryVo> worn : player.actorData->accessorys)
    sum += uint32_t((LFloat(value) * PotionBonus(*worn, itemVo->Id) / 1000).ToLong());
  if (GivesEnergy(itemVo->Id)) player.AddMp(sum, ActorBase::withEffect);
  else player.AddHp(sum);
}
