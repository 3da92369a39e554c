/*
 * Turns a holder or a place into the name of a picture and sets that on kIconTex. Most overloads
 * end in Show, which adds the path of the set icons, while a weapon brings its own item icon.
 */
#include "lobby/inventory/UIItemStateUnit.h"

#include "lobby/icons.h"
#include "rules/facility_times.h"

REGISTER_CLASS(UIItemStateUnit)

void UIItemStateUnit::Show(const std::string& set) {
  if (kIconTex) kIconTex->setTexture(GameSupport::LoadIcon("Icon/Set/Set_" + set));
}

void UIItemStateUnit::InitItemStateUnit(const GameTable::Character::Param* character) {
  // The row's Icon goes into the name: an Icon of 12 loads Icon/Set/Set_Chara_12.png.
  if (character) Show(fillIn("Chara_{0}.png", character->Icon));
}
void UIItemStateUnit::InitItemStateUnit(const CharData* character) {
  if (character) InitItemStateUnit(character->TableData);
}
void UIItemStateUnit::InitItemStateUnit(const WeaponData* weapon) {
  if (weapon && weapon->TableData && kIconTex)
    kIconTex->setTexture(GameSupport::LoadIcon("Icon/Item/" + weapon->TableData->Icon));
}
void UIItemStateUnit::InitItemStateUnit(const FacilityData& facility) {
  Show(GameSupport::GetFacilityIconName(facility));
}
void UIItemStateUnit::InitItemStateUnit(const BadgeData&) { Show("Common.png"); }
void UIItemStateUnit::InitItemStateUnit(const Dispatch* dispatch) {
  if (dispatch) Show("Facility_SptDispatch.png");
}
void UIItemStateUnit::InitArmoryStateUnit() { Show("Wpn_Depot.png"); }
