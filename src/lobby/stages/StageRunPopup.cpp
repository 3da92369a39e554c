/*
 * Prices a run of a stage, lets the player count it several times over, and sends the start
 * request. A derived popup hands over the stage with BeginRuns and then calls ShowCost, which
 * settles the multiple, writes the labels and stores the cost that Start checks later. The plus
 * and minus buttons and a click on the campaign toggle change the shared multiple and lead back to
 * ShowCost, so the price follows each change.
 */
#include "lobby/stages/StageRunPopup.h"

#include <algorithm>

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/shell/goods_prompts.h"
#include "lobby/shell/lobby_panels.h"
#include "lobby/shell/stage_entry.h"
#include "lobby/store/ItemBuyMessagePopup.h"
#include "rules/run_costs.h"
#include "rules/stage_checks.h"
#include "rules/texts.h"
#include "screens/UIEnemyInfoPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(StageRunPopup)

template <class T>
static T entry(const std::vector<T>& list, int32_t index, T missing) {
  // The signed size lets one test catch both a negative index and one past the end: with 3
  // entries, -1 and 3 both give the missing value.
  return index >= 0 && index < std::ssize(list) ? list[static_cast<size_t>(index)] : missing;
}

void StageRunPopup::onCreated() {
  Super::onCreated();
  if (kMultiGCToggle) kMultiGCToggle->EventCallBack = {this, &StageRunPopup::OnMultibleGCToggleSelect};
}

// Must come before Runs, Is or ShowEnemyInfoBtn, which use stage_ without a null test. Only the
// address is kept, so the stage has to outlive its use here.
void StageRunPopup::BeginRuns(const Stage& stage) {
  stage_ = &stage;
  multipleIndex_ = 0;
  const bool isTimeAttack = GameSupport::IsOf(stage, eSTAGETYPE::STAGE_TIMEATTACK);
  kPopupGoodsType = isTimeAttack ? ePOPUPGOODSTYPE::BASEBP : ePOPUPGOODSTYPE::BASE;
  for (Sprite* icon : {kTicketIconSpr.get(), kMultipleTicketIconSpr.get()})
    if (icon) icon->setSpriteName(isTimeAttack ? "Goods_TimeAttack_s" : "Goods_Ticket_s");
}

// --- For how many runs it counts

void StageRunPopup::SetMultipleIndex(int32_t multipleIndex, bool multiGCFlag) {
  if (multipleIndex < 0 || multipleIndex >= std::ssize(CurrentGameConfig().MultipleList)) return;
  multipleIndex_ = multipleIndex;
  isCampaignMultiple_ = multiGCFlag;
  // The toggle counts the other way round: 0 is the campaign's multiple, 1 the ordinary one.
  // SelectEvent::Code keeps the handler from calling ShowCost, so the caller has to do that.
  if (kMultiGCToggle) kMultiGCToggle->SetToggle(multiGCFlag ? 0 : 1, SelectEvent::Code);
}

int32_t StageRunPopup::Runs() const {
  return GameSupport::GetRunCount(*stage_, multipleIndex_, isCampaignMultiple_);
}

void StageRunPopup::ChangeMultiple(int32_t step) {
  const auto last = static_cast<int32_t>(CurrentGameConfig().MultipleList.size()) - 1;
  // At the ends a further step changes nothing: with 4 entries, index 3 plus 1 stays 3. An empty
  // list gives last = -1, which is raised to 0 because clamp needs an upper bound no lower than
  // the lower one.
  multipleIndex_ = std::clamp(multipleIndex_ + step, 0, std::max(last, 0));
  ShowCost();
}

bool StageRunPopup::OnMultibleGCToggleSelect(int32_t nSelect, SelectEvent type) {
  isCampaignMultiple_ = nSelect < 1;
  if (type == SelectEvent::Click) ShowCost();
  return true;
}

void StageRunPopup::ShowRuns(bool hasCampaign) const {
  constexpr int32_t kRate = 229;
  const GameConfig& config = CurrentGameConfig();
  const int32_t runs = Runs();
  const int32_t rate = entry(config.MultipleRewardRateList, multipleIndex_, 1);
  const auto& colors = config.MultipleRewardRateColor;
  const auto last = static_cast<int32_t>(colors.size()) - 1;
  FLocalizeString::SetLabel(kMultipleLabel, eTEXTID::STACK_COUNT_TXT, runs);
  // For a campaign the rate is multiplied by the runs: rate 2 with 5 runs shows 10, otherwise 2.
  FLocalizeString::SetLabel(kMultipleRewardLabel, kRate, hasCampaign ? rate * runs : rate);
  // The campaign takes the last colour of the list, whatever the index. If the list is empty, last
  // is -1 and the default colour is used.
  for (Label* label : {kMultipleLabel.get(), kMultipleRewardLabel.get()})
    if (label) label->setColor(entry(colors, hasCampaign ? last : multipleIndex_, Color()));
}

