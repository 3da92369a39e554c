/*
 * Loads a timeline from its JSON, checks it clip by clip and answers which clip a track has at a
 * given time. open() lets the reader fill the fields, then works out missing lengths and reports
 * what breaks the rules, together with the JSON it concerns. The order of clips checked there is
 * what at() builds on.
 */
#include "engine/timeline/timeline.h"

#include "engine/asset/asset_reader.h"
#include "engine/text/format.h"

namespace engine {

REGISTER_ASSET(Timeline, &Timeline::open)

const TimelineClip* TimelineTrack::at(float time) const {
  // The last clip that has started wins, even if it has ended by then; before the first one the
  // result is null.
  const TimelineClip* found = nullptr;
  for (const TimelineClip& clip : clips)
    if (clip.start <= time) found = &clip;
  return found;
}

bool TimelineTrack::isMusic() const {
  return std::any_of(clips.begin(), clips.end(),
                     [](const TimelineClip& clip) { return clip.sound && clip.sound->isLong(); });
}

static float lengthOf(const TimelineClip& clip) {
  // What is left behind `from`, played at `speed`: 3 seconds from 1 at speed 2 last 1 second. A
  // speed of 0 or less gives 0.
  const float whole = clip.motion  ? clip.motion->length
                      : clip.clip  ? clip.clip->length
                      : clip.sound ? clip.sound->length()
                                   : 0;
  return clip.speed > 0 ? std::max(whole - clip.from, 0.0f) / clip.speed : 0;
}

// A clip without any of these would do nothing on its track.
static std::vector<const char*> neededBy(TrackKind kind) {
  switch (kind) {
    case TrackKind::Animation: return {"motion", "state", "clip"};
    case TrackKind::Activation: return {"length"};
    case TrackKind::Camera: return {"object"};
    case TrackKind::Audio: return {"sound"};
  }
  return {};
}

std::unique_ptr<Asset> Timeline::open(const AssetData& data) {
  auto timeline = std::make_unique<Timeline>();
  AssetReader reader(data);
  reader.read(*timeline);
  if (timeline->length <= 0) reader.fail(reader.json(), "needs a length above 0");
  for (size_t t = 0; t < timeline->tracks.size(); ++t) {
    TimelineTrack& track = timeline->tracks[t];
    const Json& stated = reader.json()["tracks"][t];
    if (track.name.empty() && track.object.empty() && track.kind != TrackKind::Camera)
      reader.fail(stated, "needs an object, or a name to be found by");
    float before = 0;
    for (size_t i = 0; i < track.clips.size(); ++i) {
      TimelineClip& clip = track.clips[i];
      const Json& where = stated["clips"][i];
      // Must come before the checks below, which need the final length.
      if (clip.length <= 0) clip.length = lengthOf(clip);
      // Looks for the keys in the JSON itself, so a stated value counts whatever it is; one of
      // them is enough.
      if (const auto needed = neededBy(track.kind);
          std::none_of(needed.begin(), needed.end(), [&](const char* key) { return where.has(key); }))
        reader.fail(where, fillIn("needs a {0}", needed.front()));
      if (!clip.state.empty() && clip.length <= 0) reader.fail(where, "a state needs a length");
      if (clip.start < before) reader.fail(where, "clips stand in the order of their times");
      if (clip.end() > timeline->length + 1e-3f)
        reader.fail(where, fillIn("ends behind the timeline, at {0:0.00}", clip.end()));
      before = clip.start;
    }
  }
  return timeline;
}

}  // namespace engine
