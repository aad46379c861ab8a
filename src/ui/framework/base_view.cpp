#include "ui/framework/base_view.h"

#include "core/services/audio_manager.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "data/tables/home_tables.h"
#include "data/tables/language_manager.h"
#include "data/tables/sounds.h"
#include "engine/time.h"
#include "engine/ui/pointer.h"
#include "engine/ui/text.h"

namespace {
// A tap that made no sound of its own is heard all the same. The battle's controls are `isQuiet`: they sound once the
// hero has obeyed them.
void SoundTap(Node& widget) {
  AudioManager* audio = AudioManager::Instance();
  BaseView* window = widget.GetInParents<BaseView>();
  if (!audio || audio->lastSoundFrame == Time::frameCount || !window) return;
  audio->Play(AudioCFG::items[window->node->IsActive() ? Sounds::Press : Sounds::Leave].Value);
}
}  // namespace

void UIRoot::OnCreated() {
  BaseView::OnCreated();
  PointerHandler::afterTap = SoundTap;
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
