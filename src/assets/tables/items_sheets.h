#pragma once
// Items, stores, gacha and everything that gives rewards.
//
// One struct a sheet, its row type Param holding the columns in their stored order. How sheets are read and
// searched stands in sheet.h; the tables that hold them are game_table.h and game_client_table.h.

#include <cstdint>
#include <string>

#include "engine/object/fields.h"

namespace sheets {

// One row per inventory item (materials, tickets, consumables, boxes).
struct Item {
  struct Param {
    int32_t ID = 0;    // item id
    int32_t Name = 0;  // text id
    int32_t Desc = 0;  // text id
    std::string Icon;  // picture "Icon/Item/" + value in the bundle "icon"
    int32_t Type = 0;  // item kind: kind 1 items are never sold; kind 0 items are told apart by SubType
    // sub-kind of kind-0 items, among them 10 facility speed-up items, 17 badge level-up materials, 18 badge
    // option re-roll materials
    int32_t SubType = 0;
    int32_t Grade = 0;      // grade; cell sprites "itemfrm_" and "itembgSlot_" followed by the grade
    int32_t SellPrice = 0;  // gold gained per item sold; 0 when it cannot be sold
    // value by kind: the Random.GroupID of the contents of an item that opens into rewards or choices
    int32_t Value = 0;
    int32_t AcquisitionID = 0;  // Acquisition.GroupID of the places where it can be obtained; 0 for none
    // price in cash (eGOODSTYPE CASH) of one missing unit; the total for a shortage is raised to the next
    // whole number
    float CashExchange = 0;
    FIELDS(ID, Name, Desc, Icon, Type, SubType, Grade, SellPrice, Value, AcquisitionID, CashExchange)
  };
};

// One row per store offer, bought with in-game currencies or items (gacha pulls, packages, costumes, passes,
// refills).
struct Store {
  struct Param {
    int32_t ID = 0;   // store id
    std::string Etc;  // text
    // 1 = a discounted price applies while a store sale for this id is active; 2 = the offer's period comes
    // from the server's gacha category list
    int32_t SaleType = 0;
    int32_t BuyNotStoreID = 0;   // Store id whose purchase also ends this offer; below 1 for none
    int32_t NeedBuyStoreID = 0;  // Store id that must have been bought first; below 1 for none
    int32_t BuyType = 0;         // 1 = the buy screen offers a purchase count
    int32_t ProductType = 0;     // reward kind (eREWARDTYPE)
    // table id of the product by kind (an Item, Weapon, Gem, Card, Costume, BadgeOpt, UserMark or Character
    // id), the eGOODSTYPE of goods
    int32_t ProductIndex = 0;
    int32_t ProductValue = 0;   // count (the number of pulls of a gacha offer)
    int32_t PurchaseType = 0;   // price kind (eREWARDTYPE): 1 = goods, 7 = item
    int32_t PurchaseIndex = 0;  // the eGOODSTYPE of a goods price, or the Item id of an item price
    int32_t PurchaseValue = 0;  // price per purchase
    // eGOODSTYPE of a bonus given with the purchase (2, supporter points, for gacha pulls)
    int32_t BonusGoodsType = 0;
    int32_t BonusGoodsValue = 0;  // amount of the bonus
    // for a gacha offer (kind GACHA): a Random.GroupID drawn once per purchase in place of one regular pull,
    // 0 for none
    int32_t Value1 = 0;
    // for a gacha offer: percent chance (a roll of 0 to 99 below this value) that one more pull is drawn from
    // Value3 in place of a regular one; 0 for none
    int32_t Value2 = 0;
    // for a gacha offer: the Random.GroupID of that chance; the remaining pulls come from ProductIndex
    int32_t Value3 = 0;
    // Store id of the gacha that this desire-shop offer belongs to; 0 for none
    int32_t ConnectStoreID = 0;
    int32_t NeedDesirePoint = 0;  // desire points needed (shown with thousands separators)
    int32_t GetableDP = 0;        // non-zero when the purchase yields desire points
    int32_t SpecialType = 0;
    FIELDS(ID, Etc, SaleType, BuyNotStoreID, NeedBuyStoreID, BuyType, ProductType, ProductIndex, ProductValue,
           PurchaseType, PurchaseIndex, PurchaseValue, BonusGoodsType, BonusGoodsValue, Value1, Value2,
           Value3, ConnectStoreID, NeedDesirePoint, GetableDP, SpecialType)
  };
};

// One row per figure-room offer.
struct StoreRoom {
  struct Param {
    int32_t ID = 0;   // offer id (StoreRoomID of room rows)
    std::string Etc;  // text
    // reward kind (eREWARDTYPE): 8 room theme, 9 room function, 10 room action, 11 room figure
    int32_t ProductType = 0;
    int32_t ProductIndex = 0;   // RoomTheme, RoomFunc, RoomAction or RoomFigure id by kind
    int32_t ProductValue = 0;   // count
    int32_t PurchaseType = 0;   // eGOODSTYPE of the price
    int32_t PurchaseValue = 0;  // price; below 1 for none
    int32_t NeedRoomPoint = 0;  // room points (eGOODSTYPE ROOMPOINT) needed as well; below 1 for none
    FIELDS(ID, Etc, ProductType, ProductIndex, ProductValue, PurchaseType, PurchaseValue, NeedRoomPoint)
  };
};

// One row per rotation gacha.
struct RotationGacha {
  struct Param {
    int32_t ID = 0;        // rotation gacha id
    int32_t Name = 0;      // text id
    int32_t Desc = 0;      // text id
    std::string Banner;    // banner picture name
    std::string Image;     // picture name
    int32_t StoreID1 = 0;  // Store id of the first pull offer
    int32_t StoreID2 = 0;  // Store id of the second pull offer
    int32_t StoreID3 = 0;  // Store id of the third pull offer
    int32_t StoreID4 = 0;  // Store id of the fourth pull offer
    int32_t OpenCash = 0;  // cash (eGOODSTYPE CASH) that the account must hold to open it
    FIELDS(ID, Name, Desc, Banner, Image, StoreID1, StoreID2, StoreID3, StoreID4, OpenCash)
  };
};

// One row per entry of a reward group.
struct Random {
  struct Param {
    int32_t GroupID = 0;       // reward group
    int32_t ProductType = 0;   // reward kind (eREWARDTYPE)
    int32_t ProductIndex = 0;  // table id by kind, or the eGOODSTYPE of goods
    int32_t ProductValue = 0;  // count
    int32_t Prob = 0;  // weight: a row's chance is its weight divided by the sum of the group's weights
    // per-row number used by some groups: the point or level threshold of faction and pass rewards (consumers
    // sort such groups by it), or the choice number of a choice item
    int32_t Value = 0;
    FIELDS(GroupID, ProductType, ProductIndex, ProductValue, Prob, Value)
  };
};

// One row per monthly-fee offer.
struct MonthlyFee {
  struct Param {
    int32_t MonthlyFeeID = 0;    // monthly-fee id (the ProductIndex of a Store row of kind MONTHLYFEE)
    int32_t RewardID = 0;        // Random.GroupID of the reward given at purchase
    int32_t D_RewardID = 0;      // Random.GroupID of the daily reward
    int32_t SendMailTypeID = 0;  // eMailType of the reward mail
    FIELDS(MonthlyFeeID, RewardID, D_RewardID, SendMailTypeID)
  };
};

// One row per special offer made on conditions.
struct UnexpectedPackage {
  struct Param {
    int32_t ID = 0;              // offer id
    int32_t UnexpectedType = 0;  // offer kind; offers are grouped by kind
    int32_t RepeatValue = 0;     // above 0: the offer repeats that many times
    int32_t Value1 = 0;          // Character id of a character offer
    int32_t Value2 = 0;          // number of the offer's picture set
    int32_t ConnectStoreID = 0;  // Store id of the offer
    int32_t PackageBuyTime = 0;
    FIELDS(ID, UnexpectedType, RepeatValue, Value1, Value2, ConnectStoreID, PackageBuyTime)
  };
};

// One row per user icon.
struct UserMark {
  struct Param {
    int32_t ID = 0;          // icon id (UserMarkID of the account)
    int32_t Name = 0;        // text id
    int32_t Desc = 0;        // text id
    int32_t GetDesc = 0;     // text id of how to obtain it
    std::string Icon;        // picture "Icon/User/" + value + ".png" in the bundle "icon"
    std::string ConType;     // unlock condition code
    int32_t ConIndex = 0;    // unlock condition index
    int32_t ConValue = 0;    // unlock condition value
    int32_t OrderNum = 0;    // sort key, ascending
    int32_t PreVisible = 0;  // non-zero when listed before it is owned
    FIELDS(ID, Name, Desc, GetDesc, Icon, ConType, ConIndex, ConValue, OrderNum, PreVisible)
  };
};

// One row per account rank that grants a reward.
struct RankUPReward {
  struct Param {
    int32_t RewardRank = 0;      // account rank reached
    int32_t RewardGroupID = 0;   // Random.GroupID of the reward
    int32_t SendMailTypeID = 0;  // eMailType of the reward mail
    int32_t MessageString = 0;   // text id of the rank-up message format
    FIELDS(RewardRank, RewardGroupID, SendMailTypeID, MessageString)
  };
};

// Server relocation setting; only the first row is read.
struct ServerMergeSet {
  struct Param {
    // highest number of server relocations per week; the relocation screen refuses when the account's count
    // this week has reached it
    int32_t MaxCount = 0;
    FIELDS(MaxCount)
  };
};

}  // namespace sheets
