/*
 * Checks by the numbers what the Mixer makes of several sounds at once: how high equal copies add
 * up, whether a stop leaves a click, and how too much loudness is turned down. Sine tones are
 * played on its channels, Heard collects half a second of the left ear, and Highest and
 * SharpestBend measure it.
 */
#include "engine/mixer.h"

#include <gtest/gtest.h>

#include <numbers>

namespace {
constexpr int mixRate = 32000;

std::shared_ptr<Mixer::Samples> SineOf(double hertz, double height) {
  auto samples = std::make_shared<Mixer::Samples>();
  for (int i = 0; i < mixRate; i++)
    samples->push_back(int16_t(height * std::sin(2 * std::numbers::pi * hertz * i / mixRate)));
  return samples;
}

// The left ear's next half second.
std::vector<double> Heard(Mixer& mixer) {
  // Each round mixes 500 pairs of left and right into a stream of zeros, so 32 rounds give the
  // 16,000 values.
  std::vector<double> left;
  while (left.size() < mixRate / 2) {
    std::vector<int16_t> stream(1000);
    mixer.AddTo(stream);
    for (size_t i = 0; i < stream.size(); i += 2) left.push_back(stream[i]);
  }
  return left;
}

double Highest(const std::vector<double>& sound) { return *std::max_element(sound.begin(), sound.end()); }

// A low tone bends gently; where it is cut off or wraps round it has a corner.
double SharpestBend(const std::vector<double>& sound) {
  // The second difference. A clean tone of 200.5 hertz and height 10,000 stays near 16; the first
  // 200 values are left out.
  double bend = 0;
  for (size_t i = 200; i < sound.size(); i++)
    bend = std::max(bend, std::abs(sound[i] - 2 * sound[i - 1] + sound[i - 2]));
  return bend;
}

TEST(Mixer, FiftyEqualSoundsInOneFrameAreHardlyLouderThanOne) {
  for (bool loop : {false, true}) {
    Mixer mixer;
    mixer.channels.resize(50);
    auto cry = SineOf(200, 10000);
    for (size_t i = 0; i < 50; i++) mixer.Play(i, {cry, loop});
    // Simply added, the fifty would reach 500,000.
    double height = Highest(Heard(mixer));
    EXPECT_GT(height, 10000);
    EXPECT_LT(height, 17000);
  }
}

TEST(Mixer, AnEqualSoundInTheNextFrameIsHardlyHeard) {
  Mixer mixer;
  mixer.channels.resize(2);
  auto crack = SineOf(250, 10000);  // 8 waves in the time between the two
  mixer.Play(0, {crack});
  // 1024 pairs last 32 milliseconds, so the second sound starts in step with the first and would
  // double it.
  std::vector<int16_t> between(2 * 1024);
  mixer.AddTo(between);
  mixer.Play(1, {crack});
  EXPECT_LT(Highest(Heard(mixer)), 13000);
}

TEST(Mixer, ALoopEndsWithoutAClickAndTheNextCopyTakesOver) {
  Mixer mixer;
  mixer.channels.resize(2);
  // Half a second holds 100.25 waves, so the stop falls where a cut is sharpest.
  auto hum = SineOf(200.5, 10000);  // at its crest after half a second
  for (size_t i = 0; i < 2; i++) mixer.Play(i, {hum, true});
  std::vector<double> sound = Heard(mixer);
  mixer.Stop(0);
  std::vector<double> rest = Heard(mixer);
  sound.insert(sound.end(), rest.begin(), rest.end());
  EXPECT_LT(SharpestBend(sound), 300);  // cut off, it would be 10,000
  // The first 2000 values are left to the second copy for taking over.
  EXPECT_NEAR(Highest({rest.begin() + 2000, rest.end()}), 10000, 100);
}

TEST(Mixer, TurnsDownWhatWouldDistortAndComesBack) {
  Mixer mixer;
  mixer.channels.resize(8);
  // Each channel has samples of its own, and the sum would be 160,000, about five times what 16
  // bits hold.
  for (size_t i = 0; i < 8; i++) mixer.Play(i, {SineOf(200, 20000), true});
  std::vector<double> loud = Heard(mixer);
  EXPECT_NEAR(Highest(loud), 32000, 100);
  EXPECT_LT(SharpestBend(loud), 200);  // cut off, it would be 6000

  for (size_t i = 1; i < 8; i++) mixer.channels[i].isMuted = true;
  // This half second is thrown away; it gives the mixer time to come back to full loudness.
  Heard(mixer);
  EXPECT_NEAR(Highest(Heard(mixer)), 20000, 200);
}
}  // namespace
