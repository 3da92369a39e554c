/*
 * Draws one stage as a cell in a list and opens its popup on a click. UpdateSlot takes the stage,
 * works out whether it is open and cleared, and then fills the parts from these stored values,
 * which also answer the questions of other classes. ShowStages deals a list of stages out to the
 * cells, and ShowMissionStars draws the stars.
 */
#include "lobby/stages/UIStoryUnit.h"

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/shell/lobby_panels.h"
#include "lobby/stages/locked_stages.h"
#include "rules/card_growth.h"
#include "rules/stage_checks.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIStoryUnit)

void ShowMissionStars(const GameTable::Stage::Param& stage, const std::vector<Ref<SceneObject>>& places,
                      const std::vector<Ref<SceneObject>>& stars) {
  const int32_t missions[] = {stage.Mission_00, stage.Mission_01, stage.Mission_02};
  // A mission id of 0 or less means no mission, so its place is hidden.
  for (size_t i = 0; i < std::min(places.size(), std::size(missions)); ++i)
    Utility::SetActive(places[i], missions[i] > 0);
  const auto clear = account().GetStageClearData(stage.ID);
  // Just the number of missions done counts here, not which ones: with the first and third done,
  // the first two stars are lit. Without a clear record none are.
  const int32_t done = clear ? clear->GetClearCount() : 0;
  for (int32_t i = 0; i < std::ssize(stars); ++i) Utility::SetActive(stars[static_cast<size_t>(i)], i < done);
}

void ShowStages(const std::vector<Ref<UIStoryUnit>>& cells,
                const std::vector<const GameTable::Stage::Param*>& stages) {
  for (size_t i = 0; i < cells.size(); ++i)
    if (cells[i]) cells[i]->UpdateSlot(static_cast<int32_t>(i), i < stages.size() ? stages[i] : nullptr);
}

// The stored values are set even without a stage, so that a cell used before doesn't keep an old
// one: IsActive and IsAllClearMission then answer false. The drawing below needs a stage and is
// skipped.
void UIStoryUnit::UpdateSlot(int32_t index, const Stage* tabledata) {
  index_ = index;
  stage_ = tabledata;
  SetActive(stage_ != nullptr);
  isOpen_ = stage_ && GameSupport::IsStageOpen(*stage_);
  clear_ = stage_ ? account().GetStageClearData(stage_->ID) : nullptr;
  if (!stage_) return;
  Utility::SetActive(kOpen, isOpen_);
  Utility::SetActive(kClose, !isOpen_);
  Utility::SetActive(kLight, clear_ != nullptr);
  Utility::SetActive(kChapterRoad, isOpen_);
  Utility::SetActive(kStoryMark, GameSupport::IsShowStoryStage(*stage_));
  ShowMissionStars(*stage_, kMissionStarBGList, kMissionStarList);
  ShowNumber();
  ShowLastPlay();
  ShowBackground();
}

// The stages of exchange events have names in place of numbers, and ask for cards.
void UIStoryUnit::ShowNumber() {
  const bool isNamed = GameSupport::IsOf(*stage_, eSTAGETYPE::STAGE_EVENT) &&
                       lobby_panels::OfStage(*stage_) == ePANELTYPE::EVENT_CHANGE_STAGE;
  // A section is padded to two digits, so section 3 reads 03.
  const std::string text =
      isNamed ? FLocalizeString::Instance()->GetText(stage_->Name) : fillIn("{0:00}", stage_->Section);
  // Both labels get the text, since UpdateSlot shows either the open or the closed half of the
  // cell.
  for (Label* label : {kOpenNumberLabel.get(), kCloseNumberLabel.get()})
    FLocalizeString::SetLabel(label, text);
  const bool asksForCards = isNamed && stage_->Condi_Type != 0;
  setActive(kCardTypeSpr, asksForCards);
  if (kCardTypeSpr && asksForCards)
    kCardTypeSpr->setSpriteName(
        std::string(GameSupport::GetCardTypeSpriteName(static_cast<eSTAGE_CONDI>(stage_->Condi_Type))));
}

// Each kind of list keeps its own stage to go on with on the board. The result is empty if none
// was set, and an empty one equals no stage id, so no cell is marked.
static std::optional<int32_t> stageToGoOnWith(int32_t stageType) {
  UIValue& board = *UIValue::Instance();
  switch (static_cast<eSTAGETYPE>(stageType)) {
    case eSTAGETYPE::STAGE_EVENT: return board.GetValue<EParamType::EventStageID>();
    case eSTAGETYPE::STAGE_PVP_PROLOGUE: return board.GetValue<EParamType::ArenaPrologueStageID>();
    default: return board.GetValue<EParamType::StoryStageID>();
  }
}

void UIStoryUnit::ShowLastPlay() {
  const bool isNext = isOpen_ && stageToGoOnWith(stage_->StageType) == stage_->ID;
  const bool isStory = !GameSupport::IsOf(*stage_, eSTAGETYPE::STAGE_EVENT) &&
                       !GameSupport::IsOf(*stage_, eSTAGETYPE::STAGE_PVP_PROLOGUE);
  Utility::SetActive(kLastPlay, isNext);
  // The hand needs more than the mark does: events and the arena's prologue never show it here.
  Utility::SetActive(kHandUnit, isNext && isStory && GameSupport::ShowLobbyStageHand(stage_->ID));
}

void UIStoryUnit::ShowBackground() {
  constexpr const char *kLamp = "btn_MainStoryList", *kDarkLamp = "btn_MainStoryList_off";
  if (!kBGSpr) return;
  // Just the two lamp sprites are swapped for each other; a cell with another background keeps it,
  // open or not.
  if (kBGSpr->spriteName() == kLamp || kBGSpr->spriteName() == kDarkLamp)
    kBGSpr->setSpriteName(isOpen_ ? kLamp : kDarkLamp);
  // The button is given the same sprite as its normal one, or it could put the earlier background
  // back when its state changes.
  if (kButton) kButton->setNormalSprite(kBGSpr->spriteName());
}

void UIStoryUnit::OnClick_Slot() {
  // An empty cell isn't open either, so below this line there is a stage. Its id goes on the board
  // before the popup is shown, as the popup reads it there.
  if (!isOpen_) return SayWhatOpens(stage_);
  UIValue::Instance()->SetValue<EParamType::StageID>(stage_->ID);
  lobby_panels::ShowPopup("StageDetailPopup");
}
