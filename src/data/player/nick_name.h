// Names that other players see. Labels may show them as they are: they hold no markup.
#pragma once
#include <string>

constexpr int nickNameLength = 24;  // most characters

// What may stand in a name of it.
std::string CleanNickName(const std::string& name);
// Whether a player may call himself that.
bool IsGoodName(const std::string& name);
