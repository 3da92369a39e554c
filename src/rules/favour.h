#pragma once
// Favour: how much a hero likes the player. Gifts raise it, and those that the hero likes raise it more. Each
// level may bring a reward, and the last one a boost for the whole account. Favour is a running total.

#include <string_view>
#include <vector>

#include "assets/tables/game_table.h"
#include "state/records/characters.h"
#include "state/records/equipment.h"

ENUM(ePreferenceType, int32_t, None = 0, Good = 1, VeryGood = 2)

namespace GameSupport {

bool IsGift(const ItemData& item);

// What a hero likes to get, in the order of its row.
struct GiftTaste {
  using Gifts = std::vector<const GameTable::Item::Param*>;
  Gifts step1;  // above all
  Gifts step2;

  static Gifts Parse(std::string_view ids);  // whatever is no item is left out
  static GiftTaste Of(const GameTable::Character::Param& hero);
  ePreferenceType TypeOf(int32_t itemId) const;
  int32_t ValueOf(const ItemData& gift) const;  // the favour that one of them brings
};

// The levels of a hero's favour, from 0 on. The row of the last one has no experience.
class FavourCurve {
 public:
  using Row = GameTable::LevelUp::Param;
  FavourCurve() = default;
  explicit FavourCurve(int32_t group);

  const std::vector<const Row*>& Levels() const { return rows_; }
  const Row* At(int32_t level) const;  // none for an unknown level
  bool IsTop(int32_t level) const { return rows_.empty() || level >= rows_.back()->Level; }
  int32_t LevelAt(int32_t level, int32_t exp) const;  // that one or a higher one
  float Share(int32_t level, int32_t exp) const;      // of the way to the next; 1 where there is none

 private:
  std::vector<const Row*> rows_;
};

// The gifts that are about to be given to a hero, and when it is enough.
class GiftChoice {
 public:
  GiftChoice() = default;
  GiftChoice(Shared<CharData> hero, GiftTaste taste, FavourCurve curve)
      : hero_(std::move(hero)), taste_(std::move(taste)), curve_(std::move(curve)) {}

  bool Add(const ItemData& gift, int32_t count);  // false when the hero takes no more, or there are no more
  void Clear() { picked_.clear(); }

  const SharedList<ItemData>& List() const { return picked_; }  // each with the count that was picked
  int32_t Count() const;
  int32_t CountOf(int64_t uid) const;
  int32_t Value() const;
  Shared<ItemData> Best() const;  // the first of those that the hero likes most; none without any

 private:
  Shared<CharData> hero_;
  GiftTaste taste_;
  FavourCurve curve_;
  SharedList<ItemData> picked_;
};

}  // namespace GameSupport
