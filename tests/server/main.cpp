// testserver: a game server for this machine. It says how to start a client for it and runs until it is
// interrupted, or plays a script and ends with that. Its certificate is made at every start.

#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <csignal>
#include <cstdio>
#include <filesystem>
#include <thread>

#include "core/Config.h"
#include "engine/asset/assets.h"
#include "engine/store/settings.h"
#include "engine/time/clock.h"
#include "engine/time/time_control.h"
#include "offline/samples.h"
#include "server/TestServer.h"
#include "server/kept_accounts.h"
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
  --rank RANK        new players have come so far, and have some heroes and plenty of everything
  --now DATETIME     the server's clock begins there, in UTC: 2024-05-31T18:00:00
  --accounts FILE    where accounts are kept; else beside the program
  --play SCRIPT      plays it on this server, with new accounts, at any free port

Those with a message count once and may be repeated.
)";

// Set by the signal handler and polled by the loop in main; a handler may write little else than
// this type.
volatile std::sig_atomic_t isStopped = 0;

// Goes by the running executable, not the working directory, so the server can be started from
// anywhere.
std::filesystem::path besideProgram(const char* name) {
  return std::filesystem::read_symlink("/proc/self/exe").parent_path() / name;
}

struct NamedMessage {
  std::string_view name;
  RmiId id;
};
// Each list of messages calls this macro once for each of its messages, which makes one row with
// the name as text. New messages in those lists thus become known to the options by themselves.
#define NAMED_MESSAGE(id, name, ...) {#name, id},
constexpr NamedMessage kMessages[] = {LoginC2S_MESSAGES(NAMED_MESSAGE) LobbyC2S_MESSAGES(NAMED_MESSAGE)
                                          ProductC2S_MESSAGES(NAMED_MESSAGE) BattleC2S_MESSAGES(NAMED_MESSAGE)
                                              GlobalC2S_MESSAGES(NAMED_MESSAGE)};

// The lines to all servers, where they are bad ones.
struct Lines {
  int32_t latency = 0, breakEvery = 0;  // in steps; 0 for never
  std::vector<std::unique_ptr<BadLine>> all;

  // A message that is to be answered "away" needs such a line too, even without latency or breaks,
  // since only a line can go down and come back.
  bool areWanted(const ServerWorld& world) const {
    return latency > 0 || breakEvery > 0 ||
           std::ranges::any_of(world.troubles, [](const auto& t) { return t.second == Trouble::Away; });
  }
  // Puts a line in front of a server's port and returns the port that clients have to use instead.
  // Without breakEvery the line keeps its own default for how long it lasts.
  uint16_t add(uint16_t serverPort, uint16_t port = 0) {
    all.push_back(std::make_unique<BadLine>(serverPort, port));
    all.back()->delay = latency;
    if (breakEvery > 0) all.back()->lasts = breakEvery;
    return all.back()->port();
  }
  void step(const ServerWorld& world) {
    for (const auto& line : all) {
      // One moment counts for all lines, so they go down and come back together.
      line->isDown = engine::time::now() < world.lineIsBackAt;
      line->step();
    }
  }
};

// A step is 5 ms, which is also the finest latency that can be asked for.
constexpr int32_t kStepsPerSecond = 200;

struct Options {
  Lines lines;
  std::filesystem::path accounts;  // none: they end with the server
  std::string script;
};

