/*
 * Plays the game's sounds through one audio source for each kind, plus up to three looping effects
 * with sources of their own. A sound is asked for by table number, by cached name or as a clip;
 * numbers go through FindSound() and Load() to a clip with its volume, and one-shots end in
 * playOneShot(). The player's volume counts once: either it is set on the source, or it is
 * multiplied in when the sound starts. onCreated() makes the sources before anything else uses
 * them, and several methods rely on that without a test. The cache of clips is emptied at each
 * change of scene.
 */
#include "assets/audio/SoundManager.h"

#include <cmath>
#include <random>

#include "assets/ResourceMgr.h"
#include "assets/tables/load_table.h"
#include "core/AppMgr.h"
#include "core/FSaveData.h"
#include "engine/audio/seek.h"

REGISTER_CLASS(SoundManager)

namespace {

using eSoundType = SoundManager::eSoundType;
using eVoiceType = SoundManager::eVoiceType;

// Counts names, not sounds: each name in m_dicfxLoopSndSrc_ has a source of its own, and a fourth
// gets none.
constexpr size_t kMostLoops = 3;
constexpr const char* kVoiceBundle = "voicechar01";

// Which of the player's options counts for a kind of sound.
enum class Option { None, Music, Effects, GivenEffects, Voice };

// The volume and the loop flag are what Init() gives a new source; SetDefaultVolumes() then
// overwrites the volume of those that follow an option.
struct Channel {
  float volume;  // of its source, at first
  bool loops;
  const char* group;  // of the mixer; null for none
  Option option;
};
// The place in the table is the number of the eSoundType, and Init() uses it for sources_ as well,
// so the order must be that of the enum.
constexpr Channel kChannels[] = {
    {0.4f, true, "BGM", Option::Music},         // Primary
    {0.4f, true, nullptr, Option::Music},       // Ambience
    {1, false, "FX", Option::GivenEffects},     // FX
    {1, false, "Voice", Option::Voice},         // Voice
    {1, false, "Voice", Option::None},          // Story
    {1, false, nullptr, Option::None},          // SupporterVoice
    {1, false, "Enemy", Option::Effects},       // Monster
    {0.4f, false, "Player", Option::Effects},   // Player
    {1, false, nullptr, Option::None},          // PassiveVoice
    {1, false, "UI", Option::None},             // UI
    {1, true, "DirectorBGM", Option::Music},    // DirectorBGM
    {1, false, "DirectorFX", Option::Effects},  // DirectorFX
};

const Channel* channelOf(eSoundType type) {
  // A negative number turns into a huge one by the cast, so the one comparison refuses both ends.
  const auto index = static_cast<size_t>(toNumber(type));
  return index < std::size(kChannels) ? &kChannels[index] : nullptr;
}

std::optional<eSoundType> speakerOf(eVoiceType type) {
  switch (type) {
    case eVoiceType::Character: return eSoundType::Voice;
    case eVoiceType::Supporter: return eSoundType::SupporterVoice;
    case eVoiceType::Story:
    // Monsters speak through the source of the story, so the two share its clip and volume, and
    // StopVoice() ends both.
    case eVoiceType::Monster: return eSoundType::Story;
    case eVoiceType::Passive: return eSoundType::PassiveVoice;
    case eVoiceType::None: break;
  }
  return std::nullopt;
}

float musicOption() { return FSaveData::Instance()->GetBGVolume(); }
float effectOption() { return FSaveData::Instance()->GetSEVolume(); }
float voiceOption() { return FSaveData::Instance()->GetVoiceVolume(); }

AudioClip* loadClip(std::string_view bundle, std::string_view path) {
  return ResourceMgr::LoadFromAssetBundle<AudioClip>(bundle, path);
}

void playOn(AudioSource* source, AudioClip* clip, float volume, bool loop, double from = 0) {
  // With no clip the source is left as it is, so what it plays goes on.
  if (!source || !clip) return;
  source->setClip(clip);
  source->volume = volume;
  source->loop = loop;
  from > 0 ? playFrom(*source, from) : source->play();
}

// The volumes of these sources follow the player's options themselves.
constexpr eSoundType kVoices[] = {eSoundType::Voice, eSoundType::Story, eSoundType::SupporterVoice,
                                  eSoundType::PassiveVoice};
// Ambience is not among them although it counts as music: its volume is worked out when it starts.
bool followsOption(eSoundType type) {
  return type == eSoundType::Primary || type == eSoundType::DirectorBGM || type == eSoundType::DirectorFX ||
         std::find(std::begin(kVoices), std::end(kVoices), type) != std::end(kVoices);
}

// Of a one-shot, on top of its source's volume.
float scaleOf(eSoundType type, float volume) {
  // With the voice option at 0.5 the source already stands at 0.5; multiplying again would give
  // 0.25. A monster's sound has a source at 1, so an option of 0.5 and a volume of 0.8 give a
  // scale of 0.4.
  return followsOption(type) ? volume : SoundManager::Instance()->GetVolume(type, volume);
}

// Blows are up to a halftone higher or lower each time, or a fight would rattle. What else sounds is in tune
// with the music. Their chance is their own, so that the rolls of a fight stay as they are.
float pitchOf(const AudioClip& clip) {
  constexpr std::string_view kBlows[] = {"Blow", "Hit", "Punch", "Slap", "Sweep", "Swing"};
  // The end of the clip's name decides: "SwordHit" varies, "HitSword" doesn't.
  const auto isNamed = [&clip](std::string_view kind) { return clip.name.ends_with(kind); };
  if (std::none_of(std::begin(kBlows), std::end(kBlows), isNamed)) return 1;
  static std::minstd_rand chance;
  // A twelfth of an octave either way: the factor lies between about 0.944 and 1.059.
  return std::exp2(std::uniform_real_distribution<float>(-1, 1)(chance) / 12);
}

// A song goes on where it was left: who comes home often hears all of it, and not its beginning over and
// over.
std::map<std::string, double, std::less<>> leftAt;  // seconds, by the names of clips

void remember(const AudioSource& music) {
  constexpr float kShortestSong = 60;  // seconds
  const AudioClip* song = music.clip();
  // Short pieces, those played once and those still at their beginning aren't noted. This has to
  // run before the source gets another clip or stops, as it reads the place from the source.
  if (song && music.loop && song->length() > kShortestSong && placeIn(music) > 0)
    leftAt[song->name] = placeIn(music);
}

// Null for one that has no clip either: the table can be ahead of the sounds.
SoundManager::SoundInfo complete(SoundManager::sSoundInfo info) {
  // Callers can rely on the clip being there whenever the result has a value.
  return info.clip ? SoundManager::SoundInfo(std::move(info)) : std::nullopt;
}

}  // namespace

