// An empty persistent folder for one test. Those of the programs that it starts lie within, so that nothing is left of
// one that is killed.
#pragma once
#include <filesystem>

#include "engine/storage/files.h"

struct TestFolder {
  std::string path, before = PersistentFolder();

  TestFolder() {
    const char* parent = getenv("TEST_FOLDER");
    std::filesystem::path place = parent ? parent : "/dev/shm";  // no disk to wait for
    std::string name = (exists(place) ? place : std::filesystem::temp_directory_path()) / "three-elements-XXXXXX";
    if (!mkdtemp(name.data())) throw std::runtime_error("No folder for the test");
    std::filesystem::permissions(name, std::filesystem::perms(0711));  // some tests act as another user
    path = name;
    SetPersistentFolder(path);
  }
  ~TestFolder() {
    SetPersistentFolder(before);
    std::filesystem::remove_all(path);
  }
  TestFolder(const TestFolder&) = delete;
};
