#include "ui/world/head_bar.h"

#include "data/tables/language_manager.h"
#include "engine/animation/tween.h"
#include "engine/random.h"
#include "engine/time.h"
#include "ui/framework/base_view.h"
#include "ui/world/camera_util.h"

COMPONENT(HeadBar);

// A text keeps its place over the world while the camera moves on. It makes way for the next ones of the same bar: it
// keeps a line above them, and goes when the pile is full.
class FloatingText : public Component {
 public:
  Vec3 place;
  Handle<FloatingText> next;

  void LateUpdate() override {
    constexpr int mostInPile = 3;
    if (Followers() >= mostInPile) return node->Destroy();
    node->SetWorldPosition(ScreenPlace());
  }

 private:
  int Followers() const { return next ? 1 + next->Followers() : 0; }
  float HalfLine() const { return 0.45f * node->Get<Text>()->look.size * node->scale.y; }
  Vec3 ScreenPlace() const {
    Vec3 at = CameraUtil::WorldToScreenPoint(place);
    if (next) at.y = std::max(at.y, next->ScreenPlace().y + next->HalfLine() + HalfLine());
    return at;
  }
};

namespace {
constexpr double secondsBetweenTexts = 0.07;
constexpr float riseSeconds = 0.4f;

// How a kind of text moves; times in seconds, the way in world units.
struct Flight {
  float side, lowest, highest;
  float punch, punchSeconds, punchDelay;
  float fadeDelay, fadeSeconds, life;
};
constexpr Flight heal{0, 0.2f, 0.2f, 1, 0, 0, 0.4f, 0.2f, 0.6f};
constexpr Flight hit{0.1f, 0.18f, 0.22f, 1.4f, 0.1f, 0, 0.6f, 0.2f, 0.8f};
constexpr Flight criticalHit{0.1f, 0.18f, 0.22f, 1.5f, 0.06f, 0.45f, 0.45f, 0.1f, 0.6f};
constexpr Flight refusedHit{0.1f, 0.18f, 0.25f, 1.6f, 0.2f, 0, 0.7f, 0.3f, 1};

const Flight& FlightOf(HurtingWordType type) {
  switch (type) {
    case HurtingWordType::AddHp:
      return heal;
    case HurtingWordType::Normal:
      return hit;
    case HurtingWordType::Critical:
      return criticalHit;
    default:
      return refusedHit;
  }
}

FloatingText* Fly(Node* label, Vec3 start, const Flight& flight) {
  auto* floating = label->Add<FloatingText>();
  floating->place = start;
  Vec3 way{RandomFloat(-flight.side, flight.side), RandomFloat(flight.lowest, flight.highest), 0};
  Tween::Value(floating, 0, 1, riseSeconds, [=](float share) { floating->place = start + way * share; });
  if (flight.punchSeconds > 0)
    Tween::Scale(label, {flight.punch, flight.punch}, flight.punchSeconds).Delay(flight.punchDelay).Loops(2);
  Tween::Fade(label, 0, flight.fadeSeconds).Delay(flight.fadeDelay);
  label->DestroyAfter(flight.life);
  return floating;
}
}  // namespace

void HeadBar::OnCreated() {
  hpTxt->node->SetActive(showHp);
  hpBar->node->SetActive(showHp);
  shieldBar->node->SetActive(false);
}

void HeadBar::SetTarget(Node* followTarget) {
  target = followTarget ? followTarget->FindDeep("HeadPos") : nullptr;
  LateUpdate();
}

// After the camera has moved, or the bar would tremble.
void HeadBar::LateUpdate() {
  if (target) node->SetWorldPosition(CameraUtil::WorldToScreenPoint(target->WorldPosition()));
}

void HeadBar::UpdateHp(uint32_t curr, uint32_t max) {
  hpTxt->text = std::to_string(curr) + "/" + std::to_string(max);
  hpBar->SetData(max ? float(curr) / float(max) : 0);
}

void HeadBar::SetBarVisible(bool state) {
  hpTxt->node->SetActive(state && showHp);
  hpBar->node->SetActive(state);
  shieldBar->node->SetActive(state);
}

void HeadBar::AddHp(int value) { ShowMsg((value > 0 ? "+" : "") + std::to_string(value), HurtingWordType::AddHp); }

void HeadBar::ReduceHp(int value, HurtingWordType type) {
  if (value != 0) ShowMsg(std::to_string(value), type);
  else if (type == HurtingWordType::Immune) ShowMsg(LanguageManager::GetText(210082), type);
  else if (type == HurtingWordType::Absorb) ShowMsg(LanguageManager::GetText(210083), type);
}

void HeadBar::ShowMsg(const std::string& msg, HurtingWordType type) {
  masList.push_back({msg, type});
  ShowMsg();
}

void HeadBar::ShowMsg() {
  if (Time::now <= showTime || masList.empty()) return;
  showTime = Time::now + secondsBetweenTexts;
  auto [msg, type] = masList.front();
  masList.pop_front();

  const Handle<Node>* kinds[] = {&MsgTxt4, &MsgTxt1, &MsgTxt2, &MsgTxt3, &MsgTxt3};
  // A hit outlives the bar of whom it killed.
  Node* parent = type == HurtingWordType::Normal ? UIRoot::Instance->scene.Get() : node;
  Node* label = Prefab::Copy(*kinds[int(type)], parent);
  label->Get<Text>()->text = msg;
  label->SetWorldPosition(node->WorldPosition());
  FloatingText* text =
      Fly(label, CameraUtil::ScreenToWorldPoint(node->WorldPosition() - Vec3{0, 30, 0}), FlightOf(type));
  if (latestText) latestText->next = text;
  latestText = text;
}