// --- Start

void SoundManager::onCreated() {
  DontDestroyOnLoad();
  // The map belongs to the file and not to the object, so it would otherwise carry places over to
  // a new manager.
  leftAt.clear();
  AppMgr::SceneSwitching.add(this, &SoundManager::Release);
  AppMgr::LobbyLeft.add(this, &SoundManager::ClearBgmVolumeChangeAction);
  Init();
}

void SoundManager::Init() {
  for (size_t i = 0; i < sources_.size(); ++i) {
    // Sources that are already there are kept, so a second call makes no doubles.
    if (sources_[i]) continue;
    auto* source = object()->add<AudioSource>();
    source->volume = kChannels[i].volume;
    source->loop = kChannels[i].loops;
    sources_[i] = source;
  }
  // Both calls work on the sources, so they have to come after the loop.
  LoadTable();
  SetDefaultVolumes();
}

void SoundManager::LoadTable() {
  // The leading colons choose the free function; without them the name would mean this method.
  m_soundTable_ = ::LoadTable<SoundTable>("System/Table/Sound.asset");
  SetMixer();
}

// The first one to ask for a sound may come before the bundle "sound".
void SoundManager::SetMixer() {
  // While the mixer is missing, each call tries again. Until then GetAudioMixer() gives an empty
  // group, and the sources keep the output they have.
  if (!mixer_) mixer_ = ResourceMgr::LoadFromAssetBundle<AudioMixer>("sound", "Sound/Mixer/Master.mixer");
  for (size_t i = 0; i < sources_.size(); ++i)
    if (const MixerGroup group = GetAudioMixer(static_cast<eSoundType>(i))) sources_[i]->output = group;
}

