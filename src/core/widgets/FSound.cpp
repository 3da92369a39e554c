/*
 * Brings click, show and hide together in Play, which lets through only the trigger set in
 * kTrigger, while OnAniEvent_Sound plays its key without that test.
 */
#include "core/widgets/FSound.h"

#include "assets/audio/SoundManager.h"
#include "engine/ui/button.h"

REGISTER_CLASS(FSound)

void FSound::onClick() {
  // An object without a Button has no lock, so its click counts.
  const Button* button = get<Button>();
  if (!button || button->enabled()) Play(eSOUNDTRIGGER::OnClick);
}

void FSound::Play(eSOUNDTRIGGER trigger) {
  if (trigger == kTrigger && kKey > 0) OnAniEvent_Sound(kKey);
}

void FSound::OnAniEvent_Sound(int32_t key) {
  if (SoundManager* sounds = SoundManager::Instance()) sounds->PlayUISnd(key, object());
}
