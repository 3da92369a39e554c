#include "support/server_fixture.h"

#include "requests/cards.h"
#include "requests/weapons.h"

namespace {

// Weapons and cards get light and other types on the game server.
class EnchantedOnServer : public ServerTest {
 protected:
  static constexpr uint64_t kWeapon = 11, kCard = 21;

  void fillTables() override {
    row(table->Weapons, 1).EnchantGroup = 4;
    row(table->Items, 3);
    table->Enchants.fill({{.GroupID = 4, .Level = 0, .Prob = 100000, .ItemReqListID = 6},
                          {.GroupID = 4, .Level = 1, .Prob = 0, .ItemReqListID = 6},
                          {.GroupID = 4, .Level = 2}});
    require(6, 0, 3, 2).Gold = 100;
    config->CardChangeGold = 300;
    config->WeaponSkillLevelupCostByGrade = {50};
  }
  std::string enchant() {
    const Request request = Send_ReqEnchantWeapon(kWeapon, {});
    play(0.5f);
    return format("{0}: +{1}, {2} items, {3} gold",
                  request.State() == RequestState::Answered ? "done" : "refused",
                  store().GetWeaponData(kWeapon)->EnchantLv, store().GetItemIDCount(3),
                  store().UserData->GetGoods(eGOODSTYPE::GOLD));
  }
};

TEST_F(EnchantedOnServer, StepsCostTheSameWhetherTheySucceedOrFail) {
  Account& account = onServer();
  account.goodsInfo_.goodsValues_[toNumber(eGOODSTYPE::GOLD)] = 1000;
  PktInfoItem::Piece item;
  item.itemUID_ = 51;
  item.tableID_ = 3;
  item.cnt_ = 5;
  account.items_.infos_ = {item};
  takeFromServer();
  EXPECT_EQ(enchant(), "done: +1, 3 items, 900 gold");
  EXPECT_EQ(enchant(), "done: +1, 1 items, 800 gold") << "it failed";
  EXPECT_EQ(enchant(), "refused: +1, 1 items, 800 gold") << "there isn't enough";
}

TEST_F(EnchantedOnServer, SkillsUseUpOneMoreOfTheirKind) {
  onServer().goodsInfo_.goodsValues_[toNumber(eGOODSTYPE::GOLD)] = 60;
  takeFromServer();
  for (const int64_t material : {12, 10}) {
    Send_ReqSkillLvUpWeapon(kWeapon, toNumber(MatSkillData::eTYPE::WEAPON), material, {});
    play(0.5f);
  }
  EXPECT_EQ(store().GetWeaponData(kWeapon)->SkillLv, 2);
  EXPECT_FALSE(store().GetWeaponData(12));
  EXPECT_TRUE(store().GetWeaponData(10)) << "there is no gold for another";
  EXPECT_EQ(store().UserData->GetGoods(eGOODSTYPE::GOLD), 10);
}

TEST_F(EnchantedOnServer, CardsChangeTheirTypeForGold) {
  onServer().goodsInfo_.goodsValues_[toNumber(eGOODSTYPE::GOLD)] = 500;
  takeFromServer();
  for (const int32_t type : {2, 3}) {
    Send_ReqChangeCardType(kCard, type, toNumber(eGOODSTYPE::GOLD), {});
    play(0.5f);
  }
  EXPECT_EQ(store().GetCardData(kCard)->Type, 2) << "the second time there isn't enough";
  EXPECT_EQ(store().UserData->GetGoods(eGOODSTYPE::GOLD), 200);
}

}  // namespace
