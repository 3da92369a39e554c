/*
 * Measures loudness with two gates. Each channel runs through two filters in a row, the squares
 * are added up for each tenth of a second, and four tenths in a row make a block. The mean over
 * the blocks that pass both gates gives the whole, the strongest block the loudest.
 */
#include "loudness.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace pack {

namespace {

constexpr double kPi = 3.14159265358979;

// A filter of the second order.
struct Filter {
  double b0, b1, b2, a1, a2;
  double x1 = 0, x2 = 0, y1 = 0, y2 = 0;

  // Remembers the last two values in and out, so each channel needs its own filter and its values
  // in order.
  double next(double x) {
    const double y = b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
    x2 = x1, x1 = x;
    y2 = y1, y1 = y;
    return y;
  }
};

// The head makes high sounds louder.
Filter headFilter(double rate) {
  constexpr double kFrequency = 1681.974450955533, kGain = 3.999843853973347, kQuality = 0.7071752369554196;
  const double k = std::tan(kPi * kFrequency / rate), high = std::pow(10, kGain / 20);
  const double band = std::pow(high, 0.4996667741545416), a0 = 1 + k / kQuality + k * k;
  return {(high + band * k / kQuality + k * k) / a0, 2 * (k * k - high) / a0,
          (high - band * k / kQuality + k * k) / a0, 2 * (k * k - 1) / a0, (1 - k / kQuality + k * k) / a0};
}

// Ears hardly hear what is very low.
Filter earFilter(double rate) {
  constexpr double kFrequency = 38.13547087602444, kQuality = 0.5003270373238773;
  const double k = std::tan(kPi * kFrequency / rate), a0 = 1 + k / kQuality + k * k;
  return {1, -2, 1, 2 * (k * k - 1) / a0, (1 - k / kQuality + k * k) / a0};
}

// The floor keeps silence away from log10(0); it comes out as about -120.7.
double lufs(double energy) { return -0.691 + 10 * std::log10(std::max(energy, 1e-12)); }

// Of those that lie above.
double meanAbove(const std::vector<double>& energies, double gate) {
  double sum = 0;
  int32_t count = 0;
  for (const double energy : energies)
    if (lufs(energy) > gate) sum += energy, ++count;
  return count == 0 ? 0 : sum / count;
}

}  // namespace

Loudness loudnessOf(std::span<const float> stereo, int32_t rate) {
  // Counts values, not frames: 9600 at a rate of 48000.
  const size_t step = static_cast<size_t>(rate) / 10 * 2;
  std::vector<double> steps;  // the energy of each tenth of a second
  Filter head[] = {headFilter(rate), headFilter(rate)}, ear[] = {earFilter(rate), earFilter(rate)};
  for (size_t i = 0; i < stereo.size(); ++i) {
    if (i % step == 0) steps.push_back(0);
    const double heard = ear[i % 2].next(head[i % 2].next(stereo[i]));
    steps.back() += heard * heard / static_cast<double>(step / 2);
  }
  // Short sounds are filled up with silence to one full block, so max_element below finds
  // something.
  steps.resize(std::max<size_t>(steps.size(), 4));
  std::vector<double> blocks;
  for (size_t i = 3; i < steps.size(); ++i)
    blocks.push_back((steps[i - 3] + steps[i - 2] + steps[i - 1] + steps[i]) / 4);
  constexpr double kSilence = -70, kMuchQuieter = 10;
  // With a first mean of -20, blocks at -30 or below drop out.
  return {lufs(meanAbove(blocks, lufs(meanAbove(blocks, kSilence)) - kMuchQuieter)),
          lufs(*std::max_element(blocks.begin(), blocks.end()))};
}

}  // namespace pack
