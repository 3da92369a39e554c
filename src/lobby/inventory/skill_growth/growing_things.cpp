/*
 * Writes the picture, grade and name of a weapon or a card into the widgets a screen passes,
 * through one template behind both overloads. TableData is read without a test, so callers check
 * it first.
 */
#include "lobby/inventory/skill_growth/growing_things.h"

#include "core/FLocalizeString.h"
#include "lobby/inventory/growth/growing_thing.h"

template <class Thing>
static void showThing(const Thing& thing, const GrowingThingWidgets& widgets) {
  if (widgets.picture) ShowPicture(widgets.picture, thing);
  // Grade 3 gives "itemgrade_L_3".
  if (widgets.grade) widgets.grade->setSpriteName(fillIn("itemgrade_L_{0}", thing.TableData->Grade));
  FLocalizeString::SetLabel(widgets.name, thing.TableData->Name);
}

void ShowGrowingThing(const WeaponData& weapon, const GrowingThingWidgets& widgets) {
  showThing(weapon, widgets);
}
void ShowGrowingThing(const CardData& card, const GrowingThingWidgets& widgets) { showThing(card, widgets); }
