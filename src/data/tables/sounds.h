// The sounds that the code plays by itself: name, and row of the table Audio. The baker holds the two together.
#pragma once

// clang-format off
#define SOUNDS_OF_THE_CODE \
  SOUND(HomeStartMusic, "1003") \
  SOUND(HomeMusic, "1004") \
  SOUND(VictoryMusic, "1006") \
  SOUND(DefeatMusic, "1007") \
  SOUND(Press, "2001") \
  SOUND(Leave, "2002") \
  SOUND(HeroJoins, "2003") \
  SOUND(GoldPaid, "2004") \
  SOUND(DiamondsPaid, "2005") \
  SOUND(ItemUsed, "2006") \
  SOUND(ItemDrunk, "2007") \
  SOUND(Coins, "2008") \
  SOUND(PickedUp, "2009") \
  SOUND(Chest, "2010") \
  SOUND(Done, "2012") \
  SOUND(Lock, "2014") \
  SOUND(Cage, "2015") \
  SOUND(Exit, "2016") \
  SOUND(Altar, "2018") \
  SOUND(Platform, "2020") \
  SOUND(Switch, "2023") \
  SOUND(Appears, "2024") \
  SOUND(Key, "2025") \
  SOUND(Cork, "2026") \
  SOUND(CorkBell, "2027") \
  SOUND(Bag, "2028") \
  SOUND(IceFalls, "2111") \
  SOUND(CatchesFire, "2112") \
  SOUND(Burning, "2113") \
  SOUND(WoodBurning, "2114") \
  SOUND(PutOut, "2115") \
  SOUND(Steam, "2116") \
  SOUND(IceBreaks, "2119") \
  SOUND(Dress, "2128") \
  SOUND(DressDone, "2129") \
  SOUND(Harbourmaster, "3009") \
  SOUND(Shopkeeper, "3010") \
  SOUND(Smuggler, "3011") \
  SOUND(Stallkeeper, "3012")
// clang-format on

struct Sounds {
#define SOUND(name, row) static constexpr const char* name = row;
  SOUNDS_OF_THE_CODE
#undef SOUND
};
