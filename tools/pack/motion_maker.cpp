/*
 * Turns a text of clips with keys into motions for the bones of a skeleton. MotionTextReader
 * collects the keys of each clip by channel and by bone, ClipText::at() blends them for a moment
 * in time, and Poser makes a pose of the whole skeleton from those values. bake() does this frame
 * by frame and stores the bones relative to their parents. The skeleton is filled while the text
 * is read, so Poser, which looks up its bones once, has to be made after that. Clips may build on
 * others, but only on those that stand above them.
 */
#include "motion_maker.h"

#include <array>
#include <map>
#include <optional>

#include "engine/math/space.h"
#include "engine/model/motion.h"
#include "skeleton.h"

using namespace engine;

namespace pack {

namespace {

constexpr float kFrameRate = 30;

// --- What the text says

enum Channel {
  Root,  // moves all of the figure, for motions that lead a unit somewhere
  Spin,  // all of it about its waist: whirls and somersaults
  Hip,
  Turn,
  Chest,
  Head,
  // Feet are given in the figure's space, with y as the lift above the ankle's height at rest.
  LeftFoot,
  RightFoot,
  LeftToe,
  RightToe,
  // Hands are given in the chest's space, from its middle at the height of the shoulder: the usual
  // 0.27 of the right one lies 0.14 outside of the shoulder.
  LeftHand,
  RightHand,
  LeftPole,
  RightPole,
  // A direction in the chest's space; zero lets the weapon follow the fist.
  Blade,
  Edge,
  // x is the height on the weapon where the left fist closes, y how far it has let go, from 0 to
  // 1.
  Grip,
  // x says how far the right fist has gone over to the bone "Handle", from 0 to 1.
  Handle,
  LeftBlade,
  Face,
  Mouth,
  Count
};

// How a value looks on the other side. In the table of channels, Same also means that mirror()
// leaves the channel alone.
enum class Mirror { Place, Turn, Same };

struct ChannelInfo {
  std::string_view name;
  Vec3 usual;
  Channel twin;  // of the other side
  Mirror mirror = Mirror::Place;
};

constexpr float kShoulder = 0.13f;  // from the middle to either side

// A Channel is the index into this table, so both must keep the same order.
constexpr std::array<ChannelInfo, Count> kChannels = {{
    {"root", {0, 0, 0}, Root},
    {"spin", {0, 0, 0}, Spin, Mirror::Turn},
    {"hip", {0, 0, 0}, Hip},
    {"turn", {0, 0, 0}, Turn, Mirror::Turn},
    {"chest", {0, 0, 0}, Chest, Mirror::Turn},
    {"head", {0, 0, 0}, Head, Mirror::Turn},
    {"lfoot", {-.09f, 0, -.02f}, RightFoot},
    {"rfoot", {.09f, 0, .03f}, LeftFoot},
    {"ltoe", {0, 0, 0}, RightToe, Mirror::Turn},
    {"rtoe", {0, 0, 0}, LeftToe, Mirror::Turn},
    {"lhand", {-.27f, -.33f, .06f}, RightHand},
    {"rhand", {.27f, -.33f, .1f}, LeftHand},
    {"lpole", {-.5f, -.3f, -1}, RightPole},
    {"rpole", {.5f, -.3f, -1}, LeftPole},
    {"blade", {.1f, .5f, 1}, Blade, Mirror::Same},
    {"edge", {0, 0, 0}, Edge, Mirror::Same},
    {"grip", {0, 0, 0}, Grip, Mirror::Same},
    {"handle", {0, 0, 0}, Handle, Mirror::Same},
    {"lblade", {-.1f, .5f, 1}, LeftBlade, Mirror::Same},
    {"face", {0, 0, 0}, Face, Mirror::Same},
    {"mouth", {0, 0, 0}, Mouth, Mirror::Same},
}};

// Belongs to the key that is being reached, not to the one that is left. The order is that of
// kFlows, from which the reader takes the number.
enum class Flow { Smooth, Even, Soft, Rush, Snap, Over };
constexpr std::array<std::string_view, 6> kFlows = {"smooth", "even", "soft", "rush", "snap", "over"};

struct Key {
  float time;
  Vec3 value;
  Flow flow;
};

// What the text says of a bone by its name: how far it is turned or moved from its rest, or stretched. Each
// is seen in the mirror in its own way.
struct Own {
  std::string bone;
  Mirror what;
  std::vector<Key> keys;
};

constexpr std::pair<std::string_view, Mirror> kOwnWords[] = {
    {"bone", Mirror::Turn}, {"move", Mirror::Place}, {"size", Mirror::Same}};

// A mirror swaps left and right, which is x: places change the sign of x, while turns about y and
// z run the other way round and those about x stay. A turn of (10, 20, 30) becomes (10, -20, -30).
Vec3 mirrored(const Vec3& value, Mirror what) {
  if (what == Mirror::Turn) return {value.x, -value.y, -value.z};
  return what == Mirror::Place ? Vec3{-value.x, value.y, value.z} : value;
}

struct ClipText {
  std::string name;
  int32_t line = 0;
  float length = 0;
  bool loop = false;
  // Times have to go up within a channel, as at() relies on it; no keys means that the clip says
  // nothing of it.
  std::array<std::vector<Key>, Count> keys;
  std::vector<Own> owns;

