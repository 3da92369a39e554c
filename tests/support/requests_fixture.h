#pragma once
// The session of a player in the lobby, with a server that writes down what is asked and leaves the answers
// to the test.

#include <functional>

#include "requests/NetSession.h"
#include "support/rules.h"

inline constexpr RequestState kStillWaits = RequestState::Pending;

class RequestsTest : public RulesTest {
 protected:
  RequestsTest();
  ~RequestsTest() override;
  void SetUp() override;
  void TearDown() override;

  // Each request must reach the server as the text says: "ReqSellGem infos=[{gemUID=7}]", without what is 0
  // or empty. It must send nothing while another one waits, and must not stay behind without a network.
  struct Asked {
    const char* sent;
    std::function<Request(const OnReceiveCallBack& callback)> ask;
  };
  void expectSent(const std::vector<Asked>& cases);

  // Answers the request that waits, whichever it is. It must have ended then, or else still wait.
  template <class Handler, class Record>
  void answer(Handler handler, const Record& record, RequestState then = RequestState::Answered) {
    const Request request = askSomething();
    handler(std::make_shared<Record>(record));
    EXPECT_EQ(request.State(), then);
    NetSession::Instance()->ClearProtocolData();
  }

  std::string sent;     // to the server
  std::string events;   // to the analytics service: their names
  std::string screens;  // what the lobby was asked to do

 private:
  Request askSomething();
  struct Server;
  std::unique_ptr<Server> server_;
};
