// The ant's parcels, and the points that open them.
#include "core/services/event_type.h"
#include "data/player/client_data_util.h"
#include "data/player/net_send.h"
#include "data/player/profile_lists.h"
#include "data/tables/cells.h"
#include "data/tables/item_tables.h"
#include "data/tables/language_manager.h"
#include "data/tables/text_keys.h"
#include "data/tables/tuning.h"
#include "net/services/network_time.h"
#include "ui/menus/menu_parts.h"
#include "ui/widgets/time_util.h"

using namespace Menu;
using GameOldProto::PackageSlot;

namespace {
// One place for a parcel. It remembers the number of its slot and not the slot itself, and
// OpenPackage looks the slot up again in the profile when it is tapped.
class PackageItem : public Component {
 public:
  // Of the closed places only the next one says what opens it.
  void SetData(const PackageSlot& slot, bool canLock) {
    slotId = slot.slot();
    openObj->SetActive(slot.isopen());
    noEmptyObj->SetActive(slot.itemid() != 0);
    emptyTxt->SetActive(slot.itemid() == 0);
    // A closed place shows one of two signs: addObj on the place that is next to be opened,
    // lockObj on those behind it.
    addObj->SetActive(!slot.isopen() && canLock);
    lockObj->SetActive(!slot.isopen() && !canLock);
    if (!slot.isopen()) openDesc->text = Say(Texts::CorksNeeded, {ChestSlotCFG::items[slotId].ParaValue});
    // An empty slot has item id 0, which has no name, price or picture to look up. The old ones
    // stay in the cell, hidden with noEmptyObj.
    if (slot.itemid() == 0) return;
    itemName->text = ItemName(slot.itemid());
    itemCost->text = Say(ItemCFG::items[slot.itemid()].ParamValue);
    ShowItemIcon(itemIcon, slot.itemid());
  }
  void OpenPackage() {
    PackageSlot* slot = Find(Profile().mutable_packagelist(), &PackageSlot::slot, slotId);
    if (!slot || slot->itemid() == 0) return;
    // Compares the points but takes none here; the slot goes on to NetSend.
    if (Profile().packagepoint() < ToUInt(ItemCFG::items[slot->itemid()].ParamValue))
      return ShowToastOfKey(Texts::NotEnoughParcelPoints);
    NetSend::OpenPackage(*slot);
  }
  FIELDS(itemName, itemCost, openDesc, emptyTxt, itemIcon, openObj, noEmptyObj, lockObj, addObj)
  OPERATIONS(OpenPackage)

  uint32_t slotId = 0;

 private:
  Handle<Text> itemName, itemCost, openDesc;
  Handle<Image> itemIcon;
  Handle<Node> emptyTxt, openObj, noEmptyObj, lockObj, addObj;
};

// Shows the parcels and the points that open them. Update writes the points and the countdown,
// while the cells and the number of bottles are written on showing and again when an event tells
// of a change.
class PackageView : public MenuView {
 public:
  void OnShown() override {
    help->SetPage({Texts::ParcelsExplained});
    // Asked for before the first drawing, so that points which came due while the window was
    // closed are counted in it.
    NetSend::GetPackagePoint();
    UpdateData();
    FitList(itemGrid);
    UpdateBottleNum();
    Update();
    heard.Add(EventType::UpdateIteminfo, {this, &PackageView::UpdateBottleNum});
    heard.Add(EventType::UpdatePackageSlot, {this, &PackageView::OnSlotChanged});
    heard.Add(EventType::ShowPackageEffect, {this, &PackageView::ShowOpening});
    Sound(Sounds::Bag);
  }

  void Update() override {
    // This comes before the number is written because SecondsToNextPoint may take a point that is
    // due, which then shows in the same frame. At full points it is not called, so no point is
    // taken from here.
    timePointTxt->text = IsFull() ? "" : Say(Texts::NextPointIn, {TimeUtil::GetTime(SecondsToNextPoint())});
    maxPoint->text = "/" + ParameterText(Tuning::MostParcelPoints);
    reaminPoint->text = std::to_string(Profile().packagepoint());
    // The points may lie above the limit, since IsFull allows for that; the bar then stays at
    // full.
    pointFill->fillAmount =
        std::min(1.f, float(Profile().packagepoint()) / float(ParameterUInt(Tuning::MostParcelPoints)));
  }

