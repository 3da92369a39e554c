/*
 * Shows one dye colour, plays its timed reveal, and passes a tap up to the dye popup found among
 * its parent objects, which does the choosing.
 */
#include "lobby/characters/costume/UICostumeDyeSlot.h"

#include "assets/audio/SoundManager.h"
#include "lobby/characters/costume/UICostumeDyePopup.h"

REGISTER_CLASS(UICostumeDyeSlot)

void UICostumeDyeSlot::onCreated() { setActive(kResultAnim, false); }

void UICostumeDyeSlot::SetColor(const Color& color) {
  // The alpha is fixed at 1, whatever the given colour carries.
  if (kColorSpr) kColorSpr->setColor({color.r, color.g, color.b, 1});
}

void UICostumeDyeSlot::SetRGBBtn(bool isShown) {
  if (kRGBBtn) kRGBBtn->setActive(isShown);
}

void UICostumeDyeSlot::PlayAnimation() { restart("reveal", Reveal()); }

// One after the other, so that each can be heard.
Routine UICostumeDyeSlot::Reveal() {
  constexpr int32_t kSound = 84;
  constexpr float kApart = 0.09f;
  if (!kResultAnim) co_return;
  setActive(kResultAnim, false);
  // Slots with mIndex 0, 1 and 2 wait 0, 0.09 and 0.18 seconds; an unset index of -1 counts as 0.
  co_await seconds(kApart * static_cast<float>(std::max(mIndex, 0)));
  setActive(kResultAnim, true);
  kResultAnim->play(0);
  PlayUISound(kSound);
  while (kResultAnim && kResultAnim->isPlaying()) co_await nextFrame();
  setActive(kResultAnim, false);
}

void UICostumeDyeSlot::OnClick_Slot() {
  if (auto* popup = object()->getInParents<UICostumeDyePopup>()) popup->OnClick_Select(*this);
}
