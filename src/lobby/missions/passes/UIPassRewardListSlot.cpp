/*
 * Fills one row of a pass's reward list and answers touches on its two reward cells. UpdateSlot
 * copies the step's data first, because ShowPoint and later OnClick_Reward read that copy, then
 * clears the marks and sets them again from the states it is given. What fill returns is kept for
 * each cell, so a touch is judged by what was last shown. Taking a reward goes out through OnTake;
 * the row changes nothing of its own.
 */
#include "lobby/missions/passes/UIPassRewardListSlot.h"

#include "core/FLocalizeString.h"
#include "core/enums/stages.h"
#include "core/util/scene_objects.h"
#include "rules/rewards.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIPassRewardListSlot)

void UIPassRewardListSlot::DefaultSetting() {
  setActive(kReward1GetStampSpr, false);
  setActive(kSPGetStampSpr, false);
  for (const Ref<SceneObject>& mark : {kReward1EFF, kSPRewardEFF, kSPLocked}) Utility::SetActive(mark, false);
}

void UIPassRewardListSlot::ShowPoint(ePassSystemType pass, int32_t value) {
  // The list counts from 0 and the pass types are matched from 1, so index 0 is lit for the type
  // with number 1. A type beyond the list leaves all of them off.
  for (size_t i = 0; i < kPointObjList.size(); ++i)
    Utility::SetActive(kPointObjList[i], static_cast<int32_t>(i) + 1 == toNumber(pass));
  // Steps of the story are stages, of which players know the chapter and how hard it is.
  constexpr int32_t kEasiest = 1046001;
  const auto* stage = pass == ePassSystemType::Story ? Rows().FindStage(rewardData_.PassPoint) : nullptr;
  const bool isChapter = stage && stage->StageType == toNumber(eSTAGETYPE::STAGE_MAIN_STORY);
  FLocalizeString::SetLabel(kPointLabel, toText(isChapter ? stage->Chapter : rewardData_.PassPoint));
  setActive(kDifficultyLabel, isChapter);
  // Difficulty 1 gives the text kEasiest itself, difficulty 3 gives 1046003.
  if (isChapter) FLocalizeString::SetLabel(kDifficultyLabel, kEasiest + stage->Difficulty - 1);
  setActive(kPointBgDisSpr, rewardData_.PassPoint > value);
}

static ePassRewardState fill(UIRewardListSlot* cell, const GameTable::Random::Param* row,
                             ePassRewardState state, bool isCovered) {
  setActive(cell, row != nullptr);
  // Without a row the given state is dropped for NONE, which keeps the marks off and makes
  // OnClick_Reward refuse the cell.
  if (!row) return ePassRewardState::NONE;
  if (cell) cell->UpdateSlot(GameSupport::MakeReward(*row), true, isCovered);
  return state;
}

void UIPassRewardListSlot::UpdateSlot(ePassSystemType passId, int32_t passValue, const PassRewardData& data,
                                      ePassRewardState Nstate, ePassRewardState SPstate, bool useSPItem) {
  using enum ePassRewardState;
  rewardData_ = data;
  DefaultSetting();
  ShowPoint(passId, passValue);
  for (UIRewardListSlot* cell : {kRewardListSlot.get(), kSPRewardListSlot.get()})
    if (cell) cell->ParentGO = object();

  passN_RewardState_ = fill(kRewardListSlot, data.NormalRewardTableData, Nstate, Nstate == Reward_After);
  Utility::SetActive(kReward1EFF, passN_RewardState_ == Reward_Use);
  setActive(kReward1GetStampSpr, passN_RewardState_ == Reward_Complete);

  passSP_RewardState_ =
      fill(kSPRewardListSlot, data.SpecialRewardTableData, SPstate, useSPItem && SPstate == Reward_After);
  // The marks follow NONE while the special pass is missing, but the field keeps the real state,
  // since the lock must still know whether there is a reward behind it.
  const ePassRewardState marked = useSPItem ? passSP_RewardState_ : NONE;
  Utility::SetActive(kSPRewardEFF, marked == Reward_Use);
  setActive(kSPGetStampSpr, marked == Reward_Complete);
  Utility::SetActive(kSPLocked, !useSPItem && passSP_RewardState_ != NONE);
}

bool UIPassRewardListSlot::OnClick_Reward(UIRewardListSlot& cell) {
  const bool isSpecial = &cell != kRewardListSlot;
  const ePassRewardState state = isSpecial ? passSP_RewardState_ : passN_RewardState_;
  if (state != ePassRewardState::Reward_Use) return false;
  OnTake(rewardData_.PassPoint, isSpecial, cell.rewarddata());
  return true;
}
