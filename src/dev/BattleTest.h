#pragma once
// The place to feel a fight: a hero, steered as in every battle, and any monster, which stands there until it
// is let go. Tab shows the tools: what both are doing, a button for everything that each of them can do, and
// one for every kind of blow.

#include <map>

#include "battle/buffs/options/BattleOption.h"
#include "battle/unit/Unit.h"
#include "engine/ui/label.h"
#include "engine/ui/ui_screen.h"

class Enemy;
class Player;
class TestScene;

// What goes on with one fighter.
class TestFighterCard : public Component {
  CLASS(TestFighterCard, Component)

  Ref<Label> kTitle, kLife, kShield, kPoints, kAction, kClip, kPlace;
  FIELDS(kTitle, kLife, kShield, kPoints, kAction, kClip, kPlace)
  Ref<Unit> fighter;

  void onLateFrame() override;
};

class UIBattleTest : public UIScreen {
  CLASS(UIBattleTest, UIScreen)

  Ref<TestFighterCard> kHero, kMonster;
  Ref<SceneObject> kTools;
  Ref<Label> kTime;          // how fast it runs
  Ref<SceneObject> kButton;  // a template; the rows get copies of it
  Ref<SceneObject> kHeroRow, kMonsterRow, kBlowRow;
  Ref<SceneObject> kSkills;  // in their place: all skills of weapons and supporters, for the hero
  std::vector<eActionCommand> kCommands;  // to the hero; a monster gets all that it knows
  std::vector<eBehaviour> kBlows;         // to the monster
  FIELDS(kHero, kMonster, kTools, kTime, kButton, kHeroRow, kMonsterRow, kBlowRow, kSkills, kCommands, kBlows)

  void OnClick_Again();  // all as new
  void OnClick_NextHero();
  void OnClick_NextMonster();
  void OnClick_Points();  // all skill points
  void OnClick_LetGo();   // monsters do as they like, or stand again
  void OnClick_Skills();  // their buttons, or those of the deeds
  OPERATIONS(OnClick_Again, OnClick_NextHero, OnClick_NextMonster, OnClick_Points, OnClick_LetGo,
             OnClick_Skills)

  void onFrame() override;

 private:
  void Meet();  // who fights now
  void Order(eActionCommand command);
  void OrderMonster(eActionCommand command);
  void Strike(eBehaviour behaviour);
  void Use(eActionCommand skill);
  template <class E>
  void AddButtons(SceneObject* row, const std::vector<E>& values, void (UIBattleTest::*operation)(E));

  std::map<eActionCommand, std::shared_ptr<BattleOption>> skills_;  // that the hero was given here
  Ref<TestScene> scene_;
  Ref<Player> hero_;
  Ref<Enemy> monster_;
  bool isLetGo_ = false;
};
