/*
 * Works out which values count for a camera's picture at the moment of asking.
 * PictureProfile::open() loads them; use() puts another profile before the usual one, and values()
 * compares the clock each time, so nothing has to be called when that time is over.
 */
#include "engine/render/picture_effects.h"

#include <limits>

#include "engine/asset/asset_reader.h"
#include "engine/time/time.h"

namespace engine {

REGISTER_ASSET(PictureProfile, PictureProfile::open)
REGISTER_CLASS(PictureEffects)
REGISTER_CLASS(RadialBlur)

bool PictureValues::changeNothing() const {
  return bloom <= 0 && occlusion <= 0 && (!table || share <= 0) && tint == Color{} && vignette <= 0;
}

std::unique_ptr<Asset> PictureProfile::open(const AssetData& data) {
  auto profile = std::make_unique<PictureProfile>();
  AssetReader reader(data);
  reader.read(profile->values);
  const Texture* table = profile->values.table;
  // A table 16 high has to be 256 wide.
  if (table && table->width() != table->height() * table->height())
    reader.fail(reader.json()["table"], "a table of colours has as many squares as each is high");
  return profile;
}

void PictureEffects::use(PictureProfile* other, float seconds) {
  other_ = other;
  otherUntil_ = seconds > 0 ? time::now() + seconds : std::numeric_limits<double>::infinity();
}

void PictureEffects::reset() { other_ = nullptr; }

PictureValues PictureEffects::values() const {
  const bool isUsual = !other_ || time::now() + time::kRounding >= otherUntil_;
  const PictureProfile* shown = isUsual ? profile.get() : other_.get();
  // The weight applies to the usual profile alone, but the switches below count for both.
  const float part = isUsual ? clamp01(weight) : 1;
  if (!shown || !enabled()) return {};

  PictureValues all = shown->values;
  // The share comes along with the table; the profile's own would belong to another table.
  if (table) {
    all.table = table;
    all.share = share;
  }
  all.bloom *= bloom ? part : 0;
  all.occlusion *= occlusion ? part : 0;
  all.share *= colors ? part : 0;
  // Color{} is the tint that changes nothing, so a weight of 0 ends there.
  all.tint = colors ? lerp(Color{}, all.tint * tint, part) : Color{};
  all.vignette *= vignette ? part : 0;
  return all;
}

}  // namespace engine
