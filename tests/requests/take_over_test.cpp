// How an account is found again by another device, between the client and the game server.

#include "engine/store/settings.h"
#include "engine/time/clock.h"
#include "net/rmi/NETStatic.h"
#include "requests/account.h"
#include "requests/weapons.h"
#include "support/server_fixture.h"

namespace {

// Two things tell who has the account: the settings of this device, which name its account after a
// request, and the server's keys, which name the device that the account belongs to. The last two
// tests call the server's handlers directly, with clients of their own.
class FoundAgain : public ServerTest {
 protected:
  // The account that this device has after such a request; empty when the server refused.
  template <class Ask>
  std::string accountAfter(const Ask& ask) {
    // Without this, the account found by an earlier request would still be read after a refusal.
    settings::erase("User_AccountUUID");
    ask();
    play(0.2f);
    return settings::getText("User_AccountUUID");
  }
  static void edition(Config::eServiceType service) {
    // A copy is changed and then put in place, so a Config that somebody else still holds stays as
    // it was.
    auto build = std::make_shared<Config>(AppMgr::Instance()->config());
    build->m_ServiceType = service;
    AppMgr::Instance()->configData = build;
  }
};

TEST_F(FoundAgain, ByItsCodeItsServicesAndItsMove) {
  Send_ReqAccountCode(nullptr);
  play(0.2f);
  const std::string code = store().UserData->AccountCode;
  EXPECT_FALSE(store().UserData->PasswordSet);
  Send_ReqAccountSetPassword("secret1", nullptr);
  play(0.2f);
  Send_ReqAddLinkAccountAuth(eAccountType::LINE, "outside7", nullptr);
  play(0.2f);
  Send_ReqLinkAccountList(nullptr);
  play(0.2f);
  ASSERT_EQ(store().UserData->AccountLinkList.size(), 1U);
  EXPECT_EQ(store().UserData->AccountLinkList[0]->LinkID, "outside7");

  struct Case {
    eAccountType kind;
    std::string id, password, found;
  };
  // Kind and id have to match together: the id linked for LINE finds nothing under FACEBOOK. The
  // code needs its password, the linked service does not.
  for (const Case& c : std::initializer_list<Case>{{eAccountType::DEFAULT, code, "secret1", "1001"},
                                                   {eAccountType::DEFAULT, code, "secret2", ""},
                                                   {eAccountType::DEFAULT, "000000001", "secret1", ""},
                                                   {eAccountType::LINE, "outside7", "", "1001"},
                                                   {eAccountType::FACEBOOK, "outside7", "", ""}})
    EXPECT_EQ(accountAfter([&] { Send_ReqGetUserInfoFromAccountLink(c.kind, c.id, c.password, nullptr); }),
              c.found)
        << c.id << " " << c.password;

  // The move is prepared in one edition and completed in the other. It has a password of its own,
  // so secret1, which belongs to the account code, is refused and secret3 works.
  edition(Config::eServiceType::Japan);
  Send_ReqRelocateUserInfoSet("Duskwick", "secret3", nullptr);
  play(0.2f);
  EXPECT_TRUE(store().IsServerRelocate);
  edition(Config::eServiceType::Global);
  const auto move = [this](const char* password) {
    return accountAfter([&] { Send_ReqRelocateUserComplate("Duskwick", password, nullptr); });
  };
  EXPECT_EQ(move("secret1"), "");
  EXPECT_EQ(move("secret3"), "1001");
}

TEST_F(FoundAgain, SecuringAnAccountIsRewardedOnce) {
  config->AccountInterlockReward = 50;
  // A reference, so takeAll() sees the server's balance as it changes, while the next line keeps a
  // copy. takeAll() returns the gain since that copy and not that of one call: 50 + 50 makes 100,
  // and a repeat that gives nothing stays at 100.
  const uint64_t& crystals = onServer().goodsInfo_.goodsValues_[toNumber(eGOODSTYPE::CASH)];
  const uint64_t before = crystals;
  const auto takeAll = [&] {
    for (const auto& ask : {Send_ReqAccountCodeReward, Send_ReqAccountLinkReward}) {
      ask(nullptr);
      play(0.2f);
    }
    return crystals - before;
  };
  EXPECT_EQ(takeAll(), 0u) << "it isn't secured yet";
  Send_ReqAccountSetPassword("secret1", nullptr);
  play(0.2f);
  Send_ReqAddLinkAccountAuth(eAccountType::LINE, "outside7", nullptr);
  play(0.2f);
  EXPECT_EQ(takeAll(), 100u);
  EXPECT_EQ(takeAll(), 100u);
}

// Another device that knows the account's number, and the same account's device that has logged out.
TEST_F(FoundAgain, ButNotByStrangers) {
  // One client serves the whole test. Its account stays set after a success, so it must be reset
  // before another attempt can show anything.
  Client stranger{};
  const auto logIn = [&](const std::string& device) {
    const auto who = std::make_shared<PktInfoAuthLogin>();
    who->uuid_ = kUuid;
    who->accountID_.str_ = device;
    server.login.ReqAccountAuthLogin(stranger, who);
    return stranger.account != nullptr;
  };
  const auto reconnect = [&](const std::string& device) {
    const auto who = std::make_shared<PktInfoReconnectUserInfoReq>();
    who->uuid_ = kUuid;
    who->accountID_.str_ = device;
    server.lobby.ReqReConnectUserInfo(stranger, who);
    return stranger.account != nullptr;
  };
  const std::string owner = server.world.keys.at(kUuid).device;
  for (const char* device : {"", "another"}) {
    EXPECT_FALSE(logIn(device)) << device;
    EXPECT_FALSE(reconnect(device)) << device;
  }
  // Both messages name a device but leave ids and passwords empty. Empty ones must not match what
  // an account has never set.
  const auto move = std::make_shared<PktInfoRelocateUser>();
  const auto link = std::make_shared<PktInfoUserInfoFromLinkReq>();
  move->accountID_.str_ = link->accountID_.str_ = "another";
  server.login.ReqRelocateUserComplate(stranger, move);
  for (const eAccountType type : {eAccountType::DEFAULT, eAccountType::LINE}) {
    link->type_ = type;
    server.login.ReqGetUserInfoFromAccountLink(stranger, link);
  }
  EXPECT_EQ(server.world.keys.at(kUuid).device, owner) << "nothing was named, nothing is taken over";

  const auto sell = [this] {
    const Request sale = Send_ReqSellWeaponList({11}, nullptr);
    play(0.2f);
    return sale.State();
  };
  // With its handler gone the client doesn't act on the answer to the logout and goes on sending,
  // so it is the server that refuses the sale.
  NETStatic::PktGbl().Recv().AckLogOut = nullptr;
  NETStatic::PktGbl().ReqLogOut();
  EXPECT_EQ(sell(), RequestState::Refused);
  // Even the right device can't reconnect once it has logged out. It has to log in first, and then
  // reconnecting works again.
  EXPECT_FALSE(reconnect(owner));
  EXPECT_TRUE(logIn(owner));
  stranger.account = nullptr;
  EXPECT_TRUE(reconnect(owner));
}

// Somebody has got hold of the account; its owner comes back with the service that he had linked.
TEST_F(FoundAgain, WhoeverStoleAnAccountIsOutOfIt) {
  AccountKeys& keys = server.world.keys.at(kUuid);
  const std::string owner = keys.device;
  // True means that the account now belongs to the given device, also if it did before the call.
  // Each call uses a new Client, so wrong guesses have to be counted apart from the connection.
  const auto takeOver = [&](const std::string& device, eAccountType type, const std::string& id,
                            const std::string& password) {
    const auto who = std::make_shared<PktInfoUserInfoFromLinkReq>();
    who->accountID_.str_ = device;
    who->type_ = type;
    who->linkID_.str_ = id;
    who->password_.str_ = password;
    Client stranger{};
    server.login.ReqGetUserInfoFromAccountLink(stranger, who);
    return keys.device == device;
  };
  const auto link = [&keys](eAccountType type, const char* id) {
    auto& added = keys.links.emplace_back();
    added.type_ = type;
    added.linkID_.str_ = id;
  };
  const std::string code = "000001001";
  link(eAccountType::LINE, "owner");
  keys.password = "secret1";
  // After five wrong guesses even the right password is refused; two hours later it is accepted.
  for (const char* guess : {"secret2", "secret3", "secret4", "secret5", "secret6"})
    EXPECT_FALSE(takeOver("thief", eAccountType::DEFAULT, code, guess));
  EXPECT_FALSE(takeOver("thief", eAccountType::DEFAULT, code, "secret1")) << "there were enough guesses";
  clock::advance(TimeSpan::fromHours(2));
  EXPECT_TRUE(takeOver("thief", eAccountType::DEFAULT, code, "secret1"));
  EXPECT_TRUE(takeOver("thief", eAccountType::DEFAULT, code, "secret1")) << "the answer may have been lost";
  EXPECT_FALSE(takeOver(owner, eAccountType::DEFAULT, code, "secret1")) << "it works once";

  const Request sale = Send_ReqSellWeaponList({11}, nullptr);
  play(0.2f);
  EXPECT_EQ(sale.State(), RequestState::Refused) << "the owner's session has ended";

  Client thief{};
  const auto who = std::make_shared<PktInfoAuthLogin>();
  who->uuid_ = kUuid;
  who->accountID_.str_ = "thief";
  server.login.ReqAccountAuthLogin(thief, who);
  server.login.ReqMoveToLobby(thief);
  // The next line needs an entry to read. It copies the key, because the map may lose the entry
  // when the owner comes back.
  ASSERT_EQ(server.world.creditKeys.size(), 1u);
  const Guid creditKey = server.world.creditKeys.begin()->first;
  // The link and the password are put straight into the keys, as if the thief had set them. The
  // owner's return has to make both useless, along with the credit key.
  link(eAccountType::FACEBOOK, "thief");
  keys.password = "secret7";
  keys.isPasswordSpent = false;
  EXPECT_TRUE(takeOver(owner, eAccountType::LINE, "owner", ""));
  // Reset, so that an account could come only from the credit key.
  thief.account = nullptr;
  server.lobby.ReqLogOnCreditKey(thief, creditKey);
  EXPECT_FALSE(thief.account);
  EXPECT_FALSE(takeOver("thief", eAccountType::DEFAULT, code, "secret7"));
  EXPECT_FALSE(takeOver("thief", eAccountType::FACEBOOK, "thief", ""));
}

}  // namespace
