/*
 * Lets the player pick gifts for a hero, previews the favour they add, and sends them. SetData has
 * to come before the popup is shown, since InitComponent builds the curve, the choice and the gift
 * list from it. Picks go through SetFavorMatItem into choice_, which cells, labels and gauge read.
 * A good answer clears the choice, puts the gauge back to where it stood before sending, and
 * starts the gift animation. While isPresenting_ is set, picking, cancelling and sending are
 * refused.
 */
#include "lobby/characters/favour/UICharGiveGiftPopup.h"

#include <algorithm>
#include <tuple>

#include "core/AppMgr.h"
#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/characters/RenderTargetChar.h"
#include "lobby/shell/LobbyUIManager.h"
#include "net/records/reward_answers.h"
#include "requests/characters.h"
#include "screens/MessageToastPopup.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UICharGiveGiftPopup)
SCREEN_LAYOUT(UICharGiveGiftPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

void UICharGiveGiftPopup::onCreated() {
  Super::onCreated();
  if (!charFavorRewardList) return;
  charFavorRewardList->EventUpdate = {this, &UICharGiveGiftPopup::ShowGift};
  charFavorRewardList->EventGetItemCount = {this, &UICharGiveGiftPopup::GiftCount};
}

void UICharGiveGiftPopup::SetData(const Shared<CharData>& charData, const GameSupport::GiftTaste& taste) {
  charData_ = charData;
  taste_ = taste;
}

void UICharGiveGiftPopup::onShown() {
  // Comes first, so that whatever the base class draws finds this hero's data.
  InitComponent();
  Super::onShown();
}

void UICharGiveGiftPopup::InitComponent() {
  sortOrder_ = SortOrder::Descending;
  EndPresentation();
  if (!charData_ || !charData_->TableData) return;
  curve_ = GameSupport::FavourCurve(charData_->TableData->PreferenceLevelGroup);
  // A new choice drops the picks of an earlier showing. It takes curve_, which must be set by now.
  choice_ = {charData_, taste_, curve_};
  fakeFavorExp_ = charData_->FavorExp;
  FindGifts();
  ShowOrder();
  SetGaugeData(charData_->FavorLevel, charData_->FavorExp, false);
  if (charFavorRewardList) charFavorRewardList->UpdateList();
}

void UICharGiveGiftPopup::onHidden() {
  Super::onHidden();
  if (AppMgr::IsQuit()) return;
  LobbyUIManager* lobby = LobbyUIManager::Instance();
  if (lobby && lobby->IsActiveUI("CharInfoPanel")) lobby->Renewal("CharInfoPanel");
  if (LobbyPlayer* hero = RenderTargetChar::Character())
    hero->PlayAniImmediate(eAnimation::Idle01, eFaceAnimation::Idle01, 0);
}

// --- The gifts

void UICharGiveGiftPopup::FindGifts() {
  gifts_.clear();
  std::ranges::copy_if(account().ItemList, std::back_inserter(gifts_),
                       [](const auto& item) { return GameSupport::IsGift(*item); });
  SortGifts();
}

// What the hero likes most comes first, then the finest ones.
void UICharGiveGiftPopup::SortGifts() {
  const auto rank = [this](const Shared<ItemData>& gift) {
    // Compared from left to right: grade counts only between gifts liked equally, and the table ID
    // only within a grade, which keeps stacks of one kind together. Ascending order turns all
    // three round.
    return std::tuple(toNumber(taste_.TypeOf(gift->TableID)), gift->TableData->Grade, gift->TableID);
  };
  if (sortOrder_ == SortOrder::Descending)
    std::ranges::stable_sort(gifts_, std::greater(), rank);
  else
    std::ranges::stable_sort(gifts_, std::less(), rank);
}

void UICharGiveGiftPopup::ShowGift(int32_t index, SceneObject* cell) {
  auto* item = cell->get<UIItemListSlot>();
  if (!item) return;
  const bool isThere = index >= 0 && index < GiftCount();
  // An index outside the list gives a null gift, and the cell is updated without one and with its
  // heart off.
  const Shared<ItemData> gift = isThere ? gifts_[static_cast<size_t>(index)] : nullptr;
  const ePreferenceType type = gift ? taste_.TypeOf(gift->TableID) : ePreferenceType::None;
  item->SetHeart(Hearts(type), type != ePreferenceType::None);
  item->ParentGO = object();
  item->UpdateSlot(UIItemListSlot::ePosType::Char_FavorLevelUpMatList, index, gift);
}

ItemCellMarks UICharGiveGiftPopup::MarksOf(const UIItemListSlot& cell) const {
  return ItemCellMarks::Taken(choice_.CountOf(cell.Thing().uid()));
}

// --- Picking them

void UICharGiveGiftPopup::OnClick_Item(UIItemListSlot& cell) {
  if (const Shared<ItemData> gift = cell.Thing().item) SetFavorMatItem(*gift, 1, true);
}

bool UICharGiveGiftPopup::SetFavorMatItem(const ItemData& itemData, int32_t inputCount, bool renewal) {
  // False means that nothing was added; OnClick_AutoSelect takes it as the sign to stop.
  if (isPresenting_ || !choice_.Add(itemData, inputCount)) return false;
  if (charFavorRewardList) charFavorRewardList->RefreshNotMove();
  if (renewal) Renewal(false);
  return true;
}

void UICharGiveGiftPopup::OnClick_AutoSelect() {
  // Takes pieces one at a time until the stack is used up or one is refused, and all_of then skips
  // the remaining stacks. With stacks of 3 and 4 and a sixth piece refused, 3 and 2 are picked.
  // The labels are renewed once, after the loop.
  const auto pickAll = [this](const Shared<ItemData>& gift) {
    while (choice_.CountOf(gift->ItemUID) < gift->Count)
      if (!SetFavorMatItem(*gift, 1, false)) return false;
    return true;
  };
  std::ranges::all_of(gifts_, pickAll);
  Renewal(false);
}

void UICharGiveGiftPopup::OnClick_SelectCancel() {
  if (choice_.Count() > 0) OnClick_CancelSelect();
}

void UICharGiveGiftPopup::OnClick_CancelSelect() {
  if (!charData_ || isPresenting_) return;
  choice_.Clear();
  // Without this the next pick's preview would start from the exp of the cancelled one.
  fakeFavorExp_ = charData_->FavorExp;
  SetGaugeData(charData_->FavorLevel, charData_->FavorExp, false);
  if (charFavorRewardList) charFavorRewardList->RefreshNotMove();
  Renewal(false);
}

void UICharGiveGiftPopup::OnClick_ChangeOrder() {
  sortOrder_ = sortOrder_ == SortOrder::Descending ? SortOrder::Ascending : SortOrder::Descending;
  ShowOrder();
  // Picks are counted by ItemUID, not by position, so they survive the sorting.
  SortGifts();
  if (charFavorRewardList) charFavorRewardList->RefreshNotMove();
}

void UICharGiveGiftPopup::ShowOrder() {
  if (kOrderSpr)
    kOrderSpr->setSpriteName(sortOrder_ == SortOrder::Descending ? "ico_Filter2" : "ico_Filter1");
}

// --- What it shows

void UICharGiveGiftPopup::Renewal(bool bChildren) {
  constexpr int32_t kFavour = 3259, kLeft = 3253;
  Super::Renewal(bChildren);
  if (!charData_) return;
  const int32_t count = choice_.Count();
  Utility::SetActive(kOrderObj, !isPresenting_);
  FLocalizeString::SetLabel(kMaterialnumLabel, eTEXTID::DONE_OF_TEXT, count, charData_->FavorPreCnt);
  FLocalizeString::SetLabel(kFavorAddLabel, kFavour, choice_.Value());
  // FavorPreCnt is what may still be given today: with 5 left and 2 picked, the label gets 3.
  FLocalizeString::SetLabel(kGiftLabel, kLeft, charData_->FavorPreCnt - count,
                            CurrentGameConfig().DayPresentCount);
}

// Starts from `level` and lets the curve find the level that `exp` reaches, which is also
// returned. A preview (`fake`) turns the gauge text green, but the level label only when the level
// differs from the hero's present one.
int32_t UICharGiveGiftPopup::SetGaugeData(int32_t level, int32_t exp, bool fake) {
  const FLocalizeString& texts = *FLocalizeString::Instance();
  const int32_t reached = curve_.LevelAt(level, exp);
  const bool isHigher = fake && charData_ && reached != charData_->FavorLevel;
  FLocalizeString::SetLabel(kCharFavorLevelLabel,
                            isHigher ? eTEXTID::GREEN_TEXT_COLOR : eTEXTID::WHITE_TEXT_COLOR, reached);
  const auto* row = curve_.At(reached);
  const float share = curve_.Share(reached, exp);
  if (kFavorGauge) {
    kFavorGauge->InitGaugeUnit(share, 0);
    // A share of 0.25 is written as 25 percent; a level without a row, or whose row asks for no
    // exp, gets the MAX text.
    kFavorGauge->SetText(texts.GetText(fake ? eTEXTID::GREEN_TEXT_COLOR : eTEXTID::WHITE_TEXT_COLOR,
                                       row && row->Exp >= 1
                                           ? texts.GetText(eTEXTID::PERCENT_TWO_POINTS_TEXT, share * 100)
                                           : texts.GetText(eTEXTID::MAX_TEXT)));
  }
  return reached;
}

// The gauge runs after the choice.
void UICharGiveGiftPopup::onPhysicsStep() {
  constexpr int32_t kSpeed = 5;
  if (!charData_ || isPresenting_ || choice_.Count() == 0) return;
  const int32_t goal = charData_->FavorExp + choice_.Value();
  if (fakeFavorExp_ >= goal) return;
  // Moves by 5 exp a step and stops exactly at the goal: from 100 to 112 it passes 105 and 110,
  // then 112.
  fakeFavorExp_ = std::min(fakeFavorExp_ + kSpeed, goal);
  SetGaugeData(charData_->FavorLevel, fakeFavorExp_, true);
}

// --- Giving them

void UICharGiveGiftPopup::OnClick_GiftBtn() {
  constexpr int32_t kNoMoreToday = 3260, kLikesAsCanBe = 3261, kNothing = 1109;
  if (!charData_ || isPresenting_) return;
  // A DayPresentCount below 1 switches this check off.
  if (CurrentGameConfig().DayPresentCount >= 1 && charData_->FavorPreCnt <= 0)
    return MessageToastPopup::Show(kNoMoreToday);
  if (curve_.IsTop(charData_->FavorLevel)) return MessageToastPopup::Show(kLikesAsCanBe);
  if (choice_.Count() == 0) return MessageToastPopup::Show(kNothing);
  // Noted before sending, because charData_ may hold the new values by the time the answer is
  // handled.
  prevCharFavorLevel_ = charData_->FavorLevel;
  prevCharFavorExp_ = charData_->FavorExp;
  Send_ReqGivePresentChar(charData_->CUID, choice_.List(),
                          {this, &UICharGiveGiftPopup::OnNetGiftFavorItemResult});
}

void UICharGiveGiftPopup::OnNetGiftFavorItemResult(int32_t result, std::shared_ptr<PktMsgType> pktmsg) {
  // Has to be taken before the choice is cleared below; the animation needs it.
  const Shared<ItemData> best = choice_.Best();
  // On a failure the choice stays as it was, so the player can send it again.
  if (result != 0 || !std::dynamic_pointer_cast<PktInfoGivePresentCharAck>(pktmsg) || !best) return;
  FindGifts();
  if (kAnimItemSListSlot)
    kAnimItemSListSlot->UpdateSlot(UIItemListSlot::ePosType::Char_FavorLevelUpMatList, -1, best);
  choice_.Clear();
  fakeFavorExp_ = charData_->FavorExp;
  if (charFavorRewardList) charFavorRewardList->RefreshNotMoveAllItem();
  // Shows the old level and exp, so that the animation starts from there and not from the result.
  SetGaugeData(prevCharFavorLevel_, prevCharFavorExp_, false);
  restart("gift", GiftAnimation(taste_.TypeOf(best->TableID)));
}

// --- Leaving

bool UICharGiveGiftPopup::Leave(bool) {
  // A skippable animation is cut short and the popup stays; one that can't be skipped keeps it
  // open too. Only with no presentation running may it be left.
  if (IsSkippable())
    SkipGiftAnimation();
  else if (!isPresenting_)
    return true;
  return false;
}

bool UICharGiveGiftPopup::FavorExit() {
  // The result tells the caller whether the popup was closed or is still busy.
  if (!Leave(false)) return false;
  OnClickClose();
  return true;
}
