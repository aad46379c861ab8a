/*
 * Turns XML files into finished element trees, and those into live nodes with components.
 * PrefabLibrary reads a path once, marks each element with its place in the file, lays derived
 * elements over what they start from and keeps the result in one shared document. PrefabBuilder
 * then makes the nodes and their components, and after that binds the fields through FieldBinder.
 * Only Wake lets hooks run, when everything is bound. Component classes must be registered before
 * a prefab that uses them is built. Operations are kept as text and look for their component when
 * they are called.
 */
#include "engine/prefab.h"

#include <pugixml.hpp>
#include <sstream>

#include "engine/guard.h"
#include "engine/storage/resources.h"
#include "engine/words.h"

namespace {

constexpr const char* placeAttribute = "place-in-file";

struct ComponentClasses {
  std::map<std::string, Component* (*)()> byName;
  std::map<std::string, std::string> byTag;
  static ComponentClasses& Get() {
    static ComponentClasses classes;
    return classes;
  }
};

// One unreadable word empties the whole result: "1 2x" gives no numbers, just like empty text, so
// a caller that must tell them apart looks at the text.
std::vector<float> Numbers(const std::string& text) {
  std::vector<float> numbers;
  for (const std::string& word : Words(text)) {
    char* end = nullptr;
    numbers.push_back(std::strtof(word.c_str(), &end));
    if (*end) return {};
  }
  return numbers;
}

Prefab::Reader& PrefabReader() {
  static Prefab::Reader reader = ReadResource;
  return reader;
}

void SetAttribute(pugi::xml_node element, const char* name, const char* value) {
  pugi::xml_attribute attribute = element.attribute(name);
  if (!attribute) attribute = element.append_attribute(name);
  attribute.set_value(value);
}

// Searches everything below the element, depth first, but not the element itself. An element
// without the attribute reads as empty text and so can't match a value that isn't empty.
pugi::xml_node FindByAttribute(pugi::xml_node element, const char* attribute, const std::string& value) {
  return element.find_node([&](pugi::xml_node at) { return value == at.attribute(attribute).value(); });
}

bool IsComponentElement(pugi::xml_node element) { return std::isupper(static_cast<unsigned char>(element.name()[0])); }

// Lays the changes of a derived element over the inherited one.
void Overlay(pugi::xml_node base, pugi::xml_node changes) {
  // Classes add up, the base's first: "B" laid over "A" becomes "A B". Any other attribute
  // replaces the inherited one, the place mark too, so faults point to the derived element.
  for (pugi::xml_attribute attribute : changes.attributes()) {
    std::string name = attribute.name();
    if (name == "from") continue;
    if (name == "class" && base.attribute("class"))
      SetAttribute(base, "class", (std::string(base.attribute("class").value()) + " " + attribute.value()).c_str());
    else SetAttribute(base, attribute.name(), attribute.value());
  }
  // What takes an inherited place is settled first: what is added may bring slots of its own.
  std::vector<std::pair<pugi::xml_node, pugi::xml_node>> pairs;
  for (pugi::xml_node child : changes.children()) {
    if (child.type() != pugi::node_element) continue;
    pugi::xml_node same;
    // A component is matched by its tag among the direct children, a named node by its name at any
    // depth. If that fails, an open slot called like the tag is taken.
    if (IsComponentElement(child)) same = base.child(child.name());
    else if (child.attribute("name")) same = FindByAttribute(base, "name", child.attribute("name").value());
    if (!same) same = FindByAttribute(base, "slot", child.name());
    if (same) same.remove_attribute("slot");  // taken: the next of this tag is one more
    pairs.emplace_back(child, same);
  }
  // Found before anything is appended, so an added element's own content slot can't draw in its
  // siblings. Added components stay out of it, as they belong to the base node itself.
  pugi::xml_node content = FindByAttribute(base, "slot", "content");
  for (auto [child, same] : pairs) {
    if (same) {
      Overlay(same, child);
      continue;
    }
    (content && !IsComponentElement(child) ? content : base).append_copy(child);
  }
}

}  // namespace

