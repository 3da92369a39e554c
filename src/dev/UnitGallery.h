#pragma once
// The place to feel a fight: a hero, steered as in every battle, and a monster that stands there or strikes
// back, between a wall, a box and a ledge of 3 m. Tab shows the tools: what both are doing, and buttons that
// give every command and hit the monster in every way there is.

#include "battle/actions/ActionBase.h"
#include "battle/hud/UIGamePlayPanel.h"
#include "battle/player/Player.h"
#include "battle/world/World.h"
#include "dev/Fighter.h"
#include "engine/ui/label.h"
#include "engine/ui/ui_screen.h"

// Lies where it fell, until it is made anew.
class TestDie : public ActionBase {
  CLASS(TestDie, ActionBase)
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  void OnEnd() override { isPlaying = false; }  // nothing follows, so the base's steps are left out
};

// What goes on with one fighter.
class TestFighterCard : public Component {
  CLASS(TestFighterCard, Component)

  Ref<Label> kLife, kShield, kPoints, kAction, kClip, kPlace;
  FIELDS(kLife, kShield, kPoints, kAction, kClip, kPlace)
  Ref<Unit> fighter;

  void onLateFrame() override;
};

class UIUnitGallery : public UIScreen {
  CLASS(UIUnitGallery, UIScreen)

  struct Side {
    Ref<SceneObject> fighter;  // its template
    Ref<SceneObject> place;
    Ref<TestFighterCard> card;
    float life = 1000;
    float shield = 0;
    FIELDS(fighter, place, card, life, shield)
  };
  Side kHero, kMonster;
  Ref<UIGamePlayPanel> kPlayPanel;
  Ref<SceneObject> kTools;
  Ref<SceneObject> kWorld;
  Ref<SceneObject> kFocus;  // what the camera follows: a point between the two
  Ref<Label> kTime;         // how fast it runs
  Ref<SceneObject> kButton;
  Ref<SceneObject> kCommandRow, kBlowRow;  // get a button for each of these, called like it
  std::vector<eActionCommand> kCommands;   // to the hero
  std::vector<eBehaviour> kBlows;          // to the monster
  FIELDS(kHero, kMonster, kPlayPanel, kTools, kWorld, kFocus, kTime, kButton, kCommandRow, kBlowRow,
         kCommands, kBlows)

  void OnClick_Again();   // both as new
  void OnClick_Answer();  // the monster strikes back, or no more
  void OnClick_Next();    // the next hero
  void OnClick_Points();  // all skill points
  OPERATIONS(OnClick_Again, OnClick_Answer, OnClick_Next, OnClick_Points)

  void onStarted() override;
  void onFrame() override;
  void onLateFrame() override;
  void onDestroyed() override;

 private:
  void MakeAccount();
  void MakeHero();
  void MakeMonster();
  void Order(eActionCommand command);
  void Strike(eBehaviour behaviour);
  Routine Answer();

  Ref<Player> hero_;
  Ref<Fighter> monster_;
  size_t chosen_ = 0;  // of the account's characters
  bool answers_ = false;
};
