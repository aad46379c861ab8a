/*
 * Reads written bars into cells and plays a track's sections into a flat list of timed notes.
 * Performer goes section by section and part by part; its `time` moves on only after the last part
 * of a section, so that parts sound together. Within a part, cells become notes by way of the
 * swing, the chord of the moment and the song's scale. Notes point into the song's parts, so the
 * song must outlive them.
 */
#include "engine/synth/score.h"

#include <cmath>
#include <sstream>
#include <stdexcept>

namespace {
ScoreCell ReadCell(const std::string& text) {
  ScoreCell cell;
  if (text == ".") return cell;
  if (text == "-") return cell.kind = ScoreCell::Hold, cell;
  int alter = 0;
  for (size_t i = 0; i < text.size(); i++) {
    char c = text[i];
    // Before a digit, b lowers the step; elsewhere it is the second tone of the chord. So "b7" is
    // one lowered pitch, and "bd" is two chord tones.
    bool flat = c == 'b' && i + 1 < text.size() && text[i + 1] >= '1' && text[i + 1] <= '7';
    if (c == '!') cell.force = 1.35f;
    else if (c == '?') cell.force = 0.6f;
    else if (c == 'x') cell.kind = ScoreCell::Hit;
    else if (c == '#' || flat) alter = flat ? -1 : 1;
    else if ((c == '\'' || c == ',') && !cell.pitches.empty()) cell.pitches.back().octave += c == '\'' ? 1 : -1;
    else if ((c >= '1' && c <= '7') || (c >= 'a' && c <= 'd')) {
      bool ofChord = c >= 'a';
      cell.pitches.push_back({c - (ofChord ? 'a' : '1'), 0, alter, ofChord});
      cell.kind = ScoreCell::Play;
      // A sharp or flat counts for the next pitch only, while octave marks change the pitch just
      // read.
      alter = 0;
    } else throw std::runtime_error("no note: \"" + text + "\"");
  }
  // A lone "!" or "#" leaves the kind at Rest and is refused here.
  if (cell.kind == ScoreCell::Rest) throw std::runtime_error("no note: \"" + text + "\"");
  return cell;
}

// "5#7": the chord on the fifth step, with every seventh step raised. "b7" is itself lowered.
struct Chord {
  int root = 0;
  std::vector<WrittenPitch> named;

  int SharpOf(size_t step) const {
    int sharp = 0;
    for (const WrittenPitch& pitch : named)
      if (size_t(pitch.step) == step) sharp += pitch.sharp;
    return sharp;
  }
};

class Performer {
 public:
  Performer(const Song& song, const SongTrack& track)
      : song(song), beat(60 / (track.tempo > 0 ? track.tempo : song.tempo)), barLength(beat * song.meter) {}

  void Play(const SongSection& section, const SongTrack& track) {
    for (const BandPart& part : song.parts) {
      if (std::count(track.without.begin(), track.without.end(), part.name)) continue;
      auto bars = section.bars.find(part.name);
      if (bars != section.bars.end()) PlayPart(section, part, bars->second);
    }
    time += barLength * double(section.Length());
  }

  std::vector<BandNote> notes;
  double time = 0;

 private:
  const Song& song;
  double beat, barLength;

  void PlayPart(const SongSection& section, const BandPart& part, const std::vector<ScoreBar>& bars) {
    size_t sounding = notes.size();  // the first note of the latest cell, which a hold makes longer
    for (size_t i = 0; i < section.Length(); i++) {
      const ScoreBar& bar = bars[i % bars.size()];
      double share = song.meter / double(bar.size());  // beats
      for (size_t j = 0; j < bar.size(); j++) {
        double from = Swung(share * double(j)), to = Swung(share * double(j + 1));
        double start = time + barLength * double(i) + from * beat, length = (to - from) * beat;
        const ScoreCell& cell = bar[j];
        // All notes of a held chord grow. After a rest `sounding` equals notes.size(), so a hold
        // there lengthens nothing; across a bar line it goes on.
        if (cell.kind == ScoreCell::Hold)
          for (size_t n = sounding; n < notes.size(); n++) notes[n].length += length * part.legato;
        if (cell.kind == ScoreCell::Hold) continue;
        sounding = notes.size();
        float force = cell.force * Touch(i * 64 + j);
        if (cell.kind == ScoreCell::Hit) notes.push_back({&part, 1, start, length, force});
        Chord chord = ChordAt(section, i, double(j) / double(bar.size()));
        for (const WrittenPitch& pitch : cell.pitches)
          notes.push_back({&part, Pitch(pitch, chord, part), start, length * part.legato, force});
      }
    }
  }

  // Beats with their second half late: a lilt.
  double Swung(double beats) const {
    // With swing 0.6, beat 1.5 moves to 1.6 and 1.75 to 1.8, while whole beats stay put.
    double whole = std::floor(beats), part = beats - whole;
    return whole + (part < 0.5 ? part * 2 * song.swing : song.swing + (part - 0.5) * 2 * (1 - song.swing));
  }

  // No hand strikes twice the same.
  static float Touch(size_t n) { return 0.92f + 0.16f * float((n * 2654435761u >> 8) % 97) / 96; }

  static Chord ChordAt(const SongSection& section, size_t bar, double part) {
    if (section.chords.empty()) return {};
    const ScoreBar& cells = section.chords[bar % section.chords.size()];
    // Chord bars have their own division: the third of four cells, at 0.5, meets the second of two
    // chords. The small addend keeps a product just under a whole number from picking the chord
    // before. A rest or hold names no pitch, and at() below then throws.
    const std::vector<WrittenPitch>& named = cells[size_t(part * double(cells.size()) + 1e-6)].pitches;
    int root = named.at(0).step;
    // Chords from the fifth step up lie below the tonic, so that parts do not leap from chord to chord.
    return {root >= 4 ? root - 7 : root, named};
  }

  float Pitch(const WrittenPitch& pitch, const Chord& chord, const BandPart& part) const {
    constexpr int thirds[] = {0, 2, 4, 6};
    int step = pitch.ofChord ? chord.root + thirds[pitch.step] : pitch.step;
    // Steps can be negative, so floor is used where integer division would round toward zero. For
    // "5#7", root -3 puts tone b at step -1: octave -1, scale step 6, raised by SharpOf. In the
    // default scale that is 11 + 1 - 12 = 0 half tones.
    int octave = int(std::floor(step / 7.0));
    size_t inScale = size_t(step - octave * 7);
    int sharp = pitch.sharp + (pitch.ofChord ? chord.SharpOf(inScale) : 0);
    int halfTones = song.scale[inScale] + sharp + 12 * (octave + pitch.octave + int(part.octave));
    return song.tonic * std::exp2(float(halfTones) / 12);
  }
};
}  // namespace

size_t SongSection::Length() const {
  size_t length = chords.size();
  for (auto& [part, own] : bars) length = std::max(length, own.size());
  return length;
}

std::vector<ScoreBar> ReadBars(const std::string& text) {
  // One bar is open from the start, so empty text or a "|" at either end leaves an empty bar and
  // throws.
  std::vector<ScoreBar> bars(1);
  std::istringstream words(text);
  for (std::string word; words >> word;)
    if (word == "|") bars.emplace_back();
    else bars.back().push_back(ReadCell(word));
  for (const ScoreBar& bar : bars)
    if (bar.empty()) throw std::runtime_error("an empty bar");
  return bars;
}

SongPerformance Perform(const Song& song, const SongTrack& track) {
  Performer performer(song, track);
  for (const std::string& name : track.sections) performer.Play(song.sections.at(name), track);
  return {std::move(performer.notes), performer.time};
}
