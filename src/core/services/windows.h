// How rules and profile commands reach the interface: by the keys of its windows. Without an interface nothing
// happens, and no error of a window ever comes back.
#pragma once
#include <any>
#include <functional>

#include "core/services/window_key.h"
#include "engine/log.h"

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

// As WindowManager does it.
struct Windows {
  static void Open(const std::string& key, const Parameters& parameters = {});
  static void Push(const std::string& key, const Parameters& parameters = {});
  static void Close(const std::string& key);
  static void OpenView(const std::string& key, const Parameters& parameters);  // over all windows; holds nobody up
  static void CloseAll();
  static bool IsAnyOpen();
  // The game's one question; `sure` runs when he agrees.
  static void Ask(const std::string& title, const std::string& content, const std::string& okText,
                  const std::string& cancelText, bool showCancel, std::function<void()> sure);

  // The cover while a map is built. `then` runs when it has faded, and at once where there is none.
  static void ShowLoading();
  static void FadeLoading(std::function<void()> then);
};
