// Whether everything that can grow has a price for each of its steps, and every lock its key.

#include "core/enums/items.h"
#include "engine/text/text.h"
#include "table_maker.h"

using namespace engine;

namespace pack {

// Rows of one sheet may be spread over several sources, so all tables are searched. The visitor
// also gets the source, which a fault has to name. A sheet that isn't there gives no rows and no
// fault by itself.
void TableMaker::forEachRow(std::string_view sheet, const RowVisitor& visit) {
  for (const Table& table : tables_)
    for (const Source& source : table.sources)
      if (source.sheet == sheet)
        for (const Json& row : source.rows.items()) visit(source, row);
}

void TableMaker::checkGrowth() {
  forEachRow("GameConfig", [this](const Source& file, const Json& config) {
    checkPrices(config);
    checkKeys(file, config);
    checkSources();
  });
}

void TableMaker::checkPrices(const Json& config) {
  std::set<std::pair<int64_t, int64_t>> prices;  // the group and the level that is left
  forEachRow("ItemReqList", [&](const Source&, const Json& price) {
    prices.emplace(price["Group"].int64(), price["Level"].int64());
  });
  // A price belongs to the level that is left, so the last level needs none: from 0 with a limit
  // of 3, prices for 0, 1 and 2 are looked up. A group of 0 or less is passed over.
  const auto check = [&](const char* sheet, const char* column, int64_t first, const auto& last) {
    forEachRow(sheet, [&](const Source& source, const Json& thing) {
      const int64_t group = thing[column].int64();
      for (int64_t level = first; group > 0 && level < last(thing); ++level)
        if (!prices.contains({group, level}))
          fail(source, thing, fillIn("ItemReqList {0} has no price from level {1} on", group, level));
    });
  };
  const auto byGrade = [&config](const char* limits) {
    return [&limits = config[limits]](const Json& thing) {
      const auto grade = static_cast<size_t>(thing["Grade"].int64());
      return limits[grade].int64();
    };
  };
  // This limit is read once, here, while byGrade picks one for each row by its Grade.
  const auto always = [&config](const char* limit) {
    return [most = config[limit].int64()](const Json&) { return most; };
  };
  const auto own = [](const Json& thing) { return thing["MaxLevel"].int64(); };
  check("Weapon", "WakeReqGroup", 0, byGrade("_WeaponWakeMax"));
  check("Card", "WakeReqGroup", 0, byGrade("_CardWakeMax"));
  check("Gem", "WakeReqGroup", 0, always("_GemMaxWake"));
  // Heroes start at 1: a limit of 6 asks for prices from 1 to 5.
  check("Character", "WakeReqGroup", 1, always("_CharMaxGrade"));
  check("CharacterSkillPassive", "ItemReqListID", 0, own);
  check("AwakeSkill", "ItemReqListID", 0, own);
  check("Facility", "LevelUpItemReq", 0, own);
}

// The order counts: the stores on display have to be known before Store is read, and what they
// sell before heroes and memberships are looked up in it.
void TableMaker::checkKeys(const Source& file, const Json& config) {
  std::set<int64_t> shown, openers, openingGifts;
  std::set<std::pair<int64_t, int64_t>> sold;  // kind and number
  forEachRow("StoreDisplayGoods",
             [&](const Source&, const Json& row) { shown.insert(row["StoreID"].int64()); });
  forEachRow("Store", [&](const Source&, const Json& row) {
    if (shown.contains(row["ID"].int64()))
      sold.emplace(row["ProductType"].int64(), row["ProductIndex"].int64());
  });
  forEachRow("Character", [&](const Source& source, const Json& hero) {
    if (!sold.contains({toNumber(eREWARDTYPE::CHAR), hero["ID"].int64()}))
      fail(source, hero, "no store shows this hero");
  });

  // The last place for skills opens with a membership, as long as that lasts.
  constexpr size_t kPlaces = 4;
  // With fewer than four entries there is no last place to open, so the rest is left out.
  if (config["_CharSkillSlotLimitLevel"].size() < kPlaces) return;
  // Followed from its far end: first the buffs that open a place, then the groups of random gifts
  // that hold such a buff, then a plan that has such a group as its reward.
  forEachRow("Buff", [&](const Source&, const Json& buff) {
    if (buff["Type"].string() == "Buff_SkillSlot") openers.insert(buff["ID"].int64());
  });
  forEachRow("Random", [&](const Source&, const Json& gift) {
    if (gift["ProductType"].int64() == toNumber(eREWARDTYPE::BUFF) &&
        openers.contains(gift["ProductIndex"].int64()))
      openingGifts.insert(gift["GroupID"].int64());
  });
  bool opens = false;
  // One plan is enough, but it has to do both: give an opening gift and be sold in a store on
  // display.
  forEachRow("MonthlyFee", [&](const Source&, const Json& plan) {
    opens |= openingGifts.contains(plan["RewardID"].int64()) &&
             sold.contains({toNumber(eREWARDTYPE::MONTHLYFEE), plan["MonthlyFeeID"].int64()});
  });
  if (!opens) fail(file, config["_CharSkillSlotLimitLevel"], "no store shows what opens the last skill slot");
}

}  // namespace pack
