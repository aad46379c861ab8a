// What is seen of fighters and of things that lie about. Nothing here changes the battle, and without a window the
// battle runs the same.
#pragma once
#include <functional>

#include "actors/body/actor_base.h"

enum class DoorType;

struct ViewFactory {
  // Figure, bars and marks of a fighter. Without a figure he fights on unseen, and learns it in the same way.
  static void CreateAcotr(Ptr<ActorBase> actorBase, float x, float y, const std::function<void(Node*)>& actionCallback);
  // Another figure for the same fighter; his bars move over to it.
  static void ChangeView(Ptr<ActorBase> actorBase, Node* view);
  // Whether his figure and bar are shown. Who hides from foes still sees himself.
  static bool IsSeen(const ActorBase& actor);
  // A boss's health stands at the top of the screen, but only in his own room. One met in a level bears it himself.
  static bool BearsHealthBar(const ActorBase& actor);
  // A name that floats over a view. The caller destroys it; none without a view.
  static Node* CreateTitle(Node* view, const std::string& languageId);
  // The coloured ring at a player's feet, which tells friends apart; in the atlas MainTexture2.
  static std::string RoleTag(const ActorData& player);

  static void CreateDoorTip(Node* door, int levelType, DoorType opensWhen);  // says where a gate leads

  static void CreateDropItem(Ptr<BaseObject> object, const std::string& resName, LVector2 pos,
                             const std::string& effect);
  static void CreateDropItem2(Ptr<BaseObject> object, const std::string& resName, LVector2 pos);
  static void CreateDropIcon(Ptr<BaseObject> object, const std::string& iconName, LVector2 pos,
                             const std::string& effect, bool isEmpty);  // grey then, and nothing glitters
};
