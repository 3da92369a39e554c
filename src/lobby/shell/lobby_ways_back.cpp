// Back, home and escape in the lobby.

#include "core/FSaveData.h"
#include "engine/engine.h"
#include "lobby/LobbyView.h"
#include "lobby/shell/LobbyDoorPopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/ResultScope.h"
#include "lobby/shell/lobby_panels.h"
#include "rules/arena_season.h"
#include "rules/tutorial.h"
#include "screens/Director.h"
#include "screens/MessagePopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

using enum ePANELTYPE;

// --- One step back

void LobbyUIManager::BackBtnEvent(bool isEndCheck) {
  FComponent* panel = MainPanel();
  // Asked before the switch, so a refusal stops every way back below, whichever panel is open.
  if (panel && !MayLeave(*panel, false)) return;
  switch (PanelType) {
    case MAIN:
      if (isEndCheck && panel) AskToQuit();
      return;
    case CHARINFO: return LeaveCharInfo();
    case FACILITY:
    case FACILITYITEM: return LeaveFacility();
    case FIGUREROOM_SAVELOAD: return;
    case FIGUREROOM_FREELOOK:
    case FIGUREROOM_EDITMODE: return SetPanelType(FIGUREROOM);
    case STORY:
    case DAILY:
    case TIMEATTACK: return SetPanelType(STORYMAIN);
    case EVENT_STORY_MAIN:
    case EVENT_CHANGE_MAIN: {
      // The remembered start is good for one way back; after it is taken, the next one leads to
      // STORYMAIN unless a new start was set.
      const ePANELTYPE start = std::exchange(panelTypeRemamberStart_, NULL_);
      return SetPanelType(start == NULL_ ? STORYMAIN : start);
    }
    case EVENT_STORY_GACHA: return SetPanelType(EVENT_STORY_MAIN);
    case EVENT_STORY_STAGE: {
      const auto from = UIValue::Instance()->GetValue<EParamType::EventStagePopupType>();
      if (from == 0) SetPanelType(EVENT_STORY_MAIN);
      if (from == 1) SetPanelType(ARENA);
      return;
    }
    case EVENT_CHANGE_STAGE:
    case EVENT_CHANGE_REWARD: return SetPanelType(EVENT_CHANGE_MAIN);
    case ARENA_TITLE:
    case ARENA_MAIN:
    case ARENATOWER: return SetPanelType(ARENA);
    case ARENATOWER_STAGE: return SetPanelType(ARENATOWER);
    default: return SetPanelType(MAIN);
  }
}

// Only these two may refuse: one closes something of its own first, the other shows what was drawn.
bool LobbyUIManager::MayLeave(FComponent& panel, bool isHome) const {
  if ((PanelType == MAIN || PanelType == GACHA) && !panel.IsBackButton()) return false;
  return panel.Leave(isHome);
}

void LobbyUIManager::AskToQuit() {
  MessagePopup::CYN(eTEXTID::TITLE_NOTICE, eTEXTID::ASK_QUIT, eTEXTID::OK, eTEXTID::CANCEL,
                    [] { program::quit(); });
}

void LobbyUIManager::LeaveFacility() {
  if (!LobbyView::Instance().FacilityUpgreadFlag()) return;
  if (FComponent* panel = MainPanel()) panel->SetUIActive(false, true);
  // The change of panel waits for the door: PanelType stays a facility until DoorToLobby is called
  // back.
  LobbyDoorPopup::Show({this, &LobbyUIManager::DoorToLobby}, true);
}

void LobbyUIManager::DoorToLobby() {
  LobbyView::Instance().MoveToLobby();
  SetPanelType(MAIN);
}

