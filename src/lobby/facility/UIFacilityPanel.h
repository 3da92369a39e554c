#pragma once
// UIFacilityPanel: a room in which one facility works: heroes gain experience or skill points there, or
// things are traded for others. The player sends somebody, waits or pays to wait no longer, and collects what
// came of it. The trade has widgets of its own, see UIFacilityTrade.

#include "core/widgets/UIGaugeUnit.h"
#include "lobby/characters/pickers/UICharSeletePopup.h"
#include "lobby/facility/FacilityJob.h"
#include "lobby/facility/FacilityScreen.h"
#include "lobby/facility/trade/UIFacilityTrade.h"

class UIFacilityPanel : public FacilityScreen, public CharacterTaker {
  CLASS(UIFacilityPanel, FacilityScreen)

  Ref<UIFacilityTrade> kInfoTradeObj;
  Ref<SceneObject> kInfoNormalObj;  // in its place for all others
  Ref<SceneObject> kHelper;         // the card that helps; hidden while somebody works without one
  Ref<Button> kChangeBtn;           // while nobody works
  Ref<Label> kChangeBtnLabel;

  // --- The work
  Ref<Label> kInfoTimeTitleLabel, kInfoTimeDescLabel;
  Ref<UIGaugeUnit> kTimeGaugeUnit;
  Ref<Picture> kIconTex;  // of the card that helps
  Ref<Sprite> kIconBgSpr;
  Ref<Button> kCommonBtn;  // starts, and collects
  Ref<Label> kCommonBtnLabel;
  Ref<Button> kSpeedBtn, kStopBtn;  // in its place while somebody works
  FIELDS(kInfoTradeObj, kInfoNormalObj, kHelper, kChangeBtn, kChangeBtnLabel, kInfoTimeTitleLabel,
         kInfoTimeDescLabel, kTimeGaugeUnit, kIconTex, kIconBgSpr, kCommonBtn, kCommonBtnLabel, kSpeedBtn,
         kStopBtn)

  void OnClick_Confirm();
  void OnClick_SpeedUpBtn() { Job().SpeedUp(); }
  void OnClick_SuppoterChanegeBtn() { Job().ChooseHelper(); }
  void OnClick_MoveFacility(int32_t idx) override;
  OPERATIONS(OnClick_Confirm, OnClick_SpeedUpBtn, OnClick_SuppoterChanegeBtn)

  void TakeCharacter(const Shared<CharData>& character) override { SendFacilityUse(character->CUID); }
  void SendFacilityUse(int64_t uid);

  bool Leave(bool isHome) override;
  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onPhysicsStep() override;

 private:
  FacilityJob Job() const { return FacilityJob(Facility()); }
  bool IsTrade() const;
  void ShowHelper();
  void ShowJob();
  void ChooseCharacter();
  void CloseChoice();
};
