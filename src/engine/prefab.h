// Node trees written as XML under assets/Prefabs and assets/Scenes.
//
//   <window class="MakeSureView" from="Parts/Dialog">      a node with the component MakeSureView, starting from
//   another
//     <text name="title" style="title" at="0 120"/>        prefab; <text>: a node with the component named so
//     <Npc id="2001"/>                                     upper case: one more component on the node itself
//   </window>
//
// Attributes of every node: name, active, at "x y [z]", turn "z" or "x y z", scale, space (world, interface), alpha,
// clip, hits, size "w h", pivot, anchor "x y" or "x0 y0 x1 y1" (stretching; at and size then are what is added),
// class (components, separated by blanks), from. All others set fields of its components.
//
// In a node that starts `from` another prefab, an element takes the place of (changes) the inherited child of the same
// name, or the one whose slot="..." is its tag; the rest is added to the child with slot="content", or to the node.
#pragma once
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "engine/node.h"

class Prefab {
 public:
  // A prefab by its resource path ("Prefabs/GUI/MakeSureView"), or none when there is none. Loaded once.
  static const Prefab* Load(const std::string& path);

  // A copy under a parent keeps the template's own placement. Copies are active, and their OnCreated and OnShown have
  // run when these calls return.
  Node* Instantiate(Node* parent) const;
  static Node* Instantiate(const std::string& path, Node* parent);  // none when missing

  // A new copy of a node that came from a prefab, hidden templates included, as it was written, not as it is now. What
  // its fields name outside of it (the owner window, a shared selection frame) is the same as for the original.
  static Node* Copy(Node* original, Node* parent = nullptr);

  // What is wrong with a prefab: unknown classes and fields, missing children. For the baker; creates nothing that
  // lasts.
  struct Fault {
    std::string place;  // "file:line:column"
    std::string text;
  };
  static std::vector<Fault> Check(const std::string& path);

  // Where prefabs are read from; the baker reads assets/ itself.
  using Reader = std::function<std::optional<std::string>(const std::string& path)>;
  // With no reader there are no views: no prefab is found, and none is missed. So tests and the pilot run a battle.
  static void SetReader(Reader reader);
  static bool HasViews();

 private:
  struct Source;
  std::shared_ptr<Source> source;
  friend class PrefabLibrary;
};

// One operation that a prefab names: click="SelectIndex(0)". Calls the nearest component, from the node upwards, that
// has it. Empty: nothing happens.
class Operation {
 public:
  Operation() = default;
  Operation(Node* node, const std::string& text);
  Operation(std::function<void()> call) : direct(std::move(call)) {}
  void operator()() const;

 private:
  Handle<Node> node;
  std::string name, argument;
  std::function<void()> direct;
};

class OperationList {
 public:
  template <class F>
  void Add(const char* name, F call) {
    if (wanted != name) return;
    if constexpr (requires { call(0); })
      found = [call](const std::string& text) { call(text.empty() ? 0 : std::stoi(text)); };
    else if constexpr (requires { call(std::string()); }) found = [call](const std::string& text) { call(text); };
    else found = [call](const std::string&) { call(); };
  }
  std::string wanted;
  std::function<void(const std::string&)> found;
};

// Text to value, for fields of components. Other types (Sprite …) add an overload beside their own declaration.
bool ParseField(const std::string& text, bool& value);
bool ParseField(const std::string& text, int& value);
bool ParseField(const std::string& text, uint32_t& value);
bool ParseField(const std::string& text, float& value);
bool ParseField(const std::string& text, std::string& value);
bool ParseField(const std::string& text, Vec2& value);
bool ParseField(const std::string& text, Vec3& value);
bool ParseField(const std::string& text, Color& value);  // "#rrggbb", "#rrggbbaa"
template <class T>
requires std::is_enum_v<T>
bool ParseField(const std::string& text, T& value) {
  int number = 0;
  if (!ParseField(text, number)) return false;
  value = T(number);
  return true;
}

// Fills the fields of one component from the element that it stands in.
class FieldBinder {
 public:
  template <class... T>
  void operator()(const char* names, T&... fields) {
    (Bind(NextName(names), fields), ...);
  }

