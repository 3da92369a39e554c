#pragma once
// TimelinePlayer: plays a timeline on the objects below its own and on those that rules bind to its tracks.
//
// It starts when its object is shown. The first picture comes with the timelines of that frame, after
// routines, so whoever shows it can still bind the cast. Each evaluation writes what holds at its time:
// poses, cameras, and who is there. What a jump leaves out begins nothing and sounds nothing. Objects that it
// shows may jump, pause or end it from their hooks.
//
// Time is scaled. At speed 0 the actors and cameras stand still too, and it still counts as playing. At the
// end one without a wrap goes back to 0 and stops playing; one that holds keeps its last picture until its
// object is hidden, and play() does nothing meanwhile. When it stops, objects that it showed or hid are as
// they were.

#include <vector>

#include "engine/object/component.h"
#include "engine/timeline/timeline.h"

namespace engine {

class TimelinePlayer : public Component {
  CLASS(TimelinePlayer, Component)

  Ref<Timeline> timeline;
  float speed = 1;
  FIELDS(timeline, speed)

  void play();                                 // nothing while it plays
  void stop();                                 // and whatever it drives is free again
  bool isPlaying() const { return playing_; }  // also while it is held or at speed 0
  uint32_t endCount() const {
    return ends_;
  }  // ends reached since it began: also one within a frame is noticed

  float time() const { return static_cast<float>(time_); }
  void setTime(float seconds);  // its picture comes with the next evaluation
  float duration() const { return timeline ? timeline->length : 0; }
  TimelineWrap wrap() const { return timeline ? timeline->wrap : TimelineWrap::None; }

  // Whom a track moves, shows or sounds through: an object, its Animator or its AudioSource. Null leaves the
  // track out.
  void bind(std::string_view track, SceneObject* target);
  SceneObject* boundTo(std::string_view track) const;

  void onShown() override { play(); }
  void onHidden() override { stop(); }

  static void stepAll();  // once a frame, from the engine, after routines and delayed calls

 private:
  struct Binding {
    Ref<SceneObject> target;
    bool wasActive = false;  // before an activation track took it over
    bool taken = false;
  };
  void step(float seconds);
  void evaluate();
  void pose(const TimelineTrack& track, SceneObject& target) const;
  void chooseCamera(const TimelineTrack& track) const;
  void sound(const TimelineTrack& track, SceneObject& target) const;

  std::vector<Binding> bindings_;  // one for each track
  Ref<Timeline> bound_;            // whose tracks those are
  bool playing_ = false;
  bool begun_ = false;      // its first picture was there
  double time_ = 0;         // seconds
  double soundedUpTo_ = 0;  // what begins behind this hasn't sounded yet
  uint32_t ends_ = 0;
  uint32_t run_ = 0;  // changes with every jump, start and stop

  std::vector<Binding>& bindings();
};

}  // namespace engine
