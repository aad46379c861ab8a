#include "ui/windows/protected_new_user_view.h"

#include "ui/framework/window_manager.h"

COMPONENT(ProtectedNewUserView);

void ProtectedNewUserView::OnShown() {
  BaseView::OnShown();
  title->ShowKey("100070");
  desc1->ShowKey("850009");
  desc2->ShowKey("330001");
  okBtnTxt->ShowKey("210372");
}

void ProtectedNewUserView::OnClose() { WindowManager::Instance()->CloseWindow(WindowKey::ProtectedNewUserView); }
