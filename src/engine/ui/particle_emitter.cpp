/*
 * Draws an effect without storing any particle: each draw works out from the particle system's
 * clock which births can still matter and rebuilds each flight from its age. The random values
 * come from the system's seed, the emitter's id and the particle's number, and bursts and the
 * steady stream share one drawing function.
 */
#include "engine/ui/particle_emitter.h"

#include "engine/render/particles.h"
#include "engine/ui/canvas.h"

namespace engine {

REGISTER_CLASS(ParticleEmitter)

namespace {

// The chances of one particle, the same in every frame.
class Chances {
 public:
  Chances(uint32_t seed, uint32_t particle) : state_(seed * 0x9E3779B9u ^ particle * 0x85EBCA6Bu) {}
  float next() {  // from 0 to 1
    state_ += 0x6D2B79F5u;
    uint32_t mixed = (state_ ^ state_ >> 15) * (state_ | 1);
    mixed ^= mixed + (mixed ^ mixed >> 7) * (mixed | 61);
    // The shift leaves 24 bits, which a float holds exactly, so the result may be 0 but never
    // rounds up to 1.
    return static_cast<float>((mixed ^ mixed >> 14) >> 8) / static_cast<float>(1 << 24);
  }
  float around(float width) { return (next() - 0.5f) * width; }

 private:
  uint32_t state_;
};

Vec2 toward(float degrees) {
  const float angle = degrees * kPi / 180;
  return {std::cos(angle), std::sin(angle)};
}

// A square that is turned around its middle.
void drawSquare(Canvas& canvas, const Atlas* atlas, const Rect& uv, Vec2 middle, Vec2 halfSide,
                const Color& color, Blend blend) {
  // halfSide points from the middle to the right side, and y is the same turned a quarter left.
  // With (10, 0) the corners are (-10, 10), (10, 10), (10, -10) and (-10, -10).
  const Vec2 x = halfSide, y{-halfSide.y, halfSide.x};
  const CanvasVertex corners[] = {{middle - x + y, {uv.x, uv.y}, color},
                                  {middle + x + y, {uv.x + uv.width, uv.y}, color},
                                  {middle + x - y, {uv.x + uv.width, uv.y + uv.height}, color},
                                  {middle - x - y, {uv.x, uv.y + uv.height}, color}};
  static constexpr uint16_t kIndices[] = {0, 1, 2, 0, 2, 3};
  canvas.triangles(atlas ? atlas->texture() : nullptr, corners, kIndices, blend);
}

}  // namespace

void ParticleEmitter::draw(Canvas& canvas, const Color& color) const {
  const auto* system = getInParents<ParticleSystem>();
  if (!system || lifetime <= 0) return;
  const Atlas::Picture* picture = atlas ? atlas->find(spriteName) : nullptr;
  Rect uv;
  if (picture) {
    const auto width = static_cast<float>(atlas->texture()->width());
    const auto height = static_cast<float>(atlas->texture()->height());
    uv = {picture->pixels.x / width, picture->pixels.y / height, picture->pixels.width / width,
          picture->pixels.height / height};
  }

  const uint32_t seed = system->seed() ^ liveId().slot << 16;  // emitters of one system differ
  const auto drawOne = [&](int64_t particle, double born) {
    Chances chances(seed, static_cast<uint32_t>(particle));
    // With a variety of 0.3, a lifetime of 1 becomes 0.7 to 1. The search below relies on lifetime
    // being the longest that a particle lives.
    const auto varied = [&](float most) { return most * (1 - variety * chances.next()); };
    const auto age = static_cast<float>(system->played() - born);
    const float part = age / varied(lifetime);
    if (age < 0 || part >= 1) return;
    // The integral of exp(-drag * t) over the age: with drag 1 and age 1 it gives 0.63 seconds.
    // Without drag the formula would divide by zero.
    const float seconds = drag > 0 ? (1 - std::exp(-drag * age)) / drag : age;  // that it flew at full speed
    const Vec2 start{chances.around(area.x), chances.around(area.y)};
    const Vec2 way = toward(direction + chances.around(spread)) * (varied(speed) * seconds);
    const float side = varied(1) * lerp(size, endSize, part);
    const float turned = chances.next() * 360 * (spin != 0 ? 1.0f : 0.0f) + chances.around(2) * spin * age;
    drawSquare(canvas, picture ? atlas.get() : nullptr, uv, start + way + gravity * (age * age * 0.5f),
               toward(turned) * (side * 0.5f), color * lerp(Color(), endColor, part), blend);
  };

  // Only those that can still live are looked at.
  const double now = system->played(), oldest = std::max(now - lifetime, 0.0), duration = system->duration;
  const bool loops = system->loop && duration > 0;
  const int64_t lastRound = loops ? static_cast<int64_t>(now / duration) : 0;
  // With now 5, lifetime 1.5 and duration 2, rounds 1 and 2 are tried; round 1, born at 2, fails
  // the age test.
  for (int64_t round = loops ? static_cast<int64_t>(oldest / duration) : 0; round <= lastRound; ++round)
    for (int32_t i = 0; i < burst; ++i) drawOne(round * burst + i, static_cast<double>(round) * duration);
  if (rate <= 0) return;
  const double until = loops ? now : std::min(now, duration);
  // At rate 10, now 5 and lifetime 1, i runs from 40 to 50. ~i makes the numbers negative, so the
  // stream doesn't repeat the chances of the burst.
  for (int64_t i = static_cast<int64_t>(oldest * rate); static_cast<double>(i) / rate <= until; ++i)
    drawOne(~i, static_cast<double>(i) / rate);
}

}  // namespace engine
