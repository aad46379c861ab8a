// What a player may call himself. Others see the name, and their labels show it as it stands.
#pragma once
#include <string>

class InputField;

bool IsGoodName(const std::string& name);
// Bounds what can be typed.
void PrepareNameInput(InputField& field);
