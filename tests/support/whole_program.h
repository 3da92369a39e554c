#pragma once
// The program with its own content and a game server beside it, as a player has them.

#include "engine/engine.h"
#include "server/TestServer.h"
#include "support/game_fixture.h"
#include "support/step_until.h"
#include "support/temp_folder.h"

class UILawPopup;

class WholeProgramTest : public GameTest {
 public:
  static std::filesystem::path besideTests(const char* name);

 protected:
  void begin(const char* withNetwork);  // in the title
  void beginAt(const char* scene);      // without title and server, with an account that has most things
  bool beginAtHome();                   // likewise, in the lobby
  void TearDown() override;

  static void reach(uint16_t port);  // where the program looks for the login server
  void frames(int32_t count);
  template <class Condition>
  bool until(Condition condition) {
    return stepUntil(condition, [this] { frames(1); });
  }

  static bool isAsked();
  static bool isHome();
  static bool canStart();
  void answer();
  bool start();    // over the terms and the question about a download, where they come
  bool arrive();   // all of it, to a server that answers and has a gift for the day
  bool goHome();   // and takes that, too
  bool restart();  // the program alone; the server and the player's data stay

  TempFolder folder;
  TestServer server;

 private:
  static UILawPopup* terms();
};
