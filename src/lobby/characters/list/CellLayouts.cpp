/*
 * Switches between two lists, remembers the choice in the settings, and builds each list only when
 * it is first shown.
 */
#include "lobby/characters/list/CellLayouts.h"

#include "core/util/scene_objects.h"
#include "engine/store/settings.h"
#include "rules/tutorial.h"

void CellLayouts::Open(FToggle* toggle) const {
  const int32_t layout = GameSupport::IsTutorial() ? 1 : settings::getInt(setting_, 1);
  if (toggle) toggle->SetToggle(layout, SelectEvent::Code);
}

bool CellLayouts::Choose(int32_t nSelect, SelectEvent type) {
  if (type == SelectEvent::Enable) return false;
  const bool isLarge = nSelect != 0;
  setActive(small_, !isLarge);
  setActive(large_, isLarge);
  Refresh();
  settings::setInt(setting_, isLarge);
  return true;
}

void CellLayouts::Refresh() {
  FList* list = Shown();
  if (!list) return;
  // exchange marks the list as built and returns the earlier mark: the first time it is filled,
  // later it is refreshed where it stands.
  std::exchange(IsLarge() ? isLargeBuilt_ : isSmallBuilt_, true) ? list->RefreshNotMove()
                                                                 : list->UpdateList();
}
