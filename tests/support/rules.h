/*
 * Gives the store the same configuration objects that the fixture holds, so that a test can change
 * a rule through `config`, `battle` or `client` after SetUp(). The other helpers write rows into
 * the account's table or put items, characters and the like straight into the lists of the store,
 * without any request. What they return is shared with the store and can be altered in place.
 */
#pragma once
// An account whose rules a test sets: both configurations and the client's table can be changed at any time.

#include <vector>

#include "assets/config/battle_config.h"
#include "assets/config/game_config.h"
#include "state/times.h"
#include "support/account.h"

class RulesTest : public AccountTest {
 protected:
  void SetUp() override {
    AccountTest::SetUp();
    store().GameConfig = config;
    store().BattleConfig = battle;
    store().GameClientTable = client;
  }

  // Levels from `first` on, each with the experience at which it ends.
  void addCurve(int32_t group, int32_t first, const std::vector<int32_t>& ends) {
    // Curves added earlier stay, because the present rows are put back together with the new ones.
    auto rows = table->LevelUps.rows();
    // With `first` 5 and `ends` {100, 250}, level 5 ends at 100 and level 6 at 250.
    for (const int32_t end : ends) rows.push_back({.Group = group, .Level = first++, .Exp = end});
    table->LevelUps.fill(std::move(rows));
  }
  void hold(int32_t item, int32_t count) {  // one more stack
    // An empty list gives uid 5000, the next stack 5001. Uids stay different as long as no stack
    // is removed in between.
    const int64_t uid = 5000 + std::ssize(store().ItemList);
    store().ItemList.push_back(std::make_shared<ItemData>(uid, item));
    store().ItemList.back()->Count = count;
  }
  void setGold(int64_t gold) { store().UserData->SetGoods(eGOODSTYPE::GOLD, gold); }
  // A step of growth that takes this much of an item.
  GameTable::ItemReqList::Param& require(int32_t group, int32_t level, int32_t item, int32_t count) {
    auto& needed = row(table->ItemReqLists, group);
    // Replaces the whole row, so a second call for the same group keeps nothing of the first.
    // Further fields can be set through the returned reference.
    needed = {.Group = group,
              .Level = level,
              .ItemID1 = item,
              .Count1 = count,
              .ItemID2 = -1,
              .ItemID3 = -1,
              .ItemID4 = -1};
    return needed;
  }

  Shared<CharData> addChar(int64_t uid, int32_t tableId) {
    auto& character = store().CharList.emplace_back(std::make_shared<CharData>());
    // Init() runs when the character is already in the list.
    character->Init(uid, tableId);
    return character;
  }
  Shared<WeaponData> addWeapon(int64_t uid, int32_t tableId) {
    return store().WeaponList.emplace_back(std::make_shared<WeaponData>(uid, tableId));
  }
  Shared<GemData> addGem(int64_t uid, int32_t tableId) {
    return store().GemList.emplace_back(std::make_shared<GemData>(uid, tableId));
  }
  Shared<CardData> addCard(int64_t uid, int32_t tableId) {
    return store().CardList.emplace_back(std::make_shared<CardData>(uid, tableId));
  }
  Shared<BuffEffectData> addBuff(int32_t tableId, eBuffEffectType type, int32_t value, int32_t secondsLeft) {
    auto& buff =
        store().UserBuffEffectData->BuffEffectDataList.emplace_back(std::make_shared<BuffEffectData>());
    // The value belongs to the table's row, not to the buff, and is written before FindBuff()
    // looks that row up.
    row(table->Buffs, tableId).Value = value;
    buff->BuffTableID = tableId;
    buff->BuffEffectType = type;
    buff->TableData = table->FindBuff(tableId);
    // Counted from the server's time: -5 makes a buff that ended five seconds ago.
    buff->BuffEndTime = GameSupport::GetCurrentServerTime() + TimeSpan::fromSeconds(secondsLeft);
    return buff;
  }

  std::shared_ptr<::GameConfig> config = std::make_shared<::GameConfig>();
  std::shared_ptr<::BattleConfig> battle = std::make_shared<::BattleConfig>();
  std::shared_ptr<::GameClientTable> client = std::make_shared<::GameClientTable>();
};
