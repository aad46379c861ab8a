/*
 * Enters a boss room in each of ten worlds and checks that pictures farther up than the hero are
 * drawn beneath him.
 */
#include "engine/graphics/sprite_renderer.h"
#include "tests/real_game.h"

TEST(Landmarks, HideNobodyWhoStandsInFrontOfThem) {
  RealGame game(Views::Unseen);
  for (const char* world : {"1", "2", "3", "4", "5", "6", "7", "8", "9", "99"}) {
    game.EnterRoom("W" + std::string(world) + "_boss1");
    game.Wait(0.1f);
    const Node& hero = *game.Hero()->view;
    int behind = 0;
    for (Node* thing : SceneTree::Current()->Children())
      for (SpriteRenderer* picture : thing->GetAll<SpriteRenderer>()) {
        // Things level with him or lower down may cover him, so they don't count.
        if (thing->position.y <= hero.position.y || picture->glow || !picture->sprite) continue;
        if (picture->sprite->name.starts_with("point_")) continue;  // over whoever can be talked to
        ++behind;
        bool isBelow = picture->layer < SortingLayer::Scene;
        EXPECT_TRUE(isBelow || (picture->layer == SortingLayer::Scene && picture->order < OrderAt(hero, 0)))
            << picture->sprite->name << " in world " << world;
      }
    // Without this, a room where nothing was found behind him would pass unchecked.
    EXPECT_GT(behind, 0);
  }
}
