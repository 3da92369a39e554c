/*
 * Sells, locks, improves, takes apart, buys and uses weapons, cards and items, and checks that the
 * account ends the same on the game server and without a network. Each case starts from the same
 * small account, sends one request and compares the whole account as a line of text, so a change
 * in the wrong place shows too. Many cases are refusals: things that are in use, locked, absent or
 * named twice must stay, and so must whatever was asked for together with them.
 */
#include "support/server_fixture.h"

#include "requests/cards.h"
#include "requests/items.h"
#include "requests/weapons.h"

namespace {

using Uids = std::vector<int64_t>;

Request TakeApart(const Uids& weapons) {
  return Send_ReqDecomposition(eContentsPosKind::WEAPON, weapons, nullptr);
}

// An account that is played on the game server, and the same without a network.
class PlayedOnServer : public ServerTest {
 protected:
  // A row of the facility table. The 7 of the experience curve below is a different number that
  // happens to be equal.
  static constexpr uint32_t kSmithy = 7;

  // Weapons and cards have three levels, which end at 100, 300 and 600.
  void fillTables() override {
    config->WeaponMaxLevel = config->CardMaxLevel = {3};
    config->WeaponWakeIncLevel = config->CardWakeIncLevel = {0};
    // This is for each thing used up at level 1: nine items cost 90 of the 95 gold, and ten would
    // cost 100, which is refused.
    config->WeaponLevelupCostByLevel = config->CardLevelupCostByLevel = 10;
    config->CharOpenAddAP = 2;
    addCurve(7, 1, {100, 300, 600});
    addCurve(config->AccountLevelUpGroup, 1, {100});
    row(table->Weapons, 1).LevelUpGroup = row(table->Cards, 1).LevelUpGroup = 7;
    row(table->Weapons, 1).SellPrice = row(table->Cards, 1).SellPrice = 50;
    row(table->Weapons, 1).SellMPoint = row(table->Cards, 1).SellMPoint = 3;
    // One weapon or card used up gives 150, which is past 100 and so makes level 2.
    row(table->Weapons, 1).Exp = row(table->Cards, 1).Exp = 150;
    row(table->Weapons, 1).Decomposition = 8;
    row(table->Weapons, 1).Decomposable = 1;
    // Taking a weapon apart gives both entries: 4 gold, 95 to 99, and two of item 3, 10 to 12.
    table->Randoms.fill({{.GroupID = 8, .ProductType = 1, .ProductValue = 4},
                         {.GroupID = 8, .ProductType = 7, .ProductIndex = 3, .ProductValue = 2}});
    row(table->Facilitys, kSmithy).EffectType = "FAC_WEAPON_EXP";
    // Nine of these would give 360 experience, but level 3 is the last one and begins at 300, so
    // the weapon stops at 3/300.
    row(table->Items, 3).Value = 40;
    row(table->Items, 3).SellPrice = 5;
    // Seven cost 3.5 crystals, which the account's 4 cover. Nine cost 4.5 and are refused, so the
    // price is not rounded down in the player's favour. Item 4 has no such price and cannot be
    // bought.
    row(table->Items, 3).CashExchange = 0.5f;
    // Item 3 is left out, so using stack 51 is refused. Two of item 4 give 6 points each, 12 in
    // all.
    for (const int32_t id : {4, 5}) row(table->Items, id).Type = toNumber(eITEMTYPE::USE);
    row(table->Items, 4).SubType = toNumber(eITEMSUBTYPE::USE_BP_CHARGE);
    row(table->Items, 4).Value = 6;
    row(table->Items, 5).SubType = toNumber(eITEMSUBTYPE::USE_AP_CHARGE);
  }

