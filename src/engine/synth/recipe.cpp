/*
 * Turns the text of a sound recipe into a SoundBook, line by line. RecipeWords splits a line into
 * words with their columns, and RecipeReader::ReadLine chooses by the first word, or else by the
 * block that an earlier line opened, what to make of it. A RecipeError ends only its own line: it
 * is reported with line and column, and reading goes on. Parts, sections and instruments that the
 * caller didn't give must stand above the lines that use them. Bar counts are checked last, since
 * later lines may still add bars.
 */
#include "engine/synth/recipe.h"

#include <cmath>
#include <optional>
#include <sstream>
#include <stdexcept>

namespace {
struct RecipeWord {
  std::string text;
  int column;
};

struct RecipeError : std::runtime_error {
  int column;
  RecipeError(const RecipeWord& word, const std::string& text) : std::runtime_error(text), column(word.column) {}
};

const std::map<std::string, Wave> waveNames = {
    {"sine", Wave::Sine},   {"tri", Wave::Triangle},    {"saw", Wave::Saw},     {"square", Wave::Square},
    {"noise", Wave::Noise}, {"crackle", Wave::Crackle}, {"pluck", Wave::Pluck}, {"voice", Wave::Voice}};

// Every option in this table is a Slide, so each may glide. A row here is all that ReadOptions
// needs to know a new one.
const std::map<std::string, Slide Tone::*> toneOptions = {{"gain", &Tone::gain},
                                                          {"attack", &Tone::attack},
                                                          {"hold", &Tone::hold},
                                                          {"decay", &Tone::decay},
                                                          {"curve", &Tone::curve},
                                                          {"sustain", &Tone::sustain},
                                                          {"release", &Tone::release},
                                                          {"tremolo", &Tone::tremolo},
                                                          {"tremolorate", &Tone::tremoloRate},
                                                          {"vibrato", &Tone::vibrato},
                                                          {"vibratorate", &Tone::vibratoRate},
                                                          {"fm", &Tone::fm},
                                                          {"ratio", &Tone::ratio},
                                                          {"pulse", &Tone::pulse},
                                                          {"rate", &Tone::rate},
                                                          {"bright", &Tone::bright},
                                                          {"vowel", &Tone::vowel},
                                                          {"size", &Tone::size},
                                                          {"low", &Tone::low},
                                                          {"high", &Tone::high},
                                                          {"q", &Tone::q},
                                                          {"drive", &Tone::drive},
                                                          {"wide", &Tone::wide},
                                                          {"pan", &Tone::pan},
                                                          {"repeat", &Tone::repeat},
                                                          {"every", &Tone::every},
                                                          {"fade", &Tone::fade}};

const std::map<std::string, float SoundEffect::*> soundOptions = {
    {"level", &SoundEffect::level}, {"loop", &SoundEffect::loop}, {"room", &SoundEffect::room}};

const std::map<std::string, float BandPart::*> partOptions = {{"gain", &BandPart::gain},
                                                              {"pan", &BandPart::pan},
                                                              {"room", &BandPart::room},
                                                              {"octave", &BandPart::octave},
                                                              {"legato", &BandPart::legato}};

const std::map<std::string, float Song::*> songSettings = {{"tempo", &Song::tempo},
                                                           {"meter", &Song::meter},
                                                           {"swing", &Song::swing},
                                                           {"level", &Song::level},
                                                           {"hall", &Song::hall}};

// Semitones above the tonic for the seven steps: the third step lies 4 above it in major and 3 in
// minor.
const std::map<std::string, std::array<int, 7>> modes = {
    {"major", {0, 2, 4, 5, 7, 9, 11}},   {"minor", {0, 2, 3, 5, 7, 8, 10}},      {"dorian", {0, 2, 3, 5, 7, 9, 10}},
    {"lydian", {0, 2, 4, 6, 7, 9, 11}},  {"mixolydian", {0, 2, 4, 5, 7, 9, 10}}, {"phrygian", {0, 1, 3, 5, 7, 8, 10}},
    {"harmonic", {0, 2, 3, 5, 7, 8, 11}}};

// "C5", "F#4"
std::optional<float> NoteHz(const std::string& text) {
  // The place of a letter is its distance from C in semitones: D is at 2, A at 9. The blanks are
  // the black keys.
  static const std::string names = "C D EF G A B";
  size_t key = text.empty() ? std::string::npos : names.find(text[0]);
  if (key == std::string::npos || text[0] == ' ') return std::nullopt;
  bool sharp = text.size() == 3 && text[1] == '#';
  if ((text.size() != 2 && !sharp) || !isdigit(text.back())) return std::nullopt;
  // Counted from A4 at 440 Hz: C5 is 0 - 9 + 12 = 3 semitones above it, 523.25 Hz.
  return 440 * std::exp2(float(int(key) + sharp - 9 + 12 * (text.back() - '4')) / 12);
}

std::optional<float> Number(const std::string& text) {
  char* end;
  float value = std::strtof(text.c_str(), &end);
  // strtof stops at what it can't read, so a rest such as the ms in 20ms is refused; so are inf,
  // nan and 1e99, which overflows.
  if (text.empty() || *end || !std::isfinite(value)) return std::nullopt;
  return value;
}

float ReadNumber(const RecipeWord& word) {
  if (auto number = Number(word.text)) return *number;
  throw RecipeError(word, "a number is needed, not \"" + word.text + "\"");
}

Slide ReadSlide(const RecipeWord& word) {
  static const std::string vowels = "aeiou";
  Slide slide(0);
  slide.points.clear();
  std::istringstream parts(word.text);
  for (std::string part; std::getline(parts, part, '>');) {
    // One x, as in 2x>4, sets timesPitch for the whole slide. It comes off before the number is
    // read; a lone x is left and refused.
    if (part.size() > 1 && part.back() == 'x') slide.timesPitch = true, part.pop_back();
    // A vowel becomes its place in the list, from 0 for a to 4 for u. Notes don't clash with it,
    // as their letters are capitals.
    if (part.size() == 1 && vowels.find(part[0]) != std::string::npos)
      slide.points.push_back(float(vowels.find(part[0])));
    else if (auto hz = NoteHz(part)) slide.points.push_back(*hz);
    else if (auto number = Number(part)) slide.points.push_back(*number);
    else throw RecipeError(word, "a number, a note or a slide is needed, not \"" + word.text + "\"");
  }
  if (slide.points.empty()) throw RecipeError(word, "a number is needed");
  return slide;
}

std::vector<RecipeWord> RecipeWords(const std::string& line) {
  std::vector<RecipeWord> words;
  for (size_t i = 0; i < line.size();) {
    // A # opens a comment only when it stands alone, so F#4 stays a note.
    if (line[i] == '#' && (i == 0 || line[i - 1] == ' ') && (i + 1 == line.size() || line[i + 1] == ' ')) break;
    size_t end = std::min(line.find(' ', i), line.size());
    // Of two blanks in a row the second gives an empty word, which is left out. Columns count from
    // 1: with two blanks between sound and hit, the second word has column 8.
    if (end > i) words.push_back({line.substr(i, end - i), int(i) + 1});
    i = end + 1;
  }
  return words;
}

class RecipeReader {
 public:
  RecipeReader(SoundBook& book, Instruments& instruments) : book(book), instruments(instruments) {}

