/*
 * Runs the trading half of the facility screen, from the choice of kind and add-on to the rewards.
 * InitComponent has to come first, as the rest works on the facility it stores. The materials lie
 * in the account, where the pick popup puts them, so showing, sending and clearing them all go
 * through account(). A trade runs from OnClick_TradeStart to the server's answer, then through
 * MoveScales if there are rewards and the screen is shown, and ends in ShowRewards. When the
 * screen is hidden during the movement, onHidden takes that last step instead.
 */
#include "lobby/facility/trade/UIFacilityTrade.h"

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "engine/store/settings.h"
#include "lobby/LobbyView.h"
#include "lobby/facility/trade/UIFacilityFunctionSelectPopup.h"
#include "lobby/inventory/rewards/UIRewardListPopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/store/presentation/DirectorUIManager.h"
#include "requests/facilities.h"
#include "rules/facility_choices.h"
#include "screens/MessagePopup.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIFacilityTrade)

using enum eFacilityTradeType;

// The setting under this key keeps the last kind traded, so the screen opens with it again.
static constexpr std::string_view kTypeKey = "FacilityTradeType";

void UIFacilityTrade::onCreated() {
  Super::onCreated();
  if (kTradeItemMaterialObj)
    kTradeItemMaterialObj->EventTouched = {this, &UIFacilityTrade::OnClick_TradeMaterial};
  if (kFunctionSelectToggle)
    kFunctionSelectToggle->EventCallBack = {this, &UIFacilityTrade::OnEventTabSelect};
}

void UIFacilityTrade::InitComponent(const Shared<FacilityData>& facility) {
  facility_ = facility;
  addOn_ = 0;
  account().ClearTradeMaterialUID();
  // Anything stored other than WEAPON is written back as CARD, so the cast below yields one of the
  // two kinds.
  if (settings::getInt(kTypeKey) != toNumber(WEAPON)) settings::setInt(kTypeKey, toNumber(CARD));
  type_ = static_cast<eFacilityTradeType>(settings::getInt(kTypeKey));
}

static void renewPanel() {
  if (LobbyUIManager* lobby = LobbyUIManager::Instance()) lobby->Renewal("FacilityPanel");
}

// --- What it shows

void UIFacilityTrade::Renewal() {
  if (!facility_) return;
  const bool isFree = Job().IsFree();
  FLocalizeString::SetLabel(kTradeTypeLabel, type_ == WEAPON ? eTEXTID::WEAPONS : eTEXTID::CARDS);
  if (kTradeItemMaterialObj) kTradeItemMaterialObj->Show(*facility_, type_, account().TradeMaterialUIDList);
  // The chance is shown only while the post is free, as no trade can be started before that.
  setActive(kTradePercentLabel, isFree);
  FLocalizeString::SetLabel(kTradePercentLabel, eTEXTID::LUCK_TEXT,
                            GameSupport::GetTradeChance(type_, AddOn()));
  if (kFunctionSelectToggle) kFunctionSelectToggle->SetToggle(AddOn() ? 1 : 0, SelectEvent::Code);
  FLocalizeString::SetLabel(kFunctionLabel, AddOn() ? AddOn()->Name : 0);
  Utility::SetActive(kTradeReadyObj, isFree);
  Utility::SetActive(kTradeCompleteObj, !isFree);
  ShowTime();
}

void UIFacilityTrade::ShowTime() {
  constexpr int32_t kUntilOpen = 1654, kOpenNow = 1658, kOpen = 1659;
  const FacilityJob job = Job();
  FLocalizeString::SetLabel(kTradeTimeTitleLabel, kUntilOpen);
  FLocalizeString::SetLabel(kTradeTimeDescLabel, job.TimeText());
  FLocalizeString::SetLabel(kTradeTimeResetLabel, job.IsDone() ? kOpen : kOpenNow);
  // A free post has no running job to measure, so its gauge is set to 0 instead of asking for the
  // progress.
  if (kTradeTimeGauge) kTradeTimeGauge->InitGaugeUnit(job.IsFree() ? 0 : job.Progress(), 0);
}

