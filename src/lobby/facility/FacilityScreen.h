#pragma once
// FacilityScreen: what the screens of all facilities have in common: the name and level of the room that is
// open, what it takes to build or improve it, and the ways to the other rooms.
//
// Facilities in one room are a group. The first of them heads it, and its level is that of all. The board
// names one of the group (FacilityID).

#include "core/FComponent.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "state/records/places.h"

class FacilityScreen : public FComponent {
  CLASS(FacilityScreen, FComponent)

  // --- The room
  Ref<Label> kNameLabel, kLevelLabel;                      // the level stands behind the name
  Ref<Label> kEffectDescLabel;                             // what it is for
  Ref<Label> kInfoEffectTitleLabel, kInfoEffectDescLabel;  // what its work brings, and how much
  Ref<Button> kUpgradeBtn;                                 // up to its highest level
  Ref<SceneObject> kLevelUpEff;                            // once after it was improved
  Ref<SceneObject> kInfo;                                  // all that a built one has

  // --- In place of that, before it is built
  Ref<SceneObject> kLock;
  Ref<Button> kActiveBtn;
  Ref<Sprite> kLockSpr;
  Ref<Label> kLockLevelLabel;  // the rank that it needs

  // The ways to all rooms. An FIndex tells the place of its head among the facilities, a child "dis" marks
  // the one that is open.
  std::vector<Ref<SceneObject>> kFacilityBtns;
  FIELDS(kNameLabel, kLevelLabel, kEffectDescLabel, kInfoEffectTitleLabel, kInfoEffectDescLabel, kUpgradeBtn,
         kLevelUpEff, kInfo, kLock, kActiveBtn, kLockSpr, kLockLevelLabel, kFacilityBtns)

  void OnClick_Upgrade();
  void OnClick_Active();
  virtual void OnClick_MoveFacility(int32_t idx);
  OPERATIONS(OnClick_Upgrade, OnClick_Active, OnClick_MoveFacility)

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onShown() override;

 protected:
  // Both are looked up each time, since a new login replaces all records. Null while nothing is open.
  Shared<FacilityData> Facility() const;  // that the screen was opened for
  Shared<FacilityData> Head() const;
  bool IsBuilt() const;
  void ShowEffect(int32_t value);

 private:
  void ShowWaysToRooms(const FacilityData& head);
  void ShowLock(const FacilityData& head);
  void OpenUpgrade();

  int32_t mFacilityId = 0;
  int32_t shownHead_ = 0;
  int32_t _prevLv = -1;  // of the room when it was last shown
};
