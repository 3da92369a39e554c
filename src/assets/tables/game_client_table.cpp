/*
 * Instantiates the loader and the destructor of GameClientTable in one place.
 */
#include "assets/tables/game_client_table.h"

#include "assets/tables/load_table.h"

template std::shared_ptr<const GameClientTable> LoadTable<GameClientTable>(std::string_view path);

GameClientTable::~GameClientTable() = default;
