// Turns assets/ into resources, in three phases: every step reads its files, then names are linked to what they name,
// then all of it is checked. Problems are collected, never thrown, so that one run shows them all.
#pragma once
#include <filesystem>
#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

struct Problem {
  std::string file;  // below assets/
  int line = 0, column = 0;
  std::string text;
  bool operator==(const Problem&) const = default;
};

class Baker {
 public:
  // A strict baker also refuses what is still to be drawn, built or translated.
  Baker(std::filesystem::path assets, std::filesystem::path resources, bool strict = false);

  const std::filesystem::path assets;

  void Report(const std::string& file, int line, int column, const std::string& text);
  const std::vector<Problem>& Problems() const { return problems; }
  // For a picture, sound, room or translation that is missing: the game runs without, so only strict baking fails.
  void Await(const std::string& file, int line, int column, const std::string& text);
  int Awaited() const { return awaited; }

  // The files below a folder of assets/ ("Config") with one of the endings, in name order, as paths below assets/.
  std::vector<std::string> Files(const std::string& folder, const std::string& ending) const;
  std::string Read(const std::string& file) const;

  // Writes one resource; equal content is left untouched.
  void Write(const std::string& resource, const std::string& bytes);
  // The beginning of a resource as an earlier run left it; empty when there is none.
  std::string Baked(const std::string& resource, size_t bytes) const;

  // Names that steps offer to each other's checks: Offer("Sprite", "ItemIcon/Icon_1"), Has("Effect", "Fx_fire_hit").
  // Kinds in use: Sprite (atlas/name), BigIcon, Prefab (path below Prefabs/), Sound, Text (key), Room, State.
  void Offer(const std::string& kind, const std::string& name) { names[kind].insert(name); }
  bool Has(const std::string& kind, const std::string& name) const;

 private:
  std::filesystem::path resources;
  std::vector<Problem> problems;
  bool strict;
  int awaited = 0;
  std::map<std::string, std::set<std::string>> names;
};

// Names a content: what was baked from the same one need not be made again.
std::string ContentHash(const std::string& text);

// Calls `run` for 0 to count - 1 on all cores, and throws what the first that failed has thrown.
void InParallel(size_t count, const std::function<void(size_t)>& run);

// One kind of asset. Any phase may be missing.
struct BakeStep {
  const char* name;
  void (*read)(Baker&) = nullptr;
  void (*link)(Baker&) = nullptr;
  void (*check)(Baker&) = nullptr;
};

// Runs all steps phase by phase, prints the problems; true when there were none.
bool Bake(Baker& baker, const std::vector<BakeStep>& steps);