bool RegisterComponent(const std::string& name, const std::string& tag, Component* (*make)()) {
  auto& classes = ComponentClasses::Get();
  classes.byName[name] = make;
  if (!tag.empty()) classes.byTag[tag] = name;
  return true;
}

struct Prefab::Source {
  std::string path;
  pugi::xml_node root;  // complete: everything it starts from is laid in
};

class PrefabLibrary {
 public:
  static const Prefab* Load(const std::string& path) {
    if (!Prefab::HasViews()) return nullptr;
    auto& known = Known();
    if (auto found = known.find(path); found != known.end()) return found->second.get();
    // The reference stays good while Inherit loads further files, since a std::map doesn't move
    // its entries. If A starts from B and B from A, the inner request for A gets the null entry
    // and the chain ends with a message.
    auto& slot = known[path];  // also remembers what is missing, and ends circles
    auto text = PrefabReader()(path);
    if (!text) return nullptr;
    pugi::xml_document document;
    auto result = document.load_string(text->c_str());
    if (!result) {
      LogError(Place(path, *text, result.offset) + ": " + result.description());
      return nullptr;
    }
    // The order matters: places need the offsets of the loaded text, and Inherit then replaces
    // elements, perhaps the first one too, which is why that is asked for again below.
    MarkPlaces(document.first_child(), path, *text);
    if (!Inherit(document.first_child())) return nullptr;
    slot = std::make_unique<Prefab>();
    slot->source = std::make_shared<Prefab::Source>(Prefab::Source{path, Shelf().append_copy(document.first_child())});
    return slot.get();
  }
  // Prefab pointers and the elements noted in Node::source end here, so nodes built earlier must
  // not be copied afterwards.
  static void Forget() {
    Known().clear();
    Shelf().reset();
  }

 private:
  static std::map<std::string, std::unique_ptr<Prefab>>& Known() {
    static std::map<std::string, std::unique_ptr<Prefab>> known;
    return known;
  }
  // One document holds all: each of its own would take 32 kB, however small the prefab.
  static pugi::xml_document& Shelf() {
    static pugi::xml_document shelf;
    return shelf;
  }
  // Line and column count from 1: in "ab", a line break and "cd", offset 4 is the d and gives 2:2.
  // An offset outside the text is clamped.
  static std::string Place(const std::string& path, const std::string& text, ptrdiff_t offset) {
    auto end = text.begin() + std::clamp<ptrdiff_t>(offset, 0, ptrdiff_t(text.size()));
    auto line = 1 + std::count(text.begin(), end, '\n');
    auto start = std::find(std::make_reverse_iterator(end), text.rend(), '\n').base();
    return path + ".xml:" + std::to_string(line) + ":" + std::to_string(1 + (end - start));
  }
  static void MarkPlaces(pugi::xml_node element, const std::string& path, const std::string& text) {
    if (element.type() != pugi::node_element) return;
    element.append_attribute(placeAttribute) = Place(path, text, element.offset_debug()).c_str();
    for (pugi::xml_node child : element.children()) MarkPlaces(child, path, text);
  }
  // Works from the leaves up, so an element's children are complete before it is laid over its
  // base. The next sibling is fetched first because the child may be replaced.
  static bool Inherit(pugi::xml_node element) {
    for (pugi::xml_node child = element.first_child(); child;) {
      pugi::xml_node next = child.next_sibling();
      if (child.type() == pugi::node_element && !Inherit(child)) return false;
      child = next;
    }
    std::string from = element.attribute("from").value();
    if (from.empty()) return true;
    // "Parts/Button" stands in the same kind's folder as any other prefab: Prefabs/GUI/Parts/Button.
    const Prefab* base = Load("Prefabs/" + from);
    if (!base) base = Load("Prefabs/GUI/" + from);
    if (!base) {
      LogError(std::string(element.attribute(placeAttribute).value()) + ": starts from a missing prefab " + from);
      return false;
    }
    // The result keeps the tag of the base's root, not that of the element. The copied base is
    // already complete, so nothing in it is left to resolve.
    pugi::xml_node whole = element.parent().insert_copy_before(base->source->root, element);
    Overlay(whole, element);
    element.parent().remove_child(element);
    return true;
  }
};

