#pragma once
// The place to watch cut-scenes: a hero and a monster in the harbour, and a button for each scene. They play
// as in a battle, so a tap, a skip and all that comes back afterwards can be tried. Heroes take turns, and
// each brings the scenes of its row.

#include "battle/cutscene/TimelineDirector.h"
#include "battle/player/Player.h"
#include "core/prelude.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "engine/ui/ui_screen.h"
#include "state/records/characters.h"

class UICutSceneGallery : public UIScreen {
  CLASS(UICutSceneGallery, UIScreen)

  struct Scene {
    std::string name;  // as tables have it
    bool isOfMonster = false;
    FIELDS(name, isOfMonster)
  };
  std::vector<Scene> kScenes;  // in the harbour before its lamps are lit
  Ref<SceneObject> kWorld, kStage;
  Ref<SceneObject> kHeroPlace, kMonsterPlace;
  Ref<SceneObject> kMonster;  // a template
  int32_t kMonsterId = 0;     // its row
  Ref<SceneObject> kRow, kHeroRow, kButton;
  Ref<Label> kState, kHeroName;
  FIELDS(kScenes, kWorld, kStage, kHeroPlace, kMonsterPlace, kMonster, kMonsterId, kRow, kHeroRow, kButton,
         kState, kHeroName)

  void OnClick_NextHero();
  OPERATIONS(OnClick_NextHero)

  void onStarted() override;
  void onFrame() override;

 private:
  struct Choice {
    Ref<Director> scene;
    Ref<SceneObject> button;
  };
  void BringMonster();
  void BringHero(const GameTable::Character::Param& row);
  void Offer(Director* scene, const std::string& name, SceneObject& row, int64_t nth);
  void Play(int32_t index);

  std::vector<Choice> choices_;  // kScenes, then those of the hero
  CharData character_;
  WeaponData weapon_;
  Ref<Player> hero_;
  Ref<Unit> monster_;
  Ref<Director> playing_;
};
