// What the player's purse pays for in a run. The windows name the price; it is taken when the command runs on his own
// phone, so what comes too late or never costs him nothing.
#pragma once
#include "proto/game.pb.h"

struct BattlePrices {
  static uint32_t RevivalTickets();  // he pays with these while he has enough
  static uint32_t RevivalDiamonds();
  static bool HasRevivalTickets();
  static void PayRevival(GameOldProto::ReviveType type);

  static uint32_t MarketDiamonds(uint32_t bought);  // for new goods, after he has bought some that often
  static void PayMarket(uint32_t bought);
};
