/*
 * Fills in name, level, order and grade for the two current fighters before they meet. Renewal
 * takes them from the arena world, and does nothing in another kind of world; Show writes one
 * side.
 */
#include "battle/hud/arena/UIArenaVsPanel.h"

#include "assets/config/game_config.h"
#include "battle/player/Player.h"
#include "battle/world/WorldPVP.h"
#include "core/FLocalizeString.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIArenaVsPanel)
SCREEN_LAYOUT(UIArenaVsPanel, {.scenes = {"Stage"}, .values = {{"Type", "Panel"}}})

void UIArenaVsPanel::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  const auto* world = dynamic_cast<WorldPVP*>(World::Instance());
  if (!world) return;
  Show(UIPlayerInfo, world->GetCurrentPlayerTeamCharOrNull(), world->CurPlayerCharIndex());
  Show(UIOpponentInfo, world->GetCurrentOpponentTeamCharOrNull(), world->CurOpponentCharIndex());
}

void UIArenaVsPanel::Show(const sUICharInfo& info, const Player* fighter, int32_t order) {
  constexpr int32_t kFirst = 1482;
  // Without a fighter or its data, the side keeps what it showed before.
  if (!fighter || !fighter->charData) return;
  const CharData& character = *fighter->charData;
  const std::vector<int32_t>& most = account().GameConfig->CharMaxLevel;
  // A negative grade would turn into a huge index, so it counts as 0. A grade beyond the table
  // shows the level without its maximum.
  const auto grade = static_cast<size_t>(std::max(0, character.Grade));
  FLocalizeString::SetLabel(info.LbName, fighter->tableName);
  if (grade < most.size())
    FLocalizeString::SetLabel(info.LbLevel, eTEXTID::LEVEL_OF_MOST_TEXT, character.Level, most[grade]);
  else
    FLocalizeString::SetLabel(info.LbLevel, eTEXTID::LEVEL_TEXT, character.Level);
  // The texts for the places follow one another: order 0 takes 1482, order 2 takes 1484.
  FLocalizeString::SetLabel(info.LbOrder, kFirst + order);
  if (!info.SprGrade) return;
  info.SprGrade->setSpriteName(fillIn("grade_{0:D2}", character.Grade));
  // Comes after the name, because the size is that of the new picture.
  info.SprGrade->makeNaturalSize();
}
