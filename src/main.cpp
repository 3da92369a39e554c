// The program: reads its options, starts the engine and opens the first scene. With a script it plays that.

#include <linux/close_range.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "core/AppMgr.h"
#include "dev/Beginner.h"
#include "engine/asset/assets.h"
#include "engine/audio/recorder.h"
#include "engine/engine.h"
#include "engine/object/scenes.h"
#include "engine/play/script_player.h"
#include "engine/render/window.h"
#include "engine/store/settings_file.h"
#include "engine/text/format.h"
#include "engine/text/text.h"
#include "engine/time/clock.h"
#include "engine/ui/font.h"
#include "lobby/shell/GameScreens.h"
#include "offline/NetLocalSvr.h"

using namespace engine;

namespace {

constexpr const char* kName = "Duskwick";
constexpr const char* kFirstScene = "Title";

// The outcome of the command line and of a script's own option lines. What lies in engine goes to
// program::start; the rest steers play.
struct Options {
  EngineOptions engine;
  std::string script;
  PlayedWith with = PlayedWith::Keys;
  std::string scene = kFirstScene;
  std::string recording;
  bool help = false;
  std::string problem;  // what is wrong with a value, where that needs more words
};

// --- Options

struct Option {
  std::string_view name;
  std::string_view value;  // what stands behind it; empty for none
  std::string_view help;
  // A switch gets an empty value and has to return true, which the short lambdas below do by
  // returning what they have just assigned.
  bool (*take)(Options& options, const std::string& value);  // false for a wrong value
};

bool takeSeed(Options& options, const std::string& value) {
  const auto seed = parseUint64(value);
  // A seed of 0 is accepted but counts as none given, so play turns it into 1 for a script.
  options.engine.seed = seed.value_or(0);
  return seed.has_value();
}

bool takeNow(Options& options, const std::string& value) {
  options.engine.now = parseDateTime(value);
  return !options.engine.now.isNone();
}

bool takeSize(Options& options, const std::string& value) {
  // "1280x720" gives two sides. "1280" or "1x2x3" is refused by the count, and a side that is no
  // number becomes 0 and fails the last test.
  const std::vector<std::string> sides = split(value, U'x');
  if (sides.size() != 2) return false;
  options.engine.width = parseInt32(sides[0]).value_or(0);
  options.engine.height = parseInt32(sides[1]).value_or(0);
  options.engine.keepsWindow = true;
  return options.engine.width > 0 && options.engine.height > 0;
}

bool takeConfiguration(Options& options, const std::string& value) {
  // Only the first equals sign divides, so "A=b=c" sets A to "b=c". A text without a sign, or with
  // nothing before it, is refused.
  const size_t equals = value.find('=');
  if (equals == 0 || equals == std::string::npos) return false;
  const std::string field = value.substr(0, equals);
  options.engine.configuration[field] = value.substr(equals + 1);
  // The value is tried on the configuration at once, so that a wrong one is reported with the
  // words that Set gives. It is also kept in the engine's options for the start.
  options.problem = Config().Set(field, options.engine.configuration[field]);
  return options.problem.empty();
}

bool takeDevice(Options& options, const std::string& value) {
  const auto device = enumValue<PlayedWith>(value);
  options.with = device.value_or(PlayedWith::Keys);
  return device.has_value();
}

// The one list behind both reading and help: readOptions looks names up here, and optionHelp
// prints the rows in this order. A new option needs only a row.
constexpr Option kOptions[] = {
    {"--headless", "", "no window; pictures are drawn only when a script asks for one",
     [](Options& o, const std::string&) { return o.engine.headless = true; }},
    {"--fast", "", "game time runs as fast as the machine allows, but while a server is asked",
     [](Options& o, const std::string&) { return o.engine.fast = true; }},
    {"--slow", "", "a script's frames are long and uneven, as on a slow machine",
     [](Options& o, const std::string&) { return o.engine.slow = true; }},
    {"--frame-rate", "N", "frames a second that a script plays; else 60",
     [](Options& o, const std::string& value) {
       o.engine.frameRate = parseInt32(value).value_or(0);
       return o.engine.frameRate > 0;
     }},
    {"--with", "DEVICE", "Keys (and the mouse), Pad or Fingers: what a script plays with", takeDevice},
    {"--script", "FILE", "plays a script, see below, and ends with 0, or with 1 where it failed",
     [](Options& o, const std::string& value) { return !(o.script = value).empty(); }},
    {"--data", "DIR", "settings and files; else the player's own, or a temporary folder for a script",
     [](Options& o, const std::string& value) { return !(o.engine.dataFolder = value).empty(); }},
    {"--seed", "N", "of the random source; 1 for a script, else another one every time", takeSeed},
    {"--now", "DATETIME", "start of the game's clock, in UTC: 2024-05-31T18:00:00", takeNow},
    {"--size", "WIDTHxHEIGHT", "of the window or the pictures, in pixels; else 1280x720", takeSize},
    {"--record", "FILE", "writes what would be heard into a WAV file, and into FILE.txt which sounds began",
     [](Options& o, const std::string& value) { return !(o.recording = value).empty(); }},
    {"--config", "KEY=VALUE", "a value of the build configuration", takeConfiguration},
    {"--scene", "NAME", "begins there in place of the title, with all bundles open",
     [](Options& o, const std::string& value) { return !(o.scene = value).empty(); }},
    {"--help", "", "this text", [](Options& o, const std::string&) { return o.help = true; }},
};

std::string optionHelp() {
  std::string text = "./play [OPTION]...\n\n";
  for (const Option& option : kOptions) {
    std::string line = fillIn("  {0} {1}", option.name, option.value);
    // Pads to a column of 26 characters, and would cut off anything longer. The longest row,
    // "--size WIDTHxHEIGHT", takes 21 with its indent.
    line.resize(26, ' ');
    text += line + std::string(option.help) + "\n";
  }
  return text;
}

// Gives what is wrong, or an empty text.
std::string readOptions(int count, char** arguments, Options& options) {
  for (int i = 1; i < count; ++i) {
    const std::string name = arguments[i];
    const Option* option = std::find_if(std::begin(kOptions), std::end(kOptions),
                                        [&](const Option& o) { return o.name == name; });
    if (option == std::end(kOptions)) return fillIn("There is no option {0}.", name);
    const bool hasValue = !option->value.empty();
    if (hasValue && i + 1 == count) return fillIn("{0} needs {1}.", name, option->value);
    // Takes the next argument whatever it looks like: "--script --fast" means a script named
    // "--fast". The step of i keeps it from being read again as an option.
    const std::string value = hasValue ? arguments[++i] : "";
    // An explanation that take left in options.problem goes before the general sentence.
    if (!option->take(options, value))
      return options.problem.empty() ? fillIn("{0} takes {1}, not \"{2}\".", name, option->value, value)
                                     : options.problem;
  }
  return {};
}

// A script may say with which options it wants to be played, in lines that begin with "#:". Those of the
// command line go before them.
std::vector<std::string> optionsOf(const std::string& script) {
  std::vector<std::string> all;
  std::ifstream file(script);
  for (std::string line; std::getline(file, line);) {
    // The line "#: --seed 7 --fast" gives three words. Words part at white space and quotes mean
    // nothing, so a value in a script can't hold a space. A file that can't be opened gives no
    // words; the script player deals with that later.
    if (!line.starts_with("#:")) continue;
    std::istringstream words(line.substr(2));
    for (std::string word; words >> word;) all.push_back(word);
  }
  return all;
}

std::string readAllOptions(int count, char** arguments, Options& options) {
  // The first reading is needed to learn which script is meant; only then can the script's own
  // options be found.
  const std::string problem = readOptions(count, arguments, options);
  if (!problem.empty() || options.script.empty()) return problem;
  std::vector<std::string> wanted = optionsOf(options.script);
  if (wanted.empty()) return {};
  // These pointers lead into the strings of wanted, which must neither change nor go away until
  // the second reading is done.
  std::vector<char*> all = {arguments[0]};
  for (std::string& word : wanted) all.push_back(word.data());
  // A later option overwrites an earlier one, so the command line wins: with "--seed 7" in the
  // script and "--seed 9" typed, the seed is 9.
  all.insert(all.end(), arguments + 1, arguments + count);
  // The second reading starts from defaults. Values that the first one gave to Config() remain
  // there, but the command line's are set once more at the end, so they still win.
  options = {};
  return readOptions(static_cast<int>(all.size()), all.data(), options);
}

// --- Restarts. A script can end the program as a kill would; the process then becomes a new program, which
// finds in its environment where the old one stood.

constexpr const char* kRestarted = "GAME_RESTARTED";  // "LINE TICKS FOLDER"

void restart(char** arguments, int32_t line) {
  // The folder stands last because it may contain spaces; the two numbers before it can't.
  const std::string state =
      fillIn("{0} {1} {2}", line, clock::utcNow().ticks(), program::options().dataFolder);
  setenv(kRestarted, state.c_str(), 1);
  // Marks all descriptors from 3 up to be closed by execv. The new program thus inherits only
  // standard input, output and errors, as if it had been started afresh.
  close_range(3, ~0u, CLOSE_RANGE_CLOEXEC);
  // Returns only when it fails, so the message below appears in no other case. The same arguments
  // are passed, and the new program reads its options from them again.
  execv("/proc/self/exe", arguments);
  std::perror("The program can't be started again");
}

// Gives the line of the script that was played last.
int32_t continueRestarted(EngineOptions& options) {
  const char* stored = std::getenv(kRestarted);
  // 0 stands for a fresh start here, and play relies on that.
  if (!stored) return 0;
  const std::string state = stored;
  // Removed at once, so the state serves a single start and isn't handed on to other processes.
  unsetenv(kRestarted);
  const std::vector<std::string> parts = split(state, U' ');
  if (parts.size() < 3) return 0;
  options.now = DateTime(parseInt64(parts[1]).value_or(0));
  // Cut from the whole text rather than taken from parts[2], which would end at the first space.
  // For "12 638000 /tmp/a b" the folder begins at 2 + 6 + 2 = 10.
  options.dataFolder = state.substr(parts[0].size() + parts[1].size() + 2);
  return parseInt32(parts[0]).value_or(0);
}

// --- Playing

std::string temporaryFolder() {
  // mkdtemp replaces the six X in place with characters that make the name unique, and creates the
  // folder. An empty text means that it failed.
  std::string name = (std::filesystem::temp_directory_path() / "play-XXXXXX").string();
  return mkdtemp(name.data()) ? name : std::string();
}

// The title fetches the bundles itself, unless the build takes them as they lie there.
bool needsPackedBundles(const Options& options) {
  return options.scene != kFirstScene ||
         AppMgr::Instance()->GetResLoadType() == Config::eResLoadType::Resources;
}

// The bundles that lie beside the program's own.
void openPackedBundles(const std::filesystem::path& builtIn) {
  for (const auto& file : std::filesystem::directory_iterator(builtIn.parent_path())) {
    const std::string name = file.path().filename();
    // Passes over folders, hidden files and the program's own bundle; each other file is opened
    // under its file name.
    if (file.is_regular_file() && file.path() != builtIn && !name.starts_with('.'))
      assets::open(name, Bundle::open(file.path()));
  }
}

int play(Options& options, char** arguments) {
  EngineOptions& engine = options.engine;
  engine.title = kName;
  const bool scripted = !options.script.empty();
  // Must be settled before continueRestarted fills in the folder. A restarted program then still
  // knows that its folder is temporary, and the last one in the chain removes it.
  const bool temporaryData = scripted && engine.dataFolder.empty();
  const int32_t playedLine = continueRestarted(engine);

  std::optional<ScriptPlayer> player;
  if (scripted) {
    // The player gets the way to restart the program and the line after which it has to go on, 0
    // for the beginning.
    player.emplace(
        options.script, [arguments](int32_t line) { restart(arguments, line); }, playedLine);
    if (!player->isSound()) return 1;
    player->with = options.with;
    player->borrowHands = [&options] { return std::make_unique<Beginner>(true, 1, options.with); };
    // try_emplace leaves a value from --config as it is; this one only fills the gap. The same
    // holds for "_Tutorial" below.
    if (options.with == PlayedWith::Fingers) engine.configuration.try_emplace("m_ServiceType", "Global");
    engine.scripted = true;
    engine.keepsWindow = engine.keepsWindow || !engine.headless;
    setenv("LANG", "en_US", 1);  // the language of the texts that scripts expect
    if (engine.seed == 0) engine.seed = 1;
  }
  if (playedLine == 0 && !options.recording.empty()) {  // a restarted program goes on in its file
    std::filesystem::remove(options.recording);
    std::filesystem::remove(options.recording + ".txt");
  }
  recorder::askFor(options.recording);
  if (options.scene != kFirstScene)
    engine.configuration.try_emplace("_Tutorial", "false");  // nobody is new there
  engine.mayForget = true;
  // The order of choice is --data or the folder of the program before a restart, then a new
  // temporary one for a script, else the player's own.
  if (engine.dataFolder.empty()) engine.dataFolder = scripted ? temporaryFolder() : program::playersFolder();
  // Found from the program's own file, so the folder it is called from doesn't matter.
  engine.builtInBundle = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content/builtin";

  // Remains 1 if the engine can't start.
  int exitCode = 1;
  if (program::start(engine)) {
    // Has to happen before the first scene is loaded, as only the title can fetch bundles by
    // itself.
    if (needsPackedBundles(options)) openPackedBundles(engine.builtInBundle);
    Font::setStandard(assets::loadBuiltIn<Font>("ENG"));
    GameScreens::Connect();
    NetLocalSvr::Instance();                                           // answers while the network is off
    scenes::load(settings::isUsable() ? options.scene : kFirstScene);  // which tells the player
    // With a script, its step is handed to the main loop; without one, an empty function is.
    exitCode = program::run(player ? [&player] { player->step(); } : std::function<void()>());
    program::stop();
    // The script has the last word on how the program ends.
    if (player) exitCode = player->exitCode(exitCode);
  } else if (!engine.headless && !window::isOpen() && !window::explain(engine.title)) {
    std::fputs("Without a display, play a script: ./play --headless --script tests/play/gallery.play\n",
               stderr);
  }
  if (temporaryData) std::filesystem::remove_all(engine.dataFolder);
  return exitCode;
}

}  // namespace

int main(int count, char** arguments) {
  Options options;
  const std::string problem = readAllOptions(count, arguments, options);
  // Checked before help, so a wrong option ends with 2 even beside --help.
  if (!problem.empty()) {
    std::fprintf(stderr, "%s\n\n%s", problem.c_str(), optionHelp().c_str());
    return 2;
  }
  if (options.help) {
    std::fputs(optionHelp().c_str(), stdout);
    std::fputs(
        "\nA script has one command a line; \"#\" starts a comment, \"#:\" a line of options for it:\n\n",
        stdout);
    std::fputs(ScriptPlayer::help().c_str(), stdout);
    return 0;
  }
  return play(options, arguments);
}