  bool has(Channel channel) const { return !keys[channel].empty(); }
  Vec3 at(Channel channel, float time) const;
  Vec3 at(const std::vector<Key>& all, float time) const;
  std::vector<Key>& keysOf(const std::string& bone, Mirror what);
  void mirror();
};

// Goes a tenth too far and comes back.
float overshoot(float part) {
  // Starts at 1 - 2.7 + 1.7 = 0, is at its highest, about 1.1, near part 0.58 and ends at 1.
  const float left = part - 1;
  return 1 + left * left * (2.7f * left + 1.7f);
}

Vec3 ClipText::at(Channel channel, float time) const {
  const std::vector<Key>& all = keys[channel];
  if (all.empty()) return kChannels[channel].usual;
  if (channel != Face) return at(all, time);
  // Before the first key, a loop still shows the last face of the pass before.
  const Key* shown = loop ? &all.back() : &all.front();  // there is nothing between two faces
  for (const Key& key : all)
    if (key.time <= time) shown = &key;
  return shown->value;
}

// Smooth keys are passed without a stop; the words say how one is reached instead.
Vec3 ClipText::at(const std::vector<Key>& all, float time) const {
  const auto count = static_cast<int32_t>(all.size());
  if (count == 1) return all[0].value;
  int32_t i = -1;
  while (i + 1 < count && all[static_cast<size_t>(i + 1)].time <= time) ++i;
  if (!loop && i < 0) return all.front().value;
  if (!loop && i >= count - 1) return all.back().value;

  const auto key = [&](int32_t index) {  // those of the passes before and after, too
    if (!loop) return all[static_cast<size_t>(std::min(std::max(index, 0), count - 1))];
    // With 4 keys in a loop of 1 s, index 5 is key 1 a second later and -1 is key 3 a second
    // earlier. A single key has been dealt with above, so one pass to either side is enough.
    const int32_t pass = index < 0 ? -1 : index / count;
    Key k = all[static_cast<size_t>(index - pass * count)];
    k.time += static_cast<float>(pass) * length;
    return k;
  };
  const Key from = key(i), to = key(i + 1), before = key(i - 1), after = key(i + 2);
  // The least span matters in a loop with keys at 0 and at its length: these two meet at the same
  // time.
  const float span = std::max(to.time - from.time, 1e-4f), part = clamp01((time - from.time) / span);
  switch (to.flow) {
    // Half way in time, Snap has covered 0.875 of the way, Soft 0.5 and Rush 0.25.
    case Flow::Snap: return lerp(from.value, to.value, 1 - std::pow(1 - part, 3.0f));
    case Flow::Soft: return lerp(from.value, to.value, part * part * (3 - 2 * part));
    case Flow::Rush: return lerp(from.value, to.value, part * part);
    case Flow::Over: return lerp(from.value, to.value, overshoot(part));
    case Flow::Even: return lerp(from.value, to.value, part);
    case Flow::Smooth: break;
  }
  // How much would change within this stretch at the pace between two keys: from 0 to 2 in 1 s
  // makes 0.5 for a stretch of 0.25 s.
  const auto pace = [span](const Key& a, const Key& b) {
    return (b.value - a.value) * (span / std::max(b.time - a.time, 1e-4f));
  };
  // A clip that doesn't loop starts and ends at rest, as there is nothing to come from or go to.
  const Vec3 leaving = !loop && i == 0 ? Vec3{} : pace(before, to);
  const Vec3 coming = !loop && i + 2 >= count ? Vec3{} : pace(from, after);
  const float p2 = part * part, p3 = p2 * part;
  return from.value * (2 * p3 - 3 * p2 + 1) + leaving * (p3 - 2 * p2 + part) + to.value * (3 * p2 - 2 * p3) +
         coming * (p3 - p2);
}

std::vector<Key>& ClipText::keysOf(const std::string& bone, Mirror what) {
  for (Own& own : owns)
    if (own.bone == bone && own.what == what) return own.keys;
  return owns.emplace_back(Own{bone, what, {}}).keys;
}

// The second half is the first one seen in a mirror, as in every walk.
void ClipText::mirror() {
  const auto addSecond = [this](const std::vector<Key>& first, Mirror what, std::vector<Key>& to) {
    // A key at 0.1 in a clip of 1 s comes again at 0.6. Keys from the middle on are left out, and
    // what is added goes to the end unchecked, so the clip should have no keys in its second half
    // yet.
    for (const Key& key : first)
      if (key.time < length / 2 - 1e-4f)
        to.push_back({key.time + length / 2, mirrored(key.value, what), key.flow});
  };
  // What lies in the middle is its own twin: without the copy, its keys would be read while the
  // same vector grows.
  const auto first = keys;
  for (size_t i = 0; i < Count; ++i)
    if (kChannels[i].mirror != Mirror::Same)
      addSecond(first[kChannels[i].twin], kChannels[i].mirror, keys[i]);
  for (const Own& own : std::vector<Own>(owns))
    addSecond(own.keys, own.what, keysOf(otherSide(own.bone), own.what));
}

class MotionTextReader {
 public:
  MotionTextReader(const std::string& text, const std::string& file, Problems& problems)
      : lines_(text, file, problems) {}

