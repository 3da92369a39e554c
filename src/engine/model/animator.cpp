/*
 * Advances the states of each layer, mixes their motions into one pose and writes that to the
 * bones. The pose is a list of places with the same indices as `bones_`, and `bound_` remembers
 * for each motion which of these its tracks move. In each frame step() moves the times, unless a
 * hold or drivers stop them, and then pose() lays the layers over each other from the lowest up,
 * or the drivers in their place. Calls that need layers go through layers(), which first adapts
 * them to an exchanged controller.
 */
#include "engine/model/animator.h"

#include <algorithm>

#include "engine/math/space.h"
#include "engine/model/bones.h"
#include "engine/time/time.h"

namespace engine {

REGISTER_CLASS(Animator)

namespace {

std::vector<Ref<Animator>> shownAnimators;

// A loop at 2.25 passes shows a quarter of its length, and at exactly 2 its end; only at 0 does it
// show the beginning. Without a loop 2.25 shows the end.
float secondsOf(const Motion& motion, double passes) {
  const double share = motion.loop ? passes - std::floor(passes) : std::min(passes, 1.0);
  // The end of a pass is its end, not the beginning of the next one.
  return static_cast<float>((motion.loop && share == 0 && passes > 0 ? 1 : share) * motion.length);
}

}  // namespace

// --- States

const Controller::State* Animator::Playing::get() const {
  return controller && state < controller->states.size() ? &controller->states[state] : nullptr;
}

void Animator::Playing::advance(float seconds) {
  const Controller::State* s = get();
  if (!s || !s->motion) return;
  // A motion without length counts as finished at once, so that follow() can go on from it.
  time = s->motion->length > 0 ? time + seconds / s->motion->length : std::max(time, 1.0);
}

// A controller may be exchanged at any time: states that the new one has, too, go on in it.
std::vector<Animator::Layer>& Animator::layers() {
  // This is the usual way out. What follows runs at the first call and after an exchange, which
  // also sets the weights back to those of the controller.
  if (controller == known_ && !layers_.empty()) return layers_;
  known_ = controller;
  const std::vector<float> weights = controller ? controller->layers : std::vector<float>{1};
  layers_.resize(std::max<size_t>(weights.size(), 1));
  for (size_t i = 0; i < layers_.size(); ++i) {
    Layer& l = layers_[i];
    l.weight = i < weights.size() ? weights[i] : 1;
    for (Playing* p : {&l.now, &l.next}) {
      // get() reads the controller that this state was started from, not the new one, so the old
      // name can still be found. find() then starts at 0, hence the time that is put back.
      const Controller::State* old = p->get();
      const double time = p->time;
      const std::string name = old ? old->name : "";
      if (find(controller, name, *p))
        p->time = time;
      else
        *p = {};
    }
    if (!l.next.get()) l.fadeLength = 0;
  }
  return layers_;
}

Animator::Layer* Animator::layer(int32_t index) {
  std::vector<Layer>& all = layers();
  return index >= 0 && static_cast<size_t>(index) < all.size() ? &all[static_cast<size_t>(index)] : nullptr;
}
const Animator::Layer* Animator::layer(int32_t index) const {
  return const_cast<Animator*>(this)->layer(index);
}

bool Animator::find(const Controller* controller, std::string_view state, Playing& into) {
  const Controller::State* found = controller ? controller->state(state) : nullptr;
  if (!found || !found->motion) return false;
  // The state is kept as an index, which get() checks against the size of the list at each use.
  into = {const_cast<Controller*>(controller), static_cast<size_t>(found - controller->states.data()), 0};
  return true;
}

float Animator::play(std::string_view state, int32_t index, float from) {
  Layer* l = layer(index);
  Playing playing;
  // The search comes before any change, so an unknown state leaves the layer as it was.
  if (!l || !find(controller, state, playing)) return 0;
  playing.time = std::max(from, 0.0f);
  l->now = playing;
  l->next = {};
  l->fadeLength = 0;
  l->held.clear();
  // Posed here and not in the next step, so the caller sees the new state at once.
  pose();
  return playing.get()->motion->length;
}

float Animator::crossFade(std::string_view state, float share, int32_t index, float from) {
  Layer* l = layer(index);
  const Controller::State* now = l ? l->now.get() : nullptr;
  // With nothing to fade from, or a fade that would take no time, the state starts directly.
  if (!now || share <= 0 || now->motion->length <= 0) return play(state, index, from);
  Playing playing;
  if (!find(controller, state, playing)) return 0;
  playing.time = std::max(from, 0.0f);
  // A fade is still running: its present mixture is frozen and becomes what the new fade starts
  // from. Halfway from A to B, a call for C goes on from half A and half B without a jump. This
  // must happen before `next` is overwritten.
  if (l->fadeLength > 0) {
    std::vector<BonePlace> pose;
    mix(*l, 1, pose);
    l->held = std::move(pose);
  }
  l->next = playing;
  l->fade = 0;
  // A share of 0.25 of a motion of 2 seconds fades for 0.5 seconds.
  l->fadeLength = share * now->motion->length;
  return playing.get()->motion->length;
}

void Animator::stop() {
  // All but the weight falls back to its defaults, and with it a running fade and its held pose.
  for (Layer& l : layers()) l = {.weight = l.weight};
}

const Controller::State* Animator::current(int32_t index) const {
  const Layer* l = layer(index);
  return l ? l->now.get() : nullptr;
}
const Controller::State* Animator::next(int32_t index) const {
  const Layer* l = layer(index);
  return l && l->fadeLength > 0 ? l->next.get() : nullptr;
}
double Animator::time(int32_t index) const {
  const Layer* l = layer(index);
  return l ? l->now.time : 0;
}
float Animator::layerWeight(int32_t index) const {
  const Layer* l = layer(index);
  return l ? l->weight : 0;
}
void Animator::setLayerWeight(int32_t index, float weight) {
  if (Layer* l = layer(index)) l->weight = weight;
}

// --- Time

void Animator::stepAll() {
  // A copy, so that the loop stays valid if animators are shown or hidden during a step.
  const std::vector<Ref<Animator>> all = shownAnimators;
  for (const Ref<Animator>& animator : all)
    if (animator) animator->step(time::delta());
}

void Animator::step(float seconds) {
  // The exchange stands first so that a hold is used up in this frame even when drivers stop the
  // time anyway.
  if (!std::exchange(held_, false) && drivers_.empty()) {
    for (Layer& l : layers()) {
      l.now.advance(seconds * speed);
      if (l.fadeLength > 0) {
        l.next.advance(seconds * speed);
        l.fade += seconds * speed;
        if (l.fade >= l.fadeLength) {
          // The new state keeps the time it has gathered during the fade.
          l.now = std::exchange(l.next, {});
          l.fadeLength = 0;
          l.held.clear();
        }
      }
      // Outside the branch above, so a state whose fade has just ended can lead on in the same
      // step.
      follow(l);
    }
  }
  pose();
  drivers_.clear();
}

void Animator::follow(Layer& l) {
  // A ring of states without length would never come to rest.
  for (int32_t left = 8; left > 0 && l.fadeLength <= 0; --left) {
    const Controller::State* s = l.now.get();
    // A looping motion is left after one pass, too, if its state names a next one.
    if (!s || s->next.empty() || l.now.time < 1) return;
    // What was played beyond the end goes into the next state: 1.1 passes of a 2 second motion
    // carry over 0.2 seconds, so chains don't lose time at low frame rates.
    const double over = (l.now.time - 1) * s->motion->length;
    Playing following;
    if (!find(l.now.controller, s->next, following)) return;
    l.now = following;
    l.now.advance(static_cast<float>(over));
  }
}

// --- Bones

void Animator::rebind() {
  for (Bone& bone : bones_) find(bone);
  // The targets of value tracks were found by name as well, so they are looked up anew at the next
  // use.
  bound_.clear();
  pose();
}

// One that is still the same keeps its place at rest: it may be posed in any way by now.
void Animator::find(Bone& bone) const {
  SceneObject* found = findBone(*object(), bone.name);
  if (found == object()) found = nullptr;  // its place is the matter of others
  if (bone.object == found) return;
  bone.object = found;
  if (found) bone.atRest = {found->position(), found->rotation(), found->scale()};
}

// Finds bones and targets once for each motion. The reference holds only until the next bind(),
// which may move the list.
const Animator::Bound& Animator::bind(const Motion& motion) {
  for (const Bound& known : bound_)
    if (known.motion == &motion) return known;
  std::erase_if(bound_, [](const Bound& known) { return !known.motion; });
  Bound bound{const_cast<Motion*>(&motion), {}, {}};
  for (const Motion::Track& track : motion.tracks) {
    auto bone =
        std::find_if(bones_.begin(), bones_.end(), [&](const Bone& b) { return b.name == track.bone; });
    if (bone == bones_.end()) {
      // New bones go to the end, since poses and other motions refer to the earlier ones by index.
      bone = bones_.insert(bones_.end(), {track.bone, nullptr, {}});
      find(*bone);
    }
    bound.bones.push_back(static_cast<size_t>(bone - bones_.begin()));
  }
  for (const Motion::ValueTrack& track : motion.values)
    bound.targets.push_back(track.object.empty() ? object() : findBone(*object(), track.object));
  return bound_.emplace_back(std::move(bound));
}

static BonePlace placeBetween(const BonePlace& from, const BonePlace& to, float t) {
  return {lerp(from.position, to.position, t), lerpTurn(from.rotation, to.rotation, t),
          lerp(from.scale, to.scale, t)};
}

// Lays a motion over a pose, which grows by the bones that weren't in it yet.
void Animator::mix(const Motion& motion, float seconds, float weight, std::vector<BonePlace>& into) {
  // bind() may add bones, so it has to run before the pose is filled up to their number.
  const std::vector<size_t>& bones = bind(motion).bones;
  for (size_t i = into.size(); i < bones_.size(); ++i) into.push_back(bones_[i].atRest);
  for (size_t i = 0; i < bones.size(); ++i) {
    // Starts at rest, not at what lies below. Bones without a track in this motion keep what
    // `into` has.
    BonePlace place = bones_[bones[i]].atRest;
    motion.placeAt(motion.tracks[i], seconds, place);
    into[bones[i]] = weight >= 1 ? place : placeBetween(into[bones[i]], place, weight);
  }
}

void Animator::mix(Layer& l, float weight, std::vector<BonePlace>& into) {
  const auto lay = [&](const Playing& playing, float by) {
    const Controller::State* s = playing.get();
    if (s && s->motion && by > 0) mix(*s->motion, secondsOf(*s->motion, playing.time), by, into);
  };
  // After a broken-off fade the held pose takes the place of the current state.
  if (l.held.empty())
    lay(l.now, weight);
  else
    for (size_t i = 0; i < l.held.size(); ++i)
      i < into.size() ? void(into[i] = placeBetween(into[i], l.held[i], weight)) : into.push_back(l.held[i]);
  // The next state is laid over the current one: at 0.5 of 2 seconds it counts a quarter, times
  // the layer's weight.
  const float faded = l.fadeLength > 0 ? std::min(l.fade / l.fadeLength, 1.0f) : 0;
  lay(l.next, weight * faded);

  // Numbers such as that of a face have nothing between them: they change in the middle of a fade.
  const Playing& louder = faded > 0.5f ? l.next : l.now;
  if (const Controller::State* s = louder.get(); s && s->motion)
    writeValues(*s->motion, secondsOf(*s->motion, louder.time), weight);
}

void Animator::pose() {
  std::vector<BonePlace> pose;
  if (drivers_.empty()) {
    for (Layer& l : layers()) mix(l, clamp01(l.weight), pose);
  } else {
    float before = 0;
    for (const Driver& d : drivers_) {
      if (!d.motion || d.weight <= 0) continue;
      before += d.weight;
      // Dividing by the sum so far gives a weighted mean whatever the number of drivers. Weights 1
      // and 3 are laid at 1 and then 3/4, which leaves the first 1/4.
      mix(*d.motion, d.seconds, d.weight / before, pose);
      // Values can't be mixed, so a driver writes its own only if it weighs at least as much as
      // all before it together.
      if (d.weight * 2 >= before) writeValues(*d.motion, d.seconds, 1);
    }
  }
  write(pose);
  if (!pose.empty()) numbers_.settle();
}

void Animator::drive(const Motion& motion, float seconds, float weight) {
  // stepAll() reaches only shown animators, so a hidden one is posed at once, and fully, whatever
  // the weight.
  if (!isShown()) return sample(motion, seconds);
  drivers_.push_back({const_cast<Motion*>(&motion), seconds, weight});
}

void Animator::sample(const Motion& motion, float seconds) {
  std::vector<BonePlace> pose;
  mix(motion, seconds, 1, pose);
  write(pose);
  writeValues(motion, seconds, 1);
}

void Animator::write(const std::vector<BonePlace>& pose) {
  for (size_t i = 0; i < pose.size(); ++i)
    if (SceneObject* bone = bones_[i].object)
      bone->setPlace(pose[i].position, pose[i].rotation, pose[i].scale);
}

void Animator::writeValues(const Motion& motion, float seconds, float weight) {
  if (motion.values.empty()) return;
  const Bound& bound = bind(motion);
  for (size_t i = 0; i < motion.values.size(); ++i)
    if (const SceneObject* target = bound.targets[i])
      numbers_.set(*target, motion.values[i].value, motion.numberAt(motion.values[i], seconds) * weight);
}

// --- Being there

void Animator::onShown() { shownAnimators.push_back(this); }
void Animator::onHidden() {
  std::erase_if(shownAnimators, [this](const Ref<Animator>& a) { return !a || a == this; });
}
void Animator::onDestroyed() { drivers_.clear(); }

}  // namespace engine
