/*
 * Joins the battle screen to the hero's data. The sticks pass the player's wishes on to
 * PlayerControl and the carried item goes to LockStepUtil; events bring changes back, and the
 * handlers draw anew from ClientData, the profile or the event's own value. OnCreated wires the
 * sticks once, OnShown subscribes and then draws everything, as earlier changes went unheard, and
 * OnHidden drops the subscriptions. What SwitchSkill stores in lockItem and isUnarmed decides
 * whether the item can be used and whether the attack stick may show.
 */
#include "ui/battle/main_ui.h"

#include "actors/body/accessory_type.h"
#include "actors/body/actor_data.h"
#include "actors/body/battle_util.h"
#include "actors/body/scene_event_type.h"
#include "actors/commands/lock_step_util.h"
#include "actors/commands/player_control.h"
#include "core/services/event_contents.h"
#include "core/services/event_type.h"
#include "core/services/local_manager.h"
#include "core/simulation/game_data.h"
#include "data/player/client_data.h"
#include "data/player/client_data_util.h"
#include "data/player/local_data.h"
#include "data/tables/language_manager.h"
#include "engine/animation/tween.h"
#include "map/level/map_manager.h"
#include "ui/menus/menu.h"
#include "ui/widgets/icons.h"

COMPONENT(MainUI);

namespace {
// OnCreated takes a place for each of skillItems by its index, so there may be no more than three
// of them.
constexpr Vec3 skillItemPlaces[] = {{144, -72, 0}, {177, 72, 0}, {317, 127, 0}};

void ShowIcon(Image& image, const char* name, uint32_t element) {
  LoadIconInto(image, "MainTexture", name + std::to_string(element));
  image.node->SetActive(true);
}

// OnShown picks the counters to show by this and UpdateMoney the ones to fill, so both must ask
// the same question.
bool IsBetweenRuns() { return MapManager::sceneType == SceneType::Login || MapManager::sceneType == SceneType::Home; }

void ShowHp(HpBar& bar, Text& numbers, const EventData& event) {
  BossHealth health = event.data.Get<BossHealth>();
  // 150 of 600 gives 0.25. A most of 0 gives 0 without dividing, and a share of 0 hides the bar
  // below.
  float share = health.most ? float(health.now) / float(health.most) : 0;
  Ptr<const AccessoryVo> showsNumbers;
  // The accessory that is found isn't needed, just whether the hero has one of that group.
  numbers.node->SetActive(!health.hasJustCome &&
                          ClientData::actorData->GetAccessoryByGroup(AccessoryGroup::ReadsHealth, showsNumbers));
  numbers.text = std::to_string(health.now) + "/" + std::to_string(health.most);
  bar.SetData(share);
  bar.node->SetActive(share != 0);
}
}  // namespace

void MainUI::OnCreated() {
  BaseView::OnCreated();
  Instance = this;
  skillObj->SetParent(mobileSkillPos, false);
  skillObj->position = {};
  for (size_t i = 0; i < skillItems.size(); i++) {
    skillItems[i]->node->scale = {1, 1, 1};
    skillItems[i]->node->position = skillItemPlaces[i];
  }
  mobileMove->SetActive(true);
  mobileAction->SetActive(true);
  moveJoystick->TouchEvent.Add(this, [this](Vec2 value) { MoveDirect(value); });
  moveJoystick->TouchStateEvent.Add(this, &PlayerControl::MoveState);
  attackJoystick->TouchEvent.Add(this, [this](Vec2 value) { AttackDirect(value); });
  attackJoystick->TouchStateEvent.Add(this, [this](bool value) {
    singleSkillImage2->node->SetActive(value);
    AttackState(value);
  });
}

