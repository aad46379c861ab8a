// A player on two computers whose folders a sync program keeps alike: files come late, one by one, older or newer,
// while a game is open or closed.
#include <random>

#include "data/player/local_data.h"
#include "data/tables/text_keys.h"
#include "engine/storage/resources.h"
#include "engine/ui/input_field.h"
#include "map/level/map_manager.h"
#include "net/services/network_time.h"
#include "startup/launch.h"
#include "tests/expect_error.h"
#include "tests/restarts.h"

namespace fs = std::filesystem;

namespace {
using Files = std::map<std::string, std::string>;

// There is one running game at most, and it plays in `folder`. The second computer is either a set
// of files held in memory, from Elsewhere, or the folder `other`, which Sync keeps alike. Files
// ending in "_u" hold the profile, those in "_b" the run.
class TwoComputers : public Restarts {
 protected:
  // Leaves a named player's saves behind and no open game, so each test starts from files alone.
  TwoComputers() {
    SetPersistentFolder(folder.path);
    Open();
    MakeName();
    Eventually(IsHeroFree);
    LocalData::SaveUserData();
    Close();
  }

  // Until he stands somewhere, or is asked for his name.
  void Open() {
    game.emplace(Views::Unseen, 1334, 750, Begin::AtTitle);
    SetPersistentFolder(folder.path);
    EXPECT_TRUE(Eventually(
        [] { return MapManager::sceneType == SceneType::Login ? IsOpen(WindowKey::NickNameView) : IsHeroFree(); }));
  }
  // Launch has to be told while the game still stands, since it is looked up in the scene tree.
  // Tests count on what this saves: one sets blueCoin and then does nothing but close.
  void Close() {
    SceneTree::Find<Launch>()->OnBackground(true);
    game.reset();
  }
  void Gain(uint32_t diamonds) {
    LocalData::SetDiamond(diamonds);
    LocalData::SaveUserData();
  }
  // A failed ASSERT in here leaves this helper, not the test that called it.
  void PassGates(int count) {
    MapManager::EnterRoguelike(false);
    for (int i = 0; i < count; i++) {
      ASSERT_TRUE(Eventually(IsHeroFree));
      MapManager::EnterRoguelikeNextLevel();
    }
    ASSERT_TRUE(Eventually(IsHeroFree));
  }
  // What the other computer holds after he has gone on there.
  Files Elsewhere(const std::function<void()>& play) {
    // Both computers share one folder here: its files are remembered, he plays on, the result is
    // taken away, and the old files are put back.
    Files here = Held();
    Open();
    play();
    Close();
    Files there = Held();
    Hold(here);
    return there;
  }

  Files Held() {
    Files files;
    for (auto& file : fs::directory_iterator(folder.path))
      files[file.path().filename()] = FileUtils::LoadData(file.path().filename()).value();
    return files;
  }
  // Afterwards the folder holds exactly these files, whereas Bring leaves the others lying and
  // overwrites those of the same name.
  void Hold(const Files& files) {
    for (auto& file : fs::directory_iterator(folder.path)) fs::remove(file);
    Bring(files);
  }
  void Bring(const Files& files) {
    for (auto& [name, bytes] : files) ASSERT_TRUE(FileUtils::SaveData(bytes, name));
  }
  static Files Only(const std::string& ending, Files files) {
    std::erase_if(files, [&](auto& file) { return !file.first.ends_with(ending); });
    return files;
  }
  // Under whatever name.
  bool Holds(const Files& files) {
    Files held = Held();
    // Compares contents and not names, because a save that was put aside under another name counts
    // as kept. An empty set is held at once.
    return std::ranges::all_of(files, [&](auto& file) {
      return std::ranges::any_of(held, [&](auto& other) { return other.second == file.second; });
    });
  }
  bool IsTold(const char* textKey) {
    return Eventually([&] { return IsOpen(WindowKey::SaveNoticeView) && Label("desc") == Say(textKey); });
  }

