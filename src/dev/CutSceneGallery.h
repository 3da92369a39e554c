#pragma once
// The place to watch cut-scenes: a hero and a monster in the harbour, and a button for each scene. They play
// as in a battle, so a tap, a skip and all that comes back afterwards can be tried.

#include "battle/cutscene/TimelineDirector.h"
#include "core/prelude.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "engine/ui/ui_screen.h"
#include "state/records/characters.h"

class UICutSceneGallery : public UIScreen {
  CLASS(UICutSceneGallery, UIScreen)

  NESTED_ENUM(eOwner, int32_t, Place = 0, Hero = 1, Monster = 2)
  struct Scene {
    std::string name;  // as tables have it
    eOwner owner = eOwner::Place;
    bool isLit = true;  // the lamps of the place
    FIELDS(name, owner, isLit)
  };
  std::vector<Scene> kScenes;
  Ref<SceneObject> kWorld, kStage;
  Ref<SceneObject> kHeroPlace, kMonsterPlace;
  Ref<SceneObject> kMonster;            // a template
  int32_t kHeroId = 1, kMonsterId = 0;  // their rows
  Ref<SceneObject> kRow, kButton;
  Ref<Label> kState;
  FIELDS(kScenes, kWorld, kStage, kHeroPlace, kMonsterPlace, kMonster, kHeroId, kMonsterId, kRow, kButton,
         kState)

  void onStarted() override;
  void onFrame() override;

 private:
  void Play(int32_t index);

  std::vector<Ref<Director>> directors_;
  CharData character_;
  WeaponData weapon_;
  Ref<Unit> hero_, monster_;
  Ref<Director> playing_;
};
