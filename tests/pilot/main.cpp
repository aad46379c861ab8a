/*
 * Turns the command line into an Order, flies a run for each seed and prints a line for each and a
 * total. FlyAll goes through the seeds and calls FlyOnce, which builds a fresh game and its own
 * copy of the plan; the second phone of a comparison and the replays from the gates go through
 * FlyOnce as well. Whatever goes wrong in a run is collected in the faults of its report. The exit
 * code is 0 without dead ends and faults, 1 with them, and 2 after an exception.
 */
#include <SDL.h>

#include <iostream>

#include "core/services/audio_manager.h"
#include "data/tables/world_tables.h"
#include "engine/app.h"
#include "engine/graphics/frame.h"
#include "engine/graphics/window.h"
#include "engine/log.h"
#include "engine/screen.h"
#include "tests/pilot/figures.h"
#include "tests/pilot/life.h"

namespace {
constexpr const char* help = R"(pilot [OPTION]...: plays whole runs, each in about a second

Which runs
  --seed N --runs N       N runs, with the seeds from --seed on
  --world N, --challenge  only this world, or the one of the seed
  --hunt, --arena         the modes of friends; --healers N of the arena only walk away and heal
  --boss                  only the boss
  --players 1..4          he and his friends
Who plays
  --hero N, --weapon ID   hero 1 to 7, or 0: by the seed
  --mortal                he can fall; otherwise he is kept alive and made stronger
  --new, --grown, --drawn his profile: new, of many hours, or drawn by the seed. A mortal's is new
  --life FILE             a mortal's whole life: run after run with the profile in FILE, and in the camp between them he
                          spends what they have brought
What is told
  --stages                a line for each sub-level and each of its rooms
  --figures               all runs, summed up
  --every-world           plays each level that he came to again, from its gate, in every world that might have lain
                          there: so --figures compares worlds fairly, and "entered" 206 is world 6 as the second level
  --compare               plays each run on two phones, of the first player with views and of the last one without; it
                          is a fault when they differ in any frame
What is seen
  --watch                 opens a window
  --offscreen             draws, for --picture FRAME:FILE, --size WIDTHxHEIGHT and --until FRAME
)";

// What the command line asks for. The plan in it is a pattern: FlyOnce copies it and sets seed and
// seat for the single run.
struct Order {
  FlightPlan plan;
  AppOptions app;
  std::string life;  // the file of its profile
  uint32_t runs = 1;
  bool isWatched = false, isChallenge = false, showsStages = false, showsFigures = false, compares = false;
  bool isEveryWorld = false;
};

