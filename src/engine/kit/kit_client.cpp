/*
 * Keeps one session with a server alive over any number of links. Each poll in move() steps the
 * link, then greet() waits for the server's welcome, deliver() hands messages to the receivers,
 * and watch() deals with a link that ended or doesn't open, with recover() for the time of a
 * break. An event handler may drop or replace connection_ at any point, so after raising or
 * dispatching the code asks isLeft() before it touches the connection again. end() is the way out
 * for whatever disconnect() didn't start.
 */
#include "engine/kit/kit_client.h"

#include <utility>

#include "engine/kit/session.h"
#include "engine/object/scenes.h"
#include "engine/time/time.h"

namespace engine {

namespace {
constexpr double kAttemptLimit = 5;     // seconds for one new link after a break
constexpr double kAttemptPause = 0.25;  // seconds from one such attempt to the next
}  // namespace

struct KitClient::Connection {
  explicit Connection(const ConnectParams& p) : params(p) { dial(); }

  // Used for the first link and for those after a break: the session stays and gets a new link.
  // The fields go in the order in which the server's admit() reads them. The token and the count
  // of what was taken let it find the session and go on from there.
  void dial() {
    session.start(params.address == kInsideProcess
                      ? openLocalLink(params.port)
                      : openTlsLink(params.address, params.port, params.authority));
    Message hello;
    hello.write(kFramingVersion);
    hello.write(params.version);
    hello.writeBytes(token);
    hello.write(session.taken());
    sendFrame(*session.link(), FrameKind::Hello, hello);
    sinceDialled = 0;
  }

