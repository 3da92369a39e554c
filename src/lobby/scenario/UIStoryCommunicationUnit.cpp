/*
 * Shows one line of a chat and plays its voices. SetText first wipes both sides, then fills the
 * side of the speaker with one face, several faces or a name, and starts voices only if asked.
 * While the line stands, AudioSpectrumData is to be called each frame: it turns the sound of a
 * side's first player into bar heights and hands back the loudest band.
 */
#include "lobby/scenario/UIStoryCommunicationUnit.h"

#include "assets/audio/SoundManager.h"
#include "core/util/scene_objects.h"

REGISTER_CLASS(UIStoryCommunicationTalkFrameUnit)
REGISTER_CLASS(UIStoryCommunicationTalkUnit)
REGISTER_CLASS(UIStoryCommunicationUnit)

// --- A face, or a name

void UIStoryCommunicationTalkFrameUnit::Init() {
  kCharTex->object()->setActive(false);
  kVoiceOnlyObj->setActive(false);
  SetActive(false);
}

void UIStoryCommunicationTalkFrameUnit::ShowFace(Texture* face) {
  SetActive(true);
  kVoiceOnlyObj->setActive(false);
  kCharTex->object()->setActive(true);
  kCharTex->setTexture(face);
}

void UIStoryCommunicationTalkFrameUnit::ShowName(const std::string& name) {
  SetActive(true);
  kCharTex->object()->setActive(false);
  kVoiceOnlyObj->setActive(true);
  kVoiceOnlyNameLb->SetText(name, false, false);
}

// --- A side

void UIStoryCommunicationTalkUnit::Init() {
  kSoloTalk->Init();
  for (UIStoryCommunicationTalkFrameUnit* frame : kMultiTalks) frame->Init();
  if (!kVolumes) return;
  kVolumes->setActive(false);
  // Off runs this again for each new line, so the bars are gathered only once; their order among
  // the children decides which band each one shows.
  if (m_VolumeList.empty())
    for (Sprite* bar : kVolumes->getAllInChildren<Sprite>()) m_VolumeList.push_back(bar);
}

void UIStoryCommunicationTalkUnit::SoloSetTalk(const StoryTalk& talk) {
  talk.faces.empty() ? kSoloTalk->ShowName(talk.name) : kSoloTalk->ShowFace(talk.faces.front());
}

void UIStoryCommunicationTalkUnit::MultiSetTalk(const StoryTalk& talk) {
  for (size_t i = 0; i < std::min(talk.faces.size(), kMultiTalks.size()); ++i)
    kMultiTalks[i]->ShowFace(talk.faces[i]);
}

void UIStoryCommunicationTalkUnit::PlayVoice(const StoryTalk& talk) {
  // The meter appears only with a voice, so log lines, which are set without one, keep it hidden.
  Utility::SetActive(kVolumes, true);
  const SoundManager& sounds = *SoundManager::Instance();
  // Surplus voices without a player are dropped. An empty entry, as in "a,,c", leaves its player
  // silent but keeps "c" on the third.
  for (size_t i = 0; i < std::min(talk.voices.size(), kVoicePlayers.size()); ++i) {
    const auto voice = talk.voices[i].empty() ? std::nullopt
                                              : sounds.GetVoice(lowerCase(talk.voiceBundle),
                                                                talk.voiceBundle + "/" + talk.voices[i]);
    if (!voice) continue;
    AudioSource& source = *kVoicePlayers[i];
    source.setClip(voice->clip);
    source.volume = sounds.GetVolume(SoundManager::eSoundType::Voice, voice->volume);
    source.play();
  }
}

void UIStoryCommunicationTalkUnit::StopVoice() {
  for (AudioSource* source : kVoicePlayers) source->stop();
}

float UIStoryCommunicationTalkUnit::AudioSpectrumData() {
  constexpr int32_t kAtRest = 4;  // units
  const AudioSource* voice = kVoicePlayers.empty() ? nullptr : kVoicePlayers.front().get();
  // Only the first player is measured, even when a group speaks.
  if (!voice || !voice->clip() || m_VolumeList.empty()) return 0;
  std::array<float, 128> bands{};
  voice->spectrum(bands);
  for (size_t i = 0; i < std::min(m_VolumeList.size(), bands.size()); ++i) {
    // The others' side is mirrored: with 20 bars, band 0 moves bar 19 and band 1 bar 18.
    const size_t bar = kType == CommunicationType::NPC ? m_VolumeList.size() - 1 - i : i;
    // At a maxHeight of 180 a band of 0.5 gives 90 + 4 = 94 units, and silence leaves the bar at
    // 4.
    m_VolumeList[bar]->setHeight(toInt(bands[i] * maxHeight) + kAtRest);
  }
  // The maximum is taken over all 128 bands, including those that have no bar.
  return *std::ranges::max_element(bands);
}

// --- The line

void UIStoryCommunicationUnit::Off() {
  kTextLabel->ResetText();
  for (UIStoryCommunicationTalkUnit* side : {kPlayerTalk.get(), kNPCTalk.get()}) {
    side->StopVoice();
    side->Init();
  }
  kRoot->setActive(false);
}

void UIStoryCommunicationUnit::SetText(const StoryTalk& talk, bool playVoice) {
  // The speaker may change sides from line to line, so the old face, voice and meter must go first
  // on both.
  Off();
  kRoot->setActive(true);
  const bool isTyped = kType == CommunicationUnitType::TALK;
  const float besideFace = isTyped ? -372 : -200,
              atEdge = isTyped ? -508 : -274;  // faces of others are right
  // A line of the main player starts further right, to leave room for the face on the left.
  kTextLabel->object()->setPosition({talk.isMainPlayer ? besideFace : atEdge, 0});
  kTextLabel->SetText(talk.text, isTyped);
  UIStoryCommunicationTalkUnit& side = talk.isMainPlayer ? *kPlayerTalk : *kNPCTalk;
  talk.isGroup ? side.MultiSetTalk(talk) : side.SoloSetTalk(talk);
  if (playVoice) side.PlayVoice(talk);
}

bool UIStoryCommunicationUnit::CompleteText() {
  // The result tells the caller whether a click was used up by finishing the text.
  if (!kTextLabel->TextScroll()) return false;
  kTextLabel->EndScroll();
  return true;
}

float UIStoryCommunicationUnit::AudioSpectrumData() {
  // Called for its effect on the others' meter; its loudness is dropped, so that the hero's mouth
  // doesn't follow their voices.
  kNPCTalk->AudioSpectrumData();
  return kPlayerTalk->AudioSpectrumData();
}
