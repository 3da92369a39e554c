#include "engine/timeline/timeline.h"

#include "engine/asset/asset_reader.h"
#include "engine/text/format.h"

namespace engine {

REGISTER_ASSET(Timeline, &Timeline::open)

const TimelineClip* TimelineTrack::at(float time) const {
  const TimelineClip* found = nullptr;
  for (const TimelineClip& clip : clips)
    if (clip.start <= time) found = &clip;
  return found;
}

static float lengthOf(const TimelineClip& clip) {
  const float whole = clip.motion  ? clip.motion->length
                      : clip.clip  ? clip.clip->length
                      : clip.sound ? clip.sound->length()
                                   : 0;
  return clip.speed > 0 ? std::max(whole - clip.from, 0.0f) / clip.speed : 0;
}

std::unique_ptr<Asset> Timeline::open(const AssetData& data) {
  auto timeline = std::make_unique<Timeline>();
  AssetReader reader(data);
  reader.read(*timeline);
  if (timeline->length <= 0) reader.fail(reader.json(), "needs a length above 0");
  for (size_t t = 0; t < timeline->tracks.size(); ++t) {
    const Json& stated = reader.json()["tracks"][t]["clips"];
    float before = 0;
    std::vector<TimelineClip>& clips = timeline->tracks[t].clips;
    for (size_t i = 0; i < clips.size(); ++i) {
      TimelineClip& clip = clips[i];
      if (clip.length <= 0) clip.length = lengthOf(clip);
      if (clip.start < before) reader.fail(stated[i], "clips stand in the order of their times");
      if (clip.end() > timeline->length + 1e-3f)
        reader.fail(stated[i], format("ends behind the timeline, at {0:0.00}", clip.end()));
      before = clip.start;
    }
  }
  return timeline;
}

}  // namespace engine