  std::vector<ClipText> read(const std::function<void(const std::string&)>& useSkeleton) {
    while (lines_.next()) {
      if (lines_.take("skeleton"))
        useSkeleton(lines_.name());
      else if (lines_.take("clip"))
        readClip();
      else if (clips_.empty())
        lines_.fail("comes before any clip");
      else if (lines_.take("mirror"))
        clips_.back().mirror();
      else
        readKeys(clips_.back());
    }
    return std::move(clips_);
  }
  void fail(std::string what) { lines_.fail(std::move(what)); }

 private:
  void readClip() {
    ClipText clip{std::string(lines_.word()), lines_.line(), lines_.number()};
    clip.loop = lines_.take("loop");
    if (clip.length <= 0) lines_.fail("a clip takes some time");
    if (lines_.take("like")) copy(clip, lines_.word());
    if (!lines_.atEnd()) lines_.fail(fillIn("unknown word \"{0}\"", lines_.peek()));
    // Added even after a fault, so that the keys that follow have a clip to go to, and after
    // copy(), which therefore can't find the clip itself.
    clips_.push_back(std::move(clip));
  }

  // All of another clip, in this one's time.
  void copy(ClipText& clip, std::string_view name) {
    const auto other =
        std::find_if(clips_.begin(), clips_.end(), [&](const ClipText& c) { return c.name == name; });
    if (other == clips_.end()) return lines_.fail(fillIn("there is no clip \"{0}\" above", name));
    clip.keys = other->keys;
    clip.owns = other->owns;
    // From a clip of 1 s to one of 2 s the ratio is 2, and a key at 0.25 moves to 0.5.
    const float ratio = clip.length / other->length;
    for (auto& keys : clip.keys)
      for (Key& key : keys) key.time *= ratio;
    for (Own& own : clip.owns)
      for (Key& key : own.keys) key.time *= ratio;
  }

  void readKeys(ClipText& clip) {
    const float time = lines_.number();
    if (time < 0 || time > clip.length) lines_.fail("lies outside of the clip");
    // Flow words count from where they stand to the next one: in "0.5 snap rhand 0.3 even hip 0
    // 0.1" the hand snaps and the hip goes evenly.
    Flow flow = Flow::Smooth;
    while (!lines_.atEnd()) {
      if (const auto word = std::find(kFlows.begin(), kFlows.end(), lines_.peek()); word != kFlows.end()) {
        lines_.word();
        flow = static_cast<Flow>(word - kFlows.begin());
      } else if (lines_.take("from"))
        takeFrom(clip, time, flow);
      else
        readKey(clip, time, flow);
    }
  }

  // The pose of another clip at its end or at some moment, so that one blow follows the other.
  void takeFrom(ClipText& clip, float time, Flow flow) {
    const std::string_view name = lines_.word();
    const bool atSomeMoment = lines_.atNumber();
    const float moment = atSomeMoment ? lines_.number() : 0;
    // The clip itself is left out, since keysOf() may grow the list that would be read here.
    // Channels that the other clip has no keys for stay as they are.
    for (const ClipText& other : clips_)
      if (other.name == name && &other != &clip) {
        const float there = atSomeMoment ? moment : other.length;
        for (size_t i = 0; i < Count; ++i)
          if (const auto channel = static_cast<Channel>(i); other.has(channel))
            set(clip.keys[channel], {time, other.at(channel, there), flow});
        for (const Own& own : other.owns)
          set(clip.keysOf(own.bone, own.what), {time, other.at(own.keys, there), flow});
        return;
      }
    lines_.fail(fillIn("there is no clip \"{0}\" above", name));
  }

  void readOwn(ClipText& clip, float time, Flow flow, Mirror what) {
    const std::string bone = lines_.name();
    // A single number stretches a bone alike in all directions: 1.2 after "size" gives (1.2, 1.2,
    // 1.2), while 30 after "bone" gives (30, 0, 0).
    const float x = lines_.number(), usual = what == Mirror::Same ? x : 0;
    const float y = lines_.number(usual), z = lines_.number(usual);
    set(clip.keysOf(bone, what), {time, {x, y, z}, flow});
    if (lines_.take("both")) set(clip.keysOf(otherSide(bone), what), {time, mirrored({x, y, z}, what), flow});
  }

