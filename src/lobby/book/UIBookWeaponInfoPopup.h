#pragma once
// UIBookWeaponInfoPopup: a weapon in the book, and how it looks once it is fully grown.

#include "lobby/book/UIBookPage.h"

class UIBookWeaponInfoPopup : public UIBookPage {
  CLASS(UIBookWeaponInfoPopup, UIBookPage)

  Ref<Picture> kWeaponTex;  // of RenderTargetWeapon
  Ref<Sprite> kGradeSpr;
  Ref<Picture> kEquipCharTex;  // who has it
  Ref<Button> kChangeBtn;
  Ref<SceneObject> LockChangeObj;
  FIELDS(kWeaponTex, kGradeSpr, kEquipCharTex, kChangeBtn, LockChangeObj)

  void OnClick_ChangeBtn();
  void OnClick_ViewBtn();
  void OnClick_WeaponInfoBtn();
  OPERATIONS(OnClick_ChangeBtn, OnClick_ViewBtn, OnClick_WeaponInfoBtn)

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;

 protected:
  eBookGroup Group() const override { return eBookGroup::Weapon; }

 private:
  const GameTable::Weapon::Param* weapon_ = nullptr;
  bool canChange_ = false;  // one of them was fully grown once
  bool showsEffect_ = false;
};
