/*
 * Runs one element button by leading taps and keys into the same two calls, PressDown and PressUp.
 * A short press goes to SkillManager as a choice or to LockStepUtil as an exchange, while a hold
 * is noticed in Update and cast from there. Battle events set the flags for cooldown and exchange,
 * and Update redraws the button from them. Subscriptions last from OnShown to OnHidden, and an
 * element of 0 means an empty button that ignores input.
 */
#include "ui/battle/main_ui_skill_item.h"

#include "actors/body/actor_data.h"
#include "actors/commands/lock_step_util.h"
#include "actors/hero/actor_player.h"
#include "actors/hero/skill_manager.h"
#include "core/services/event_type.h"
#include "core/services/resource_manager.h"
#include "core/simulation/measures.h"
#include "data/player/client_data.h"
#include "ui/battle/main_ui.h"

COMPONENT(MainUISkillItem);

namespace {
constexpr LFloat holdTime = 0.3_lf;

// The callback writes into a local variable, so LoadIcon has to call it before returning; if it
// isn't called, the result is null.
const Sprite* ElementIcon(const char* name, uint32_t element) {
  const Sprite* icon = nullptr;
  ResourceManager::Instance()->LoadIcon("MainTexture", name + std::to_string(element),
                                        [&](const Sprite* sprite) { icon = sprite; });
  return icon;
}
}  // namespace

void MainUISkillItem::OnCreated() {
  if (itemTip) itemTip->SetActive(false);
  ShowState();
}

void MainUISkillItem::OnShown() {
  UpdateData();
  cdImage->fillAmount = 0;
  isPress = isRelease = isReplaceElement = false;
  if (cdTime > Now() + maxCdTime) cdTime = 0;  // of an earlier battle, whose clock was further on
  events.Add(EventType::KeyUp, {this, &MainUISkillItem::OnKeyUp});
  events.Add(EventType::KeyDown, {this, &MainUISkillItem::OnKeyDown});
  events.Add(EventType::UseMagicSuccess, {this, &MainUISkillItem::UseMagicSuccess});
  events.Add(EventType::UseMagicFail, {this, &MainUISkillItem::UseMagicFail});
  events.Add(EventType::CancelAttack, {this, &MainUISkillItem::CancelAttack});
  events.Add(EventType::ElementUpgrade, {this, &MainUISkillItem::ElementUpgrade});
  events.Add(EventType::CancelSelectElement, {this, &MainUISkillItem::CancelSelectElement});
  events.Add(EventType::ReplaceElement, {this, &MainUISkillItem::ReplaceElement});
}

void MainUISkillItem::OnHidden() { events.Clear(); }

void MainUISkillItem::SetData(uint32_t value) {
  element = value;
  UpdateData();
}

void MainUISkillItem::UpdateData() {
  if (element == 0) return;
  cdImage->sprite = elementNormal->sprite = ElementIcon("btn_spell_", element);
  button->pressed = elementPress->sprite = ElementIcon("btn_spellClick_", element);
  elementCd->sprite = ElementIcon("btn_spellClickOn_", element);
  ShowState();
}

void MainUISkillItem::Clear() {
  element = 0;
  // Redraws here because Update returns early for an empty button.
  ShowState();
}

void MainUISkillItem::ShowState() {
  elementNormal->node->SetActive(element != 0);
  elementPress->node->SetActive(ClientData::elements.Contains(element));
  elementCd->node->SetActive(isCD);
  replaceObj->SetActive(isReplaceElement);
}

void MainUISkillItem::ShowEffect(const std::string& name) { SkillManager::ShowEffect(button->node, name, 2); }

void MainUISkillItem::PressDown() {
  if (element == 0) return;
  isPress = true;
  pressTime = Now();
}

void MainUISkillItem::PressUp() {
  isRelease = false;
  if (!std::exchange(isPress, false) || element == 0) return;  // the flask may have been taken back meanwhile
  // Taking the flag uses up the offer, and this comes before the test for chosen elements, so a
  // chosen one can be exchanged too.
  if (std::exchange(isReplaceElement, false)) return LockStepUtil::ReplaceElement(element);
  if (ClientData::elements.Contains(element)) return;
  if ((Now() - pressTime).ToInt() > 0) return;
  SkillManager::AddElement(element);
  ShowEffect("UI_castEffect" + std::to_string(element));
}

void MainUISkillItem::Update() {
  if (element == 0) return;
  if (isCD) ShowCoolDown();
  // isRelease limits a press to one attempt: pressed at 10.0, the first update after 10.3 casts,
  // and later ones wait until PressUp resets the flag.
  if (isPress && !isRelease && Now() > pressTime + holdTime) CastHeldElement();
  ShowState();
}

void MainUISkillItem::ShowCoolDown() {
  LFloat now = Now();
  // Leaving here also keeps a zero maxCdTime out of the division below, since cdTime is then the
  // very moment it was set. With a maximum of 4 and 1 left, the fill is 0.75.
  if (now >= cdTime) return EndCoolDown();
  cdImage->fillAmount = (1 - (cdTime - now) / maxCdTime).ToFloat();
}

void MainUISkillItem::EndCoolDown() {
  isCD = false;
  cdImage->fillAmount = 0;
}

void MainUISkillItem::CastHeldElement() {
  isRelease = true;
  uint32_t hero = ClientData::actorData->cfgId;
  for (const SkillComboVo& row : SkillComboCFG::items) {
    // Command is compared as text, so element 3 fits only a row whose command is exactly 3.
    if (row.ComboType != ComboType::Held || row.Career != hero || row.Command != std::to_string(element)) continue;
    if (ClientData::actorPlayer->CheckMp(Make<SkillData>(SkillCFG::items[row.SkillId])))
      LockStepUtil::PressSkill(row.SkillId, element);
    // The first fitting row decides, even if CheckMp refused it.
    return;
  }
}

void MainUISkillItem::OnKeyDown(const EventData& key) {
  if (key.data.Get<Key>() == keyCode) PressDown();
}
void MainUISkillItem::OnKeyUp(const EventData& key) {
  if (key.data.Get<Key>() == keyCode) PressUp();
}

void MainUISkillItem::UseMagicSuccess() {
  // Only buttons whose element was part of the last cast start to cool down.
  if (!ClientData::lastUseElement.Contains(element)) return;
  isCD = true;
  cdImage->fillAmount = 0;
  maxCdTime = ClientData::actorData->GetMaxCdTime();
  cdTime = Now() + maxCdTime;
}

void MainUISkillItem::UseMagicFail() {
  // With cdTime at zero, a later CancelAttack can't bring back the rest of the old cooldown.
  cdTime = 0;
  EndCoolDown();
}

void MainUISkillItem::CancelAttack() { isCD = true; }  // the next picture sees whether it still cools down

void MainUISkillItem::ElementUpgrade(const EventData& upgraded) {
  if (upgraded.data.Get<uint32_t>() == element) ShowEffect("UI_ElemUpgrade");
}

void MainUISkillItem::CancelSelectElement(const EventData& cancelled) {
  if (cancelled.data.Get<List<uint32_t>>().Contains(element)) ShowEffect("UI_CleanSpell");
}

void MainUISkillItem::ReplaceElement(const EventData& offered) { isReplaceElement = offered.data.Get<bool>(); }
