#pragma once
// RenderTargetWeapon: the small stage whose picture screens show: the weapons of one hero, alone in front of
// a camera of their own. It lies in the lobby's scene, hidden until a screen switches its object on; scenes
// without such screens have none.
//
//   if (auto* stage = RenderTargetWeapon::Instance()) {
//     stage->object()->setActive(true);
//     stage->InitRenderTargetWeapon(weapon->TableID, weapon->WeaponUID, true);
//   }

#include "assets/tables/game_table.h"
#include "core/Singleton.h"
#include "engine/render/camera.h"
#include "lobby/inventory/WeaponModel.h"
#include "lobby/shell/shell_widgets.h"

class RenderTargetWeapon : public FMonoSingleton<RenderTargetWeapon> {
  CLASS(RenderTargetWeapon, FMonoSingleton<RenderTargetWeapon>)
  static constexpr bool kMadeOnDemand = false;

  Ref<Camera> camDefault;
  Ref<SceneObject> kWeaponPosistionObj;  // what a drag in the viewer turns: all places lie below it
  // By the number of the hero who has the weapon. Each lists its views, and each view a place for either
  // hand.
  std::vector<Ref<PositionList>> WeaponPositionList;
  FIELDS(camDefault, kWeaponPosistionObj, WeaponPositionList)

  // An owned weapon, or that of the table's row with the unique id -1. Without a change the one that stands
  // there already stays.
  void InitRenderTargetWeapon(int32_t tableid, int64_t uid, bool bchangecostume);
  void ShowWeaponEffect(bool bshow);  // that of fully grown ones
  void MoveType(int32_t type);        // to another view

  AttachObject* Right() const { return model_.Right(); }
  AttachObject* Left() const { return model_.Left(); }

  void onCreated() override;

 private:
  using Row = GameTable::Weapon::Param;
  const PositionList* ViewOf(const Row* row, int32_t type) const;

  int32_t tableid_ = -1;
  int64_t uid_ = -1;
  int32_t type_ = -1;  // the view
  float defaultSize_ = 0.8f;
  WeaponModel model_;
};
