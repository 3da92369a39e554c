#pragma once
// FSound: plays a sound of the sound table when its object is clicked, shown or hidden. A locked button is
// silent. Clips of its object can play any sound through it.

#include "core/prelude.h"

class FSound : public Component {
  CLASS(FSound, Component)

  NESTED_ENUM(eSOUNDTRIGGER, int32_t, OnClick = 0, OnEnable = 1, OnDisable = 2)

  eSOUNDTRIGGER kTrigger = eSOUNDTRIGGER::OnClick;
  int32_t kKey = 1;  // 0 for none
  FIELDS(kTrigger, kKey)

  void OnAniEvent_Sound(int32_t key);
  OPERATIONS(OnAniEvent_Sound)

  void onShown() override { Play(eSOUNDTRIGGER::OnEnable); }
  void onHidden() override { Play(eSOUNDTRIGGER::OnDisable); }
  void onClick() override;

 private:
  void Play(eSOUNDTRIGGER trigger);
};
