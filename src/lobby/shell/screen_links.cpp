/*
 * Takes the player to the place that a link names in plain text. MoveUI reads the kind of link and
 * hands it on to web pages, popups, facilities or panels. For a panel the checks come first and
 * its arguments go to the shared UIValue board, then the panel is switched, and the popups open
 * last. Where a check fails the player stays, often with a toast that says why. Facilities may be
 * entered through a door popup, which runs enterFacility later; that function finds its target on
 * the board.
 */
#include "lobby/shell/screen_links.h"

#include "core/AppMgr.h"
#include "core/CurrentGameConfig.h"
#include "lobby/LobbyView.h"
#include "lobby/missions/passes/UIPassMissionPopup.h"
#include "lobby/shell/LobbyDoorPopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/UIMainPanel.h"
#include "lobby/shell/lobby_panels.h"
#include "rules/missions.h"
#include "rules/stage_checks.h"
#include "rules/stage_suggestions.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "screens/web_pages.h"
#include "state/GameInfo.h"

namespace GameSupport {
namespace {

using enum ePANELTYPE;

constexpr const char* kFacilityScreens[] = {"FacilityPanel", "FacilityItemPanel"};
constexpr const char* kStageDetails = "StageDetailPopup";

template <EParamType key, class Value>
void put(Value&& value) {
  UIValue::Instance()->SetValue<key>(std::forward<Value>(value));
}

// Gives false so that a check can be written as `condition || refuse(...)`: the toast appears only
// when the condition fails, and the whole is then false.
template <class... Args>
bool refuse(int32_t textId, const Args&... args) {
  MessageToastPopup::Show(FLocalizeString::Instance()->GetText(textId, args...));
  return false;
}

// Links count tabs and places from 1, screens from 0.
std::optional<int32_t> indexOf(std::string_view text) {
  const std::optional<int32_t> number = parseInt32(text);
  // "1" gives 0 and "3" gives 2. Negative numbers and other text give nothing, but "0" gives -1,
  // so a result alone doesn't prove a usable index.
  return number && *number >= 0 ? std::optional(*number - 1) : std::nullopt;
}

// --- May the player go there?

// A kind of stages opens with the stage that stands at its place in GameConfig.StageTypeOpenIDList.
enum class Lock : uint8_t { Daily = 3, Event = 4, TimeAttack = 6 };

bool isUnlocked(Lock lock) {
  constexpr int32_t kOpensInChapter = 421;
  const auto& keys = CurrentGameConfig().StageTypeOpenIDList;
  const auto place = static_cast<size_t>(lock);
  // A list too short to have this place sets no condition, so the kind counts as open.
  if (place >= keys.size() || IsStageCleared(keys[place])) return true;
  const auto* stage = Rows().FindStage(keys[place]);
  // Both ways end in false. With a row for the key stage a toast names its chapter; without one
  // the refusal is silent.
  return stage && refuse(kOpensInChapter, stage->Chapter);
}

bool isPlayable(int32_t stageId) {
  constexpr int32_t kNeedsOther = 3063;
  const auto* stage = Rows().FindStage(stageId);
  // A stage that isn't in the table is refused silently, one that isn't open yet with a toast.
  return stage && (IsStageOpen(*stage) || refuse(kNeedsOther));
}

bool hasArenaRank() {
  const int32_t needed = CurrentGameConfig().ArenaOpenRank;
  return account().UserData->Level >= needed || refuse(toNumber(eTEXTID::NEEDS_RANK), needed);
}

// --- Panels. What one is to show goes to the board; the popups open above it. False: the player stays.

using Popups = std::vector<std::string>;

bool toStage(std::string_view stage, Popups& popups) {
  const std::optional<int32_t> id = parseInt32(stage);
  // Checked before the board and the popups are touched, so a refused stage leaves both as they
  // were. True also tells the callers that the text is a number, which is why they can parse it
  // again without a test.
  if (!id || !isPlayable(*id)) return false;
  put<EParamType::StageID>(*id);
  popups = {kStageDetails};
  return true;
}

bool toStory(const std::string& stage, Popups& popups) {
  // An empty stage means the story as such: no details open, and the suitable stage of the main
  // story is used. A stage that is given must pass toStage first, which also makes sure that the
  // parse below has a value.
  if (!stage.empty() && !toStage(stage, popups)) return false;
  put<EParamType::StoryStageID>(stage.empty() ? GetStorySuitableStageID(eSTAGETYPE::STAGE_MAIN_STORY)
                                              : *parseInt32(stage));
  return true;
}

bool toEvent(std::string_view event) {
  const std::optional<int32_t> id = parseInt32(event);
  if (!id || !IsEventOpen(*id)) return false;
  put<EParamType::EventID>(*id);
  return true;
}

bool toEventStage(std::string_view event, std::string_view stage, Popups& popups) {
  const std::optional<int32_t> id = parseInt32(event);
  // The event is asked about first, so a closed event shows its own toast and the stage adds none.
  // Only when both pass do the event's values go to the board.
  if (!id || !IsEventOpen(*id) || !toStage(stage, popups)) return false;
  put<EParamType::EventID>(*id);
  put<EParamType::EventStageID>(*parseInt32(stage));
  put<EParamType::EventStagePopupType>(0);  // where back leads to
  return true;
}

bool toItems(std::string_view tab, const std::string& popup, Popups& popups) {
  const std::optional<int32_t> number = parseInt32(tab);
  if (!number) return false;
  // The tab goes to the board just as the link gives it, without the step down by 1 that indexOf
  // makes for the store.
  put<EParamType::ItemTab>(*number);
  if (popup == "WeaponGradeUpPopup") popups = {"WeaponInfoPopup"};  // it lies above the weapon's own
  // An empty name may get into the list here; movePanel drops it before it opens anything.
  popups.push_back(popup);
  return true;
}

bool toStore(std::string_view tab) {
  const std::optional<int32_t> index = indexOf(tab);
  if (index) put<EParamType::StoreTab>(*index);
  return index.has_value();
}

// What `first` and `second` mean depends on the panel: a tab, a stage, an event or the name of a
// popup. False keeps the player where they are. True with no popups is an answer as well, as
// movePanel then closes those that are open.
bool prepare(ePANELTYPE panel, const std::string& first, const std::string& second, Popups& popups) {
  switch (panel) {
    case GACHA: put<EParamType::GachaTab>(first); return true;
    case STORE: return toStore(first);
    case ITEM: return toItems(first, second, popups);
    case CHARINFO: popups = {first}; return true;
    case STORY: return toStory(first, popups);
    // The lock comes before the stage, so a player who is refused sees one toast and not two. An
    // empty stage leads to the panel without details.
    case DAILY: return isUnlocked(Lock::Daily) && (first.empty() || toStage(first, popups));
    case TIMEATTACK: return isUnlocked(Lock::TimeAttack) && (first.empty() || toStage(first, popups));
    case EVENT_STORY_MAIN:
    case EVENT_CHANGE_MAIN:
    case EVENT_MISSION: return isUnlocked(Lock::Event) && toEvent(first);
    case EVENT_STORY_STAGE: return toEventStage(first, second, popups);
    case ARENATOWER: return !IsLockArenaTower();
    default: return true;
  }
}

void leaveFacility(LobbyUIManager& lobby) {
  for (const char* name : {"FacilityPanel", "FacilityItemPanel", "FacilityItemCombinePopup"}) {
    FComponent* screen = lobby.GetActiveUI(name);
    // A screen that reports bClose() is left alone. Once the others are switched off, the view
    // itself goes back to the lobby.
    if (screen && !screen->bClose()) screen->SetUIActive(false, true);
  }
  LobbyView::Instance().MoveToLobby();
}

bool isInFacility(const LobbyUIManager& lobby) {
  return std::any_of(std::begin(kFacilityScreens), std::end(kFacilityScreens),
                     [&lobby](const char* name) { return lobby.IsActiveUI(name); });
}

void showAnew(LobbyUIManager& lobby, const std::string& popup) {
  // A popup that is up already is set up and renewed in place, so that it takes in what is now on
  // the board. Either way it is raised afterwards, so of several popups the last in the list ends
  // on top.
  if (lobby.IsActiveUI(popup)) {
    lobby.InitComponent(popup);
    lobby.Renewal(popup);
  } else {
    lobby_panels::ShowPopup(popup);
  }
  if (FComponent* shown = lobby.GetActiveUI(popup)) lobby.StandOnTop(*shown);
}

void movePanel(LobbyUIManager& lobby, ePANELTYPE panel, const std::string& first, const std::string& second) {
  // With NULL_ no panel is switched. prepare lets it through without popups, so all that happens
  // is that the open popups are hidden.
  const bool leadsSomewhere = panel != NULL_;
  if (leadsSomewhere && !lobby_panels::IsReady(panel)) return;
  Popups popups;
  if (!prepare(panel, first, second, popups)) return;
  if (leadsSomewhere) {
    // Asked before the switch, since the facility's panels may no longer be the active ones after
    // it.
    const bool wasInFacility = isInFacility(lobby);
    lobby.SetPanelType(panel);
    if (wasInFacility) leaveFacility(lobby);
  }
  // A link leaves out a popup by an empty name. When no name remains, the open popups are hidden,
  // so that nothing covers the panel.
  std::erase(popups, "");
  if (popups.empty()) lobby.HideAll(FComponent::TYPE::Popup, true);
  for (const std::string& popup : popups) showAnew(lobby, popup);
}

// --- Facilities lie behind a door.

void moveFacility(LobbyUIManager& lobby, std::string_view place) {
  const auto& facilities = account().FacilityList;
  // Text that isn't a number becomes -1, and so does "0"; the range check below turns both away,
  // together with places beyond the list.
  const int32_t index = indexOf(place).value_or(-1);
  if (index < 0 || index >= std::ssize(facilities) || !lobby_panels::IsReady(FACILITY)) return;
  const Shared<FacilityData> facility = facilities[static_cast<size_t>(index)];
  const auto* row = facility->TableData;
  if (!row) return;
  // The player's level decides. When it is too low, one toast of two lines says that the place is
  // closed and at which level it opens.
  if (account().UserData->Level < row->FacilityOpenUserRank) {
    const FLocalizeString& texts = *FLocalizeString::Instance();
    return MessageToastPopup::Show(texts.GetText(eTEXTID::PLACE_IS_CLOSED) + "\n" +
                                   texts.GetText(eTEXTID::OPENS_AT_LEVEL, row->FacilityOpenUserRank));
  }
  // From one facility to another there is no door and nothing to hide; the lobby manager just
  // changes over to the other kind.
  if (isInFacility(lobby)) return lobby.ChangeFacility(row->EffectType);

  // These would otherwise stay open over the facility. Each is asked for first, so that only those
  // in use are hidden.
  lobby.PanelBGAllHide();
  for (const char* screen : {"CharInfoPanel", "ItemPanel", "GachaPanel", "StorePanel", "ArenaMainPanel",
                             "ArenaTowerMainPanel", "ArenaBattleConfirmPopup"})
    if (lobby.IsActiveUI(screen)) lobby.HideUI(screen, true);
  if (lobby.IsActiveUI("EventmodeStoryResetGachaPanel")) lobby.HideUI("EventmodeStoryResetGachaPanel", false);
  // With the home panel up, its own button does the rest, with a place counted from 0. Otherwise
  // the id must be on the board before the door opens, because enterFacility gets no arguments.
  if (auto* home = lobby.GetActiveUI<UIMainPanel>("MainPanel")) return home->OnClick_FacilityBtn(index);
  put<EParamType::FacilityID>(facility->TableID);
  GoToFacility();
}

void enterFacility() {
  // Fetched anew, since this runs from the door popup, at a time when the lobby may be gone.
  LobbyUIManager* lobby = LobbyUIManager::Instance();
  if (!lobby) return;
  const int32_t id = UIValue::Instance()->GetValue<EParamType::FacilityID>().value_or(0);
  const auto facility = account().GetFacilityData(id);
  const ePANELTYPE panel =
      facility && facility->TableData ? lobby_panels::OfFacility(*facility->TableData) : NULL_;
  // No id on the board, a facility that isn't found or has no row, or one without a panel: all
  // lead home, so that the player doesn't end in a place without a screen.
  if (panel == NULL_) {
    LobbyView::Instance().MoveToLobby();
    return lobby->SetPanelType(MAIN);
  }
  LobbyView::Instance().MoveToFacility(id);
  lobby->SetPanelType(panel);
}

// --- Popups

void movePopup(LobbyUIManager& lobby, const std::string& popup, std::string_view first) {
  // This popup is shown by the lobby manager's own method in place of ShowPopup, and only when it
  // is ready.
  if (popup == "DailyLoginBonusPopup") {
    if (lobby_panels::IsReady(popup)) lobby.ShowDailyLoginPopup(false);
    return;
  }
  if (popup == "Pass") {
    // The tab is set before the popup is shown. Text that isn't a number gives tab 0.
    if (auto* passes = lobby.GetUI<UIPassMissionPopup>("PassMissionPopup"))
      passes->SetForcePassTab(parseInt32(first).value_or(0));
    return lobby_panels::ShowPopup("PassMissionPopup");
  }
  if (popup == "ArenaStorePopup") {
    const std::optional<int32_t> tab = indexOf(first);
    // The rank is asked about first, so a player below it gets the toast even when the tab can't
    // be read.
    if (!hasArenaRank() || !tab) return;
    put<EParamType::ArenaStoreTab>(*tab);
  }
  lobby_panels::ShowPopup(popup);
}

}  // namespace

eUIMOVEFUNCTIONTYPE GetGannerFunctionType(std::string_view subject) {
  // A word that matches no entry becomes NONE, and MoveUI then does nothing.
  return enumValue(subject, eUIMOVEFUNCTIONTYPE::NONE);
}

void MoveUI(const std::string& strtype, const std::string& strvalue1, const std::string& strvalue2,
            const std::string& strvalue3) {
  const eUIMOVEFUNCTIONTYPE kind = GetGannerFunctionType(strtype);
  // Web pages come before the lobby is asked for, so they open from outside it too. strvalue1 is
  // the number of a text, and that text goes to OpenWebView along with strvalue2.
  if (kind == eUIMOVEFUNCTIONTYPE::WEBVIEW)
    return OpenWebView(FLocalizeString::Instance()->GetText(parseInt32(strvalue1).value_or(0)), strvalue2);
  LobbyUIManager* lobby = LobbyUIManager::Instance();
  if (!lobby || kind == eUIMOVEFUNCTIONTYPE::NONE) return;
  if (kind == eUIMOVEFUNCTIONTYPE::UIPOPUP) return movePopup(*lobby, strvalue1, strvalue2);
  const ePANELTYPE panel = LobbyUIManager::GetPanelType(strvalue1);
  // For these three the place in strvalue2 decides which facility it is, whichever of the panel
  // names the link uses.
  if (panel == FACILITY || panel == FACILITYITEM || panel == FACILITYTRADE)
    moveFacility(*lobby, strvalue2);
  else
    movePanel(*lobby, panel, strvalue2, strvalue3);
}

void IsShowBannerPopup(bool bnotice) {
  const auto& banners = account().ServerData->BannerList;
  const DateTime now = account().GetNetworkTime();
  // One login package is enough, if it has a function value and its end is still ahead by the
  // network time.
  const bool hasBanner = std::any_of(banners.begin(), banners.end(), [now](const auto& banner) {
    return banner->BannerType == toNumber(eBannerType::LOGIN_PACKAGE_BG) && !banner->FunctionValue1.empty() &&
           banner->EndDate > now;
  });
  if (hasBanner) ShowBannerPopup(bnotice);
}

void GoToFacility() { LobbyDoorPopup::Show(enterFacility, true); }

bool IsEventOpen(int32_t eventId) {
  constexpr int32_t kNotBegun = 3052, kUnknown = 3054;
  const auto event = account().GetEventSetData(eventId);
  if (!event) return refuse(kUnknown);
  const int32_t state = GetJoinEventState(event->TableID);
  // 0 and above is open. -1 says that the event hasn't begun, and a lower state such as -2 that it
  // is over.
  return state >= 0 || refuse(state == -1 ? kNotBegun : toNumber(eTEXTID::EVENT_IS_OVER));
}

bool IsLockArena() {
  constexpr int32_t kNeedsSeason = 3217;
  // Test mode comes before the checks, so it opens the arena without any toast.
  if (CurrentGameConfig().TestMode) return false;
  if (!hasArenaRank()) return true;
  // True means locked here, the other way round from the checks above. refuse gives false, so it
  // is negated: with a grade id of 0 the toast is shown and the result is true.
  return account().UserBattleData->Now_GradeId == 0 && !refuse(kNeedsSeason);
}

bool IsLockArenaTower() {
  constexpr int32_t kPrologueDone = 99;
  if (AppMgr::Instance()->Review || CurrentGameConfig().TestMode) return false;
  if (!hasArenaRank()) return true;
  // A value of 99 is still locked and 100 is open. As in IsLockArena, the negated refuse shows the
  // toast and makes the result true.
  return account().UserData->ArenaPrologueValue <= kPrologueDone &&
         !refuse(toNumber(eTEXTID::NEEDS_ARENA_PROLOGUE));
}

}  // namespace GameSupport
