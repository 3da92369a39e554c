/*
 * Lets code below the screens reach the user interface. Connect installs a GameScreens as the
 * Screens object and fills the static hooks of the session, rules, settings and notification code
 * with small functions, which end in a popup, the lobby or the UIValue board. The other methods
 * pass a request on to a popup class, the current FManager or the NotificationManager. FManager,
 * LobbyUIManager and NotificationManager are looked up anew at each call and tested for null, so a
 * request without them opens nothing.
 */
#include "lobby/shell/GameScreens.h"

#include "battle/world/connect.h"
#include "core/AppMgr.h"
#include "core/FManager.h"
#include "core/FSaveData.h"
#include "core/device/GameScreenShot.h"
#include "engine/store/settings_file.h"
#include "lobby/LobbyView.h"
#include "lobby/inventory/rewards/UIRewardListPopup.h"
#include "lobby/scenario/ScenarioMgr.h"
#include "lobby/shell/ApBpRecoverySelectPopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/NotificationManager.h"
#include "lobby/shell/UIScreenShotPopup.h"
#include "lobby/stages/campaigns/UIDailyLoginBonusPopup.h"
#include "requests/account.h"
#include "requests/stages.h"
#include "rules/account_growth.h"
#include "rules/screen_hooks.h"
#include "rules/tutorial.h"
#include "screens/MessageNotifyPopup.h"
#include "screens/MessagePopup.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "screens/WaitPopup.h"
#include "state/GameInfo.h"
#include "state/LocalPushNotificationManager.h"
#include "state/times.h"

// What the player is reminded of while the game is away; nothing without a server.
static std::optional<LocalPushNotificationManager::Account> accountToRemindOf() {
  if (!account().IsConnect()) return std::nullopt;
  LocalPushNotificationManager::Account told;
  told.ap = static_cast<int32_t>(account().UserData->GetGoods(eGOODSTYPE::AP));
  told.maxAP = GameSupport::GetMaxAP(true);
  told.bp = static_cast<int32_t>(account().UserData->GetGoods(eGOODSTYPE::BP));
  const DateTime now = GameSupport::GetCurrentServerTime();
  // Only facilities at work whose table row is known count. The span is handed on as it is, so a
  // job whose end has passed gets one below zero: an end at 12:00 read at 12:05 gives minus five
  // minutes.
  for (const auto& facility : account().FacilityList)
    if (facility->Stats == toNumber(eFACILITYSTATS::USE) && facility->TableData)
      told.jobs.push_back({facility->TableData->Type, facility->RemainTime - now});
  return told;
}

void GameScreens::Connect() {
  Use(std::make_unique<GameScreens>());
  ConnectBattle();
  ConnectStories();
  // The handler answers true only once the box has been opened; with no app, during Async or
  // without a message popup it answers false and shows nothing.
  settings::setFailureHandler([] {
    // A box of a scene that ends would go with it, and the program's end has none.
    const AppMgr* app = AppMgr::Instance();
    if (!app || app->Async() || !MessagePopup::GetMessagePopup()) return false;
    MessagePopup::OK(eTEXTID::TITLE_NOTICE, eTEXTID::NOTHING_SAVED);
    return true;
  });
  FSaveData::IsInGameTutorial = [] { return GameSupport::IsInGameTutorial(); };
  LocalPushNotificationManager::GetAccount = accountToRemindOf;
  LocalPushNotificationManager::SendToken = [](const std::string& token) {
    Send_ReqPushNotifiTokenSet(token, nullptr);
  };
  AppMgr::LobbyPostProcess = [](bool on) { LobbyView::Instance().EnablePostProcess(on); };
  // EnableBlockUI lifts the block by itself after a time above zero; without a LobbyUIManager the
  // call has no effect.
  FComponent::BlockInput = [](float seconds) {
    if (LobbyUIManager* lobby = LobbyUIManager::Instance()) lobby->EnableBlockUI(true, seconds);
  };
  GameScreenShot::ShowScreenShotPopup = [](Texture* picture, const std::string& file) {
    ScreenShotPopup::ShowScreenShotPopup(picture, file);
  };
  GameInfo::ClearScreenValues = [] { UIValue::Instance()->ClearParameter(); };
  // Written here and read back by the LastPlayStageID hook below, which answers -1 when the board
  // holds none.
  StartsStage = [](int32_t stageId) { UIValue::Instance()->SetValue<EParamType::LastPlayStageID>(stageId); };
  GameInfo::ClearedFirstTime = [](int32_t stageId) {
    UIValue::Instance()->SetValue<EParamType::FirstClearStageID>(stageId);
  };
  GameSupport::OfferTickets = [](eGOODSTYPE ticket, int32_t storeId) {
    ApBpRecoverySelectPopup::ShowApBpRecoverySelectPopup(ticket, storeId);
  };
  GameSupport::ShowReward = [](int32_t title, int32_t text, const Shared<RewardData>& reward) {
    MessageRewardListPopup::RewardListMessage(title, text, {reward});
  };
  // With nothing on the board the rules get a value-initialised eCharSelectFlag, so they need not
  // handle a missing choice.
  GameSupport::CardFormationType = [] {
    return UIValue::Instance()->GetValue<EParamType::CardFormationType>().value_or(eCharSelectFlag{});
  };
  GameSupport::LastPlayStageID = [] {
    return UIValue::Instance()->GetValue<EParamType::LastPlayStageID>().value_or(-1);
  };
  DailyLoginBonusPopup::Connect();
}

void GameScreens::ShowWait(bool immediately) { WaitPopup::Show(immediately); }
void GameScreens::HideWait() { WaitPopup::Hide(); }

void GameScreens::ShowOK(const Message& message) {
  MessagePopup::OK(message.title, message.text, message.onOK, true, message.ignoreBGBtn);
}

void GameScreens::ShowYN(const Message& message, const Answer& onNo) {
  MessagePopup::YN(message.title, message.text, message.onOK, onNo);
}

void GameScreens::ShowNotify(const std::string& text, float seconds) {
  MessageNotifyPopup::Show(text, seconds);
}
void GameScreens::ShowToast(const std::string& text) { MessageToastPopup::Show(text); }

void GameScreens::Renewal(const std::string& name) {
  if (FManager* manager = FManager::Current()) manager->Renewal(name);
}

// A name without an active screen ends as a null pointer, just like a missing manager, and then
// nothing is closed.
void GameScreens::Close(const std::string& name) {
  FManager* manager = FManager::Current();
  if (FComponent* screen = manager ? manager->GetActiveUI(name) : nullptr) screen->SetUIActive(false, true);
}

// The number of the RedDot is used as it stands, so both enums must give the same value to the
// same kind; whoever adds one must keep them in step.
void GameScreens::CheckRedDot(RedDot dot) {
  if (auto* dots = NotificationManager::Instance())
    dots->CheckNotification(static_cast<NotificationManager::eTYPE>(dot));
}
void GameScreens::CheckAchievement() {
  if (auto* dots = NotificationManager::Instance()) dots->CheckAchievement();
}
void GameScreens::CheckALLFriend() {
  if (auto* dots = NotificationManager::Instance()) dots->CheckALLFriend();
}

// Both values go onto the board before the popup opens, so that it can find them there. Without a
// manager they are still stored.
void GameScreens::ShowLoading(int32_t loadingType, int32_t loadingStage) {
  UIValue::Instance()->SetValue<EParamType::LoadingType>(loadingType);
  UIValue::Instance()->SetValue<EParamType::LoadingStage>(loadingStage);
  if (FManager* manager = FManager::Current()) manager->ShowUI("LoadingPopup", false);
}
