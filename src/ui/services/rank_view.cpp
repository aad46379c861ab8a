// The daily board: the best hundred, the player's own entry and best record, what the places pay, and when it ends.
#include <unicode/unistr.h>

#include "data/tables/gear_tables.h"
#include "data/tables/home_tables.h"
#include "data/tables/language_manager.h"
#include "data/tables/text_keys.h"
#include "engine/input.h"
#include "engine/time.h"
#include "engine/ui/button.h"
#include "map/level/map_manager.h"
#include "net/services/game_services_client.h"
#include "net/services/network_time.h"
#include "net/services/platform_services_manager.h"
#include "net/services/rank_manager.h"
#include "ui/menus/menu.h"
#include "ui/widgets/scroll_list.h"
#include "ui/widgets/time_util.h"

namespace {
// A record is (level x 100 + sub-level) x 100,000 + 99,999 - seconds.
std::string LevelOfRecord(uint32_t record) {
  // Level 3-7 in 125 seconds is 307 x 100,000 + 99,874 = 30,799,874. Dividing by 10,000,000 gives
  // 3; dividing by 100,000 gives 307, whose last two digits are the 7. Sub-levels therefore have
  // to stay below 100.
  return std::to_string(record / 10'000'000) + "-" + std::to_string(record / 100'000 % 100);
}
// The seconds are kept upside down so that, on the same level, a quicker run is the greater
// number. For 30,799,874 the remainder is 99,874, and 99,999 less that gives back 125.
std::string TimeOfRecord(uint32_t record) { return TimeUtil::GetDate(99'999 - record % 100'000); }
bool HasBoard() { return GameServicesClient::Instance()->IsSetUp(); }

// One row of the board, used for the list, for the pages and for the player's own entry. A null
// entry empties the row by hiding its content, while the row's own node is left to the caller.
class RankItem : public Component {
 public:
  void SetData(const RankData* rankData, int32_t rank) {
    constexpr int longestName = 12;
    content->SetActive(rankData);
    if (!rankData) return;
    // Rows are used again for other players, so the old picture is hidden first. A dress id that
    // the table doesn't know then leaves no face instead of a stranger's.
    icon->node->SetActive(false);
    if (const DressVo* dress = DressCFG::items.Find(rankData->DressId)) Menu::ShowBigIcon(icon, dress->BigIcon);
    // The first three places have an object of their own instead of a number. Any other rank, 0
    // included, is written out.
    rankTxt->text = rank >= 1 && rank <= 3 ? "" : std::to_string(rank);
    rank1Obj->SetActive(rank == 1);
    rank2Obj->SetActive(rank == 2);
    rank3Obj->SetActive(rank == 3);
    mySelf->SetActive(rankData->UserId == GameServicesClient::Instance()->playerId());
    // The length is counted in UTF-16 units, not in bytes: twelve Chinese characters take 36 bytes
    // in UTF-8 but count as 12 and fit. A character outside the basic plane, such as most emoji,
    // counts as two.
    bool fits = icu::UnicodeString::fromUTF8(rankData->NickName).length() <= longestName;
    userName->text = fits ? rankData->NickName : "******";
    timerTxt->text = TimeOfRecord(rankData->Record);
    levelTxt->text = LevelOfRecord(rankData->Record);
  }
  FIELDS(rankTxt, userName, levelTxt, timerTxt, icon, detail, mySelf, rank1Obj, rank2Obj, rank3Obj, content)

 private:
  Handle<Text> rankTxt, userName, levelTxt, timerTxt;
  Handle<Image> icon;
  Handle<Node> detail, mySelf, rank1Obj, rank2Obj, rank3Obj, content;
};

class RankRewardItem : public Component {
 public:
  void SetData(const RankRewardVo& band) {
    // A band whose two ends are equal is written as a single number; otherwise both go into the
    // text, RankMax first.
    bool isOnePlace = band.RankMax == band.RankMin;
    rankTxt->text = isOnePlace ? std::to_string(band.RankMax) : Say(Texts::PlaceFromTo, {band.RankMax, band.RankMin});
    rewardNum->text = std::to_string(band.RewardNum);
    Menu::ShowItemIcon(rewardIcon, band.RewardId);
  }
  FIELDS(rankTxt, rewardNum, rewardIcon)

 private:
  Handle<Text> rankTxt, rewardNum;
  Handle<Image> rewardIcon;
};

// Opening the view fills it with what is already known and asks for the list if the last answer is
// old enough. The answer arrives in GetRankList, which stores it and rebuilds the scroll list, and
// that calls back into OnItemRender for its rows. The player's own entry and record come from
// elsewhere and don't wait for the list.
class RankView : public MenuView {
 public:
  void OnCreated() override;
  void OnShown() override;
  void Update() override;

  void StartDungeon() { MapManager::EnterRoguelike(false); }
  void ShowReward() { rewardObj->SetActive(true); }
  void CloseReward() { rewardObj->SetActive(false); }
  void PrePage() { TurnTo(currIndex - 1); }
  void NextPage() { TurnTo(currIndex + 1); }

  MORE_FIELDS(BaseView, rankTxt, nameTxt, levelTxt, timeTxt, detailTxt, descTxt, startTxt, recordTitle, recordLevelTxt,
              recordLevelValue, recordTimeTxt, recordTimeValue, rewardTitle, rewardDesc, rewardRankTxt, rewardTxt,
              scrollList, rewardBtn, rewardGrid, rewardObj, rewardBg, rankRewardItems, content, connecting, preBtn,
              nextBtn, rankGrid, rankItems, myRankItem, emptyTxt)
  MORE_OPERATIONS(BaseView, StartDungeon, ShowReward, CloseReward, PrePage, NextPage)

 private:
  static constexpr int rowsPerPage = 8;

  void ShowCaptions();
  void ShowBands();
  void UpdateRankInfo();
  void UpdateMyRankItem();
  void UpdateTime();
  void AskForList();
  void GetRankList(std::optional<std::vector<RankData>> list);
  void OnItemRender(int index, RankItem& row) {
    // An index past the end passes null, which empties the row, so callers may ask for more rows
    // than there are entries. Places count from 1, indexes from 0.
    row.SetData(index < Count() ? &(*rankDatas)[size_t(index)] : nullptr, index + 1);
  }
  void TurnTo(int page);
  void OnUpdateData();
  int Count() const { return rankDatas ? int(rankDatas->size()) : 0; }
  // Rounds up and then counts from 0: 17 entries give 24 / 8 - 1 = 2, the third page. An empty
  // list gives -1, so TurnTo refuses even page 0.
  int LastPage() const { return (Count() + rowsPerPage - 1) / rowsPerPage - 1; }

  Handle<Text> rankTxt, nameTxt, levelTxt, timeTxt, detailTxt, descTxt, startTxt, recordTitle, recordLevelTxt,
      recordLevelValue, recordTimeTxt, recordTimeValue, rewardTitle, rewardDesc, rewardRankTxt, rewardTxt, emptyTxt;
  Handle<ScrollList> scrollList;
  Handle<Node> rewardBtn, rewardObj, rewardBg, content, connecting;
  Handle<Grid> rewardGrid, rankGrid;
  Handle<Button> preBtn, nextBtn;
  std::vector<Handle<RankRewardItem>> rankRewardItems;
  std::vector<Handle<RankItem>> rankItems;
  Handle<RankItem> myRankItem;
  int currIndex = 0;
  double deadLine = 0;                             // seconds until the board begins anew
  std::optional<std::vector<RankData>> rankDatas;  // none before the first answer
  double timeCd = 0, getRankTime = -1;             // engine times of the next tick, and of the next request
};

void RankView::OnCreated() {
  // The scroll list hands over bare nodes, so the RankItem is looked up on the node at each
  // rendering.
  scrollList->onItemRender = [this](int index, Node* row) { OnItemRender(index, *row->Get<RankItem>()); };
}

void RankView::OnShown() {
  DateTime now = NetworkTime::Now();
  // Time left until the next midnight of the network clock: at 22:30:00 it is 5,400 seconds. It is
  // worked out anew at each opening, and Update only counts it down in between.
  deadLine = std::chrono::duration<double>(floor<std::chrono::days>(now) + std::chrono::days(1) - now).count();
  UpdateTime();
  ShowCaptions();
  ShowBands();
  CloseReward();
  UpdateRankInfo();
  PlatformServicesManager::LogEvent("OpenRankView");
  // Only before the first answer is the connecting sign shown. Later openings show the old list at
  // once, while a new one may be on its way.
  content->SetActive(rankDatas.has_value());
  connecting->SetActive(!rankDatas);
  UpdateMyRankItem();
  // The initial -1 lets the first opening ask. After that an answer, good or bad, blocks new
  // requests for ten seconds.
  if (Time::now > getRankTime) AskForList();
  RankManager::GetRankReward();
}

void RankView::Update() {
  // Any press closes the reward sheet, wherever it lands.
  if (Input::PointerDown()) CloseReward();
  if (Time::now <= timeCd) return;
  // The lines below run about once a second, however many frames are drawn.
  timeCd = Time::now + 1;
  if (deadLine > 0) deadLine -= 1;
  UpdateTime();
}

void RankView::ShowCaptions() {
  const std::pair<Text*, const char*> captions[] = {{rankTxt, Texts::BoardPlace},
                                                    {nameTxt, Texts::BoardName},
                                                    {levelTxt, Texts::BoardLevel},
                                                    {timeTxt, Texts::Time},
                                                    {startTxt, Texts::StartRanked},
                                                    {detailTxt, Texts::Details},
                                                    {recordTitle, Texts::MyBest},
                                                    {recordLevelTxt, Texts::MyBestLevel},
                                                    {recordTimeTxt, Texts::MyBestTime},
                                                    {rewardTitle, Texts::Rewards},
                                                    {rewardDesc, Texts::BestAreRewardedAtMidnight},
                                                    {rewardRankTxt, Texts::RewardedPlace},
                                                    {rewardTxt, Texts::Reward}};
  for (auto [label, key] : captions) label->ShowKey(key);
}

void RankView::ShowBands() {
  Menu::FillFixed(rankRewardItems, RankRewardCFG::items, [](RankRewardItem& cell, auto& band) { cell.SetData(band); });
  // The sheet grows with the table: each band adds one rewardGrid->width to the height, on top of
  // a fixed 280.
  rewardBg->SetSize({700, rewardGrid->width * float(RankRewardCFG::items.size()) + 280});
  rewardGrid->ResetPosition();
  rewardBtn->SetActive(HasBoard());
}

void RankView::UpdateRankInfo() {
  // A record of 0 means that none has been set; it must not reach the two functions, which would
  // read it as level 0-0 in 99,999 seconds.
  uint32_t record = Profile().levelrecord();
  recordLevelValue->text = record ? LevelOfRecord(record) : Say(Texts::NoneYet);
  recordTimeValue->text = record ? TimeOfRecord(record) : Say(Texts::NoneYet);
}

void RankView::UpdateMyRankItem() {
  // The own entry is kept by RankManager and carries its place in SortId, so it can be shown even
  // when the player isn't among those listed.
  const std::optional<RankData>& own = RankManager::myRankData;
  myRankItem->node->SetActive(own.has_value());
  if (own) myRankItem->SetData(&*own, own->SortId);
}

void RankView::UpdateTime() {
  // The line is blank without a board, and also once the countdown has reached 0.
  descTxt->text = HasBoard() && deadLine > 0 ? Say(Texts::NewBoardIn) + TimeUtil::GetDayDate(uint32_t(deadLine)) : "";
}

void RankView::AskForList() {
  // The answer may come after the view is gone. The callback therefore holds a handle that it can
  // test, not a bare this.
  RankManager::GetLevelRecords([self = Handle<RankView>(this)](std::optional<std::vector<RankData>> list) {
    if (self) self->GetRankList(std::move(list));
  });
}

// After a failure the old list stays.
void RankView::GetRankList(std::optional<std::vector<RankData>> list) {
  // The reason is chosen on every answer but seen only if the list is empty. A missing board comes
  // first, since the request can't succeed without one; then an answer without entries is told
  // from a failed request.
  emptyTxt->ShowKey(!HasBoard() ? Texts::NoBoard : list ? Texts::BoardIsEmpty : Texts::CouldNotLoad);
  getRankTime = Time::now + 10;
  // A failure with nothing stored yet still stores an empty list. The lines below read rankDatas
  // without a check and depend on that, and later openings no longer show the connecting sign.
  if (list || !rankDatas) rankDatas = std::move(list).value_or(std::vector<RankData>());
  connecting->SetActive(false);
  content->SetActive(true);
  emptyTxt->node->SetActive(rankDatas->empty());
  // The count has to be set before the rebuild, which draws rows by it.
  scrollList->SetChildCount(Count());
  scrollList->ReBuild(true);
}

void RankView::TurnTo(int page) {
  // Refusing pages out of range here lets PrePage and NextPage step blindly.
  if (page < 0 || page > LastPage()) return;
  currIndex = page;
  OnUpdateData();
}

void RankView::OnUpdateData() {
  // Page 2 starts at index 16. With 18 entries its first two rows are filled, and the others are
  // hidden and emptied.
  int index = currIndex * rowsPerPage;
  for (RankItem* row : rankItems) {
    row->node->SetActive(index < Count());
    OnItemRender(index++, *row);
  }
  rankGrid->ResetPosition();
  preBtn->interactable = currIndex > 0;
  nextBtn->interactable = currIndex < LastPage();
}

COMPONENT(RankItem);
COMPONENT(RankRewardItem);
COMPONENT(RankView);
}  // namespace
