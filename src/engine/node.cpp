/*
 * Keeps the node tree and calls the hooks of components as nodes are made, shown, hidden and
 * destroyed. Refresh carries visibility down from parent to child, and each component's own flags
 * keep a hook from running twice for one change. Hooks may change the tree in the middle of a
 * walk, so state is tested again after a call. Destroyed objects leave the tree at once but stay
 * in a shared list until FreeDestroyed deletes them. The frame functions first collect the shown
 * components of both roots and then call them.
 */
#include "engine/node.h"

#include "engine/guard.h"
#include "engine/prefab.h"
#include "engine/routine.h"
#include "engine/time.h"

namespace {
// Destroyed nodes and components: absent for everybody, but hooks further up the call stack may still stand in them.
std::vector<std::unique_ptr<Object, void (*)(Object*)>> destroyed;
struct TimedDestroy {
  Handle<Node> node;
  double at;
};
std::vector<TimedDestroy> timedDestroys;
std::vector<std::function<void()>> loadedCallbacks;

void Bury(Object* object) {
  destroyed.emplace_back(object, [](Object* o) { delete o; });
}

auto HookName(const Component* component, const char* hook) {
  return [=] { return TypeName(typeid(*component).name()) + " on " + component->node->name + ", " + hook; };
}

// Where the child is held, measured from the parent's pivot. With both anchors at (1, 1) and a
// parent of 200 by 100 with pivot (0.5, 0.5) this is (100, 50).
Vec2 AnchorPoint(const Node& node, Vec2 parentPivot, Vec2 parentSize) {
  Vec2 anchor = node.anchorMin + (node.anchorMax - node.anchorMin) * node.pivot;
  return (anchor - parentPivot) * parentSize;
}
}  // namespace

Node* Node::Create(const std::string& name, Node* parent) {
  auto* node = new Node;
  node->name = name;
  if (!parent) parent = SceneTree::Current();
  node->space = parent->space;
  node->Link(parent, parent->ChildCount());
  node->Refresh(parent->isShown);
  return node;
}

Node* Node::Create(const std::string& name, Vec3 position, Node* parent) {
  Node* node = Create(name, parent);
  node->position = position;
  return node;
}

void Node::Link(Node* newParent, int index) {
  parent = newParent;
  auto& list = parent->children;
  list.insert(list.begin() + std::clamp(index, 0, int(list.size())), this);
}

void Node::Unlink() {
  if (!parent) return;
  std::erase(parent->children, this);
  parent = nullptr;
}

// Children keep their offset from the anchor and grow only by their anchor span. When the width
// goes from 100 to 150, a child anchored from 0 to 1 gets 50 wider, while one with equal anchors
// is at most moved.
void Node::SetSize(Vec2 newSize) {
  Vec2 old = std::exchange(size, newSize);
  if (old == newSize) return;
  for (Node* child : children) {
    Vec2 moved = AnchorPoint(*child, pivot, newSize) - AnchorPoint(*child, pivot, old);
    child->position = child->position + Vec3{moved.x, moved.y, 0};
    child->SetSize(child->size + (child->anchorMax - child->anchorMin) * (newSize - old));
  }
}

// The whole path is tried as a plain name before it is split. If several children are called like
// the first part, the search goes on to the next one when the rest isn't found below the former.
Node* Node::Child(const std::string& path) const {
  size_t slash = path.find('/');
  for (Node* child : children)
    if (child->name == path ||
        (slash != path.npos && path.compare(0, slash, child->name) == 0 && child->name.size() == slash)) {
      if (slash == path.npos || child->name == path) return child;
      if (Node* found = child->Child(path.substr(slash + 1))) return found;
    }
  return nullptr;
}

Node* Node::FindDeep(const std::string& wanted) const {
  for (Node* child : children)
    if (child->name == wanted) return child;
  for (Node* child : children)
    if (Node* found = child->FindDeep(wanted)) return found;
  return nullptr;
}

int Node::Index() const {
  if (!parent) return 0;
  return int(std::find(parent->children.begin(), parent->children.end(), this) - parent->children.begin());
}

