/*
 * Builds the visible side of actors and drops and hangs bars, marks and effects on it. For an
 * actor the figure comes first, because the marks are fastened to actor.view; without a figure
 * there are none. ChangeView later swaps the figure, makes the marks on the ground anew and hands
 * the bar and the skill display over to it. Drops get their view inside the loader's callback, and
 * only if the object hasn't been removed.
 */
#include "actors/body/view_factory.h"

#include "actors/body/actor_data.h"
#include "actors/body/battle_feedback.h"
#include "actors/body/heroes.h"
#include "actors/hero/actor_player.h"
#include "core/services/resource_manager.h"
#include "core/simulation/game_data.h"
#include "data/player/client_data.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/guard.h"
#include "map/level/map_manager.h"
#include "ui/battle/tips.h"
#include "ui/framework/base_view.h"
#include "ui/world/draw_order.h"
#include "ui/world/head_skill.h"
#include "ui/world/player_head_bar.h"
#include "ui/world/title_render.h"

namespace {

std::string FigureOf(const ActorData& record) {
  // A dress without a row in the table falls back on the figure of the body.
  const DressVo* dress = DressCFG::items.Find(record.dressId);
  return dress ? dress->ResName : record.cfgVo->ResName;
}

// Whatever points into a figure is looked up again here, so nothing goes on using nodes of the
// former one. The view must not be null.
void TakeView(ActorBase& actor, Node* view) {
  actor.view = view;
  view->SetActive(ViewFactory::IsSeen(actor));
  actor.dizzyPos = view->FindDeep("Dizzy");
  // Has to be cleared first: the loop keeps the first sprite it finds, and with the old one still
  // set it would never look into the new figure.
  actor.sprite = nullptr;
  for (Node* child : view->Children())
    if (!actor.sprite) actor.sprite = child->GetInChildren<SpriteRenderer>();
  actor.animationManager = view->GetOrAdd<AnimationManager>();
}

void AddFigure(ActorBase& actor, float x, float y) {
  std::string figure = FigureOf(*actor.actorData);
  Node* view = figure.empty() ? nullptr : Prefab::Instantiate("Prefabs/Avatar/" + figure, nullptr);
  // Leaves actor.view untouched, and CreateAcotr checks that before it adds marks.
  if (!view) return;
  view->position = {x, y, 0};
  view->euler = {};
  TakeView(actor, view);
}

void AddRoleTag(Node* view, const ActorData& player) {
  // The callback refers to this function's parameters, so it has to run before LoadIcon returns.
  ResourceManager::Instance()->LoadIcon("MainTexture2", ViewFactory::RoleTag(player), [&](const Sprite* sprite) {
    auto* tag = Node::Create("MultiTag", {0, -0.04f, 0}, view)->Add<SpriteRenderer>();
    tag->sprite = sprite;
    tag->layer = SortingLayer::TerrainSurfaceEffect;
  });
}

void AddHeadSkill(ActorBase& hero) {
  Node* made = Prefab::Instantiate("Prefabs/GUI/HeadSkill", hero.view);
  if (!made) return;
  hero.headSkill = made->Get<HeadSkill>();
  made->Get<HeadSkill>()->target = hero.view->FindDeep("SkillPos");
}

void FillPlayerBar(ActorBase& actor, PlayerHeadBar& bar) {
  // Every hero but the local player's counts as a friend here, and only friends show the shield
  // and this part of the health bar overhead.
  bool isFriend = !actor.IsLocalPlayer();
  bar.shieldBar->node->SetActive(isFriend);
  bar.hpBar->fhpBar->node->SetActive(isFriend);
  if (isFriend) bar.BecomeFriends();
  actor.UpdateHp();
  actor.UpdateMp();
  actor.UpdateLevel();
  if (GameData::isMultPlayer || MapManager::sceneType == SceneType::Home) bar.SetData(*actor.actorData);
}

// It is larger than those of the small fry.
void FillBossBar(const ActorData& boss, HeadBar& bar) {
  constexpr float wider = 72, taller = 5;
  bar.hpBar->node->SetSize(bar.hpBar->node->Size() + Vec2{wider, taller});
  bar.shieldBar->node->SetSize(bar.shieldBar->node->Size() + Vec2{wider, 0});
  // The shield bar only grows wider, and moves up by 2.5, half of what the health bar gains in
  // height.
  bar.shieldBar->node->position.y += taller / 2;
  bar.UpdateShield(boss.currShield, boss.maxShield);
}

void AddHeadBar(ActorBase& actor) {
  if (!UIRoot::Instance) return;
  const char* name = IsHero(actor) ? "Prefabs/GUI/PlayerHeadBar" : "Prefabs/GUI/ActorHeadBar";
  Node* made = Prefab::Instantiate(name, UIRoot::Instance->scene);
  if (!made) return;
  // Set before the bar is filled, because the first values are written through the actor's own
  // Update methods and not directly into the bar.
  actor.headBar = made->Get<HeadBar>();
  actor.headBar->SetTarget(actor.view);
  actor.headBar->SetBarVisible(ViewFactory::BearsHealthBar(actor));
  if (actor.actorData->HasBossBar()) FillBossBar(*actor.actorData, *made->Get<HeadBar>());
  if (auto* bar = made->Get<PlayerHeadBar>()) FillPlayerBar(actor, *bar);
  else actor.UpdateHp();
}

// Friends may stand in one place.
void PutInFront(Node* view) {
  if (auto* order = view->GetInChildren<UpdateOrderDynamic>()) order->offset = 1;
}

// They hang on the figure, so each new one needs them again.
void AddGroundMarks(ActorBase& actor) {
  if (actor.IsLocalPlayer()) PutInFront(actor.view);
  // At home only the drawing order is settled; the role tag and the light are for battles.
  if (MapManager::sceneType == SceneType::Home) return;
  if (GameData::isMultPlayer && IsHero(actor)) AddRoleTag(actor.view, *actor.actorData);
  if (actor.IsLocalPlayer()) BattleFeedback::HeldEffect(actor.view, "Hero_Light");
}

void AddMarks(ActorBase& actor) {
  // Kept apart from the other two because ChangeView repeats only this step. The skill display and
  // the head bar are made once and move to the new figure.
  AddGroundMarks(actor);
  if (actor.IsLocalPlayer()) AddHeadSkill(actor);
  AddHeadBar(actor);
}

void PlaceView(BaseObject& object, Node* view, LVector2 pos, const std::string& effect) {
  view->position = pos.ToVector3();
  view->euler = {};
  object.view = view;
  if (!effect.empty()) ResourceManager::Instance()->LoadEffectInstance(effect, view);
}
}  // namespace

