#pragma once
// SoundManager: plays every sound of the game: music, effects, voices and the clicks of screens.
//
// Each kind of sound (eSoundType) has a source of its own, whose volume holds for all it plays. On top of it
// a sound has its own volume, which GetVolume() scales by the player's options. Volumes go from 0 to 1.
//
// A sound is named by its number in the sound table, by a clip, or by the name it was cached under. What
// can't be found is silent: the operations then do nothing and answer with none.

#include <array>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "assets/audio/SoundTable.h"
#include "core/Singleton.h"
#include "engine/audio/audio_source.h"

class SoundManager : public FMonoSingleton<SoundManager> {
  CLASS(SoundManager, FMonoSingleton<SoundManager>)

  NESTED_ENUM(eSoundType, int32_t, Primary = 0, Ambience = 1, FX = 2, Voice = 3, Story = 4,
              SupporterVoice = 5, Monster = 6, Player = 7, PassiveVoice = 8, UI = 9, DirectorBGM = 10,
              DirectorFX = 11)
  NESTED_ENUM(eVoiceType, int32_t, None = 0, Character = 1, Supporter = 2, Story = 3, Monster = 4,
              Passive = 5)
  NESTED_ENUM(eType, int32_t, BGM = 1, FxSnd = 2, UI = 3, Off = 4)

  // A loaded sound, with the volume it is meant to have.
  struct sSoundInfo {
    int32_t tableId = 0;  // 0 for one that isn't from the table
    std::string name;
    eType type = eType::FxSnd;
    float volume = 0;
    Ref<AudioClip> clip;
  };
  using SoundInfo = std::optional<sSoundInfo>;

  static constexpr int32_t kNoBgm = -10;

  // --- Volumes
  void SetBgmVolme(float volume);
  void SetFxVolume(float volume);  // of all effects that are played from now on
  void SetVoiceVolume(float volume);
  float GetVolume(eSoundType type, float volume) const;
  void SetMonsterSndMixerdB(float decibels);
  // Who plays effects on sources of its own in the lobby follows the option while it is moved.
  void AddSeVolumeChangeAction(Callback<void(float)> action);
  void SetSeVolumeChange(float volume);
  void ClearBgmVolumeChangeAction();

  // --- Sources
  AudioSource* GetAudioSource(eSoundType type) const;
  MixerGroup GetAudioMixer(eSoundType type) const;
  AudioSource* FxSndSrc() const { return GetAudioSource(eSoundType::FX); }
  AudioSource* DirectorBGMSrc() const { return GetAudioSource(eSoundType::DirectorBGM); }
  AudioSource* DirectorFXSrc() const { return GetAudioSource(eSoundType::DirectorFX); }

  // --- The cache: one sound a name, until the next scene switch
  void AddAudioClip(const std::string& name, std::string_view path, float volume);
  void AddAudioClip(const std::string& name, int32_t tableId, float volume);
  void AddAudioClip(const std::string& name, const SoundTable::Sound::Param* row, float volume);
  void AddAudioClip(sSoundInfo info);  // however many there are of its name
  AudioClip* GetSnd(std::string_view name, int32_t index) const;
  AudioClip* GetAudioClip(int32_t tableID) const;  // not cached
  void Release();

  // --- Once
  void PlaySnd(eSoundType type, std::string_view name, float volume);
  void PlaySnd(eSoundType type, std::string_view name);
  SoundInfo PlaySnd(eSoundType type, int32_t tableID, float volume);
  void PlaySnd(eSoundType type, AudioClip* clip, float volume);
  SoundInfo PlayDelayedSnd(eSoundType type, float delay, int32_t tableID, float volume);
  void PlayDelayedSnd(eSoundType type, float delay, AudioClip* clip, float volume);
  void PlayUISnd(int32_t tableID, SceneObject* go = nullptr);
  void StopUISnd();
  void PlayFxSnd(AudioClip* clip, float volume);

  // --- Effects that go on. There are three at the most, and a name keeps its source for ever. Only a name
  // that is cached too is heard.
  void AddFxLoopSnd(const std::string& name, AudioClip* clip, float volume);
  void AddPlayFxLoopSnd(const std::string& name, float volume);
  void PlayFxLoopSnd(AudioClip* clip, float volume);
  void PlayFxLoopSnd(const std::string& name, AudioClip* clip, float volume);
  void PlayFxLoopSnd(const std::string& name, float volume, bool pause);
  AudioSource* GetFxLoopSndSrc(std::string_view name) const;

  // --- Voices
  void PlayVoice(AudioClip* clip, float volume);
  void PlayVoice(int32_t tableID, float volume);
  SoundInfo PlayVoice(eVoiceType type, std::string_view bundle, std::string_view path, bool playOneShot);
  // Leaves a voice alone that speaks already.
  SoundInfo PlayVoice(eVoiceType type, std::string_view bundle, std::string_view path, float volume);
  SoundInfo GetVoice(std::string_view bundle, std::string_view path) const;
  void StopVoice();

  // --- Music and the sounds of a place
  int32_t BGMID = kNoBgm;  // the table's number of the music that plays
  void PlayBgm(AudioClip* clip, float volume, bool loop);
  void PlayBgm(int32_t tableID, float volume, bool loop);  // one that plays or pauses goes on
  void PlayBgm(int32_t tableID, const std::string& name, bool loop);
  void StopBgm();
  void PauseBgm();
  void ResumeBgm();
  AudioClip* GetBgm() const;
  void PlayAmbienceSnd(AudioClip* clip, float volume, bool loop);
  void StopAmbienceSnd();

  // --- What it stands on
  const SoundTable* GetSoundTable() const { return m_soundTable_.get(); }  // null until "system" is open
  void LoadTable();  // at the start, and again when the tables were patched

  void onCreated() override;

 private:
  void Init();
  void SetMixer();
  void SetDefaultVolumes();
  const SoundTable::Sound::Param* FindSound(int32_t tableID) const;
  SoundInfo Load(const SoundTable::Sound::Param* row, float scale, std::string name = {}) const;
  Routine PlayLater(Ref<AudioSource> source, float delay, Ref<AudioClip> clip, float volume);

  std::shared_ptr<const SoundTable> m_soundTable_;
  Ref<AudioMixer> mixer_;
  std::array<Ref<AudioSource>, 12> sources_;  // by eSoundType
  std::map<std::string, std::vector<sSoundInfo>, std::less<>> m_dicAudioClip_;
  std::map<std::string, Ref<AudioSource>, std::less<>> m_dicfxLoopSndSrc_;
  float m_masterFXVol_ = 1;
  Event<float> seVolumeChangeActionList_;
};

// Of a button or a presentation; silent where nothing can sound.
inline void PlayUISound(int32_t id) {
  if (SoundManager* sounds = SoundManager::Instance()) sounds->PlayUISnd(id);
}
