// One hero of the camp: what he can do, and the button that unlocks or chooses him.
#include "actors/body/actor_data.h"
#include "actors/buffs/buff_type.h"
#include "actors/hero/actor_player.h"
#include "core/services/event_type.h"
#include "data/player/client_data.h"
#include "data/player/net_send.h"
#include "data/tables/cells.h"
#include "data/tables/hero_tables.h"
#include "data/tables/language_manager.h"
#include "data/tables/text_keys.h"
#include "engine/routine.h"
#include "ui/menus/hero/dress_tip.h"
#include "ui/menus/menu_parts.h"

using namespace Menu;

namespace {
// SetParameters picks the hero, and UpdateData stores his two table rows, which everything else
// here reads. Unlock only sends requests; the window changes when the success events come back,
// redrawing after an unlock and closing after a change of hero.
class ActorView : public MenuView {
 public:
  void OnShown() override {
    heard.Add(EventType::UnlockRoleSuccess, {this, &ActorView::OnUnlockSuccess});
    heard.Add(EventType::ChangeRoleSuccess, {this, &ActorView::OnChangeRoleSuccess});
    // A change of the balance can only alter whether the price is affordable, so just the price
    // area is drawn again.
    HearPurse(&ActorView::ShowPriceArea);
  }
  void SetParameters(const Parameters& args) override { UpdateData(ToUInt(args.Get<std::string>(0))); }
  void Close() override {
    Sound(Sounds::Leave);
    MenuView::Close();
  }

  // One button serves both purposes: it chooses a hero who is owned or free, and starts the
  // purchase of one who is not.
  void Unlock() {
    HideDialog();
    Sound(Sounds::Press);
    // Copied, so that the request sent after payment names this hero and does not depend on the
    // window's state.
    uint32_t actorId = currActorVo->Id;
    if (ClientData::GetActor(actorId) || currPlayerVo->UnlockType == HeroPrice::Free) return Choose(actorId);
    if (currPlayerVo->UnlockType == HeroPrice::NotObtainable) return ShowToastOfKey(Texts::NotOpenYet);
    // Empty for an unlock type that is not paid from the purse; then nothing is charged or sent.
    std::optional<Currency> currency = PaidIn();
    auto unlock = [actorId] { NetSend::UnlockRole(actorId); };
    // UnlockValue is text and becomes a number here. Pay runs unlock only if the balance covers
    // it, and offers the shop otherwise.
    if (currency) Pay(*currency, ToUInt(currPlayerVo->UnlockValue), unlock, "UnlockActor");
  }
  MORE_FIELDS(BaseView, playerName, playerDesc, playerLevel, playerHp, playerSpeed, playerEnergy, playerWeak, chargeTxt,
              playerDialog, playerLockedTxt, unlockBtnTxt, costObj, costNum, costIcon, playerIcon, playerBagIcon,
              unlockBtn, playedTxt, tipObj, playerDialogs)
  MORE_OPERATIONS(BaseView, Unlock)

 private:
  // Used both for showing the price and for charging it, so the two agree on the currency.
  std::optional<Currency> PaidIn() const {
    if (currPlayerVo->UnlockType == HeroPrice::Diamonds) return Currency::Diamond;
    if (currPlayerVo->UnlockType == HeroPrice::ElementEnergy) return Currency::ElementEnergy;
    return {};
  }

  // A free hero joins the profile here: nobody can be played without a record and a weapon.
  static void Choose(uint32_t actorId) {
    NetSend::UnlockRole(actorId);
    // Done before the change of hero, while actorPlayer is still the one that carries the buffs.
    ClientData::actorPlayer->RemoveAllBuff(RemoveBuffType::DieAndPass);
    NetSend::ChangeRole(actorId);
  }

  void UpdateData(uint32_t actorId) {
    currActorVo = &ActorCFG::items[actorId];
    currPlayerVo = &PlayerCFG::items[actorId];
    // Null for a hero without a record in the profile, who is then shown at level 1.
    Ptr<GameOldProto::Actor> owned = ClientData::GetActor(actorId);
    const DressVo& dress = ClientData::DressOf(actorId);
    // The hero in play cannot be chosen again: he gets the note in playedTxt instead of the
    // button.
    unlockBtn->SetActive(actorId != ClientData::actorData->cfgId);
    playedTxt->SetActive(!unlockBtn->IsActiveSelf());
    ShowTexts(*currActorVo, owned ? owned->level() : 1);
    HideDialog();
    ShowBigIcon(playerIcon, dress.ShowIcon);
    tipObj->Show(dress);
    playerBagIcon->sprite = FindSprite("Texture/BigIcon/UI_RIDecoLeft" + std::to_string(actorId));
    // Not each hero needs a picture of this kind; without a sprite the node is switched off.
    playerBagIcon->node->SetActive(playerBagIcon->sprite);
    ShowPriceArea();
  }

