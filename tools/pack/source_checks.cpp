// Whether players can get each thing that the tables have: find it, win it, buy it or make it.

#include "core/enums/items.h"
#include "engine/text/text.h"
#include "table_maker.h"
#include "table_references.h"

using namespace engine;

namespace pack {

namespace {

using Column = std::pair<std::string_view, std::string_view>;  // of a sheet

// Each of these columns holds a number that is matched with GroupID of the sheet "Random", not the
// number of a thing itself.
constexpr Column kRewardGroups[] = {{"Stage", "N_DropID"},
                                    {"Stage", "Luck_DropID"},
                                    {"Stage", "Condi_DropID"},
                                    {"LoginBonus", "RewardGroupID"},
                                    {"LoginEvent", "RewardGroupID"},
                                    {"RankUPReward", "RewardGroupID"},
                                    {"WeeklyMissionSet", "RewardGroupID"},
                                    {"DailyMissionSet", "RewardGroupID"},
                                    {"DailyMission", "RewardGroupID"},
                                    {"InfluenceMission", "RewardGroupID"},
                                    {"PassSet", "N_RewardID"},
                                    {"PassSet", "S_RewardID"},
                                    {"MonthlyFee", "RewardID"},
                                    {"ArenaReward", "RewardGroupID"},
                                    {"Weapon", "Decomposition"},
                                    {"Card", "Decomposition"}};

// For columns that hold only the number of a thing: the kind is fixed by the column and has to be
// given here.
struct Gift {
  std::string_view sheet, column;
  eREWARDTYPE kind;
};
constexpr Gift kGifts[] = {{"Character", "InitWeapon", eREWARDTYPE::WEAPON},
                           {"Character", "InitCostume", eREWARDTYPE::COSTUME},
                           {"RoomTheme", "InitFunc", eREWARDTYPE::ROOMFUNC},
                           {"FacilityItemCombine", "ItemID", eREWARDTYPE::ITEM},
                           {"GameConfig", "_InitWeaponList", eREWARDTYPE::WEAPON},
                           {"GameConfig", "_InitGemList", eREWARDTYPE::GEM},
                           {"GameConfig", "_InitCardList", eREWARDTYPE::CARD},
                           {"GameConfig", "_InitItemList", eREWARDTYPE::ITEM},
                           {"GameConfig", "_InitCostumeList", eREWARDTYPE::COSTUME},
                           {"GameConfig", "_InitUserMarkList", eREWARDTYPE::USERMARK},
                           {"GameConfig", "_InitRoomID", eREWARDTYPE::ROOMTHEME}};

// Sheets whose rows name a kind of reward and its number.
constexpr std::string_view kRewards[][3] = {{"ArenaTower", "RewardType", "RewardIndex"},
                                            {"CardDispatchMission", "RewardType", "RewardIndex"},
                                            {"FacilityOperationRoom", "ProductType", "ProductIndex"},
                                            {"EventResetReward", "ProductType", "ProductIndex"},
                                            {"EventExchangeReward", "ProductType", "ProductIndex"},
                                            {"StoreRoom", "ProductType", "ProductIndex"}};

bool isOneOf(int64_t value, std::initializer_list<eITEMSUBTYPE> kinds) {
  return std::ranges::any_of(kinds, [value](eITEMSUBTYPE kind) { return value == toNumber(kind); });
}

}  // namespace

// Works from the outside in: first the groups and offers that players can reach, then the things
// inside them, and at the end each thing of the tables is looked up in what was found. The order
// of the passes matters, since each one reads sets that the earlier ones filled. For example, a
// shown offer of kind GACHA with index 12 puts 12 into groups, a "Random" row of group 12 with
// weapon 301 puts that pair into found, and weapon 301 then passes.
void TableMaker::checkSources() {
  using enum eREWARDTYPE;
  // The number alone would not do, because a weapon and a card may have the same one.
  std::set<std::pair<int64_t, int64_t>> found;  // kind and number
  std::set<int64_t> groups, offers;
  for (const auto& [sheet, column] : kRewardGroups)
    forEachRow(sheet, [&](const Source&, const Json& row) { groups.insert(row[column].int64()); });

  forEachRow("StoreDisplayGoods",
             [&](const Source&, const Json& row) { offers.insert(row["StoreID"].int64()); });
  // Items that open into something else lead on to an offer or a group. Whether players can get
  // such an item itself is not asked here; the last loop tells that for the item on its own.
  forEachRow("Item", [&](const Source&, const Json& item) {
    if (item["Type"].int64() != toNumber(eITEMTYPE::USE)) return;
    const int64_t use = item["SubType"].int64();
    if (use == toNumber(eITEMSUBTYPE::USE_STORE_PACKAGE)) offers.insert(item["Value"].int64());
    if (isOneOf(use, {eITEMSUBTYPE::USE_SELECT_ITEM, eITEMSUBTYPE::USE_RANDOM_ITEM,
                      eITEMSUBTYPE::USE_PACKAGE_ITEM}))
      groups.insert(item["Value"].int64());
  });
  // Must come after the passes over "StoreDisplayGoods" and "Item", which between them fill
  // offers; an offer that neither of them names does not count as a source.
  forEachRow("Store", [&](const Source&, const Json& offer) {
    const int64_t kind = offer["ProductType"].int64(), index = offer["ProductIndex"].int64();
    // Who has no friends pays with something else.
    const bool needsFriends = offer["PurchaseType"].int64() == toNumber(GOODS) &&
                              offer["PurchaseIndex"].int64() == toNumber(eGOODSTYPE::FRIENDPOINT);
    if (!offers.contains(offer["ID"].int64()) || needsFriends) return;
    // For these two kinds the index is the number of a group, so what is in it is only known after
    // the passes over "Random".
    if (kind == toNumber(GACHA) || kind == toNumber(PACKAGE))
      groups.insert(index);
    else
      found.emplace(kind, index);
  });

  // This pass only widens groups. The things are gathered in a second pass, so that rows of a
  // group added here count even if they stand further up in the sheet.
  forEachRow("Random", [&](const Source&, const Json& row) {  // draws in a package
    if (groups.contains(row["GroupID"].int64()) && row["ProductType"].int64() == toNumber(GACHA))
      groups.insert(row["ProductIndex"].int64());
  });
  // The same rows give a draw as a found pair too, which does no harm: GACHA is not among the
  // kinds that are looked up below.
  forEachRow("Random", [&](const Source&, const Json& row) {
    if (groups.contains(row["GroupID"].int64()))
      found.emplace(row["ProductType"].int64(), row["ProductIndex"].int64());
  });
  for (const auto& [sheet, type, index] : kRewards)
    forEachRow(sheet,
               [&](const Source&, const Json& row) { found.emplace(row[type].int64(), row[index].int64()); });
  for (const Gift& gift : kGifts)
    forEachRow(gift.sheet, [&](const Source&, const Json& row) {
      // A column may hold one number or a list of them; a list gives one pair for each entry, all
      // of the same kind.
      const Json& given = row[gift.column];
      if (!given.isArray()) found.emplace(toNumber(gift.kind), given.int64());
      for (const Json& one : given.items()) found.emplace(toNumber(gift.kind), one.int64());
    });

  for (const eREWARDTYPE kind : {WEAPON, GEM, CARD, COSTUME, ITEM, USERMARK, ROOMTHEME, ROOMFUNC, ROOMACTION})
    forEachRow(rewardReference(toNumber(kind)), [&](const Source& source, const Json& thing) {
      // The codes of letters are written by a server, which sends them along.
      const bool isLetter = kind == ITEM && thing["Type"].int64() == toNumber(eITEMTYPE::USE) &&
                            isOneOf(thing["SubType"].int64(), {eITEMSUBTYPE::USE_PROMOTION_ITEM});
      if (!isLetter && !found.contains({toNumber(kind), thing["ID"].int64()}))
        fail(source, thing, "nobody can get this: no stage, store or reward has it");
    });
}

}  // namespace pack
