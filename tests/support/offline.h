/*
 * Sets up an account with the tutorial and netFlag off and 10,000 gold, and calls the local
 * server's operations directly. ask() turns an operation that answers through a callback into a
 * plain return value, and the other helpers read or change the store and tables that those
 * operations work with.
 */
#pragma once
// An account that plays without a network.

#include "core/AppMgr.h"
#include "offline/NetLocalSvr.h"
#include "support/rules.h"

class OfflineTest : public RulesTest {
 protected:
  void SetUp() override {
    RulesTest::SetUp();
    AppMgr::Instance()->configData->Tutorial = false;
    store().netFlag = false;
    setGold(10'000);
  }
  // The server is taken away before the base class clears up beneath it.
  void TearDown() override {
    IOfflineServer::Use(nullptr);
    RulesTest::TearDown();
  }

  NetLocalSvr& server() { return NetLocalSvr::Instance(); }
  // What the operation answers; -1 when it doesn't.
  template <class... Parameters, class... Arguments>
  int32_t ask(void (NetLocalSvr::*operation)(Parameters...), Arguments&&... arguments) {
    // The callback writes to this local by reference, so an operation has to answer before ask()
    // returns.
    int32_t answer = -1;
    (server().*operation)(arguments..., OnReceiveCallBack::unowned([&answer](int32_t result, auto) {
                            // Catches a second answer as long as the first wasn't itself -1.
                            EXPECT_EQ(answer, -1) << "answered twice";
                            answer = result;
                          }));
    return answer;
  }
  // Takes the installed server away and logs in again, without touching the store itself.
  void restart() {  // with only what was saved
    IOfflineServer::Use(nullptr);
    ask(&NetLocalSvr::Proc_Login);
  }

  int64_t gold() { return goods(eGOODSTYPE::GOLD); }
  int64_t goods(eGOODSTYPE type) { return store().UserData->GetGoods(type); }
  void addProduct(int32_t group, eREWARDTYPE type, int32_t index, int32_t value = 1, int32_t weight = 1) {
    // fill() gets the complete list, so the present rows are taken along with the new one.
    auto rows = table->Randoms.rows();
    rows.push_back({.GroupID = group,
                    .ProductType = toNumber(type),
                    .ProductIndex = index,
                    .ProductValue = value,
                    .Prob = weight});
    table->Randoms.fill(std::move(rows));
  }
  // Keeps the order of RewardList and ends each entry with a blank: type 2, index 1 and value 500
  // give "2:1*500 ". No rewards give an empty text.
  std::string gains() {  // "type:index*value" of each
    std::string text;
    for (const Shared<RewardData>& gain : store().RewardList)
      text += fillIn("{0}:{1}*{2} ", gain->Type, gain->Index, gain->Value);
    return text;
  }
};
