/*
 * Tests that bundles are brought up to date from a patch server and that a failure on the way does
 * not cost what the device already has. publish() puts bundles and patch.json into the folder that
 * a small HTTP server serves; startGame() reads that list, downloads one package after the other
 * and records each; notes() and asked() tell what is open and what was fetched. Between two starts
 * only the data folder and the settings carry the state. One test runs this same program as a
 * child and kills it during downloads.
 */
#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>

#include "../../tools/pack/packer.h"
#include "assets/AssetBundleMgr.h"
#include "assets/FPatchSaveData.h"
#include "assets/vaskEncrypt.h"
#include "core/AppMgr.h"
#include "engine/store/files.h"
#include "engine/store/settings.h"
#include "support/http_server.h"
#include "support/program_fixture.h"

namespace {

constexpr const char* kServer = "GAME_PATCH_SERVER";  // for the program that is killed
constexpr const char* kFolder = "GAME_DATA_FOLDER";

std::string patchWith(const std::string& text) {
  BundleWriter writer;
  writer.add("file", "note.txt", text, false);
  return writer.bytes();
}

// A start of the game up to its prompt, as the title does it: what the server has becomes what this device
// has. Gives the name of the package that failed.
std::string startGame(const std::string& server) {
  // Forgets what an earlier start left open, so that a second call in the same process has just
  // the stored data to go by.
  Lifecycle::reset();
  AssetBundleMgr* bundles = AssetBundleMgr::Instance();
  bundles->Release();
  GameTest::configure(
      fillIn(R"({"m_resLoadType": "AssetBundle_Server", "TestPatchServerAddr": "{0}"})", server));
  // There is no time limit: a download that never ends holds the start here, which the kill test
  // relies on.
  const auto frames = [](auto isDone) {
    while (!isDone()) program::frame(kFixedFrame);
  };
  const WebRequestPtr answer = web::get(server + "/aos/patch.json?cache=no");
  frames([&] { return answer->done(); });
  FPatchSaveData stored, announced;
  stored.LoadPatchData();
  announced.ParseJson(Json::parse(answer->bytes()));
  if (announced.mPackageList.empty()) return "patch.json";

  // Name and version must both match. With ui 1 stored, ui 2 is new, and ui 0 would be too: any
  // difference counts, not just a higher number.
  const auto isNew = [&stored](const FPatchSaveData::PackageSaveData& package) {
    return std::none_of(stored.mPackageList.begin(), stored.mPackageList.end(), [&](const auto& old) {
      return old.mName == package.mName && old.mVersion == package.mVersion;
    });
  };
  FPatchSaveData::SavePackageCount(static_cast<int32_t>(announced.mPackageList.size()));
  for (size_t i = 0; i < announced.mPackageList.size(); ++i) {
    const auto& [name, version, size] = announced.mPackageList[i];
    const bool isNewSystem = name == "system" && isNew(announced.mPackageList[i]);
    AssetBundleMgr::IsUpdateSystemBundle = Callback<bool()>::unowned([isNewSystem] { return isNewSystem; });
    const RoutineHandle download = bundles->start(bundles->DownloadAssetBundle(name, version, false));
    frames([&] { return !download; });
    // Leaves before this version is saved, so the next start still takes the package for new.
    // Those before it in the list are already recorded.
    if (bundles->Error) return name;
    FPatchSaveData::SavePackage(static_cast<int32_t>(i), name, version);
  }
  announced.SavePatchData();
  return {};
}

class Patching : public ProgramTest {
 protected:
  void SetUp() override {
    ProgramTest::SetUp();
    bundleCache::setFolder({});  // that of the program that starts now
  }
  void TearDown() override {
    AssetBundleMgr::IsUpdateSystemBundle = {};
    ProgramTest::TearDown();
  }

