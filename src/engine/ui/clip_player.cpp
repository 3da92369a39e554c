/*
 * Reads clips from JSON and plays them by setting values of scene objects and calling operations
 * by name. play() looks up the targets, shows the first picture and puts the player into a list
 * shared by all players. stepAll() takes the players in that list through step(), which shows the
 * picture for the current time and then calls the events passed since the step before. Handlers
 * may play, stop or destroy in the middle of this, so play() and stop() change a run number by
 * which step() and callEvents() notice that their play is over.
 */
#include "engine/ui/clip_player.h"

#include "engine/asset/asset_reader.h"
#include "engine/model/material_numbers.h"
#include "engine/object/scenes.h"
#include "engine/time/time.h"

namespace engine {

REGISTER_ASSET(Clip, Clip::open)
REGISTER_CLASS(ClipPlayer)

static std::vector<Ref<ClipPlayer>>& busyPlayers() {
  // Allocated once and not destroyed at exit, so the list can still be reached while other static
  // objects are torn down.
  static std::vector<Ref<ClipPlayer>>& players = *new std::vector<Ref<ClipPlayer>>;
  return players;
}

// --- What it changes

Vec4 Clip::Value::of(const SceneObject& object) const {
  if (active) return {object.activeSelf() ? 1.0f : 0.0f};
  return material.empty() ? propertyOf(object, property) : Vec4{materialNumber(object, material)};
}

void Clip::Value::set(SceneObject& object, const Vec4& to) const {
  // Has to come first: `property` still holds its default, Position, when `active` is set.
  if (active) return object.setActive(to.x > 0);
  material.empty() ? setProperty(object, property, to) : setMaterialNumber(object, material, to.x);
}

// --- Reading a clip

std::unique_ptr<Asset> Clip::open(const AssetData& data) {
  std::string error;
  const Json json = Json::parse(data.bytes, &error);
  std::vector<ContentError> errors;
  if (!error.empty()) errors.push_back({0, error});
  std::unique_ptr<Clip> clip = parse(json, errors);
  tellErrors(data, errors);
  return clip;
}

// Element 0 of a key is its time and the rest its value: [0.2, 1] has one number. Gives nothing
// when the count or kind of the elements doesn't suit the track.
static std::optional<Vec4> readKeyValue(const Json& key, const Clip::Track& track) {
  if (track.value.property == TweenProperty::Color) {
    Color color;
    if (key.size() != 2 || !readColor(key[1], color)) return std::nullopt;
    return Vec4{color.r, color.g, color.b, color.a};
  }
  // For an empty key this wraps round to the greatest size_t, which the upper bound below refuses.
  const size_t count = key.size() - 1;
  std::array<float, 3> n{};
  if (count < 1 || count > n.size()) return std::nullopt;
  for (size_t i = 0; i < count; ++i) {
    if (!key[i + 1].isNumber()) return std::nullopt;
    n[i] = static_cast<float>(key[i + 1].number());
  }
  // Must stand before the switch: such a track keeps the default property Position, which would
  // refuse a single number.
  if (track.value.active || !track.value.material.empty())
    return count == 1 ? std::optional(Vec4{n[0]}) : std::nullopt;
  switch (track.value.property) {
    case TweenProperty::Position:
      if (count == 1) return std::nullopt;
      return Vec4{n[0], n[1], n[2]};
    // One number turns about z, three about x, y and z; two could not be told apart and are
    // refused.
    case TweenProperty::Rotation:
      if (count == 2) return std::nullopt;
      return count == 1 ? Vec4{0, 0, n[0]} : Vec4{n[0], n[1], n[2]};
    // One number scales x and y alike and leaves z at 1: [0, 2] gives {2, 2, 1}, while [0, 2, 3]
    // gives {2, 3, 1}.
    case TweenProperty::Scale: return Vec4{n[0], count > 1 ? n[1] : n[0], count > 2 ? n[2] : 1};
    default: return count == 1 ? std::optional(Vec4{n[0]}) : std::nullopt;
  }
}

static Clip::Track readTrack(const Json& json, const std::function<void(const Json&, std::string)>& fail) {
  Clip::Track track;
  track.path = json["path"].string();
  const std::string& property = json["property"].string();
  // The property has to be settled before the keys, since readKeyValue() judges them by it.
  track.value.active = property == "Active";
  if (property.starts_with('_')) track.value.material = property;
  if (const auto known = enumValue<TweenProperty>(property))
    track.value.property = *known;
  else if (!track.value.active && track.value.material.empty())
    fail(json, fillIn("there is no property \"{0}\"", property));
  if (const Json& ease = json["ease"]; !ease.isNull()) {
    const auto known = enumValue<Ease>(ease.string());
    if (!known) fail(ease, fillIn("there is no ease \"{0}\"", ease.text()));
    track.ease = known.value_or(Ease::Linear);
  }
  for (const Json& key : json["keys"].items()) {
    const std::optional<Vec4> value = readKeyValue(key, track);
    const auto time = static_cast<float>(key[0].number());
    // Times must rise strictly. Two keys at 0.2 are refused, so at() never divides by a distance
    // of zero.
    if (!value || !key[0].isNumber())
      fail(key, fillIn("is no key of {0}", property));
    else if (time < 0 || (!track.keys.empty() && time <= track.keys.back().first))
      fail(key, "keys stand in the order of their times");
    else
      track.keys.emplace_back(time, *value);
  }
  // The caller drops a track without keys, because at() needs at least one.
  if (track.keys.empty()) fail(json, "a track needs keys");
  return track;
}

static Clip::Event readEvent(const Json& json, float length,
                             const std::function<void(const Json&, std::string)>& fail) {
  Clip::Event event{static_cast<float>(json["time"].number()), json["operation"].string(), {}};
  const Json& argument = json["argument"];
  // Asked before isNumber(), so that a whole number stays an int64 and doesn't become a
  // floating-point argument.
  if (argument.isInteger())
    event.argument = argument.int64();
  else if (argument.isNumber())
    event.argument = argument.number();
  else if (argument.isText())
    event.argument = argument.string();
  else if (!argument.isNull())
    fail(argument, "should be a number or a text");
  if (event.operation.empty()) fail(json, "an event needs an operation");
  if (event.time < 0 || event.time > length) fail(json, "lies outside the clip");
  return event;
}

// Collects errors and goes on, so that one pass tells as many as it can. The length is read before
// the events, which are checked against it.
std::unique_ptr<Clip> Clip::parse(const Json& json, std::vector<ContentError>& errors) {
  const auto fail = [&errors](const Json& where, std::string what) {
    errors.push_back({where.line(), std::move(what)});
  };
  const auto check = [&fail](const Json& object, std::initializer_list<std::string_view> known) {
    if (!object.isObject()) fail(object, "should be an object of named fields");
    for (const auto& [name, value] : object.members())
      if (std::find(known.begin(), known.end(), name) == known.end())
        fail(value, fillIn("unknown field \"{0}\"", name));
  };

  auto clip = std::make_unique<Clip>();
  check(json, {"length", "loop", "tracks", "events"});
  clip->length = static_cast<float>(json["length"].number());
  if (!json["length"].isNumber() || clip->length < 0) fail(json, "needs a length of 0 or more seconds");
  clip->loop = json["loop"].boolean();
  for (const Json& entry : json["tracks"].items()) {
    check(entry, {"path", "property", "ease", "keys"});
    if (Track track = readTrack(entry, fail); !track.keys.empty()) clip->tracks.push_back(std::move(track));
  }
  for (const Json& entry : json["events"].items()) {
    check(entry, {"time", "operation", "argument"});
    clip->events.push_back(readEvent(entry, clip->length, fail));
  }
  // Stable, so events with the same time are called in the order of the content.
  std::stable_sort(clip->events.begin(), clip->events.end(),
                   [](const Event& a, const Event& b) { return a.time < b.time; });
  return clip;
}

// Finds the first key after `time` and blends from the one before it. With keys 0 at 0 s and 1 at
// 0.2 s, a time of 0.05 gives a share of 0.25, which `ease` then shapes. Before the first key and
// after the last their values hold.
Vec4 Clip::Track::at(float time) const {
  const auto next = std::upper_bound(keys.begin(), keys.end(), time,
                                     [](float t, const auto& key) { return t < key.first; });
  if (next == keys.begin()) return next->second;
  const auto last = next - 1;
  // Being shown or hidden has nothing in between: the last key holds until the next one is
  // reached.
  if (next == keys.end() || value.active) return last->second;
  return between(last->second, next->second, (time - last->first) / (next->first - last->first), ease);
}

// --- The list of clips

Clip* ClipPlayer::clip(size_t index) const {
  // An index outside the list, an empty place and a clip of length 0 all give null. Whoever gets a
  // clip from here may therefore divide by its length.
  Clip* clip = index < clips.size() ? clips[index].get() : nullptr;
  return clip && clip->length > 0 ? clip : nullptr;
}

std::string ClipPlayer::name(size_t index) const {
  return index < clips.size() && clips[index] ? clips[index]->name : std::string();
}

int32_t ClipPlayer::indexOf(std::string_view name) const {
  for (size_t i = 0; i < clips.size(); ++i)
    if (clips[i] && clips[i]->name == name) return static_cast<int32_t>(i);
  return -1;
}

float ClipPlayer::length(size_t index) const {
  const Clip* clip = this->clip(index);
  return clip ? clip->length : 0;
}

size_t ClipPlayer::add(Clip* clip) {
  const auto place = std::find(clips.begin(), clips.end(), clip);
  const auto index = static_cast<size_t>(place - clips.begin());
  // A clip already in the list keeps its one place, so adding it again changes nothing.
  if (place == clips.end()) clips.emplace_back(clip);
  return index;
}

void ClipPlayer::remove(Clip* clip) {
  const auto place = std::find(clips.begin(), clips.end(), clip);
  if (!clip || place == clips.end()) return;
  const auto index = static_cast<size_t>(place - clips.begin());
  // Stopping may still call the clip's last events, and these may change the list; hence the place
  // is checked again before it is emptied. It is emptied, not erased, so that the clips behind it
  // keep their indices.
  stop(index);
  if (index < clips.size() && clips[index] == clip) clips[index] = nullptr;
  while (!clips.empty() && !clips.back()) clips.pop_back();
}

// --- Playing

double ClipPlayer::State::now() const { return playing ? from + (time::now() - since) * speed : from; }

ClipPlayer::State* ClipPlayer::state(size_t index) {
  if (!clip(index)) return nullptr;
  // States are made on first use. clip() has shown that the index lies within `clips`, so this
  // size is enough.
  if (index >= states_.size()) states_.resize(clips.size());
  return &states_[index];
}

void ClipPlayer::play(size_t index, PlayMode mode) {
  State* s = state(index);
  if (!s || !isShown()) return;
  if (mode == PlayMode::StopOthers)
    for (size_t i = 0; i < states_.size(); ++i)
      if (i != index) stop(i);
  // Resets the start to 0 for a clip that plays already. For one that doesn't, a start or speed
  // set beforehand stays in force.
  if (s->playing) stop(index);
  if (!isShown()) return;  // by the last events of what was stopped

  // Tells a callEvents() still under way for the earlier play to give up.
  ++s->run;
  s->playing = true;
  s->since = time::now();
  // Events at or before `told` count as called. From the start it is -1, so that an event at 0 is
  // called; from 0.1 on, an event at exactly 0.1 is not.
  s->told = s->from > 0 ? s->from : -1;
  s->targets.clear();
  // Paths are looked up once for each play, in the order of the tracks; show() pairs both by index
  // and skips targets that are gone.
  for (const Clip::Track& track : clip(index)->tracks) s->targets.push_back(object()->find(track.path));
  if (std::find(busyPlayers().begin(), busyPlayers().end(), this) == busyPlayers().end())
    busyPlayers().push_back(this);
  show(index, s->from);
}

// Who stops a clip when its time is over often does so before the frame's clips: its end is still due then.
void ClipPlayer::stop(size_t index) {
  if (index >= states_.size()) return;
  // Plays out a clip whose end has passed but was not stepped yet: last picture, then last events.
  if (clip(index) && states_[index].playing && !isPlaying(index) && !Lifecycle::isTearingDown()) step(index);
  // Read after step(), whose handlers may have changed it. The number survives the reset and
  // grows, so an earlier run is not mistaken for a new one.
  const uint32_t run = states_[index].run;
  states_[index] = {.run = run + 1};
}

void ClipPlayer::stopAll() {
  for (size_t i = 0; i < states_.size(); ++i) stop(i);
}

void ClipPlayer::rewind(size_t index) { setTime(index, 0); }

bool ClipPlayer::isPlaying(size_t index) const {
  const Clip* clip = this->clip(index);
  if (!clip || index >= states_.size() || !states_[index].playing) return false;
  // A loop has no end. The tolerance lets a clip count as ended when rounding leaves its time just
  // short of the length.
  return clip->loop || states_[index].now() < clip->length - time::kRounding;
}

bool ClipPlayer::isPlaying() const {
  for (size_t i = 0; i < states_.size(); ++i)
    if (isPlaying(i)) return true;
  return false;
}

float ClipPlayer::time(size_t index) const {
  const Clip* clip = this->clip(index);
  if (!clip || index >= states_.size()) return 0;
  const double now = states_[index].now();
  // A loop's time keeps growing: at 5 s a loop of 2 s is at 1 s. Other clips stay at their length.
  return static_cast<float>(clip->loop ? std::fmod(now, clip->length) : std::min<double>(now, clip->length));
}

void ClipPlayer::setTime(size_t index, float seconds) {
  State* s = state(index);
  if (!s) return;
  // Events jumped over are not called, nor is one at exactly the new time while the clip plays.
  s->from = s->told = std::max(seconds, 0.0f);
  s->since = time::now();
  if (s->playing) show(index, s->from);
}

void ClipPlayer::setSpeed(size_t index, float speed) {
  State* s = state(index);
  if (!s) return;
  // Banks the time passed at the old speed before the new one counts. After 1 s at speed 1 and 0.5
  // s at speed 2 the clip is at 2 s; without this step it would jump to 3 s.
  s->from = s->now();
  s->since = time::now();
  s->speed = speed;
}

void ClipPlayer::show(size_t index, double time) {
  const Ref<Clip> clip = this->clip(index);
  const auto at = static_cast<float>(clip->loop ? std::fmod(time, clip->length) : time);
  // A copy, because setting a value can hide the player, and onHidden() then clears the targets of
  // the state.
  const std::vector<Ref<SceneObject>> targets = states_[index].targets;
  // Another clip may have taken the place of the one that plays, with fewer tracks.
  for (size_t i = 0; clip && i < std::min(targets.size(), clip->tracks.size()); ++i)
    if (targets[i]) clip->tracks[i].value.set(*targets[i], clip->tracks[i].at(at));
}

// The handlers may play, stop, hide or destroy anything.
void ClipPlayer::callEvents(size_t index, double after, double upTo) {
  // Keeps the clip and its events alive even if a handler takes it out of the list.
  const Ref<Clip> clip = this->clip(index);
  const uint32_t run = states_[index].run;
  // isAlive() comes before the look at states_, since a handler may have destroyed the player.
  const auto goesOn = [&] { return clip && isAlive() && states_[index].run == run; };
  const double length = clip->length;
  // Begins with the round that holds `after`. For a loop of 2 s, after 3.5 and up to 6.2, the
  // rounds start at 2, 4 and 6; an event at 0.1 is skipped at 2.1 and called at 4.1 and 6.1.
  for (double round = clip->loop ? std::floor(std::max(after, 0.0) / length) * length : 0;
       goesOn() && round <= upTo; round += length) {
    for (size_t i = 0; goesOn() && i < clip->events.size(); ++i) {
      const Clip::Event& event = clip->events[i];
      // The span leaves out `after` and includes `upTo`, so steps that follow each other call an
      // event on their border once.
      if (round + event.time <= after || round + event.time > upTo) continue;
      // The first living component that knows the operation gets it. The loop ends right after the
      // call, as the handler may have changed the components.
      for (const auto& c : object()->components())
        if (const OperationInfo* operation =
                c->isAlive() ? c->classInfo().operation(event.operation) : nullptr) {
          operation->bind(*c, event.argument)();
          break;
        }
    }
    // At its end a clip has `upTo` equal to its length, so a second round would call an event at 0
    // again.
    if (!clip || !clip->loop) return;
  }
}

void ClipPlayer::step(size_t index) {
  const Ref<Clip> clip = this->clip(index);
  if (!states_[index].playing) return;
  if (!clip) return stop(index);
  const bool ended = !clip->loop && states_[index].now() >= clip->length - time::kRounding;
  // Set to the exact length, so that the last keys are reached and events at the very end are
  // called.
  const double now = ended ? clip->length : states_[index].now();
  // Moves `told` on before anything else can run, so a nested step doesn't call the same events
  // again.
  const double told = std::exchange(states_[index].told, now);
  const uint32_t run = states_[index].run;
  show(index, now);
  if (!isAlive() || states_[index].run != run) return;
  // Cleared before the events, or it would undo a play() made by one of them. The run number is
  // kept so that it doesn't return to an earlier value.
  if (ended) states_[index] = {.run = run};  // its last events may play it again
  callEvents(index, told, now);
}

void ClipPlayer::stepAll() {
  // Goes through a copy, because handlers may play clips and so lengthen the list.
  for (const Ref<ClipPlayer>& player : std::vector<Ref<ClipPlayer>>(busyPlayers()))
    for (size_t i = 0; player && i < player->states_.size(); ++i) player->step(i);
  // Stopping leaves a player in the list; idle and destroyed ones go here.
  std::erase_if(busyPlayers(), [](const Ref<ClipPlayer>& player) {
    return !player || std::none_of(player->states_.begin(), player->states_.end(),
                                   [](const State& s) { return s.playing; });
  });
}

// play() refuses while hidden, so nothing runs unseen. Showing the object again doesn't resume its
// clips.
void ClipPlayer::onHidden() { stopAll(); }

}  // namespace engine
