/*
 * Draws one side of an arena match, or the player's team on the tower's panel: owner, grade,
 * power, members, badges and card team. UpdateSlot and Update_TowerMainPanel are the ways in; they
 * set mode_ first, because the player's cells and the choice of a member depend on it, and then
 * fill the parts from the account or from the opponent's TeamData. What was drawn last stays in
 * badges_ and cardTeam_ for the touches. SetSynastryTeam and SetUserTeamPower come afterwards and
 * refine what stands there.
 */
#include "lobby/arena/UIArenaBattleListSlot.h"

#include "assets/config/battle_config.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/arena/arena_ways.h"
#include "lobby/icons.h"
#include "lobby/inventory/teams/UICardFormationPopup.h"
#include "lobby/shell/lobby_panels.h"
#include "rules/arena_power.h"
#include "rules/arena_season.h"
#include "rules/collection_bonuses.h"
#include "rules/growth.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIArenaBattleListSlot)

using eBadgeSlotType = UIBatchListSlotSlot::eBadgeSlotType;

// --- Whose team it is

UIArenaBattleListSlot::Owner UIArenaBattleListSlot::Myself() {
  const UserData& user = *account().UserData;
  return {GameSupport::GetUserMarkIconTexture(), user.NickName, user.Level};
}

void UIArenaBattleListSlot::ShowOwner(const Owner& owner) {
  if (kIconTex) kIconTex->setTexture(owner.mark);
  FLocalizeString::SetLabel(kNameLabel, owner.name);
  FLocalizeString::SetLabel(kLevelLabel, toText(owner.level));
}

void UIArenaBattleListSlot::UpdateSlot(bool bFriendPVP, const Shared<TeamData>& team, bool bEnemy) {
  mode_ = eCharSelectFlag::ARENA;
  isOwn_ = !bEnemy;
  for (const Button* change :
       {kFirstCharChangeBtn.get(), kSecondCharChangeBtn.get(), kThirdCharChangeBtn.get()})
    setActive(change, !bEnemy);
  setActive(kCardTeamChangeBtn, !bEnemy);
  // While matches of a promotion remain, its marks replace grade and rank, but just for the
  // player's own team outside friendly matches.
  ShowPromotion(!bEnemy && !bFriendPVP && account().UserBattleData->Now_PromotionRemainCnt > 0);
  // An opponent without a team leaves the parts below as they were.
  if (!bEnemy)
    SetUserSlot();
  else if (team)
    SetEnemySlot(*team);
}

// The stored ranking knows the rank better than the record, also that there is none.
static int32_t ownRank() {
  // Without a stored ranking the record's rank serves. If there is one but the player isn't in it,
  // the answer is 0, and ShowGrade hides the rank.
  const auto& ranking = account().ArenaRankingList;
  if (!ranking) return account().UserBattleData->Now_Rank;
  const auto own = firstOf(ranking->RankingSimpleList, &TeamData::UUID, account().UserData->UUID);
  return own ? own->Rank : 0;
}

void UIArenaBattleListSlot::SetUserSlot() {
  const ::UserBattleData& record = *account().UserBattleData;
  ShowOwner(Myself());
  // Writes the unraised power; a caller that knows the chosen items calls SetUserTeamPower again
  // after UpdateSlot.
  SetUserTeamPower(false, false);
  ShowGrade(record.Now_GradeId, record.Now_Score, ownRank());
  SharedList<CharData> members;
  // A null character is added too, so that the index still matches the cell's place.
  for (const int64_t uid : account().TeamcharList) members.push_back(account().GetCharData(uid));
  ShowOwnTeam(members);
}

void UIArenaBattleListSlot::Update_TowerMainPanel(eCharSelectFlag mode) {
  mode_ = mode;
  const ::UserBattleData& record = *account().UserBattleData;
  ShowOwner(Myself());
  FLocalizeString::SetLabel(kCombatPowerLabel, eTEXTID::WHITE_TEXT_COLOR,
                            fillIn("{0:#,##0}", GameSupport::GetArenaTeamPower(PosKind())));
  // Grade 0 is passed in place of the record's grade, so the icon falls back to "crossed" unless a
  // row has that ID.
  ShowGrade(0, record.Now_Score, record.Now_Rank);
  SharedList<CharData> members;
  for (const int64_t uid : GameSupport::GetArenaTowerTeamCharList())
    members.push_back(account().GetArenaTowerCharData(uid));
  ShowOwnTeam(members);
}

