#pragma once
// Timeline: what happens when in a cut-scene: who moves, what is there, which camera looks, what sounds.
//
// Content of a timeline. Objects are named by their path from the player's object; a track without one has a
// name, by which rules find it and bind it to an object of their own:
//   {"length": 12.5, "wrap": "None", "tracks": [
//     {"kind": "Animation", "name": "Animation Track (1)", "clips": [{"start": 0, "length": 3, "motion":
//     "Run"}]},
//     {"kind": "Animation", "name": "Door", "object": "Door", "clips": [{"start": 1, "clip": "DoorOpens"}]},
//     {"kind": "Activation", "name": "Stop", "object": "Steps/Stop", "clips": [{"start": 4, "length": 0.5}]},
//     {"kind": "Camera", "name": "Cameras", "clips": [{"start": 0, "length": 5, "object": "Cam1", "blend":
//     0.5}]},
//     {"kind": "Audio", "name": "Music", "clips": [{"start": 0, "sound": "Dusk", "volume": 0.8}]}]}
// A clip without a length takes that of its motion, clip or sound. Motions move an actor's bones, clips
// whatever they name: doors, cameras and their angles, lamps. With a "state" in place of a motion each actor
// moves as their own controller says, so that one scene serves a whole cast.

#include <string>
#include <vector>

#include "engine/asset/asset.h"
#include "engine/audio/audio_clip.h"
#include "engine/model/motion.h"
#include "engine/text/enum_names.h"
#include "engine/ui/clip_player.h"

namespace engine {

ENUM(TimelineWrap, int32_t, None, Hold, Loop)
ENUM(TrackKind, int32_t, Animation, Activation, Camera, Audio)

// One stretch of a track.
struct TimelineClip {
  float start = 0;
  float length = 0;
  float from = 0;   // seconds into what it plays
  float speed = 1;  // of what it plays
  float blend = 0;  // seconds in which it takes over from the one before
  Ref<Motion> motion;
  std::string state;  // of the actor's controller
  Ref<Clip> clip;
  Ref<AudioClip> sound;
  std::string object;  // the virtual camera of a camera track
  float volume = 1;
  FIELDS(start, length, from, speed, blend, motion, state, clip, sound, object, volume)

  float end() const { return start + length; }
};

struct TimelineTrack {
  TrackKind kind = TrackKind::Animation;
  std::string name;
  std::string object;               // empty: for rules to bind
  std::vector<TimelineClip> clips;  // in the order of time
  FIELDS(kind, name, object, clips)

  // The last one that has begun by then; null before the first.
  const TimelineClip* at(float time) const;
  // Whether it belongs on the source of music in place of that of effects: any of its sounds is long.
  bool isMusic() const;
};

class Timeline final : public Asset {
 public:
  static constexpr std::string_view kAssetKind = "timeline";
  static std::unique_ptr<Asset> open(const AssetData& data);

  float length = 0;  // seconds
  TimelineWrap wrap = TimelineWrap::None;
  std::vector<TimelineTrack> tracks;
  FIELDS(length, wrap, tracks)
};

}  // namespace engine
