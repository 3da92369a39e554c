/*
 * Lists the stages of the chosen event or of the arena's prologue, one difficulty at a time, and
 * leads to an event's bonus stages. InitComponent reads from the board which of the two is meant,
 * finds the stage to go on with and hands the open difficulties to the inherited OpenDifficulties.
 * ListStages and FirstStage answer for the current kind, and Renewal draws what ListStages has
 * gathered. In the prologue event_ is null, so a test of it also tells the two apart.
 */
#include "lobby/stages/events/UIEventmodeStoryStagePanel.h"

#include <algorithm>

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/NotificationManager.h"
#include "lobby/shell/lobby_panels.h"
#include "rules/stage_checks.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIEventmodeStoryStagePanel)
SCREEN_LAYOUT(UIEventmodeStoryStagePanel, {.scenes = {"Lobby"},
                                           .values = {{"Type", "Panel"}, {"kBGIndex", 0}},
                                           .counts = {{"kStoryUnitList", 3}},
                                           .tabs = {{"kDifficultyTab", {.buttons = {"1", "2", "3"}}}}})

using enum eSTAGETYPE;

static UIValue& board() { return *UIValue::Instance(); }

eSTAGETYPE UIEventmodeStoryStagePanel::Kind() const {
  return IsPrologue() ? STAGE_PVP_PROLOGUE : STAGE_EVENT;
}

// --- What is listed

void UIEventmodeStoryStagePanel::InitComponent() {
  const auto type = board().GetValue<EParamType::EventStagePopupType>();
  if (!type) return;
  type_ = static_cast<eEventStageType>(*type);
  // Needs type_ from the line above, since IsPrologue reads it.
  event_ = IsPrologue() ? nullptr : events::Chosen();
  if (!IsPrologue() && !event_) return;
  if (event_) GetBonusStageInfo();

  const Stage* next = NextStage();
  // The stage found may be missing, a bonus stage or of another kind altogether. Its chapter and
  // difficulty count only if it belongs to this list; otherwise chapter 1 is asked about.
  const bool isListed = next && next->StageType == toNumber(Kind());
  std::vector<bool> open;
  GameSupport::GetIsChapterDifficultylist(isListed ? next->Chapter : 1, open, Kind(), EventID());
  const bool isBonus = next && next->StageType == toNumber(STAGE_EVENT_BONUS);
  // A bonus stage leads to the hardest difficulty, where its button is shown; with nothing to go
  // by, the easiest is taken.
  OpenDifficulties(open, isBonus ? kHardest : isListed ? next->Difficulty : kEasiest);
}

const UIEventmodeStoryStagePanel::Stage* UIEventmodeStoryStagePanel::NextStage() const {
  if (event_) {
    // The board may still hold a stage of another event, which is recognised by its TypeValue and
    // ignored.
    const Stage* stage = Rows().FindStage(board().GetValue<EParamType::EventStageID>().value_or(0));
    return stage && stage->TypeValue == event_->EventID ? stage : nullptr;
  }
  const Stage* played = Rows().FindStage(board().GetValue<EParamType::LastPlayStageID>().value_or(-1));
  if (!played) return Rows().FindStage(board().GetValue<EParamType::ArenaPrologueStageID>().value_or(0));
  const Stage* next = Rows().FindStage(played->NextStage);
  // Goes one stage beyond the last one played, or stays on it if it was the final one. A last
  // stage from outside the prologue is returned as it is, and InitComponent then falls back to the
  // easiest difficulty.
  return next && played->StageType == toNumber(STAGE_PVP_PROLOGUE) ? next : played;
}

void UIEventmodeStoryStagePanel::ListStages() {
  stagelist_ = Rows().FindAllStage([this](const Stage& stage) {
    // Event stages share one type, so TypeValue has to pick out those of this event; the prologue
    // needs no such test.
    return stage.StageType == toNumber(Kind()) && stage.Difficulty == Difficulty() &&
           (!event_ || stage.TypeValue == event_->EventID);
  });
}

const UIEventmodeStoryStagePanel::Stage* UIEventmodeStoryStagePanel::FirstStage(int32_t difficulty) const {
  return GameSupport::FindFirstStage(1, difficulty, Kind(), EventID());
}

void UIEventmodeStoryStagePanel::OnUIOpen() {
  Super::OnUIOpen();
  if (const LobbyUIManager* lobby = LobbyUIManager::Instance()) Utility::SetActive(lobby->kBlackScene, false);
}