void SoundManager::SetDefaultVolumes() {
  SetBgmVolme(musicOption());
  SetFxVolume(effectOption());
  SetVoiceVolume(voiceOption());
}

// --- Volumes

void SoundManager::SetBgmVolme(float volume) {
  GetAudioSource(eSoundType::Primary)->volume = volume;
  DirectorBGMSrc()->volume = volume;
}

void SoundManager::SetFxVolume(float volume) {
  // Kept for the sounds whose source doesn't carry the option: FX takes it in GetVolume(), and
  // loops take it in AddPlayFxLoopSnd().
  m_masterFXVol_ = volume;
  DirectorFXSrc()->volume = volume;
}

void SoundManager::SetVoiceVolume(float volume) {
  for (const eSoundType type : kVoices) GetAudioSource(type)->volume = volume;
}

float SoundManager::GetVolume(eSoundType type, float volume) const {
  const Channel* channel = channelOf(type);
  // A type outside the table counts as None and gets its volume back unchanged. With the music
  // option at 0.5, a volume of 0.8 becomes 0.4.
  switch (channel ? channel->option : Option::None) {
    case Option::Music: return musicOption() * volume;
    case Option::Effects: return effectOption() * volume;
    case Option::GivenEffects: return m_masterFXVol_ * volume;
    case Option::Voice: return voiceOption() * volume;
    case Option::None: break;
  }
  return volume;
}

void SoundManager::SetMonsterSndMixerdB(float decibels) {
  if (mixer_) mixer_->setValue("EnemyVol", decibels);
}

void SoundManager::AddSeVolumeChangeAction(Callback<void(float)> action) {
  seVolumeChangeActionList_.add(std::move(action));
}

void SoundManager::SetSeVolumeChange(float volume) {
  const AppMgr* app = AppMgr::Instance();
  // Outside the lobby the handlers aren't called.
  if (app && app->SceneType == AppMgr::eSceneType::Lobby) seVolumeChangeActionList_(volume);
}

// Empties the handlers for the volume of effects; onCreated() ties it to leaving the lobby, so
// that none is called after its screen is gone.
void SoundManager::ClearBgmVolumeChangeAction() { seVolumeChangeActionList_.clear(); }

// --- Sources

AudioSource* SoundManager::GetAudioSource(eSoundType type) const {
  // The test comes before the access, so a type outside the table gives null and doesn't read past
  // the array.
  return channelOf(type) ? sources_[toNumber(type)].get() : nullptr;
}

MixerGroup SoundManager::GetAudioMixer(eSoundType type) const {
  const Channel* channel = channelOf(type);
  // An empty group stands for a missing mixer as well as for a kind without a group, such as
  // Ambience.
  return mixer_ && channel && channel->group ? mixer_->group(channel->group) : MixerGroup();
}

// --- Loading

const SoundTable::Sound::Param* SoundManager::FindSound(int32_t tableID) const {
  return m_soundTable_ ? m_soundTable_->FindSound(tableID) : nullptr;
}

SoundManager::SoundInfo SoundManager::Load(const SoundTable::Sound::Param* row, float scale,
                                           std::string name) const {
  // A row that is missing ends here, so callers can pass on what FindSound() gives without a test.
  // The table's volume is multiplied by the scale: 0.5 and 0.8 give 0.4.
  if (!row) return std::nullopt;
  if (name.empty()) name = fillIn("{0}", row->ID);
  return complete({row->ID, std::move(name), static_cast<eType>(row->Type), row->Volume * scale,
                   loadClip("sound", "Sound/" + row->Path)});
}

