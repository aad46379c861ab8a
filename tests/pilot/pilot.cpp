/*
 * Plays one hero as a player would, by sending input commands. Play acts once in a logic frame: it
 * finds his record, then tries fighting, gathering, exploring, leaving and riding until one of
 * them takes the frame. They put the direction of his steps into wanted, which later steps may
 * replace before Steer ends the frame. Across frames, efforts remembers how long he has tried each
 * thing in vain, and BeginMap clears this when he gets a new body.
 */
#include "tests/pilot/pilot.h"

#include "actors/body/scene_event_type.h"
#include "actors/hero/ghost_soul.h"
#include "bosses/world6_boss.h"
#include "core/simulation/game_data.h"
#include "core/simulation/game_logic.h"
#include "data/player/net_send.h"
#include "map/doors/next_level_door.h"
#include "map/doors/next_world_door.h"
#include "map/drops/drops.h"
#include "map/grid/map_grid.h"
#include "map/level/map_manager.h"
#include "map/rooms/chiken_mode.h"
#include "map/rooms/map_room.h"
#include "scene/shops/scene_func_altar.h"
#include "scene/shops/scene_func_black_market.h"
#include "scene/traps/movers.h"
#include "skills/objects/orbiters.h"
#include "skills/skill_base.h"

namespace {
constexpr int second = 30;                        // logic frames
constexpr float tooClose = 0.7f, inHand = 0.22f;  // world units
constexpr uint32_t savings = 80;                  // gold, for the next altar

bool IsPeaceful(const MapRoom& room) { return room.roomType == RoomType::Shop || room.roomType == RoomType::Altar; }

// A room notices the hero some cells away from its walls.
bool IsWellInside(const MapRoom& room, Cell cell) {
  // In a room 20 cells wide this leaves the columns 3 to 16, counted from its offset.
  constexpr int margin = 3;
  int x = cell.x - room.offsetX, y = cell.y - room.offsetY;
  return x >= margin && y >= margin && x < room.mapSizeX - margin && y < room.mapSizeY - margin;
}

// They come up some way off, and would only shut him in with a foe who is upon him.
bool RaisesStones(const std::optional<SkillData>& skill) {
  constexpr uint32_t arcOfStones = 6;  // a type of skill
  return skill && skill->SkillType == arcOfStones;
}

// A twin who is struck down long before the other only gets up again.
bool IsSpared(Ptr<ActorBase> foe) {
  Ptr<World6Boss> twin = As<World6Boss>(foe);
  if (!twin || !twin->relationBoss) return false;
  const ActorData& own = *twin->actorData;
  // With 800 health at most, a twin at 90 is below 100 and is spared while the other has more than
  // 130.
  return own.currHp < own.maxHp / 8 && twin->relationBoss->actorData->currHp > own.currHp + own.maxHp / 20;
}

// Null for whatever can't be taken now, such as a drop that is not yet free to pick up or a market
// place without goods.
Ptr<const ItemVo> GoodsOf(Ptr<BaseObject> thing) {
  if (Ptr<DropItem> drop = As<DropItem>(thing)) return drop->canPickUp ? drop->itemVo : nullptr;
  if (Ptr<SceneFuncAltarItem> offer = As<SceneFuncAltarItem>(thing)) return offer->itemVo;
  Ptr<SceneFuncBlackMarketItem> offer = As<SceneFuncBlackMarketItem>(thing);
  return offer && offer->itemUseVo ? &ItemCFG::items[offer->itemUseVo->Id] : nullptr;
}

// What lies about free costs 0. A market offer must have goods here, so Wants asks GoodsOf first.
uint32_t PriceOf(Ptr<BaseObject> thing) {
  if (Ptr<SceneFuncAltarItem> offer = As<SceneFuncAltarItem>(thing)) return offer->costMoney;
  if (Ptr<SceneFuncBlackMarketItem> offer = As<SceneFuncBlackMarketItem>(thing)) return offer->itemUseVo->Price;
  return 0;
}
}  // namespace

