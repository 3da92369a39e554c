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
#include "support/certificates.h"
#include "support/temp_folder.h"

namespace {

constexpr const char* kHelp =
    R"(./testserver [--delay MESSAGE] [--cut MESSAGE] [--refuse MESSAGE] [--garble MESSAGE]... [--rank RANK]

The next message of that name, such as ReqSellWeapon, is answered late, with the end of the connection, with an
error, or with half an answer. Each option counts once and may be repeated.

New players begin at the RANK, and with some heroes.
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

bool apply(ServerWorld& world, const std::string& option, const std::string& name) {
  if (option == "--rank") return (world.rank = static_cast<uint8_t>(parseInt32(name).value_or(0))) > 0;
  static const std::map<std::string, Trouble> kTroubles = {{"--delay", Trouble::Delay},
                                                           {"--cut", Trouble::Cut},
                                                           {"--refuse", Trouble::Refuse},
                                                           {"--garble", Trouble::Garble}};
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
  for (int i = 1; i < count; i += 2)
    if (i + 1 == count || !apply(server.world, arguments[i], arguments[i + 1])) {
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
  if (!server.Listen({.port = port, .certificate = own.certificate, .privateKey = own.privateKey})) return 1;
  std::printf(
      "./play --config m_Network=true --config m_ServerSelectType=Custom --config m_ProtocolIdentifier= "
      "--config m_ServerAuthority=%s\n",
      authority.file().c_str());
  std::fflush(stdout);

  for (const int signal : {SIGINT, SIGTERM}) std::signal(signal, [](int) { isStopped = 1; });
  constexpr float kStep = 0.005f;
  while (!isStopped) {
    engine::time::beginFrame(kStep);
    server.Step();
    std::this_thread::sleep_for(std::chrono::duration<float>(kStep));
  }
}