AudioClip* SoundManager::GetAudioClip(int32_t tableID) const {
  const auto* row = FindSound(tableID);
  return row ? loadClip("sound", row->Path) : nullptr;
}

// --- The cache

void SoundManager::AddAudioClip(const std::string& name, std::string_view path, float volume) {
  // Tested before loading, so a name that is known costs no second load and keeps its first clip.
  if (m_dicAudioClip_.contains(name)) return;
  AudioClip* clip = loadClip("sound", path);
  // What the bundle "sound" lacks is looked for among the voices; if it is in neither, the clip is
  // null and nothing is cached.
  AddAudioClip({0, name, eType::FxSnd, volume, clip ? clip : loadClip(kVoiceBundle, path)});
}

void SoundManager::AddAudioClip(const std::string& name, int32_t tableId, float volume) {
  AddAudioClip(name, FindSound(tableId), volume);
}

void SoundManager::AddAudioClip(const std::string& name, const SoundTable::Sound::Param* row, float volume) {
  if (m_dicAudioClip_.contains(name)) return;
  if (SoundInfo info = Load(row, volume, name)) AddAudioClip(std::move(*info));
}

void SoundManager::AddAudioClip(sSoundInfo info) {
  // A list comes into being together with its first clip, so front() is valid for a name that is
  // found. Adding another under the same name puts it behind, where GetSnd() reaches it by its
  // index.
  if (info.clip) m_dicAudioClip_[info.name].push_back(std::move(info));
}

AudioClip* SoundManager::GetSnd(std::string_view name, int32_t index) const {
  const auto found = m_dicAudioClip_.find(name);
  const bool isThere = found != m_dicAudioClip_.end() && index >= 0 && index < std::ssize(found->second);
  return isThere ? found->second[index].clip.get() : nullptr;
}

void SoundManager::Release() {
  // The clips give back their memory while the cache still refers to them; clearing it first would
  // lose track of them.
  for (const auto& [name, infos] : m_dicAudioClip_)
    for (const sSoundInfo& info : infos)
      if (info.clip) info.clip->releaseMemory();
  m_dicAudioClip_.clear();
}

// --- Once

void SoundManager::PlaySnd(eSoundType type, std::string_view name, float volume) {
  const auto cached = m_dicAudioClip_.find(name);
  if (cached != m_dicAudioClip_.end()) PlaySnd(type, cached->second.front().clip, volume);
}

void SoundManager::PlaySnd(eSoundType type, std::string_view name) { PlaySnd(type, name, 1); }

SoundManager::SoundInfo SoundManager::PlaySnd(eSoundType type, int32_t tableID, float volume) {
  SoundInfo info = Load(FindSound(tableID), volume);
  // The result goes back to the caller even if the type has no source; it is empty when the number
  // or its clip is missing.
  if (info) PlaySnd(type, info->clip, info->volume);
  return info;
}

void SoundManager::PlaySnd(eSoundType type, AudioClip* clip, float volume) {
  AudioSource* source = clip ? GetAudioSource(type) : nullptr;
  if (source) source->playOneShot(clip, scaleOf(type, volume), pitchOf(*clip));
}

SoundManager::SoundInfo SoundManager::PlayDelayedSnd(eSoundType type, float delay, int32_t tableID,
                                                     float volume) {
  SoundInfo info = Load(FindSound(tableID), volume);
  if (info) PlayDelayedSnd(type, delay, info->clip, info->volume);
  return info;
}

void SoundManager::PlayDelayedSnd(eSoundType type, float delay, AudioClip* clip, float volume) {
  // The scale is worked out now and not after the delay, so a change of the option in between
  // doesn't count for kinds that take it here.
  if (AudioSource* source = GetAudioSource(type))
    start(PlayLater(source, delay, clip, scaleOf(type, volume)));
}

Routine SoundManager::PlayLater(Ref<AudioSource> source, float delay, Ref<AudioClip> clip, float volume) {
  co_await seconds(delay);
  // The source may have been destroyed during the wait, so it is tested again.
  if (source) source->playOneShot(clip, volume);
}

