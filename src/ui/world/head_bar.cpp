#include "ui/world/head_bar.h"

#include "data/tables/language_manager.h"
#include "data/tables/text_keys.h"
#include "engine/animation/tween.h"
#include "engine/random.h"
#include "engine/screen.h"
#include "engine/time.h"
#include "ui/framework/base_view.h"
#include "ui/world/camera_util.h"

COMPONENT(HeadBar);

namespace {
// Roughly, in units; without the punch, which is soon over.
Vec2 HalfSize(const Text& label) {
  return Vec2{0.27f * float(std::min<size_t>(label.text.size(), 8)), 0.45f} * label.look.size;
}

// A text keeps its place over the world while the camera moves on. It makes way for later ones that would cover it: it
// keeps a line above them, and goes when the pile is full.
class FloatingText : public Component {
 public:
  Vec3 place;

  void OnCreated() override { all.push_front(this); }

  void LateUpdate() override {
    if (std::exchange(arrangedAt, Time::frameCount) == Time::frameCount) return;
    std::erase_if(all, [](const Handle<FloatingText>& text) { return !text; });
    for (size_t i = 0; i < all.size(); i++) all[i]->MakeWay(i);
  }

 private:
  void MakeWay(size_t laterOnes) {
    constexpr int mostInPile = 2;
    half = HalfSize(*node->Get<Text>());
    at = CameraUtil::WorldToScreenPoint(place);
    below = 0;
    for (size_t i = 0; i < laterOnes;) {
      const FloatingText& later = *all[i++];
      float above = later.at.y + later.half.y + half.y;
      bool covers = std::abs(later.at.x - at.x) < later.half.x + half.x && at.y + half.y > later.at.y - later.half.y;
      if (later.below >= mostInPile || at.y >= above || !covers) continue;
      at.y = above;
      below = std::max(below, later.below + 1);
      i = 0;  // up here it may be in the way of another
    }
    node->SetWorldPosition(at);
    if (below >= mostInPile) node->DestroyAfter(0);
  }

  static inline std::deque<Handle<FloatingText>> all;  // the latest first
  static inline int arrangedAt = -1;                   // picture
  Vec3 at;                                             // on the screen
  Vec2 half;                                           // of its size
  int below = 0;                                       // texts under it in its pile
};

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

void Fly(Node* label, Vec3 start, const Flight& flight, float sidewards) {
  auto* floating = label->Add<FloatingText>();
  floating->place = start;
  Vec3 way{sidewards * RandomFloat(0, flight.side), RandomFloat(flight.lowest, flight.highest), 0};
  Tween::Value(floating, 0, 1, riseSeconds, [=](float share) { floating->place = start + way * share; });
  if (flight.punchSeconds > 0)
    Tween::Scale(label, {flight.punch, flight.punch}, flight.punchSeconds).Delay(flight.punchDelay).Loops(2);
  Tween::Fade(label, 0, flight.fadeSeconds).Delay(flight.fadeDelay);
  label->DestroyAfter(flight.life);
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
  else if (type == HurtingWordType::Immune) ShowMsg(LanguageManager::GetText(Texts::Immune), type);
  else if (type == HurtingWordType::Absorb) ShowMsg(LanguageManager::GetText(Texts::Absorbed), type);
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
  Text& text = *label->Get<Text>();
  text.text = msg;
  label->SetWorldPosition(node->WorldPosition());
  textSide = -textSide;
  Vec2 offset = TextOffset(type, HalfSize(text).x);
  float sidewards = offset.x == 0 ? 0 : std::copysign(1.f, offset.x);
  Fly(label, CameraUtil::ScreenToWorldPoint(TextStart(offset)), FlightOf(type), sidewards);
}

// They come to rest just above the bar, in turn to the left and to the right.
Vec2 HeadBar::TextOffset(HurtingWordType type, float halfWidth) const {
  constexpr float below = 20, gap = 2;
  return {type == HurtingWordType::AddHp ? 0 : textSide * (halfWidth + gap), -below};
}

// But the texts of a tall one start lower, so that they stay clear of the bars at the top of the screen.
Vec3 HeadBar::TextStart(Vec2 offset) const {
  constexpr float roomAtTop = 190, knees = 30;  // units
  Vec3 start = node->WorldPosition() + Vec3{offset.x, offset.y, 0};
  if (!target) return start;
  float feet = CameraUtil::WorldToScreenPoint(target->Parent()->WorldPosition()).y;
  start.y = std::min(start.y, std::max(Screen::Size().y / 2 - roomAtTop, feet + knees));
  return start;
}
