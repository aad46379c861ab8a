// A hero's talents, in two windows that differ in where the points come from.
#include <numbers>

#include "actors/body/accessory_type.h"
#include "core/services/event_type.h"
#include "data/player/client_data.h"
#include "data/player/net_send.h"
#include "data/player/profile_lists.h"
#include "data/tables/cells.h"
#include "data/tables/hero_tables.h"
#include "data/tables/language_manager.h"
#include "data/tables/shop_tables.h"
#include "data/tables/text_keys.h"
#include "data/tables/tuning.h"
#include "ui/menus/menu_parts.h"
#include "ui/widgets/pop_up.h"

using namespace Menu;
using GameOldProto::ActorTalent;

namespace {
// Returns the hero's own message, not a copy, so changes reach his data. The mutable accessor
// creates the message if he has none yet, and the id is written each time so that a fresh one
// carries it too. The hero must exist, as the result of GetActor is used without a test.
ActorTalent& TalentsOf(uint32_t actorId) {
  ActorTalent& talents = *ClientData::GetActor(actorId)->mutable_actortalent();
  talents.set_actorid(actorId);
  return talents;
}

// A talent that is not in the list has level 0. A stored level above the table's maximum is cut to
// it. The row is taken at id - 1, so the talent ids must run from 1 without gaps in table order.
uint32_t LevelOf(const ActorTalent& talents, uint32_t talentId) {
  const GameOldProto::Talent* talent = Find(talents.talents(), &GameOldProto::Talent::talentid, talentId);
  return talent ? std::min(talent->talentlevel(), TalentNodeCFG::items[talentId - 1].MaxLevel) : 0;
}

// Another version of the game may sell more of them.
uint32_t BoughtPoints(const ActorTalent& talents) {
  // If the table had 10 rows and 12 points were stored, 10 would count.
  return std::min(talents.totaltalentpoint(), uint32_t(TalentPointCFG::items.size()));
}

// Permille rows are handled first, then the two energy types with their own formats; anything else
// is the bare number.
std::string ValueOf(const TalentTreeVo& row) {
  if (row.IsPermille()) return Percent(row.Value);
  if (row.Id == TalentTreeType::AddMaxMpByNum) return Energy(row.Value);
  return row.Id == TalentTreeType::recoverMpPerValue ? EnergyRecovery(row.Value) : std::to_string(row.Value);
}

// Reads the row for this talent and level, so callers pass a level of at least 1 and at most the
// maximum.
std::string EffectOf(const TalentNodeVo& talent, uint32_t level) {
  return Say(talent.Desc, {ValueOf(TalentTreeCFG::items[TableKey(talent.Id, level)])});
}

class SkillTreeTip : public PopUp {
 public:
  void Show(const TalentNodeVo& talent, uint32_t level, Vec3 place) {
    // With a maximum of 5, level 3 shows the effects of 3 and 4. Level 0 shows just that of level
    // 1, titled as the next one, and level 5 just its own, titled as the current one.
    bool hasBoth = level > 0 && level < talent.MaxLevel;
    talentName->text = Say(talent.Name);
    nowLevel->ShowKey(level > 0 ? Texts::Now : Texts::Next);
    nowLevelEffect->text = EffectOf(talent, std::max(level, 1u));
    for (Node* part : {splitImage.Get(), nextLevel.Get(), nextLevelEffect->node}) part->SetActive(hasBoth);
    if (hasBoth) nextLevelEffect->text = EffectOf(talent, level + 1);
    ShowAt(place);
  }
  FIELDS(talentName, nowLevel, nowLevelEffect, nextLevel, nextLevelEffect, splitImage)

 private:
  Handle<Text> talentName, nowLevel, nowLevelEffect, nextLevelEffect;
  Handle<Node> nextLevel, splitImage;
};

class SkillTreeViewItem : public Component {
 public:
  void SetTalentItem(uint32_t heroId, const TalentNodeVo& talent, bool mayLearn) {
    actorId = heroId;
    talentNodeVo = &talent;
    // Kept for ShowTip, and public because TalentTreeView reads it right after this call to choose
    // the icon.
    currLevel = LevelOf(TalentsOf(actorId), talent.Id);
    // One color for a talent not yet learned, one for a full one and one for anything between.
    const char* color = currLevel == 0 ? "#9b8b76" : currLevel == talent.MaxLevel ? "#ffc800" : "#2bff01";
    level->text = Tinted(color, std::to_string(currLevel) + "/" + std::to_string(talent.MaxLevel));
    addBtn->SetActive(mayLearn && currLevel < talent.MaxLevel);
    ShowIcon(talentIcon, talent.Icon);
  }
  void AddTalent() {
    // The label is not changed here: TalentWindow fills the cells anew when it hears
    // UpdateTalentTree.
    NetSend::AddTalentTree(TalentsOf(actorId), talentNodeVo->Id);
    ShowEffect("UI_TalentUpgrade", 1, talentIcon->node);
    Sound(Sounds::Done);
  }
  void ShowTip() { treeTip->Show(*talentNodeVo, currLevel, node->WorldPosition()); }
  FIELDS(level, talentIcon, addBtn, treeTip)
  OPERATIONS(AddTalent, ShowTip)

