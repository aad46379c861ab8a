// What the player is told or asked when he comes home.
#pragma once

struct HomeGreeting {
  // True when he is asked to fetch a newer version: unless it is forced, once for each.
  static bool AskForUpdate();
  // At most one window: the request for a rating, or the wheel.
  static void PushPopUp();
};
