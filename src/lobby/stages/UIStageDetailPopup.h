#pragma once
// UIStageDetailPopup: the last screen before a battle: what the stage asks for and brings, who plays, and the
// start. StageID on the board names the stage, StageCharCUID another character than the main one.
//
// The bonus stages of an event are handed over before, and played one after the other. Secret stages are
// chosen here, and their start lies in the choice of characters.

#include "core/widgets/FList.h"
#include "core/widgets/FTab.h"
#include "lobby/inventory/ItemCellHost.h"
#include "lobby/inventory/teams/UICardTeamTooltipPopup.h"
#include "lobby/stages/StageRunPopup.h"
#include "lobby/stages/TimeAttackRecord.h"
#include "lobby/stages/UICampaignMarkUnit.h"
#include "lobby/stages/locked_stages.h"
#include "requests/Request.h"
#include "screens/UIChallengeUnit.h"

struct BonusStageInfo {
  const GameTable::Stage::Param* StageData = nullptr;
  bool IsClear = false;
};

class UIStageDetailPopup : public StageRunPopup, public ItemCellHost {
  CLASS(UIStageDetailPopup, StageRunPopup)

  // --- The stage
  Ref<Label> kDescLabel, kNameLabel;
  Ref<SceneObject> kStoryMark, kDailyMark;  // a story is told; today it is cheaper
  Ref<UICampaignMarkUnit> kCampaignMarkUnit;
  Ref<FTab> kDifficultyTab, kBonusTab;

  // --- What it asks for: one of these by its kind
  Ref<SceneObject> kMissionObj, kAllClearObj;
  std::vector<Ref<UIChallengeUnit>> kMissionList;
  Ref<SceneObject> kNoMissions;    // to win is enough
  Ref<Label> kMissionRewardLabel;  // of all missions
  Ref<TimeAttackRecord> kTimeAttackRecord;
  Ref<SceneObject> kCharacteristicObj;
  std::vector<Ref<Label>> kCharacteristicLabelList;
  Ref<FList> SecretListInstance;

  // --- What can be found, more of it with cards of one type
  Ref<FList> DropListInstance;
  Ref<SceneObject> kCardTypeObj;
  Ref<Sprite> kCardTypeSpr;
  Ref<Label> kCardTypeLabel;

  // --- Who plays
  Ref<SceneObject> kCharObj, kCharNoticeObj;  // the second one: it can grow
  Ref<Picture> kCharTex;
  Ref<Sprite> kCharGradeSpr;
  Ref<Label> kCharLevelLabel, kCharNameLabel;
  Ref<SceneObject> kCardTeamObj;
  Ref<Label> kCardTeamNameLabel;
  CardTeamToolTipPopup::eCardToolTipDir kCardTeamInfoPopupDir = CardTeamToolTipPopup::eCardToolTipDir::NONE;

  // --- The start
  Ref<SceneObject> kStartObj, kSubjugationObj, kSecretObj;  // the second one: a fast quest
  Ref<Button> kSecretQuestChangeBtn, kStageBoInfoBtn;
  Ref<SceneObject> kHandUnit;
  FIELDS(kDescLabel, kNameLabel, kStoryMark, kDailyMark, kCampaignMarkUnit, kDifficultyTab, kBonusTab,
         kMissionObj, kAllClearObj, kMissionList, kNoMissions, kMissionRewardLabel, kTimeAttackRecord,
         kCharacteristicObj, kCharacteristicLabelList, (SecretListInstance, "_SecretListInstance"),
         (DropListInstance, "_DropListInstance"), kCardTypeObj, kCardTypeSpr, kCardTypeLabel, kCharObj,
         kCharNoticeObj, kCharTex, kCharGradeSpr, kCharLevelLabel, kCharNameLabel, kCardTeamObj,
         kCardTeamNameLabel, kCardTeamInfoPopupDir, kStartObj, kSubjugationObj, kSecretObj,
         kSecretQuestChangeBtn, kStageBoInfoBtn, kHandUnit)

  // --- Before it is shown
  static void SetSecretStage();  // the first one that isn't won
  void SetEventBonusStageInfo(std::vector<BonusStageInfo> list) { bonusStages_ = std::move(list); }
  static void ShowSecretStages();

  void SetSelectSecretSlot(int32_t index);
  using Drop = GameTable::Random::Param;
  const std::vector<Drop>& DropItemList() const { return drops_; }

  void OnClick_StartBtn();
  void OnClick_SubjugationBtn();
  void OnClick_CharChangeBtn();
  void OnClick_SecretQuestChangeBtn();
  void OnClick_CharInfoBtn();
  void OnClick_StageBoInfoBtn();
  void OnClick_CardTeamChangeBtn();
  void OnClick_CardTeamInfoBtn();
  void OnClick_BackBtn();
  void OnClick_CancleBtn() { OnClickClose(); }
  OPERATIONS(OnClick_StartBtn, OnClick_SubjugationBtn, OnClick_CharChangeBtn, OnClick_SecretQuestChangeBtn,
             OnClick_CharInfoBtn, OnClick_StageBoInfoBtn, OnClick_CardTeamChangeBtn, OnClick_CardTeamInfoBtn,
             OnClick_BackBtn, OnClick_CancleBtn)

  void OnClick_Item(UIItemListSlot& cell) override;
  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onCreated() override;
  void onShown() override;

 private:
  void SwitchTo(const Stage& stage);
  void OpenTabs();
  const Stage* AtDifficulty(int32_t difficulty) const;  // the same stage
  bool OnDifficultyTabSelect(int32_t nSelect, SelectEvent type);
  void OnLockedDifficulty(int32_t index) { SayWhatOpens(AtDifficulty(index + 1)); }
  bool OnTabBonusStageDifficult(int32_t nSelect, SelectEvent type);

  void ShowStage();
  void ShowMissions();
  void ShowCharacteristics();
  void ShowCharacter();
  void ShowTeam();
  void ShowStart();
  bool IsFastQuestOffered() const;

  void ListDrops();
  void AddDropItemList(int32_t group);
  void UpdateDrop(int32_t index, SceneObject* cell);
  int32_t DropCount() { return static_cast<int32_t>(drops_.size()); }

  void ListSecretStages();
  void UpdateSecretStage(int32_t index, SceneObject* cell);
  int32_t SecretStageCount() { return static_cast<int32_t>(secretStages_.size()); }

  void OnNetGameStart(int32_t result, std::shared_ptr<PktMsgType> pktmsg);

  int64_t seletecuid_ = -1;
  Shared<CharData> character_;
  std::vector<BonusStageInfo> bonusStages_;
  std::vector<const Stage*> secretStages_;
  int32_t selectIndex_ = 0;  // of them
  std::vector<Drop> drops_;
  size_t conditionalDrops_ = 0;  // the first so many need the cards
  bool hasCards_ = false;
};
