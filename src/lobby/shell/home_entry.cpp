// What an arrival at home brings, one step each time that the panel begins anew: the login bonus, news of the
// community, a stage that was interrupted, a dyed costume that waits, the greeting.

#include "assets/audio/VoiceMgr.h"
#include "core/FLocalizeString.h"
#include "core/FSaveData.h"
#include "engine/store/settings.h"
#include "lobby/LobbyView.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/UIMainPanel.h"
#include "lobby/shell/stage_entry.h"
#include "requests/friends.h"
#include "requests/missions.h"
#include "requests/stages.h"
#include "rules/interrupted_run.h"
#include "rules/missions.h"
#include "rules/stage_suggestions.h"
#include "screens/MessagePopup.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "screens/web_pages.h"
#include "state/GameInfo.h"
#include "state/LocalPushNotificationManager.h"
#include "state/times.h"

// --- The steps

void UIMainPanel::NextEntryStep() {
  constexpr int32_t kNoResult = 1041741;
  // A possible login bonus takes up the whole step, and nothing below runs until the panel begins
  // anew.
  if (GameSupport::IsPossibleLoginBonus()) {
    Send_ReqReflashLoginBonus({this, &UIMainPanel::OnNetReflashLoginBonus});
    return;
  }
  GameSupport::ShowReviewPopup();
  if (GameSupport::IsMatchWithoutResult()) MessageToastPopup::Show(kNoResult);
  // With a server, the community reply leads to the mission reply, and that one then chooses
  // between the interrupted stage and the dyed costume. Without a server the same choice is made
  // here, and a stage goes before a costume.
  if (account().netFlag)
    SendReqCommunityInfoGet();
  else if (FSaveData::Instance()->IsContinueStage())
    AskToContinueStage();
  else if (account().UserData->DyeingCostumeId != 0)
    BannerAndDyeingCheck();
  const FLocalizeString& texts = *FLocalizeString::Instance();
  GameSupport::OpenWebView_ServerRelocate(texts.GetText(eTEXTID::TITLE_MOVE),
                                          texts.GetText(eTEXTID::MOVE_ADDRESS));
}

void UIMainPanel::OnNetReflashLoginBonus(int32_t result, std::shared_ptr<PktMsgType>) {
  LobbyUIManager* lobby = LobbyUIManager::Instance();
  if (result != 0 || !lobby) return;
  lobby->ShowDailyLoginPopup(true);
  lobby->Renewal("MainPanel");
  // The next step only comes when the panel begins anew; friends can be looked up before.
  if (account().netFlag) Send_ReqCommunityInfoGet(nullptr);
}

// Unlike the reply above, this goes on with the chain at once and doesn't wait for the panel to
// begin anew.
void UIMainPanel::EndCharInfoShowDailyLoginPopup() {
  if (LobbyUIManager* lobby = LobbyUIManager::Instance()) lobby->ShowDailyLoginPopup(true);
  SendReqCommunityInfoGet();
}

void UIMainPanel::SendReqCommunityInfoGet() {
  Send_ReqCommunityInfoGet({this, &UIMainPanel::OnNetAckCommunityInfoGet});
}

void UIMainPanel::OnNetAckCommunityInfoGet(int32_t result, std::shared_ptr<PktMsgType>) {
  // A failed reply ends the chain, while the result of the mission update after it isn't looked
  // at.
  if (result == 0) Send_ReqUpdateGllaMission({this, &UIMainPanel::OnNetAckUpdateGllaMission});
}

void UIMainPanel::OnNetAckUpdateGllaMission(int32_t, std::shared_ptr<PktMsgType>) {
  if (auto* pushes = LocalPushNotificationManager::Instance()) pushes->SendPushToken();
  FSaveData::Instance()->IsContinueStage() ? AskToContinueStage() : BannerAndDyeingCheck();
}

void UIMainPanel::AskToContinueStage() {
  constexpr int32_t kQuestion = 3118, kCounted = 1041707;
  const auto* stage = Rows().FindStage(settings::getInt("SAVE_STAGE_ID_"));
  // A run that was already counted isn't offered again: the player gets a toast, and
  // BannerAndDyeingCheck drops the saved run. A stage without a row still leads to the question; a
  // yes then fails in StartInterruptedStage, which drops the run too.
  if (stage && GameSupport::WasRunCounted()) {
    const FLocalizeString& texts = *FLocalizeString::Instance();
    MessageToastPopup::Show(texts.GetText(kCounted, texts.GetText(stage->Name)));
    return BannerAndDyeingCheck();
  }
  MessagePopup::OKCANCEL(eTEXTID::TITLE_NOTICE, kQuestion, {this, &UIMainPanel::ContinueStage},
                         {this, &UIMainPanel::BannerAndDyeingCheck});
}

