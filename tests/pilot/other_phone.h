#pragma once
#include <cstdint>

class RealGame;

// No two phones have the same hero, language, screen, settings or past, and a shared battle may ask for none of it.
// There are up to seven; the first one is new. Leaves the others in the middle of a run.
void BecomeOtherPhone(RealGame& game, uint32_t number);
