// Things that hold a piece of ground for a while. They still strike in the frame in which their time runs out.
#pragma once
#include "map/grid/map_grid.h"
#include "skills/skill_sub_base.h"

// It strikes all in it in every Interval. What a monster leaves at his death may make water or mud of its cell.
class PondArea : public SkillSubBase {
 public:
  using SkillSubBase::SkillSubBase;
  void UpdateLogic() override;
  void OnRemoved() override;

 private:
  void Start() override;

  CellList* markedCells = nullptr;
};

// The same around its caster, as long as he lives.
class DarkHalo : public SkillSubBase {
 public:
  using SkillSubBase::SkillSubBase;
  void UpdateLogic() override;

 private:
  void Start() override;
};

// It sleeps until a victim comes within SkillValue2 thousandths of a cell.
class RangeTrigger : public SkillSubBase {
 public:
  using SkillSubBase::SkillSubBase;
  void UpdateLogic() override;
  void ColliderEnter(Ptr<Collider2DBase> touched) override;
  void Kill() override;

 private:
  void Start() override;

  bool isReady = false;
};

// Who stands in it has its buffs. It stays until its lord dies.
class Abyss : public SkillSubBase {
 public:
  using SkillSubBase::SkillSubBase;
  void ColliderEnter(Ptr<Collider2DBase> touched) override;
  void ColliderStay(Ptr<Collider2DBase> touched) override { ColliderEnter(touched); }
  void ColliderExit(Ptr<Collider2DBase> touched) override;

 private:
  void Start() override;
  std::array<uint32_t, 2> Buffs() const { return {skillData->SkillValue1, skillData->SkillValue2}; }
};

// Everybody in it is blind.
class Fog : public SkillSubBase {
 public:
  using SkillSubBase::SkillSubBase;
  void ColliderEnter(Ptr<Collider2DBase> touched) override;
  void ColliderExit(Ptr<Collider2DBase> touched) override;
  void OnRemoved() override;

 private:
  void Start() override;

  Actors actorList;
};

// From SkillValue2 to SkillValue3 milliseconds it gives the skill's buffs to victims who touch it.
class W4BossBubble : public SkillSubBase {
 public:
  using SkillSubBase::SkillSubBase;
  void ColliderEnter(Ptr<Collider2DBase> touched) override;

 private:
  void Start() override;
};

// A patch that dries up. Its creator marks the cell as mud; its end takes the mark back.
class Mud : public BaseObject {
 public:
  using BaseObject::BaseObject;
  void SetData(LVector2 grid);
  void UpdateLogic() override;
  void OnRemoved() override;

 private:
  LFloat mudTime, destoryTime;  // when it turns weak, and when it is gone
  Handle<Node> mudStatus1, mudStatus2;
  LVector2 grid;
  bool isMarked = false;
};