void UIMainPanel::BannerAndDyeingCheck() {
  constexpr int32_t kDyed = 1743;
  // This point is reached when there is no run to take up, or when it was counted or declined, so
  // its data can go. Don't come here while the run should still be kept.
  FSaveData::Instance()->RemoveStageData(false);
  const LobbyUIManager* lobby = LobbyUIManager::Instance();
  // With another popup open, neither the message nor the greeting comes. bEnterAnimPlayOnce_ isn't
  // touched, so a later call can still greet.
  if (!lobby || !lobby->ActivePopupList().empty()) return;
  if (static_cast<int32_t>(account().UserData->DyeingCostumeId) > 0)
    return MessagePopup::OK(eTEXTID::TITLE_NOTICE, kDyed, eTEXTID::OK, {this, &UIMainPanel::ShowDyeing});
  // exchange returns the old value: the first time that is false and the greeting starts, and from
  // then on it is true and nothing happens.
  if (!std::exchange(bEnterAnimPlayOnce_, true)) restart("greeting", WaitLobbyEnterAnimation());
}

void UIMainPanel::ShowDyeing() {
  const auto* costume = Rows().FindCostume(static_cast<int32_t>(account().UserData->DyeingCostumeId));
  // The costume's row names the character that it belongs to. Without the row or the character the
  // player stays at home.
  const auto character = costume ? account().GetCharDataByTableID(costume->CharacterID) : nullptr;
  LobbyUIManager* lobby = LobbyUIManager::Instance();
  if (!character || !lobby) return;
  // The character panel is switched to last, so that both IDs of the selection are in place when
  // it opens.
  UIValue::Instance()->SetValue<EParamType::CharSelUID>(character->CUID);
  UIValue::Instance()->SetValue<EParamType::CharSelTableID>(character->TableID);
  lobby->SetPanelType(ePANELTYPE::CHARINFO);
}

Routine UIMainPanel::WaitLobbyEnterAnimation() {
  while (!LobbyView::Instance().IsLobbyPlayerShown()) co_await nextFrame();
  // While EnterAnimation() is true, the exchange isn't reached. Greetings then keeps its value,
  // and the line can still be spoken another time.
  if (LobbyView::Instance().EnterAnimation() || std::exchange(Greetings, true)) co_return;
  VoiceMgr::Instance()->PlayChar(eVOICECHAR::Greetings,
                                 account().GetCharDataTableID(account().GetMainCharUID()), -1);
}

// --- The interrupted stage. What it was started with lies in the settings.

void UIMainPanel::ContinueStage() {
  // False means that no request was sent, and a run that can't be started is dropped so that the
  // question doesn't return. After a request the run stays until its reply.
  if (!StartInterruptedStage()) FSaveData::Instance()->RemoveStageData(false);
}

bool UIMainPanel::StartInterruptedStage() {
  const auto* stage = Rows().FindStage(settings::getInt("SAVE_STAGE_ID_"));
  const int32_t multipleIndex = settings::getInt("SAVE_STAGE_MULTIPLE_INDEX_");
  const std::string flag = lowerCase(settings::getText("SAVE_STAGE_MULTI_GC_FLAG_"));
  // The flag is stored as text and compared in lower case, so "True" counts as "true". Anything
  // else, an empty text included, makes the saved start unusable.
  if (!stage || (flag != "true" && flag != "false")) return false;
  if (!MayEnterStage(*stage, 0)) return false;  // it was paid when it began
  // The character's UID has 64 bits and is stored as text. A text that isn't a number becomes -1,
  // and without a character the start fails.
  const auto character =
      account().GetCharData(parseInt64(settings::getText("SAVE_STAGE_CHAR_UID_")).value_or(-1));
  if (!character) return false;

  account().SeleteCharUID = character->CUID;
  // OnContinueStage reads the stage ID back from here.
  UIValue::Instance()->SetValue<EParamType::StageID>(stage->ID);
  Send_ReqStageStart(stage->ID, character->CUID, multipleIndex, false, flag == "true",
                     {this, &UIMainPanel::OnContinueStage})
      .OnFailed({this, &UIMainPanel::OnContinueRefused});
  return true;
}

void UIMainPanel::OnContinueStage(int32_t result, std::shared_ptr<PktMsgType>) {
  const auto* stage = Rows().FindStage(UIValue::Instance()->GetValue<EParamType::StageID>().value_or(0));
  if (result != 0) return OnContinueRefused(RequestState::Refused);
  if (!stage) return;
  // Must be set before the stage is entered.
  account().ContinueStage = true;  // the battle takes up its saved progress
  EnterStage(*stage, stage->Scene);
}

// The run stays until the player goes on or gives it up, so the question comes back, behind the message that
// says why not.
void UIMainPanel::OnContinueRefused(RequestState how) {
  // Other failures don't bring the question back. The delay of 0 lets the current call end first.
  if (how == RequestState::Refused) callLater(&UIMainPanel::AskToContinueStage, 0);
}
