/*
 * Makes units from templates, keeps them in one list for each row id and lends out those that
 * aren't active. Nothing marks a unit as lent but its own activation, so whoever gets one must
 * activate it before asking again, or the same one may come back.
 */
#include "battle/unit/UnitPool.h"

#include "assets/ResourceMgr.h"

Unit* UnitPool::make(const std::string& path) {
  Unit* unit = ResourceMgr::CreateFromAssetBundle<Unit>("unit", path);
  if (unit) unit->object()->setActive(false);
  return unit;
}

void UnitPool::CreatePool(int32_t tableId, const std::string& path, int32_t count) {
  if (count < 1 || HasPool(tableId)) return;
  Units units;
  while (std::ssize(units) < count) {
    Unit* unit = make(path);
    if (!unit) return;
    unit->tableId = tableId;
    units.push_back(unit);
  }
  // Stored only when all are made, so a template that fails leaves no half-filled pool behind.
  mDicPool_[tableId] = std::move(units);
}

Unit* UnitPool::AddUnit(int32_t tableId, const std::string& path) {
  if (!HasPool(tableId)) {
    // If the template fails, no pool is stored and GetUnit gives null.
    CreatePool(tableId, path, 1);
    return GetUnit(tableId);
  }
  Unit* unit = make(path);
  if (!unit) return nullptr;
  unit->tableId = tableId;
  mDicPool_[tableId].push_back(unit);
  return unit;
}

void UnitPool::DestroyPool(int32_t tableId) {
  // Taken out of the map before its units are destroyed; this is also what ends the loop in
  // DestroyAll.
  const auto pool = mDicPool_.extract(tableId);
  if (pool.empty()) return;
  for (Unit* unit : pool.mapped()) {
    if (unit) destroy(unit->object());
    --SpawnUnitCount;
  }
}

void UnitPool::DestroyAll() {
  while (!mDicPool_.empty()) DestroyPool(mDicPool_.begin()->first);
  SpawnUnitCount = 0;
}

UnitPool::Units UnitPool::freeUnits(int32_t tableId) const {
  const auto pool = mDicPool_.find(tableId);
  if (pool == mDicPool_.end()) return {};
  Units units = pool->second;
  std::erase_if(units, [](const Unit* unit) { return !unit || unit->IsActivate(); });
  return units;
}

Unit* UnitPool::GetUnit(int32_t tableId) {
  const Units units = freeUnits(tableId);
  if (units.empty()) return nullptr;
  ++SpawnUnitCount;
  return units.front();
}

std::vector<Ref<Unit>> UnitPool::GetUnits(int32_t tableId, int32_t count) {
  Units units = freeUnits(tableId);
  // The count is only a minimum: with 5 free and 3 asked for, all 5 are given and counted.
  if (std::ssize(units) < count) return {};
  SpawnUnitCount += static_cast<int32_t>(units.size());
  return units;
}

void UnitPool::ReturnToPool(Unit* unit) {
  if (!unit) return;
  unit->object()->setActive(false);
  --SpawnUnitCount;
}

void UnitPool::ReturnAllToPool(int32_t tableId) {
  // Without this test the [] below would add an empty pool, and CreatePool would then refuse the
  // id.
  if (!HasPool(tableId)) return;
  for (Unit* unit : Units(mDicPool_[tableId])) ReturnToPool(unit);
}
