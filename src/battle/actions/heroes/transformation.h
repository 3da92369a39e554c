#pragma once
// HeroTransformation: an ultimate skill that changes its hero for some seconds in place of one great hit. Its
// combo strikes with other blows, each as hard as that hit would be; nothing hurts it, but it can neither
// dash nor use other skills. Its time stands still while the game is paused, a cut-scene plays or the hero
// takes no input.
//
// All of it runs on the World, since a cut-scene may hide the hero. Time, ForceEnd or what a character adds
// to IsOver ends it, and GiveBack restores whatever was changed, however far it had come.

#include "battle/actions/skills/ActionUSkillBase.h"

struct TransformationRules {
  int32_t row = 0;                // of the skill: Value1 multiplies its blows, Value2 is how long it lasts
  std::vector<eAnimation> blows;  // of its combo
  float addedSpeed = 0;           // a share of its speed
  std::vector<int32_t> effects;   // seen around it all the while
};

class HeroTransformation : public ActionUSkillBase {
  CLASS(HeroTransformation, ActionUSkillBase)
  explicit HeroTransformation(TransformationRules rules = {}) : rules_(std::move(rules)) {}

  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  void ForceEnd(bool cancelCurAction) override;
  void onDestroyed() override { run_.stop(); }

 protected:
  Routine EndUSkill() override;
  virtual void TakeShape() {}  // unseen, before all move again
  virtual void Change();
  virtual Routine Close();  // its last animation, while all others wait; in the arena they don't
  virtual void GiveBack();  // nothing after the game's end: there the result is shown
  virtual bool IsOver() const;
  virtual float Passing() const;  // seconds of its time, in this frame

 private:
  Routine Run();
  Routine CountDown();
  bool CountsTime() const;
  void StopGlowing();

  TransformationRules rules_;
  RoutineHandle run_;
};
