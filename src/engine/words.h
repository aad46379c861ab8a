#pragma once
#include <string>
#include <vector>

// The parts of a text between its blanks.
std::vector<std::string> Words(const std::string& text);
