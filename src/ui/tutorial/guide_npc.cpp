// The old wick who leads a new player through the tutorial. The places named here are one contract with
// Scenes/GuideScene.xml and MapConfig/GuideScene.room.
#include "actors/body/actor_data.h"
#include "actors/body/actor_factory.h"
#include "actors/body/battle_codes.h"
#include "actors/body/battle_feedback.h"
#include "actors/hero/actor_player.h"
#include "core/services/animation_name.h"
#include "core/services/camera_manager.h"
#include "core/services/event_contents.h"
#include "core/services/event_type.h"
#include "data/player/client_data.h"
#include "data/tables/language_manager.h"
#include "data/tables/text_keys.h"
#include "engine/random.h"
#include "engine/time.h"
#include "map/drops/drops.h"
#include "map/grid/map_grid.h"
#include "map/grid/path.h"
#include "map/rooms/map_room.h"
#include "map/rooms/map_scene.h"
#include "ui/battle/dialogue.h"
#include "ui/battle/main_ui.h"
#include "ui/framework/window_manager.h"
#include "ui/tutorial/guide_objects.h"
#include "ui/tutorial/guide_view.h"

namespace {
// These are world positions. The hearth and the gate row below are counted in grid cells, and the
// two must not be mixed.
constexpr LVector2 firePlace{6.33_lf, 8.66_lf}, earthPlace{7.436_lf, 5.7481_lf}, waterPlace{12.74_lf, 9.28_lf};
constexpr LVector2 exitPlace{14.311_lf, 9.959_lf};
constexpr uint32_t dewblob = 90003, snuffbean = 90004;  // groups of one
// Used twice: the gate bars cells in this row, and the pupil counts as through once his own row is
// greater, from 41 on.
constexpr int gateRow = 40;
constexpr LVector2 hearthCell{55, 41};

ActorPlayer& Pupil() { return *ClientData::actorPlayer; }
Ptr<MapRoom> School() { return ClientData::actorData->mapRoom; }
GuideView& Hints() { return *GuideView::Instance; }
bool Carries(ElementType element) { return ClientData::actorData->elements.Contains(uint32_t(element)); }

// His sticks grow faint, so that he sees why he doesn't walk.
void ShowSticks(bool areFree) {
  for (Node* stick : {MainUI::Instance->mobileMove.Get(), MainUI::Instance->mobileAction.Get()})
    stick->alpha = areFree ? 1 : 0.4f;
}
// The hold and its release both name the same room, and the sticks follow along. Stages hand a
// held pupil on to each other, so a Freeze may have its Unfreeze in another method.
void SetHeld(bool isHeld) {
  Pupil().SetForbid(isHeld, School().get());
  ShowSticks(!isHeld);
}
void Freeze() { SetHeld(true); }
void Unfreeze() { SetHeld(false); }

// A new list for each call, so callers may act on the monsters without walking the room's own
// collection. Monsters hidden by SendMonstersAway aren't dead and would still be counted.
List<Ptr<ActorBase>> LivingMonsters() {
  List<Ptr<ActorBase>> living;
  for (Ptr<ActorBase> monster : School()->allUnits.Get(CampType::Monster))
    if (!monster->actorData->isDead) living.Add(monster);
  return living;
}

// Both ends belong to the area: 29 to 32 in row 39 gives four cells, and 67 to 68 by 47 to 48
// gives four as well.
List<LVector2> CellsOf(int left, int bottom, int right, int top) {
  List<LVector2> cells;
  for (int x = left; x <= right; x++)
    for (int y = bottom; y <= top; y++) cells.Add({x, y});
  return cells;
}

DialogueLine LineOf(const char* key) { return {Say(key), "d3c5aa", "Icon_QT_Old", "UI_OldQT"}; }

// Over when the box has been closed, and not before the time is up.
RoutineWait DialogueOver(float atLeast = 0) {
  // The end is fixed when the wait is made, not when it is first checked.
  return Until([end = Time::now + atLeast] { return Time::now >= end && !Dialogue::isShowing; });
}

// A line that stays until the player closes it.
RoutineWait Talk(const char* key) {
  EventSystem::DispatchEvent(EventType::ShowDialogue, LineOf(key));
  // The half second keeps a box that opens a moment after the event from being taken for one
  // already closed.
  return DialogueOver(0.5f);
}

// A line that goes by itself.
RoutineWait Talk2(const char* key) {
  DialogueLine line = LineOf(key);
  line.seconds = 4;
  // The line is sent by the call itself and not by waiting for it. Callers may therefore drop the
  // returned wait, as OnUpdateGuideStep does, and the line still shows.
  EventSystem::DispatchEvent(EventType::ShowDialogue, line);
  return DialogueOver(0.5f);
}

void Banner(const char* key) {
  LevelPassCondition& goal = *LevelPassCondition::Instance();
  goal.mainStatus->SetActive(true);
  // Each new goal takes away the sign that the last one was passed. SmotherFireWall and the
  // GuideEnd step turn it on.
  goal.passObj->SetActive(false);
  goal.desc->text = Say(key);
  SkillManager::ShowEffect(goal.desc->node, "UI_NewPowerUPText", 2);
}

void MovePegs(Node& gate, const char* state) {
  for (Animator* pegs : gate.GetAll<Animator>()) pegs->Play(state);
}

void CallMonster(uint32_t group, LVector2 cell) { ActorFactory::CreateMonsterGroup(group, {cell}, School()); }

// Each on a cell of its own.
void CallFirstWave() {
  // Worked on as a list of its own, since drawn cells are taken out and TopUpWave still needs the
  // room's full list. There must be at least as many cells as groups here, which is four.
  List<LVector2> cells = School()->mapScene->monsterPos;
  for (uint32_t group : {dewblob, dewblob, dewblob, snuffbean}) {
    size_t drawn = size_t(RandomInt(0, cells.Count()));
    CallMonster(group, cells[drawn]);
    cells.RemoveAt(drawn);
  }
}

void TopUpWave() {
  constexpr int fullWave = 6;
  // Each group is a single monster, so one call fills one gap: with four alive, two are called.
  for (int count = LivingMonsters().Count(); count < fullWave; count++)
    ActorFactory::CreateMonsterGroup(RandomInt(0, 2) ? dewblob : snuffbean, School()->mapScene->monsterPos, School());
}

// They stay in the room, unseen and still.
void SendMonstersAway() {
  for (Ptr<ActorBase> monster : LivingMonsters()) {
    monster->SetVisible(false, School().get());
    monster->CancleSkill();
    monster->StopMove();
    monster->SetForbid(true, School().get());
    BattleFeedback::Effect(monster->logicPosition, "ItemFX_teleportOut");
  }
}

// From the far corners it is more than the short walk that fighters look for.
void LeadToExit() {
  ActorPlayer& hero = Pupil();
  // What the sticks last set is cleared first, so that it doesn't compete with the walk to the
  // exit.
  hero.actorData->moveState = false;
  hero.actorData->moveDirect = LVector2::zero;
  hero.movement->MoveTo(exitPlace);
  // If he is already on his way, MoveTo was enough. Otherwise the goal is set with FlyTo and a
  // full path is searched for and put in by hand.
  if (!hero.movement->arrive) return;
  hero.movement->FlyTo(exitPlace);
  if (auto way = Path::FindPath(hero.logicPosition, exitPlace)) {
    // The exit itself is added as the last point, so that the walk ends on it and not just near
    // it.
    way->Add(exitPlace);
    hero.movement->paths = *way;
  }
}

class GuideNpc : public Component {
 public:
  void OnCreated() override;
  void OnShown() override;
  void OnHidden() override { events.Clear(); }
  void Update() override;
  void OnDestroyed() override;

