#pragma once
// UIArenaBattleConfirmPopup: both teams before a match, and what helps in it: items for attack and defence,
// and more coins for gold. What was chosen is kept for the next opponent.
//
// IsFriendPVP on the board makes it a friendly match: that costs nothing, and nothing helps. Who opens the
// popup has filled GameInfo.MatchTeam.

#include "lobby/arena/UIArenaBattleListSlot.h"
#include "requests/Request.h"
#include "screens/UIGoodsUnit.h"

class UIArenaBattleConfirmPopup : public FComponent {
  CLASS(UIArenaBattleConfirmPopup, FComponent)

  Ref<UIArenaBattleListSlot> kUserSlot, kEnemySlot;
  Ref<Sprite> kATKupSelSpr, kDEFupSelSpr, kGoldupSelSpr;  // it is chosen
  Ref<Label> kATKupCntLabel, kDEFupCntLabel;
  Ref<UIGoodsUnit> kGoodsUnit;         // for more coins
  Ref<UIGoodsUnit> kSerachGoods;       // for another opponent
  Ref<UIGoodsUnit> kArenaBattleGoods;  // for the match
  std::vector<Ref<SceneObject>> DisableObjsInFriendPVP;
  Ref<SceneObject> kFriendlyObj;  // in their place
  FIELDS(kUserSlot, kEnemySlot, kATKupSelSpr, kDEFupSelSpr, kGoldupSelSpr, kATKupCntLabel, kDEFupCntLabel,
         kGoodsUnit, kSerachGoods, kArenaBattleGoods, DisableObjsInFriendPVP, kFriendlyObj)

  void OnClick_ATKupBtn();
  void OnClick_DEFupBtn();
  void OnClick_GoldupBtn();
  void OnClick_ATKupDetailBtn() { ShowItem(attack_); }
  void OnClick_DEFupDetailBtn() { ShowItem(defence_); }
  void OnClick_SearchBtn();
  void OnClick_BattleBtn();
  void OnClick_BackBtn() { OnClickClose(); }
  void OnClick_CharTypeChartBtn();
  OPERATIONS(OnClick_ATKupBtn, OnClick_DEFupBtn, OnClick_GoldupBtn, OnClick_ATKupDetailBtn,
             OnClick_DEFupDetailBtn, OnClick_SearchBtn, OnClick_BattleBtn, OnClick_BackBtn,
             OnClick_CharTypeChartBtn)

  void OnClickClose() override;
  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onShown() override;

 private:
  struct ItemBuff {
    const GameTable::Item::Param* row = nullptr;
    int64_t uid = 0;  // of the stack that is used; 0: there is none
  };
  static bool IsFriendly();
  void UseItemCheck();
  static void CheckItem(ItemBuff& buff, Label* count, bool& isChosen);
  void Toggle(bool canBeChosen, bool& isChosen);
  static void ShowItem(const ItemBuff& buff);

  void ArenaTeamSkillOut();  // of each who may not take the fourth skill along; then it starts
  void OnArenaStart();
  static void EnterArena();
  void OnNet_AckArenaGameStart(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  void OnNet_AckArenaEnemySearch(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  void Close() { Super::OnClickClose(); }

  ItemBuff attack_, defence_;
  bool canBuyCoins_ = false;
};
