#include "lobby/inventory/skill_growth/growing_things.h"

#include "assets/ResourceMgr.h"
#include "core/FLocalizeString.h"
#include "rules/card_growth.h"

template <class Row>
static void show(const Row& row, Texture* picture, const GrowingThingWidgets& widgets) {
  if (widgets.picture) widgets.picture->setTexture(picture);
  if (widgets.grade) widgets.grade->setSpriteName(format("itemgrade_L_{0}", row.Grade));
  FLocalizeString::SetLabel(widgets.name, row.Name);
}

void ShowGrowingThing(const WeaponData& weapon, const GrowingThingWidgets& widgets) {
  show(*weapon.TableData, LookOf(weapon.TableData)->icon, widgets);
}

// A card's whole picture changes once it is fully grown.
void ShowGrowingThing(const CardData& card, const GrowingThingWidgets& widgets) {
  const GameTable::Card::Param& row = *card.TableData;
  auto* whole = ResourceMgr::LoadFromAssetBundle<Texture>(
      "card", format("Card/{0}_{1}.png", row.Icon, GameSupport::GetCardImageNum(card)));
  show(row, whole ? whole : LookOf(&row)->icon, widgets);
}
