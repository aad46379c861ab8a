#include "tests/pilot/other_phone.h"

#include "actors/body/battle_util.h"
#include "core/services/local_manager.h"
#include "data/player/client_data.h"
#include "data/player/client_data_util.h"
#include "data/player/local_data.h"
#include "data/tables/language_manager.h"
#include "engine/screen.h"
#include "map/level/map_manager.h"
#include "tests/pilot/profiles.h"
#include "tests/real_game.h"

namespace {
// A profile in which one has no weapon counts as damaged.
void ArmEveryHero(GameOldProto::UserData& profile) {
  for (const auto& hero : profile.actors())
    if (!ClientData::GetWeapon(hero.key()))
      (*profile.add_weapons() = ClientDataUtil::GetRandomWeapon(0)).set_actorid(hero.key());
}
}  // namespace

void BecomeOtherPhone(RealGame& game, uint32_t number) {
  LanguageManager::SetLanguage(Language((number - 1) * 5 % 12));
  Screen::SetPixels({1000.f + 200 * float(number), 750});
  LocalManager::SetAutoJoystic(number % 2 == 0);
  if (number > 1) PrepareProfile(number % 2 ? ProfileKind::Grown : ProfileKind::Drawn, number, 0, number);
  ArmEveryHero(*LocalData::userData);
  LocalData::SaveUserData();
  if (number == 1) return;
  LocalData::NewBattleData(number % 2 ? GameOldProto::Pass : GameOldProto::Challenge);
  ClientData::Init(true);
  MapManager::worlds = BattleUtil::GetRandWorlds();
  MapManager::EnterRoguelikeLevel(number, number, 2, LevelType::Battle);
  game.Wait(float(number));
}
