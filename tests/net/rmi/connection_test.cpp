/*
 * Plays a whole client session against a TestServer stepped in the same loop: login, the move to
 * the lobby, and the sale of one weapon. The join hook sends the first request on each server and
 * the answer handlers send the next, so control runs through callbacks while Frame moves client,
 * server and lines forward. PlayUntilSold repeats that until a sale is acknowledged and reconnects
 * after a failure or a long silence. The flags isConnected, hasFailed and hasMoved carry the state
 * between hooks and loop, and the tests clear account and sales before each new session. Further
 * tests cover farewells, differing protocol versions, a missing manager and what may reach the
 * log.
 */
#include "engine/time/time.h"
#include "net/rmi/NETStatic.h"
#include "net/rmi/NetMgrRmi.h"
#include "server/TestServer.h"
#include "support/bad_line.h"
#include "support/certificates.h"
#include "support/frames.h"
#include "support/game_fixture.h"
#include "support/step_until.h"
#include "support/temp_folder.h"

namespace {

constexpr const char* kIdentifier = "0102030405060708090A0B0C0D0E0F";
constexpr const char* kDevice = "mine";

// A client with a player who logs in, sells a weapon in the lobby, and comes back whenever that fails.
class ConnectionTest : public GameTest {
 protected:
  void SetUp() override {
    GameTest::SetUp();
    configure(fillIn(R"({"m_ProtocolIdentifier": "{0}"})", kIdentifier));
    params.address = kInsideProcess;
    params.version = NetMgrRmi::ProtocolVersion(kIdentifier, eServerType::LOGIN);
    NETStatic::DoInitNetwork(true);
    mgr = NETStatic::Mgr();
    // The hook captures this without owning it, and it is the only place that begins work on a
    // server: each join, first or repeated, sends its requests from here. The flags are set before
    // LogIn or EnterLobby runs.
    NetMgr::JoinServerComplete = JoinHook::unowned([this](eServerType type, const ErrorInfo& info) {
      joins.push_back(info.type);
      hasFailed = info.type != ErrorType::None;
      isConnected = !hasFailed;
      if (isConnected && type == eServerType::LOGIN) LogIn();
      if (isConnected && type == eServerType::LOBBY) EnterLobby();
    });
    NetMgr::LeaveServer = JoinHook::unowned([this](eServerType, const ErrorInfo& info) {
      hasFailed = info.type != ErrorType::None;
      isConnected = false;
    });
  }
  void TearDown() override {
    // Both hooks are static members and point into this fixture, so they are dropped before it is
    // destroyed; a later join would otherwise call into a dead object.
    NetMgr::JoinServerComplete = NetMgr::LeaveServer = nullptr;
    GameTest::TearDown();
  }

  void LogIn() {
    LoginS2C::Stub& answers = NETStatic::PktLgn().Recv();
    answers.AckLoginAndUserInfo = decltype(answers.AckLoginAndUserInfo)::unowned(
        [this](HostId, const RmiContext&, const auto&, const std::shared_ptr<PktInfoDetailUser>& user) {
          account = user;
          return true;
        });
    answers.NotiUserLoginChangeData =
        decltype(answers.NotiUserLoginChangeData)::unowned([this](HostId, const RmiContext&, const auto&) {
          hasMoved = false;
          NETStatic::PktLgn().ReqMoveToLobby();
          return true;
        });
    PktInfoAuthLogin who;
    who.accountID_.str_ = kDevice;
    // After a loss the account from the earlier answer is still here, so the repeated login names
    // the same uuid. With account reset to null the field stays as constructed and the login
    // counts as a new one.
    if (account) who.uuid_ = account->userInfo_.uuid_;
    NETStatic::PktLgn().ReqAccountAuthLogin(who);
  }

  void EnterLobby() {
    ProductS2C::Stub& answers = NETStatic::PktProd().Recv();
    answers.AckSellWeapon = decltype(answers.AckSellWeapon)::unowned(
        [this](HostId, const RmiContext&, const std::shared_ptr<PktInfoWeaponSell>& sale) {
          sales.push_back(sale);
          return true;
        });
    // The first entry after a login goes by the credit key. Once hasMoved is set, a repeated join
    // goes by device and uuid instead, until another login clears the flag.
    if (hasMoved) {
      PktInfoReconnectUserInfoReq who;
      who.accountID_.str_ = kDevice;
      who.uuid_ = account->userInfo_.uuid_;
      NETStatic::PktGbl().ReqReConnectUserInfo(who);
    } else {
      NETStatic::PktGbl().ReqLogOnCreditKey(NETStatic::creditKey());
    }
    hasMoved = true;
    PktInfoWeaponSell sale;
    sale.infos_.resize(1);
    // Needs the login answer to have arrived with at least one weapon, because account is read
    // without a check. The uid comes from the last login answer, so a repeat after a mere lobby
    // loss asks to sell the same weapon again.
    sale.infos_[0].weaponUID_ = account->weapons_.infos_[0].weaponUID_;
    NETStatic::PktProd().ReqSellWeapon(sale);
  }

