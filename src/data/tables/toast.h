// A short text that the player sees for a moment.
#pragma once
#include "core/services/event_contents.h"
#include "core/services/event_system.h"
#include "core/simulation/constants.h"
#include "data/tables/language_manager.h"

inline void ShowToast(const std::string& text) {
  EventSystem::DispatchEvent(EventType::ShowMsg, Notice{text, ShowMsgColorType::Normal});
}
inline void ShowToastOfKey(const char* textKey) { ShowToast(LanguageManager::GetText(textKey)); }
