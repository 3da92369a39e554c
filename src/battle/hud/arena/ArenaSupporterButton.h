#pragma once
// ArenaSupporterButton: calls the supporter of the user's fighter in the arena, or lets the fighter do so by
// itself. It is only there for a supporter with a skill.

#include "battle/hud/hero_part.h"
#include "core/widgets/FToggle.h"

class ArenaSupporterButton : public HeroPart {
  CLASS(ArenaSupporterButton, HeroPart)

  Ref<SceneObject> SupporterObj;
  Ref<Picture> TexSupporter;
  Ref<ImageWidget> SprCoolTime;
  Ref<Label> LbCoolTime;
  Ref<FToggle> ToggleAutoSupporter;  // place 0 is on
  Ref<SceneObject> SprAutoSupporter, SprSupporterSpeak;
  FIELDS(SupporterObj, TexSupporter, SprCoolTime, LbCoolTime, ToggleAutoSupporter, SprAutoSupporter,
         SprSupporterSpeak)

  void SetPlayer(Player* player) override;
  void Call() const;
  void UpdateSupporterCoolTime(float coolTime, float maxCoolTime) const;
  void SupporterSpeak(float duration);

  void onCreated() override;

 private:
  bool OnToggleAuto(int32_t select, SelectEvent event);
  void HideSupporterSpeak();
};
