/*
 * Shows one stage and lets the player move to its neighbours: another difficulty, the next bonus
 * stage of an event, or another secret stage. InitComponent takes the stage and the character's
 * uid from the board, hands the stage to BeginRuns and sets up tabs or the secret list. Renewal
 * then redraws the parts one after the other from stage_ and character_. A change of stage inside
 * the popup repeats the last two steps, BeginRuns and then Renewal, so what is drawn follows the
 * stage chosen.
 */
#include "lobby/stages/UIStageDetailPopup.h"

#include <algorithm>

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/icons.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/NotificationManager.h"
#include "lobby/stages/UISecretListSlot.h"
#include "rules/character_growth.h"
#include "rules/collection_bonuses.h"
#include "rules/growth_checks.h"
#include "rules/stage_checks.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"
#include "state/times.h"

REGISTER_CLASS(UIStageDetailPopup)
SCREEN_LAYOUT(UIStageDetailPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

using enum eSTAGETYPE;

void UIStageDetailPopup::onCreated() {
  Super::onCreated();
  if (kDifficultyTab) {
    kDifficultyTab->EventCallBack = {this, &UIStageDetailPopup::OnDifficultyTabSelect};
    kDifficultyTab->EventLocked = {this, &UIStageDetailPopup::OnLockedDifficulty};
  }
  if (kBonusTab) kBonusTab->EventCallBack = {this, &UIStageDetailPopup::OnTabBonusStageDifficult};
  if (DropListInstance) {
    DropListInstance->EventUpdate = {this, &UIStageDetailPopup::UpdateDrop};
    DropListInstance->EventGetItemCount = {this, &UIStageDetailPopup::DropCount};
  }
  if (SecretListInstance) {
    SecretListInstance->EventUpdate = {this, &UIStageDetailPopup::UpdateSecretStage};
    SecretListInstance->EventGetItemCount = {this, &UIStageDetailPopup::SecretStageCount};
  }
}

// The stage is settled before the base class's onShown, so that whatever runs there finds the new
// stage and not the one of the last visit.
void UIStageDetailPopup::onShown() {
  InitComponent();
  Super::onShown();
}

void UIStageDetailPopup::InitComponent() {
  UIValue& board = *UIValue::Instance();
  // Without a StageID the search is for -1. If no row is found, the popup keeps the stage,
  // character and tabs it had.
  const Stage* stage = Rows().FindStage(board.GetValue<EParamType::StageID>().value_or(-1));
  if (!stage) return;
  // A uid on the board takes precedence; the account's main character stands in when there is
  // none.
  seletecuid_ = board.GetValue<EParamType::StageCharCUID>().value_or(account().GetMainCharUID());
  // This has to come before the tabs and the secret list: both work from the current stage, and
  // Is() asks for its kind.
  BeginRuns(*stage);
  SetMultipleIndex(0, account().MultibleGCFlag);
  Utility::SetActive(kHandUnit, GameSupport::ShowLobbyStageHand(stage->ID));
  OpenTabs();
  if (Is(STAGE_SECRET)) ListSecretStages();
}

// --- Its other difficulties

void UIStageDetailPopup::OpenTabs() {
  // Three cases: secret stages have no tabs, bonus stages have their own, and the other kinds have
  // one tab for each difficulty.
  const bool isBonus = Is(STAGE_EVENT_BONUS), isSecret = Is(STAGE_SECRET);
  setActive(kDifficultyTab, !isBonus && !isSecret);
  setActive(kBonusTab, isBonus);
  if (isSecret) return;
  if (!isBonus) {
    std::vector<bool> open;
    // TypeValue is passed on as the event just for event stages; other kinds pass -1, since their
    // TypeValue has another use, such as the weekday of a daily stage.
    const int32_t event = Is(STAGE_EVENT) ? stage_->TypeValue : -1;
    GameSupport::GetIsChapterSectionDifficultylist(stage_->Chapter, stage_->Section, open,
                                                   static_cast<eSTAGETYPE>(stage_->StageType), event);
    if (!kDifficultyTab) return;
    for (size_t i = 0; i < open.size(); ++i)
      kDifficultyTab->SetEnabled(static_cast<int32_t>(i), open[i], false);
    // Difficulties count from 1 and tabs from 0, so a stage of difficulty 3 selects tab 2.
    // AtDifficulty's callers add the 1 again.
    return kDifficultyTab->SetTab(stage_->Difficulty - 1, SelectEvent::Code);
  }
  // The first bonus stage that isn't cleared is the one to play. With the first two of three
  // cleared, chosen is 2: tab 2 is enabled, and tabs 0 and 1 are disabled with the third argument
  // true. When all are cleared, or the list is empty, chosen falls back to 0.
  const auto next = std::ranges::find(bonusStages_, false, &BonusStageInfo::IsClear);
  const auto chosen = next == bonusStages_.end() ? 0 : static_cast<int32_t>(next - bonusStages_.begin());
  if (!kBonusTab) return;
  for (int32_t i = 0; i < std::ssize(kBonusTab->kBtnList); ++i)
    kBonusTab->SetEnabled(i, i == chosen, i < chosen);
  kBonusTab->SetTab(chosen, SelectEvent::Code);
}

void UIStageDetailPopup::SwitchTo(const Stage& stage) {
  BeginRuns(stage);
  Renewal(true);
}

// Looks for the row that shares kind, chapter and section with the current stage and differs at
// most in difficulty. The result is null if there is no such row or no current stage.
const UIStageDetailPopup::Stage* UIStageDetailPopup::AtDifficulty(int32_t difficulty) const {
  return Rows().FindStage([this, difficulty](const Stage& stage) {
    return stage_ && stage.StageType == stage_->StageType && stage.Chapter == stage_->Chapter &&
           stage.Section == stage_->Section && stage.Difficulty == difficulty &&
           (!Is(STAGE_EVENT) || stage.TypeValue == stage_->TypeValue);
  });
}

// Gives true if a stage exists at that difficulty and was switched to. Enable events are turned
// away, so enabling a tab doesn't change the stage.
bool UIStageDetailPopup::OnDifficultyTabSelect(int32_t nSelect, SelectEvent type) {
  if (type == SelectEvent::Enable || !stage_) return false;
  const Stage* other = AtDifficulty(nSelect + 1);
  if (other) SwitchTo(*other);
  return other != nullptr;
}

// Code is the one event accepted here, so the bonus stage is the one OpenTabs picked with SetTab.
// The index is checked against the list because the tab's buttons and the stages handed over may
// differ in number.
bool UIStageDetailPopup::OnTabBonusStageDifficult(int32_t nSelect, SelectEvent type) {
  if (type != SelectEvent::Code || nSelect < 0 || nSelect >= std::ssize(bonusStages_)) return false;
  const Stage* stage = bonusStages_[static_cast<size_t>(nSelect)].StageData;
  if (stage) SwitchTo(*stage);
  return stage != nullptr;
}

// --- What it shows

void UIStageDetailPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  if (!stage_) return;
  // Looked up anew on each call, before ShowCharacter reads it. It may be null, which the parts
  // below have to allow for.
  character_ = account().GetCharData(seletecuid_);
  ShowStage();
  ShowMissions();
  ShowCharacteristics();
  if (kTimeAttackRecord) {
    setActive(kTimeAttackRecord, Is(STAGE_TIMEATTACK));
    // Show gives back a score for this stage, which goes on the board as TimeAttackClearScore.
    if (Is(STAGE_TIMEATTACK))
      UIValue::Instance()->SetValue<EParamType::TimeAttackClearScore>(kTimeAttackRecord->Show(stage_->ID));
  }
  ShowCharacter();
  ShowTeam();
  ListDrops();
  ShowStart();
}