void UIEventmodeStoryStagePanel::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  // Everything that belongs to just one of the two kinds is hidden first, and ShowPrologue or
  // ShowEvent then turns on its own part. This way nothing stays behind when the panel changes
  // from one to the other.
  for (const Label* label : {kEventStageDescLb.get(), kArenaPerDescLb.get(), kArenaPerGaugeLb.get(),
                             kStoryNameLabel.get(), kChapterLabel.get()})
    setActive(label, false);
  for (SceneObject* bonus : {BtnBonusStage.get(), BonusStageLine.get()}) Utility::SetActive(bonus, false);
  if (const auto* marks = NotificationManager::Instance())
    marks->CheckCampaignMark(kCampaignMarkUnit, toNumber(Kind()));
  if (IsPrologue()) ShowPrologue();
  if (event_) ShowEvent();
  ShowStages(kStoryUnitList, stagelist_);
}

void UIEventmodeStoryStagePanel::ShowPrologue() {
  constexpr int32_t kAlmostDone = 99, kName = 1080001, kAbout = 1080002;
  const int32_t done = account().UserData->ArenaPrologueValue;
  FLocalizeString::SetLabel(kArenaPerGaugeLb, eTEXTID::PERCENT_TEXT, done);
  FLocalizeString::SetLabel(kStoryNameLabel, kName);
  FLocalizeString::SetLabel(kChapterLabel, kAbout);
  setActive(kStoryNameLabel, true);
  setActive(kChapterLabel, true);
  // At 99 percent the progress is still shown; at 100 both labels disappear.
  setActive(kArenaPerDescLb, done <= kAlmostDone);
  setActive(kArenaPerGaugeLb, done <= kAlmostDone);
  if (LobbyUIManager* lobby = LobbyUIManager::Instance())
    lobby->BG_Arena(kBGIndex, "Story/BG/Arena", kEasiest);
}

void UIEventmodeStoryStagePanel::ShowEvent() {
  for (const Label* label : {kEventStageDescLb.get(), kStoryNameLabel.get(), kChapterLabel.get()})
    setActive(label, true);
  FLocalizeString::SetLabel(kStoryNameLabel, event_->Name);
  FLocalizeString::SetLabel(kChapterLabel, event_->Desc);
  if (LobbyUIManager* lobby = LobbyUIManager::Instance())
    lobby->BG_Event(kBGIndex, event_->EventID, 1, kEasiest);
  // The bonus button asks for both the hardest difficulty and all missions of the event, so it
  // goes away again on an easier tab.
  const bool hasBonus = Difficulty() == kHardest && GameSupport::IsAllEventMissionClear(event_->EventID);
  for (SceneObject* bonus : {BtnBonusStage.get(), BonusStageLine.get()}) Utility::SetActive(bonus, hasBonus);
}

// --- Bonus stages

void UIEventmodeStoryStagePanel::GetBonusStageInfo() {
  // InitComponent can run again, and without this the stages would be listed twice.
  bonusStages_.clear();
  for (const Stage* stage : Rows().FindAllStage([this](const Stage& row) {
         return row.StageType == toNumber(STAGE_EVENT_BONUS) && row.TypeValue == event_->EventID;
       }))
    bonusStages_.push_back({stage, GameSupport::IsStageCleared(stage->ID)});
  // all_of is true for an empty list, so an event without bonus stages has to be ruled out
  // separately or it would be marked as cleared.
  Utility::SetActive(SprBonusStageClear,
                     !bonusStages_.empty() && std::ranges::all_of(bonusStages_, &BonusStageInfo::IsClear));
}

void UIEventmodeStoryStagePanel::OnBtnBonusStage() {
  // Also returns for an empty list, for which all_of is true; front() below relies on that.
  if (std::ranges::all_of(bonusStages_, &BonusStageInfo::IsClear)) return;
  auto* popup = FManager::Current()->GetUI<UIStageDetailPopup>("StageDetailPopup");
  // The popup gets its stages and the board its StageID before it is shown, starting from the
  // first bonus stage, cleared or not.
  if (popup) popup->SetEventBonusStageInfo(bonusStages_);
  board().SetValue<EParamType::StageID>(bonusStages_.front().StageData->ID);
  lobby_panels::ShowPopup("StageDetailPopup");
}
