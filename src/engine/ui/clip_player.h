#pragma once
// Clip: a short animation of a screen: places, sizes, colours and states of the objects below it over time,
// and operations called at set moments. ClipPlayer: plays the clips of its object, in stored order: 0 opens a
// screen, 1 closes it.
//
// Clips run on scaled time, the same clock as delayed calls, so a call after the clip's length comes when it
// has ended. A clip of length 0 counts as absent but keeps its place in the list.
//
// Content of a clip:
//   {"length": 0.2, "loop": false,
//    "tracks": [{"path": "Root", "property": "Alpha", "ease": "Out", "keys": [[0, 0], [0.2, 1]]}],
//    "events": [{"time": 0.1, "operation": "OnAniEvent_Sound", "argument": 12}]}

#include <string>
#include <string_view>
#include <vector>

#include "engine/asset/asset.h"
#include "engine/object/component.h"
#include "engine/ui/tween.h"

namespace engine {

class Clip final : public Asset {
 public:
  static constexpr std::string_view kAssetKind = "clip";
  static std::unique_ptr<Asset> open(const AssetData& data);

  struct Track {
    std::string path;  // from the player's object
    TweenProperty property = TweenProperty::Position;
    bool active = false;       // switches the object instead: keys above 0 mean shown
    Ease ease = Ease::Linear;  // between two keys
    std::vector<std::pair<float, Vec4>> keys;
  };
  struct Event {
    float time = 0;
    std::string operation;  // of any component on the player's object
    OperationArgument argument;
  };

  float length = 0;  // seconds
  bool loop = false;
  std::vector<Track> tracks;
  std::vector<Event> events;
};

enum class PlayMode { StopOthers, KeepOthers };

class ClipPlayer : public Component {
  CLASS(ClipPlayer, Component)

  std::vector<Ref<Clip>> clips;
  FIELDS(clips)

  size_t count() const { return clips.size(); }
  std::string name(size_t index) const;          // empty outside the list
  int32_t indexOf(std::string_view name) const;  // -1 for none
  float length(size_t index) const;              // 0 outside the list

  // All of these do nothing for a clip that isn't there. The first frame shows inside the call.
  void play(size_t index, PlayMode mode = PlayMode::StopOthers);
  void stop(size_t index);
  void stopAll();
  void rewind(size_t index);
  bool isPlaying() const;
  bool isPlaying(size_t index) const;
  float time(size_t index) const;
  void setTime(size_t index, float seconds);
  void setSpeed(size_t index, float speed);  // 0 holds the picture

  void onHidden() override;
  static void stepAll();  // once a frame, from the engine, after delayed calls

 private:
  struct State {
    bool playing = false;
    float time = 0;
    float speed = 1;
    int64_t startedIn = -1;  // frame
  };
  State& state(size_t index);
  void step();
  void show(size_t index);
  void raise(const Clip& clip, float from, float to);
  std::vector<State> states_;
};

}  // namespace engine
