/*
 * Reckons how much favour gifts bring to a hero and how far that carries him. A taste, parsed from
 * the hero's row, sets the rate of each gift; a curve turns running totals into levels and shares.
 * A gift choice joins both: before it takes another gift, it adds up the value of those picked and
 * compares the total with the curve.
 */
#include "rules/favour.h"

#include <algorithm>
#include <cmath>

#include "core/CurrentGameConfig.h"
#include "state/GameInfo.h"

namespace GameSupport {

bool IsGift(const ItemData& item) {
  return item.TableData && item.TableData->SubType == toNumber(eITEMSUBTYPE::MATERIAL_PREFERENCE_PRESENT);
}

// --- What a hero likes

GiftTaste::Gifts GiftTaste::Parse(std::string_view ids) {
  Gifts gifts;
  // Spaces go first, and then pieces that are no number or no known item are dropped: "101, x,102"
  // leaves 101 and 102, if both have rows.
  for (const std::string& piece : split(replaceAll(ids, " ", ""), ','))
    if (const auto id = parseInt32(piece))
      if (const auto* item = Rows().FindItem(*id)) gifts.push_back(item);
  return gifts;
}

GiftTaste GiftTaste::Of(const GameTable::Character::Param& hero) {
  return {Parse(hero.PreferenceStep1), Parse(hero.PreferenceStep2)};
}

ePreferenceType GiftTaste::TypeOf(int32_t itemId) const {
  const auto has = [itemId](const Gifts& gifts) {
    return std::ranges::any_of(gifts, [itemId](const auto* gift) { return gift->ID == itemId; });
  };
  // The first step is asked first, so an item in both lists counts as VeryGood.
  return has(step1) ? ePreferenceType::VeryGood : has(step2) ? ePreferenceType::Good : ePreferenceType::None;
}

int32_t GiftTaste::ValueOf(const ItemData& gift) const {
  if (!gift.TableData) return 0;
  const ::GameConfig& config = CurrentGameConfig();
  const ePreferenceType type = TypeOf(gift.TableID);
  const float rate = type == ePreferenceType::VeryGood ? config.PreferenceStepRate1
                     : type == ePreferenceType::Good   ? config.PreferenceStepRate2
                                                       : 1;
  // Rounded up for each single gift, before any count is applied: a value of 5 at a rate of 1.5
  // brings 8.
  return toInt(std::ceil(static_cast<float>(gift.TableData->Value) * rate));
}

// --- Levels

FavourCurve::FavourCurve(int32_t group)
    : rows_(Rows().LevelUps.findAll([group](const Row& row) { return row.Group == group; })) {}

const FavourCurve::Row* FavourCurve::At(int32_t level) const {
  const auto found = std::ranges::find(rows_, level, &Row::Level);
  return found == rows_.end() ? nullptr : *found;
}

int32_t FavourCurve::LevelAt(int32_t level, int32_t exp) const {
  // Exp is the total at which a level ends. With 100, 250 and 0 for levels 0 to 2, a total of 260
  // climbs from 0 to 2 and stops there, as that row asks for nothing.
  for (const Row* row = At(level); row && row->Exp >= 1 && exp >= row->Exp; row = At(level)) ++level;
  return level;
}

float FavourCurve::Share(int32_t level, int32_t exp) const {
  const Row* const row = At(level);
  if (!row || row->Exp < 1) return 1;
  const Row* const before = At(level - 1);
  const int32_t start = before ? before->Exp : 0;
  // With the rows 100 and 250, a total of 175 at level 1 is 75 of 150, so 0.5. A total below the
  // level's start is taken as gained within the level.
  const int32_t gained = exp >= start ? exp - start : exp;
  return static_cast<float>(gained) / static_cast<float>(std::max(row->Exp - start, 1));
}

// --- Gifts to give

int32_t GiftChoice::Count() const {
  int32_t sum = 0;
  for (const auto& gift : picked_) sum += gift->Count;
  return sum;
}

int32_t GiftChoice::CountOf(int64_t uid) const {
  const auto gift = firstOf(picked_, &ItemData::ItemUID, uid);
  return gift ? gift->Count : 0;
}

int32_t GiftChoice::Value() const {
  int32_t sum = 0;
  for (const auto& gift : picked_) sum += taste_.ValueOf(*gift) * gift->Count;
  return sum;
}

Shared<ItemData> GiftChoice::Best() const {
  // Among equals max_element keeps the earliest pick.
  const auto best = std::ranges::max_element(
      picked_, {}, [this](const auto& gift) { return toNumber(taste_.TypeOf(gift->TableID)); });
  return best == picked_.end() ? nullptr : *best;
}

bool GiftChoice::Add(const ItemData& gift, int32_t count) {
  if (!hero_ || curve_.IsTop(hero_->FavorLevel)) return false;
  const auto& levels = curve_.Levels();
  // The last row has no experience, so the one before it holds the total that leads to the top.
  // The new gift isn't counted yet: if 250 is needed, a total of 240 still lets one in, even if it
  // goes beyond.
  const bool reachesTop = levels.size() >= 2 && hero_->FavorExp + Value() >= levels[levels.size() - 2]->Exp;
  if (reachesTop || Count() >= hero_->FavorPreCnt || CountOf(gift.ItemUID) >= gift.Count) return false;
  auto picked = firstOf(picked_, &ItemData::ItemUID, gift.ItemUID);
  // The pick is an object of its own, so counting it up leaves the owned stack unchanged.
  if (!picked) picked = picked_.emplace_back(std::make_shared<ItemData>(gift.ItemUID, gift.TableID));
  picked->Count += count;
  return true;
}

}  // namespace GameSupport
