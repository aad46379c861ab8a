// What the sample scenes need to come alive.
#include "core/services/audio_manager.h"
#include "engine/animation/animator.h"
#include "engine/animation/tween.h"
#include "engine/graphics/line_renderer.h"
#include "engine/input.h"
#include "engine/random.h"
#include "engine/routine.h"
#include "engine/time.h"
#include "engine/ui/button.h"
#include "engine/ui/drag_area.h"
#include "engine/ui/text.h"
#include "ui/widgets/scroll_list.h"

namespace {
// An effect whose prefab yields no node is left out silently.
void ShowFor(float seconds, const std::string& effect, Vec2 at) {
  if (Node* shown = Prefab::Instantiate("Prefabs/Effects/" + effect, nullptr)) {
    shown->position = {at.x, at.y, 0};
    shown->DestroyAfter(seconds);
  }
}

// Runs, turns about its upright axis, and strikes at another one.
class SampleFighter : public Component {
 public:
  Handle<SampleFighter> foe;
  std::string shot, hit;  // effects
  float speed = 0.6f;
  Vec2 way;

  void OnFirstFrame() override { animator = node->GetInChildren<Animator>(); }
  void Update() override {
    node->position = node->position + Vec3{way.x, way.y, 0} * (speed * Time::delta);
    // Moving straight up or down keeps the side he faced last.
    if (way.x != 0) facing = way.x > 0 ? 0 : 180;
    // Turns by a share of what is left: at 60 pictures a second about 23 percent each time. The
    // limit of 1 keeps a long picture from turning him too far.
    node->euler.y += (facing - node->euler.y) * std::min(1.f, Time::delta * 14);
    // While a strike lasts its animation is left alone, though he can still move.
    if (Time::now >= busyUntil) animator->Play(way == Vec2{} ? "Idle" : "Run");
  }

  // A strike during another one is ignored. The length is asked right after Play, so that it is
  // the attack's and not that of the state before.
  void Strike() {
    if (Time::now < busyUntil) return;
    animator->Play("Normal_Attack1");
    busyUntil = Time::now + animator->StateSeconds();
    facing = foe->node->position.x > node->position.x ? 0 : 180;
    StartRoutine(this, Shoot());
  }

  FIELDS(foe, shot, hit, speed)

 private:
  Vec2 Chest() const { return node->WorldPosition().XY() + Vec2{0, 0.12f}; }
  // The target point is fixed when the shot leaves. The foe flashes on arrival even if he has
  // moved away meanwhile, while the hit effect appears at the old point.
  Routine Shoot() {
    co_await Wait(0.1f);
    Handle<Node> flying = Prefab::Instantiate("Prefabs/Effects/" + shot, nullptr);
    Vec2 from = Chest(), to = foe->Chest();
    flying->position = {from.x, from.y, 0};
    // From radians to degrees, less a quarter turn because the effect points upwards by itself: a
    // shot to the right is turned by -90.
    flying->euler.z = std::atan2(to.y - from.y, to.x - from.x) * 57.29578f - 90;
    // The speed is constant, so 1.2 of distance takes half a second.
    float seconds = Length(to - from) / 2.4f;
    Tween::Move(flying, to, seconds).Ease(Easing::Linear);
    co_await Wait(seconds);
    flying->Destroy();
    ShowFor(1, hit, to);
    auto* struck = foe->node->GetInChildren<Figure>();
    Tween::Value(struck, 1, 0, 0.25f, [struck](float flash) { struck->flash = flash; });
  }

  Handle<Animator> animator;
  double busyUntil = 0;
  float facing = 0;
};

// Walks to and fro, and strikes at each end.
class SamplePatrol : public Component {
 public:
  float reach = 0.4f;
  FIELDS(reach)
  void OnShown() override { StartRoutine(this, Walk()); }

