#pragma once
// UICardInfoPopup: all about a supporter's card: its picture, its two skills, and how fond the account is of
// her.

#include "lobby/inventory/info/ThingInfoPopup.h"

class UICardInfoPopup : public ThingInfoPopup {
  CLASS(UICardInfoPopup, ThingInfoPopup)

  Ref<Picture> kCardTex;
  Ref<Sprite> kTypeSpr;
  Ref<Label> kTypeLabel;
  Ref<Sprite> kCardTypeChangeSpr;  // of a card that isn't owned: its type can be changed
  Ref<SceneObject> BtnChangeAttr;
  Ref<Label> kSkillNameLabel, kSkillLevelLabel, kSkillDesceLabel;
  Ref<SceneObject> kMainSkill;
  Ref<Label> kMainSkillNameLabel, kMainSkillLevelLabel, kMainSkillTimeLabel, kMainSkillDesceLabel;
  Ref<SceneObject> kFavor;
  Ref<Label> kFavorLevelLabel;
  Ref<Sprite> kFavorExpSpr;
  FIELDS(kCardTex, kTypeSpr, kTypeLabel, kCardTypeChangeSpr, BtnChangeAttr, kSkillNameLabel, kSkillLevelLabel,
         kSkillDesceLabel, kMainSkill, kMainSkillNameLabel, kMainSkillLevelLabel, kMainSkillTimeLabel,
         kMainSkillDesceLabel, kFavor, kFavorLevelLabel, kFavorExpSpr)

  void OnClick_CardBtn();  // the picture
  void OnBtnChangeAttr();
  OPERATIONS(OnClick_CardBtn, OnBtnChangeAttr)

 protected:
  eContentsPosKind Kind() const override { return eContentsPosKind::CARD; }
  bool Read() override;
  void ShowThing() override;
  Places FindPlaces() const override;
  GameSupport::ThingUse Use() const override { return GameSupport::UseOf(*card_); }

 private:
  void ShowFavour();
  bool IsFullyGrown() const;

  Shared<CardData> card_;
};
