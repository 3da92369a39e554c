// Reads event files. A file is read whole before anything is made of it: whatever is wrong in it, the unit
// has no animations then, and nothing else happens.

#include <charconv>

#include "assets/ResourceMgr.h"
#include "assets/audio/SoundManager.h"
#include "battle/projectiles/Projectile.h"
#include "battle/unit/AniEvent.h"
#include "battle/world/factory.h"
#include "core/util/binary.h"
#include "core/util/numbers.h"
#include "core/util/scene_objects.h"
#include "core/util/texts.h"

namespace {

using Texts = AniEventFields::Texts;

// --- Values that are stored as texts

std::optional<Vec3> vectorOf(std::string_view text) {
  // "1|0.5|-2" becomes (1, 0.5, -2), while "1|2" gives nothing. The size is tested first, since
  // the three accesses after it need it; a fourth number would be ignored.
  const std::vector<std::string> numbers = split(text, '|');
  Vec3 v;
  const bool isVector = numbers.size() >= 3 && Utility::SafeTryParse(numbers[0], v.x) &&
                        Utility::SafeTryParse(numbers[1], v.y) && Utility::SafeTryParse(numbers[2], v.z);
  return isVector ? std::optional(v) : std::nullopt;
}

constexpr std::pair<std::string_view, std::string_view> kColorNames[] = {
    {"aqua", "#00FFFF"},    {"black", "#000000"},    {"blue", "#0000FF"},      {"brown", "#A52A2A"},
    {"cyan", "#00FFFF"},    {"darkblue", "#00008B"}, {"fuchsia", "#FF00FF"},   {"gray", "#808080"},
    {"green", "#008000"},   {"grey", "#808080"},     {"lightblue", "#ADD8E6"}, {"lime", "#00FF00"},
    {"magenta", "#FF00FF"}, {"maroon", "#800000"},   {"navy", "#000080"},      {"olive", "#808000"},
    {"orange", "#FFA500"},  {"purple", "#800080"},   {"red", "#FF0000"},       {"silver", "#C0C0C0"},
    {"teal", "#008080"},    {"yellow", "#FFFF00"}};

// White for what is no colour.
Color colorOf(std::string_view text) {
  // A name is swapped for its hex text and then takes the same path as any other. The loop may run
  // on, because a text with "#" equals no name in the table.
  for (const auto& [name, color] : kColorNames)
    if (equalIgnoringCase(text, name)) text = color;
  if (!text.starts_with('#')) return {};
  std::string digits(text.substr(1));
  // Doubles each digit in place: "1AF" becomes "11AF", then "11AAF", then "11AAFF". The step of 2
  // jumps over the digit just inserted.
  if (digits.size() == 3 || digits.size() == 4)
    for (size_t i = 0; i < digits.size(); i += 2) digits.insert(i, 1, digits[i]);
  // Six digits have no alpha, so they become opaque: "11AAFF" turns into "11AAFFFF".
  if (digits.size() == 6) digits += "FF";
  uint32_t color = 0;
  const char* end = digits.data() + digits.size();
  // Parsing must reach the end, so a single character that is no hex digit makes the whole colour
  // white. Eight hex digits just fill the 32 bits, so nothing can overflow.
  if (digits.size() != 8 || std::from_chars(digits.data(), end, color, 16).ptr != end) return {};
  // The shift binds before the mask. For 11AAFFFF, part(24) takes 0x11, which is 17, and gives 17
  // / 255, about 0.067.
  const auto part = [color](int32_t shift) { return static_cast<float>(color >> shift & 0xFF) / 255; };
  return {part(24), part(16), part(8), part(0)};
}

// --- The bytes. What can't be read spoils all that follows, so one asks at the end.

class File {
 public:
  explicit File(std::string_view bytes)
      : bytes_(reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()) {}

  // Has to be the first thing read from a file, as the transfer functions choose their fields by
  // it.
  int32_t version = 0;
  bool isSound() const { return at_ != Utility::kPastEnd; }
  // Stricter than isSound: bytes left over after the last clip count as damage, too.
  bool isReadWhole() const { return at_ == bytes_.size(); }