void SoundManager::PlayUISnd(int32_t tableID, SceneObject*) {
  // The UI channel has no option of its own, so the effects' option goes in as the scale. With 0.5
  // in the table and an option of 0.8 the sound plays at 0.4.
  if (const SoundInfo info = Load(FindSound(tableID), effectOption()))
    PlaySnd(eSoundType::UI, info->clip, info->volume);
}

void SoundManager::StopUISnd() { GetAudioSource(eSoundType::UI)->stop(); }

void SoundManager::PlayFxSnd(AudioClip* clip, float volume) { PlaySnd(eSoundType::FX, clip, volume); }

// --- Effects that go on

void SoundManager::AddFxLoopSnd(const std::string& name, AudioClip* clip, float volume) {
  if (m_dicfxLoopSndSrc_.size() >= kMostLoops) return;
  if (!GetFxLoopSndSrc(name)) {
    auto* source = object()->add<AudioSource>();
    source->loop = true;
    source->output = GetAudioMixer(eSoundType::Player);
    source->setClip(clip);
    m_dicfxLoopSndSrc_[name] = source;
  }
  // This method and AddPlayFxLoopSnd() call each other. It ends after one round, because the
  // source is in the map by now and the other finds it.
  AddPlayFxLoopSnd(name, volume);
}

void SoundManager::AddPlayFxLoopSnd(const std::string& name, float volume) {
  AudioClip* cached = GetSnd(name, 0);
  // The name has to be in the cache before a loop can start, whichever method asked for it.
  if (!cached) return;
  if (!GetFxLoopSndSrc(name)) AddFxLoopSnd(name, cached, volume);
  AudioSource* source = GetFxLoopSndSrc(name);
  // Still null when the limit of loops was reached.
  if (!source) return;
  if (!source->clip()) source->setClip(cached);  // the old one went with its bundle
  source->volume = m_masterFXVol_ * volume;
  // A loop that is already running takes the new volume and goes on without starting over.
  if (!source->isPlaying()) source->play();
}

void SoundManager::PlayFxLoopSnd(AudioClip* clip, float volume) {
  if (clip) AddFxLoopSnd(clip->name, clip, volume);
}

void SoundManager::PlayFxLoopSnd(const std::string& name, AudioClip* clip, float volume) {
  AddFxLoopSnd(name, clip, volume);
}

void SoundManager::PlayFxLoopSnd(const std::string& name, float volume, bool pause) {
  if (!pause)
    AddPlayFxLoopSnd(name, volume);
  else if (AudioSource* source = GetFxLoopSndSrc(name))
    source->pause();
}

AudioSource* SoundManager::GetFxLoopSndSrc(std::string_view name) const {
  const auto found = m_dicfxLoopSndSrc_.find(name);
  return found == m_dicfxLoopSndSrc_.end() ? nullptr : found->second.get();
}

// --- Voices

void SoundManager::PlayVoice(AudioClip* clip, float volume) { PlaySnd(eSoundType::Voice, clip, volume); }
void SoundManager::PlayVoice(int32_t tableID, float volume) { PlaySnd(eSoundType::Voice, tableID, volume); }

SoundManager::SoundInfo SoundManager::PlayVoice(eVoiceType type, std::string_view bundle,
                                                std::string_view path, bool playOneShot) {
  SoundInfo info = GetVoice(bundle, path);
  const std::optional<eSoundType> speaker = speakerOf(type);
  // With eVoiceType::None nothing sounds, but the caller still gets the clip and its volume.
  if (!info || !speaker) return info;
  AudioSource* source = GetAudioSource(*speaker);
  source->setClip(info->clip);
  // The volume from GetVoice() is the player's option, and it sits on the source, so the one-shot
  // below needs no scale.
  source->volume = info->volume;
  if (playOneShot)
    source->playOneShot(info->clip);
  else if (!source->isPlaying())
    source->play();
  return info;
}

