/*
 * Decides what a trade of weapons or cards brings back. Trade checks the things and the add-on,
 * gathers the products that can come out, rolls once whether the grade rises, and draws evenly
 * among the products of the grade it arrives at. TradeChance and BringsSomething use the same
 * product list without rolling, so a change to the helpers changes both the forecast and the
 * trade.
 */
#include "economy/trades.h"

#include <algorithm>
#include <climits>
#include <set>

#include "engine/math/random.h"

namespace economy {
namespace {

constexpr int32_t kRare = 2;  // trades of this group bring what others never do

struct Product {
  int32_t id, grade;
};

// True also means that there is an add-on, so callers may read terms.addOn after it.
bool Does(const TradeTerms& terms, int32_t function) {
  return terms.addOn && terms.addOn->AddFuncType == function;
}

// Whoever asks for somebody's weapon may get a rare one, too.
std::vector<Product> ProductsOf(const GameTable& tables, const TradeTerms& terms) {
  const bool isForSomebody = terms.isForWeapons && Does(terms, kTradeForCharacter);
  std::vector<Product> products;
  const auto add = [&](const auto& row, bool isWished) {
    // For a character the formula's group is ignored and any positive Tradeable will do; otherwise
    // the group has to match exactly.
    const bool comesOut = isForSomebody ? row.Tradeable > 0 : row.Tradeable == terms.formula.TradeGroup;
    if (comesOut && isWished) products.push_back({row.ID, row.Grade});
  };
  if (terms.isForWeapons)
    for (const auto& row : tables.Weapons)
      add(row, !isForSomebody || row.CharacterID == terms.addOn->AddFuncValue);
  else
    for (const auto& row : tables.Cards)
      add(row, !Does(terms, kTradeCardType) || row.Type == terms.addOn->AddFuncValue);
  return products;
}

// The best one up to the grade that was drawn, or else the least of those above.
int32_t GradeNear(const std::vector<Product>& products, int32_t drawn) {
  // Of the grades 3, 4 and 6, a drawn 5 gives 4 and a drawn 2 gives 3. An empty list would give
  // INT_MAX, so callers check for that first.
  int32_t best = 0, least = INT_MAX;
  for (const Product& product : products) {
    if (product.grade <= drawn) best = std::max(best, product.grade);
    least = std::min(least, product.grade);
  }
  return best > 0 ? best : least;
}

int32_t LuckOf(const TradeTerms& terms) {
  // The division drops what is short of a hundred: 250 triples the luck, 99 leaves it as it was.
  const int32_t times = Does(terms, kTradeMoreLuck) ? 1 + terms.addOn->AddFuncValue / 100 : 1;  // whole ones
  return std::max(terms.formula.SuccessProb, 0) * times;
}

}  // namespace

const TradeFormula* FindTrade(const GameTable& tables, int32_t grade, int32_t count) {
  return tables.FindFacilityTrade(
      [=](const TradeFormula& row) { return row.MaterialGrade == grade && row.MaterialCount == count; });
}

int32_t TradePlaces(const GameTable::Facility::Param& post, int32_t level) {
  // Level 1 has just EffectValue places, and each further level adds one: 3 become 5 at level 3.
  return post.EffectValue + level - 1;
}

bool IsTradeAllowed(const TradeAddOn& addOn, int32_t grade) {
  // UseGrade is the first grade that is too high: with 4, things of grade 3 pass and those of 4
  // don't. 0 or less sets no limit.
  return addOn.UseGrade <= 0 || grade < addOn.UseGrade;
}

// Luck counts in parts of 100'000, so 1000 of them are one percent; 1999 still shows as 1.
static int32_t percentOf(int32_t luck) { return luck / 1000; }

int32_t TradeChance(const TradeFormula& formula) { return percentOf(LuckOf({.formula = formula})); }

int32_t TradeChance(const GameTable& tables, const TradeTerms& terms) {
  const int32_t grade = terms.formula.MaterialGrade;
  const std::vector<Product> products = ProductsOf(tables, terms);
  // In the rare group whatever comes out counts as better. Elsewhere a lucky roll must be able to
  // reach a higher grade than the one given, or the chance is 0.
  const bool hasBetter =
      !products.empty() && (terms.formula.TradeGroup == kRare || GradeNear(products, grade + 1) > grade);
  return hasBetter ? std::min(percentOf(LuckOf(terms)), 100) : 0;
}

bool BringsSomething(const GameTable& tables, const TradeTerms& terms) {
  return !ProductsOf(tables, terms).empty();
}

std::optional<Deal> Trade(const GameTable& tables, const TradeTerms& terms,
                          std::span<const TradeThing> things, int32_t places) {
  constexpr int32_t kCertain = 100'000, kForCards = 1, kForWeapons = 2;
  const int32_t grade = terms.formula.MaterialGrade;
  std::set<uint64_t> uids;
  // The insert fails for a uid that is already there, so one thing can't be laid down twice.
  for (const TradeThing& thing : things)
    if (!thing.isFree || thing.grade != grade || !uids.insert(thing.uid).second) return std::nullopt;
  if (std::ssize(things) != terms.formula.MaterialCount || std::ssize(things) > places) return std::nullopt;

  Deal deal;
  if (const TradeAddOn* addOn = terms.addOn) {
    const int32_t kind = terms.isForWeapons ? kForWeapons : kForCards;
    // An AddType of 0 goes with cards and weapons alike.
    if (!IsTradeAllowed(*addOn, grade) || (addOn->AddType != 0 && addOn->AddType != kind))
      return std::nullopt;
    deal.price = {.ItemID1 = addOn->AddItemID, .Count1 = addOn->AddItemCount};
  }
  std::vector<Product> products = ProductsOf(tables, terms);
  if (products.empty()) return std::nullopt;
  // Luck at or above kCertain wins every roll, so it needs no cap here.
  const bool isLucky = random::below(0, kCertain) < LuckOf(terms);
  const int32_t drawn = GradeNear(products, grade + (isLucky ? 1 : 0));
  // GradeNear returned a grade from this very list, so at least one product stays and the draw
  // below has something to pick from.
  std::erase_if(products, [drawn](const Product& product) { return product.grade != drawn; });
  // Both draws use the whole list, so an extra one may bring the same product again.
  for (int32_t i = 0; i < (Does(terms, kTradeExtra) ? 2 : 1); ++i) {
    const auto place = static_cast<size_t>(random::below(0, static_cast<int32_t>(products.size())));
    deal.gains.push_back(
        {terms.isForWeapons ? eREWARDTYPE::WEAPON : eREWARDTYPE::CARD, products[place].id, 1});
  }
  return deal;
}

}  // namespace economy
