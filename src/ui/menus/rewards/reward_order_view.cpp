// The wasp's orders: bring something from the runs, and be paid. It hangs over the running game while the hero is near.
#include "core/services/event_type.h"
#include "data/player/client_data_util.h"
#include "data/tables/actor_tables.h"
#include "data/tables/item_tables.h"
#include "data/tables/language_manager.h"
#include "data/tables/text_keys.h"
#include "data/tables/world_tables.h"
#include "engine/random.h"
#include "ui/menus/menu.h"
#include "ui/widgets/item_reward_item.h"

using namespace Menu;

namespace {
// The order lives in the profile as an id, where 0 means none, and a count of what was brought.
// The buttons change these, save, and call UpdateTask, which draws the window anew from the
// profile.
class RewardOrderView : public MenuView {
 public:
  void OnShown() override {
    UpdateTask();
    // What was brought may change while the window hangs over the game, so the whole window is
    // drawn again and not just the tokens.
    HearPurse(&RewardOrderView::UpdateTask);
    heard.Add(EventType::UpdateLanguage, {this, &RewardOrderView::UpdateTask});
  }

  void AccepteOrderClick() {
    if (CurrentOrder()) return;
    if (ClientDataUtil::GetItemNum(ItemId::OrderToken) == 0)
      return ShowToast(Say(Texts::YouNeedMore, {Say(Texts::WaxSeals)}) + " " + Say(Texts::WaxSealsExplained));
    ClientDataUtil::ReduceItmeNum(ItemId::OrderToken, 1);
    // Picks a row by its position and not by its id, so ids may have gaps. No weights are used.
    const RewardOfferVo& order = *(RewardOfferCFG::items.begin() + RandomInt(0, int(RewardOfferCFG::items.size())));
    SetOrder(order.Id);
    Profile().set_rewardoffertaskrate(order.BaseRate);
    // The token is taken and the order and its rate are set before this, so one save holds them
    // together.
    LocalData::SaveUserData();
    UpdateTask();
    Sound(Sounds::Done);
    ShowToastOfKey(Texts::Accepted);
  }
  void GiveUpOrderClick() {
    Ask(Say(Texts::GiveUpThisOrder), [this] {
      // The token that was paid for the order is not given back, and what was brought for it is
      // forgotten.
      SetOrder(0);
      LocalData::SaveUserData();
      UpdateTask();
    });
  }
  void GetRewardClick() {
    const RewardOfferVo* order = CurrentOrder();
    if (!order || !IsFinished(*order)) return ShowToastOfKey(Texts::NotFinishedYet);
    // Cleared before the reward is given, so a second tap finds no order and gets nothing. `order`
    // stays valid, as it points into the table and not into the profile.
    SetOrder(0);
    ClientDataUtil::GetReward(order->Reward);
    LocalData::SaveUserData();
    Windows::Open(WindowKey::ItemRewardView, {order->Reward});
    UpdateTask();
  }
  MORE_FIELDS(BaseView, desc, itemNum, itemIcon, tokenNum, accepteBtn, giveUpBtn, getBtn, taskObj, idleObj, rewardGrid,
              itemRewardItems)
  MORE_OPERATIONS(BaseView, AccepteOrderClick, GiveUpOrderClick, GetRewardClick)

 private:
  static const RewardOfferVo* CurrentOrder() {
    // Null means no order, and callers test for it.
    return Profile().rewardoffertaskid() ? &RewardOfferCFG::items[Profile().rewardoffertaskid()] : nullptr;
  }
  static bool IsFinished(const RewardOfferVo& order) { return Profile().rewardoffertasknum() >= order.ItemNum; }
  static void SetOrder(uint32_t orderId) {
    Profile().set_rewardoffertaskid(orderId);
    // The count starts anew, so that things brought for one order do not count for the next.
    Profile().set_rewardoffertasknum(0);
  }
  static std::string Wording(const RewardOfferVo& order) {
    uint32_t id = order.TaskValueId;
    // TaskValueId is the id of a world or of an actor; IsForWorld says in which table to look.
    return Say(order.Desc, {order.IsForWorld() ? Say(WorldCFG::items[id].WorldName) : Say(ActorCFG::items[id].Name)});
  }

  void UpdateTask() {
    const RewardOfferVo* order = CurrentOrder();
    bool isFinished = order && IsFinished(*order);
    // One of the three buttons is shown at a time: accept without an order, give up while it is
    // unfinished, collect when it is finished.
    accepteBtn->SetActive(!order);
    giveUpBtn->SetActive(order && !isFinished);
    getBtn->SetActive(isFinished);
    idleObj->SetActive(!order);
    taskObj->SetActive(order);
    tokenNum->text = std::to_string(ClientDataUtil::GetItemNum(ItemId::OrderToken));
    desc->text = !order ? Say(Texts::NoOrder) : isFinished ? Say(Texts::Finished) : Wording(*order);
    if (!order) return;
    FillFixed(itemRewardItems, AmountsOf(order->Reward), [](ItemRewardItem& cell, Amount reward) {
      cell.SetData(reward.itemId, reward.count, cell.noName, cell.noEffect);
    });
    rewardGrid->ResetPosition();
    ShowItemIcon(itemIcon, order->ItemId);
    // Held at the goal: 7 brought of 5 wanted reads "5/5".
    itemNum->text =
        std::to_string(std::min(Profile().rewardoffertasknum(), order->ItemNum)) + "/" + std::to_string(order->ItemNum);
  }

  Handle<Text> desc, itemNum, tokenNum;
  Handle<Image> itemIcon;
  Handle<Node> accepteBtn, giveUpBtn, getBtn, taskObj, idleObj;
  Handle<Grid> rewardGrid;
  std::vector<Handle<ItemRewardItem>> itemRewardItems;
};
}  // namespace

COMPONENT(RewardOrderView);
