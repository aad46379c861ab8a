// Managers that are components and exist once: found in the tree, or made on first use and kept across scenes.
#pragma once
#include <mutex>

#include "engine/log.h"
#include "engine/node.h"

// Set when the program begins to quit: from then on every Singleton answers none.
bool IsQuitting();
void BeginQuitting();
void EndQuitting();  // tests start anew in the same process

template <class T>
class Singleton : public Component {
 public:
  static T* Instance() {
    if (IsQuitting()) return nullptr;
    std::lock_guard guard(lock);
    if (instance) return instance;
    std::vector<T*> active = Active();
    if (!active.empty()) instance = active.front();
    if (active.size() > 1) return instance;
    if (!instance) {
      Node* home = Node::Create("(singleton) " + TypeName(typeid(T).name()), SceneTree::Permanent());
      instance = home->Add<T>();
    }
    instance->OnInit();
    return instance;
  }

  virtual void OnInit() {}

 private:
  static std::vector<T*> Active() {
    std::vector<T*> active;
    for (Node* root : {SceneTree::Permanent(), SceneTree::Current()})
      for (T* component : root->GetAll<T>())
        if (component->node->IsActive()) active.push_back(component);
    return active;
  }
  static inline Handle<T> instance;
  static inline std::recursive_mutex lock;  // an OnCreated may ask for its own Instance
};
