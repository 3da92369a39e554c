/*
 * Runs the lobby's home panel: event buttons, pass icons, the facility menu, the hidden interface
 * and the theme list. onShown resets the panel through InitComponent, while Renewal refreshes what
 * depends on time and server data. Opening or closing the menu and hiding the interface are
 * refused while a clip plays, so their flags change only with a clip that starts. Back and taps
 * outside the interface undo what is open or hidden.
 */
#include "lobby/shell/UIMainPanel.h"

#include "core/AppMgr.h"
#include "core/FLocalizeString.h"
#include "core/input/BaseCustomInput.h"
#include "core/util/scene_objects.h"
#include "engine/ui/pointer.h"
#include "lobby/LobbyView.h"
#include "lobby/characters/RenderTargetChar.h"
#include "lobby/inventory/RenderTargetWeapon.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/UIBackgroundChangeListSlot.h"
#include "lobby/shell/lobby_panels.h"
#include "requests/account.h"
#include "rules/campaigns.h"
#include "rules/daily_events.h"
#include "rules/missions.h"
#include "rules/stage_checks.h"
#include "rules/user_buffs.h"
#include "state/GameInfo.h"
#include "state/times.h"

REGISTER_CLASS(UIMainPanel)
SCREEN_LAYOUT(UIMainPanel, {.scenes = {"Lobby"}})

// --- Life

void UIMainPanel::onCreated() {
  Super::onCreated();
  ConnectNotices();
  if (!BackgroundList) return;
  BackgroundList->EventUpdate = {this, &UIMainPanel::UpdateBackgroundListSlot};
  // The list fetches its length and its rows through these two callbacks, so the panel never
  // pushes rows into it.
  BackgroundList->EventGetItemCount = {this, &UIMainPanel::UpdateBackgroundCount};
}

void UIMainPanel::onShown() {
  bEnterAnimPlayOnce_ = false;
  InitComponent();
  Super::onShown();
}

// Nobody sees the hero or the weapon that other screens have left there.
static void hideStages() {
  if (const auto* heroes = RenderTargetChar::Instance()) heroes->object()->setActive(false);
  if (const auto* weapons = RenderTargetWeapon::Instance()) weapons->object()->setActive(false);
}

void UIMainPanel::InitComponent() {
  setActive(kNoneLabel, false);
  if (kNoticeTab) kNoticeTab->SetTab(0, SelectEvent::Code);
  // Expired buffs go before UpdateNoticeLists, so the lists are built from what is left.
  GameSupport::RemoveTimeOverUserBuffEffect();
  UpdateNoticeLists();

  // Closes the menu without a clip and resets its mark, whatever state the panel was left in.
  ActiveFacilityHide();
  hideStages();
  if (!account().IsTutorial()) NextEntryStep();
  if (kFacility) Utility::SetActive(kFacility->child("Root5"), true);

  SetStateBackgroundChangBtn(false);
  const bool isJapan = AppMgr::Instance()->config().m_ServiceType == Config::eServiceType::Japan;
  const bool hasServer = account().netFlag;  // where the guilds meet
  setActive(kInfluenceBtn,
            hasServer && !isJapan && GameSupport::GetCurrentInfluenceMissionSet(true) != nullptr);
  if (kTradeFacilityBtn) Utility::SetActive(kTradeFacilityBtn->object()->parent(), true);
  Utility::SetActive(kHandUnit, GameSupport::ShowLobbyStageHand());
}

void UIMainPanel::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  ShowEventButtons();
  ShowPassIcons();
  UpdateNoticeLists();
  // Comes after the buttons were switched on or off, so the grid is laid out for those now
  // visible.
  if (GridIcon) GridIcon->reposition();
}

