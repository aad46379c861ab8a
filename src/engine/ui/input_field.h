// A line that the player types into.
#pragma once
#include "engine/prefab.h"
#include "engine/ui/pointer.h"
#include "engine/ui/text.h"

class InputField : public PointerHandler {
 public:
  Handle<Text> label;
  Maybe<Text> placeholder;
  Maybe<Node> caret;
  int longest = 0;  // in characters; 0: no bound
  bool digitsOnly = false;
  bool isAlone = false;  // in its window: whoever types there means this field, whatever he pressed before
  Operation change, submit;
  std::function<void()> onChange;
  std::function<bool(char32_t)> accepts;  // which characters may be typed or pasted; none: all

  const std::string& GetText() const { return text; }
  void SetText(const std::string& newText);  // told like typing

  void OnCreated() override;
  void OnHidden() override { Leave(); }
  void Update() override;
  void OnPointerClick(const Touch& touch) override;
  void Enter();  // the keyboard writes here
  void Leave();
  bool HasFocus() const;

  FIELDS(label, placeholder, caret, longest, digitsOnly, isAlone, change, submit)

 private:
  bool IsCovered() const;
  bool IsPressedElsewhere() const;
  void Insert(const std::string& typed);
  void Edit();
  bool Strikes(int scancode);
  void Changed();
  void Show();
  float WidthBefore(size_t index) const;

  std::string text;
  std::u32string characters;
  size_t cursor = 0;
  float labelStart = 0;
  double caretSince = 0, repeatAt = 0;
};
