/*
 * Uses items of one kind after another and checks what that does to the account and how many are
 * left. For each case a new account is put on the server and taken over by the client, a request
 * is sent, and the account is compared as one line of text. A refused use must leave the account
 * and the stack as they were.
 */
#include "support/server_fixture.h"

#include "requests/items.h"

namespace {

// What each kind of item does to the account that uses it.
class ItemsOfTheServer : public ServerTest {
 protected:
  void fillTables() override {
    // Two of item 8 turn 20 places into 30, which is the limit. Three would make 35 and are
    // refused as a whole.
    config->AddItemSlotCount = 5;
    config->MaxItemSlotCount = 30;
    // The first number is the table row and the SubType at once and, with 50 added, the uid of the
    // stack.
    const std::pair<int32_t, int32_t> kinds[] = {{4, 60}, {6, 0}, {7, 60}, {8, 0}, {11, 3}, {12, 0}};
    for (const auto& [use, value] : kinds) {
      auto& item = row(table->Items, use);
      item.Type = toNumber(eITEMTYPE::USE);
      item.SubType = use;
      item.Value = value;
    }
    // Item 4 gives the entry whose Value the request names, so two of them with 2 give 14 gold.
    // Item 7 gives both entries, 12 gold each time, so two give 24.
    table->Randoms.fill({{.GroupID = 60, .ProductType = 1, .ProductValue = 5, .Value = 1},
                         {.GroupID = 60, .ProductType = 1, .ProductValue = 7, .Value = 2}});
    row(table->AwakeSkills, 9).ItemReqListID = 90;
    require(90, 0, 1, 1).GoodsValue = 2;
  }
  static Account account() {
    Account account;
    account.userInfo_.uuid_ = kUuid;
    account.userInfo_.itemSlotCnt_ = 20;
    account.charInfo_.resize(1);
    account.charInfo_[0].cuid_ = 21;
    account.charInfo_[0].tableID_ = 1;
    account.charInfo_[0].grade_ = 1;
    account.userSkls_.infos_.resize(1);
    account.userSkls_.infos_[0].tableID_ = 9;
    account.userSkls_.infos_[0].lv_ = 1;
    for (const uint32_t id : {4, 6, 7, 8, 11, 12}) {
      auto& stack = account.items_.infos_.emplace_back();
      stack.itemUID_ = 50 + id;
      stack.tableID_ = id;
      stack.cnt_ = 3;
    }
    return account;
  }
  // Gold, room, grade, points, skills
  std::string told() {
    const UserData& user = *store().UserData;
    return fillIn("{0} {1} {2} {3} {4}", user.GetGoods(eGOODSTYPE::GOLD), user.ItemSlotCnt,
                  store().CharList[0]->Grade, user.GetGoods(eGOODSTYPE::AWAKEPOINT),
                  user.ListAwakenSkillData.size());
  }
};

TEST_F(ItemsOfTheServer, DoWhatTheirKindDoes) {
  // Item 11 lifts the hero named in value to grade 3, so it needs one that exists: 21, not 22.
  // Item 12 takes back the learned skill and returns its 2 points.
  const struct {
    int32_t item, count;
    int64_t value;
    const char* account;  // null: refused
  } cases[] = {{4, 2, 2, "14 20 1 0 1"}, {6, 1, 0, "0 20 1 0 1"}, {7, 2, 0, "24 20 1 0 1"},
               {8, 2, 0, "0 30 1 0 1"},  {8, 3, 0, nullptr},      {11, 1, 21, "0 20 3 0 1"},
               {11, 1, 22, nullptr},     {12, 1, 0, "0 20 1 2 0"}};
  for (const auto& c : cases) {
    onServer() = account();
    takeFromServer();
    const Request request = Send_ReqUseItem(50 + c.item, c.count, c.value, nullptr);
    play(0.1f);
    EXPECT_EQ(request.State(), c.account ? RequestState::Answered : RequestState::Refused) << c.item;
    EXPECT_EQ(told(), c.account ? c.account : "0 20 1 0 1") << c.item;
    EXPECT_EQ(store().GetItemIDCount(c.item), c.account ? 3 - c.count : 3) << c.item;
  }
}

}  // namespace
