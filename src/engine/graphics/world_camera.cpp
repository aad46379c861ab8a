/*
 * Maps the world to the screen and paints it. DrawWorld sets the camera, draws the sky, gathers
 * the drawables of both node trees, sorts them by a single number and draws them in two runs with
 * a callback between. Drawing and the conversions of points share ToInterface, so a place that is
 * pointed at matches what is seen there.
 */
#include "engine/graphics/world_camera.h"

#include "engine/graphics/batcher.h"
#include "engine/guard.h"
#include "engine/screen.h"
#include "engine/words.h"

COMPONENT(WorldCamera);
COMPONENT(SkyBox);

WorldCamera* WorldCamera::Current() {
  static Handle<WorldCamera> current;
  // The search through the tree runs again only when the remembered camera is gone or no longer
  // shown.
  if (!current || !current->IsShown()) current = SceneTree::Find<WorldCamera>();
  return current;
}

Affine WorldCamera::ToInterface() const {
  // Half of the virtual screen's height spans `size` units: at a height of 720 and a size of 1.8,
  // a unit becomes 360 / 1.8 = 200. The lower limit keeps a size of 0 from dividing by zero.
  float scale = Screen::smallest.y / 2 / std::max(size, 1e-3f);
  Vec2 at = node->WorldPosition().XY();
  return {scale, 0, 0, scale, -at.x * scale, -at.y * scale};
}

Rect WorldCamera::Visible() const {
  Vec2 screen = Screen::Size();
  Affine toWorld = ToInterface().Inverse();
  // The interface has its origin in the middle of the screen, so the lower left corner lies half a
  // screen back.
  Vec2 low = toWorld.Apply(screen * -0.5f), all = toWorld.ApplyVector(screen);
  return {low.x, low.y, all.x, all.y};
}

Vec2 WorldToInterface(Vec2 world) {
  WorldCamera* camera = WorldCamera::Current();
  return camera ? camera->ToInterface().Apply(world) : world;
}
Vec2 InterfaceToWorld(Vec2 point) {
  WorldCamera* camera = WorldCamera::Current();
  return camera ? camera->ToInterface().Inverse().Apply(point) : point;
}

void SkyBox::Draw(Batcher& batcher, const WorldCamera& camera) const {
  const Vec2 pixels = Screen::Pixels();
  const float ground = std::floor((Screen::ToPixels() * camera.ToInterface()).Apply({0, horizon}).y);
  if (ground >= pixels.y) return;
  // Pixels count upwards here: a horizon at 300 on a surface 1080 high leaves a strip 780 high
  // above it. A horizon below the surface leaves all of it.
  batcher.SetClip(Rect{0, std::max(0.f, ground), pixels.x, pixels.y - std::max(0.f, ground)});
  if (picture) DrawPicture(batcher, camera.Visible());
  else DrawColours(batcher, camera.Visible());
  batcher.SetClip(std::nullopt);
}

void SkyBox::DrawColours(Batcher& batcher, Rect view) const {
  Vertex corners[4] = {{{view.x, view.y}, {}, {}},
                       {{view.x + view.width, view.y}, {}, {}},
                       {{view.x + view.width, view.y + view.height}, {}, {}},
                       {{view.x, view.y + view.height}, {}, {}}};
  for (int i = 0; i < 4; ++i) PutColor(i < 2 ? bottom : top, false, corners[i].color);
  batcher.Quad(corners, batcher.White());
}

// Large enough to fill the view wherever the part of the way that it lags behind has left it.
void SkyBox::DrawPicture(Batcher& batcher, Rect view) const {
  Vec2 middle = view.Center();
  // The larger ratio covers the view in both directions, and `follow` adds the reserve. For a view
  // 10 wide whose width decides, 0.9 gives a picture 11 wide with 0.5 to spare on either side. A
  // camera at x 3 shifts it by 0.3; from x 5 on the shift stays at 0.5, so the picture's edge does
  // not come into view.
  float scale = std::max(view.width / picture->size.x, view.height / picture->size.y) * (2 - follow);
  Vec2 size = picture->size * scale, spare{(size.x - view.width) / 2, (size.y - view.height) / 2};
  Vec2 lag{std::clamp(middle.x * (1 - follow), -spare.x, spare.x),
           std::clamp(middle.y * (1 - follow), -spare.y, spare.y)};
  batcher.Draw({}, {middle.x - lag.x - size.x / 2, middle.y - lag.y - size.y / 2, size.x, size.y}, *picture);
}

namespace {
struct WorldItem {
  uint64_t key;
  Drawable* drawable;
  Affine place;
  float alpha;
};

void Collect(Node* node, const Affine& parentPlace, float alpha, std::vector<WorldItem>& items) {
  // Returning here leaves out the children too, so one inactive node hides its whole branch.
  if (!node->IsActiveSelf() || node->space == Space::Interface) return;
  alpha *= node->alpha;
  if (alpha <= 0) return;
  Affine place = parentPlace * node->Place();
  for (Component* component : node->Components())
    if (auto* drawable = dynamic_cast<Drawable*>(component)) {
      // Turning the top bit over lets signed orders compare as unsigned: -1 becomes 0x7fffffff and
      // 0 becomes 0x80000000, so -1 comes first.
      uint64_t order = uint32_t(drawable->order) ^ 0x80000000u;
      // The layer takes the top 8 bits, the order the next 32 and the running number the last 24.
      // That number keeps equal orders in tree order, since std::sort alone does not promise it.
      items.push_back(
          {uint64_t(drawable->layer) << 56 | order << 24 | (items.size() & 0xffffff), drawable, place, alpha});
    }
  for (Node* child : node->Children()) Collect(child, place, alpha, items);
}
}  // namespace

void DrawWorld(Batcher& batcher, const std::function<void()>& afterGround) {
  WorldCamera* camera = WorldCamera::Current();
  if (!camera) return;
  Vec2 screen = Screen::Size();
  batcher.SetCamera(Affine{2 / screen.x, 0, 0, 2 / screen.y, 0, 0} * camera->ToInterface());
  batcher.SetWorldGrey(camera->grey, camera->greyOffset);
  if (auto* sky = camera->node->Get<SkyBox>(); sky && sky->isEnabled) sky->Draw(batcher, *camera);

  static std::vector<WorldItem> items;
  items.clear();
  for (Node* root : {SceneTree::Permanent(), SceneTree::Current()}) Collect(root, {}, 1, items);
  std::sort(items.begin(), items.end(), [](auto& a, auto& b) { return a.key < b.key; });
  auto draw = [&](const WorldItem& item) {
    Guard([&] { return "drawing " + item.drawable->node->name; },
          [&] { item.drawable->Draw(batcher, item.place, item.alpha); });
  };
  // The layer leads the key, so after sorting the ground layers form the front of the list and a
  // binary search finds their end.
  auto aboveGround = std::ranges::partition_point(
      items, [](const WorldItem& item) { return item.drawable->layer <= SortingLayer::TerrainSurface; });
  std::for_each(items.begin(), aboveGround, draw);
  afterGround();
  std::for_each(aboveGround, items.end(), draw);
  batcher.SetWorldGrey(false);
}

bool ParseField(const std::string& text, SortingLayer& layer) {
  return ParseName(
      text, layer,
      {"FarScene1", "TerrainSurface", "TerrainShadow", "TerrainSurfaceEffect", "TerrainUp", "Scene", "SceneUp"});
}
