/*
 * Plays a story's music on one looping source and its effects on a pool of sources that grows when
 * none is idle. Begin prepares them and silences the sounds of the place, at once or after a
 * delay, and End lets those go on. Music and effects fade through Fade objects that onFrame moves,
 * one at most for the music and a list for the effects. Anything that sets the music's volume
 * directly has to end its fade first, or the next frame would overwrite it.
 */
#include "lobby/scenario/StorySounds.h"

#include "assets/ResourceMgr.h"
#include "engine/audio/seek.h"
#include "engine/math/random.h"

REGISTER_CLASS(StorySounds)

using eSoundType = SoundManager::eSoundType;

static SoundManager& sounds() { return *SoundManager::Instance(); }
// An empty path gives no clip, which PlaySE and FadeEffects accept as nothing to play or fade.
static AudioClip* loadClip(const std::string& path) {
  return path.empty() ? nullptr : ResourceMgr::LoadFromAssetBundle<AudioClip>("sound", path);
}

// --- Its life

void StorySounds::onCreated() {
  m_bgmAudioSource = object()->add<AudioSource>();
  m_bgmAudioSource->loop = true;
}

// The output is set here and not in onCreated, since the owner fills in the style only after
// adding this component.
void StorySounds::Begin(float placeGoesOn) {
  m_bgmAudioSource->output = sounds().GetAudioMixer(style.music);
  m_bgmAudioSource->setClip(nullptr);
  m_bgmAudioSource->volume = 0;
  for (const Ref<AudioSource>& source : m_seAudioSources) source->setClip(nullptr);
  for (int32_t i = 1; i <= 3; ++i) {
    // Gives the names ending in 01, 02 and 03, the same ones that PlayKeyboard picks from at
    // random.
    const std::string name = fillIn("snd_story_keyboard_eff_0{0}", i);
    sounds().AddAudioClip(name, "Sound/Fx/Story/" + name + ".ogg", 1);
  }
  placeGoesOn > 0 ? callLater(&StorySounds::HushPlace, placeGoesOn) : HushPlace();
}

// May be called early by PlayBGM, so it cancels its own delayed call. Only sources that are
// playing are paused and noted: End then wakes nothing that was silent before, and a second call
// notes nothing twice.
void StorySounds::HushPlace() {
  cancelLater(&StorySounds::HushPlace);
  for (const eSoundType type : {eSoundType::Primary, eSoundType::Ambience}) {
    AudioSource* source = sounds().GetAudioSource(type);
    if (!source->isPlaying()) continue;
    source->pause();
    paused_.emplace_back(source);
  }
}

// A hush that still waits is cancelled, or it would silence the place after the story. The list is
// emptied as it is read, so a second End does nothing.
void StorySounds::End() {
  cancelLater(&StorySounds::HushPlace);
  for (const Ref<AudioSource>& source : std::exchange(paused_, {}))
    if (source) source->resume();
}

void StorySounds::onHidden() {
  musicFade_.reset();
  effectFades_.clear();
  if (style.forgetsEffects) m_dicSoundEffects.clear();
}

// --- Fades

bool StorySounds::Fade::Move(float seconds) {
  if (!source) return false;
  source->volume += (isIn ? speed : -speed) * seconds;
  const bool isOnItsWay = isIn ? source->volume < target : source->volume > target;
  if (!isOnItsWay) source->volume = target;
  return isOnItsWay;
}

void StorySounds::onFrame() {
  constexpr float kSilent = 0.05f;
  std::erase_if(effectFades_, [](Fade& fade) { return !fade.Move(time::delta()); });
  if (!musicFade_) return;
  const bool isOnItsWay = musicFade_->Move(time::delta());
  // With fadeOutStops, a fade-out counts as over from a volume of 0.05 down, without waiting for
  // its target.
  const bool isSilent = !musicFade_->isIn && style.fadeOutStops && m_bgmAudioSource->volume <= kSilent;
  if (!isOnItsWay || isSilent) EndMusicFade();
}

void StorySounds::EndMusicFade() {
  if (!musicFade_) return;
  m_bgmAudioSource->volume = musicFade_->target;
  if (!musicFade_->isIn && style.fadeOutStops) m_bgmAudioSource->stop();
  musicFade_.reset();
}

// --- Music

void StorySounds::PlayBGM(AudioClip* clip, float level, bool fadesIn) {
  EndMusicFade();
  HushPlace();
  AudioSource& music = *m_bgmAudioSource;
  if (music.clip() != clip) music.setClip(clip);
  const bool begins = !music.isPlaying();
  const float volume = sounds().GetVolume(style.music, level);
  if (fadesIn) musicFade_ = {.source = &music, .isIn = true, .target = volume, .speed = style.musicFade};
  // Music that already plays fades in from its present volume; only music that begins starts from
  // 0.
  if (begins || !fadesIn) music.volume = fadesIn ? 0 : volume;
  // If the place was playing the same clip, the story takes it up where the place was paused, so
  // the tune isn't heard from its start again.
  if (begins)
    playFrom(music, PlaceOfPaused(clip));
  else if (!fadesIn && style.playRestarts)
    music.play();
}

