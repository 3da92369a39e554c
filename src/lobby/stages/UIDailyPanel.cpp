/*
 * Fills the daily stage cells for one difficulty and keeps the way to the secret stages shut until
 * the required stages are cleared. InitComponent picks the starting difficulty from the cells'
 * chapters, and Renewal passes the current one to each cell. A cell looks up its own stage, marks
 * the weekdays it belongs to and opens the detail popup when clicked.
 */
#include "lobby/stages/UIDailyPanel.h"

#include <algorithm>

#include "core/AppMgr.h"
#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/shell/lobby_panels.h"
#include "lobby/shell/tutorial_steps.h"
#include "lobby/stages/UIStageDetailPopup.h"
#include "lobby/stages/UIStoryUnit.h"
#include "rules/stage_checks.h"
#include "rules/time_texts.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"
#include "state/times.h"

REGISTER_CLASS(UIDailyUnit)
REGISTER_CLASS(UIDailyPanel)
SCREEN_LAYOUT(UIDailyPanel, {.scenes = {"Lobby"}, .values = {{"Type", "Panel"}}})

static const GameTable::Stage::Param* dailyStage(int32_t chapter, int32_t difficulty) {
  return Rows().FindStage([=](const auto& stage) {
    return GameSupport::IsOf(stage, eSTAGETYPE::STAGE_DAILY) && stage.Chapter == chapter &&
           stage.Difficulty == difficulty;
  });
}

// --- A cell

void UIDailyUnit::UpdateSlot(int32_t difficulty) {
  constexpr int32_t kWeek = 7;
  stage_ = dailyStage(kChapter, difficulty);
  // Cleared before the loop, since SetDayString only ever sets it. It is read for kMark after all
  // seven days are done.
  bmark_ = false;
  SetActive(stage_ != nullptr);
  if (!stage_) return;
  FLocalizeString::SetLabel(kNameLabel, stage_->Name);
  // Labels run from Monday but day numbers start with Sunday as 0: index 0 gives day 1, and index
  // 6 gives (6 + 1) % 7 = 0.
  for (int32_t i = 0; i < kWeek; ++i) SetDayString(static_cast<size_t>(i), (i + 1) % kWeek);
  // Comes after the loop has shown and hidden the day labels, so the grid lays out the final set.
  if (kDays) kDays->reposition();
  Utility::SetActive(kMark, bmark_);
  ShowMissionStars(*stage_, kMissionStarBGList, kMissionStarList);
  const bool isFresh = stage_->LimitStage != -1 && !GameSupport::IsStageCleared(stage_->ID);
  if (kBGSpr) kBGSpr->setSpriteName(isFresh ? "btn_daily2_off" : "btn_daily2");
}

void UIDailyUnit::SetDayString(size_t index, int32_t day) {
  constexpr size_t kClosed = 0, kOpen = 2;
  const bool isOpen = GameSupport::IsOnDayOfWeek(stage_->TypeValue, day);
  // Stands before the label check, so today's mark is right even if the cell has no label for that
  // day.
  if (isOpen && GameSupport::GetCurrentRealServerTime().dayOfWeek() == day) bmark_ = true;
  if (index >= kDayLabelList.size() || !kDayLabelList[index]) return;
  Label& label = *kDayLabelList[index];
  setActive(&label, isOpen);
  FLocalizeString::SetLabel(&label, toNumber(eTEXTID::WEEKDAY_SHORT_START) + day);
  const auto& colors = CurrentGameConfig().TextColor;
  // One test covers both colours, as the open one has the higher index. With a shorter list the
  // label keeps its colour.
  if (colors.size() > kOpen) label.setColor(colors[isOpen ? kOpen : kClosed]);
}

void UIDailyUnit::OnClick_Slot() {
  constexpr int32_t kEasierFirst = 3085;
  if (!stage_) return;
  if (!AppMgr::Instance()->Review && !GameSupport::IsStageOpen(*stage_))
    return MessageToastPopup::Show(kEasierFirst);
  UIValue::Instance()->SetValue<EParamType::StageID>(stage_->ID);
  lobby_panels::ShowPopup("StageDetailPopup");
}

// --- The panel

int32_t UIDailyPanel::GetMaximumDifficulty(int32_t chapter) {
  // Goes from the hardest down and takes the first stage that has no limit (-1) or has itself been
  // cleared. Being merely unlocked is not enough. If none fits, the easiest is returned without a
  // look at its stage.
  for (int32_t difficulty = kHardest; difficulty > kEasiest; --difficulty) {
    const auto* stage = dailyStage(chapter, difficulty);
    if (stage && (stage->LimitStage == -1 || GameSupport::IsStageCleared(stage->ID))) return difficulty;
  }
  return kEasiest;
}

void UIDailyPanel::InitComponent() {
  int32_t difficulty = Difficulty();
  // The best chapter decides for the whole panel: with maxima of 1, 3 and 2 it opens at 3, unless
  // Difficulty() was already higher.
  for (const Ref<UIDailyUnit>& cell : kDailyUnitList)
    if (cell) difficulty = std::max(difficulty, GetMaximumDifficulty(cell->kChapter));
  OpenDifficulties({true, true, true}, difficulty);
  ShowLocks();
  GameSupport::ShowTutorialFlag(eTutorialFlag::DAILY);
}

void UIDailyPanel::ShowLocks() {
  const auto& keys = CurrentGameConfig().SecretQuestOpenKind;
  // Lock i belongs to key i and shows while that stage is not cleared. Locks beyond the keys are
  // hidden.
  for (size_t i = 0; i < kSecretQuestLockList.size(); ++i)
    Utility::SetActive(kSecretQuestLockList[i], i < keys.size() && !GameSupport::IsStageCleared(keys[i]));
  // True for an empty list, so without required stages the button is enabled.
  const bool isOpen = std::ranges::all_of(keys, GameSupport::IsStageCleared);
  if (kSecretQuestBtn) kSecretQuestBtn->setEnabled(isOpen);
  Utility::SetActive(kSecretQuestClosed, !isOpen);
}

void UIDailyPanel::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  for (const Ref<UIDailyUnit>& cell : kDailyUnitList)
    if (cell) cell->UpdateSlot(Difficulty());
  // The weekday texts are consecutive ids, so the day number is added to the first of them.
  FLocalizeString::SetLabel(
      kDayLabel, toNumber(eTEXTID::WEEKDAY_START) + GameSupport::GetCurrentServerTime().dayOfWeek());
  FLocalizeString::SetLabel(kResetTimeLabel,
                            GameSupport::GetRemainTimeString(account().ServerData->DayRemainTime,
                                                             GameSupport::GetCurrentRealServerTime()));
}

void UIDailyPanel::OnClick_SecretQuestBtn() { UIStageDetailPopup::ShowSecretStages(); }

void UIDailyPanel::OnClick_LockBtn(int32_t index) {
  constexpr int32_t kClearFirst = 1820;
  const auto& keys = CurrentGameConfig().SecretQuestOpenKind;
  // The index comes from the button that was clicked, and one without a key does nothing.
  if (index < 0 || index >= std::ssize(keys)) return;
  const auto* stage = Rows().FindStage(keys[static_cast<size_t>(index)]);
  const FLocalizeString& texts = *FLocalizeString::Instance();
  if (stage) MessageToastPopup::Show(texts.GetText(kClearFirst, texts.GetText(stage->Name)));
}
