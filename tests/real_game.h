// The game with its real tables, rooms and pictures, played by a new player whose files lie in a folder of their own.
// One at a time; each begins like a program of its own, so two that are played alike end with the same hash.
//   RealGame game(Views::None);
//   game.EnterRoom("Test");
//   Ptr<ActorBase> foe = game.Spawn(1001, game.Hero()->logicPosition + LVector2(1, 0));
//   game.Run(90);
#pragma once
#include "actors/hero/actor_player.h"
#include "tests/folder.h"

enum class Views {
  None,     // the simulation alone
  Unseen,   // figures, effects and windows are made and move, but nothing is drawn
  Drawn,    // the same in an offscreen window; only for window tests
  Watched,  // the same in a window on the display, with sound
};

enum class Begin {
  LoggedIn,  // with a name, and the tutorial behind him
  AtTitle,   // at the program's first picture
};

class InputScript;
union SDL_Event;

class RealGame {
 public:
  // Tables, texts and saves are read, and no map is entered yet.
  explicit RealGame(Views views, int width = 1334, int height = 750, Begin begin = Begin::LoggedIn);
  ~RealGame();

  // A new battle in one room of assets/MapConfig, with the hero on its first birth cell and the battle screen open.
  void EnterRoom(const std::string& name = "Test", uint32_t seed = 1);
  // The camp, or the tutorial while GameData::isGuide is set; returns when the battle screen is open.
  void EnterHome(bool isInit = true);
  Ptr<ActorPlayer> Hero() const;
  Ptr<MapRoom> CurrentRoom() const { return Hero()->actorData->mapRoom; }
  Ptr<ActorBase> Spawn(uint32_t actorId, LVector2 pos) const;  // a foe

  // A sixtieth of a second, in which something may happen as in an input script: "1 down 1 200 -100".
  void Picture(const std::string& happens = "");
  void Picture(InputScript& script, int number);  // the same with what the script holds for that picture
  void Picture(const SDL_Event& event);           // the same with an event of the platform
  void Wait(float seconds);
  void Run(int logicFrames);  // throws when the clock stands still
  void SavePicture(const std::string& file);

  uint64_t hash = 0;  // of every logic frame since the last room was entered

 private:
  void RunPicture();

  TestFolder folder;
  Views views;
};
