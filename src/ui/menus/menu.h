// What the menus have in common: their base, their words, their prices, their pictures and their lists.
#pragma once
#include "core/services/event_system.h"
#include "core/services/window_key.h"
#include "data/player/date_time.h"
#include "data/player/local_data.h"
#include "data/tables/item_tables.h"
#include "data/tables/sounds.h"
#include "data/tables/string_util.h"
#include "data/tables/toast.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/framework/base_view.h"
#include "ui/widgets/grid.h"

enum class ShopTag : uint32_t;

extern const std::array<const char*, 2> purseChanges;  // events

// A window or a part of one that hears events while it is shown: it adds to `heard` in OnShown.
template <class Base = Component>
class Hearing : public Base {
 public:
  void OnHidden() override { heard.Clear(); }

 protected:
  // Whatever shows what he can pay shows it again when his purse changes, also in a window that covers this one.
  template <class View>
  void HearPurse(void (View::*show)()) {
    for (const char* change : purseChanges) heard.Add(change, {static_cast<View*>(this), show});
  }
  EventSubscriptions heard;
};

// A window that hears events and knows how to close itself.
class MenuView : public Hearing<BaseView> {
 public:
  void Close() override;
};

// What prices are paid in, by item id.
enum class Currency : uint32_t { Diamond = ItemId::Diamond, ElementEnergy = ItemId::ElementEnergy };

namespace Menu {
std::string ItemName(uint32_t itemId);
std::string ItemDescription(uint32_t itemId);
std::string Percent(uint32_t permille);  // as the language writes it: "2.5%", "2,5 %"
// In points, as the bar over the hero's head shows it: "1", "0.5", "0,5".
std::string Energy(uint32_t mp);
std::string EnergyRecovery(uint32_t mpPerSecond);
void Sound(const std::string& audioKey);  // every time, where a battle plays equal sounds of one moment only once

// A question with OK and Cancel.
void Ask(const std::string& question, std::function<void()> ok);
Ticks UntilFreeParcel();  // that the shop gives away
// "Too little essence. Visit the shop?", or the same for the shelves Diamond and ExChange. The only dewdrops in the
// shop are those of its free parcel: while that is not to be had, the question also says when.
void OfferShop(ShopTag shelf);
uint32_t Balance(Currency currency);
// Takes the price and delivers, in one step; then tells those who show his purse, and analytics the reason, if there is
// one. Who has too little keeps it and is offered the shop. Call it when OK is pressed, not when the question opens;
// `deliver` saves.
void Pay(Currency currency, uint32_t price, const std::function<void()>& deliver, const char* reason = nullptr);
// Only shows; the caller grants.
void ShowReward(uint32_t itemId, uint32_t count);
// The same for what may come when he has already set out: he sees it when he is home again.
void ShowRewardAtHome(uint32_t itemId, uint32_t count);

// An amount of an item as tables write it: "4_150", and several with "|" between.
struct Amount {
  uint32_t itemId = 0, count = 0;
};
inline Amount surprise;  // his already, but no purse gives it away yet
uint32_t ShownBalance(Currency currency);
Amount AmountOf(std::string_view text);
std::vector<Amount> AmountsOf(std::string_view text);
std::vector<Amount> InsideOf(uint32_t itemId);  // a gift; nothing for other things
std::vector<uint32_t> NumbersOf(std::string_view text, char mark = ',');

// These also show the image.
void ShowIcon(Image* image, const std::string& name, const std::string& atlas = "ItemIcon");
void ShowItemIcon(Image* image, uint32_t itemId);
void ShowBigIcon(Image* image, const std::string& name);
// The living figure of a dress, in place of what stood below `root`.
Node* ShowFigure(Node* root, uint32_t dressId);
// An effect over all else in a window, where a node of it stands now.
void ShowEffect(const std::string& name, float seconds, const Node* place, Vec2 offset = {});
// Moves the frame that the cells of a list share onto one of them.
void Mark(Node* marker, Node* cell);

// A cell for every row. Missing ones are copied from the hidden pattern, beside it; those left over are hidden.
template <class Cell, class Rows, class Show>
void Fill(std::vector<Handle<Cell>>& cells, Node* pattern, const Rows& rows, Show show) {
  for (Cell* cell : cells) cell->node->SetActive(false);
  size_t index = 0;
  for (auto&& row : rows) {
    if (index == cells.size()) cells.push_back(Prefab::Copy(pattern)->template Get<Cell>());
    Cell& cell = *cells[index++];
    cell.node->SetActive(true);
    show(cell, row);
  }
}
// The same with the cells that the layout has; rows beyond them are not shown.
template <class Cell, class Rows, class Show>
void FillFixed(const std::vector<Handle<Cell>>& cells, const Rows& rows, Show show) {
  auto row = std::begin(rows);
  for (Cell* cell : cells) {
    cell->node->SetActive(row != std::end(rows));
    if (row != std::end(rows)) show(*cell, *row++);
  }
}
// Lays out a grid in a scroll view and makes room for its lines.
void FitList(Grid* grid, bool backToTop = true);
}  // namespace Menu
