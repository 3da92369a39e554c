#pragma once
// UICardTeamSlot: a row for one team of cards: who belongs to it, how complete it is and what it brings. A
// complete one can be chosen, and be one of the favourites.

#include "core/widgets/FSlot.h"
#include "core/widgets/FToggle.h"
#include "lobby/inventory/UIItemListSlot.h"
#include "requests/Request.h"
#include "rules/card_teams.h"

// One of its cards, with its number in the book. Without such a card the cell is hidden.
void ShowTeamCard(UIItemListSlot* cell, int32_t card, bool isCovered);

// How far a card has come; below it.
class UICardTeamStateUnit : public FUnit {
  CLASS(UICardTeamStateUnit, FUnit)

  Ref<Sprite> kNew, kLevel, kFaver;
  FIELDS(kNew, kLevel, kFaver)

  void UpdateSlot(bool bNew, bool bLevel, bool bFavor);
};

class UICardTeamSlot : public FSlot {
  CLASS(UICardTeamSlot, FSlot)

  Ref<Label> kCardFormationNameLabel, kEffectDescLabel;
  std::vector<Ref<UIItemListSlot>> kCardItemListSlot;  // three
  std::vector<Ref<UICardTeamStateUnit>> kCardTeamStateUnit;
  Ref<Label> kGetHPValue, kLevelHPValue, kFavorHPValue;
  Ref<FToggle> kFavorToggle;  // the first one is shown for a favourite
  Ref<Button> kConfirmBtn, kCancelBtn, kDimdBtn;
  Ref<Sprite> kSelSpr, kNormalBGSpr, kDimdBGSpr, kConfirmBGSpr;
  FIELDS(kCardFormationNameLabel, kEffectDescLabel, kCardItemListSlot, kCardTeamStateUnit, kGetHPValue,
         kLevelHPValue, kFavorHPValue, kFavorToggle, kConfirmBtn, kCancelBtn, kDimdBtn, kSelSpr, kNormalBGSpr,
         kDimdBGSpr, kConfirmBGSpr)

  // For ARENA and ARENATOWER the team is chosen there, for all others as the main one.
  void UpdateSlot(const CardTeam& team, eCharSelectFlag content);

  void OnClick_ConfirmBtn();
  void OnClick_CancelBtn();
  void OnClick_DimdBtn();  // why it can't be chosen
  OPERATIONS(OnClick_ConfirmBtn, OnClick_CancelBtn, OnClick_DimdBtn)

  void onCreated() override;

 private:
  void ShowLife(const CardTeamState& state);
  bool CardFavorToggleCallBack(int32_t nSelect, SelectEvent type);
  void Choose(int32_t id, int32_t toast);
  void OnNetChosen(int32_t result, std::shared_ptr<PktMsgType> pktmsg, int32_t toast, int32_t name);
  void OnNet_UserCardFormationFavi(int32_t result, std::shared_ptr<PktMsgType> pktmsg);

  const CardTeam* team_ = nullptr;
  eCharSelectFlag content_ = eCharSelectFlag::USER_INFO;
  Request request_;
  Color descColor_;  // of a complete team
};
