// The popup's end: the stage once more, for one run or several, or another fast quest.

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "lobby/result/UIBattleResultPopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/goods_prompts.h"
#include "lobby/shell/lobby_panels.h"
#include "lobby/shell/stage_entry.h"
#include "rules/run_costs.h"
#include "screens/UIValue.h"

using enum eSTAGETYPE;

static bool isOf(const GameTable::Stage::Param& stage, eSTAGETYPE type) {
  return stage.StageType == toNumber(type);
}

template <class T>
static T entry(const std::vector<T>& list, int32_t index, T missing) {
  return index >= 0 && index < std::ssize(list) ? list[static_cast<size_t>(index)] : missing;
}

// --- What it costs

void UIBattleResultPopup::InitTickets() {
  const GameInfo& account = *GameInfo::Instance();
  const int32_t last = static_cast<int32_t>(CurrentGameConfig().MultipleList.size()) - 1;
  multipleIndex_ = std::clamp(account.SelectMultipleIndex, 0, std::max(last, 0));
  isCampaignMultiple_ = account.MultibleGCFlag;
  const bool isTimeAttack = isOf(*stage_, STAGE_TIMEATTACK);
  kPopupGoodsType = isTimeAttack ? ePOPUPGOODSTYPE::BASEBP : ePOPUPGOODSTYPE::BASE;
  for (Sprite* icon : {kTicketIconSpr.get(), kMultipleTicketIconSpr.get()})
    if (icon) icon->setSpriteName(isTimeAttack ? "Goods_TimeAttack_s" : "Goods_Ticket_s");
  if (kMultiGCToggle) kMultiGCToggle->SetToggle(isCampaignMultiple_ ? 0 : 1, SelectEvent::Code);
}

int32_t UIBattleResultPopup::Multiple() const {
  const auto campaign = isCampaignMultiple_ ? GameSupport::GetMultipleCampaign(*stage_) : nullptr;
  return campaign ? campaign->EffectValue : entry(CurrentGameConfig().MultipleList, multipleIndex_, 1);
}

void UIBattleResultPopup::SetTicketMultiple() {
  constexpr int32_t kTimes = 213, kRate = 229, kReduced = 224, kUsual = 271, kLacking = 272;
  const GameConfig& config = CurrentGameConfig();
  GameSupport::RunCost cost = GameSupport::GetReducedCost(*stage_, stage_->Ticket);
  const bool isMultiple = GameSupport::IsMultipleRun(*stage_);
  const bool hasCampaign =
      isMultiple && !isOf(*stage_, STAGE_EVENT_BONUS) && GameSupport::GetMultipleCampaign(*stage_);
  isCampaignMultiple_ = isCampaignMultiple_ && hasCampaign;
  if (kMultibleGC) kMultibleGC->setActive(hasCampaign);
  for (Button* button : {kTicketPlusBtn.get(), kTicketMinusBtn.get()})
    if (button) button->setEnabled(!isCampaignMultiple_);

  if (isMultiple) {
    if (isCampaignMultiple_) multipleIndex_ = 0;
    const int32_t runs = Multiple();
    const int32_t rate = entry(config.MultipleRewardRateList, multipleIndex_, 1);
    const auto& colors = config.MultipleRewardRateColor;
    const auto last = static_cast<int32_t>(colors.size()) - 1;
    const Color color = entry(colors, isCampaignMultiple_ ? last : multipleIndex_, Color());
    FLocalizeString::SetLabel(kMultipleLabel, kTimes, runs);
    FLocalizeString::SetLabel(kMultipleRewardLabel, kRate, isCampaignMultiple_ ? rate * runs : rate);
    for (Label* label : {kMultipleLabel.get(), kMultipleRewardLabel.get()})
      if (label) label->setColor(color);
    cost.tickets *= runs;
  }
  const bool hasTickets =
      GameInfo::Instance()->UserData->IsGoods(GameSupport::GetTicketType(*stage_), cost.tickets);
  FLocalizeString::SetLabel(kTicketLabel,
                            !hasTickets      ? kLacking
                            : cost.isReduced ? kReduced
                                             : kUsual,
                            cost.tickets);
}

void UIBattleResultPopup::ShowNextRun() {
  constexpr int32_t kOfStage = 1;
  if (isOf(*stage_, STAGE_EVENT_BONUS)) return;
  setActive(kRetryBtn, !isFastQuest_ && !isOf(*stage_, STAGE_SECRET));
  if (kTicketPopupCount) kTicketPopupCount->setActive(GameSupport::IsMultipleRun(*stage_));
  const auto& client = GameInfo::Instance()->GameClientTable;
  setActive(kEnemyInfoBtn, client && client->FindHelpEnemyInfo([this](const auto& row) {
    return row.StageID == stage_->ID && row.StageType == kOfStage;
  }));
  SetTicketMultiple();
  FastQuestTicketRenewal();
}

