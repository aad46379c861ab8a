/*
 * Resets the profile's daily counters when a check at home finds that the last stored time lies on
 * another day.
 */
#include "data/player/local_data.h"

#include "core/simulation/game_data.h"
#include "map/level/map_manager.h"
#include "net/services/network_time.h"

bool LocalData::CheckNewDay() {
  if (MapManager::sceneType != SceneType::Home || GameData::isGuide || !NetworkTime::isGetServerTime) return false;
  DateTime now = NetworkTime::Now();
  if (IsSameDay(UnpackTime(userData->loginlasttime()), now)) return false;
  userData->set_turnrewardcount(0);
  userData->set_levelrecordtoday(0);
  userData->set_dailysigntodayreward(false);
  userData->set_adscount(0);
  // Without this, each later check would reset the counters again.
  userData->set_loginlasttime(PackTime(now));
  SaveLater();
  return true;
}
