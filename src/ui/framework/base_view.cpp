#include "ui/framework/base_view.h"

#include "core/services/event_system.h"
#include "data/tables/language_manager.h"
#include "engine/ui/text.h"

void UIRoot::OnCreated() {
  BaseView::OnCreated();
  Instance = this;
  Text::SetTranslator([](const std::string& key) { return LanguageManager::GetText(key); });
  UpdateLanguage();
  EventSystem::AddEvent(EventType::UpdateLanguage, {this, &UIRoot::UpdateLanguage});
}

void UIRoot::OnDestroyed() { EventSystem::RemoveEvent(EventType::UpdateLanguage, {this, &UIRoot::UpdateLanguage}); }

// Every label with a text key shows it anew, in the letters of the language.
void UIRoot::UpdateLanguage() {
  Language language = LanguageManager::language();
  SetTextRegion(language == Language::Japan                ? "ja"
                : language == Language::KO                 ? "ko"
                : language == Language::ChineseTraditional ? "zh-Hant"
                                                           : "zh-Hans");
  Text::TranslationsChanged();
}

COMPONENT(BaseView);
COMPONENT(UIRoot);
