// The hero has fallen: he may go on for a ticket, diamonds or an advert, until the countdown makes him retreat.
#pragma once
#include "engine/routine.h"
#include "ui/menus/menu.h"

class LevelResultView : public Hearing<BaseView> {
 public:
  Handle<Text> diamondNum, reviveTicketNum, reviveCountTip, ticDown, revieCostNum;
  Handle<Text> revieBtnTxt, adsBtnTxt, retreatTxt, wayBack;
  Handle<Image> revieCostIcon;
  Handle<Node> adsBtn, revieBtn, costShow;
  Handle<Grid> btnGrid;

  void RevieByDiamond();  // or by tickets, if he has enough
  void RevieByAds();
  void OnRetreat();
  void UpdateData();
  void UpdateMoney();

  void OnShown() override;
  void OnHidden() override;
  void Update() override;

  MORE_FIELDS(BaseView, diamondNum, reviveTicketNum, reviveCountTip, ticDown, revieCostNum, revieBtnTxt, adsBtnTxt,
              retreatTxt, wayBack, revieCostIcon, adsBtn, revieBtn, costShow, btnGrid)
  MORE_OPERATIONS(BaseView, RevieByDiamond, RevieByAds, OnRetreat)

 private:
  Routine TimeCountDown(uint32_t totalTime);
  Routine LetGoOfButtons();
  void SendRevive(GameOldProto::ReviveType type);
  void EnterLevelResultDetail();

  bool isAsked = false;  // his revival is on its way, and comes with a later frame
};
