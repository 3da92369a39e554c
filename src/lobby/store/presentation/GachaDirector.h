#pragma once
// GachaDirector: the scene in which a wish comes back: a light for each prize. It goes round until the player
// taps. One of the lights may turn out to be rarer than it looked; then it does so first.

#include "battle/cutscene/TimelineDirector.h"
#include "lobby/store/presentation/GachaItem.h"

class GachaDirector : public TimelineDirector {
  CLASS(GachaDirector, TimelineDirector)

  float changeItemDuration = 5;    // seconds until the marked light is what it is
  Ref<SceneObject> psTabToNext;    // while a tap leads on
  Ref<SceneObject> psChangeGrade;  // around all of them, meanwhile
  FIELDS(changeItemDuration, psTabToNext, psChangeGrade)

  std::vector<int32_t> listGrade() const;  // of the lights that show a prize

  void Init(Component* owner) override;
  void onFrame() override;

 private:
  Routine Change();

  std::vector<Ref<GachaItem>> items_;
  Ref<GachaItem> marked_;
  bool isChanging_ = false;
};