  void ShowTexts(const ActorVo& hero, uint32_t level) {
    playerName->text = Say(hero.Name);
    // The text id is reckoned from the hero's id: hero 3 reads text 130003. The weakness below
    // works alike, with 2 giving 100002.
    playerDesc->text = Say(hero.Id + 130000);
    playerLevel->text = std::to_string(level);
    playerHp->text = std::to_string(hero.MaxHp);
    playerSpeed->text = Percent(hero.MoveSpeed);
    playerEnergy->text = Energy(hero.MaxMp);
    playerWeak->text = Say(ToUInt(hero.WeaknessAttribute) + 100000);
    chargeTxt->text = EnergyRecovery(hero.RecoverMp);
    playerDialog->text = Say(currPlayerVo->Dialogue);
  }

  void ShowPriceArea() {
    uint32_t type = currPlayerVo->UnlockType;
    // A free hero counts as his even before the profile has a record of him, which Choose asks for
    // later.
    bool isHis = type == HeroPrice::Free || (ClientData::GetActor(currActorVo->Id) && type != HeroPrice::NotObtainable);
    playerLockedTxt->SetActive(!isHis);
    // Black turns the picture of a locked hero into a silhouette.
    playerIcon->color = isHis ? Color{1, 1, 1, 1} : Color{0, 0, 0, 1};
    unlockBtnTxt->ShowKey(isHis                              ? Texts::Choose
                          : type == HeroPrice::NotObtainable ? Texts::NotOpenYet
                                                             : Texts::UnlockHero);
    std::optional<Currency> currency = PaidIn();
    costObj->SetActive(!isHis && currency);
    if (isHis || !currency) return;
    uint32_t price = ToUInt(currPlayerVo->UnlockValue);
    // A balance equal to the price is enough, the same rule that Pay follows.
    costNum->Show(price, Balance(*currency) >= price);
    ShowIcon(costIcon, currency == Currency::Diamond ? "Icon_Diamond" : "Icon_ElementChipSmall", "MainTexture");
  }

  void OnUnlockSuccess(const EventData& event) {
    // The event names the hero it is about; news of another one leaves this window alone.
    if (event.data.Get<uint32_t>() != currActorVo->Id) return;
    // Runs before the dialog is started, because UpdateData hides the speech bubbles.
    UpdateData(currActorVo->Id);
    Sound(Sounds::HeroJoins);
    ShowEffect("UI_UnlockRole", 2, playerIcon->node);
    StartRoutine(this, ShowDialog());
  }
  void OnChangeRoleSuccess(const EventData& event) {
    if (event.data.Get<uint32_t>() == currActorVo->Id) Close();
  }

  Routine ShowDialog() {
    co_await Wait(0.5f);
    playerDialog->node->SetActive(true);
    // Ids count from 1 and bubbles from 0. With 6 bubbles hero 2 gets min(6, 2) - 1 = 1, and hero
    // 9 gets min(6, 9) - 1 = 5, the last.
    playerDialogs.at(std::min<size_t>(playerDialogs.size(), currActorVo->Id) - 1)->SetActive(true);
  }
  void HideDialog() {
    playerDialog->node->SetActive(false);
    // Clears all bubbles, so it need not know which one was open.
    for (Node* bubble : playerDialogs) bubble->SetActive(false);
  }

  Handle<Text> playerName, playerDesc, playerLevel, playerHp, playerSpeed, playerEnergy, playerWeak, chargeTxt;
  Handle<Text> playerDialog, unlockBtnTxt;
  Handle<NeedAmount> costNum;
  Handle<Image> costIcon, playerIcon, playerBagIcon;
  Handle<Node> playerLockedTxt, costObj, unlockBtn, playedTxt;
  Handle<DressTip> tipObj;
  std::vector<Handle<Node>> playerDialogs;  // speech bubbles by hero; the last one serves all further heroes
  // Both rows are null until UpdateData sets them together, and the other methods read them
  // unchecked, so it has to run first.
  const ActorVo* currActorVo = nullptr;
  const PlayerVo* currPlayerVo = nullptr;
};
}  // namespace

COMPONENT(DressTip);
COMPONENT(ActorView);