void MainUI::OnShown() {
  BaseView::OnShown();
  Listen();
  UpdateItem();
  UpdateMoney();
  UpdateWorldKey();
  UpdateElements();
  UpdateCarryItem();
  OnSelectElement();
  OnClearElement();  // a new record has no skill, whatever was cast last
  OnSwitchAutoJoystic();
  SwitchSkill({});
  skillTip->SetActive(false);
  for (Component* bar : {(Component*)bossHp, (Component*)boss2Hp, (Component*)bossShield}) bar->node->SetActive(false);
  diamondObj->SetActive(IsBetweenRuns());
  energyObj->SetActive(IsBetweenRuns());
  coinObj->SetActive(!IsBetweenRuns());
  elementObj->SetActive(!IsBetweenRuns());
  moneyGrid->ResetPosition();
  // First whatever the last showing left is cleared, then the hero is offered what he already
  // stands at, for which no event may come any more.
  ClearAcitonEvent();
  OnActionEvent();
}

// What came into his reach while he attacked is offered afterwards.
void MainUI::Update() {
  const ActorData& hero = *ClientData::actorData;
  // exchange gives the state of the last picture, so this is true just in the first picture after
  // an attack.
  bool hasStopped = std::exchange(wasAttacking, hero.attackState) && !hero.attackState;
  if (hasStopped && hero.sceneEventType != SceneEventType::None) OnActionEvent();
}

void MainUI::Listen() {
  events.Add(EventType::OnUseItem, {this, &MainUI::OnUseItem});
  events.Add(EventType::ProcessEvent, {this, &MainUI::OnUseKey});
  events.Add(EventType::ActionEvent, {this, &MainUI::OnActionEvent});
  events.Add(EventType::UpdateWorldKey, {this, &MainUI::UpdateWorldKey});
  events.Add(EventType::SwitchAutoJoystic, {this, &MainUI::OnSwitchAutoJoystic});
  events.Add(EventType::SwitchSkillBtn, {this, &MainUI::OnSwitchSkill});
  events.Add(EventType::UpdateItem, {this, &MainUI::UpdateItem});
  events.Add(EventType::UpdateCarryItem, {this, &MainUI::UpdateCarryItem});
  events.Add(EventType::UpdateUseItemCD, {carryItemObj.Get(), &MainCarryItem::OnUpdateUseItemCD});
  events.Add(EventType::ClearElement, {this, &MainUI::OnClearElement});
  events.Add(EventType::UpdateMoney, {this, &MainUI::UpdateMoney});
  events.Add(EventType::UpdateElement, {this, &MainUI::UpdateElements});
  events.Add(EventType::SelectElement, {this, &MainUI::OnSelectElement});
  events.Add(EventType::UpdateBossHp, {this, &MainUI::UpdateBossHp});
  events.Add(EventType::UpdateBoss2Hp, {this, &MainUI::UpdateBoss2Hp});
  events.Add(EventType::UpdateBossShield, {this, &MainUI::UpdateBossShield});
  events.Add(EventType::ResetAttackJoystickPos, {this, &MainUI::UpdateAttackJoystickPos});
  events.Add(EventType::EndAttackJoystick, {this, &MainUI::EndAttackJoystick});
}

void MainUI::OnHidden() {
  BaseView::OnHidden();
  // Forgetting both keeps NoteOffer from comparing the next showing with an item of this one.
  offered = lastOffered = nullptr;
  events.Clear();
  if (!node->IsDestroyed() && !IsQuitting()) ClearAcitonEvent();
}

void MainUI::ShowMainUI(bool isShow) {
  for (auto& part : {TopLeft, TopRight, Center, BottomLeft, Bottom, BottomRight}) part->SetActive(isShow);
}

void MainUI::ShowMainUITop(bool isShow) {
  TopLeft->SetActive(isShow);
  TopRight->SetActive(isShow);
}

void MainUI::LockControl(bool bol) {
  Top->SetActive(!bol);
  moveJoystick->Lock(bol);
}

void MainUI::MoveDirect(Vec2 value) {
  // The walk goes through GetDirect first; the aim in AttackDirect is passed on as the stick tells
  // it.
  value = BattleUtil::GetDirect(value);
  PlayerControl::MoveDirect(value.x, value.y);
}