  // The comma fold reads from left to right, so the order of the arguments is the order of the
  // bytes.
  template <class... Fields>
  void operator()(Fields&... fields) {
    (read(fields), ...);
  }
  void name(std::string& text) {
    text = Utility::ToString(bytes_, at_, aniEvents::kNameSize);
    // Cuts at the first zero. Without one, find gives npos and the smaller size keeps all 64
    // bytes.
    text.resize(std::min(text.find('\0'), text.size()));
  }
  // Appends to the list. The count comes from the file, so the loop ends at the first failed read
  // instead of filling the list up to a damaged number; a negative count reads nothing.
  void texts(int32_t count, Texts& list) {
    for (int32_t i = 0; i < count && isSound(); ++i) read(list.emplace_back());
  }
  void clip(AniClipFields& clip, int32_t size) {  // later versions may add to it
    if (size < aniEvents::kClipSize) return spoil();
    AniClipFields::transfer(*this, clip);
    // Skips what goes beyond the known record: a size of 160 leaves 16 bytes to pass over, so that
    // the number of events is read from the right place.
    Utility::Take(bytes_, at_, static_cast<size_t>(size - aniEvents::kClipSize));
  }

 private:
  void spoil() { at_ = Utility::kPastEnd; }

  template <class T>
  void read(T& value) {
    value = Utility::ToNumber<T>(bytes_, at_);
  }
  void read(bool& value) { value = Utility::ToBool(bytes_, at_); }
  void read(std::string& text) {
    const int32_t length = Utility::ToInt32(bytes_, at_);
    text = Utility::ToString(bytes_, at_, length);
  }
  // A text that is no vector spoils the whole file, whereas a bad colour merely turns white. In
  // the class Text a bad vector costs only its own part.
  void read(Vec3& v) {
    std::string text;
    read(text);
    if (const auto vector = vectorOf(text))
      v = *vector;
    else
      spoil();
  }
  void read(Color& color) {
    std::string text;
    read(text);
    color = colorOf(text);
  }
  void read(Texts& list) {
    int32_t count = 0;
    read(count);
    texts(count, list);
  }

  Utility::Bytes bytes_;
  size_t at_ = 0;
};

// The fields go straight into the event that the unit will keep. Projectiles and effects wait as
// texts, because making them creates scene objects, and that may begin only when both files have
// proved readable.
struct StoredEvent {
  AniEventPtr event = std::make_shared<sAniEvent>();
  Texts projectiles, effects;

  static int32_t clipSize(int32_t stored) { return stored; }
  void read(File& file) { AniEventFields::transfer(file, *event, projectiles, effects); }
};

// Derives from the fields, so that transfer can fill id and frame through *this.
struct StoredSounds : AniSoundsFields {
  Texts sounds, voices;

  static int32_t clipSize(int32_t) { return aniEvents::kClipSize; }  // whatever it says
  void read(File& file) { transfer(file, *this, sounds, voices); }
};

template <class Stored>
struct StoredClip : AniClipFields {
  std::vector<Stored> events;
};

// Both files are laid out alike.
template <class Stored>
bool readClips(const FileAsset& asset, std::vector<StoredClip<Stored>>& clips) {
  File file(asset.bytes());
  int32_t count = 0;
  file(file.version, count);
  // Both loops ask isSound at each step, so a damaged count can't go on adding clips or events
  // once the bytes have run out.
  for (int32_t i = 0; i < count && file.isSound(); ++i) {
    StoredClip<Stored>& clip = clips.emplace_back();
    int32_t size = 0, events = 0;
    file(size);
    file.clip(clip, Stored::clipSize(size));
    file(events);
    for (int32_t e = 0; e < events && file.isSound(); ++e) clip.events.emplace_back().read(file);
  }
  if (!file.isReadWhole()) log::error("The events in {0} are damaged", asset.name);
  return file.isReadWhole();
}

// Every sound belongs to an event, so no clip has more of them than events.
template <class Clips, class SoundClips>
bool fitTogether(const Clips& clips, const SoundClips& soundClips) {
  // A state without a clip counts as 0 events and may have no sounds. Without any sound clips the
  // answer is true, on which ReadFiles relies when there is no file of sounds.
  return std::all_of(soundClips.begin(), soundClips.end(), [&](const auto& sounds) {
    const auto clip = std::find_if(clips.begin(), clips.end(),
                                   [&](const auto& c) { return c.stateName == sounds.stateName; });
    return sounds.events.size() <= (clip == clips.end() ? 0 : clip->events.size());
  });
}

// --- One thing of an event, a text with commas. What it lacks at its end keeps its default.

class Text {
 public:
  explicit Text(std::string_view stored)
      : Text(split(replaceAll(stored, "/Resources.AssetBundle/", ""), ',')) {}

