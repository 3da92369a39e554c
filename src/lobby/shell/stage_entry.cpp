/*
 * Covers the way from a stage's popup into the stage. MayEnterStage checks on the spot,
 * SendStageStart asks the server, and EnterStage loads the scene after a good answer; the caller
 * joins these steps, since the requests go on through callbacks. LookAtCharacter leads to a
 * character's panel instead and leaves the way back in the lobby.
 */
#include "lobby/shell/stage_entry.h"

#include "core/AppMgr.h"
#include "core/Screens.h"
#include "engine/math/random.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/goods_prompts.h"
#include "requests/NetSession.h"
#include "requests/characters.h"
#include "requests/stages.h"
#include "rules/character_growth.h"
#include "rules/missions.h"
#include "rules/run_costs.h"
#include "rules/stage_checks.h"
#include "screens/MessageToastPopup.h"
#include "screens/UILoadingPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

static bool isStillOpen(const GameTable::Stage::Param& stage) {
  constexpr int32_t kCanBePlayed = 2;
  // Stages outside events have no season to miss. For the two event kinds, TypeValue names the
  // event to ask about.
  const bool isOfEvent = GameSupport::IsOf(stage, eSTAGETYPE::STAGE_EVENT) ||
                         GameSupport::IsOf(stage, eSTAGETYPE::STAGE_EVENT_BONUS);
  if (!isOfEvent || GameSupport::GetJoinEventState(stage.TypeValue) == kCanBePlayed) return true;
  MessageToastPopup::Show(eTEXTID::EVENT_IS_OVER);
  return false;
}

bool MayEnterStage(const GameTable::Stage::Param& stage, int32_t tickets) {
  // The first check that fails ends the chain, so the player is told one reason and not several.
  return GameSupport::IsCheckTicket(stage, tickets) && isStillOpen(stage) && GameSupport::IsCheckInven();
}

// While IsProtocolData() holds, the call is dropped and `answered` isn't called. StageStart holds
// references that may be gone when the skill request is answered, so the callback keeps copies of
// the ids and settings.
void SendStageStart(const StageStart& start, const OnReceiveCallBack& answered) {
  if (NetSession::Instance()->IsProtocolData()) return;
  TakeOutLastSkill(start.character,
                   [stage = start.stage.ID, uid = start.character.CUID, multiple = start.multipleIndex,
                    fast = start.isFastQuest, campaign = start.isCampaignMultiple,
                    answered] { Send_ReqStageStart(stage, uid, multiple, fast, campaign, answered); });
}

void TakeOutLastSkill(const CharData& character, const std::function<void()>& then) {
  const int64_t uid = character.CUID;
  // Looks the character up again by its CUID, so the check uses the account's present state. If
  // the account doesn't have it, there is nothing to take out and `then` runs at once.
  const auto owned = account().GetCharData(uid);
  if (!owned || !GameSupport::GetCharLastSkillSlotCheck(*owned)) return then();

  Send_ReqApplySkillInChar(uid, GameSupport::WithoutLastSkill(*owned),
                           {&account(), [then](int32_t result, std::shared_ptr<PktMsgType>) {
                              if (result == 0) then();
                            }});
}

void DrawBoxes(const GameTable::Stage::Param& stage) {
  if (!account().netFlag)
    account().MaxNormalBoxCount = random::inclusive(stage.N_DropMinCnt, stage.N_DropMaxCnt);
}

void EnterStage(const GameTable::Stage::Param& stage, const std::string& scene) {
  DrawBoxes(stage);
  account().SelecteStageTableId = stage.ID;
  Screens::Instance().ShowLoading(toNumber(UILoadingPopup::eLoadingType::LobbyToStage), stage.ID);
  AppMgr::Instance()->LoadScene(AppMgr::eSceneType::Stage, scene);
}

void LookAtCharacter(const CharData& character, int32_t chosen) {
  LobbyUIManager& lobby = *LobbyUIManager::Instance();
  UIValue& board = *UIValue::Instance();
  // Without a stage on the board the way back is stored as -1.
  lobby.JoinStageID = board.GetValue<EParamType::StageID>().value_or(-1);
  lobby.JoinCharSeleteIndex = chosen;
  board.SetValue<EParamType::CharSelUID>(character.CUID);
  board.SetValue<EParamType::CharSelTableID>(character.TableID);
  lobby.SetPanelType(ePANELTYPE::CHARINFO);
  lobby.HideUI("StageDetailPopup");
}
