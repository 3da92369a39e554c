#pragma once
// LobbyUIManager: leads through the lobby. One main panel is shown at a time, popups are stacked over it, and
// back, home and escape undo what was opened.
//
//   LobbyUIManager::Instance()->SetPanelType(ePANELTYPE::CHARINFO);
//   LobbyUIManager::Instance()->ShowUI("MailBoxPopup");
//
// What the next screen is to show stands on the UIValue board before it is opened. A screen that doesn't
// simply close when the player goes back or home overrides FComponent::Leave.

#include "assets/tables/game_table.h"
#include "core/FManager.h"
#include "core/widgets/UIHoldGauge.h"
#include "lobby/shell/UIGoodsPopup.h"
#include "lobby/shell/UITopPanel.h"
#include "requests/Request.h"

class LobbyUIManager : public FManager {
  CLASS(LobbyUIManager, FManager)

  Ref<SceneObject> block;        // takes all touches
  Ref<SceneObject> kBlackScene;  // covers the lobby until its first panel is ready
  Ref<UIHoldGauge> kHoldGauge;   // at a cell that the player holds
  FIELDS(block, kBlackScene, kHoldGauge)
  static UIHoldGauge* HoldGauge() { return Instance() ? Instance()->kHoldGauge.get() : nullptr; }

  static LobbyUIManager* Instance() { return s_instance; }  // null outside the lobby

  // --- The main panel. It comes when the closing clip of the old one has ended, or at once.
  ePANELTYPE PanelType = ePANELTYPE::NULL_;
  ePANELTYPE PrepanelType = ePANELTYPE::NULL_;
  void SetPanelType(ePANELTYPE type, bool bImmediately = false);
  static ePANELTYPE GetPanelType(std::string_view subject);  // by name, from MAIN on; else NULL_
  // The character's panel was opened for a stage, and from the choice of its characters: back leads there.
  int32_t JoinStageID = -1;
  int32_t JoinCharSeleteIndex = -1;

  // --- Ways back
  void BackBtnEvent(bool isEndCheck = true);  // one step; with an end check the home panel asks to quit
  void HomeBtnEvent();                        // closes the popups, the lowest first, then to the home panel
  void OnEscape() override;
  void OnlyOneEnable(std::string_view componentName);  // hides every other screen at once

  // --- Popups, in the order of their opening; those of the goods type EXCEPT don't count
  const std::vector<Ref<FComponent>>& ActivePopupList() const { return activepopuplist_; }
  void StandOnTop(FComponent& popup) const;  // for one that others open which may lie above its usual place
  void HideAll(FComponent::TYPE e, bool bani) override;
  using FManager::HideAll;

  // --- Touches. Without a time they are blocked until they are allowed again.
  void EnableBlockUI(bool enable, float autoDisableTime = 0);  // seconds
  bool IsBlockingUI() const { return block && block->activeSelf(); }
  void SetUICameraMultiTouch(bool flag);

  // --- What the panels' backgrounds show
  void BG_Stage(int32_t bgIndex, int32_t chapter, int32_t difficulty);
  void BG_Event(int32_t bgIndex, int32_t eventid, int32_t type, int32_t difficulty);
  void BG_Arena(int32_t bgIndex, const std::string& bgFilePath, int32_t difficulty);
  void PanelBGAllHide();
  void PanelBGShowAll();

  void ChangeFacility(const std::string& facilityEffectType);
  void ShowHowToStrongPopup();
  void ShowDailyLoginPopup(
      bool bnotice);  // what a day brings, one popup after the other; perhaps the news, too

  static bool IsCutScenePlaying();

  void OnPrepare() override;
  void ShowComponent(FComponent* comp) override;
  void HideComponent(FComponent* comp) override;
  void OnUIOpen(FComponent* comp) override;
  void OnUIClose(FComponent* comp) override;
  void onCreated() override;
  void onStarted() override;

 private:
  static inline Ref<LobbyUIManager> s_instance;

  // --- The main panel
  FComponent* MainPanel() const;
  void ShowPanel();
  void ShowTopPanel();
  void ShowPanelBG();
  void ReturnFromTraining();

  // --- Ways back
  void ForgetWays();
  bool MayLeave(FComponent& panel, bool isHome) const;
  bool MayLeavePopups() const;
  void AskToQuit();
  void LeaveCharInfo();
  void LeaveToStage();
  void LeaveFacility();
  void DoorToLobby();
  bool IsWaiting() const;
  std::vector<Ref<FComponent>> OpenPopups() const;  // the lowest first
  Routine HomeBtnPanelEvent();
  void HomePanelEvent();

  // --- Popups
  void ShowGoods(ePOPUPGOODSTYPE type, int32_t depth);
  void LastPopupClosed();
  Routine DelayedDisableBlockUI(float delay);
  void EnterFacility(int32_t place);

  // --- The lobby's start
  void OnNetLogin(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  void OnSuccessLogin(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  void OnNetTimeAtkRankingList(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  void OnNetArenaRankingList(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  void OnRankingFailed(RequestState how);
  void PrepareByItself();
  void ReturnFromBattle();
  void ReturnToStages(const GameTable::Stage::Param& cleared);
  void EnterLobby();
  Routine LoginPopupFlag(bool bnotice);

  std::vector<Ref<FComponent>> activepopuplist_;
  Ref<FComponent> showCurrentPanel_;
  ePANELTYPE panelTypeRemamberStart_ = ePANELTYPE::NULL_;
  int32_t panelbgindex_ = -1;  // background of the panel that was hidden last
};
