/*
 * Starts scenarios from key presses. Each key leaves its IDs in UIValue, has ScenarioMgr load the
 * group and only then activates the popup that plays it. Apart from that, every frame moves a
 * volume bar after the sound's spectrum, and one key cuts a picture out of an atlas.
 */
#include "dev/StoryTest.h"

#include "assets/ResourceMgr.h"
#include "core/FLocalizeText.h"
#include "core/FManager.h"
#include "engine/input/input.h"
#include "engine/ui/root.h"
#include "lobby/scenario/ScenarioMgr.h"
#include "requests/NetSession.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(StoryTest)

enum FunctionKey : int32_t { kF1 = 282, kF2, kF3, kF4 };

void StoryTest::onCreated() {
  // Takes away the manager's whole object, with whatever else sits on it.
  for (FManager* manager : scenes::findAll<FManager>()) destroy(manager->object());
}

void StoryTest::onStarted() {
  NetSession::Instance()->DoInitGame(false);
  // Without kVolumes the list stays empty and AudioSpectrumData does nothing.
  if (kVolumes) m_Volumes = kVolumes->getAllInChildren<Sprite>();
  ChangeLanguage(kJpnTalk ? eLANGUAGE::JPN : eLANGUAGE::KOR);
}

void StoryTest::ChangeLanguage(eLANGUAGE language) {
  // Load first, then refresh: the labels below take their texts from what is loaded here. The
  // saved language is overwritten too.
  FLocalizeString::Instance()->InitLocalize(language);
  FLocalizeString::Instance()->SaveLanguage();
  for (FLocalizeLabel* label : scenes::findAll<FLocalizeLabel>()) label->OnLocalize();
}

void StoryTest::onFrame() {
  // Ends the frame, so the other keys and the bar wait for the next one. The keys after it can
  // work together in one frame.
  if (input::keyDown(kF3)) return PlayCardStory();
  if (input::keyDown(kF2)) PlayStory();
  if (input::keyDown(kF1)) PlayChat();
  if (input::keyDown('p') && kAudioSource) kAudioSource->play();
  if (input::keyDown(kF4)) LoadSpriteAtlasWithTexture();
  AudioSpectrumData();
}

// --- Stories

// Loads a group and tells who plays it.
static int32_t openScenario(int32_t group) {
  // The group must be loaded before its first row can be asked for. That row's Pos names the
  // player; a group without rows gives 0, which PlayStory takes for the story popup.
  ScenarioMgr::Instance()->InitScenarioScene(group);
  const ScenarioParam* first = ScenarioMgr::Instance()->GetScenarioParam(0);
  return first ? toInt(first->Pos) : 0;
}

static void show(FComponent* player) {
  if (player) player->SetUIActive(true, true);
}

void StoryTest::PlayCardStory() {
  // The popup is shown last, when the group and both pictures are already in UIValue.
  const auto play = [this](int32_t group, const std::string& background, const std::string& picture) {
    UIValue::Instance()->SetValue<EParamType::ScenarioGroupID>(group);
    UIValue::Instance()->SetValue<EParamType::ScenarioFavorBGStr>(background);
    UIValue::Instance()->SetValue<EParamType::ScenarioFavorBGSprite>(picture);
    openScenario(group);
    show(bookCardCinema);
  };
  // The number is tried as a card's ID first, and only without such a card as a character's
  // scenario group. A card's background takes the suffix "_0", a character's doesn't.
  if (const auto* card = Rows().FindCard(kCardIdx))
    return play(card->ScenarioGroupID, card->Icon + "_0", card->SpriteIcon);
  const auto* character = Rows().FindCharacter(
      [this](const GameTable::Character::Param& row) { return row.ScenarioGroupID == kCardIdx; });
  if (character) play(character->ScenarioGroupID, character->Icon, character->SpriteIcon);
}

void StoryTest::PlayStory() {
  // Any other player, such as 1, shows nothing, though the group is loaded.
  constexpr int32_t kStory = 0, kCardCinema = 2;
  UIValue::Instance()->SetValue<EParamType::StroyID>(kScenarioGroupID);
  const int32_t player = openScenario(kScenarioGroupID);
  if (player == kStory) show(stroyPopup);
  if (player == kCardCinema) show(bookCardCinema);
}

void StoryTest::PlayChat() {
  UIValue::Instance()->SetValue<EParamType::StroyID>(kScenarioCommunicationGroupID);
  // The player named by the group is ignored here: a chat has its own popup.
  openScenario(kScenarioCommunicationGroupID);
  show(uIStoryCommunicationPopup);
}

// --- Picture and sound

void StoryTest::LoadSpriteAtlasWithTexture() {
  constexpr size_t kShown = 2;
  const Atlas* cards = ResourceMgr::LoadFromAssetBundleWithSubObject("favor", "Favor/card.png");
  // The third picture is the one shown, so the atlas needs at least three.
  if (!cards || !textTex || cards->pictures().size() <= kShown) return;
  const Rect& part = cards->pictures()[kShown].pixels;
  const auto width = static_cast<float>(cards->texture()->width());
  const auto height = static_cast<float>(cards->texture()->height());
  textTex->setTexture(cards->texture());
  // Pixels become fractions of the whole texture: a picture 128 wide at x 256 of 1024 gives 0.125
  // and 0.25.
  textTex->uv = {part.x / width, part.y / height, part.width / width, part.height / height};
}

void StoryTest::AudioSpectrumData() {
  constexpr float kSpeed = 0.05f, kHighest = 100;  // the bar follows slowly
  if (m_Volumes.empty() || !kAudioSource) return;
  kAudioSource->spectrum(samples);
  Sprite& bar = *m_Volumes.front();
  // With a maxHeight of 300 a sample of 0.2 aims at 60, and one of 0.5 aims at 150 and is cut to
  // 100. Only the first bar moves.
  const float height = clamp(samples[1] * maxHeight, 0, kHighest);
  // Goes a twentieth of the remaining way per frame: from 0 towards 100 the first step reaches 5.
  bar.setHeight(toInt(lerp(static_cast<float>(bar.height()), height, kSpeed)));
}
