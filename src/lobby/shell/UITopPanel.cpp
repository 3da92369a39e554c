/*
 * Keeps the lobby's top bar in step with the panel that is open. SetTopStatePlay() records the
 * state and plays a clip; OnAnimationEvent(), called by the clip or by onShown(), then places the
 * goods, picks the visible ones and ends in Renewal(), which fills in the account's values. Until
 * that event comes, TopState already names the next layout while prestate_ still names the one on
 * screen. The buttons open popups, go back or start the move to another server.
 */
#include "lobby/shell/UITopPanel.h"

#include "core/AppMgr.h"
#include "core/FLocalizeString.h"
#include "lobby/icons.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/PanelName.h"
#include "lobby/shell/lobby_panels.h"
#include "lobby/store/UIStorePanel.h"
#include "requests/account.h"
#include "rules/account_growth.h"
#include "rules/arena_teams.h"
#include "screens/MessagePopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UITopPanel)
SCREEN_LAYOUT(UITopPanel, {.scenes = {"Lobby"}})

using enum UITopPanel::eTOPSTATE;

// --- States

static int32_t clipOf(UITopPanel::eTOPSTATE state, UITopPanel::eTOPSTATE before) {
  switch (state) {
    case MAIN: return 2;
    // The way into GACHA depends on the layout on screen: from MAIN it is clip 3, which the
    // default states share, and from CHAR, for example, it is clip 4.
    case GACHA: return before == MAIN ? 3 : 4;
    case OUT: return 1;
    case FACILITY_IN: return 5;
    case FACILITY_OUT: return 6;
    default: return 3;
  }
}

void UITopPanel::SetTopStatePlay(eTOPSTATE e) {
  TopState = e;
  const int32_t clip = clipOf(e, prestate_);
  // Asking for GACHA again can find clip 4 still running; it is then rewound instead of being
  // started through PlayAnimtion().
  if (clip == 4 && IsPlayAnimtion(clip)) return RewindAnimation(clip);
  // The bar's own opening goes on.
  PlayAnimtion(clip, IsPlayAnimtion(0) ? PlayMode::KeepOthers : PlayMode::StopOthers);
}

void UITopPanel::OnAnimationEvent() {
  // A list that is too short leaves the goods where they are: with 10 places, FACILITY_IN (10)
  // moves nothing.
  const auto place = static_cast<size_t>(TopState);
  if (kGoodsRoot && place < kXPosList.size())
    kGoodsRoot->setPosition({static_cast<float>(kXPosList[place]), 0, 0});

  HideAllButBase();
  ShowSlot(kSkillPointGoodsUnit, TopState == CHAR);
  // In the store this is only the first choice. Renewal() at the end reaches ShowStorePoints(),
  // which can hide these points again for the open tab, so it has to run after these lines.
  ShowSlot(kPointGoodsUnit, TopState == STORE || TopState == ITEM || TopState == GACHA);
  ShowSlot(kTicketBPGoodsUnit, TopState == STAGE);
  ShowSlot(kDesireGoodsUnit, TopState == GACHA);
  ShowSlot(kTicketAPGoodsUnit, TopState != GACHA);
  ShowSlot(WPGoodsUnit, TopState == AWAKEN_SKILL);
  ShowSlot(DirectiveGoodsUnit, TopState == ARENA_TOWER);
  setActive(kOptionBtn, TopState != STORE && TopState != GACHA && TopState != ROOM);

  // The new player's mark comes before the returning player's, and one at most is turned on.
  // Nothing here turns them off, which is why onShown() hides both before it calls this method.
  if (SprNewUser && account().IsNewUser())
    setActive(SprNewUser, true);
  else if (SprComebackUser && account().IsComebackUser())
    setActive(SprComebackUser, true);
  // From here on the new layout counts as the one on screen, and the next SetTopStatePlay()
  // chooses its clip by it.
  prestate_ = TopState;
  Renewal(true);
}

void UITopPanel::onShown() {
  setActive(SprNewUser, false);
  setActive(SprComebackUser, false);
  OnAnimationEvent();
  Super::onShown();
}

// --- What it shows

static void namePanel(const UITopPanel& bar) {
  const LobbyUIManager* lobby = LobbyUIManager::Instance();
  auto* title = bar.object()->getInChildren<PanelName>();
  if (lobby && title) title->Show(lobby->PanelType);
}

void UITopPanel::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  namePanel(*this);
  InitServerRelocate();
  // ShowUser() dereferences the account's UserData, so nothing below may run without an account.
  if (!HasAccount()) return;
  ShowUser();
  ShowSkillPoints();
  if (DirectiveGoodsUnit)
    DirectiveGoodsUnit->SetText(FLocalizeString::Instance()->GetText(
        eTEXTID::GOODSTEXT_W, account().GetItemIDCount(GameSupport::kFriendsBell)));
  ShowConnection();
  ShowStorePoints();
}

