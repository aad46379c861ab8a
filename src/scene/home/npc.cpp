/*
 * Turns a row of the table Npc into a living figure. SetData reads the row, MakeLogic picks the
 * logic object by its event type, and SetUp hands that object the node, the row and the place.
 * Heroes at the fire come in by JoinCamp instead of an npcId. OnUpdateNpc brings out those who
 * wait for the first used world key.
 */
#include "scene/home/npc.h"

#include "actors/body/view_factory.h"
#include "actors/hero/actor_player.h"
#include "core/services/event_type.h"
#include "data/player/local_data.h"
#include "data/tables/cells.h"
#include "data/tables/tables.h"
#include "engine/zone.h"

COMPONENT(Npc);

namespace {
// Both are ids in the table Npc. A hero's row is his own id plus 1000: hero 3 is row 1003.
constexpr uint32_t smith = 2017, firstHeroNpc = 1000;

bool HasUsedAKey() { return !LocalData::userData->usedworldkeys().empty(); }

Ptr<Npc_Base> MakeLogic(const NpcVo& row) {
  switch (NpcEventType(row.EventType)) {
    case NpcEventType::UnLockAvatar:
      return Make<Npc_Avatar>();
    case NpcEventType::ItemView:
      return Make<Npc_Item>();
    case NpcEventType::Dress:
      return Make<Npc_Dress>();
    case NpcEventType::WorldKey:
      return Make<Npc_WorldKey>();
    case NpcEventType::Element: {
      Ptr<Npc_Element> giver = Make<Npc_Element>();
      // The plain set-up doesn't fill this in, so it is read from the row here.
      giver->itemId = ToUInt(row.EventValue);
      return giver;
    }
    default:
      return Make<Npc_Base>();
  }
}

// Wears a badge while a parcel can be opened.
class Npc_Package : public Npc {
 public:
  void OnShown() override {
    // The events report later changes only, so the present state is shown first.
    UpdatePackage();
    events.Add(EventType::UpdateIteminfo, {this, &Npc_Package::UpdatePackage});
    events.Add(EventType::UpdatePackageSlot, {this, &Npc_Package::UpdatePackage});
  }
  void OnHidden() override { events.Clear(); }

  MORE_FIELDS(Npc, newObj)

 private:
  void UpdatePackage() {
    const GameOldProto::UserData& profile = *LocalData::userData;
    newObj->SetActive(std::any_of(profile.packagelist().begin(), profile.packagelist().end(), [&](const auto& slot) {
      // Item 0 marks an empty slot and is ruled out before the table is asked.
      return slot.itemid() != 0 && ToUInt(ItemCFG::items[slot.itemid()].ParamValue) <= profile.packagepoint();
    }));
  }

  Handle<Node> newObj;
  EventSubscriptions events;
};
COMPONENT(Npc_Package);
}  // namespace

void Npc::OnCreated() {
  // An id without a row gets no logic object here, and OnUpdateNpc then leaves the figure alone.
  if (NpcCFG::items.ContainsKey(npcId)) SetData(npcId, Place());
  EventSystem::AddEvent(EventType::UpdateWorldKey, {this, &Npc::OnUpdateNpc});
}

void Npc::OnDestroyed() {
  // One that has been removed already must not be killed again.
  if (npc_Base && !npc_Base->isRemove) npc_Base->Kill();
  EventSystem::RemoveEvent(EventType::UpdateWorldKey, {this, &Npc::OnUpdateNpc});
}

LVector2 Npc::Place() const { return {LFloat(node->WorldPosition().x), LFloat(node->WorldPosition().y)}; }

void Npc::SetData(uint32_t id, LVector2 pos) {
  using enum NpcEventType;
  npcVo = &NpcCFG::items[id];
  NpcEventType kind = NpcEventType(npcVo->EventType);
  if (kind == Food) return node->SetActive(false);
  if (kind == Challenge && !HasUsedAKey()) {
    // Shrunk to nothing rather than switched off, and still without logic, until OnUpdateNpc
    // restores the size and makes the logic object.
    node->scale = {};
    return;
  }
  ShowWeaponEffect();
  SetUp(MakeLogic(*npcVo), pos);
  if (kind == Skill || kind == Talent || kind == Package || kind == Element) node->SetActive(true);
}

void Npc::SetUp(Ptr<Npc_Base> logic, LVector2 pos) {
  npc_Base = logic;
  logic->SetData(node, *npcVo, LFloat(actionSize), LFloat(offsetY), pos);
}

void Npc::ShowWeaponEffect() {
  if (npcVo->Id == smith && effect) effect->SetActive(LocalData::userData->randomweaponcount() < 2);
}

void Npc::OnUpdateNpc() {
  if (!npcVo) return;
  ShowWeaponEffect();
  if (NpcEventType(npcVo->EventType) != NpcEventType::Challenge || !HasUsedAKey()) return;
  node->scale = {1, 1, 1};
  // The event comes with later keys too; they must not make a second logic object.
  if (!npc_Base) SetUp(MakeLogic(*npcVo), Place());
}

// The table holds thousandths: 9100 stands for 9.1.
LVector2 HomePlaceOf(const PlayerVo& hero) { return {LFloat::Thousandths(hero.PosX), LFloat::Thousandths(hero.PosY)}; }

void AddBody(Node& figure) {
  Zone* body = figure.Add<Zone>();
  body->radius = 0.1f;
  body->center = {0, 0.06f};
}

void JoinCamp(Node& figure, uint32_t actorId) {
  constexpr LFloat campFireX = 9.1_lf;
  constexpr float heroReach = 0.35f;  // world units
  LVector2 place = HomePlaceOf(PlayerCFG::items[actorId]);
  AddBody(figure);
  Npc* npc = figure.Add<Npc>();
  // Must precede SetData, which passes the reach on to the logic object.
  npc->actionSize = heroReach;
  npc->SetData(firstHeroNpc + actorId, place);
  npc->npc_Base->logicEulerAngles.y = place.x > campFireX ? 180 : 0;  // he faces the fire
  npc->npc_Base->RecordLastPos();
}

void TakeOverFigure(ActorPlayer& hero, Node* figure) {
  // The arrows hang on the old figure, so they are fetched before the view changes.
  if (Node* arrows = hero.view ? hero.view->Child("Guidance") : nullptr) arrows->SetParent(figure, false);
  ViewFactory::ChangeView(&hero, figure);
}
