#pragma once
// UIFriendPopup: the player's friends on three pages: who they are, who could become one, and who asks. Its
// rows do things through FriendWays, which shows it anew.

#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "core/widgets/FTab.h"
#include "engine/ui/text_input.h"
#include "screens/UIGoodsUnit.h"
#include "state/records/teams.h"

class UIFriendPopup : public FComponent {
  CLASS(UIFriendPopup, FComponent)

  NESTED_ENUM(eFriendTabType, int32_t, FriendListTab = 0, FriendAddTab = 1, FriendApplyTab = 2)

  Ref<FTab> kFriendTab;

  // --- Friends
  Ref<SceneObject> kFriendListObj, kFirendListBottomObjs;
  Ref<FList> FriendListInstance;
  Ref<Label> kNoneFriendListLb, kFriendCountLb;
  Ref<UIGoodsUnit> kFriendPointUnit;
  Ref<Label> kFriendGiveTimeLb;  // on the button, with the time until it can be pressed again
  Ref<Button> kFriendAllGivePointBtn, kFriendAllGetPointBtn;

  // --- Who could become one: found or suggested, and asked already
  Ref<SceneObject> kFriendAddObj, kFriendAddBottomObjs;
  Ref<FList> FriendPushListInstance, FriendWaitingListInstance;
  Ref<Label> kNoneSearchFriendLb, kNoneRecommendFriendLb, kWaitingCountLb, kMyUUIDLb;
  Ref<TextInput> kSerachUUIDLb;

  // --- Who asks
  Ref<SceneObject> kFriendApplyObj, kFriendApplyBottomObjs;
  Ref<FList> FriendApplyListInstance;
  Ref<Label> kNoneApplyFriendLb, kApplyCountLb;

  FIELDS(kFriendTab, kFriendListObj, kFirendListBottomObjs, (FriendListInstance, "_FriendListInstance"),
         kNoneFriendListLb, kFriendCountLb, kFriendPointUnit, kFriendGiveTimeLb, kFriendAllGivePointBtn,
         kFriendAllGetPointBtn, kFriendAddObj, kFriendAddBottomObjs,
         (FriendPushListInstance, "_FriendPushListInstance"),
         (FriendWaitingListInstance, "_FriendWaitingListInstance"), kNoneSearchFriendLb,
         kNoneRecommendFriendLb, kWaitingCountLb, kMyUUIDLb, kSerachUUIDLb, kFriendApplyObj,
         kFriendApplyBottomObjs, (FriendApplyListInstance, "_FriendApplyListInstance"), kNoneApplyFriendLb,
         kApplyCountLb)

  void OnClick_AllConfirmBtn();  // takes the points of all friends
  void OnClick_AllGiveBtn();
  void OnClick_FriendShopBtn();
  void OnClick_SearchBtn();
  void OnClick_ResetBtn();  // other suggestions
  void OnClick_closeBtn() { OnClickClose(); }
  OPERATIONS(OnClick_AllConfirmBtn, OnClick_AllGiveBtn, OnClick_FriendShopBtn, OnClick_SearchBtn,
             OnClick_ResetBtn, OnClick_closeBtn)

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onCreated() override;
  void onShown() override;
  void onPhysicsStep() override;

 private:
  using Users = SharedList<FriendUserData>;
  template <class Row, class... Mode>
  void Connect(FList* list, Users CommunityData::*users, Mode... mode);
  void ShowUsers(FList* list, Label* none, const Users& users);
  bool OnFriendTabSelect(int32_t nSelect, SelectEvent type);

  void ShowFriends();
  void ShowGiveButton();
  void ShowTakeButton();
  void OnFriendGiveOK();
  void OnAckFriendPointGive(int32_t result, std::shared_ptr<PktMsgType> pktmsg);

  eFriendTabType page_ = eFriendTabType::FriendListTab;
  bool isPageNew_ = true;  // its lists begin at their start; later they stay where they are
  bool isGiveTimeRunning_ = false;
  float sinceGiveTime_ = 0;  // seconds since it was written
};
