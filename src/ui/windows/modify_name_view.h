// Changes the player's name, opened from the settings.
#pragma once
#include "engine/ui/input_field.h"
#include "ui/framework/base_view.h"

// Edits the nickname in place: typing calls OnNameChanged, which hides the refusal, and NickName
// either refuses the text or saves it and closes the window.
class ModifyNameView : public BaseView {
 public:
  void OnCreated() override;
  void OnShown() override;
  void OnNameChanged();
  void NickName();
  void Close() override;

  MORE_FIELDS(BaseView, title, okBtnTxt, inputTxt, maskWordTxt, inputField)
  MORE_OPERATIONS(BaseView, OnNameChanged, NickName)

 private:
  Handle<Text> title, okBtnTxt, inputTxt, maskWordTxt;
  Handle<InputField> inputField;
};
