// testserver: a game server for this machine. It says how to start a client for it and runs until it is
// interrupted. Its certificate is made at every start.

#include <chrono>
#include <csignal>
#include <cstdio>
#include <filesystem>
#include <thread>

#include "core/Config.h"
#include "engine/asset/assets.h"
#include "engine/store/settings.h"
#include "engine/time/time_control.h"
#include "offline/samples.h"
#include "server/TestServer.h"
#include "state/GameInfo.h"
#include "support/bad_line.h"
#include "support/certificates.h"
#include "support/temp_folder.h"

namespace {

constexpr const char* kHelp =
    R"(./testserver [OPTION]...

  --delay MESSAGE    the next message of that name, such as ReqSellWeapon, is answered late,
  --cut MESSAGE      with the end of the connection,
  --refuse MESSAGE   with an error,
  --garble MESSAGE   with half an answer,
  --away MESSAGE     or over a line that breaks at that moment and is back after ten seconds
  --latency MS       everything travels for so long, each way
  --break SECONDS    every connection breaks so often
  --rank RANK        where new players begin

Those with a message count once and may be repeated.
)";

volatile std::sig_atomic_t isStopped = 0;

struct NamedMessage {
  std::string_view name;
  RmiId id;
};
#define NAMED_MESSAGE(id, name, ...) {#name, id},
constexpr NamedMessage kMessages[] = {LoginC2S_MESSAGES(NAMED_MESSAGE) LobbyC2S_MESSAGES(NAMED_MESSAGE)
                                          ProductC2S_MESSAGES(NAMED_MESSAGE) BattleC2S_MESSAGES(NAMED_MESSAGE)
                                              GlobalC2S_MESSAGES(NAMED_MESSAGE)};

// The lines to all servers, where they are bad ones.
struct Lines {
  int32_t latency = 0, breakEvery = 0;  // in steps; 0 for never
  std::vector<std::unique_ptr<BadLine>> all;

  bool areWanted(const ServerWorld& world) const {
    return latency > 0 || breakEvery > 0 ||
           std::ranges::any_of(world.troubles, [](const auto& t) { return t.second == Trouble::Away; });
  }
  uint16_t add(uint16_t serverPort, uint16_t port = 0) {
    all.push_back(std::make_unique<BadLine>(serverPort, port));
    all.back()->delay = latency;
    return all.back()->port();
  }
  void step(const ServerWorld& world) {
    ++steps_;
    for (const auto& line : all) {
      line->isDown = engine::time::now() < world.lineIsBackAt || (breakEvery > 0 && steps_ % breakEvery == 0);
      line->step();
    }
  }

 private:
  int64_t steps_ = 0;
};

constexpr int32_t kStepsPerSecond = 200;

bool apply(ServerWorld& world, Lines& lines, const std::string& option, const std::string& name) {
  const int32_t number = parseInt32(name).value_or(0);
  if (option == "--latency") return (lines.latency = number * kStepsPerSecond / 1000) > 0;
  if (option == "--break") return (lines.breakEvery = number * kStepsPerSecond) > 0;
  if (option == "--rank") return (world.rank = static_cast<uint8_t>(number)) > 0;
  static const std::map<std::string, Trouble> kTroubles = {{"--delay", Trouble::Delay},
                                                           {"--cut", Trouble::Cut},
                                                           {"--refuse", Trouble::Refuse},
                                                           {"--garble", Trouble::Garble},
                                                           {"--away", Trouble::Away}};
  const auto trouble = kTroubles.find(option);
  const auto message = std::find_if(std::begin(kMessages), std::end(kMessages),
                                    [&](const NamedMessage& m) { return m.name == name; });
  if (trouble == kTroubles.end() || message == std::end(kMessages)) return false;
  world.troubles.emplace(message->id, trouble->second);
  return true;
}

// Prices, rewards and levels are those of the game's own tables, which lie beside the program.
bool openTables() {
  const auto content = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content";
  settings::open("");
  if (!assets::openBuiltIn(content / "builtin")) return false;
  assets::open("system", Bundle::open(content / "system"));
  return GameInfo::Instance()->GameTable != nullptr;
}

}  // namespace

int main(int count, char** arguments) {
  TestServer server;
  Lines lines;
  for (int i = 1; i < count; i += 2)
    if (i + 1 == count || !apply(server.world, lines, arguments[i], arguments[i + 1])) {
      std::fputs(kHelp, stderr);
      return 2;
    }

  if (!openTables()) return 1;
  server.world.announced.sale_ = SampleSales();
  server.world.announced.store_ = SampleFestival(ServerTime().GetTime());
  AnnounceWishes(server.world.announced, ServerTime().GetTime());
  AnnounceCampaigns(server.world.announced, ServerTime().GetTime());

  const TempFolder folder;
  const TestAuthority authority(folder.path);
  const ServerCertificate own = authority.issue();
  const uint16_t port = Config().m_TestPort[toNumber(Config::eServerSelectType::Custom)];
  const bool hasBadLines = lines.areWanted(server.world);
  if (!server.Listen({.port = hasBadLines ? uint16_t{0} : port,
                      .certificate = own.certificate,
                      .privateKey = own.privateKey}))
    return 1;
  if (hasBadLines) {
    lines.add(server.login.connection.port(), port);
    for (auto& [type, address] : server.world.servers)
      address.startPort_ = lines.add(static_cast<uint16_t>(address.startPort_));
  }
  std::printf(
      "./play --config m_Network=true --config m_ServerSelectType=Custom --config m_ProtocolIdentifier= "
      "--config m_ServerAuthority=%s\n",
      authority.file().c_str());
  std::fflush(stdout);

  for (const int signal : {SIGINT, SIGTERM}) std::signal(signal, [](int) { isStopped = 1; });
  constexpr float kStep = 1.0f / kStepsPerSecond;
  while (!isStopped) {
    engine::time::beginFrame(kStep);
    lines.step(server.world);
    server.Step();
    std::this_thread::sleep_for(std::chrono::duration<float>(kStep));
  }
}
