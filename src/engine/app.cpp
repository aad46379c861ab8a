#include "engine/app.h"

#include <SDL.h>

#include <charconv>
#include <csignal>

#include "engine/animation/tween.h"
#include "engine/graphics/frame.h"
#include "engine/graphics/window.h"
#include "engine/guard.h"
#include "engine/input.h"
#include "engine/node.h"
#include "engine/routine.h"
#include "engine/screen.h"
#include "engine/singleton.h"
#include "engine/storage/preferences.h"
#include "engine/storage/resources.h"
#include "engine/time.h"
#include "engine/ui/pointer.h"

namespace {
constexpr int picturesPerSecond = 60;
constexpr double pictureSeconds = 1.0 / picturesPerSecond;
bool quit = false;
double lastEvent = 0;  // real time

// A device may end what it has put away without a further word.
void TellBackground(bool isInBackground) {
  SceneTree::TellBackground(isInBackground);
  if (isInBackground) Preferences::Save();
}

// A session that ends may take the terminal or the display away first. The game then ends as by closing its window, or
// saves at least: who has lost his display must not return from here.
void HearEndOfSession() {
  auto before = std::signal(SIGHUP, [](int) { std::raise(SIGTERM); });  // which the platform hears
  if (before == SIG_IGN) std::signal(SIGHUP, SIG_IGN);                  // it was started to outlive the terminal
  std::signal(SIGPIPE, SIG_IGN);                                        // the log may have led there

  if (SDL_GetCurrentVideoDriver() != std::string("x11")) return;
  using Handler = int (*)(void*);
  auto hear =
      reinterpret_cast<Handler (*)(Handler)>(SDL_LoadFunction(SDL_LoadObject("libX11.so.6"), "XSetIOErrorHandler"));
  if (hear)
    hear([](void*) -> int {
      TellBackground(true);
      std::_Exit(0);
    });
}

void HandleEvents() {
  SDL_Event event;
  while (SDL_PollEvent(&event)) {
    lastEvent = Time::realNow;
    bool isWindow = event.type == SDL_WINDOWEVENT;
    if (event.type == SDL_QUIT) quit = true;
    if (event.type == SDL_APP_WILLENTERBACKGROUND || (isWindow && event.window.event == SDL_WINDOWEVENT_MINIMIZED))
      TellBackground(true);
    if (event.type == SDL_APP_DIDENTERFOREGROUND || (isWindow && event.window.event == SDL_WINDOWEVENT_RESTORED))
      TellBackground(false);
    Input::Handle(event);
  }
}

// The platform doesn't tell of every change of the display, and asking it in every picture would cost time.
void FitWindow(const AppOptions& options) {
  if (!options.offscreen && Time::frameCount % picturesPerSecond == 0) FitWindowIntoDisplay();
  if (Input::KeyDown(Key::F11)) {
    bool full = SDL_GetWindowFlags(MainWindow()) & SDL_WINDOW_FULLSCREEN_DESKTOP;
    SDL_SetWindowFullscreen(MainWindow(), full ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
  }
  Screen::SetPixels(WindowPixels());
}

// A game in the background, or one that is paused, spares the battery once it is left alone. Only the painting does:
// the clocks, friends and sounds count on every picture.
bool IsPaintingDue(const AppOptions& options) {
  constexpr double secondsAwake = 6;  // longer than the short scenes for which a game stands still
  constexpr int restingPace = 20;     // pictures a second
  if (!IsWindowSeen()) return false;
  const bool isWatched = SDL_GetKeyboardFocus() && !options.isPaused();
  const bool isAwake = options.offscreen || isWatched || Time::realNow < lastEvent + secondsAwake;
  return isAwake || Time::frameCount % (picturesPerSecond / restingPace) == 0;
}

// Camera, fog and bars move by steps per picture, so a faster screen is held back. One of the same pace does that by
// itself: two clocks, each with its own idea of a second, would show some pictures twice. Ours then only stands by, a
// little faster and forgiving a late picture, for swaps that don't wait after all.
void HoldPace() {
  static Uint64 due = 0;
  const double second = double(SDL_GetPerformanceFrequency());
  const bool standsBy = DoesDisplayHoldPace(picturesPerSecond);
  const Uint64 now = SDL_GetPerformanceCounter();
  due += Uint64(second * pictureSeconds * (standsBy ? 0.97 : 1));
  due = std::max(due, now - Uint64(standsBy ? second * pictureSeconds : 0));
  if (due > now) SDL_Delay(Uint32(double(due - now) * 1000 / second));
}

double SecondsSinceLastCall() {
  static Uint64 last = SDL_GetPerformanceCounter();
  Uint64 now = SDL_GetPerformanceCounter();
  return double(now - std::exchange(last, now)) / double(SDL_GetPerformanceFrequency());
}

int WholeNumber(const std::string& option, const std::string& text) {
  int number = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size())
    throw std::runtime_error(option + " wants a number, not \"" + text + "\"");
  return number;
}

InputScript ReadScript(const std::string& path) {
  if (path.empty()) return InputScript("");
  std::optional<std::string> text = ReadFile(path);
  if (!text) throw std::runtime_error("there is no file " + path);
  return InputScript(*text);
}
}  // namespace

