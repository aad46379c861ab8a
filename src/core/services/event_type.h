// Ids of the events that the rules and the windows tell each other. Each id is its own name.
#pragma once

// Turns each listed name into a string constant with the same text: EVENT(ShowMsg) becomes ShowMsg
// = "ShowMsg". Senders and subscribers can both use the constant, and EventSystem takes its text
// as the key of its listener map. A misspelt constant does not compile, while a misspelt plain
// string would find no handlers and report nothing. Renaming an entry changes its text as well, so
// a place that spells the id out must change with it.
#define EVENT(name) static constexpr const char* name = #name;
// The macro brings its own semicolon, so entries stand side by side without one. Their order
// carries no meaning, as nothing is numbered, and a name listed twice does not compile.
struct EventType {
  // clang-format off
  EVENT(ShowMsg) EVENT(UseSkill) EVENT(ClearElement) EVENT(SelectElement) EVENT(CancelSelectElement) EVENT(UpdateMoney)
  EVENT(EnterLevel) EVENT(ActionEvent) EVENT(CancelAttack) EVENT(UseMagicSuccess) EVENT(UseMagicFail)
  EVENT(UpdateElement) EVENT(ReplaceElement) EVENT(ShowDialogue) EVENT(UpdateCarryItem) EVENT(UpdateBossHp)
  EVENT(ResetAttackJoystickPos) EVENT(EndAttackJoystick) EVENT(UpdateItemCD) EVENT(UpdateUseItemCD)
  EVENT(UpdateGuideStep) EVENT(CageOver) EVENT(EnterRoom) EVENT(EnterInRoom) EVENT(KillRoomMonster)
  EVENT(UpdateMainDoorStatus) EVENT(SwitchAutoMagic) EVENT(SwitchAutoJoystic) EVENT(SwitchSkillBtn) EVENT(KeyUp)
  EVENT(KeyDown) EVENT(OnUseItem) EVENT(ProcessEvent) EVENT(UseSkill_Guide) EVENT(UpdateWorldKey) EVENT(UpdateEquip)
  EVENT(SelectEquip) EVENT(PreSwitchEquip) EVENT(GetItemTip) EVENT(GhostTip) EVENT(ChooseNextDoor) EVENT(FreshShop)
  EVENT(TalkBoss) EVENT(DressStart) EVENT(DressOver) EVENT(ChangeChargeItem) EVENT(ScreenShot) EVENT(UpdateBossShield)
  EVENT(RepiceComposeSuccess) EVENT(EquipSkillRepiceSuccess) EVENT(DressSuccess) EVENT(UpdateBoss2Hp)
  EVENT(UpdateRoomPlayer) EVENT(ShowAltarTitle) EVENT(ShowBlackTitle) EVENT(World7Shake) EVENT(FirstChargeSuccess)
  EVENT(EightClawsOut) EVENT(EightClawsDie) EVENT(ElementUpgrade) EVENT(UpdateShopReward) EVENT(ShowMoneyMsg)
  EVENT(ActivityUpdate) EVENT(UpdateTalentTree) EVENT(BlackMarketPickUp) EVENT(UpdateFreshAltar) EVENT(BlackMarketShow)
  EVENT(UpdateHeadIcon) EVENT(UpdateItemNum) EVENT(UpgradeAccessory) EVENT(UpdateIteminfo) EVENT(UpdatePackageSlot)
  EVENT(ShowPackageEffect) EVENT(GameInitComplete) EVENT(UpdateLanguage) EVENT(BattlePassBuySuccess) EVENT(CloseRoom)
  EVENT(SaleWeaponsSuccess) EVENT(UnlockRoleSuccess) EVENT(ChangeRoleSuccess) EVENT(UnlockingItemSuccess)
  EVENT(UnlockedItemSuccess) EVENT(UnlockSlotSuccess) EVENT(EquipItemSuccess) EVENT(UpdateRoomUsers) EVENT(UpdateRooms)
  EVENT(GameStartReady) EVENT(UpdateItem)
  // clang-format on
};
#undef EVENT
