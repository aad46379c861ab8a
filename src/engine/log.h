// The game's log: one line a message on standard error, with its level.
#pragma once
#include <string>

void LogInfo(const std::string& message);
void LogWarning(const std::string& message);
void LogError(const std::string& message);

// The readable name of typeid(x).name().
std::string TypeName(const char* typeidName);
