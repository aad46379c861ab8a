/*
 * Fills the notice with its fixed texts each time it is shown, and closes it by its window key
 * when OnClose is called.
 */
#include "ui/windows/protected_new_user_view.h"

#include "data/tables/text_keys.h"
#include "ui/framework/window_manager.h"

COMPONENT(ProtectedNewUserView);

void ProtectedNewUserView::OnShown() {
  BaseView::OnShown();
  title->ShowKey(Texts::Hello);
  desc1->ShowKey(Texts::Welcome);
  desc2->ShowKey(Texts::SoundAndLanguageAreInSettings);
  okBtnTxt->ShowKey(Texts::Understood);
}

void ProtectedNewUserView::OnClose() { WindowManager::Instance()->CloseWindow(WindowKey::ProtectedNewUserView); }