double StorySounds::PlaceOfPaused(const AudioClip* clip) const {
  for (const Ref<AudioSource>& source : paused_)
    if (source && source->clip() == clip) return placeIn(*source);
  return 0;
}

void StorySounds::StopBGM(float level, bool fadesOut) {
  EndMusicFade();
  if (!fadesOut) return m_bgmAudioSource->stop();
  musicFade_ = {
      .source = m_bgmAudioSource, .target = sounds().GetVolume(style.music, level), .speed = style.musicFade};
}

void StorySounds::LowerMusic(float level) {
  const float volume = sounds().GetVolume(style.music, level);
  // Checked before the fade is ended, so music that is quiet enough keeps the fade it is in.
  if (m_bgmAudioSource->volume <= volume) return;
  EndMusicFade();
  m_bgmAudioSource->volume = volume;
}

void StorySounds::RaiseMusic(float level) {
  const float volume = sounds().GetVolume(style.music, level);
  if (m_bgmAudioSource->volume >= volume) return;
  EndMusicFade();
  m_bgmAudioSource->volume = volume;
}

// --- Effects

AudioSource* StorySounds::GetSEAudiosouce(AudioClip* clip) {
  AudioSource* free = nullptr;
  for (const Ref<AudioSource>& source : m_seAudioSources) {
    if (source->isPlaying() && source->clip() == clip) return source;
    if (!source->isPlaying()) free = source;
  }
  if (!free) free = m_seAudioSources.emplace_back(object()->add<AudioSource>());
  free->output = sounds().GetAudioMixer(eSoundType::FX);
  free->setClip(clip);
  free->volume = sounds().GetVolume(eSoundType::FX, 1);
  return free;
}

void StorySounds::PlaySE(const ScenarioParam& row) {
  const bool loops = row.Value3 == "LOOP";
  if (loops && m_dicSoundEffects.contains(row.Value1)) return;
  AudioClip* clip = loadClip(row.Value2);
  // The first clip of a key stays; StopSE later finds by the key what to stop.
  m_dicSoundEffects.try_emplace(row.Value1, clip);
  // A row of this kind starts nothing, it only fades what already plays the clip.
  if (row.Value4 == "FADE_OUT") return FadeEffects(clip, row.Pos, true);
  if (!clip) return;
  AudioSource* source = GetSEAudiosouce(clip);
  source->loop = loops;
  if (row.Value4 != "FADE_IN") return source->play();
  if (!source->isPlaying()) {
    source->volume = 0;
    source->play();
  }
  effectFades_.push_back({.source = source,
                          .isIn = true,
                          .target = sounds().GetVolume(eSoundType::FX, row.Pos),
                          .speed = style.effectFade});
}

void StorySounds::StopSE(const ScenarioParam& row) {
  const auto found = m_dicSoundEffects.find(row.Value1);
  if (found != m_dicSoundEffects.end()) FadeEffects(found->second, row.Pos, row.Value4 == "FADE_OUT");
}

void StorySounds::FadeEffects(AudioClip* clip, float level, bool fadesOut) {
  for (const Ref<AudioSource>& source : m_seAudioSources) {
    // Without the null check, a missing clip would match all sources that have none, as Begin
    // leaves them.
    if (!clip || source->clip() != clip) continue;
    // An older fade of this source goes first, so that two don't pull at one volume.
    std::erase_if(effectFades_, [&source](const Fade& fade) { return fade.source == source; });
    if (!fadesOut) {
      source->stop();
      continue;
    }
    effectFades_.push_back(
        {.source = source, .target = sounds().GetVolume(eSoundType::FX, level), .speed = style.effectFade});
  }
}

// --- Typing and voices

void StorySounds::PlayKeyboardSound(FLabelTextShow* label) {
  // Starting under the same name replaces the typing of the line before. At 0.05 seconds a letter
  // and 2 letters a click, it clicks every 0.1 seconds.
  if (label) restart("typing", PlayKeyboard(label, label->kCharSpeed * style.lettersPerClick));
}

Routine StorySounds::PlayKeyboard(Ref<FLabelTextShow> label, float interval) {
  // Asked again after each wait, since the label may have finished or be gone by then.
  while (label && label->TextScroll()) {
    sounds().PlaySnd(eSoundType::FX, fillIn("snd_story_keyboard_eff_0{0}", random::inclusive(1, 3)));
    co_await seconds(interval);
  }
}

// A voice that isn't found gives 0 seconds and plays nothing.
float StorySounds::Say(const ScenarioParam& row, const std::string& file) {
  const auto voice = sounds().GetVoice(row.BundlePath, row.BundlePath + "/" + file);
  if (!voice) return 0;
  sounds().PlaySnd(eSoundType::Story, voice->clip, 1);
  return voice->clip->length();
}
