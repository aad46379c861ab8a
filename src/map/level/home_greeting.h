// What the player is told or asked when he comes home.
#pragma once

struct HomeGreeting {
  // True when a newer version has been published, whether he is asked for it or has declined it before.
  static bool AskForUpdate();
  // At most one window: the request for a rating, or the wheel.
  static void PushPopUp();
};
