/*
 * Turns the written events of each unit into two stored files, one of events and one of sounds.
 * For each text a Maker follows the chain of "like", goes through the states of the unit's
 * controller, reads the clip of each state from the nearest text that tells of it, fills in what
 * goes without saying and checks the names used. A mistake is noted in problems with its file and
 * line and the work goes on, so the files are added to the library even then. Each text gets a
 * Maker of its own, and nothing but problems and the library is shared between them.
 */
#include "event_maker.h"

#include <algorithm>
#include <charconv>
#include <set>

#include "core/enums/animation.h"
#include "core/enums/stages.h"
#include "core/util/layers.h"
#include "engine/asset/assets.h"
#include "engine/audio/audio_clip.h"
#include "engine/effect/particle_system.h"
#include "engine/model/motion.h"
#include "engine/object/plain_reader.h"
#include "event_file.h"

using namespace engine;

namespace pack {

namespace {

// --- What rules can't do without

struct Need {
  // Whether the rule applies to the event at all; only then is isMet asked, and what is reported
  // if it says no.
  bool (*isOf)(const UnitEvent&);
  bool (*isMet)(const UnitEvent&);
  std::string_view what;
};

template <eBehaviour behaviour>
bool does(const UnitEvent& event) {
  return event.behaviour == behaviour;
}

// Tested by eventOf after the defaults are filled in, so an event with projectiles and no
// behaviour of its own already counts as a Projectile here. The rules for "for" compare frames:
// without it endFrame isn't behind frame.
constexpr Need kNeeds[] = {
    {[](const UnitEvent& e) { return Utility::IsAnyMeleeAttack(e.behaviour); },
     [](const UnitEvent& e) { return e.atkRange > 0 || e.hitBoxSize != Vec3{}; },
     "an attack needs a \"range\" or a \"boxSize\""},
    {does<eBehaviour::Projectile>, [](const UnitEvent& e) { return !e.projectiles.empty(); },
     "there are no \"projectiles\" to fire"},
    {does<eBehaviour::StepForward>,
     [](const UnitEvent& e) { return e.endFrame > e.frame && e.stepForwardDist != 0; },
     "a step needs a \"distance\" and the time that it takes: \"for\""},
    {does<eBehaviour::ChangeColor>, [](const UnitEvent& e) { return e.endFrame > e.frame; },
     "a change of colour needs the time that it takes: \"for\""},
    {does<eBehaviour::Jump>, [](const UnitEvent& e) { return e.jumpPower > 0; },
     "a jump needs a \"jumpPower\""}};

// Clips of heroes that actions leave at their cut frame, or do their work there.
constexpr eAnimation kCutClips[] = {eAnimation::Attack01,
                                    eAnimation::Attack02,
                                    eAnimation::Attack03,
                                    eAnimation::UpperAttack01,
                                    eAnimation::Dash,
                                    eAnimation::BackDash,
                                    eAnimation::Brandish,
                                    eAnimation::RushAttack,
                                    eAnimation::RushAttackRepeat,
                                    eAnimation::CastingBuff,
                                    eAnimation::CloneRushAttack,
                                    eAnimation::PrepareGestureSkill03};

// Heroes with an attack that waits for a moment of some clip.
constexpr ePlayerCharType kHolders[] = {
    ePlayerCharType::Brivet,  ePlayerCharType::Quenra, ePlayerCharType::Fenwye,
    ePlayerCharType::Lisvane, ePlayerCharType::Zarova, ePlayerCharType::Tavik,
    ePlayerCharType::Ulvina,  ePlayerCharType::Kaelor, ePlayerCharType::Dresny};

template <class List, class T>
bool isIn(const List& list, const T& value) {
  return std::find(std::begin(list), std::end(list), value) != std::end(list);
}

// --- One unit

class Maker {
 public:
  Maker(const EventText& text, const std::deque<EventText>& all,
        const std::function<bool(int32_t)>& hasEffect, Library& library, Problems& problems)
      : hasEffect_(hasEffect), library_(library), problems_(problems) {
    // Fills texts_ with at least the unit's own text, which make and clipOf take as its front.
    findTexts(text, all);
    // "Tavik_G" gives "Tavik"; a name without "_" stays whole.
    const std::string name = text.name.substr(0, text.name.rfind('_'));  // without the "_G" of the battle
    // Only names with "_G" can be heroes, and hero_ stays empty if the enum doesn't know the name.
    // The rules for cuts and holds are then skipped.
    if (text.name.ends_with("_G")) hero_ = enumValue<ePlayerCharType>(name);
    // The full name goes first, and the shorter one counts only if that gave no model. With
    // neither, model_ stays null and bones aren't looked up.
    for (const std::string& model : {text.name, name})
      if (Item* item = library.find(model, TemplateAsset::kAssetKind, text.bundle); item && !model_)
        model_ = library.buildTemplateOf(*item);
  }

