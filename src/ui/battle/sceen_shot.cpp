#include "actors/hero/actor_player.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "data/player/client_data.h"
#include "engine/graphics/window.h"
#include "engine/routine.h"
#include "engine/time.h"
#include "engine/ui/image.h"

// A snapshot of the local hero's great moment: it flies to this node, tilts, stays a little and glides away again.
class SceenShot : public Component {
 public:
  Handle<Image> image;
  Handle<Node> main;  // its frame, which waits outside the screen

  void OnCreated() override {
    originPos = main->position;
    Reset();
  }
  void OnShown() override { events.Add(EventType::ScreenShot, {this, &SceenShot::OnScreenShot}); }
  void OnHidden() override {
    events.Clear();
    Reset();
  }

  FIELDS(image, main)

 private:
  static constexpr float share = 0.1f;  // of the way that is left, in each picture
  static constexpr float tilt = 7, staySeconds = 2, leaveSeconds = 2;
  static constexpr int halvings = 2;  // the screen is at least four times as wide as the image

  void OnScreenShot(const EventData& event) {
    if (event.data.Get<Ptr<ActorBase>>() != ClientData::actorPlayer || !MainWindow()) return;
    StopRoutines(this);
    StartRoutine(this, Show());
  }

  Routine Show() {
    co_await EndOfFrame();
    texture = std::make_unique<Texture>(ReadWindow(halvings));
    picture = SpriteOf(*texture);
    image->sprite = &picture;
    main->SetActive(true);
    for (; Length(main->position.XY()) >= 15; co_await NextFrame()) main->position = main->position * (1 - share);
    main->position = {};
    for (; tilt - main->euler.z >= 0.2f; co_await NextFrame()) main->euler.z += (tilt - main->euler.z) * share;
    co_await Wait(staySeconds);
    for (double end = Time::now + leaveSeconds; Time::now < end; co_await NextFrame())
      main->position = main->position + (originPos - main->position) * share;
    Reset();
  }

  void Reset() {
    if (!main) return;
    main->SetActive(false);
    main->position = originPos;
    main->euler = {};
    image->sprite = nullptr;
    texture.reset();
  }

  Vec3 originPos;
  std::unique_ptr<Texture> texture;
  Sprite picture;
  EventSubscriptions events;
};
COMPONENT(SceenShot);
