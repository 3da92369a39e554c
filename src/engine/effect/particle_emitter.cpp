/*
 * Works out particles anew at each draw from the time their system has played, and stores none of
 * them. ParticleEmitter::draw() finds the births that may still be alive and passes them to a
 * Swarm, which takes a particle's chances from seed and number, its place from its age, and puts a
 * quad or a mesh on the canvas. Emitters whose particles stay behind also need onLateFrame(),
 * which records where the object was, and placeAt(), which reads that record for the moment of
 * birth.
 */
#include "engine/effect/particle_emitter.h"

#include "engine/effect/effect_canvas.h"
#include "engine/effect/particle_system.h"

namespace engine {

REGISTER_CLASS(ParticleEmitter)

namespace {

constexpr float kRadians = kPi / 180;

Vec2 toward(float degrees) { return {std::cos(degrees * kRadians), std::sin(degrees * kRadians)}; }

// The chances of one particle, the same in every frame.
class Chances {
 public:
  // Each next() moves the state on, so the order of the calls belongs to the result: a call put in
  // between changes all the chances that the particle takes after it.
  Chances(uint32_t seed, uint32_t particle) : state_(seed * 0x9E3779B9u ^ particle * 0x85EBCA6Bu) {}
  float next() {  // from 0 to 1
    state_ += 0x6D2B79F5u;
    uint32_t mixed = (state_ ^ state_ >> 15) * (state_ | 1);
    mixed ^= mixed + (mixed ^ mixed >> 7) * (mixed | 61);
    // The upper 24 bits fit a float exactly, so 1 itself is never reached.
    return static_cast<float>((mixed ^ mixed >> 14) >> 8) / static_cast<float>(1 << 24);
  }
  float around(float width) { return (next() - 0.5f) * width; }

 private:
  uint32_t state_;
};

// The numbers of particles, spread so evenly that a few of them already fill the whole range from 0 to 1.
float evenly(uint32_t particle, double share, float from) {
  // In double, because a high number times the share would leave a float few digits for the
  // fraction. With a share of 0.7548777 from 0, particles 1, 2 and 3 get 0.755, 0.510 and 0.265.
  const double place = particle * share + from;
  return static_cast<float>(place - std::floor(place));
}

}  // namespace

// What holds for all particles of one picture.
class ParticleEmitter::Swarm {
 public:
  Swarm(const ParticleEmitter& emitter, EffectCanvas& canvas, uint32_t seed)
      : emitter_(emitter), canvas_(canvas), seed_(seed), place_(emitter.object()->toWorld()) {
    // One start for the whole swarm: another seed shifts the pattern but keeps its even spacing.
    Chances shared(seed, 0);
    firstHeight_ = shared.next();
    firstSide_ = shared.next();
    // Equal steps in height cover equal areas of a ball, hence the sine. Direction 90 with spread
    // 360 gives -90 and 270, cut to 90, so heights run from -1 to 1 and the whole ball is covered.
    const auto heightOf = [](float degrees) { return std::sin(clamp(degrees, -90, 90) * kRadians); };
    lowest_ = heightOf(emitter.direction - emitter.spread / 2);
    highest_ = heightOf(emitter.direction + emitter.spread / 2);
    height_ = length(place_.y) * 0.5f;
    // For one cell of the picture: an aspect of 2 with 4 columns and 2 rows makes square cells.
    width_ = canvas.aspect() * static_cast<float>(emitter.rows) / static_cast<float>(emitter.columns);
  }
  void draw(uint32_t particle, double born, float age);

 private:
  struct Flight {
    Vec3 start, way;
    float speed;
  };
  Vec3 wayOf(uint32_t particle) const;
  Vec3 at(const Flight& flight, float age) const;
  void drawPicture(const Flight& flight, const Vec3& middle, float age, float height, float angle,
                   const Color& color, const Rect& frame) const;

