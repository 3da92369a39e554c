#pragma once
// A small HTTP server for tests, on the loopback and a free port, that serves a folder and scripted answers,
// the good and the bad. It runs beside the test from its creation to its end.
//
//   HttpServer server(folder / "patch");
//   server.answer("/server.json", {.status = 503, .body = "down"});           // from now on
//   server.answer("/aos/ui", {.body = bundle, .sent = 100}, 2);               // twice; then the file again
//   web::get(server.address("/aos/patch.json?cache=no"));

#include <cstdint>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <thread>
#include <utility>
#include <vector>

#include "engine/web/web.h"
#include "support/step_until.h"

template <class Condition>
bool stepWebUntil(Condition condition) {
  return stepUntil(condition, [] {
    engine::web::step();
    std::this_thread::yield();
  });
}

class HttpServer {
 public:
  struct Answer {
    int32_t status = 200;
    std::string body = {};
    std::vector<std::pair<std::string, std::string>> headers = {};
    std::optional<size_t> sent = {};  // bytes of the body after which the connection is cut
    bool goesSilent = false;          // stays open in place of being cut
    bool tellsSize = true;            // else the body ends where the connection does
  };
  struct Question {
    std::string method;
    std::string address;  // as asked for, with what follows a "?"
    std::string headers;
    std::string body;
  };

  explicit HttpServer(std::string folder = {});  // without one every other address is a 404
  ~HttpServer();
  HttpServer(const HttpServer&) = delete;
  HttpServer& operator=(const HttpServer&) = delete;

  std::string address(std::string_view path = {}) const;
  int32_t port() const { return port_; }

  // What follows a "?" doesn't count for the path. A later answer takes the place of an earlier one.
  void answer(const std::string& path, Answer answer, int32_t times = -1);
  std::vector<Question> questions() const;  // so far

 private:
  struct Connection;
  struct Script {
    Answer answer;
    int32_t times;
  };
  void run();
  void receive(Connection& connection);
  Answer answerTo(const Question& question);

  const std::string folder_;
  int listener_ = -1;
  int wakeUp_[2] = {-1, -1};  // a pipe whose end ends the thread
  int32_t port_ = 0;
  mutable std::mutex mutex_;  // for what both threads use:
  std::map<std::string, Script, std::less<>> scripts_;
  std::vector<Question> questions_;
  std::thread thread_;
};
