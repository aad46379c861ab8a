// What the altar's elements have added to the hero's health and attack, in whole percent.
#include "actors/body/actor_data.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "data/player/client_data.h"
#include "engine/ui/image.h"
#include "ui/widgets/digits.h"
#include "ui/widgets/grid.h"

namespace {
// One bonus, shown as a row of digit pictures.
class BattleAddShowItem : public Component {
 public:
  void SetNum(uint32_t count) {
    ShowDigits(numSprite, count, "MainTexture", "Num_ELnum_0");
    // Another number may have more or fewer digits, so they are laid out again.
    grid->ResetPosition();
  }
  FIELDS(grid, numSprite)

 private:
  Handle<Grid> grid;
  std::vector<Handle<Image>> numSprite;
};

class BattleAddShow : public Component {
 public:
  void OnShown() override {
    events.Add(EventType::ElementUpgrade, {this, &BattleAddShow::OnUpdateLevel});
    // Upgrades that came while this was hidden went unheard, so the values are read afresh.
    OnUpdateLevel();
  }
  void OnHidden() override { events.Clear(); }
  FIELDS(grid, showItemHp, showItemAttack)

 private:
  // Without a hero both bonuses count as 0, which hides them.
  void OnUpdateLevel() {
    Ptr<ActorData> hero = ClientData::actorData;
    ShowBonus(*showItemHp, hero ? hero->AddMaxHpByPercent : 0);
    ShowBonus(*showItemAttack, hero ? hero->AddAttackByPercent : 0);
    // Comes last, when both items have been switched on or off.
    grid->ResetPosition();
  }
  static void ShowBonus(BattleAddShowItem& item, uint32_t thousandths) {
    item.node->SetActive(thousandths != 0);
    // 125 thousandths show as 12: the division drops the half percent.
    item.SetNum(thousandths / 10);
  }

  Handle<Grid> grid;
  Handle<BattleAddShowItem> showItemHp, showItemAttack;
  EventSubscriptions events;
};

COMPONENT(BattleAddShowItem);
COMPONENT(BattleAddShow);
}  // namespace