  // Lays a bundle on the server and announces it.
  void publish(const std::string& name, int32_t version, const std::string& text) {
    const std::string bytes = stored(name, text);
    std::filesystem::create_directories(folder.path / "server/aos");
    files::write(folder / ("server/aos/" + name), bytes);
    packages[name] = fillIn(R"({"name": "{0}", "version": {1}, "size": {2}})", name, version, bytes.size());
    // The list is rebuilt from everything published so far. The map sorts it by name, which is
    // also the order of download: story, system, ui.
    std::string list;
    for (const auto& [known, package] : packages) list += (list.empty() ? "" : ",") + package;
    files::write(folder / "server/aos/patch.json",
                 R"({"version": {"version": "1"}, "packages": [)" + list + "]}");
  }
  // The system bundle is stored encrypted and the others as they are. Tests that set an answer by
  // hand need the same bytes, so they call this too.
  static std::string stored(const std::string& name, const std::string& text) {
    return name == "system" ? vaskEncrypt::Encrypt(patchWith(text)) : patchWith(text);
  }

  std::string start() { return startGame(server.address()); }
  // What the open bundles say.
  std::string notes() const {
    std::string all;
    for (const auto& [name, package] : packages) {
      const auto* note = assets::load<FileAsset>(name, "note.txt");
      all += (all.empty() ? "" : " ") + std::string(note ? note->bytes() : "nothing");
    }
    return all;
  }
  // Which bundles were asked for since the last call.
  std::string asked() {
    // seen keeps the place in the server's growing list, so a request is reported once. The one
    // for patch.json comes with every start and is left out.
    std::string all;
    const std::vector<HttpServer::Question> questions = server.questions();
    for (; seen < questions.size(); ++seen)
      if (!questions[seen].address.starts_with("/aos/patch.json"))
        all += questions[seen].address.substr(std::string_view("/aos/").size()) + " ";
    return all;
  }