void ViewFactory::CreateAcotr(Ptr<ActorBase> actorBase, float x, float y,
                              const std::function<void(Node*)>& actionCallback) {
  ActorBase& actor = *actorBase;
  Guard("figure", [&] { AddFigure(actor, x, y); });
  // This and the callback run even when no figure could be made, so an actionCallback must be
  // ready for a null view.
  actor.LoadAssetsComplete();
  if (actionCallback) actionCallback(actor.view);
  if (actor.view) Guard("marks", [&] { AddMarks(actor); });
}

// Neither hides nor destroys the figure that is replaced; that stays with the caller.
void ViewFactory::ChangeView(Ptr<ActorBase> actorBase, Node* view) {
  ActorBase& actor = *actorBase;
  TakeView(actor, view);
  AddGroundMarks(actor);
  // What the buffs display has to be shown again on the new figure.
  for (Ptr<BuffData> buff : actor.actorData->buffValues) buff->ShowDisplay();
  if (actor.headBar) actor.headBar->SetTarget(view);
  if (!actor.headSkill) return;
  actor.headSkill->node->Get<HeadSkill>()->target = view->FindDeep("SkillPos");
  actor.headSkill->node->SetParent(view, false);
  // Puts it at the origin of its new parent, wherever it was on the old one.
  actor.headSkill->node->position = {};
}

bool ViewFactory::IsSeen(const ActorBase& actor) {
  // isHidden hides him from everybody, isHiding only from the others: the local player goes on
  // seeing himself.
  return !actor.actorData->isHidden && (!actor.actorData->isHiding || actor.IsLocalPlayer());
}

bool ViewFactory::BearsHealthBar(const ActorBase& actor) {
  // Whoever has a boss bar gets one overhead only in a scene of type Level.
  return !actor.actorData->HasBossBar() || MapManager::sceneType == SceneType::Level;
}

std::string ViewFactory::RoleTag(const ActorData& player) {
  return "UI_MPRoleTag_" + std::to_string(player.multFlagIndex);
}

Node* ViewFactory::CreateTitle(Node* view, const std::string& languageId) {
  if (!view || !UIRoot::Instance) return nullptr;
  Node* label = Prefab::Instantiate("Prefabs/GUI/TitleRender", UIRoot::Instance->scene);
  Node* head = view->FindDeep("HeadPos");
  // Follows the figure itself if that has no HeadPos.
  if (label) label->Get<TitleRender>()->SetTarget(head ? head : view, languageId);
  return label;
}

void ViewFactory::CreateDoorTip(Node* door, int levelType, DoorType opensWhen) {
  if (!door || !UIRoot::Instance) return;
  if (Node* tip = Prefab::Instantiate("Prefabs/GUI/DoorTip", UIRoot::Instance->scene))
    tip->Get<DoorTip>()->SetTarget(door, levelType, opensWhen);
}

void ViewFactory::CreateDropItem(Ptr<BaseObject> object, const std::string& resName, LVector2 pos,
                                 const std::string& effect) {
  Guard("drop", [&] {
    ResourceManager::Instance()->LoadItem(resName, [&](const Prefab* prefab) {
      // A removed object must not get a view any more, and a missing prefab just leaves it without
      // one.
      if (prefab && !object->isRemove) PlaceView(*object, prefab->Instantiate(nullptr), pos, effect);
    });
  });
}

void ViewFactory::CreateDropItem2(Ptr<BaseObject> object, const std::string& resName, LVector2 pos) {
  Guard("drop", [&] {
    ResourceManager::Instance()->LoadEffect(resName, [&](const Prefab* prefab) {
      if (prefab && !object->isRemove) PlaceView(*object, prefab->Instantiate(nullptr), pos, "");
    });
  });
}

void ViewFactory::CreateDropIcon(Ptr<BaseObject> object, const std::string& iconName, LVector2 pos,
                                 const std::string& effect, bool isEmpty) {
  Guard("drop", [&] {
    ResourceManager::Instance()->LoadIcon("ItemIcon", iconName, [&](const Sprite* sprite) {
      if (object->isRemove) return;
      Node* view = Node::Create(iconName);
      auto* icon = view->Add<SpriteRenderer>();
      icon->sprite = sprite;
      // An empty one lies there grey and gets no glitter below.
      icon->grey = isEmpty;
      constexpr int aStepNearer = 300;  // thousandths of a world unit: who stands just before it doesn't hide it
      view->Add<UpdateOrderDynamic>()->offset = aStepNearer;
      PlaceView(*object, view, pos, effect);
      if (!isEmpty) BattleFeedback::HeldEffect(view, "Drop_Glitter");
    });
  });
}
