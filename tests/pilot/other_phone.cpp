/*
 * Gives each numbered phone its own surroundings and saves them, then puts those after the first
 * into a run of their own.
 */
#include "tests/pilot/other_phone.h"

#include "actors/body/battle_util.h"
#include "core/services/local_manager.h"
#include "data/player/client_data.h"
#include "data/player/local_data.h"
#include "data/tables/language_manager.h"
#include "engine/screen.h"
#include "map/level/map_manager.h"
#include "tests/pilot/profiles.h"
#include "tests/real_game.h"

void BecomeOtherPhone(RealGame& game, uint32_t number) {
  // Phones 1 to 7 get 0, 5, 10, 3, 8, 1 and 6, so no language comes twice.
  LanguageManager::SetLanguage(Language((number - 1) * 5 % 12));
  Screen::SetPixels({1000.f + 200 * float(number), 750});
  LocalManager::SetAutoJoystic(number % 2 == 0);
  if (number > 1) PrepareProfile(number % 2 ? ProfileKind::Grown : ProfileKind::Drawn, number, 0, number);
  LocalData::SaveUserData();
  // The first one is saved too but enters no level.
  if (number == 1) return;
  LocalData::NewBattleData(number % 2 ? GameOldProto::Pass : GameOldProto::Challenge);
  ClientData::Init(true);
  MapManager::worlds = BattleUtil::GetRandWorlds();
  MapManager::EnterRoguelikeLevel(number, number, 2, LevelType::Battle);
  game.Wait(float(number));
}
