#pragma once
// SkillCell: a cell with a skill that can grow. The popup that raises it tells the cell to celebrate.

#include "core/widgets/FSlot.h"
#include "lobby/characters/skills/skill_looks.h"

class SkillCell : public FSlot {
  CLASS(SkillCell, FSlot)

  int32_t SkillID() const { return row_ ? row_->ID : 0; }
  virtual void ShowEffect() {}
  void HideEffect();

  void onHidden() override;

 protected:
  struct Celebration {
    const char* effect;
    int32_t sound;
    Vec3 place;  // from the widget that it belongs to
  };
  Routine Celebrate(Celebration how, Ref<SceneObject> at);

  const GameSupport::SkillRow* row_ = nullptr;

 private:
  Ref<SceneObject> effect_;
};
