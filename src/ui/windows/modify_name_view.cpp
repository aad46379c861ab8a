/*
 * Lets the player replace his saved nickname. OnShown fills the field with the present name, and
 * NickName checks the new one, stores it and brings the running game up to date before closing.
 */
#include "ui/windows/modify_name_view.h"

#include "actors/body/actor_data.h"
#include "actors/body/battle_feedback.h"
#include "actors/hero/actor_player.h"
#include "data/player/client_data.h"
#include "data/player/local_data.h"
#include "data/tables/text_keys.h"
#include "ui/framework/window_manager.h"
#include "ui/windows/name_input.h"
#include "ui/world/player_head_bar.h"

COMPONENT(ModifyNameView);

void ModifyNameView::OnCreated() {
  BaseView::OnCreated();
  PrepareNameInput(*inputField);
}

void ModifyNameView::OnShown() {
  BaseView::OnShown();
  title->ShowKey(Texts::ChangeName);
  okBtnTxt->ShowKey(Texts::Confirm);
  inputField->SetText(LocalData::userData->nickname());
  // Hides a refusal left from the last time.
  OnNameChanged();
}

void ModifyNameView::OnNameChanged() { maskWordTxt->node->SetActive(false); }

void ModifyNameView::NickName() {
  std::string name = inputField->GetText();
  // RefuseName shows the reason itself; the window stays open and nothing is changed.
  if (RefuseName(name, *maskWordTxt)) return;
  LocalData::userData->set_nickname(name);
  // The hero's data and his actor are each tested, so the name is saved even where neither exists.
  if (ClientData::actorData) ClientData::actorData->nickName = name;
  LocalData::SaveUserData();
  if (ClientData::actorPlayer)
    if (auto* bar = dynamic_cast<PlayerHeadBar*>(ClientData::actorPlayer->headBar.Get())) bar->playerName->text = name;
  Close();
}

void ModifyNameView::Close() {
  // Heard after a successful change too, as NickName ends here.
  BattleFeedback::SoundOfKey(Sounds::Leave);
  WindowManager::Instance()->CloseWindow(WindowKey::ModifyNameView);
}
