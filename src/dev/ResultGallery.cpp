/*
 * Sends the requests that start and end a stage, with made-up figures, and shows what comes back.
 * Each button starts a routine under the name "play". Play does the requests one after the other
 * and leaves the result in the account; the routines around it then load the lobby or open the
 * result popup, so they must wait for it to finish.
 */
#include "dev/ResultGallery.h"

#include "core/AppMgr.h"
#include "core/FSaveData.h"
#include "lobby/result/UIBattleResultPopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/stages/UISubjugationConfirmPopup.h"
#include "requests/cards.h"
#include "requests/stages.h"

REGISTER_CLASS(UIResultGallery)
SCREEN_LAYOUT(UIResultGallery,
              {.scenes = {"ResultGallery"}, .counts = {{"OnClick_Tutorial", 3}}, .leftOut = {"OnClickClose"}})

static constexpr int32_t kFirstStage = 1, kStoryStage = 2, kTimeAttackStage = 1001, kEventStage = 401;

void UIResultGallery::OnClick_Story() { restart("play", PlayToLobby(kStoryStage, 1)); }
void UIResultGallery::OnClick_Ranks() { restart("play", PlayToLobby(kStoryStage, 6)); }
void UIResultGallery::OnClick_TimeAttack() { restart("play", PlayToLobby(kTimeAttackStage, 1)); }

void UIResultGallery::OnClick_Event() { restart("play", PlayEvent()); }

void UIResultGallery::OnClick_Tutorial(int32_t fight) {
  // Set before the routine starts, because the run and the lobby after it are to be those of a new
  // player.
  AppMgr::Instance()->configData->Tutorial = true;
  // Fight 0 is stage 1 and fight 2 is stage 3.
  restart("play", PlayToLobby(kFirstStage + fight, 1));
}

void UIResultGallery::OnClick_FastQuest() { restart("play", PlayFastQuest()); }

Routine UIResultGallery::PlayToLobby(int32_t stage, int32_t runs) {
  co_await Play(stage, runs);
  AppMgr::Instance()->LoadScene(AppMgr::eSceneType::Lobby, "Lobby");
}

// Events open with the first stage of the story.
Routine UIResultGallery::PlayEvent() {
  // Its result is not shown, since the lobby is loaded only after the event's run.
  co_await Play(kFirstStage, 1);
  co_await PlayToLobby(kEventStage, 1);
}

Routine UIResultGallery::PlayFastQuest() {
  co_await Play(kStoryStage, 1);
  LobbyUIManager& lobby = *LobbyUIManager::Instance();
  auto* again = lobby.GetUI<UISubjugationConfirmPopup>("SubjugationConfirmPopup");
  // Both popups get their values before the result is shown, as another run can be asked for from
  // there.
  again->SetValue(account().GetMainChar(), kStoryStage, 0, {}, false);
  lobby.GetUI<UIBattleResultPopup>("BattleResultPopup")->EnableFastQuestTicket();
  lobby.ShowUI("BattleResultPopup", true);
}

// Several runs are told as one.
Routine UIResultGallery::Play(int32_t stage, int32_t runs) {
  constexpr int32_t kTime = 95'000, kGold = 12, kBoxes = 3;
  const Shared<CharData> character = account().GetMainChar();
  // Ends only this routine; the one that awaits it still goes on to its next step.
  if (!character) co_return;
  // Puts the first card into the first place if that is empty, so that the result has a card whose
  // favor can change. A tutorial's player is left as is.
  if (!account().IsTutorial() && !account().CardList.empty() && character->EquipCard[0] == 0) {
    const Request equip = Send_ReqApplyPosCard(account().CardList[0]->CardUID, character->CUID, 0, nullptr);
    while (equip.IsPending()) co_await nextFrame();
  }
  GameResultData before;
  SharedList<RewardData> rewards;
  for (int32_t run = 0; run < runs; ++run) {
    // Each request must be over before the next is sent: the end belongs to a started stage, and
    // the result is read from the account.
    const Request start = Send_ReqStageStart(stage, character->CUID, 0, false, false, nullptr);
    while (start.IsPending()) co_await nextFrame();
    const Request end =
        Send_ReqStageEnd(stage, character->CUID, kTime, kGold, kBoxes, true, true, true, nullptr);
    while (end.IsPending()) co_await nextFrame();
    // A copy, not a reference, because later runs write their own result into the account.
    if (run == 0) before = *account().GameResultData;
    rewards.insert(rewards.end(), account().RewardList.begin(), account().RewardList.end());
  }
  GameResultData& result = *account().GameResultData;
  // The values before come from the first run and those after from the last, so six runs look like
  // one long rise. With a single run nothing changes here.
  result.UserBeforeLevel = before.UserBeforeLevel;
  result.UserBeforeExp = before.UserBeforeExp;
  result.CharBeforeLevel = before.CharBeforeLevel;
  result.CharBeforeExp = before.CharBeforeExp;
  result.CardFavorBeforeLevel = before.CardFavorBeforeLevel;
  result.CardFavorBeforeExp = before.CardFavorBeforeExp;
  // The rewards of all runs replace those of the last one.
  account().RewardList = rewards;
  FSaveData::Instance()->RemoveStageData(false);
}
