/*
 * Opens the screens that surround a fight, with invented results. GalleryBattle stands in the
 * place of a running stage and holds the data that ShowResult writes; OnEndResult, which ToLobby
 * also leads to, closes the results and lets the gallery go on. The buttons either show a screen
 * through the manager or call a popup of the small games, after standFor has chosen the stage.
 */
#include "dev/BattleScreenGallery.h"

#include "battle/hud/dialog_panels.h"
#include "core/FLocalizeString.h"
#include "core/FManager.h"
#include "minigames/result/UIBikeModeResultPopup.h"
#include "offline/NetLocalSvr.h"
#include "state/GameInfo.h"

REGISTER_CLASS(GalleryBattle)
REGISTER_CLASS(UIBattleScreenGallery)
SCREEN_LAYOUT(UIBattleScreenGallery, {.scenes = {"BattleScreenGallery"}, .leftOut = {"OnClickClose"}})

void GalleryBattle::OnEndResult() {
  HideScreen("GameResultPanel");
  HideScreen("GameRewardPopup");
  FManager::Current()->HideUI("BikeModeResultPopup", false);
  // Ends the pause, so the gallery goes on running where a real stage would be left.
  Pause(false, true, nullptr, false);
}

void UIBattleScreenGallery::onStarted() {
  Super::onStarted();
  // Heroes are given to an empty account alone; one that has some keeps them as they are.
  if (account().CharList.empty())
    for (const int32_t character : {1, 2, 3}) NetLocalSvr::Instance().AddChar(character, -1);
  // Built anew from all characters, so that starting twice adds none of them twice.
  account().TowercharList.clear();
  for (const auto& character : account().CharList) account().TowercharList.push_back(character->CUID);
}

void UIBattleScreenGallery::ShowResult(eSTAGETYPE type) {
  using enum World::EMissionClearStatus;
  constexpr int32_t kStoryStage = 2, kTimeAttackStage = 1001;
  auto* battle = dynamic_cast<GalleryBattle*>(World::Instance());
  // Without a GalleryBattle there is nothing to hold the result, and no panel is opened.
  if (!battle) return;
  battle->StageType = type;
  battle->StageData =
      account().GetStageData(type == eSTAGETYPE::STAGE_TIMEATTACK ? kTimeAttackStage : kStoryStage);
  // Points into the table's own first row, so nothing has to be freed; other kinds of stage get
  // null.
  battle->TowerStageData = type == eSTAGETYPE::STAGE_TOWER ? &Rows().ArenaTowers.rows().front() : nullptr;
  battle->ProgressTime = 95.34f;
  // Two different states, so that both can be seen on one panel.
  battle->Mission01 = CLEAR;
  battle->Mission02 = CLEARED;
  battle->Mission03 = CLEAR;
  GameResultData& result = *account().GameResultData;
  // Goods is indexed by the number of the kind of goods.
  result.Goods[toNumber(eGOODSTYPE::GOLD)] = 1280;
  result.Goods[toNumber(eGOODSTYPE::CASH)] = 1;
  result.UserBeforeExp = 0;
  result.UserAfterExp = 45;
  // Comes last, when the battle and the account hold all the values above.
  manager()->ShowUI("GameResultPanel");
}

void UIBattleScreenGallery::OnClick_Stage() { ShowResult(eSTAGETYPE::STAGE_MAIN_STORY); }
void UIBattleScreenGallery::OnClick_TimeAttack() { ShowResult(eSTAGETYPE::STAGE_TIMEATTACK); }
void UIBattleScreenGallery::OnClick_Tower() { ShowResult(eSTAGETYPE::STAGE_TOWER); }
void UIBattleScreenGallery::OnClick_Pause() { manager()->ShowUI("GameStoryPausePopup", false); }
void UIBattleScreenGallery::OnClick_Continue() { manager()->ShowUI("GameContinuePanel"); }

void UIBattleScreenGallery::OnClick_Fail() {
  constexpr float kSeen = 3;  // seconds
  manager()->ShowUI("GameFailPanel");
  // The panel is taken away after three seconds by HideFail, as no button here does it.
  callLater(&UIBattleScreenGallery::HideFail, kSeen);
}

void UIBattleScreenGallery::HideFail() { manager()->HideUI("GameFailPanel"); }

void UIBattleScreenGallery::OnClick_Dialog() {
  auto* dialog = manager()->GetUI<UIGameDialogPanel>("GameDialogPanel");
  if (!dialog) return;
  const FLocalizeString& texts = *FLocalizeString::Instance();
  constexpr int32_t kName = 1000001, kLine = 1000002, kAnswers[] = {1041187, 1041188};
  // The dialog is opened first; then its name and line are written straight into the labels,
  // without a script of dialogs.
  dialog->ShowDialog(true);
  FLocalizeString::SetLabel(dialog->lbDialogName, kName);
  FLocalizeString::SetLabel(dialog->lbDialogText, kLine);
  dialog->ShowSelect(2, {texts.GetText(kAnswers[0]), texts.GetText(kAnswers[1])});
}

void UIBattleScreenGallery::OnClick_Score() {
  if (kScore) kScore->ShowScore(120, 7, {0, 80, 0});
}

// --- Games

static void standFor(int32_t game) {
  // The small games' popups are called with amounts only, so their stage is set in the world
  // beforehand. It stays until another button changes it.
  if (World* battle = World::Instance()) battle->StageData = account().GetStageData(game);
}

void UIBattleScreenGallery::OnClick_Race() {
  standFor(501);
  // The present is given by name, and fields that are left out keep their defaults; a lost game
  // passes an empty one.
  BikeModeResultPopup::Show(true, 4, {.gold = 657, .crystals = 10});
}

void UIBattleScreenGallery::OnClick_Shooting() {
  standFor(502);
  BikeModeResultPopup::ScoreResultShot(true, 8200, {.gold = 740, .crystals = 5});
}

void UIBattleScreenGallery::OnClick_LostGame() { BikeModeResultPopup::Show(false, 0, {}); }
