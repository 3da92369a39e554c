/*
 * Holds a stock of items, made in advance by LoadDropItems, and throws some of them out when a
 * unit is defeated or a skill asks for them. DropItem rolls through the groups that its owner
 * names, DropItemBySkill wants one certain item, and both leave the choice of free items to Place.
 * Whether an item is in use is read from its active state alone, so hiding it is all it takes to
 * return it.
 */
#include "battle/world/DropItemMgr.h"

#include "assets/ResourceMgr.h"
#include "assets/config/battle_config.h"
#include "assets/tables/game_client_table.h"
#include "battle/enemy/Enemy.h"
#include "battle/player/Player.h"
#include "battle/scenery/EnvObject.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/DropItem.h"
#include "battle/world/World.h"
#include "engine/math/random.h"
#include "state/GameInfo.h"

REGISTER_CLASS(DropItemMgr)

static int32_t most() { return battleConfig().MaxDropItemNum; }

// How many may fall at the same time, of each kind.
static int32_t slots() {
  const World* world = World::Instance();
  const BaseEnemyMgr* enemies = world ? world->EnemyMgr.get() : nullptr;
  if (!enemies) return 1;
  const int32_t largest = enemies->maxMonsterCountInSpawnGroup, cap = enemies->MaxSpawnMonsterCount;
  // One for each enemy that can be out, one to spare, one more in an arena and one for each object
  // of the scenery. A largest group of 8 with a cap of 5 and 3 objects gives 5 + 1 + 3 = 9 outside
  // an arena. A cap below 1 sets no limit.
  return (cap < 1 ? largest : std::min(cap, largest)) + 1 + (world->IsArena() ? 1 : 0) +
         enemies->GetEnvObjectCount();
}

void DropItemMgr::LoadDropItems() {
  mListDropItem_.clear();
  const auto table = account().GameClientTable;
  if (!table) return;
  // With 9 slots and a limit of 10 per roll, 90 of each row are made.
  const int32_t count = most() * slots();
  for (const auto& row : table->DropItems) {
    if (row.ModelPb.empty()) continue;
    for (int32_t i = 0; i < count; ++i) {
      auto* item = ResourceMgr::CreateFromAssetBundle<::DropItem>("item", row.ModelPb);
      // If one can't be made, the rest of this row is given up and the next row has its turn.
      if (!item) break;
      item->Init(row);
      item->object()->setActive(false);
      mListDropItem_.emplace_back(item);
    }
  }
}

// All zeros means that nothing falls, since roll passes over group 0.
struct Drops {
  int32_t allId = 0, allRolls = 0;        // of these rows each falls
  int32_t randomId = 0, randomRolls = 0;  // these have their chance
};

static Drops dropsOf(const Unit& owner) {
  if (const auto* enemy = dynamic_cast<const Enemy*>(&owner); enemy && enemy->data)
    return {enemy->data->AllDropItemID, enemy->data->AllDropItemValue, enemy->data->RandomDropItemID,
            enemy->data->RandomItemValue};
  if (const auto* thing = dynamic_cast<const EnvObject*>(&owner))
    return {thing->AllDropItemID, thing->AllDropItemValue, thing->RandomDropItemID, thing->RandomItemValue};
  // Other units drop nothing, and neither does an enemy without data.
  return {};
}

void DropItemMgr::DropItem(Unit* owner) {
  const auto table = account().GameClientTable;
  if (!owner || !table) return;
  // The seed comes before the first roll. DropItem::Launch draws from the same generator, so the
  // directions of the throws follow from it too.
  random::seed(owner->object()->liveId().slot);
  const Drops drops = dropsOf(*owner);
  const auto roll = [&](int32_t group, int32_t rolls, bool hasChance) {
    for (const auto& row : table->RandomDrops) {
      if (group <= 0 || row.GroupID != group) continue;
      for (int32_t i = 0; i < rolls; ++i) {
        // Seven tenths of the table's chance is used: a Prob of 50 becomes 35, so draws from 0 to
        // 34 let it fall.
        if (hasChance && random::below(0, 100) >= toInt(static_cast<float>(row.Prob) * 0.7f)) continue;
        // The upper end is held to the limit that the stock was made for.
        Place(*owner, row.DropItemIndex,
              random::inclusive(row.DropItemValueMin, std::min(row.DropItemValueMax, most())));
      }
    }
  };
  roll(drops.allId, drops.allRolls, false);
  roll(drops.randomId, drops.randomRolls, true);
}

void DropItemMgr::DropItemBySkill(Unit* owner, int32_t dropItemId, int32_t dropCnt) {
  if (owner) Place(*owner, dropItemId, std::min(dropCnt, most()));
}

void DropItemMgr::GiveAllTo(Player& player) {
  for (::DropItem* item : mListDropItem_) {
    if (!item || !item->IsActive()) continue;
    // Goes past DropItem::Get, so the sound and the particles of a single pick-up are left out.
    player.GetItem(item);
    item->object()->setActive(false);
  }
}

void DropItemMgr::Place(const Unit& owner, int32_t dropItemId, int32_t count) {
  std::vector<::DropItem*> free;
  // Gathered first and thrown afterwards, because it must be known that there are enough before
  // the first one is shown. The search stops collecting at count, and a count of 0 throws nothing.
  for (::DropItem* item : mListDropItem_)
    if (item && !item->IsActive() && item->data->ID == dropItemId && std::ssize(free) < count)
      free.push_back(item);
  if (std::ssize(free) < count) return;
  for (::DropItem* item : free) item->Drop(owner.GetCenterPos());
}
