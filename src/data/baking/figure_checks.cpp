/*
 * Builds the prefabs of avatars, avatar images, maps and items one at a time and reports what the
 * animations, drawings and rules would look for in them in vain. Each prefab becomes a tree of
 * nodes that a FigureCheck searches, and it is destroyed before the next is built. Every figure
 * has its drawing compared with its rig, while heroes, monsters and NPCs from the avatar folder
 * must also have certain children, a picture and all animation states. Nothing is built if the
 * baker already holds problems.
 */
#include "data/baking/figure_checks.h"

#include "core/services/animation_name.h"
#include "engine/animation/animator.h"

namespace {
// Children that the rules look for in all figures, and in those of single actors.
const std::vector<std::string> marks = {"HeadPos", "SkillPos", "Dizzy"};
// Keys are prefab file names without folder and extension; these children are required on top of
// marks.
const std::map<std::string, std::vector<std::string>> ownParts = {
    {"Mon2900", {"BossStone", "BossKernel", "BossDropEffect", "BossState1", "BossState2", "BossState3", "BossState4"}},
    {"Mon2910", {"BossStone", "BossKernel", "BossDropEffect", "BossState1", "BossState2"}},
    {"Mon3900", {"Kernel"}},
    {"Mon3910", {"Kernel"}},
    {"Mon3901", {"Element1", "Element2", "Element3", "Element4", "Element5", "Element6"}},
    {"Mon3911", {"Element1", "Element2", "Element3", "Element4", "Element5", "Element6"}},
    {"Hero7001", {"Sprite", "Cat_Sprite"}},
    {"Hero7002", {"Sprite", "Cat_Sprite"}},
    {"Hero7003", {"Sprite", "Cat_Sprite"}},
};

// Borrows all it holds: file and view must outlive it, and the caller destroys the view.
class FigureCheck {
 public:
  FigureCheck(Baker& baker, const std::string& file, Node* view) : baker(baker), file(file), view(view) {}

  // What actors have in common, and what single ones have besides.
  void Actor(const std::string& name) {
    Children(marks);
    if (auto found = ownParts.find(name); found != ownParts.end()) Children(found->second);
    if (!view->GetInChildren<SpriteRenderer>()) Report("it has no picture");
    std::vector<Animator*> animators = view->GetAll<Animator>();
    if (animators.empty()) Report("nothing in it is animated");
    for (Animator* animator : animators) States(*animator);
  }
  void Parts() {
    for (Figure* figure : view->GetAll<Figure>()) Parts(*figure);
  }

 private:
  // What is reported is mostly something absent, which has no line of its own, so the position is
  // the file's start.
  void Report(const std::string& text) { baker.Report(file, 1, 1, text); }
  void Children(const std::vector<std::string>& names) {
    for (const std::string& name : names)
      if (!view->FindDeep(name)) Report("the rules look for a child " + name);
  }
  void States(const Animator& animator) {
    auto* figure = animator.node->Get<Figure>();
    // An animator whose node has no Figure is passed over, as there is no rig to ask.
    for (const char* state : AnimationName::all)
      if (figure && !figure->Moves()->Find(state)) Report("the rig " + figure->rig + " has no state " + state);
  }
  void Parts(const Figure& figure) {
    const PartedDrawing* drawing = FindDrawing(figure.drawing);
    // Without a drawing there are no parts to walk, so the check of this figure ends here.
    if (!drawing) return Report("there is no drawing " + figure.drawing + " with parts");
    for (const Sprite* part : drawing->parts)
      if (figure.Moves()->PartIndex(part->name) < 0)
        Report("the part " + part->name + " of " + figure.drawing + " is none of the rig " + figure.rig);
  }

  Baker& baker;
  const std::string& file;
  Node* view;
};
}  // namespace

void CheckFigures(Baker& baker) {
  if (!baker.Problems().empty()) return;
  for (const char* folder : {"Prefabs/Avatar", "Prefabs/AvatarImage", "Prefabs/Map", "Prefabs/Item"})
    for (const std::string& file : baker.Files(folder, ".xml")) {
      if (file.find("/Parts/") != file.npos) continue;
      // "Prefabs/Avatar/Mon2900.xml" gives the path "Prefabs/Avatar/Mon2900" for Instantiate and
      // the name "Mon2900" for ownParts.
      std::string path = file.substr(0, file.rfind('.')), name = path.substr(path.rfind('/') + 1);
      Node* view = Prefab::Instantiate(path, nullptr);
      if (!view) continue;
      FigureCheck check(baker, file, view);
      bool isActor = name.starts_with("Hero") || name.starts_with("Mon") || name.starts_with("Npc");
      // The closing slash matters: without it files in Prefabs/AvatarImage would match as well and
      // be held to the rules for actors.
      if (isActor && file.starts_with("Prefabs/Avatar/")) check.Actor(name);
      check.Parts();
      // Both checks read through view, so it can go only after them.
      view->Destroy();
    }
  // One call after the loop serves all the views destroyed in it.
  SceneTree::FreeDestroyed();
}
