#pragma once
// AudioMixer: the volumes of groups of sounds, in a tree. A group's volume counts for the groups below it
// too.
//
// Stored volumes are decibels: 0 leaves a sound as it is, -6 halves it, -80 and less is silence. Stored form:
//   {"name": "Master", "volume": 0,
//    "groups": [{"name": "BGM", "volume": -3}, {"name": "Enemy", "exposed": "EnemyVol"}]}
// Everything but the name may be left out. An exposed volume can be changed by the name it gives.

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/asset/asset.h"
#include "engine/object/fields.h"

namespace engine {

class AudioMixer;
class Json;

// Where a sound goes. Without a mixer, or with a name that it lacks, the sound is heard as it is.
struct MixerGroup {
  Ref<AudioMixer> mixer;
  std::string name;
  FIELDS(mixer, name)

  explicit operator bool() const { return mixer; }
  float volume() const;  // 0 to 1 and more, with that of all groups above
};

class AudioMixer final : public Asset {
 public:
  static constexpr std::string_view kAssetKind = "mixer";
  static std::unique_ptr<AudioMixer> open(const AssetData& data);

  // The first group of exactly that name, by the last segment of its path: "BGM" never finds "DirectorBGM".
  // Without a mixer in it when there is none.
  MixerGroup group(std::string_view path);

  // The exposed values, in decibels.
  std::optional<float> value(std::string_view exposed) const;
  bool setValue(std::string_view exposed, float decibels);  // false for an unknown name

 private:
  friend struct MixerGroup;
  struct Node {
    std::string name;
    std::string exposed;
    float decibels = 0;
    int32_t parent = -1;
  };
  void add(const Json& group, int32_t parent);
  const Node* find(std::string_view name) const;

  std::vector<Node> nodes_;  // parents before children
};

}  // namespace engine
