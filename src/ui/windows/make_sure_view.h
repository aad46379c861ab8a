// The game's one question: a title, a message, one button or two.
#pragma once
#include "engine/routine.h"
#include "engine/ui/layout.h"
#include "engine/ui/scroll_rect.h"
#include "ui/framework/base_view.h"
#include "ui/widgets/grid.h"

class MakeSureView : public BaseView {
 public:
  using CallBack = std::function<void()>;

  // A question asked while another one is open takes its place.
  static void Open(const std::string& title, const std::string& content, const std::string& okBtnTxt,
                   const std::string& cancelBtnTxt, bool showCancel, CallBack callBack_ = {}, CallBack cancelBack_ = {},
                   bool isInFight = false);

  void OnShown() override;
  void SetParameters(const Parameters& args) override;
  void Sure();
  void Close() override;
  void Escape() override;

  MORE_FIELDS(BaseView, title, desc, okTxt, cancelTxt, btnGrid, cancelBtn, sizeFitter, txtSizeFitter, scrollRect)
  MORE_OPERATIONS(BaseView, Sure)

 private:
  Routine ShowAnswers(bool isInFight);

  static inline CallBack callBack, cancelBack;  // of the latest question

  Handle<Text> title, desc, okTxt, cancelTxt;
  Handle<Grid> btnGrid;
  Handle<Node> cancelBtn;
  Handle<SizeFitter> sizeFitter, txtSizeFitter;
  Handle<ScrollRect> scrollRect;
};