  void ReadLine(const std::vector<RecipeWord>& line, int number) {
    words = line, lineNumber = number;
    const std::string& first = words[0].text;
    // A name that is already known starts again with no tones.
    if (first == "instrument") return block = InInstrument, instrument = Text(1), void(instruments[instrument] = {});
    if (first == "sound") return BeginSound();
    if (first == "part") return AddPart();
    if (first == "section") return BeginSection();
    if (first == "track") return AddTrack();
    if (first == "key") return SetKey();
    // These are looked up before the block counts, so a part named level could write no bars: its
    // line would set the level of the song. Like part, track and key they leave the block as it
    // is.
    if (auto setting = songSettings.find(first); setting != songSettings.end())
      return void(book.song.*(setting->second) = ReadNumber(At(1)));
    if (block == InInstrument) instruments[instrument].tones.push_back(ReadTone(0, false));
    else if (block == InSound) book.sounds.back().strokes.push_back(ReadStroke());
    else if (block == InSection) ReadPartBars();
    else throw RecipeError(words[0], "\"" + first + "\" means nothing here");
  }

 private:
  SoundBook& book;
  Instruments& instruments;
  std::vector<RecipeWord> words;
  enum { Nowhere, InInstrument, InSound, InSection } block = Nowhere;
  std::string instrument;
  // Entries of a map stay in place while others are added, so this holds through the lines of a
  // section.
  SongSection* section = nullptr;
  int lineNumber = 0;

