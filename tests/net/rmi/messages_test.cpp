/*
 * Checks how messages are written, sent and received without a network. Wire takes the place of a
 * connection: attached proxies write through its send, which keeps the latest message and its
 * context, and receive hands bytes to the attached stubs while warnings are collected. The first
 * tests compare exact bytes, encryption and id lists. The later ones cover messages that are
 * foreign, unhandled, cut short or watched, and the last two feed every listed kind of message to
 * the receivers in damaged form and limit the memory this may take.
 */
#include <gtest/gtest.h>

#include "core/prelude.h"
#include "net/rmi/proxies.h"
#include "net/rmi/stubs.h"
#include "net/rmi_server/proxies.h"
#include "net/rmi_server/stubs.h"
#include "support/message_kinds.h"
#include "support/mutator.h"

namespace {

// A connection that keeps what is sent.
struct Wire final : KitHost {
  Wire() {
    // The callback holds the address of this object, so a Wire has to stay where it was built.
    onWarning = [this](const ErrorInfo& info) { warnings.push_back(info.text); };
  }
  bool send(std::span<const HostId> hosts, const RmiContext& context, const Message& message) override {
    // The span only views the caller's hosts, so they are copied to be there after the call.
    to.assign(hosts.begin(), hosts.end());
    how = context;
    sent = message;
    return true;
  }
  void move() override {}
  void receive(const Message& message, HostId sender = kServerHost, void* hostTag = nullptr) {
    // Messages arrive here marked as encrypted; a handler sees that in its context.
    ReceivedMessage received{.message = message, .sender = sender, .encryption = Encryption::Secure};
    dispatch(received, hostTag);
  }

