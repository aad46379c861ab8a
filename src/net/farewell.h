// How a room ends without the player's doing. It waits until the frames that came before it have run, for one of them
// may decide the battle, and until a map that is being built stands. In a battle he keeps what he has found, and is
// asked to go home.
#pragma once

struct Farewell {
  static void HostLeft();
  static void LinkLost();    // to him or the server, without a word
  static void Removed();     // by the host or the server
  static void BattleLost();  // this phone can't go on with the others
  static void ServerLost();  // the battle's channel is closed

  static void GoHome();  // at once, out of a shared battle: he has chosen so

  // Once a picture, by the road of the battle: while no frame comes he is told why, and may go home. When they come
  // again, the battle goes on. After two minutes the link is lost.
  static void AwaitFrames(const char* whyNone);

  static void Update();  // once a picture
  static void Forget();
};
