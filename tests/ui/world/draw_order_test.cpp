/*
 * Plays a real room to check the draw order of a hero and a boss who are both behind a wall: close
 * behind the boss the hero's trace has the higher order, beside him an equal one.
 */
#include "actors/body/actor_factory.h"
#include "engine/drawable.h"
#include "map/grid/map_grid.h"
#include "map/rooms/map_room.h"
#include "tests/real_game.h"

namespace {
// Of what shows of a figure through whatever hides it.
int OrderOfTrace(const ActorBase& actor) {
  // The first drawable on the SceneUp layer decides; a figure without one throws, which fails the
  // test.
  for (Drawable* drawable : actor.view->GetAll<Drawable>())
    if (drawable->layer == SortingLayer::SceneUp) return drawable->order;
  throw std::runtime_error("nothing shows of " + actor.view->name);
}
}  // namespace

TEST(DrawOrder, AHeroShowsThroughABossWhomAWallHidesAsWell) {
  RealGame game(Views::Unseen);
  game.EnterRoom("Test");
  // Walks down from the hero to the last free cell, so the boss stands right against what blocks
  // the way.
  LVector2 cell = MapManager::GetGrid(game.Hero()->logicPosition);
  while (MapManager::CanPath(MapManager::GetPos(cell + LVector2::down))) cell = cell + LVector2::down;
  Ptr<ActorBase> boss = game.Spawn(1900, MapManager::GetPos(cell));
  game.Hero()->SetPosition(boss->logicPosition + LVector2(0, 0.3_lf));
  for (int i = 0; i < 3; i++) game.Picture();
  EXPECT_GT(OrderOfTrace(*game.Hero()), OrderOfTrace(*boss));
  game.Hero()->SetPosition(boss->logicPosition + LVector2(2, 0));
  game.Run(1);
  EXPECT_EQ(OrderOfTrace(*game.Hero()), OrderOfTrace(*boss)) << "beside him";
}
