// What events carry that tell more than one thing.
#pragma once
#include <optional>
#include <string>

enum class ShowMsgColorType;

// ShowMsg, ShowMoneyMsg
struct Notice {
  std::string text;
  ShowMsgColorType color;
  float seconds = 1.2f;  // a notice stands for, and longer when it takes longer to read
};

// ShowDialogue; without one the box closes.
struct DialogueLine {
  std::string text, color;             // "rrggbb"
  std::string portrait, box;           // pictures; there may be no portrait
  std::optional<double> seconds = {};  // until the line gives way by itself
  bool isQueued = true;                // false: in place of all others
};

// SwitchSkillBtn: what the hero has in place of his own skills; without it he gets them back.
struct OtherSkill {
  int kind;
  std::string picture, pressedPicture;
  bool IsOneSkill() const { return kind == 1 || kind == 2; }
  bool IsUnarmed() const { return kind == 3; }
};

// UpdateBossHp, UpdateBoss2Hp
struct BossHealth {
  uint32_t now = 1, most = 1;
  bool hasJustCome = false;  // his bar is full, and has no numbers yet
};

// GetItemTip
struct FoundItem {
  std::string name, icon;
};

// UpdateMainDoorStatus
enum class DoorType { FindAllRoom = 1, KillAllMonster };
struct GateGoal {
  DoorType type;
  bool isReached;
};
