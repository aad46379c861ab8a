// What each command of a player does to the battle.
#include "actors/body/battle_codes.h"
#include "actors/body/battle_util.h"
#include "actors/commands/lock_step_util.h"
#include "actors/commands/process_action_util.h"
#include "actors/hero/actor_player.h"
#include "actors/run/drop_util.h"
#include "actors/run/game_util.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "core/simulation/game_data.h"
#include "core/simulation/measures.h"
#include "data/player/battle_prices.h"
#include "data/player/local_data.h"
#include "data/tables/cells.h"
#include "data/tables/item_tables.h"
#include "data/tables/text_keys.h"
#include "data/tables/tuning.h"
#include "map/level/map_manager.h"
#include "map/rooms/map_room.h"
#include "net/room.h"
#include "scene/shops/scene_func_black_market.h"

namespace {
using CommandValues = google::protobuf::RepeatedField<int32_t>;

// The division runs in fixed point, so thousandths survive: 600 and -800 become 0.6 and -0.8. Both
// places are read unchecked, so a row that calls this must ask for at least two values.
LVector2 Direction(const CommandValues& thousandths) {
  return {LFloat(thousandths[0]) / 1000, LFloat(thousandths[1]) / 1000};
}

// In the arena nobody does, not even as a ghost.
bool MayComeBack(const ActorPlayer& hero) {
  return hero.actorData->HasFallen() && MapManager::sceneType != SceneType::MultBattle;
}

// Whether he may still use what his player saw when he pressed, if the value of that place tells it. A friend may have
// taken it since, and its neighbour is no substitute.
bool StillHasChoice(const ActorPlayer& hero, const CommandValues& values, int place) {
  // The number rises with each new choice. If he pressed at choice 4 and something nearer has made
  // it 5, the command does nothing. A command without the number is accepted as it is.
  return values.size() <= place || hero.actorData->choices == uint32_t(values[place]);
}

void ReviveHero(ActorPlayer& hero, int32_t reviveType) {
  // The order is taken back before anything can return, so one that comes too late to revive him
  // isn't left over to match a later command. For another player's hero the set isn't touched.
  bool isOrdered = hero.IsLocalPlayer() && LockStepUtil::TakeOrder(InputCode::Revive, reviveType);
  if (!MayComeBack(hero)) return;
  // Only the phone that ordered pays, while the revival below runs on every phone.
  if (isOrdered) GuardRule("price of a revival", [&] { BattlePrices::PayRevival(ReviveType(reviveType)); });
  hero.Revive();
  if (hero.IsLocalPlayer() && LocalData::userData && !GameData::isMultPlayer) LocalData::SaveRevival();
}

void GiveUp(ActorPlayer& hero) {
  if (!MayComeBack(hero)) return;
  BattleUtil::ChangeActorToGhost(&hero);
  hero.actorData->isGiveup = true;
  BattleUtil::CheckGameResult();
}

void AgreeToMoveOn(ActorPlayer& hero) {
  // His phone says it by itself when it shows the arena.
  if (MapManager::sceneType == SceneType::MultBattle) hero.actorData->isReadyToNext = true;
  // Outside the arena an agreement counts only once a next level is set. An earlier press leaves
  // nothing behind that could carry him on later.
  if (GameData::gotoNextLevelType == LevelType::None) return;
  hero.actorData->isReadyToNext = true;
  BattleUtil::CheckGameResult();
}

void OrderNewOffer(ActorPlayer& hero) {
  bool isOrdered = hero.IsLocalPlayer() && LockStepUtil::TakeOrder(InputCode::FreshBlackMarket);
  if (SceneFuncBlackMarket::dropId == 0) return;  // no market stands in this level
  // Kept from before the count goes up, because the price depends on it: the first purchase is
  // paid as number 0, the second as number 1.
  uint32_t bought = hero.actorData->blackShopCount;
  List<uint32_t> onSale, drawn;
  for (Ptr<SceneFuncBlackMarketItem> offer : SceneFuncBlackMarket::blackMarketItemList)
    onSale.Add(offer->itemUseVo->Id);
  // At the limit nothing is drawn, so the list stays empty just as after a draw without result.
  // Both end in the same message, with no count raised and no price paid. With a limit of 3, the
  // counts 0, 1 and 2 draw and 3 doesn't.
  if (bought < ParameterUInt(Tuning::PeddlerOffers))
    drawn = DropUtil::RandomDrop(SceneFuncBlackMarket::dropId, 1, true, onSale, hero.actorData);
  if (drawn.IsEmpty()) return ProcessActionUtil::Tell(*hero.actorData, Texts::SoldOut);
  hero.actorData->blackShopCount++;
  DropUtil::CreateDropItem(drawn[0], 1, hero.logicPosition, hero.actorData->mapRoom);
  if (isOrdered) GuardRule("price of goods", [&] { BattlePrices::PayMarket(bought); });
}

// His own phone only notes it: there the battle ends anyway.
void LeaveBattle(ActorPlayer& hero) {
  ActorData& record = *hero.actorData;
  // The exchange sets the flag and tells whether it was set before, so a second notice changes
  // nothing. That matters for the rank below, which may be handed out only once.
  if (std::exchange(record.isLeave, true) || record.uid == Room::uid) return;
  // Whoever had fallen before he left takes no rank here. The check has to come before the hero is
  // killed further down.
  if (MapManager::sceneType == SceneType::MultBattle && !record.HasFallen()) {
    record.surviveTotalTime = Now();
    // He gets the present rank and the next one gets a better one: at 4 he becomes fourth and the
    // counter goes to 3.
    record.multChikenRank = GameData::multChikenRank--;
  }
  hero.CancleSkill();
  hero.Kill();
  record.mapRoom->Forsake(hero.logicPosition);
  // Comes after the kill, so that the result is judged without him.
  BattleUtil::CheckGameResult();
  EventSystem::DispatchEvent(EventType::UpdateRoomPlayer);
}

void KillMonsters(ActorPlayer& hero) {
  // Only the room in which the hero stands is emptied, and the damage is dealt in his name.
  for (Ptr<ActorBase> monster : hero.actorData->mapRoom->allUnits.Get(CampType::Monster))
    monster->ReduceHpValue(&hero, 100'000);
}

constexpr LFloat besideHim = -0.5_lf;

// The shift goes along x only; with the default the item lies half a unit to his left, with 0
// exactly where he stands.
void Drop(ActorPlayer& hero, uint32_t itemId, uint32_t count, LFloat aside = besideHim) {
  DropUtil::CreateDropItem(itemId, count, hero.logicPosition + LVector2(aside, 0), hero.actorData->mapRoom);
}

// The type is a template argument because the table holds plain function pointers, which can't
// carry a captured value. Each type thus gets a function of its own with the signature that a row
// needs.
template <uint32_t itemType>
void DropAllOfType(ActorPlayer& hero, const CommandValues&) {
  for (const ItemVo& item : ItemCFG::items)
    if (item.Type == itemType) Drop(hero, item.Id, 1, 0);
}

// One row of the table below. A lambda fits into apply only as long as it captures nothing.
struct Command {
  int32_t code;
  CommandKind kind;
  // The fewest values with which the command is applied; further ones are passed along.
  // ReplaceElement needs 1, the element, and its second value, the number of the choice, may be
  // absent.
  int valueCount;
  void (*apply)(ActorPlayer& hero, const CommandValues& values);
};

// A function may read without a check only the places below its valueCount; later ones need a
// check of their own, as in StillHasChoice. Codes, counts and the order of the rows all go into
// FormOfCommands, so even moving a row changes that text.
constexpr Command commands[] = {
    {InputCode::MoveState, CommandKind::Stick, 1, [](auto& hero, auto& values) { hero.SetMoveState(values[0] == 1); }},
    {InputCode::MoveDirect, CommandKind::Stick, 2,
     [](auto& hero, auto& values) { hero.SetMoveDirect(Direction(values)); }},
    {InputCode::Attack, CommandKind::Moment, 4,
     [](auto& hero, auto& values) {
       hero.StartAttack(uint32_t(values[0]), uint32_t(values[1]), uint32_t(values[2]), uint32_t(values[3]));
     }},
    {InputCode::AttackDirect, CommandKind::Stick, 2,
     [](auto& hero, auto& values) { hero.AttackDirect(Direction(values)); }},
    {InputCode::StopAttack, CommandKind::Stick, 0, [](auto& hero, auto&) { hero.StopAttack(); }},
    {InputCode::ProcessEvent, CommandKind::Moment, 0,
     [](auto& hero, auto& values) {
       if (StillHasChoice(hero, values, 0)) ProcessActionUtil::ProcessEvent(&hero);
     }},
    {InputCode::ReplaceElement, CommandKind::Moment, 1,
     [](auto& hero, auto& values) {
       if (StillHasChoice(hero, values, 1)) ProcessActionUtil::ReplaceElement(&hero, uint32_t(values[0]));
     }},
    {InputCode::Revive, CommandKind::Order, 1, [](auto& hero, auto& values) { ReviveHero(hero, values[0]); }},
    {InputCode::ReviveGiveUp, CommandKind::Answer, 0, [](auto& hero, auto&) { GiveUp(hero); }},
    {InputCode::ReadyToNext, CommandKind::Answer, 0, [](auto& hero, auto&) { AgreeToMoveOn(hero); }},
    {InputCode::UseItem, CommandKind::Moment, 1,
     [](auto& hero, auto& values) { GameUtil::UseItem(&hero, uint32_t(values[0])); }},
    {InputCode::PressSkill, CommandKind::Moment, 2,
     [](auto& hero, auto& values) { hero.PressSkill(uint32_t(values[0]), uint32_t(values[1])); }},
    {InputCode::FreshBlackMarket, CommandKind::Order, 0, [](auto& hero, auto&) { OrderNewOffer(hero); }},
    {InputCode::PlayerLeave, CommandKind::Relay, 0, [](auto& hero, auto&) { LeaveBattle(hero); }},
    {InputCode::GMKillMonster, CommandKind::Developer, 0, [](auto& hero, auto&) { KillMonsters(hero); }},
    {InputCode::GMDropElement, CommandKind::Developer, 0, DropAllOfType<ItemType::Element>},
    {InputCode::GMDropItem, CommandKind::Developer, 0, DropAllOfType<ItemType::Item>},
    {InputCode::GMDropDecoration, CommandKind::Developer, 0, DropAllOfType<ItemType::Accessory>},
    {InputCode::GMDropCoin, CommandKind::Developer, 0,
     [](auto& hero, auto&) {
       // Ten separate heaps of 30, so 300 in all, on the same spot.
       for (int i = 0; i < 10; i++) Drop(hero, ItemId::Coin, 30);
     }},
    {InputCode::GMDropSkillRecipe, CommandKind::Developer, 0, DropAllOfType<ItemType::SkillRecipe>},
    {InputCode::GMDropBox, CommandKind::Developer, 0,
     [](auto& hero, auto&) {
       for (uint32_t parcel : {ItemId::TinParcel, ItemId::CopperParcel, ItemId::SilverParcel}) Drop(hero, parcel, 1);
     }},
};

// The first row with the code wins, so a code may stand here only once. A code without a row, such
// as FaceToFace, gives null.
const Command* Find(int32_t code) {
  const Command* command = std::ranges::find(commands, code, &Command::code);
  return command == std::end(commands) ? nullptr : command;
}

// Null for an unknown id as well as for a player who has no hero at the moment; the caller then
// drops the command.
Ptr<ActorPlayer> HeroOf(uint64_t playerId) {
  for (Ptr<ActorData> player : GameData::actorDatas)
    if (player->uid == playerId) return As<ActorPlayer>(player->actorBase);
  return nullptr;
}
}  // namespace

// A code without a row counts as Moment. IsPlayersCommand therefore lets it pass, and CountsLate
// doesn't keep it.
CommandKind LockStepUtil::KindOf(int32_t code) {
  const Command* command = Find(code);
  return command ? command->kind : CommandKind::Moment;
}

// One line for each row, such as "110 1" for MoveState and "111 2" for MoveDirect. The kind isn't
// part of it, so a changed kind leaves the text the same.
std::string LockStepUtil::FormOfCommands() {
  std::string form;
  for (const Command& command : commands)
    form += std::to_string(command.code) + " " + std::to_string(command.valueCount) + "\n";
  return form;
}

// All refusals come before the hero is looked up, and they depend on the command and the state of
// the game, not on who sent it.
void LockStepUtil::CheckLockStepInfo(const InputInfo& inputInfo) {
  const Command* command = Find(inputInfo.type());
  // This check is what allows the functions in the table to index their values directly.
  if (!command || inputInfo.values_size() < command->valueCount) return;
  if (command->kind == CommandKind::Developer && (!GameData::isDeveloper || GameData::isMultPlayer)) return;
  if (command->kind == CommandKind::Order && GameData::isGameOver) return;  // he would pay for nothing
  if (Ptr<ActorPlayer> hero = HeroOf(inputInfo.player_id())) command->apply(*hero, inputInfo.values());
}
