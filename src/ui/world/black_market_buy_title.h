// The peddler's offer to bring out one more good, for diamonds.
#pragma once
#include "core/services/event_system.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

class BlackMarketBuyTitle : public Component {
 public:
  Handle<Node> main;
  Handle<Text> dialogText, okBtnTxt, cancelBtnTxt, costDimond;
  Handle<Button> okBtn, cancelBtn;
  Handle<Image> bg, headIcon;

  void Confirm();
  void CloseView() { main->SetActive(false); }

  void OnCreated() override;
  void OnShown() override { CloseView(); }  // an offer of the last level is void
  void OnDestroyed() override { events.Clear(); }

  FIELDS(main, dialogText, okBtnTxt, cancelBtnTxt, costDimond, okBtn, cancelBtn, bg, headIcon)
  OPERATIONS(Confirm, CloseView)

 private:
  void OnBlackMarketShow(const EventData& isShown);
  void OnActionEvent();
  void ShowOffer(uint32_t bought, uint32_t limit);

  uint32_t costNum = 0;
  EventSubscriptions events;
};