void UIArenaBattleListSlot::ShowOwnTeam(const SharedList<CharData>& members) {
  for (size_t i = 0; i < kArenaUserCharSlotList.size(); ++i) {
    UIUserCharListSlot* cell = kArenaUserCharSlotList[i];
    if (!cell) continue;
    cell->ParentGO = object();
    cell->CharSelectFlag = mode_;
    // Cells past the end of the list get null, so that an earlier team doesn't stay in them.
    cell->UpdateArenaTeamSlot(static_cast<int32_t>(i), i < members.size() ? members[i] : nullptr, true,
                              false);
  }
  ShowBadges(account().BadgeList, eBadgeSlotType::Equip);
  ShowCardTeam(GameSupport::GetSelectCardFormationID(Content()));
}

void UIArenaBattleListSlot::SetEnemySlot(const TeamData& team) {
  ShowOwner({GameSupport::GetUserMarkIconTexture(team.UserMark), team.UserNickName, team.UserLv});
  FLocalizeString::SetLabel(kCombatPowerLabel, fillIn("{0:#,##0}", team.TeamPower));
  ShowGrade(GameSupport::GetArenaGradeWithNowPoint(team.Score, eArenaGradeFlag::GRADE_ID), team.Score,
            team.Rank);
  for (size_t i = 0; i < kArenaUserCharSlotList.size(); ++i) {
    UIUserCharListSlot* cell = kArenaUserCharSlotList[i];
    const auto member = i < team.charlist.size() ? team.charlist[i] : nullptr;
    if (cell) cell->UpdateArenaEnemyDetial(static_cast<int32_t>(i), member ? member->CharData : nullptr);
  }
  ShowBadges(team.badgelist, eBadgeSlotType::Info);
  ShowCardTeam(team.CardFormtaionID);
}

// --- Its parts

void UIArenaBattleListSlot::ShowGrade(int32_t gradeId, int64_t score, int32_t rank) {
  constexpr const char* kArena = "crossed";  // says at least whose score it is
  const auto* grade = Rows().FindArenaGrade(gradeId);
  if (kArenaGradeIcoSpr) kArenaGradeIcoSpr->setSpriteName(grade ? grade->Icon : kArena);
  FLocalizeString::SetLabel(kArenaGradeLabel, fillIn("{0:#,##0}", score));
  // A rank of 0 or less counts as unranked and hides the label.
  setActive(kArenaRankingLabel, rank > 0);
  FLocalizeString::SetLabel(kArenaRankingLabel, eTEXTID::RANK_TEXT, rank);
}

void UIArenaBattleListSlot::ShowPromotion(bool isShown) {
  Utility::SetActive(kArenaGradeObj, !isShown);
  Utility::SetActive(kArenaRankingObj, !isShown);
  Utility::SetActive(kArenaGradeUpObj, isShown);
  if (!isShown) return;
  const std::vector<eArenaGradeUpFlag> marks = GameSupport::IsArenaGradeUpWinLoseFlags();
  // Stops at the shorter of both lists. A mark that is neither WIN nor LOSE hides both sprites of
  // its place.
  for (size_t i = 0; i < std::min(marks.size(), kArenaGradeUpSprList.size()); ++i) {
    setActive(kArenaGradeUpSprList[i].winSpr, marks[i] == eArenaGradeUpFlag::WIN);
    setActive(kArenaGradeUpSprList[i].loseSpr, marks[i] == eArenaGradeUpFlag::LOSE);
  }
}

void UIArenaBattleListSlot::ShowBadges(const SharedList<BadgeData>& owned, eBadgeSlotType layout) {
  badges_.clear();
  // badges_ keeps the badges of this PosKind for the tooltip; the cells below are filled from
  // GetEquipBadgeList, which gets the unfiltered list.
  std::ranges::copy_if(owned, std::back_inserter(badges_), [this](const Shared<BadgeData>& badge) {
    return badge && badge->PosKind == toNumber(PosKind());
  });
  Utility::SetActive(kBadgeInfoTarget, !badges_.empty());
  const SharedList<BadgeData> placed = GameSupport::GetEquipBadgeList(owned, PosKind());
  // The first option of the badge in the first place goes to each cell; it is 0 when that place is
  // empty.
  const int32_t mainOption = placed[0] ? placed[0]->OptID[0] : 0;
  for (size_t i = 0; i < std::min(kBadgeSlotList.size(), placed.size()); ++i) {
    UIBatchListSlotSlot* cell = kBadgeSlotList[i];
    if (!cell) continue;
    cell->ParentGO = object();
    // Cells are numbered from 1, the list from 0: placed[0] goes to slot 1.
    cell->UpdateSlot(static_cast<int32_t>(i) + 1, mainOption, placed[i], layout, PosKind(), false);
  }
}

