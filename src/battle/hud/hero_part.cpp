/*
 * Holds what the parts about the steered character share: the supporter's voice, the test whether
 * a button may be pressed, and the look of a button that is ready or cooling down. All of it goes
 * by player_, and with no player there is no voice and no press. showIcon serves any picture and
 * hides those whose texture can't be loaded.
 */
#include "battle/hud/hero_part.h"

#include "assets/ResourceMgr.h"
#include "assets/audio/VoiceMgr.h"
#include "battle/buffs/options/option_sources.h"
#include "battle/world/World.h"
#include "core/FManager.h"
#include "state/GameInfo.h"

REGISTER_CLASS(HeroPart)
REGISTER_CLASS(HeroButton)

const CardData* HeroPart::Supporter() const {
  return player_ && player_->boSupporter ? player_->boSupporter->data.get() : nullptr;
}

static bool isStoryTold() {
  const FManager* screens = FManager::Current();
  return screens && (screens->IsActiveUI("StroyPopup") || screens->IsActiveUI("StoryCommunicationPopup"));
}

void HeroPart::Say(eVOICESUPPORTER occasion, int32_t index) const {
  const CardData* supporter = Supporter();
  if (supporter && !isStoryTold()) VoiceMgr::Instance()->PlaySupporter(occasion, supporter->TableID, index);
}

bool HeroPart::MayPress(int32_t lock) const {
  const World* world = World::Instance();
  if (!world || world->IsEndGame || world->IsPause || !player_ || player_->isPause) return false;
  const InputController* input = player_->Input;
  const auto* group = getInParents<Panel>();  // it is faded while nobody may act
  // Locks are bits, and one in common is enough to refuse: lockedButtons 6 holds a button of lock
  // 2, but not one of lock 1. A part outside any Panel is refused as well.
  return input && !input->isPause && (input->lockedButtons & lock) == 0 && group && group->alpha() >= 0.999f;
}

void HeroButton::Light(bool isReady) {
  if (kReady) kReady->setActive(isReady);
  for (Widget* sign : {kSign.get(), static_cast<Widget*>(kPicture.get())})
    if (sign) sign->setAlpha(isReady ? 1 : 0.4f);
}

void HeroButton::ShowCoolTime(float left, float whole) {
  // 3 of 12 seconds left cover a quarter. Time left without a known whole covers all of it, which
  // also avoids dividing by 0.
  if (kCover) kCover->setFill(left <= 0 ? 0 : whole > 0 ? left / whole : 1);
  // Rounded up: 2.1 s reads 3, and no 0 is shown while time is left.
  if (kSeconds) kSeconds->setText(left > 0 ? fillIn("{0:0}", std::ceil(left)) : "");
}

void showIcon(Picture* picture, const std::string& path) {
  if (!picture) return;
  auto* texture = path.empty() ? nullptr : ResourceMgr::LoadFromAssetBundle<Texture>("icon", path);
  // Null is set too, so an old picture doesn't stay; ShowFace of HeroGauge tests for that.
  picture->setTexture(texture);
  picture->object()->setActive(texture);
}
