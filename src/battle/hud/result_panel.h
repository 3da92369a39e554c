#pragma once
// What a won stage shows before the way home: time and best combo, then one after the other what counts in
// its kind: missions and their stars, the record of a time attack, or who fought in the tower. A tap shows
// all of it at once. What was found on the way is shown in the lobby.

#include "battle/world/World.h"
#include "core/FComponent.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "screens/UIGoodsUnit.h"
#include "screens/characters/CharacterFace.h"

// A mission's row. Its clips are found by their names.
class UIResultSlot : public Component {
  CLASS(UIResultSlot, Component)

  Ref<ClipPlayer> ani;
  FIELDS(ani)

  void PlayIn() const { Play("MissionInfoSlotIn"); }
  void PlayClear() const { Play("MissionInfoClear"); }

 private:
  void Play(std::string_view clip) const;
};

class UIGameResultPanel : public FComponent {
  CLASS(UIGameResultPanel, FComponent)

  Ref<Label> kTitleLabel, kComboLabel, kTimeLabel, kGoldLabel, kExpLabel;
  Ref<SceneObject> kMissionInfo;
  std::vector<Ref<SceneObject>> kMissionStarList;
  std::vector<Ref<UIResultSlot>> kMissionInfoList;
  std::vector<Ref<Label>> kMissionLabelList;
  std::vector<Ref<SceneObject>> kMissionClearList;  // it counts for the stage
  Ref<SceneObject> kTimeAttackInfo, kRecordNew;
  Ref<Label> kRecordLabel;
  Ref<SceneObject> AllyInfo;
  std::vector<Ref<CharacterFace>> ListAllyCharInfo;  // who fought in the tower
  Ref<SceneObject> kGains;  // gold and experience; the tower has a prize for each floor in their place
  Ref<UIGoodsUnit> kPrize;
  Ref<SceneObject> kConfirm;
  FIELDS(kTitleLabel, kComboLabel, kTimeLabel, kGoldLabel, kExpLabel, kMissionInfo, kMissionStarList,
         kMissionInfoList, kMissionLabelList, kMissionClearList, kTimeAttackInfo, kRecordNew, kRecordLabel,
         AllyInfo, ListAllyCharInfo, kGains, kPrize, kConfirm)

  void OnClick_Exit();
  OPERATIONS(OnClick_Exit)

  bool IsBackButton() override { return false; }
  void Renewal(bool bChildren) override;
  void onShown() override;
  void onFrame() override;  // a tap skips

 private:
  using Status = World::EMissionClearStatus;
  void RenewalMission(size_t index, int32_t missionid);
  void RenewalAllies();
  void ShowPrize();
  void ShowMission(size_t index) const;
  void ShowStar(size_t index) const;  // that was won now
  bool IsNewRecord() const;
  void ShowRewardPopup();
  void End();

  Routine StartStage();
  Routine StartTimeAttack();
  Routine StartTowerStage();
  void SkipStage();
  void SkipTimeAttack();
  void SkipTowerStage();

  size_t _starcount = 0;  // rows of missions
  std::array<Status, 3> m_missionCompletes{};
  bool _bcashconfirm = false;  // the present is still to be shown
  bool isPresenting_ = false;
};

// A present for a stage's first full set of stars.
class UIGameRewardPopup : public FComponent {
  CLASS(UIGameRewardPopup, FComponent)

  Ref<Label> kRewardCountLabel;
  FIELDS(kRewardCountLabel)

  void OnClick_ConfirmBtn();
  OPERATIONS(OnClick_ConfirmBtn)

  void OnClickClose() override { OnClick_ConfirmBtn(); }
  void Renewal(bool bChildren) override;
};