// The index counts in the list without this node: in a, b, c, moving a to 1 gives b, a, c.
void Node::SetIndex(int index) {
  if (!parent) return;
  Node* keep = parent;
  Unlink();
  Link(keep, index);
}

void Node::SetParent(Node* newParent, bool keepWorldPlace) {
  if (IsDestroyed()) return;
  if (!newParent) newParent = SceneTree::Current();
  // Measured while the old parent still counts; only the position is kept, not angle or scale.
  Vec3 world = WorldPosition();
  Unlink();
  Link(newParent, newParent->ChildCount());
  if (keepWorldPlace) SetWorldPosition(world);
  if (!isUnderConstruction) CreateComponents();  // a parent may send it away before its turn has come
  Refresh(newParent->isShown);
}

bool Node::IsActive() const {
  for (const Node* at = this; at; at = at->parent)
    if (!at->isActive) return false;
  return !IsDestroyed();
}

void Node::SetActive(bool active) {
  if (isActive == active || IsDestroyed()) return;
  isActive = active;
  if (!isUnderConstruction) Refresh(parent && parent->isShown);
}

// The flag is set before the hook runs, so a nested call from the hook can't create the component
// twice. Components and children that hooks append are reached by the same loops.
void Node::CreateComponents() {
  for (size_t i = 0; i < components.size(); ++i) {
    Component* component = components[i];
    if (component->isCreated) continue;
    component->isCreated = true;
    Guard(HookName(component, "created"), [&] { component->OnCreated(); });
  }
  for (size_t i = 0; i < children.size(); ++i) children[i]->CreateComponents();
}

void Node::Refresh(bool parentShown) {
  bool shown = isActive && parentShown && !IsDestroyed();
  bool changed = shown != isShown;
  isShown = shown;
  // Hooks may change the tree, the node itself included: lists are walked by index, and the state is read anew.
  for (size_t i = 0; i < components.size(); ++i) {
    Component* component = components[i];
    if (!component->isCreated || component->isShown == shown) continue;
    component->isShown = shown;
    if (!shown) StopRoutines(component);
    Guard(HookName(component, shown ? "shown" : "hidden"),
          [&] { shown ? component->OnShown() : component->OnHidden(); });
    // The hook has changed the node's state, and the nested Refresh has already dealt with the
    // rest.
    if (isShown != shown) return;
  }
  // A shown node passes this on even without a change, since components created in the meantime
  // still wait for OnShown. Below a node that stays hidden nothing can be shown.
  if (changed || shown)
    for (size_t i = 0; i < children.size(); ++i) children[i]->Refresh(shown);
}

void Node::Attach(Component* component) {
  component->node = this;
  components.push_back(component);
  if (isUnderConstruction) return;
  component->isCreated = true;
  Guard(HookName(component, "created"), [&] { component->OnCreated(); });
  // OnCreated may have hidden or destroyed the node, or had this component shown already.
  if (!isShown || component->isShown || component->IsDestroyed()) return;
  component->isShown = true;
  Guard(HookName(component, "shown"), [&] { component->OnShown(); });
}

void Node::Remove(Component* component) {
  if (!component || component->IsDestroyed()) return;
  // Clearing the flag first keeps a Remove called from OnHidden from running that hook again. Such
  // a nested call finishes the work, so the outer one stops below.
  if (std::exchange(component->isShown, false)) {
    StopRoutines(component);
    Guard(HookName(component, "hidden"), [&] { component->OnHidden(); });
  }
  if (component->IsDestroyed()) return;
  component->EndLife();
  std::erase(components, component);
  if (component->isCreated) Guard(HookName(component, "destroyed"), [&] { component->OnDestroyed(); });
  Bury(component);
}

void Node::Destroy() {
  if (IsDestroyed()) return;
  // Hides the whole branch while it still hangs in the tree, so OnHidden can reach parents and
  // siblings.
  Refresh(false);
  if (IsDestroyed()) return;  // a hidden hook did it
  Unlink();
  EndLife();
  while (!children.empty()) children.back()->Destroy();
  while (!components.empty()) Remove(components.back());
  Bury(this);
}

void Node::DestroyAfter(float seconds) { timedDestroys.push_back({this, Time::now + seconds}); }

