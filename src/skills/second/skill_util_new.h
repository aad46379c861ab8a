// No content uses this yet.
// The way into the second skill system. Normal play never takes it, and nothing of it runs until somebody does.
#pragma once
#include "actors/body/battle_codes.h"
#include "actors/body/skill_data.h"

class ActorBase;
class BaseObject;
class MapRoom;
class Node;
class SkillBaseNew;

// What this system needs of a skill beyond its row. The game ships no such table: who drives the system fills it.
// Times, lengths (world units), speeds and factors stand in thousandths.
struct SkillExtraVo {
  uint32_t Id = 0;
  int32_t PressType = 0, TargetType = 0, MoveWay = 0, FollowType = 0, IsRotate = 0;
  int32_t MoveSpeed = 0, DurationTime = 0, SkillActionTime = 0, AttackDistance = 0, FindRange = 0, Size = 0;
  int32_t TimeAdd = 0, PowerAdd = 0, ReadySpeed = 0, ActSpeed = 0;
  std::string Release, MoveExtraValue, ExtraValue, ExtraValue2;
  std::string ReadyAction, SkillAction, DamageRangeEffect, ShadowEffect;
  uint32_t SubSkill = 0;
  int32_t SubSkillRelease = 0;
  std::string Features;  // keys of SkillFeature, "9_1|5_1"; their Parameter holds up to three thousandths, "1000,500"
  COLUMNS(Id, PressType, TargetType, MoveWay, FollowType, IsRotate, MoveSpeed, DurationTime, SkillActionTime,
          AttackDistance, FindRange, Size, TimeAdd, PowerAdd, ReadySpeed, ActSpeed, Release, MoveExtraValue, ExtraValue,
          ExtraValue2, ReadyAction, SkillAction, DamageRangeEffect, ShadowEffect, SubSkill, SubSkillRelease, Features)
};
class SkillExtraCFG : public Table<"SkillExtra", SkillExtraVo, &SkillExtraVo::Id> {};

// What the features that this system knows do.
struct SkillFeature {
  static constexpr int32_t Trail = 1, Bounce = 4, Explode = 5, Homing = 9, OnTarget = 10, Pull = 11, Recoil = 12;
};

struct SkillUtilNew {
  // A skill with its further values, its features and its follow-up.
  static Ptr<SkillData> CreateSkillData(uint32_t skillId);

  static void UseSkill(Ptr<ActorBase> caster, Ptr<SkillData> skillData);
  static List<Ptr<SkillBaseNew>> ReleaseSkill(Ptr<BaseObject> caster, Ptr<SkillData> skillData, LVector2 targetPos,
                                              LVector2 direct, int delay);  // milliseconds

  static void ShowEffect(const std::string& resName, LVector2 position, float destoryTime = 3);
  static void ShowEffect(const std::string& resName, Node* transform, float destoryTime = 3);

  // Fighters are filed in their room's quadtree only once something of this system there looks for them.
  static void FileActors(Ptr<MapRoom> room);
};

// The whole numbers of a text; none in an empty one.
List<int32_t> WholeNumbersOf(std::string_view text);
// "1,2|3,4"
List<List<int32_t>> NumberRowsOf(std::string_view text);
