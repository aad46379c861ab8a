/*
 * Keeps the one flag that Singleton asks before it answers.
 */
#include "engine/singleton.h"

namespace {
bool quitting = false;
}

bool IsQuitting() { return quitting; }
void BeginQuitting() { quitting = true; }
void EndQuitting() { quitting = false; }