void MainUI::AttackDirect(Vec2 value) { PlayerControl::AttackDirect(value.x, value.y); }

// Who attacks before he has let go of a flask means it too.
void MainUI::AttackState(bool value) {
  if (value)
    for (auto& flask : skillItems) flask->PressUp();
  // In the guide a press starts no attack, but letting go still passes, so that an attack under
  // way can end.
  if (value && GameData::isGuide) return;
  PlayerControl::Attack(value);
  if (!value) EventSystem::DispatchEvent(EventType::CancelAttack);
}

void MainUI::UpdateMoney() {
  if (IsBetweenRuns()) {
    diamondNum->text = std::to_string(Menu::ShownBalance(Currency::Diamond));
    energyNum->text = std::to_string(Menu::ShownBalance(Currency::ElementEnergy));
  } else {
    coinNum->text = std::to_string(ClientData::actorData->goldCoin);
    elementNum->text = std::to_string(ClientData::actorData->blueCoin);
  }
}

void MainUI::OnSwitchAutoJoystic() { moveJoystick->SetAppoint(LocalManager::isAutoJoystic()); }

// A syrup that he sets out with keeps its button for the whole run, also when it is used up.
void MainUI::UpdateItem() {
  bool isHome = MapManager::sceneType == SceneType::Home;
  for (Node* button : {hpItemGameObj.Get(), mpItemGameObj.Get()}) {
    bool isHeld = !GameData::isGuide && ClientDataUtil::GetItemNum(button->Get<MainUseItem>()->itemId) > 0;
    // At home the button follows the count both ways. In a run it can be switched on here but not
    // off, and with several players it isn't touched.
    if (isHome || (isHeld && !GameData::isMultPlayer)) button->SetActive(isHeld);
  }
  itemGrid->ResetPosition();
}

void MainUI::UpdateCarryItem() {
  carryItemObj->UpdateCarryItem();
  itemGrid->ResetPosition();
}

void MainUI::OnUseItem() {
  // SwitchSkill sets lockItem while another skill has taken the place of his own, and his carried
  // item can't be used then.
  if (lockItem) return;
  if (uint32_t itemId = ClientData::actorData->itemId) LockStepUtil::UseItem(itemId);
  else carryItemObj->node->SetActive(false);
}

void MainUI::UpdateWorldKey() {
  HideEach(keyIcons);
  size_t count = 0;
  for (uint32_t key : LocalData::userData->worldkeys()) {
    // Icons from earlier calls are used again, and a copy is made when there are more keys than
    // icons.
    if (count == keyIcons.size()) keyIcons.push_back(Prefab::Copy(keyIcon)->Get<Image>());
    Image& icon = *keyIcons[count++];
    LoadIconInto(icon, "MainTexture", ItemCFG::items[key].ItemIcon);
    icon.node->SetActive(true);
  }
  keyGrid->ResetPosition();
  // One width more than there are keys: with a grid width of -50, two keys make the plate 150
  // wide.
  keyPlate->SetSize({float(count + 1) * -keyGrid->width, keyPlate->Size().y});
  keyGrid->node->SetActive(count > 0 && MapManager::sceneType == SceneType::Home);
}

void MainUI::OnSwitchSkill(const EventData& other) {
  SwitchSkill(other.data.IsEmpty() ? std::nullopt : std::optional(other.data.Get<OtherSkill>()));
}

void MainUI::SwitchSkill(const std::optional<OtherSkill>& other) {
  lockItem = other.has_value();
  for (auto& part : {mobileItemPos, mobileSkillPos, skillObj, skillBtn}) part->SetActive(!lockItem);
  isUnarmed = other && other->IsUnarmed();
  // ShowActionPlace reads isUnarmed, so it has to come after the line above.
  ShowActionPlace();
  if (!lockItem) {
    singleSkillBtn->SetActive(false);
    // The loop above has switched skillObj on, which is taken back here when he carries no
    // element.
    skillObj->SetActive(!ClientData::actorData->elements.IsEmpty());
    return EventSystem::DispatchEvent(EventType::GhostTip, "");
  }
  skillTip->SetActive(false);
  if (isUnarmed) {
    // His attack stick is hidden by now, so an attack that is under way is ended here.
    AttackState(false);
  } else if (other->IsOneSkill()) {
    singleSkillBtn->SetActive(true);
    LoadIconInto(*singleSkillImage1, "MainTexture2", other->picture);
    LoadIconInto(*singleSkillImage2, "MainTexture2", other->pressedPicture);
  }
}