  std::vector<HostId> to;
  RmiContext how;
  Message sent;
  std::vector<std::string> warnings;
};

std::string hex(const Message& message) {
  std::string text;
  for (const uint8_t byte : message.bytes()) {
    constexpr char kDigits[] = "0123456789ABCDEF";
    // The high half of the byte comes first: 78 is 4 * 16 + 14 and gives "4E ". The space after
    // the last byte is trimmed at the end.
    text += {kDigits[byte >> 4], kDigits[byte & 15], ' '};
  }
  return std::string(trimmed(text));
}

std::string times(int32_t count, std::string_view text) {
  std::string all;
  while (count-- > 0) all += text;
  return all;
}

// Stubs pass records as shared pointers and simple values as they are, while proxies take both
// plainly. For a pointer the compiler prefers this overload as the more specialised one. The
// pointer must not be null.
template <class T>
const T& plain(const std::shared_ptr<T>& record) {
  return *record;
}
template <class T>
const T& plain(const T& value) {
  return value;
}

// Sends on what the other half has taken.
#define ECHO(stub, proxy, name)                                                                         \
  stub.name = decltype(stub.name)::unowned([&](HostId host, const RmiContext&, const auto&... values) { \
    return proxy.name(host, plain(values)...);                                                          \
  })

// The bytes count upwards, which shows that a key travels in its own order, whereas the numbers
// below travel with the low byte first.
constexpr Guid kKey{{0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15}};
constexpr std::string_view kKeyBytes = "00 01 02 03 04 05 06 07 08 09 0A 0B 0C 0D 0E 0F";

TEST(RmiMessages, TravelAsTheServersKnowThem) {
  LoginC2S::Proxy login;
  LobbyC2S::Proxy lobby;
  ProductC2S::Proxy product;
  BattleC2S::Proxy battle;
  GlobalC2S::Proxy global;
  LobbyS2C::Proxy lobbyAnswer;
  ProductS2C::Proxy productAnswer;
  BattleS2C::Proxy battleAnswer;
  RankingS2C::Proxy rankingAnswer;
  GlobalS2C::Proxy globalAnswer;
  LobbyC2S::Stub lobbyServer;
  ProductC2S::Stub productServer;
  GlobalC2S::Stub globalServer;
  LobbyS2C::Stub lobbyClient;
  ProductS2C::Stub productClient;
  GlobalS2C::Stub globalClient;
  Wire wire;
  // Both directions share one wire, since the id in front of each message decides which stub takes
  // it.
  for (ProxyBase* proxy :
       std::initializer_list<ProxyBase*>{&login, &lobby, &product, &battle, &global, &lobbyAnswer,
                                         &productAnswer, &battleAnswer, &rankingAnswer, &globalAnswer})
    ASSERT_TRUE(wire.attach(*proxy));
  for (StubBase* stub : std::initializer_list<StubBase*>{&lobbyServer, &productServer, &globalServer,
                                                         &lobbyClient, &productClient, &globalClient})
    ASSERT_TRUE(wire.attach(*stub));
  // These handlers decode a message and send it again through the matching proxy, so a field read
  // wrongly shows up as different bytes.
  ECHO(globalServer, global, ReqLogOnCreditKey);
  ECHO(globalServer, global, ReqSetTutorialFlag);
  ECHO(lobbyServer, lobby, ReqSetMainRoomTheme);
  ECHO(lobbyServer, lobby, ReqUserSetName);
  ECHO(productServer, product, ReqAddItemSlot);
  ECHO(productServer, product, ReqSellWeapon);
  ECHO(lobbyClient, lobbyAnswer, AckSetMainRoomTheme);
  ECHO(productClient, productAnswer, AckSellWeapon);
  ECHO(globalClient, globalAnswer, AckPing);
  ECHO(globalClient, globalAnswer, AckAccountCode);
  ECHO(globalClient, globalAnswer, NotiMoveUserInSvrToSvr);

  PktInfoStr name, longName;
  name.str_ = "Hi";
  // Strings travel as UTF-16 behind their length in bytes. "Hi" has 4 bytes and the prefix 04; 32
  // letters have 64 bytes, which already takes two bytes of prefix, C0 00.
  longName.str_ = times(32, "a");
  PktInfoTime time;
  time.time_ = 0x0102;
  PktInfoWeaponSell sale;
  sale.infos_.resize(1);
  sale.infos_[0].weaponUID_ = 7;
  sale.userGold_ = 9;
  // A count of two bytes, then sixteen bytes for the entry that begin with the uid 7, then sixteen
  // for the user's goods that begin with the gold 9.
  const std::string saleBytes = " 01 00 07" + times(15, " 00") + " 09" + times(15, " 00");
  // The values differ so that each field can be recognised by its width: 01 in eight bytes, the
  // port as 34 12 00 00, the kind as the single byte 03, and the address as 02 73 00.
  PktInfoSimpleSvr server;
  server.svrUid_ = 1;
  server.startPort_ = 0x1234;
  server.svrTP_ = 3;
  server.addr_ = "s";

  // Each text begins with the id, low byte first: "31 75" is 0x7531, which is 30001, the id of
  // ReqPing. Requests without values consist of these two bytes alone.
  const std::vector<std::pair<std::string, std::function<void()>>> messages = {
      {"31 75", [&] { global.ReqPing(kServerHost); }},
      {fillIn("32 75 {0}", kKeyBytes), [&] { global.ReqLogOnCreditKey(kServerHost, kKey); }},
      {"4D 75 08 07 06 05 04 03 02 01", [&] { global.ReqSetTutorialFlag(kServerHost, 0x0102030405060708); }},
      {"88 4E", [&] { login.ReqMoveToLobby(kServerHost); }},
      {"4D 4F", [&] { battle.ReqMoveToLobby(kServerHost); }},
      {"FC 4E 02", [&] { lobby.ReqSetMainRoomTheme(kServerHost, 2); }},
      {"F1 4E 04 48 00 69 00", [&] { lobby.ReqUserSetName(kServerHost, name); }},
      {"F2 4E C0 00" + times(32, " 61 00"), [&] { lobby.ReqUserSetCommentMsg(kServerHost, longName); }},
      {"19 79 03 00", [&] { product.ReqAddItemSlot(kServerHost, 3); }},
      {"2E 79" + saleBytes, [&] { product.ReqSellWeapon(kServerHost, sale); }},
      {"7F 4F", [&] { battleAnswer.AckTemp(2); }},
      {"AB 50", [&] { rankingAnswer.AckTemp(2); }},
      {"19 76", [&] { globalAnswer.AckLogOut(2); }},
      {"17 76 02 01 00 00 00 00 00 00", [&] { globalAnswer.AckPing(2, time); }},
      {"2C 4F 02", [&] { lobbyAnswer.AckSetMainRoomTheme(2, 2); }},
      {"63 79" + saleBytes, [&] { productAnswer.AckSellWeapon(2, sale); }},
      {"1F 76 04 48 00 69 00 C0 00" + times(32, " 61 00"),
       [&] { globalAnswer.AckAccountCode(2, name, longName); }},
      {fillIn("FE 75 05 00 00 00 00 00 00 00 {0} 01 00 00 00 00 00 00 00 34 12 00 00 03 02 73 00", kKeyBytes),
       [&] { globalAnswer.NotiMoveUserInSvrToSvr(2, 5, kKey, server); }},
  };
  for (const auto& [bytes, send] : messages) {
    send();
    EXPECT_EQ(hex(wire.sent), bytes);
    const Message sent = wire.sent;
    wire.receive(sent);
    // After the echo the bytes must be the same again. This tests decoding for the messages that
    // have an ECHO above; for the others nothing is sent anew and wire.sent stays as it was.
    EXPECT_EQ(hex(wire.sent), bytes);
  }
}

TEST(RmiMessages, AreSentAsSecretlyAsTheyMustBe) {
  LobbyC2S::Proxy lobby;
  GlobalC2S::Proxy global;
  Wire wire;
  EXPECT_FALSE(lobby.ReqMailList(kServerHost, {}));  // belongs to no connection
  wire.attach(lobby);
  wire.attach(global);

  EXPECT_TRUE(lobby.ReqRoomThemeSlotSave(kServerHost, {}));
  EXPECT_EQ(wire.how.compression, Compression::Zip);
  EXPECT_EQ(wire.how.encryption, Encryption::None);
  // Each request brings its own default: ReqStageEnd is encrypted and ReqStageStart is not.
  global.ReqStageEnd(kServerHost, {});
  EXPECT_EQ(wire.how.encryption, Encryption::Secure);
  global.ReqStageStart(kServerHost, {});
  EXPECT_EQ(wire.how.encryption, Encryption::None);
  // A context given by the caller replaces the default, so the request that went out open just
  // before is now encrypted, and it goes to both hosts.
  global.ReqStageStart(std::vector<HostId>{3, 4}, kSecureReliableSend, {});
  EXPECT_EQ(wire.how.encryption, Encryption::Secure);
  EXPECT_EQ(wire.to, (std::vector<HostId>{3, 4}));
}

TEST(RmiMessages, IdsAreListedInOrder) {
  const std::span<const RmiId> lobby = LobbyC2S::Common::RmiIDList;
  EXPECT_EQ(lobby.size(), 43u);
  EXPECT_EQ(lobby.front(), LobbyC2S::Common::ReqMoveToLogin);
  EXPECT_TRUE(std::is_sorted(lobby.begin(), lobby.end()));
  // Compares addresses, not contents: both halves must refer to one shared list, which a copy in
  // each object would fail.
  EXPECT_EQ(GlobalS2C::Stub().idList().data(), GlobalS2C::Proxy().idList().data());
}

// --- Receiving

TEST(RmiReceivers, LeaveForeignMessagesToOthers) {
  GlobalS2C::Stub global;
  for (const RmiId id : {30200, 30294, 20251}) {
    ReceivedMessage received{.message = messageOf(id, {}), .sender = kServerHost};
    EXPECT_FALSE(global.processReceived(received, nullptr));
    // A receiver that declines must leave the reading position at the start, or the next one would
    // no longer find the id.
    EXPECT_EQ(received.message.position(), 0u);
  }
  // One byte cannot hold an id of two; this too is declined and not an error.
  ReceivedMessage tooShort{.message = Message({0xF9}), .sender = kServerHost};
  EXPECT_FALSE(global.processReceived(tooShort, nullptr));
}

TEST(RmiReceivers, CallWhoeverIsThereNow) {
  GlobalS2C::Stub global;
  Wire wire;
  wire.attach(global);
  // The body is the number 60 in four bytes, low byte first.
  const Message closing = messageOf(GlobalS2C::Common::NotiCloseServTime, {60, 0, 0, 0});
  wire.receive(closing);
  EXPECT_EQ(wire.warnings, std::vector<std::string>{"Message 30202: no handler took it"});

  std::string calls;
  using Handler = decltype(global.NotiCloseServTime);
  global.NotiCloseServTime = Handler::unowned([&](HostId, const RmiContext& how, uint32_t seconds) {
    calls += fillIn("first {0} {1}, ", seconds, static_cast<int32_t>(how.encryption));
    // The handler replaces itself while it is running. The call under way still has to finish, and
    // the next message has to reach the new handler: a receiver that remembered the old one would
    // write "first" twice.
    global.NotiCloseServTime = Handler::unowned([&](HostId, const RmiContext&, uint32_t) {
      calls += "second";
      return true;
    });
    return true;
  });
  wire.receive(closing);
  wire.receive(closing);
  EXPECT_EQ(calls, "first 60 1, second");
  // The one warning dates from the time before there was a handler.
  EXPECT_EQ(wire.warnings.size(), 1u);
}

// Half a record must not be taken for the account's new state; a server may look at it.
TEST(RmiReceivers, OfTheProgramDropWhatIsCutShort) {
  GlobalS2C::Stub program;
  GlobalC2S::Stub server;
  Wire wire;
  wire.attach(program);
  wire.attach(server);
  int32_t handled = 0, dropped = 0;
  program.AckAccountCode = decltype(program.AckAccountCode)::unowned(
      [&](HostId, const RmiContext&, const auto&, const auto&) { return ++handled > 0; });
  program.MessageDropped = Callback<void(RmiId)>::unowned([&](RmiId id) { dropped = id; });
  // The first string announces 2 bytes and has them, but the second string is missing altogether.
  const std::vector<uint8_t> code = {2, 'A', 0};
  wire.receive(messageOf(GlobalS2C::Common::AckAccountCode, code));
  EXPECT_EQ(handled, 0);
  EXPECT_EQ(dropped, GlobalS2C::Common::AckAccountCode);
  EXPECT_EQ(wire.warnings, std::vector<std::string>{"Message 30239: it was cut short"});

  server.ReqTimeAtkRankerDetail = decltype(server.ReqTimeAtkRankerDetail)::unowned(
      [&](HostId, const RmiContext& how, const auto& record) {
        // A server's receiver calls the handler even so, marks the context as cut short and passes
        // the record as far as it could be read. The handler counts only if both are true.
        return how.isCutShort && record && ++handled;
      });
  wire.receive(messageOf(GlobalC2S::Common::ReqTimeAtkRankerDetail, {1}));
  EXPECT_EQ(handled, 1);
}

TEST(RmiReceivers, TellOfCallsWhenAsked) {
  struct Noting final : GlobalC2S::Stub {
    Noting() {
      // The flags switch on the notes: notifyCalls and profile are both set here, and the expected
      // text then has onCall first, followed by the callbacks before and after the invocation.
      notifyCalls = profile = true;
      const auto note = [this](std::string_view when) {
        return Callback<void(const CallSummary&)>::unowned([this, when](const CallSummary& call) {
          noted += fillIn("{0} {1} of {2}; ", when, call.id, call.host);
          // The tag is the pointer handed to receive together with the message; here it is the
          // address of this object.
          EXPECT_EQ(call.hostTag, this);
          EXPECT_GE(call.elapsedMs, 0);
        });
      };
      BeforeRmiInvocation = note("before");
      AfterRmiInvocation = note("after");
    }
    void onCall(RmiId id, std::string_view, const std::string& values) override {
      noted += fillIn("{0}({1}); ", id, values);
    }
    std::string noted;
  } server;
  Wire wire;
  wire.attach(server);
  wire.receive(messageOf(GlobalC2S::Common::ReqPing, {}), 5, &server);
  // Reading and emptying in one step keeps the next comparison free of this call's notes.
  EXPECT_EQ(std::exchange(server.noted, ""), "30001(); before 30001 of 5; after 30001 of 5; ");
  wire.receive(messageOf(GlobalC2S::Common::ReqAddCharacter, {7, 0, 0, 0}), 5, &server);
  // Each value is followed by a comma, so the body 7, 0, 0, 0 becomes "7,". Only the beginning is
  // compared, as further notes may follow.
  EXPECT_TRUE(server.noted.starts_with("30030(7,); ")) << server.noted;
  server.noted.clear();
  wire.receive(messageOf(GlobalC2S::Common::ReqStageEnd, {}), 5, &server);
  // A record is noted by the name of its type, without its contents.
  EXPECT_TRUE(server.noted.starts_with("30046(PktInfoStageGameResultReq,); ")) << server.noted;
}

// --- What may arrive

template <class... Stubs>
struct Receivers {
  Receivers() {
    std::apply([this](Stubs&... each) { (wire.attach(each), ...); }, stubs);
  }
  std::tuple<Stubs...> stubs;
  Wire wire;
};

void sendBadMessages(Wire& wire, const std::vector<MessageKind>& kinds) {
  constexpr size_t kBadMessages = 50'000;
  Mutator mutate;
  for (const MessageKind& kind : kinds) {
    SCOPED_TRACE(kind.id);
    const Message sound = kind.filled();
    const Mutator::Bytes bytes(sound.bytes().begin(), sound.bytes().end());
    wire.warnings.clear();
    wire.receive(sound);
    // The undamaged message must be read without complaint, so the only warning is that nobody
    // handles it. Otherwise the damaged copies would start from a bad example.
    EXPECT_EQ(wire.warnings, std::vector<std::string>{fillIn("Message {0}: no handler took it", kind.id)});

    // The total is shared among the kinds: 50,000 / 179 is 279, and counting from 0 makes 280
    // rounds for each kind, 50,120 messages in all.
    for (size_t i = 0; i <= kBadMessages / kinds.size(); ++i) {
      Mutator::Bytes bad = i % 2 ? mutate(bytes) : bytes;
      // Odd rounds mutate the message, every fourth shortens it, and the rest send it unchanged.
      // The remainder is always below the full size: with 100 bytes, round 4 keeps 388 % 100 = 88,
      // and round 0 keeps none.
      if (i % 4 == 0) bad.resize(i * 97 % bytes.size());
      wire.warnings.clear();
      largestAllocation = 0;
      // Taken before the bytes are moved away, after which the vector no longer tells its size.
      const size_t size = bad.size();
      wire.receive(Message(std::move(bad)));
      // A damaged count must not reserve memory for entries that never arrived. For a message of
      // 100 bytes no single allocation may exceed 11,600.
      EXPECT_LE(largestAllocation, 10'000 + 16 * size);
    }
  }
}

TEST(RmiReceivers, BearFiftyThousandBadMessagesToTheProgram) {
  Receivers<LoginS2C::Stub, LobbyS2C::Stub, ProductS2C::Stub, BattleS2C::Stub, RankingS2C::Stub,
            GlobalS2C::Stub>
      program;
  // The number pins the list of kinds, because one that dropped out would go untested without any
  // other sign.
  EXPECT_EQ(kMessagesToProgram.size(), 179u);
  sendBadMessages(program.wire, kMessagesToProgram);
}

TEST(RmiReceivers, BearFiftyThousandBadMessagesToAServer) {
  Receivers<LoginC2S::Stub, LobbyC2S::Stub, ProductC2S::Stub, BattleC2S::Stub, RankingC2S::Stub,
            GlobalC2S::Stub>
      server;
  // The lists differ in length, so the rounds do too: 50,000 / 145 is 344, which gives 345 rounds
  // for each kind and 50,025 messages.
  EXPECT_EQ(kMessagesToServer.size(), 145u);
  sendBadMessages(server.wire, kMessagesToServer);
}

}  // namespace
