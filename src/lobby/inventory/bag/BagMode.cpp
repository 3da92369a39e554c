/*
 * Keeps the list of chosen things for the bag's sell, lock and take-apart bars, and acts on it
 * when the player agrees. UIItemPanel passes touches to Choose, which asks the subclass through
 * CanChoose, reports a change through OnChosen and then redraws with ShowResult. Each subclass
 * adds its own result to that of BagMode: a price, a lock or the parts to expect. Enter must come
 * first, since most methods use panel_ without a check.
 */
#include "lobby/inventory/bag/BagMode.h"

#include <algorithm>

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/inventory/UIItemListSlot.h"
#include "lobby/inventory/bag/UIItemPanel.h"
#include "lobby/inventory/bag/UISellPopup.h"
#include "lobby/inventory/thing_kinds.h"
#include "lobby/shell/LobbyUIManager.h"
#include "rules/expendables.h"
#include "rules/thing_sales.h"
#include "screens/MessageToastPopup.h"
#include "state/GameInfo.h"

REGISTER_CLASS(BagMode)
REGISTER_CLASS(BagSale)
REGISTER_CLASS(BagLock)
REGISTER_CLASS(BagDecomposition)

static constexpr int32_t kNothingChosen = 3005;

// --- Choosing

void BagMode::Enter(UIItemPanel& panel) {
  // Set before ShowResult, whose overrides ask the panel for its kind.
  panel_ = &panel;
  chosen_.clear();
  object()->setActive(true);
  ShowResult();
}

void BagMode::Leave() {
  chosen_.clear();
  object()->setActive(false);
}

void BagMode::Choose(int64_t uid) {
  const bool isStack = panel_->Kind() == eContentsPosKind::ITEM;
  // Looked up before CanChoose is asked, so a chosen thing can be given back even if it couldn't
  // be chosen any more.
  if (const auto known = std::ranges::find(chosen_, uid); known != chosen_.end()) {
    // A second touch on the chosen stack keeps it; only another stack replaces it.
    if (isStack) return;
    chosen_.erase(known);
    OnChosen(uid, false);
  } else {
    if (!CanChoose(uid)) return;
    // Cleared before the limit is checked, so the old stack doesn't count against the new one. For
    // other kinds, with a limit of 10, the eleventh touch changes nothing and only calls TellFull.
    if (isStack) chosen_.clear();
    if (std::ssize(chosen_) >= CurrentGameConfig().MatCount) return TellFull();
    chosen_.push_back(uid);
    // Comes before ShowResult, because BagSale sets its count back here and the price must be
    // drawn with it.
    OnChosen(uid, true);
  }
  ShowResult();
  panel_->RefreshList();
}

void BagMode::OnClick_AutoMatBtn() {
  std::vector<int64_t> all;
  std::ranges::copy_if(panel_->Shown(), std::back_inserter(all),
                       [this](int64_t uid) { return CanChoose(uid); });
  // Replaces what the player had chosen by hand.
  chosen_ = GameSupport::Expendables(panel_->Kind(), all);
  // Told only when something could be chosen but Expendables took none of it; an empty bag stays
  // silent.
  if (chosen_.empty() && !all.empty()) TellOnlyDearOnesLeft();
  // A negative limit would turn into a huge size_t, so it is raised to 0 first. The cut keeps the
  // first ones in the order that Expendables gave.
  const auto most = static_cast<size_t>(std::max(CurrentGameConfig().MatCount, 0));
  if (chosen_.size() > most) chosen_.resize(most);
  for (const int64_t uid : chosen_) OnChosen(uid, true);
  ShowResult();
  panel_->RefreshList();
}

void BagMode::OnClick_Cancel() { panel_->SetMode(nullptr); }

void BagMode::TellFull() const { MessageToastPopup::Show(eTEXTID::NO_MORE_AT_ONCE); }

ItemCellMarks BagMode::MarksOf(int64_t uid) const {
  return {.isFramed = std::ranges::find(chosen_, uid) != chosen_.end(), .isCovered = !CanChoose(uid)};
}

// Overrides call this first and then add their own parts.
void BagMode::ShowResult() {
  Utility::SetActive(kEmpty, chosen_.empty());
  Utility::SetActive(kSelete, !chosen_.empty());
  FLocalizeString::SetLabel(kCountLabel, eTEXTID::OF_TEXT, std::ssize(chosen_), CurrentGameConfig().MatCount);
}

// --- Selling

bool BagSale::CanChoose(int64_t uid) const { return GameSupport::CanSell(panel_->Kind(), uid); }

// A count set for one stack must not carry over to the next.
void BagSale::OnChosen(int64_t, bool) { sellcount_ = 1; }