  Handle<Image> talentIcon;
  uint32_t currLevel = 0;

 private:
  Handle<Text> level;
  Handle<Node> addBtn;
  Maybe<SkillTreeTip> treeTip;
  uint32_t actorId = 0;
  const TalentNodeVo* talentNodeVo = nullptr;
};

// The heroes' tabs, buying points and starting over.
class TalentWindow : public MenuView {
 public:
  void OnShown() override {
    resetCostNum->text = ParameterText(Tuning::TalentResetPrice);
    // Picking a tab sets currActorId before the redraw, because Talents() and all that is built on
    // it look up the hero by that id.
    tabGrid->Show([this](uint32_t actorId) {
      currActorId = actorId;
      OnUpdateTalentView();
    });
    heard.Add(EventType::UpdateTalentTree, {this, &TalentWindow::OnUpdateTalentView});
    HearPurse(&TalentWindow::OnUpdateTalentView);
  }

  void BuyTalentPoint() {
    const TalentPointVo* next = NextPoint();
    // Null means that the table has no further point to sell.
    if (!next) return;
    Pay(Currency::Diamond, next->Cost, [this] {
      // The point is asked for inside the callback handed to Pay, not beside it, so that it stays
      // tied to the payment.
      NetSend::AddTalentPoint(Talents());
      ShowPointsGained({claimOffset, 0});
    });
  }
  void ResetSkillTree() {
    uint32_t fee = ParameterUInt(Tuning::TalentResetPrice);
    // Whoever lacks the fee is sent to the shop at once and never sees the question.
    if (LocalData::Diamond() < fee) return OfferShop(ShopTag::Diamond);
    // The fee is captured by value, so the sum that was named in the question is also the one that
    // is paid.
    Ask(Say(Texts::StartOverForDewdrops, {fee}), [this, fee] {
      Pay(Currency::Diamond, fee, [this] {
        NetSend::ResetTalentTree(Talents());
        ShowPointsGained({});
      });
    });
  }
  MORE_FIELDS(BaseView, tabGrid, talentPrefab, remainPointNum, resetBtn, resetCostNum, buyTalentPointObj, buyDesc,
              buyCostNum, claimOffset)
  MORE_OPERATIONS(BaseView, BuyTalentPoint, ResetSkillTree)

 protected:
  virtual void ShowTalents() = 0;
  ActorTalent& Talents() const { return TalentsOf(currActorId); }
  // After 4 bought points this looks for entry 5. Null once the table ends, which callers use as
  // the sign that all are sold.
  const TalentPointVo* NextPoint() const { return TalentPointCFG::items.Find(Talents().totaltalentpoint() + 1); }

  uint32_t currActorId = 0;
  Handle<Node> talentPrefab, resetBtn;
  Handle<Text> remainPointNum, buyCostNum;
  std::vector<Handle<SkillTreeViewItem>> cells;

 private:
  void OnUpdateTalentView() {
    buyTalentPointObj->SetActive(NextPoint());
    if (NextPoint()) buyCostNum->text = std::to_string(NextPoint()->Cost);
    buyDesc->text = Say(Texts::BuyPoints) +
                    StringUtil::replace(" ({0}/{1})", {BoughtPoints(Talents()), TalentPointCFG::items.size()});
    // Must come last: TalentTreeView writes buyCostNum again in its own color, and the plain price
    // above would overwrite that.
    ShowTalents();
  }
  void ShowPointsGained(Vec2 offset) { ShowEffect("UI_TaskClaim", 2, remainPointNum->node, offset); }

  Handle<HeroTabs> tabGrid;
  Handle<Node> buyTalentPointObj;
  Handle<Text> resetCostNum, buyDesc;
  float claimOffset = 0;  // from the number of points to the glitter of a bought one
};

// The sage's window: every level of the hero is a point, and some talents need others first.
class SkillTreeView : public TalentWindow {
  MORE_FIELDS(TalentWindow, places, threadPrefab)

 private:
  struct Link {
    const TalentNodeVo* talent;
    uint32_t neededId;
  };