// Without a function of its own it sends through NetSend. The seed feeds all his chances, so the
// same seed draws the same numbers.
Pilot::Pilot(uint64_t uid, uint32_t seed, Send send)
    : uid(uid), send(send ? std::move(send) : NetSend::SendInputFrame), chance(seed) {}

void Pilot::Command(int32_t code, std::initializer_list<int32_t> values) {
  InputInfo command;
  command.set_player_id(uid);
  command.set_type(code);
  for (int32_t value : values) command.add_values(value);
  send(std::move(command));
}

void Pilot::Play() {
  // It may be called more often than the logic moves; a frame already played is passed over.
  if (GameLogic::isPause || GameData::isGameOver || now == GameLogic::gameLogicFrame) return;
  now = GameLogic::gameLogicFrame;
  record = nullptr;
  for (Ptr<ActorData> player : GameData::actorDatas)
    if (player->uid == uid) record = player;
  if (!record || !record->actorBase || record->actorBase->isRemove) return;
  // A new body means a new map, and whatever he remembers of the old one would point to things
  // that are gone.
  if (hero != record->actorBase) BeginMap();
  here = PlaceOf(*hero);
  wanted = {};
  if (isRestless && now % second == 0) Command(InputCode::UseItem, {int(record->itemId)});
  if (GameData::gotoNextLevelType != LevelType::None && now % second == 0) Command(InputCode::ReadyToNext);
  // The dead return here, so the steps below can count on a living hero.
  if (record->isDead) return hero->isGhost ? Haunt() : AnswerDeath();
  // The first that returns true has the frame. Foes around him come before goods, goods before
  // unknown rooms, and foes elsewhere only after those. Riding is the last resort.
  if (onlyHeals) WalkAwayAndHeal();
  else if (!Fight(NearestFoe(true)) && !Gather() && !Explore() && !Fight(NearestFoe(false)) && !Leave() && !Ride())
    doing = "finding nothing to do";
  // These come after the choice above because they may replace the direction that it has set.
  CatchSpark();
  ShunPoison();
  DrinkInNeed();
  HoldAttack();
  Steer();
}

void Pilot::BeginMap() {
  hero = As<ActorPlayer>(record->actorBase);
  prey = nullptr;
  efforts.clear();
  hopeless.clear();
  dangers = {};
  way.clear();
  wayUntil = waitsUntil = breaksOutUntil = detourUntil = 0;
  // 0 means that no attack is held. One still held from before gets this frame as its release
  // time.
  releaseAt = record->attackState ? now : 0;
  maySwapElement = OneIn(6);
  maySwapItem = true;
  // Kept as a raw number, since the gates aren't counted yet; Leave brings it into their range and
  // so holds to one gate.
  gateChoice = uint32_t(chance());
}

void Pilot::AnswerDeath() {
  doing = "lying dead";
  // Asks once in 60 frames. His revives are used up first; after that he gives up, but only in a
  // game of several players.
  if (now % (2 * second) != 0) return;
  if (revives > 0) {
    revives--;
    Command(InputCode::Revive, {GameOldProto::Ticket});
  } else if (GameData::isMultPlayer && !record->isGiveup) {
    Command(InputCode::ReviveGiveUp);
  }
}

