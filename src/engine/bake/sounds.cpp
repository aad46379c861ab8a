/*
 * Reads the sound books, finds which of their sounds are out of date and renders just those. The
 * shared instruments are read first, and each book starts with a copy of them that it can add to.
 * All books are read before anything is rendered, so a mistake in one of them stops the run before
 * the slow part.
 */
#include "engine/bake/sounds.h"

#include "engine/synth/sound_file.h"
#include "engine/synth/studio.h"

namespace {
// Counts up when the synthesiser itself sounds different, so that everything is made anew.
constexpr int SynthVersion = 4;
const std::string sharedInstruments = "Sounds/Instruments.snd";

struct SoundJob {
  std::string resource, mark;
  std::function<std::string(const std::string& mark)> make;
};

std::string Mark(const std::string& text) { return "recipe=" + ContentHash(text); }

void RunSoundJobs(Baker& baker, const std::vector<SoundJob>& jobs) {
  InParallel(jobs.size(), [&](size_t n) { baker.Write(jobs[n].resource, jobs[n].make(jobs[n].mark)); });
}
}  // namespace

void BakeSounds(Baker& baker) {
  auto reportIn = [&](const std::string& file) {
    return [&baker, file](int line, int column, const std::string& text) { baker.Report(file, line, column, text); };
  };
  Instruments shared;
  std::string band = baker.Read(sharedInstruments);
  ReadSoundBook(band, shared, reportIn(sharedInstruments));

  struct OpenBook {
    Instruments instruments;
    SoundBook book;
  };
  // Held by pointer, because the jobs keep references to their book while this list still grows.
  std::vector<std::unique_ptr<OpenBook>> books;
  std::vector<SoundJob> jobs;
  for (const std::string& file : baker.Files("Sounds", ".snd")) {
    if (file == sharedInstruments) continue;
    // Covers the shared instruments as well, so a change to them makes the sounds of every book
    // anew.
    std::string text = baker.Read(file), mark = Mark(band + text + std::to_string(SynthVersion));
    OpenBook& open = *books.emplace_back(new OpenBook{shared, {}});
    open.book = ReadSoundBook(text, open.instruments, reportIn(file));
    std::string folder = file.substr(0, file.size() - 4) + "/";
    auto add = [&](const std::string& name, auto make) {
      // Offered even when it is up to date, since the name must be known either way.
      baker.Offer("Sound", folder.substr(7) + name);
      if (baker.Baked(folder + name, 512).find(mark) == std::string::npos) jobs.push_back({folder + name, mark, make});
    };
    for (const SoundEffect& sound : open.book.sounds)
      add(sound.name,
          [&sound, &open](const std::string& mark) { return WaveFile(RenderEffect(sound, open.instruments), mark); });
    for (const SongTrack& track : open.book.song.tracks)
      add(track.name, [&track, &open](const std::string& mark) {
        return VorbisFile(RenderTrack(open.book.song, track, open.instruments), mark);
      });
  }
  if (jobs.empty() || !baker.Problems().empty()) return;
  // Needed before the jobs, which render with these instruments, and left out when there is
  // nothing to make.
  for (auto& open : books) Calibrate(open->instruments);
  RunSoundJobs(baker, jobs);
}
