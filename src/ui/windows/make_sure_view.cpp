/*
 * Puts one question to the player and runs the callback that fits the answer. Open stores both
 * callbacks in static members and hands the texts and flags to WindowManager; SetParameters reads
 * them back by position, so the two lists must keep the same order. Sure and Close each close the
 * window and then call their own callback.
 */
#include "ui/windows/make_sure_view.h"

#include "data/tables/text_keys.h"
#include "ui/framework/window_manager.h"

COMPONENT(MakeSureView);

void MakeSureView::Open(const std::string& title, const std::string& content, const std::string& okBtnTxt,
                        const std::string& cancelBtnTxt, bool showCancel, CallBack callBack_, CallBack cancelBack_,
                        bool isInFight) {
  // Both are replaced on each Open, even by empty ones, so an answer can't run the callback of an
  // earlier question.
  callBack = std::move(callBack_);
  cancelBack = std::move(cancelBack_);
  WindowManager::Instance()->OpenWindow(WindowKey::MakeSureView,
                                        {title, content, showCancel, okBtnTxt, cancelBtnTxt, isInFight});
}

void MakeSureView::OnShown() {
  BaseView::OnShown();
  title->ShowKey(Texts::Confirm);
  okTxt->ShowKey(Texts::Ok);
  cancelTxt->ShowKey(Texts::Cancel);
}

void MakeSureView::SetParameters(const Parameters& args) {
  title->text = args.Get<std::string>(0);
  desc->text = args.Get<std::string>(1);
  cancelBtn->SetActive(args.Get<bool>(2));
  okTxt->text = args.Get<std::string>(3);
  cancelTxt->text = args.Get<std::string>(4);
  btnGrid->ResetPosition();
  // Ends the wait of a replaced question. Without it, a question asked 0.5 s after another in a
  // fight would get its buttons after 0.2 s, not 0.7.
  StopRoutines(this);
  StartRoutine(this, ShowAnswers(args.Get(5, false)));
  sizeFitter->SetLayoutVertical();
  txtSizeFitter->SetLayoutVertical();
  scrollRect->SetVerticalPosition(1);
}

// Not at once under thumbs that still fight.
Routine MakeSureView::ShowAnswers(bool isInFight) {
  btnGrid->node->SetActive(!isInFight);
  if (isInFight) co_await Wait(0.7f);
  btnGrid->node->SetActive(true);
}

// The window goes first: the answer may open another question.
void MakeSureView::Sure() {
  WindowManager::Instance()->CloseWindow(WindowKey::MakeSureView);
  // Calls a copy, since the answer may call Open, which assigns callBack while the function still
  // runs.
  if (CallBack answer = callBack) answer();
}

void MakeSureView::Close() {
  WindowManager::Instance()->CloseWindow(WindowKey::MakeSureView);
  if (CallBack answer = cancelBack) answer();
}

// Nobody gets past a question that has only one answer.
void MakeSureView::Escape() {
  // SetParameters switched this button by showCancel, so it also tells whether cancelling is
  // allowed.
  if (cancelBtn->IsActiveSelf()) Close();
}
