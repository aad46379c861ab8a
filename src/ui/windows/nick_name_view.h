// A new player's first talk with the narrator, who asks for a name.
#pragma once
#include "engine/routine.h"
#include "engine/ui/button.h"
#include "engine/ui/input_field.h"
#include "ui/framework/base_view.h"

class NickNameView : public BaseView {
 public:
  bool isSend = false;  // a name has been taken

  void OnCreated() override;
  void OnShown() override;
  void OnNameChanged();
  void NickName();

  MORE_FIELDS(BaseView, talkTxt1, talkTxt2, talkTxt3, talkTxt4, talkTxt5, okBtnTxt, inputTxt, maskWordTxt, okBtn,
              inputField)
  MORE_OPERATIONS(BaseView, OnNameChanged, NickName)

 private:
  Routine Talk();
  void Say(Text* line, const std::string& key);
  void AskForName(bool isAsked);

  Handle<Text> talkTxt1, talkTxt2, talkTxt3, talkTxt4, talkTxt5;
  Handle<Text> okBtnTxt, inputTxt, maskWordTxt;
  Handle<Button> okBtn;
  Handle<InputField> inputField;
};
