#include "battle/hud/buff_icons.h"

#include "assets/config/battle_config.h"
#include "battle/unit/Unit.h"
#include "battle/unit/UnitCollider.h"
#include "engine/render/camera.h"
#include "engine/time/time.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UnitBuffIcons)

// Those without a picture of their own share one.
static std::string pictureOf(const Atlas* atlas, eBuffIconType type) {
  const std::string own = enumName(type);
  if (atlas && atlas->find(own)) return own;
  return toNumber(type) < 0 ? "Debuff_Temp" : "Buff_Temp";
}

std::shared_ptr<sActiveIconInfo> UnitBuffIcons::Add(eBuffIconType type, float duration, bool flash) {
  if (type == eBuffIconType::None || duration <= 0 || !kIcon) return nullptr;
  if (icons_.empty()) counted_ = time::now();
  const auto same = std::find_if(icons_.begin(), icons_.end(), [&](const Icon& i) { return i.type == type; });
  const bool isThere = same != icons_.end();
  if (isThere && same->info->duration - same->info->checkDuration > duration) return nullptr;
  if (isThere) Remove(static_cast<size_t>(same - icons_.begin()));

  SceneObject* copy = instantiate(kIcon->object(), object());
  Icon icon{type, flash, std::make_shared<sActiveIconInfo>(), copy->get<WorldPicture>()};
  icon.info->duration = duration;
  icon.picture->spriteName = pictureOf(icon.picture->atlas, type);
  icons_.insert(isThere ? icons_.begin() : icons_.end(), icon);
  Reposition();
  return icon.info;
}

void UnitBuffIcons::Remove(size_t index) {
  const Icon icon = icons_[index];
  icon.info->isShown = false;
  if (icon.picture) destroy(icon.picture->object());
  icons_.erase(icons_.begin() + static_cast<std::ptrdiff_t>(index));
}

void UnitBuffIcons::HideActiveIcon(sActiveIconInfo& info) {
  for (size_t i = icons_.size(); i-- > 0;)
    if (icons_[i].info.get() == &info) Remove(i);
  Reposition();
}

void UnitBuffIcons::End() {
  while (!icons_.empty()) Remove(icons_.size() - 1);
  parent_ = nullptr;
}

void UnitBuffIcons::Show(bool show) {
  shown_ = show;
  Reposition();
}

// The first line stands in the middle, the others below its left edge.
void UnitBuffIcons::Reposition() {
  const auto perLine = static_cast<size_t>(std::max(numWidth, 1));
  const float left = -0.5f * cell.x * static_cast<float>(std::min(icons_.size(), perLine) - 1);
  for (size_t i = 0; i < icons_.size(); ++i) {
    SceneObject* picture = icons_[i].picture ? icons_[i].picture->object() : nullptr;
    if (!picture) continue;
    picture->setActive(shown_);
    picture->setPosition(
        {left + cell.x * static_cast<float>(i % perLine), -cell.y * static_cast<float>(i / perLine), 0});
  }
}

void UnitBuffIcons::onPhysicsStep() {
  const auto passed = static_cast<float>(time::now() - std::exchange(counted_, time::now()));
  const BattleConfig& config = *GameInfo::Instance()->BattleConfig;
  const size_t before = icons_.size();
  for (size_t i = icons_.size(); i-- > 0;) {
    const Icon& icon = icons_[i];
    const float left = icon.info->duration - (icon.info->checkDuration += passed);
    if (left <= 0) {
      Remove(i);
      continue;
    }
    const bool blinks = icon.flashes && left <= config.BuffDebuffIconFlashTime;
    const float phase = std::fmod(left / std::max(config.BuffDebuffIconFlashDuration, 0.01f), 2.0f);
    if (icon.picture) icon.picture->color.a = blinks ? std::abs(1 - phase) : 1;
  }
  if (icons_.size() != before) Reposition();
}

void UnitBuffIcons::onLateFrame() {
  const Camera* camera = Camera::main();
  if (!parent_ || !camera) return;
  if (parent_->curHp <= 0) return End();
  Vec3 place = parent_->object()->worldPosition();
  if (const SceneObject* bone = parent_->GetBone("hpbar"))
    place = bone->worldPosition() + parent_->addIconPos;
  else if (parent_->MainCollider)
    place.y += parent_->MainCollider->height() + 0.3f;
  object()->setWorldPosition(place);
  object()->setWorldRotation(camera->object()->worldRotation());
}
