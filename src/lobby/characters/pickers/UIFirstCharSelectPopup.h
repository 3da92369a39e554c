#pragma once
// UIFirstCharSelectPopup: a new player chooses the first hero, inside the first stage. The cut-scene that
// opens this screen waits until the hero is there and the stage has begun for both.
//
// It has two states: three heroes to choose from, and one of them from near.

#include "core/FComponent.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "engine/ui/text_list.h"
#include "lobby/characters/skills/SkillMovie.h"
#include "lobby/inventory/UIStatusUnit.h"
#include "state/records/characters.h"

class Director;

class UIFirstCharSelectPopup : public FComponent {
  CLASS(UIFirstCharSelectPopup, FComponent)

  Ref<SceneObject> kSelete, kInfo;  // the two states
  Ref<Picture> kCharTex;
  Ref<Label> kNameLabel, kCvLabel, kIllustLabel;
  Ref<TextList> kTextArea;
  std::vector<Ref<UIStatusUnit>> kStatusUnit;  // HP, ATK, DEF, CRI
  Ref<Sprite> kSkillNameSpr;
  Ref<Label> kSkillNameLabel, kSkillDescLabel;
  Ref<SkillMovie> kSkillMovie;
  Ref<SceneObject> kRandomCostumeBtn;  // only with other clothes
  FIELDS(kSelete, kInfo, kCharTex, kNameLabel, kCvLabel, kIllustLabel, kTextArea, kStatusUnit, kSkillNameSpr,
         kSkillNameLabel, kSkillDescLabel, kSkillMovie, kRandomCostumeBtn)

  bool IsSelect() const { return isSelect_; }  // nobody is looked at yet
  int32_t CharTableID() const { return chartableid_; }

  void OnClick_CharSeleteBtn(int32_t index);  // 1 to 3, their table ids
  void OnClick_Arrow_LBtn() { Look(chartableid_ == 1 ? kHeroes : chartableid_ - 1); }
  void OnClick_Arrow_RBtn() { Look(chartableid_ == kHeroes ? 1 : chartableid_ + 1); }
  void OnClick_CvPlayBtn();
  void OnClick_CharBtn();
  void OnClick_RandomCostume();
  void OnClick_CostumeDetailView();
  void OnClick_PrevSkill() { ShowSkill(skillIdx_ - 1); }
  void OnClick_NextSkill() { ShowSkill(skillIdx_ + 1); }
  void OnClick_OKBtn();
  void OnClick_CancleBtn();
  OPERATIONS(OnClick_CharSeleteBtn, OnClick_Arrow_LBtn, OnClick_Arrow_RBtn, OnClick_CvPlayBtn,
             OnClick_CharBtn, OnClick_RandomCostume, OnClick_CostumeDetailView, OnClick_PrevSkill,
             OnClick_NextSkill, OnClick_OKBtn, OnClick_CancleBtn)

  bool IsBackButton() override { return !isSelect_; }
  void OnClickClose() override { OnClick_CancleBtn(); }
  void Renewal(bool bChildren = false) override;
  void onShown() override;
  void onHidden() override;

 private:
  using Skill = GameTable::CharacterSkillPassive::Param;
  static constexpr int32_t kHeroes = 3;

  void SetState(bool isSelect);
  void Look(int32_t chartableid);
  void LoadChar();
  void Dress();
  void Pose();
  void ShowSkill(int32_t index);
  std::vector<const GameTable::Costume::Param*> OtherCostumes() const;

  void OnMsg_CharSelect();
  void OnSuccessCharSelect(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  void StartStage();
  void OnSuccessStageStart(int32_t result, std::shared_ptr<PktMsgType> pktmsg);

  bool isSelect_ = true;
  int32_t chartableid_ = 1;
  int32_t costumeId_ = 0;
  std::vector<const Skill*> skills_;
  int32_t skillIdx_ = 0;
  Ref<Director> director_;
};