  void readKey(ClipText& clip, float time, Flow flow) {
    const std::string_view name = lines_.word();
    for (const auto& [word, what] : kOwnWords)
      if (word == name) return readOwn(clip, time, flow, what);
    for (size_t i = 0; i < Count; ++i)
      if (kChannels[i].name == name) {
        const float x = lines_.number(), y = lines_.number(0.0f), z = lines_.number(0.0f);
        return set(clip.keys[i], {time, {x, y, z}, flow});
      }
    // Its numbers are skipped, or readKeys() would take each of them for another unknown word.
    lines_.fail(fillIn("nothing of a figure is called \"{0}\"", name));
    while (lines_.atNumber()) lines_.number();
  }

  // Keeps the times rising. A second key at the same time replaces the first, so a line can take a
  // pose with "from" and then change single channels of it.
  void set(std::vector<Key>& keys, const Key& key) {
    if (!keys.empty() && keys.back().time == key.time)
      keys.back() = key;
    else if (!keys.empty() && keys.back().time > key.time)
      lines_.fail("times go up");
    else
      keys.push_back(key);
  }

  TextLines lines_;
  std::vector<ClipText> clips_;
};

// --- How bones get there

class Poser {
 public:
  explicit Poser(const Skeleton& skeleton)
      : skeleton_(skeleton),
        bones_(skeleton.bones),
        handle_(skeleton.find("Handle")),
        turns_(bones_.size()),
        places_(bones_.size()) {
    for (size_t i = 0; i < kNames.size(); ++i) index_[i] = skeleton.find(kNames[i]);
  }

  // Who has arms has all the rest; others have a body alone, and bones of their own.
  std::string missing() const {
    // Has to find nothing before pose() is called, as poseLimbs() uses these bones as indices
    // without asking. Prop2 may be missing, which is why poseLimbs() tests for it.
    for (size_t i = 0; i < kNames.size(); ++i)
      if (index_[i] < 0 && i != LeftProp && (i == Body || hasLimbs())) return std::string(kNames[i]);
    return {};
  }

  // The bones that motions turn; all others stay at rest in their parents.
  std::vector<size_t> moved() const {
    std::vector<size_t> all{0};
    for (const int32_t i : index_)
      if (i > 0) all.push_back(static_cast<size_t>(i));
    return all;
  }

  // The order matters. The body is placed first, and what comes after it follows once more; limbs
  // then reach out from the finished trunk. spin() comes after them so that hands and feet whirl
  // along, and Root goes to bone 0 alone at the very end.
  void pose(const ClipText& clip, float time) {
    for (size_t i = 0; i < Count; ++i) now_[i] = clip.at(static_cast<Channel>(i), time);
    follow(0, bones_.size());
    turns_[at(Body)] = euler(Turn);
    places_[at(Body)] = bones_[at(Body)].place + now_[Hip];
    follow(at(Body) + 1, bones_.size());
    if (hasLimbs()) poseLimbs(clip, time);
    spin();
    places_[0] += now_[Root];
  }

  // Of a bone in its parent.
  Quat turn(size_t bone) const {
    const int32_t parent = bones_[bone].parent;
    return parent < 0 ? turns_[bone] : turns_[static_cast<size_t>(parent)].inverse() * turns_[bone];
  }
  Vec3 place(size_t bone) const {
    const int32_t parent = bones_[bone].parent;
    // Children of bone 0 are measured from its rest, as pose() has moved it by Root already;
    // measured from places_[0], they would stay behind.
    if (parent <= 0) return parent < 0 ? places_[bone] : places_[bone] - bones_[0].place;
    const auto p = static_cast<size_t>(parent);
    return turns_[p].inverse() * (places_[bone] - places_[p]);
  }

 private:
  // Stands in the order of kNames. The three bones of a limb must follow each other, as at(first,
  // 1) and at(first, 2) count on from the first one.
  enum Name {
    Body,
    Spine,
    Chest1,
    Neck,
    Skull,
    LeftArm,
    LeftElbow,
    LeftWrist,
    RightArm,
    RightElbow,
    RightWrist,
    LeftThigh,
    LeftKnee,
    LeftAnkle,
    RightThigh,
    RightKnee,
    RightAnkle,
    Prop,
    LeftProp
  };
  static constexpr std::array<std::string_view, 19> kNames = {
      "Bip001",  "Spine",      "Spine1",    "Neck",   "Head",    "L UpperArm", "L Forearm",
      "L Hand",  "R UpperArm", "R Forearm", "R Hand", "L Thigh", "L Calf",     "L Foot",
      "R Thigh", "R Calf",     "R Foot",    "Prop1",  "Prop2"};

  bool hasLimbs() const { return index_[LeftArm] >= 0; }

