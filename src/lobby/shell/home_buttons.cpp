// Where the buttons of the home panel lead.

#include "assets/audio/VoiceMgr.h"
#include "core/AppMgr.h"
#include "core/CurrentGameConfig.h"
#include "engine/math/random.h"
#include "lobby/LobbyView.h"
#include "lobby/characters/list/UICharMainPanel.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/UIMainPanel.h"
#include "lobby/shell/friends.h"
#include "lobby/shell/lobby_panels.h"
#include "lobby/shell/screen_links.h"
#include "lobby/shell/stage_entry.h"
#include "lobby/shell/tutorial_steps.h"
#include "lobby/stages/tutorial/UITutorialPopup.h"
#include "requests/faction.h"
#include "requests/mails.h"
#include "requests/rooms.h"
#include "rules/missions.h"
#include "rules/tutorial.h"
#include "screens/MessagePopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

using enum ePANELTYPE;
using lobby_panels::ShowPopup;

// --- Panels and popups

// The player's character says where it goes.
static void lead(ePANELTYPE panel, eVOICECHAR occasion) {
  // Tested before the voice, so that no line is spoken for a panel that isn't ready to open.
  if (!lobby_panels::IsReady(panel)) return;
  VoiceMgr::Instance()->PlayChar(occasion, account().GetCharDataTableID(account().GetMainCharUID()), -1);
  lobby_panels::Show(panel);
}

void UIMainPanel::OnClick_CharBtn() {
  // The filter is set back before the panel is shown, so that an earlier choice doesn't hide
  // characters. The panel may not exist yet, and then there is nothing to set back.
  if (auto* characters = LobbyUIManager::Instance()->GetUI<UICharMainPanel>("CharMainPanel"))
    characters->SetCharDefaultFilter();
  lead(CHARMAIN, eVOICECHAR::UIChar);
}
void UIMainPanel::OnClick_ItemBtn() { lead(ITEM, eVOICECHAR::UIInven); }
void UIMainPanel::OnClick_GachaBtn() { lead(GACHA, eVOICECHAR::UIGacha); }
void UIMainPanel::OnClick_StoreBtn() { lead(STORE, eVOICECHAR::UIStore); }
void UIMainPanel::OnClick_StoryBtn() { lead(STORYMAIN, eVOICECHAR::UIMission); }
// The arena opens without a spoken line.
void UIMainPanel::OnClick_PVPArenaBtn() { lobby_panels::Show(ARENA); }

void UIMainPanel::OnClick_BookBtn() { ShowPopup("BookMainPopup"); }
void UIMainPanel::OnClick_WeeklyMission() { ShowPopup("WeeklyMissionPopup"); }
void UIMainPanel::OnClick_PassBtn() { ShowPopup("PassMissionPopup"); }
void UIMainPanel::OnClick_CampaignBtn() { ShowPopup("GuerrillaCampaignPopup"); }
void UIMainPanel::OnClick_AchievementBtn() {
  // Pages count from 0. The value has to be in place before the popup opens.
  UIValue::Instance()->SetValue<EParamType::UserInfoPopup>(1);  // its second page
  ShowPopup("UserInfoPopup");
}
// An empty text and no toast: when the last search was too recent, the popup just opens without a
// word.
void UIMainPanel::OnClick_Friend() { GameSupport::ShowFriendPopupWithSerachFriendList("", false); }

static void showDailyEvent(eEventTarget target) {
  // One popup serves the three events, so the choice must be left here before it is shown.
  UIValue::Instance()->SetValue<EParamType::DailyEventType>(target);
  ShowPopup("UserWelcomeEventPopup");
}
void UIMainPanel::OnClick_WelcomeEvent() { showDailyEvent(eEventTarget::WELCOME); }
void UIMainPanel::OnClick_ComebackEvent() { showDailyEvent(eEventTarget::COMEBACK); }
void UIMainPanel::OnClick_PublicEvent() { showDailyEvent(eEventTarget::PUBLIC); }

// --- The faction event

