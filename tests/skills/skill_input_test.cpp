// From the player's hand to the skill, and from the skill to his hero's figure.
#include <gtest/gtest.h>

#include "engine/graphics/sprite_renderer.h"
#include "engine/input.h"
#include "tests/skills/yard.h"
#include "ui/battle/main_ui.h"

TEST(SkillInput, AKeyChoosesTheStickAimsAndLettingGoEndsIt) {
  Yard yard(Views::Unseen);
  yard.Open();
  yard.Wait(1);
  Ptr<ActorMonster> ahead = yard.Dummy(4, 0), above = yard.Dummy(0, 5);
  Vec2 stick = MainUI::Instance->attackJoystick->node->WorldPosition().XY();
  auto at = [&](int up) { return std::to_string(int(stick.x)) + " " + std::to_string(int(stick.y) + up) + "\n"; };
  InputScript hand("1 key 1 down\n2 key 1 up\n3 down 1 " + at(0) + "45 move 1 " + at(0) + "48 move 1 " + at(70) +
                   "110 up 1");
  int picture = 0;
  auto playUntil = [&](int last) {
    while (picture < last) yard.Picture(hand, ++picture);
  };

  playUntil(45);
  EXPECT_GT(Yard::Wounds(ahead), 0u) << "it begins at the nearest";
  EXPECT_EQ(Yard::Wounds(above), 0u);

  playUntil(109);
  EXPECT_GT(Yard::Wounds(above), 0u);

  playUntil(170);
  EXPECT_TRUE(Yard::All<SkillAgent>().IsEmpty());
}

TEST(SkillInput, NineLivesShowsTheCatAsLongAsItLasts) {
  Yard yard(Views::Unseen);
  yard.Open();
  ViewFactory::ChangeView(yard.Hero(), Prefab::Instantiate("Prefabs/Avatar/Hero7001", nullptr));
  auto shows = [&](const char* look) {
    Node* figure = yard.Hero()->view->Child(look);
    return figure->IsActive() && figure->Get<SpriteRenderer>()->isEnabled;
  };
  yard.Press(Yard::Row(107207));
  yard.Hero()->SetVisible(false);
  yard.Hero()->SetVisible(true);
  yard.Run(2);
  EXPECT_TRUE(shows("Cat_Sprite") && !shows("Sprite"));
  yard.Run(200);
  EXPECT_TRUE(shows("Sprite") && !shows("Cat_Sprite"));
}
