// A player's life: run after run with one profile, which lies in a file between two of them. In the camp he spends what
// he has gained, at its prices.
#pragma once
#include <string>

class RealGame;

// Goes on with the profile in that file. Where there is none, a new player begins with this hero.
void ResumeLife(const std::string& file, uint32_t heroId);
// Half a day after a run.
void VisitCamp(RealGame& game, const std::string& file);