void UIMainPanel::OnClick_InfluencePopup() {
  // An ID other than 0 means that a faction has been joined, and its state is fetched before the
  // popup opens. Without one, a running event leads to the choice of a faction, and no event to a
  // message.
  if (account().InfluenceMissionData->InfluID != 0)
    Send_ReqGetInfluenceInfo({this, &UIMainPanel::OnNetGetInfluenceInfo});
  else if (GameSupport::GetCurrentInfluenceMissionSet(false))
    ShowPopup("InfluenceSelectionPopup");
  else
    MessagePopup::OK(eTEXTID::TITLE_NOTICE, eTEXTID::NO_FACTION_EVENT);
}
// The popup opens whatever the result is.
void UIMainPanel::OnNetGetInfluenceInfo(int32_t, std::shared_ptr<PktMsgType>) {
  ShowPopup("InfluenceMainPopup");
}

// --- The mail box

void UIMainPanel::OnClick_MailBox() {
  Send_ReqMailList(0, static_cast<uint32_t>(CurrentGameConfig().MaxMailCnt),
                   {this, &UIMainPanel::OnShowMailPopup});
}
void UIMainPanel::OnShowMailPopup(int32_t, std::shared_ptr<PktMsgType>) {
  ShowPopup("MailBoxPopup");
  // In the tutorial, opening the mail box is one of the steps. The tutorial moves on even when its
  // popup couldn't be opened to hide the skip button.
  if (!GameSupport::IsTutorial()) return;
  if (auto* tour = UITutorialPopup::Open()) tour->HideTutorialSkipButton();
  GameSupport::TutorialNext();
}

// --- Facilities, dispatches and rooms

void UIMainPanel::OnClick_FacilityBtn(int32_t index) {
  const auto& facilities = account().FacilityList;
  // The index is a place in the account's list, not a table ID. A button without a facility behind
  // it does nothing.
  if (index < 0 || index >= std::ssize(facilities) || !lobby_panels::IsReady(FACILITY)) return;
  // GoToFacility takes no argument, so the chosen facility is handed over here first.
  UIValue::Instance()->SetValue<EParamType::FacilityID>(facilities[static_cast<size_t>(index)]->TableID);
  HideFacilityMenu();
  GameSupport::GoToFacility();
}

void UIMainPanel::OnClick_CardDispatch() {
  // The rank that the first slot needs opens dispatches as a whole. If it is 10, a player of level
  // 9 stays here without a message, unless the Review flag is set.
  const auto* slot = Rows().FindCardDispatchSlot(1);
  if (!slot || !lobby_panels::IsReady(CARD_DISPATCH)) return;
  if (account().UserData->Level < slot->NeedRank && !AppMgr::Instance()->Review) return;
  HideFacilityMenu();
  lobby_panels::Show(CARD_DISPATCH);
}

void UIMainPanel::OnClick_FacilityMoveRoomBtn() {
  if (!lobby_panels::IsReady(FIGUREROOM)) return;
  // Without a server, room details that are already there are used as they are. In all other cases
  // the room is joined when the reply brings success.
  if (!account().netFlag && account().RoomThemeFigureDetailInfo) return JoinRoomTheme();
  Send_RoomThemeSlotDetailInfo(account().UserData->RoomThemeSlot,
                               {this, &UIMainPanel::OnNetRoomThemeSlotDetailInfo});
}
void UIMainPanel::OnNetRoomThemeSlotDetailInfo(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result == 0) JoinRoomTheme();
}
void UIMainPanel::JoinRoomTheme() {
  // The copy has to come first, because the theme is read from the room in use on the next line. A
  // theme without a row leaves the player in the lobby.
  account().UseRoomDataCopySelRoomSlot();
  if (const auto* theme = account().UseRoomThemeData->TableData) LobbyView::Instance().MoveToRoom(theme->ID);
}

// --- The special mode

void UIMainPanel::OnStartSpecialMode(int32_t result, std::shared_ptr<PktMsgType>) {
  // The stage ID was left in UIValue before the request. If none was left, the lookup goes by 0,
  // and a stage that isn't found ends the start here.
  const auto* stage = Rows().FindStage(UIValue::Instance()->GetValue<EParamType::StageID>().value_or(0));
  if (result != 0 || !stage) return;
  // The character must be set before the stage is entered. The scene is fixed here and not taken
  // from the stage's row.
  account().SeleteCharUID = SeletecUID;
  EnterStage(*stage, "event_school_room");
}
