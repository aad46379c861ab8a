#include "data/player/run_checks.h"

#include "actors/run/game_util.h"
#include "actors/run/run_flow.h"
#include "data/player/other_versions.h"

using GameOldProto::BattleData;

namespace {
void LetUnknownRest(BattleData& run, BattleData& resting) {
  LetOthersRest(run.mutable_rewardweapons(), resting.mutable_rewardweapons(), HasRow<WeaponCFG>);
  LetOthersRest(run.mutable_packages(), resting.mutable_packages(), HasRow<ItemCFG>);
  LetOthersRest(run.mutable_skillrecipes(), resting.mutable_skillrecipes(), HasRow<SkillRecipeCFG>);
  LetOthersRest(run.mutable_keepsakes(), resting.mutable_keepsakes(), HasItem);
  LetOthersRest(run.mutable_lockitems(), resting.mutable_lockitems(), IsAccessory);
  LetOthersRest(run.mutable_accessorys(), resting.mutable_accessorys(), IsAccessory);
}

void HoldElements(BattleData& run) {
  RemoveWhere(run.mutable_elements(), std::not_fn(IsElement));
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
  if (!HasRow<ItemUseCFG>(run.itemid())) run.set_itemid(0);
  CompleteWorlds(run);
  FindPlace(run);
  return true;
}

BattleData AsSaved(BattleData run) {
  BattleData resting;
  resting.Swap(run.mutable_resting());
  run.clear_resting();
  run.MergeFrom(resting);
  return run;
}