void BagSale::ShowResult() {
  Super::ShowResult();
  const bool isStack = panel_->Kind() == eContentsPosKind::ITEM;
  // Stacks are sold one at a time by amount, so they get the slider in place of the automatic
  // choice and the count of chosen things.
  Utility::SetActive(kAutoMatBtn, !isStack);
  Utility::SetActive(kCountSlide, isStack && !chosen_.empty());
  setActive(kCountLabel, !isStack);
  const GameSupport::SaleValue value = GameSupport::SaleValueOf(panel_->Kind(), chosen_, sellcount_);
  if (kGoldGoodsUnit) kGoldGoodsUnit->InitGoodsUnit(value.goods, value.amount, false, false);
  if (kSpGoodsUnit)
    kSpGoodsUnit->InitGoodsUnit(eGOODSTYPE::SUPPORTERPOINT, value.supporterPoints, false, false);
  setActive(kSpGoodsUnit, value.supporterPoints > 0);
  const auto item = isStack && !chosen_.empty() ? account().GetItemData(chosen_[0]) : nullptr;
  if (!item) return;
  FLocalizeString::SetLabel(kSellSlideCountLabel, fillIn("{0:#,##0}", sellcount_));
  if (kSellSlider) kSellSlider->set(sale::SliderAt(sellcount_, item->Count), false);
}

void BagSale::SetCount(int32_t count) {
  const auto item = chosen_.empty() ? nullptr : account().GetItemData(chosen_[0]);
  if (!item) return;
  // Minus at 1 asks for 0 and stays at 1. The inner max keeps the upper bound from falling below
  // the lower one, which std::clamp requires.
  sellcount_ = std::clamp(count, 1, std::max(item->Count, 1));
  ShowResult();
}

// SetCount cuts this down to the size of the stack: 40 for a stack of 40.
void BagSale::OnClick_SellMax() { SetCount(std::numeric_limits<int32_t>::max()); }

void BagSale::OnChange_SellSlide() {
  const auto item = chosen_.empty() ? nullptr : account().GetItemData(chosen_[0]);
  // The slider gives a fraction of the stack: 0.5 of 40 is 20. At 0 SetCount still makes it 1.
  if (item && kSellSlider) SetCount(toInt(kSellSlider->value() * static_cast<float>(item->Count)));
}

void BagSale::OnClick_OK() {
  if (chosen_.empty()) return MessageToastPopup::Show(kNothingChosen);
  LobbyUIManager::Instance()->ShowUI("SellPopup");
}

// --- Locking

std::optional<bool> BagLock::LockOf(int64_t uid) const {
  const bool isTurned = std::ranges::find(chosen_, uid) != chosen_.end();
  const auto lockOf = [isTurned](const auto& thing) {
    // Being chosen flips the lock: a locked thing gives false, an unlocked one true. What isn't
    // chosen gives its lock as it is. MarksOf shows this value and OnClick_OK sends it, so the
    // cell previews what the request asks for.
    return thing ? std::optional(thing->Lock != isTurned) : std::nullopt;
  };
  // Works before Enter too: without a panel the kind is NONE_, and nothing can be locked.
  switch (panel_ ? panel_->Kind() : eContentsPosKind::NONE_) {
    case eContentsPosKind::WEAPON: return lockOf(account().GetWeaponData(uid));
    case eContentsPosKind::GEM: return lockOf(account().GetGemData(uid));
    case eContentsPosKind::CARD: return lockOf(account().GetCardData(uid));
    case eContentsPosKind::BADGE: return lockOf(account().GetBadgeData(uid));
    default: return std::nullopt;
  }
}

void BagLock::OnClick_OK() {
  if (chosen_.empty()) return MessageToastPopup::Show(kNothingChosen);
  std::vector<int64_t> uids;
  std::vector<bool> locks;
  for (const int64_t uid : chosen_)
    if (const auto lock = LockOf(uid)) {
      uids.push_back(uid);
      locks.push_back(*lock);
    }
  SetLocks(panel_->Kind(), uids, locks, {this, &BagLock::OnNetLock});
}

void BagLock::OnNetLock(int32_t result, std::shared_ptr<PktMsgType>) {
  // The bar closes whatever the answer was; only success brings a message.
  panel_->SetMode(nullptr);
  if (result == 0) MessageToastPopup::Show(eTEXTID::LOCKS_CHANGED);
}

// --- Taking apart

void BagDecomposition::onCreated() {
  Super::onCreated();
  if (!kDecompoList) return;
  kDecompoList->EventUpdate = {this, &BagDecomposition::UpdateCell};
  kDecompoList->EventGetItemCount = {this, &BagDecomposition::Count};
}

bool BagDecomposition::CanChoose(int64_t uid) const { return GameSupport::CanTakeApart(panel_->Kind(), uid); }

void BagDecomposition::ShowResult() {
  Super::ShowResult();
  // Must be renewed before UpdateList, since Count and UpdateCell read parts_.
  parts_ = GameSupport::PartsOf(panel_->Kind(), chosen_);
  if (kDecompoList) kDecompoList->UpdateList();
}

void BagDecomposition::UpdateCell(int32_t index, SceneObject* cell) {
  auto* slot = cell->get<UIItemListSlot>();
  if (slot && index < Count())
    slot->UpdateSlot(UIItemListSlot::ePosType::RewardDataInfo, index, *parts_[static_cast<size_t>(index)]);
}

void BagDecomposition::OnClick_OK() {
  auto* popup = LobbyUIManager::Instance()->GetUI<UIDecompositionPopup>("DecompositionPopup");
  if (chosen_.empty() || !popup) return;
  // The popup gets its things before it is shown. With nothing chosen the button does nothing, and
  // no message appears.
  popup->SetData(panel_->Kind(), chosen_);
  LobbyUIManager::Instance()->ShowUI("DecompositionPopup");
}