// A ghost gathers the souls that bring him back, and else keeps near a living friend.
void Pilot::Haunt() {
  doing = "haunting";
  Ptr<BaseObject> goal;
  float least = 1e9f;
  for (Ptr<BaseObject> thing : GameData::baseObjects) {
    Ptr<GhostSoul> soul = As<GhostSoul>(thing);
    Ptr<ActorPlayer> other = As<ActorPlayer>(thing);
    if (!(soul && soul->users.Contains(uid)) && !(other && !other->actorData->isDead)) continue;
    // A friend counts as 100 farther than he is, so a soul 30 away goes before a friend at 2.
    if (float distance = Length(PlaceOf(*thing) - here) + (soul ? 0 : 100); distance < least)
      least = distance, goal = thing;
  }
  if (goal) {
    // From afar he seeks a way. Close by he walks straight into a soul, but beside a friend he
    // stands still.
    Vec2 place = PlaceOf(*goal);
    if (Length(place - here) > tooClose)
      Approach(goal.get(), [&](Cell cell) { return Length(cell.Centre() - place) < 2 * inHand; });
    else if (As<GhostSoul>(goal)) wanted = Unit(place - here);
  }
  HoldAttack();
  Steer();
}

// What doesn't change under his efforts is left alone for a while.
bool Pilot::HasPatienceWith(Ptr<BaseObject> thing, uint32_t state, int frames) {
  Effort& effort = efforts[thing];
  // Any change of the state starts the count anew. With 360 frames he goes on for 359 calls
  // without a change, and the 360th gives up.
  if (state != std::exchange(effort.state, state)) effort.frames = 0;
  if (++effort.frames < frames) return true;
  bool isShutIn = MapManager::allRoomList.Count() == 1 || record->mapRoom->roomType == RoomType::Cage;
  // The first rest lasts 30 frames, later ones ten times the patience, unless he is shut in with
  // the thing and has nowhere else to go. From now on restsUntil isn't 0, which tells the searches
  // that he has given up on it once.
  effort = {state, 0, now + (isShutIn || effort.restsUntil == 0 ? second : 10 * frames)};
  return false;
}

Ptr<ActorBase> Pilot::NearestFoe(bool isInHisRoom) {
  Ptr<ActorBase> nearest;
  float least = 1e9f;
  for (Ptr<MapRoom> room : MapManager::allRoomList) {
    if (!room->isEnter || IsPeaceful(*room)) continue;
    for (auto& [camp, units] : room->allUnits)
      for (Ptr<ActorBase> unit : units) {
        if (camp == record->campType || unit->isRemove || unit->actorData->isDead) continue;
        // Beyond his room he keeps after the foe he has begun with. Others there count only in the
        // wide search, and only if he has not given up on them before.
        bool isWorthTheWay = unit == prey || (!isInHisRoom && efforts[unit].restsUntil == 0);
        if (efforts[unit].restsUntil > now || (room != record->mapRoom && !isWorthTheWay)) continue;
        float distance = Length(PlaceOf(*unit) - here) + (unit->actorData->isImmune ? 100 : 0);
        // Holds him to one foe: one at 5 counts as 0.5, so another must be nearer than that to
        // draw him off. An immune one counts as 99.6 and gives way to nearly anyone who can be
        // hurt.
        if (unit == prey) distance = std::min(distance, unit->actorData->isImmune ? 100 : 0.9f) - 0.4f;
        if (IsSpared(unit)) distance += 50;
        if (distance < least) least = distance, nearest = unit;
      }
  }
  return nearest;
}

