#pragma once
// Motion: how bones move over time. Controller: the motions of one model, as states that rules call by name.
//
// Lengths, frame rates and loops are known at once, also without a display: rules wait for them.
//
// Content of a controller; a name without "bundle:" is that of the same bundle:
//   {"states": [{"name": "Idle01", "motion": "Idle01"}, {"name": "Jump01", "motion": "Jump01", "next":
//   "Jump02"}],
//    "layers": [1, 0], "like": "Blade"}
// The layers are their weights at the start; one layer of weight 1 when they aren't stated. States that
// another controller has and this one doesn't state come from there.

#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/asset/asset.h"
#include "engine/math/math.h"

namespace engine {

// Where one bone is in its parent.
struct BonePlace {
  Vec3 position;
  Quat rotation;
  Vec3 scale{1, 1, 1};
};

class Motion final : public Asset {
 public:
  static constexpr std::string_view kAssetKind = "motion";
  static std::unique_ptr<Asset> open(const AssetData& data);
  static Motion* make();  // at run time; its maker ends it with destroy()

  // What moves something has as many values as the motion has frames, the last one included, or a single one
  // that holds throughout. An empty list leaves the bone's own place alone.
  struct Track {
    std::string bone;
    std::vector<Vec3> positions;
    std::vector<Quat> rotations;
    std::vector<Vec3> scales;
  };
  // A number of the materials of all renderers on and below an object, such as the face that is shown.
  struct ValueTrack {
    std::string object;          // empty for the animator's own
    std::string value;           // "_Face"
    std::vector<float> numbers;  // as above; between two frames the earlier one holds
  };

  float length = 0;      // seconds
  float frameRate = 30;  // a second
  bool loop = false;
  std::vector<Track> tracks;
  std::vector<ValueTrack> values;

  int32_t trackOf(std::string_view bone) const;  // -1 for none
  // Seconds outside of the length give its first or last picture.
  void placeAt(const Track& track, float seconds, BonePlace& place) const;
  float numberAt(const ValueTrack& track, float seconds) const;

  std::string bytes() const;  // as open() reads them
};

class Controller final : public Asset {
 public:
  static constexpr std::string_view kAssetKind = "controller";
  static std::unique_ptr<Asset> open(const AssetData& data);

  struct State {
    std::string name;
    Ref<Motion> motion;
    std::string next;  // follows by itself at the end; empty for none
    FIELDS(name, motion, next)
  };
  std::vector<State> states;
  std::vector<float> layers{1};
  Ref<Controller> like;
  FIELDS(states, layers, like)

  const State* state(std::string_view name) const;  // null for none
};

}  // namespace engine
