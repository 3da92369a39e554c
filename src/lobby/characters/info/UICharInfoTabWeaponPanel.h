/*
 * Declares a page whose widgets come in two parallel sets, one for each weapon, so that the same
 * helpers can fill both. Renewal sets chardata_, main_ and sub_, and the Show methods and button
 * handlers work from these until the next renewal. The drawing of the weapons runs beside that as
 * a routine over several frames.
 */
#pragma once
// UICharInfoTabWeaponPanel: the two weapons that the character carries, with their gems and their looks. The
// second one comes with a level.

#include "core/FComponent.h"
#include "lobby/inventory/UIItemListSlot.h"
#include "state/records/characters.h"

class UICharInfoTabWeaponPanel : public FComponent, public ItemCellHost {
  CLASS(UICharInfoTabWeaponPanel, FComponent)

  Ref<Label> kSkillNameLabel, kSkillLevelLabel, kSkillDescLabel;
  Ref<Sprite> kSPIconSpr;
  Ref<Label> kSPLabel;
  Ref<Button> kWeaponChangeBtn, kSubWeaponChangeBtn, kWeaponSkinDelBtn, kSubWeaponSkinDelBtn;
  Ref<UIItemListSlot> kMainWeaponSlot, kSubWeaponSlot;
  // For each weapon the lock, picture and button lists go to ShowGemSlots together; they describe
  // the same gem places.
  std::vector<Ref<Sprite>> kGemSlotLockList, kSubGemSlotLockList;
  std::vector<Ref<Picture>> kGemTexList, kSubGemTexList;
  std::vector<Ref<Button>> kGemChangeBtnList, kSubGemChangeBtnList;
  Ref<Label> kLockLabel;  // its parent covers the place of the second weapon
  Ref<SceneObject> kSubWeaponEmptyObj;
  std::vector<Ref<SceneObject>> kSubWeaponLockDisableObjs;  // only with a second weapon
  Ref<Picture> kMainSkinTex, kSubSkinTex;
  Ref<Label> kMainSkinLb, kSubSkinLb;
  FIELDS(kSkillNameLabel, kSkillLevelLabel, kSkillDescLabel, kSPIconSpr, kSPLabel, kWeaponChangeBtn,
         kSubWeaponChangeBtn, kWeaponSkinDelBtn, kSubWeaponSkinDelBtn, kMainWeaponSlot, kSubWeaponSlot,
         kGemSlotLockList, kSubGemSlotLockList, kGemTexList, kSubGemTexList, kGemChangeBtnList,
         kSubGemChangeBtnList, kLockLabel, kSubWeaponEmptyObj, kSubWeaponLockDisableObjs, kMainSkinTex,
         kSubSkinTex, kMainSkinLb, kSubSkinLb)

  void OnClick_WeaponChangeBtn();
  void OnClick_SubWeaponChangeBtn();
  void OnClick_GemChangeBtn(int32_t index);
  void OnClick_SubGemChangeBtn(int32_t index);
  void OnClick_MainSkinChange() { ChooseSkin(eWeaponSlot::MAIN); }
  void OnClick_SubSkinChange() { ChooseSkin(eWeaponSlot::SUB); }
  void OnClick_MainSkinDel();
  void OnClick_SubSkinDel();
  OPERATIONS(OnClick_WeaponChangeBtn, OnClick_SubWeaponChangeBtn, OnClick_GemChangeBtn,
             OnClick_SubGemChangeBtn, OnClick_MainSkinChange, OnClick_SubSkinChange, OnClick_MainSkinDel,
             OnClick_SubSkinDel)

  void OnClick_Item(UIItemListSlot&) override {}
  void Renewal(bool bChildren = false) override;
  void onShown() override;
  void onHidden() override;

 private:
  // The widgets for the skin of one weapon, borrowed from the fields for a single call of
  // ShowSkin.
  struct Skin {
    Button* remove;
    Picture* picture;
    Label* name;
  };
  void Pose();
  Routine DrawWeapons(float delay);
  Routine MakeRoom();
  void ShowOnStage();
  void ShowSecond();
  static void ShowSkin(int32_t weaponId, const Skin& widgets);
  void ChooseSkin(eWeaponSlot slot);
  // Takes the skins of both weapons, 0 for none; the one that is not to change must be passed as
  // it is.
  void Wear(int32_t mainSkin, int32_t subSkin);
  void OnSkinChange(int32_t result, std::shared_ptr<PktMsgType> pktmsg);

  Shared<CharData> chardata_;
  // Null when the place is empty. sub_ is filled without a look at the level; ShowSecond does
  // that.
  Shared<WeaponData> main_, sub_;
};