  // A node or component: the attribute of the field's name says which node ("cell3", "row/icon", "." for this one);
  // without it, the node that is named like the field. Looked for below the component's node, then further and further
  // up in the same prefab. Components are also found by their type alone in the nodes above.
  template <class T>
  void Bind(const std::string& name, Handle<T>& field) {
    if (!BindTo(name, AttributeOr(name, name), field)) Missing(name, typeid(T).name());
  }
  template <class T>
  void Bind(const std::string& name, Maybe<T>& field) {
    BindTo(name, AttributeOr(name, name), field);
  }
  // A list: the nodes that the attribute names, separated by blanks; without it, name0, name1 … or all children of the
  // node that is named like the field.
  template <class T>
  void Bind(const std::string& name, std::vector<Handle<T>>& field) {
    field.clear();
    for (const std::string& item : ListItems(name)) {
      field.emplace_back();
      if (!BindTo(name, item, field.back())) Missing(item, typeid(T).name());
    }
  }
  void Bind(const std::string& name, Operation& field);
  template <class T>
  void Bind(const std::string& name, std::vector<T>& field) {  // values separated by "|"
    const std::string* text = Attribute(name);
    if (!text) return;
    field.clear();
    for (size_t from = 0; from <= text->size();) {
      size_t to = std::min(text->find('|', from), text->size());
      field.emplace_back();
      if (!ParseField(text->substr(from, to - from), field.back())) Unreadable(name, *text);
      from = to + 1;
    }
  }
  template <class T>
  void Bind(const std::string& name, T& field) {
    if (const std::string* text = Attribute(name))
      if (!ParseField(*text, field)) Unreadable(name, *text);
  }

 private:
  friend class PrefabBuilder;
  static std::string NextName(const char*& names);
  const std::string* Attribute(const std::string& name);
  std::string AttributeOr(const std::string& name, const std::string& otherwise);
  std::vector<std::string> ListItems(const std::string& name);
  Node* Find(const std::string& path) const;
  void Missing(const std::string& name, const char* type);
  void Unreadable(const std::string& name, const std::string& text);

  template <class T>
  bool BindTo(const std::string& name, const std::string& path, Handle<T>& field) {
    Node* found = Find(path);
    if constexpr (std::is_same_v<T, Node>) {
      field = found;
    } else {
      field = found ? found->Get<T>() : nullptr;
      if (!field && path == name) field = Above<T>();
    }
    return bool(field);
  }

  // The owner of a part: the nearest component of the type in the nodes above.
  template <class T>
  T* Above() const {
    T* owner = node->Parent()->GetInParents<T>();
    return owner || !outer ? owner : outer->GetInParents<T>();
  }

  Node* node = nullptr;
  Node* root = nullptr;   // the top of the tree being made
  Node* outer = nullptr;  // where a copied template stands
  std::map<std::string, std::string>* attributes = nullptr;
  std::set<std::string>* used = nullptr;
  std::function<void(const std::string&)> report;
};

// In the class: the fields that a prefab sets or binds, and the operations that its buttons call.
#define FIELDS(...) \
 public:            \
  void BindFields(FieldBinder& bind) override { bind(#__VA_ARGS__, __VA_ARGS__); }
// The same in a class whose base has fields too.
#define MORE_FIELDS(Base, ...)                  \
 public:                                        \
  void BindFields(FieldBinder& bind) override { \
    Base::BindFields(bind);                     \
    bind(#__VA_ARGS__, __VA_ARGS__);            \
  }

#define OPERATION_1(name) \
  list.Add(#name, [this](auto... value) -> decltype(this->name(value...)) { return this->name(value...); });
#define OPERATION_EACH_AGAIN() OPERATION_EACH
#define OPERATION_EACH(first, ...) \
  OPERATION_1(first)               \
  __VA_OPT__(OPERATION_EACH_AGAIN PARENTHESES(__VA_ARGS__))
#define PARENTHESES ()
#define EXPAND1(...) __VA_ARGS__
#define EXPAND2(...) EXPAND1(EXPAND1(EXPAND1(EXPAND1(__VA_ARGS__))))
#define EXPAND3(...) EXPAND2(EXPAND2(EXPAND2(EXPAND2(__VA_ARGS__))))
#define OPERATIONS(...) \
 public:                \
  void ListOperations(OperationList& list) override { EXPAND3(OPERATION_EACH(__VA_ARGS__)) }
#define MORE_OPERATIONS(Base, ...)                    \
 public:                                              \
  void ListOperations(OperationList& list) override { \
    Base::ListOperations(list);                       \
    EXPAND3(OPERATION_EACH(__VA_ARGS__))              \
  }

// In a source file: lets prefabs name the class, and gives it a tag of its own: COMPONENT(Text, "text").
bool RegisterComponent(const std::string& name, const std::string& tag, Component* (*make)());
#define COMPONENT(Class, ...)                            \
  [[maybe_unused]] static const bool registered##Class = \
      RegisterComponent(#Class, std::string(__VA_ARGS__), []() -> Component* { return new Class; })
