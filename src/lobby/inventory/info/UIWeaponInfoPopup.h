#pragma once
// UIWeaponInfoPopup: all about a weapon: whose it is, its skill, and the gems in it.

#include "lobby/inventory/info/ThingInfoPopup.h"

class UIWeaponInfoPopup : public ThingInfoPopup {
  CLASS(UIWeaponInfoPopup, ThingInfoPopup)

  Ref<Picture> kWeaponTex;  // of the stage of weapons
  Ref<Label> kCharLabel;
  Ref<Label> kSkillNameLabel, kSkillLevelLabel, kSkillDescLabel;
  Ref<Sprite> kSPIconSpr;
  Ref<Label> kSPLabel;
  Ref<SceneObject> kSocket;  // the places for gems
  std::vector<Ref<Sprite>> kGemSlotLockList;
  std::vector<Ref<Picture>> kGemTexList;
  std::vector<Ref<Button>> kGemChangeBtnList;
  FIELDS(kWeaponTex, kCharLabel, kSkillNameLabel, kSkillLevelLabel, kSkillDescLabel, kSPIconSpr, kSPLabel,
         kSocket, kGemSlotLockList, kGemTexList, kGemChangeBtnList)

  void OnClick_GemChangeBtn(int32_t index);
  OPERATIONS(OnClick_GemChangeBtn)

  void InitComponent() override;
  void onHidden() override;

 protected:
  eContentsPosKind Kind() const override { return eContentsPosKind::WEAPON; }
  bool Read() override;
  void ShowThing() override;
  Places FindPlaces() const override;
  GameSupport::ThingUse Use() const override { return GameSupport::UseOf(*weapon_); }

 private:
  void InvokeShowWeapon();

  Shared<WeaponData> weapon_;
};
