#pragma once
// UIUserCharDetailPopup: another player's character with all that it carries, to look at. The board says
// whose (RankUserType, an eRankUserType) and holds what finds it; whoever opens this has asked the server
// before.

#include "core/FComponent.h"
#include "lobby/characters/skills/UISkillListSlot.h"
#include "lobby/inventory/UIGemOptUnit.h"
#include "lobby/inventory/UIItemListSlot.h"
#include "lobby/inventory/UIStatusUnit.h"
#include "state/records/teams.h"

class UIUserCharDetailPopup : public FComponent, public ItemCellHost {
  CLASS(UIUserCharDetailPopup, FComponent)

  struct GemPlace {
    Ref<Sprite> kLockSpr;
    Ref<Picture> kGemTex;
    Ref<Button> kButton;
    FIELDS(kLockSpr, kGemTex, kButton)
  };

  Ref<Label> kNameLabel, kLevelLabel;
  Ref<Sprite> kGradeSpr;
  Ref<SceneObject> kRank;              // of its owner
  Ref<Sprite> kIcon_1Spr, kIcon_2Spr;  // for the first one, and for others
  Ref<Label> kRankLabel;
  std::vector<Ref<UISkillListSlot>> kSkillList;
  // --- Cards
  std::vector<Ref<UIItemListSlot>> kCardItemList;
  Ref<SceneObject> kMainSkill;
  Ref<Label> kMainSkillNameLabel, kMainSkillLevelLabel, kMainSkillTimeLabel, kMainSkillDesceLabel;
  // --- Weapons
  Ref<SceneObject> kWeapon;
  Ref<UIItemListSlot> kWeaponItemListSlot, kSubWeaponItemListSlot;
  Ref<Label> kWeaponSkillNameLabel, kWeaponSkillLevelLabel, kWeaponSkillDescLabel;
  Ref<Sprite> kWeaponSkillCountSpr;
  Ref<Label> kWeaponSkillCountLabel;
  std::vector<GemPlace> kGemList, kSubGemList;
  // --- The gem that was touched
  Ref<SceneObject> kGem_Tooltip;
  Ref<UIStatusUnit> kGemStatusUnit_00, kGemStatusUnit_01;
  std::vector<Ref<UIGemOptUnit>> kGemOptList;
  FIELDS(kNameLabel, kLevelLabel, kGradeSpr, kRank, kIcon_1Spr, kIcon_2Spr, kRankLabel, kSkillList,
         kCardItemList, kMainSkill, kMainSkillNameLabel, kMainSkillLevelLabel, kMainSkillTimeLabel,
         kMainSkillDesceLabel, kWeapon, kWeaponItemListSlot, kSubWeaponItemListSlot, kWeaponSkillNameLabel,
         kWeaponSkillLevelLabel, kWeaponSkillDescLabel, kWeaponSkillCountSpr, kWeaponSkillCountLabel,
         kGemList, kSubGemList, kGem_Tooltip, kGemStatusUnit_00, kGemStatusUnit_01, kGemOptList)

  void OnClick_BackBtn() { OnClickClose(); }
  void OnClick_GemChangeBtn(int32_t index) { ChooseGem(member_.MainGemList, index); }
  void OnClick_SubGemChangeBtn(int32_t index) { ChooseGem(member_.SubGemList, index); }
  void OnClick_HideToolTip();
  OPERATIONS(OnClick_BackBtn, OnClick_GemChangeBtn, OnClick_SubGemChangeBtn, OnClick_HideToolTip)

  void OnClick_Item(UIItemListSlot&) override {}
  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onShown() override;
  void onHidden() override;

 private:
  void Find();
  void ShowRank();
  void ShowCards();
  template <class T>
  void ShowThing(UIItemListSlot& cell, const Shared<T>& thing);
  void ShowWeapons();
  void ShowGems(const WeaponData* weapon, const SharedList<GemData>& gems,
                const std::vector<GemPlace>& places) const;
  void ChooseGem(const SharedList<GemData>& gems, int32_t index);
  void ShowToolTip();

  TeamCharData member_;  // without a character when nobody was found
  Shared<GemData> gem_;  // the one to see from near
  int32_t rank_ = 0;     // 0 for none
  bool hidesGems_ = false;
};
