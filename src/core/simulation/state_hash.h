#pragma once
#include <cstdint>
#include <functional>

// Of every simulated object, the fighters' records and the random generator, cheap enough for every frame.
uint64_t StateHash();

// For whoever compares two games frame by frame. The frame's commands are still filed then.
inline std::function<void()> afterLogicFrame;
