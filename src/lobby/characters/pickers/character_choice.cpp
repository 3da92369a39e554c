// What happens with the character that was chosen.

#include "assets/audio/VoiceMgr.h"
#include "lobby/characters/pickers/UICharSeletePopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/goods_prompts.h"
#include "lobby/shell/stage_entry.h"
#include "requests/NetSession.h"
#include "requests/arena.h"
#include "rules/account_growth.h"
#include "rules/arena_power.h"
#include "rules/character_growth.h"
#include "screens/MessagePopup.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

using enum eCharSelectFlag;

// Acts on the chosen character by what the popup was opened for. Other types do nothing here; the
// arena team and the secret quest have buttons of their own.
void UICharSeletePopup::OnClick_SeleteBtn() {
  if (!Chosen()) return;
  switch (type_) {
    case FACILITY: return AskForFacility();
    case STAGE: return TakeToStage();
    case USE_CHAR_GRADE_UP_ITEM:
      // Stays open when the character could not be handed over, so the choice isn't lost.
      if (HandTo("ItemInfoPopup")) OnClickClose();
      return;
    default: return;
  }
}

// True only if the screen is active, can take characters and somebody is chosen. The caller closes
// the popup on that answer.
bool UICharSeletePopup::HandTo(std::string_view screen) {
  auto* taker = dynamic_cast<CharacterTaker*>(LobbyUIManager::Instance()->GetActiveUI(screen));
  const auto chosen = Chosen();
  if (taker && chosen) taker->TakeCharacter(chosen);
  return taker && chosen;
}

// Who can't learn anything more may still work there.
void UICharSeletePopup::AskForFacility() {
  constexpr int32_t kFullyGrown = 1699;
  // The question comes up only when the facility gives experience and the character is at the
  // highest level for its grade. In other cases, also without facility data, it is sent at once.
  const auto chosen = Chosen();
  const bool isLost = facilitydata_ && facilitydata_->TableData &&
                      facilitydata_->TableData->EffectType == "FAC_CHAR_EXP" &&
                      GameSupport::IsMaxCharLevel(chosen->Level, chosen->Grade);
  if (!isLost) return SendToFacility();
  MessagePopup::CYN(eTEXTID::TITLE_NOTICE, kFullyGrown, eTEXTID::YES, eTEXTID::NO,
                    {this, &UICharSeletePopup::SendToFacility});
}

void UICharSeletePopup::TakeToStage() {
  const auto chosen = Chosen();
  // The id goes onto the board before StageDetailPopup is set up and renewed, so that a read
  // during either finds the new choice.
  UIValue::Instance()->SetValue<EParamType::StageCharCUID>(chosen->CUID);
  OnClickClose();
  VoiceMgr::Instance()->PlayChar(eVOICECHAR::PlayStageSel, chosen->TableID, -1);
  LobbyUIManager::Instance()->InitComponent("StageDetailPopup");
  LobbyUIManager::Instance()->Renewal("StageDetailPopup");
}

void UICharSeletePopup::OnClick_CharInfoBtn() {
  const auto chosen = Chosen();
  if (type_ != STAGE || !chosen) return;
  LookAtCharacter(*chosen, SeleteIndex());
  OnClickClose();
}

// --- A team of the arena

void UICharSeletePopup::OnClick_ArenaCharSelectBtn() {
  const auto chosen = Chosen();
  if (type_ != ARENA || !chosen) return;
  // ArenaCharChange works out the team with this character in the chosen place; the request
  // carries that team and the formation card in use.
  Send_ReqSetArenaTeam(GameSupport::ArenaCharChange(chosen->CUID, arenaSelectSlotIdx_),
                       static_cast<uint32_t>(account().UserData->ArenaCardFormationID),
                       {this, &UICharSeletePopup::OnNet_AckSetArenaTeam});
}

void UICharSeletePopup::OnNet_AckSetArenaTeam(int32_t result, std::shared_ptr<PktMsgType>) {
  // A refused team leaves the popup open and the screens behind it as they were.
  if (result != 0) return;
  for (const char* screen : {"ArenaMainPanel", "ArenaBattleConfirmPopup"})
    LobbyUIManager::Instance()->Renewal(screen);
  OnClickClose();
}

// --- A secret quest. The start costs energy, so what it needs is looked for before.

bool UICharSeletePopup::FindQuest(int32_t stageId) {
  // Starts quest_ afresh, so no level or option set of an earlier try remains. It stays filled
  // until the server answers, when OnNetGameStart reads it.
  quest_ = {.stage = Rows().FindStage(stageId), .character = Chosen()};
  for (const auto& option : account().ServerData->SecretQuestOptionList) {
    // The first option of the stage's group decides. For stage 900 and an option with LevelId 3,
    // the level is the row with GroupID 900 and No 3. Without such an option the level stays empty
    // and the start is given up.
    if (option->GroupId != stageId) continue;
    quest_.level = Rows().FindSecretQuestLevel(
        [&](const auto& row) { return row.GroupID == stageId && row.No == option->LevelId; });
    quest_.optionSet = option->BoSetId;
    break;
  }
  return quest_.stage && quest_.level && quest_.character;
}

void UICharSeletePopup::OnClick_StartBtn() {
  constexpr int32_t kNobody = 3006;
  if (SeleteIndex() < 0) return MessageToastPopup::Show(kNobody);
  // FindQuest has to come first: the ticket check reads quest_.stage, which is known to exist only
  // once it has returned true. A stage missing on the board is looked up as -1.
  if (!FindQuest(UIValue::Instance()->GetValue<EParamType::StageID>().value_or(-1)) ||
      NetSession::Instance()->IsProtocolData() || !GameSupport::IsCheckTicketAP(quest_.stage->Ticket) ||
      !GameSupport::IsCheckInven())
    return;
  SendStageStart({.stage = *quest_.stage, .character = *quest_.character},
                 {this, &UICharSeletePopup::OnNetGameStart});
}

void UICharSeletePopup::OnNetGameStart(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result != 0) return;
  // The account gets the level and its option set before the stage is entered. The scene is that
  // of the level row, not of the stage.
  account().SelecteSecretQuestLevelId = quest_.level->No;
  account().SelecteSecretQuestBOSetId = quest_.optionSet;
  EnterStage(*quest_.stage, quest_.level->Scene);
}
