// What reaches the screen, read back pixel by pixel.
#include <SDL.h>

#include "engine/graphics/frame.h"
#include "engine/graphics/line_renderer.h"
#include "engine/graphics/particle_system.h"
#include "engine/graphics/window.h"
#include "engine/screen.h"
#include "engine/time.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace {
// Alpha is the highest byte and red the lowest.
constexpr uint32_t red = 0xff0000ff, green = 0xff00ff00, black = 0xff000000;

// Each test gets a window of its own, a camera that looks at the middle, and a sprite whose left
// half is red and right half green. The picture is 40 by 20 pixels, so around its node it reaches
// 0.2 world units to each side and 0.1 up and down.
class Drawing : public testing::Test {
 protected:
  void SetUp() override {
    // The driver is chosen when video starts, so the hint has to come before the window.
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    ASSERT_TRUE(OpenWindow("test", 1334, 750));
    Screen::SetPixels(WindowPixels());
    camera = Node::Create("Camera")->Add<WorldCamera>();
    // Half of the visible height: 7.5 units share 750 pixels.
    camera->size = 3.75f;  // a world unit is 100 pixels
    camera->background = {0, 0, 0, 1};
    Pixels picture(4, 2);
    picture.data = {red, red, green, green, red, red, green, green};
    // Without smoothing the two colours don't blend where they meet, and pixels can be compared
    // exactly.
    halves = std::make_unique<Texture>(picture, Sampling{.smooth = false});
    sprite = SpriteOf(*halves);
    sprite.size = {40, 20};
    sprite.drawn = {0, 0, 40, 20};
  }
  void TearDown() override {
    // What uses the texture goes first, then the texture, then the graphics it lives in, and the
    // window last.
    SceneTree::Clear();
    halves.reset();
    ReleaseGraphics();
    CloseWindow();
  }

  SpriteRenderer* AddSprite(Vec3 at) {
    auto* renderer = Node::Create("sprite", at)->Add<SpriteRenderer>();
    renderer->sprite = &sprite;
    return renderer;
  }
  void Draw() {
    SceneTree::Update();
    DrawFrame();
    screen = ReadWindow();
  }
  // By world units from the middle.
  uint32_t At(float x, float y) { return screen.At(int(667 + x * 100), int(375 - y * 100)); }

  WorldCamera* camera;
  std::unique_ptr<Texture> halves;
  Sprite sprite;
  Pixels screen;
};
}  // namespace

TEST_F(Drawing, TheWindowFitsTheDisplayAndLeavesTheKeysToTheGame) {
  // 1334 is wider than the display and shrinks to 1024; 750 is below 768 and stays.
  FitWindowIntoDisplay();  // of 1024 x 768
  EXPECT_EQ(WindowPixels(), (Vec2{1024, 750}));
  SDL_SetWindowSize(MainWindow(), 1300, 750);
  FitWindowIntoDisplay();
  EXPECT_EQ(WindowPixels(), (Vec2{1300, 750})) << "the player wants it so, and the display is the same";
  EXPECT_FALSE(SDL_IsTextInputActive()) << "an input method would take them";
}

TEST_F(Drawing, FiguresAreMirroredByTheirUprightAngle) {
  AddSprite({0, 0, 0});
  // Half a turn round the upright axis swaps left and right, so green is on the left.
  AddSprite({1, 0, 0})->node->euler = {0, 180, 0};
  // A quarter turn against the clock brings the right, green end to the top.
  AddSprite({2, 0, 0})->node->euler = {0, 0, 90};
  Draw();
  EXPECT_EQ(At(-0.1f, 0), red);
  EXPECT_EQ(At(0.1f, 0), green);
  EXPECT_EQ(At(-0.25f, 0), black);
  EXPECT_EQ(At(0.9f, 0), green);
  EXPECT_EQ(At(1.1f, 0), red);
  EXPECT_EQ(At(2, 0.1f), green);
  EXPECT_EQ(At(2, -0.1f), red);
}

