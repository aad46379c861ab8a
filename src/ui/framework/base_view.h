// The base of every window. Windows are made once and then only shown and hidden, so each keeps its state between two
// openings. On every opening OnShown runs first, then SetParameters.
#pragma once
#include <any>
#include <string>
#include <vector>

#include "engine/log.h"
#include "engine/prefab.h"

// What an opener hands to a window: an ordered list of loosely typed values, as the window expects them.
class Parameters {
 public:
  Parameters() = default;  // none
  Parameters(std::initializer_list<std::any> list) {
    for (const std::any& value : list) values.push_back(Plain(value));
  }

  size_t Size() const { return values.size(); }
  bool Empty() const { return values.empty(); }
  template <class T>
  T Get(size_t index) const {
    const T* value = index < values.size() ? std::any_cast<T>(&values[index]) : nullptr;
    if (value) return *value;
    throw std::runtime_error("parameter " + std::to_string(index) + " is missing or no " + TypeName(typeid(T).name()));
  }
  template <class T>
  T Get(size_t index, T otherwise) const {
    return index < values.size() && std::any_cast<T>(&values[index]) ? Get<T>(index) : otherwise;
  }

 private:
  static std::any Plain(const std::any& value) {  // texts always as std::string
    const char* const* text = std::any_cast<const char*>(&value);
    return text ? std::any(std::string(*text)) : value;
  }
  std::vector<std::any> values;
};

class BaseView : public Component {
 public:
  Maybe<Node> blackBg;
  std::string uiKey;
  bool escapeClose = true;

  virtual void SetParameters(const Parameters&) {}
  virtual void Escape() { Close(); }
  virtual void Close() {}
  void CloseObject() {
    if (blackBg) blackBg->Destroy();
  }
  FIELDS(blackBg, uiKey, escapeClose)
  OPERATIONS(Escape, Close)
};

// The interface's root: everything else hangs in its layers.
class UIRoot : public BaseView {
 public:
  static inline Handle<UIRoot> Instance;

  Handle<Node> scene;   // over things of the world: head bars, titles
  Handle<Node> window;  // windows
  Handle<Node> msg, top;

  void OnCreated() override;
  void OnDestroyed() override;
  MORE_FIELDS(BaseView, scene, window, msg, top)

 private:
  void UpdateLanguage();
};
