#include "data/player/run_checks.h"

#include "actors/body/battle_util.h"
#include "actors/run/game_util.h"
#include "data/player/other_versions.h"

using GameOldProto::BattleData;

namespace {
// Each in its place among the others, which stand there as 0.
void LetUnknownElementsRest(BattleData& run, BattleData& resting) {
  if (std::ranges::all_of(run.elements(), IsElement)) return;
  for (uint32_t element : run.elements()) resting.add_elements(IsElement(element) ? 0 : element);
  RemoveWhere(run.mutable_elements(), std::not_fn(IsElement));
}

// As many as he has kept a place for.
void TakeElementsAgain(BattleData& run, const BattleData& resting) {
  auto& elements = *run.mutable_elements();
  for (int place = 0; place < resting.elements_size() && elements.size() < GameUtil::mostElements; place++) {
    if (resting.elements(place) == 0) continue;
    elements.Add(resting.elements(place));
    std::rotate(elements.begin() + std::min(place, elements.size() - 1), elements.end() - 1, elements.end());
  }
}

void LetUnknownItemRest(BattleData& run, BattleData& resting) {
  if (run.itemid() == 0 || HasRow<ItemUseCFG>(run.itemid())) return;
  resting.set_itemid(run.itemid());
  resting.set_itemnum(run.itemnum());
  run.clear_itemid();
  run.clear_itemnum();
}

google::protobuf::UnknownFieldSet& UnknownFields(BattleData& run) {
  return *run.GetReflection()->MutableUnknownFields(&run);
}

void LetUnknownRest(BattleData& run, BattleData& resting) {
  LetOthersRest(run.mutable_rewardweapons(), resting.mutable_rewardweapons(), HasRow<WeaponCFG>);
  LetOthersRest(run.mutable_packages(), resting.mutable_packages(), HasRow<ItemCFG>);
  LetOthersRest(run.mutable_skillrecipes(), resting.mutable_skillrecipes(), HasRow<SkillRecipeCFG>);
  LetOthersRest(run.mutable_keepsakes(), resting.mutable_keepsakes(), HasItem);
  LetOthersRest(run.mutable_lockitems(), resting.mutable_lockitems(), IsAccessory);
  LetOthersRest(run.mutable_accessorys(), resting.mutable_accessorys(), IsAccessory);
  LetUnknownElementsRest(run, resting);
  LetUnknownItemRest(run, resting);
  UnknownFields(resting).MergeFrom(UnknownFields(run));
  UnknownFields(run).Clear();
}

void HoldElements(BattleData& run) {
  KeepFirst(run.mutable_elements());
  while (run.elements_size() > GameUtil::mostElements) run.mutable_elements()->RemoveLast();
}

// Each level but the last one lies in a world of its own. Those of further levels wait for the version that has them.
void CompleteWorlds(BattleData& run) {
  std::set<uint32_t> taken;
  auto isWanted = [&](uint32_t world) {
    return world != lastWorld && HasRow<WorldCFG>(world) && taken.insert(world).second;
  };
  std::vector<uint32_t> order(LevelCFG::items.size() - 1);
  for (size_t i = 0; i < order.size() && i < size_t(run.worlds_size()); i++)
    if (isWanted(run.worlds(int(i)))) order[i] = run.worlds(int(i));
  List<uint32_t> drawn = std::ranges::count(order, 0u) ? BattleUtil::GetRandWorlds() : List<uint32_t>();
  for (uint32_t world : drawn)
    if (auto gap = std::ranges::find(order, 0u); gap != order.end() && isWanted(world)) *gap = world;
  for (int i = int(order.size()); i < run.worlds_size(); i++) order.push_back(run.worlds(i));
  run.mutable_worlds()->Assign(order.begin(), order.end());
}

// Another version may have more levels before the last boss, or fewer. A challenge lies in any world.
void FindPlace(BattleData& run) {
  bool isTooEarly = run.world() == lastWorld && run.gamemode() != GameOldProto::Challenge;
  uint32_t lastLevel = uint32_t(LevelCFG::items.size());
  if (run.level() >= lastLevel) {
    run.set_level(lastLevel);
    run.set_sublevel(1);
    run.set_world(lastWorld);
  } else if (isTooEarly || !HasRow<WorldCFG>(run.world())) {
    run.set_world(run.worlds(int(run.level()) - 1));
  }
}
}  // namespace

// A file without worlds is that of a run never begun.
bool AdmitRun(BattleData& run) {
  if (run.worlds().empty()) return true;
  if (run.level() == 0 || run.sublevel() == 0) return false;
  LetUnknownRest(run, *run.mutable_resting());
  HoldElements(run);
  CompleteWorlds(run);
  FindPlace(run);
  return true;
}

BattleData AsSaved(BattleData run) {
  BattleData resting;
  resting.Swap(run.mutable_resting());
  run.clear_resting();
  TakeElementsAgain(run, resting);
  resting.clear_elements();
  if (run.itemid() != 0) {  // he has taken another one since then
    resting.clear_itemid();
    resting.clear_itemnum();
  }
  run.MergeFrom(resting);
  return run;
}
