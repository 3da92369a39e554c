/*
 * Fills the cells of an exchange screen with the event's items, pairing them by position, and
 * shows how many of each the player has.
 */
#include "lobby/stages/events/exchange_items.h"

#include "lobby/inventory/thing_looks.h"
#include "state/GameInfo.h"

static void show(const UIGoodsTex& cell, int32_t itemId) {
  // An id of 0 marks an unused item, whose cell is hidden.
  setActive(cell.goodsUnit, itemId != 0);
  setActive(cell.bgSpr, itemId != 0);
  if (itemId == 0) return;
  if (cell.texIcon) cell.texIcon->setTexture(events::ItemIcon(itemId));
  if (cell.goodsUnit) cell.goodsUnit->SetText(CountText(account().GetItemIDCount(itemId)));
}

void ShowExchangeItems(const std::vector<UIGoodsTex>& cells, const events::Event& event) {
  const int32_t items[] = {event.EventItemID1, event.EventItemID2, event.EventItemID3,
                           event.EventItemID4, event.EventItemID5, event.EventItemID6};
  // Four cells show the first four items; cells beyond the sixth stay untouched.
  for (size_t i = 0; i < std::min(cells.size(), std::size(items)); ++i) show(cells[i], items[i]);
}