Order Read(std::vector<std::string> arguments) {
  // Parse comes first and has to take its own options out of the arguments, because the loop below
  // throws on a name it doesn't know.
  Order order{.app = AppOptions::Parse(arguments)};
  // Stays empty unless an option names a profile, so the default can be chosen after the loop,
  // whatever the order of the options.
  std::optional<ProfileKind> profile;
  for (size_t i = 0; i < arguments.size(); i++) {
    const std::string& name = arguments[i];
    // Takes the argument after the option and moves the loop past it. Both bounds are allowed; a
    // missing, malformed or outlying number throws. The name is bound before the index moves, so
    // the message tells the option and not its value.
    auto number = [&](uint32_t least, uint32_t most) {
      uint32_t value = 0;
      if (++i < arguments.size() && ParseField(arguments[i], value) && value >= least && value <= most) return value;
      throw std::runtime_error(name + " wants a number from " + std::to_string(least) + " to " + std::to_string(most));
    };
    // Some options set more than one thing: --arena makes him mortal too, and --compare also sets
    // hasCorks and isRestless. When --life is the last argument it has no file and ends as an
    // unknown option.
    if (name == "--seed") order.plan.seed = number(0, 999'999'999);
    else if (name == "--runs") order.runs = number(1, 1'000'000);
    else if (name == "--hero") order.plan.hero = number(0, 7);
    else if (name == "--weapon") order.plan.weapon = number(90000, 99999);
    else if (name == "--players") order.plan.players = int(number(1, 4));
    else if (name == "--world") order.plan.world = number(1, 99);
    else if (name == "--boss") order.plan.isBossOnly = true;
    else if (name == "--hunt") order.plan.isHunt = true;
    else if (name == "--arena") order.plan.isArena = order.plan.isMortal = true;
    else if (name == "--healers") order.plan.healers = int(number(0, 4));
    else if (name == "--mortal") order.plan.isMortal = true;
    else if (name == "--new") profile = ProfileKind::New;
    else if (name == "--grown") profile = ProfileKind::Grown;
    else if (name == "--drawn") profile = ProfileKind::Drawn;
    else if (name == "--life" && i + 1 < arguments.size()) order.life = arguments[++i];
    else if (name == "--challenge") order.isChallenge = true;
    else if (name == "--stages") order.showsStages = true;
    else if (name == "--figures") order.showsFigures = true;
    else if (name == "--compare") order.compares = order.plan.hasCorks = order.plan.isRestless = true;
    else if (name == "--every-world") order.isEveryWorld = true;
    else if (name == "--watch") order.isWatched = true;
    else throw std::runtime_error("unknown option " + name);
  }
  // A life overrules --new, --grown and --drawn, and makes him mortal even without --mortal.
  if (!order.life.empty()) profile = ProfileKind::Lived, order.plan.isMortal = true;
  // Without a named profile --arena gives New, as it makes him mortal, and no option at all gives
  // Drawn; --mortal --grown stays Grown.
  order.plan.profile = profile.value_or(order.plan.isMortal ? ProfileKind::New : ProfileKind::Drawn);
  return order;
}

// False when the window has been closed.
bool ShowPicture() {
  static Uint64 due = 0;
  Screen::SetPixels(WindowPixels());
  DrawFrame();
  PresentWindow();
  Uint64 now = SDL_GetTicks64();
  if (due > now) SDL_Delay(Uint32(due - now));
  // The next picture is due 16 ms after this one was, or after now if that is later. At 100 with
  // due 110 he waits 10 and the next is due at 126; at 200 it is due at 216, so lost time isn't
  // made up by a rush.
  due = std::max(due, now) + 1000 / 60;
  for (SDL_Event event; SDL_PollEvent(&event);)
    if (event.type == SDL_QUIT) return false;
  return true;
}

// Sounds take real time. In a run that is a thousand times as fast, thousands of them would be playing at once.
void CutSoundsShort() {
  for (AudioPlayer* player : AudioManager::Instance()->audioPlayers) player->Stop();
}

// A window goes before --offscreen. A comparison needs views on the first phone even when nobody
// looks, as FlyAll flies the other one with Views::None.
Views ViewsOf(const Order& order) {
  if (order.isWatched) return Views::Watched;
  if (order.app.offscreen) return Views::Drawn;
  return order.compares ? Views::Unseen : Views::None;
}

FlightReport FlyOnce(const Order& order, uint32_t seed, Views views, int seat = 0) {
  RealGame game(views, order.app.width, order.app.height);
  FlightPlan plan = order.plan;
  plan.seed = seed;
  plan.seat = seat;
  // Worlds 1 to 9 in turn, in place of --world: seed 20 gives world 3.
  if (order.isChallenge) plan.world = seed % 9 + 1;
  int pictures = 0;
  // Called after each picture; false ends the flight. It holds references to locals of this
  // function, so it may not be kept beyond the call of Fly.
  plan.afterPicture = [&] {
    // Counted up before the search, so the first picture has number 1.
    auto wanted = order.app.pictures.find(++pictures);
    if (views < Views::Drawn && pictures % 60 == 0) CutSoundsShort();
    if (views == Views::Drawn && wanted != order.app.pictures.end()) game.SavePicture(wanted->second);
    // The limit is checked first, so the last picture is not shown in the window.
    return pictures != order.app.until && (views != Views::Watched || ShowPicture());
  };
  if (order.life.empty()) return Fly(game, plan);
  // Hero 0 means the one of the seed. It matters only when the file doesn't exist yet.
  ResumeLife(order.life, plan.hero ? plan.hero : HeroOfSeed(seed));
  FlightReport report = Fly(game, plan);
  VisitCamp(game, order.life);
  // The camp comes after Fly has made its report, so its errors are added here and make the run
  // faulty.
  for (const std::string& error : TakeLoggedErrors()) report.faults.push_back("the camp: " + error);
  return report;
}

