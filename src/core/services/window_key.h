// The key of every window: at once the name of its prefab below Prefabs/GUI and, as a rule, of its class.
#pragma once

#define KEY(name) static constexpr const char* name = #name;
struct WindowKey {
  // clang-format off
  KEY(UIRoot) KEY(MainUI) KEY(GuideView) KEY(NickNameView) KEY(WorldBossAppear) KEY(LevelRewardView)
  KEY(LevelResultView) KEY(LevelResultDetailView) KEY(SettingView) KEY(GMView) KEY(ItemView) KEY(ActorView)
  KEY(ShopView) KEY(MakeSureView) KEY(WorldKeyView) KEY(TipShowView) KEY(ItemUnlockView) KEY(BuyAccessoryView)
  KEY(DressView) KEY(SkillView) KEY(ItemRewardView) KEY(BuyShopSuccessView) KEY(ComposeRepiceDiamondView)
  KEY(StelaInfoView) KEY(ProtectedNewUserView) KEY(StoryLevelView) KEY(RankView) KEY(TalentTreeView) KEY(PackageView)
  KEY(ExChangeView) KEY(OptionalBoxView) KEY(WeaponEquipView) KEY(WeaponBagView) KEY(WeaponCardView) KEY(RemoteDataView)
  KEY(NetWaitingView) KEY(GameScoreView) KEY(LanguageView) KEY(ItemBagView) KEY(CDKeyView) KEY(SkillTreeView)
  KEY(MultNetView) KEY(MultRoomView) KEY(MultSearchView) KEY(MultJoinRoomView) KEY(MultRoomWaitingView)
  KEY(BattleResultView) KEY(BattleDetailView) KEY(TurnRewardView) KEY(RewardOrderView) KEY(MysteryView)
  KEY(ModifyNameView) KEY(TestView) KEY(PostcardView) KEY(SaveNoticeView)
  // clang-format on
};
#undef KEY
