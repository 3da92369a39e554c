#pragma once
// CostumeUnit: puts a character into its costume, and weapons into its hands.
//
// A character's template shows it in plain clothes, which give way to the model of its costume, if there is
// one. So InitCostumeChar comes before Unit::Init, which looks for bones and animations, and SetCostume after
// it. Whoever changes parts of the model later calls GetBones on the unit.
//
// Outside of battles the pieces of one weapon hang on it and are shown together. In a battle it carries two
// weapons and shows one of them.

#include "battle/player/costume/AttachObject.h"
#include "battle/player/costume/CostumeBody.h"

class Unit;

struct sWeaponItem {
  int64_t UID = 0;
  const WeaponData* Data = nullptr;  // when it was given; those of the account are found by their UID
  Ref<AttachObject> LeftObj, RightObj, LeftSubObj, RightSubObj, LeftSub2Obj, RightSub2Obj;
  Ref<Unit> AddedUnitWeapon;  // one that flies beside the hero
  std::string OriginalName;   // of its objects while it is put away

  void Show(bool show, const std::string& changeName);
  void ChangeName(const std::string& name);  // cut-scenes find the weapon in hand by it
  void Destroy();
};

class CostumeUnit : public Component {
  CLASS(CostumeUnit, Component)

  const GameTable::Costume::Param* Param = nullptr;  // its costume
  const CharData* charData = nullptr;                // whose dress it is
  Ref<::CostumeBody> CostumeBody;                    // none in plain clothes

  // --- The costume
  void InitCostumeChar(const CharData* chardata);
  void InitCostumeChar(int32_t tableid);  // of the costume
  void SetCostumeBody(int32_t costumeid, int32_t costumecolor, int32_t costumestateflag,
                      const DyeingData* dyeingData);
  void ShowObject(std::string_view objName, bool show);  // a mesh that the costume has for one place alone
  bool HasPartsColor() const { return !CostumeBody || CostumeBody->TexPartsColor; }

  // --- Outside of battles
  void SetCostume(const CharData* chardata, bool bweaponshow);  // with the weapon it has equipped
  void SetWeaponAttach(const CharData& chardata, bool bweaponshow);
  void SetWeaponAttachTableData(int32_t weapontableid, bool wake, bool bweaponshow);
  AttachObject* AttachItem(const std::string& strmodel, bool bmaxwake, bool skipRemoveAttachItem);
  void RemoveAttachItem(AttachObject::eTYPE slottype);
  AttachObject* GetAttachObject(AttachObject::eTYPE type) const;
  void ShowAttachedObject(bool show);
  void ChangeAttachWeaponName(const std::string& name);

  // --- In a battle: weapons by eWeaponSlot. The first one is in hand.
  void SetCostume(const CharData* chardata);  // with both weapons it has equipped
  void SetCostume(const CharData* chardata, const WeaponData* mainWeaponData,
                  const WeaponData* subWeaponData);  // somebody else's
  sWeaponItem* GetWeaponItemOrNull(int32_t index);
  void ShowWeaponByWeaponUID(int64_t weaponUID);
  void ShowWeaponByIndex(int32_t index, const std::string& changeWeaponName);  // "" for its own name
  void HideWeapon();
  void ChangeAllWeaponName(const std::string& name);

 private:
  using WeaponRow = GameTable::Weapon::Param;
  AttachObject* Load(const std::string& model, bool isFullyGrown);
  void AttachWeapon(const WeaponRow& row, bool isFullyGrown);
  std::optional<sWeaponItem> Carry(const WeaponData* weapon, int32_t skinTableId);
  void DressBody(const CharData& chardata);

  std::vector<Ref<AttachObject>> _attachobj;
  std::array<std::optional<sWeaponItem>, 2> mWeaponItem;
};
