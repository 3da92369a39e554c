/*
 * Writes every request that reaches one of three packet interfaces into a text, so that a test
 * compares plain strings. SetUp() hooks the server, the analytics and the screens into the global
 * places where the session finds them. From then on a request runs through NETStatic into an
 * override made by NOTE, which adds its name and its fields to `sent`. The notes go through
 * references to strings of the fixture, so what is hooked in must not be used after the fixture is
 * gone.
 */
#include "support/requests_fixture.h"

#include "core/Screens.h"
#include "core/platform/Analytics.h"
#include "net/rmi/NETStatic.h"
#include "requests/ask.h"

namespace {

// A string has begin() as well, but this overload is no template and therefore wins over the one
// for lists.
std::string textOf(const std::string& text) { return text; }
std::string textOf(float number) { return fillIn("{0}", number); }
template <class Value>
requires(std::integral<Value> || std::is_enum_v<Value>) std::string textOf(const Value& value) {
  // Enumerations and bools come out as numbers, too.
  return std::to_string(static_cast<int64_t>(value));
}
std::string textOf(const Guid& guid) { return toText(guid); }

template <class List>
requires requires(const List& list) { list.begin(); }
// Declared ahead because records hold lists and lists hold records. A list of plain numbers brings
// no namespace in which a later overload would be found.
std::string textOf(const List& list);

template <HasFields Record>
std::string textOf(const Record& record) {
  std::string text;
  const Record blank;
  Record::visitFields(
      [&text](std::string_view name, const auto& field, const auto& unset) {
        const std::string value = textOf(field);
        // Compared as text with a blank record, so a nested record that holds only defaults is
        // left out as well.
        if (value == textOf(unset)) return;
        const bool isNested = HasFields<std::decay_t<decltype(field)>>;
        // Takes off one character or none: "gemUID_" is told as "gemUID".
        name.remove_suffix(name.ends_with('_'));
        text += (text.empty() ? "" : " ") + std::string(name) + "=" + (isNested ? "{" + value + "}" : value);
      },
      record, blank);
  return text;
}

template <class List>
requires requires(const List& list) { list.begin(); }
std::string textOf(const List& list) {
  std::string text;
  for (const auto& entry : list) {
    const bool isNested = HasFields<std::decay_t<decltype(entry)>>;
    // Unlike a field, an entry is never left out: a blank record in a list shows as "{}", which
    // keeps the count visible.
    text += (text.empty() ? "" : " ") + (isNested ? "{" + textOf(entry) + "}" : textOf(entry));
  }
  return "[" + text + "]";
}

struct Events : Analytics {
  explicit Events(std::string& e) : events(e) {}
  void LogEvent(const std::string& name, const std::vector<Parameter>&) override { events += name + " "; }
  std::string& events;
};

struct Lobby : Screens {
  explicit Lobby(std::string& t) : told(t) {}
  void ShowToast(const std::string& text) override { told += "toast " + text + " "; }
  void Renewal(const std::string& name) override { told += "renew " + name + " "; }
  void CheckRedDot(RedDot dot) override { told += fillIn("dot {0} ", static_cast<int32_t>(dot)); }
  void CheckAchievement() override { told += "achievements "; }
  void CheckALLFriend() override { told += "friends "; }
  std::string& told;
};

}  // namespace

// A message without a value adds its name alone. Nothing separates two messages, so a second one
// would run into the first and fail the comparison.
#define NOTE(id, name, context, ...)                         \
  void name(__VA_OPT__(const __VA_ARGS__& value)) override { \
    sent += #name;                                           \
    __VA_OPT__(sent += " " + textOf(value);)                 \
  }
#define NOTES(Interface)                             \
  struct Interface : Packet##Interface##Base {       \
    explicit Interface(std::string& s) : sent(s) {}  \
    Interface##C2S_MESSAGES(NOTE) std::string& sent; \
  };
// Its members are types of their own, so the Lobby in here is a packet interface and not the one
// for screens above.
struct RequestsTest::Server {
  NOTES(Global)
  NOTES(Lobby)
  NOTES(Product)
  explicit Server(std::string& sent) : global(sent), lobby(sent), product(sent) {}
  NetMgr mgr;
  Global global;
  Lobby lobby;
  Product product;
};

// Both stand here because the unique_ptr can delete a Server only where that type is complete.
RequestsTest::RequestsTest() = default;
RequestsTest::~RequestsTest() = default;

void RequestsTest::SetUp() {
  RulesTest::SetUp();
  server_ = std::make_unique<Server>(sent);
  NETStatic::SetNetMgr(&server_->mgr);
  NETStatic::DoSetPkt<PacketGlobalBase>(&server_->global);
  NETStatic::DoSetPkt<PacketLobbyBase>(&server_->lobby);
  NETStatic::DoSetPkt<PacketProductBase>(&server_->product);
  Analytics::Use(std::make_unique<Events>(events));
  AppMgr::Instance()->SceneType = AppMgr::eSceneType::Lobby;
  NetSession::Instance()->SetConnectValue(true);
  Screens::Use(std::make_unique<Lobby>(screens));
}

void RequestsTest::TearDown() {
  NETStatic::SetNetMgr(nullptr);
  NETStatic::DoSetPkt<PacketGlobalBase>(nullptr);
  NETStatic::DoSetPkt<PacketLobbyBase>(nullptr);
  NETStatic::DoSetPkt<PacketProductBase>(nullptr);
  Analytics::Use(nullptr);
  RulesTest::TearDown();
}

// answer() needs some request that waits, not this one in particular.
Request RequestsTest::askSomething() { return Ask<Requests::ReqUserPkgShowOff>({}, nullptr); }

// Asks each case three times: once to be sent, once while the first still waits, and once without
// a network.
void RequestsTest::expectSent(const std::vector<Asked>& cases) {
  for (const Asked& c : cases) {
    SCOPED_TRACE(c.sent);
    int32_t answers = 0;
    const auto callback =
        OnReceiveCallBack::unowned([&answers](int32_t, std::shared_ptr<PktMsgType>) { ++answers; });
    sent.clear();
    const Request request = c.ask(callback);
    EXPECT_TRUE(request.IsPending());
    EXPECT_EQ(c.ask(callback).State(), RequestState::Dropped);
    // Checked after the second call, so this also proves that the dropped request sent nothing.
    EXPECT_EQ(sent, c.sent);
    NetSession::Instance()->RecvProtocolData();
    // Both requests share the callback: 2 would mean that the dropped one was answered, too.
    EXPECT_EQ(answers, 1);

    store().netFlag = false;
    EXPECT_FALSE(c.ask(callback).IsPending());
    EXPECT_FALSE(NetSession::Instance()->IsProtocolData());
    // Set again for the next case, which has to reach the server.
    store().netFlag = true;
  }
}
