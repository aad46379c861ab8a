/*
 * Checks that noting a release records its version with a mark of its rules, and refuses changed
 * rules unless the version is above the last one noted.
 */
#include "net/game_version.h"

#include <gtest/gtest.h>

#include "data/player/version.h"
#include "engine/bake/baker.h"
#include "tests/folder.h"

TEST(GameVersion, AReleaseOfOtherRulesWantsANewNumber) {
  TestFolder folder;
  Baker baker(folder.path, folder.path);
  const std::string file = "Config/LastRelease.txt", own = applicationVersion;
  GameVersion::NoteRelease(baker);  // the first one
  const std::string noted = baker.Read(file);
  EXPECT_TRUE(noted.starts_with(own + " "));
  EXPECT_NO_THROW(GameVersion::NoteRelease(baker)) << "the same rules";
  // An equal or a higher last version must throw, and the old note must survive the refusal.
  for (const std::string& last : {own, std::string("99.0")}) {
    baker.Write(file, last + " 1\n");
    EXPECT_THROW(GameVersion::NoteRelease(baker), std::runtime_error) << last;
    EXPECT_EQ(baker.Read(file), last + " 1\n");
  }
  // A lower last version lets the new rules through.
  baker.Write(file, "0.9.9 1\n");
  GameVersion::NoteRelease(baker);
  EXPECT_EQ(baker.Read(file), noted);
}
