// Names that other players see.
#pragma once
#include <string>

// At most this many characters; control characters and broken text are left out.
constexpr int nickNameLength = 24;
std::string CleanNickName(const std::string& name);