  // Must stay declared before values_: members are initialised in this order, and the size has to
  // be taken before the vector is moved away.
  const size_t parts;
  bool isSound = true;

  template <class... Fields>
  void operator()(Fields&... fields) {
    ((at_ < parts ? read(values_[at_++], fields) : void()), ...);
  }

 private:
  explicit Text(std::vector<std::string> values) : parts(values.size()), values_(std::move(values)) {}

  void read(const std::string& text, std::string& value) { value = text; }
  // Only this exact spelling is true; anything else is false and doesn't count as an error.
  void read(const std::string& text, bool& value) { value = text == "True"; }
  // &= keeps an earlier failure, so one bad number condemns the whole text even if later ones can
  // be read.
  void read(const std::string& text, float& value) { isSound &= Utility::SafeTryParse(text, value); }
  void read(const std::string& text, int32_t& value) {
    const auto number = parseInt32(text);
    isSound &= number.has_value();
    value = number.value_or(0);
  }
  void read(const std::string& text, Vec3& value) {
    const auto vector = vectorOf(text);
    isSound &= vector.has_value();
    value = vector.value_or(Vec3());
  }
  template <NamedEnum E>
  void read(const std::string& text, E& value) {
    int32_t number = 0;
    read(text, number);
    value = static_cast<E>(number);
  }

