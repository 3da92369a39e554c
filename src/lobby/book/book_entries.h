#pragma once
// The collection book: what it lists stands in the table Book, what the account has met of it in the
// account's book lists. Heroes and costumes have no entries there; a setting marks those that are new.

#include "assets/tables/game_client_table.h"
#include "core/enums/items.h"
#include "requests/Request.h"
#include "state/records/equipment.h"

using BookRow = GameClientTable::Book::Param;

std::vector<const BookRow*> BookRowsOf(eBookGroup group);          // in the order of the book
Shared<BookData> FindBookEntry(eBookGroup group, int32_t itemId);  // null for what was never met

// Opens the page of a weapon, a card or a monster. The server hears when a new one was seen, and its answer
// goes to `onSeen`.
void ShowBookPage(eBookGroup group, int32_t itemId, const OnReceiveCallBack& onSeen);
void ConfirmBookEntry(eBookGroup group, int32_t itemId, const OnReceiveCallBack& onSeen);

void RenewBookCover();  // when a part of the book closes: what is new there is counted again

constexpr int32_t kBookTitle = 1044500;  // of the whole book; those of its parts follow by their number

// While the game is tested or reviewed all pages tell everything.
bool IsBookOpenToAll();
