#pragma once
// GameSupport: the rules that the client works out for itself. One name for those who ask, one pair of files
// for each family of rules; include the family or, for several, this file.
//
// Rules read the account and the tables and answer; they change nothing unless they say so, and know no
// screens (see screen_hooks.h). Stats are counted in single precision, step by step, as the server does.

#include "rules/account_growth.h"
#include "rules/arena_opponents.h"
#include "rules/arena_power.h"
#include "rules/arena_season.h"
#include "rules/arena_teams.h"
#include "rules/campaigns.h"
#include "rules/card_growth.h"
#include "rules/character_growth.h"
#include "rules/collection_bonuses.h"
#include "rules/combat_stats.h"
#include "rules/daily_events.h"
#include "rules/facility_times.h"
#include "rules/friends.h"
#include "rules/gem_growth.h"
#include "rules/growth_checks.h"
#include "rules/growth_guide.h"
#include "rules/missions.h"
#include "rules/passes.h"
#include "rules/progress_checks.h"
#include "rules/requirements.h"
#include "rules/rewards.h"
#include "rules/stage_checks.h"
#include "rules/stage_suggestions.h"
#include "rules/store_sales.h"
#include "rules/texts.h"
#include "rules/time_texts.h"
#include "rules/tutorial.h"
#include "rules/user_buffs.h"
#include "rules/weapon_growth.h"
#include "state/times.h"