void UIMainPanel::ShowEventButtons() {
  const ServerData& server = *account().ServerData;
  const auto& campaigns = server.GuerrillaCampList;
  const auto& missions = server.GuerrillaMissionList;
  // One running campaign or one running mission is enough; with both lists empty the button is
  // hidden.
  setActive(kCampaignBtn,
            std::any_of(campaigns.begin(), campaigns.end(),
                        [](const auto& campaign) { return GameSupport::IsGuerrillaCampaign(*campaign); }) ||
                std::any_of(missions.begin(), missions.end(),
                            [](const auto& mission) { return GameSupport::IsGuerrillaMission(*mission); }));
  setActive(kUserWelcomeBtn, GameSupport::HasDailyEventState(eEventTarget::WELCOME));
  setActive(kUserComebackBtn, GameSupport::HasDailyEventState(eEventTarget::COMEBACK));
  setActive(kUserPublicBtn, GameSupport::HasDailyEventState(eEventTarget::PUBLIC));
}

void UIMainPanel::ShowPassIcons() {
  constexpr int32_t kGoldPass = 1;
  const auto* pass = Rows().FindPassSet(kGoldPass);
  if (!pass) return;
  // The end time itself still counts as running. When no pass row is found, the sprites keep what
  // they showed before.
  const bool runs = account().GetNetworkTime() <= GameSupport::GetTimeWithString(pass->EndTime);
  for (const Ref<Sprite>& sprite : kPassSprList)
    if (sprite) sprite->setSpriteName(runs ? "ico_GoldenPass" : "ico_Pass");
}

void UIMainPanel::onFrame() {
  Super::onFrame();
  const BaseCustomInput* keys = AppMgr::Instance()->CustomInput;
  const std::vector<Touch>& touches = input::touches();
  // The touch list must not be empty, because the position is taken from its first entry.
  if (!keys || touches.empty() || !keys->GetButtonDown(BaseCustomInput::eKeyKind::Select)) return;
  const Vec2 place = touches.front().position;
  // A tap on a widget belongs to that widget; without this check, tapping an entry of the open
  // menu would also fold the menu.
  if (pointer::isOverUI(place)) return;
  HideFacilityMenu();
  // While the interface is hidden, a tap on a character leaves it hidden, and a tap anywhere else
  // brings it back.
  if (buihide_ && !LobbyView::Instance().IsCharacterAt(place)) SetUIShow();
}

// --- The facility menu

void UIMainPanel::OnClick_MenuBtn() {
  const bool isOpen = kFacility && kFacility->activeSelf();
  // An active menu whose close mark is hidden counts as closed. Without a close sprite, the active
  // state alone decides.
  if (isOpen && (!kMenuSpr_close || kMenuSpr_close->object()->activeSelf()))
    HideFacilityMenu();
  else
    ShowFacilityMenu();
}

void UIMainPanel::ShowFacilityMenu() {
  if (IsPlayAnimtion()) return;
  StopCoroutineAni();
  cancelLater(&UIMainPanel::ShowNotice);  // the player was quicker than the board
  // Reads and clears the flag in one step. If the board was open, its closing clip plays first and
  // the menu follows through PlayAnimQue; otherwise the menu opens at once.
  if (std::exchange(bnoticeopen_, false)) {
    restart("animations", PlayAnimQue(kFacility, kFacilityIn, kNoticeOut));
  } else {
    Utility::SetActive(kFacility, true);
    PlayAnimtion(kFacilityIn);
  }
  ShowMenuMark(true);
}

void UIMainPanel::ShowMenuMark(bool isOpen) {
  setActive(kMenuSpr_open, !isOpen);
  setActive(kMenuSpr_close, isOpen);
}

void UIMainPanel::HideFacilityMenu() {
  if (!kFacility || !kFacility->activeSelf() || IsPlayAnimtion()) return;
  PlayAnimtion(kFacilityOut);
  // Dropping a pending call first leaves at most one, so an older call cannot cut the new 0.1
  // second wait short.
  cancelLater(&UIMainPanel::ActiveFacilityHide);
  callLater(&UIMainPanel::ActiveFacilityHide, 0.1f);
}

