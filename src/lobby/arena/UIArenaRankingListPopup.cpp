/*
 * Shows the teams of account().ArenaRankingList in a scrolling list and opens the details of a
 * ranked player. The list asks Count for its length and has UpdateRow fill a row from the entry at
 * an index, so the popup holds no teams itself. A row keeps its team, because later touches on a
 * hero or a badge arrive without one. Details already held in the account open at once; others are
 * requested first and open with the answer.
 */
#include "lobby/arena/UIArenaRankingListPopup.h"

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/arena/arena_ways.h"
#include "lobby/icons.h"
#include "lobby/inventory/badges/UIBadgeTooltipPopup.h"
#include "lobby/shell/lobby_panels.h"
#include "requests/arena.h"
#include "rules/arena_season.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIPvpAllRewardSlot)
REGISTER_CLASS(UIArenaRankingListPopup)
SCREEN_LAYOUT(UIArenaRankingListPopup, {.scenes = {"Lobby"},
                                        .values = {{"Type", "Popup"}},
                                        .rows = {{"_pvpRankingList", "UIPvpAllRewardSlot"}}})

static SharedList<TeamData>& ranking() { return account().ArenaRankingList->RankingSimpleList; }

// --- A row

void UIPvpAllRewardSlot::UpdateSlot(const Shared<TeamData>& team) {
  team_ = team;
  const bool isFirst = team->Rank == 1;
  // A row has two full sets of widgets, one for the first place and one for all others. Both roots
  // are set on every update, so a row that showed the first place can show another team later;
  // only the visible set is filled.
  Utility::SetActive(kTop.root, isFirst);
  Utility::SetActive(kCenter.root, !isFirst);
  Utility::SetActive(kMe, team->UUID == account().UserData->UUID);
  Fill(isFirst ? kTop : kCenter);
}

void UIPvpAllRewardSlot::Fill(const Look& look) {
  if (look.mark) look.mark->setTexture(GameSupport::GetUserMarkIconTexture(team_->UserMark));
  FLocalizeString::SetLabel(look.name, team_->UserNickName);
  FLocalizeString::SetLabel(look.level, toText(team_->UserLv));
  FLocalizeString::SetLabel(look.power, fillIn("{0:#,##0}", team_->TeamPower));
  FLocalizeString::SetLabel(look.score, fillIn("{0:#,##0}", team_->Score));
  FLocalizeString::SetLabel(look.rank, eTEXTID::RANK_TEXT, team_->Rank);
  // The grade is worked out from the score. If the table has no row for it, the icon is hidden.
  const auto* grade =
      Rows().FindArenaGrade(GameSupport::GetArenaGradeWithNowPoint(team_->Score, eArenaGradeFlag::GRADE_ID));
  setActive(look.grade, grade != nullptr);
  if (look.grade && grade) look.grade->setSpriteName(grade->Icon);

  // The loop goes over the cells and not the members, so with a team of two the third cell is
  // still updated, with null, and not passed over.
  for (size_t i = 0; i < look.characters.size(); ++i) {
    UIUserCharListSlot* cell = look.characters[i];
    const auto member = i < team_->charlist.size() ? team_->charlist[i] : nullptr;
    if (!cell) continue;
    cell->ParentGO = object();
    cell->UpdateArenaTeamSlot(static_cast<int32_t>(i), member ? member->CharData : nullptr, false, true);
  }
  for (size_t i = 0; i < look.badges.size(); ++i) {
    UIBatchListSlotSlot* cell = look.badges[i];
    Shared<BadgeData> badge = i < team_->badgelist.size() ? team_->badgelist[i] : nullptr;
    // A badge whose first option is 0 counts as an empty place, just like an index past the end of
    // the list.
    if (badge && badge->OptID[0] == 0) badge = nullptr;
    if (badge) {
      // This writes to the team's own badge object, which the tooltip is later given through the
      // same badgelist. It comes before the check of the cell, so a missing cell does not leave
      // the badge without its place. Places count from 0 here, while the cell below gets i + 1.
      badge->PosKind = toNumber(eContentsPosKind::ARENA);
      badge->PosSlotNum = static_cast<int32_t>(i);
    }
    if (!cell) continue;
    cell->ParentGO = object();
    cell->UpdateSlot(static_cast<int32_t>(i) + 1, 0, badge, UIBatchListSlotSlot::eBadgeSlotType::Info,
                     eContentsPosKind::ARENA, false);
  }
}

void UIPvpAllRewardSlot::ShowRanker(int32_t place) {
  if (!team_) return;
  // Both values are set before the ways part, because the popup can open at once or from the
  // answer.
  UIValue::Instance()->SetValue<EParamType::RankUserType>(toNumber(eRankUserType::ARENA));
  UIValue::Instance()->SetValue<EParamType::ArenaTeamCharSlot>(place);
  const auto& known = account().ArenaRankerDetialData;
  // While the account holds this player's details, a touch on another hero of the same team needs
  // no request.
  if (known && known->UUID == team_->UUID) return lobby_panels::ShowPopup("UserCharDetailPopup");
  Send_ReqArenaRankerDetail(team_->UUID, {this, &UIPvpAllRewardSlot::OnNetAckArenaRankerDetail});
}
void UIPvpAllRewardSlot::OnNetAckArenaRankerDetail(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result == 0) lobby_panels::ShowPopup("UserCharDetailPopup");
}

void UIPvpAllRewardSlot::OnShowBadgeToolTip() {
  if (team_)
    BadgeToolTipPopup::Show(team_->badgelist, *object(), BadgeToolTipPopup::eToolTipDir::RIGHT,
                            eContentsPosKind::ARENA);
}

// --- The list

void UIArenaRankingListPopup::onCreated() {
  Super::onCreated();
  if (!PvpRankingList) return;
  PvpRankingList->EventUpdate = {this, &UIArenaRankingListPopup::UpdateRow};
  PvpRankingList->EventGetItemCount = {this, &UIArenaRankingListPopup::Count};
  PvpRankingList->InitBottomFixing();
}

int32_t UIArenaRankingListPopup::Count() { return static_cast<int32_t>(ranking().size()); }

void UIArenaRankingListPopup::UpdateRow(int32_t index, SceneObject* row) {
  auto* slot = row->get<UIPvpAllRewardSlot>();
  // The ranking is read anew on each call, so the index is checked against its present size and
  // not the one the list last asked for.
  if (!slot || index < 0 || index >= Count()) return;
  slot->ParentGO = object();
  slot->UpdateSlot(ranking()[static_cast<size_t>(index)]);
}

void UIArenaRankingListPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  if (!PvpRankingList) return;
  PvpRankingList->UpdateList();
  // The player is found by UUID, and the list gets the position in the ranking, not the rank: the
  // fifth entry gives 4. A player who is not in it leaves the list as UpdateList put it.
  const auto own = std::ranges::find(ranking(), account().UserData->UUID, &TeamData::UUID);
  if (own != ranking().end())
    GameSupport::ShowOwnRow(*PvpRankingList, static_cast<int32_t>(own - ranking().begin()));
}
