// An empty persistent folder for one test.
#pragma once
#include <filesystem>

#include "engine/files.h"

struct TestFolder {
  std::string path, before = PersistentFolder();

  TestFolder() {
    std::string name = (std::filesystem::temp_directory_path() / "three-elements-XXXXXX").string();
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
