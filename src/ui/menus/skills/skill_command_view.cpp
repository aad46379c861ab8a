/*
 * Lists, while the player picks elements, the combinations that his picks can still lead to. A
 * pick event makes the view gather the rows that his hero's elements allow, and each row then
 * draws its elements as picked, wrong or still to pick. The update in each frame just fades the
 * panel, steered by the time that the last pick left behind. At the end a separate counter shows
 * the essence that a recipe lacks.
 */
#include "ui/menus/skills/skill_command_view.h"

#include "core/services/event_type.h"
#include "data/player/client_data.h"
#include "engine/time.h"
#include "ui/menus/skills/skill_equip_view.h"
#include "ui/menus/skills/skill_view.h"

using namespace Menu;

COMPONENT(SkillElementItem);
COMPONENT(SkillCommandItem);
COMPONENT(SkillCommandView);
COMPONENT(SkillElementBalls);

namespace {
constexpr float readSeconds = 3;

std::vector<uint32_t> PickedElements() {
  std::vector<uint32_t> picked;
  for (uint32_t element : ClientData::elements) picked.push_back(element);
  return picked;
}

bool IsAmong(const std::vector<uint32_t>& elements, uint32_t element) {
  return std::find(elements.begin(), elements.end(), element) != elements.end();
}

void Flash(Node* pattern, Node* parent) { Prefab::Copy(pattern, parent)->DestroyAfter(1); }
}  // namespace

void SkillElementItem::SetData(uint32_t element, Status status) {
  ShowIcon(elementIcon, "Icon_Element_" + std::to_string(element));
  elementIcon->color.a = status == picked ? 1 : 0.5f;
  wrongObj->SetActive(status == wrong);
}

void SkillCommandItem::SetData(const std::vector<uint32_t>& elements, bool match, size_t maxMatchCount) {
  std::vector<uint32_t> skillElements = PickedElements();
  // With no picks this wraps to the largest size_t, which no cell index reaches.
  size_t lastPicked = skillElements.size() - 1, index = 0;
  for (uint32_t element : elements)
    if (!IsAmong(skillElements, element)) skillElements.push_back(element);
  skillOk->SetActive(match && maxMatchCount == elements.size());
  // The index advances with the cells. Picks 1 and 2 in the combination 1, 2, 3 give a match with
  // a count of 2: two picked cells, the second flashing, then one to pick. Picks 1 and 5 that fit
  // nothing, with a count of 1, give one picked cell and one wrong.
  FillFixed(skillElementItems, skillElements, [&](SkillElementItem& cell, uint32_t element) {
    if (match && index == lastPicked) Flash(elementEffect, cell.node);
    cell.SetData(element, index++ < maxMatchCount ? cell.picked : match ? cell.toPick : cell.wrong);
  });
  skillElementGrid->ResetPosition();
}

void SkillCommandItem::ShowResult(bool success) { Flash(success ? successEffect : failEffect, node); }

void SkillCommandView::OnShown() {
  // Runs first, because it starts the reading time that the next line takes back.
  OnSelectElement();
  readUntil = 0;  // he knows what he chose a level ago
  heard.Add(EventType::SelectElement, {this, &SkillCommandView::OnSelectElement});
}

// The table repeats a combination for every hero; it is listed once. When none fits, the picks stand alone.
void SkillCommandView::OnSelectElement() {
  std::vector<uint32_t> picked = PickedElements(), carried = HeroElements();
  std::vector<std::vector<uint32_t>> rows;
  size_t best = 0;  // the most picks, from the first on, that any combination holds
  for (const SkillComboVo& combo : SkillComboCFG::items) {
    if (picked.empty() || !combo.Switch || !IsMadeOf(combo.Command, carried)) continue;
    std::vector<uint32_t> ids = NumbersOf(combo.Command);
    // Counts from the first pick and stops at the first miss: picks 1, 4, 2 against 1, 2, 3 count
    // 1.
    size_t fitting = 0;
    while (fitting < picked.size() && IsAmong(ids, picked[fitting])) fitting++;
    best = std::max(best, fitting);
    if (fitting == picked.size() && std::find(rows.begin(), rows.end(), ids) == rows.end()) rows.push_back(ids);
  }
  bool match = !rows.empty();
  if (!match && !picked.empty()) rows = {picked};
  // Shortest first; the stable sort leaves equal lengths in the order of the table.
  std::stable_sort(rows.begin(), rows.end(), [](auto& a, auto& b) { return a.size() < b.size(); });
  FillFixed(skillCommandItems, rows, [&](SkillCommandItem& row, auto& ids) { row.SetData(ids, match, best); });
  skillCommandGrid->ResetPosition();
  bgRect->SetSize(rows.empty() ? Vec2{} : Vec2{156, skillCommandGrid->width * float(rows.size()) + 20});
  readUntil = Time::now + readSeconds;
}

// It goes when he casts, and when he has kept his choice for a while.
void SkillCommandView::Update() {
  constexpr float fadeSeconds = 0.2f;
  bool isRead = ClientData::elements.IsEmpty() || Time::now > readUntil;
  // A full fade takes 0.2 seconds, so a frame of 0.05 seconds moves the alpha by a quarter; the
  // clamp stops it at both ends.
  node->alpha = std::clamp(node->alpha + (isRead ? -1 : 1) * Time::delta / fadeSeconds, 0.f, 1.f);
}

void SkillElementBalls::SetData(const GameOldProto::SkillRecipe& skillRecipe) {
  const SkillRecipeVo& recipe = SkillRecipeCFG::items[skillRecipe.id()];
  ShowItemIcon(element, AmountOf(recipe.Cost).itemId);
  costCount->text = std::to_string(Recipes::MissingEnergy(recipe));
  node->SetActive(Recipes::MissingEnergy(recipe) != 0);
}
