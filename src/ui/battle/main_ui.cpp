#include "ui/battle/main_ui.h"

#include "actors/body/actor_data.h"
#include "actors/body/battle_util.h"
#include "core/commands/player_control.h"
#include "core/services/resource_manager.h"
#include "core/simulation/game_data.h"
#include "data/player/client_data.h"
#include "data/player/local_data.h"
#include "data/tables/language_manager.h"
#include "engine/tween.h"
#include "map/level/map_manager.h"

COMPONENT(MainUI);

namespace {
constexpr Vec3 skillItemPlaces[] = {{144, -72, 0}, {177, 72, 0}, {317, 127, 0}};

void ShowIcon(Image& image, const char* name, uint32_t element) {
  ResourceManager::Instance()->LoadIcon("MainTexture", name + std::to_string(element),
                                        [&](const Sprite* sprite) { image.sprite = sprite; });
  image.node->SetActive(true);
}

void HideAll(const std::vector<Handle<Image>>& images) {
  for (auto& image : images) image->node->SetActive(false);
}

bool IsAtHome() { return MapManager::sceneType == SceneType::Login || MapManager::sceneType == SceneType::Home; }

void ShowHp(HpBar& bar, Text& numbers, const Value& values) {
  bool isFull = values[0].Get<bool>();
  uint32_t current = values[1].Get<uint32_t>(), most = values[2].Get<uint32_t>();
  float share = isFull ? 1 : most ? float(current) / float(most) : 0;
  Ptr<const AccessoryVo> showsNumbers;
  numbers.node->SetActive(!isFull && ClientData::actorData->GetAccessoryByGroup(123, showsNumbers));
  numbers.text = std::to_string(current) + "/" + std::to_string(most);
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
  moveJoystick->TouchStateEvent.Add(this, [this](bool value) { MoveState(value); });
  attackJoystick->TouchEvent.Add(this, [this](Vec2 value) { AttackDirect(value); });
  attackJoystick->TouchStateEvent.Add(this, [this](bool value) { AttackState(value); });
}

void MainUI::OnShown() {
  BaseView::OnShown();
  UpdateMoney();
  UpdateElements();
  OnSelectElement();
  skillBtn->SetActive(true);
  skillTip->SetActive(false);
  for (Component* bar : {(Component*)bossHp, (Component*)boss2Hp, (Component*)bossShield}) bar->node->SetActive(false);
  diamondObj->SetActive(IsAtHome());
  energyObj->SetActive(IsAtHome());
  coinObj->SetActive(!IsAtHome());
  elementObj->SetActive(!IsAtHome());
  moneyGrid->ResetPosition();
  Listen();
}

void MainUI::Listen() {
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
  events.Clear();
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
  value = BattleUtil::GetDirect(value);
  PlayerControl::MoveDirect(value.x, value.y);
}
void MainUI::MoveState(bool value) { PlayerControl::MoveState(value); }
void MainUI::AttackDirect(Vec2 value) { PlayerControl::AttackDirect(value.x, value.y); }

void MainUI::AttackState(bool value) {
  if (value && GameData::isGuide) return;
  PlayerControl::Attack(value);
  if (!value) EventSystem::DispatchEvent(EventType::CancelAttack);
}

void MainUI::UpdateMoney() {
  if (IsAtHome()) {
    diamondNum->text = std::to_string(LocalData::Diamond());
    energyNum->text = std::to_string(LocalData::ElementEnergy());
  } else {
    coinNum->text = std::to_string(ClientData::actorData->goldCoin);
    elementNum->text = std::to_string(ClientData::actorData->blueCoin);
  }
}

void MainUI::UpdateElements() {
  const List<uint32_t>& carried = ClientData::actorData->elements;
  skillObj->SetActive(!carried.IsEmpty());
  for (size_t i = 0; i < skillItems.size(); i++) {
    skillItems[i]->Clear();
    if (int(i) < carried.Count()) skillItems[i]->SetData(carried[i]);
  }
}

void MainUI::OnSelectElement() {
  const List<uint32_t>& chosen = ClientData::lastUseElement;
  int count = std::min(chosen.Count(), 3);
  skillTip->SetActive(count > 0);
  HideAll(elements);
  HideAll(skillElement);
  constexpr int firstImage[] = {0, 0, 1, 3};
  for (int i = 0; i < count; i++) {
    Image& image = *elements[size_t(firstImage[count] + i)];
    ShowIcon(image, "Icon_elSelect_", chosen[i]);
    Tween::Run(&image, 0.15f, [&image](float t) {
      image.node->scale = Vec3{1, 1, 1} * (0.5f + 0.5f * t);
    }).Ease(Easing::Back);
    if (i < int(skillElement.size())) ShowIcon(*skillElement[size_t(i)], "Icon_ElemThumb_", chosen[i]);
  }
  if (ClientData::actorData && ClientData::actorData->currSkillData)
    skillName->text = LanguageManager::GetText(ClientData::actorData->currSkillData->Name);
}

void MainUI::OnClearElement() {
  skillTip->SetActive(bool(ClientData::actorData->currSkillData));
  if (!ClientData::actorData->currSkillData) HideAll(elements);
}

void MainUI::UpdateBossHp(const EventData& values) {
  if (MapManager::sceneType == SceneType::Boss || MapManager::sceneType == SceneType::TestMode)
    ShowHp(*bossHp, *bossHpNum, values.data);
}
void MainUI::UpdateBoss2Hp(const EventData& values) {
  if (MapManager::sceneType == SceneType::Boss) ShowHp(*boss2Hp, *boss2HpNum, values.data);
}
void MainUI::UpdateBossShield(const EventData& share) {
  if (MapManager::sceneType != SceneType::Boss) return;
  bossShield->SetDate(share.data.Get<float>());
  bossShield->node->SetActive(share.data.Get<float>() != 0);
}

void MainUI::UpdateAttackJoystickPos(const EventData& direction) {
  constexpr float pulled = 20;
  Vec2 way = direction.data.Get<Vec2>();
  float length = Length(way);
  way = length > 1e-5f ? way * (pulled / length) : Vec2{};
  attackJoystick->joystickPoint->position = {way.x, way.y, 0};
}
void MainUI::EndAttackJoystick() { attackJoystick->EndDrag(); }
