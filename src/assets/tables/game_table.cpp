/*
 * Instantiates LoadTable for GameTable, so that its callers can link to it.
 */
#include "assets/tables/game_table.h"

#include "assets/tables/load_table.h"

template std::shared_ptr<const GameTable> LoadTable<GameTable>(std::string_view path);
