#pragma once
// UICardInfoPopup: all about a supporter's card: its picture, its two skills, how fond the account is of
// her, and her teams.

#include "core/widgets/FList.h"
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
  Ref<SceneObject> kFormation;  // the page of the teams
  Ref<FList> kCardFormationListInstance;
  Ref<Button> kGoToFormationBtn;
  FIELDS(kCardTex, kTypeSpr, kTypeLabel, kCardTypeChangeSpr, BtnChangeAttr, kSkillNameLabel, kSkillLevelLabel,
         kSkillDesceLabel, kMainSkill, kMainSkillNameLabel, kMainSkillLevelLabel, kMainSkillTimeLabel,
         kMainSkillDesceLabel, kFavor, kFavorLevelLabel, kFavorExpSpr, kFormation, kCardFormationListInstance,
         kGoToFormationBtn)

  void OnClick_CardBtn();  // the picture
  void OnBtnChangeAttr();
  void OnClick_CardFormation();  // to all teams
  OPERATIONS(OnClick_CardBtn, OnBtnChangeAttr, OnClick_CardFormation)

  void onCreated() override;

 protected:
  eContentsPosKind Kind() const override { return eContentsPosKind::CARD; }
  bool Read() override;
  void ShowThing() override;
  Places FindPlaces() const override;
  void ShowPage(ePage page) override;
  GameSupport::ThingUse Use() const override { return GameSupport::UseOf(*card_); }

 private:
  void ShowFavour();
  bool IsFullyGrown() const;
  void ShowTabs();
  void UpdateTeam(int32_t index, SceneObject* row);
  int32_t Teams() { return static_cast<int32_t>(teams_.size()); }

  Shared<CardData> card_;
  std::vector<const GameTable::CardFormation::Param*> teams_;
};
