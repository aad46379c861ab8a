// A player at the menus of the real game: what he owns, and his finger.
#pragma once
#include "data/player/client_data.h"
#include "data/player/client_data_util.h"
#include "data/player/local_data.h"
#include "data/player/net_send.h"
#include "data/player/profile_lists.h"
#include "data/tables/cells.h"
#include "data/tables/tables.h"
#include "engine/screen.h"
#include "engine/ui/pointer.h"
#include "engine/ui/text.h"
#include "tests/real_game.h"
#include "ui/framework/base_view.h"
#include "ui/framework/window_manager.h"

// Lets go of the finger a picture after putting it down.
inline void TapAt(RealGame& game, Vec2 place) {
  game.Picture("1 down 1 " + std::to_string(place.x) + " " + std::to_string(place.y));
  game.Picture("1 up 1");
}

// The first shown node of that name in the windows or above them, or none. Some may be passed over: ("cell", 2), or
// "cell:2".
inline Node* ShownNode(std::string name, int skipped = 0) {
  size_t colon = name.find(':');
  if (colon != name.npos) skipped = std::stoi(name.substr(colon + 1));
  name = name.substr(0, colon);
  Node* found = nullptr;
  for (Node* layer : {UIRoot::Instance->window, UIRoot::Instance->msg})
    layer->Visit([&](Node* node) {
      if (node->name == name && node->IsActive() && skipped-- == 0) found = node;
    });
  return found;
}

// Taps the shown node of that name, which must be there or come in a second: what opens by itself in a fight has its
// buttons a little later.
inline void TapOn(RealGame& game, const std::string& name, int skipped = 0) {
  Node* node = ShownNode(name, skipped);
  if (!node || node->WorldPlace().a == 0) game.Wait(1);
  node = ShownNode(name, skipped);
  if (!node) throw std::runtime_error(name + " is not shown");
  TapAt(game, node->WorldPosition().XY());
}

inline std::string Label(const std::string& name, int skipped = 0) {
  Node* label = ShownNode(name, skipped);
  return label ? label->Get<Text>()->text : "(hidden)";
}

inline bool IsOpen(const std::string& window) { return WindowManager::Instance()->HasWindow(window); }

// Money and materials in plenty, and nothing to show for them yet.
inline void FillPurse() {
  LocalData::SetDiamond(98765);
  LocalData::SetElementEnergy(123456);
  for (const ItemVo& item : ItemCFG::items)
    for (uint32_t stacked : {ItemType::HuoDong, ItemType::UpAccessory, ItemType::Moli, ItemType::RewardOfferItem})
      if (item.Type == stacked) ClientDataUtil::AddItmeNum(item.Id, 120);
}

// Every hero, dress, recipe and cork, a full bag of weapons, and trinkets and parcels in all their states.
inline void OwnEverything() {
  using namespace GameOldProto;
  UserData& profile = *LocalData::userData;
  FillPurse();
  for (const PlayerVo& hero : PlayerCFG::items) {
    if (ClientData::GetActor(hero.Id)) continue;
    LocalData::AddActor(profile, hero.Id);
    (*profile.add_weapons() = ClientDataUtil::GetRandomWeapon(0)).set_actorid(hero.Id);
  }
  (*ClientData::GetWeapon(profile.actorid()) = ClientDataUtil::GetRandomWeapon(90021)).set_actorid(profile.actorid());
  while (uint32_t(profile.weapons_size()) < ParameterUInt("246") - 4)
    *profile.add_weapons() = ClientDataUtil::GetRandomWeapon(0);
  profile.set_randomweaponcount(2);
  profile.clear_randomweapons();
  for (const DressVo& dress : DressCFG::items)
    if (!Contains(profile.dresses(), dress.Id)) profile.add_dresses(dress.Id);
  for (const SkillRecipeVo& recipe : SkillRecipeCFG::items) ClientDataUtil::GainItem(recipe.Id, 1);
  for (const WorldVo& world : WorldCFG::items)
    if (world.DropKey && !Contains(profile.usedworldkeys(), world.DropKey)) profile.add_usedworldkeys(world.DropKey);
  for (const AccessoryVo& row : AccessoryCFG::items) {
    if (row.Level == 0 && !Contains(profile.lockitems(), row.Id)) ClientDataUtil::GainItem(row.Id, 1);
    if (row.Level <= row.Id / 100 % 6) (*profile.mutable_accessorylevelinfo())[row.Id] = row.Level;
  }
  if (!profile.lockitems().empty()) NetSend::UnlockingItem(*profile.mutable_unlockingitems(0), profile.lockitems(0));
  for (PackageSlot& slot : *profile.mutable_packagelist())
    slot.set_isopen(true), slot.set_itemid(401 + slot.slot() % 3);
  profile.set_packagepoint(30);
  profile.set_rewardoffertaskid(1);
  for (Flag read : {GuideAccessoryViewunlock, GuideSkillRepice, GuideSkillEquip}) profile.add_flags(read);
  Actor& hero = *ClientData::GetActor(profile.actorid());
  hero.set_level(12);
  for (EquipSlot& slot : *hero.mutable_equipslot()) {
    slot.set_locktype(Unlocked);
    slot.set_itemid(profile.unlockitems(int(slot.slot()) * 3));
  }
}