AppOptions AppOptions::Parse(std::vector<std::string>& arguments) {
  AppOptions options;
  std::vector<std::string> left;
  for (size_t i = 0; i < arguments.size(); ++i) {
    const std::string& name = arguments[i];
    auto value = [&] {
      if (i + 1 == arguments.size()) throw std::runtime_error(name + " lacks its value");
      return arguments[++i];
    };
    if (name == "--offscreen") {
      options.offscreen = true;
    } else if (name == "--input") {
      options.input = value();
    } else if (name == "--until") {
      options.until = WholeNumber(name, value());
    } else if (name == "--size") {
      std::string size = value();
      if (std::sscanf(size.c_str(), "%dx%d", &options.width, &options.height) != 2)
        throw std::runtime_error("--size wants WIDTHxHEIGHT, not " + size);
    } else if (name == "--picture") {
      std::string picture = value();
      size_t colon = picture.find(':');
      if (colon == picture.npos) throw std::runtime_error("--picture wants FRAME:FILE, not " + picture);
      options.pictures[WholeNumber(name, picture.substr(0, colon))] = picture.substr(colon + 1);
    } else {
      left.push_back(name);
    }
  }
  arguments = std::move(left);
  return options;
}

void QuitApp() { quit = true; }

void RunFrame(double seconds, FrameDrawing drawing) {
  Time::Advance(seconds);
  DispatchTouches();
  SceneTree::Update();
  Tween::Update();
  UpdateRoutines();
  SceneTree::LateUpdate();
  if (drawing == FrameDrawing::Done) DrawFrame();
  ++Time::frameCount;
  UpdateRoutinesAtEndOfFrame();
  SceneTree::FreeDestroyed();
}

// Being closed is being put away for good: until then the managers answer.
void CloseGame() {
  TellBackground(true);
  BeginQuitting();
  SceneTree::Clear();
  ClearRoutines();
  Tween::Clear();
}

int RunApp(const AppOptions& options, const std::string& title, const std::function<void()>& start) {
  if (options.offscreen) {  // nobody hears it either, and pictures come faster than time passes
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_SetHint(SDL_HINT_AUDIODRIVER, "dummy");
  }
  InputScript script = ReadScript(options.input);
  if (!OpenWindow(title, options.width, options.height)) return 1;
  if (!options.offscreen) FitWindowIntoDisplay();
  HearEndOfSession();
  Screen::SetPixels(WindowPixels());
  quit = false;
  bool hasStarted = Guard("start", start);
  if (!hasStarted) quit = true;
  while (!quit) {
    Input::BeginFrame();
    HandleEvents();
    script.Play(Time::frameCount + 1);
    FitWindow(options);
    // Offscreen nobody watches: pictures follow at once, each worth its sixtieth of a second.
    double passed = SecondsSinceLastCall();
    const bool isPainted = IsPaintingDue(options);
    RunFrame(options.offscreen ? pictureSeconds : passed, isPainted ? FrameDrawing::Done : FrameDrawing::Skipped);
    if (auto picture = options.pictures.find(Time::frameCount); picture != options.pictures.end())
      if (!SavePng(ReadWindow(), picture->second)) LogError("cannot write " + picture->second);
    if (isPainted) PresentWindow();
    if (!options.offscreen) HoldPace();
    if (options.until && Time::frameCount >= options.until) quit = true;
  }
  CloseGame();
  ReleaseGraphics();
  CloseWindow();
  SDL_Quit();
  bool hasFailed = !hasStarted || (options.offscreen && !TakeLoggedErrors().empty());
  return hasFailed ? 1 : 0;
}