  std::vector<UnitClip> make() {
    const EventText& own = *texts_.front();
    Item* item = library_.find(own.name, Controller::kAssetKind, own.bundle);
    const auto* controller = item ? static_cast<const Controller*>(library_.open(*item)) : nullptr;
    if (!controller) {
      // Without a controller there are no states to go through, so the unit gets files with no
      // clips.
      fail(own, own.json, fillIn("there is no controller \"{0}\"", own.name));
      return {};
    }
    // Only the unit's own text is checked for keys; those that it is like are checked in their own
    // turn.
    checkKeys(own, *controller);
    std::vector<UnitClip> clips;
    // A state without events still gives a clip, but one without a motion gives none.
    for (const Controller::State& state : controller->states)
      if (state.motion) clips.push_back(clipOf(state, *controller));
    checkSharedMotions(own, clips);
    const auto holds = [](const UnitClip& clip) { return clip.timingHoldFrame > 0; };
    // The "hold" may stand in whichever clip; one of them is enough.
    if (hero_ && isIn(kHolders, *hero_) && std::none_of(clips.begin(), clips.end(), holds))
      fail(own, own.json, fillIn("{0} waits for a \"hold\" of some clip", enumName(*hero_)));
    return clips;
  }

 private:
  void fail(const EventText& text, const Json& where, std::string what) {
    problems_.push_back({text.file, where.line(), std::move(what)});
  }

  // This one, the one that it is like, and so on.
  void findTexts(const EventText& text, const std::deque<EventText>& all) {
    texts_ = {&text};
    // The own text stays in front and each further one is less near, so searches from the front
    // let a unit override what it is like. The chain ends at a name that isn't found in the same
    // bundle or at a text that it already has; what was found until then is still used.
    while (texts_.back()->json.has("like")) {
      const EventText& last = *texts_.back();
      const Json& name = last.json["like"];
      const auto next = std::find_if(all.begin(), all.end(), [&](const EventText& other) {
        return other.bundle == text.bundle && other.name == name.string();
      });
      if (next == all.end()) return fail(last, name, fillIn("there are no events of \"{0}\"", name.text()));
      if (isIn(texts_, &*next)) return fail(last, name, "leads back to itself");
      texts_.push_back(&*next);
    }
  }

  void checkKeys(const EventText& text, const Controller& controller) {
    for (const auto& [key, value] : text.json.members())
      if (!isIn(std::array{"like", "kinds", "clips", "note"}, key))
        fail(text, value, fillIn("unknown key \"{0}\" of events", key));
    // Members can hold the same key twice, which a lookup by name wouldn't show.
    std::set<std::string_view> seen;
    for (const auto& [state, clip] : text.json["clips"].members()) {
      if (!controller.state(state)) fail(text, clip, fillIn("the controller has no state \"{0}\"", state));
      if (!seen.insert(state).second) fail(text, clip, fillIn("\"{0}\" stands here twice", state));
    }
  }

  // Units know the events of a motion by the first state that plays it.
  void checkSharedMotions(const EventText& text, const std::vector<UnitClip>& clips) {
    for (UnitClip clip : clips) {
      // Finds the clip itself if it is the first with its motion; that one then equals itself and
      // passes.
      const auto first = std::find_if(clips.begin(), clips.end(),
                                      [&](const UnitClip& other) { return other.clipName == clip.clipName; });
      // The copy takes the first one's state name, since the names would otherwise make the bytes
      // differ. If "Attack01" and "Attack02" play one motion with different events, the problem is
      // reported at "Attack02".
      const std::string state = std::exchange(clip.stateName, first->stateName);
      // Comparing the stored bytes covers all that goes into the files, with no comparison of
      // single fields.
      const bool isSame =
          eventBytes({clip}) == eventBytes({*first}) && soundBytes({clip}) == soundBytes({*first});
      // Differences that come from a text that this one is like aren't reported here.
      if (const Json& json = text.json["clips"]; !isSame && json.has(state))
        fail(text, json[state],
             fillIn("{0} plays the motion of {1}, whose events count for both", state, first->stateName));
    }
  }

  // The text that tells of that state; none when nobody does.
  const EventText* textOf(const std::string& state) const {
    const auto text = std::find_if(texts_.begin(), texts_.end(),
                                   [&](const EventText* other) { return other->json["clips"].has(state); });
    return text == texts_.end() ? nullptr : *text;
  }