// Takes one option with its value; false makes main print the help and end. Text that isn't a
// number counts as 0 and is refused where a number is needed. With 200 steps a second, a latency
// of 100 becomes 20 steps, while 4 becomes 0 and is refused.
bool apply(ServerWorld& world, Options& options, const std::string& option, const std::string& value) {
  const int32_t number = parseInt32(value).value_or(0);
  if (option == "--latency") return (options.lines.latency = number * kStepsPerSecond / 1000) > 0;
  if (option == "--break") return (options.lines.breakEvery = number * kStepsPerSecond) > 0;
  // 300 becomes 255, and 0 is refused: rank 0, the newcomer, is what main sets when the option is
  // absent.
  if (option == "--rank") return (world.rank = static_cast<uint8_t>(std::clamp(number, 0, 255))) > 0;
  if (option == "--accounts") return !(options.accounts = value).empty();
  if (option == "--play") return !(options.script = value).empty();
  // From here the clock stands still by itself; the loop in main moves it on with every step.
  if (option == "--now") {
    const DateTime now = parseDateTime(value);
    clock::setManual(now);
    return !now.isNone();
  }
  static const std::map<std::string, Trouble> kTroubles = {{"--delay", Trouble::Delay},
                                                           {"--cut", Trouble::Cut},
                                                           {"--refuse", Trouble::Refuse},
                                                           {"--garble", Trouble::Garble},
                                                           {"--away", Trouble::Away}};
  // What is left must be one of the troubles, with a message whose name matches exactly.
  const auto trouble = kTroubles.find(option);
  const auto message = std::find_if(std::begin(kMessages), std::end(kMessages),
                                    [&](const NamedMessage& m) { return m.name == value; });
  if (trouble == kTroubles.end() || message == std::end(kMessages)) return false;
  world.troubles.emplace(message->id, trouble->second);
  return true;
}

// Prices, rewards and levels are those of the game's own tables, which lie beside the program.
bool openTables() {
  const auto content = besideProgram("content");
  settings::open("");
  if (!assets::openBuiltIn(content / "builtin")) return false;
  assets::open("system", Bundle::open(content / "system"));
  return account().GameTable != nullptr;
}

// False: it can neither be read nor be kept, and storing accounts would overwrite it.
bool openAccounts(const std::filesystem::path& file, ServerWorld& world) {
  // A missing file is no failure: the first change of an account creates it.
  if (!std::filesystem::exists(file) || LoadAccounts(file, world)) return true;
  const auto aside = PutAccountsAside(file);
  if (aside.empty())
    std::fprintf(stderr, "The accounts in %s can't be read.\n", file.c_str());
  else
    std::fprintf(stderr,
                 "The accounts in %s can't be read: the file is damaged, or of another version.\n"
                 "It is now %s, and everybody begins anew.\n",
                 file.c_str(), aside.c_str());
  return !aside.empty();
}

void announce(PktInfoUserReflash& announced) {
  constexpr double kWeek = 7;
  const DateTime now = ServerTime().GetTime();
  announced.sale_ = SampleSales();
  announced.store_ = SampleFestival(now);
  announced.banner_ = SampleBanners(now.date(), now.addDays(kWeek));
  AnnounceWishes(announced, now);
  AnnounceCampaigns(announced, now);
}

// What a client needs to know to get here.
std::vector<std::string> optionsOfClients(uint16_t port, const std::string& authority) {
  std::string ports = "[";
  // The client picks a port from this list by the type of server, so every place gets the same
  // one. With three places and port 9000 it is [9000,9000,9000].
  for (size_t i = 0; i < Config().m_TestPort.size(); ++i) ports += fillIn(i == 0 ? "{0}" : ",{0}", port);
  std::vector<std::string> options;
  for (const std::string& value : {std::string("m_Network=true"), std::string("m_ServerSelectType=Custom"),
                                   std::string("m_ProtocolIdentifier="), "m_ServerAuthority=" + authority,
                                   "m_TestPort=" + ports + "]"}) {
    options.push_back("--config");
    options.push_back(value);
  }
  return options;
}

// Starts the player as a child process and returns its id to the server. The arguments are ready
// before the fork, so that the child has nothing to do but close, execute or exit.
pid_t play(const std::string& script, const std::vector<std::string>& options) {
  std::vector<std::string> all = {besideProgram("play"), "--headless", "--fast", "--script", script};
  all.insert(all.end(), options.begin(), options.end());
  std::vector<char*> arguments;
  // These pointers lead into the strings of all, which mustn't change any more before execv.
  for (std::string& argument : all) arguments.push_back(argument.data());
  arguments.push_back(nullptr);
  const pid_t player = fork();
  if (player != 0) return player;
  // The player would otherwise inherit the server's open sockets and files; only the three
  // standard streams pass on.
  close_range(3, ~0u, CLOSE_RANGE_CLOEXEC);
  execv(arguments[0], arguments.data());
  // Reached only when execv fails. _exit skips the destructors and buffers that the child shares
  // in copy with the server; main hands 127 on as its own result.
  _exit(127);
}

}  // namespace

