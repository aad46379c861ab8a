// No content uses this yet.
#include "skills/second/skill_util_new.h"

#include "actors/body/actor_base.h"
#include "actors/body/battle_feedback.h"
#include "actors/body/battle_util.h"
#include "actors/hero/skill_manager.h"
#include "core/contacts/collider2d.h"
#include "core/contacts/qtree.h"
#include "core/simulation/action_manager.h"
#include "data/tables/cells.h"
#include "map/rooms/map_room.h"
#include "skills/second/damage.h"
#include "skills/second/skill_base_new.h"

namespace {
// The text's keys pick rows of the feature table, but featureDatas is filed under the row's Id,
// the number that SkillFeature names.
void AddFeatures(SkillData& skill, const std::string& keys) {
  if (keys.empty()) return;
  for (std::string_view key : Split(keys, '|')) {
    Ptr<FeatureData> feature = Make<FeatureData>();
    feature->skillFeatureVo = &SkillFeatureCFG::items[key];
    List<int32_t> values = WholeNumbersOf(feature->skillFeatureVo->Parameter);
    LFloat* targets[] = {&feature->valueNum1, &feature->valueNum2, &feature->valueNum3};
    // "1000,500" gives valueNum1 = 1 and valueNum2 = 0.5 and leaves valueNum3 untouched; numbers
    // after the third are ignored.
    for (int i = 0; i < std::min(values.Count(), 3); i++) *targets[i] = LFloat::Thousandths(values[i]);
    skill.skillFeatures.Add(feature->skillFeatureVo);
    skill.featureDatas.Set(feature->skillFeatureVo->Id, feature);
  }
}

void AddExtras(SkillData& skill, const SkillExtraVo& row) {
  skill.PressType = row.PressType;
  skill.TargetType = row.TargetType;
  skill.MoveWay = row.MoveWay;
  skill.FollowType = row.FollowType;
  skill.IsRotate = row.IsRotate;
  skill.MoveSpeed = LFloat::Thousandths(row.MoveSpeed);
  skill.DurationTime = LFloat::Thousandths(row.DurationTime);
  skill.SkillActionTime = LFloat::Thousandths(row.SkillActionTime);
  skill.AttackDistance = LFloat::Thousandths(row.AttackDistance);
  skill.FindRange = LFloat::Thousandths(row.FindRange);
  skill.Size = LFloat::Thousandths(row.Size);
  skill.TimeAdd = LFloat::Thousandths(row.TimeAdd);
  skill.PowerAdd = LFloat::Thousandths(row.PowerAdd);
  skill.ReadySpeed = row.ReadySpeed;
  skill.ActSpeed = row.ActSpeed;
  skill.Release = row.Release;
  skill.MoveExtraValue = row.MoveExtraValue;
  skill.ExtraValue = row.ExtraValue;
  skill.ExtraValue2 = row.ExtraValue2;
  skill.ReadyAction = row.ReadyAction;
  skill.SkillAction = row.SkillAction;
  skill.DamageRangeEffect = row.DamageRangeEffect;
  skill.ShadowEffect = row.ShadowEffect;
  skill.SubSkillRelease = row.SubSkillRelease;
  AddFeatures(skill, row.Features);
}

// Builds the skill and, through SubSkill, those that follow it, each with data of its own. A skill
// without an extra row keeps its defaults and has no follow-up. Eight followers are allowed; a
// skill that names itself would go on for ever and throws at depth 9.
Ptr<SkillData> CreateChain(uint32_t skillId, int depth) {
  constexpr int longestChain = 8;
  if (depth > longestChain) throw RuleFault("the skill " + std::to_string(skillId) + " follows itself");
  Ptr<SkillData> skill = Make<SkillData>(SkillCFG::items[skillId]);
  skill->DamageAdd = 1;  // also where no caster sets it
  const SkillExtraVo* row = SkillExtraCFG::items.Find(skillId);
  if (row) AddExtras(*skill, *row);
  if (row && row->SubSkill) skill->subSkillData = CreateChain(row->SubSkill, depth + 1);
  return skill;
}

void Recoil(Ptr<ActorBase> caster, Ptr<FeatureData> recoil, LVector2 direct) {
  auto step = [=](LFloat) {
    // The steps run in the global ActionManager and may go on after the caster has been removed.
    if (!caster->isRemove)
      caster->UpdatePosition(-direct.Normalized() * recoil->valueNum2 * caster->actorData->second.Mass);
  };
  ActionManager::Instance().DelayDo(recoil->valueNum3,
                                    [=] { ActionManager::Instance().ContinueDo(recoil->valueNum1, step, {}); });
}
}  // namespace

