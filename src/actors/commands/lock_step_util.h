// The commands through which players change the simulation. Alone they apply in the next logic frame; in a shared
// battle they come back from the relay inside a numbered frame, in the same order for everybody.
#pragma once
#include "proto/game.pb.h"
#include "proto/room.pb.h"

using GameOldProto::ReviveType;
using GameProtocol::InputInfo;

struct InputCode {
  enum : int32_t {
    MoveState = 110,  // 1 moves, 0 stands
    MoveDirect,       // x, y in thousandths
    Attack = 120,     // skill, three elements (0: none)
    AttackDirect,     // x, y in thousandths
    StopAttack,
    ProcessEvent = 131,  // use the chosen scene object: its number among his choices, or nothing
    ReplaceElement,      // element; the same
    Revive = 141,        // ReviveType
    ReviveGiveUp,
    ReadyToNext = 151,
    UseItem = 161,     // item
    PressSkill = 171,  // skill, element
    FreshBlackMarket = 181,
    FaceToFace = 191,   // no rule answers it
    PlayerLeave = 901,  // from the host, when a player's link drops
    // Developer commands.
    GMKillMonster = 9001,
    GMDropElement,
    GMDropItem,
    GMDropDecoration,
    GMDropCoin,
    GMDropSkillRecipe,
    GMDropBox,
  };
};

// What a command is like for whoever carries it, and how long its player wants it.
enum class CommandKind {
  Moment,     // at once or never: nobody wants his old casts. Also what this game doesn't know
  Stick,      // only the last word counts, whenever it comes
  Answer,     // to a window or to all friends, who wait for it
  Order,      // the same, and he pays for it when it comes back
  Relay,      // a host gives it in a player's name, and takes it from nobody
  Developer,  // only for one who is alone, where nobody is cheated
};

class LockStepUtil {
 public:
  static void MoveState(int state) { Send(InputCode::MoveState, {state}); }
  static void MoveDirect(int x, int y) { Send(InputCode::MoveDirect, {x, y}); }
  static void Attack(uint32_t skillId, uint32_t element1, uint32_t element2, uint32_t element3) {
    Send(InputCode::Attack, {int(skillId), int(element1), int(element2), int(element3)});
  }
  static void AttackDirect(int x, int y) { Send(InputCode::AttackDirect, {x, y}); }
  static void StopAttack() { Send(InputCode::StopAttack, {}); }
  static void ProcessEvent();
  static void ReplaceElement(uint32_t element);
  static void Revive(ReviveType reviveType) { Send(InputCode::Revive, {int(reviveType)}); }
  static void ReviveGiveUp() { Send(InputCode::ReviveGiveUp, {}); }
  static void ReadyToNext() { Send(InputCode::ReadyToNext, {}); }
  static void UseItem(uint32_t itemId) { Send(InputCode::UseItem, {int(itemId)}); }
  static void PressSkill(uint32_t skillId, uint32_t element) {
    Send(InputCode::PressSkill, {int(skillId), int(element)});
  }
  static void FreshBlackMarket() { Send(InputCode::FreshBlackMarket, {}); }
  static void FaceToFace(uint32_t id) { Send(InputCode::FaceToFace, {int(id)}); }
  static void GMKillMonster() { Send(InputCode::GMKillMonster, {}); }
  static void GMDropElement() { Send(InputCode::GMDropElement, {}); }
  static void GMDropItem() { Send(InputCode::GMDropItem, {}); }
  static void GMDropDecoration() { Send(InputCode::GMDropDecoration, {}); }
  static void GMDropCoin() { Send(InputCode::GMDropCoin, {}); }
  static void GMDropSkillRecipe() { Send(InputCode::GMDropSkillRecipe, {}); }
  static void GMDropBox() { Send(InputCode::GMDropBox, {}); }

  // Applies one command of the running frame. Unknown players, codes and values are ignored, alike on every phone.
  static void CheckLockStepInfo(const InputInfo& inputInfo);

  static CommandKind KindOf(int32_t code);
  static bool IsPlayersCommand(int32_t code);  // or a relay doesn't pass it on
  static bool CountsLate(int32_t code);        // after seconds in which no frame came
  static std::string FormOfCommands();         // alike in all games that understand each other

  // True once for each order that this phone has sent. Others run too, on every phone alike, but a relay may have put
  // them into the frames in his name.
  static bool TakeOrder(int32_t code, int32_t value = 0);

 private:
  static void Send(int32_t code, std::initializer_list<int32_t> values);
};