int main(int count, char** arguments) {
  TestServer server;
  server.world.rank = 0;
  Options options;
  options.accounts = besideProgram("testserver.accounts");
  for (int i = 1; i < count; i += 2)
    if (i + 1 == count || !apply(server.world, options, arguments[i], arguments[i + 1])) {
      std::fputs(kHelp, stderr);
      return 2;
    }
  // A script begins with new accounts each time, and leaves none behind: without a path nothing is
  // loaded or stored.
  if (!options.script.empty()) options.accounts.clear();

  if (!openTables()) return 1;
  if (!options.accounts.empty() && !openAccounts(options.accounts, server.world)) return 1;
  server.world.announce = announce;

  // Clients are told the path of the authority's file, so folder and authority have to last until
  // main returns.
  const TempFolder folder;
  const TestAuthority authority(folder.path);
  const ServerCertificate own = authority.issue();
  uint16_t port =
      options.script.empty() ? Config().m_TestPort[toNumber(Config::eServerSelectType::Custom)] : uint16_t{0};
  Lines& lines = options.lines;
  const bool hasBadLines = lines.areWanted(server.world);
  // Port 0 lets the system choose. With bad lines the server itself goes to such a port, because
  // the line takes the one that clients know.
  if (!server.Listen({.port = hasBadLines ? uint16_t{0} : port,
                      .certificate = own.certificate,
                      .privateKey = own.privateKey}))
    return 1;
  if (hasBadLines) {
    // Clients reach the login through the first line. The addresses of the other servers are
    // changed to lines of their own, or clients would go around them after the login.
    port = lines.add(server.login.connection.port(), port);
    for (auto& [type, address] : server.world.servers)
      address.startPort_ = lines.add(static_cast<uint16_t>(address.startPort_));
  } else {
    port = server.login.connection.port();
  }

  const std::vector<std::string> forClients = optionsOfClients(port, authority.file());
  const pid_t player = options.script.empty() ? 0 : play(options.script, forClients);
  if (player == 0) {
    // The hint goes to stderr and the command alone to stdout, so that another program can read
    // the command. The flush matters there: output to a pipe would otherwise wait in the buffer
    // while the loop runs.
    std::fputs("Start each client with this line. It is another one after every start of the server:\n",
               stderr);
    std::printf("./play");
    for (const std::string& option : forClients) std::printf(" %s", option.c_str());
    std::printf("\n");
    std::fflush(stdout);
  }

  for (const int signal : {SIGINT, SIGTERM}) std::signal(signal, [](int) { isStopped = 1; });
  // Steps that came late are made up for: on a busy machine, too, lines are as slow as they were asked to be.
  constexpr std::chrono::milliseconds kStep(1000 / kStepsPerSecond);
  constexpr double kSeconds = 1.0 / kStepsPerSecond;
  auto next = std::chrono::steady_clock::now();
  // Taken after loading, so accounts that were only read aren't written back at once.
  int64_t stored = server.world.changes;
  while (!isStopped) {
    // Both clocks move by a fixed step before lines and server look at them, so game time depends
    // on the number of steps and not on how long each took.
    engine::time::beginFrame(kSeconds);
    clock::advance(TimeSpan::fromSeconds(kSeconds));
    lines.step(server.world);
    server.Step();
    // Several changes within one step cause a single write of the whole file.
    if (stored != server.world.changes) {
      stored = server.world.changes;
      if (!options.accounts.empty()) StoreAccounts(options.accounts, server.world);
    }
    // WNOHANG makes this a mere look while the player runs. Its exit code becomes that of the
    // server, and 1 stands for an end by a signal.
    int end = 0;
    if (player > 0 && waitpid(player, &end, WNOHANG) == player) return WIFEXITED(end) ? WEXITSTATUS(end) : 1;
    // The target moves by 5 ms whatever the time is now. After a stall of 50 ms about ten steps
    // follow without a pause, until the loop has caught up.
    std::this_thread::sleep_until(next += kStep);
  }
  if (player > 0) kill(player, SIGTERM);
}
