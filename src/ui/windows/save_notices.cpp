// Tells the player in a window what has become of his saves.
#include "actors/body/actor_data.h"
#include "data/player/client_data.h"
#include "data/tables/text_keys.h"
#include "engine/storage/files.h"
#include "engine/time.h"
#include "map/level/map_manager.h"
#include "map/rooms/map_room.h"
#include "ui/framework/window_manager.h"
#include "ui/menus/pausing_view.h"
#include "ui/windows/loading.h"

namespace {
// Gives nullptr for None, so Update can test the text itself to learn whether there is anything to
// tell.
const char* TextOf(SaveNotice notice) {
  switch (notice) {
    case SaveNotice::CannotRead:
      return Texts::SaveCannotBeRead;
    case SaveNotice::CannotWrite:
      return Texts::CannotSaveNow;
    case SaveNotice::DamagedProfile:
      return Texts::SaveIsDamaged;
    case SaveNotice::DamagedRun:
      return Texts::RunIsDamaged;
    case SaveNotice::RunAlone:
      return Texts::RunCameFirst;
    case SaveNotice::OtherComputer:
      return Texts::OtherComputerSaved;
    case SaveNotice::None:
      break;
  }
  return nullptr;
}

class SaveNoticeView : public PausingView {
 public:
  void SetParameters(const Parameters& args) override {
    desc->ShowKey(args.Get<std::string>(0));
    folder->text = PersistentFolder();
  }
  MORE_FIELDS(BaseView, desc, folder)

 private:
  Handle<Text> desc, folder;
};

bool IsReading() { return WindowManager::Instance()->HasWindow(WindowKey::SaveNoticeView); }

// His thumbs rest, and nobody can reach him while he reads.
bool IsAtEase() {
  // Only an open notice counts here; other windows don't hold one back.
  if (MapManager::sceneType == SceneType::Login) return !IsReading();  // he thinks of a name
  if (MapManager::sceneType == SceneType::MultBattle || Windows::IsAnyOpen() || GameLogic::isPause) return false;
  const ActorData& hero = *ClientData::actorData;
  return !hero.moveState && !hero.attackState && !hero.isDead && hero.mapRoom && !hero.mapRoom->HasLivingMonsters() &&
         !MapRoom::IsAnyShut();
}

// Watches the state of the saves on every update and picks the moment to speak. One-time news
// comes from SaveFiles::notice, lasting trouble from LocalData::Trouble.
class SaveNotices : public Component {
 public:
  void Update() override {
    constexpr double secondsAtEase = 0.5;
    // Each busy update restarts the wait: busy until 10.0, he is told at 10.5 at the earliest, but
    // a busy moment at 10.4 moves that to 10.9. While the loading cover is up, IsAtEase isn't
    // called.
    if (Loading::Instance->node->IsActive() || !IsAtEase()) busyUntil = Time::now;
    const char* trouble = TextOf(LocalData::Trouble());
    // Comes before the wait, because an open notice itself counts as busy. Resetting isTold here
    // also keeps the toast below from repeating the good news.
    if (!trouble && IsReading() && std::exchange(isTold, false))
      Tell(Texts::SavedAgain);  // he has freed space meanwhile
    if (Time::now < busyUntil + secondsAtEase) return;
    // The exchange empties the notice, so it is told once. News goes first and leaves isTold
    // alone, so trouble still gets its turn at a later quiet moment.
    if (const char* news = TextOf(std::exchange(SaveFiles::notice, SaveNotice::None))) Tell(news);
    else if (bool wasTold = std::exchange(isTold, trouble); trouble && !wasTold) Tell(trouble);
    else if (!trouble && wasTold) ShowToastOfKey(Texts::SavedAgain);
  }

 private:
  static void Tell(const char* textKey) { Windows::Open(WindowKey::SaveNoticeView, {textKey}); }

  double busyUntil = 0;
  bool isTold = false;  // that nothing is saved, until it is over
};

COMPONENT(SaveNoticeView);
COMPONENT(SaveNotices);
}  // namespace