  void UseBottle() {
    if (IsFull()) return ShowToastOfKey(Texts::PointsAreFull);
    if (ClientDataUtil::GetItemNum(ItemId::Bottle) == 0)
      return ShowToast(Say(Texts::NotEnoughOf, {ItemName(ItemId::Bottle)}));
    Ask(Say(Texts::UseForPoints, {ItemName(ItemId::Bottle), ItemCFG::items[ItemId::Bottle].ParamValue}), [this] {
      NetSend::UseBottle(ItemId::Bottle);
      UpdateData();
      UpdateBottleNum();
      Sound(Sounds::ItemDrunk);
      ShowEffect("UI_TaskClaim", 2, reaminPoint->node);
    });
  }
  MORE_FIELDS(BaseView, reaminPoint, maxPoint, pointFill, timePointTxt, bottleNum, help, itemPrefab, itemGrid,
              effectPos)
  MORE_OPERATIONS(BaseView, UseBottle)

 private:
  static bool IsFull() { return Profile().packagepoint() >= ParameterUInt(Tuning::MostParcelPoints); }
  // Takes a point that is due. A wait longer than the interval began while the clock was ahead, and begins anew.
  static uint32_t SecondsToNextPoint() {
    std::chrono::seconds interval(ParameterUInt(Tuning::ParcelPointSeconds));
    // A function and not a value, because GetPackagePoint may move the start of the wait, and the
    // return below must read the new one. With an interval of 600 s and a start 100 s ago it gives
    // 500 s.
    auto wait = [&] { return UnpackTime(Profile().packagepointtime()) + interval - NetworkTime::Now(); };
    if (wait() <= Ticks() || wait() > interval) NetSend::GetPackagePoint();
    // A negative wait would turn into a huge unsigned number, so it is held at zero.
    return uint32_t(std::max(wait(), Ticks()) / std::chrono::seconds(1));
  }

  void UpdateData() {
    auto& slots = *Profile().mutable_packagelist();
    // Orders the pointers in the profile's own list, without copying slots. The choice of the next
    // closed place below relies on this order.
    std::sort(slots.pointer_begin(), slots.pointer_end(), [](auto* a, auto* b) { return a->slot() < b->slot(); });
    bool canLock = true;
    Fill(itemList, itemPrefab, slots, [&](PackageItem& cell, const PackageSlot& slot) {
      // Each cell gets what the slot before it left, then leaves whether its own is open. For
      // open, open, closed, closed the cells get true, true, true, false: the third says what
      // opens it, the fourth is locked.
      cell.SetData(slot, std::exchange(canLock, slot.isopen()));
    });
  }
  void OnSlotChanged(const EventData& event) {
    // The cells are filled first, so that the search below meets the present slot numbers.
    UpdateData();
    for (PackageItem* cell : itemList)
      if (cell->slotId == event.data.Get<uint32_t>()) ShowEffect("UI_ChestSlotUnlock", 2, cell->node);
  }
  void ShowOpening(const EventData& event) {
    // The event carries an item id, and the item's SubType picks the effect: SubType 2 plays
    // "UI_OpenBox2".
    ShowEffect("UI_OpenBox" + std::to_string(ItemCFG::items[event.data.Get<uint32_t>()].SubType), 3, effectPos);
    Sound(Sounds::Chest);
  }
  void UpdateBottleNum() { bottleNum->text = std::to_string(ClientDataUtil::GetItemNum(ItemId::Bottle)); }

  Handle<Text> reaminPoint, maxPoint, timePointTxt, bottleNum;
  Handle<Image> pointFill;
  Handle<HelpPanel> help;
  Handle<Node> itemPrefab, effectPos;
  Handle<Grid> itemGrid;
  std::vector<Handle<PackageItem>> itemList;
};
}  // namespace

COMPONENT(PackageItem);
COMPONENT(PackageView);