// Those that the run has seen don't come again.
std::vector<FlightReport> FlyInEveryWorld(Order order, uint32_t seed, const std::vector<Gate>& gates) {
  std::vector<FlightReport> reports;
  // The order is a copy. Without the file the replays neither load the life nor save over it.
  order.life.clear();
  for (const Gate& gate : gates)
    for (uint32_t world = 2; world < WorldCFG::items.size(); world++) {
      // Only the worlds of the levels before this gate count as seen: at level 3 the first two
      // entries.
      auto seen = gate.run.worlds().begin();
      if (std::count(seen, seen + gate.run.level() - 1, world)) continue;
      order.plan.gate = gate;
      order.plan.world = world;
      reports.push_back(FlyOnce(order, seed, ViewsOf(order)));
    }
  return reports;
}

bool FlyAll(const Order& order) {
  // Counted by the number of the End value, so the array needs a place for each of them.
  int ends[4] = {}, faulty = 0;
  Figures figures;
  for (uint32_t seed = order.plan.seed; seed < order.plan.seed + order.runs; seed++) {
    FlightReport report = FlyOnce(order, seed, ViewsOf(order));
    int lastSeat = order.plan.players - 1;
    // The same seed is flown again from the last seat, with four players seat 3. Frame 0 means
    // that the two runs agree. The fault is added before the report is copied below, so it is
    // printed and counted.
    if (int frame = order.compares ? FirstDifference(report, FlyOnce(order, seed, Views::None, lastSeat)) : 0)
      report.faults.push_back("frame " + std::to_string(frame) + ": the run differs on the other phone");
    std::vector<FlightReport> reports = {report};
    if (order.isEveryWorld) std::ranges::move(FlyInEveryWorld(order, seed, report.gates), std::back_inserter(reports));
    // The run itself and its replays are told, summed up and counted alike.
    for (const FlightReport& flown : reports) {
      std::cout << "seed " << seed << ", " << flown.Line() << std::endl;
      if (order.showsStages)
        for (const Stage& stage : flown.stages) std::cout << "  " << stage.Line() << "\n";
      figures.Add(flown);
      ends[int(flown.end)]++;
      faulty += !flown.faults.empty();
    }
  }
  if (order.showsFigures) std::cout << figures.Text();
  int deadEnds = ends[int(FlightReport::End::DeadEnd)];
  std::cout << order.runs << " runs: " << ends[int(FlightReport::End::Victory)] << " won, "
            << ends[int(FlightReport::End::Defeat)] << " lost, " << deadEnds << " dead ends, " << faulty
            << " with faults, in " << std::clock() / CLOCKS_PER_SEC << " s of the processor" << std::endl;
  // A defeat is a fair end and doesn't make the whole fail.
  return deadEnds + faulty == 0;
}
}  // namespace

int main(int argc, char** argv) {
  std::vector<std::string> arguments(argv + 1, argv + argc);
  try {
    // Looked for before Read, so --help works even beside options that would throw.
    if (std::ranges::find(arguments, "--help") == arguments.end()) return FlyAll(Read(arguments)) ? 0 : 1;
    std::cout << help;
    return 0;
  } catch (const std::exception& error) {
    std::cerr << "pilot: " << error.what() << "\n";
    return 2;
  }
}