bool Pilot::Fight(Ptr<ActorBase> foe) {
  // Set even when there is none, so an old foe gets no advantage in the next search.
  prey = foe;
  if (!foe) return false;
  const ActorData& other = *foe->actorData;
  doing = "fighting " + std::to_string(other.cfgId);
  Vec2 place = PlaceOf(*foe);
  float distance = Length(place - here);
  // On a long way to another room only each fourth frame counts against his patience, so the walk
  // alone doesn't use it up.
  bool isFar = other.mapRoom != record->mapRoom && distance > 2 && wayGoal == other.mapRoom.get();
  // When patience ends this still takes the frame; the next search passes over the resting foe.
  if ((!isFar || now % 4 == 0) && !HasPatienceWith(foe, other.currHp + other.currShield, 12 * second)) return true;
  if (record->sceneEventType == SceneEventType::TalkBoss && now % 10 == 0) UseChoice();
  aim = place;
  // He first goes well into the foe's room. If there is no way, he goes on below and tries from
  // where he is.
  if (other.mapRoom != record->mapRoom &&
      Approach(other.mapRoom.get(), [&](Cell cell) { return IsWellInside(*other.mapRoom, cell); }))
    return true;  // most of what he can do falls short of the others

  // When nothing has hurt him for a while, he may wait to be spoken to, or be out of the skills' reach.
  bool goesClose = efforts[foe].frames > 5 * second;
  float reach = goesClose ? inHand : 1.1f;
  // He may strike from a little beyond his reach while he still closes in: at 1.2 he does both, as
  // that is under 1.35 but over 1.1.
  bool canHit = distance < reach + 0.25f && Ways::IsInSight(here, place);
  if (!canHit || distance > reach || (!goesClose && Cell::Under(here).IsAtBrink())) {
    auto suits = [&](Cell cell) {
      return Length(cell.Centre() - place) < reach && Ways::IsInSight(cell.Centre(), place) &&
             (goesClose || !cell.IsAtBrink());
    };
    auto near = [&](Cell cell) { return Length(cell.Centre() - place) < 1.3f; };
    // If he can reach neither a good cell nor one near the foe, each frame costs 30 more of his
    // patience, so he gives up after about a dozen frames and not after 360.
    if (!Approach(foe.get(), suits) && !Approach(&other, near)) efforts[foe].frames += second;
    // At the end of his way he tries from as far as 1.5, even without a clear sight.
    canHit |= way.size() <= 1 && distance < 1.5f;
  }
  if (other.isImmune && distance < 2 * tooClose && !goesClose) wanted = AwayFrom(place);
  if (!canHit || other.isImmune) return true;
  // Walks off while the foe is within 0.44. Once he is farther away, the time is up or there is no
  // way, the plan is dropped and he attacks again.
  if (now < breaksOutUntil && distance < 2 * inHand &&
      Approach(&breaksOutUntil, [&](Cell cell) { return Length(cell.Centre() - place) > 1.2f; }))
    return true;
  breaksOutUntil = 0;
  HelpHimself();
  // While an attack is held nothing new is chosen, and the reach of the held one decides how near
  // he must stay.
  List<uint32_t> elements = releaseAt ? List<uint32_t>() : ChooseElements(other);
  if (goesClose && distance < 1.5f * inHand && RaisesStones(SkillOf(elements))) breaksOutUntil = now + 8 * second;
  else if (!elements.IsEmpty() && distance < ReachOf(elements) + 0.15f) Attack(elements);
  else if (wanted == Vec2{} && (releaseAt ? distance > heldReach : !elements.IsEmpty())) wanted = Unit(place - here);
  // An attack with a short reach would miss if he stepped back, so he stays close while he holds
  // it.
  bool isAtArmsLength = releaseAt && heldReach < tooClose + 0.1f;
  if (wanted == Vec2{} && distance < tooClose && !goesClose && !isAtArmsLength) wanted = AwayFrom(place);
  return true;
}

void Pilot::WalkAwayAndHeal() {
  constexpr uint32_t water = 2, pool = 105202;
  doing = "walking away";
  if (Ptr<ActorBase> foe = NearestFoe(true); foe && Length(PlaceOf(*foe) - here) < 1.5f)
    wanted = AwayFrom(PlaceOf(*foe));
  // Once in 15 frames while he is below nine tenths: with 1000 at most, below 900.
  if (record->currHp < record->maxHp * 9 / 10 && now % 15 == 0) Command(InputCode::PressSkill, {int(pool), int(water)});
}

