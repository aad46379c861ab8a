// The event bus: rules and profile commands say what happened, windows and scene objects that subscribed react at once.
//   EventSystem::AddEvent(EventType::UpdateMoney, {this, &MainUI::ShowMoney});
// Every subscriber removes its handlers before it goes away.
#pragma once
#include <array>
#include <cstring>
#include <functional>
#include <memory>
#include <string>
#include <unordered_map>
#include "core/services/value.h"

struct EventData {
  std::string type;
  Value data;
};

// A method of a subscriber. Two handlers are equal when both are the same.
class EventHandler {
 public:
  template <class T, class Class>
  EventHandler(T* subscriber, void (Class::*method)(const EventData&)) : subscriber(subscriber) {
    Identify(method);
    call = [subscriber, method](const EventData& event) { (subscriber->*method)(event); };
  }
  template <class T, class Class>
  EventHandler(T* subscriber, void (Class::*method)()) : subscriber(subscriber) {
    Identify(method);
    call = [subscriber, method](const EventData&) { (subscriber->*method)(); };
  }
  // A plain function.
  EventHandler(void (*function)(const EventData&))
      : subscriber(reinterpret_cast<const void*>(function)), call(function) {}

  void operator()(const EventData& event) const { call(event); }
  bool operator==(const EventHandler& other) const { return subscriber == other.subscriber && method == other.method; }

 private:
  template <class Method>
  void Identify(Method target) {
    static_assert(sizeof target <= sizeof method);
    std::memcpy(method.data(), &target, sizeof target);
  }

  const void* subscriber;
  std::array<char, 16> method{};
  std::function<void(const EventData&)> call;
};

// The handlers of one event id.
struct DelegateEvent {
  using EventHandler = ::EventHandler;
  using Handlers = std::vector<EventHandler>;

  void AddListener(const EventHandler& handler);
  // Takes out the last equal one.
  void RemoveListener(const EventHandler& handler);
  void Handle(const EventData& event) const;

  // Replaced as a whole, so that a dispatch under way keeps the handlers it began with.
  std::shared_ptr<const Handlers> eventHandle;
};

class EventSystem {
 public:
  using Listeners = std::unordered_map<std::string, DelegateEvent>;
  static inline Listeners listeners;

  static void AddEvent(const std::string& type, const EventHandler& listenerFunc,
                       Listeners& listeners = EventSystem::listeners);
  static void RemoveEvent(const std::string& type, const EventHandler& listenerFunc,
                          Listeners& listeners = EventSystem::listeners);
  // Calls the handlers in the order of their subscription. An error of a handler ends the dispatch and goes to the
  // caller; while HandlersMayFail stands it ends only that handler.
  static void DispatchEvent(const std::string& type, const Value& data = {},
                            Listeners& listeners = EventSystem::listeners);
};

// What one subscriber hears, taken back in one go.
class EventSubscriptions {
 public:
  void Add(const std::string& type, const EventHandler& handler) {
    EventSystem::AddEvent(type, handler);
    heard.emplace_back(type, handler);
  }
  void Clear() {
    for (auto& [type, handler] : std::exchange(heard, {})) EventSystem::RemoveEvent(type, handler);
  }

 private:
  std::vector<std::pair<std::string, EventHandler>> heard;
};
