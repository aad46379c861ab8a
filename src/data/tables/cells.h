// Cells that hold more than one value: "11501|40101", "4_300", "1,2,3".
#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// The parts between the marks, which point into the text. An empty text has one empty part.
std::vector<std::string_view> Split(std::string_view text, char mark);

// The whole number that a text consists of; anything else throws.
uint32_t ToUInt(std::string_view text);
int32_t ToInt(std::string_view text);

// Tuning values by their key in the table Parameter; a missing key throws.
const std::string& ParameterText(std::string_view key);
uint32_t ParameterUInt(std::string_view key);
int32_t ParameterInt(std::string_view key);
