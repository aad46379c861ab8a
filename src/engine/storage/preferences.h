// Small settings that belong to the device: whole numbers, fractions and texts by name. What is set can be read at
// once; it reaches the disk with Save, at the latest when the program ends.
#pragma once
#include <string>

struct Preferences {
  static int GetInt(const std::string& key, int missing = 0);
  static float GetFloat(const std::string& key, float missing = 0);
  static std::string GetString(const std::string& key, const std::string& missing = "");
  static void SetInt(const std::string& key, int value);
  static void SetFloat(const std::string& key, float value);
  static void SetString(const std::string& key, const std::string& value);

  static bool HasKey(const std::string& key);
  static void DeleteKey(const std::string& key);
  static void DeleteAll();
  static void Save();
};