  const ParticleEmitter& emitter_;
  EffectCanvas& canvas_;
  const uint32_t seed_;
  Affine place_;  // of the emitter; when the particle was born, for one that stays behind
  float firstHeight_, firstSide_, lowest_, highest_;
  float height_, width_;  // of a picture of size 1, halved; and by its height
};

// --- Where one is

Vec3 ParticleEmitter::Swarm::wayOf(uint32_t particle) const {
  const float side = evenly(particle, 0.7548777, firstSide_);
  if (canvas_.isFlat()) return toward(emitter_.direction + (side - 0.5f) * emitter_.spread);
  const float up = lerp(lowest_, highest_, evenly(particle, 0.5698403, firstHeight_));
  // Keeps the way at length 1: at height 0.6 the level part is 0.8 long. Rounding could push the
  // difference below 0, hence the max.
  const Vec2 level = toward(side * 360) * std::sqrt(std::max(1 - up * up, 0.0f));
  return {level.x, up, level.y};
}

Vec3 ParticleEmitter::Swarm::at(const Flight& flight, float age) const {
  const ParticleEmitter& e = emitter_;
  // The speed fades exponentially, and this is its sum: with drag 1, a particle of age 1 has flown
  // as far as in 0.63 seconds at full speed. The way flown at that speed approaches `speed /
  // drag`. Without drag the division would be by 0.
  const float seconds = e.drag > 0 ? (1 - std::exp(-e.drag * age)) / e.drag : age;  // at full speed
  Vec3 flown = flight.start + flight.way * (e.radius + flight.speed * seconds);
  // Turned before drift and gravity are added, so those two keep their direction.
  if (e.swirl != 0 && !canvas_.isFlat()) {
    const Vec2 turned = toward(e.swirl * age);
    flown = {flown.x * turned.x + flown.z * turned.y, flown.y, flown.z * turned.x - flown.x * turned.y};
  }
  const Vec3 carried = e.drift * age + e.gravity * (age * age * 0.5f);
  return e.inWorld ? place_ * flown + carried : place_ * (flown + carried);
}

// --- Drawing

void ParticleEmitter::draw(EffectCanvas& canvas) const {
  const auto* system = getInParents<ParticleSystem>();
  if (!system || lifetime <= 0) return;
  Swarm swarm(*this, canvas, system->seed() ^ salt_);
  // From here on times count from the end of the delay; drawBorn() adds it again, since placeAt()
  // expects the system's time.
  const double now = system->played() - delay;
  const double cleared = system->firstBirth() - delay, last = system->lastBirth() - delay;
  const auto drawBorn = [&](int64_t particle, double born) {
    const auto age = static_cast<float>(now - born);
    if (age >= 0 && age < lifetime && born > cleared && born <= last)
      swarm.draw(static_cast<uint32_t>(particle), born + delay, age);
  };

  // Only those that can still live are looked at.
  const double oldest = std::max(now - lifetime, 0.0), duration = system->duration;
  const bool loops = system->loop && duration > 0;
  const int64_t lastRound = loops ? static_cast<int64_t>(now / duration) : 0;
  // With a duration of 2, a lifetime of 3 and now at 7, oldest is 4 and rounds 2 and 3 are looked
  // at. Without a loop there is just round 0.
  for (int64_t round = loops ? static_cast<int64_t>(oldest / duration) : 0; round <= lastRound; ++round)
    for (int32_t i = 0; i < burst; ++i) drawBorn(round * burst + i, static_cast<double>(round) * duration);
  if (rate <= 0) return;
  const double until = std::min(span > 0 ? std::min<double>(now, span) : now, last);
  // The start is rounded down, so the first one may be too old already, which drawBorn() sorts
  // out. ~i counts down from the top of uint32_t while bursts count up from 0, which keeps the two
  // from sharing chances.
  for (int64_t i = static_cast<int64_t>(oldest * rate); static_cast<double>(i) / rate <= until; ++i)
    drawBorn(~i, static_cast<double>(i) / rate);
}

void ParticleEmitter::Swarm::draw(uint32_t particle, double born, float age) {
  const ParticleEmitter& e = emitter_;
  Chances chances(seed_, particle);
  // A new chance at each call: with a variety of 0.3 the factor lies between 0.7 and 1.
  const auto varied = [&] { return 1 - e.variety * chances.next(); };
  const float part = age / (e.lifetime * varied());
  // The particle's own life may be shorter than the emitter's lifetime, which is all that
  // drawBorn() checks.
  if (part >= 1) return;
  const Color color = valueAt(e.colors, part);
  const float height = valueAt(e.sizes, part) * varied() * height_;
  if (height <= 0 || color.a <= 0) return;

  if (e.inWorld) place_ = e.placeAt(born);
  // Braces evaluate from left to right, so the chances fall to x, y, z and then the speed.
  const Flight flight{{chances.around(e.area.x), chances.around(e.area.y), chances.around(e.area.z)},
                      wayOf(particle),
                      e.speed * varied()};
  const Vec3 middle = at(flight, age);
  const float angle = chances.around(e.tilt) + e.spin * varied() * age;
  if (!e.mesh) return drawPicture(flight, middle, age, height, angle, color, e.frameAt(part, chances.next()));
  const Vec3 axis = normalized(Vec3{chances.around(2), chances.around(2), chances.around(2)});
  // `height` is half of the picture's, while the mesh is 1 in size.
  const float size = height * 2;
  canvas_.mesh(*e.mesh, Affine::of(middle, Quat::angleAxis(angle, axis), {size, size, size}), color);
}

void ParticleEmitter::Swarm::drawPicture(const Flight& flight, const Vec3& middle, float age, float height,
                                         float angle, const Color& color, const Rect& frame) const {
  Vec3 x = canvas_.right(), y = canvas_.up();
  float half = height;  // of its length
  if (emitter_.form == ParticleForm::Flat) {
    x = normalized(place_.x);
    y = normalized(place_.z);
  } else if (emitter_.form != ParticleForm::Facing) {
    y = place_.y;
    if (emitter_.form == ParticleForm::Streak) {
      constexpr float kMoment = 0.01f;
      // Spin and tilt would turn a streak away from its way.
      angle = 0;
      // The velocity is measured between two places, so drag, swirl and gravity count in it. At
      // speed 4 a stretch of 0.5 makes the streak longer by 2, half of it at each end.
      y = (at(flight, age + kMoment) - middle) * (1 / kMoment);
      half += length(y) * emitter_.stretch * 0.5f;
    }
    y = normalized(y);
    x = normalized(cross(canvas_.towardEye(middle), y));
  }
  if (angle != 0) {
    // Turns both sides within their plane: at 90 degrees x becomes y, and y becomes -x.
    const Vec2 turned = toward(angle);
    const Vec3 across = x * turned.x + y * turned.y;
    y = y * turned.x - x * turned.y;
    x = across;
  }
  constexpr float kOffTheGround = 0.02f;  // metres
  const float lift = emitter_.form == ParticleForm::Flat ? kOffTheGround : height;
  canvas_.quad(middle, x * (height * width_), y * half, color, frame, lift);
}

Rect ParticleEmitter::frameAt(float part, float chance) const {
  // No columns or no rows also count as one picture, so nothing below divides by 0.
  const int32_t count = std::max(columns * rows, 1);
  if (count == 1) return {0, 0, 1, 1};
  const float running = (anyFrame ? chance : part) * static_cast<float>(count);
  // A fixed frame goes first, and one too high shows the last. In 4 columns and 2 rows, a part of
  // 0.5 gives frame 4, the first of the second row.
  const int32_t shown = std::min(frame >= 0 ? frame : toInt(running), count - 1);
  const float width = 1 / static_cast<float>(columns), height = 1 / static_cast<float>(rows);
  return {static_cast<float>(shown % columns) * width, static_cast<float>(shown / columns) * height, width,
          height};
}

float ParticleEmitter::reach() const {
  // Particles left behind may be any distance from the object.
  if (inWorld) return EffectPart::reach();
  const float size = sizes.empty() ? 0 : *std::max_element(sizes.begin(), sizes.end());
  // Adds the ways up as if all pointed the same way. Drag is left out, as it only shortens them.
  const float flown =
      std::abs(speed) * lifetime + length(drift) * lifetime + length(gravity) * lifetime * lifetime * 0.5f;
  return (radius + length(area) / 2 + flown + size + std::abs(speed) * stretch) *
         length(object()->toWorld().y);
}

// --- Where its object was

void ParticleEmitter::onShown() {
  EffectPart::onShown();
  way_.clear();
  salt_ = 0;
  for (const char letter : object()->name) salt_ = salt_ * 31 + static_cast<uint8_t>(letter);
}

void ParticleEmitter::onLateFrame() {
  const auto* system = inWorld ? getInParents<ParticleSystem>() : nullptr;
  if (!system) return;
  const Place now{system->played(), object()->toWorld()};
  // After a new beginning or a jump back in time the old places are worthless, and placeAt() needs
  // times that ascend.
  if (wayOf_ != system->seed() || (!way_.empty() && now.played < way_.back().played)) way_.clear();
  wayOf_ = system->seed();
  const auto isAt = [&](const Place& then) {
    return length(then.toWorld.shift - now.toWorld.shift) + length(then.toWorld.z - now.toWorld.z) < 1e-4f;
  };
  // A rest keeps two entries, its start and its end. With one, the next move would seem to have
  // begun when the rest did.
  if (way_.size() > 1 && isAt(way_.back()) && isAt(way_[way_.size() - 2]))
    way_.back().played = now.played;  // at rest
  else
    way_.push_back(now);
  const auto old = std::find_if(way_.begin(), way_.end(),
                                [&](const Place& then) { return then.played > now.played - lifetime; });
  constexpr ptrdiff_t kKept = 60;  // before any of them are moved
  // One entry older than the lifetime stays, so that births between it and the next can still be
  // placed.
  if (old - way_.begin() > kKept) way_.erase(way_.begin(), old - 1);
}

Affine ParticleEmitter::placeAt(double played) const {
  const auto after =
      std::find_if(way_.begin(), way_.end(), [&](const Place& p) { return p.played >= played; });
  if (after == way_.end()) return object()->toWorld();
  if (after == way_.begin()) return after->toWorld;
  const Place& before = *(after - 1);
  // The divisor is above 0: `after` is the first entry not earlier than `played`, so `before` is
  // earlier.
  const auto part = static_cast<float>((played - before.played) / (after->played - before.played));
  const Affine &a = before.toWorld, &b = after->toWorld;
  return {lerp(a.x, b.x, part), lerp(a.y, b.y, part), lerp(a.z, b.z, part), lerp(a.shift, b.shift, part)};
}

}  // namespace engine