// Makes the nodes of one element tree, binds all fields, then lets the tree come alive.
class PrefabBuilder {
 public:
  PrefabBuilder(Node* outer_, std::vector<Prefab::Fault>* faults_ = nullptr) : outer(outer_), faults(faults_) {}

  // Binding waits until all nodes exist, so a field can name one that comes later. The root
  // becomes active whatever its own attribute says. The parent must not be null, because Place
  // reads its pivot and size.
  Node* Build(pugi::xml_node element, Node* parent, Space space) {
    Node* root = Make(element, parent, space);
    root->isActive = true;
    for (Made& made : all) BindComponents(made, root);
    return root;
  }
  // Flags are cleared in the whole tree before the first hook, so that a component which a hook
  // adds anywhere in it comes alive at once. A hook may also destroy the root, hence the test.
  static void Wake(Node* root) {
    root->Visit([](Node* node) { node->isUnderConstruction = false; });
    root->CreateComponents();
    if (!root->IsDestroyed() && root->parent) root->Refresh(root->parent->isShown);
  }

 private:
  using Attributes = std::map<std::string, std::string>;
  // Points into an Element, which lies on the heap by itself and so stays put while the list of
  // elements grows.
  struct Made {
    Component* component;
    Attributes* attributes;
    std::set<std::string>* used;
  };
  struct Element {  // one node's attributes, shared by all components that its tag and class give it
    Attributes attributes;
    std::set<std::string> used;
    std::string place;
  };

  void Report(const std::string& place, const std::string& text) {
    if (faults) faults->push_back({place, text});
    else LogError(place + ": " + text);
  }
  Element& Read(pugi::xml_node from) {
    Element& element = *elements.emplace_back(std::make_unique<Element>());
    for (pugi::xml_attribute attribute : from.attributes()) element.attributes[attribute.name()] = attribute.value();
    element.place = element.attributes[placeAttribute];
    element.attributes.erase(placeAttribute);
    element.attributes.erase("slot");
    return element;
  }
  // Removes what it returns, so whatever is left over is meant for the components and is reported
  // if none asks for it.
  std::string Take(Element& element, const char* name) {
    auto found = element.attributes.find(name);
    if (found == element.attributes.end()) return "";
    std::string value = std::move(found->second);
    element.attributes.erase(found);
    return value;
  }

  Node* Make(pugi::xml_node from, Node* parent, Space space);
  void Place(Node* node, Element& element);
  void AddComponent(Node* node, const std::string& className, Element& element);
  void BindComponents(Made& made, Node* root);
  void ReportUnused(Element& element) {
    for (auto& [name, value] : element.attributes)
      if (!element.used.contains(name)) Report(element.place, "nothing here has a field " + name);
  }

  Node* outer;
  std::vector<Prefab::Fault>* faults;
  std::vector<std::unique_ptr<Element>> elements;
  std::vector<Made> all;
  std::map<Component*, Element*> elementOf;

 public:
  void Finish() {
    for (auto& element : elements) ReportUnused(*element);
  }
};

