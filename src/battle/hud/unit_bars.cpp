#include "battle/hud/unit_bars.h"

#include "battle/enemy/Enemy.h"
#include "battle/hud/over_unit.h"
#include "screens/Director.h"

REGISTER_CLASS(EnemyHpBar)
REGISTER_CLASS(BossIcon)

static void setShare(const WorldPicture* bar, float share) {
  if (bar) bar->object()->setScale({clamp01(share), 1, 1});
}

// --- Life

void EnemyHpBar::Init(Unit* parent) {
  parent_ = dynamic_cast<Enemy*>(parent);
  SetSprHp();
  Show(true);
}

void EnemyHpBar::onShown() {
  SetSprHp();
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
  kBar->setActive(parent_->isVisible && parent_->IsShowMesh);
  if (!kBar->activeSelf()) return;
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
