// An empty persistent folder for one test.
#pragma once
#include <filesystem>

#include "engine/storage/files.h"

struct TestFolder {
  std::string path, before = PersistentFolder();

  TestFolder() {
    std::filesystem::path memory = "/dev/shm";  // no disk to wait for
    std::string name = (exists(memory) ? memory : std::filesystem::temp_directory_path()) / "three-elements-XXXXXX";
    if (!mkdtemp(name.data())) throw std::runtime_error("No folder for the test");
    path = name;
    SetPersistentFolder(path);
  }
  ~TestFolder() {
    SetPersistentFolder(before);
    std::filesystem::remove_all(path);
  }
  TestFolder(const TestFolder&) = delete;
};
