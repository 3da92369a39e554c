#pragma once
// UICardTeamSlot: a row for one team of cards: who belongs to it, how complete it is and what it brings. A
// complete one can be taken along, and be one of the favourites.

#include "assets/tables/game_table.h"
#include "core/enums/screens.h"
#include "core/widgets/FSlot.h"
#include "core/widgets/FToggle.h"
#include "lobby/inventory/UIItemListSlot.h"
#include "state/Request.h"

// How far one has come with a team, or with a card of it.
struct CardTeamState {
  bool isThere = true, isGrown = true, isLoved = true;  // each of the others needs the first
  bool IsComplete() const { return isThere && isGrown && isLoved; }
  static CardTeamState Of(const GameTable::CardFormation::Param& team);
  static CardTeamState OfCard(int32_t cardId);
};

// Its three marks below a card.
class UICardTeamStateUnit : public FUnit {
  CLASS(UICardTeamStateUnit, FUnit)

  Ref<Sprite> kNew, kLevel, kFaver;
  FIELDS(kNew, kLevel, kFaver)

  void UpdateSlot(const CardTeamState& state);
};

class UICardTeamSlot : public FSlot {
  CLASS(UICardTeamSlot, FSlot)

  Ref<Label> kCardFormationNameLabel, kEffectDescLabel;
  std::vector<Ref<UIItemListSlot>> kCardItemListSlot;  // three
  std::vector<Ref<UICardTeamStateUnit>> kCardTeamStateUnit;
  Ref<Label> kGetHPValue, kLevelHPValue, kFavorHPValue;
  Ref<FToggle> kFavorToggle;
  Ref<Button> kConfirmBtn, kCancelBtn, kDimdBtn;
  Ref<Sprite> kSelSpr, kNormalBGSpr, kDimdBGSpr, kConfirmBGSpr;
  FIELDS(kCardFormationNameLabel, kEffectDescLabel, kCardItemListSlot, kCardTeamStateUnit, kGetHPValue,
         kLevelHPValue, kFavorHPValue, kFavorToggle, kConfirmBtn, kCancelBtn, kDimdBtn, kSelSpr, kNormalBGSpr,
         kDimdBGSpr, kConfirmBGSpr)

  // The content that it is chosen for: ARENA, ARENATOWER, or any other for all the rest.
  void UpdateSlot(const GameTable::CardFormation::Param& team, eCharSelectFlag content);

  void OnClick_ConfirmBtn();
  void OnClick_CancelBtn();
  void OnClick_DimdBtn();  // why it can't be chosen
  OPERATIONS(OnClick_ConfirmBtn, OnClick_CancelBtn, OnClick_DimdBtn)

  void onCreated() override;

 private:
  void ShowCards();
  void ShowLife(const CardTeamState& state);
  void Choose(int32_t team, const OnReceiveCallBack& answer);
  void OnNetChosen(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  void OnNetCancelled(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  void Tell(int32_t text) const;  // with its name
  bool CardFavorToggleCallBack(int32_t nSelect, SelectEvent type);
  void OnNetFavourite(int32_t result, std::shared_ptr<PktMsgType> pktmsg);

  const GameTable::CardFormation::Param* team_ = nullptr;
  eCharSelectFlag content_ = eCharSelectFlag::USER_INFO;
};
