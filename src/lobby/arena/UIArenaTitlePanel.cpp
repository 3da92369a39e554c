/*
 * Shows one of three views around a season: the start of a new one, the settlement, or the result
 * with its rewards. Renewal hides them all and picks one by the arena's state and the date in the
 * player's record. Each view goes through Show for its background and heading, and the settlement
 * and the result share ShowRecord. ShowResult keeps the rewards in rewards_, from which
 * OnNet_AckArenaSeasonPlay builds its message once the next season is entered; OnRewardCheck then
 * opens the main panel.
 */
#include "lobby/arena/UIArenaTitlePanel.h"

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/arena/arena_ways.h"
#include "lobby/inventory/rewards/UIRewardListPopup.h"
#include "lobby/shell/lobby_panels.h"
#include "requests/arena.h"
#include "rules/arena_season.h"
#include "rules/time_texts.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIArenaTitlePanel)
SCREEN_LAYOUT(UIArenaTitlePanel, {.scenes = {"Lobby"},
                                  .values = {{"Type", "Panel"}, {"kBGIndex", 0}},
                                  .counts = {{"kRewardItemListSlot", 5}}})

// --- What is shown

void UIArenaTitlePanel::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  // Each view turns on only its own objects, so what an earlier Renewal showed must go first. The
  // date is among them because the result has none.
  for (SceneObject* view : {kStartObj.get(), kCountingObj.get(), kRewardObj.get(), kDateObj.get()})
    Utility::SetActive(view, false);
  // The settlement goes before any look at the record, so neither a result nor a start shows while
  // it lasts.
  if (GameSupport::ArenaPlayFlag() == eArenaState::COMBINE) return ShowSettlement();
  const DateTime ofRecord = account().UserBattleData->Now_RewardDate;
  // A reward date other than the end of the present week belongs to an earlier season, whose
  // result is then shown. No date, or the present one, leads to the start.
  const bool isFinished = !ofRecord.isNone() && ofRecord != GameSupport::GetCurrentWeekArenaEndTime();
  isFinished ? ShowResult() : ShowStart();
}

void UIArenaTitlePanel::Show(SceneObject* view, int32_t heading, bool isOpen) {
  GameSupport::SetArenaBG(kBGIndex, isOpen);
  // The heading and its shadow are two labels and must get the same text.
  FLocalizeString::SetLabel(kSeasonLabel, heading);
  FLocalizeString::SetLabel(kSeasonLabelshadow, heading);
  Utility::SetActive(view, true);
}

void UIArenaTitlePanel::ShowRecord(Label* score, Sprite* grade, Label* rank) {
  FLocalizeString::SetLabel(score, eTEXTID::WHITE_TEXT_COLOR,
                            fillIn("{0:#,##0}", account().UserBattleData->SR_BestScore));
  const auto* row = Rows().FindArenaGrade(account().UserBattleData->Now_GradeId);
  setActive(grade, row != nullptr);
  if (grade && row) grade->setSpriteName(row->Icon);
  constexpr int32_t kNoRank = 1080029;
  // A rank below 1 means that the player has none, so a text of its own stands in place of a
  // number.
  if (account().UserBattleData->SR_Rank < 1)
    FLocalizeString::SetLabel(rank, kNoRank);
  else
    FLocalizeString::SetLabel(rank, eTEXTID::RANK_TEXT, account().UserBattleData->SR_Rank);
}

void UIArenaTitlePanel::ShowStart() {
  constexpr int32_t kNewSeason = 1310;
  Show(kStartObj, kNewSeason, true);
  Utility::SetActive(kDateObj, true);
  FLocalizeString::SetLabel(kDateLb, eTEXTID::UNTIL_TEXT,
                            GameSupport::GetDateTimeFullString(GameSupport::GetCurrentWeekArenaEndTime()));
}

void UIArenaTitlePanel::ShowSettlement() {
  constexpr int32_t kIsSettled = 1429, kResultAt = 1451;
  Show(kCountingObj, kIsSettled, false);
  ShowRecord(kArenaGradeLb, kArenaGradeIcoSpr, kArenaRankingLb);
  Utility::SetActive(kDateObj, true);
  // The result is due a configured number of hours after the matches end: a setting of 2 gives a
  // time two hours later than the end itself.
  const DateTime resultAt =
      GameSupport::GetCurrentWeekArenaEndTime().addHours(CurrentGameConfig().ArenaEndResultHour);
  FLocalizeString::SetLabel(kDateLb, kResultAt, GameSupport::GetDateTimeFullString(resultAt));
}

void UIArenaTitlePanel::ShowResult() {
  constexpr int32_t kResult = 1430;
  Show(kRewardObj, kResult, false);
  ShowRecord(kRewardArenaGradeLb, kRewardArenaGradeIcoSpr, kRewardArenaRankingLb);
  rewards_ = GameSupport::GetArenaRewardThings(GameSupport::GetSeasonReward());
  constexpr float kCellWidth = 112;
  for (size_t i = 0; i < kRewardItemListSlot.size(); ++i) {
    UIItemListSlot* cell = kRewardItemListSlot[i];
    if (!cell) continue;
    Vec3 place = cell->object()->position();
    // Centres the visible cells around 0: three rewards stand at -112, 0 and 112, two at -56 and
    // 56. Only x changes, as the rest of the position was read from the cell.
    place.x = (static_cast<float>(i) - static_cast<float>(rewards_.size() - 1) / 2) * kCellWidth;
    cell->object()->setPosition(place);
    cell->SetActive(i < rewards_.size());
    cell->ParentGO = object();
    if (i < rewards_.size())
      cell->UpdateSlot(UIItemListSlot::ePosType::ArenaReward, static_cast<int32_t>(i), rewards_[i], false);
  }
}

// --- The next season

void UIArenaTitlePanel::OnClick_ArenaTitleBtn() {
  Send_ReqArenaSeasonPlay({this, &UIArenaTitlePanel::OnNet_AckArenaSeasonPlay});
}

void UIArenaTitlePanel::OnNet_AckArenaSeasonPlay(int32_t result, std::shared_ptr<PktMsgType>) {
  constexpr int32_t kTitle = 1499, kInMailbox = 1500;
  // A failed request leaves the panel as it is, with rewards_ kept for another try.
  if (result != 0) return;
  // Without rewards there is nothing to tell, so the step that otherwise follows the message is
  // taken directly.
  if (rewards_.empty()) return OnRewardCheck();
  SharedList<RewardData> rewards;
  // The message takes shared RewardData, so each table row is copied into an object of its own.
  // They serve only to show what was won; nothing is added to the account here.
  for (const auto* thing : rewards_)
    rewards.push_back(
        std::make_shared<RewardData>(thing->ProductType, thing->ProductIndex, thing->ProductValue));
  MessageRewardListPopup::RewardListMessage(kTitle, kInMailbox, rewards,
                                            {this, &UIArenaTitlePanel::OnRewardCheck});
}

void UIArenaTitlePanel::OnRewardCheck() { lobby_panels::Show(ePANELTYPE::ARENA_MAIN); }
