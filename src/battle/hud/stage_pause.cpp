/*
 * Fills the pause popup from the running World and carries out its buttons. Each opening sets the
 * options through InitComponent, while Renewal draws the missions, skills and allies; the tower
 * shows its team where other stages show missions. Choices in the options are stored as soon as
 * they are made. There are two ways to the lobby: giving up goes there at once, and skipping the
 * tutorial goes only after the server has agreed.
 */
#include "battle/hud/stage_pause.h"

#include <cmath>

#include "battle/player/Player.h"
#include "battle/world/World.h"
#include "core/AppMgr.h"
#include "core/FLocalizeString.h"
#include "core/FManager.h"
#include "core/FSaveData.h"
#include "core/input/BaseCustomInput.h"
#include "core/util/scene_objects.h"
#include "engine/store/settings.h"
#include "requests/account.h"
#include "requests/arena.h"
#include "rules/arena_teams.h"
#include "rules/tutorial.h"
#include "screens/MessagePopup.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIGameStoryPausePopup)
SCREEN_LAYOUT(UIGameStoryPausePopup, {.scenes = {"Stage"}, .values = {{"Type", "Popup"}}})

static constexpr const char* kKeyMappingType = "KeyMappingType";

// False without a world, so a true answer also proves that there is a World to read.
static bool isInTower() {
  const World* world = World::Instance();
  return world && world->StageType == eSTAGETYPE::STAGE_TOWER;
}

void UIGameStoryPausePopup::onCreated() {
  Super::onCreated();
  if (TabKeyMappingType)
    TabKeyMappingType->EventCallBack = {this, &UIGameStoryPausePopup::OnTabKeyMappingType};
  if (ToggleRunInBackground)
    ToggleRunInBackground->EventCallBack = {this, &UIGameStoryPausePopup::OnToggleRunInBackground};
}

void UIGameStoryPausePopup::onShown() {
  Super::onShown();
  InitComponent();
}

// --- Options

void UIGameStoryPausePopup::InitComponent() {
  Super::InitComponent();
  if (TabKeyMappingType) TabKeyMappingType->SetTab(settings::getInt(kKeyMappingType), SelectEvent::Code);
  setActive(TabKeyMappingType, false);  // the input notices by itself which of them is used
  const bool isPC = AppMgr::Instance()->config().m_ServiceType == Config::eServiceType::Steam;
  setActive(ToggleRunInBackground, isPC);
  // Choice 0 means on, both here and in OnToggleRunInBackground; the two must be changed together.
  if (isPC && ToggleRunInBackground)
    ToggleRunInBackground->SetToggle(FSaveData::Instance()->RunInBackground ? 0 : 1, SelectEvent::Code);
}

// The choice reaches the input at once if there is one, and is stored either way for InitComponent
// to read at the next opening.
bool UIGameStoryPausePopup::OnTabKeyMappingType(int32_t nSelect, SelectEvent /*type*/) {
  if (BaseCustomInput* input = AppMgr::Instance()->CustomInput) input->ShowBattleKeys(nSelect == 0);
  settings::setInt(kKeyMappingType, nSelect);
  return true;
}

bool UIGameStoryPausePopup::OnToggleRunInBackground(int32_t nSelect, SelectEvent type) {
  // Refused before anything is saved.
  if (type == SelectEvent::Enable) return false;
  FSaveData::Instance()->SaveRunInBackground(nSelect == 0);
  return true;
}

// --- What is played

void UIGameStoryPausePopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  // Being in the tutorial isn't enough; the flag must allow the skip as well.
  setActive(BtnTutorialSkip, GameSupport::IsTutorial() && AppMgr::Instance()->TutorialSkipFlag);
  setActive(kEnemyInfoBtn, false);  // players look that up before they go
  RenewalMissions();
  RenewalSkills();
  RenewalAllies();
}

void UIGameStoryPausePopup::RenewalMissions() {
  const World* world = World::Instance();
  const auto* stage = world && !isInTower() ? world->StageData : nullptr;
  const auto& table = account().GameClientTable;
  // In the tower, or without stage data, these are zeros and no row is looked up, so every mission
  // is hidden.
  const std::array missions =
      stage ? std::array{stage->Mission_00, stage->Mission_01, stage->Mission_02} : std::array<int32_t, 3>{};
  bool hasAny = false;
  for (size_t i = 0; i < std::min(kMissions.size(), missions.size()); ++i) {
    const auto* row = stage && table ? table->FindStageMission(missions[i]) : nullptr;
    kMissions[i]->SetActive(row != nullptr);
    if (!row) continue;
    // A row is found only with a stage, and a stage only with a world, so world can't be null
    // here.
    const auto status = world->CheckStageMission(static_cast<int32_t>(i), missions[i]);
    // Only FAIL passes false; every other status passes true.
    kMissions[i]->InitChallengeUnit(*row, status != World::EMissionClearStatus::FAIL);
    hasAny = true;
  }
  Utility::SetActive(kChallengeObj, !isInTower());
  // The tower shows neither the missions nor the note that there are none.
  Utility::SetActive(kNoMissions, !hasAny && !isInTower());
}