// Needs a parent whose size is settled, as the last lines build on it. A count of numbers that
// isn't allowed is reported and leaves the default.
void PrefabBuilder::Place(Node* node, Element& element) {
  auto numbers = [&](const char* name, std::initializer_list<size_t> counts) {
    std::string text = Take(element, name);
    std::vector<float> values = Numbers(text);
    if (!text.empty() && std::find(counts.begin(), counts.end(), values.size()) == counts.end()) {
      Report(element.place, std::string(name) + "=\"" + text + "\" is not understood");
      values.clear();
    }
    return values;
  };
  if (auto v = numbers("pivot", {2}); !v.empty()) node->pivot = {v[0], v[1]};
  if (auto v = numbers("anchor", {2, 4}); !v.empty()) {
    node->anchorMin = {v[0], v[1]};
    node->anchorMax = v.size() == 4 ? Vec2{v[2], v[3]} : node->anchorMin;
  }
  if (auto v = numbers("size", {1, 2}); !v.empty()) node->size = {v[0], v.back()};
  if (auto v = numbers("at", {2, 3}); !v.empty()) node->position = {v[0], v[1], v.size() > 2 ? v[2] : 0};
  if (auto v = numbers("turn", {1, 3}); !v.empty())
    node->euler = v.size() == 3 ? Vec3{v[0], v[1], v[2]} : Vec3{0, 0, v[0]};
  if (auto v = numbers("scale", {1, 2}); !v.empty()) node->scale = {v[0], v.back(), 1};
  if (auto v = numbers("alpha", {1}); !v.empty()) node->alpha = v[0];
  if (auto v = numbers("clip", {1}); !v.empty()) node->clips = v[0] != 0;
  if (auto v = numbers("hits", {1}); !v.empty()) node->takesHits = v[0] != 0;
  if (auto v = numbers("active", {1}); !v.empty()) node->isActive = v[0] != 0;
  if (std::string text = Take(element, "space"); !text.empty())
    node->space = text == "interface" ? Space::Interface : Space::World;
  // Turns what was written relative to the anchor into values relative to the parent's pivot. In a
  // parent of 200 by 100 with pivot (0.5, 0.5), anchor "1 1" and at "-10 -10" give (90, 40), while
  // anchor "0 0 1 1" and size "-20 -20" give 180 by 80. AnchorPoint in node.cpp uses the same
  // formula for later size changes, so the two must agree.
  Vec2 anchor = node->anchorMin + (node->anchorMax - node->anchorMin) * node->pivot;
  Vec2 hold = (anchor - node->parent->pivot) * node->parent->size;
  node->position = node->position + Vec3{hold.x, hold.y, 0};
  node->size = node->size + (node->anchorMax - node->anchorMin) * node->parent->size;
}

void PrefabBuilder::AddComponent(Node* node, const std::string& className, Element& element) {
  auto& classes = ComponentClasses::Get().byName;
  auto found = classes.find(className);
  if (found == classes.end()) return Report(element.place, "unknown component " + className);
  Component* component = found->second();
  // The node is under construction, so this only links the component; its hooks wait for Wake.
  node->Attach(component);
  all.push_back({component, &element.attributes, &element.used});
  elementOf[component] = &element;
}

Node* PrefabBuilder::Make(pugi::xml_node from, Node* parent, Space space) {
  auto* node = new Node;
  node->isUnderConstruction = true;
  node->source = from.internal_object();
  node->space = space;
  node->Link(parent, parent->ChildCount());

  Element& element = Read(from);
  node->name = Take(element, "name");
  if (node->name.empty()) node->name = from.name();
  Place(node, element);

  auto& tags = ComponentClasses::Get().byTag;
  std::string tag = from.name();
  std::string classNames = Take(element, "class");
  // Components come in the order tag, class names, child elements. Those from tag and class share
  // the node's attributes; a child element brings its own.
  if (auto found = tags.find(tag); found != tags.end()) AddComponent(node, found->second, element);
  else if (tag != "node" && tag != "scene" && tag != "window" && tag != "effect")
    Report(element.place, "unknown element <" + tag + ">");
  for (const std::string& name : Words(classNames)) AddComponent(node, name, element);

  for (pugi::xml_node child : from.children()) {
    if (child.type() != pugi::node_element) continue;
    if (IsComponentElement(child)) AddComponent(node, child.name(), Read(child));
    else Make(child, node, node->space);
  }
  return node;
}

void PrefabBuilder::BindComponents(Made& made, Node* root) {
  FieldBinder binder;
  binder.node = made.component->node;
  binder.root = root;
  binder.outer = outer;
  binder.attributes = made.attributes;
  binder.used = made.used;
  const std::string& place = elementOf[made.component]->place;
  binder.report = [&](const std::string& text) { Report(place, text); };
  made.component->BindFields(binder);
}

// Moves the pointer past one name: "hp, mana" gives "hp", then "mana", then an empty string at the
// end.
std::string FieldBinder::NextName(const char*& names) {
  while (*names == ' ' || *names == ',') ++names;
  const char* start = names;
  while (*names && *names != ',' && *names != ' ') ++names;
  return {start, names};
}

