/*
 * Gives each kind of thing its own widgets and its own answers to what GradeUpPopup asks.
 * GradeUpPopupOf keeps the record and calls ShowNext to fill these widgets, so the classes here
 * hold neither the record nor the request. FIELDS ties the base's picture_, level_ and mark_ to
 * the names that each screen's content uses.
 */
#pragma once
// The screens that awaken a weapon, a card or a gem: what each has of its own.

#include "lobby/inventory/UIGemOptUnit.h"
#include "lobby/inventory/growth/GradeUpPopup.h"
#include "requests/Request.h"

class UIWeaponGradeUpPopup : public GradeUpPopupOf<WeaponData> {
  CLASS(UIWeaponGradeUpPopup, GradeUpPopupOf<WeaponData>)

  Ref<Sprite> kWakeNextSpr;
  // Indexed from 0 in the order of opening: with 2 places open, the newest is at 1.
  std::vector<Ref<Button>> kNextSlotList;  // places for gems
  std::vector<Ref<Sprite>> kNextSlotLockList;
  std::vector<Ref<Picture>> kNextSlotGemList;
  Ref<Sprite> kSlotEFFSpr;  // on the one that opens
  FIELDS((picture_, "kWeaponTex"), (level_, "kLevelNextLabel"), (mark_, "kWakeEff"), kWakeNextSpr,
         kNextSlotList, kNextSlotLockList, kNextSlotGemList, kSlotEFFSpr)

 protected:
  const Kind& Its() const override;
  void ShowNext() override;
  std::string Refusal() const override;
  Request Send(const OnReceiveCallBack& answer) override;
  bool Present() override;
};

class UICardGradeUpPopup : public GradeUpPopupOf<CardData> {
  CLASS(UICardGradeUpPopup, GradeUpPopupOf<CardData>)

  Ref<Sprite> kWakeNextSpr;
  Ref<SceneObject> kMainSkill;
  Ref<Label> kMainSkillNameLabel, kMainSkillLevelLabel, kMainSkillTimeLabel, kMainSkillDescLabel;
  FIELDS((picture_, "kCardTex"), (level_, "kLevelNextLabel"), (mark_, "kWakeEff"), kWakeNextSpr, kMainSkill,
         kMainSkillNameLabel, kMainSkillLevelLabel, kMainSkillTimeLabel, kMainSkillDescLabel)

 protected:
  const Kind& Its() const override;
  void ShowNext() override;
  std::string Refusal() const override;
  Request Send(const OnReceiveCallBack& answer) override;
  bool Present() override;
};

class UIGemGradeUpPopup : public GradeUpPopupOf<GemData> {
  CLASS(UIGemGradeUpPopup, GradeUpPopupOf<GemData>)

  std::vector<Ref<UIGemOptUnit>> kGemOptList;
  // The mark is kOptEFFSpr here, where the other two screens use kWakeEff.
  FIELDS((picture_, "kGemTex"), (level_, "kLevelLabel"), (mark_, "kOptEFFSpr"), kGemOptList)

 protected:
  const Kind& Its() const override;
  void ShowNext() override;
  std::string Refusal() const override;
  // The other two keep the base's version; this one just shows a message.
  void OfferMaterials(const GameTable::ItemReqList::Param& cost) const override;
  Request Send(const OnReceiveCallBack& answer) override;
  bool Present() override;
};
