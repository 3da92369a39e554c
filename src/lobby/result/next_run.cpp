// The popup's end: the stage once more, for one run or several, or another fast quest.

#include "lobby/result/UIBattleResultPopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/stage_entry.h"
#include "lobby/stages/UISubjugationConfirmPopup.h"
#include "rules/run_costs.h"
#include "screens/UIValue.h"

using enum eSTAGETYPE;

void UIBattleResultPopup::ShowNextRun() {
  // Such a stage offers no further run, so the button, the cost and the rest stay as they are.
  if (Is(STAGE_EVENT_BONUS)) return;
  // Renewal takes this button's active state as the sign that the end has been reached.
  setActive(kRetryBtn, !isFastQuest_ && !Is(STAGE_SECRET));
  if (kTicketPopupCount) kTicketPopupCount->setActive(GameSupport::IsMultipleRun(*stage_));
  ShowEnemyInfoBtn();
  ShowCost();
}

// Others call it when the player has bought tickets.
void UIBattleResultPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  const bool isAtItsEnd = kRetryBtn && kRetryBtn->object()->activeSelf();
  // A fast quest has no retry button on show, so it needs its own condition to get the new cost.
  if (isAtItsEnd || isFastQuest_) ShowCost();
}

// --- Once more

void UIBattleResultPopup::OnClick_Retry() {
  Start(account().GetCharData(account().SeleteCharUID), {this, &UIBattleResultPopup::OnNetGameStart});
}

void UIBattleResultPopup::OnNetGameStart(int32_t result, std::shared_ptr<PktMsgType>) {
  // A refused start leaves the popup as it is, and the player can press again.
  if (result != 0 || !stage_) return;
  isRetry_ = true;
  const auto record = account().GetTimeAttackClearData(stage_->ID);
  // Without a record 0 is handed on, so that no score of another stage stays behind.
  UIValue::Instance()->SetValue<EParamType::TimeAttackClearScore>(record ? record->HighestScore : 0);
  EnterStage(*stage_, stage_->Scene);
}

// --- Fast quests

bool UIBattleResultPopup::IsFastQuestEffect() const {
  // PlayFastQuestEffect keeps the object active just while it waits, so that state serves as the
  // flag.
  return kFastQuestTicketEffect && kFastQuestTicketEffect->object()->activeSelf();
}

// An open popup makes way for it.
Routine UIBattleResultPopup::PlayFastQuestEffect(bool isOpen) {
  if (!kFastQuestTicketEffect) co_return;
  SceneObject& effect = *kFastQuestTicketEffect->object();
  // Switching it off and on makes an effect that is still active start over.
  effect.setActive(false);
  effect.setActive(true);
  if (!isOpen) PlayAnimtion(1);
  co_await seconds(kFastQuestTicketEffect->duration);
  effect.setActive(false);
  if (!isOpen) PlayAnimtion(0);
}

void UIBattleResultPopup::OnClick_SubjugationBtn() {
  if (!stage_) return;
  const auto cost = GameSupport::GetRunCost(*stage_, Runs());
  // The tickets are those for the chosen number of runs. Entry, character and tickets are checked
  // before the question opens.
  if (!MayEnterStage(*stage_, cost.tickets) || !account().GetCharData(account().SeleteCharUID)) return;
  auto* question = LobbyUIManager::Instance()->GetUI<UISubjugationConfirmPopup>("SubjugationConfirmPopup");
  if (!HasFastQuestTickets() || !question) return;
  question->SetValue(MultipleIndex(), CostText(), IsCampaignMultiple());
  question->SetUIActive(true);
}
