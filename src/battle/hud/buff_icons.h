#pragma once
// UnitBuffIcons: a row of icons over a unit, one for each kind of effect on it.

#include "battle/hud/buff_icon_list.h"
#include "engine/effect/world_picture.h"

class UnitBuffIcons : public UI3DBuffDebuffIcon {
  CLASS(UnitBuffIcons, UI3DBuffDebuffIcon)

  Ref<WorldPicture> kIcon;  // copied for each
  Vec2 cell{0.3f, 0.3f};    // metres
  int32_t numWidth = 5;     // in a line
  FIELDS(kIcon, cell, numWidth)

  void Init(Unit* parent) override { parent_ = parent; }
  void End() override;
  void Show(bool show) override;
  std::shared_ptr<sActiveIconInfo> Add(eBuffIconType type, float duration, bool flash) override;
  void HideActiveIcon(sActiveIconInfo& icon) override;

  void onPhysicsStep() override;
  void onLateFrame() override;

 private:
  void Reposition();

  Ref<Unit> parent_;
  BuffIconList list_;
  bool shown_ = true;
};
