// The box in which characters speak, one line after the other.
#pragma once
#include <deque>

#include "core/services/event_contents.h"
#include "core/services/event_system.h"
#include "engine/ui/image.h"
#include "ui/widgets/text_ex.h"

class Dialogue : public Component {
 public:
  static inline bool isShowing = false;

  Handle<Image> headIcon, dialogIcon;
  Handle<TextEx> dialogueTxt;
  Handle<Node> main;
  Handle<Node> closeBg;  // who is made to listen goes on with a tap anywhere
  Handle<Node> useKey;   // names the key that goes on

  void OnShowDialogue(const EventData& data);
  void ShowNext();
  void QuickShow();
  // The key for using things answers whoever speaks, unless the hero stands at something that it uses.
  static bool TakesUseKey();

  void OnShown() override;
  void OnHidden() override;
  void Update() override;

  FIELDS(headIcon, dialogIcon, dialogueTxt, main, closeBg, useKey)
  OPERATIONS(QuickShow)

 private:
  static bool MustListen();
  void ShowLine(const DialogueLine& line);

  std::deque<DialogueLine> showList;
  bool showHasTime = false;  // the line gives way by itself
  double showTime = 0;
  EventSubscriptions events;
};
