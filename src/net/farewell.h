// How a room ends without the player's doing. It waits until the frames that came before it have run, for one of them
// may decide the battle, and until a map that is being built stands. In a battle he keeps what he has found, and is
// asked to go home.
#pragma once

struct Farewell {
  static void HostLeft();
  static void LinkLost();
  static void Removed();     // by the host or the server
  static void BattleLost();  // this phone can't go on with the others

  static void GoHome();  // at once, out of a shared battle: he has chosen so

  static void Update();  // once a picture
  static void Forget();
};