  // As a sync program does it: what has changed goes over, and of two the newer. It keeps the older one beside it.
  void Sync(const std::string& name) {
    const std::string paths[] = {folder.path + "/" + name, other.path + "/" + name};
    const std::optional<std::string> held[] = {ReadFile(paths[0]), ReadFile(paths[1])};
    std::optional<std::string>& agreed = agreedOn[name];
    if (held[0] == held[1]) return void(agreed = held[0]);
    // Changed means present and unlike what both last agreed on. A new file counts too, since
    // nothing has been agreed on for it yet.
    auto hasChanged = [&](int at) { return held[at] && held[at] != agreed; };
    bool isConflict = hasChanged(0) && hasChanged(1);
    // The index of the side that is copied. If both had A and this side now has B, only side 0 has
    // changed and B goes over. If both have changed, the later write wins, and side 0 if the times
    // are equal.
    int from = isConflict ? fs::last_write_time(paths[1]) > fs::last_write_time(paths[0]) : hasChanged(1);
    // The loser is put beside its own file before that is overwritten below. The counter keeps one
    // such copy from replacing another.
    if (isConflict) FileUtils::SaveWhole(*held[!from], paths[!from] + ".conflict" + std::to_string(conflicts++));
    agreed = held[from];
    FileUtils::SaveWhole(*agreed, paths[!from]);
  }
  void SyncSome(std::mt19937& chance, uint32_t percent) {
    // The names are gathered first, for Sync adds files to the folders while it works.
    std::set<std::string> names;
    for (const TestFolder* computer : {&folder, &other})
      for (auto& file : fs::directory_iterator(computer->path)) names.insert(file.path().filename());
    for (const std::string& name : names)
      if (name.find(".conflict") == name.npos && chance() % 100 < percent) Sync(name);
  }

  TestFolder other;
  std::map<std::string, std::optional<std::string>> agreedOn;
  int conflicts = 0;
};
}  // namespace

TEST_F(TwoComputers, WhoseProfileComesLateBecomesNobodyElse) {
  ExpectError("can't be used");
  const Files own = Held();
  const std::string profile = Only("_u", own).begin()->first, older = "Account_1_" + std::string(32, 'a') + "_u";
  GameOldProto::UserData zoe;
  ASSERT_TRUE(zoe.ParseFromString(own.at(profile)));
  zoe.set_nickname("Zoë");
  // Three cases: the profile is missing but the run is there; both are missing; the profile is
  // there but empty. Zoë's older profile lies beside them each time, and he may open as her only
  // in the second case, where nothing hints at a profile of his own.
  for (Files late : {Only("_u", own), Only("_b", own), Files()}) {
    bool isEmpty = late.empty(), isNothingHere = late.contains(Only("_b", own).begin()->first);
    SCOPED_TRACE(isEmpty ? "empty" : isNothingHere ? "neither file" : "no profile");
    Hold(own);
    Bring({{older, zoe.SerializeAsString()}});
    if (isEmpty) Bring({{profile, ""}});
    else fs::remove(folder.path + "/" + profile);
    if (isNothingHere) fs::remove(folder.path + "/" + late.begin()->first);
    Open();
    EXPECT_EQ(Profile().nickname(), isNothingHere ? "Zoë" : "");
    Close();
    // The late files arrive while the game is closed, and the next start must find Pip again.
    Bring(own);
    Open();
    EXPECT_EQ(Profile().nickname(), "Pip");
    Close();
  }
}

TEST_F(TwoComputers, WhatComesWhileHeIsAskedForHisNameIsHis) {
  const Files own = Held();
  fs::remove(folder.path + "/" + Only("_u", own).begin()->first);
  Open();
  // While he is asked, no profile may be written, or it would compete with the one still to come.
  EXPECT_TRUE(Only("_u", Held()).empty());
  Bring(own);
  ASSERT_TRUE(Eventually([] { return ShownNode("inputField") != nullptr; }));
  ShownNode("inputField")->Get<InputField>()->SetText("Mara");
  TapOn(*game, "okBtn");
  EXPECT_TRUE(Eventually(IsHeroFree) && !IsOpen(WindowKey::NickNameView));
  EXPECT_EQ(Profile().nickname(), "Pip");
  Close();
  // The name he typed leaves no trace: the files are the same to the byte.
  EXPECT_EQ(Held(), own);
}

TEST_F(TwoComputers, AGameLeftOpenLosesNothingThatTheOtherBrings) {
  const Files there = Elsewhere([&] { Gain(5000), PassGates(2); });
  for (const char* late : {"", "_b", "_u"}) {  // which comes after his next save
    SCOPED_TRACE(late);
    Open();
    Files first = there;
    // Without the check for "" this would erase everything, since every name ends with the empty
    // string.
    if (*late) std::erase_if(first, [&](auto& file) { return file.first.ends_with(late); });
    Bring(first);
    // Sets his last login back by a day, so that CheckNewDay finds a new one. The server time
    // counts as known for that call alone.
    Profile().set_loginlasttime(PackTime(NetworkTime::Now() - std::chrono::days(1)));
    NetworkTime::isGetServerTime = true;
    EXPECT_TRUE(LocalData::CheckNewDay());
    NetworkTime::isGetServerTime = false;
    EXPECT_TRUE(Holds(first)) << "at midnight";
    Gain(101);
    EXPECT_TRUE(IsTold(Texts::OtherComputerSaved));
    Windows::CloseAll();
    // Now the late file comes too and lands on what he has just saved, so the next save meets a
    // foreign file again.
    Bring(there);
    Gain(102);
    EXPECT_TRUE(Holds(Only("_u", there)) && Holds(Only("_b", there)));
    EXPECT_TRUE(IsTold(Texts::OtherComputerSaved));
    Close();
    Open();
    // His own last save is the one that opens, not the 5000 diamonds of the other computer; that
    // one is merely kept.
    EXPECT_EQ(LocalData::Diamond(), 102u);
    Close();
  }
}

