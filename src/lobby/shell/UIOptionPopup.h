#pragma once
// UIOptionPopup: the player's options. It opens from the lobby's menu and from a paused battle.
//
// Its controls show what FSaveData and the settings store hold, and every closing writes and applies all of
// them. Volumes and the camera's speed can be tried at once; the size of a PC's window asks whether it is to
// stay. A PC has other options than a phone, and a layout of its own.

#include "core/FComponent.h"
#include "core/FLocalizeString.h"
#include "core/widgets/FDropDown.h"
#include "core/widgets/FLabelTextShow.h"
#include "core/widgets/FList.h"
#include "core/widgets/FTab.h"
#include "core/widgets/FToggle.h"
#include "core/widgets/UIGaugeBtnUnit.h"

class FSaveData;

class UIOptionPopup : public FComponent {
  CLASS(UIOptionPopup, FComponent)

  // Places of a toggle that stands for yes or no. That of the whole screen has them the other way round: its
  // place is the number that is stored.
  NESTED_ENUM(eToggleType, int32_t, ON = 0, OFF = 1)

  struct sMainTabItem {
    Ref<FTab> Tab;
    std::vector<Ref<SceneObject>> Pages;  // one a tab
    FIELDS(Tab, Pages)
  };
  struct sShowPadSettingInfo {
    Ref<SceneObject> Img;
    Ref<Label> LbName;
    FIELDS(Img, LbName)
    void Show(bool show) const;
  };

  // --- Set by the template
  sMainTabItem MainTab_Mobile, MainTab_PC;
  std::vector<Ref<SceneObject>> kMobileList, kPCList;  // shown in one layout only
  Ref<SceneObject> kTestObj;                           // the developers' buttons
  Ref<UIGaugeBtnUnit> kSoundMasterUnit, kSoundBGMUnit, kSoundSEUnit, kSoundVoiceUnit;
  Ref<FTab> kMobileGraphicTab, kMobileFrameTab, kPCGraphicTab, kPCFrameTab;
  Ref<FToggle> kPCFullScreenToggle;
  Ref<SceneObject> PCFullScreenToggleDimmed;  // covers it during a battle, as the next one
  Ref<FDropDown> kPCResolutionPopupList;
  Ref<SceneObject> kPCResolutionPopupDimmed;
  Ref<FToggle> kAutoTargetingToggle, ToggleAutoTurnCamera;
  Ref<UIGaugeBtnUnit> GaugeBtnCameraSensitivity;  // of touches
  Ref<FToggle> kPCCameraUpDownToggle, kPCCameraRightLeftToggle;
  Ref<UIGaugeBtnUnit> kPCCameraSenseUnit;
  Ref<FTab> kVLTextTab, kVLAutoTab;
  Ref<FLabelTextShow> kVLTestLabel;  // tries the speed of story texts
  Ref<SceneObject> VLTextDimmed;
  Ref<FToggle> kPushAllToggle, kPushEventToggle, kPushAPToggle, kPushNightToggle;
  Ref<SceneObject> KeySettings, GamePadSet;  // either of them is shown
  Ref<FList> FListKeySetup;
  std::vector<sShowPadSettingInfo> ShowPadSettingInfos;  // one of them is shown
  FIELDS(MainTab_Mobile, MainTab_PC, kMobileList, kPCList, kTestObj, kSoundMasterUnit, kSoundBGMUnit,
         kSoundSEUnit, kSoundVoiceUnit, kMobileGraphicTab, kMobileFrameTab, kPCGraphicTab, kPCFrameTab,
         kPCFullScreenToggle, PCFullScreenToggleDimmed, kPCResolutionPopupList, kPCResolutionPopupDimmed,
         kAutoTargetingToggle, ToggleAutoTurnCamera, GaugeBtnCameraSensitivity, kPCCameraUpDownToggle,
         kPCCameraRightLeftToggle, kPCCameraSenseUnit, kVLTextTab, kVLAutoTab, kVLTestLabel, VLTextDimmed,
         kPushAllToggle, kPushEventToggle, kPushAPToggle, kPushNightToggle, KeySettings, GamePadSet,
         FListKeySetup, ShowPadSettingInfos)

  void OnClick_BackBtn() { OnClickClose(); }
  void OnClick_InitSet();  // every option to its default

  // --- Keys and game pads
  void RefreshKeySetting();
  void OnBtnResetKeySettings();
  void OnBtnShowGamePadSet();
  void OnBtnShowKeySettings();
  void OnBtnPadSettingLeft() { TurnPadPage(-1); }
  void OnBtnPadSettingRight() { TurnPadPage(1); }

  // --- For developers, without a server: they change the account on this device
  void OnClick_UserLevelUp();
  void OnClick_CharLevelUp();
  void OnClick_StoryClear();    // every stage of the usual kinds
  void OnClick_MissionClear();  // the next stage
  void OnClick_AddGoods();
  void OnClick_TimeInit();  // cards like their hero best, and achievements are reached; not saved
  void OnClick_AddItem();
  void OnClick_Kor();
  void OnClick_Jpn();
  void OnClick_Init();  // forgets all that is stored on this device
  OPERATIONS(OnClick_BackBtn, OnClick_InitSet, OnBtnResetKeySettings, OnBtnShowGamePadSet,
             OnBtnShowKeySettings, OnBtnPadSettingLeft, OnBtnPadSettingRight, OnClick_UserLevelUp,
             OnClick_CharLevelUp, OnClick_StoryClear, OnClick_MissionClear, OnClick_AddGoods,
             OnClick_TimeInit, OnClick_AddItem, OnClick_Kor, OnClick_Jpn, OnClick_Init)

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void OnClickClose() override;
  void onCreated() override;
  void onShown() override;
  void onHidden() override;

 private:
  const sMainTabItem& CurrentTabItem() const;

  // --- Controls that changed
  bool OnMainTabSelect(int32_t nSelect, SelectEvent type);
  bool OnNumberTabSelect(int32_t nSelect, SelectEvent type, int32_t FSaveData::*option);
  bool OnVLTextTabSelect(int32_t nSelect, SelectEvent type);
  bool OnCameraToggleSelect(int32_t nSelect, SelectEvent type, bool isUpDown);
  bool OnPushAllToggleSelect(int32_t nSelect, SelectEvent type);
  bool OnPushToggleSelect(int32_t nSelect, SelectEvent type);  // any of the others
  void OnClickGauge(int32_t type);

  // --- The window of a PC
  void InitPCOptions();
  void ShowScreenCovers();
  bool OnPCFullScreenToggleSelect(int32_t nSelect, SelectEvent type);
  void OnSetPCScreenResolution();
  void RestoreScreenResolution();

  void TurnPadPage(int32_t step);
  void OnMsg_GameInit();

  int32_t mCurShowPadSettingIndex = 0;
};