  const RecipeWord& At(size_t i) const {
    if (i < words.size()) return words[i];
    throw RecipeError(words.back(), "something is missing after \"" + words.back().text + "\"");
  }
  const std::string& Text(size_t i) const { return At(i).text; }

  // Pairs of a name and a value, from word `i` on.
  template <class Table, class Set>
  void ReadOptions(size_t i, const Table& table, Set set) {
    // A name without its value ends in the error of At. Where a name stands twice, the later value
    // wins.
    for (; i < words.size(); i += 2) {
      auto option = table.find(words[i].text);
      if (option == table.end()) throw RecipeError(words[i], "unknown option \"" + words[i].text + "\"");
      set(option->second, At(i + 1));
    }
  }

  Tone ReadTone(size_t i, bool timed) {
    Tone tone;
    auto wave = waveNames.find(Text(i));
    if (wave == waveNames.end()) throw RecipeError(words[i], "unknown wave \"" + words[i].text + "\"");
    tone.wave = wave->second;
    ReadRest(tone, i, timed);
    return tone;
  }
  // Word i is the wave or the instrument; then come the pitch, the length if timed, and the
  // options. In 0 saw C5 200 gain -6 a stroke passes i = 1, so the pitch is word 2, the length
  // word 3, and the options start at word 4.
  void ReadRest(Tone& tone, size_t i, bool timed) {
    tone.pitch = ReadSlide(At(i + 1));
    if (timed) tone.length = ReadNumber(At(i + 2));
    if (tone.pitch.Start() <= 0 || tone.length < 0) throw RecipeError(words[i], "pitch and length must be above 0");
    ReadOptions(i + (timed ? 3 : 2), toneOptions,
                [&](Slide Tone::*option, const RecipeWord& value) { tone.*option = ReadSlide(value); });
  }

  Stroke ReadStroke() {
    Stroke stroke;
    float at = ReadNumber(words[0]);
    // Instruments come before waves: one that is called saw hides the wave of that name.
    if (instruments.contains(Text(1))) stroke.instrument = Text(1), ReadRest(stroke.tone, 1, true);
    else stroke.tone = ReadTone(1, true);
    stroke.tone.at = at;
    return stroke;
  }

  void BeginSound() {
    block = InSound;
    // Added before its name and options are read: if these are wrong, the strokes below still go
    // to it and not to the sound before.
    SoundEffect& sound = book.sounds.emplace_back();
    sound.name = Text(1);
    ReadOptions(2, soundOptions,
                [&](float SoundEffect::*option, const RecipeWord& value) { sound.*option = ReadNumber(value); });
  }

  void AddPart() {
    BandPart part{Text(1), Text(2)};
    if (!instruments.contains(part.instrument))
      throw RecipeError(words[2], "unknown instrument \"" + part.instrument + "\"");
    ReadOptions(3, partOptions,
                [&](float BandPart::*option, const RecipeWord& value) { part.*option = ReadNumber(value); });
    // Reached only when the whole line is good; after an error the part stays unknown, and its
    // bars are reported as well.
    book.song.parts.push_back(part);
  }

