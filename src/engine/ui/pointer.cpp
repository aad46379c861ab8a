/*
 * Follows each finger from touch to release and turns it into down, up, click and drag events.
 * Press looks up one widget for presses and one for drags and keeps both in a Hold; Move and
 * Release take their widgets from it, so events still reach them when the finger has slid away.
 * The last tap, the last answer and the window opened since outlive the finger, and let Press
 * refuse a second tap that was meant for what was there before.
 */
#include "engine/ui/pointer.h"

#include "engine/guard.h"
#include "engine/time.h"

namespace {
// What one finger holds.
struct Hold {
  int64_t touchId;
  Handle<PointerHandler> press, drag;
  bool isDragging = false;
};
std::vector<Hold> holds;

// People press twice when nothing seems to happen.
struct Tap {
  Vec2 place;
  // With -1 the time to see ends before the clock starts, so no press counts as repeating a tap
  // that never was.
  double time = -1;  // real

  bool IsRepeatedBy(const Touch& press) const {
    constexpr double timeToSee = 0.3;
    constexpr float reach = 60;
    return Time::realNow < time + timeToSee && Length(press.position - place) < reach;
  }
};
Tap lastTap;
Handle<Node> opened;  // the window that has come since
Tap lastAnswer;
Handle<PointerHandler> answerer;

// Refuses a quick press at the same place in two cases: another widget than this one has just
// answered there, or the widget lies in a window opened since the last tap, even if it is the same
// widget.
bool IsMeantForLast(const PointerHandler* widget, const Touch& press) {
  auto isIn = [](const Node* node, const Node* tree) {
    while (node && node != tree) node = node->Parent();
    return node != nullptr;
  };
  return (widget != answerer && lastAnswer.IsRepeatedBy(press)) ||
         (widget && opened && isIn(widget->node, opened) && lastTap.IsRepeatedBy(press));
}

Node* HitBelow(Node* node, const Affine& parentPlace, Vec2 position) {
  if (!node->IsActiveSelf()) return nullptr;
  Affine place = parentPlace * node->Place();
  if (place.a * place.d == place.b * place.c) return nullptr;  // it has no size yet
  Vec2 local = place.Inverse().Apply(position);
  bool isInside = node->LocalRect().Contains(local);
  // Children outside a clipping node aren't drawn, so they can't be hit either.
  if (node->clips && !isInside) return nullptr;
  const std::vector<Node*>& children = node->Children();
  // Later children are drawn over earlier ones and are therefore asked first, and all of them
  // before the node itself.
  for (size_t i = children.size(); i-- > 0;)
    if (Node* hit = HitBelow(children[i], place, position)) return hit;
  return node->takesHits && isInside ? node : nullptr;
}

// Walks up from the hit node to the first handler that takes this kind of event, so a button in a
// list can get the press while the list gets the drag.
PointerHandler* HandlerFor(Node* hit, bool (PointerHandler::*takes)() const) {
  for (Node* at = hit; at; at = at->Parent())
    for (Component* component : at->Components())
      if (auto* handler = dynamic_cast<PointerHandler*>(component); handler && (handler->*takes)()) return handler;
  return nullptr;
}

void Tell(const Handle<PointerHandler>& handler, void (PointerHandler::*event)(const Touch&), const Touch& touch) {
  if (handler) Guard([&] { return "touch on " + handler->node->name; }, [&] { (handler.Get()->*event)(touch); });
}

// Free paper around a widget belongs to it, or to the nearest of several: thumbs land beside what they mean.
PointerHandler* WidgetNear(Vec2 position) {
  Node* hit = HitTest(position);
  PointerHandler* widget = HandlerFor(hit, &PointerHandler::TakesPresses);
  if (widget || !hit) return widget;
  // With 0 no distance is small enough, so a mouse has to hit exactly.
  float reach = Input::UsesFingers() ? 24 : 0;
  auto look = [&](Node* node) {
    if (!node->takesHits || !node->IsActive()) return;
    Rect rect = node->LocalRect();
    Affine place = node->WorldPlace();
    Vec2 beside = place.Inverse().Apply(position);
    // The nearest point of the widget, kept 1 unit inside its edge so that the hit test there can
    // land on it.
    Vec2 edge = place.Apply({std::clamp(beside.x, rect.x + 1, rect.x + std::max(rect.width - 1, 1.f)),
                             std::clamp(beside.y, rect.y + 1, rect.y + std::max(rect.height - 1, 1.f))});
    float away = Length(edge - position);
    if (!(away < reach)) return;
    // Tests that point anew, so a covered widget isn't reached through what lies over it.
    // Shrinking reach leaves the nearest: after one found at 10, only one closer than 10 replaces
    // it.
    if (PointerHandler* found = HandlerFor(HitTest(edge), &PointerHandler::TakesPresses)) widget = found, reach = away;
  };
  for (Node* root : InterfaceRoots()) root->Visit(look);
  return widget;
}

void Press(const Touch& touch) {
  std::erase_if(holds, [&](const Hold& hold) { return hold.touchId == touch.id; });  // its end was never seen
  Node* hit = HitTest(touch.position);
  PointerHandler* drag = HandlerFor(hit, &PointerHandler::TakesDrags);
  PointerHandler* press = WidgetNear(touch.position);
  // Only the press is dropped; a drag can still begin from this touch.
  if ((drag && drag->StopsUnder(touch)) || IsMeantForLast(press, touch)) press = nullptr;
  holds.push_back({touch.id, press, drag});
  Tell(holds.back().press, &PointerHandler::OnPointerDown, touch);
}

void Move(Hold& hold, const Touch& touch) {
  if (!hold.drag) return;
  if (!hold.isDragging) {
    if (Length(touch.position - touch.start) < hold.drag->DragThreshold()) return;
    hold.isDragging = true;
    // Press and drag on the same node go on together: the up comes at release, but no click after
    // a drag.
    if (hold.press && hold.press->node != hold.drag->node) {
      Tell(hold.press, &PointerHandler::OnPointerUp, touch);
      hold.press = nullptr;
    }
    Tell(hold.drag, &PointerHandler::OnDragBegin, touch);
  }
  Tell(hold.drag, &PointerHandler::OnDrag, touch);
}

void Release(const Hold& hold, const Touch& touch) {
  if (hold.isDragging) Tell(hold.drag, &PointerHandler::OnDragEnd, touch);
  Tell(hold.press, &PointerHandler::OnPointerUp, touch);
  if (hold.isDragging || !hold.press) return;
  bool isTap = Length(touch.position - touch.start) < PointerHandler::slip;
  // A finger that slipped less than 18 is judged by where it started, so a small slide off the
  // edge still clicks; beyond that, the place where it let go counts.
  if (hold.press != WidgetNear(isTap ? touch.start : touch.position)) return;
  lastTap = {touch.start, Time::realNow};
  // Cleared before the click, since the click may open a window, which has to stay noted for the
  // next press.
  opened = nullptr;
  Tell(hold.press, &PointerHandler::OnPointerClick, touch);
}

void Turn(float wheel) {
  PointerHandler* list = HandlerFor(HitTest(Input::PointerPosition()), &PointerHandler::TakesWheel);
  if (list) Guard([&] { return "wheel on " + list->node->name; }, [&] { list->OnWheel(wheel); });
}

void CollectInterfaceRoots(Node* node, std::vector<Node*>& roots) {
  if (!node->IsActiveSelf()) return;
  // Stops at the first interface node on each branch; what lies below belongs to that tree.
  if (node->space == Space::Interface) return roots.push_back(node);
  for (Node* child : node->Children()) CollectInterfaceRoots(child, roots);
}
}  // namespace