void MainUI::UpdateElements() {
  const List<uint32_t>& carried = ClientData::actorData->elements;
  skillObj->SetActive(!carried.IsEmpty());
  for (size_t i = 0; i < skillItems.size(); i++) {
    skillItems[i]->Clear();
    // Every slot is cleared first, so those beyond the carried elements stay empty.
    if (int(i) < carried.Count()) skillItems[i]->SetData(carried[i]);
  }
}

void MainUI::OnSelectElement() {
  const List<uint32_t>& chosen = ClientData::lastUseElement;
  int count = std::min(chosen.Count(), 3);
  skillTip->SetActive(count > 0);
  HideEach(elements);
  HideEach(skillElement);
  // Where the images for a count begin: one element uses image 0, two use 1 and 2, three use 3 to
  // 5. So elements needs six images, laid out in that order.
  constexpr int firstImage[] = {0, 0, 1, 3};
  for (int i = 0; i < count; i++) {
    Image& image = *elements[size_t(firstImage[count] + i)];
    ShowIcon(image, "Icon_elSelect_", chosen[i]);
    // It grows from half size to full, and Back lets it overshoot a little before it settles.
    Tween::Run(&image, 0.15f, [&image](float t) {
      image.node->scale = Vec3{1, 1, 1} * (0.5f + 0.5f * t);
    }).Ease(Easing::Back);
    if (i < int(skillElement.size())) ShowIcon(*skillElement[size_t(i)], "Icon_ElemThumb_", chosen[i]);
  }
  if (ClientData::actorData && ClientData::actorData->currSkillData)
    skillName->text = LanguageManager::GetText(ClientData::actorData->currSkillData->Name);
}

void MainUI::OnClearElement() {
  // While there is a current skill the tip and its images stay; otherwise both are hidden.
  skillTip->SetActive(bool(ClientData::actorData->currSkillData));
  if (!ClientData::actorData->currSkillData) HideEach(elements);
}

void MainUI::UpdateBossHp(const EventData& health) {
  if (MapManager::sceneType == SceneType::Boss || MapManager::sceneType == SceneType::TestMode)
    ShowHp(*bossHp, *bossHpNum, health);
}
void MainUI::UpdateBoss2Hp(const EventData& health) {
  if (MapManager::sceneType == SceneType::Boss) ShowHp(*boss2Hp, *boss2HpNum, health);
}
void MainUI::UpdateBossShield(const EventData& share) {
  if (MapManager::sceneType != SceneType::Boss) return;
  bossShield->SetDate(share.data.Get<float>());
  bossShield->node->SetActive(share.data.Get<float>() != 0);
}

// A flask that is held casts too, and a quick tap is over before its cast begins.
void MainUI::UpdateAttackJoystickPos(const EventData& direction) {
  constexpr float pulled = 20;
  if (!attackJoystick->touchPresent) return;
  Vec2 way = direction.data.Get<Vec2>();
  float length = Length(way);
  // A direction of 3, 4 has length 5 and becomes 12, 16. Just the knob is moved; TouchEvent isn't
  // told, so this doesn't change the aim.
  way = length > 1e-5f ? way * (pulled / length) : Vec2{};
  attackJoystick->joystickPoint->position = {way.x, way.y, 0};
}
// EndDrag tells TouchStateEvent false, which runs AttackState(false), so the attack ends as if he
// had let go.
void MainUI::EndAttackJoystick() { attackJoystick->EndDrag(); }
