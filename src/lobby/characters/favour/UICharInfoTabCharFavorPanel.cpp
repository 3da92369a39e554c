/*
 * Shows the favour of the character chosen in UIValue: its level and gauge, the levels that bring
 * a reward, and the gifts it likes. InitComponent finds the character and builds rewarded_ and
 * gifts_ from the tables; Renewal then draws level, gauge and reward list from charData_. The two
 * lists hold no data of their own but ask back through the callbacks bound in onCreated, so both
 * vectors must be filled before a list is updated. The gift button hands the character and its
 * taste on to UICharGiveGiftPopup.
 */
#include "lobby/characters/favour/UICharInfoTabCharFavorPanel.h"

#include <algorithm>

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/characters/favour/UICharFavorRewardSlot.h"
#include "lobby/characters/favour/UICharGiveGiftPopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UICharInfoTabCharFavorPanel)
SCREEN_LAYOUT(UICharInfoTabCharFavorPanel, {.values = {{"Type", "Tab"}}})

void UICharInfoTabCharFavorPanel::onCreated() {
  Super::onCreated();
  if (charFavorRewardList) {
    charFavorRewardList->EventUpdate = {this, &UICharInfoTabCharFavorPanel::ShowReward};
    charFavorRewardList->EventGetItemCount = {this, &UICharInfoTabCharFavorPanel::RewardCount};
  }
  if (charFavorPreferenceStepList) {
    charFavorPreferenceStepList->EventUpdate = {this, &UICharInfoTabCharFavorPanel::ShowGift};
    charFavorPreferenceStepList->EventGetItemCount = {this, &UICharInfoTabCharFavorPanel::GiftCount};
  }
}

void UICharInfoTabCharFavorPanel::onShown() {
  InitComponent();
  Super::onShown();
}

// --- Who

void UICharInfoTabCharFavorPanel::InitComponent() {
  const auto uid = UIValue::Instance()->GetValue<EParamType::CharSelUID>();
  charData_ = uid ? account().GetCharData(*uid) : nullptr;
  // Emptied ahead of the early return: with no character both counts are 0, and ShowReward and
  // ShowGift return before they touch charData_.
  gifts_.clear();
  rewarded_.clear();
  if (!charData_ || !charData_->TableData) return;
  const GameTable::Character::Param& row = *charData_->TableData;
  curve_ = GameSupport::FavourCurve(row.PreferenceLevelGroup);
  // Levels whose Value1 isn't above 0 get no row, so an index here is no level: with rewards at
  // levels 2 and 4 alone, index 1 is level 4.
  std::ranges::copy_if(curve_.Levels(), std::back_inserter(rewarded_),
                       [](const auto* level) { return level->Value1 > 0; });
  taste_ = GameSupport::GiftTaste::Of(row);
  gifts_ = taste_.step1;
  gifts_.insert(gifts_.end(), taste_.step2.begin(), taste_.step2.end());
  // The sort is stable, so among gifts of one grade those of step1 stay ahead of those of step2,
  // as they were joined.
  std::ranges::stable_sort(gifts_, std::greater(), &GameTable::Item::Param::Grade);
  if (const auto* boost = Rows().FindBuff(row.PreferenceBuff))
    FLocalizeString::SetLabel(kFavorInfoLabel, boost->Name);
  if (charFavorRewardList) charFavorRewardList->UpdateList();
  if (!charFavorPreferenceStepList) return;
  charFavorPreferenceStepList->UpdateList();
  charFavorPreferenceStepList->HorizontalScrollViewCheck();
}

// --- What it shows

void UICharInfoTabCharFavorPanel::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  if (!charData_) return;
  const int32_t level = charData_->FavorLevel;
  FLocalizeString::SetLabel(kCharFavorLevelLabel, fillIn("{0}", level));
  const auto* row = curve_.At(level);
  // A negative Exp in the level's row marks the end of the curve, and a missing row counts as the
  // end too. Then kLock goes away and the gauge says MAX_TEXT in place of a percentage.
  const bool goesOn = row && row->Exp >= 0;
  const float share = curve_.Share(level, charData_->FavorExp);
  Utility::SetActive(kLock, goesOn);
  if (kCharFavorGaugeUnit) {
    const FLocalizeString& texts = *FLocalizeString::Instance();
    // The gauge takes the share as a part of 1, the text takes it times 100: a share of 0.375 goes
    // to the text as 37.5.
    kCharFavorGaugeUnit->InitGaugeUnit(share, 0);
    kCharFavorGaugeUnit->SetText(goesOn ? texts.GetText(eTEXTID::PERCENT_TWO_POINTS_TEXT, share * 100)
                                        : texts.GetText(eTEXTID::MAX_TEXT));
  }
  if (!charFavorRewardList) return;
  if (!charFavorRewardList->IsScroll()) return charFavorRewardList->RefreshNotMove();
  charFavorRewardList->OnlyHorizontalSetFocus(std::max(level - 1, 0), 1, false);
  charFavorRewardList->Refresh();
}

void UICharInfoTabCharFavorPanel::ShowReward(int32_t index, SceneObject* row) {
  auto* slot = row->get<UICharFavorRewardSlot>();
  if (!slot || index < 0 || index >= RewardCount()) return;
  const GameTable::LevelUp::Param& level = *rewarded_[static_cast<size_t>(index)];
  // A row counts as reached from its own level on: at favour level 3 the rows of levels 2 and 3
  // do, that of level 4 doesn't.
  slot->SetReward(charData_->FavorLevel >= level.Level);
  slot->ParentGO = object();
  slot->UpdateSlot(index, level);
}

void UICharInfoTabCharFavorPanel::ShowGift(int32_t index, SceneObject* cell) {
  auto* item = cell->get<UIItemListSlot>();
  if (!item || index < 0 || index >= GiftCount()) return;
  const GameTable::Item::Param* gift = gifts_[static_cast<size_t>(index)];
  item->SetHeart(UICharGiveGiftPopup::Hearts(taste_.TypeOf(gift->ID)), true);
  item->ParentGO = object();
  item->UpdateSlot(UIItemListSlot::ePosType::Char_FavorPanelSelectItem, index, gift);
  // The cell stands for a row of the item table, not for something the account owns, so no count
  // belongs on it.
  item->SetCountLabel("");
}

// --- Buttons

void UICharInfoTabCharFavorPanel::OnClick_GiftBtn() {
  constexpr int32_t kNoGifts = 3262;
  const auto& items = account().ItemList;
  // One gift with a count above 0 is enough, whether this character likes it or not; taste_ plays
  // no part here.
  if (std::ranges::none_of(items,
                           [](const auto& item) { return GameSupport::IsGift(*item) && item->Count > 0; }))
    return MessageToastPopup::Show(kNoGifts);
  LobbyUIManager* lobby = LobbyUIManager::Instance();
  auto* popup = lobby ? dynamic_cast<UICharGiveGiftPopup*>(lobby->GetUI("CharGiveGiftPopup")) : nullptr;
  if (!popup || !charData_) return;
  popup->SetData(charData_, taste_);
  popup->SetUIActive(true, true);
}

void UICharInfoTabCharFavorPanel::OnClick_HelpBtn() {
  constexpr int32_t kFavour = 3;
  UIValue::Instance()->SetValue<EParamType::RulePopupType>(kFavour);
  LobbyUIManager::Instance()->ShowUI("EventRulePopup");
}