  UnitClip clipOf(const Controller::State& state, const Controller& controller) {
    UnitClip clip;
    clip.stateName = state.name;
    clip.clipName = state.motion->name;
    // Set before the text is read, as timeOf and framesOf measure by this motion.
    motion_ = state.motion.get();
    clip.endFrame = framesOf(motion_->length);
    std::string name = state.name;
    const EventText* text = textOf(name);
    // A state that no text tells of takes the events of the first other state with the same motion
    // that has some. name changes along with it, because the lookup below needs the name under
    // which they stand.
    for (const Controller::State& other : controller.states)
      if (!text && other.motion == state.motion && textOf(other.name)) text = textOf(name = other.name);
    // Nobody tells of this motion: the lookup below finds nothing and the clip stays without
    // events, but problems still need a text to point at.
    if (!text) text = texts_.front();
    const Json& json = text->json["clips"][name];
    // A name must be shorter than the fixed field, so that at least one zero byte ends it.
    if (clip.clipName.size() >= aniEvents::kNameSize)
      fail(*text, json, fillIn("the name of the clip \"{0}\" is too long", clip.clipName));

    // Times are turned into frames at once. Only the state name and the two names of the motion's
    // clip come from the controller; the rest is what the keys say.
    for (const auto& [key, value] : json.members())
      if (key == "cut")
        clip.cutFrame = timeOf(*text, value);
      else if (key == "hold")
        clip.timingHoldFrame = timeOf(*text, value);
      else if (key == "turns")
        read(*text, value, clip.rotateToTarget);
      else if (key == "events")
        for (const Json* event : listOf(value)) clip.events.push_back(eventOf(*text, *event));
      else if (key != "note")
        fail(*text, value, fillIn("unknown key \"{0}\" of a clip", key));
    // A cut of 0 counts as missing. If the clip has no text at all, the problem points at the
    // whole text instead.
    if (const auto animation = enumValue<eAnimation>(state.name);
        hero_ && animation && isIn(kCutClips, *animation) && clip.cutFrame <= 0)
      fail(*text, json.isNull() ? text->json : json,
           fillIn("{0} needs a \"cut\", where the next action may begin", state.name));

    // Events may be written in any order. soundBytes needs them sorted by frame to merge sounds,
    // and events of one frame keep their written order.
    std::stable_sort(clip.events.begin(), clip.events.end(),
                     [](const UnitEvent& a, const UnitEvent& b) { return a.frame < b.frame; });
    // Ids are places in the sorted list, so they can't be given while reading.
    for (size_t i = 0; i < clip.events.size(); ++i) clip.events[i].id = static_cast<int32_t>(i);
    return clip;
  }

  // --- Times: seconds, or "60%" of the clip

  float framesOf(float seconds) const { return seconds * motion_->frameRate; }

  float timeOf(const EventText& text, const Json& json) {
    // Stays -1 when nothing can be read, which the range check below then reports.
    float number = -1;
    if (const std::string& share = json.string(); share.ends_with('%')) {
      const char* end = share.data() + share.size() - 1;
      // The number has to reach right up to the percent sign: "6x%" is refused, and so is "%"
      // alone, which leaves the -1 untouched.
      if (std::from_chars(share.data(), end, number).ptr != end) number = -1;
      // "60%" of a clip of 1.5 s is 0.9 s, which makes 27 frames at 30 a second.
      number = number * motion_->length / 100;
    } else if (json.isNumber()) {
      number = static_cast<float>(json.number());
    } else {
      fail(text, json, "should be seconds, or a share of the clip such as \"60%\"");
      return 0;
    }
    // Written as a negation so that a number that is NaN is refused, too.
    if (!(number >= 0 && number <= motion_->length))
      fail(text, json, fillIn("lies outside of the clip, which takes {0} s", motion_->length));
    return framesOf(number);
  }

  // --- Events

