// Every star of every trinket, worn through what trinkets answer: blows given and taken, a cast, finds and a fall.
#include <gtest/gtest.h>

#include "actors/run/drop_util.h"
#include "data/tables/shop_tables.h"
#include "map/drops/drops.h"
#include "tests/skills/yard.h"

TEST(TrinketSweep, EachStarWorksThroughAFightAndLeavesNoBerryLying) {
  constexpr uint32_t burn = 10101, spell = 102014;
  Yard yard(Views::None);
  for (const AccessoryVo& star : AccessoryCFG::items) {
    SCOPED_TRACE(testing::Message() << "trinket " << star.Id << ", star " << star.Level);
    yard.Open();
    ActorPlayer& hero = *yard.Hero();
    hero.actorData->accessorys = {&star};
    hero.actorData->UpdatePlayerAttrs(false, false);
    Ptr<ActorPlayer> other = Yard::Friend(yard.At(-2, 0), yard.CurrentRoom());
    Ptr<ActorMonster> foe = yard.Dummy(2, 0), weak = yard.Dummy(3, 0);
    weak->actorData->currHp = 1;
    for (uint32_t berry : {101, 102, 103, 104})
      DropUtil::CreateDropItem(berry, 1, hero.logicPosition, yard.CurrentRoom());
    auto berries = Yard::All<DropH2E>();
    hero.AddBuff(foe, burn, certainBuffFigure);
    for (Ptr<ActorBase> striker : {Ptr<ActorBase>(foe), Ptr<ActorBase>(other)})
      hero.ReduceHp(striker, Yard::Row(101001), LVector2::right, 0);
    for (Ptr<ActorBase> struck : {foe, weak}) struck->ReduceHp(&hero, Yard::Row(101001), LVector2::right, 0);
    yard.Press(Yard::Row(spell));
    yard.Run(15);
    hero.StopAttack();
    yard.Run(45);
    for (Ptr<DropH2E> berry : berries) EXPECT_TRUE(berry->isRemove);
    hero.DropDie(LVector2::zero);
    yard.Run(45);
    if (hero.actorData->isDead) hero.Revive();
    yard.Run(2);
  }
}
