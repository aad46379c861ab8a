// From the home to a room: nearby or online, which mode, and which room.
#include <charconv>

#include "core/simulation/constants.h"
#include "core/simulation/game_data.h"
#include "data/tables/home_tables.h"
#include "data/tables/language_manager.h"
#include "data/tables/text_keys.h"
#include "engine/time.h"
#include "engine/ui/input_field.h"
#include "net/online/message_handler.h"
#include "net/online/network_helper.h"
#include "net/room.h"
#include "ui/menus/menu.h"

// Leads the player in steps from the choice between nearby and online play to a room. The first
// view stores that choice in NetworkHelper::IsLan and opens the room view, which reads it again
// for its buttons and for each request: local ones go to Room, online ones to MessageHandler. The
// mode items pass the mode of their table row up to the room view, which keeps it for creating and
// joining. On the local network the room view also asks for the room list about once a second. A
// separate view joins an online room by its typed number.
class MultNetView : public MenuView {
 public:
  void OnShown() override {
    title->ShowKey(Texts::PlayTogether);
    desc->ShowKey(Texts::UpToFourWicks);
    localBtnTxt->ShowKey(Texts::Nearby);
    localDesc->ShowKey(Texts::NearbyExplained);
    netBtnTxt->ShowKey(Texts::Online);
    netDesc->ShowKey(Texts::OnlineExplained);
    coomsoonTxt->text = "(" + Say(Texts::NotOpenYet) + ")";
    coomsoonTxt->node->SetActive(!GameData::OpenNetMult);
    // The caption's height goes with the note set above: -90 when the note is hidden, -72.8 when
    // it is shown.
    netBtnTxt->node->position.y = GameData::OpenNetMult ? -90 : -72.8f;
  }

  void OnClickLan() { Choose(true); }
  void OnClickNet() {
    if (GameData::OpenNetMult) Choose(false);
    else ShowToastOfKey(Texts::NotOpenYet);
  }

  MORE_FIELDS(MenuView, title, desc, localBtnTxt, localDesc, netBtnTxt, netDesc, coomsoonTxt)
  MORE_OPERATIONS(MenuView, OnClickLan, OnClickNet)

 private:
  void Choose(bool isLan) {
    // This must be set before the room view opens, since its OnShown picks the buttons by it and
    // may ask for rooms at once.
    NetworkHelper::IsLan = isLan;
    Windows::Open(WindowKey::MultRoomView);
    Close();
  }

  Handle<Text> title, desc, localBtnTxt, localDesc, netBtnTxt, netDesc, coomsoonTxt;
};
COMPONENT(MultNetView);

class MultRoomView;

class MultModeItem : public Component {
 public:
  // Keeps a pointer to the row and no copy, so the row must outlive the item. OnClick reads the
  // mode from it, so SetData has to come first.
  void SetData(const MutiModeConfigVo& row) {
    mutiModeConfigVo = &row;
    modeName->ShowKey(row.Title);
    modeDesc->ShowKey(row.Desc);
    Menu::ShowIcon(modeImage, "MultMode" + std::to_string(row.ModeId), "MainTexture2");
  }
  // Defined below MultRoomView, because it calls SelectRoom and needs the whole class for that.
  void OnClick();

  FIELDS(modeName, modeDesc, modeImage, select)
  OPERATIONS(OnClick)

 private:
  Handle<Text> modeName, modeDesc;
  Handle<Image> modeImage;
  Handle<Node> select;
  Ptr<const MutiModeConfigVo> mutiModeConfigVo;
};
COMPONENT(MultModeItem);

class MultRoomView : public MenuView {
 public:
  void OnCreated() override {
    // The items get their rows once, on creation. OnShown relies on this when it clicks the first
    // of them.
    Menu::FillFixed(multModeItems, MutiModeConfigCFG::items, [](auto& cell, auto& row) { cell.SetData(row); });
  }

