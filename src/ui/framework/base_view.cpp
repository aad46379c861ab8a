#include "ui/framework/base_view.h"

void UIRoot::OnCreated() {
  BaseView::OnCreated();
  Instance = this;
}

COMPONENT(BaseView);
COMPONENT(UIRoot);
