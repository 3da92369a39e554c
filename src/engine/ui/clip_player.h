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
// A key is its time and the value: x, y and perhaps z of a position; the one scale, or that of each axis; the
// angle, or those about x, y and z, in degrees; a colour as "#RRGGBBAA"; or one number. The property "Active"
// shows the object from a key with 1 on and hides it from one with 0 on. One that begins with "_" is a number
// of the materials on and below the object, such as "_Emission_power".

#include <string>
#include <string_view>
#include <vector>

#include "engine/asset/asset.h"
#include "engine/object/component.h"
#include "engine/object/content.h"
#include "engine/ui/tween.h"

namespace engine {

class Clip final : public Asset {
 public:
  static constexpr std::string_view kAssetKind = "clip";
  static std::unique_ptr<Asset> open(const AssetData& data);
  // Leaves out what is wrong; without errors the clip is sound.
  static std::unique_ptr<Clip> parse(const Json& json, std::vector<ContentError>& errors);

  // What of an object changes.
  struct Value {
    TweenProperty property = TweenProperty::Position;
    bool active = false;   // switches the object instead: above 0 it is shown
    std::string material;  // the name of a number of its materials instead

    Vec4 of(const SceneObject& object) const;
    void set(SceneObject& object, const Vec4& to) const;
    bool operator==(const Value&) const = default;
  };
  struct Track {
    std::string path;  // from the player's object
    Value value;
    Ease ease = Ease::Linear;                  // between two keys
    std::vector<std::pair<float, Vec4>> keys;  // in the order of time, never empty
    Vec4 at(float time) const;
  };
  struct Event {
    float time = 0;
    std::string operation;  // of any component on the player's object
    OperationArgument argument;
  };

  float length = 0;  // seconds
  bool loop = false;
  std::vector<Track> tracks;
  std::vector<Event> events;  // in the order of time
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

  // While the game runs; all others keep their places and play on.
  size_t add(Clip* clip);  // gives its place
  void remove(Clip* clip);

  // All of these do nothing for a clip that isn't there. The first picture shows inside the call, events come
  // later in the frame. A clip that plays already begins anew.
  void play(size_t index, PlayMode mode = PlayMode::StopOthers);
  void stop(size_t index);  // the picture stays; the next play begins at the start and at full speed
  void stopAll();
  void rewind(size_t index);
  bool isPlaying() const;
  bool isPlaying(size_t index) const;  // false from the clip's end on, also for one that is held there
  float time(size_t index) const;
  // Where it goes on, or where the next play begins.
  void setTime(size_t index, float seconds);
  void setSpeed(size_t index, float speed);  // 0 holds the picture

  void onHidden() override;
  static void stepAll();  // once a frame, from the engine, after delayed calls

 private:
  struct State {
    bool playing = false;
    double from = 0;   // time of the clip at `since`; goes on growing in a loop
    double since = 0;  // game time
    float speed = 1;
    double told = 0;                        // events up to here were called
    uint32_t run = 0;                       // changes with every play and stop
    std::vector<Ref<SceneObject>> targets;  // of the tracks

    double now() const;
  };
  Clip* clip(size_t index) const;  // null for one that counts as absent
  State* state(size_t index);      // null for the same
  void step(size_t index);
  void show(size_t index, double time);
  void callEvents(size_t index, double after, double upTo);
  std::vector<State> states_;
};

}  // namespace engine