  std::vector<std::string> values_;
  size_t at_ = 0;
};

// None for a text that is no such thing.
template <class Record, class... Event>
std::optional<Record> recordOf(std::string_view stored, size_t leastParts, Event&... event) {
  // A record may have from leastParts to kParts parts: an effect 5 to 10, a voice exactly 3.
  // Values that belong to the event are written even if the result is none, so a caller has to
  // pass copies.
  Text text(stored);
  Record record;
  Record::transfer(text, record, event...);
  const bool isRecord = text.isSound && text.parts >= leastParts && text.parts <= Record::kParts;
  if (!isRecord) log::warn("An event has a part that can't be read: \"{0}\"", stored);
  return isRecord ? std::optional(std::move(record)) : std::nullopt;
}

// --- What an event needs for its happening

void loadProjectile(sAniEvent& event, sProjectileInfo& slot, std::string_view stored) {
  // A copy, so that a text which can't be read leaves the event untouched. It starts with the
  // event's values: with 10 parts there is no pauseFrame, and the event's own comes back
  // unchanged.
  struct {
    float visionRange, atkRatio, pauseFrame;
    int32_t hitEffectId;
  } attack{event.visionRange, event.atkRatio, event.pauseFrame, event.hitEffectId};
  auto fields = recordOf<AniProjectileFields>(stored, 10, attack);
  if (!fields) return;
  // With several projectiles the last readable one decides these values for the event.
  event.visionRange = attack.visionRange;
  event.atkRatio = attack.atkRatio;
  event.pauseFrame = attack.pauseFrame;
  event.hitEffectId = attack.hitEffectId;
  event.hitDir = eHitDirection::None;
  event.atkDirection = eAttackDirection::Skip;
  // Has to come before the move, which takes the path out of fields. The assignment after it fills
  // only the inherited fields and leaves slot.projectile alone.
  slot.projectile = GameSupport::CreateProjectile(fields->path);
  static_cast<AniProjectileFields&>(slot) = std::move(*fields);
}

void loadEffect(sAniEffect& slot, std::string_view stored, SceneObject* player) {
  auto fields = recordOf<AniEffectFields>(stored, 5);
  if (!fields) return;
  SceneObject* effect = ResourceMgr::Instantiate("effect", fields->path, /*inactiveLoad=*/true);
  slot.ps = effect ? effect->get<ParticleSystem>() : nullptr;
  // The slot stays in the event's list without a particle system, which is why the code that
  // plays, hides or releases effects asks for ps first.
  if (!slot.ps) return destroy(effect);
  static_cast<AniEffectFields&>(slot) = std::move(*fields);
  // The parent comes first, because the transform that is reset next is relative to it.
  effect->setParent(player, /*keepWorld=*/false);
  Utility::InitTransform(effect, /*useLocalScale=*/true);
}

void loadSound(sSndEffect& slot, std::string_view stored) {
  // An empty text is passed over without the warning that recordOf would log. The slot then keeps
  // its empty name, and PlaySound skips it.
  auto fields = stored.empty() ? std::nullopt : recordOf<AniSoundFields>(stored, 1);
  if (!fields) return;
  static_cast<AniSoundFields&>(slot) = std::move(*fields);
  // The clip is registered under the same name that PlaySound later asks for, so both have to come
  // from slot.name.
  slot.name = Utility::GetNameFromPath(slot.path);
  Utility::DeleteExt(slot.name);
  if (SoundManager* sounds = SoundManager::Instance())
    sounds->AddAudioClip(slot.name, slot.path, slot.volume);
}

void loadVoice(sVoice& slot, std::string_view stored) {
  if (stored.empty()) return;
  if (auto fields = recordOf<AniVoiceFields>(stored, 3)) static_cast<AniVoiceFields&>(slot) = *fields;
}

AniEventPtr makeEvent(StoredEvent& stored, SceneObject* player) {
  sAniEvent& event = *stored.event;
  // Counted before the spares are added, so projectiles is longer than projectileSize whenever
  // there are any.
  event.projectileSize = static_cast<int32_t>(stored.projectiles.size());
  // The spare one flies when the event comes again before the last has landed.
  if (!stored.projectiles.empty())
    stored.projectiles.insert(stored.projectiles.end(), Utility::ADDED_PROJECTILE_COUNT,
                              std::string(stored.projectiles.back()));
  for (const std::string& text : stored.projectiles)
    loadProjectile(event, event.projectiles.emplace_back(), text);
  for (const std::string& text : stored.effects) loadEffect(event.effects.emplace_back(), text, player);
  // Taken after the projectiles, since loadProjectile may have replaced atkRatio.
  event.originalAtkRatio = event.atkRatio;
  return stored.event;
}

// Sounds go with what happens at their frame, unless that is an act of its own.
void addSounds(AniEvent::Events& events, const StoredSounds& stored) {
  if (stored.sounds.empty() && stored.voices.empty()) return;
  // An event that does something never takes the sounds, even at the same frame; they get an event
  // of their own, which goes to the end of the list whatever its frame.
  const auto found = std::find_if(events.begin(), events.end(), [&](const AniEventPtr& event) {
    return event->behaviour == eBehaviour::None && std::abs(event->frame - stored.frame) <= Utility::EPSILON;
  });
  AniEventPtr event = found == events.end() ? nullptr : *found;
  if (!event) {
    event = events.emplace_back(std::make_shared<sAniEvent>());
    event->id = stored.id;
    event->frame = stored.frame;
  }
  // Replaces the sounds of an earlier record at this frame, but a record with voices alone leaves
  // them in place. The same holds for the voices below.
  if (!stored.sounds.empty()) event->soundEffs.assign(stored.sounds.size(), {});
  for (size_t i = 0; i < stored.sounds.size(); ++i) loadSound(event->soundEffs[i], stored.sounds[i]);
  if (!stored.voices.empty()) event->ArrVoice.assign(stored.voices.size(), {});
  for (size_t i = 0; i < stored.voices.size(); ++i) loadVoice(event->ArrVoice[i], stored.voices[i]);
}

}  // namespace