  // A hero of level 10 with 2 bought points and talents at levels 3 and 4 has 10 + 2 - 3 - 4 = 5
  // left. Counted in int, so that an excess of spent points goes below zero and ends as 0 instead
  // of wrapping round.
  int Available() const {
    auto points = int(ClientData::GetActor(currActorId)->level() + BoughtPoints(Talents()));
    for (const GameOldProto::Talent& talent : Talents().talents()) points -= int(talent.talentlevel());
    return std::max(points, 0);
  }

  void ShowTalents() override {
    resetBtn->SetActive(!Talents().talents().empty());
    remainPointNum->text = Say(Texts::PointsLeft, {Available()});
    std::vector<const TalentNodeVo*> sorted;
    for (const TalentNodeVo& talent : TalentNodeCFG::items) sorted.push_back(&talent);
    // Stable, so talents with equal Sort keep their table order and with it their places.
    std::stable_sort(sorted.begin(), sorted.end(), [](auto* a, auto* b) { return a->Sort < b->Sort; });
    std::map<uint32_t, Vec2> placeOf;
    std::vector<Link> links;
    Fill(cells, talentPrefab, sorted, [&](SkillTreeViewItem& cell, const TalentNodeVo* talent) {
      // Every needed talent must have at least one level; a talent that needs none stays unlocked.
      // Each need is also noted as a link for the threads below.
      bool isUnlocked = true;
      for (uint32_t neededId : NumbersOf(talent->PreUnlockIds)) {
        isUnlocked &= LevelOf(Talents(), neededId) > 0;
        links.push_back({talent, neededId});
      }
      cell.SetTalentItem(currActorId, *talent, isUnlocked && Available() > 0);
      cell.talentIcon->grey = !isUnlocked;
      // The count of talents placed so far is the index of this one: the third finds 2 entries and
      // takes places[2]. There must be at least as many places as talents, as at() throws beyond
      // the end.
      Vec2 place = places.at(placeOf.size());
      placeOf[talent->Id] = place;
      cell.node->position = {place.x, place.y, 0};
    });
    // Drawn after all cells, because a thread needs the places of both its ends. A needed id that
    // is no talent makes at() throw.
    Fill(threads, threadPrefab, links, [&](Image& thread, const Link& link) {
      Stretch(*thread.node, placeOf.at(link.neededId), placeOf.at(link.talent->Id));
      thread.grey = LevelOf(Talents(), link.neededId) == 0;
    });
  }

  // Puts the thread at its start, turns it towards the end and makes it as long as the way,
  // keeping its thickness. From (0, 0) to (0, 100) this gives 90 degrees and a length of 100.
  static void Stretch(Node& thread, Vec2 from, Vec2 to) {
    Vec2 way = to - from;
    thread.position = {from.x, from.y, 0};
    thread.euler.z = std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>;
    thread.SetSize({Length(way), thread.Size().y});
  }

  std::vector<Vec2> places;  // of the talents, by their column Sort
  Handle<Node> threadPrefab;
  std::vector<Handle<Image>> threads;  // from a talent to those that it opens
};

// Spends bought points only, on any talent.
class TalentTreeView : public TalentWindow {
  MORE_FIELDS(TalentWindow, talentGrid)

 private:
  void ShowTalents() override {
    // Stored points beyond what the table sells do not count here either.
    uint32_t left = std::min(Talents().remaintalentpoint(), BoughtPoints(Talents()));
    // A difference means that points were spent: with 5 in total and 3 left there are 2 to give
    // back.
    resetBtn->SetActive(Talents().totaltalentpoint() != left);
    remainPointNum->node->SetActive(left > 0);
    remainPointNum->text = Say(Texts::PointsLeft, {left});
    // Replaces the plain price from OnUpdateTalentView with a tinted one, which differs when he
    // has too few dewdrops.
    if (const TalentPointVo* next = NextPoint())
      buyCostNum->text = Tinted(LocalData::Diamond() < next->Cost ? "#ff2312" : "#ffffff", next->Cost);
    Fill(cells, talentPrefab, TalentNodeCFG::items, [&](SkillTreeViewItem& cell, const TalentNodeVo& talent) {
      cell.SetTalentItem(currActorId, talent, left > 0);
      // Comes after SetTalentItem, which has just set the usual icon. A talent with levels keeps
      // that one even when no points are left.
      if (cell.currLevel == 0 && left == 0) ShowIcon(cell.talentIcon, talent.IconDisable);
    });
    talentGrid->ResetPosition();
  }

  Handle<Grid> talentGrid;
};
}  // namespace

COMPONENT(SkillTreeTip);
COMPONENT(SkillTreeViewItem);
COMPONENT(SkillTreeView);
COMPONENT(TalentTreeView);