// What flies to a boss to heal him heals a hero who steps in its way.
void Pilot::CatchSpark() {
  if (MapManager::sceneType != SceneType::Boss) return;
  float least = 1;
  for (Ptr<BaseObject> thing : GameData::baseObjects) {
    Ptr<ToCasterBall> spark = thing->layer == LayerType::Skill ? As<ToCasterBall>(thing) : nullptr;
    if (!spark) continue;
    // Aims a little ahead of the spark, as it would be gone from where it is now. Only points
    // within 1 of him count, and the nearest wins.
    Vec2 ahead = PlaceOf(*spark) + Unit(spark->direct.ToVector3().XY()) * 0.15f;
    if (Length(ahead - here) < least) least = Length(ahead - here), wanted = Unit(ahead - here);
  }
}

// In the arena he keeps a step ahead of it.
void Pilot::ShunPoison() {
  if (MapManager::sceneType != SceneType::MultBattle) return;
  // He moves when the depth at his place reaches 0 but looks for a cell below -1, so he gets some
  // lead and doesn't stop right at the edge.
  for (Ptr<BaseObject> thing : GameData::baseObjects)
    if (Ptr<MultPlayerChikenMode> poison = As<MultPlayerChikenMode>(thing))
      if (poison->chikenWidth > 0 && poison->DepthOf(MapManager::GetGrid(hero->logicPosition)) >= 0)
        Approach(poison.get(), [&](Cell cell) { return poison->DepthOf({cell.x, cell.y}) < -1; });
}

bool Pilot::Wants(Ptr<BaseObject> thing) const {
  if (Ptr<DropBox> box = As<DropBox>(thing)) return !box->isGenerate;
  if (Ptr<DropChip> chip = As<DropChip>(thing)) return !chip->ownerPlayer;
  Ptr<const ItemVo> goods = GoodsOf(thing);
  if (!goods) return false;
  // Only an element that he has already, or still has room for, is worth his last gold.
  bool isSecondBest = PriceOf(thing) && !(goods->Type == ItemType::Element &&
                                          (record->elements.Count() < 3 || record->elements.Contains(goods->SubType)));
  // With 100 gold he leaves an item for 30, as 30 and 80 are more, but takes a fitting element for
  // 100. Free things pass.
  if (PriceOf(thing) + (isSecondBest ? savings : 0) > record->goldCoin) return false;
  // With three elements a strange one would push out another, so he wants it only while this map's
  // one swap is open.
  if (goods->Type == ItemType::Element)
    return maySwapElement || record->elements.Count() < 3 || record->elements.Contains(goods->SubType);
  return goods->Type != ItemType::Item || maySwapItem;
}

bool Pilot::Gather() {
  constexpr int patience = 10 * second, patienceOnTheWayBack = 40 * second;
  Ptr<BaseObject> nearest;
  float least = 1e9f;
  for (Ptr<BaseObject> thing : GameData::baseObjects) {
    bool isRemembered = thing->mapRoom && thing->mapRoom->roomType == RoomType::Altar && thing->mapRoom->isEnter;
    // Unlike a foe, a thing that he has given up once is not tried again on this map. Altars he
    // has visited count from other rooms too, since he may have the gold by now.
    if ((thing->mapRoom != record->mapRoom && !isRemembered) || !Wants(thing) || efforts[thing].restsUntil != 0)
      continue;
    // What he is already walking to counts as 100 nearer, so he doesn't waver between two things.
    float distance = Length(PlaceOf(*thing) - here) - (thing.get() == wayGoal ? 100 : 0);
    if (distance < least) least = distance, nearest = thing;
  }
  if (!nearest) return false;
  doing = "fetching " + TypeName(typeid(*nearest).name());
  // The state is a constant 0, so the patience runs from the first try without a new start. If
  // there is no way, restsUntil is set at once, and the search skips the thing from then on.
  if (HasPatienceWith(nearest, 0, As<SceneFuncAltarItem>(nearest) ? patienceOnTheWayBack : patience) && !Use(nearest))
    efforts[nearest].restsUntil = now;
  return true;
}