  const ConnectParams params;
  const int64_t frame = time::frameCount();
  Session session;
  SessionToken token{};
  HostId ownId = kNoHost;  // none until the client has joined
  PollClock clock;
  // Starts again with each attempt, while sinceBreak runs on through all attempts of one break.
  double sinceDialled = 0;  // seconds
  double sinceBreak = 0;
  bool isOffline = false;
};

KitClient::KitClient() = default;
KitClient::~KitClient() = default;

bool KitClient::connect(const ConnectParams& params) {
  if (connection_) return fail(ErrorType::BadParameters, "A client that is connected can't connect");
  connection_ = std::make_shared<Connection>(params);
  return true;
}

void KitClient::disconnect(uint8_t comment) {
  // Emptied before the event, so that its handler may connect() again at once.
  const std::shared_ptr<Connection> left = std::exchange(connection_, nullptr);
  if (!left) return;
  left->session.sayGoodbye({&comment, 1});
  if (left->ownId != kNoHost && !Lifecycle::isQuitting()) raise(onLeaveServer, ErrorInfo{});
}

bool KitClient::hasServerConnection() const {
  // isOffline is set only when a break outlasts quietBreak, so a shorter one doesn't show here.
  return connection_ && connection_->ownId != kNoHost && !connection_->isOffline;
}

bool KitClient::send(std::span<const HostId> to, const RmiContext& context, const Message& message) {
  // The id stays through a break, so a joined client may go on sending in one.
  if (!connection_ || connection_->ownId == kNoHost) return false;
  // A list of several hosts is turned down as a whole, even when the server is among them.
  if (to.size() != 1 || to.front() != kServerHost) return false;
  return sendOver(connection_->session, context, message, kServerHost);
}

void KitClient::move() {
  const std::shared_ptr<Connection> connection = connection_;  // handlers may leave it
  if (!connection || connection->frame == time::frameCount()) return;
  const double seconds = connection->clock.secondsSinceLast();
  connection->session.link()->step();
  // The greeting comes first, since it opens the session, and watch() comes last, so that it
  // judges the link after this poll's frames were taken.
  greet(*connection);
  if (!isLeft(*connection)) deliver(*connection);
  if (!isLeft(*connection)) watch(*connection, seconds);
}

void KitClient::greet(Connection& connection) {
  Session& session = connection.session;
  if (session.isOpen()) return;
  std::optional<Frame> frame = takeFrame(*session.link());
  if (!frame) return;
  uint8_t reason = 0;
  // A refusal without a readable reason falls through and counts as a broken rule below.
  if (frame->kind == FrameKind::Refused && frame->body.read(reason)) {
    const bool isOld = reason == static_cast<uint8_t>(RefusalReason::OtherVersion);
    return end(isOld ? ErrorInfo{ErrorType::WrongVersion, "The server has another version"}
                     : ErrorInfo{ErrorType::Refused, "The server doesn't know this session"});
  }

  HostId id = kNoHost;
  uint64_t taken = 0;
  Message& body = frame->body;
  // Reads in the order of the server's welcome and stops at the first failure. What is left of the
  // body is the reply for the join event.
  const bool isWelcome = frame->kind == FrameKind::Welcome && body.read(id) &&
                         body.readBytes(connection.token) && body.read(taken) && id > kServerHost &&
                         session.confirm(taken);
  if (!isWelcome) return session.link()->endWith(ErrorType::BrokenRules, "The server doesn't greet");
  session.open();
  // Only the first welcome finds no id here and is a join. A later one ends a break, which is told
  // only if the break itself was.
  if (std::exchange(connection.ownId, id) == kNoHost)
    return raise(onJoinServerComplete, ErrorInfo{}, body.bytes().subspan(body.position()));
  if (std::exchange(connection.isOffline, false)) raise(onServerOnline, ErrorInfo{});
}

void KitClient::deliver(Connection& connection) {
  while (!isLeft(connection)) {
    std::optional<ReceivedMessage> message = connection.session.take(kServerHost);
    if (!message) break;
    dispatch(*message, nullptr);
  }
  if (isLeft(connection)) return;
  // Asked only when no message is left to take, so that those sent ahead of the goodbye still
  // arrive.
  if (connection.session.goodbye()) return end({ErrorType::None, "The server said goodbye"});
  connection.session.tellTaken();
}

// Looks after a link that has ended or doesn't open.
void KitClient::watch(Connection& connection, double seconds) {
  Link* link = connection.session.link();
  connection.sinceDialled += seconds;
  // A link that ended this way isn't dialled again, whatever autoRecovery says.
  if (link->end().type == ErrorType::BrokenRules) return end(link->end());
  if (connection.ownId == kNoHost) {
    if (link->hasEnded()) return end(link->end());
    if (connection.sinceDialled > connection.params.joinLimit)
      end({ErrorType::NotReached, "The server doesn't answer"});
    return;
  }
  if (!connection.session.isOpen()) return recover(connection, seconds);
  if (!link->hasEnded()) return link->step();  // sends what handlers have written
  if (!connection.params.autoRecovery) return end(link->end());
  // The first new attempt starts in the poll that finds the break; the next polls go to recover()
  // until greet() opens the session.
  connection.sinceBreak = 0;
  connection.dial();
}

void KitClient::recover(Connection& connection, double seconds) {
  connection.sinceBreak += seconds;
  if (connection.sinceBreak > connection.params.recoveryLimit)
    return end({ErrorType::ConnectionLost, "The connection broke and can't be recovered"});
  // With the default limits a break is told after 2 seconds and given up after 30. The exchange
  // makes sure that it is told once.
  if (connection.sinceBreak > connection.params.quietBreak && !std::exchange(connection.isOffline, true)) {
    raise(onServerOffline, ErrorInfo{ErrorType::ConnectionLost, "The connection is broken"});
    if (isLeft(connection)) return;
  }
  // An attempt that fails after 0.1 seconds is replaced when 0.25 have passed, so a server that is
  // down isn't dialled in every poll. One that stays silent gets 5 seconds.
  const bool isHopeless = connection.session.link()->hasEnded() || connection.sinceDialled > kAttemptLimit;
  if (isHopeless && connection.sinceDialled > kAttemptPause) connection.dial();
}

// connection_ must not be empty here. It is emptied before the event so that the handler can
// connect again, while the local pointer keeps the link that the reason may come from.
void KitClient::end(const ErrorInfo& why) {
  const std::shared_ptr<Connection> ended = std::exchange(connection_, nullptr);
  if (ended->ownId != kNoHost) return raise(onLeaveServer, why);
  raise(onJoinServerComplete, why, std::span<const uint8_t>());
}

}  // namespace engine
