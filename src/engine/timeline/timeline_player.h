#pragma once
// TimelinePlayer: plays a timeline on the objects below its own and on those that rules bind to its tracks.
//
// It starts when its object is shown. The first picture comes with the timelines of that frame, after
// routines, so whoever shows it can still bind the cast. Each picture is what holds at its time: who is
// there, how they stand, which camera looks. What a jump leaves out begins nothing and sounds nothing.
//
// Objects that it shows may jump, pause or end it from their hooks; none of them is missed, however long a
// frame takes, and after a jump the frame shows the new place.
//
// Time is scaled. At speed 0 everything that moves by itself stands still too, on and below its object and in
// its cast, and it still counts as playing.
//
// At its end or after stop() it reads as over, at time 0, while its last picture stays until the next physics
// step is through: rules that wait in steps go on from there, without a wrong picture in between. Then, or as
// soon as its object is hidden, all that it showed, hid, moved or coloured is as it was.

#include <vector>

#include "engine/audio/audio_source.h"
#include "engine/object/component.h"
#include "engine/timeline/timeline.h"

namespace engine {

class TimelinePlayer : public Component {
  CLASS(TimelinePlayer, Component)

  Ref<Timeline> timeline;
  float speed = 1;
  FIELDS(timeline, speed)

  void play();  // from the beginning; nothing while it plays
  void stop();
  bool isPlaying() const { return playing_; }  // also while it is held or at speed 0
  // Ends that it reached since it began, so that one within a frame is noticed, too. With the wrap Hold it
  // goes on playing there, and play() does nothing until its object was hidden.
  uint32_t endCount() const { return ends_; }

  float time() const { return playing_ ? static_cast<float>(time_) : 0; }
  void setTime(float seconds);  // the full length leads to the end
  float duration() const { return timeline ? timeline->length : 0; }
  TimelineWrap wrap() const { return wrap_.value_or(timeline ? timeline->wrap : TimelineWrap::None); }
  void setWrap(TimelineWrap wrap) { wrap_ = wrap; }  // in place of the timeline's own

  // --- The cast: whom a track moves, shows or sounds through; null leaves it out. Tracks are named by their
  // place in the timeline, or by kind and name for all that have it.
  void bind(size_t track, SceneObject* target);
  void bind(TrackKind kind, std::string_view name, SceneObject* target);
  void bindSound(size_t track, AudioSource* source);  // one of several on an object
  SceneObject* boundTo(size_t track);

  void onShown() override { play(); }
  void onHidden() override;

  static void stepAll();  // once a frame, from the engine, after routines and delayed calls

 private:
  struct Binding {
    Ref<SceneObject> target;
    Ref<AudioSource> source;
  };
  struct Sound {
    const TimelineClip* clip;
    uint64_t voice;
  };
  struct Kept {  // as it was before
    Ref<SceneObject> object;
    Clip::Value value;
    Vec4 before;
  };

  void step(float seconds);
  void end(double over);
  void letGo();

  void goTo(double from, double to);
  void showAndHide();
  void perform();
  void pose(const TimelineTrack& track, SceneObject& target);
  void chooseCamera(const TimelineTrack& track) const;
  void set(SceneObject& object, const Clip::Value& value, const Vec4& to);
  void sound();
  void hold();
  void resumeSounds();

  std::vector<Binding>& bindings();
  AudioSource* sourceOf(size_t track);

  std::vector<Binding> bindings_;  // one for each track
  Ref<Timeline> bound_;            // whose tracks those are
  std::optional<TimelineWrap> wrap_;
  bool playing_ = false;
  bool begun_ = false;      // its first picture was there
  double time_ = 0;         // seconds
  double soundedUpTo_ = 0;  // what begins behind this hasn't sounded yet
  uint32_t ends_ = 0;
  uint32_t jumps_ = 0;
  int64_t overSince_ = 0;  // the physics step
  std::vector<Kept> kept_;
  std::vector<Sound> sounds_;
  std::vector<uint64_t> silenced_;  // voices that wait for it to go on
};

}  // namespace engine
