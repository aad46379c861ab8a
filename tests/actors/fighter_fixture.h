// A hero and foes in a room without a window, on tables of their own. Accessories and buffs are written as rows, and a
// test gives them to whom it wants.
#pragma once
#include "actors/body/battle_codes.h"
#include "actors/body/battle_util.h"
#include "actors/hero/actor_player.h"
#include "data/player/client_data.h"
#include "data/tables/home_tables.h"
#include "map/rooms/map_room.h"
#include "tests/core/simulation/battle_fixture.h"
#include "tests/data/tables/fill_table.h"

// Fills the tables first, then makes the room, then the two fighters, because their records read
// the rows. The hero stands at (1, 1) and the foe one unit to his right.
class FighterTest : public BattleTest {
 protected:
  static constexpr uint32_t heroId = 1, foeId = 1001;

  FighterTest() {
    // The foe of row 1001 gathers up to 300 before buff 101 takes hold. Heroes and row 1002 have 0
    // there.
    FillTable<ActorCFG>(R"(
      Id    Type  MaxHp  MaxMp  MoveSpeed  ColliderSize  WeaknessAttribute  ImmuneAttribute  Buff101  Buff101Reduce
      1     1     1000   1000   1000       100           -                  -                0        0
      1001  0     1000   0      1000       100           2                  1                300      100
      1002  2     1000   0      1000       100           -                  -                0        0)");
    FillTable<AttributeConflictCFG>("Atribute1 Type DamageBonus\n 2 1 1500\n 1 2 0");
    FillTable<ParameterCFG>("Id Value\n 29 100\n 71 500\n 72 800\n 129 900\n 179 10000");
    // Buffs and their conflicts start empty. A case that needs them fills its own rows after this
    // constructor.
    BuffCFG::items.Clear();
    BuffConflictCFG::items.Clear();
    BuffAttributeCFG::items.Clear();
    ClientData::actorPlayer = nullptr;
    room = Make<MapRoom>(RoomType::Normal, 0, 0);
    hero = Enter(Make<ActorPlayer>(room), heroId, CampType::Camp1, {1, 1});
    foe = Enter(Make<ActorBase>(room), foeId, CampType::Monster, {2, 1});
  }
  ~FighterTest() override {
    // Objects and records may still refer to table rows, so they have to go before the tables are
    // cleared below.
    StartOver();  // while the rows still stand
    for (BaseCFG* table : {&ActorCFG::Instance(), &AttributeConflictCFG::Instance(), &ParameterCFG::Instance(),
                           &BuffCFG::Instance(), &BuffConflictCFG::Instance(), &BuffAttributeCFG::Instance()})
      table->Clear();
  }

  template <class Actor>
  Ptr<Actor> Enter(Ptr<Actor> actor, uint32_t id, int camp, LVector2 at) {
    auto record = Make<ActorData>();
    record->SetData(id, 1, 0);
    // The camp must be set before EnterRoom, because the room keeps its units by camp. The record
    // and the actor also have to know each other by then, so entering comes last.
    record->campType = camp;
    // Starts him with full mana, so that a lack of it doesn't stop a skill.
    record->currMp = record->maxMp;
    actor->SetData(record);
    record->actorBase = actor;
    actor->SetPosition(at);
    BattleUtil::EnterRoom(actor, room);
    return actor;
  }

  // Adds a row that belongs to no table and leaves its other fields at their defaults. It doesn't
  // work out the attributes again, so it suits accessories that answer to events.
  static void Wear(Ptr<ActorBase> actor, uint32_t type, std::string p1 = "", std::string p2 = "", std::string p3 = "") {
    Ptr<AccessoryVo> row = Make<AccessoryVo>();
    row->Type = type;
    row->Parameter1 = p1, row->Parameter2 = p2, row->Parameter3 = p3;
    actor->actorData->accessorys.Add(row.get());
  }

  // How many numbers a piece of the battle draws.
  template <class F>
  static int Draws(F&& piece) {
    // Copies the shared generator before the piece runs, then steps the copy until its seed
    // matches. The number of steps is the number of draws: 0 if none were made, and 1000 if no
    // match was found by then.
    Random counter = LRandom::_i;
    piece();
    int draws = 0;
    for (; counter.randSeed != LRandom::_i.randSeed && draws < 1000; draws++) counter.Next();
    return draws;
  }

  Ptr<MapRoom> room;
  Ptr<ActorPlayer> hero;
  Ptr<ActorBase> foe;
};