void LobbyUIManager::LeaveCharInfo() {
  UIValue& values = *UIValue::Instance();
  values.RemoveValue(EParamType::CharCostumeID);
  // A stage to return to goes before ArenaCharInfoFlag, which isn't read in that case.
  if (JoinStageID != -1) return LeaveToStage();
  JoinCharSeleteIndex = -1;

  // Who opened the panel
  constexpr int32_t kArena = 1, kArenaOpponent = 2, kFriend = 3, kTower = 4, kTowerStage = 5;
  const auto from = values.GetValue<EParamType::ArenaCharInfoFlag>(true);
  // No note of who opened it: the store if that was the panel before, otherwise CHARMAIN. A stored
  // 0 gives CHARMAIN in either case.
  if (!from) return SetPanelType(PrepanelType == STORE ? STORE : CHARMAIN);
  const bool isPlaying = GameSupport::IsArenaPlaying();
  switch (*from) {
    case 0: return SetPanelType(CHARMAIN);
    case kArena: return SetPanelType(isPlaying ? ARENA_MAIN : ARENA_TITLE);
    case kArenaOpponent:
      SetPanelType(isPlaying ? ARENA_MAIN : ARENA_TITLE);
      if (isPlaying) ShowUI("ArenaBattleConfirmPopup", true);
      return;
    case kFriend:
      SetPanelType(MAIN);
      // Set before the popup is shown, so that it is there when the popup opens. ForgetWays
      // removes it.
      values.SetValue<EParamType::IsFriendPVP>(true);
      ShowUI("ArenaBattleConfirmPopup", true);
      return;
    case kTower: return SetPanelType(ARENATOWER);
    case kTowerStage: return SetPanelType(ARENATOWER_STAGE);
    default: return;
  }
}

// The stage's popup comes back over the list that it was opened from.
void LobbyUIManager::LeaveToStage() {
  // Both are taken and reset before anything opens, so a later look at a character doesn't lead
  // back to this stage.
  const int32_t stageId = std::exchange(JoinStageID, -1);
  const int32_t lookedAt = std::exchange(JoinCharSeleteIndex, -1);
  const auto* stage = Rows().FindStage(stageId);
  if (!stage) return SetPanelType(CHARMAIN);
  if (const ePANELTYPE panel = lobby_panels::OfStage(*stage); panel != NULL_) SetPanelType(panel);

  UIValue& values = *UIValue::Instance();
  values.SetValue<EParamType::StageID>(stageId);
  ShowUI("StageDetailPopup", true);
  // -1 means that no character's index was kept, so the stage's popup comes back alone.
  if (lookedAt == -1) return;
  if (stage->StageType != toNumber(eSTAGETYPE::STAGE_SECRET))
    values.SetValue<EParamType::CharSeletePopupType>(toNumber(eCharSelectFlag::STAGE));
  JoinCharSeleteIndex = lookedAt;  // who is chosen there
  ShowUI("CharSeletePopup", true);
  // The index is there only during ShowUI, so whatever reads it has to do so in that call.
  JoinCharSeleteIndex = -1;
}

// --- Home

// Where a look at something began counts until the player is home again.
void LobbyUIManager::ForgetWays() {
  for (const EParamType key :
       {EParamType::CharCostumeID, EParamType::ArenaCharInfoFlag, EParamType::IsFriendPVP})
    UIValue::Instance()->RemoveValue(key);
  JoinStageID = JoinCharSeleteIndex = -1;
  panelTypeRemamberStart_ = NULL_;
}

bool LobbyUIManager::IsCutScenePlaying() { return Director::IsPlaying() || ResultScope::IsPlaying(); }
bool LobbyUIManager::IsWaiting() const { return IsActiveUI("WaitPopup") || IsActiveUI("LoadingPopup"); }

void LobbyUIManager::HomeBtnEvent() {
  // A cut scene blocks the way home except in a tutorial; a wait or loading popup blocks it even
  // there.
  if (IsWaiting() || (IsCutScenePlaying() && !GameSupport::IsTutorial())) return;
  if (!MayLeavePopups()) return;
  if (showCurrentPanel_ && showCurrentPanel_->IsPlayAnimtion()) return;
  restart("home", HomeBtnPanelEvent());
}

// Every popup is asked before the first one closes, the uppermost first.
bool LobbyUIManager::MayLeavePopups() const {
  const bool isAsking = IsActiveUI("MessagePopup") || IsActiveUI("ItemBuyMessagePopup");
  const std::vector<Ref<FComponent>> popups = OpenPopups();
  // OpenPopups sorts the lowest first, hence the reverse walk. all_of stops at the first refusal,
  // and the popups beneath aren't asked.
  return std::all_of(popups.rbegin(), popups.rend(), [isAsking](const Ref<FComponent>& popup) {
    // While a question is open, CostumeDyePopup counts as having asked it, so it isn't asked a
    // second time.
    const bool hasAsked = isAsking && popup && popup->object()->name == "CostumeDyePopup";
    return !popup || hasAsked || popup->Leave(true);
  });
}

