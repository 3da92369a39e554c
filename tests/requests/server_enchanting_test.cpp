/*
 * Checks that enchanting a weapon and changing a card's type cost the same and end the same
 * wherever they are played, and that a weapon's skill grows by using up another weapon. The rule
 * tables are filled first, then an account on the server is given goods and items, then a request
 * is sent and the client's store is read back, as one line of text or field by field.
 */
#include "support/server_fixture.h"

#include "requests/cards.h"
#include "requests/weapons.h"
#include "rules/card_growth.h"
#include "server/accounts.h"

namespace {

// Weapons and cards get light and other types on the game server.
class EnchantedOnServer : public ServerTest {
 protected:
  static constexpr uint64_t kWeapon = 11, kCard = 21;

  void fillTables() override {
    row(table->Weapons, 1).EnchantGroup = 4;
    row(table->Items, 3);
    // Prob takes luck out of the test: with 100000 the step from level 0 succeeds, with 0 the step
    // from level 1 fails.
    table->Enchants.fill({{.GroupID = 4, .Level = 0, .Prob = 100000, .ItemReqListID = 6},
                          {.GroupID = 4, .Level = 1, .Prob = 0, .ItemReqListID = 6},
                          {.GroupID = 4, .Level = 2}});
    // A try takes two of item 3 and 100 gold, so 5 items and 400 gold become 3 and 300.
    require(6, 0, 3, 2).Gold = 100;
    config->CardChangeGold = 300;
    config->CardChangeCash = 20;
    row(table->Cards, 1).Type = row(table->Cards, 1).Changeable = 1;
    config->WeaponSkillLevelupCostByGrade = {50};
  }
  std::string told() override {
    const UserData& user = *store().UserData;
    return fillIn("+{0}, type {1}, {2} items, {3} gold, {4} crystals",
                  store().GetWeaponData(kWeapon)->EnchantLv,
                  GameSupport::GetCardType(*store().GetCardData(kCard)), store().GetItemIDCount(3),
                  user.GetGoods(eGOODSTYPE::GOLD), user.GetGoods(eGOODSTYPE::CASH));
  }
};

TEST_F(EnchantedOnServer, LightAndTypesCostTheSameEverywhere) {
  Account rich = onServer();
  rich.goodsInfo_.goodsValues_[toNumber(eGOODSTYPE::GOLD)] = 400;
  rich.goodsInfo_.goodsValues_[toNumber(eGOODSTYPE::CASH)] = 30;
  PktInfoItem::Piece& item = rich.items_.infos_.emplace_back();
  item.itemUID_ = 51;
  item.tableID_ = 3;
  item.cnt_ = 5;
  const auto enchant = [] { return Send_ReqEnchantWeapon(kWeapon, {}); };
  const auto change = [](int32_t type, eGOODSTYPE price) {
    // Captured by copy, because type and price are gone by the time the request is sent.
    return [=] { return Send_ReqChangeCardType(kCard, type, toNumber(price), {}); };
  };
  constexpr auto kAnswered = RequestState::Answered, kRefused = RequestState::Refused;
  // The cases do not build on each other: each begins with the 400 gold, 30 crystals and 5 items
  // of rich.
  expectSameEverywhere(rich, {enchant, kAnswered, "+1, type 1, 3 items, 300 gold, 30 crystals"});
  expectSameEverywhere(
      rich, {change(2, eGOODSTYPE::GOLD), kAnswered, "+0, type 2, 5 items, 100 gold, 30 crystals"});
  expectSameEverywhere(
      rich, {change(3, eGOODSTYPE::CASH), kAnswered, "+0, type 3, 5 items, 400 gold, 10 crystals"});
  expectSameEverywhere(rich, {change(1, eGOODSTYPE::GOLD), kRefused, nullptr});  // it has that one

  // A failed try is still answered and still paid for: the level stays at 1, but 2 items and 100
  // gold are gone.
  Find(rich.weapons_.infos_, &PktInfoWeapon::Piece::weaponUID_, kWeapon)->encLv_ = 1;
  expectSameEverywhere(rich, {enchant, kAnswered, "+1, type 1, 3 items, 300 gold, 30 crystals"});  // it fails
  // One gold short of the price, so nothing is tried at all.
  rich.goodsInfo_.goodsValues_[toNumber(eGOODSTYPE::GOLD)] = 99;
  expectSameEverywhere(rich, {enchant, kRefused, nullptr});
}

TEST_F(EnchantedOnServer, SkillsUseUpOneMoreOfTheirKind) {
  onServer().goodsInfo_.goodsValues_[toNumber(eGOODSTYPE::GOLD)] = 60;
  takeFromServer();
  // The order matters: 12 is paid with 50 of the 60 gold, and the 10 left do not pay for using up
  // 10, which therefore has to survive.
  for (const int64_t material : {12, 10}) {
    Send_ReqSkillLvUpWeapon(kWeapon, toNumber(MatSkillData::eTYPE::WEAPON), material, {});
    play(0.5f);
  }
  EXPECT_EQ(store().GetWeaponData(kWeapon)->SkillLv, 2);
  EXPECT_FALSE(store().GetWeaponData(12));
  EXPECT_TRUE(store().GetWeaponData(10)) << "there is no gold for another";
  EXPECT_EQ(store().UserData->GetGoods(eGOODSTYPE::GOLD), 10);
}

}  // namespace
