// The tree that everything visible hangs in. A node has a place, an own active flag, children in order, and components
// that draw it or give it life.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/geometry.h"
#include "engine/object.h"

class Node;
class FieldBinder;
class OperationList;

class Component : public Object {
 public:
  Node* node = nullptr;

  // OnCreated runs once, inside the call that makes the node, when the whole tree stands and its fields are bound, also
  // on hidden nodes. OnShown and OnHidden run on each real change of "active, and so are all parents"; OnShown for the
  // first time right after OnCreated. OnFirstFrame runs once, before the first picture in which the node is shown.
  virtual void OnCreated() {}
  virtual void OnFirstFrame() {}
  virtual void OnShown() {}
  virtual void OnHidden() {}
  virtual void OnDestroyed() {}
  virtual void Update() {}                           // once a picture while shown
  virtual void LateUpdate() {}                       // after all Updates, tweens and routines
  virtual void OnBackground(bool isInBackground) {}  // the device puts the game away, or brings it back; while shown

  virtual void BindFields(FieldBinder&) {}        // written by FIELDS, see prefab.h
  virtual void ListOperations(OperationList&) {}  // written by OPERATIONS

  bool IsShown() const { return isShown; }

 private:
  friend class Node;
  friend class SceneTree;
  bool isCreated = false, isShown = false, hadFirstFrame = false;
};

// World nodes are placed in world units (a map cell is 0.2), interface nodes in units of the virtual screen.
enum class Space : uint8_t { World, Interface };

class Node final : public Object {
 public:
  std::string name;
  Vec3 position, euler, scale{1, 1, 1};  // relative to the parent; angles in degrees
  Space space = Space::World;
  float alpha = 1;         // of the node and all below it
  bool clips = false;      // children are drawn only inside this node's rectangle
  bool takesHits = false;  // its rectangle stops touches

  // The rectangle of interface nodes: size, the point of it that stands at `position`, and where it holds on to the
  // parent's rectangle when that changes its size (equal: a point; different: it stretches).
  Vec2 pivot{0.5f, 0.5f}, anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f};
  Vec2 Size() const { return size; }
  void SetSize(Vec2 newSize);
  Rect LocalRect() const { return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y}; }

  // Without a parent it stands in the current scene and goes with it. Components added to it are created at once.
  static Node* Create(const std::string& name, Node* parent = nullptr);
  static Node* Create(const std::string& name, Vec3 position, Node* parent = nullptr);

  Node* Parent() const { return parent; }
  const std::vector<Node*>& Children() const { return children; }
  int ChildCount() const { return int(children.size()); }
  Node* Child(int index) const { return index >= 0 && index < ChildCount() ? children[size_t(index)] : nullptr; }
  Node* Child(const std::string& path) const;     // by exact name, "a/b" for deeper ones; none when missing
  Node* FindDeep(const std::string& name) const;  // the first of that name below, parents before children
  int Index() const;                              // place among its siblings
  void SetIndex(int index);                       // from 0; beyond the end: last
  void MoveToFront() { SetIndex(1 << 30); }       // last child: drawn above its siblings
  void SetParent(Node* newParent, bool keepWorldPlace = true);

  bool IsActiveSelf() const { return isActive; }
  bool IsActive() const;  // it and all its parents
  void SetActive(bool active);

  void Destroy();                    // absent at once for every handle, search and child list
  void DestroyAfter(float seconds);  // of engine time
  void DestroyChildren();

  Affine Place() const { return Placement(position, euler, scale); }
  Affine WorldPlace() const;
  Vec3 WorldPosition() const;
  void SetWorldPosition(Vec3 world);

  template <class T>
  T* Add() {
    auto* component = new T;
    Attach(component);
    return component;
  }
  void Attach(Component* component);  // takes ownership
  void Remove(Component* component);
  const std::vector<Component*>& Components() const { return components; }

  template <class T>
  T* Get() const {
    for (Component* component : components)
      if (auto* found = dynamic_cast<T*>(component)) return found;
    return nullptr;
  }
  template <class T>
  T* GetOrAdd() {
    T* found = Get<T>();
    return found ? found : Add<T>();
  }
  template <class T>
  T* GetInChildren() const {  // this node first, then below, hidden ones too
    if (T* found = Get<T>()) return found;
    for (Node* child : children)
      if (T* found = child->GetInChildren<T>()) return found;
    return nullptr;
  }
  template <class T>
  T* GetInParents() const {
    for (const Node* at = this; at; at = at->parent)
      if (T* found = at->Get<T>()) return found;
    return nullptr;
  }
  template <class T>
  std::vector<T*> GetAll() const {  // in layout order
    std::vector<T*> all;
    Visit([&](Node* at) {
      for (Component* component : at->components)
        if (auto* found = dynamic_cast<T*>(component)) all.push_back(found);
    });
    return all;
  }
  template <class F>
  void Visit(F&& visit) const {  // this node and all below, parents first
    visit(const_cast<Node*>(this));
    for (size_t i = 0; i < children.size(); ++i) children[i]->Visit(visit);
  }

 private:
  friend class SceneTree;
  friend class PrefabBuilder;
  friend class Prefab;
  friend class FieldBinder;
  Node() = default;
  ~Node() override = default;
  void Link(Node* newParent, int index);
  void Unlink();
  void CreateComponents();         // OnCreated for what has not had it
  void Refresh(bool parentShown);  // OnShown or OnHidden where the state really changed

  Node* parent = nullptr;
  std::vector<Node*> children;
  std::vector<Component*> components;
  Vec2 size;
  bool isActive = true, isShown = false, isUnderConstruction = false;
  const void* source = nullptr;  // the prefab element it was made from, see Prefab
};

// The whole tree: one root that stays, and one that is exchanged with every scene.
class SceneTree {
 public:
  static Node* Permanent();
  static Node* Current();
  static void KeepAcrossScenes(Node* node) { node->SetParent(Permanent()); }

  // Destroys everything in the exchangeable root and builds "Scenes/" + name in its place; the callback runs in a later
  // frame, when the scene's components have been created.
  static void Load(const std::string& name, std::function<void()> loaded);

  template <class T>
  static T* Find() {  // the first active component of this type, in tree order
    for (Node* root : {Permanent(), Current()})
      for (T* component : root->GetAll<T>())
        if (component->node->IsActive()) return component;
    return nullptr;
  }
  static Node* FindNode(const std::string& name);  // active ones only, in the whole tree

  static void Update();  // first frames and Updates
  static void LateUpdate();
  static void TellBackground(bool isInBackground);
  static void FreeDestroyed();  // between two pictures
  static void Clear();          // at the end of the program and of tests
};
