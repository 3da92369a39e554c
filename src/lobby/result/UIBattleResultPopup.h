#pragma once
// UIBattleResultPopup: what a won stage, or a fast quest, has brought, told one thing after another: the
// account's experience, the character's, the cards' favour, gold, and boxes that open. At its end the stage
// can be played again. It shows GameInfo's GameResultData and RewardList.
//
// The account's bar waits for the popup of each new rank, which sets bContinue when it is gone.

#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "core/widgets/UIGaugeUnit.h"
#include "engine/effect/particle_system.h"
#include "lobby/result/ExpBar.h"
#include "lobby/stages/StageRunPopup.h"
#include "screens/UIGoodsUnit.h"
#include "state/GameInfo.h"

class UIBattleResultPopup : public StageRunPopup {
  CLASS(UIBattleResultPopup, StageRunPopup)

  Ref<Label> kStageNameLabel;

  // --- The account
  Ref<Picture> kUserIconTex;
  Ref<Label> kUserLevelLabel, kUserAddExpLabel;
  Ref<UIGaugeUnit> kUserGaugeUnit;
  Ref<SceneObject> kUserLevelUp;

  // --- The character
  Ref<Picture> kCharIconTex;
  Ref<Label> kCharNameLabel, kCharLevelLabel, kCharAddExpLabel;
  Ref<UIGaugeUnit> kCharGaugeUnit;
  Ref<SceneObject> kCharLevelUp;

  // --- Its cards
  std::vector<Ref<SceneObject>> kCardOn, kCardOff;
  std::vector<Ref<Sprite>> kCardIconBGSpr;
  std::vector<Ref<Picture>> kCardIconTex;
  std::vector<Ref<Label>> kCardLevelLabel, kCardAddExpLabel;
  std::vector<Ref<UIGaugeUnit>> kCardGaugeUnit;
  std::vector<Ref<SceneObject>> kCardLevelUp;

  // --- Gains
  std::vector<Ref<UIGoodsUnit>> kGoodsUnitList;  // gold, room points
  Ref<FList> ItemListInstance;                   // of UIRewardBoxListSlot
  Ref<Button> kConfirmBtn;                       // closes it
  Ref<SceneObject> kSkipArea;                    // all of the screen, while there is something to skip

  // --- Another run
  Ref<Button> kRetryBtn;
  Ref<SceneObject> kOneStoreObj;  // in its place: another fast quest
  Ref<ParticleSystem> kFastQuestTicketEffect;
  FIELDS(kStageNameLabel, kUserIconTex, kUserLevelLabel, kUserAddExpLabel, kUserGaugeUnit, kUserLevelUp,
         kCharIconTex, kCharNameLabel, kCharLevelLabel, kCharAddExpLabel, kCharGaugeUnit, kCharLevelUp,
         kCardOn, kCardOff, kCardIconBGSpr, kCardIconTex, kCardLevelLabel, kCardAddExpLabel, kCardGaugeUnit,
         kCardLevelUp, kGoodsUnitList, (ItemListInstance, "_ItemListInstance"), kConfirmBtn, kSkipArea,
         kRetryBtn, kOneStoreObj, kFastQuestTicketEffect)

  bool bContinue = true;  // false while the popup of a new rank is due or open

  // --- For the popup that asks before a fast quest, once it has its answer
  void EnableFastQuestTicket() { isFastQuest_ = true; }  // before this one is shown; until the lobby is left
  void Rewind();                                         // when it is shown already

  void OnClick_Confirm();  // skips what is left to tell, then closes
  void OnClick_Retry();
  void OnClick_SubjugationBtn();  // another fast quest
  OPERATIONS(OnClick_Confirm, OnClick_Retry, OnClick_SubjugationBtn)

  bool IsBackButton() override;
  void Renewal(bool bChildren = false) override;
  void onCreated() override;
  void onShown() override;
  void onHidden() override;

 private:
  struct Card {
    Shared<CardData> data;
    ExpBar favor;
  };

  // --- The result
  void InitResult();
  void InitUser();
  void InitChar();
  void InitCard(size_t slot);
  void InitGains();
  void UpdateItemListSlot(int32_t index, SceneObject* cell);
  int32_t GetItemElementCount() { return static_cast<int32_t>(rewards_.size()); }

  // --- Its telling
  void Begin();
  Routine TellResult();
  Routine Rise(ExpBar& bar, Callback<void(float)> onLevel);
  Routine OpenBoxes();
  bool OpenBox(size_t index);
  void UserLevelUp(float seconds);
  void CharLevelUp(float seconds);
  void CardLevelUp(const Card& card);
  void InvokeShowUserRankUp();
  void SkipUser();
  void EndResult();
  void ShowEnd(bool isTutorial);
  void NotiCheck();

  // --- Another run
  void ShowNextRun();
  Routine PlayFastQuestEffect(bool isOpen);
  bool IsFastQuestEffect() const;
  void OnNetGameStart(int32_t result, std::shared_ptr<PktMsgType> msg);

  Shared<CharData> character_;
  ExpBar user_, char_;
  std::array<Card, 3> cards_;
  SharedList<RewardData> rewards_;
  int32_t cardRewards_ = 0;  // the first so many are there thanks to the cards that the stage asks for
  RoutineHandle telling_;
  bool isRankUpDue_ = false;    // its popup comes in a moment
  bool isUserSkipped_ = false;  // the account's bar is at its end
  bool hasCardSpoken_ = false;

  bool isRetry_ = false;  // the lobby is being left
  bool isFastQuest_ = false;
};
