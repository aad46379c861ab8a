// Where notices float: in the middle of the upper half, or above the question that is open.
#include "engine/prefab.h"
#include "engine/screen.h"
#include "ui/framework/base_view.h"

namespace {
class NoticePlace : public Component {
 public:
  void OnCreated() override { usual = node->position.y; }
  void LateUpdate() override {
    constexpr float gap = 28, rise = 84;  // from the title to the first notice, and to the upper edge of a risen one
    bool isAnyShown = std::ranges::any_of(node->Children(), &Node::IsActiveSelf);
    float top = isAnyShown ? TopOfFrontWindow() : 0;
    if (top > node->position.y - gap && top + gap + rise < Screen::Size().y / 2) node->position.y = top + gap;
    else if (!isAnyShown) node->position.y = usual;
  }

 private:
  static float TopOfFrontWindow() {
    const std::vector<Node*>& windows = UIRoot::Instance->window->Children();
    for (size_t i = windows.size(); i-- > 0;)
      if (Node* title = windows[i]->IsActiveSelf() ? windows[i]->FindDeep("plate") : nullptr) {
        Rect rect = title->LocalRect();
        return title->WorldPlace().Apply({rect.x, rect.y + rect.height}).y;
      }
    return 0;
  }

  float usual = 0;
};
COMPONENT(NoticePlace);
}  // namespace