TEST_F(Drawing, LayerThenOrderThenTreeDecide) {
  // The black sprites stand for what must be in front: the coloured one shows through if the order
  // is wrong. The first wins by its order within one layer, the second by its layer, although -5
  // is far below 100000.
  auto* front = AddSprite({0, 0, 0});
  front->color = {0, 0, 0, 1};
  AddSprite({0, 0, 0})->order = -200000;  // far up in a large room
  auto* above = AddSprite({0, 1, 0});
  above->layer = SortingLayer::SceneUp, above->order = -5, above->color = {0, 0, 0, 1};
  AddSprite({0, 1, 0})->order = 100000;
  Draw();
  EXPECT_EQ(At(-0.1f, 0), black);
  EXPECT_EQ(At(-0.1f, 1), black);
}

TEST_F(Drawing, AGreyWorldLeavesTheInterfaceInColour) {
  AddSprite({0, 0, 0});
  Node* interface = Node::Create("interface");
  interface->space = Space::Interface;
  // The interface counts in pixels here, so 100 up is where At finds the world's height 1.
  auto* image = Node::Create("image", {0, 100, 0}, interface)->Add<Image>();
  image->sprite = &sprite;
  image->node->SetSize({40, 20});
  camera->grey = true;
  Draw();
  // Red turns into the same 0x4c in all three colours, and alpha stays full.
  EXPECT_EQ(At(-0.1f, 0), 0xff4c4c4cu);
  EXPECT_EQ(At(-0.1f, 1), red);
  camera->greyOffset = -1;
  Draw();
  EXPECT_EQ(At(-0.1f, 0), black);
}

TEST_F(Drawing, ACardOnEdgeShowsNoneOfItsLetters) {
  Node* card = Node::Create("card");
  card->space = Space::Interface;
  card->SetSize({200, 40});
  card->Add<Text>()->text = "Ember";
  // Draws anew at each call, so the second count sees the turned card.
  auto paintedPixels = [&] {
    Draw();
    return std::ranges::count_if(screen.data, [](uint32_t pixel) { return pixel != black; });
  };
  EXPECT_GT(paintedPixels(), 100);
  card->euler.y = 90;
  EXPECT_EQ(paintedPixels(), 0);
}

TEST_F(Drawing, ArmsStretchToBothSides) {
  AddSprite({0, 0, 0})->node->SetSize({1, 0.2f});
  // A negative width mirrors the picture and keeps its extent, 0.5 to each side.
  AddSprite({0, 1, 0})->node->SetSize({-1, 0.2f});
  Draw();
  EXPECT_EQ(At(-0.4f, 0), red);
  EXPECT_EQ(At(0.4f, 0), green);
  EXPECT_EQ(At(-0.4f, 1), green);
  EXPECT_EQ(At(0.4f, 1), red);
}

TEST_F(Drawing, BeamsRepeatTheirPictureAndLetItRun) {
  auto* line = Node::Create("line")->Add<LineRenderer>();
  line->sprite = &sprite;
  // One picture takes 2 units and starts at the first point: red from -3 to -2, green from -2 to
  // -1, and so on. The width reaches 0.1 to each side, so 0.15 is already outside.
  line->period = 2, line->width = 0.2f;
  line->SetPoint(0, {-3, 0});
  line->SetPoint(1, {3, 0});
  Time::now = 0;
  Draw();
  for (float x : {-2.5f, -0.5f, 1.5f}) EXPECT_EQ(At(x, 0), red) << x;
  for (float x : {-1.5f, 0.5f, 2.5f}) EXPECT_EQ(At(x, 0), green) << x;
  EXPECT_EQ(At(0, 0.15f), black);
  // A quarter of 2 units is 0.5, so red now begins at -2.5: -2.7 has become green, and -2.3 is
  // red.
  Time::now = 0.25;  // a quarter of the picture further
  Draw();
  EXPECT_EQ(At(-2.7f, 0), green);
  EXPECT_EQ(At(-2.3f, 0), red);
}

