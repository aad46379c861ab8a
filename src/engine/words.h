#pragma once
#include <algorithm>
#include <string>
#include <vector>

// The parts of a text between its blanks.
std::vector<std::string> Words(const std::string& text);

// Reads a value of an enumeration by its name. The names stand in the order of the values.
template <class T>
bool ParseName(const std::string& text, T& value, std::initializer_list<const char*> names) {
  auto found = std::find(names.begin(), names.end(), text);
  if (found == names.end()) return false;
  value = T(found - names.begin());
  return true;
}
