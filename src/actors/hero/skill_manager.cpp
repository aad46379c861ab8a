/*
 * Keeps the local player's pick of elements in ClientData and turns it into the skill he would
 * cast. Each change of the pick, whether an element comes, goes or all are cleared, ends in one
 * shared step that records the pick, looks up its skill and only then tells the listeners, so they
 * find both up to date. Apart from that it loads beforehand the effects and sounds of the
 * combinations a hero can make, and shows short-lived effects.
 */
#include "actors/hero/skill_manager.h"

#include "actors/body/actor_data.h"
#include "actors/body/battle_feedback.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "core/services/resource_manager.h"
#include "data/player/client_data.h"
#include "data/tables/cells.h"

namespace {
// No sound for None or a number outside the enum; AddElement tests for that. The keys don't follow
// the enum's order.
const char* SoundOf(ElementType element) {
  switch (element) {
    case ElementType::Fire:
      return "2122";
    case ElementType::Cold:
      return "2123";
    case ElementType::Water:
      return "2124";
    case ElementType::Lightning:
      return "2125";
    case ElementType::Earth:
      return "2126";
    case ElementType::Dark:
      return "2127";
    default:
      return nullptr;
  }
}

// A command "1,3" passes with the elements 1, 2 and 3 but not with 1 and 2. An element named twice
// needs to be there only once.
bool AreAllIn(const std::vector<std::string_view>& command, const List<uint32_t>& elements) {
  return std::all_of(command.begin(), command.end(), [&](auto part) { return elements.Contains(ToUInt(part)); });
}

void SelectionChanged() {
  ClientData::lastUseElement = ClientData::elements;
  ClientData::actorData->currSkillData = SkillManager::GetElementSkill(ClientData::elements);
  EventSystem::DispatchEvent(EventType::SelectElement);
}
}  // namespace

void SkillManager::AddElement(uint32_t element) {
  if (const char* sound = SoundOf(ElementType(element))) BattleFeedback::SoundOfKey(sound);
  ClientData::elements.Add(element);
  SelectionChanged();
}

void SkillManager::RemoveElement(uint32_t element) {
  ClientData::elements.Remove(element);
  SelectionChanged();
}

void SkillManager::ClearElement() {
  const List<uint32_t>& used = ClientData::lastUseElement;
  bool isShorter = used.Count() < ClientData::elements.Count();
  // Sent before the list is emptied, so listeners still get the elements that are being dropped.
  // The longer of the two lists goes out, the last used one if they are equally long.
  EventSystem::DispatchEvent(EventType::CancelSelectElement, isShorter ? ClientData::elements : used);
  ClientData::elements.Clear();
  SelectionChanged();
}

Ptr<SkillData> SkillManager::GetElementSkill(const List<uint32_t>& elements) {
  uint32_t skillId = ClientData::actorData->SkillOfElements(elements);
  // Id 0 means that no skill fits; the table isn't asked for it.
  return skillId ? Make<SkillData>(SkillCFG::items[skillId]) : nullptr;
}

void SkillManager::LoadAllSkill(uint32_t actorId, const List<uint32_t>& elements) {
  ResourceManager* resources = ResourceManager::Instance();
  if (!resources) return;
  for (const SkillComboVo& row : SkillComboCFG::items) {
    if (!row.Switch || !row.ComboType || row.Career != actorId || !AreAllIn(Split(row.Command, ','), elements))
      continue;
    const SkillVo& skill = SkillCFG::items[row.SkillId];
    for (const std::string* effect : {&skill.AimEffect, &skill.PreEffect, &skill.CastEffect, &skill.HitEffect,
                                      &skill.MissEffect, &skill.MainEffect, &skill.SubEffect, &skill.BombEffect})
      resources->LoadEffect(*effect);
    for (const std::string* sound : {&skill.MusicStart, &skill.MusicLoop, &skill.MusicOver})
      if (!sound->empty()) resources->LoadSound(*sound, [](auto) {});
  }
  resources->LoadEffect("HeroCharge");
  resources->LoadEffect("HeroFullCHarge");
}

namespace {
template <class Place>
void ShowFor(const std::string& resName, float destroyTime, Node* parent, Place place) {
  ResourceManager* resources = ResourceManager::Instance();
  if (!resources) return;
  resources->LoadEffect(resName, [&](const Prefab* prefab) {
    if (!prefab) return;
    Node* effect = prefab->Instantiate(parent);
    place(effect);
    effect->DestroyAfter(destroyTime);
  });
}
}  // namespace

void SkillManager::ShowEffect(float x, float y, const std::string& resName, float destroyTime) {
  ShowFor(resName, destroyTime, nullptr, [=](Node* effect) { effect->position = {x, y, 0}, effect->euler = {}; });
}

void SkillManager::ShowEffect(Node* transform, const std::string& resName, float destroyTime) {
  // Without a node nothing is shown, since ShowFor takes a null parent for an effect that stands
  // on its own.
  if (transform) ShowFor(resName, destroyTime, transform, [](Node*) {});
}