  // The right arm comes before the left one, since the weapon hangs on its wrist and the left fist
  // may close around that weapon. reachForHandle() moves the right wrist, so it stands before
  // hold().
  void poseLimbs(const ClipText& clip, float time) {
    leg(LeftThigh, LeftFoot, LeftToe);
    leg(RightThigh, RightFoot, RightToe);
    arm(RightArm, shoulder(RightArm) + chestTurn() * (now_[RightHand] - Vec3{kShoulder, 0, 0}), RightPole);
    if (handle_ >= 0 && now_[Handle].x > 0) reachForHandle(ownPlace(clip, time, handle_).first);
    hold(Prop, RightWrist, now_[Blade] == Vec3{} ? fistLine(RightWrist) : chestTurn() * now_[Blade],
         chestTurn() * now_[Edge]);
    // Needed even when the fist closes around the weapon: reachForWeapon() starts from this place
    // and comes back to it as the hand lets go.
    arm(LeftArm, shoulder(LeftArm) + chestTurn() * (now_[LeftHand] + Vec3{kShoulder, 0, 0}), LeftPole);
    if (clip.has(Grip) && now_[Grip].y < 1) reachForWeapon(now_[Grip].x, now_[Grip].y);
    if (index_[LeftProp] >= 0)
      hold(LeftProp, LeftWrist, clip.has(LeftBlade) ? chestTurn() * now_[LeftBlade] : fistLine(LeftWrist),
           {});
  }

  size_t at(Name name) const { return static_cast<size_t>(index_[name]); }
  size_t at(Name first, size_t further) const {
    return static_cast<size_t>(index_[first + further]);
  }  // of a limb
  Quat euler(Channel channel) const { return Quat::euler(now_[channel]); }
  Quat chestTurn() const { return turns_[at(Chest1)]; }

  void spin() {
    if (now_[Spin] == Vec3{}) return;
    const Quat turn = euler(Spin);
    // A point on the figure's middle line at the height of the body: after half a turn about x,
    // what was 0.5 above it is 0.5 below.
    const Vec3 waist{0, places_[at(Body)].y, 0};
    for (size_t i = at(Body); i < bones_.size(); ++i) {
      turns_[i] = turn * turns_[i];
      places_[i] = waist + turn * (places_[i] - waist);
    }
  }

  // Bones that nothing else places go with their parent, with the bends of the back on the way.
  void follow(size_t from, size_t to) {
    // Put on twice, at Spine and at Spine1: a bend of 40 about one axis is 20 at each.
    const Quat halfChest = Quat::euler(now_[Chest] * 0.5f);
    for (size_t i = from; i < to; ++i) {
      const int32_t parent = bones_[i].parent;
      if (parent < 0) {
        turns_[i] = {}, places_[i] = bones_[i].place;
        continue;
      }
      const auto p = static_cast<size_t>(parent);
      places_[i] = places_[p] + turns_[p] * (bones_[i].place - bones_[p].place);
      turns_[i] = turns_[p];
      // In a figure without these bones the index is -1 made unsigned, which no i reaches.
      if (i == at(Spine) || i == at(Chest1)) turns_[i] = turns_[i] * halfChest;
      if (i == at(Neck)) turns_[i] = looksAhead(turns_[i]);
      if (i == at(Skull)) turns_[i] = turns_[i] * euler(Head);
    }
  }

  // The neck takes back most of the body's turn, so that heroes look where they go.
  static Quat looksAhead(const Quat& turn) {
    // Lies between -360 and 360, depending on the sign of the quaternion, so it is brought back to
    // half a turn before a part of it is taken.
    const float yaw = 2 * std::atan2(turn.y, turn.w) * 180 / kPi;
    const Vec3 ahead = Quat::angleAxis(-yaw, {0, 1, 0}) * turn * Vec3{0, 0, 1};
    // How far it leans forward once the yaw is gone. Of a yaw of 40 the neck keeps 10, of a nod of
    // 50 it keeps 20.
    const float nod = std::atan2(-ahead.y, ahead.z) * 180 / kPi;
    return Quat::angleAxis(-std::remainder(yaw, 360.0f) * 0.75f, {0, 1, 0}) * turn *
           Quat::angleAxis(-clamp(nod, -90, 90) * 0.6f, {1, 0, 0});
  }

  Vec3 shoulder(Name arm) const {
    return places_[at(Chest1)] + chestTurn() * (bones_[at(arm)].place - bones_[at(Chest1)].place);
  }

  static Quat frame(const Vec3& along, const Vec3& hinge) { return Quat::lookRotation(along, hinge); }