void Node::DestroyChildren() {
  while (!children.empty()) children.back()->Destroy();
}

Affine Node::WorldPlace() const { return parent ? parent->WorldPlace() * Place() : Place(); }

Vec3 Node::WorldPosition() const {
  if (!parent) return position;
  Vec2 world = parent->WorldPlace().Apply(position.XY());
  return {world.x, world.y, position.z};
}

void Node::SetWorldPosition(Vec3 world) {
  Vec2 local = parent ? parent->WorldPlace().Inverse().Apply(world.XY()) : world.XY();
  position = {local.x, local.y, world.z};
}

namespace {
// A copy, so hooks may change the tree during the calls. Its pointers hold until FreeDestroyed,
// which must therefore not run inside a hook.
std::vector<Component*> ShownComponents() {
  std::vector<Component*> all;
  for (Node* root : {SceneTree::Permanent(), SceneTree::Current()})
    root->Visit([&](Node* node) {
      for (Component* component : node->Components())
        if (component->IsShown()) all.push_back(component);
    });
  return all;
}
}  // namespace

Node* SceneTree::Permanent() {
  static Node* root = [] {
    auto* node = new Node;
    node->name = "permanent";
    node->isShown = true;
    return node;
  }();
  return root;
}

Node* SceneTree::Current() {
  static Node* root = [] {
    auto* node = new Node;
    node->name = "scene";
    node->isShown = true;
    return node;
  }();
  return root;
}

// The old scene goes before the new one is built, so the two never stand together. The callback is
// queued even when the prefab can't be made.
void SceneTree::Load(const std::string& name, std::function<void()> loaded) {
  Current()->DestroyChildren();
  if (Node* scene = Prefab::Instantiate("Scenes/" + name, Current())) {
    // What stands in a scene has no parent: figures are drawn in the order of their topmost nodes.
    while (!scene->children.empty()) scene->children.front()->SetParent(Current());
  }
  if (loaded) loadedCallbacks.push_back(std::move(loaded));
}

Node* SceneTree::FindNode(const std::string& name) {
  Node* found = nullptr;
  for (Node* root : {Permanent(), Current()})
    root->Visit([&](Node* node) {
      if (!found && node->name == name && node->IsActive()) found = node;
    });
  return found;
}

void SceneTree::Update() {
  // The list is emptied before the calls: a callback that loads another scene queues for the next
  // Update.
  for (auto& callback : std::exchange(loadedCallbacks, {})) Guard("scene loaded", callback);
  for (size_t i = 0; i < timedDestroys.size();) {
    if (timedDestroys[i].at > Time::now) {
      ++i;
      continue;
    }
    Handle<Node> due = timedDestroys[i].node;
    // Taken out before Destroy, whose hooks may add entries to this list. The index stays, as the
    // next entry has moved to it.
    timedDestroys.erase(timedDestroys.begin() + long(i));
    if (due) due->Destroy();
  }
  for (Component* component : ShownComponents()) {
    if (component->IsDestroyed() || !component->isShown) continue;
    if (!std::exchange(component->hadFirstFrame, true))
      Guard(HookName(component, "first frame"), [&] { component->OnFirstFrame(); });
    if (component->IsDestroyed() || !component->isShown) continue;
    Guard(HookName(component, "update"), [&] { component->Update(); });
  }
}

void SceneTree::LateUpdate() {
  for (Component* component : ShownComponents())
    if (!component->IsDestroyed() && component->isShown)
      Guard(HookName(component, "late update"), [&] { component->LateUpdate(); });
}

void SceneTree::TellBackground(bool isInBackground) {
  for (Component* component : ShownComponents())
    if (!component->IsDestroyed() && component->isShown)
      Guard(HookName(component, "background"), [&] { component->OnBackground(isInBackground); });
}

void SceneTree::FreeDestroyed() { std::exchange(destroyed, {}).clear(); }

// The hooks run by the first two calls may add timers and callbacks, so those lists are emptied
// afterwards and the memory is freed last.
void SceneTree::Clear() {
  Current()->DestroyChildren();
  Permanent()->DestroyChildren();
  timedDestroys.clear();
  loadedCallbacks.clear();
  FreeDestroyed();
}