void UIStageDetailPopup::ShowStage() {
  FLocalizeString::SetLabel(kDescLabel, stage_->Desc);
  FLocalizeString::SetLabel(kNameLabel, stage_->Name);
  Utility::SetActive(kStoryMark, GameSupport::IsShowStoryStage(*stage_));
  const int32_t today = GameSupport::GetCurrentRealServerTime().dayOfWeek();
  // For daily stages TypeValue holds the days of the week, which are tested against the server's
  // day and not the device's.
  Utility::SetActive(kDailyMark, Is(STAGE_DAILY) && GameSupport::IsOnDayOfWeek(stage_->TypeValue, today));
  if (const NotificationManager* marks = NotificationManager::Instance())
    marks->CheckCampaignMark(kCampaignMarkUnit, stage_->StageType);
  setActive(SecretListInstance, Is(STAGE_SECRET));
  if (Is(STAGE_SECRET) && SecretListInstance) SecretListInstance->RefreshNotMove();
}

void UIStageDetailPopup::ShowMissions() {
  // These three kinds show something else in place of missions: a record, characteristics or the
  // list of secret stages. The note for a stage without missions stays off for them too.
  const bool isWithMissions = !Is(STAGE_TIMEATTACK) && !Is(STAGE_EVENT_BONUS) && !Is(STAGE_SECRET);
  const bool hasMissions =
      isWithMissions && account().GameClientTable && GameSupport::GetStageMissionCount(*stage_) > 0;
  // This is empty for a stage without a clear record, so each use below tests it first; all
  // missions then count as not done.
  const auto clear = account().GetStageClearData(stage_->ID);
  Utility::SetActive(kMissionObj, hasMissions);
  Utility::SetActive(kNoMissions, isWithMissions && !hasMissions);
  Utility::SetActive(kAllClearObj, hasMissions && clear && clear->IsClearAll());
  FLocalizeString::SetLabel(kMissionRewardLabel, eTEXTID::STACK_COUNT_TXT,
                            CurrentGameConfig().StageMissionClearCash);
  if (!hasMissions) return;
  const int32_t missions[] = {stage_->Mission_00, stage_->Mission_01, stage_->Mission_02};
  // Bounded by both sizes, as the number of cells comes from the layout and a stage has three
  // mission ids. An id without a row hides its cell.
  for (size_t i = 0; i < std::min(kMissionList.size(), std::size(missions)); ++i) {
    const auto* mission = account().GameClientTable->FindStageMission(missions[i]);
    setActive(kMissionList[i], mission != nullptr);
    if (mission && kMissionList[i])
      kMissionList[i]->InitChallengeUnit(*mission, clear && clear->Mission[i] != 0);
  }
}