void UIGameStoryPausePopup::RenewalSkills() {
  // All are hidden first, so a missing character or a slot skipped below leaves no old skill
  // standing.
  for (UISkillUnit* place : kSkillObjs) place->SetActive(false);
  const World* world = World::Instance();
  const auto character = world && world->Player ? world->Player->charData : nullptr;
  if (!character) return;
  for (size_t i = 0; i < std::min(kSkillObjs.size(), character->EquipSkill.size()); ++i) {
    const int32_t id = character->EquipSkill[i];
    // The id alone doesn't do: the row must belong to this character too.
    const auto* skill = Rows().FindCharacterSkillPassive(
        [&](const auto& row) { return row.CharacterID == character->TableID && row.ID == id; });
    // A skipped skill leaves its place empty; the later ones don't move up, since places and
    // equipped slots share their index.
    if (id == 0 || !skill || skill->Slot == -1) continue;
    kSkillObjs[i]->SetActive(true);
    kSkillObjs[i]->UpdateSlot(*skill);
  }
}

void UIGameStoryPausePopup::RenewalAllies() {
  Utility::SetActive(AllyInfo, isInTower());
  if (!isInTower()) return;
  const auto* supporters = account().CardFormationTableData;
  // Without a supporter formation the label says so instead of keeping an old name.
  FLocalizeString::SetLabel(LbSupporterUnitName, supporters ? supporters->Name : toNumber(eTEXTID::NO_TEAM));
  const SharedList<AllyPlayerData> team = GameSupport::GetAllyPlayerDataList();
  for (size_t i = 0; i < std::min(ListAllyCharInfo.size(), team.size()); ++i) {
    // Set ahead of UpdateSlot, so that the flag already holds when the face is filled.
    ListAllyCharInfo[i]->CharSelectFlag = eCharSelectFlag::ARENATOWER_STAGE;
    // An empty place in the team is updated too, with null.
    ListAllyCharInfo[i]->UpdateSlot(team[i] ? team[i]->GetCharDataOrNull() : nullptr, true);
  }
}

// --- Pages over it

void UIGameStoryPausePopup::OnBtnSettings() {
  if (manager()) manager()->ShowUI("OptionPopup", false);
}
void UIGameStoryPausePopup::OnClick_EnemyInfoBtn() {
  if (manager()) manager()->ShowUI("EnemyInfoPopup", false);
}
void UIGameStoryPausePopup::OnClick_BuffInfoBtn() {
  if (manager()) manager()->ShowUI("GameBuffDebuffinfoPopup", false);
}

// --- The way out

void UIGameStoryPausePopup::OnClick_GiveupBtn() { AskToLeave({this, &UIGameStoryPausePopup::GiveUp}, {}); }

void UIGameStoryPausePopup::GiveUp() {
  if (isInTower()) {  // nobody waits for the answer
    // Sent in rounded thousandths: a ProgressTime of 83.4567 becomes 83457.
    const auto played = static_cast<uint32_t>(std::lround(World::Instance()->ProgressTime * 1000));
    Send_PktInfoArenaTowerGameEndReq(played, false, nullptr);
  }
  GoToLobby();
}

void UIGameStoryPausePopup::OnBtnTutorialSkip() {
  MessagePopup::OKCANCEL(eTEXTID::TITLE_NOTICE, eTEXTID::ASK_SKIP_TOUR,
                         {this, &UIGameStoryPausePopup::StartTutorialSkip}, {}, false);
}

// Closes the popup first and then asks; the lobby has to wait for OnSkipTutorial.
void UIGameStoryPausePopup::StartTutorialSkip() {
  OnClickClose();
  Send_ReqSetTutorialVal(toNumber(eTutorialState::TUTORIAL_STATE_EndTutorial), 1,
                         {this, &UIGameStoryPausePopup::OnSkipTutorial});
}

// Any result but 0 leaves the player in the stage.
void UIGameStoryPausePopup::OnSkipTutorial(int32_t result, std::shared_ptr<PktMsgType> /*msg*/) {
  if (result == 0) GoToLobby();
}