TEST_F(TwoComputers, WhoOnlyLooksInWritesNothing) {
  // Names and write times together, so a new, a removed and a rewritten file all show.
  auto times = [this] {
    std::map<std::string, fs::file_time_type> times;
    for (auto& file : fs::directory_iterator(folder.path)) times[file.path().filename()] = fs::last_write_time(file);
    return times;
  };
  auto lookIn = [&] {
    auto before = times();
    Open();
    Wait(6);
    Close();
    EXPECT_EQ(times(), before);
  };
  lookIn();
  Open();
  PassGates(1);
  Close();
  lookIn();
  Open();
  MapManager::EnterHome(false);
  ASSERT_TRUE(Eventually(IsHeroFree));
  LocalData::NewBattleData(GameOldProto::Challenge);
  MapManager::EnterRoguelike(true);
  ASSERT_TRUE(Eventually(IsHeroFree));
  ClientData::actorData->blueCoin = 17;
  Close();
  // The first start already has to show the essence of the abandoned run without writing a file.
  // The second shows that it isn't counted again, which would make 34.
  for (int start = 0; start < 2; start++) {
    lookIn();
    EXPECT_EQ(LocalData::ElementEnergy(), 17u) << "of the run that he gave up";
  }
}

TEST_F(TwoComputers, ARunWithoutItsProfileIsKept) {
  ExpectError("can't be used");
  const Files run = Only("_b", Elsewhere([&] { PassGates(2); }));
  const Files home = Held();
  for (bool isDamaged : {false, true}) {
    SCOPED_TRACE(isDamaged);
    // First the run meets a sound profile that knows nothing of it, then one whose bytes can't be
    // read. Each has its own notice, and in both cases his next saves must leave the run that came
    // in existence.
    Hold(home);
    Bring(run);
    if (isDamaged) Bring({{Only("_u", home).begin()->first, "no profile"}});
    Open();
    EXPECT_TRUE(IsTold(isDamaged ? Texts::SaveIsDamaged : Texts::RunCameFirst));
    Gain(101);
    LocalData::SaveBattleData();
    EXPECT_TRUE(Holds(run));
    Close();
  }
}

// Each thing that he does leaves a mark in the profile. In the end all stand in one of the files.
TEST_F(TwoComputers, NothingThatHeDidIsLost) {
  std::mt19937 chance(1);
  std::set<int> marks;
  for (int mark = 1000; mark < 1016; mark++) {
    // Swapping the paths makes `folder` the computer he sits at. What was agreed on holds for both
    // sides alike and needs no swap.
    if (chance() % 2) std::swap(folder.path, other.path);  // he sits down at the other one
    // Syncs none, about half or all of the files.
    SyncSome(chance, chance() % 3 * 50);
    Open();
    // Here files change under an open game.
    if (chance() % 2) SyncSome(chance, 50);
    // Where he is asked for his name he has no hero to play, so this round leaves no mark.
    if (MapManager::sceneType != SceneType::Login && chance() % 3 > 0) {
      if (MapManager::sceneType != SceneType::Home) MapManager::EnterHome(false);
      ASSERT_TRUE(Eventually(IsHeroFree));
      Profile().add_flags(GameOldProto::Flag(mark));
      LocalData::SaveUserData();
      // Noted only after the save, so the set holds just what must be found again.
      marks.insert(mark);
      if (chance() % 3 == 0) PassGates(1);
    }
    if (chance() % 3 == 0) SyncSome(chance, 50);
    Close();
  }
  for (const TestFolder* computer : {&folder, &other})
    for (auto& file : fs::directory_iterator(computer->path)) {
      GameOldProto::UserData profile;
      // Looks for "_u" anywhere in the name, so that the conflict copies are searched as well.
      bool isProfile = file.path().filename().string().find("_u") != std::string::npos;
      if (isProfile && profile.ParseFromString(ReadFile(file.path()).value()))
        for (int mark : profile.flags()) marks.erase(mark);
    }
  // The first lost mark is read only if the check fails, when the set isn't empty.
  EXPECT_TRUE(marks.empty()) << *marks.begin();
}