// --- What it costs

void StageRunPopup::ShowCost() {
  if (!stage_) return;
  const bool isMultiple = GameSupport::IsMultipleRun(*stage_);
  const bool hasCampaign =
      isMultiple && !Is(eSTAGETYPE::STAGE_EVENT_BONUS) && GameSupport::GetMultipleCampaign(*stage_);
  // This is settled before the index, the buttons and Runs, which all depend on it. A campaign
  // choice left over from an earlier stage is dropped here when this stage has none.
  isCampaignMultiple_ = isCampaignMultiple_ && hasCampaign;
  if (isCampaignMultiple_ || !isMultiple) multipleIndex_ = 0;
  Utility::SetActive(kMultibleGC, hasCampaign);
  for (Button* button : {kTicketPlusBtn.get(), kTicketMinusBtn.get()})
    if (button) button->setEnabled(!isCampaignMultiple_);
  if (isMultiple) ShowRuns(isCampaignMultiple_);

  const GameSupport::RunCost cost = GameSupport::GetRunCost(*stage_, isMultiple ? Runs() : 1);
  cost_ = cost.tickets;
  const bool hasTickets = account().UserData->IsGoods(GameSupport::GetTicketType(*stage_), cost_);
  // Too few tickets outranks a reduced price, so a cheaper run that can't be paid still gets the
  // text for lacking goods.
  FLocalizeString::SetLabel(kTicketLabel,
                            !hasTickets      ? eTEXTID::GOODSTEXT_R
                            : cost.isReduced ? eTEXTID::GREEN_TEXT_COLOR
                                             : eTEXTID::GOODSTEXT_W,
                            cost_);
  // CostText reads back what kTicketLabel shows, so that label has to be written first.
  FLocalizeString::SetLabel(kSubjugationAPTicketLabel, CostText());

  const int32_t owned = account().GetItemIDCount(CurrentGameConfig().FastQuestTicketID);
  FLocalizeString::SetLabel(kSubjugationLabel, GameSupport::OwnedOfNeeded(owned, Runs()));
}

bool StageRunPopup::HasFastQuestTickets() const {
  const int32_t ticket = CurrentGameConfig().FastQuestTicketID;
  const int32_t owned = account().GetItemIDCount(ticket);
  // The test for more than 0 matters if Runs gives 0, where owning none would otherwise be enough.
  if (owned > 0 && owned >= Runs()) return true;
  ItemBuyMessagePopup::ShowItemBuyPopup(ticket, owned, Runs());
  return false;
}

void StageRunPopup::Start(const Shared<CharData>& character, const OnReceiveCallBack& answered) const {
  // The cost is the one ShowCost stored last, so it must have run for this stage and multiple.
  if (!stage_ || !MayEnterStage(*stage_, cost_) || !character) return;
  UIValue::Instance()->SetValue<EParamType::StageID>(stage_->ID);
  SendStageStart({.stage = *stage_,
                  .character = *character,
                  .multipleIndex = multipleIndex_,
                  .isCampaignMultiple = isCampaignMultiple_},
                 answered);
}

// --- Who waits there

void StageRunPopup::ShowEnemyInfoBtn() const {
  const bool isSecret = Is(eSTAGETYPE::STAGE_SECRET);
  const int32_t kind = isSecret ? UIEnemyInfoPopup::kOfSecretStage : UIEnemyInfoPopup::kOfStage;
  setActive(kEnemyInfoBtn, !UIEnemyInfoPopup::EnemiesOf(kind, stage_->ID).empty());
}

void StageRunPopup::OnClick_EnemyInfoBtn() {
  if (!stage_) return;
  const bool isSecret = Is(eSTAGETYPE::STAGE_SECRET);
  // The popup gets no arguments, so the stage and its kind are put into UIValue before it is
  // opened.
  UIValue::Instance()->SetValue<EParamType::StageID>(stage_->ID);
  UIValue::Instance()->SetValue<EParamType::StageType>(isSecret ? UIEnemyInfoPopup::kOfSecretStage
                                                                : UIEnemyInfoPopup::kOfStage);
  lobby_panels::ShowPopup("EnemyInfoPopup");
}
