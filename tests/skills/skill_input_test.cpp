// From the player's hand to the skill.
#include <gtest/gtest.h>

#include "tests/skills/yard.h"
#include "ui/battle/main_ui.h"

TEST(SkillInput, AKeyChoosesTheStickAimsAndLettingGoEndsIt) {
  Yard yard(Views::Unseen);
  yard.Open();
  yard.Wait(1);
  Ptr<ActorMonster> ahead = yard.Dummy(4, 0), above = yard.Dummy(0, 5);
  Vec2 stick = MainUI::Instance->attackJoystick->node->WorldPosition().XY();
  auto touch = [&](const char* how, Vec2 at) {
    yard.Picture(std::string("1 ") + how + " 1 " + std::to_string(int(at.x)) + " " + std::to_string(int(at.y)));
  };
  yard.Picture("1 key 1 down");
  yard.Picture("1 key 1 up");
  touch("down", stick);
  yard.Run(20);
  EXPECT_GT(Yard::Wounds(ahead), 0u) << "it begins at the nearest";
  EXPECT_EQ(Yard::Wounds(above), 0u);

  touch("move", stick + Vec2{0, 70});
  yard.Run(30);
  EXPECT_GT(Yard::Wounds(above), 0u);

  yard.Picture("1 up 1");
  yard.Run(30);
  EXPECT_TRUE(Yard::All<SkillAgent>().IsEmpty());
}
