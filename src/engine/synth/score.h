// Written music: songs of sections, which give every part its bars. Pitches are steps of the song's scale (1 to 7) or
// tones of the present chord (a b c d), so that a tune can change its key, its mode and its harmony.
#pragma once
#include <array>
#include <map>
#include <string>
#include <vector>

struct WrittenPitch {
  int step = 0;    // 0: the first of the scale or chord
  int octave = 0;  // marks ' and ,
  int sharp = 0;   // marks # and b, in half tones
  bool ofChord = false;
};

// A cell takes an even share of its bar.
struct ScoreCell {
  enum { Rest, Hold, Play, Hit } kind = Rest;
  std::vector<WrittenPitch> pitches;
  float force = 1;
};
using ScoreBar = std::vector<ScoreCell>;

struct BandPart {
  std::string name, instrument;
  float gain = 1, pan = 0, room = 0.25f, octave = 0;
  float legato = 1;  // how much of its time a note sounds
};

struct SongSection {
  int line = 0;
  std::vector<ScoreBar> chords;
  std::map<std::string, std::vector<ScoreBar>> bars;  // by part; fewer bars than the section has are repeated
  size_t Length() const;
};

struct SongTrack {
  enum { Loop, Intro, Once } kind = Loop;
  std::string name;
  float tempo = 0;  // 0: the song's
  std::vector<std::string> without, sections;
};

struct Song {
  float tempo = 100, meter = 4, swing = 0.5f, level = 0, hall = 1.4f;
  float tonic = 261.63f;  // Hz of step 1
  std::array<int, 7> scale = {0, 2, 4, 5, 7, 9, 11};
  std::vector<BandPart> parts;
  std::map<std::string, SongSection> sections;
  std::vector<SongTrack> tracks;
};

// "1 3 5 | 135 - . x": bars of cells. Throws a text that says what is wrong.
std::vector<ScoreBar> ReadBars(const std::string& text);

struct BandNote {
  const BandPart* part;
  float hz;              // 1 for a hit: drums have their own pitch
  double start, length;  // seconds
  float force;
};

struct SongPerformance {
  std::vector<BandNote> notes;
  double length;  // seconds, without what rings on
};
SongPerformance Perform(const Song& song, const SongTrack& track);
