/*
 * Lets a walker, zones and probes show what the physics engine reports. Probes and zones hand out
 * light in onFrame; figures put it on their materials in onLateFrame and forget it, so it has to
 * be given anew each frame. The walker moves in the physics step but reads its jump and throw keys
 * in onFrame. The screen only reads the others' state, in its own onLateFrame.
 */
#include "dev/BodyGallery.h"

#include "engine/input/input.h"
#include "engine/model/animator.h"
#include "engine/render/camera.h"

REGISTER_CLASS(TestFigure)
REGISTER_CLASS(TestWalker)
REGISTER_CLASS(TestZone)
REGISTER_CLASS(TestProbe)
REGISTER_CLASS(TestCamera)
REGISTER_CLASS(UIBodyGallery)
SCREEN_LAYOUT(UIBodyGallery, {})

namespace {
// Left out of each search, so that probes don't report the ground.
constexpr uint32_t kFloors = 1u << 14;
}

// --- The figures

void TestFigure::onLateFrame() {
  const bool isLit = light_ != Color();
  // One more pass after the light has gone puts the default colour back; after that the materials
  // are left alone.
  if (isLit || wasLit_)
    for (const Renderer* renderer : object()->getAllInChildren<Renderer>())
      for (const Ref<Material>& material : renderer->materials)
        if (material) material->setColor("_Color", light_);
  wasLit_ = isLit;
  light_ = Color();
}

Vec3 TestWalker::way() const {
  const Camera* camera = Camera::main();
  if (!camera) return {};
  const auto held = [](char32_t key) { return input::key(static_cast<int32_t>(key)) ? 1.0f : 0.0f; };
  Vec3 way = camera->object()->right() * (held('d') - held('a')) +
             camera->object()->forward() * (held('w') - held('s'));
  // Dropped before normalizing, so a camera that looks down doesn't slow the walk.
  way.y = 0;
  return normalized(way);
}

// One and a half steps bridge the frames between two physics steps, yet end soon after the last
// contact.
bool TestWalker::isGrounded() const { return time::now() - lastOnGround_ < 1.5 * time::kPhysicsStep; }

void TestWalker::onContactStay(const Contact& contact) {
  for (const Contact::Point& point : contact.points)
    if (point.normal.y > 0.6f) lastOnGround_ = time::now();
}

void TestWalker::onPhysicsStep() {
  auto* body = get<RigidBody>();
  const Vec3 way = this->way();
  body->moveTo(body->position() + way * (speed * time::delta()));
  // Without a direction there is nothing to turn to, so it keeps facing as it did.
  if (way == Vec3{}) return;
  body->turnTo(turnToward(object()->worldRotation(), Quat::lookRotation(way), 720 * time::delta()));
}

void TestWalker::onFrame() {
  auto* body = get<RigidBody>();
  if (input::keyDown(key::kSpace) && isGrounded()) body->changeVelocity({0, 6, 0});
  if (input::keyDown('t')) body->changeVelocity(object()->forward() * -5 + Vec3{0, 5, 0});

  constexpr float kRunSpeed = 5;  // at which its feet don't slide
  const std::string_view motion = !isGrounded() ? "Jump02" : way() != Vec3{} ? "Run" : "Idle01";
  // A fade starts only when the motion changes, or it would begin again in every frame. A new
  // speed therefore reaches the animator with the next change; at 4 m/s Run plays at 0.8.
  if (motion == std::exchange(motion_, motion)) return;
  auto* animator = getInChildren<Animator>();
  animator->crossFade(motion, 0.15f);
  animator->speed = motion == "Run" ? speed / kRunSpeed : 1;
}

// --- Areas and probes

void TestZone::onFrame() {
  // A count rather than a flag: when one of two colliders leaves, it stays lit.
  if (inside > 0) get<ColliderView>()->lightUp(light);
}

std::vector<Collider*> TestProbe::find() const {
  // A ray needs no collider of its own, while Box and Sphere take their space from it.
  const auto* own = get<Collider>();
  switch (kind) {
    case Kind::Ray: {
      const auto hit = physics::ray(object()->worldPosition(), object()->forward(), 30, ~kFloors);
      beam->setScale({1, 1, hit ? hit->distance : 30});
      return hit ? std::vector{hit->collider} : std::vector<Collider*>{};
    }
    case Kind::Box: {
      const Shape box = own->shape();
      return physics::inBox(box.center, box.half, object()->worldRotation(), ~kFloors);
    }
    case Kind::Sphere: return physics::inSphere(own->worldCenter(), own->shape().radius, ~kFloors);
  }
  return {};
}

void TestProbe::onFrame() {
  object()->turn({0, degreesPerSecond * time::delta(), 0});
  found.clear();
  for (const Collider* collider : find()) {
    found += (found.empty() ? "" : ", ") + collider->object()->name;
    for (auto* view : collider->object()->getAllInChildren<ColliderView>()) view->lightUp(light);
    // The figure has to sit on the collider's own object, whereas views are also looked for in its
    // children.
    if (auto* figure = collider->get<TestFigure>()) figure->lightUp(light);
  }
}

// --- What one sees

void TestCamera::onLateFrame() {
  const Vec3 goal = target->worldPosition() + away_;
  object()->setPosition(follower_.next(object()->position(), goal, 0.25f, time::delta()));
}

void UIBodyGallery::onLateFrame() {
  const Vec3 place = kWalker->object()->worldPosition();
  kState->setText(
      fillIn("{0} at {1:0.0} m", kWalker->isGrounded() ? "Stands" : "Flies", std::max(place.y, 0.0f)));
  int32_t lit = 0;
  for (const TestZone* zone : scenes::findAll<TestZone>()) lit += zone->inside > 0;
  kZones->setText(fillIn("{0}", lit));
  // Stops at the shorter of the two lists.
  for (size_t i = 0; i < kProbes.size() && i < kFound.size(); ++i)
    kFound[i]->setText(kProbes[i]->found.empty() ? "nothing" : kProbes[i]->found);
}

void UIBodyGallery::OnClick_Widgets() { scenes::load("WidgetGallery"); }
