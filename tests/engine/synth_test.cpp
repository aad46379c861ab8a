/*
 * Reads sound books from text and checks the notes they give, the sound rendered from them and the
 * problems reported. SoundReader keeps the instruments beside the problems, because rendering
 * needs the same ones that reading filled in. The song is shared by two tests, which pick its
 * tracks by their order: 0 loops, 1 is an intro that plays the section twice, 2 ends.
 */
#include "engine/synth/sound_file.h"
#include "engine/synth/studio.h"

namespace {
struct SoundReader {
  Instruments instruments;
  std::vector<std::string> problems;

  SoundBook Read(const std::string& text) {
    return ReadSoundBook(text, instruments, [this](int line, int column, const std::string& problem) {
      problems.push_back(std::to_string(line) + ":" + std::to_string(column) + " " + problem);
    });
  }
};

const std::string song =
    "instrument reed\n  sine 1 attack 20 sustain 1 release 300\n"
    "tempo 120\nkey A4 minor\npart lead reed room 0\n"
    "section a\n  chords 1 | 5 5#7\n  lead 1 . 3 - | a b - b\n"
    "track loop play a\ntrack start intro play a a\ntrack end once play a\n";

// Looks at the left channel. The places need not be neighbours: from the last sample to 0 it
// measures the seam of a loop.
float Step(const Stereo& sound, size_t from, size_t to) { return std::fabs(sound.left[to] - sound.left[from]); }
}  // namespace

TEST(Synth, ScoreBecomesNotesOfItsKeyAndChords) {
  SoundReader reader;
  SoundBook book = reader.Read(song);
  ASSERT_TRUE(reader.problems.empty()) << reader.problems[0];
  auto [notes, length] = Perform(book.song, book.song.tracks[0]);
  ASSERT_EQ(notes.size(), 5u);
  // A beat lasts half a second at tempo 120, so the two bars of four take 4 seconds. Each bar of
  // the lead has four entries of 0.5 seconds: "." is a rest and "-" holds the note before it.
  EXPECT_DOUBLE_EQ(length, 4);
  // The chord of the second bar changes halfway, at 3 seconds. The b that starts at 2.5 is held
  // beyond that and keeps its G; the one at 3.5 takes G sharp.
  const float hz[] = {440, 523.25f, 329.63f, 392, 415.3f};  // A C, root and third of E minor below, third of E major
  const double starts[] = {0, 1, 2, 2.5, 3.5}, lengths[] = {0.5, 1, 0.5, 1, 0.5};
  for (size_t i = 0; i < 5; i++) {
    EXPECT_NEAR(notes[i].hz, hz[i], 0.1);
    EXPECT_DOUBLE_EQ(notes[i].start, starts[i]);
    EXPECT_DOUBLE_EQ(notes[i].length, lengths[i]);
  }
}

TEST(Synth, LoopsCloseWithoutASeam) {
  SoundReader reader;
  // The noise holds for 800 in a loop of 500, so it runs past the end and has to come round to the
  // beginning.
  SoundBook book = reader.Read(song + "sound hum loop 500\n  0 noise 300 800 hold 800 attack 5\n");
  Stereo loop = RenderTrack(book.song, book.song.tracks[0], reader.instruments);
  Stereo intro = RenderTrack(book.song, book.song.tracks[1], reader.instruments);
  Stereo end = RenderTrack(book.song, book.song.tracks[2], reader.instruments);
  Stereo hum = RenderEffect(book.sounds[0], reader.instruments);
  EXPECT_EQ(loop.Size(), size_t(4 * SampleRate));
  EXPECT_NEAR(double(intro.Size()), 8.0 * SampleRate, 0.03 * SampleRate);
  // What is played once keeps the release of its last note, while the loop has exactly the length
  // of its bars.
  EXPECT_GT(end.Size(), loop.Size());
  EXPECT_EQ(hum.Size(), size_t(SampleRate / 2));
  for (const Stereo* sound : {&loop, &hum}) {
    float steepest = 0;
    for (size_t i = 1; i < sound->Size(); i++) steepest = std::max(steepest, Step(*sound, i - 1, i));
    // Silence would have no seam either and pass the next check.
    EXPECT_GT(steepest, 0.001f);
    // The jump back to the start may be no greater than the greatest step within the sound.
    EXPECT_LE(Step(*sound, sound->Size() - 1, 0), steepest);
  }
}

TEST(Synth, NamesTheLineAndColumnOfAMistake) {
  // Lines and columns count from 1. Where something is missing, the last word that is there gives
  // the place; bars that do not match are reported at their section.
  const std::pair<const char*, const char*> cases[] = {
      {"sound x\n  0 sine 440 50 gian 1", "2:17 unknown option \"gian\""},
      {"sound x\n  0 sinus 440 50", "2:5 unknown wave \"sinus\""},
      {"sound x\n  0 sine 440", "2:10 something is missing after \"440\""},
      {"sound x\n  0 sine 4a0 50", "2:10 a number, a note or a slide is needed, not \"4a0\""},
      {"part lead kazoo", "1:11 unknown instrument \"kazoo\""},
      {"instrument i\n  sine 1\npart p i\nsection s\n  p 1\n  p 1 9", "6:3 no note: \"9\""},
      {"instrument i\n  sine 1\npart p i\nsection s\n  chords 1 | 4 | 5\n  p 1 | 1", "4:1 part \"p\" has 2 bars of 3"},
      {"track t play nothing", "1:14 unknown section \"nothing\""}};
  for (auto& [text, problem] : cases) {
    SoundReader reader;
    reader.Read(text);
    // One mistake must not draw others after it.
    ASSERT_EQ(reader.problems.size(), 1u) << text;
    EXPECT_EQ(reader.problems[0], problem);
  }
}