  std::map<std::string, std::string> packages;
  HttpServer server{folder / "server"};
  size_t seen = 0;
};

TEST_F(Patching, FetchesWhatIsNewAndNothingElse) {
  publish("story", 1, "story1");
  publish("system", 1, "system1");
  publish("ui", 1, "ui1");
  EXPECT_EQ(start(), "");
  EXPECT_EQ(notes(), "story1 system1 ui1");
  EXPECT_EQ(asked(), "story system ui ");
  EXPECT_EQ(files::read(folder / "data/system"), files::read(folder / "server/aos/system"));

  EXPECT_EQ(start(), "");
  EXPECT_EQ(notes(), "story1 system1 ui1");
  EXPECT_EQ(asked(), "");

  publish("ui", 2, "ui2");
  EXPECT_EQ(start(), "");
  EXPECT_EQ(notes(), "story1 system1 ui2");
  EXPECT_EQ(asked(), "ui ");

  publish("system", 2, "system2");
  EXPECT_EQ(start(), "");
  EXPECT_EQ(notes(), "story1 system2 ui2");
  EXPECT_EQ(asked(), "system ");

  // A damaged file on the device counts as none.
  files::write(folder / "data/system", "half");
  // The announced versions are the same as before, so only the file itself can show that it must
  // be fetched again.
  EXPECT_EQ(start(), "");
  EXPECT_EQ(notes(), "story1 system2 ui2");
  EXPECT_EQ(asked(), "system ");
}

TEST_F(Patching, KeepsWhatItHasUntilSomethingSoundArrives) {
  publish("system", 1, "system1");
  publish("ui", 1, "ui1");
  EXPECT_EQ(start(), "");
  const std::optional<std::string> lastGood = files::read(folder / "data/system");

  for (const std::string name : {"system", "ui"}) {
    publish(name, 2, name + "2");
    std::string damaged = stored(name, name + "2");
    damaged[damaged.size() / 2] ^= 1;
    // With .sent = 60 a longer body breaks off, while the body after it is itself 60 bytes long
    // and arrives complete, so just its content can show the loss. The damaged one has its full
    // length and a single wrong bit.
    const HttpServer::Answer badAnswers[] = {
        {.status = 404, .body = "gone"},
        {.body = "<html>Please log in to this network</html>"},
        {.body = stored(name, name + "2"), .sent = 60},
        {.body = stored(name, name + "2").substr(0, 60)},
        {.body = damaged},
        {.body = ""},
    };
    for (const HttpServer::Answer& answer : badAnswers) {
      server.answer("/aos/" + name, answer);
      EXPECT_EQ(start(), name);
      EXPECT_EQ(AssetBundleMgr::Instance()->FileName, "");
      EXPECT_FALSE(assets::find(name));
      // A failed download must leave the last good system file in place byte for byte. For ui the
      // first half of the condition skips the comparison.
      EXPECT_TRUE(name != "system" || files::read(folder / "data/system") == lastGood);
    }
    // The answer set by hand goes before the published file, so a good one has to replace the last
    // bad one.
    server.answer("/aos/" + name, {.body = stored(name, name + "2")});
    EXPECT_EQ(start(), "");
  }
  EXPECT_EQ(notes(), "system2 ui2");
}

TEST_F(Patching, StartsFromTheFolderThatThePackerMakes) {
  const auto write = [this](const std::string& file, const std::string& text) {
    std::filesystem::create_directories((folder.path / "content" / file).parent_path());
    files::write(folder / ("content/" + file), text);
  };
  const pack::Job job{.content = folder / "content", .output = folder / "out"};
  write("system/note.txt", "tables");
  write("ui/note.txt", "screens");
  write("builtin/note.txt", "program");
  packages = {{"system", ""}, {"ui", ""}};
  // The second round changes only the tables. The notes come out right only if the newly packed
  // bundle replaces what the first round stored.
  for (const char* tables : {"tables", "other tables"}) {
    write("system/note.txt", tables);
    ASSERT_TRUE(pack::pack(job).problems.empty());
    EXPECT_EQ(startGame("file://" + job.output + "/patch/live"), "");
    EXPECT_EQ(notes(), std::string(tables) + " screens");
  }
}

// Only as a program of its own, which the next test ends.
TEST(PatchedProgram, DISABLED_StartsAndWaitsForItsEnd) {
  const std::string folder = std::getenv(kFolder);
  ASSERT_TRUE(program::start({.builtInBundle = folder + "/builtin",
                              .dataFolder = folder + "/data",
                              .headless = true,
                              .scripted = true}));
  startGame(std::getenv(kServer));
  // Keeps the program running even after a complete download, so that it is the kill that ends it.
  for (;;) program::frame(kFixedFrame);
}

TEST_F(Patching, SurvivesAKillAtAnyMoment) {
  publish("story", 1, "story1");
  publish("system", 1, "system1");
  publish("ui", 1, "ui1");
  EXPECT_EQ(start(), "");
  // The children work in the same data folder, so this program lets go of it first.
  program::stop();

  // Runs the game in a program of its own and kills it once the server has sent that much of a bundle.
  const auto startAndKill = [this](const std::string& name, size_t sent) {
    // After these bytes the connection stays open but silent, which holds the child in the middle
    // of its download.
    server.answer("/aos/" + name, {.body = stored(name, name + "2"), .sent = sent, .goesSilent = true});
    // Requests up to here belong to earlier starts; only a later one shows that this child has
    // asked.
    const size_t before = server.questions().size();
    std::string address = fillIn("{0}={1}", kServer, server.address());
    std::string place = fillIn("{0}={1}", kFolder, folder.path.string());
    std::string filter = "--gtest_filter=PatchedProgram.*", disabled = "--gtest_also_run_disabled_tests";
    // The first argument is by convention the program's name and is not read as an option, so the
    // filter is given twice.
    char* arguments[] = {filter.data(), filter.data(), disabled.data(), nullptr};
    char* environment[] = {address.data(), place.data(), nullptr};
    posix_spawn_file_actions_t quiet;
    posix_spawn_file_actions_init(&quiet);
    posix_spawn_file_actions_addopen(&quiet, STDOUT_FILENO, "/dev/null", O_WRONLY, 0);
    pid_t child = 0;
    ASSERT_EQ(posix_spawn(&child, "/proc/self/exe", &quiet, nullptr, arguments, environment), 0);
    posix_spawn_file_actions_destroy(&quiet);
    const auto wasAsked = [&] {
      const auto questions = server.questions();
      return std::any_of(questions.begin() + static_cast<ptrdiff_t>(before), questions.end(),
                         [&](const auto& q) { return q.address == "/aos/" + name; });
    };
    while (!wasAsked()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    std::this_thread::sleep_for(std::chrono::milliseconds(20));  // so that the bytes arrive
    kill(child, SIGKILL);
    // The child must be gone before the next one opens the same folder.
    waitpid(child, nullptr, 0);
  };

  for (const std::string name : {"story", "system", "ui"}) {
    publish(name, 2, name + "2");
    const size_t size = stored(name, name + "2").size();
    // The full size has to come last. A child that received everything may have stored the bundle,
    // and a later one would then not ask for it, while startAndKill waits for that request without
    // limit.
    for (const size_t sent : {size_t{0}, size / 2, size - 1, size}) startAndKill(name, sent);
    // The children of the next round must get past this package to reach theirs.
    server.answer("/aos/" + name, {.body = stored(name, name + "2")});
  }
  ASSERT_TRUE(program::start({.builtInBundle = folder / "builtin",
                              .dataFolder = folder / "data",
                              .headless = true,
                              .scripted = true}));
  EXPECT_TRUE(FPatchSaveData::IsPatchData());
  EXPECT_EQ(start(), "");
  EXPECT_EQ(notes(), "story2 system2 ui2");
}

// --- The list of packages

using Packages = GameTest;

TEST_F(Packages, AreRememberedInTheSettings) {
  FPatchSaveData list;
  EXPECT_FALSE(FPatchSaveData::IsPatchData());
  list.LoadPatchData();
  EXPECT_TRUE(list.mPackageList.empty());

  list.ParseJson(Json::parse(R"({"packages": [{"name": "ui", "version": 1, "size": 5}]})"));
  EXPECT_TRUE(list.mPackageList.empty()) << "it has no version";
  // A missing size or name does not spoil the list: all three entries are kept. The first size
  // does not fit into 32 bits.
  list.ParseJson(Json::parse(R"({"version": {"version": "7"}, "packages": [
      {"name": "ui", "version": 1, "size": 3000000000}, {"name": "story", "version": 2}, {"version": 4}]})"));
  ASSERT_EQ(list.mPackageList.size(), 3u);
  EXPECT_EQ(list.mPackageList[0].mSize, 3000000000);
  // Names that differ only in case, a negative size, and two sizes whose sum of 1.8e19 passes the
  // 64-bit limit of about 9.2e18. Each refusal leaves the former list and version untouched.
  for (const char* wrong :
       {R"({"name": "a"}, {"name": "A"})", R"({"name": "a", "size": -1})",
        R"({"name": "a", "size": 9000000000000000000}, {"name": "b", "size": 9000000000000000000})"}) {
    list.ParseJson(Json::parse(fillIn(R"({"version": {"version": "8"}, "packages": [{0}]})", wrong)));
    EXPECT_EQ(list.mPackageList.size(), 3u) << wrong;
    EXPECT_EQ(list.mPatchVerstion, "7") << wrong;
  }
  list.SavePatchData();
  // Saving two packages over three leaves the keys with index 2 behind. Loading still gives two,
  // so leftover keys do not bring the third package back.
  list.mPackageList.pop_back();
  list.SavePatchData();
  EXPECT_TRUE(settings::has("PACKAGE_VERSION2")) << "left from a longer list";

  FPatchSaveData stored;
  stored.LoadPatchData();
  EXPECT_EQ(stored.mPatchVerstion, "7");
  ASSERT_EQ(stored.mPackageList.size(), 2u);
  EXPECT_EQ(stored.mPackageList[1].mName, "story");
  // Sizes are not stored; this one was 3000000000 when it was saved.
  EXPECT_EQ(stored.mPackageList[0].mSize, 0);
  FPatchSaveData::DeletePatchData();
  EXPECT_FALSE(FPatchSaveData::IsPatchData() || settings::has("PACKAGECOUNT") ||
               settings::has("PACKAGE_NAME1"));
}

}  // namespace