void UIStageDetailPopup::ShowCharacteristics() {
  const auto& client = account().GameClientTable;
  // Stays empty for all kinds but bonus stages, which hides the whole block below.
  std::vector<const GameClientTable::StageBOSet::Param*> rules;
  if (Is(STAGE_EVENT_BONUS) && client)
    rules = client->FindAllStageBOSet([this](const auto& rule) { return rule.Group == stage_->StageBOSet; });
  Utility::SetActive(kCharacteristicObj, !rules.empty());
  // Goes through the labels and not the rules: with two rules and three labels the third label is
  // hidden, and rules beyond the last label aren't shown.
  for (size_t i = 0; i < kCharacteristicLabelList.size(); ++i) {
    setActive(kCharacteristicLabelList[i], i < rules.size());
    if (i < rules.size()) FLocalizeString::SetLabel(kCharacteristicLabelList[i], rules[i]->Desc);
  }
}

// Tells whether anything about the character can be improved: itself first, then its weapon, then
// its cards, stopping at the first that can. One GrowthChecks serves all three. Uids without data,
// such as those of empty slots, are passed over.
static bool canGrow(const CharData& character) {
  GameSupport::GrowthChecks checks;
  if (GameSupport::CheckCharData(character, checks)) return true;
  const auto weapon = account().GetWeaponData(character.EquipWeaponUID);
  if (weapon && checks.CanGrow(*weapon)) return true;
  return std::ranges::any_of(character.EquipCard, [&](int64_t uid) {
    const auto card = account().GetCardData(uid);
    return card && checks.CanGrow(*card);
  });
}

