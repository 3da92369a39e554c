/*
 * Places arrows around a character and shows, hides and colours them at each physics step.
 * Navigator holds the meshes and the geometry, while its two subclasses decide when there is
 * something to point at. Both check IsOwnerOut() before Place(), which reads the owner without a
 * check of its own. An enemy's arrow survives a spell of being hidden, since it keeps its Target,
 * whereas the area's arrow must be shown anew once its owner was out.
 */
#include "battle/world/navigators.h"

#include "battle/player/Player.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "screens/Director.h"

REGISTER_CLASS(Navigator)
REGISTER_CLASS(EnemyNavigator)
REGISTER_CLASS(BattleAreaNavigator)

void Navigator::onCreated() {
  // Collected once, so meshes added to the object later are neither shown, hidden nor painted.
  for (Renderer* mesh : object()->getAllInChildren<Renderer>()) mListRenderer_.emplace_back(mesh);
}

void Navigator::ShowMeshes(bool show) {
  for (Renderer* mesh : mListRenderer_)
    if (mesh) mesh->setEnabled(show);
}

void Navigator::Paint(const Color& color) {
  for (Renderer* mesh : mListRenderer_)
    if (Material* material = mesh ? mesh->material() : nullptr) material->setColor("_Color", color);
}

bool Navigator::IsOwnerOut() const { return !mOwner || !mOwner->IsActivate() || mOwner->curHp <= 0; }

void Navigator::Place(const Vec3& target) {
  const Vec3 from = mOwner->object()->worldPosition(), way = target - from;
  // Height is dropped so that the arrow lies level. A target straight above or below leaves no
  // direction, and the arrow then keeps its last place and rotation.
  const Vec3 level = normalized(Vec3{way.x, 0, way.z});
  if (level == Vec3{}) return;
  object()->setWorldPosition(from + level * mRelativePos.z + Vec3{0, mRelativePos.y, 0});
  object()->setWorldRotation(Quat::lookRotation(level));
}

// --- Enemies

bool EnemyNavigator::HasTarget() const { return Target; }

void EnemyNavigator::Init(Player* owner, const Color& defaultColor, float y) {
  mOwner = owner;
  mDefaultColor_ = defaultColor;
  mRelativePos = {0, y, 0.95f};
  Target = nullptr;
  ShowMeshes(false);
}

void EnemyNavigator::SetTarget(Unit* target) {
  if (Target == target) return;
  Target = target;
  ShowMeshes(target != nullptr);
  Paint(mDefaultColor_);
  // Makes the next step measure the new target's attack from its start instead of going on with
  // the old one's.
  untilBlow_ = 0;
}

void EnemyNavigator::onPhysicsStep() {
  if (IsOwnerOut() || Director::IsPlaying()) return ShowMeshes(false);  // a scene has its own picture
  if (!Target) return;
  // Forgets the dead for good, while the cases below merely hide the arrow and keep Target.
  if (Target->curHp <= 0) return SetTarget(nullptr);
  if (Target->isVisible || !Target->IsActivate() || Director::IsPlaying()) return ShowMeshes(false);
  ShowMeshes(true);

  const AniEvent* animations = Target->aniEvent;
  if (!animations || !animations->IsCurAnyAttackAni()) {
    untilBlow_ = 0;
    Paint(mDefaultColor_);
  } else {
    if (untilBlow_ <= 0) {
      // At least one physics step, so the division below never meets zero and the attack isn't
      // taken for a new one at the next step.
      untilBlow_ =
          std::max(time::kPhysicsStep, animations->GetFirstAttackEventLength(animations->curAniType));
      turned_ = 0;
    }
    turned_ = std::min(untilBlow_, turned_ + time::kPhysicsStep);
    Color color = mDefaultColor_;
    // Green and blue fade together: 0.25 s into a blow that takes 0.5 s both are 0.5, and at the
    // blow both are 0. Red stays that of the default colour.
    color.g = color.b = 1 - turned_ / untilBlow_;
    Paint(color);
  }
  Place(Target->object()->worldPosition());
}

// --- The next area

void BattleAreaNavigator::Init(Player* owner) {
  mOwner = owner;
  mRelativePos = {0, 0.06f, 1.5f};
  Dest = {};
  Show(false);
}

void BattleAreaNavigator::Show(bool show) {
  leads_ = show;
  ShowMeshes(show);
}

void BattleAreaNavigator::SetNextBattleArea(const Vec3& pos) {
  Dest = pos;
  Show(true);
  Paint({0.16f, 0.47f, 1, 1});
}

void BattleAreaNavigator::onPhysicsStep() {
  constexpr float kThere = 2.5f;  // metres; it would point back from there
  if (IsOwnerOut()) return Show(false);
  if (!leads_) return;
  const Vec3 way = Dest - mOwner->object()->worldPosition();
  ShowMeshes(length(Vec3{way.x, 0, way.z}) > kThere);
  Place(Dest);
}