  FIELDS(door, firstGate, earthGate, lastGate, fireWall, guideShadow, doorEffect, enterDoor, guideNpcMovePos)

 private:
  // Searched looks for a path round obstacles first; Straight goes directly to the goal.
  enum class Way { Searched, Straight };

  Routine StartGuide();
  Routine TakeFire();
  Routine BurnBlobs();
  Routine FollowToEarth();
  Routine SmotherFlames();
  Routine LightHearth();
  Routine CastAllThree();
  Routine MeetShadow();
  Routine EnterFirstJar();
  void BuildRoom();
  void DropElements();
  void DropElement(ElementType element, LVector2 originPos, LVector2 targetPos);
  void OpenGate(bool isOpen);
  void SmotherFireWall();
  void PopCork();
  void OnUpdateGuideStep(const EventData& step);
  // Counts only after CastAllThree has set isCount, so earlier casts don't end the lesson. Once
  // true, the flag stays true: a cast of two after one of three changes nothing.
  void OnUse3SkillGuide(const EventData& comboType) { skill3Count |= isCount && comboType.data.Get<uint32_t>() == 3; }

  void WalkOn(Way way = Way::Searched);
  Routine MoveTo(int walk, Way way);
  bool StepTowards(LVector2 point);
  // The node moves in floats, while the grid lookup wants fixed numbers.
  LVector2 Place() const { return {LFloat(node->position.x), LFloat(node->position.y)}; }