void UITopPanel::ShowUser() {
  const UserData& user = *account().UserData;
  if (kIconTex) kIconTex->setTexture(GameSupport::GetUserMarkIconTexture());
  FLocalizeString::SetLabel(kLevelLabel, toText(user.Level));
  FLocalizeString::SetLabel(kNameLabel, user.NickName);
  if (!kGaugeUnit) return;
  const float part = GameSupport::GetAccountLevelExpGauge(user.Level, user.Exp);
  kGaugeUnit->InitGaugeUnit(part, 1);
  // The share is turned into ten-thousandths and back to keep two decimals at most: 0.375 gives
  // 3750, then 37.5, shown as "37.5%".
  kGaugeUnit->SetText(fillIn("{0:0.##}%", toInt(part * 10000.0f) / 100.0));
}

void UITopPanel::ShowSkillPoints() {
  // A character chosen elsewhere in the lobby goes before the main one. If the lookup finds none,
  // the unit keeps its old text.
  const auto chosen = UIValue::Instance()->GetValue<EParamType::CharSelTableID>();
  const auto character = chosen ? account().GetCharDataByTableID(*chosen) : account().GetMainChar();
  if (character && kSkillPointGoodsUnit)
    kSkillPointGoodsUnit->SetText(
        FLocalizeString::Instance()->GetText(eTEXTID::GOODSTEXT_W, character->PassviePoint));
}

void UITopPanel::ShowConnection() {
  // Without DebugInfo both lists are hidden; with it, exactly one of them shows.
  const bool isShown = AppMgr::Instance()->DebugInfo;
  const bool isOn = account().IsConnect();
  for (const Ref<SceneObject>& mark : kSvrOnList)
    if (mark) mark->setActive(isShown && isOn);
  for (const Ref<SceneObject>& mark : kSvrOffList)
    if (mark) mark->setActive(isShown && !isOn);
}

void UITopPanel::ShowStorePoints() {
  using enum UIStorePanel::eTab;
  // Hidden before the early returns, so that the event points also disappear once the store is
  // left.
  ShowSlot(kEventStorePointGoodsUnit, false);
  const LobbyUIManager* lobby = LobbyUIManager::Instance();
  if (!lobby || lobby->PanelType != ePANELTYPE::STORE) return;
  const auto* store = lobby->GetActiveUI<UIStorePanel>("StorePanel");
  if (!store) return;
  // On the FRIENDPOINT tab netFlag decides: when set, friend points show and kPointGoodsUnit is
  // hidden; when not, it is the other way round. The EVENT tab hides both and shows its own unit.
  const bool isForFriendPoints = store->Tab() == FRIENDPOINT && account().netFlag;  // else for bond points
  ShowSlot(kFriendPointGoodsUnit, isForFriendPoints);
  ShowSlot(kEventStorePointGoodsUnit, store->Tab() == EVENT);
  ShowSlot(kPointGoodsUnit, !isForFriendPoints && store->Tab() != EVENT);
}

// --- The move to another server

void UITopPanel::InitServerRelocate() {
  if (!kServerRelocateObj) return;
  const AppMgr& app = *AppMgr::Instance();
  const LobbyUIManager* lobby = LobbyUIManager::Instance();
  // The button needs all of these at once: the main panel, the Japanese service, the content flag
  // and a text for the address. An empty text is enough to hide it.
  const bool isOffered = lobby && lobby->PanelType == ePANELTYPE::MAIN &&
                         app.config().m_ServiceType == Config::eServiceType::Japan &&
                         app.HasContentFlag(eContentType::SERVER_RELOCATE) &&
                         !FLocalizeString::Instance()->GetText(eTEXTID::MOVE_ADDRESS).empty();
  kServerRelocateObj->setActive(isOffered);
  const bool hasMoved = account().IsServerRelocate;
  if (isOffered && kServerRelocateBefore) kServerRelocateBefore->setActive(!hasMoved);
  if (isOffered && kServerRelocateAfter) kServerRelocateAfter->setActive(hasMoved);
}

// An account that has moved just gets a notice with its UUID and relocation ID. For others a
// request goes out first, and the agreement popup waits for its reply.
void UITopPanel::OnClick_ServerRelocate() {
  constexpr int32_t kMoved = 6006;
  if (account().IsServerRelocate)
    MessagePopup::OK(
        eTEXTID::TITLE_NOTICE,
        FLocalizeString::Instance()->GetText(kMoved, account().UserData->UUID, account().ServerRelocateID));
  else
    Send_ReqGetTotalRelocateCntToNotComplete({this, &UITopPanel::OnNetRelocateCount});
}

// A result other than 0 opens nothing here, and the packet itself isn't read.
void UITopPanel::OnNetRelocateCount(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result == 0) lobby_panels::ShowPopup("ServerAgreePopup");
}

// --- Buttons

void UITopPanel::OnClick_BackBtn() {
  if (LobbyUIManager* lobby = LobbyUIManager::Instance()) lobby->BackBtnEvent(true);
}

void UITopPanel::OnClick_OptionBtn() { lobby_panels::ShowPopup("MenuPopup"); }
void UITopPanel::OnClick_MailBtn() { lobby_panels::ShowPopup("MailBoxPopup"); }

void UITopPanel::OnClick_UserInfoBtn() {
  // Both values are stored before the popup is shown, so that they are in place when it opens.
  UIValue::Instance()->SetValue<EParamType::CardFormationType>(eCharSelectFlag::USER_INFO);
  UIValue::Instance()->SetValue<EParamType::UserInfoPopup>(0);
  lobby_panels::ShowPopup("UserInfoPopup");
}
