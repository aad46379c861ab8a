// Swaps one kind of item for another, as a row of the shop says.
#include "core/services/event_type.h"
#include "data/player/client_data_util.h"
#include "data/tables/cells.h"
#include "data/tables/language_manager.h"
#include "data/tables/shop_tables.h"
#include "data/tables/text_keys.h"
#include "engine/ui/button.h"
#include "ui/menus/menu.h"

using namespace Menu;

namespace {
// In the row, CostType is the item given, Parameter the id of the item received, and Price how
// many are given for one. SetParameters must set the row before a button or a change of the purse
// uses it.
class ExChangeView : public MenuView {
 public:
  void OnShown() override { HearPurse(&ExChangeView::ShowOwned); }
  void SetParameters(const Parameters& args) override {
    shopVo = args.Get<const ShopVo*>(0);
    ShowItemIcon(givenIcon, shopVo->CostType);
    ShowItemIcon(takenIcon, Received());
    ShowOwned();
    SetCount(0);
  }
  void AddNum() { currNum < maxNum ? SetCount(currNum + 1) : SayTooFew(); }
  void ReduceNum() {
    if (currNum == 0) return;
    SetCount(currNum - 1);
    // SetCount has just written the sentence with zeros in it; at nothing chosen it is taken away.
    if (currNum == 0) desc->text = "";
  }
  void ExChange() {
    if (currNum == 0) return;
    uint32_t need = currNum * shopVo->Price;
    // Asked again, because the purse may have shrunk after the count was chosen: ShowOwned lowers
    // maxNum but leaves currNum as it is.
    if (ClientDataUtil::GetItemNum(shopVo->CostType) < need) return SayTooFew();
    ClientDataUtil::ReduceItmeNum(shopVo->CostType, need);
    ClientDataUtil::AddItmeNum(Received(), currNum);
    LocalData::SaveUserData();
    // Sent after the save, when both amounts have changed, so that listeners read the finished
    // swap.
    EventSystem::DispatchEvent(EventType::UpdateIteminfo);
    EventSystem::DispatchEvent(EventType::UpdateItem);  // it may have been a syrup
    ShowReward(Received(), currNum);
    Close();
  }
  MORE_FIELDS(BaseView, desc, exchangeNum, givenIcon, takenIcon, givenNum, takenNum, exchangeBtn)
  MORE_OPERATIONS(BaseView, AddNum, ReduceNum, ExChange)

 private:
  uint32_t Received() const { return ToUInt(shopVo->Parameter); }
  void ShowOwned() {
    uint32_t owned = ClientDataUtil::GetItemNum(shopVo->CostType);
    // Whole swaps: 17 owned at a price of 5 allow 3. A price of 0 allows none, which also avoids
    // dividing by zero.
    maxNum = shopVo->Price ? owned / shopVo->Price : 0;
    givenNum->text = std::to_string(owned);
    takenNum->text = std::to_string(ClientDataUtil::GetItemNum(Received()));
  }
  void SayTooFew() const { ShowToast(Say(Texts::NotEnoughOf, {ItemName(shopVo->CostType)})); }
  void SetCount(uint32_t count) {
    currNum = count;
    // At zero the button is dead, and ExChange returns at once as well.
    exchangeBtn->interactable = count != 0;
    exchangeNum->text = std::to_string(count);
    desc->text = Say(Texts::Exchange, {shopVo->Price * count, ItemName(shopVo->CostType), count, ItemName(Received())});
  }

  Handle<Text> desc, exchangeNum, givenNum, takenNum;
  Handle<Image> givenIcon, takenIcon;
  Handle<Button> exchangeBtn;
  const ShopVo* shopVo = nullptr;
  uint32_t maxNum = 0, currNum = 0;
};
}  // namespace

COMPONENT(ExChangeView);
