// The player's switches and his way out; at home also his name, language, cloud copy and gift codes.
#pragma once
#include "engine/ui/toggle.h"
#include "ui/menus/pausing_view.h"

// A pausing window that serves both at home and in a run, and picks its buttons and its way out by
// the scene. It keeps little state: the switches belong to LocalManager, and only the cloud
// account is remembered here.
class SettingView : public PausingView {
 public:
  void OnCreated() override;
  void OnShown() override;
  void OnHidden() override;
  void OnBackground(bool isInBackground) override;

  void OnChangeLanguage();
  void OpenModifyNameView();
  void OpenCdkey();
  // Both cloud actions sign in first if there is no account yet, and then do nothing more until
  // pressed again.
  void SaveData();
  void GetData();
  void CopyId();
  void OpenEmail();
  void OpenWebsite();
  // Logs out when already at home.
  void EnterHome();
  void Close() override;
  // Their buttons are never shown.
  void OpenGM();
  void OpenPingJiaView();
  void DeleteAccount();

  MORE_FIELDS(BaseView, musicTxt, soundTxt, joystickTxt, modifyNameTxt, languageTxt, saveDataBtnTxt, getDataBtnTxt,
              pingJiaBtnTxt, deleteBtnTxt, cdKeyBtnTxt, emailBtnTxt, websiteBtnTxt, uid, version, modifyNameBtn,
              languageBtn, gmBtn, saveDataBtn, getDataBtn, pingJiaBtn, deleteBtn, cdkeyBtn, emailBtn, websiteBtn,
              btnGrid, musicToggle, soundToggle, joystickToggle, paper, backTxt)
  MORE_OPERATIONS(BaseView, OnChangeLanguage, OpenModifyNameView, OpenCdkey, SaveData, GetData, CopyId, OpenEmail,
                  OpenWebsite, EnterHome, OpenGM, OpenPingJiaView, DeleteAccount)

 private:
  void ShowButtons();
  // Called on showing and again when the language changes.
  void OnUpdateLanguage();
  // Shows a part of RemoteData's account id for this device, which isn't the accountId below.
  void UpdateAccountId();
  void SignIn();
  // Runs only once the player has agreed to leave.
  void GiveUpRun();

  Handle<Text> musicTxt, soundTxt, joystickTxt, modifyNameTxt, languageTxt, saveDataBtnTxt, getDataBtnTxt,
      pingJiaBtnTxt, deleteBtnTxt, cdKeyBtnTxt, emailBtnTxt, websiteBtnTxt, uid, version, backTxt;
  Handle<Node> modifyNameBtn, languageBtn, gmBtn, saveDataBtn, getDataBtn, pingJiaBtn, deleteBtn, cdkeyBtn, emailBtn,
      websiteBtn, paper;
  Handle<Grid> btnGrid;
  Handle<Toggle> musicToggle, soundToggle, joystickToggle;
  std::string accountId;  // of the cloud copy; empty until the player signs in
};
