/*
 * Shows one achievement as a row and hands a press on its button to the popup around it.
 * UpdateSlot keeps the record, writes the texts and the reward from its table row, then lets
 * ShowProgress set the gauge, the button and the marks from the same record. The press works
 * through ParentGO, so that has to be set before the button can do anything.
 */
#include "lobby/missions/profile/UIAchievementListSlot.h"

#include "core/FLocalizeString.h"
#include "lobby/missions/profile/UIUserInfoPopup.h"
#include "rules/goods_icons.h"
#include "rules/progress_checks.h"

REGISTER_CLASS(UIAchievementListSlot)

// A story is known by its chapter, everything else by a number.
static std::string descOf(const GameTable::Achieve::Param& row) {
  constexpr int32_t kChapter = 1145;
  const FLocalizeString& texts = *FLocalizeString::Instance();
  if (row.AchieveType != "AM_Adv_StoryClear") return texts.GetText(row.Desc, row.AchieveValue);
  // For this type AchieveIndex is a stage. If it isn't found, the description is still built, with
  // an empty string where the chapter would stand.
  const auto* stage = Rows().FindStage(row.AchieveIndex);
  return texts.GetText(row.Desc, stage ? texts.GetText(kChapter, stage->Chapter) : std::string());
}

void UIAchievementListSlot::UpdateSlot(const Shared<AchieveData>& achievedata) {
  achievedata_ = achievedata;
  const GameTable::Achieve::Param& row = *achievedata->TableData;
  FLocalizeString::SetLabel(kAcievementTitleLabel, row.Name, achievedata->GroupOrder);
  FLocalizeString::SetLabel(kAcievementDescLabel, descOf(row));
  FLocalizeString::SetLabel(kAcievementLabel, toText(row.RewardAchievePoint));
  FLocalizeString::SetLabel(kRewardCountLabel, eTEXTID::STACK_COUNT_TXT,
                            fillIn("{0:#,##0}", row.RewardValue));
  if (kRewardGoodsSpr)
    kRewardGoodsSpr->setSpriteName(
        GameSupport::GetGoodsIconName(static_cast<eGOODSTYPE>(row.RewardGoods), false));
  ShowProgress();
}

void UIAchievementListSlot::ShowProgress() {
  const bool canBeTaken = GameSupport::IsAchievementComplete(*achievedata_);
  int32_t now = 0, max = 0;
  GameSupport::GetAchievementNowMaxValue(*achievedata_, now, max);
  setActive(kGetBtn, canBeTaken);
  setActive(kCompleteSpr, achievedata_->bTotalComplete);
  setActive(kGaugeEFFSpr, canBeTaken);
  setActive(kGaugeUnit, !canBeTaken || kGaugeEFFSpr);
  if (!kGaugeUnit) return;
  // A maximum of 0 gives an empty gauge instead of a division by zero. The text below caps the
  // count: 12 of 10 is written with 10 and 10, though the gauge is handed 1.2.
  kGaugeUnit->InitGaugeUnit(max > 0 ? static_cast<float>(now) / static_cast<float>(max) : 0, 1);
  kGaugeUnit->SetText(
      FLocalizeString::Instance()->GetText(eTEXTID::BELOW_FULL_OF_TEXT, std::min(now, max), max));
}

void UIAchievementListSlot::OnClick_GetBtn() {
  auto* profile = ParentGO ? ParentGO->get<UIUserInfoPopup>() : nullptr;
  if (profile && achievedata_) profile->OnClick_GetBtn(achievedata_->GroupID);
}
