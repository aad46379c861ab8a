// A short text that the player sees for a moment.
#pragma once
#include <string>

void ShowToast(const std::string& text);
void ShowToastFor(float seconds, const std::string& text);
void ShowToastOfKey(const char* textKey);
