// A notice for new players.
#pragma once
#include "engine/ui/text.h"
#include "ui/framework/base_view.h"

// Needs no parameters: OnShown sets the four labels from fixed keys, and OnClose dismisses the
// notice.
class ProtectedNewUserView : public BaseView {
 public:
  void OnShown() override;
  void OnClose();

  MORE_FIELDS(BaseView, title, okBtnTxt, desc1, desc2)
  MORE_OPERATIONS(BaseView, OnClose)

 private:
  Handle<Text> title, okBtnTxt, desc1, desc2;
};
