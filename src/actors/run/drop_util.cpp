/*
 * Turns rows of the drop table into things on the ground or into a list of offers for a shop. A
 * drop at a place either becomes a closed chest or is rolled at once, and then goes through
 * CreateDropItem to MakeDrop, which chooses the class. The shop's draw creates nothing and only
 * returns ids and counts. Rewards that a player can't use are filtered out before the weighted
 * roll, by a record that all phones share, so that the same roll means the same reward everywhere.
 */
#include "actors/run/drop_util.h"

#include "actors/body/actor_data.h"
#include "actors/body/battle_feedback.h"
#include "core/math/lrandom.h"
#include "core/simulation/constants.h"
#include "core/simulation/draws.h"
#include "core/simulation/game_data.h"
#include "data/tables/cells.h"
#include "data/tables/tuning.h"
#include "map/drops/drops.h"
#include "map/grid/map_grid.h"
#include "net/room.h"

namespace {
struct Reward {
  uint32_t itemId;  // 0: nothing
  uint32_t count;
  // Read in two ways: as a chance of its own where a row rolls for each entry, or as a stretch of
  // the common range in Pick.
  int weight;
};

List<Reward> RewardsOf(const DropVo& row) {
  // The three columns run in parallel: "11,12", "1,3" and "50,20" give 1 of item 11 with weight 50
  // and 3 of item 12 with weight 20. Num and Weights need at least as many entries as Reward,
  // whose length drives the loop.
  List<std::string_view> items(Split(row.Reward, ',')), counts(Split(row.Num, ',')), weights(Split(row.Weights, ','));
  List<Reward> rewards;
  for (int i = 0; i < items.Count(); i++) rewards.Add({ToUInt(items[i]), ToUInt(counts[i]), ToInt(weights[i])});
  return rewards;
}

bool IsAccessory(uint32_t itemId) {
  const ItemVo* item = ItemCFG::items.Find(itemId);
  return item && item->Type == ItemType::Accessory;
}

// All phones ask the first player's record, so that they filter alike.
const ActorData& FirstPlayer() { return *GameData::actorDatas[0]; }

// Which accessories a row may give: 0 those unlocked at home, 1 also those never found, 2 only those.
bool MayDropAccessory(uint32_t itemId, uint32_t dropMap, const ActorData& player) {
  // The first two rules also refuse what is in unlockAccessorys. TakeOff removes an id from there,
  // so an accessory that was put down may fall again.
  if (dropMap == 0) return player.allUnlockAccessorys.Contains(itemId) && !player.unlockAccessorys.Contains(itemId);
  if (dropMap == 1) return !player.allLockAccessorys.Contains(itemId) && !player.unlockAccessorys.Contains(itemId);
  return !player.allUnlockAccessorys.Contains(itemId) && !player.allLockAccessorys.Contains(itemId);
}

bool MayDrop(uint32_t itemId, uint32_t dropMap) {
  // An id without an item row passes the filter, so its weight keeps its part of the roll.
  if (!ItemCFG::items.ContainsKey(itemId)) return true;
  if (IsAccessory(itemId)) return MayDropAccessory(itemId, dropMap, FirstPlayer());
  return !FirstPlayer().allSkillRecipes.Contains(itemId) && FirstPlayer().itemId != itemId;
}

bool IsOnTheGround(uint32_t itemId) {
  for (Ptr<BaseObject> thing : GameData::baseObjects)
    if (Ptr<DropItem> drop = As<DropItem>(thing); drop && drop->itemVo->Id == itemId) return true;
  return false;
}

// Stricter than MayDrop about what is already on show: excluded ids and things lying on the ground
// are not offered again. Accessories follow rule 0 here, whatever the DropMap of the row says.
bool MayOffer(uint32_t itemId, const List<uint32_t>& exclude, const ActorData& player) {
  if (!ItemCFG::items.ContainsKey(itemId)) return true;
  if (exclude.Contains(itemId) || IsOnTheGround(itemId)) return false;
  return IsAccessory(itemId) ? MayDropAccessory(itemId, 0, player) : player.itemId != itemId;
}

// The entry that a roll falls on, or -1 beyond them all.
int Pick(const List<Reward>& rewards, int drawn) {
  // Weights 50, 20 and 30 cover 0 to 49, 50 to 69 and 70 to 99. So 49 finds the first, 50 the
  // second, and 100 gives -1.
  int sum = 0;
  for (int i = 0; i < rewards.Count(); i++)
    if (drawn < (sum += rewards[i].weight)) return i;
  return -1;
}

// Whether a roll below 10,000 can still find something new.
bool HasMore(const List<Reward>& rewards, const List<uint32_t>& chosen) {
  int sum = 0;
  for (const Reward& reward : rewards) {
    // An entry counts only if its stretch begins below 10,000. With weights 9000, 1000 and 500 the
    // third begins at 10,000 and can't be hit. Without this test the loop in the shop's draw could
    // wait for it forever.
    if (reward.weight > 0 && sum < 10000 && reward.itemId != 0 && !chosen.Contains(reward.itemId)) return true;
    sum += reward.weight;
  }
  return false;
}

// Friends find more gold: GoldPerPlayer thousandths for each of them.
uint32_t GoldFor(uint32_t num) {
  if (Room::roomMode != RoomMode::Story) return num;
  // With 2 players and 200 thousandths for each, the rate is 1400, and 15 gold becomes 21. The 64
  // bits keep the product from overflowing before the division.
  uint64_t rate = uint64_t(ParameterUInt(Tuning::GoldPerPlayer)) * uint64_t(GameData::actorDatas.Count()) + 1000;
  return uint32_t(num * rate / 1000);
}

Ptr<DropBase> MakeDrop(const ItemVo& item, Ptr<MapRoom> room) {
  // The ids are asked before the type, so these three get their own class whatever type their row
  // has.
  if (item.Id == ItemId::Experience) return Make<DropExp>(room);
  if (item.Id == ItemId::ElementEnergy) return Make<DropEnergy>(room);
  if (item.Id == ItemId::Coin) return Make<DropCoin>(room);
  if (item.Type == ItemType::AutoPickUp) return Make<DropH2E>(room);
  return Make<DropItem>(room);
}
}  // namespace

