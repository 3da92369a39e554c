/*
 * Lists the rows of the ArenaRewards table, each for a span of ranks or for a grade, and marks the
 * one that the player's record would bring now. Renewal works out own_ before it updates the list,
 * and UpdateRow compares each index with it. A row for ranks stores only its last rank, so
 * UpdateRow passes the value of the row above to give the first. This relies on the rank rows
 * standing at the start of the table in rising order.
 */
#include "lobby/arena/UIArenaRewardListPopup.h"

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/arena/arena_ways.h"
#include "rules/arena_season.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIArenaGradeRewardSlot)
REGISTER_CLASS(UIArenaRewardListPopup)
SCREEN_LAYOUT(UIArenaRewardListPopup, {.scenes = {"Lobby"},
                                       .values = {{"Type", "Popup"}},
                                       .rows = {{"_ArenaRewardList", "UIArenaGradeRewardSlot"}}})

using enum eArenaRewardType;

// --- A row

void UIArenaGradeRewardSlot::UpdateSlot(const GameTable::ArenaReward::Param& row, int32_t prevRewardValue,
                                        bool bUser) {
  Utility::SetActive(kMe, bUser);
  const bool isForRanks = row.RewardType == toNumber(RANK);
  Utility::SetActive(kArenaRanking, isForRanks);
  Utility::SetActive(kArenaGrade, row.RewardType == toNumber(GRADE));
  // The span begins just after the row above: a previous value of 10 and a value of 50 give 11 to
  // 50. The top row gets 0 and so begins at 1.
  if (isForRanks) ShowRanks(prevRewardValue + 1, row.RewardValue);
  std::vector<const GameTable::Random::Param*> things;
  // For a row that is not for ranks, ShowGrade fills the labels and also tells whether the grade
  // exists. If it does not, the things stay empty and the loop hides all cells.
  if (isForRanks || ShowGrade(row.RewardValue)) things = GameSupport::GetArenaRewardThings(&row);
  for (size_t i = 0; i < kItemSlot.size(); ++i) {
    UIItemListSlot* cell = kItemSlot[i];
    if (!cell) continue;
    cell->ParentGO = object();
    cell->SetActive(i < things.size());
    if (i < things.size()) cell->UpdateSlot(UIItemListSlot::ePosType::ArenaReward, 0, things[i], false);
  }
}

void UIArenaGradeRewardSlot::ShowRanks(int32_t first, int32_t last) {
  const FLocalizeString& texts = *FLocalizeString::Instance();
  // Ranks begin at 1, so a span that ends at 1 is the first rank alone and is written as one rank.
  if (last == 1)
    FLocalizeString::SetLabel(kArenaRankingLabel, eTEXTID::RANK_TEXT, last);
  else
    FLocalizeString::SetLabel(kArenaRankingLabel, "{0} ~ {1}", texts.GetText(eTEXTID::RANK_TEXT, first),
                              texts.GetText(eTEXTID::RANK_TEXT, last));
}

bool UIArenaGradeRewardSlot::ShowGrade(int32_t gradeId) {
  constexpr int32_t kFromScore = 1493;
  const auto* grade = Rows().FindArenaGrade(gradeId);
  if (!grade) return false;
  FLocalizeString::SetLabel(kGradeLabel, grade->Name);
  FLocalizeString::SetLabel(kGradeScoreLabel, kFromScore, grade->ReqScore);
  if (kGradeSpr) kGradeSpr->setSpriteName(grade->Icon);
  return true;
}

// --- The list

// The row of the rank or, without one, that of the grade. An order of -1 means that it is for nobody.
static int32_t ownOrder() {
  constexpr int32_t kNone = -1;
  const UserBattleData& record = *account().UserBattleData;
  const auto orderOf = [](const GameTable::ArenaReward::Param* row) {
    return row ? row->RewardOrder : kNone;
  };
  // A rank below 1 means none and skips the search. A rank that a row covers wins over the grade;
  // a rank without a row falls back to the grade.
  const int32_t byRank =
      record.Now_Rank < 1 ? kNone : orderOf(GameSupport::FindArenaReward(RANK, record.Now_Rank));
  return byRank != kNone ? byRank : orderOf(GameSupport::FindArenaReward(GRADE, record.Now_GradeId));
}

void UIArenaRewardListPopup::onCreated() {
  Super::onCreated();
  if (!ArenaRewardList) return;
  ArenaRewardList->EventUpdate = {this, &UIArenaRewardListPopup::UpdateRow};
  ArenaRewardList->EventGetItemCount = {this, &UIArenaRewardListPopup::Count};
  ArenaRewardList->InitBottomFixing();
}

int32_t UIArenaRewardListPopup::Count() { return static_cast<int32_t>(Rows().ArenaRewards.size()); }

void UIArenaRewardListPopup::UpdateRow(int32_t index, SceneObject* row) {
  auto* slot = row->get<UIArenaGradeRewardSlot>();
  if (!slot || index < 0 || index >= Count()) return;
  const auto& rows = Rows().ArenaRewards.rows();
  const auto at = static_cast<size_t>(index);
  slot->ParentGO = object();
  // When no row is the player's, own_ is -1, which cannot match here because negative indices have
  // already returned.
  slot->UpdateSlot(rows[at], index > 0 ? rows[at - 1].RewardValue : 0, index == own_);
}

void UIArenaRewardListPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  const auto& rows = Rows().ArenaRewards.rows();
  const int32_t order = ownOrder();
  const auto own = std::ranges::find(rows, order, &GameTable::ArenaReward::Param::RewardOrder);
  // The order is turned into a position in the table, because the list and UpdateRow count by
  // position. The test for -1 is needed as a row may carry that order itself, and find would then
  // mark a row that is for nobody.
  own_ = order == -1 || own == rows.end() ? -1 : static_cast<int32_t>(own - rows.begin());
  if (!ArenaRewardList) return;
  // The rows compare themselves with own_ as they are filled, so it has to be set before this
  // call.
  ArenaRewardList->UpdateList();
  GameSupport::ShowOwnRow(*ArenaRewardList, own_);
}
