/*
 * Brings the record families together, so that one include gives their types and one macro names
 * them all. Each family header supplies its own list, and the macro below joins these lists into a
 * single one.
 */
#pragma once
// Every record, for those who deal with all messages.

#include "net/records/account.h"
#include "net/records/arena.h"
#include "net/records/arena_user.h"
#include "net/records/cards.h"
#include "net/records/characters.h"
#include "net/records/common.h"
#include "net/records/community.h"
#include "net/records/events.h"
#include "net/records/facilities.h"
#include "net/records/figure_room.h"
#include "net/records/growth.h"
#include "net/records/items.h"
#include "net/records/login.h"
#include "net/records/mail.h"
#include "net/records/missions.h"
#include "net/records/product_pack.h"
#include "net/records/reward_answers.h"
#include "net/records/server_tables.h"
#include "net/records/stages.h"
#include "net/records/store.h"
#include "net/records/user.h"
#include "net/records/weapons.h"

// The names are expanded only where the macro is used, so a new family needs both its include
// above and its name here. The commas between families stand here; a family's own list must not
// end with one.
#define ALL_RECORDS                                                                                      \
  ACCOUNT_RECORDS, ARENA_RECORDS, ARENA_USER_RECORDS, CARDS_RECORDS, CHARACTERS_RECORDS, COMMON_RECORDS, \
      COMMUNITY_RECORDS, EVENTS_RECORDS, FACILITIES_RECORDS, FIGURE_ROOM_RECORDS, GROWTH_RECORDS,        \
      ITEMS_RECORDS, LOGIN_RECORDS, MAIL_RECORDS, MISSIONS_RECORDS, PRODUCT_PACK_RECORDS,                \
      REWARD_ANSWERS_RECORDS, SERVER_TABLES_RECORDS, STAGES_RECORDS, STORE_RECORDS, USER_RECORDS,        \
      WEAPONS_RECORDS
