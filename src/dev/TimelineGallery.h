#pragma once
// The place to watch a timeline: two heroes light the lamps of the harbour, in several shots. The scene can
// be skipped, held, looped and broken off, and everybody is back in place afterwards.

#include "core/prelude.h"
#include "engine/timeline/timeline_player.h"
#include "engine/ui/label.h"
#include "engine/ui/ui_screen.h"

// Steps of a scene: they act when an activation track shows their object.
class TestPause : public Component {  // holds it for some seconds, or until somebody lets it go on
  CLASS(TestPause, Component)
  float seconds = 1;
  FIELDS(seconds)

  void onShown() override;
  void onHidden() override;

 private:
  Routine WaitAndGoOn();
};

class TestJump : public Component {
  CLASS(TestJump, Component)
  float time = 0;  // where the scene goes on
  FIELDS(time)

  void onShown() override;
};

class UITimelineGallery : public UIScreen {
  CLASS(UITimelineGallery, UIScreen)

  // Actors live in the scene like anybody else. While the timeline plays they stand on their marks below it.
  struct Actor {
    Ref<SceneObject> actor, mark;
    Ref<SceneObject> weapon;  // a template
    FIELDS(actor, mark, weapon)
  };
  std::vector<Actor> kActors;
  Ref<TimelinePlayer> kPlayer;        // on a hidden object
  Ref<SceneObject> kStage, kCaption;  // of the tracks "Stage" and "Caption"
  Ref<SceneObject> kCamera;
  Ref<Label> kState, kEnding;
  FIELDS(kActors, kPlayer, kStage, kCaption, kCamera, kState, kEnding)

  void OnClick_Play();
  void OnClick_Skip();    // to its end
  void OnClick_Hold();    // and on again
  void OnClick_Ending();  // whether it stops at its end, stays there or begins again
  void OnClick_BreakOff();
  OPERATIONS(OnClick_Play, OnClick_Skip, OnClick_Hold, OnClick_Ending, OnClick_BreakOff)

  void onStarted() override;
  void onFrame() override;

 private:
  struct Place {
    Ref<SceneObject> object;
    Ref<SceneObject> parent;
    Vec3 position;
    Quat rotation;
    bool active;
    float lens, light;
  };
  Place placeOf(SceneObject* object) const;
  std::string Moved() const;  // who isn't as before; empty for nobody
  void Cast();
  void End();

  std::vector<Place> before_;  // when it was played last
  bool playing_ = false;
};
