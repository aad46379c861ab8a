/*
 * Fills and places the hints of a battle. The signs over gates and the tip beside an offered
 * element are given a target node and follow it in LateUpdate, turning its world position into a
 * screen position. The banners for finds and ghosts wait for events instead, and listen between
 * OnShown and OnHidden.
 */
#include "ui/battle/tips.h"

#include "actors/body/actor_data.h"
#include "actors/hero/actor_player.h"
#include "actors/hero/skill_manager.h"
#include "core/services/event_contents.h"
#include "core/services/event_type.h"
#include "data/player/client_data.h"
#include "data/tables/language_manager.h"
#include "data/tables/text_keys.h"
#include "engine/animation/tween.h"
#include "map/doors/next_door.h"
#include "ui/battle/main_tip.h"
#include "ui/widgets/icons.h"
#include "ui/widgets/screen_rect.h"
#include "ui/world/camera_util.h"

COMPONENT(DoorTip);
COMPONENT(ElementTipItem);
COMPONENT(ElementTip);
COMPONENT(GetItemTip);
COMPONENT(GhostTip);

namespace {
constexpr Vec2 findOriginPos{0, 0}, findEndPos{-500, 0};
constexpr float findSlideSeconds = 0.5f, findStaySeconds = 3;
}  // namespace

void DoorTip::SetTarget(Node* door, int levelType, DoorType opensWhen) {
  constexpr const char* names[] = {Texts::Battle, Texts::HardBattle, Texts::Puzzle, Texts::Treasure};
  target = door;
  ShowGateGoal(*goal, opensWhen);
  // The table has to keep the order of LevelType from Battle to Bonus, because the offset picks
  // the name; a type outside that range leaves the text alone.
  if (levelType >= int(LevelType::Battle) && levelType <= int(LevelType::Bonus))
    doorName->ShowKey(names[levelType - int(LevelType::Battle)]);
  LateUpdate();
}

void DoorTip::ShowGoal(bool isBarred) {
  constexpr Vec2 name{138, 36};
  constexpr float besideGoal = 60, lineHeight = 24;
  goal->node->SetActive(isBarred);
  float width = goal->Layout().size.x;
  lock->position.x = -width / 2 - 14;
  // The plate gains a line for the goal: a goal 100 wide gives 160 by 60, while one 70 wide keeps
  // the width of 138.
  plate->SetSize(isBarred ? Vec2{std::max(name.x, width + besideGoal), name.y + lineHeight} : name);
}

void DoorTip::LateUpdate() {
  if (!target) return node->Destroy();
  if (auto* gate = target->Get<NextDoor>()) ShowGoal(gate->gate->IsActiveSelf());
  Vec3 place = PlaceOverGate();
  for (const DoorTip* other : node->Parent()->GetAll<DoorTip>())
    if (other != this && other->target) place.x += WayAside(*other);
  node->SetWorldPosition(place);
}

Vec3 DoorTip::PlaceOverGate() const {
  return CameraUtil::WorldToScreenPoint(target->WorldPosition() + Vec3{0.1f, 0.5f, 0});
}

// A level's two gates stand in one wall, and may be closer together than their signs are wide.
float DoorTip::WayAside(const DoorTip& other) const {
  // Measured between the gates and not between the moved signs, so the shift doesn't build up from
  // frame to frame.
  float apart = PlaceOverGate().x - other.PlaceOverGate().x;
  float lacking = (plate->Size().x + other.plate->Size().x) / 2 - std::abs(apart);
  // Each sign takes half of the overlap, away from the other: plates 160 and 138 wide with gates
  // 100 apart lack 49, so each moves 24.5.
  return std::copysign(std::max(lacking / 2, 0.f), apart);
}

Rect DoorTip::Area() const { return OnScreen(*plate); }

void ElementTipItem::SetData(uint32_t element1, uint32_t element2, uint32_t element3) {
  List<uint32_t> three = {element1, element2, element3};
  for (int i = 0; i < three.Count(); i++)
    LoadIconInto(*elements[size_t(i)], "MainTexture", "Icon_ElemThumb_" + std::to_string(three[i]));
  if (Ptr<SkillData> skill = SkillManager::GetElementSkill(three))
    skillName->text = LanguageManager::GetText(skill->Name);
}

void ElementTip::ShowTip(Node* offer, uint32_t element) {
  target = offer;
  const List<uint32_t>& carried = ClientData::actorData->elements;
  if (carried.Count() != 2 && carried.Count() != 3) return;
  // With two carried, the offer becomes the third. With three, each row gives up a different slot:
  // carrying 1, 2, 3 and offered 4, the rows read 1 2 4, then 1 4 3, then 4 2 3.
  bool isExchange = carried.Count() == 3;
  node->SetActive(true);
  elementTipItems[0]->SetData(carried[0], carried[1], element);
  elementTipItems[1]->node->SetActive(isExchange);
  elementTipItems[2]->node->SetActive(isExchange);
  if (!isExchange) return;
  elementTipItems[1]->SetData(carried[0], element, carried[2]);
  elementTipItems[2]->SetData(element, carried[1], carried[2]);
}

// On the side that is turned away from the hero, and clear of his bar.
void ElementTip::LateUpdate() {
  constexpr float fromOffer = 0.4f, fromHero = 0.76f;
  if (!target || !ClientData::actorPlayer) return;
  Vec3 at = target->WorldPosition();
  float hero = ClientData::actorPlayer->logicPosition.x.ToFloat();
  // With the offer at 5 and the hero at 4, the tip stands at 5.4; with him at 4.8, the distance
  // from him decides and gives 5.56.
  float x = at.x > hero ? std::max(at.x + fromOffer, hero + fromHero) : std::min(at.x - fromOffer, hero - fromHero);
  node->SetWorldPosition(CameraUtil::WorldToScreenPoint({x, at.y + 0.2f, at.z}));
}

void GetItemTip::OnShown() {
  text->ShowKey(Texts::NewFind);
  events.Add(EventType::GetItemTip, {this, &GetItemTip::ShowTip});
}

void GetItemTip::OnHidden() {
  main->SetActive(false);
  events.Clear();
}

void GetItemTip::ShowTip(const EventData& event) {
  auto [name, icon] = event.data.Get<FoundItem>();
  itemName->text = name;
  LoadIconInto(*itemIcon, "ItemIcon", icon);
  // A slide from an earlier find may still be running and would overwrite the position set next.
  Tween::Stop(main);
  main->position = {findOriginPos.x, findOriginPos.y, 0};
  Tween::Move(main, findEndPos, findSlideSeconds);
  main->SetActive(true);
  StartRoutine(this, CloseLater());
}

Routine GetItemTip::CloseLater() {
  // The wait begins together with the slide in, so the banner rests for about 2.5 of these
  // seconds.
  co_await Wait(findStaySeconds);
  Tween::Move(main, findOriginPos, findSlideSeconds).OnComplete([this] { main->SetActive(false); });
}

void GhostTip::OnShown() {
  CloseTip();
  events.Add(EventType::GhostTip, {this, &GhostTip::GhostSoulTip});
}

void GhostTip::OnHidden() {
  CloseTip();
  events.Clear();
}

void GhostTip::GhostSoulTip(const EventData& event) {
  text->text = event.data.Get<std::string>();
  // An empty message closes the tip.
  main->SetActive(!text->text.empty());
}
