#pragma once
// UITopPanel: the bar at the top of the lobby: who the player is, what the account owns, and the ways to the
// menu and back. Each main panel has its state of it.

#include "core/widgets/UIGaugeUnit.h"
#include "lobby/shell/GoodsBar.h"
#include "requests/Request.h"

class UITopPanel : public GoodsBar {
  CLASS(UITopPanel, GoodsBar)

  NESTED_ENUM(eTOPSTATE, int32_t, MAIN = 0, NORMAL = 1, CHAR = 2, SUPPORTER = 3, STORE = 4, ITEM = 5,
              STAGE = 6, GACHA = 7, ROOM = 8, OUT = 9, FACILITY_IN = 10, FACILITY_OUT = 11, AWAKEN_SKILL = 12,
              ARENA_TOWER = 13)

  Ref<SceneObject> kGoodsRoot;     // holds all goods
  std::vector<int32_t> kXPosList;  // its place from the middle, by eTOPSTATE
  Ref<UIGoodsUnit> DirectiveGoodsUnit;
  Ref<Button> kOptionBtn;
  Ref<Button> kBackBtn;
  Ref<Picture> kIconTex;
  Ref<Label> kLevelLabel;
  Ref<Label> kNameLabel;
  Ref<UIGaugeUnit> kGaugeUnit;               // experience
  std::vector<Ref<SceneObject>> kSvrOnList;  // marks of the connection, for builds that show them
  std::vector<Ref<SceneObject>> kSvrOffList;
  Ref<SceneObject> kServerRelocateObj;  // button of the move to another server; its looks before and after
  Ref<SceneObject> kServerRelocateBefore;
  Ref<SceneObject> kServerRelocateAfter;
  Ref<Sprite> SprNewUser;
  Ref<Sprite> SprComebackUser;
  FIELDS(kGoodsRoot, kXPosList, DirectiveGoodsUnit, kOptionBtn, kBackBtn, kIconTex, kLevelLabel, kNameLabel,
         kGaugeUnit, kSvrOnList, kSvrOffList, kServerRelocateObj, kServerRelocateBefore, kServerRelocateAfter,
         SprNewUser, SprComebackUser)

  eTOPSTATE TopState = eTOPSTATE::MAIN;
  void SetTopStatePlay(eTOPSTATE e);  // plays the clip that leads to its layout
  void OnAnimationEvent();            // applies the layout; those clips call it, and every showing
  void SetBackBtnActive(bool active) { setActive(kBackBtn, active); }
  void InitServerRelocate();

  void OnClick_BackBtn();
  void OnClick_OptionBtn();
  void OnClick_MailBtn();
  void OnClick_UserInfoBtn();
  void OnClick_ServerRelocate();
  OPERATIONS(OnAnimationEvent, OnClick_BackBtn, OnClick_OptionBtn, OnClick_MailBtn, OnClick_UserInfoBtn,
             OnClick_ServerRelocate)

  void Renewal(bool bChildren = false) override;
  void onShown() override;

 private:
  void ShowUser();
  void ShowSkillPoints();
  void ShowStorePoints();
  void ShowConnection();
  void OnNetRelocateCount(int32_t result, std::shared_ptr<PktMsgType> pktmsg);

  eTOPSTATE prestate_ = eTOPSTATE::MAIN;  // of the layout that shows
};
