/*
 * Accepts links and turns them into clients with a session that outlives a broken link. A link
 * starts as a newcomer and stays one until its hello arrives; admit() then opens a session for it
 * or gives it to the one whose token it brings. move() handles newcomers first and then serves
 * each client: it dispatches messages, sends what handlers wrote and counts the time of a break.
 * Handlers may remove clients meanwhile, so they are looked up by id again and held by shared
 * pointers.
 */
#include "engine/kit/kit_server.h"

#include <openssl/crypto.h>
#include <openssl/rand.h>

#include <algorithm>
#include <utility>

#include "engine/text/format.h"

namespace engine {

namespace {

// New links are accepted only while both counts are below their limits.
constexpr size_t kMostNewcomers = 50;
constexpr size_t kMostClients = 150;

// Steps the link at once, because admit() drops it on return and no later poll would send the
// refusal.
void refuse(Link& link, RefusalReason reason) {
  Message body;
  body.write(static_cast<uint8_t>(reason));
  sendFrame(link, FrameKind::Refused, body);
  link.step();
}

}  // namespace

struct KitServer::Client {
  Session session;
  SessionToken token;
  // Handed to the receivers with each message of this client.
  void* tag = nullptr;
  // Grows only while the link is down; admit() sets it back when a new one arrives.
  double sinceBreak = 0;  // seconds
};

KitServer::KitServer() = default;
KitServer::~KitServer() = default;

bool KitServer::listen(const ListenParams& params) {
  std::string error;
  listener_ = params.address == kInsideProcess
                  ? listenLocally(params.port, params.countsAsEncrypted, error)
                  : listenForTls(params.address, params.port, params.certificate, params.privateKey, error);
  params_ = params;
  return listener_ || fail(ErrorType::BadParameters, fillIn("Nobody can connect here: {0}", error));
}

uint16_t KitServer::port() const { return listener_ ? listener_->port() : 0; }

bool KitServer::send(std::span<const HostId> to, const RmiContext& context, const Message& message) {
  // An unknown host makes the result false but doesn't stop the others: of 5 and 9, where 9 has
  // left, 5 still gets the message.
  bool isSent = !to.empty();
  for (const HostId id : to) {
    const std::shared_ptr<Client> client = find(id);
    isSent &= client && sendOver(client->session, context, message, id);
  }
  return isSent;
}

void KitServer::disconnect(HostId id) {
  const std::shared_ptr<Client> client = find(id);
  if (!client) return;
  // The goodbye has to come before remove(), which raises the leave event here too.
  client->session.sayGoodbye({});
  remove(id, {});
}

void KitServer::setHostTag(HostId id, void* tag) {
  if (const std::shared_ptr<Client> client = find(id)) client->tag = tag;
}

// A copy, so that move() can go through it while handlers change clients_.
std::vector<HostId> KitServer::clients() const {
  std::vector<HostId> ids;
  for (const auto& [id, client] : clients_) ids.push_back(id);
  return ids;
}

std::shared_ptr<KitServer::Client> KitServer::find(HostId id) const {
  const auto found = clients_.find(id);
  return found == clients_.end() ? nullptr : found->second;
}

void KitServer::move() {
  const double seconds = clock_.secondsSinceLast();
  acceptNewcomers();
  // Taken out of the member, so that those still waiting can be put back while the loop runs.
  std::vector<Newcomer> newcomers = std::exchange(newcomers_, {});
  for (Newcomer& newcomer : newcomers) {
    newcomer.age += seconds;
    if (!greet(newcomer)) newcomers_.push_back(std::move(newcomer));
  }
  // Listed after the greetings, so a client admitted in this poll is served in it as well.
  for (const HostId id : clients())
    if (const std::shared_ptr<Client> client = find(id)) serve(id, client, seconds);
}

void KitServer::acceptNewcomers() {
  while (listener_ && newcomers_.size() < kMostNewcomers && clients_.size() < kMostClients) {
    std::unique_ptr<Link> link = listener_->accept();
    if (!link) return;
    newcomers_.push_back({std::move(link)});
  }
}

// True when the newcomer is finished with, whether admitted, refused, ended or too old. A first
// frame that isn't a hello drops the link without an answer.
bool KitServer::greet(Newcomer& newcomer) {
  newcomer.link->step();
  std::optional<Frame> frame = takeFrame(*newcomer.link, kLongestHello);
  if (!frame) return newcomer.link->hasEnded() || newcomer.age > params_.greetingLimit;
  if (frame->kind == FrameKind::Hello) admit(std::move(newcomer.link), frame->body);
  return true;
}

void KitServer::admit(std::unique_ptr<Link> link, Message& hello) {
  uint16_t framing = 0;
  Guid version;
  SessionToken token;
  uint64_t taken = 0;
  hello.read(framing);
  hello.read(version);
  // Compared before the rest is read, so that a program whose hello goes on differently still
  // learns the reason.
  if (framing != kFramingVersion || version != params_.version)
    return refuse(*link, RefusalReason::OtherVersion);
  if (!hello.readBytes(token) || !hello.read(taken)) return;

  HostId id = kNoHost;
  std::shared_ptr<Client> client;
  if (token == SessionToken{}) {
    // The number isn't given back when a client leaves, so an old id doesn't come to mean a
    // newcomer.
    id = ++lastId_;
    client = clients_[id] = std::make_shared<Client>();
    RAND_bytes(client->token.data(), static_cast<int>(client->token.size()));
  } else {
    // Each comparison takes equally long wherever the tokens differ, and a hit doesn't end the
    // loop, so the time tells nothing about a token. Without a hit the id stays kNoHost.
    for (const auto& [knownId, known] : clients_)
      if (CRYPTO_memcmp(known->token.data(), token.data(), token.size()) == 0) id = knownId;
    client = find(id);
    // A count from before the last break comes from an old link that was slow to arrive.
    if (!client || !client->session.confirm(taken)) return refuse(*link, RefusalReason::NoSuchSession);
  }

  // Has to be asked before start(), which gives the session its link.
  const bool isNew = client->session.link() == nullptr;
  client->session.start(std::move(link));
  client->sinceBreak = 0;
  Message welcome;
  welcome.write(id);
  welcome.writeBytes(client->token);
  welcome.write(client->session.taken());
  welcome.writeBytes(params_.reply);
  // Goes out before open(), because the client takes the first frame on a new link for the
  // greeting.
  sendFrame(*client->session.link(), FrameKind::Welcome, welcome);
  client->session.open();
  // Comes last, since the handler may already disconnect this client. A link that takes up an old
  // session raises nothing.
  if (isNew) raise(onClientJoin, id);
}

void KitServer::serve(HostId id, const std::shared_ptr<Client>& client, double seconds) {
  Session& session = client->session;
  session.link()->step();
  // Stops as soon as a receiver has removed this client.
  while (find(id) == client) {
    std::optional<ReceivedMessage> message = session.take(id);
    if (!message) break;
    dispatch(*message, client->tag);
  }
  if (find(id) != client) return;
  // The comment lies in the session, which the caller's pointer keeps alive through the event.
  if (session.goodbye()) return remove(id, {}, session.goodbye()->bytes());
  session.tellTaken();
  if (!session.link()->hasEnded()) return session.link()->step();  // sends what handlers have written

  const ErrorInfo& end = session.link()->end();
  // Until the limit the client keeps its id and session, so it can return with its token. A link
  // that broke the rules ends both at once.
  client->sinceBreak += seconds;
  if (end.type == ErrorType::BrokenRules || client->sinceBreak > params_.recoveryLimit) remove(id, end);
}

void KitServer::remove(HostId id, const ErrorInfo& why, std::span<const uint8_t> comment) {
  // Erased first, so that in the handler clients() no longer lists it and send() to it fails.
  clients_.erase(id);
  raise(onClientLeave, id, why, comment);
}

}  // namespace engine