std::vector<Ref<FComponent>> LobbyUIManager::OpenPopups() const {
  std::vector<Ref<FComponent>> popups = shownScreens();
  // Empty references go here, so the sort and OnEscape may dereference what is left.
  std::erase_if(popups, [](const Ref<FComponent>& screen) {
    return !screen || screen->Type != FComponent::TYPE::Popup || screen->object()->name == "GoodsPopup";
  });
  // Equal depths keep the order of shownScreens, and the uppermost popup ends up at the back.
  std::stable_sort(popups.begin(), popups.end(), [](const Ref<FComponent>& a, const Ref<FComponent>& b) {
    return a->GetPanelDepth() < b->GetPanelDepth();
  });
  return popups;
}

// A popup may ask before it closes; who doesn't want to leave it stays where he is.
Routine LobbyUIManager::HomeBtnPanelEvent() {
  using eMsgResultType = UIMessagePopup::eMsgResultType;
  const std::vector<Ref<FComponent>> popups = OpenPopups();
  // Closes from the lowest to the uppermost. The list holds its own references, and they are
  // tested again after a wait because a popup can be gone by then.
  for (const Ref<FComponent>& popup : popups) {
    if (!popup || !popup->object()->activeSelf() || !popup->IsBackButton() || popup->IsPlayAnimtion())
      continue;
    popup->OnClickClose();
    while (popup && popup->object()->activeSelf() && popup->IsPlayAnimtion()) co_await nextFrame();
    const Ref<UIMessagePopup> question = GetActiveUI<UIMessagePopup>("MessagePopup");
    if (!question) continue;
    while (question && question->MsgResultType() == eMsgResultType::NONE) co_await nextFrame();
    const eMsgResultType answer = question ? question->LastAnswer() : eMsgResultType::CLOSE;
    // An answer other than YES or CHAR_BUY_MOVE ends the way home, and popups closed so far stay
    // closed. In FIGUREROOM the answer makes no difference.
    if (PanelType != FIGUREROOM && answer != eMsgResultType::YES && answer != eMsgResultType::CHAR_BUY_MOVE)
      co_return;
  }
  HomePanelEvent();
}

void LobbyUIManager::HomePanelEvent() {
  FComponent* panel = MainPanel();
  if (panel && !MayLeave(*panel, true)) return;
  // A facility is left through its door, so the view moves with the panel; LeaveFacility may still
  // refuse.
  if (PanelType == FACILITY || PanelType == FACILITYITEM) return LeaveFacility();
  SetPanelType(MAIN);
}

// --- Escape, and a phone's back key

void LobbyUIManager::OnEscape() {
  if (GameSupport::IsInLobbyTutorial() || IsActiveUI("TutorialPopup") || IsCutScenePlaying() || IsWaiting())
    return;
  FComponent* favor = GetActiveUI("CharFavorLevelUpPopup");
  // With a toast up, the gift popup isn't asked here and later counts as not yet asked.
  FComponent* gift = IsActiveUI("MessageToastPopup") ? nullptr : GetActiveUI("CharGiveGiftPopup");
  for (FComponent* popup : {favor, gift})
    if (popup && !popup->Leave(false)) return;
  if (UIMessagePopup* question = GetActiveUI<UIMessagePopup>("MessagePopup")) {
    // With a stage to continue or a costume being dyed, escape counts as No; otherwise the
    // question is merely closed.
    const bool mustAnswer =
        FSaveData::Instance()->IsContinueStage() || account().UserData->DyeingCostumeId > 0;
    return mustAnswer ? question->OnClickNo() : question->OnClickClose();
  }
  std::vector<Ref<FComponent>> popups = OpenPopups();
  // Toasts and notices go by themselves, and nobody means them.
  std::stable_partition(popups.begin(), popups.end(), [](const Ref<FComponent>& popup) {
    // Moves these to the front, so back() is the uppermost of the others: CostumeDyePopup at depth
    // 10 and a toast at 90 become toast, dye popup. With nothing else open, back() is one of
    // these.
    return popup->object()->name == "MessageToastPopup" || popup->object()->name == "NoticePopup";
  });
  if (!popups.empty()) {
    FComponent& top = *popups.back();
    if (!top.IsBackButton() || top.IsPlayAnimtion()) return;
    // These two agreed in the loop above; a second Leave would ask them twice.
    const bool wasAsked = &top == favor || &top == gift;
    if (wasAsked || top.Leave(false)) top.OnClickClose();
    return;
  }
  // Reached only when no popup is open; while the panel is moving the key does nothing.
  if (!showCurrentPanel_ || !showCurrentPanel_->IsPlayAnimtion()) BackBtnEvent();
}
