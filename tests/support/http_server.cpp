/*
 * Answers HTTP requests from one thread, which waits in poll for the wake-up pipe, the listener
 * and the open connections. A connection gathers bytes until head and body are complete, gets one
 * answer from a script or the folder, and sends it in as many pieces as the socket takes. Scripts
 * and questions are shared with the test's thread under the mutex, while connections belong to the
 * server's thread alone.
 */
#include "support/http_server.h"

#include <arpa/inet.h>
#include <fcntl.h>
#include <netinet/in.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>

#include "engine/store/files.h"
#include "engine/text/percent.h"
#include "engine/text/text.h"

// Owns its socket: dropping the connection from the list closes it, which is how an answer is cut
// off.
struct HttpServer::Connection {
  explicit Connection(int s) : socket(s) {}
  ~Connection() { ::close(socket); }

  const int socket;
  std::string in;
  std::string out;
  bool isAnswered = false;
  bool staysOpen = false;
  bool isOver = false;

  // Asks for writability only while bytes are left to send. An idle socket is nearly always
  // writable, so poll would otherwise return at once, over and over.
  short events() const { return isAnswered && !out.empty() ? POLLIN | POLLOUT : POLLIN; }

  void send() {
    // MSG_NOSIGNAL keeps a peer that has gone from ending the process with SIGPIPE. MSG_DONTWAIT
    // keeps a slow reader from holding up the other connections.
    const ssize_t count = ::send(socket, out.data(), out.size(), MSG_NOSIGNAL | MSG_DONTWAIT);
    if (count > 0) out.erase(0, static_cast<size_t>(count));
    // A silent connection outlives its last byte and ends when the peer closes it, which receive()
    // notices.
    isOver = count < 0 || (out.empty() && !staysOpen);
  }
};

namespace {

// The request's body, or nothing while some of it is still missing.
std::optional<std::string> bodyOf(const std::string& request, size_t headEnd) {
  const std::string head = engine::lowerCase(request.substr(0, headEnd));
  // The line break in front keeps a longer name such as x-content-length from matching. The head
  // is in lower case because header names may come in any case.
  constexpr std::string_view kLength = "\r\ncontent-length:";
  const size_t length = head.find(kLength);
  // Without the header the body counts as complete at once. With "Content-Length: 5" and three
  // bytes after the head, the caller gets nothing and waits for more.
  const size_t size =
      length == head.npos ? 0 : std::strtoul(head.c_str() + length + kLength.size(), nullptr, 10);
  const std::string body = request.substr(headEnd + 4);
  return body.size() < size ? std::nullopt : std::optional(body);
}

}  // namespace

HttpServer::HttpServer(std::string folder) : folder_(std::move(folder)) {
  listener_ = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
  sockaddr_in place{};
  place.sin_family = AF_INET;
  place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  socklen_t size = sizeof place;
  // The port in `place` is still 0, so bind picks a free one and getsockname writes it back for
  // port_.
  if (bind(listener_, reinterpret_cast<sockaddr*>(&place), size) != 0 || listen(listener_, 64) != 0 ||
      getsockname(listener_, reinterpret_cast<sockaddr*>(&place), &size) != 0 ||
      pipe2(wakeUp_, O_CLOEXEC) != 0) {
    std::perror("The test server can't start");
    std::abort();
  }
  port_ = ntohs(place.sin_port);
  // Comes last, since the thread uses the listener and the pipe from its first step.
  thread_ = std::thread([this] { run(); });
}

// Closing the writing end makes poll report a hang-up on the reading end, and run() returns. The
// descriptors it polls may be closed only after the join.
HttpServer::~HttpServer() {
  ::close(wakeUp_[1]);
  thread_.join();
  ::close(wakeUp_[0]);
  ::close(listener_);
}

std::string HttpServer::address(std::string_view path) const {
  return "http://127.0.0.1:" + std::to_string(port_) + std::string(path);
}

void HttpServer::answer(const std::string& path, Answer answer, int32_t times) {
  const std::lock_guard lock(mutex_);
  scripts_.insert_or_assign(path, Script{std::move(answer), times});
}

