/*
 * Fits LevelUpPopupOf to three types of record by answering its questions and binding its widgets.
 * Choosing, sending and playing the result stay in LevelUpPopup, which calls these methods.
 * picture_, stat1_ and stat2_ are declared there and tied here to the names in each screen's
 * content.
 */
#pragma once
// The screens that raise the level of a weapon, a card or a gem: what each has of its own.

#include "lobby/inventory/growth/LevelUpPopup.h"
#include "requests/Request.h"

class UIWeaponLevelUpPopup : public LevelUpPopupOf<WeaponData> {
  CLASS(UIWeaponLevelUpPopup, LevelUpPopupOf<WeaponData>)
  FIELDS((picture_, "kWeaponTex"), (stat1_, "kWeaponStatusUnit_ATK"), (stat2_, "kWeaponStatusUnit_CRI"))

 protected:
  const Kind& Its() const override;
  void ShowStats(int32_t before, int32_t after) override;
  Request Send(const OnReceiveCallBack& answer) override;
  eGrowState StateOf(const PktMsgType* answer) const override;
  void OnEnd() override;
};

class UICardLevelUpPopup : public LevelUpPopupOf<CardData> {
  CLASS(UICardLevelUpPopup, LevelUpPopupOf<CardData>)
  FIELDS((picture_, "kCardTex"), (stat1_, "kCharStatusUnit_HP"), (stat2_, "kCharStatusUnit_DEF"))

 protected:
  const Kind& Its() const override;
  void ShowStats(int32_t before, int32_t after) override;
  Request Send(const OnReceiveCallBack& answer) override;
  eGrowState StateOf(const PktMsgType* answer) const override;
  // The base asks this on opening, to pick the kind it offers first.
  bool BeginsWithItems() const override;
  void OnRaised() override;
  void OnEnd() override;
};

// Leaves StateOf, OnRaised and OnEnd as the base has them, so a gem's result brings no voice and
// no celebration.
class UIGemLevelUpPopup : public LevelUpPopupOf<GemData> {
  CLASS(UIGemLevelUpPopup, LevelUpPopupOf<GemData>)
  FIELDS((picture_, "kGemTex"), (stat1_, "kGemStatusUnit_00"), (stat2_, "kGemStatusUnit_01"))

  void OnClick_BackBtn() { OnClickClose(); }
  // Goes through OnClickClose, so it too is refused while busy.
  OPERATIONS(OnClick_BackBtn)

 protected:
  const Kind& Its() const override;
  void ShowStats(int32_t before, int32_t after) override;
  Request Send(const OnReceiveCallBack& answer) override;
};