  void SetKey() {
    auto tonic = NoteHz(Text(1));
    auto mode = modes.find(Text(2));
    if (!tonic) throw RecipeError(words[1], "unknown note \"" + words[1].text + "\"");
    if (mode == modes.end()) throw RecipeError(words[2], "unknown mode \"" + words[2].text + "\"");
    // Set together at the end, so a wrong line leaves the old key. The tonic is a frequency with
    // its octave: A3 gives 220.
    book.song.tonic = *tonic, book.song.scale = mode->second;
  }

  void BeginSection() {
    block = InSection;
    // A section named again is continued, not begun anew: its later bars are appended, and
    // problems are reported at the last heading.
    section = &book.song.sections[Text(1)];
    section->line = lineNumber;
  }

  void ReadPartBars() {
    std::string text;
    for (size_t i = 1; i < words.size(); i++) text += words[i].text + " ";
    bool known = words[0].text == "chords";
    for (const BandPart& part : book.song.parts) known |= part.name == words[0].text;
    if (!known) throw RecipeError(words[0], "unknown part \"" + words[0].text + "\"");
    try {
      // The whole line is read and checked before the first bar goes in, so a wrong one adds
      // nothing. Further lines of the same part append theirs.
      auto read = ReadBars(text);
      bool isChords = words[0].text == "chords";
      for (const ScoreBar& bar : read)
        for (const ScoreCell& cell : bar)
          if (isChords && cell.pitches.empty()) throw std::runtime_error("a chord is named by its step, 1 to 7");
      std::vector<ScoreBar>& bars = isChords ? section->chords : section->bars[words[0].text];
      bars.insert(bars.end(), read.begin(), read.end());
    } catch (std::runtime_error& error) {
      throw RecipeError(words[0], error.what());
    }
  }

  // track NAME [intro | once] [tempo N] [without PART ...] play SECTION ...
  void AddTrack() {
    SongTrack track;
    track.name = Text(1);
    size_t i = 2;
    // Runs up to play; when that is missing, Text throws at the end of the line. In track battle
    // tempo 140 without bass drums play A B, tempo takes two words, without is passed over, and
    // bass and drums are left out.
    for (; Text(i) != "play"; i++) {
      if (Text(i) == "intro") track.kind = SongTrack::Intro;
      else if (Text(i) == "once") track.kind = SongTrack::Once;
      else if (Text(i) == "tempo") track.tempo = ReadNumber(At(++i));
      else if (Text(i) != "without") track.without.push_back(Text(i));
    }
    for (i++; i < words.size(); i++) {
      if (!book.song.sections.contains(words[i].text))
        throw RecipeError(words[i], "unknown section \"" + words[i].text + "\"");
      track.sections.push_back(words[i].text);
    }
    if (track.sections.empty()) throw RecipeError(words.back(), "a track plays at least one section");
    book.song.tracks.push_back(track);
  }
};
// A part that repeats its bars must come out even with its section, or it was miscounted.
void CheckBars(const Song& song, const ReportProblem& report) {
  for (auto& [name, section] : song.sections) {
    size_t length = section.Length();
    if (length == 0) report(section.line, 1, "section \"" + name + "\" is empty");
    // 8 bars go with 4 chord bars, but 3 leave a remainder of 2. The test for empty also keeps 0
    // from being the divisor.
    if (!section.chords.empty() && length % section.chords.size()) report(section.line, 1, "the chords come out odd");
    for (auto& [part, bars] : section.bars)
      if (length % bars.size())
        report(section.line, 1,
               "part \"" + part + "\" has " + std::to_string(bars.size()) + " bars of " + std::to_string(length));
  }
}
}  // namespace

SoundBook ReadSoundBook(const std::string& text, Instruments& instruments, const ReportProblem& report) {
  SoundBook book;
  RecipeReader reader(book, instruments);
  std::istringstream lines(text);
  int number = 0;
  for (std::string line; std::getline(lines, line);) {
    // Empty lines and comments count too, so that the number fits the text.
    number++;
    auto words = RecipeWords(line);
    if (words.empty()) continue;
    try {
      reader.ReadLine(words, number);
    } catch (RecipeError& error) {
      report(number, error.column, error.what());
    }
  }
  CheckBars(book.song, report);
  return book;
}