void DropUtil::RandomDrop(uint32_t cfgId, LVector2 originPos, bool open, Ptr<MapRoom> mapRoom) {
  if (cfgId == 0) return;
  const DropVo& row = DropCFG::items[cfgId];
  // Nothing is rolled here; the chest only gets the id of the row.
  if (!open && !row.FallsAtOnce()) return CreateDropBox(cfgId, MapManager::GetGrid(originPos), mapRoom);

  List<Reward> rewards = RewardsOf(row);
  auto drop = [&](const Reward& reward) { CreateDropItem(reward.itemId, reward.count, originPos, mapRoom); };
  // Each entry has its own chance here, so several may fall, or none. MayDrop is not asked for
  // these.
  if (row.RollsForEach())
    for (const Reward& reward : rewards)
      if (Happens(reward.weight)) drop(reward);
  if (!row.GivesOne()) return;

  // Filtering comes before the sum, so the others close the gap: if the middle one of 50, 20 and
  // 30 goes, the total is 80 and a roll of 50 finds the last.
  rewards.RemoveAll([&](const Reward& reward) { return !MayDrop(reward.itemId, row.DropMap); });
  if (rewards.IsEmpty()) return;
  int total = 0;
  for (const Reward& reward : rewards) total += reward.weight;
  if (int picked = Pick(rewards, LRandom::Range(0, total)); picked >= 0) drop(rewards[picked]);
}

List<uint32_t> DropUtil::RandomDrop(uint32_t dropId, uint32_t num, bool oneAccessory, const List<uint32_t>& exclude,
                                    Ptr<const ActorData> payer) {
  List<Reward> rewards = RewardsOf(DropCFG::items[dropId]);
  const ActorData& player = payer ? *payer : FirstPlayer();
  rewards.RemoveAll([&](const Reward& reward) { return !MayOffer(reward.itemId, exclude, player); });
  List<uint32_t> chosen, result;
  // Takes the entry out of rewards once its id and count are noted, so indexes gathered earlier
  // don't hold after a call.
  auto choose = [&](int at, uint32_t count) {
    chosen.Add(rewards[at].itemId);
    result.AddRange(std::initializer_list<uint32_t>{rewards[at].itemId, count});
    rewards.RemoveAt(at);
  };

  List<int> accessorys;
  for (int i = rewards.Count() - 1; i >= 0; i--)
    if (IsAccessory(rewards[i].itemId)) accessorys.Add(i);
  // The promised accessory is drawn without regard to weight, always as one piece, and counts
  // towards num.
  if (oneAccessory && !accessorys.IsEmpty()) choose(AnyOf(accessorys), 1);

  // The range of the roll stays the same while entries are taken out, so rolls may miss. After one
  // of two entries of 5000 is chosen, a 7000 gives -1 and is rolled again. HasMore ends the loop
  // when nothing new can be hit, and then the list is shorter than asked.
  while (chosen.Count() < int(num) && HasMore(rewards, chosen)) {
    int picked = Pick(rewards, DrawChance());
    if (picked >= 0 && rewards[picked].itemId != 0 && !chosen.Contains(rewards[picked].itemId))
      choose(picked, rewards[picked].count);
  }
  return result;
}

void DropUtil::CreateDropItem(uint32_t cfgId, uint32_t num, LVector2 originPos, Ptr<MapRoom> mapRoom) {
  if (cfgId == 0) return;
  const ItemVo& item = ItemCFG::items[cfgId];
  // Items with IsAdd 1 lie as one heap that carries the number; of others, 3 means three separate
  // drops of one.
  if (item.IsAdd == 1) return CreateDropItem_(item, num, originPos, mapRoom);
  for (uint32_t i = 0; i < num; i++) CreateDropItem_(item, 1, originPos, mapRoom);
}

void DropUtil::CreateDropItem_(const ItemVo& itemVo, uint32_t num, LVector2 originPos, Ptr<MapRoom> mapRoom) {
  // The rise for friends is applied here, where both kinds of drop pass, and only to coins.
  MakeDrop(itemVo, mapRoom)->SetData(itemVo.Id, itemVo.Id == ItemId::Coin ? GoldFor(num) : num, originPos);
}

void DropUtil::CreateDropBox(uint32_t cfgId, LVector2 grid, Ptr<MapRoom> mapRoom) {
  if (cfgId == 0) return;
  // The chest stands at the position of its grid cell, not at the exact point where something
  // fell.
  LVector2 pos = MapManager::GetPos(grid);
  Make<DropBox>(mapRoom)->SetData(cfgId, 1, pos);
  BattleFeedback::Effect(pos, "EnvirFX_ChestApp");
}