// False when he can't get there.
bool Pilot::Use(Ptr<BaseObject> thing) {
  Vec2 place = PlaceOf(*thing);
  // Until the game names this thing as the one he can act on he only walks, at last straight
  // towards it, because the middle of a cell may still be too far off.
  if (record->actionItem != thing) {
    float reach = thing->actionSize.ToFloat() + 0.1f;
    if (!Approach(thing.get(), [&](Cell cell) { return Length(cell.Centre() - place) < reach; })) return false;
    if (wanted == Vec2{}) wanted = Unit(place - here);
    return true;
  }
  // Waits 15 frames after each use, so that one choice can take effect before the next is sent.
  if (now < waitsUntil) return true;
  waitsUntil = now + second / 2;
  UseChoice();
  Ptr<const ItemVo> goods = GoodsOf(thing);
  if (goods && goods->Type == ItemType::Item) maySwapItem = false;
  // The swap is asked about last, so it is used up only when all three places are taken and the
  // element is a strange one. A chance decides which of the three goes.
  if (goods && goods->Type == ItemType::Element && record->elements.Count() == 3 &&
      !record->elements.Contains(goods->SubType) && std::exchange(maySwapElement, false))
    Command(InputCode::ReplaceElement, {int(record->elements[chance() % 3]), int(record->choices)});
  return true;
}

bool Pilot::Explore() {
  // More foes are on their way into this room, so he stays; returning true keeps the later steps
  // from leading him out.
  if (record->mapRoom->comingMonsters > 0) {
    doing = "waiting for foes";
    return true;
  }
  List<Ptr<MapRoom>> unknown;
  for (Ptr<MapRoom> room : MapManager::allRoomList)
    if (!room->isEnter) unknown.Add(room);
  if (unknown.IsEmpty()) return false;
  // A room that he has come into unnoticed is left and entered again.
  if (!record->mapRoom->isEnter && IsWellInside(*record->mapRoom, Cell::Under(here)))
    unknown = {MapManager::allRoomList[0]};
  doing = "looking for " + unknown[0]->mapResName;
  // All unknown rooms make up one goal, and a cell well inside any of them will do. The text names
  // just the first.
  return Approach(&MapManager::allRoomList, [&](Cell cell) {
    for (Ptr<MapRoom> room : unknown)
      if (IsWellInside(*room, cell)) return true;
    return false;
  });
}

bool Pilot::Leave() {
  doing = "leaving";
  // Once the level is over, a door to the next world goes before the gates.
  if (MapManager::levelOver)
    for (Ptr<BaseObject> thing : GameData::baseObjects)
      if (As<NextWorldDoor>(thing)) return Use(thing);
  std::vector<Cell> gates;
  for (Ptr<NextLevelDoor> gate : NextLevelDoor::doorList)
    if (Cell cell = Cell::Under(PlaceOf(*gate)); cell.IsFirm()) gates.push_back(cell);
  if (gates.empty()) return false;
  // The choice of BeginMap is brought into range: 7 with three gates takes the one at index 1.
  Cell gate = gates[gateChoice % gates.size()];
  // Being on the gate's cell is not enough; from there he walks on upwards.
  if (Cell::Under(here) == gate) wanted = {0, 1};
  else return Approach(&NextLevelDoor::doorList, [gate](Cell cell) { return cell == gate; });
  return true;
}

// Where nothing else can be reached he waits for a platform at the brink, and stays on it until there is a way again.
bool Pilot::Ride() {
  doing = "riding";
  // The huge x stands for no platform found; then this gives up too. The vector hides the member
  // of the same name, which holds his cells.
  Vec2 way{1e9f, 0};
  for (Ptr<SceneTrapMoveGround> platform : SceneTrapMoveGround::sceneTrapMoveGround)
    if (Vec2 there = PlaceOf(*platform) - here; Length(there) < Length(way)) way = there;
  if (way.x == 1e9f) return false;
  wanted = Unit(way);
  return true;
}
