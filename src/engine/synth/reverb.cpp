/*
 * Smears the input through two diffusers per ear, then lets it circle through eight echoes of
 * unequal length. Left feeds the even echoes and right the odd ones, and a shared sum carries
 * sound between them. Only echoes come out, so a caller that wants the dry sound too has to add
 * it.
 */
#include "engine/synth/reverb.h"

#include <cmath>

namespace {
struct Echo {
  std::vector<float> line;
  size_t place = 0;
  float dull = 0, keep = 0;

  // The level falls by 60 dB in `seconds`: 743 samples at 1.4 s keep 10^(-3 * 743 / 44800), about
  // 0.89, per round.
  Echo(size_t samples, float seconds)
      : line(samples), keep(std::pow(10.0f, -3 * float(samples) / (SampleRate * seconds))) {}
  float Read() { return dull += (line[place] * keep - dull) * 0.62f; }
  void Write(float value) { line[place] = value, place = place + 1 == line.size() ? 0 : place + 1; }
};

// Smears a click without colouring it.
struct Diffuser {
  std::vector<float> line;
  size_t place = 0;

  explicit Diffuser(size_t samples) : line(samples) {}
  float Step(float in) {
    float late = line[place], value = in - 0.6f * late;
    line[place] = value, place = place + 1 == line.size() ? 0 : place + 1;
    return late + 0.6f * value;
  }
};
}  // namespace

Stereo Reverb(const Stereo& in, float seconds) {
  Stereo out;
  out.Resize(in.Size() + size_t(seconds * SampleRate));
  std::vector<Echo> echoes;
  for (size_t samples : {743, 877, 1013, 1151, 1303, 1471, 1657, 1861}) echoes.emplace_back(samples, seconds);
  std::array<Diffuser, 4> diffusers = {Diffuser(113), Diffuser(337), Diffuser(131), Diffuser(359)};
  for (size_t i = 0; i < out.Size(); i++) {
    float left = i < in.Size() ? in.left[i] : 0, right = i < in.Size() ? in.right[i] : 0;
    left = diffusers[1].Step(diffusers[0].Step(left)), right = diffusers[3].Step(diffusers[2].Step(right));
    std::array<float, 8> late;
    float sum = 0;
    for (size_t n = 0; n < 8; n++) sum += late[n] = echoes[n].Read();
    // The sum needs all eight, so reading comes first. Taking off a quarter of it, 2 / 8, mixes
    // the echoes without adding energy. The tiny constant keeps fading values out of the slow
    // denormal range.
    for (size_t n = 0; n < 8; n++) echoes[n].Write((n % 2 ? right : left) + late[n] - sum / 4 + 1e-18f);
    out.left[i] = (late[0] - late[2] + late[4] - late[6] + 0.4f * (late[1] + late[5])) * 0.5f;
    out.right[i] = (late[1] - late[3] + late[5] - late[7] + 0.4f * (late[0] + late[4])) * 0.5f;
  }
  return out;
}