  UnitEvent eventOf(const EventText& text, const Json& json) {
    UnitEvent event;
    float frames = 0;  // that it takes
    apply(text, json, event, frames, 0);
    // The time has to stand in the event itself; one that comes from its kind isn't enough.
    if (!json.has("at")) fail(text, json, "an event needs its time: \"at\"");
    // Only after apply, because "for" may be read before "at". Attacks keep their end in
    // atkEndFrame, all others in endFrame.
    if (frames > 0) {
      (Utility::IsAnyAttack(event.behaviour) ? event.atkEndFrame : event.endFrame) = event.frame + frames;
      // The small allowance is for rounding, so that an event may end exactly with its clip.
      if (event.frame + frames > framesOf(motion_->length) + 1e-3f) fail(text, json, "ends behind its clip");
    }

    // What goes without saying
    if (event.behaviour == eBehaviour::None && !event.projectiles.empty())
      event.behaviour = eBehaviour::Projectile;
    // Also replaces a direction that the text gives.
    if (event.behaviour == eBehaviour::Projectile) event.atkDirection = eAttackDirection::Skip;
    if (event.atkDirAngle > 0 && event.atkDirection == eAttackDirection::Around)
      event.atkDirection = eAttackDirection::Angle;
    // Without a range of its own, an event sees as far as it hits: range 2 and a box at z 1 that
    // is 3 deep give max(2, 1 + 1.5) = 2.5.
    if (event.visionRange <= 0)
      event.visionRange = std::max(event.atkRange, event.hitBoxPosition.z + event.hitBoxSize.z / 2);
    event.UseCameraSetting = event.CameraDistance != Vec3{};

    for (const Need& need : kNeeds)
      if (need.isOf(event) && !need.isMet(event)) fail(text, json, std::string(need.what));
    // An id of 0 means no effect and needs no check.
    if (event.hitEffectId > 0 && !hasEffect_(event.hitEffectId))
      fail(text, json, fillIn("there is no CommonEffect {0}", event.hitEffectId));
    checkBone(text, json, event.hitBoxBoneName);
    return event;
  }

  // First what its kind says, then what it says itself.
  void apply(const EventText& text, const Json& json, UnitEvent& event, float& frames, size_t depth) {
    if (const Json& kind = json["kind"]; !kind.isNull()) {
      // The search starts at the unit's own text, even for events that come from a text it is
      // like. So a unit can restate a kind and change the inherited events that use it. Circles
      // are found by depth alone: nine kinds may lead on to each other, and a tenth is reported as
      // one.
      const auto owner = std::find_if(texts_.begin(), texts_.end(), [&](const EventText* other) {
        return other->json["kinds"].has(kind.string());
      });
      if (owner == texts_.end())
        fail(text, kind, fillIn("there is no kind \"{0}\"", kind.text()));
      else if (depth > 8)
        fail(text, kind, "leads back to itself");
      else
        apply(**owner, (*owner)->json["kinds"][kind.string()], event, frames, depth + 1);
    }
    // Runs after the kind, so these values replace those of the kind, lists as a whole. Shares
    // such as "60%" in a kind are measured anew for each clip, and for "for" they mean a share of
    // the whole clip, not of what is left behind "at".
    for (const auto& [key, value] : json.members())
      if (key == "at")
        event.frame = timeOf(text, value);
      else if (key == "for")
        frames = timeOf(text, value);
      else if (key == "pause")  // of the fight, whose frames are always 30 a second
        read(text, value, event.pauseFrame), event.pauseFrame *= 30;
      else if (key == "projectiles")
        readList(text, value, event.projectiles);
      else if (key == "effects")
        readList(text, value, event.effects);
      else if (key == "sounds")
        readList(text, value, event.sounds);
      else if (key == "voices")
        readList(text, value, event.voices);
      else if (key != "kind" && key != "note")
        readField(text, key, value, static_cast<AniEventFields&>(event));
  }

  static std::vector<const Json*> listOf(const Json& json) {  // what stands alone is a list, too
    std::vector<const Json*> list;
    // Pointers into the text's own Json, which has to outlive the list.
    for (const Json& item : json.items()) list.push_back(&item);
    return json.isArray() ? list : std::vector{&json};
  }

  // A text is the name alone.
  template <class Record>
  void readList(const EventText& text, const Json& json, std::vector<Record>& list) {
    // The list may already hold what the kind gave, and the event's own list takes its place
    // instead of adding to it.
    list.clear();
    for (const Json* item : listOf(json)) {
      Record& record = list.emplace_back();
      if (item->isObject())
        for (const auto& [key, value] : item->members()) readField(text, key, value, record);
      else
        readFirst(text, *item, record);
      // The type of the record picks the overload, and some of these also fill in fields that
      // follow from others.
      check(text, *item, record);
    }
  }

