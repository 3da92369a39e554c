/*
 * Finds the one time attack stage that fits the chosen chapter and difficulty, and shows the
 * player's record in it beside the ranking of its chapter. ListStages sets stage_ and ranking_
 * together; the labels, the list callbacks and the enter button read these two, and either may be
 * null. A touch on a ranker runs from the row's OnSelect to ClickRankUser, which leaves the
 * ranker's keys on the UIValue board before the detail popup opens, at once or after the server's
 * answer.
 */
#include "lobby/stages/UITimeAttackPanel.h"

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/icons.h"
#include "lobby/shell/lobby_panels.h"
#include "lobby/shell/tutorial_steps.h"
#include "requests/stages.h"
#include "rules/stage_checks.h"
#include "rules/time_texts.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIRankingListSlot)
REGISTER_CLASS(UITimeAttackPanel)
SCREEN_LAYOUT(UITimeAttackPanel, {.scenes = {"Lobby"}, .values = {{"Type", "Panel"}, {"kBGIndex", 0}}})

void UIRankingListSlot::UpdateSlot(int32_t index, const TimeAttackRankUserData& rankuserdata) {
  // OnClick_Slot hands this index back through OnSelect, so it has to belong to the same entry as
  // the data shown below.
  index_ = index;
  Utility::SetActive(kFirstObj, rankuserdata.Rank == 1);
  Utility::SetActive(kOtherObj, rankuserdata.Rank != 1);
  FLocalizeString::SetLabel(kRankLabel, eTEXTID::RANK_TEXT, rankuserdata.Rank);
  FLocalizeString::SetLabel(kNameLabel, rankuserdata.UserNickName);
  FLocalizeString::SetLabel(kLevelLabel, toText(rankuserdata.UserRank));
  FLocalizeString::SetLabel(kTimeLabel, GameSupport::GetTimeHighestScore(rankuserdata.HighestScore));
  if (kUserIconTex) kUserIconTex->setTexture(GameSupport::GetUserMarkIconTexture(rankuserdata.UserMark));
  if (kCharListSlot) kCharListSlot->UpdateSlot(rankuserdata.CharData, false);
}

void UITimeAttackPanel::onCreated() {
  Super::onCreated();
  if (!RankingListInstance) return;
  RankingListInstance->EventUpdate = {this, &UITimeAttackPanel::UpdateRanker};
  RankingListInstance->EventGetItemCount = {this, &UITimeAttackPanel::RankerCount};
}

void UITimeAttackPanel::InitComponent() {
  constexpr int32_t kFirstHidden = 2;
  // With no StageID on the board, 0 is looked up. A stage that isn't found, or is of another kind,
  // is ignored, and the panel begins at chapter 1 with kEasiest.
  const auto* wanted = Rows().FindStage(UIValue::Instance()->GetValue<EParamType::StageID>().value_or(0));
  const bool isHere = wanted && GameSupport::IsOf(*wanted, Kind());
  OpenChapter(isHere ? wanted->Chapter : 1, isHere ? wanted->Difficulty : kEasiest);
  ListChapters(kFirstHidden);
  GameSupport::ShowTutorialFlag(eTutorialFlag::TIMEATTACK);
}

void UITimeAttackPanel::ListStages() {
  stage_ = Rows().FindStage([this](const auto& stage) {
    return GameSupport::IsOf(stage, Kind()) && stage.Chapter == Chapter() && stage.Difficulty == Difficulty();
  });
  // Cleared first, because the loop takes a ranking only while there is none: the first one of the
  // chapter wins, and a chapter without any doesn't keep the rankers of the last. Difficulty isn't
  // compared.
  ranking_ = nullptr;
  for (const auto& ranking : account().TimeAttackRankList)
    if (stage_ && !ranking_ && ranking->TableData && ranking->TableData->Chapter == stage_->Chapter)
      ranking_ = ranking;
  if (RankingListInstance) RankingListInstance->UpdateList();
}

void UITimeAttackPanel::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  FLocalizeString::SetLabel(kStoryNameLabel,
                            stage_ ? FLocalizeString::Instance()->GetText(stage_->Name) : std::string());
  if (kRecord) kRecord->Show(stage_ ? stage_->ID : -1);
  if (RankingListInstance) RankingListInstance->RefreshNotMove();
  Utility::SetActive(kRankingNoneObj, RankerCount() == 0);
}

void UITimeAttackPanel::OnClick_EnterBtn() {
  if (!stage_) return;
  // The popup is opened by name alone, so the stage has to be on the board before.
  UIValue::Instance()->SetValue<EParamType::StageID>(stage_->ID);
  lobby_panels::ShowPopup("StageDetailPopup");
}

// --- The ranking

int32_t UITimeAttackPanel::RankerCount() {
  // Also the bound for UpdateRanker and ClickRankUser: without a ranking it is 0, no index passes,
  // and ranking_ isn't read while null.
  return ranking_ ? static_cast<int32_t>(ranking_->RankUserList.size()) : 0;
}

void UITimeAttackPanel::UpdateRanker(int32_t index, SceneObject* row) {
  auto* slot = row->get<UIRankingListSlot>();
  if (!slot || index < 0 || index >= RankerCount()) return;
  slot->OnSelect = {this, &UITimeAttackPanel::ClickRankUser};
  slot->UpdateSlot(index, *ranking_->RankUserList[static_cast<size_t>(index)]);
}

void UITimeAttackPanel::ClickRankUser(int32_t index) {
  if (index < 0 || index >= RankerCount()) return;
  const TimeAttackRankUserData& ranker = *ranking_->RankUserList[static_cast<size_t>(index)];
  UIValue& board = *UIValue::Instance();
  // Set before either way of opening, since the handler of the answer gets no ranker.
  board.SetValue<EParamType::RankUserType>(toNumber(eRankUserType::TIMEATTACK));
  board.SetValue<EParamType::TimeAttackRankStageID>(ranking_->TableID);
  board.SetValue<EParamType::TimeAttackRankUUID>(ranker.UUID);
  if (ranker.bDetail) return lobby_panels::ShowPopup("UserCharDetailPopup");
  Send_ReqTimeAtkRankerDetail(ranking_->TableID, ranker.UUID,
                              {this, &UITimeAttackPanel::OnNetTimeAtkRankerDetail});
}

void UITimeAttackPanel::OnNetTimeAtkRankerDetail(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result == 0) lobby_panels::ShowPopup("UserCharDetailPopup");
}
