#pragma once
// UIUserInfoPopup: who the player is in this game. Its first page shows how others see the player, and lets
// most of it be changed; the second one lists what the player has achieved, and gives the rewards.
//
// Whoever opens it says on the board which page comes first (UserInfoPopup: 0 or 1).
//
// The main hero stands on the stage that all screens share. Who stood there before comes back at the end.

#include <array>
#include <optional>

#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "core/widgets/FTab.h"
#include "core/widgets/FToggle.h"
#include "lobby/armory/UICardArmoryTeamSlot.h"
#include "lobby/missions/profile/UIAchievementListSlot.h"
#include "requests/Request.h"

class RenderTargetChar;

class UIUserInfoPopup : public FComponent {
  CLASS(UIUserInfoPopup, FComponent)

  // --- Its pages, and what is only there on one of them
  Ref<FToggle> kAchievementToggle;
  std::vector<Ref<SceneObject>> kUserInfoList, kAchievementList;
  Ref<SceneObject> kCardTeamObj;      // on the first one
  Ref<Sprite> kAchievementNoticeSpr;  // a reward waits on the second one

  // --- The player
  Ref<Picture> kIconTex;
  Ref<Sprite> kIconEditNoticeSpr;  // there are new icons
  Ref<Label> kNameLabel, kLevelLabel, kWordLabel, kIDLabel;
  Ref<UIGaugeUnit> kExpGaugeUnit;
  Ref<Label> kNormalLoginCountLabel, kContiLoginLabelCountLabel;  // days in all, and in a row
  Ref<Label> kMileagePointCountLabel, kRoomPointCountLabel;
  Ref<Label> kHaveSupporterCountLabel, kHaveWeaponCountLabel;  // cards and weapons
  Ref<UICardArmoryTeamSlot> kCardTeamSlot;
  Ref<SceneObject> kCardTeamNoneObj;  // in its place
  Ref<Label> kTestTextLabel;          // about this build, for those who test it

  // --- Achievements
  Ref<FTab> kAchievementTab;                          // one for each AchieveKind
  std::vector<Ref<Sprite>> AchievementTabNoticeList;  // a reward waits there
  Ref<FList> AchievementListInstance;
  Ref<UIAchievementListSlot> kAchievementScore;  // the one that counts the points of all others
  Ref<Button> kAllGetBtn;
  Ref<SceneObject> kDisAllGet;  // in its place
  FIELDS(kAchievementToggle, kUserInfoList, kAchievementList, kCardTeamObj, kAchievementNoticeSpr, kIconTex,
         kIconEditNoticeSpr, kNameLabel, kLevelLabel, kWordLabel, kIDLabel, kExpGaugeUnit,
         kNormalLoginCountLabel, kContiLoginLabelCountLabel, kMileagePointCountLabel, kRoomPointCountLabel,
         kHaveSupporterCountLabel, kHaveWeaponCountLabel, kCardTeamSlot, kCardTeamNoneObj, kTestTextLabel,
         kAchievementTab, AchievementTabNoticeList, (AchievementListInstance, "_AchievementListInstance"),
         kAchievementScore, kAllGetBtn, kDisAllGet)

  // --- Changing the profile
  void OnClick_IconEditBtn();
  void OnClick_NameEditBtn();
  void OnClick_WordEditBtn();
  void OnClick_MainCharBtn();
  void OnClick_ChanegeBtn();  // the team of cards
  void OnClick_CopyToUserUUID();
  void SeleteMainChar(int64_t cuid);

  // --- Taking rewards: of one group, or of all that are due
  void OnClick_GetBtn(int32_t groupid);
  void OnClick_AllGetBtn();

  void OnClick_BackBtn() { OnClickClose(); }
  OPERATIONS(OnClick_IconEditBtn, OnClick_NameEditBtn, OnClick_WordEditBtn, OnClick_MainCharBtn,
             OnClick_ChanegeBtn, OnClick_CopyToUserUUID, OnClick_AllGetBtn, OnClick_BackBtn)

  void OnClickClose() override;
  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onCreated() override;
  void onShown() override;

 private:
  struct Hero {
    int32_t tableId;
    int64_t uid;
  };

  bool OnAchievementToggleSelect(int32_t nSelect, SelectEvent type);
  void ShowMainChar();
  static void Stand(RenderTargetChar& stage, const Hero& hero);
  void ShowUser();
  void ShowNumbers();
  void ShowCardTeam();
  void ShowBuild();
  std::string WordShown() const;

  void OnNetUserMarkList(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  void OnNickNameSubmit();
  void OnNetSetUserNickName(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  void OnWordEditSubmit();
  void OnNetSetUserWord(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  void OnNetCharMain(int32_t result, std::shared_ptr<PktMsgType> pktmsg);

  bool OnAchievementTabSelect(int32_t nSelect, SelectEvent type);
  void ListAchievements();
  void UpdateAchievementListSlot(int32_t index, SceneObject* row);
  int32_t GetAchievementElementCount() { return static_cast<int32_t>(achievements_.size()); }
  void ShowAchievements();
  void Take(const SharedList<AchieveData>& achievements);
  void OnNetRewardTakeAchieve(int32_t result, std::shared_ptr<PktMsgType> pktmsg);

  std::optional<Hero> before_;  // who stood on the stage
  bool isHeroThere_ = false;    // since the popup was opened

  SharedList<AchieveData> achievements_;  // of the selected tab, as they are listed
  Request claim_;
  std::array<int64_t, toNumber(eGOODSTYPE::COUNT)> rewardGoods_{};  // that it brings, by eGOODSTYPE
};
