#pragma once
// PictureEffects: what is done to a camera's picture once all lies in it: light that spreads, other colours,
// darker edges. RadialBlur: a blur that grows from the middle outward, for speed and blows.
//
// Both lie on the camera's own object, and switching one off takes all that it does away. How it looks stands
// in a profile; without one nothing changes, and the picture costs what it did. Content of a profile:
//   {"bloom": 0.5, "bloomFrom": 0.8, "occlusion": 0.5, "table": "Dusk", "share": 0.7, "vignette": 0.3,
//   "edge": "#12172C"}

#include "engine/asset/asset.h"
#include "engine/object/component.h"
#include "engine/render/texture.h"

namespace engine {

struct PictureValues {
  float bloom = 0;         // how much of what shines spreads around; 1 is a lot
  float bloomFrom = 0.8f;  // how bright that must be, 0 to 1
  float occlusion = 0;     // how dark corners are, and the ground below feet; 1 is a lot
  // A strip of squares that gives every colour another one: red from left to right, green downward, blue from
  // square to square. As many squares as each is high.
  Ref<Texture> table;
  float share = 1;     // of the table's colours
  Color tint;          // over all colours
  float vignette = 0;  // how much the corners turn to the colour of the edge
  Color edge{0.07f, 0.09f, 0.17f, 1};
  FIELDS(bloom, bloomFrom, occlusion, table, share, tint, vignette, edge)

  bool changeNothing() const;
};

class PictureProfile final : public Asset {
 public:
  static constexpr std::string_view kAssetKind = "profile";
  static std::unique_ptr<Asset> open(const AssetData& data);
  PictureValues values;
};

class PictureEffects final : public Component {
  CLASS(PictureEffects, Component)

  Ref<PictureProfile> profile;  // the usual one
  float weight = 1;             // of all that it changes
  bool bloom = true;            // these four are left out when they are off
  bool occlusion = true;
  bool colors = true;
  bool vignette = true;
  FIELDS(profile, weight, bloom, occlusion, colors, vignette)

  // In place of those of the profile, while they are set.
  Ref<Texture> table;
  float share = 1;
  Color tint;

  // Another profile in place of the usual one and in full, for so many seconds of the game; 0: until reset().
  // Every call begins the time anew.
  void use(PictureProfile* other, float seconds = 0);
  void reset();

  PictureValues values() const;  // as they count now

 private:
  Ref<PictureProfile> other_;
  double otherUntil_ = 0;  // of time::now()
};

class RadialBlur final : public Component {
  CLASS(RadialBlur, Component)

  float strength = 1.5f;  // 0 to 1.5
  float distance = 1;     // how far it reaches, 0 to 2
  FIELDS(strength, distance)
};

}  // namespace engine