  // Three bones in a row: the first one stays, the last one gets as near to the goal as the limb is long, and
  // the joint between them points toward the pole.
  void bend(Name first, const Vec3& from, const Vec3& goal, const Vec3& pole, const Vec3& hingeAtRest) {
    // The last bone gets its place here, but its turn is left to the caller.
    const size_t a = at(first), b = at(first, 1), c = at(first, 2);
    const Vec3 upper = bones_[b].place - bones_[a].place, lower = bones_[c].place - bones_[b].place;
    const float l1 = length(upper), l2 = length(lower);
    const Vec3 way = normalized(goal - from);
    // Neither quite stretched nor quite folded: two bones of 0.3 reach from 0.01 to 0.5988. So the
    // division below has no zero, and the joint keeps a side to point to.
    const float reach = clamp(length(goal - from), std::abs(l1 - l2) + 0.01f, (l1 + l2) * 0.998f);
    // The law of cosines: with bones of 0.3 and a reach of 0.4, the joint lies 0.2 along the way
    // and sqrt(0.09 - 0.04), about 0.22, to the side.
    const float along = (l1 * l1 - l2 * l2 + reach * reach) / (2 * reach);
    const Vec3 side = normalized(pole - way * dot(pole, way));
    const Vec3 joint = from + way * along + side * std::sqrt(std::max(l1 * l1 - along * along, 0.0f));
    const Vec3 hinge = normalized(cross(way, side));
    places_[a] = from, places_[b] = joint, places_[c] = from + way * reach;
    // Takes the bone from its frame at rest to the new one. hingeAtRest has to fit the way the
    // joint bends at rest, or the bone would twist about itself.
    turns_[a] = frame(joint - from, hinge) * frame(upper, hingeAtRest).inverse();
    turns_[b] = frame(places_[c] - joint, hinge) * frame(lower, hingeAtRest).inverse();
  }

  void arm(Name first, const Vec3& goal, Channel pole) {
    const Vec3 hinge = normalized(cross(bones_[at(first, 1)].place - bones_[at(first)].place, {0, -.2f, -1}));
    bend(first, shoulder(first), goal, chestTurn() * now_[pole], hinge);
    // The hand goes on straight from the forearm until turnFist() bends it.
    turns_[at(first, 2)] = turns_[at(first, 1)];
  }

  // Where the ankle goes when a foot on the ground rolls over its ball or its heel.
  static Vec3 rolled(const Vec3& toe, float height, float lift) {
    constexpr float kBall = 0.09f, kHeel = -0.04f, kFree = 0.12f;  // metres; lifted so far it turns freely
    // The spot below the ankle that stays on the ground: the ball when toe.x is positive, else the
    // heel.
    const Vec3 touch{0, -height, toe.x > 0 ? kBall : kHeel};
    // What brings that spot back after the foot has turned about the ankle; a turn about y alone
    // needs nothing. At a lift of 0.06 half of it counts.
    const Vec3 way = Quat::euler({0, toe.y, 0}) * touch - Quat::euler(toe) * touch;
    return way * (1 - clamp01(lift / kFree));
  }

  // Feet are places on the ground, whatever the body does.
  void leg(Name first, Channel foot, Channel toe) {
    const size_t a = at(first), ankle = at(first, 2);
    const Quat& hips = turns_[at(Body)];
    const Vec3 from = places_[at(Body)] + hips * (bones_[a].place - bones_[at(Body)].place);
    const float height = bones_[ankle].place.y, lift = now_[foot].y;
    const Vec3 goal = Vec3{now_[foot].x, height + lift, now_[foot].z} + rolled(now_[toe], height, lift);
    const Vec3 hinge = normalized(cross(bones_[at(first, 1)].place - bones_[a].place, {0, 0, 1}));
    // The knee points outward with the foot: 0.2 to the side of the body makes the pole (0.12, 0,
    // 1) in the body's space.
    const float aside = (hips.inverse() * (goal - places_[at(Body)])).x;
    bend(first, from, goal, hips * Vec3{aside * 0.6f, 0, 1}, hinge);
    turns_[ankle] = euler(toe);
  }

  // Fists close around a line that runs forward at rest.
  Vec3 fistLine(Name wrist) const { return turns_[at(wrist)] * Vec3{0, 0, 1}; }

  // The hand turns until that line and the thing agree, as far as a wrist bends.
  void turnFist(Name wrist, const Vec3& along) {
    constexpr float kMostBend = 75;
    Quat& turn = turns_[at(wrist)];
    // Counts from where the hand is now, so arm() should have laid it in line with the forearm
    // before.
    turn = turnToward(turn, turnFromTo(fistLine(wrist), along) * turn, kMostBend);
  }

  // A weapon points where the text says, and its edge away from the arm unless that is said, too.
  void hold(Name prop, Name wrist, const Vec3& blade, const Vec3& edge) {
    const size_t p = at(prop), w = at(wrist);
    const Vec3 up = normalized(blade);
    // Comes before the weapon is placed, as its place hangs on the turned wrist. If the wrist
    // can't bend far enough, the weapon still points along the blade.
    turnFist(wrist, up);
    places_[p] = places_[w] + turns_[w] * (bones_[p].place - bones_[w].place);
    Vec3 out = edge == Vec3{} ? places_[w] - places_[static_cast<size_t>(bones_[w].parent)] : edge;
    // Takes out what runs along the blade. When nothing is left, there is no edge to turn to, and
    // the weapon keeps the turn it had.
    out = normalized(out - up * dot(out, up));
    if (up == Vec3{} || out == Vec3{}) return;
    turns_[p] = Quat::lookRotation(cross(out, up), up);
  }

