// Follows the elements that the player picks, and lists the combinations to which they can still lead.
#pragma once
#include "ui/menus/menu.h"

class SkillElementItem : public Component {
 public:
  enum Status { wrong, picked, toPick };
  void SetData(uint32_t element, Status status);
  FIELDS(elementIcon, wrongObj)

 private:
  Handle<Image> elementIcon;
  Handle<Node> wrongObj;
};

// One combination: what is picked, then what is left to pick.
class SkillCommandItem : public Component {
 public:
  void SetData(const std::vector<uint32_t>& elements, bool match, size_t maxMatchCount);
  void ShowResult(bool success);
  FIELDS(failEffect, successEffect, elementEffect, skillOk, skillElementGrid, skillElementItems)

 private:
  Handle<Node> failEffect, successEffect, elementEffect, skillOk;
  Handle<Grid> skillElementGrid;
  std::vector<Handle<SkillElementItem>> skillElementItems;
};

class SkillCommandView : public Hearing<> {
 public:
  void OnShown() override;
  void Update() override;
  FIELDS(bgRect, skillCommandGrid, skillCommandItems)

 private:
  void OnSelectElement();

  Handle<Node> bgRect;
  Handle<Grid> skillCommandGrid;
  std::vector<Handle<SkillCommandItem>> skillCommandItems;
  double readUntil = 0;  // engine time
};

// The essence that is still missing for a recipe; hidden when none is.
class SkillElementBalls : public Component {
 public:
  void SetData(const GameOldProto::SkillRecipe& skillRecipe);
  FIELDS(element, costCount)

 private:
  Handle<Image> element;
  Handle<Text> costCount;
};
