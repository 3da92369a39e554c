/*
 * Moves the bones of shown figures toward their targets, starting from whatever pose they have
 * when stepAll() runs. Components enter a shared list when shown and leave it when hidden;
 * stepAll() calls step() on those in it. step() looks bones up by name each time and hands the
 * body to lean(), hands and feet to reach(), and shifts shoulders and thighs itself.
 */
#include "engine/model/limbs.h"

#include "engine/math/space.h"
#include "engine/model/bones.h"

namespace engine {

REGISTER_CLASS(Limbs)

namespace {

std::vector<Ref<Limbs>> shownLimbs;

// Indexed by Part, so the order must be that of the enum: LeftFoot is 5, and entry 5 is the bone
// of the left foot.
constexpr std::array<std::string_view, Limbs::kPartCount> kBones = {
    "Bip001 Spine",  "Bip001 L Hand",  "Bip001 L UpperArm", "Bip001 R Hand", "Bip001 R UpperArm",
    "Bip001 L Foot", "Bip001 L Thigh", "Bip001 R Foot",     "Bip001 R Thigh"};

bool isEnd(Limbs::Part part) {
  using Part = Limbs::Part;
  return part == Part::LeftHand || part == Part::RightHand || part == Part::LeftFoot ||
         part == Part::RightFoot;
}

// The turn stands on the left, so it acts about the axes of the world, in which lean() and reach()
// work out theirs.
void turnWorld(SceneObject& bone, const Quat& by) { bone.setWorldRotation(by * bone.worldRotation()); }

}  // namespace

SceneObject* Limbs::bone(Part part) const { return findBone(*object(), kBones[static_cast<size_t>(part)]); }

bool Limbs::isComplete() const {
  for (size_t i = 0; i < kPartCount; ++i)
    if (!bone(static_cast<Part>(i))) return false;
  return true;
}

void Limbs::onShown() { shownLimbs.push_back(this); }
void Limbs::onHidden() {
  // Drops empty references on the way, not just this one.
  std::erase_if(shownLimbs, [this](const Ref<Limbs>& l) { return !l || l == this; });
}

void Limbs::stepAll() {
  for (const Ref<Limbs>& limbs : shownLimbs)
    if (limbs) limbs->step();
}

// What others hang on comes first: the body, then shoulders and thighs, then hands and feet.
void Limbs::step() {
  for (const bool ends : {false, true})
    for (size_t i = 0; i < kPartCount; ++i) {
      const auto part = static_cast<Part>(i);
      const Target& target = targets[i];
      if (isEnd(part) != ends || !target.object || (target.weight <= 0 && target.turnWeight <= 0)) continue;
      SceneObject* moved = bone(part);
      if (!moved) continue;
      if (ends)
        reach(part, target);
      else if (part == Part::Body)
        lean(*moved, target);
      else
        moved->setWorldPosition(lerp(moved->worldPosition(), target.object->worldPosition(), target.weight));
      // Comes after reach(), which puts back the tip's old rotation and would undo a turn made
      // before it.
      if (target.turnWeight > 0)
        moved->setWorldRotation(
            slerp(moved->worldRotation(), target.object->worldRotation(), target.turnWeight));
    }
}

void Limbs::lean(SceneObject& spine, const Target& target) {
  const SceneObject* head = findBone(*object(), "Bip001 Head");
  if (!head) return;
  const Vec3 from = spine.worldPosition();
  const Quat toTarget = turnFromTo(head->worldPosition() - from, target.object->worldPosition() - from);
  // The spine stays in place, so the head comes into line with the target but not nearer to it.
  turnWorld(spine, slerp({}, toTarget, target.weight));
}

// Bends the joint in the middle until the limb is as long as the way, then turns the whole limb along it.
void Limbs::reach(Part end, const Target& target) {
  SceneObject *tip = bone(end), *middle = tip->parent(), *root = middle ? middle->parent() : nullptr;
  if (!root || target.weight <= 0) return;
  const Quat tipRotation = tip->worldRotation();
  const Vec3 from = root->worldPosition();
  const Vec3 goal = lerp(tip->worldPosition(), target.object->worldPosition(), target.weight);
  const Vec3 upper = middle->worldPosition() - from, lower = tip->worldPosition() - middle->worldPosition();
  const float a = length(upper), b = length(lower);
  if (a <= 0 || b <= 0 || goal == from) return;

  // Keeps the three lengths a real triangle, a hair short of stretched or folded: with a = 3 and b
  // = 4 the way stays within 1.001 and 6.999.
  const float way = clamp(length(goal - from), std::abs(a - b) + 1e-3f, a + b - 1e-3f);
  // Law of cosines for the angle at the middle joint: 3, 4 and a way of 5 give 90 degrees. A
  // straight limb has 180 at present, so it is bent by 90.
  const float wanted = std::acos(clamp((a * a + b * b - way * way) / (2 * a * b), -1, 1)) * 180 / kPi;
  const float present = 180 - angleBetween(upper, lower);
  Vec3 axis = cross(upper, lower);
  // A straight limb has no plane to bend in, so the joint's own right axis serves.
  if (length(axis) < 1e-5f) axis = middle->right();
  turnWorld(*middle, Quat::angleAxis(present - wanted, axis));
  // Reads the tip's place anew, since the bend has just moved it.
  turnWorld(*root, turnFromTo(tip->worldPosition() - from, goal - from));
  tip->setWorldRotation(tipRotation);
}

}  // namespace engine