// --- What is given away

void UIFacilityTrade::OnClick_TradeTypeChange() {
  addOn_ = 0;
  if (!Job().IsFree()) return;
  type_ = type_ == WEAPON ? CARD : WEAPON;
  settings::setInt(kTypeKey, toNumber(type_));
  // The chosen ids belong to the old kind and would mean nothing for the new one, so they go
  // before the panel is redrawn.
  account().ClearTradeMaterialUID();
  renewPanel();
}

void UIFacilityTrade::OnClick_TradeMaterial(int32_t place) {
  if (!Job().IsFree()) return;
  if (type_ == WEAPON && account().WeaponList.empty()) return MessageToastPopup::Show(eTEXTID::NO_CARDS);
  if (type_ == CARD && !GameSupport::HasFacilityHelpers(*facility_))
    return MessageToastPopup::Show(eTEXTID::ALL_ARE_AT_WORK);
  // Both values must be on the board before the popup is shown: FacilityPickPopup reads the
  // facility from there, and the TradeMaterial entry is what tells it that the pick is for a
  // trade.
  UIValue::Instance()->SetValue<EParamType::FacilityID>(facility_->TableID);
  UIValue::Instance()->SetValue<EParamType::TradeMaterial>(place);
  LobbyUIManager::Instance()->ShowUI(type_ == WEAPON ? "FacilityWeaponSeletePopup"
                                                     : "FacilityCardSeletePopup");
}

// Looked up anew at each call from the stored row ID; callers have to expect null when there is no
// add-on.
const economy::TradeAddOn* UIFacilityTrade::AddOn() const { return Rows().FindFacilityTradeAddon(addOn_); }

void UIFacilityTrade::SetAddOnItem(const economy::TradeAddOn* param) { addOn_ = param ? param->ID : 0; }

// A touch opens the choice; only the choice changes what is shown.
bool UIFacilityTrade::OnEventTabSelect(int32_t, SelectEvent type) {
  // Renewal sets the toggle with SelectEvent::Code, which has to pass, or the toggle could not
  // follow the add-on. A click is answered with false, so the toggle stays where it is until a
  // choice has been applied.
  if (type != SelectEvent::Click) return true;
  if (Job().IsFree()) UIFacilityFunctionSelectPopup::Show(*this);
  return false;
}

void UIFacilityTrade::OnClick_TradeGuide() {
  if (Job().IsFree()) LobbyUIManager::Instance()->ShowUI("FacilityTradeDetailPopup");
}

// --- The trade

void UIFacilityTrade::OnClick_TradeStart() {
  constexpr int32_t kPutMoreIn = 3237, kNotSoFew = 3236, kNothingForThem = 200064;
  if (!Job().IsFree()) return;
  const std::vector<uint64_t> things = account().GetListTradeMaterialUID();
  if (things.empty()) return MessageToastPopup::Show(kPutMoreIn);
  // The first material stands for all of them, because FacilityPickPopup lets only things of one
  // grade be chosen together.
  const int32_t grade = GameSupport::GetTradeGrade(static_cast<int64_t>(things.front()), type_);
  if (grade < 1) return;
  const bool isBest = grade == toNumber(eGRADE::GRADE_UR);
  const economy::TradeFormula* formula =
      economy::FindTrade(Rows(), grade, static_cast<int32_t>(things.size()));
  // A formula is found by grade and number together. If none fits, the best grade gets its own
  // message and a single thing asks for more; other numbers end without a message.
  if (!formula) {
    if (isBest) return MessageToastPopup::Show(kNotSoFew);
    return things.size() == 1 ? MessageToastPopup::Show(kPutMoreIn) : void();
  }
  // A trade that could bring nothing with this kind and add-on is stopped here, before the request
  // is sent and the materials are spent.
  if (!economy::BringsSomething(Rows(), {*formula, type_ == WEAPON, AddOn()}))
    return MessagePopup::OK(eTEXTID::TITLE_NOTICE, kNothingForThem);

  // Kept before the request, because by the time the answer is handled the account's book may
  // already hold the new cards.
  cardsBefore_ = account().CardBookList;
  Send_ReqFacilityOperation_Trade(facility_->TableID, formula->ID, 1, things,
                                  type_ == WEAPON ? eContentsPosKind::WEAPON : eContentsPosKind::CARD, addOn_,
                                  {this, &UIFacilityTrade::OnNet_AckFacilityOperation_Trade});
}