  // The left fist closes around the right one's weapon. Where its wrist is then depends on how it turned, so
  // it gets there in a few steps. `free` is how far it has let go.
  void reachForWeapon(float height, float free) {
    const Vec3 away = places_[at(LeftWrist)];
    const Vec3 up = turns_[at(Prop)] * Vec3{0, 1, 0}, point = places_[at(Prop)] + up * height;
    Vec3 fist = bones_[at(Prop)].place - bones_[at(RightWrist)].place;
    fist.x = -fist.x;
    Vec3 wrist = point;
    for (int32_t i = 0; i < 4; ++i) {
      arm(LeftArm, lerp(wrist, away, free), LeftPole);
      // The line of the weapon has two ends; the nearer one is taken, so the hand doesn't turn
      // over.
      turnFist(LeftWrist, lerp(dot(fistLine(LeftWrist), up) < 0 ? -up : up, fistLine(LeftWrist), free));
      wrist = point - turns_[at(LeftWrist)] * fist;
    }
  }

  // Of a bone that hangs on others which the clip turns by their names.
  std::pair<Vec3, Quat> ownPlace(const ClipText& clip, float time, int32_t bone) const {
    // follow() knows nothing of the turns that the clip gives to bones by name, so this goes up to
    // a bone that Poser places itself and adds them on the way back. Moves and sizes aren't
    // counted.
    const auto b = static_cast<size_t>(bone);
    if (std::count(index_.begin(), index_.end(), bone) > 0 || bones_[b].parent < 0)
      return {places_[b], turns_[b]};
    const auto [place, turn] = ownPlace(clip, time, bones_[b].parent);
    const Vec3 way = bones_[b].place - bones_[static_cast<size_t>(bones_[b].parent)].place;
    Quat own;
    for (const Own& o : clip.owns)
      if (o.what == Mirror::Turn && skeleton_.find(o.bone) == bone) own = Quat::euler(clip.at(o.keys, time));
    return {place + turn * way, turn * own};
  }

  // The right fist closes around it, as far as the text says.
  void reachForHandle(const Vec3& point) {
    const Vec3 free = places_[at(RightWrist)], fist = bones_[at(Prop)].place - bones_[at(RightWrist)].place;
    for (int32_t i = 0; i < 4; ++i) {
      // arm() lays the hand in line with the forearm again, so it is turned anew in each step.
      turnFist(RightWrist, normalized(chestTurn() * now_[Blade]));
      arm(RightArm, lerp(free, point - turns_[at(RightWrist)] * fist, now_[Handle].x), RightPole);
    }
  }

