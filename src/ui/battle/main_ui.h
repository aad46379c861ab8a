// What lies over the battle: sticks, elements, the skill they make, items, money and the bars of
// bosses. Its banners, tips and panels are components of their own, in Prefabs/GUI/Battle.
#pragma once
#include "core/services/event_contents.h"
#include "core/services/event_system.h"
#include "engine/ui/text.h"
#include "ui/battle/dialogue.h"
#include "ui/battle/hp_bar.h"
#include "ui/battle/item_buttons.h"
#include "ui/battle/joystick.h"
#include "ui/battle/main_tip.h"
#include "ui/battle/main_ui_skill_item.h"
#include "ui/battle/tips.h"
#include "ui/framework/base_view.h"
#include "ui/widgets/grid.h"
#include "ui/world/shield_bar.h"

class ActorData;
class BaseObject;

class MainUI : public BaseView {
 public:
  static inline Handle<MainUI> Instance;

  Handle<Node> TopLeft, Top, TopRight, Center, BottomLeft, Bottom, BottomRight;

  Handle<MainTip> mainTip;
  Handle<Dialogue> dialogue;

  Handle<Node> mobileSkillPos, skillObj;
  std::vector<Handle<MainUISkillItem>> skillItems;
  Handle<Node> skillBtn;
  Handle<Node> skillTip;  // the skill that the chosen elements make
  Handle<Text> skillName;
  std::vector<Handle<Image>> skillElement;
  std::vector<Handle<Image>> elements;  // on the attack button: 0 for one, 1 and 2 for two, 3 to 5 for three
  Handle<ElementTip> elementTip;

  Handle<Node> singleSkillBtn;  // in a borrowed body, in place of the elements
  Handle<Image> singleSkillImage1, singleSkillImage2;

  Handle<Node> mobileMove, mobileAction;
  Handle<Joystick> moveJoystick, attackJoystick;

  Handle<Node> dialogBtn, pickupBtn;
  Handle<Node> interactMapEffect, interactPickEffect, interactTalkEffect;  // copied to what the hero stands at

  Handle<Node> mobileItemPos, hpItemGameObj, mpItemGameObj;
  Handle<MainCarryItem> carryItemObj;
  Handle<Grid> itemGrid;

  Handle<Grid> keyGrid;
  Handle<Node> keyPlate, keyIcon;
  std::vector<Handle<Image>> keyIcons;

  Handle<Node> diamondObj, energyObj, coinObj, elementObj;
  Handle<Text> diamondNum, energyNum, coinNum, elementNum;
  Handle<Grid> moneyGrid;

  Handle<HpBar> bossHp, boss2Hp;
  Handle<Text> bossHpNum, boss2HpNum;
  Handle<ShieldBar> bossShield;

  void ShowMainUI(bool isShow);  // all but the banners
  void ShowMainUITop(bool isShow);
  void LockControl(bool bol);  // the hero is led

  void MoveDirect(Vec2 value);
  void AttackDirect(Vec2 value);
  void AttackState(bool value);

  void OnUseItem();
  void ProcessEvent();
  void ClearAcitonEvent();

  void OnCreated() override;
  void OnShown() override;
  void OnHidden() override;
  void Update() override;

  MORE_FIELDS(BaseView, TopLeft, Top, TopRight, Center, BottomLeft, Bottom, BottomRight, mobileSkillPos, skillObj,
              skillItems, skillBtn, skillTip, skillName, skillElement, elements, mobileMove, mobileAction, moveJoystick,
              attackJoystick, diamondObj, energyObj, coinObj, elementObj, diamondNum, energyNum, coinNum, elementNum,
              moneyGrid, bossHp, boss2Hp, bossHpNum, boss2HpNum, bossShield, mainTip, elementTip, singleSkillBtn,
              singleSkillImage1, singleSkillImage2, dialogBtn, pickupBtn, interactMapEffect, interactPickEffect,
              interactTalkEffect, mobileItemPos, hpItemGameObj, mpItemGameObj, carryItemObj, itemGrid, keyGrid,
              keyPlate, keyIcon, dialogue)
  MORE_OPERATIONS(BaseView, OnUseItem, ProcessEvent)

 private:
  void Listen();
  void UpdateMoney();
  void UpdateItem();
  void UpdateCarryItem();
  void UpdateWorldKey();
  void OnSwitchAutoJoystic();
  void OnSwitchSkill(const EventData& other);
  void SwitchSkill(const std::optional<OtherSkill>& other);
  void UpdateElements();
  void OnSelectElement();
  void OnClearElement();
  void UpdateBossHp(const EventData& health);
  void UpdateBoss2Hp(const EventData& health);
  void UpdateBossShield(const EventData& share);
  void UpdateAttackJoystickPos(const EventData& direction);
  void EndAttackJoystick();

  void OnUseKey();
  void OnActionEvent();
  void ShowActionPlace();
  void NoteOffer(const ActorData& hero);
  void DescribeChoice(const ActorData& hero);
  void MarkChoice(const ActorData& hero);

  Handle<Node> interactEffect_;
  Ptr<BaseObject> offered, lastOffered;  // what he sees under the action button, and saw there before
  bool isOfferFree = false;
  double offeredUntil = 0;  // engine time, of the last one
  double takenAt = 0;       // engine time when the last such thing was gone, by his hand or a friend's
  bool lockItem = false;
  bool isUnarmed = false;  // in a borrowed body that can't attack
  bool wasAttacking = false;
  EventSubscriptions events;
};