void UIMainPanel::ActiveFacilityHide() {
  Utility::SetActive(kFacility, false);
  ShowMenuMark(false);
}

Routine UIMainPanel::PlayAnimQue(Ref<SceneObject> activeObj, int32_t NowPlayAniNum,
                                 int32_t BeforePlayAniNum) {
  // PlayAnimtion returns the length of the clip in seconds. A closing clip of 0.5 seconds lets the
  // next one start after 0.6.
  co_await seconds(PlayAnimtion(BeforePlayAniNum) + 0.1f);
  // When the menu is what leaves, it is switched off and its mark reset before the next clip
  // begins.
  if (BeforePlayAniNum == kFacilityOut) ActiveFacilityHide();
  PlayAnimtion(NowPlayAniNum);
  Utility::SetActive(activeObj, true);
}

// --- Back, and the lobby alone

// What lies open here closes first, one step of the way back.
bool UIMainPanel::IsBackButton() {
  if (buihide_) {
    SetUIShow();
    return false;
  }
  // Both states are read before HideFacilityMenu, which may itself start a clip; asked afterwards,
  // the panel would look busy because of its own doing. True is returned only if no clip was
  // playing and neither menu nor board was open.
  const bool isQuiet = !IsPlayAnimtion();
  const bool hadMenu = kFacility && kFacility->activeSelf();
  HideFacilityMenu();
  if (bnoticeopen_) {
    HideNotice();
    return false;
  }
  return isQuiet && !hadMenu;
}

void UIMainPanel::OnClick_UiHideBtn() {
  if (!buihide_) SetUIHide();
}

void UIMainPanel::SetUIHide() { ChangeTopAndHome(kHide, true); }
void UIMainPanel::SetUIShow() { ChangeTopAndHome(kShow, false); }

void UIMainPanel::ChangeTopAndHome(int32_t clip, bool hide) {
  FComponent* top = manager() ? manager()->GetActiveUI("TopPanel") : nullptr;
  // The top panel and this one play the same clip together. If either is busy or the top panel is
  // absent, nothing starts and buihide_ keeps its value, so the two never drift apart.
  if (!top || top->IsPlayAnimtion() || IsPlayAnimtion()) return;
  top->PlayAnimtion(clip);
  PlayAnimtion(clip);
  buihide_ = hide;
}

// --- Themes of the lobby

void UIMainPanel::OnClick_BackgroundChange() {
  // Closing needs no server. Opening waits for a fresh theme list, and after a failed answer the
  // list stays closed.
  if (IsBackgroundEnable_) return SetStateBackgroundChangBtn(false);
  Send_ReqUserLobbyThemeList({this, &UIMainPanel::OnNetUserLobbyThemeList});
}

void UIMainPanel::OnNetUserLobbyThemeList(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result == 0) SetStateBackgroundChangBtn(true);
}

void UIMainPanel::SetStateBackgroundChangBtn(bool isOpen) {
  IsBackgroundEnable_ = isOpen;
  Utility::SetActive(kBackgruondChangeOn, isOpen);
  Utility::SetActive(kBackgruondChangeOff, !isOpen);
  setActive(BackgroundList, isOpen);
  if (BackgroundList) BackgroundList->UpdateList();
}

void UIMainPanel::UpdateBackgroundListSlot(int32_t index, SceneObject* slot) {
  auto* row = slot->get<UIBackgroundChangeListSlot>();
  const std::vector<int32_t>& themes = account().UserLobbyThemeList;
  // An index outside the theme list leaves the row as it is.
  if (!row || index < 0 || index >= std::ssize(themes)) return;
  row->ParentGO = object();
  row->UpdateSlot(themes[static_cast<size_t>(index)]);
}

int32_t UIMainPanel::UpdateBackgroundCount() {
  return static_cast<int32_t>(account().UserLobbyThemeList.size());
}
