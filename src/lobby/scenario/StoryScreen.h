#pragma once
// StoryScreen: what the visual novel and the cinema of cards have in common: the talk window, how fast it
// types, choices, the log, words that are explained, the modes auto and skip, effects, shakes and sounds.
//
// Each of the two has a StoryStyle for what it does in a slightly different way, and adds the commands of its
// own stage:
//
//   void UIStroyPopup::InitComponent() { Tell(group); }
//   void UIStroyPopup::Run(const ScenarioParam& row, StoryStep& step) {
//     if (!Run(kCommands, row, step)) Super::Run(row, step);
//   }

#include "core/widgets/FLabelTextShow.h"
#include "core/widgets/FList.h"
#include "core/widgets/FToggle.h"
#include "lobby/scenario/StoryPlayer.h"
#include "lobby/scenario/StorySounds.h"
#include "lobby/scenario/UIStoryBGUnit.h"

struct StoryStyle {
  float firstRow = 0;        // seconds until it
  float narrationStays = 0;  // seconds that a line without a voice stays once it is typed
  float shake = 1;           // UI units
  bool keepsMenu = false;    // modes and log can be used while a choice is open
  bool skipsEffectEnds = false;
  bool lowersMusic = false;  // for voices
  bool placesGoOn = false;   // a new place leads on by itself; skipping leaves out its colours
  bool fadesGoOn = false;    // so does somebody who comes or goes
  StorySounds::Style sounds;
};

class StoryScreen : public StoryPlayer {
  CLASS(StoryScreen, StoryPlayer)

  // --- The talk window: its first clip brings it, the second one takes it away
  Ref<FAniPlay> kTalkAniPlay;
  Ref<SceneObject> kTalkNameRoot;  // the name plate
  Ref<Sprite> kTalkBGSprite;
  Ref<FLabelTextShow> kCharNameLabel, kTalkTextLabel;
  Ref<FLabelTextShow> kCenterTextLabel;  // a caption on the picture
  Ref<Button> kStoryword;                // explains words of the line

  // --- What the player can do
  Ref<SceneObject> kBtnMenu;
  Ref<FToggle> kAutoToggle, kSkipToggle;
  Ref<FList> _logListInstance;  // of UIStoryTalkLogSlot
  Ref<Button> kLogCloseBtn;
  Ref<SceneObject> kStorySelectListObj;
  Ref<FList> _selListInstance;  // of UIStorySelectListSlot

  Ref<UIStoryBGUnit> kCharBG;      // where it happens
  Ref<Widget> kVignette;           // while something shakes; may be missing
  bool m_FastKeyboardSnd = false;  // lines without a voice wait half as long for their letters
  bool m_NoneKeyboardSnd = false;  // and make no sound
  FIELDS(kTalkAniPlay, kTalkNameRoot, kTalkBGSprite, kCharNameLabel, kTalkTextLabel, kCenterTextLabel,
         kStoryword, kBtnMenu, kAutoToggle, kSkipToggle, _logListInstance, kLogCloseBtn, kStorySelectListObj,
         _selListInstance, kCharBG, kVignette, m_FastKeyboardSnd, m_NoneKeyboardSnd)

  void OnClick_ExitBtn() override;
  void OnClick_HideUIBtn();  // until the next tap anywhere
  void OnClick_LogBtn();
  void OnClick_HideLog();
  void OnClick_StorywordBtn();
  OPERATIONS(OnClick_HideUIBtn, OnClick_LogBtn, OnClick_HideLog, OnClick_StorywordBtn)

  void OnClick_SelectSlot(const StorySelectItemValue& choice);
  static constexpr int32_t kWordsTitle = 1368;  // of the box that explains words

  void onCreated() override;
  void onHidden() override;
  void onFrame() override;

 protected:
  virtual const StoryStyle& Style() const = 0;
  void Tell(int32_t group);  // from its beginning, with everything as if no story had been there

  using StoryPlayer::Run;
  void Run(const ScenarioParam& row, StoryStep& step) override;  // the commands that both know
  bool CompleteLine() override;
  void LeaveLine() override;
  void Clear() override;

  // --- What the player's own stage adds to them
  virtual SceneObject* Actor(const std::string& /*key*/) { return nullptr; }
  // One voice of a line, by its place among them; its seconds.
  virtual float Say(const ScenarioParam& row, size_t /*index*/, const std::string& file) {
    return StorySounds::Say(row, file);
  }
  virtual bool MovesMouths(const ScenarioParam& /*row*/) {
    return false;
  }  // while it types, so no typing sounds
  virtual void StopVoices();

  void ShowTalk(bool shown);
  void Shake(SceneObject* target, float duration);
  virtual void OnPlaceChanged() {}  // in the middle of the way from one to the next
  void BeginPlace(const ScenarioParam& row, StoryStep& step);
  float LongTimeOf(float seconds) const;  // of what takes two seconds unless it is told to take long
  // A stage is covered until the story has a picture of its own.
  void Cover();
  void Uncover(float after);
  StorySounds& Sounds() const { return *sounds_; }

 private:
  bool IsMenuLocked() const { return IsChoosing() && !Style().keepsMenu; }
  bool OnAutoToggleSelect(int32_t nSelect, SelectEvent type);
  bool OnSkipToggleSelect(int32_t nSelect, SelectEvent type);
  void ShowModes();
  void ShowUI();
  void ShowLog(bool shown);
  void GameOffPopupHide();
  void UpdateLogListSlot(int32_t index, SceneObject* row);
  void UpdateSelectListSlot(int32_t index, SceneObject* row);

  // --- Commands
  void Close(const ScenarioParam& row, StoryStep& step);
  void Talk(const ScenarioParam& row, StoryStep& step);
  void ShowCaption(const ScenarioParam& row, StoryStep& step);
  void OfferChoices(const ScenarioParam& row, StoryStep& step);
  void PlaceChoices() const;
  void PlayEffect(const ScenarioParam& row, StoryStep& step);
  void StopEffect(const ScenarioParam& row, StoryStep& step);
  void ShakeActor(const ScenarioParam& row, StoryStep& step);
  void ChangePlace(const ScenarioParam& row, StoryStep& step);
  void PaintPlace(const ScenarioParam& row, StoryStep& step);
  void BlurPlace(const ScenarioParam& row, StoryStep& step);
  void ShakePlace(const ScenarioParam& row, StoryStep& step);
  void PlayMusic(const ScenarioParam& row, StoryStep& step);
  void StopMusic(const ScenarioParam& row, StoryStep& step);
  void PlaySound(const ScenarioParam& row, StoryStep& step);
  void StopSound(const ScenarioParam& row, StoryStep& step);

  void ShowLine(const ScenarioParam& row);
  float SayLine(const ScenarioParam& row);  // seconds of a voice, on average
  void SetText(FLabelTextShow* label, const std::string& text, bool types);
  SceneObject* AddEffect(const std::string& key, const std::string& path);
  void MoveShaken();

  Ref<StorySounds> sounds_;
  float m_originBGMVolume = 1, m_talkBGMVolume = 0.5f;  // without and with a voice
  std::vector<ScenarioParam> _logScenarioList;
  std::string words_;  // of the line
  std::vector<StorySelectItemValue> m_selectTalkItemList;
  int32_t m_selectEndMoveIdx = 0;  // where all branches lead
  bool m_uiHideFlag = false;
  std::map<std::string, Ref<SceneObject>> m_dicEffects;
  struct Shaking {
    Ref<SceneObject> target;
    Vec3 place;  // its own
    float left;  // seconds
  };
  std::vector<Shaking> shaking_;
};