void UIBattleResultPopup::ChangeMultiple(int32_t step) {
  const auto last = static_cast<int32_t>(CurrentGameConfig().MultipleList.size()) - 1;
  multipleIndex_ = std::clamp(multipleIndex_ + step, 0, std::max(last, 0));
  SetTicketMultiple();
  FastQuestTicketRenewal();
}

bool UIBattleResultPopup::OnMultibleGCToggleSelect(int32_t nSelect, SelectEvent type) {
  isCampaignMultiple_ = nSelect < 1;
  if (type != SelectEvent::Click || !stage_) return true;
  SetTicketMultiple();
  FastQuestTicketRenewal();
  return true;
}

// Others call it when the player has bought tickets.
void UIBattleResultPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  if (kRetryBtn && kRetryBtn->object()->activeSelf() && stage_) SetTicketMultiple();
  FastQuestTicketRenewal();
}

// --- Once more

void UIBattleResultPopup::OnClick_Retry() {
  if (!stage_) return;
  int32_t cost = GameSupport::GetReducedCost(*stage_, stage_->Ticket).tickets;
  if (!isOf(*stage_, STAGE_TIMEATTACK) && GameSupport::IsMultipleRun(*stage_)) cost *= Multiple();
  if (!MayEnterStage(*stage_, cost)) return;
  GameInfo& account = *GameInfo::Instance();
  const auto character = account.GetCharData(account.SeleteCharUID);
  if (!character) return;
  SendStageStart({.stage = *stage_,
                  .character = *character,
                  .multipleIndex = multipleIndex_,
                  .isCampaignMultiple = isCampaignMultiple_},
                 {this, &UIBattleResultPopup::OnNetGameStart});
}

void UIBattleResultPopup::OnNetGameStart(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result != 0 || !stage_) return;
  isRetry_ = true;
  const auto record = GameInfo::Instance()->GetTimeAttackClearData(stage_->ID);
  UIValue::Instance()->SetValue<EParamType::TimeAttackClearScore>(record ? record->HighestScore : 0);
  EnterStage(*stage_, stage_->Scene);
}

void UIBattleResultPopup::OnClick_EnemyInfoBtn() {
  constexpr int32_t kOfStage = 1;
  if (!stage_) return;
  UIValue::Instance()->SetValue<EParamType::StageID>(stage_->ID);
  UIValue::Instance()->SetValue<EParamType::StageType>(kOfStage);
  lobby_panels::ShowPopup("EnemyInfoPopup");
}

// --- Fast quests

void UIBattleResultPopup::FastQuestTicketRenewal() {
  constexpr int32_t kLacking = 225, kEnough = 222, kOwnedOfNeeded = 236;
  if (!isFastQuest_ || !stage_) return;
  SetTicketMultiple();
  if (kTicketLabel) FLocalizeString::SetLabel(kSubjugationAPTicketLabel, kTicketLabel->text());
  const auto tickets = GameInfo::Instance()->GetItemData(CurrentGameConfig().FastQuestTicketID);
  const int32_t owned = tickets ? tickets->Count : 0, needed = Multiple();
  FLocalizeString::SetLabel(kSubjugationLabel, owned < needed ? kLacking : kEnough,
                            FLocalizeString::Instance()->GetText(kOwnedOfNeeded, owned, needed));
}

bool UIBattleResultPopup::IsFastQuestEffect() const {
  return kFastQuestTicketEffect && kFastQuestTicketEffect->object()->activeSelf();
}

// An open popup makes way for it.
Routine UIBattleResultPopup::PlayFastQuestEffect(bool isOpen) {
  if (!kFastQuestTicketEffect) co_return;
  SceneObject& effect = *kFastQuestTicketEffect->object();
  effect.setActive(false);
  effect.setActive(true);
  if (!isOpen) PlayAnimtion(1);
  co_await seconds(kFastQuestTicketEffect->duration);
  effect.setActive(false);
  if (!isOpen) PlayAnimtion(0);
}

void UIBattleResultPopup::OnClick_SubjugationBtn() {
  if (!stage_) return;
  GameInfo& account = *GameInfo::Instance();
  const int32_t needed = Multiple();
  if (!MayEnterStage(*stage_, GameSupport::GetReducedCost(*stage_, stage_->Ticket * needed).tickets)) return;
  if (!account.GetCharData(account.SeleteCharUID)) return;
  const int32_t item = CurrentGameConfig().FastQuestTicketID;
  const auto tickets = account.GetItemData(item);
  const int32_t owned = tickets ? tickets->Count : 0;
  if (!tickets || owned < needed) return GameSupport::ShowItemBuyPopup(item, owned, needed);
  if (ConfirmFastQuest || lobby_panels::IsReady("SubjugationConfirmPopup"))
    ConfirmFastQuest(multipleIndex_, kTicketLabel ? kTicketLabel->text() : "", isCampaignMultiple_);
}
