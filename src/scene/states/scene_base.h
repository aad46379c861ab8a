// No content uses this yet.
// A map item of the second skill system: a thing on the grid with a set of states. Its state says whether it blocks its
// cells, can be struck or pushed, what it shows and which skill it releases.
#pragma once
#include <map>

#include "core/simulation/base_object.h"
#include "data/tables/world_tables.h"

class Animator;
class SceneBase;
class SkillBaseNew;

class SceneData {
 public:
  using Attributes = OrderedMap<int32_t, int32_t>;

  explicit SceneData(int32_t mapItemId);

  Ptr<const MapItemVo> mapItemVo;
  Ptr<MapRoom> mapRoom;
  int32_t campType = 0;
  Ptr<SceneBase> sceneBase;
  Attributes baseAttribute;  // also 100 + element: flat protection; 200 + element: resistance in thousandths
  int32_t currHp = 0, maxHp = 0;

  int32_t GetBaseAttr(int32_t type) const { return baseAttribute.Get(type); }
  static void AddAttr(const std::string& attrStr, Attributes& attrs);  // "id,value|id,value"
  void AddHp(int32_t value);
  void ReduceHp(int32_t value);
  void ReduceAttr(int32_t type, int32_t value);
};

class SceneState {
 public:
  SceneState(Ptr<SceneBase> sceneBase, const MapItemStateVo& mapItemStateVo, int32_t level);

  Ptr<const MapItemStateVo> mapItemStateVo;
  Ptr<SceneBase> sceneBase;
  int32_t level;     // no condition leads to a lower one
  LFloat stateTime;  // when it moves on; 0: never
  bool isEnter = false;
  int32_t enterCount = 0;
  List<Ptr<SkillBaseNew>> skillBases;  // released on its last entry
  LVector2 effectOffsetPos;
  Handle<Node> effect;

  void Enter();
  void Exit();
  bool CheckCondition() const;
  bool AnswersTo(const List<int32_t>& buffIds) const;
  void UpdateLogic();
  void MarkCell(LVector2 cell) const;

 private:
  bool AreItemsInTheirStates() const;
  void Record() const;
};

class SceneBase : public BaseObject {
 public:
  using BaseObject::BaseObject;

  bool canAttack = false;  // can be struck
  Ptr<SceneData> sceneData;
  bool isStand = false;  // a player stood on its cell in the last pass of contacts
  Ptr<SceneState> currentState;
  std::map<int32_t, Ptr<SceneState>> sceneStates;
  LVector2 grid;        // its lower left cell
  bool isMove = false;  // it is being pushed
  Handle<Animator> animator;
  std::string currAnimation;  // asked for before there was a view

  void SetData(Ptr<MapRoom> room, int32_t mapItemId, LVector2 pos, const std::string& resName);
  void AddState(const MapItemStateVo& mapItemStateVo, int32_t level);
  void ChangeState(int32_t id);
  void PlayAnimation(const std::string& name);
  void LoadAssets(const std::string& resName);
  void TriggerLogic(Ptr<SkillData> skillData);
  void MoveItem(Ptr<SkillData> skillData, LVector2 direct);

  void UpdateLogic() override;
  void Kill() override;
  void OnRemoved() override;
  void ReduceHpBySkill(Ptr<BaseObject> caster, Ptr<SkillData> skillData, LVector2 direct, LFloat addDamage) override;
  void ColliderStay(Ptr<Collider> other) override;

 private:
  void AddCollider();
  void FollowConditions();
  int32_t DamageOf(const SkillData& skill, LFloat addDamage) const;
};
