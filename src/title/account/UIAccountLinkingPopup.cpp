/*
 * Leads to the two ways of securing an account, pays the reward of each and resets the device's
 * data. On showing, it draws what the account data already hold, then asks for the links, and
 * after that for the transfer code if there is none yet; each good answer redraws it. Both reward
 * buttons check the same data that Renewal draws from, and share one answer method.
 */
#include "title/account/UIAccountLinkingPopup.h"

#include "core/AppMgr.h"
#include "core/CurrentGameConfig.h"
#include "core/FGlobalTimer.h"
#include "core/FManager.h"
#include "engine/store/settings.h"
#include "net/records/common.h"
#include "requests/NetSession.h"
#include "requests/account.h"
#include "rules/screen_hooks.h"
#include "screens/MessagePopup.h"
#include "screens/MessageToastPopup.h"
#include "state/GameInfo.h"
#include "title/account/account_texts.h"

REGISTER_CLASS(UIAccountLinkingPopup)
SCREEN_LAYOUT(UIAccountLinkingPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

// --- Showing

void UIAccountLinkingPopup::onShown() {
  Super::onShown();
  InitComponent();
}

void UIAccountLinkingPopup::InitComponent() {
  setActive(BtnAccountLink, true);
  // Without a position in the list, the buttons stay where the template put them.
  if (RootBtns && !RootBtnsPos.empty()) RootBtns->setPosition(RootBtnsPos[0]);
  Renewal(true);
  Send_ReqLinkAccountList({this, &UIAccountLinkingPopup::OnNetLinkAccountList});
}

void UIAccountLinkingPopup::OnNetLinkAccountList(int32_t result, Answer) {
  if (result != 0) return;
  Renewal(true);
  // The code is asked for only while it is missing, so showing the popup again doesn't request it
  // anew.
  if (account().UserData->AccountCode.empty())
    Send_ReqAccountCode({this, &UIAccountLinkingPopup::OnNetAccountCode});
}

void UIAccountLinkingPopup::OnNetAccountCode(int32_t result, Answer) {
  if (result == 0) Renewal(true);
}

// One of the two widgets is active in every case. Not earned shows the disabled one with the text
// to take it, earned shows the enabled one with the same text, and earned and taken shows the
// disabled one with the text that it is taken.
static void showReward(bool isEarned, bool isTaken, Widget* enabled, Widget* disabled, Label* label) {
  constexpr int32_t kTake = 1684, kTaken = 1685;
  setActive(enabled, isEarned && !isTaken);
  setActive(disabled, !isEarned || isTaken);
  FLocalizeString::SetLabel(label, isEarned && isTaken ? kTaken : kTake);
}

void UIAccountLinkingPopup::Renewal(bool bChildren) {
  constexpr int32_t kNote = 1032001;
  Super::Renewal(bChildren);
  FLocalizeString::SetLabel(NoteLabel, account().netFlag ? kNote : account_texts::kNeedsServer);
  const auto& user = *account().UserData;
  // One linked service is enough to earn the first reward; the second needs a password, not just a
  // transfer code.
  showReward(!user.AccountLinkList.empty(), user.AccountLinkReward, LinkRewardEnableSpr, LinkRewardDisableSpr,
             LinkRewardLabel);
  showReward(user.PasswordSet, user.AccountCodeReward, CodeRewardEnableSpr, CodeRewardDisableSpr,
             CodeRewardLabel);
}

// Has a side effect: without a server it shows the toast itself, so callers just stop on false.
bool UIAccountLinkingPopup::HasServer() {
  if (!account().netFlag) MessageToastPopup::Show(account_texts::kNeedsServer);
  return account().netFlag;
}

void UIAccountLinkingPopup::ShowWay(const char* popup) {
  if (HasServer() && manager()) manager()->ShowUI(popup, true);
}

void UIAccountLinkingPopup::OnClick_AccountLinkingBtn() { ShowWay("AccountDateConnectPopup"); }
void UIAccountLinkingPopup::OnClick_CodeBtn() { ShowWay("AccountGetCodePopup"); }

// --- Rewards

void UIAccountLinkingPopup::OnClick_LinkReward() {
  const auto& user = *account().UserData;
  // HasServer stands first so that a tap without a server is always explained. With one, a tap on
  // a reward that isn't earned or is already taken does nothing.
  if (HasServer() && !user.AccountLinkList.empty() && !user.AccountLinkReward)
    Send_ReqAccountLinkReward({this, &UIAccountLinkingPopup::OnNetAccountReward});
}

void UIAccountLinkingPopup::OnClick_CodeReward() {
  const auto& user = *account().UserData;
  if (HasServer() && user.PasswordSet && !user.AccountCodeReward)
    Send_ReqAccountCodeReward({this, &UIAccountLinkingPopup::OnNetAccountReward});
}

// As long as rewards have no popup of their own, a message box shows what was gained.
void UIAccountLinkingPopup::OnNetAccountReward(int32_t result, Answer msg) {
  if (result != 0) return;
  const auto* goods = static_cast<const PktInfoGoods*>(msg.get());
  if (goods && !goods->infos_.empty()) {
    // The kind of goods comes from the first entry of the answer, while the amount shown comes
    // from the game's configuration.
    const auto type = static_cast<eGOODSTYPE>(goods->infos_[0].type_);
    const int32_t count = CurrentGameConfig().AccountInterlockReward;
    GameSupport::ShowReward(
        toNumber(eTEXTID::REWARD_POPUP_TITLE), toNumber(eTEXTID::REWARD_POPUP_TEXT),
        std::make_shared<RewardData>(toNumber(eREWARDTYPE::GOODS), toNumber(type), count));
  }
  Renewal(false);
  // The player's goods have changed, so the other screens are redrawn too, if there is a manager
  // to reach them.
  if (!manager()) return;
  manager()->Renewal("TopPanel");
  manager()->Renewal("GoodsPopup");
}

// --- The reset

void UIAccountLinkingPopup::OnClick_InitBtn() {
  constexpr int32_t kAsk = 3088, kAskOnPC = 3201, kTitle = 1032005, kErase = 1034059;
  // The PC edition asks a different question; the title, the button and what follows are the same.
  const bool isPC = AppMgr::Instance()->config().m_ServiceType == Config::eServiceType::Steam;
  MessagePopup::Erase(kTitle, isPC ? kAskOnPC : kAsk, kErase, {this, &UIAccountLinkingPopup::OnMsg_DataInit});
}

// Runs after the player has confirmed, and can't be undone for the stored settings. Timers,
// account data and waiting callbacks are cleared before the move to the title, so that nothing of
// the old session is still due when the lobby is left.
void UIAccountLinkingPopup::OnMsg_DataInit() {
  settings::eraseAll();
  if (FGlobalTimer* timers = FGlobalTimer::Instance()) timers->RemoveAllTimer();
  account().SetPktInitData();
  NetSession::Instance()->ClearCallBackList();
  NetSession::Instance()->MoveLobbyToTitle();
}
