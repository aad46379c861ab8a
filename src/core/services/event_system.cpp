/*
 * Keeps a list of handlers for each event type and calls them when the event is dispatched.
 * EventSystem finds the DelegateEvent by type; adding and removing there build a new list and swap
 * it in. Handle walks the list it started with, so a handler removed during a dispatch still gets
 * that event, and one added waits for the next.
 */
#include "core/services/event_system.h"

#include "core/services/handlers_may_fail.h"

void DelegateEvent::AddListener(const EventHandler& handler) {
  auto handlers = eventHandle ? std::make_shared<Handlers>(*eventHandle) : std::make_shared<Handlers>();
  handlers->push_back(handler);
  eventHandle = std::move(handlers);
}

void DelegateEvent::RemoveListener(const EventHandler& handler) {
  if (!eventHandle) return;
  auto last = std::find(eventHandle->rbegin(), eventHandle->rend(), handler);
  if (last == eventHandle->rend()) return;
  auto handlers = std::make_shared<Handlers>(*eventHandle);
  // Turns the reverse position into an index: in a list of three, a match at the very end gives 3
  // - 1 = 2.
  handlers->erase(handlers->begin() + (eventHandle->rend() - last - 1));
  eventHandle = std::move(handlers);
}

void DelegateEvent::Handle(const EventData& event) const {
  auto handlers = eventHandle;
  if (!handlers) return;
  for (const EventHandler& handler : *handlers)
    if (HandlersMayFail::Now()) GuardRule(event.type.c_str(), [&] { handler(event); });
    else handler(event);
}

void EventSystem::AddEvent(const std::string& type, const EventHandler& listenerFunc, Listeners& listeners) {
  listeners[type].AddListener(listenerFunc);
}

void EventSystem::RemoveEvent(const std::string& type, const EventHandler& listenerFunc, Listeners& listeners) {
  auto event = listeners.find(type);
  if (event != listeners.end()) event->second.RemoveListener(listenerFunc);
}

void EventSystem::DispatchEvent(const std::string& type, const Value& data, Listeners& listeners) {
  auto event = listeners.find(type);
  if (event != listeners.end()) event->second.Handle({type, data});
}
