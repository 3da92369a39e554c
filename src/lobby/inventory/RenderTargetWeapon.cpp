/*
 * Builds the model of one weapon in a view chosen by its hero, and remembers row, unique id and
 * view to tell whether a rebuild is needed.
 */
#include "lobby/inventory/RenderTargetWeapon.h"

#include "rules/weapon_growth.h"
#include "state/GameInfo.h"

REGISTER_CLASS(RenderTargetWeapon)

void RenderTargetWeapon::onCreated() {
  // Kept for weapons without a view, as each view brings its own camera size.
  if (camDefault) defaultSize_ = camDefault->size;
}

const PositionList* RenderTargetWeapon::ViewOf(const Row* row, int32_t type) const {
  for (const PositionList* places : WeaponPositionList)
    if (row && places && places->kIndex == row->CharacterID) return places->GetPosition(type);
  return nullptr;
}

void RenderTargetWeapon::InitRenderTargetWeapon(int32_t tableid, int64_t uid, bool bchangecostume) {
  // The view must be the first one too: after MoveType(1) the same weapon is built anew in view 0.
  if (!bchangecostume && tableid == tableid_ && uid == uid_ && type_ == 0) return;
  tableid_ = tableid;
  uid_ = uid;
  type_ = 0;
  model_.Clear();
  const auto owned = account().GetWeaponData(uid);
  const Row* row = owned ? owned->TableData : Rows().FindWeapon(tableid);
  const PositionList* view = ViewOf(row, type_);
  if (camDefault) camDefault->size = view ? view->kSize : defaultSize_;
  const bool isFullyGrown = owned && GameSupport::IsWeaponOpenTerms_Effect(*owned);
  // ViewOf finds nothing for a null row, so a view here means that row can be read.
  if (view) model_.Build(*row, *view, "RenderTargetWeapon", isFullyGrown);
}

// --- What screens change about it

void RenderTargetWeapon::ShowWeaponEffect(bool bshow) {
  for (AttachObject* held : {model_.Right(), model_.Left()})
    if (held) held->ActiveEffect(bshow);
}

void RenderTargetWeapon::MoveType(int32_t type) {
  const PositionList* view = ViewOf(Rows().FindWeapon(tableid_), type);
  // An unknown view changes nothing, type_ included.
  if (!view) return;
  type_ = type;
  model_.MoveTo(*view);
}
