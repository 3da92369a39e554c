// From the stage's popup into the stage, or to those who go there.

#include "core/CurrentGameConfig.h"
#include "core/util/scene_objects.h"
#include "lobby/inventory/teams/UICardFormationPopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/lobby_panels.h"
#include "lobby/shell/stage_entry.h"
#include "lobby/stages/UIStageDetailPopup.h"
#include "lobby/stages/UISubjugationConfirmPopup.h"
#include "rules/collection_bonuses.h"
#include "rules/run_costs.h"
#include "rules/stage_checks.h"
#include "rules/tutorial.h"
#include "screens/MessagePopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

using enum eSTAGETYPE;

// The clear data is tested before it is asked anything, because a stage may have none yet.
bool UIStageDetailPopup::IsFastQuestOffered() const {
  const auto clear = account().GetStageClearData(stage_->ID);
  return stage_->UseFastQuestTicket == 1 && clear && clear->IsClearAll() &&
         account().UserData->Level >= CurrentGameConfig().FastQuestUnlockRank;
}

// Of the three groups of buttons exactly one is shown. A secret stage comes first: even when a
// fast quest is offered for it, only kSecretObj is on.
void UIStageDetailPopup::ShowStart() {
  const bool isSecret = Is(STAGE_SECRET), isFast = IsFastQuestOffered();
  Utility::SetActive(kStartObj, !isSecret && !isFast);
  Utility::SetActive(kSubjugationObj, !isSecret && isFast);
  Utility::SetActive(kSecretObj, isSecret);
  setActive(kStageBoInfoBtn, isSecret);
  // A LimitStage below 1 means that nothing has to be cleared before the change is allowed.
  if (kSecretQuestChangeBtn)
    kSecretQuestChangeBtn->setEnabled(stage_->LimitStage < 1 ||
                                      GameSupport::IsStageCleared(stage_->LimitStage));
  Utility::SetActive(kTicketPopupCount, GameSupport::IsMultipleRun(*stage_) && !Is(STAGE_EVENT_BONUS));
  ShowEnemyInfoBtn();
  ShowCost();
}

void UIStageDetailPopup::OnClick_StartBtn() {
  Start(character_, {this, &UIStageDetailPopup::OnNetGameStart});
}

// Meanwhile another difficulty may have been chosen.
void UIStageDetailPopup::OnNetGameStart(int32_t result, std::shared_ptr<PktMsgType>) {
  // The stage is read from the board and not from stage_, which may have moved on while the server
  // was answering. Without a row for it, or with a result other than 0, the player stays in the
  // lobby.
  const Stage* started = Rows().FindStage(UIValue::Instance()->GetValue<EParamType::StageID>().value_or(-1));
  if (result == 0 && started) EnterStage(*started, started->Scene);
}

void UIStageDetailPopup::OnClick_SubjugationBtn() {
  // stage_ has to be tested first, as the next check dereferences it. If one of these fails, the
  // board is left untouched.
  if (!stage_ || !MayEnterStage(*stage_, Cost()) || !HasFastQuestTickets() || !character_) return;
  auto* question = LobbyUIManager::Instance()->GetUI<UISubjugationConfirmPopup>("SubjugationConfirmPopup");
  if (!question) return;
  UIValue::Instance()->SetValue<EParamType::StageID>(stage_->ID);
  // The question gets its values before it is shown, so it never opens with those of an earlier
  // stage.
  question->SetValue(character_, stage_->ID, MultipleIndex(), CostText(), IsCampaignMultiple());
  LobbyUIManager::Instance()->ShowUI("SubjugationConfirmPopup");
}

// --- Other buttons

static void chooseCharacter(eCharSelectFlag purpose) {
  // Both change buttons open the same popup; the purpose on the board tells them apart, so it has
  // to be there before the popup opens.
  UIValue::Instance()->SetValue<EParamType::CharSeletePopupType>(toNumber(purpose));
  lobby_panels::ShowPopup("CharSeletePopup");
}

void UIStageDetailPopup::OnClick_CharChangeBtn() { chooseCharacter(eCharSelectFlag::STAGE); }
void UIStageDetailPopup::OnClick_SecretQuestChangeBtn() { chooseCharacter(eCharSelectFlag::SECRET_QUEST); }

void UIStageDetailPopup::OnClick_CharInfoBtn() {
  constexpr int32_t kNoList = -1;
  if (character_) LookAtCharacter(*character_, kNoList);
}

void UIStageDetailPopup::OnClick_StageBoInfoBtn() {
  constexpr int32_t kRules = 1818;
  if (stage_) MessagePopup::OKBoSet(kRules, stage_->ID);
}

void UIStageDetailPopup::OnClick_CardTeamChangeBtn() { UICardFormationPopup::Open(eCharSelectFlag::STAGE); }

void UIStageDetailPopup::OnClick_CardTeamInfoBtn() {
  const int32_t team = GameSupport::GetSelectCardFormationID();
  // Team 0 stands for no team, and there is nothing to tell about it.
  if (team != 0) CardTeamToolTipPopup::Show(team, kCardTeamObj, kCardTeamInfoPopupDir);
}

void UIStageDetailPopup::OnClick_BackBtn() {
  // While the tutorial runs, the button does nothing, so the player can't leave the popup that a
  // step points at.
  if (!GameSupport::IsTutorial()) OnClickClose();
}
