// A name that floats over something in the world.
#pragma once
#include "core/services/event_system.h"
#include "engine/ui/text.h"

class TitleRender : public Component {
 public:
  Handle<Text> desc;
  Handle<Node> target;
  std::string languageId;

  void SetTarget(Node* target, const std::string& languageId);
  void UpdateLanguage(const EventData& data);

  void OnShown() override;
  void OnHidden() override;
  void LateUpdate() override;

  FIELDS(desc)
};

// On a thing of the world that carries its name.
class Title : public Component {
 public:
  Handle<Node> titlePos;
  std::string titleLanguageId;
  Handle<TitleRender> titleRender;

  void OnFirstFrame() override;
  void OnDestroyed() override;

  FIELDS(titlePos, titleLanguageId)
};