bool AniEvent::LoadEvent(const FileAsset* aniEventFile, const FileAsset* aniSndEventFile) {
  // Comes first, so that a failure on the next line leaves the unit with no animations instead of
  // the old ones. FindMotions needs the clips that ReadFiles has stored.
  ReleaseEvents();
  if (!aniEventFile || !ReadFiles(*aniEventFile, aniSndEventFile)) return false;
  FindMotions();
  InitTransform(false);
  curAniType = eAnimation::Idle01;
  return true;
}

bool AniEvent::ReadFiles(const FileAsset& aniEventFile, const FileAsset* aniSndEventFile) {
  std::vector<StoredClip<StoredEvent>> clips;
  std::vector<StoredClip<StoredSounds>> soundClips;
  if (!readClips(aniEventFile, clips)) return false;
  if (aniSndEventFile && !readClips(*aniSndEventFile, soundClips)) return false;
  // Up to here nothing has been added to clips_. The check can fail only if there are sound clips,
  // so aniSndEventFile isn't null in the message.
  if (!fitTogether(clips, soundClips)) {
    log::error("The sounds in {0} don't belong to the events in {1}", aniSndEventFile->name,
               aniEventFile.name);
    return false;
  }
  for (StoredClip<StoredEvent>& clip : clips) {
    // Each clip is allocated by itself, so the plain pointers in clipOf_ and played stay valid
    // when the vector grows.
    sAniInfo& info = *clips_.emplace_back(std::make_unique<sAniInfo>());
    for (StoredEvent& event : clip.events) info.events.push_back(makeEvent(event, object()));
    static_cast<AniClipFields&>(info) = std::move(clip);
  }
  // Only the first clip with the state's name gets the sounds, the same one that fitTogether has
  // counted.
  for (const StoredClip<StoredSounds>& sounds : soundClips)
    for (const auto& info : clips_)
      if (info->stateName == sounds.stateName) {
        for (const StoredSounds& stored : sounds.events) addSounds(info->events, stored);
        break;
      }
  return true;
}

void AniEvent::FindMotions() {
  // One place more than Max, so that Max itself is a valid index, too.
  clipOf_.assign(static_cast<size_t>(toNumber(eAnimation::Max)) + 1, nullptr);
  for (const auto& info : clips_) {
    // A state name outside eAnimation gets no entry here, though its clip stays in clips_. If two
    // clips share a state, the first keeps the entry.
    if (const auto type = enumValue<eAnimation>(info->stateName))
      if (sAniInfo*& clip = clipOf_[static_cast<size_t>(toNumber(*type))]; !clip) clip = info.get();
    if (m_ani_ && m_ani_->controller)
      for (const Controller::State& state : m_ani_->controller->states)
        if (state.motion && state.motion->name == info->clipName && !info->motion)
          info->motion = state.motion;
    // Clips with the same clipName all point to the first of them. The search can't fail, because
    // it finds info itself at the latest.
    info->played = std::find_if(clips_.begin(), clips_.end(), [&](const auto& other) {
                     return other->clipName == info->clipName;
                   })->get();
  }
}

void AniEvent::ReleaseEvents() {
  ++run_;
  // This pointer and the two lists below refer to clips or effects that are about to go, so they
  // are emptied first.
  m_curAniInfo_ = nullptr;
  m_startAni_ = false;
  following_.clear();
  clipOf_.clear();
  // Moved out before anything is destroyed, so code that runs meanwhile finds clips_ empty and no
  // half-released events.
  const std::vector<std::unique_ptr<sAniInfo>> clips = std::exchange(clips_, {});
  for (const auto& info : clips)
    for (const AniEventPtr& event : info->events) {
      // Each effect is destroyed by hand, since PlayEffect may have taken it off the unit and it
      // wouldn't go with its parent.
      for (const sAniEffect& effect : event->effects)
        if (effect.ps) destroy(effect.ps->object());
      for (const sProjectileInfo& slot : event->projectiles)
        if (slot.projectile) destroy(slot.projectile->object());
    }
}