  // Three weapons and cards each: the first in use, the last locked; and items.
  static Account account() {
    Account account;
    account.userInfo_.uuid_ = kUuid;
    account.userInfo_.expLv_.lv_ = 1;
    account.goodsInfo_.goodsValues_[toNumber(eGOODSTYPE::GOLD)] = 95;
    account.goodsInfo_.goodsValues_[toNumber(eGOODSTYPE::CASH)] = 4;
    account.charInfo_.resize(1);
    account.charInfo_[0].cuid_ = 21;
    account.charInfo_[0].tableID_ = 1;
    account.charInfo_[0].wpns_[0].wpnUID_ = 11;
    for (const uint64_t i : {1, 2, 3}) {
      PktInfoWeapon::Piece& weapon = account.weapons_.infos_.emplace_back();
      PktInfoCard::Piece& card = account.cards_.infos_.emplace_back();
      PktInfoItem::Piece& item = account.items_.infos_.emplace_back();
      weapon.weaponUID_ = 10 + i;
      card.cardUID_ = 30 + i;
      item.itemUID_ = 50 + i;
      weapon.tableID_ = card.tableID_ = 1;
      // Stacks 51, 52 and 53 hold items 3, 4 and 5, so the requests below name either the uid or
      // the table number.
      item.tableID_ = static_cast<uint32_t>(2 + i);
      weapon.lv_ = card.lv_ = 1;
      weapon.lock_ = card.lock_ = i == 3;
      item.cnt_ = 10;
    }
    account.cards_.infos_[0].posKind_ = eContentsPosKind::CHAR;
    account.cards_.infos_[0].posValue_ = 21;
    account.weaponBooks_.infos_.resize(1);
    account.weaponBooks_.infos_[0].tableID_ = 1;
    account.cardBooks_.infos_.resize(1);
    account.cardBooks_.infos_[0].tableID_ = 1;
    return account;
  }

