/*
 * Plays music and interface sounds through SoundManager and ties two sliders to the saved volumes.
 * A change of either slider stores both volumes, saves them and passes them on to SoundManager.
 * The labels need no events: each frame asks the two audio sources whether they play.
 */
#include "dev/SoundGallery.h"

#include "assets/audio/SoundManager.h"
#include "core/AppMgr.h"
#include "core/FSaveData.h"

REGISTER_CLASS(UISoundGallery)
SCREEN_LAYOUT(UISoundGallery, {.scenes = {"SoundGallery"},
                               .values = {{"kCelebration", "effect:CelebrationEffect"}},
                               .leftOut = {"OnClickClose", "OnChange_Volume"}})

namespace {

enum Sounds : int32_t { kConfirm = 4, kRefuse = 6, kLobbyMusic = 1000 };

// Volumes are stored as whole steps and shown as fractions: a slider at 0.72 gives 7.2, is saved
// as 7 and comes back as 0.7.
constexpr float kSteps = 10;  // of a volume
constexpr float kCelebrationSeconds = 3;

SoundManager& sounds() { return *SoundManager::Instance(); }

}  // namespace

void UISoundGallery::onCreated() {
  FComponent::onCreated();
  const FSaveData& options = *FSaveData::Instance();
  kMusicVolume->set(static_cast<float>(options.SoundBG) / kSteps);
  kEffectVolume->set(static_cast<float>(options.SoundSE) / kSteps);
  // Listened to only after both sliders are set. A call in between would save the second slider's
  // old position over the stored volume.
  kMusicVolume->changed.add(this, &Self::OnChange_Volume);
  kEffectVolume->changed.add(this, &Self::OnChange_Volume);
}

void UISoundGallery::OnChange_Volume() {
  FSaveData& options = *FSaveData::Instance();
  options.SoundBG = roundHalfEven(kMusicVolume->value() * kSteps);
  options.SoundSE = roundHalfEven(kEffectVolume->value() * kSteps);
  options.SaveLocalData();
  sounds().SetBgmVolme(options.GetBGVolume());
  sounds().SetFxVolume(options.GetSEVolume());
}

void UISoundGallery::onFrame() {
  const AudioSource& music = *sounds().GetAudioSource(SoundManager::eSoundType::Primary);
  // The clip's name is read only while something plays. A volume of 0.7 reads "at 0.7", with one
  // decimal.
  kMusicLabel->setText(music.isPlaying() ? fillIn("{0} at {1:F1}", music.clip()->name, music.volume)
                                         : "No music");
  const bool isHeard = sounds().GetAudioSource(SoundManager::eSoundType::UI)->isPlaying();
  kSoundLabel->setText(isHeard ? "A sound" : "Silence");
}

void UISoundGallery::OnClick_PlayMusic() { sounds().PlayBgm(kLobbyMusic, 1, /*loop=*/true); }
void UISoundGallery::OnClick_StopMusic() { sounds().StopBgm(); }
void UISoundGallery::OnClick_Confirm() { sounds().PlayUISnd(kConfirm); }
void UISoundGallery::OnClick_Refuse() { sounds().PlayUISnd(kRefuse); }

void UISoundGallery::OnClick_Celebrate() {
  // Each click makes its own effect below this object, and each goes away after its own three
  // seconds.
  if (SceneObject* effect = instantiate(kCelebration, object())) destroyLater(effect, kCelebrationSeconds);
}

void UISoundGallery::OnClick_ChangeScene() {
  AppMgr* app = AppMgr::Instance();
  // Loads this same scene again by way of AppMgr, keeping the present SceneType.
  app->LoadScene(app->SceneType, "SoundGallery");
}

void UISoundGallery::OnClick_Widgets() { scenes::load("WidgetGallery"); }