  template <class T>
  void read(const EventText& text, const Json& json, T& value) {
    PlainReader reader;
    readValue(json, value, reader);
    // The reader knows the line of an error but not the file, which is added here.
    for (ContentError& error : reader.errors)
      problems_.push_back({text.file, error.line, std::move(error.what)});
  }
  template <class Record>
  void readFirst(const EventText& text, const Json& json, Record& record) {
    bool isFirst = true;
    // The order in visitFields decides which field a bare text sets: moving another field to the
    // front would change what such texts mean.
    Record::visitFields(
        [&](std::string_view, auto& field) {
          if (std::exchange(isFirst, false)) read(text, json, field);
        },
        record);
  }
  template <class Record>
  void readField(const EventText& text, const std::string& key, const Json& json, Record& record) {
    // "note" is accepted everywhere and read nowhere.
    bool isKnown = key == "note";
    Record::visitFields(
        [&](std::string_view name, auto& field) {
          if (name == key) isKnown = true, read(text, json, field);
        },
        record);
    if (!isKnown) fail(text, json, fillIn("unknown key \"{0}\"", key));
  }

  // --- What they name

  void check(const EventText& text, const Json& json, AniProjectileFields& projectile) {
    checkAsset(text, json, projectile.path, TemplateAsset::kAssetKind, "projectile");
    checkBone(text, json, projectile.boneName);
    // Derived from the rotation, so whatever the text says for the flag itself is replaced.
    projectile.useAddRotOnFire = projectile.addedRotOnFire != Vec3{};
  }
  void check(const EventText& text, const Json& json, const AniEffectFields& effect) {
    checkAsset(text, json, effect.path, TemplateAsset::kAssetKind, "effect");
    Item* item = library_.find(effect.path, TemplateAsset::kAssetKind, "effect");
    const SceneObject* root = item ? library_.buildTemplateOf(*item) : nullptr;
    // Only the root object is asked for its ParticleSystem. A missing template was already
    // reported above and isn't reported twice.
    if (root && !root->get<ParticleSystem>())
      fail(text, json, fillIn("{0} has no ParticleSystem to play", effect.path));
    checkBone(text, json, effect.boneName);
  }
  void check(const EventText& text, const Json& json, const AniSoundFields& sound) {
    checkAsset(text, json, sound.path, AudioClip::kAssetKind, "sound");
  }
  void check(const EventText&, const Json&, AniVoiceFields& voice) {
    // The type follows from the voice that is named; if both are given, the monster wins.
    if (voice.VoiceSupporter != eVOICESUPPORTER::None) voice.CharType = eCharacterType::Supporter;
    if (voice.VoiceMonster != eVOICEMONSTER::None) voice.CharType = eCharacterType::Monster;
  }

  void checkAsset(const EventText& text, const Json& json, const std::string& name, std::string_view kind,
                  const char* bundle) {
    if (!library_.find(name, kind, bundle))
      fail(text, json, fillIn("there is no {0} \"{1}:{2}\"", kind, bundle, name));
    // Runs even if the asset is missing, so that both problems show at once.
    checkCommas(text, json, name);
  }
  void checkBone(const EventText& text, const Json& json, const std::string& name) {
    // An empty name and "None" both mean no bone. Without a model only the commas are checked.
    if (model_ && !name.empty() && name != "None" && !model_->findInTree(name))
      fail(text, json, fillIn("{0} has no bone \"{1}\"", model_->name, name));
    checkCommas(text, json, name);
  }
  void checkCommas(const EventText& text, const Json& json, const std::string& name) {
    // The stored form joins the parts of a record with commas, so one inside of a name would shift
    // all parts behind it.
    if (name.find(',') != std::string::npos) fail(text, json, fillIn("\"{0}\" can't have a comma", name));
  }

  const std::function<bool(int32_t)>& hasEffect_;
  Library& library_;
  Problems& problems_;
  std::vector<const EventText*> texts_;
  // Empty for all units that aren't heroes of a battle.
  std::optional<ePlayerCharType> hero_;
  const SceneObject* model_ = nullptr;  // null where several units share the text
  const Motion* motion_ = nullptr;      // of the clip that is being read
};

}  // namespace

void makeEvents(const std::deque<EventText>& texts, const std::function<bool(int32_t)>& hasEffect,
                Library& library, Problems& problems) {
  for (const EventText& text : texts) {
    const std::vector<UnitClip> clips = Maker(text, texts, hasEffect, library, problems).make();
    // "Tavik_G" gives "Tavik_G.bytes" with the events and "Tavik_G_snd.bytes" with the sounds,
    // both in the bundle of the text.
    for (const auto& [ending, bytes] :
         {std::pair(".bytes", eventBytes(clips)), std::pair("_snd.bytes", soundBytes(clips))})
      library.add({text.bundle, std::string(FileAsset::kAssetKind), text.name + ending, text.file,
                   std::make_shared<const std::string>(bytes)});
  }
}

}  // namespace pack