void UIFacilityTrade::OnNet_AckFacilityOperation_Trade(int32_t result, std::shared_ptr<PktMsgType>) {
  // After a failure the materials and the add-on stay as they were, so the same trade can be tried
  // again.
  if (result != 0) return;
  account().ClearTradeMaterialUID();
  rewards_ = account().RewardList;
  // New means a card that was not in the book before the trade. Each reward is compared with that
  // earlier book, so two copies of the same new card are both marked.
  for (const auto& reward : rewards_)
    reward->bNew = reward->Type == toNumber(eREWARDTYPE::CARD) &&
                   !firstOf(cardsBefore_, &CardBookData::TableID, reward->Index);
  if (!rewards_.empty() && isShown()) {
    start(MoveScales());
    return;
  }
  ShowRewards();
}

// Nobody touches anything until the scales have come to rest.
Routine UIFacilityTrade::MoveScales() {
  constexpr float kSeconds = 1.8f;
  constexpr int32_t kScales = 3;
  const int32_t group = facility_->TableData->ParentsID;
  // Goes with the block on the input: ShowRewards reads and clears this flag to lift the block, so
  // it is lifted once, whether the routine or onHidden gets there first.
  isTrading_ = true;
  LobbyUIManager::Instance()->EnableBlockUI(true);
  LobbyView::Instance().SetRoomSound(group, "Sound/UI/ui_facility05_laser.wav");
  LobbyView::Instance().ShowRoomEffect(group, kScales, true);
  co_await seconds(kSeconds);
  LobbyView::Instance().ShowRoomEffect(group, kScales, false);
  LobbyView::Instance().SetRoomSound(group, "Sound/UI/ui_facility05_loop.wav");
  ShowRewards();
}

// Whatever closes the screen, what was traded is there.
void UIFacilityTrade::onHidden() {
  Super::onHidden();
  // Without the check, each closing of the screen would drop the add-on and redraw the panel.
  if (isTrading_) ShowRewards();
}

void UIFacilityTrade::ShowRewards() {
  constexpr int32_t kTitle = 1657, kOneMore = 1814;
  // Has to be read before addOn_ is cleared in the next line, or the text for the extra reward
  // would never appear.
  const bool hasExtra = AddOn() && AddOn()->AddFuncType == economy::kTradeExtra;
  addOn_ = 0;
  LobbyUIManager* lobby = LobbyUIManager::Instance();
  if (!lobby) return;
  if (std::exchange(isTrading_, false)) lobby->EnableBlockUI(false);
  // The exchange leaves rewards_ empty, so another call cannot show the same rewards a second
  // time.
  if (!rewards_.empty())
    MessageRewardListPopup::RewardListMessage(
        kTitle, hasExtra ? FLocalizeString::Instance()->GetText(kOneMore) : std::string(),
        std::exchange(rewards_, {}), {this, &UIFacilityTrade::GreetCards});
  LobbyView::Instance().ShowRoomEffect(facility_->TableData->ParentsID, 0, true);
  renewPanel();
}

void UIFacilityTrade::GreetCards() {
  // The book from before the trade goes along to tell which cards are new; weapons get no
  // greeting.
  if (type_ == CARD) DirectorUIManager::Instance()->PlayNewCardGreeings(cardsBefore_);
}
