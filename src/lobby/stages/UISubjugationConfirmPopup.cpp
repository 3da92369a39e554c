/*
 * Confirms a fast quest and carries it out without a battle. The caller sets character, stage and
 * number of runs with SetValue; a yes then sends the start, its answer sends the end at once, and
 * the answer to that shows the result and closes this popup. A failed request ends the chain where
 * it is, with the popup still open.
 */
#include "lobby/stages/UISubjugationConfirmPopup.h"

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/FSaveData.h"
#include "lobby/result/UIBattleResultPopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/stage_entry.h"
#include "lobby/stages/UIStageDetailPopup.h"
#include "requests/stages.h"
#include "rules/run_costs.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UISubjugationConfirmPopup)
SCREEN_LAYOUT(UISubjugationConfirmPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

void UISubjugationConfirmPopup::SetValue(const Shared<CharData>& charData, int32_t stageId,
                                         int32_t multipleIndex, const std::string& apText, bool multiGCFlag) {
  charData_ = charData;
  stage_ = Rows().FindStage(stageId);
  SetValue(multipleIndex, apText, multiGCFlag);
}

// Changes the runs and the cost text alone; character and stage stay as the longer form set them.
void UISubjugationConfirmPopup::SetValue(int32_t multipleIndex, const std::string& apText, bool multiGCFlag) {
  multipleIndex_ = multipleIndex;
  multiGCFlag_ = multiGCFlag;
  FLocalizeString::SetLabel(kAPLabel, apText);
}

void UISubjugationConfirmPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  if (!stage_) return;
  // Shows the tickets held against the runs asked for: 12 held and 3 runs give the numbers 12 and
  // 3.
  FLocalizeString::SetLabel(kTicketLabel, eTEXTID::DONE_OF_TEXT,
                            account().GetItemIDCount(CurrentGameConfig().FastQuestTicketID),
                            GameSupport::GetRunCount(*stage_, multipleIndex_, multiGCFlag_));
}

void UISubjugationConfirmPopup::OnClick_YesBtn() {
  // Both are needed for the request, and the stage is looked up by id, so it may not have been
  // found.
  if (!stage_ || !charData_) return;
  SendStageStart({.stage = *stage_,
                  .character = *charData_,
                  .multipleIndex = multipleIndex_,
                  .isFastQuest = true,
                  .isCampaignMultiple = multiGCFlag_},
                 {this, &UISubjugationConfirmPopup::OnNetFastQuestTicketStart});
}

void UISubjugationConfirmPopup::OnNetFastQuestTicketStart(int32_t result, std::shared_ptr<PktMsgType>) {
  constexpr int32_t kTime = 100;  // milliseconds
  if (result != 0) return;
  // The boxes are drawn once the start is accepted and before the end is reported.
  DrawBoxes(*stage_);
  Send_ReqStageEnd(stage_->ID, account().SeleteCharUID, kTime, stage_->RewardGold,
                   account().MaxNormalBoxCount, true, true, true,
                   {this, &UISubjugationConfirmPopup::OnNetGameResult});
}

void UISubjugationConfirmPopup::OnNetGameResult(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result != 0) return;
  FSaveData::Instance()->EndStageData(stage_->ID);  // or home would offer to go on with it
  LobbyUIManager& lobby = *LobbyUIManager::Instance();
  auto* told = lobby.GetUI<UIBattleResultPopup>("BattleResultPopup");
  if (!told) return;
  // The result popup may still be open from the run before; then it is rewound in place instead of
  // being shown a second time.
  if (told->object()->activeSelf()) {
    told->Rewind();
  } else {
    told->EnableFastQuestTicket();
    told->SetUIActive(true, false);
  }
  // The stage popup takes over the number of runs chosen here, before the Renewal below redraws
  // it.
  if (auto* stage = lobby.GetActiveUI<UIStageDetailPopup>("StageDetailPopup"))
    stage->SetMultipleIndex(multipleIndex_, multiGCFlag_);
  lobby.Renewal("StageDetailPopup");
  OnClickClose();
}
