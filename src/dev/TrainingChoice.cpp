/*
 * Fills a grid with one button for each row of the character table. The chosen character joins the
 * account if it isn't there yet, the screen closes, and the fight begins with its record.
 */
#include "dev/TrainingChoice.h"

#include "battle/hud/GameUIManager.h"
#include "battle/hud/hero_part.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "offline/NetLocalSvr.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UITrainingChoice)
SCREEN_LAYOUT(UITrainingChoice, {.scenes = {"Stage"}})

void UITrainingChoice::onShown() {
  constexpr int32_t kInRow = 7;
  constexpr float kApart = 136;
  Super::onShown();
  // The screen may be shown again, and its old cells would lie under the new ones.
  for (SceneObject* old : kHeroes->children()) destroy(old);
  const auto& heroes = Rows().Characters.rows();
  // One less than the number of lines, which centres the grid: 15 heroes give 2, so the lines lie
  // at 136, 0 and -136.
  const auto lines = static_cast<float>((std::ssize(heroes) - 1) / kInRow);
  int32_t n = 0;
  for (const auto& row : heroes) {
    SceneObject* cell = instantiate(kTemplate, kHeroes);
    Utility::SetLayer(cell, kHeroes->layer(), true);
    cell->name = fillIn("{0}", row.ID);
    cell->setPosition({kApart * (static_cast<float>(n % kInRow) - 0.5f * (kInRow - 1)),
                       kApart * (0.5f * lines - static_cast<float>(n / kInRow)), 0});
    showIcon(cell->getInChildren<Picture>(), "Icon/Set/Set_Chara_" + row.Icon);
    FLocalizeString::SetLabel(cell->getInChildren<Label>(), row.Name);
    cell->get<Button>()->clicked.add(this, &UITrainingChoice::Choose, row.ID);
    ++n;
  }
}

void UITrainingChoice::Choose(int32_t character) {
  if (!account().GetCharDataByTableID(character)) NetLocalSvr::Instance().AddChar(character, -1);
  SetUIActive(false, false);
  // Looked up after AddChar, since the fight needs the record's CUID and not the table id.
  if (const auto record = account().GetCharDataByTableID(character))
    GameUIManager::Instance()->BeginWith(record->CUID);
}
