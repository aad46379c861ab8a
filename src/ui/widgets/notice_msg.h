// Short messages that float over everything: notices rise one after another, gains pop out of the hero.
#pragma once
#include <deque>

#include "core/services/event_contents.h"
#include "core/services/event_system.h"
#include "core/simulation/constants.h"
#include "engine/prefab.h"

class NoticeMsg : public Component {
 public:
  Handle<Node> MsgTxt;    // the label that every message copies
  Handle<Node> noticeBg;  // the strip under a notice, without which it drowns in a menu

  // A notice in the player's language.
  static void Show(const std::string& text, ShowMsgColorType color = ShowMsgColorType::Normal);

  void OnShown() override;
  void OnHidden() override;
  void Update() override;
  void LateUpdate() override;

  FIELDS(MsgTxt, noticeBg)

 private:
  void OnShowMsg(const EventData& data);
  void ShowMsg(const EventData& data);
  void ShowMsg_();
  void PopMsg(const Notice& message);
  Node* CopyLabel(const std::string& text, Node* parent);

  double lastTime = -1;  // when the last notice started
  std::deque<Notice> msgStrList;
  struct Standing {
    Handle<Node> node;
    std::string text;
    double until;
  };
  std::vector<Standing> notices;  // on the screen, the oldest first
  std::deque<std::string> msgLists;
  double showTime = 0;  // when the next gain may start
};
