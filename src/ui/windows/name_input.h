// The field in which a player writes his name.
#pragma once

class InputField;

// Bounds what can be typed; what can't be seen is refused afterwards, with a reason.
void PrepareNameInput(InputField& field);
