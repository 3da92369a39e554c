#pragma once
// StoryTest: plays the stories of a test scene by key, without a server.
//
//   F1 a chat, F2 a story, F3 the story of a card, F4 shows the picture of a card, P plays the sound

#include <array>

#include "core/FComponent.h"
#include "core/FLocalizeString.h"
#include "engine/audio/audio_source.h"
#include "engine/ui/sprite.h"

class StoryTest : public Component {
  CLASS(StoryTest, Component)

  // --- The players, and what each of them shows
  Ref<FComponent> bookCardCinema;
  Ref<FComponent> stroyPopup;
  Ref<FComponent> uIStoryCommunicationPopup;
  int32_t kCardIdx = 1;  // a card, or the scenario group of a character
  int32_t kScenarioGroupID = 1;
  int32_t kScenarioCommunicationGroupID = 1;
  bool kJpnTalk = false;  // else in Korean

  // --- The sound and its volume, as the height of a bar
  Ref<AudioSource> kAudioSource;
  Ref<SceneObject> kVolumes;  // the bars are sprites below it
  float maxHeight = 300;

  Ref<Picture> textTex;  // the card's picture
  FIELDS(bookCardCinema, stroyPopup, uIStoryCommunicationPopup, kCardIdx, kScenarioGroupID,
         kScenarioCommunicationGroupID, kJpnTalk, kAudioSource, kVolumes, maxHeight, textTex)

  void ChangeLanguage(eLANGUAGE language);

  void onCreated() override;
  void onStarted() override;
  void onFrame() override;

 private:
  void PlayCardStory();
  void PlayStory();
  void PlayChat();
  void LoadSpriteAtlasWithTexture();
  void AudioSpectrumData();

  std::vector<Sprite*> m_Volumes;
  std::array<float, 128> samples{};
};
