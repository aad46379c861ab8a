/*
 * Plays the opening talk in which a new player gives his name. OnShown resets the view and starts
 * Talk, which shows the lines on a timer, reveals the input and then waits for isSend. NickName
 * sets that flag once a name is accepted and sent, and Talk goes on to the closing lines and the
 * entry into the game.
 */
#include "ui/windows/nick_name_view.h"

#include "data/player/net_send.h"
#include "data/tables/text_keys.h"
#include "engine/animation/tween.h"
#include "map/level/map_manager.h"
#include "net/online/network_client.h"
#include "net/services/platform_services_manager.h"
#include "ui/framework/window_manager.h"
#include "ui/windows/loading.h"
#include "ui/windows/name_input.h"

COMPONENT(NickNameView);

void NickNameView::OnCreated() {
  BaseView::OnCreated();
  PrepareNameInput(*inputField);
}

void NickNameView::OnShown() {
  BaseView::OnShown();
  for (Text* line : {talkTxt1.Get(), talkTxt2.Get(), talkTxt3.Get(), talkTxt4.Get(), talkTxt5.Get()}) line->text = "";
  okBtnTxt->ShowKey(Texts::Confirm);
  inputTxt->ShowKey(Texts::YourName);
  maskWordTxt->node->SetActive(false);
  // Must be reset before Talk starts, or its wait for a name would end at once.
  isSend = false;
  AskForName(false);
  StartRoutine(this, Talk());
}

void NickNameView::OnNameChanged() { maskWordTxt->node->SetActive(false); }

void NickNameView::NickName() {
  std::string name = inputField->GetText();
  // A second press after the name was sent does nothing.
  if (isSend || RefuseName(name, *maskWordTxt)) return;
  // When this returns true, nothing is sent and isSend stays false, so Talk keeps waiting.
  if (Loading::Instance->GoOnWithLateProfile()) return;
  isSend = true;
  NetSend::SendNickName(name);
  NetworkClient::Instance()->Init();  // it logs in by name
  PlatformServicesManager::LogEvent("CreateName");
}

void NickNameView::AskForName(bool isAsked) {
  okBtn->node->SetActive(isAsked);
  inputField->node->SetActive(isAsked);
}

void NickNameView::Say(Text* line, const std::string& key) {
  line->ShowKey(key);
  // Starts invisible, so the line fades in and doesn't flash up first.
  line->color.a = 0;
  Tween::Value(line, 0, 1, 1, [line](float alpha) { line->color.a = alpha; });
}

Routine NickNameView::Talk() {
  Say(talkTxt1, Texts::NineGlassVessels);
  co_await Wait(2);
  Say(talkTxt2, Texts::AndWhoAreYou);
  co_await Wait(2);
  // The field appears four seconds after the talk begins, two for each line.
  AskForName(true);
  co_await Until([this] { return isSend; });
  talkTxt1->text = talkTxt2->text = "";
  AskForName(false);
  co_await Wait(1);
  Say(talkTxt3, Texts::SomebodyBottledTheWeather);
  co_await Wait(1);
  Say(talkTxt4, Texts::YouAreAWick);
  co_await Wait(1);
  Say(talkTxt5, Texts::YouWillDo);
  co_await Wait(1);
  WindowManager::Instance()->OpenWindow(WindowKey::MainUI);
  MapManager::LoginEnter();  // which hides every window
}
