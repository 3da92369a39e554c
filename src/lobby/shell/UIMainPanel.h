#pragma once
// UIMainPanel: the home of the lobby, above its characters. From here buttons lead everywhere; facilities
// have a menu of their own, and a board tells what waits for the player.
//
// It begins anew whenever it is shown and when the last popup above it has closed. Each time it takes the
// next step of what an arrival brings: the login bonus, an interrupted stage, the greeting (home_entry.cpp).
//
// The menu and the board share one player for their clips, so one waits until the other has gone.

#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "core/widgets/FTab.h"
#include "engine/ui/grid.h"
#include "requests/Request.h"
#include "state/records/characters.h"

class UIMainPanel : public FComponent {
  CLASS(UIMainPanel, FComponent)

  Ref<SceneObject> kFacility;  // the facility menu; shown while it is open
  Ref<Sprite> kMenuSpr_open, kMenuSpr_close;
  Ref<Button> kCampaignBtn;
  Ref<Grid> GridIcon;  // the buttons of events
  Ref<FTab> kNoticeTab;
  Ref<FList> NoticeBaseListInstance;      // tab 0
  Ref<FList> NoticeBuffListInstance;      // tab 1
  Ref<FList> NoticeFacilityListInstance;  // tab 2
  Ref<Label> kNoneLabel;                  // in place of an empty list
  Ref<SceneObject> kBackgruondChangeOn, kBackgruondChangeOff;
  Ref<FList> BackgroundList;
  Ref<Button> kUserWelcomeBtn, kUserComebackBtn, kUserPublicBtn;
  Ref<Button> kInfluenceBtn;
  std::vector<Ref<Sprite>> kPassSprList;
  Ref<Button> kTradeFacilityBtn;
  Ref<SceneObject> kHandUnit;  // shows new players the way to the stages
  FIELDS(kFacility, kMenuSpr_open, kMenuSpr_close, kCampaignBtn, GridIcon, kNoticeTab,
         (NoticeBaseListInstance, "_NoticeBaseListInstance"),
         (NoticeBuffListInstance, "_NoticeBuffListInstance"),
         (NoticeFacilityListInstance, "_NoticeFacilityListInstance"), kNoneLabel, kBackgruondChangeOn,
         kBackgruondChangeOff, (BackgroundList, "_BackgroundList"), kUserWelcomeBtn, kUserComebackBtn,
         kUserPublicBtn, kInfluenceBtn, kPassSprList, kTradeFacilityBtn, kHandUnit)

  // --- Buttons that lead to panels and popups
  void OnClick_CharBtn();
  void OnClick_ItemBtn();
  void OnClick_GachaBtn();
  void OnClick_StoreBtn();
  void OnClick_StoryBtn();
  void OnClick_PVPArenaBtn();
  void OnClick_BookBtn();
  void OnClick_WeeklyMission();
  void OnClick_AchievementBtn();
  void OnClick_PassBtn();
  void OnClick_CampaignBtn();
  void OnClick_WelcomeEvent();
  void OnClick_ComebackEvent();
  void OnClick_PublicEvent();
  void OnClick_InfluencePopup();
  void OnClick_Friend();
  void OnClick_MailBox();
  void OnClick_FacilityBtn(int32_t index);  // a place in GameInfo.FacilityList
  void OnClick_FacilityMoveRoomBtn();
  void OnClick_CardDispatch();
  // --- Buttons that change the panel itself
  void OnClick_MenuBtn();
  void OnClick_NoticeBtn();
  void OnClick_UiHideBtn();
  void OnClick_BackgroundChange();
  OPERATIONS(OnClick_CharBtn, OnClick_ItemBtn, OnClick_GachaBtn, OnClick_StoreBtn, OnClick_StoryBtn,
             OnClick_PVPArenaBtn, OnClick_BookBtn, OnClick_WeeklyMission, OnClick_AchievementBtn,
             OnClick_PassBtn, OnClick_CampaignBtn, OnClick_WelcomeEvent, OnClick_ComebackEvent,
             OnClick_PublicEvent, OnClick_InfluencePopup, OnClick_Friend, OnClick_MailBox,
             OnClick_FacilityBtn, OnClick_FacilityMoveRoomBtn, OnClick_CardDispatch, OnClick_MenuBtn,
             OnClick_NoticeBtn, OnClick_UiHideBtn, OnClick_BackgroundChange)

  // --- The facility menu and the notice board
  void ShowFacilityMenu();
  void HideFacilityMenu();
  void ActiveFacilityHide();
  void ShowNotice();
  void HideNotice();
  void StopCoroutineAni() { stop("animations"); }
  bool OnTabkNoticeSelect(int32_t nSelect, SelectEvent type);

  // --- The lobby alone, without its interface
  bool UIHide() const { return buihide_; }
  void SetUIHide();
  void SetUIShow();

  // --- An arrival, step by step
  void SendReqCommunityInfoGet();
  void EndCharInfoShowDailyLoginPopup();
  void ContinueStage();  // takes up the stage that was interrupted, or forgets it
  void BannerAndDyeingCheck();
  static inline bool Greetings = false;  // the character has greeted in this run of the program

  void OnStartSpecialMode(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  int64_t SeletecUID = -1;  // the character that plays the special mode

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void OnUIOpen() override;
  bool IsBackButton() override;
  void onCreated() override;
  void onShown() override;
  void onFrame() override;

 private:
  enum { kShow = 0, kHide = 1, kFacilityIn = 2, kFacilityOut = 3, kNoticeIn = 4, kNoticeOut = 5 };  // clips

  void ShowEventButtons();
  void ShowPassIcons();
  void ShowMenuMark(bool isOpen);
  Routine PlayAnimQue(Ref<SceneObject> activeObj, int32_t NowPlayAniNum, int32_t BeforePlayAniNum);

  void ConnectNotices();
  void UpdateNoticeLists();
  void UpdateNoticeBaseListSlot(int32_t index, SceneObject* slot);
  int32_t GetNoticeBaseElementCount();
  void UpdateNoticeBuffListSlot(int32_t index, SceneObject* slot);
  int32_t GetNoticeBuffElementCount();
  void UpdateNoticeFacilityListSlot(int32_t index, SceneObject* slot);
  int32_t GetNoticeFacilityElementCount();

  void SetStateBackgroundChangBtn(bool isOpen);
  void UpdateBackgroundListSlot(int32_t index, SceneObject* slot);
  int32_t UpdateBackgroundCount();
  void ChangeTopAndHome(int32_t clip, bool hide);

  void JoinRoomTheme();
  void OnShowMailPopup(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  void OnNetRoomThemeSlotDetailInfo(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  void OnNetUserLobbyThemeList(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  void OnNetGetInfluenceInfo(int32_t result, std::shared_ptr<PktMsgType> pktmsg);

  void NextEntryStep();
  void OnNetReflashLoginBonus(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  void OnNetAckCommunityInfoGet(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  void OnNetAckUpdateGllaMission(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  void OnContinueStage(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  void OnContinueRefused(RequestState how);
  void AskToContinueStage();
  bool StartInterruptedStage();
  void ShowDyeing();
  Routine WaitLobbyEnterAnimation();

  bool bnoticeopen_ = false;
  SharedList<BuffEffectData> userBuffEffectList_;   // of the account
  SharedList<BuffEffectData> favorBuffEffectList_;  // of characters in the lobby
  bool buihide_ = false;
  bool bEnterAnimPlayOnce_ = false;
  bool IsBackgroundEnable_ = false;
};
