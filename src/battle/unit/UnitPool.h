#pragma once
// UnitPool: units that are made once, by the id of their row, and lent out again and again. They are lent
// inactive: whoever gets one activates it, and gives it back.

#include <map>
#include <string>

#include "battle/unit/Unit.h"

class UnitPool {
 public:
  int32_t SpawnUnitCount = 0;  // lent out

  void CreatePool(int32_t tableId, const std::string& path, int32_t count);  // of a template in "unit"
  bool HasPool(int32_t tableId) const { return mDicPool_.contains(tableId); }
  Unit* AddUnit(int32_t tableId, const std::string& path);  // one more; none without its template
  void DestroyPool(int32_t tableId);
  void DestroyAll();

  Unit* GetUnit(int32_t tableId);                                   // none when all are in play
  std::vector<Ref<Unit>> GetUnits(int32_t tableId, int32_t count);  // all that are free; none for too few
  void ReturnToPool(Unit* unit);
  void ReturnAllToPool(int32_t tableId);

 private:
  using Units = std::vector<Ref<Unit>>;
  static Unit* make(const std::string& path);
  Units freeUnits(int32_t tableId) const;
  std::map<int32_t, Units> mDicPool_;
};
