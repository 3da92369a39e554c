#include "engine/model/spring_bones.h"

#include "engine/math/space.h"
#include "engine/time/time.h"

namespace engine {

REGISTER_CLASS(SpringCollider)
REGISTER_CLASS(SpringBones)

namespace {

std::vector<Ref<SpringBones>> shownSprings;

constexpr float kStep = 1.0f / 60;  // seconds; springs feel the same at any frame rate
constexpr float kLongest = 0.1f;    // after a stall they don't make up for it
constexpr float kCarried = 0.6f;    // of the way and the turn of what they hang on, that tips take along
constexpr float kSkirtCarried = 0.35f;
constexpr float kJump = 2;                 // metres in a frame: it was put elsewhere
constexpr float kMostBend = 0.5f;          // cosine of the angle that hair and the like bend at most
constexpr float kMostFurtherBend = 0.85f;  // below another bone that bends
constexpr float kMostSkirtBend = 0.05f;

}  // namespace

void SpringBones::onShown() {
  shownSprings.push_back(this);
  begin();
}
void SpringBones::onHidden() {
  std::erase_if(shownSprings, [this](const Ref<SpringBones>& s) { return !s || s == this; });
  for (size_t i = 0; i < tips_.size(); ++i)
    if (SceneObject* bone = bones[i].bone) bone->setRotation(tips_[i].atRest);
}

void SpringBones::begin() {
  tips_.resize(bones.size());
  anchors_.clear();
  for (size_t i = 0; i < bones.size(); ++i)
    if (SceneObject* bone = bones[i].bone) {
      tips_[i].atRest = bone->rotation();
      tips_[i].anchor = anchorOf(bone);
    }
  rest();
}

// The nearest object above that doesn't swing.
size_t SpringBones::anchorOf(SceneObject* bone) {
  SceneObject* above = bone->parent();
  while (above && std::any_of(bones.begin(), bones.end(), [above](const Bone& b) { return b.bone == above; }))
    above = above->parent();
  for (size_t i = 0; i < anchors_.size(); ++i)
    if (anchors_[i].object == above) return i;
  anchors_.push_back({above, {}});
  return anchors_.size() - 1;
}

void SpringBones::rest() {
  place_ = object()->worldPosition();
  waiting_ = 0;
  for (Anchor& a : anchors_)
    if (a.object) a.place = a.object->toWorld();
  for (size_t i = 0; i < tips_.size(); ++i) {
    SceneObject* bone = bones[i].bone;
    if (!bone) continue;
    bone->setRotation(tips_[i].atRest);
    tips_[i].now = tips_[i].before = bone->toWorld() * bones[i].tip;
  }
}

void SpringBones::stepAll() {
  for (const Ref<SpringBones>& springs : shownSprings)
    if (springs && !std::exchange(springs->held_, false)) springs->step(time::delta());
}

void SpringBones::step(float seconds) {
  if (tips_.size() != bones.size()) begin();
  const Vec3 way = object()->worldPosition() - place_;
  if (length(way) > kJump) return rest();
  place_ += way;
  carry();

  const float size = object()->worldScale().y;
  std::vector<Ball> balls;
  for (const Ref<SpringCollider>& c : colliders) {
    if (!c || !c->isShown() || c->radius <= 0) continue;
    const Affine& place = c->object()->toWorld();
    const Vec3 from = place * c->center;
    balls.push_back({from, place * (c->center + c->way) - from, c->radius * size});
  }
  waiting_ = std::min(waiting_ + seconds, kLongest);
  for (; waiting_ >= kStep; waiting_ -= kStep) swing(balls);
}

// Without it, hair would whip into the face whenever a head turns fast.
void SpringBones::carry() {
  std::vector<Affine> ways;
  for (Anchor& a : anchors_) {
    const Affine now = a.object ? a.object->toWorld() : a.place;
    ways.push_back(now * a.place.inverse());
    a.place = now;
  }
  for (size_t i = 0; i < tips_.size(); ++i) {
    Tip& tip = tips_[i];
    const Vec3 way = ways[tip.anchor] * tip.now - tip.now;
    const float share = bones[i].out == Vec3{} ? kCarried : kSkirtCarried;
    tip.now += way * share;
    tip.before += way * share;
  }
}

void SpringBones::swing(const std::vector<Ball>& balls) {
  for (size_t i = 0; i < bones.size(); ++i) {
    const Bone& b = bones[i];
    Tip& tip = tips_[i];
    SceneObject* bone = b.bone;
    if (!bone) continue;
    bone->setRotation(tip.atRest);
    const Vec3 from = bone->worldPosition(), atRest = bone->toWorld() * b.tip - from;
    const float reach = length(atRest);
    if (reach <= 0) continue;

    Vec3 next = tip.now + (tip.now - tip.before) * (1 - b.drag) + (from + atRest - tip.now) * b.stiff;
    next.y -= 9.8f * b.weight * kStep * kStep;
    const Vec3 out =
        b.out == Vec3{} || !bone->parent() ? Vec3{} : normalized(bone->parent()->toWorld().direction(b.out));
    for (const Ball& ball : balls) next = clear(from, next, out, ball);

    // No further from its rest than it may bend, and as long as it is.
    Vec3 direction = normalized(next - from);
    const Vec3 straight = atRest * (1 / reach);
    const bool first = bone->parent() == anchors_[tip.anchor].object;
    const float most = out != Vec3{} ? kMostSkirtBend : first ? kMostBend : kMostFurtherBend;
    if (const float along = dot(direction, straight); along < most)
      direction = straight * most + normalized(direction - straight * along) * std::sqrt(1 - most * most);
    tip.before = tip.now;
    tip.now = from + direction * reach;
    bone->setWorldRotation(turnFromTo(atRest, direction) * bone->worldRotation());
  }
}

Vec3 SpringBones::Ball::nearest(const Vec3& point) const {
  const float square = dot(way, way);
  return square > 0 ? from + way * clamp01(dot(point - from, way) / square) : from;
}

// Hair is pushed out of a ball the nearest way. Strips of cloth only go outward, and are asked at several
// points and over their whole width, or a raised knee would come through between them.
Vec3 SpringBones::clear(const Vec3& from, Vec3 tip, const Vec3& out, const Ball& ball) {
  if (out == Vec3{}) {
    const Vec3 center = ball.nearest(tip), way = tip - center;
    return length(way) < ball.radius ? center + normalized(way) * ball.radius : tip;
  }
  constexpr float kThickness = 0.012f, kFurthest = 0.25f;
  const float radius = ball.radius + kThickness, halfWidth = ball.radius * 0.7f;
  const Vec3 aside = normalized(cross(out, tip - from));
  for (const float part : {0.35f, 0.6f, 0.85f, 1.0f}) {
    const Vec3 point = lerp(from, tip, part);
    Vec3 in = point - ball.nearest(point);
    in -= aside * clamp(dot(in, aside), -halfWidth, halfWidth);
    const float along = dot(in, out), inside = dot(in, in) - radius * radius;
    if (inside >= 0) continue;
    const float push = std::sqrt(std::max(along * along - inside, 0.0f)) - along;
    if (push > 0) tip += out * (std::min(push, kFurthest) / part);
  }
  return tip;
}

}  // namespace engine
