// What comes to the player from outside of his run, such as the reward of a gift code.
#pragma once
#include "proto/game.pb.h"

// It is on the disk at once, also between two gates, where all else waits for the next one.
void SaveGain(const std::function<void(GameOldProto::UserData&)>& give);
