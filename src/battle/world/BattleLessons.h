#pragma once
// BattleLessons: what new players learn in their first three fights, by the state of their tutorial:
//
//   TUTORIAL_STATE_Init         to walk, to strike, and to let the light burst out
//   TUTORIAL_STATE_Stage2Clear  to evade, and to call their supporter, who opens the way
//   TUTORIAL_STATE_Stage3Clear  a skill, on somebody who doesn't strike back; then the enemies come
//
// It lies beside the World and looks on from outside: the battle tells what happens, and knows no lessons.
// Hints are rows of Tutorial, by state and step.

#include "battle/world/World.h"
#include "rules/tutorial.h"
#include "state/analytics.h"

// On something of a level that shuts the way in one lesson and isn't there in any other battle.
class TutorialBarricade : public Component {
  CLASS(TutorialBarricade, Component)
  eTutorialState Lesson = eTutorialState::TUTORIAL_STATE_Stage2Clear;
  FIELDS(Lesson)
};

class BattleLessons : public Component {
  CLASS(BattleLessons, Component)

  void onCreated() override;

 private:
  void OnMoment(World::eMoment moment);
  void LearnToStrike(World::eMoment moment);
  void LearnToCallForHelp(World::eMoment moment);
  void LearnSkill(World::eMoment moment);

  void Report(eAnalyticsLogType start, eAnalyticsLogType clear, World::eMoment moment) const;
  void ShowTutorialHUD(int32_t step, float hideDuration) const;  // 0 seconds: until the next one
  bool ShowHelp();
  bool CanCallForHelp() const;
  void ShutTheWay();
  bool BringPartner();
  void ActiveEnemyMgrOnTutorial();  // the way is free, and they come

  int32_t Step() const;
  void SetStep(int32_t step) const;

  Ref<World> world_;
  eTutorialState lesson_{};
  bool tellsHowToFight_ = false;
  std::vector<Ref<TutorialBarricade>> TutorialBarricades;
};