  // What of it the cases change: "95 gold, 11 12 13L, 31 32 33L, 10 10 10 items".
  std::string told() override {
    std::string text;
    for (const eGOODSTYPE type :
         {eGOODSTYPE::GOLD, eGOODSTYPE::SUPPORTERPOINT, eGOODSTYPE::AP, eGOODSTYPE::BP})
      text += fillIn("{0} ", store().UserData->GetGoods(type));
    const auto tell = [&text](int64_t uid, const auto& thing) {
      // Level and experience are written only once there is some experience, so untouched things
      // stay short: "12" but "11:2/150".
      text += fillIn(thing->Exp ? "{0}:{1}/{2}" : "{0}", uid, thing->Level, thing->Exp);
      text += thing->Lock ? "L " : " ";
    };
    text += "| ";
    for (const auto& weapon : store().WeaponList) tell(weapon->WeaponUID, weapon);
    for (const auto& card : store().CardList) tell(card->CardUID, card);
    text += "|";
    for (const auto& item : store().ItemList) text += fillIn(" {0}", item->Count);
    return text;
  }
};

TEST_F(PlayedOnServer, EquipmentAndItemsEndTheSameEverywhere) {
  GameInfo& s = store();
  // Called inside the requests and not before them, because the stack has to be looked up in the
  // store as it is when the case is played.
  const auto items = [&s](int32_t count) {
    return SharedList<MatItemData>{std::make_shared<MatItemData>(s.GetItemData(int64_t{51}), count)};
  };
  // Every case starts again with 95 gold and ten of each item. Selling all ten removes the stack
  // from the list instead of leaving a 0, and selling eleven is refused and not cut down to ten.
  for (const Played& played : std::vector<Played>{
           {[&] { return Send_ReqSellWeaponList({12}, nullptr); }, kAnswered,
            "145 3 0 0 | 11 13L 31 32 33L | 10 10 10"},
           {[&] {
              // The hero carries 11. One weapon that may not go turns down the whole list, so 12
              // stays as well.
              return Send_ReqSellWeaponList({12, 11}, nullptr);
            },
            kRefused, nullptr},
           {[&] { return Send_ReqSellCardList({32}, nullptr); }, kAnswered,
            "145 3 0 0 | 11 12 13L 31 33L | 10 10 10"},
           {[&] {
              // 33 is locked, which keeps 32 from being sold with it.
              return Send_ReqSellCardList({32, 33}, nullptr);
            },
            kRefused, nullptr},
           {[&] { return Send_ReqSellItemList(51, 4, nullptr); }, kAnswered,
            "115 0 0 0 | 11 12 13L 31 32 33L | 6 10 10"},
           {[&] { return Send_ReqSellItemList(51, 10, nullptr); }, kAnswered,
            "145 0 0 0 | 11 12 13L 31 32 33L | 10 10"},
           {[&] { return Send_ReqSellItemList(51, 11, nullptr); }, kRefused, nullptr},

           {[&] {
              // The two lists belong together by position: 12 is locked and 13 is opened in one
              // request.
              return Send_ReqSetLockWeaponList({12, 13}, {true, false}, nullptr);
            },
            kAnswered, "95 0 0 0 | 11 12L 13 31 32 33L | 10 10 10"},
           {[&] {
              // There is no card 99, so 32 is not locked either.
              return Send_ReqSetLockCardList({32, 99}, {true, true}, nullptr);
            },
            kRefused, nullptr},

           {[&] { return Send_ReqLvUpWeapon(11, false, {12}, {}, nullptr); }, kAnswered,
            "85 0 0 0 | 11:2/150 13L 31 32 33L | 10 10 10"},
           {[&] { return Send_ReqLvUpWeapon(11, true, {}, items(9), nullptr); }, kAnswered,
            "5 0 0 0 | 11:3/300 12 13L 31 32 33L | 1 10 10"},
           {[&] { return Send_ReqLvUpWeapon(11, true, {}, items(10), nullptr); }, kRefused, nullptr},
           {[&] { return Send_ReqLvUpCard(31, false, {32}, {}, nullptr); }, kAnswered,
            "85 0 0 0 | 11 12 13L 31:2/150 33L | 10 10 10"},
           {[&] { return Send_ReqLvUpCard(31, true, {}, items(1), nullptr); }, kAnswered,
            "85 0 0 0 | 11 12 13L 31:1/40 32 33L | 9 10 10"},

           {[&] { return TakeApart({12}); }, kAnswered, "99 0 0 0 | 11 13L 31 32 33L | 12 10 10"},
           {[&] {
              // A lock holds here as it does for selling, and again for the whole list.
              return TakeApart({12, 13});
            },
            kRefused, nullptr},
           {[&] { return TakeApart({11}); }, kRefused, nullptr},
           {[&] { return Send_ReqItemExchangeCash(3, 7, nullptr); }, kAnswered,
            "95 0 0 0 | 11 12 13L 31 32 33L | 17 10 10"},
           {[&] { return Send_ReqItemExchangeCash(3, 9, nullptr); }, kRefused, nullptr},
           {[&] { return Send_ReqItemExchangeCash(4, 1, nullptr); }, kRefused, nullptr},

           {[&] { return Send_ReqUseItem(51, 1, 0, nullptr); }, kRefused, nullptr},
           {[&] { return Send_ReqUseItem(52, 2, 0, nullptr); }, kAnswered,
            "95 0 0 12 | 11 12 13L 31 32 33L | 10 8 10"},
       })
    expectSameEverywhere(account(), played);
}

TEST_F(PlayedOnServer, NothingGoesThatIsNeeded) {
  Account busy = account();  // a card helps in the smithy, where a weapon is
  PktInfoFacility::Piece& smithy = busy.facilityes_.infos_.emplace_back();
  smithy.tableID_ = kSmithy;
  smithy.lv_ = 1;
  // Weapon 12 is the one being worked on, until the end time a minute ahead. Neither it nor the
  // helping card 32 is locked or with a hero, so the facility is the only reason for the refusals.
  smithy.operationValue_ = 12;
  smithy.operationEndTime_ = ServerTime(TimeSpan::fromSeconds(60));
  busy.cards_.infos_[1].posKind_ = eContentsPosKind::FACILITY;
  busy.cards_.infos_[1].posValue_ = kSmithy;
  // Each of these would take 12 or 32 away, be it by selling, taking apart or using it up to
  // improve another.
  for (const auto& ask : std::vector<std::function<Request()>>{
           [] { return Send_ReqSellWeaponList({12}, nullptr); },
           [] { return Send_ReqSellCardList({32}, nullptr); }, [] { return TakeApart({12}); },
           [] { return Send_ReqLvUpWeapon(11, false, {12}, {}, nullptr); },
           [] { return Send_ReqLvUpCard(31, false, {32}, {}, nullptr); },
           [] { return Send_ReqSkillLvUpWeapon(11, 1, 12, nullptr); }})
    expectSameEverywhere(busy, {ask, kRefused, nullptr});

  // The same weapon twice would count double, 11 would be used up to improve itself, and 13 is
  // locked.
  for (const Uids& used : {Uids{12, 12}, Uids{11}, Uids{12, 13}})
    expectSameEverywhere(
        account(), {[&used] { return Send_ReqLvUpWeapon(11, false, used, {}, nullptr); }, kRefused, nullptr});
}

TEST_F(PlayedOnServer, ImprovingCostsWhatTheCampaignSays) {
  onServer() = account();
  takeFromServer();
  // The campaigns are announced after the account was taken over and before the request, so the
  // price is already the lower one when it is paid.
  AnnounceCampaigns(server.world.announced, ServerTime().GetTime());
  Send_ReqLvUpWeapon(11, false, {12}, {}, nullptr);
  play(0.1f);
  // One weapon used up costs 10 without a campaign and 8 with it.
  EXPECT_EQ(store().UserData->GetGoods(eGOODSTYPE::GOLD), 95 - 8);
}

}  // namespace