void UIArenaBattleListSlot::ShowCardTeam(int32_t cardTeam) {
  // Kept for OnClick_CardTeamInfoBtn, where 0 means that there is no team.
  cardTeam_ = cardTeam;
  const auto* row = Rows().FindCardFormation(cardTeam);
  Utility::SetActive(kCardTeamInfoObj, true);
  FLocalizeString::SetLabel(kCardTeamInfoNameLabel, row ? row->Name : toNumber(eTEXTID::NO_TEAM));
}

void UIArenaBattleListSlot::SetSynastryTeam(bool bEnemy) {
  const auto& own = account().TeamcharList;
  const auto& others = account().MatchTeam->charlist;
  for (size_t i = 0; i < kArenaUserCharSlotList.size(); ++i) {
    UIUserCharListSlot* cell = kArenaUserCharSlotList[i];
    if (!cell) continue;
    // Members face each other by place: an opponent's cell gets the table ID of the player's
    // character with the same index, or 0, and the player's cell gets the opposing member, or
    // null.
    const auto mine = i < own.size() ? account().GetCharData(own[i]) : nullptr;
    if (bEnemy)
      cell->SetSynastry(mine ? mine->TableID : 0);
    else
      cell->SetSynastry(0, i < others.size() ? others[i] : nullptr);
  }
}

void UIArenaBattleListSlot::SetUserTeamPower(bool bAtkBuff, bool bDefBuff) {
  const ::BattleConfig& config = GameSupport::CurrentBattleConfig();
  const int32_t power = GameSupport::GetArenaTeamPower(eContentsPosKind::ARENA);
  // The rates add up, and half of the sum counts. With rates of 0.5 and 0.25 and a power of 8,000,
  // both items give 0.75 * 0.5 * 8,000 + 8,000 = 11,000; the first alone gives 10,000.
  const float raise = (bAtkBuff ? config.ArenaAtkBuffRate : 0) + (bDefBuff ? config.ArenaDefBuffRate : 0);
  const auto plain = static_cast<float>(power);
  const bool isRaised = bAtkBuff || bDefBuff;
  // Without an item the integer itself is shown, so no float rounding touches it.
  FLocalizeString::SetLabel(kCombatPowerLabel,
                            isRaised ? eTEXTID::GREEN_TEXT_COLOR : eTEXTID::WHITE_TEXT_COLOR,
                            fillIn("{0:#,##0}", isRaised ? toInt(raise * 0.5f * plain + plain) : power));
}

// --- Touches

void UIArenaBattleListSlot::OnClick_CharChangeBtn(int32_t place) {
  IsForTower() ? GameSupport::ShowCharSeletePopupArenaTower(place, mode_)
               : GameSupport::ShowArenaMemberChoice(place);
}

void UIArenaBattleListSlot::OnClick_BatchDetailBtn() {
  // A direction of NONE turns the tooltip off for this slot.
  if (kInfoPopupDir != BadgeToolTipPopup::eToolTipDir::NONE && kBadgeInfoTarget)
    BadgeToolTipPopup::Show(badges_, *kBadgeInfoTarget, kInfoPopupDir, PosKind());
}

void UIArenaBattleListSlot::OnClick_CardTeamInfoBtn() {
  // Without a card team, a touch on the player's own slot leads to choosing one; on an opponent's
  // it does nothing.
  if (cardTeam_ != 0)
    CardTeamToolTipPopup::Show(cardTeam_, kCardTeamInfoObj, kCardTeamInfoPopupDir);
  else if (isOwn_)
    OnClick_CardTeamChangeBtn();
}

void UIArenaBattleListSlot::OnClick_CardTeamChangeBtn() { UICardFormationPopup::Open(Content()); }

void UIArenaBattleListSlot::OnClick_CardFormation() {
  UIValue::Instance()->SetValue<EParamType::CardFormationType>(Content());
  lobby_panels::ShowPopup("CardFormationPopup");
}
