#pragma once
// DropItemMgr: what falls when somebody is defeated. All of it is made at the start of a stage and used
// again; when too little is left for a roll, nothing of that roll falls.

#include <vector>

#include "core/Singleton.h"

class DropItem;
class Player;
class Unit;

class DropItemMgr : public MonoSingleton<DropItemMgr> {
  CLASS(DropItemMgr, MonoSingleton<DropItemMgr>)

  void LoadDropItems();        // once it is known how many enemies there are at once
  void DropItem(Unit* owner);  // what its row says, or its template; the same at each death of that one
  void DropItemBySkill(Unit* owner, int32_t dropItemId, int32_t dropCnt);
  void GiveAllTo(Player& player);  // what still lies there or flies; the battle is won

 private:
  void Place(const Unit& owner, int32_t dropItemId, int32_t count);
  std::vector<Ref<::DropItem>> mListDropItem_;
};
