// Tests with sockets run in a network of their own, from which no packet gets out:
//   TEST(Lan, Something) {
//     if (!InOwnNetwork()) return;
// The test starts itself again inside new namespaces and takes over that result. Where the system refuses them it is
// skipped, unless REQUIRE_NAMESPACES is set.
#pragma once
#include <chrono>
#include <cstdint>
#include <functional>
#include <string>

bool InOwnNetwork();
void Shell(const std::string& command);  // throws when it fails

// Gives this network the addresses 10.0.0.1 to 10.0.0.5, and a card for broadcasts. Who sends to one of them sends from
// it, so one process can stand for several phones.
void AddLocalAddresses();
constexpr uint32_t LocalAddress(uint32_t number) { return 0x0a000000 + number; }

// Of the rooms of tests, in place of a drawn one: a test plays the same maps every time.
constexpr int32_t testSeed = 654321;

// Looks again and again, in real time. Whether it came true.
bool Eventually(const std::function<bool()>& isTrue, double seconds = 20);
