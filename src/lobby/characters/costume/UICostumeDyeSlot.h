#pragma once
// UICostumeDyeSlot: one colour for one part of a costume.

#include "core/widgets/FSlot.h"
#include "engine/ui/button.h"
#include "engine/ui/clip_player.h"
#include "engine/ui/sprite.h"

class UICostumeDyeSlot : public FSlot {
  CLASS(UICostumeDyeSlot, FSlot)

  // --- Set by the template; it may lack the widgets
  int32_t mPart = -1;   // of the costume
  int32_t mIndex = -1;  // among the colours to choose from
  Ref<Sprite> kColorSpr, kLockSpr, kSelSpr;
  Ref<ClipPlayer> kResultAnim;  // reveals the colour; hidden until then
  Ref<SceneObject> kRGBBtn;     // marks the part while the parts are shown
  FIELDS(mPart, mIndex, kColorSpr, kLockSpr, kSelSpr, kResultAnim, kRGBBtn)

  int32_t Part() const { return mPart; }
  int32_t Index() const { return mIndex; }
  void SetColor(const Color& color);
  void SetLock(bool isLocked) { setActive(kLockSpr, isLocked); }
  void SetSlotActive(bool isChosen) { setActive(kSelSpr, isChosen); }
  void SetRGBBtn(bool isShown);
  void PlayAnimation();

  void OnClick_Slot();
  OPERATIONS(OnClick_Slot)

  void onCreated() override;

 private:
  Routine Reveal();
};
