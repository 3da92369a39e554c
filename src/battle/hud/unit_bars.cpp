/*
 * Keeps bars and signs over enemies in step with them. Init stores the enemy, and each late frame
 * then decides whether the sign is seen and places it over the unit. Life and shield are read from
 * the enemy itself and not from the amounts passed in, so its values must be changed before SubHp,
 * AddHp or UpdateShield is called. With no enemy stored, the late frame does nothing.
 */
#include "battle/hud/unit_bars.h"

#include "battle/enemy/Enemy.h"
#include "battle/hud/over_unit.h"
#include "battle/unit/AniEvent.h"
#include "screens/Director.h"

REGISTER_CLASS(EnemyHpBar)
REGISTER_CLASS(BossIcon)
REGISTER_CLASS(StrikeSign)

static void setShare(const WorldPicture* bar, float share) {
  // Clamped, so 120 of 100 life still draws a full bar.
  if (bar) bar->object()->setScale({clamp01(share), 1, 1});
}

// --- Life

void EnemyHpBar::Init(Unit* parent) {
  // A parent that is no Enemy leaves this null, and the bar then never updates.
  parent_ = dynamic_cast<Enemy*>(parent);
  SetSprHp();
  Show(true);
}

void EnemyHpBar::onShown() {
  SetSprHp();
  // The trail starts level with the life, so earlier losses don't run down on showing.
  if (sprLost && sprHp) sprLost->object()->setScale(sprHp->object()->scale());
}

void EnemyHpBar::SetSprHp() {
  if (!parent_) return;
  setShare(sprHp, parent_->maxHp > 0 ? parent_->curHp / parent_->maxHp : 0);
  const bool hasShield = parent_->maxShield > 0;
  setActive(sprShieldBg, hasShield);
  setActive(sprShield, hasShield);
  if (hasShield) setShare(sprShield, parent_->curShield / parent_->maxShield);
}

void EnemyHpBar::SubHp(float) {
  if (!parent_) return;
  parent_->curHp > 0 ? SetSprHp() : Show(false);
}
void EnemyHpBar::AddHp(float) { SetSprHp(); }
void EnemyHpBar::UpdateShield(float, float) { SetSprHp(); }

void EnemyHpBar::onLateFrame() {
  constexpr float kFall = 0.8f;  // of the whole in a second
  if (!parent_ || !kBar) return;
  // Show switches the own object and this switches kBar, so neither undoes the other.
  kBar->setActive(parent_->isVisible && parent_->IsShowMesh);
  if (!kBar->activeSelf()) return;
  // A blow from 1 to 0.6 leaves a trail that shrinks for half a second. When life rises above the
  // trail, the trail jumps up with it.
  if (sprLost && sprHp)
    setShare(sprLost,
             std::max(sprHp->object()->scale().x, sprLost->object()->scale().x - kFall * time::delta()));
  PlaceOverUnit(*object(), *parent_, parent_->addHpPos, parent_->addHpLyingPos, {1, 0.5f});
}

// --- A boss

void BossIcon::Init(Unit* parent) {
  parent_ = dynamic_cast<Enemy*>(parent);
  Show(true);
}

void BossIcon::onLateFrame() {
  if (!parent_ || !spr) return;
  spr->setActive(parent_->isVisible && parent_->IsShowMesh && parent_->curHp > 0 && !Director::IsPlaying());
  if (spr->activeSelf())
    PlaceOverUnit(*object(), *parent_, parent_->addHpPos, parent_->addHpLyingPos, {1, 0.5f});
}

// --- Who strikes next

float StrikeSign::SecondsToBlow(const Unit& unit) {
  const AniEvent* clips = unit.aniEvent;
  if (!clips || unit.curHp <= 0 || !clips->IsCurAnyAttackAni()) return 0;
  const eAnimation clip = clips->curAniType;
  // Counts to the first attack event of the clip; once that has passed, later blows in the same
  // clip give 0.
  const float left = clips->GetFirstAttackEventFrame(clip) - clips->GetCurrentFrame();
  return left > 0 ? clips->GetFrameLength(clip, left) : 0;
}

void StrikeSign::Init(Enemy* parent) { parent_ = parent; }

// It leaps out, and once more when the blow is near.
void StrikeSign::onLateFrame() {
  constexpr float kBefore = 0.7f, kNear = 0.3f, kLeap = 0.14f;  // seconds
  if (!parent_ || !spr) return;
  const float left = SecondsToBlow(*parent_);
  const bool strikes =
      left > 0 && left < kBefore && parent_->IsActivate() && parent_->IsShowMesh && !Director::IsPlaying();
  // Back to 0 between blows, so that the next sign leaps out afresh.
  shown_ = strikes ? shown_ + time::delta() : 0;
  spr->setActive(strikes);
  if (!strikes) return;
  PlaceOverUnit(*object(), *parent_, parent_->addHpPos + Vec3{0, 0.26f, 0}, parent_->addHpLyingPos,
                {1, 0.5f});
  // The leap is 1 when the sign appears and again 0.3 seconds before the blow, and fades within
  // 0.14 seconds. At 0.07 seconds after appearing it is 0.5, which gives a size of 1.35.
  const float leap = std::max(0.0f, 1 - std::min(shown_, std::abs(left - kNear)) / kLeap);
  const float size = 1 + 0.7f * leap;
  spr->setScale({size, size, size});
}