const std::string* FieldBinder::Attribute(const std::string& name) {
  auto found = attributes->find(name);
  if (found == attributes->end()) return nullptr;
  used->insert(name);
  return &found->second;
}

std::string FieldBinder::AttributeOr(const std::string& name, const std::string& otherwise) {
  const std::string* text = Attribute(name);
  return text ? *text : otherwise;
}

// The attribute wins. Otherwise numbered nodes are counted up to the first gap, so row0, row1 and
// row3 give two items; without row0 the children of a node called row are taken.
std::vector<std::string> FieldBinder::ListItems(const std::string& name) {
  if (const std::string* text = Attribute(name)) return Words(*text);
  std::vector<std::string> items;
  while (Find(name + std::to_string(items.size()))) items.push_back(name + std::to_string(items.size()));
  if (items.empty())
    if (Node* list = Find(name))
      for (Node* child : list->Children()) items.push_back(name + "/" + child->name);
  return items;
}

// Looks below the node first, then below each parent up to the root, so the nearest level with a
// match wins. On each level the full path is tried directly, then its first part at any depth,
// with the rest followed from there.
Node* FieldBinder::Find(const std::string& path) const {
  if (path == ".") return node;
  if (path == "..") return node->Parent();
  size_t slash = path.find('/');
  std::string name = path.substr(0, slash);
  Node* lacking = nullptr;  // not searched again on the way up: it may be a list of hundreds
  auto below = [&](Node* at) -> Node* {
    if (Node* direct = at->Child(path)) return direct;
    Node* first = at->Child(name);
    for (Node* child : at->Children())
      if (!first && child != lacking) first = child->FindDeep(name);
    if (!first) lacking = at;
    return first && slash != path.npos ? first->Child(path.substr(slash + 1)) : first;
  };
  for (Node* at = node; at; at = at->Parent()) {
    if (Node* found = below(at)) return found;
    if (at == root) break;
  }
  // A copied part may refer to what surrounds its original. The climb stops at the first node that
  // wasn't built from a prefab.
  for (Node* at = outer; at && at->source; at = at->Parent())
    if (Node* found = below(at)) return found;
  return root->name == path ? root : nullptr;
}

void FieldBinder::Missing(const std::string& name, const char* type) {
  report("no child " + name + " (" + TypeName(type) + ") for " + node->name);
}

void FieldBinder::Unreadable(const std::string& name, const std::string& text) {
  report(name + "=\"" + text + "\" is not understood");
}

void FieldBinder::Bind(const std::string& name, Operation& field) {
  if (const std::string* text = Attribute(name)) field = Operation(node, *text);
}

// The library stays silent about a file that isn't there, because Inherit tries two folders; the
// report is made here.
const Prefab* Prefab::Load(const std::string& path) {
  const Prefab* prefab = PrefabLibrary::Load(path);
  if (!prefab && HasViews()) ReportMissing(path);
  return prefab;
}

namespace {
Space OwnSpace(const std::string& path) {
  bool inInterface = path.starts_with("Prefabs/GUI/") || path.starts_with("Prefabs/AvatarImage/");
  return inInterface ? Space::Interface : Space::World;
}
}  // namespace

Node* Prefab::Instantiate(Node* parent) const {
  PrefabBuilder builder(nullptr);
  Node* node = builder.Build(source->root, parent ? parent : SceneTree::Current(), OwnSpace(source->path));
  // Comes before Wake, so unused attributes are reported before any OnCreated can run.
  builder.Finish();
  PrefabBuilder::Wake(node);
  return node;
}

Node* Prefab::Instantiate(const std::string& path, Node* parent) {
  const Prefab* prefab = Load(path);
  return prefab ? prefab->Instantiate(parent) : nullptr;
}

