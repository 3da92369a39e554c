/*
 * Starts the program without a window and takes it from the title to the lobby by calling the
 * handlers a player's taps would reach. The program and its server run in turns: frames() steps
 * both, and until() goes through frames(), so waiting for a screen also lets the server answer.
 * For a start with the network the order is begin(), Listen(), reach() and start(), as arrive()
 * does it.
 */
#include "support/whole_program.h"

#include "core/AppMgr.h"
#include "engine/asset/assets.h"
#include "engine/asset/bundle.h"
#include "engine/asset/bundle_cache.h"
#include "engine/object/scenes.h"
#include "engine/store/settings.h"
#include "lobby/shell/GameScreens.h"
#include "lobby/shell/LobbyUIManager.h"
#include "net/rmi/NETStatic.h"
#include "net/rmi/NetMgrRmi.h"
#include "offline/NetLocalSvr.h"
#include "screens/MessagePopup.h"
#include "support/new_process.h"
#include "title/TitleUIManager.h"
#include "title/UILawPopup.h"

std::filesystem::path WholeProgramTest::besideTests(const char* name) {
  return std::filesystem::read_symlink("/proc/self/exe").parent_path() / name;
}

// The clock starts at a given time, so what depends on the date is the same in each run.
static void startProgram(const std::filesystem::path& folder, const char* withNetwork) {
  settings::close();
  ASSERT_TRUE(program::start({.builtInBundle = WholeProgramTest::besideTests("content/builtin"),
                              .dataFolder = folder,
                              .headless = true,
                              .scripted = true,
                              .now = DateTime(2024, 3, 5, 21, 7, 9),
                              .configuration = {{"m_Network", withNetwork}, {"_Tutorial", "false"}}}));
  bundleCache::setFolder({});
  GameScreens::Connect();
}

void WholeProgramTest::begin(const char* withNetwork) {
  startProgram(folder / "data", withNetwork);
  scenes::load("Title");
}

void WholeProgramTest::beginAt(const char* scene) {
  startProgram(folder / "data", "false");
  // The builtin bundle is left out because the start above has already been given it.
  for (const auto& file : std::filesystem::directory_iterator(besideTests("content")))
    if (file.is_regular_file() && file.path().filename() != "builtin")
      assets::open(file.path().filename().string(), Bundle::open(file.path()));
  NetLocalSvr::Instance();
  scenes::load(scene);
}

bool WholeProgramTest::beginAtHome() {
  beginAt("Lobby");
  if (!until(isHome)) return false;
  frames(60);
  return true;
}

void WholeProgramTest::TearDown() {
  program::stop();
  GameTest::TearDown();
}

// Writes into the configuration of the running program, so it has to come after begin() and before
// start(). All entries get the same value, whichever of them the program picks.
void WholeProgramTest::reach(uint16_t port) {
  Config& build = *AppMgr::Instance()->configData;
  build.m_TestAddr.fill(std::string(kInsideProcess));
  build.m_TestPort.fill(port);
}

void WholeProgramTest::frames(int32_t count) {
  for (; count > 0; --count) {
    program::frame(kFixedFrame);
    // The server comes second, so its answer to what a frame sent reaches the program in the next
    // frame at the earliest.
    server.Step();
  }
}

// A box that is closing can still be active, so bClose() is asked too; otherwise a question just
// answered would count as a new one.
bool WholeProgramTest::isAsked() {
  const UIMessagePopup* box = MessagePopup::GetMessagePopup();
  return box && box->object()->activeSelf() && !box->bClose();
}
bool WholeProgramTest::isHome() {
  const LobbyUIManager* lobby = LobbyUIManager::Instance();
  return lobby && lobby->IsActiveUI("MainPanel");
}
bool WholeProgramTest::canStart() {
  const TitleUIManager* title = TitleUIManager::Instance();
  return title && title->TitleProgress == TITLEPROGRESS::WAIT && !title->bloadingscene;
}
// Needs an open box, so wait for isAsked() first. The frames after it give the box time to close.
void WholeProgramTest::answer() {
  MessagePopup::GetMessagePopup()->OnClickOK();
  frames(30);
}
UILawPopup* WholeProgramTest::terms() {
  TitleUIManager* title = TitleUIManager::Instance();
  return title ? title->GetActiveUI<UILawPopup>("LawPopup") : nullptr;
}

// The terms and the question may each be missing, so both waits also end when a later step is
// there. A start that shows neither goes straight through to the title's button.
bool WholeProgramTest::start() {
  if (!until([] { return terms() || isAsked() || canStart(); })) return false;
  if (terms()) terms()->OnClick_OKBtn();
  if (!until([] { return isAsked() || canStart(); })) return false;
  if (isAsked()) MessagePopup::GetMessagePopup()->OnClickYes();
  if (!until(canStart)) return false;
  TitleUIManager::Instance()->OnClick_Start();
  return true;
}

bool WholeProgramTest::arrive() {
  begin("true");
  if (!server.Listen({.address = std::string(kInsideProcess),
                      .version = NetMgrRmi::ProtocolVersion("", eServerType::LOGIN)}))
    return false;
  reach(server.login.connection.port());
  if (!start() || !until(isHome)) return false;
  frames(60);
  return true;
}

bool WholeProgramTest::goHome() {
  if (!arrive()) return false;
  if (FComponent* gift = LobbyUIManager::Instance()->GetActiveUI("DailyLoginBonusPopup")) {
    gift->OnClickClose();
    frames(30);
  }
  return true;
}

// TearDown() is named with its class, so an override further down isn't run in the middle of a
// test. The new start has a new configuration, which must be told the port again; the server has
// kept listening on it.
bool WholeProgramTest::restart() {
  WholeProgramTest::TearDown();
  beginLikeNewProcess();
  GameTest::SetUp();
  begin("true");
  reach(server.login.connection.port());
  return start() && until(isHome);
}
