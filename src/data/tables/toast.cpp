/*
 * Wraps a text in a Notice of normal colour and sends it as a ShowMsg event; showing it is up to
 * whoever handles that event.
 */
#include "data/tables/toast.h"

#include "core/services/event_contents.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "core/simulation/constants.h"
#include "data/tables/language_manager.h"

void ShowToast(const std::string& text) {
  EventSystem::DispatchEvent(EventType::ShowMsg, Notice{text, ShowMsgColorType::Normal});
}

// The seconds are passed on in the Notice; ShowToast leaves them out and so gets what Notice
// itself provides.
void ShowToastFor(float seconds, const std::string& text) {
  EventSystem::DispatchEvent(EventType::ShowMsg, Notice{text, ShowMsgColorType::Normal, seconds});
}

// The key is looked up before the event is sent, so the Notice carries the text and not the key.
void ShowToastOfKey(const char* textKey) { ShowToast(LanguageManager::GetText(textKey)); }