  Handle<Node> door;                                      // the cork in the last passage
  Handle<Node> firstGate, earthGate, lastGate, fireWall;  // what is seen of the triggers that bar the way
  Handle<Node> guideShadow, doorEffect, enterDoor;
  std::vector<Vec2> guideNpcMovePos;  // where he starts, and where each walk ends

  // Made in BuildRoom and null until then, so no stage may run before it.
  Ptr<GuideTrigger> guideTrigger1, guideTrigger2, guideTrigger3, guideTrigger4, guideTrigger5, guideTrigger6,
      guideTrigger7, corkTrigger;
  Handle<Animator> animator;
  Handle<Node> effect;  // marks the first element
  // The guide stands still when both are equal. Each walk's number is also its index in
  // guideNpcMovePos.
  int walksBegun = 0, walksDone = 0;
  bool isCount = false, skill3Count = false;  // casts of three elements are watched; one was seen
  bool isOpenDoor = false;
  EventSubscriptions events;
};
COMPONENT(GuideNpc);

Routine GuideNpc::StartGuide() {
  // The stages use the battle screen freely, so nothing starts before its window exists.
  co_await Until([] { return WindowManager::Instance()->HasWindow(WindowKey::MainUI); });
  BuildRoom();
  MainUI::Instance->ShowMainUITop(false);
  // OnCreated has sent this already, but the battle screen may not have been there to hear it.
  EventSystem::DispatchEvent(EventType::UpdateElement);
  // Must be opened before the first stage, as Hints() uses its instance without a check.
  Windows::Open(WindowKey::GuideView);
  co_await Wait(0.2f);
  co_await TakeFire();
  co_await BurnBlobs();
  // The stages run strictly one after the other. Some rely on what the one before left behind,
  // such as a held pupil or a trigger already killed.
  co_await FollowToEarth();
  co_await SmotherFlames();
  co_await LightHearth();
  co_await CastAllThree();
  co_await MeetShadow();
  co_await EnterFirstJar();
}

Routine GuideNpc::TakeFire() {
  Banner(Texts::TakeTheFire);
  Freeze();
  co_await Wait(0.5f);
  co_await Talk(Texts::YouWithTheHat);
  // The elements appear while he is still held, between the two lines, so that the second can
  // speak of the fire.
  DropElements();
  co_await Talk(Texts::FireIsNearest);
  Unfreeze();
  Hints().ShowMove(true);
  co_await Until([] { return Carries(ElementType::Fire); });
  // DropElements made this mark, so it has to have run before.
  effect->Destroy();
}

// One element: choosing, holding, aiming. The one foe who is left sleeps far away.
Routine GuideNpc::BurnBlobs() {
  Banner(Texts::Attack);
  Hints().ShowSelect({ElementType::Fire});
  Hints().ShowHold(GuideView::atFoes);
  // The hint for aiming waits until the holding has been practised.
  co_await Until([] { return !Hints().MustHold(); });
  Hints().ShowDrag(Say(Texts::DragToAim));
  co_await Until([] { return LivingMonsters().Count() == 1; });
  Hints().HideHints();
  // The trigger is what bars the cells; the pegs only show it. Both have to change together, here
  // and at the later gates.
  guideTrigger1->Kill();
  MovePegs(*firstGate, "Down");
  // Ends a cast that may still be running when the last of these foes falls.
  Pupil().CancleSkill();
}

// The hero stands and sees where the old wick goes: first out of the ink, then to the Earth.
Routine GuideNpc::FollowToEarth() {
  // True when no walk is pending. WalkOn raises walksBegun before it returns, so a wait placed
  // after it can't be ended by an earlier arrival.
  auto hasArrived = [this] { return walksDone == walksBegun; };
  Banner(Texts::FollowTheWick);
  Freeze();
  co_await Talk(Texts::WellBurnt);
  CameraManager::Instance()->SetTarget(node);
  WalkOn();
  co_await Until(hasArrived);
  co_await Talk(Texts::BringTheFire);
  Unfreeze();
  // The camera goes back to the pupil before the second walk, and half a second later he is held
  // again to watch where the guide goes.
  CameraManager::Instance()->SetTarget(Pupil().view);
  co_await Wait(0.5f);
  Freeze();
  WalkOn();
  Banner(Texts::TakeTheEarth);
  co_await Until(hasArrived);
  co_await Talk(Texts::NowTheEarth);
  Unfreeze();
  co_await Until([] { return Carries(ElementType::Earth); });
}

// Stones against the wall of fire.
Routine GuideNpc::SmotherFlames() {
  guideTrigger2->Kill();
  MovePegs(*earthGate, "Down");
  WalkOn(Way::Straight);
  Banner(Texts::CastEarthOntoFlames);
  Hints().ShowSelect({ElementType::Earth});
  Hints().ShowDrag(Say(Texts::DragToAim));
  // This trigger bars no cells; its removal is only the signal. The cells are freed by
  // SmotherFireWall, which kills guideTrigger3.
  co_await Until([this] { return guideTrigger4->isRemove; });
  Hints().HideHints();
  SmotherFireWall();
  co_await Wait(1);  // he sees that it is done
  Banner(Texts::FollowTheWick);
  // Not waited for, so the guide sets off while the line is still showing.
  Talk2(Texts::BringTheFire);
  WalkOn();
  // The DoorTrigger step kills this trigger and also holds the pupil. LightHearth lets him go.
  co_await Until([this] { return guideTrigger6->isRemove; });
}

// Two elements reach the hearth beside the gate.
Routine GuideNpc::LightHearth() {
  Banner(Texts::LightTheFire);
  // Waits for the lines that the DoorTrigger step has sent, then undoes its Freeze.
  co_await DialogueOver();
  Unfreeze();
  Hints().ShowFire(MapManager::GetPos(hearthCell).ToVector3().XY());
  Hints().ShowSelect({ElementType::Fire, ElementType::Earth});
  Hints().ShowHold();
  // A pupil who lights the hearth at once opens the door before the hint is done, so that ends the
  // wait too.
  co_await Until([this] { return isOpenDoor || !Hints().MustHold(); });
  Hints().ShowDrag(Say(Texts::AimFireAndEarth));
  // Looks once a frame until the door is open. The reminder comes when energy is below 50 and more
  // than 10 seconds have passed since the loop began or since the last reminder was closed. With
  // 30 energy after 4 seconds nothing is said; after 11 it is.
  for (double toldAt = Time::now; !isOpenDoor; co_await NextFrame()) {
    constexpr uint32_t lowEnergy = 50;
    if (ClientData::actorData->currMp >= lowEnergy || Time::now <= toldAt + 10) continue;
    Freeze();
    co_await Talk(Texts::EnergyComesBack);
    toldAt = Time::now;
    Unfreeze();
  }
  Hints().HideHints();
}

// Three elements against the waves. The gate shuts behind him, not in his face.
Routine GuideNpc::CastAllThree() {
  using enum ElementType;
  Banner(Texts::TakeTheWater);
  // Carrying the water isn't enough. He must also stand beyond the gate's row, or the gate would
  // shut on him or leave him outside.
  co_await Until([] { return Carries(Water) && MapManager::GetGrid(Pupil().logicPosition).y > gateRow; });
  OpenGate(false);
  Banner(Texts::CastThreeElements);
  Freeze();
  co_await Talk(Texts::CastAllAtOnce);
  Unfreeze();
  // Set before the first wave is called, so that a cast at the very first foe already counts.
  isCount = true;
  Hints().ShowSelect({Fire, Water, Earth});
  Hints().ShowDrag(Say(Texts::CastAllThree));
  CallFirstWave();
  co_await Wait(2);
  // The flag is looked at every two seconds. As it stays set, a cast during the wait isn't missed,
  // and no further wave is called after it.
  while (!skill3Count) {
    TopUpWave();
    co_await Wait(2);
  }
  Hints().HideHints();
}

Routine GuideNpc::MeetShadow() {
  co_await Wait(1);
  co_await Talk2(Texts::WholeTrick);
  Banner(Texts::LookAround);
  co_await DialogueOver(1);
  // Comes before the camera turns away, so that no foe can hurt the pupil while he looks at the
  // shadow.
  SendMonstersAway();
  co_await Wait(0.5f);
  CameraManager::Instance()->SetTarget(guideShadow);
  co_await Wait(0.5f);
  PopCork();
  co_await DialogueOver(0.5f);
  co_await Wait(0.5f);
  // This stage doesn't release him again; the GuideEnd step does.
  Freeze();
  guideShadow->SetActive(true);
  // The handle turns empty when the shadow's node is destroyed, and that ends the scene.
  co_await Until([this] { return !guideShadow; });
  co_await DialogueOver(0.5f);
}

Routine GuideNpc::EnterFirstJar() {
  SkillManager::ShowEffect(doorEffect, "Com_Guide", 10000);
  Windows::CloseAll();
  LeadToExit();
  co_await Wait(0.5f);
  // Cleared once more, so that a direction set during the half second doesn't remain.
  ClientData::actorData->moveDirect = LVector2::zero;
}

void GuideNpc::OnUpdateGuideStep(const EventData& step) {
  switch (step.data.Get<GuideStepEnum>()) {
    case GuideStepEnum::KillOverWall:
      // Someone who comes to the gate without the fire is sent back for it instead of being told
      // to fight.
      Talk2(Carries(ElementType::Fire) ? Texts::BeatThemAll : Texts::TakeFireFirst);
      break;
    case GuideStepEnum::PickUpEarthWall:
      Talk2(Texts::TakeTheEarthThere);
      break;
    case GuideStepEnum::FireWall:
      Talk2(Texts::SmotherTheFire);
      break;
    case GuideStepEnum::PassFire:
      guideTrigger5->Kill();
      break;
    case GuideStepEnum::DoorTrigger:
      // Both waits are dropped here, since this is no routine. LightHearth waits for the lines
      // before it goes on.
      Talk2(Texts::DarkInHere);
      Talk2(Texts::FireAndEarthReachFar);
      guideTrigger6->Kill();
      Freeze();
      break;
    case GuideStepEnum::OpenDoor:
      // Only the first report counts. A second one would open the gate again after CastAllThree
      // has shut it, and begin a walk that has no place in the list.
      if (std::exchange(isOpenDoor, true)) break;
      OpenGate(true);
      WalkOn();
      break;
    case GuideStepEnum::GuideEnd:  // the battle screen stays until this line has been read: it holds the box
      Talk2(Texts::ItTookYourEarth);
      enterDoor->SetActive(true);
      // Releases the pupil whom MeetShadow has held since before the shadow appeared.
      Unfreeze();
      LevelPassCondition::Instance()->passObj->SetActive(true);
      break;
    default:
      break;
  }
}

void GuideNpc::OnCreated() {
  enterDoor->SetActive(false);
  animator = node->GetInChildren<Animator>();
  node->position = {guideNpcMovePos.at(0).x, guideNpcMovePos.at(0).y, 0};
  // The tutorial starts with empty hands, as its stages wait for elements to be carried. The event
  // follows the clearing, so that listeners read the empty lists.
  ClientData::actorData->elements.Clear();
  ClientData::lastUseElement.Clear();
  EventSystem::DispatchEvent(EventType::UpdateElement);
  // Comes last, because the stages use the animator and the starting place set above.
  StartRoutine(this, StartGuide());
}

void GuideNpc::OnShown() {
  // Added at each showing and cleared in OnHidden, so a hidden guide doesn't react to steps.
  events.Add(EventType::UseSkill_Guide, {this, &GuideNpc::OnUse3SkillGuide});
  events.Add(EventType::UpdateGuideStep, {this, &GuideNpc::OnUpdateGuideStep});
}

// Whoever reads among the foes, or doesn't know yet how to fight, lives.
void GuideNpc::Update() {
  const ActorData& pupil = *ClientData::actorData;
  // The limit is a whole-number third: with a maximum of 100 it is 33, so 32 is healed by 68 to
  // full, while 33 is left alone.
  if (pupil.currHp < pupil.maxHp / 3) Pupil().AddHp(pupil.maxHp - pupil.currHp);
}

// However the tutorial is left, unless the game is.
void GuideNpc::OnDestroyed() {
  // The battle screen may already be gone when the scene is torn down, and on quitting nothing
  // needs restoring.
  if (IsQuitting() || !MainUI::Instance) return;
  MainUI::Instance->ShowMainUITop(true);
  ShowSticks(true);
}

void GuideNpc::BuildRoom() {
  using enum GuideStepEnum;
  // Centre and size are in world units, while the shut cells are grid cells. Without cells a
  // trigger bars nothing and only reports.
  auto trigger = [](GuideStepEnum step, LVector2 centre, LVector2 size, List<LVector2> shut = {}) {
    Ptr<GuideTrigger> made = Make<GuideTrigger>(School());
    made->SetData(step, centre, size.x, size.y, std::move(shut));
    return made;
  };
  constexpr LVector2 across{2, 0.2_lf}, upright{0.2_lf, 2};
  Make<GuideFire>(School())->SetData(hearthCell, "GuideFireItem", School());
  // Deeper than its cells: the hero comes from above, and all of his collider lies above his feet.
  guideTrigger1 = trigger(KillOverWall, {6.2_lf, 7.9_lf}, {2, 0.3_lf}, CellsOf(29, 39, 32, 39));
  guideTrigger2 = trigger(PickUpEarthWall, {8.2_lf, 5.7_lf}, upright, CellsOf(41, 24, 41, 31));
  guideTrigger3 = trigger(FireWall, {9.7_lf, 5.7_lf}, upright, CellsOf(48, 24, 48, 31));
  // Just behind the barrier of guideTrigger3, 0.1 to its right, so a stone thrown at the flames
  // meets it.
  guideTrigger4 = trigger(FireWallTrigger, {9.8_lf, 5.7_lf}, upright);
  guideTrigger5 = trigger(PassFire, {10.4_lf, 5.7_lf}, upright);
  // He speaks to whoever comes up to him, not only to who touches the pegs.
  guideTrigger6 = trigger(DoorTrigger, {11.6_lf, 7.75_lf}, {2, 0.5_lf});
  guideTrigger7 = trigger(DoorLock, {11.6_lf, 7.9_lf}, across, CellsOf(56, gateRow, 60, gateRow));
  // Reports no step; it is there for the cells it bars until PopCork kills it.
  corkTrigger = trigger(None, {13.6_lf, 9.6_lf}, {0.4_lf, 0.4_lf}, CellsOf(67, 47, 68, 48));
}

void GuideNpc::DropElements() {
  effect = Node::Create("effect", {6.31f, 8.58f, 0});
  SkillManager::ShowEffect(effect, "Tutorial_CirclePick", 100);
  // Only the fire has a starting point apart from its place, so it alone is thrown; the other two
  // appear where they lie.
  DropElement(ElementType::Fire, {6.5_lf, 8.73_lf}, firePlace);
  DropElement(ElementType::Earth, earthPlace, earthPlace);
  DropElement(ElementType::Water, waterPlace, waterPlace);
}

void GuideNpc::DropElement(ElementType element, LVector2 originPos, LVector2 targetPos) {
  animator->Play("GiveAway");
  Make<DropItem>(School())->SetData(ElementItem(uint32_t(element)), 1, originPos, targetPos);
}

void GuideNpc::OpenGate(bool isOpen) {
  // The path is switched and the trigger isn't killed, because this gate has to shut again behind
  // the pupil.
  guideTrigger7->SetPath(isOpen);
  MovePegs(*lastGate, isOpen ? "Down" : "Up");
}

void GuideNpc::SmotherFireWall() {
  guideTrigger3->Kill();
  BattleFeedback::SoundOfKey(Sounds::PutOut);
  // The places of the flames have to be read before the wall is destroyed. The steam is given
  // positions and not nodes, so that it doesn't vanish with them.
  for (Node* flame : fireWall->Children())
    SkillManager::ShowEffect(flame->WorldPosition().x, flame->WorldPosition().y, "Fx_prop_steam", 2);
  fireWall->Destroy();
  // Stays lit for the second that SmotherFlames waits; the next Banner turns it off.
  LevelPassCondition::Instance()->passObj->SetActive(true);
}

void GuideNpc::PopCork() {
  corkTrigger->Kill();
  BattleFeedback::SoundOfKey(Sounds::Cork);
  // Shown at the cork's position and not on its node, which is destroyed in the next line.
  SkillManager::ShowEffect(door->position.x, door->position.y, "Camp_destroyRock", 2);
  door->Destroy();
}

void GuideNpc::WalkOn(Way way) { StartRoutine(this, MoveTo(++walksBegun, way)); }

// A quick player asks for the next walk before the last one is over.
Routine GuideNpc::MoveTo(int walk, Way way) {
  constexpr int searches = 4;  // then he walks straight
  // Walk 3 waits until walk 2 is done, so walks asked for early run in order and never two at
  // once.
  co_await Until([this, walk] { return walksDone == walk - 1; });
  // Index 0 is the starting place, so walk 1 ends at index 1. The stages and steps ask for five
  // walks in all, so the list needs six places.
  Vec2 end = guideNpcMovePos.at(size_t(walk));
  LVector2 goal(LFloat(end.x), LFloat(end.y));
  std::optional<List<LVector2>> found;
  // Tries up to four times, half a second apart, in case the way is barred only for now. Without a
  // path the list holds just the goal, and he walks straight to it.
  for (int i = 0; way == Way::Searched && !found && i < searches; i++) {
    found = MapManager::FindPath(MapManager::GetGrid(Place()), MapManager::GetGrid(goal));
    if (!found) co_await Wait(0.5f);
  }
  List<LVector2> paths = found.value_or(List<LVector2>());
  // The exact goal comes last, since the search knows only its cell.
  paths.Add(goal);
  animator->Play(AnimationName::Run);
  for (int i = 0; i < paths.Count(); i++)
    while (StepTowards(paths[i])) co_await NextFrame();
  animator->Play(AnimationName::Idle);
  // Set only after he stands still: this ends the waits of the stages and lets the next walk
  // begin.
  walksDone = walk;
}

// False when he is there.
bool GuideNpc::StepTowards(LVector2 point) {
  constexpr float speed = 1.8f;  // world units a second: the hero can't overtake him
  Vec2 goal = point.ToVector3().XY(), way = goal - node->position.XY();
  float length = Length(way), step = speed * Time::delta;
  // On a purely vertical way he keeps facing as he did.
  if (way.x != 0) node->euler.y = way.x > 0 ? 0 : 180;
  // At 60 frames a second a step is 0.03: from 0.1 away he moves 0.03 and goes on, from 0.02 away
  // he lands exactly on the goal. The division is reached only when the length is greater than the
  // step, so never with a length of zero.
  if (length > step) goal = node->position.XY() + way * (step / length);
  node->position = {goal.x, goal.y, 0};
  return length > step;
}
}  // namespace
