#pragma once
// TimelinePlayer: plays a timeline on the objects below its own and on those that rules bind to its tracks.
//
// It starts when its object is shown. The first picture comes with the timelines of that frame, after
// routines, so whoever shows it can still bind the cast. Each evaluation writes what holds at its time:
// poses, cameras, and who is there. What a jump leaves out begins nothing and sounds nothing. Objects that it
// shows may jump, pause or end it from their hooks.
//
// Time is scaled. At speed 0 the actors, cameras and effects below it stand still too, and it still counts as
// playing. At the end one without a wrap goes back to 0 and stops playing; one that holds keeps its last
// picture until its object is hidden, and play() does nothing meanwhile.

#include <vector>

#include "engine/object/component.h"
#include "engine/timeline/timeline.h"

namespace engine {

class TimelinePlayer : public Component {
  CLASS(TimelinePlayer, Component)

  Ref<Timeline> timeline;
  FIELDS(timeline)
  float speed = 1;

  void play();
  void stop();                // and everything that it drives is free again
  bool isPlaying() const;     // also while it is held or paused
  uint32_t endCount() const;  // ends reached since it was shown: also one within a single frame is noticed

  float time() const;
  void setTime(float seconds);
  float duration() const { return timeline ? timeline->length : 0; }
  TimelineWrap wrap() const { return timeline ? timeline->wrap : TimelineWrap::None; }

  // Whom a track moves, shows or plays its sounds through; null leaves the track out.
  void bind(std::string_view track, Object* target);
  Object* boundTo(std::string_view track) const;

  void onShown() override;
  void onHidden() override;

  static void stepAll();  // once a frame, from the engine, after routines and delayed calls
};

// A camera that stands only in timelines: the real one takes its place and lens while it is chosen.
class VirtualCamera : public Component {
  CLASS(VirtualCamera, Component)
  float fieldOfView = 40;  // degrees, from top to bottom
  FIELDS(fieldOfView)

  static VirtualCamera* chosen();  // by the timeline that plays; null for none
};

}  // namespace engine
