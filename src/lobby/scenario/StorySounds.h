#pragma once
// StorySounds: the music, the effects and the typing of a story, on sources of their own, so that they fade
// and sound together. The place is silent meanwhile; a story that begins with its music goes on in it.
//
// Levels go from 0 to 1 and are scaled by the player's options. Lies on the screen that tells the story and
// falls silent with it.

#include <map>
#include <vector>

#include "assets/audio/SoundManager.h"
#include "core/widgets/FLabelTextShow.h"
#include "lobby/scenario/ScenarioParam.h"

class StorySounds : public Component {
  CLASS(StorySounds, Component)

  struct Style {
    SoundManager::eSoundType music = SoundManager::eSoundType::Primary;  // whose option and output it has
    float musicFade = 0;                                                 // of its full volume in a second
    float effectFade = 0;
    bool fadeOutStops = false;    // else the music plays on, perhaps silently
    bool playRestarts = false;    // the music that plays already begins anew when it is asked for
    bool forgetsEffects = false;  // else a loop that was once begun never begins again
    float lettersPerClick = 1;    // of the typing
  };
  Style style;

  // Silent. The place is heard for so many seconds more, or until the story's music begins.
  void Begin(float placeGoesOn = 0);
  void End();  // the place is heard again

  // --- Music
  void PlayBGM(AudioClip* clip, float level, bool fadesIn);
  void StopBGM(float level, bool fadesOut);
  void EndMusicFade();           // at once, with all that comes at its end
  void LowerMusic(float level);  // unless it is as quiet already
  void RaiseMusic(float level);  // unless it is as loud

  // --- Effects, by the key of the row that began them
  void PlaySE(const ScenarioParam& row);
  void StopSE(const ScenarioParam& row);

  // --- Typing, until the label has all of its letters
  void PlayKeyboardSound(FLabelTextShow* label);
  void StopKeyboardSound() { stop("typing"); }

  // A voice of the row; several may speak at once. Its seconds, 0 for none.
  static float Say(const ScenarioParam& row, const std::string& file);

  void onCreated() override;
  void onFrame() override;
  void onHidden() override;

 private:
  struct Fade {
    Ref<AudioSource> source;
    bool isIn = false;
    float target = 0;          // volume
    float speed = 0;           // of it in a second
    bool Move(float seconds);  // false once it is over
  };
  void HushPlace();
  double PlaceOfPaused(const AudioClip* clip) const;  // seconds; 0 when the place doesn't have it
  AudioSource* GetSEAudiosouce(AudioClip* clip);
  void FadeEffects(AudioClip* clip, float level, bool fadesOut);
  Routine PlayKeyboard(Ref<FLabelTextShow> label, float interval);

  Ref<AudioSource> m_bgmAudioSource;
  std::vector<Ref<AudioSource>> m_seAudioSources;
  std::optional<Fade> musicFade_;
  std::vector<Fade> effectFades_;
  std::map<std::string, Ref<AudioClip>> m_dicSoundEffects;  // by key
  std::vector<Ref<AudioSource>> paused_;                    // of the place
};
