/*
 * Shows the life, shield and icons of the unit last handed to Show. A new target sets the gauge up
 * once; onFrame then follows it and lets go of it when it dies or is no longer active.
 */
#include "battle/hud/target_gauge.h"

#include "battle/enemy/Enemy.h"
#include "core/FLocalizeString.h"

REGISTER_CLASS(TargetGauge)

void TargetGauge::Show(Unit* target) {
  // The dead count as no target, which hides the gauge.
  if (target && target->curHp <= 0) target = nullptr;
  if (kTarget) kTarget->setActive(target);
  if (target_ == target) return;
  target_ = target;
  if (!target || !m_TargetHP) return;
  const auto* boss = dynamic_cast<const Enemy*>(target);
  m_TargetHP->_accGaugeMax = boss && boss->data ? boss->data->HPShow : 0;
  // Rounded up, so 0.4 life still reads 1.
  m_TargetHP->Set(toInt(std::ceil(target->curHp)), toInt(std::ceil(target->maxHp)));
  FLocalizeString::SetLabel(lbTargetName, target->tableName);
}

void TargetGauge::onFrame() {
  // Done ahead of the return below, so that icons are hidden even without a target.
  ShowIcons();
  if (!target_ || target_->curHp <= 0 || !target_->IsActivate()) return Show(nullptr);
  if (m_TargetHP) m_TargetHP->Follow(target_->curHp, target_->maxHp);
  if (!m_TargetShield) return;
  m_TargetShield->SetActive(target_->maxShield > 0);
  m_TargetShield->Follow(target_->curShield, target_->maxShield);
}

// --- What acts on it

std::shared_ptr<sActiveIconInfo> TargetGauge::AddIcon(eBuffIconType type, float duration, bool flash) {
  auto* icon = kBuffIcon && target_ ? icons_.Add(type, duration, flash, target_) : nullptr;
  if (!icon) return nullptr;
  icon->picture = instantiate(kBuffIcon->object(), kBuffIcon->object()->parent());
  auto* sprite = icon->picture->get<Sprite>();
  sprite->setSpriteName(BuffIconList::PictureOf(sprite->atlas(), type));
  return icon->info;
}

void TargetGauge::ShowIcons() {
  Vec3 place = kBuffIcon ? kBuffIcon->object()->position() : Vec3{};
  for (const auto& icon : icons_.icons()) {
    if (!icon.picture) continue;
    // Icons of other targets stay hidden in the list and can show again when their owner is the
    // target.
    const bool isShown = target_ && icon.owner == target_;
    icon.picture->setActive(isShown);
    if (!isShown) continue;
    icon.picture->setPosition(place);
    icon.picture->get<Sprite>()->setAlpha(icon.alpha());
    // Only shown icons move the place on, so hidden ones leave no gap.
    place.x += kBuffStep;
  }
}
