#pragma once
// UIStoryCommunicationPopup: a chat: somebody speaks to the player's hero from elsewhere, line by line, and
// the last few lines stay to be read. In a stage the battle waits meanwhile.
//
// It tells stories as the visual novel does, but knows only a few of the commands, and has no modes.

#include "core/widgets/FList.h"
#include "lobby/scenario/ChatHero.h"
#include "lobby/scenario/StoryPlayer.h"
#include "lobby/scenario/UIStoryCommunicationUnit.h"

class UIStoryCommunicationPopup : public StoryPlayer {
  CLASS(UIStoryCommunicationPopup, StoryPlayer)

  Ref<UIStoryCommunicationUnit> kMainTalk;
  Ref<FList> kStoryCommunicationLogList;
  Ref<SceneObject> kHome;      // the place behind the hero where there is no stage
  Ref<SceneObject> kCharRoot;  // a ModelGroup there
  FIELDS(kMainTalk, kStoryCommunicationLogList, kHome, kCharRoot)

  void OnClick_SkipBtn();
  OPERATIONS(OnClick_SkipBtn)

  void InitComponent() override;
  void OnClickClose() override { OnClick_SkipBtn(); }
  void onCreated() override;
  void onHidden() override;
  void onFrame() override;

 protected:
  using StoryPlayer::Run;
  void Run(const ScenarioParam& row, StoryStep& step) override;
  bool CompleteLine() override { return kMainTalk->CompleteText(); }
  void LeaveLine() override;
  void Clear() override;
  void Leave() override { SetUIActive(false, true); }

 private:
  // --- Commands
  void Talk(const ScenarioParam& row, StoryStep& step);
  void SetHero(const ScenarioParam& row, StoryStep& step);
  void PlaySound(const ScenarioParam& row, StoryStep& step);
  void StopSound(const ScenarioParam& row, StoryStep& step);
  void Close(const ScenarioParam& row, StoryStep& step);

  StoryTalk TalkOf(const ScenarioParam& row) const;
  void UpdateSlot(int32_t index, SceneObject* slotObj);
  int32_t GetSlotCount();
  void TakeLeave(float part);  // of the hero's last gesture, then the chat is over
  Routine EndAfter(float delay);

  ChatHero hero_;
  std::vector<ScenarioParam> _logScenarioList;  // the last lines; the very last is being said
  std::vector<std::string> loops_;              // sounds that go on
  bool mbClose = false;
};