 private:
  Routine Walk() {
    auto* fighter = node->Get<SampleFighter>();
    float home = node->position.x;
    for (float side = 1;; side = -side) {
      fighter->way = {side, 0};
      // The side's sign lets one test serve both ends: going left with reach 0.4, being 0.5 left
      // of home gives -0.5 * -1 = 0.5 and ends the walk.
      co_await Until([=, this] { return (node->position.x - home) * side > reach; });
      fighter->way = {};
      co_await Wait(0.5f);
      fighter->Strike();
      co_await Wait(1);
    }
  }
};

// A stick and a button for two thumbs.
class SampleControls : public Component {
 public:
  Handle<SampleFighter> hero;
  Handle<DragArea> stick;
  Handle<Node> knob;
  Handle<Button> strike;

  void OnCreated() override {
    auto follow = [this](const Touch& touch) {
      constexpr float reach = 70;
      Vec2 pull = touch.position - stick->node->WorldPosition().XY();
      // Within the reach the pull is proportional, beyond it its length is 1: a drag of 35 gives
      // half speed, one of 140 full speed. The knob thus never leaves its circle.
      pull = pull * (1 / std::max(reach, Length(pull)));
      knob->position = {pull.x * reach, pull.y * reach, 0};
      hero->way = pull;
    };
    stick->onBegin = stick->onDrag = follow;
    stick->onEnd = [this](const Touch&) {
      hero->way = {};
      Tween::Move(knob, {0, 0}, 0.15f);
    };
    strike->onDown = [this] { hero->Strike(); };
  }
  FIELDS(hero, stick, knob, strike)
};

// Spans its lines from its node to another one.
class SampleBeam : public Component {
 public:
  Handle<Node> target;
  void OnCreated() override { lines = node->GetAll<LineRenderer>(); }
  void LateUpdate() override {
    for (LineRenderer* line : lines) {
      line->SetPoint(0, node->WorldPosition().XY());
      line->SetPoint(1, target->WorldPosition().XY());
    }
  }
  FIELDS(target)

 private:
  std::vector<LineRenderer*> lines;
};

// Floor tiles, chosen at random.
class SampleFloor : public Component {
 public:
  std::vector<const Sprite*> tiles;
  Vec2 area;
  void OnCreated() override {
    constexpr float cell = 0.2f;
    for (float y = -area.y / 2; y < area.y / 2; y += cell)
      for (float x = -area.x / 2; x < area.x / 2; x += cell) {
        auto* tile = Node::Create("tile", Vec3{x, y, 0}, node)->Add<SpriteRenderer>();
        tile->layer = SortingLayer::TerrainSurface;
        // Most are plain, or the ground would draw the eye.
        tile->sprite = tiles[RandomFloat(0, 1) < 0.7f ? 0 : size_t(RandomFloat(0, float(tiles.size()) - 0.01f))];
      }
  }
  FIELDS(tiles, area)
};

// An intro that goes over into its loop.
class SampleMusic : public Component {
 public:
  std::string intro, loop;
  void OnFirstFrame() override {
    AudioPlayer* music = AudioManager::Instance()->musicAudioPlayer;
    music->Play(intro, false);
    music->Play2(loop, true);
  }
  FIELDS(intro, loop)
};

// Fills a long list with numbered rows. The callback is set before the rebuild, which needs it to
// label rows, and index 0 reads "Row 1".
class SampleRows : public Component {
 public:
  int count = 300;
  void OnFirstFrame() override {
    auto* list = node->Get<ScrollList>();
    list->onItemRender = [](int index, Node* row) {
      row->Child("label")->Get<Text>()->text = "Row " + std::to_string(index + 1);
    };
    list->SetChildCount(count);
    list->ReBuild(true);
  }
  FIELDS(count)
};

COMPONENT(SampleFighter);
COMPONENT(SamplePatrol);
COMPONENT(SampleControls);
COMPONENT(SampleBeam);
COMPONENT(SampleFloor);
COMPONENT(SampleMusic);
COMPONENT(SampleRows);
}  // namespace