List<int32_t> WholeNumbersOf(std::string_view text) {
  List<int32_t> numbers;
  if (!text.empty())
    for (std::string_view number : Split(text, ',')) numbers.Add(ToInt(number));
  return numbers;
}

List<List<int32_t>> NumberRowsOf(std::string_view text) {
  List<List<int32_t>> rows;
  if (!text.empty())
    for (std::string_view row : Split(text, '|')) rows.Add(WholeNumbersOf(row));
  return rows;
}

Ptr<SkillData> SkillUtilNew::CreateSkillData(uint32_t skillId) { return CreateChain(skillId, 0); }

List<Ptr<SkillBaseNew>> SkillUtilNew::ReleaseSkill(Ptr<BaseObject> caster, Ptr<SkillData> skillData, LVector2 targetPos,
                                                   LVector2 direct, int delay) {
  Ptr<ActorBase> actor = As<ActorBase>(caster);
  if (auto recoil = skillData->featureDatas.Get(SkillFeature::Recoil); recoil && actor) Recoil(actor, recoil, direct);
  // An instant follow-up goes out before the skill itself, even if the skill's own type is
  // unknown. It starts without the delay given here.
  if (Ptr<SkillData> sub = skillData->subSkillData; sub && sub->SubSkillRelease == SubSkillReleaseType::Instant)
    ReleaseSkill(caster, sub, targetPos, direct, 0);

  const SkillKind* kind = SkillKind::Of(skillData->skillVo->SkillType);
  if (!kind) return {};
  // The kinds that move the caster exist once, whatever Release says. For the others each row of
  // Release is one object, and an empty Release creates none.
  List<List<int32_t>> entries = kind->isSingle ? NumberRowsOf("0,0,0,0") : NumberRowsOf(skillData->Release);
  List<Ptr<SkillBaseNew>> released;
  for (const List<int32_t>& entry : entries.Entries()) {
    LFloat delayTime = kind->isSingle ? 0 : LFloat::Thousandths(entry[3] + delay);  // a short entry ends it here
    Ptr<SkillBaseNew> object = kind->create(entry);
    object->mapRoom = Damage::RoomOf(caster);
    // A row such as "500,0,30,200" hands over 0.5 and 0, the angle 30 if the kind has one, and a
    // start after 0.2 plus the delay. Call also reads a fifth number, its monster.
    object->SetData(caster, skillData, targetPos, direct, kind->hasAngle ? entry[2] : 0, LFloat::Thousandths(entry[0]),
                    LFloat::Thousandths(entry[1]), delayTime);
    released.Add(object);
  }
  return released;
}

void SkillUtilNew::ShowEffect(const std::string& resName, LVector2 position, float destoryTime) {
  BattleFeedback::Effect(position, resName, destoryTime);
}

void SkillUtilNew::ShowEffect(const std::string& resName, Node* transform, float destoryTime) {
  SkillManager::ShowEffect(transform, resName, destoryTime);
}

void SkillUtilNew::FileActors(Ptr<MapRoom> room) {
  QTree& tree = *room->qTree;
  // Backwards, because Remove shortens the list that is being walked. Out go actors who were
  // removed, who went to another room or who have a different collider by now.
  for (int i = tree.activeObjects.Count() - 1; i >= 0; i--)
    if (auto actor = As<ActorBase>(tree.activeObjects[i]->baseObject))
      if (actor->isRemove || actor->actorData->mapRoom != room || actor->collider != tree.activeObjects[i])
        tree.Remove(Ptr(tree.activeObjects[i]), true);
  for (Ptr<ActorBase> actor : BattleUtil::GetAllUnits(room)) {
    // Whoever is filed already is passed over, so each skill may call this at its start without
    // filing anybody twice.
    if (tree.activeObjects.Contains(actor->collider)) continue;
    actor->mapRoom = room;
    AddMovingCircle(*actor, ColliderLayer::Actor, actor->m_collider2DBase->raduis);
  }
}
