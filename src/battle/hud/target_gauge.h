#pragma once
// TargetGauge: the boss that is being fought: its name, its life as a pile of bars, its shield, and what acts
// on it. Others carry their life above them.

#include "battle/hud/UIHPGaugeUnit.h"
#include "battle/hud/buff_icon_list.h"

class TargetGauge : public Component {
  CLASS(TargetGauge, Component)

  Ref<SceneObject> kTarget;  // all that is seen
  Ref<Label> lbTargetName;
  Ref<UIHPGaugeUnit> m_TargetHP, m_TargetShield;
  Ref<Sprite> kBuffIcon;  // copied for each
  float kBuffStep = 30;   // from one to the next
  FIELDS(kTarget, lbTargetName, m_TargetHP, m_TargetShield, kBuffIcon, kBuffStep)

  void Show(Unit* target);  // null hides it
  Unit* Current() const { return target_; }
  std::shared_ptr<sActiveIconInfo> AddIcon(eBuffIconType type, float duration, bool flash);

  void onFrame() override;
  void onPhysicsStep() override { icons_.Count(); }

 private:
  void ShowIcons();
  Ref<Unit> target_;
  BuffIconList icons_;  // each counts on while another target is shown
};
