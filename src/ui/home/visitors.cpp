/*
 * Keeps two maps by player id: the records last told by the server, and the figures that stand for
 * them in the home scene. Figures are made from records, and a move is written to the record
 * before the figure sets out. So the figures can be cleared and made again without losing anyone's
 * place.
 */
#include "net/online/network_helper.h"

#include "core/services/resource_manager.h"
#include "core/simulation/game_data.h"
#include "data/player/nick_name.h"
#include "data/tables/gear_tables.h"
#include "data/tables/hero_tables.h"
#include "map/grid/path.h"
#include "map/level/level_state.h"
#include "map/level/map_manager.h"
#include "net/online/message_handler.h"
#include "scene/home/npc.h"
#include "ui/framework/ui_manager.h"
#include "ui/framework/window_manager.h"
#include "ui/home/movement_mulit.h"

using GameProtocol::PlayerShortInfo;

std::map<uint64_t, Handle<MovementMulit>> NetworkHelper::playerObjs;

namespace {
constexpr size_t mostVisitors = 200;

// No map is a hundred units wide.
LVector2 HomePosition(int32_t x, int32_t y) {
  // Coordinates come in hundredths and are held between 0 and 100 units: 1250 gives 12.5, -40
  // gives 0.
  return {LFloat(std::clamp(x, 0, 10'000)) / 100, LFloat(std::clamp(y, 0, 10'000)) / 100};
}

// His own figure is passed over, or it would push him aside from where he already stands.
bool IsTakenByOthers(LVector2 place, uint64_t visitor) {
  constexpr LFloat figureWidth = 0.25_lf;
  auto isNear = [=](LVector2 other) { return LVector2::Distance(place, other) < figureWidth; };
  for (const PlayerVo& hero : PlayerCFG::items)
    if (isNear(HomePlaceOf(hero))) return true;
  for (const auto& [id, mover] : NetworkHelper::playerObjs)
    if (id != visitor && mover && isNear({LFloat(mover->node->position.x), LFloat(mover->node->position.y)}))
      return true;
  return false;
}

// Where he is, or beside whoever stands there: friends who play the same hero come home to the same place, and on this
// phone that hero may wait there himself.
LVector2 PlaceOf(const PlayerShortInfo& player) {
  const LVector2 own = HomePosition(player.pos_int_x(), player.pos_int_y());
  // The smallest sidestep, 0.3, is wider than figureWidth, so it clears someone who stands exactly
  // on his place. If all five tries fail, he shares his own place when it can be walked on, else a
  // spot is searched around it.
  for (LFloat aside : {0_lf, 0.3_lf, -0.3_lf, 0.6_lf, -0.6_lf})
    if (LVector2 place = own + LVector2::right * aside;
        Path::CanPath(place) && !IsTakenByOthers(place, player.player_id()))
      return place;
  return Path::CanPath(own) ? own : Path::FindPosByRange(own, 1);
}

void AddNameBar(MovementMulit& mover, const std::string& nickName) {
  Node* made =
      UIRoot::Instance ? Prefab::Instantiate("Prefabs/GUI/PlayerHeadBarMuilt", UIRoot::Instance->scene) : nullptr;
  if (!made) return;
  mover.playerHeadBar = made->Get<PlayerHeadBarMuilt>();
  mover.playerHeadBar->SetData(CleanNickName(nickName));
  mover.playerHeadBar->SetTarget(mover.node);
}
}  // namespace

void NetworkHelper::AddPlayer(const PlayerShortInfo& player) {
  // A known player keeps his old record, and beyond 200 new ones are dropped.
  if (players.size() < mostVisitors) players.try_emplace(player.player_id(), player);
}

void NetworkHelper::CreateMultPlayer() {
  // The old figures must go first, since a player who still has one is skipped below.
  ClearMultPlayer();
  for (const auto& [id, player] : players) CreateMultPlayer(player);
}

void NetworkHelper::CreateMultPlayer(const PlayerShortInfo& player) {
  uint64_t id = player.player_id();
  if (MapManager::sceneType != SceneType::Home || GameData::isGuide) return;
  if (MessageHandler::IsOwnId(id) || !players.contains(id) || playerObjs.contains(id)) return;
  const DressVo* dress = DressCFG::items.Find(uint32_t(player.dress_id()));
  if (!dress) return;
  ResourceManager::Instance()->LoadAvatar(dress->ResName, [&](const Prefab* avatar) {
    if (!avatar) return;
    Node* figure = avatar->Instantiate(SceneTree::Permanent());
    figure->position = PlaceOf(player).ToVector3();
    auto* mover = figure->Add<MovementMulit>();
    mover->animationManager = figure->GetOrAdd<AnimationManager>();
    playerObjs[id] = mover;
    AddNameBar(*mover, player.nick_name());
  });
}

void NetworkHelper::RemoveMultPlayer(uint64_t id) {
  players.erase(id);
  if (auto entry = playerObjs.extract(id); entry && entry.mapped()) entry.mapped()->node->Destroy();
}

void NetworkHelper::PlayerMove(uint64_t id, int32_t posX, int32_t posY) {
  auto player = players.find(id);
  if (player == players.end()) return;
  // Noted even when he has no figure, so that one made later stands in the right place.
  player->second.set_pos_int_x(posX);
  player->second.set_pos_int_y(posY);
  auto entry = playerObjs.find(id);
  if (entry != playerObjs.end() && entry->second) entry->second->MoveTo(PlaceOf(player->second).ToVector2());
}

void NetworkHelper::ClearMultPlayer() {
  // The map is emptied before the nodes are destroyed, so nothing finds a dying figure in it.
  for (auto& [id, mover] : std::exchange(playerObjs, {}))
    if (mover) mover->node->Destroy();
}