  const Skeleton& skeleton_;
  const std::vector<Skeleton::Bone>& bones_;
  const int32_t handle_;
  std::array<int32_t, kNames.size()> index_{};
  std::array<Vec3, Count> now_;
  std::vector<Quat> turns_;  // in the figure's space
  std::vector<Vec3> places_;
};

// --- What is stored

constexpr float kSameTurn = 0.05f;   // degrees
constexpr float kSamePlace = 1e-4f;  // metres

// Counts steps; one more frame is stored, as both ends are. 0.5 s makes 15 steps and 16 frames. At
// least one step keeps timeOf() from dividing by zero.
int32_t framesOf(const ClipText& clip) {
  return std::max(static_cast<int32_t>(std::lround(clip.length * kFrameRate)), 1);
}
// Spreads the frames so that the last one falls on the clip's end: 0.51 s is 15 steps of 0.034 s.
float timeOf(const ClipText& clip, int32_t frame) {
  return clip.length * static_cast<float>(frame) / static_cast<float>(framesOf(clip));
}

void bakeOwn(const ClipText& clip, const Own& own, const Skeleton& skeleton, Motion& motion) {
  // checkOwn() must have let the clip through: the bone is there, and its turns and places aren't
  // filled by bake() already.
  const auto bone = static_cast<size_t>(skeleton.find(own.bone));
  const std::string& name = skeleton.bones[bone].name;
  const int32_t known = motion.trackOf(name);
  if (known < 0) motion.tracks.push_back({name, {}, {}, {}});
  Motion::Track& track = known < 0 ? motion.tracks.back() : motion.tracks[static_cast<size_t>(known)];
  for (int32_t f = 0; f <= framesOf(clip); ++f) {
    const Vec3 value = clip.at(own.keys, timeOf(clip, f));
    switch (own.what) {
      case Mirror::Turn: track.rotations.push_back(Quat::euler(value)); break;
      case Mirror::Place: track.positions.push_back(skeleton.placeInParent(bone) + value); break;
      case Mirror::Same: track.scales.push_back(value);
    }
  }
}

std::string bake(const ClipText& clip, const Skeleton& skeleton, Poser& poser) {
  const std::vector<size_t> bones = poser.moved();
  Motion motion;
  motion.length = clip.length;
  motion.frameRate = kFrameRate;
  motion.loop = clip.loop;
  for (const size_t bone : bones) motion.tracks.push_back({skeleton.bones[bone].name, {}, {}, {}});
  Motion::ValueTrack face{"face", "_Face", {}}, mouth{"face", "_Mouth", {}};
  for (int32_t f = 0; f <= framesOf(clip); ++f) {
    const float time = timeOf(clip, f);
    poser.pose(clip, time);
    for (size_t i = 0; i < bones.size(); ++i) {
      motion.tracks[i].rotations.push_back(poser.turn(bones[i]));
      motion.tracks[i].positions.push_back(poser.place(bones[i]));
    }
    if (clip.has(Face)) face.numbers.push_back(clip.at(Face, time).x);
    if (clip.has(Mouth)) mouth.numbers.push_back(clip.at(Mouth, time).x);
  }
  for (Motion::ValueTrack* track : {&face, &mouth})
    if (!track->numbers.empty()) motion.values.push_back(std::move(*track));

  // What never leaves its rest isn't stored.
  for (size_t i = 0; i < bones.size(); ++i) {
    Motion::Track& track = motion.tracks[i];
    const auto rests = [&](const Vec3& p) {
      return length(p - skeleton.placeInParent(bones[i])) < kSamePlace;
    };
    const auto hangs = [](const Quat& q) { return angleBetween(q, Quat()) < kSameTurn; };
    // All or nothing: one frame away from rest keeps the whole list.
    if (std::all_of(track.positions.begin(), track.positions.end(), rests)) track.positions.clear();
    if (std::all_of(track.rotations.begin(), track.rotations.end(), hangs)) track.rotations.clear();
  }
  for (const Own& own : clip.owns) bakeOwn(clip, own, skeleton, motion);
  // Comes last, as a bone at rest may have got a size of its own in bakeOwn().
  std::erase_if(motion.tracks,
                [](const auto& t) { return t.positions.empty() && t.rotations.empty() && t.scales.empty(); });
  return motion.bytes();
}

using ReadText = std::function<std::string(const std::string&)>;

void readSkeleton(const std::string& file, const ReadText& readText, Problems& problems, Skeleton& skeleton) {
  for (TextLines lines(readText(file), file, problems); lines.next();)
    if (lines.take("bone"))
      skeleton.read(lines);
    else if (lines.take("use"))
      readSkeleton(std::string(lines.word()), readText, problems, skeleton);
}

// Tells bones that clips turn or stretch and that there aren't, or that the words for the body turn already.
bool checkOwn(const std::vector<ClipText>& clips, const Skeleton& skeleton, const Poser& poser,
              const std::string& file, Problems& problems) {
  // The list may hold older problems, so what counts is whether it has grown.
  const size_t before = problems.size();
  const std::vector<size_t> moved = poser.moved();
  for (const ClipText& clip : clips)
    for (const Own& own : clip.owns) {
      const int32_t bone = skeleton.find(own.bone);
      if (bone < 0)
        problems.push_back({file, clip.line, fillIn("the skeleton has no bone \"{0}\"", own.bone)});
      else if (own.what != Mirror::Same &&
               std::count(moved.begin(), moved.end(), static_cast<size_t>(bone)) > 0)
        problems.push_back({file, clip.line, fillIn("\"{0}\" is moved by words of its own", own.bone)});
    }
  return problems.size() == before;
}

}  // namespace

std::vector<MadeMotion> makeMotions(const std::string& text, const std::string& file,
                                    const std::function<std::string(const std::string&)>& readText,
                                    Problems& problems) {
  Skeleton skeleton;
  MotionTextReader reader(text, file, problems);
  const std::vector<ClipText> clips = reader.read([&](const std::string& name) {
    // An empty text counts as a figure that isn't there. The reader tells it, as it knows the
    // line.
    if (readText(name).empty()) return reader.fail(fillIn("there is no figure \"{0}\"", name));
    readSkeleton(name, readText, problems, skeleton);
  });
  Poser poser(skeleton);
  if (const std::string bone = skeleton.bones.empty() ? "root" : poser.missing(); !bone.empty()) {
    problems.push_back({file, 1, fillIn("the skeleton has no bone \"{0}\"", bone)});
    return {};
  }
  // Faults that the reader told don't stop the making; these do, as bakeOwn() relies on the bones.
  if (!checkOwn(clips, skeleton, poser, file, problems)) return {};
  std::vector<MadeMotion> made;
  for (const ClipText& clip : clips) made.push_back({clip.name, clip.line, bake(clip, skeleton, poser)});
  return made;
}

}  // namespace pack
