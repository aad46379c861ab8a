/*
 * Fills the reward window from its parameters: two texts, then two numbers handed to the item
 * widget, in that order.
 */
#include "ui/windows/tip_show_view.h"

#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "data/tables/text_keys.h"
#include "ui/framework/window_manager.h"

COMPONENT(TipShowView);

void TipShowView::OnShown() {
  BaseView::OnShown();
  continueTxt->ShowKey(Texts::TapToGoOn);
  close->Rest();
}

void TipShowView::SetParameters(const Parameters& args) {
  text->text = args.Get<std::string>(0);
  desc->text = args.Get<std::string>(1);
  itemRewardItem->SetData(args.Get<uint32_t>(2), args.Get<uint32_t>(3));
  // Sent on each filling, so that listeners can bring the money they show up to date.
  EventSystem::DispatchEvent(EventType::UpdateMoney);
}

void TipShowView::Close() { WindowManager::Instance()->CloseWindow(WindowKey::TipShowView); }
