// The field in which a player writes his name.
#pragma once

#include <string>

class InputField;
class Text;

// Bounds what can be typed; what can't be seen is refused afterwards.
void PrepareNameInput(InputField& field);
// Whether nobody can be called that. The answer says why.
bool RefuseName(const std::string& name, Text& answer);