  void OnShown() override {
    for (Text* caption : {createBtnTxt1, createBtnTxt2}) caption->ShowKey(Texts::Create);
    for (Text* caption : {quickJoinBtnTxt1, quickJoinBtnTxt2}) caption->ShowKey(Texts::QuickJoin);
    descTxt->ShowKey(Texts::ChooseHowToPlay);
    type1->SetActive(NetworkHelper::IsLan);
    type2->SetActive(!NetworkHelper::IsLan);
    // Each showing starts again from the first mode, whatever was chosen last time. The list must
    // hold at least one item, and that item must have its row.
    multModeItems.front()->OnClick();
    SelectRoom(currSelectMode);
  }

  void Update() override {
    if (NetworkHelper::IsLan && Time::now > timeGetCD) SelectRoom(currSelectMode);
  }

  // Every call moves the next request a full second away, so a click on a mode also restarts the
  // wait that Update watches.
  void SelectRoom(int roomMode) {
    currSelectMode = roomMode;
    timeGetCD = Time::now + 1;
    if (NetworkHelper::IsLan) Room::GetRoomList(roomMode);
  }

  void CreateRoom() {
    if (NetworkHelper::IsLan) Room::CreateRoom(currSelectMode);
    else MessageHandler::CreateRoom(currSelectMode, true);
  }

  void QuickJoinRoom() {
    // The local join takes no mode; only the online one passes on the mode chosen here.
    if (NetworkHelper::IsLan) Room::JoinRoom();
    else MessageHandler::QuickJoinRoom(currSelectMode);
  }

  void SearchRoom() { Windows::Open(WindowKey::MultSearchView); }

  MORE_FIELDS(MenuView, createBtnTxt1, quickJoinBtnTxt1, createBtnTxt2, quickJoinBtnTxt2, type1, type2, descTxt,
              multModeItems)
  MORE_OPERATIONS(MenuView, CreateRoom, QuickJoinRoom, SearchRoom)

 private:
  Handle<Text> createBtnTxt1, quickJoinBtnTxt1, createBtnTxt2, quickJoinBtnTxt2, descTxt;
  Handle<Node> type1, type2;  // the buttons for the local network, and those for online
  std::vector<Handle<MultModeItem>> multModeItems;
  int currSelectMode = RoomMode::Story;
  double timeGetCD = 0;  // when the local network is next asked for rooms
};
COMPONENT(MultRoomView);

void MultModeItem::OnClick() {
  Menu::Mark(select, node);
  node->GetInParents<MultRoomView>()->SelectRoom(int(mutiModeConfigVo->ModeId));
}

class MultSearchView : public MenuView {
 public:
  void OnShown() override {
    defaultTxt->ShowKey(Texts::TypeRoomNumber);
    joinBtnTxt->ShowKey(Texts::Join);
    inputField->SetText("");
  }

  void JoinRoom() {
    const std::string& typed = inputField->GetText();
    if (typed.empty()) return ShowToastOfKey(Texts::TypeRoomNumber);
    int32_t roomId = 0;
    auto [end, error] = std::from_chars(typed.data(), typed.data() + typed.size(), roomId);
    // Parsing stops at the first character that isn't part of a number, so both checks are needed:
    // "abc" and 99999999999 give an error, while "12a" parses as 12 but ends before the text does.
    // The view stays open for another try.
    if (error != std::errc() || end != typed.data() + typed.size()) return ShowToastOfKey(Texts::NoSuchRoomNumber);
    Windows::Open(WindowKey::NetWaitingView);
    MessageHandler::JoinRoom(roomId);
    Close();
  }

  MORE_FIELDS(MenuView, joinBtnTxt, defaultTxt, inputField)
  MORE_OPERATIONS(MenuView, JoinRoom)

 private:
  Handle<Text> joinBtnTxt, defaultTxt;
  Handle<InputField> inputField;
};
COMPONENT(MultSearchView);
