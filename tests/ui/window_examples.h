// Every window of the game, and what it takes to see each with something in it.
#pragma once
#include <filesystem>
#include <regex>

#include "actors/body/battle_util.h"
#include "data/tables/shop_tables.h"
#include "data/tables/text_keys.h"
#include "engine/storage/files.h"
#include "engine/storage/resources.h"
#include "net/services/game_services_client.h"
#include "tests/net/net_fixture.h"
#include "tests/ui/menu_play.h"

// Has a name so that the many windows without parameters can share it.
inline Parameters NoParameters() { return {}; }

// The parameters are a function and not a value, because the table below is built before main
// runs. Texts, table rows and player data are looked up when the window opens, in the language of
// that moment.
struct Example {
  std::function<Parameters()> parameters;
  // Counted again after each press, so a window with a long opening animation makes its other
  // pages slow as well.
  float seconds = 0.3f;                   // until all is there
  // The order matters: a press acts on the page that the one before it has left open, which is why
  // closing a page of help is often a step of its own.
  std::vector<std::string> presses = {};  // nodes that lead to its other pages, in turn; hidden ones are passed over
};
// The key is the name of the window's file without its extension. A window that opens without
// parameters and has no further pages needs no entry, as ExampleOf fills in for it.
inline const std::map<std::string, Example> examples = {
    {"ActorView", {[] { return Parameters{"4"}; }}},
    {"BuyAccessoryView", {[] { return Parameters{40301u}; }, 3.1f}},
    {"DressView", {NoParameters, 0.3f, {"avatarPrefab:1", "avatarPrefab:2"}}},
    {"ItemUnlockView", {[] {
       return Parameters{
           Say(Texts::Unlock), Say(Texts::FinishForDewdrops), Say(Texts::PayInDewdrops), 60u, true, false};
     }}},
    {"ItemView",
     {NoParameters,
      0.3f,
      {"qaBtn", "qaView", "itemPrefab", "unlockObj", "qaView", "qaBtn", "qaView", "itemPrefab", "upgradeOj",
       "itemPrefab:1"}}},
    {"PackageView", {NoParameters, 0.3f, {"qaBtn", "qaView"}}},
    {"ComposeRepiceDiamondView", {[] {
       return Parameters{120, 24, Say(Texts::Pay)};
     }}},
    {"SkillTreeView", {NoParameters, 0.3f, {"addBtn", "talentPrefab"}}},
    {"SkillView",
     {NoParameters,
      0.3f,
      {"qaView", "qaBtn", "qaView", "skillItemPrefab:1", "currSkillPrefab", "skillTipLayer", "changeOn", "qaBtn",
       "qaView", "itemRepicePrefab:9", "transToBtn", "recipesOn", "qaView", "qaBtn", "qaView", "itemPrefab",
       "composeBtn"}}},
    {"StoryLevelView", {NoParameters, 0.3f, {"nextBtn", "dropPrefab"}}},
    {"WeaponBagView", {NoParameters, 0.3f, {"toggle2Elements"}}},
    {"WeaponCardView", {NoParameters, 0.7f, {"randomBtn"}}},
    {"WorldKeyView", {[] { return Parameters{50003u}; }, 2.6f}},
    {"BuyShopSuccessView", {[] { return Parameters{2006u}; }}},
    {"ExChangeView", {[] { return Parameters{&ShopCFG::items[2203]}; }}},
    {"GameScoreView", {NoParameters, 0.3f, {"star4"}}},
    {"RankView",
     {[] {  // with a back end, though none that answers
        // The settings are written before Init is called, so that they are there when it runs.
        FileUtils::SaveData("backend_address = https://127.0.0.1:9\nbackend_app_id = game", "settings.txt");
        GameServicesClient::Instance()->Init();
        return Parameters();
      },
      0.3f,
      {"rewardBtn"}}},
    {"RemoteDataView", {[] { return Parameters{*LocalData::userData}; }}},
    {"SaveNoticeView", {[] { return Parameters{Texts::RunCameFirst}; }}},
    {"ShopView",
     {NoParameters,
      0.3f,
      {"toggles1", "toggles2", "shopItemPrefab:1", "cancelBtn", "toggles3", "toggles4", "toggles0"}}},
    {"MakeSureView", {[] {
       return Parameters{Say(Texts::Confirm), Say(Texts::ReallyDeleteEverything), true, Say(Texts::Ok),
                         Say(Texts::Cancel)};
     }}},
    {"ItemRewardView",
     {[] { return Parameters{"1_100|4_30|40301_1|30123_1|11_2|1_8|4_60|302_1|31204_1|305_1|4_41|1_5"}; }}},
    {"ItemBagView", {NoParameters, 0.3f, {"accessoryPrefab"}}},
    {"TurnRewardView", {NoParameters, 0.3f, {"itemIcon:2"}}},
    {"RewardOrderView", {NoParameters, 0.3f, {"itemRewardItems0"}}},
    {"BattleResultView", {[] { return Parameters{false}; }, 1}},
    {"BattleDetailView", {NoParameters, 1}},
    {"LevelResultView", {NoParameters, 1}},
    {"MultRoomWaitingView", {[] {
       // Three players sit in the room. Index 1 is the second of them, and the long name tries the
       // width of the label.
       Room::roomInfo = RoomOf(RoomMode::Chicken, {Room::uid, 2, 3});
       Room::roomInfo->mutable_player_infos(1)->set_nick_name("A name of twenty letters");
       return Parameters();
     }}},
    {"LevelResultDetailView",
     {[] {
        // These lines change the shared player, so what they set is still there for windows opened
        // later in the same game.
        ClientData::actorData->nickName = "A name of twenty letters";
        ClientData::actorData->packages = {401, 402};
        // 402 is in both lists, so one thing was kept and one left behind.
        ClientData::actorData->leftBehind = {402};
        return Parameters{LevelResultEnum::Victory, 5u, 1u, GameOldProto::Pass};
      },
      1,
      {"rewardItem"}}},
    {"WorldBossAppear",
     {[] {
        return Parameters{"7", Say("11007900")};
      },
      1.2f}},
    {"NickNameView", {NoParameters, 5.5f}},
    {"TipShowView", {[] {
       return Parameters{Say(Texts::CorkPops), Say(Texts::NewRoadIsOpen), 1u, 50u};
     }}},
};

// Gives back a copy. The fallback has no parameters, waits 0.3 seconds and presses nothing.
inline Example ExampleOf(const std::string& key) {
  return examples.contains(key) ? examples.at(key) : Example{NoParameters};
}

// Those that match WINDOWS in the environment, if it is set.
inline std::vector<std::string> AllWindows() {
  // The pattern may match any part of a name: Shop picks both ShopView and BuyShopSuccessView.
  std::regex wanted(getenv("WINDOWS") ? getenv("WINDOWS") : "");
  std::vector<std::string> keys;
  // The path is relative, so the tests must run from the folder that holds assets. Folders further
  // down are not searched.
  for (auto& file : std::filesystem::directory_iterator("assets/Prefabs/GUI")) {
    std::string key = file.path().stem();
    // The cheap checks on the name come first, so that a file is read only when it is still in
    // question. One without a window element is a part of others and can't be opened alone.
    if (key != "UIRoot" && file.path().extension() == ".xml" && std::regex_search(key, wanted) &&
        ReadFile(file.path())->find("<window") != std::string::npos)
      keys.push_back(key);
  }
  // The file system lists files in no fixed order; sorting makes runs comparable.
  std::sort(keys.begin(), keys.end());
  return keys;
}
