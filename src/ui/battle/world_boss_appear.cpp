#include "core/services/event_contents.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "engine/animation/tween.h"
#include "engine/graphics/atlas.h"
#include "engine/routine.h"
#include "engine/ui/text.h"
#include "ui/framework/window_manager.h"
#include "ui/widgets/icons.h"

// The banner of a boss who enters. It holds nobody up and goes by itself. Parameters: the id of his portrait, his name,
// and the id of his row: a lesser one who enters under the id of his elder has a portrait by that.
class WorldBossAppear : public BaseView {
 public:
  Handle<Image> bg, head, guang, text, black;  // strip, portrait, glow, ribbon, shade
  Handle<Image> twinHead;
  Handle<Text> bossName;

  void SetParameters(const Parameters& args) override {
    bossId = args.Get<std::string>(0);
    StopRoutines(this);
    for (auto& part : {black, guang, text, head}) part->node->SetActive(false);
    bg->node->scale = {1, 0.2f, 1};
    text->node->position = {-957, -377, 0};
    bossName->text = args.Get<std::string>(1);
    std::string own = "UI_BossIcon_" + args.Get<std::string>(2, bossId);
    LoadIconInto(*head, "Boss", FindSprite("Boss/" + own) ? own : "UI_BossIcon_" + bossId);
    twinHead->sprite = FindSprite("Boss/UI_BossIcon_" + bossId + "_twin");
    twinHead->node->SetActive(twinHead->sprite != nullptr);
    StartRoutine(this, Play());
  }

  MORE_FIELDS(BaseView, bg, head, guang, text, black, twinHead, bossName)

 private:
  Routine Play() {
    co_await Until([] { return !WindowManager::Instance()->HasWindow(WindowKey::LevelRewardView); });
    Tween::Scale(bg->node, {1, 1}, 0.3f);
    co_await Wait(0.5f);
    for (auto& part : {head, text, black}) part->node->SetActive(true);
    Tween::ShakePosition(head->node, 4, 2, 10);
    Tween::Move(text->node, {179, -177}, 0.2f);
    co_await Wait(0.3f);
    guang->node->SetActive(true);
    Tween::ShakeScale(guang->node, 4, 0.1f, 10);
    co_await Wait(2);
    node->SetActive(false);
    ShowFullBars();
  }

  void ShowFullBars() const {
    EventSystem::DispatchEvent(EventType::UpdateBossHp, BossHealth{.hasJustCome = true});
    if (bossId == "1") EventSystem::DispatchEvent(EventType::UpdateBossShield, 1.f);
    if (bossId == "6") EventSystem::DispatchEvent(EventType::UpdateBoss2Hp, BossHealth{.hasJustCome = true});
  }

  std::string bossId;
};
COMPONENT(WorldBossAppear);
