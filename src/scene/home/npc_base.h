// The folk of the camp as the simulation knows them: each offers himself to the interaction button and speaks when the
// hero comes near. His model stands in the scene and makes him, see Npc.
#pragma once
#include "core/services/event_system.h"
#include "core/simulation/base_object.h"
#include "core/simulation/usable.h"
#include "data/tables/home_tables.h"
#include "scene/npc_event_type.h"

class Npc_Base : public BaseObject {
 public:
  Npc_Base() : BaseObject(nullptr) {}

  LFloat offsetY;  // of the talk marker
  LVector2 initPos;
  Ptr<const NpcVo> npcVo;
  Values sceneActionParaValues;  // kind, its argument, offsetY

  void UpdateLogic() override;
  void OnRemoved() override;
  virtual void SetData(Node* gameObject, const NpcVo& npcVo, LFloat actionSize, LFloat offsetY, LVector2 initPos);
  virtual void CheckAction();
  virtual void ShowBubble() { Say(npcVo->Icon); }
  virtual void HideBubble();

 protected:
  void Say(const std::string& icon);
  void Play(const char* state);
  bool IsHeroNear() const;  // closer than one unit

  EventSubscriptions events;
};

// A hero at the camp fire. While he is the one that is played, his model belongs to the player's actor.
class Npc_Avatar : public Npc_Base {
 public:
  Npc_Avatar();
  void UpdateLogic() override;
  void UpdateRenderPosition(float interpolation) override;
  void ShowBubble() override;

 private:
  bool IsPlayed() const;
  void OnChangeRoleSuccess();
  void BecomePlayer();
};

// The trinket box: it opens for whoever comes near, and shows how the unlocking goes.
class Npc_Item : public Npc_Base {
 public:
  void SetData(Node* gameObject, const NpcVo& npcVo, LFloat actionSize, LFloat offsetY, LVector2 initPos) override;
  void UpdateLogic() override;

 private:
  bool showOpen = false, showClose = false;
  Handle<Node> fx;
};

// The changing room: the hero steps in, and the curtain is drawn.
class Npc_Dress : public Npc_Base {
 public:
  Npc_Dress();

 private:
  void OnDressStart();
  void OnDressOver();

  bool isInUse = false;  // from the press until he steps out
};

// Gives an element, as often as he is asked.
class Npc_Element : public Npc_Base, public Usable {
 public:
  uint32_t itemId = 0;  // the element's item

  void UpdateLogic() override;
  void Use(ActorBase& hero) override;
  uint32_t HeldElement() const override;
  void CheckAction() override {}
};

// The stone with a hole for the cork of each world.
class Npc_WorldKey : public Npc_Base {
 public:
  void SetData(Node* gameObject, const NpcVo& npcVo, LFloat actionSize, LFloat offsetY, LVector2 initPos) override;
  void OpenWorld();  // with the first key that the player holds

 private:
  void ShowKeyHole();
  void SetKey(uint32_t keyId);

  Handle<Node> keyHole;
  List<Handle<Node>> keys;
  bool isSettingKey = false;  // until he has read what it brings
};

// No kind of character makes the last three.

// A meal that is there at the start of a run.
class Npc_Food : public Npc_Base {
 public:
  void SetData(Node* gameObject, const NpcVo& npcVo, LFloat actionSize, LFloat offsetY, LVector2 initPos) override;
  void CheckAction() override;
  void UpdateStatus();  // it has been eaten

 private:
  bool isFood = false;
};

class Npc_Newspaper : public Npc_Base {
 public:
  void UpdateLogic() override;

 private:
  bool showRead = false;
};

class Npc_Talent : public Npc_Base {
 public:
  void SetData(Node* gameObject, const NpcVo& npcVo, LFloat actionSize, LFloat offsetY, LVector2 initPos) override;
};