SoundManager::SoundInfo SoundManager::PlayVoice(eVoiceType type, std::string_view bundle,
                                                std::string_view path, float volume) {
  SoundInfo info = GetVoice(bundle, path);
  const std::optional<eSoundType> speaker = speakerOf(type);
  if (!info || !speaker) return info;
  AudioSource* source = GetAudioSource(*speaker);
  // A voice that is still speaking isn't cut off. The result is the same either way, so it doesn't
  // tell whether the new one started.
  if (!source->isPlaying()) playOn(source, info->clip, voiceOption() * volume, source->loop);
  return info;
}

SoundManager::SoundInfo SoundManager::GetVoice(std::string_view bundle, std::string_view path) const {
  return complete({0, std::string(path), eType::FxSnd, voiceOption(), loadClip(bundle, path)});
}

void SoundManager::StopVoice() {
  // Passive voices aren't among these and speak to their end.
  for (const eSoundType type : {eSoundType::Voice, eSoundType::SupporterVoice, eSoundType::Story})
    GetAudioSource(type)->stop();
}

// --- Music and the sounds of a place

void SoundManager::PlayBgm(AudioClip* clip, float volume, bool loop) {
  if (!clip) return;
  // Has to come before playOn(), which replaces the clip whose place is noted. This overload
  // starts the new one at its beginning.
  remember(*GetAudioSource(eSoundType::Primary));
  playOn(GetAudioSource(eSoundType::Primary), clip, musicOption() * volume, loop);
}

void SoundManager::PlayBgm(int32_t tableID, float volume, bool loop) {
  const SoundInfo info = Load(FindSound(tableID), 1);
  if (!info) return;
  BGMID = tableID;
  AudioSource& music = *GetAudioSource(eSoundType::Primary);
  // The song that is on goes on, with the new volume and loop flag. A paused one counts too, by
  // its place, and waits for ResumeBgm().
  if (music.clip() == info->clip && (music.isPlaying() || placeIn(music) > 0)) {
    music.volume = musicOption() * volume;
    music.loop = loop;
    return;
  }
  remember(music);
  const auto place = leftAt.find(info->clip->name);
  // A song left at 42.5 seconds starts there again; one without a noted place starts at 0.
  playOn(&music, info->clip, musicOption() * volume, loop, place == leftAt.end() ? 0 : place->second);
}

void SoundManager::PlayBgm(int32_t tableID, const std::string& name, bool loop) {
  const auto* row = FindSound(tableID);
  if (!row) return;
  AddAudioClip(name, row, row->Volume);
  const auto cached = m_dicAudioClip_.find(name);
  // The row can exist without its clip, and then nothing was cached; the music that is on stays.
  if (cached == m_dicAudioClip_.end()) return;
  const sSoundInfo& info = cached->second.front();
  GetAudioSource(eSoundType::Primary)->setEnabled(true);
  PlayBgm(info.clip, info.volume, loop);
  // The overload for clips doesn't know the number, so it is noted here.
  BGMID = tableID;
}

void SoundManager::StopBgm() {
  // Comes before stop(), while the source is still at its place in the song.
  remember(*GetAudioSource(eSoundType::Primary));
  BGMID = kNoBgm;
  GetAudioSource(eSoundType::Primary)->stop();
}

// BGMID and the clip stay, so PlayBgm() still recognises the paused song.
void SoundManager::PauseBgm() { GetAudioSource(eSoundType::Primary)->pause(); }
void SoundManager::ResumeBgm() { GetAudioSource(eSoundType::Primary)->resume(); }
AudioClip* SoundManager::GetBgm() const { return GetAudioSource(eSoundType::Primary)->clip(); }

void SoundManager::PlayAmbienceSnd(AudioClip* clip, float volume, bool loop) {
  // SetBgmVolme() doesn't reach this source, so the music option is multiplied in at the start.
  playOn(GetAudioSource(eSoundType::Ambience), clip, musicOption() * volume, loop);
}

void SoundManager::StopAmbienceSnd() { GetAudioSource(eSoundType::Ambience)->stop(); }