void PointerHandler::Answered(const Touch& tap) {
  answerer = this;
  // The start of the tap is kept because the next press is compared by where it goes down.
  lastAnswer = {tap.start, Time::realNow};
  if (afterTap) afterTap(*node);
}

void PointerHandler::Opened(Node* window) { opened = window; }

std::vector<Node*> InterfaceRoots() {
  std::vector<Node*> roots;
  for (Node* root : {SceneTree::Current(), SceneTree::Permanent()}) CollectInterfaceRoots(root, roots);
  // Stable, so that trees with equal z keep their tree order. Drawing runs through this list
  // forwards and HitTest backwards.
  std::stable_sort(roots.begin(), roots.end(), [](Node* a, Node* b) { return a->position.z < b->position.z; });
  return roots;
}

Node* HitTest(Vec2 position) {
  std::vector<Node*> roots = InterfaceRoots();
  for (size_t i = roots.size(); i-- > 0;)
    if (Node* hit = HitBelow(roots[i], roots[i]->Parent()->WorldPlace(), position)) return hit;
  return nullptr;
}

bool HoldsWidget(const Touch& touch) {
  auto isThere = [](const Handle<PointerHandler>& handler) { return handler && handler->IsShown(); };
  return std::ranges::any_of(
      holds, [&](const Hold& hold) { return hold.touchId == touch.id && (isThere(hold.press) || isThere(hold.drag)); });
}

void DispatchTouches() {
  for (const Touch& touch : Input::Touches()) {
    if (touch.phase == TouchPhase::Began) Press(touch);
    auto hold = std::find_if(holds.begin(), holds.end(), [&](Hold& h) { return h.touchId == touch.id; });
    // A finger whose beginning wasn't dispatched has no hold and is ignored.
    if (hold == holds.end()) continue;
    if (touch.phase == TouchPhase::Moved) Move(*hold, touch);
    if (touch.phase != TouchPhase::Ended) continue;
    // Copied and removed before the widgets are told, so HoldsWidget no longer counts this finger
    // during their up and click.
    Hold last = *hold;
    holds.erase(hold);
    Release(last, touch);
  }
  if (Input::Wheel() != 0) Turn(Input::Wheel());
}