TEST_F(Drawing, ParticlePicturesLieByTheirOwnRotationAlone) {
  auto particle = [&](Vec3 at) {
    auto* particles = Node::Create("particles", at)->Add<ParticleSystem>();
    particles->sprites = {&sprite};
    // Exactly one particle, with a life long enough to be there when the frame is drawn.
    particles->rate = 0, particles->burst = 1, particles->life = {9, 9};
    // Must not show in the picture: the first particle still has red on the left.
    particles->node->euler = {0, 0, 90};
    return particles;
  };
  particle({0, 0, 0});
  particle({1, 0, 0})->startRotation = 3.14159265f / 2;  // clockwise: the left end points up
  // Half a turn round the upright axis mirrors the picture, as it does with a figure.
  particle({2, 0, 0})->startRotationY = 3.14159265f;
  Time::delta = 1 / 60.f;
  Draw();
  EXPECT_EQ(At(-0.1f, 0), red);
  EXPECT_EQ(At(1, 0.1f), red);
  EXPECT_EQ(At(1, -0.1f), green);
  EXPECT_EQ(At(1.9f, 0), green);
}

TEST_F(Drawing, AnOutlineSparesOnlyWhatIsEmpty) {
  struct Case {
    const char* name;
    bool (*shows)(Vec2 fromMiddle);
    // The largest share of the picture that the outline may cover once its hollow is taken off. A
    // disc of radius 30 fills about 0.69 of 64 by 64, so the ring stays below 0.45 only if its
    // middle is left out.
    float mostPainted;
  } cases[] = {{"ring", [](Vec2 p) { return Length(p) < 30 && Length(p) > 25; }, 0.45f},
               {"wedge", [](Vec2 p) { return p.x + p.y < 0; }, 0.9f},
               {"lone dots", [](Vec2 p) { return int(p.x + 32) % 21 == 9 && int(p.y + 32) % 17 == 3; }, 1}};
  for (const Case& c : cases) {
    Pixels picture(64, 64);
    for (int y = 0; y < 64; ++y)
      for (int x = 0; x < 64; ++x) picture.At(x, y) = c.shows({float(x) - 31.5f, float(y) - 31.5f}) ? 0x80008000 : 0;
    Texture texture(picture);
    sprite = SpriteOf(texture);
    Node* node = AddSprite({})->node;
    // Uneven, flipped and turned, so that the outline has to go through the same transformation as
    // the picture.
    node->scale = {9, -7, 1}, node->euler.z = 25;
    Draw();
    // Kept from the sprite as SpriteOf made it, to be compared with the one drawn by its outline.
    Pixels whole = screen;
    sprite.outline = Outline::Of(picture);
    Draw();
    // The node has to go before the texture, which ends with this round of the loop.
    node->Destroy();
    // Compares green, the colour the shapes are painted in. A difference up to 2 passes as
    // rounding; a part of the shape cut off by the outline would not.
    int different = 0;
    for (size_t i = 0; i < whole.data.size(); ++i)
      different += std::abs(int(whole.data[i] >> 8 & 255) - int(screen.data[i] >> 8 & 255)) > 2;
    EXPECT_EQ(different, 0) << c.name;
    EXPECT_LE(sprite.outline.Area() * (1 - sprite.outline.hollow * sprite.outline.hollow), c.mostPainted) << c.name;
  }
}

TEST_F(Drawing, ParticlesOfOneNameShareTheirLimit) {
  // Update is called by hand, so the burst happens at once and without a frame drawn.
  auto burst = [&](const char* name) {
    auto* system = Node::Create(name)->Add<ParticleSystem>();
    system->sprites = {&sprite}, system->burst = 5, system->rate = 0, system->most = 10;
    system->Update();
    return system;
  };
  std::vector<ParticleSystem*> systems;
  for (int i = 0; i < 40; ++i) systems.push_back(burst("bits"));
  // The first two systems take 5 each and reach the limit of 10; the other 38 get nothing. Another
  // name has a count of its own.
  EXPECT_EQ(systems[0]->Count(), 5);
  EXPECT_EQ(burst("puffs")->Count(), 5);
  int all = 0;
  // Each system is counted before it is switched off. Switching it off gives its share back, so a
  // new system of the same name gets its 5 again.
  for (ParticleSystem* system : systems) all += system->Count(), system->node->SetActive(false);
  EXPECT_EQ(all, 10);
  EXPECT_EQ(burst("bits")->Count(), 5);
}