  void Frame() {
    playFrame(0.05f);
    server.Step();
    for (BadLine* line : lines) line->step();
  }

  bool PlayUntilSold() {
    int32_t waited = 0;
    return stepUntil([&] { return !sales.empty(); },
                     [&] {
                       Frame();
                       ++waited;
                       // Silence counts only while disconnected and without a BadLine. With lines
                       // present, a reconnect therefore starts on a reported failure alone.
                       if (isConnected || !lines.empty()) waited = 0;  // a real line takes its time
                       // A failure is acted on in the same frame. Without one, nine silent frames
                       // are let pass and the tenth makes waited 10, which starts the reconnect.
                       if (!hasFailed && waited < 10) return;
                       waited = 0;
                       // Cleared before the call, so that a hook which reports a failure from
                       // within it can set the flag again.
                       hasFailed = false;
                       mgr->DoAllInOneReConnect(mgr->GetActiveSvrType(), true);
                     });
  }

  bool Connect() {
    return mgr->DoAllInOneConnect(eServerType::LOGIN, {params.address, server.login.connection.port()}, true);
  }

  using JoinHook = Callback<void(eServerType, const ErrorInfo&)>;
  ListenParams params;
  TestServer server;
  std::vector<BadLine*> lines;
  NetMgr* mgr = nullptr;
  bool isConnected = false;
  bool hasFailed = false;
  bool hasMoved = false;
  std::vector<ErrorType> joins;
  std::shared_ptr<PktInfoDetailUser> account;
  std::vector<std::shared_ptr<PktInfoWeaponSell>> sales;
};

TEST_F(ConnectionTest, LogsInMovesAndSells) {
  ASSERT_TRUE(server.Listen(params));
  // Sent before there is a connection; the request only has to return.
  NETStatic::PktGbl().ReqPing();  // nobody to ask yet
  time::setScale(0);              // who pauses the game is still there for the server
  ASSERT_TRUE(Connect());
  ASSERT_TRUE(PlayUntilSold());
  time::setScale(1);
  EXPECT_EQ(sales[0]->infos_.size(), 1u);
  EXPECT_EQ(account->charInfo_.size(), 1u);
  // Leaving for the lobby gives the login server exactly one farewell.
  EXPECT_EQ(server.login.farewells, std::vector<uint8_t>{111});
  EXPECT_EQ(mgr->GetActiveSvrType(), eServerType::LOBBY);
  EXPECT_TRUE(mgr->IsConnectingAboutActiveSvr());
  EXPECT_EQ(NETStatic::creditKey(), Guid{});
}

TEST_F(ConnectionTest, ComesBackFromALossAtEachStep) {
  ASSERT_TRUE(server.Listen(params));
  struct Step {
    RmiId message;
    Trouble trouble;
  };
  // The steps follow the order in which a session sends these messages, so each trouble strikes
  // one stage later or in another way at the same stage.
  for (const Step step : {Step{LoginC2S::Common::ReqAccountAuthLogin, Trouble::Cut},
                          {LoginC2S::Common::ReqAccountAuthLogin, Trouble::Garble},
                          {LoginC2S::Common::ReqMoveToLobby, Trouble::Cut},
                          {GlobalC2S::Common::ReqLogOnCreditKey, Trouble::Cut},
                          {GlobalC2S::Common::ReqLogOnCreditKey, Trouble::Refuse},
                          {ProductC2S::Common::ReqSellWeapon, Trouble::Delay},
                          {ProductC2S::Common::ReqSellWeapon, Trouble::Cut}}) {
    SCOPED_TRACE(step.message);
    server.world.troubles.emplace(step.message, step.trouble);
    // Forgetting the account makes the next login a new one, and without clearing the sales
    // PlayUntilSold would return before its first frame.
    account = nullptr;
    sales.clear();
    ASSERT_TRUE(Connect());
    ASSERT_TRUE(PlayUntilSold());
    // Twenty more frames give a doubled answer the time to arrive, which the count of sales below
    // would then show.
    for (int32_t i = 0; i < 20; ++i) Frame();
    // An entry left over would mean that the trouble never struck and the round proved nothing.
    EXPECT_TRUE(server.world.troubles.empty());
    EXPECT_EQ(sales.size(), 1u);
    // The server's own record is asked too: a repeated request that sold a second weapon would
    // leave fewer than two.
    EXPECT_EQ(server.world.accounts.at(account->userInfo_.uuid_)->weapons_.infos_.size(), 2u);
  }
}

// Over a real line that delays and breaks; the kit mends it, or the session does.
TEST_F(ConnectionTest, BearsABadLineAllTheWay) {
  const TempFolder folder;
  const TestAuthority authority(folder.path);
  const ServerCertificate own = authority.issue();
  configure(fillIn(R"({"m_ProtocolIdentifier": "{0}", "m_ServerAuthority": "{1}"})", kIdentifier,
                   authority.file()));
  // The whole record is replaced, so the address from SetUp is gone and only the version is
  // carried over.
  params = {.version = params.version, .certificate = own.certificate, .privateKey = own.privateKey};
  ASSERT_TRUE(server.Listen(params));
  BadLine toLogin(server.login.connection.port()), toLobby(server.lobby.connection.port());
  // The login server sends the client on to the port in this entry, so it has to name the line;
  // with the lobby's own port the second half of the session would pass the line by.
  server.world.servers[eServerType::LOBBY].startPort_ = toLobby.port();
  // The list borrows two locals, so Frame must not run once this test's body has ended. Being
  // filled, it also turns off the count of silent frames in PlayUntilSold.
  lines = {&toLogin, &toLobby};
  toLogin.delay = toLobby.delay = 1;

  constexpr int64_t kCuts = 8;
  int64_t loginBytes = 0, lobbyBytes = 0;
  // Round 0 runs uncut and measures how much each line carries. Rounds 1 to 8 cut at eighths of
  // that: with 4000 bytes the first cut comes after 500, the second after 1000 and the last after
  // 4000.
  for (int64_t cut = 0; cut <= kCuts; ++cut) {
    SCOPED_TRACE(cut);
    toLogin.faults = {{.cutAfter = cut ? loginBytes * cut / kCuts : BadLine::kNever}};
    toLobby.faults = {{.cutAfter = cut ? lobbyBytes * cut / kCuts : BadLine::kNever}};
    account = nullptr;
    sales.clear();
    ASSERT_TRUE(mgr->DoAllInOneConnect(eServerType::LOGIN, {"127.0.0.1", toLogin.port()}, true));
    ASSERT_TRUE(PlayUntilSold());
    if (cut == 0) {
      loginBytes = toLogin.carried();
      lobbyBytes = toLobby.carried();
    }
    EXPECT_EQ(sales.size(), 1u);
    EXPECT_EQ(server.world.accounts.at(account->userInfo_.uuid_)->weapons_.infos_.size(), 2u);
  }
}

TEST_F(ConnectionTest, TellsServersWhyItLeaves) {
  ASSERT_TRUE(server.Listen(params));
  Connect();
  ASSERT_TRUE(PlayUntilSold());
  // A reference, so the comparisons below see farewells that arrive later.
  const std::vector<uint8_t>& farewells = server.lobby.farewells;
  const auto settle = [this] {
    for (int32_t i = 0; i < 10; ++i) Frame();
  };

  EXPECT_FALSE(mgr->DoAllInOneConnect(eServerType::LOBBY, false));  // is active already
  EXPECT_FALSE(mgr->DoAllInOneConnect(eServerType::COMMUNITY, {"nowhere", 1}, true));
  settle();
  // Neither refused call may have cost the lobby connection.
  EXPECT_TRUE(mgr->IsConnectingAboutActiveSvr());

  // Unlike the refused call with false above, true leaves and joins again although the lobby is
  // already active. This call and the reconnect add one farewell each, 111 and then 100.
  EXPECT_TRUE(mgr->DoAllInOneConnect(eServerType::LOBBY, true));
  settle();
  EXPECT_TRUE(mgr->DoAllInOneReConnect(eServerType::LOBBY, true));
  settle();
  EXPECT_EQ(farewells, (std::vector<uint8_t>{111, 100}));
  EXPECT_TRUE(isConnected);

  mgr->DoRelease(eConnectKind::DISCONNECT_LOGOUT);
  // No frame has run since the release, so the leave hook must have been called from within it.
  EXPECT_FALSE(isConnected);
  // The active kind outlives the release; DoConnectByActiveNet relies on it to know where to go.
  EXPECT_EQ(mgr->GetActiveSvrType(), eServerType::LOBBY);
  EXPECT_TRUE(mgr->DoConnectByActiveNet());
  settle();
  // There is no server of this kind to activate, hence false, but the lobby is left all the same.
  // That is the second 110 below, and the last two calls then find nothing to act on.
  EXPECT_FALSE(mgr->DoSetActiveNet(eServerType::END_USER_SERVER_, false));
  settle();
  EXPECT_EQ(farewells, (std::vector<uint8_t>{111, 100, 110, 110}));
  EXPECT_FALSE(mgr->DoDisConnectByActiveNet(true));
  EXPECT_FALSE(mgr->DoAllInOneReConnect(eServerType::LOBBY, true));
}

TEST_F(ConnectionTest, ServersOfAnotherVersionAreNotJoined) {
  // An empty identifier gives a version unlike the client's, which SetUp derived from kIdentifier.
  params.version = NetMgrRmi::ProtocolVersion("", eServerType::LOGIN);
  ASSERT_TRUE(server.Listen(params));
  Connect();
  while (joins.empty()) Frame();
  EXPECT_EQ(joins, std::vector<ErrorType>{ErrorType::WrongVersion});

  const int32_t warnings = log::warningCount();
  // One identifier is too short, the other has the full thirty characters but ends in two that are
  // not hexadecimal. Each must add one warning.
  NetMgrRmi::ProtocolVersion("01", eServerType::LOGIN);
  NetMgrRmi::ProtocolVersion("0102030405060708090A0B0C0D0Exy", eServerType::LOGIN);
  EXPECT_EQ(log::warningCount(), warnings + 2);
}

TEST_F(ConnectionTest, WithoutItRequestsGoNowhere) {
  Lifecycle::reset();
  EXPECT_EQ(NETStatic::Mgr(), nullptr);
  NETStatic::PktLby().ReqMailList({});
  NETStatic::DoInitNetwork(false);
  EXPECT_FALSE(NETStatic::Mgr()->DoAllInOneConnect(eServerType::LOGIN, {"127.0.0.1", 1}, true));
  EXPECT_EQ(NETStatic::Mgr()->GetActiveSvrType(), eServerType::END_USER_SERVER_);
  NETStatic::PktGbl().ReqPing();
  NETStatic::SetNetMgr(nullptr);
}

// Nobody reads over the player's shoulder: neither errors nor refusals may tell what lets others in.
TEST_F(ConnectionTest, LogsNoSecrets) {
  testing::internal::CaptureStderr();
  const std::string secret = "Sesame";
  // On a connection that does not count as encrypted, requests that need encryption are refused,
  // and the refusals are what gets logged here.
  params.countsAsEncrypted = false;
  ASSERT_TRUE(server.Listen(params));
  Connect();
  while (joins.empty()) Frame();

  Guid key;
  // The key starts with the same six characters, so a log that printed its raw bytes would be
  // caught by the search for the secret.
  std::copy(secret.begin(), secret.end(), key.bytes.begin());
  PktInfoRelocateUser relocation;
  relocation.id_.str_ = relocation.pw_.str_ = secret;
  PktInfoUserInfoFromLinkReq link;
  link.password_.str_ = secret;
  PktInfoPushNotiSetToken push;
  push.token_.str_ = secret;
  PktInfoStr code;
  code.str_ = secret;
  PktInfoSimpleSvr nowhere;
  nowhere.svrTP_ = 99;

  PacketGlobalBase& global = NETStatic::PktGbl();
  global.ReqLogOnCreditKey(key);
  global.ReqRelocateUserInfoSet(relocation);
  global.ReqGetUserInfoFromAccountLink(link);
  global.ReqPushNotifiTokenSet(push);
  global.ReqAccountSetPassword(code);

  GlobalS2C::Proxy answers;
  // Hands each message that the proxy sends straight to the client's receiver, once whole and once
  // without its last byte. The short copy provokes the error text for a damaged message that holds
  // secrets.
  struct Loop final : KitHost {
    bool send(std::span<const HostId>, const RmiContext&, const Message& message) override {
      for (const size_t size : {message.size(), message.size() - 1}) {
        ReceivedMessage received{
            .message = Message({message.bytes().begin(), message.bytes().begin() + size}),
            .sender = kServerHost};
        dispatch(received, nullptr);
      }
      return true;
    }
    void move() override {}
  } loop;
  loop.attach(answers);
  loop.attach(global.Recv());
  answers.AckAccountCode(2, code, code);
  answers.AckRelocateUserInfoSet(2, relocation);
  answers.NotiMoveUserInSvrToSvr(2, 0, key, nowhere);
  answers.NotiMoveUserInSvrToSvr(2, 1, key, nowhere);
  EXPECT_EQ(NETStatic::creditKey(), key);

  const std::string log = testing::internal::GetCapturedStderr();
  EXPECT_NE(log.find("Message 30002 was not sent: the connection is not encrypted"), std::string::npos)
      << log;
  EXPECT_NE(log.find("Message 30239: it was cut short"), std::string::npos) << log;
  EXPECT_NE(log.find("kind 99 connects nothing"), std::string::npos) << log;
  EXPECT_EQ(log.find(secret), std::string::npos) << log;
  // The first eight characters are enough to find the key even where the log shows only its
  // beginning.
  EXPECT_EQ(log.find(toText(key).substr(0, 8)), std::string::npos) << log;
}

}  // namespace
