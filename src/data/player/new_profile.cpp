/*
 * Builds the profile of a new player and the records of a new hero. NewUserData fills a fresh
 * message, gives hero 1 his weapon and his entry, and sends the result through BroughtUpToDate,
 * which adds the first recipes and the parcel places. Only then does SetUserData get it.
 */
#include "data/player/local_data.h"

#include "data/player/profile_lists.h"
#include "data/player/profile_migrations.h"
#include "data/player/version.h"
#include "net/services/network_time.h"
#include "net/services/remote_data.h"

using GameOldProto::UserData;

void LocalData::NewUserData() {
  UserData profile;
  profile.set_gameversion(applicationVersion);
  profile.set_accountid(RemoteData::AccountId);
  profile.set_accountcreatetime(PackTime(NetworkTime::Now()));
  profile.set_loginlasttime(PackTime(NetworkTime::Now()));
  profile.set_actorid(1);
  profile.set_diamond(100);
  profile.set_packagepoint(10);
  profile.set_packagepointtime(PackTime(NetworkTime::Now()));
  for (uint32_t item : {40101, 40201, 40401, 40402, 40403, 42201}) profile.add_unlockitems(item);
  for (uint32_t item : {40404, 40405}) profile.add_lockitems(item);
  for (uint32_t slot : {0, 1}) profile.add_unlockingitems()->set_slot(slot);

  *profile.add_weapons() = FirstWeapon(1);
  AddActor(profile, 1);
  AddItem(profile.mutable_iteminfos(), 11, 2);
  AddItem(profile.mutable_iteminfos(), 12, 2);
  // Must be set before BroughtUpToDate, which would otherwise add stacks of three of items 11 and
  // 12 on top of these.
  profile.add_flags(GameOldProto::RewardHPItem);
  SetUserData(BroughtUpToDate(profile));
}

GameOldProto::Weapon LocalData::FirstWeapon(uint32_t actorId) {
  GameOldProto::Weapon weapon;
  weapon.set_actorid(actorId);
  weapon.set_weaponid(90004);
  weapon.add_elements(1);
  weapon.add_elements(2);
  return weapon;
}

GameOldProto::Actor& LocalData::AddActor(UserData& profile, uint32_t actorId) {
  GameOldProto::UserData::ActorsEntry* entry = profile.add_actors();
  entry->set_key(actorId);
  GameOldProto::Actor& actor = *entry->mutable_value();
  actor.set_level(1);
  actor.set_actorid(actorId);
  actor.set_dressid(FirstDress(actorId));
  for (uint32_t slot = 0; slot < 5; slot++) {
    GameOldProto::EquipSlot* equip = actor.add_equipslot();
    equip->set_slot(slot);
    equip->set_locktype(slot == 0 ? GameOldProto::Unlocked : GameOldProto::Locked);
  }
  // Hero 2 wears dress 2001, and the same id goes into the player's own list.
  profile.add_dresses(actor.dressid());
  return actor;
}