void UIStageDetailPopup::ShowCharacter() {
  Utility::SetActive(kCharObj, !Is(STAGE_SECRET));
  // Set before the return below, so that the notice goes out when there is no character. The
  // picture, grade, level and name keep their last content in that case.
  Utility::SetActive(kCharNoticeObj, character_ && canGrow(*character_));
  if (!character_ || !character_->TableData) return;
  const auto& row = *character_->TableData;
  if (kCharTex)
    kCharTex->setTexture(GameSupport::LoadIcon(
        fillIn("Icon/Char/ListSlot/ListSlot_{0}_{1}.png", row.Icon, character_->EquipCostumeID)));
  if (kCharGradeSpr) {
    // The grade is padded to two digits: grade 3 gives grade_03. The natural size is taken
    // afterwards, as it depends on the sprite just set.
    kCharGradeSpr->setSpriteName(fillIn("grade_{0:D2}", character_->Grade));
    kCharGradeSpr->makeNaturalSize();
  }
  FLocalizeString::SetLabel(kCharLevelLabel, eTEXTID::LEVEL_TEXT, character_->Level);
  FLocalizeString::SetLabel(kCharNameLabel, row.Name);
}

void UIStageDetailPopup::ShowTeam() {
  const auto* team = Rows().FindCardFormation(GameSupport::GetSelectCardFormationID());
  FLocalizeString::SetLabel(kCardTeamNameLabel, team ? team->Name : toNumber(eTEXTID::NO_TEAM));
}

// --- Secret stages

static std::vector<const GameTable::Stage::Param*> secretStages() {
  return Rows().FindAllStage([](const auto& stage) { return GameSupport::IsOf(stage, STAGE_SECRET); });
}

// Puts the first secret stage that isn't cleared on the board, in table order. With two of four
// cleared that is the third; with all cleared it is the last. Without secret stages the board is
// left alone.
void UIStageDetailPopup::SetSecretStage() {
  const auto stages = secretStages();
  if (stages.empty()) return;
  const auto next = std::ranges::find_if(
      stages, [](const Stage* stage) { return !GameSupport::IsStageCleared(stage->ID); });
  UIValue::Instance()->SetValue<EParamType::StageID>((next == stages.end() ? stages.back() : *next)->ID);
}

void UIStageDetailPopup::ListSecretStages() {
  secretStages_ = secretStages();
  // Compares pointers, which works because both come from the same table rows. If the stage isn't
  // among them, selectIndex_ equals the size of the list and matches no cell.
  const auto chosen = std::ranges::find(secretStages_, stage_);
  selectIndex_ = static_cast<int32_t>(chosen - secretStages_.begin());
  if (SecretListInstance) SecretListInstance->UpdateList();
}

void UIStageDetailPopup::ShowSecretStages() {
  // Has to come before ShowUI, since the popup reads StageID from the board when it is shown.
  SetSecretStage();
  LobbyUIManager::Instance()->ShowUI("StageDetailPopup", true);
}

void UIStageDetailPopup::UpdateSecretStage(int32_t index, SceneObject* cell) {
  auto* slot = cell->get<UISecretListSlot>();
  if (!slot || index < 0 || index >= SecretStageCount()) return;
  slot->OnSelect = {this, &UIStageDetailPopup::SetSelectSecretSlot};
  // The cell gets its own index and the selected one, so it can tell whether it is the chosen
  // slot.
  slot->UpdateSlot(index, selectIndex_, *secretStages_[static_cast<size_t>(index)]);
}

void UIStageDetailPopup::SetSelectSecretSlot(int32_t index) {
  if (index < 0 || index >= SecretStageCount()) return;
  // Set before Renewal, where ShowStage refreshes the list and its cells read this index. StageID
  // goes on the board as well, so that showing the popup again finds the same stage.
  selectIndex_ = index;
  const Stage& stage = *secretStages_[static_cast<size_t>(index)];
  UIValue::Instance()->SetValue<EParamType::StageID>(stage.ID);
  BeginRuns(stage);
  Renewal(false);
}