std::vector<HttpServer::Question> HttpServer::questions() const {
  const std::lock_guard lock(mutex_);
  return questions_;
}

void HttpServer::run() {
  std::vector<std::unique_ptr<Connection>> connections;
  for (;;) {
    // The pipe is entry 0 and the listener entry 1, so connection i is entry i + 2.
    std::vector<pollfd> waiting = {{wakeUp_[0], POLLIN, 0}, {listener_, POLLIN, 0}};
    for (const auto& connection : connections)
      waiting.push_back({connection->socket, connection->events(), 0});
    poll(waiting.data(), waiting.size(), -1);
    if (waiting[0].revents) return;
    for (size_t i = 0; i < connections.size(); ++i) {
      const short events = waiting[i + 2].revents;
      if (events & POLLOUT)
        connections[i]->send();
      else if (events)
        receive(*connections[i]);
    }
    // Erasing and accepting wait until the loop is through, because either would shift connections
    // against their poll entries.
    std::erase_if(connections, [](const auto& connection) { return connection->isOver; });
    if (waiting[1].revents)
      connections.push_back(std::make_unique<Connection>(accept4(listener_, nullptr, nullptr, SOCK_CLOEXEC)));
  }
}

void HttpServer::receive(Connection& connection) {
  char piece[65536];
  const ssize_t count = recv(connection.socket, piece, sizeof piece, MSG_DONTWAIT);
  connection.isOver = count <= 0;
  // Whatever arrives after the answer is read and dropped. Left in the socket, it would wake poll
  // again and again.
  if (connection.isOver || connection.isAnswered) return;
  connection.in.append(piece, static_cast<size_t>(count));
  const size_t headEnd = connection.in.find("\r\n\r\n");
  if (headEnd == std::string::npos) return;
  std::optional<std::string> body = bodyOf(connection.in, headEnd);
  if (!body) return;

  // For "GET / HTTP/1.1", "A: b" and the blank line, lineEnd is 14 and headEnd 20. The headers are
  // then the 6 characters from 16 on: "A: b" with its line break.
  const size_t lineEnd = connection.in.find("\r\n");
  const std::vector<std::string> line = engine::split(connection.in.substr(0, lineEnd), ' ');
  const Question question{line[0], line.size() > 1 ? line[1] : "",
                          connection.in.substr(lineEnd + 2, headEnd - lineEnd), *std::move(body)};
  const Answer answer = answerTo(question);
  std::string& out = connection.out;
  out = "HTTP/1.1 " + std::to_string(answer.status) + " -\r\nConnection: close\r\n";
  // Tells the size of the whole body even when `sent` cuts it: of 300 bytes with `sent` 100, the
  // client is promised 300 and gets 100.
  if (answer.tellsSize) out += "Content-Length: " + std::to_string(answer.body.size()) + "\r\n";
  for (const auto& [name, value] : answer.headers) out += name + ": " + value + "\r\n";
  out += "\r\n" + answer.body.substr(0, answer.sent.value_or(answer.body.size()));
  connection.isAnswered = true;
  connection.staysOpen = answer.goesSilent;
}

HttpServer::Answer HttpServer::answerTo(const Question& question) {
  const std::lock_guard lock(mutex_);
  // Noted before the lookup, so questions that end in a 404 are listed too.
  questions_.push_back(question);
  const std::string path =
      engine::percentDecoded(std::string_view(question.address).substr(0, question.address.find('?')));
  const auto script = scripts_.find(path);
  if (script != scripts_.end() && script->second.times != 0) {
    // A count of 2 runs down to 0, and from then on the folder answers. A negative count is never
    // lowered and holds until it is replaced.
    if (script->second.times > 0) --script->second.times;
    return script->second.answer;
  }
  std::optional<std::string> bytes;
  if (!folder_.empty()) bytes = engine::files::read(folder_ + path);
  return bytes ? Answer{.body = *std::move(bytes)} : Answer{.status = 404, .body = "not here"};
}
