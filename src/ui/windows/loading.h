// The cover over the whole game while it starts and while a level is built.
#pragma once
#include "core/services/event_system.h"
#include "engine/prefab.h"
#include "engine/routine.h"

class Loading : public Component {
 public:
  static inline Handle<Loading> Instance;
  static constexpr float fadeSeconds = 0.7f;

  void OnGameInitComplete(const EventData&);
  void CheckInit();
  bool GoOnWithLateProfile();  // that was copied here while he was asked for his name
  void RefuseSecondGame();     // says that there is one already, in place of loading its saves
  void FadeDisable(std::function<void()> callback);
  void ResetLoading();
  void Logout();

  void OnCreated() override;
  void OnShown() override;
  void OnHidden() override;

  FIELDS(loadView, loginView, waitingObj)

 private:
  void WelcomeNewPlayer();
  Routine SayThatItIsOpen();

  Handle<Node> loadView;    // while a level is built
  Handle<Node> loginView;   // the title, while the game starts
  Handle<Node> waitingObj;  // until it has started
  bool isGameInitComplete = false, isSecondGame = false;
};
