#pragma once
// UIBookCardCinemaPopup: the cinema of cards: people before a painted place, and what they say.
//
// Lies in the lobby and in battles. The collection book opens it with a picture of a friend, whose story
// begins when the player asks for it; ScenarioMgr::Open has one told at once. The board says which, see
// InitComponent.

#include "assets/tables/game_table.h"
#include "lobby/scenario/StagedStory.h"
#include "lobby/scenario/UIBookCardCinemaUnit.h"

class UIBookCardCinemaPopup : public StagedStory {
  CLASS(UIBookCardCinemaPopup, StagedStory)

  // --- While only the picture is shown
  Ref<SceneObject> kPictureObj;
  Ref<Button> kViewCinemaBtn, kBackBtn;  // a tap on the picture hides them and brings them back

  float EndCloseTime = 0.2f;  // seconds from the end of all talk to the end of the story, in the lobby
  FIELDS(kPictureObj, kViewCinemaBtn, kBackBtn, EndCloseTime)

  // Somebody of the collection book. False when there is nothing to tell; then the player hears so.
  static bool ShowFriend(const GameTable::Card::Param& card);
  static bool ShowFriend(const GameTable::Character::Param& hero);

  void OnClick_NextBtn() override;
  void OnClick_ViewCinemaBtn() { SetStoryTalkMode(); }
  void OnClick_BackBtn() { OnClickClose(); }
  OPERATIONS(OnClick_ViewCinemaBtn, OnClick_BackBtn)

  void InitComponent() override;
  bool IsBackButton() override;  // an open log closes first
  void onHidden() override;

 protected:
  const StoryStyle& Style() const override;
  void Run(const ScenarioParam& row, StoryStep& step) override;
  void Clear() override;
  bool IsPicture(const ScenarioParam& row) const override;  // by its path, "Icon/Full_1"

 private:
  void SetPictureMode();
  void SetStoryTalkMode();
  void ShowPictureButtons(bool shown);

  // --- Commands
  void LoadPicture(const ScenarioParam& row, StoryStep& step);
  void BringTalk(const ScenarioParam& row, StoryStep& step);
  void EndTalk(const ScenarioParam& row, StoryStep& step);

  int32_t group_ = 0;
  std::string friend_;  // whose picture it is; empty for a story without one
};