// Builds anew from the prefab element, so changes made to the original since then aren't copied.
Node* Prefab::Copy(Node* original, Node* parent) {
  if (!original->source) {
    LogError("no prefab to copy " + original->name + " from");
    return nullptr;
  }
  PrefabBuilder builder(original->Parent());
  pugi::xml_node element(static_cast<pugi::xml_node_struct*>(const_cast<void*>(original->source)));
  Node* copy = builder.Build(element, parent ? parent : original->Parent(), original->space);
  PrefabBuilder::Wake(copy);
  return copy;
}

// The tree is never woken, so its components get neither OnCreated nor OnDestroyed. FreeDestroyed
// frees everything buried so far, so this must not be called from a hook.
std::vector<Prefab::Fault> Prefab::Check(const std::string& path) {
  std::vector<Fault> faults;
  const Prefab* prefab = Load(path);
  if (!prefab) return {{path + ".xml:1:1", "cannot be read"}};
  PrefabBuilder builder(nullptr, &faults);
  Node* node = builder.Build(prefab->source->root, SceneTree::Current(), OwnSpace(path));
  builder.Finish();
  node->Destroy();
  SceneTree::FreeDestroyed();
  return faults;
}

bool Prefab::HasViews() { return bool(PrefabReader()); }

// What is cached, misses included, came from the former reader and is dropped.
void Prefab::SetReader(Reader reader) {
  PrefabReader() = std::move(reader);
  PrefabLibrary::Forget();
}

// "Open(shop)" becomes name Open and argument shop. The last closing bracket counts, so an
// argument may contain brackets.
Operation::Operation(Node* node_, const std::string& text) : node(node_) {
  size_t open = text.find('(');
  name = text.substr(0, open);
  if (open != text.npos) argument = text.substr(open + 1, text.rfind(')') - open - 1);
}

// Climbs from the node, and the first component that offers the name gets the call. The walk ends
// there, since the called function may have changed the lists being walked.
void Operation::operator()() const {
  if (direct) return direct();
  if (name.empty()) return;
  for (Node* at = node; at; at = at->Parent())
    for (Component* component : at->Components()) {
      OperationList list;
      list.wanted = name;
      component->ListOperations(list);
      if (list.found) return list.found(argument);
    }
  LogError("nothing above " + (node ? node->name : "a destroyed node") + " can " + name);
}

bool ParseField(const std::string& text, bool& value) {
  value = text == "1" || text == "true";
  return value || text == "0" || text == "false";
}
// Base 0 reads "0x1F" as 31 and "010" as 8. On failure the value is already overwritten, unlike in
// the vector and colour versions.
bool ParseField(const std::string& text, int& value) {
  char* end = nullptr;
  value = int(std::strtol(text.c_str(), &end, 0));
  return !text.empty() && !*end;
}
bool ParseField(const std::string& text, uint32_t& value) {
  char* end = nullptr;
  value = uint32_t(std::strtoul(text.c_str(), &end, 0));
  return !text.empty() && !*end;
}
bool ParseField(const std::string& text, float& value) {
  char* end = nullptr;
  value = std::strtof(text.c_str(), &end);
  return !text.empty() && !*end;
}
bool ParseField(const std::string& text, std::string& value) {
  value = text;
  return true;
}
bool ParseField(const std::string& text, Vec2& value) {
  std::vector<float> v = Numbers(text);
  if (v.size() == 1) v.push_back(v[0]);
  if (v.size() != 2) return false;
  value = {v[0], v[1]};
  return true;
}
bool ParseField(const std::string& text, Vec3& value) {
  std::vector<float> v = Numbers(text);
  if (v.size() != 3) return false;
  value = {v[0], v[1], v[2]};
  return true;
}
// Takes six or eight hex digits after the #; the short form is made opaque. "#ff8000" becomes
// ff8000ff and gives 1, about 0.5, 0 and 1.
bool ParseField(const std::string& text, Color& value) {
  if ((text.size() != 7 && text.size() != 9) || text[0] != '#') return false;
  char* end = nullptr;
  unsigned long bits = std::strtoul(text.c_str() + 1, &end, 16);
  if (*end) return false;
  if (text.size() == 7) bits = bits << 8 | 255;
  auto part = [&](int shift) { return float(bits >> shift & 255) / 255; };
  value = {part(24), part(16), part(8), part(0)};
  return true;
}
