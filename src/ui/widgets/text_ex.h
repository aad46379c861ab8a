// A label that puts a colour before its text and can type it out, letter by letter.
#pragma once
#include "engine/ui/text.h"

class TextEx : public Component {
 public:
  std::string str;
  bool show = false;  // typing
  int count = 0;
  std::string color;  // an opening colour tag
  float deTime = 0;   // when the next letter is due

  const std::string& text() const { return textDesc->text; }
  void SetText(const std::string& value);
  void ShowAll();

  void OnCreated() override { textDesc = node->Get<Text>(); }
  void Update() override;

 private:
  void ShowLetters(const std::string& letters) { textDesc->text = color + letters + "</color>"; }
  Handle<Text> textDesc;
};
