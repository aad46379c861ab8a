// An open room, a hero who lives through everything, and monsters that do only what they are told.
#pragma once
#include <gtest/gtest.h>

#include "actors/body/actor_factory.h"
#include "actors/body/battle_codes.h"
#include "actors/body/battle_util.h"
#include "actors/body/view_factory.h"
#include "data/player/client_data.h"
#include "data/tables/cells.h"
#include "map/grid/map_grid.h"
#include "map/rooms/map_room.h"
#include "monsters/actor_monster.h"
#include "net/room.h"
#include "scene/items/scene_item_burn.h"
#include "skills/objects/areas.h"
#include "skills/objects/orbiters.h"
#include "skills/skill_base.h"
#include "skills/skill_util.h"
#include "tests/battle_game.h"

class Yard : public BattleGame {
 public:
  using BattleGame::BattleGame;
  static constexpr uint32_t health = 1'000'000, plainMonster = 1002;

  void Open(uint32_t seed = 1) {
    EnterRoom("Yard", seed);
    Hero()->SetPosition(At(0, 0));
    Hero()->actorData->currHp = Hero()->actorData->maxHp = health;
    Hero()->actorData->currMp = Hero()->actorData->maxMp;
    scenery.assign(SceneTree::Current()->Children().begin(), SceneTree::Current()->Children().end());
  }
  // In cells from the hero's first place.
  LVector2 At(LFloat x, LFloat y) const {
    return MapManager::GetPos(CurrentRoom()->LevelCell({11, 10})) + LVector2(Cells(x), Cells(y));
  }

  // It has the body of its row, and neither a will nor a weakness.
  template <class Kind = ActorMonster>
  Ptr<ActorMonster> Dummy(LFloat x, LFloat y, uint32_t actorId = plainMonster) const {
    Ptr<ActorData> record = Make<ActorData>();
    record->SetData(actorId, 1, 0);
    record->campType = CampType::Monster;
    record->currHp = record->maxHp = health;
    record->weaknessAttrs.Clear();
    record->immuneAttrs.Clear();
    Ptr<ActorMonster> dummy = Make<Kind>(CurrentRoom());
    dummy->isAI = true;
    dummy->SetData(record);
    record->actorBase = dummy;
    dummy->SetPosition(dummy->originPos = At(x, y));
    ViewFactory::CreateAcotr(dummy, At(x, y).x.ToFloat(), At(x, y).y.ToFloat(), {});
    BattleUtil::EnterRoom(dummy, CurrentRoom());
    return dummy;
  }
  // He does nothing by himself.
  static Ptr<ActorPlayer> Friend(LVector2 pos, Ptr<MapRoom> room) {
    Ptr<ActorData> record = ClientData::CreateActorData(Room::uid + 1, ClientData::GetPlayerInfo());
    GameData::actorDatas.Add(record);
    return ActorFactory::CreatePlayer(record, pos, CampType::Camp1, room);
  }
  static uint32_t Wounds(Ptr<ActorBase> actor) { return actor->actorData->maxHp - actor->actorData->currHp; }

  static bool IsOfHeroes(const SkillVo& row) { return row.Id > 100000 && row.Id < 110000; }
  // The first monster that has it.
  static uint32_t OwnerOf(const SkillVo& row) {
    for (const ActorVo& actor : ActorCFG::items)
      for (std::string_view id : Split(actor.Skills, ','))
        if (actor.Id > 1000 && id == std::to_string(row.Id)) return actor.Id;
    return plainMonster;
  }
  static bool IsInstant(const SkillVo& row) { return IsOfHeroes(row) && row.Type == 0; }  // holds, tricks and items
  static bool IsHeld(const SkillVo& row) { return List<uint32_t>{2, 3, 4, 5, 10}.Contains(row.SkillType); }
  // In cells, where a player would have his foe: near for close fights, and under what is put down.
  static LFloat DistanceFor(const SkillVo& row) {
    if (row.SkillType == 6) return Milli(row.ShotRange) * 0.75_lf;
    if (row.SkillType == 11 || row.SkillType == 12) return 2.5_lf;
    bool isEgg = row.SkillType == 14 && row.SkillSubType == 2;
    return isEgg || List<uint32_t>{9, 10, 13, 17, 18, 20, 21, 22, 28, 32, 43}.Contains(row.SkillType) ? 1.5_lf : 4;
  }

  void Press(Ptr<SkillData> skill) const { SkillUtil::UseSkill(Hero(), skill, IsInstant(*skill->skillVo)); }
  void Cast(Ptr<SkillData> skill, int heldFrames) {
    Press(skill);
    Run(heldFrames);
    Hero()->StopAttack();
  }

  // What has come to be seen in the yard besides its figures and its ground.
  int LooseEffects() const {
    List<Node*> nodes(SceneTree::Current()->Children());
    for (Node* node : scenery) nodes.Remove(node);
    for (Ptr<BaseObject> object : GameData::baseObjects)
      if (!As<SkillAgent>(object)) nodes.Remove(object->view.Get());
    return nodes.Count();
  }

  // What casts have left lying. An abyss stays as long as its lord, and a soul that misses flies on.
  static std::string Leftovers() {
    std::string names;
    for (Ptr<SkillAgent> agent : All<SkillAgent>())
      if (!As<Abyss>(agent) && !As<ToCasterBall>(agent)) names += TypeName(typeid(*agent)) + " ";
    for (Ptr<SceneItemBurn> fire : All<SceneItemBurn>())
      if (fire->isFire) names += "fire ";
    return names;
  }
  // Once everything is over. Buffs that last on have their reasons.
  static void ExpectFree(const ActorBase& actor) {
    const ActorData& record = *actor.actorData;
    EXPECT_FALSE(actor.skillBase);
    if (record.isDead || actor.isRemove) return;
    EXPECT_FALSE(record.isForbid || record.isHidden);
    EXPECT_TRUE(!actor.view || actor.view->IsActive());
    EXPECT_EQ(record.isImmune, actor.HasBuffType(BuffType::Immune) || actor.HasBuffType(BuffType::FrezonRelife));
    if (!record.buffValues.IsEmpty()) return;
    EXPECT_FALSE(record.isFrozen || record.isDizzy || record.isStay || record.isHiding || record.isChaos);
    EXPECT_EQ(record.speed, 1);
  }

 private:
  std::vector<Handle<Node>> scenery;
};
