// The game's log: one line a message on standard error, with its level. Any thread may write to it.
#pragma once
#include <string>
#include <vector>

void LogInfo(const std::string& message);
// Trouble that comes from outside and is dealt with: no sound device, a server that doesn't answer.
void LogWarning(const std::string& message);
// A mistake of ours. Players never notice one, but it fails the test or offscreen run in which it happens.
void LogError(const std::string& message);
// For what may go wrong thirty times a second, and would bury the log.
void LogErrorOnce(const std::string& message);

// The different errors since the last call.
std::vector<std::string> TakeLoggedErrors();

// The readable name of typeid(x).name().
std::string TypeName(const char* typeidName);
