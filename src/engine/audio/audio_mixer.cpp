/*
 * Reads a tree of groups from JSON into one flat list, in which each node knows the index of its
 * parent. Opening walks the tree downward; a MixerGroup's volume looks its node up by name and
 * walks upward, anew at each call, so that a change by setValue() counts from the next call on.
 */
#include "engine/audio/audio_mixer.h"

#include <cmath>

#include "engine/base/log.h"
#include "engine/text/json.h"

namespace engine {

namespace {

constexpr float kSilence = -80;  // decibels

// -6 gives 10^-0.3, about 0.5. From -80 down the result is exactly 0, not 0.0001.
float factorOf(float decibels) { return decibels > kSilence ? std::pow(10.0f, decibels / 20) : 0; }

}  // namespace

REGISTER_ASSET(AudioMixer, &AudioMixer::open)

std::unique_ptr<AudioMixer> AudioMixer::open(const AssetData& data) {
  std::string error = "it should be a group";
  const Json json = Json::parse(data.bytes, &error);
  if (!json.isObject()) {
    log::warn("{0} is no mixer: {1}", data.name, error);
    return nullptr;
  }
  auto mixer = std::make_unique<AudioMixer>();
  mixer->name = data.name;
  mixer->add(json, -1);
  return mixer;
}

void AudioMixer::add(const Json& group, int32_t parent) {
  // Taken before the push, so it is the group's own index. Children keep this number rather than a
  // pointer, as the list may move while it grows.
  const int32_t place = static_cast<int32_t>(nodes_.size());
  nodes_.push_back({group["name"].string(), group["exposed"].string(),
                    static_cast<float>(group["volume"].number()), parent});
  for (const Json& child : group["groups"].items()) add(child, place);
}

const AudioMixer::Node* AudioMixer::find(std::string_view name) const {
  for (const Node& node : nodes_)
    if (node.name == name) return &node;
  return nullptr;
}

MixerGroup AudioMixer::group(std::string_view path) {
  // Without a slash rfind gives npos, and npos + 1 is 0: the whole path is the name.
  const Node* node = find(path.substr(path.rfind('/') + 1));
  return node ? MixerGroup{this, node->name} : MixerGroup{};
}

std::optional<float> AudioMixer::value(std::string_view exposed) const {
  for (const Node& node : nodes_)
    if (!exposed.empty() && node.exposed == exposed) return node.decibels;
  return std::nullopt;
}

bool AudioMixer::setValue(std::string_view exposed, float decibels) {
  for (Node& node : nodes_)
    if (!exposed.empty() && node.exposed == exposed) {
      node.decibels = decibels;
      return true;
    }
  return false;
}

float MixerGroup::volume() const {
  const AudioMixer* m = mixer;
  const AudioMixer::Node* node = m ? m->find(name) : nullptr;
  float volume = 1;
  // Multiplying factors adds decibels: -3 below a group of -6 gives 0.71 * 0.5, about 0.35. An
  // unknown name leaves the volume at 1.
  for (; node; node = node->parent < 0 ? nullptr : &m->nodes_[node->parent])
    volume *= factorOf(node->decibels);
  return volume;
}

}  // namespace engine
