/*
 * Checks how assets come out of bundles: which open bundle answers for a path, how AssetBundleMgr
 * opens those of a package from a folder or an archive, how bundles are scrambled, and how
 * WWWHelper reports the end of a request. bundleWith() puts one text into both a file and the name
 * of an object, and note() reads it back, so a short string tells which bundle has answered.
 * Resources opens its bundles from memory, while Packaged runs the program on a folder and lets
 * frames pass until a routine is done.
 */
#include <zip.h>

#include <filesystem>

#include "assets/AssetBundleMgr.h"
#include "assets/ResourceMgr.h"
#include "assets/WWWHelper.h"
#include "assets/vaskEncrypt.h"
#include "core/AppMgr.h"
#include "engine/store/files.h"
#include "support/http_server.h"
#include "support/program_fixture.h"

namespace {

std::string bundleWith(const std::string& text) {
  BundleWriter writer;
  writer.add("file", "note.txt", text, false);
  writer.add("template", "Door", fillIn(R"({"name": "{0}"})", text), false);
  return writer.bytes();
}

std::string note(std::string_view bundle) {
  // The entry is called note.txt, so the lookup ignores the folders and the case of the path.
  // Without a bundle or an entry the result is an empty text.
  const auto* file = ResourceMgr::LoadFromAssetBundle<FileAsset>(bundle, "Any/Folder/Note.TXT");
  return file ? std::string(file->bytes()) : "";
}

// --- Assets by path

class Resources : public GameTest {
 protected:
  void TearDown() override {
    GameTest::TearDown();
    assets::closeAll();
  }
  static void open(const std::string& name, const std::string& text) {
    assets::open(name, Bundle::openBytes(bundleWith(text)));
  }
};

TEST_F(Resources, ComeFromTheUpdateFirst) {
  open("unit", "unit");
  EXPECT_EQ(note("unit"), "unit");
  EXPECT_EQ(note("icon"), "");
  // Once it is open, this bundle answers before the one that was asked for, for files and for
  // objects alike.
  open("update", "newer");
  EXPECT_EQ(note("unit"), "newer");
  EXPECT_EQ(ResourceMgr::CreateFromAssetBundle("unit", "Unit/Door.prefab")->name, "newer(Clone)");

  // No bundle has been closed. With an empty configuration the load mode is no longer one that
  // looks into bundles, so the note isn't found.
  Lifecycle::reset();
  configure("{}");
  EXPECT_EQ(note("unit"), "") << "the load mode Folder";
}

TEST_F(Resources, BecomeObjects) {
  open("unit", "Gate");
  // The true makes the new object start inactive; a name that isn't in the bundle gives null.
  EXPECT_FALSE(ResourceMgr::Instantiate("unit", "Door", true)->activeSelf());
  EXPECT_FALSE(ResourceMgr::Instantiate("unit", "Window", true));
  // The object exists but has no such component, so the typed form gives null.
  EXPECT_FALSE(ResourceMgr::CreateFromAssetBundle<AppMgr>("unit", "Door"));
  const auto* original = ResourceMgr::LoadFromAssetBundle<SceneObject>("unit", "Door");
  const SceneObject* placed = ResourceMgr::Instantiate(original, {1, 2, 3}, Quat());
  EXPECT_EQ(placed->worldPosition(), Vec3(1, 2, 3));
  EXPECT_TRUE(placed->activeSelf());
  // After quitting nothing new is made, even from an original that is still loaded.
  Lifecycle::quit();
  EXPECT_FALSE(ResourceMgr::Instantiate(original));
}

// --- Bundles of the package

class Packaged : public ProgramTest {
 protected:
  // As a phone has it: the data of the program and, beside it, what the store brought.
  void SetUp() override {
    ProgramTest::SetUp();
    // No test writes a file for "lost", so it stands for a bundle that is listed but absent.
    configure(
        R"({"m_resLoadType": "AssetBundle_Mix", "m_localAssetBundleName": ["system", "font", "ui", "lost"]})");
    std::filesystem::create_directories(folder.path / "AssetBundles/aos");
    bundles = AssetBundleMgr::Instance();
  }
  // Has no time limit: a routine that never ends hangs the test.
  void wait(const RoutineHandle& routine) {
    while (routine) frame();
  }

  Ref<AssetBundleMgr> bundles;
};

TEST_F(Packaged, OpensWhatIsThere) {
  // This one is scrambled and the other two are plain, yet the same calls open them all.
  files::write(folder / "AssetBundles/aos/system", vaskEncrypt::Encrypt(bundleWith("tables")));
  files::write(folder / "AssetBundles/aos/font", bundleWith("fonts"));
  files::write(folder / "AssetBundles/aos/ui", bundleWith("screens"));
  bundles->FindLocalBundlesAndClearCache();
  // Counts the names in the configuration, not the three files.
  EXPECT_EQ(bundles->GetLocalBundleCount(), 4);
  // "story" isn't in the configuration and has no file; it is passed over without holding up the
  // rest.
  wait(bundles->start(bundles->LoadLocalAssetBundleFromFileAsync({"system", "font", "story"})));
  EXPECT_EQ(note("system") + note("font") + note("story"), "tablesfonts");
  bundles->RemoveAssetBundle("system");
  EXPECT_EQ(note("system"), "");

  int32_t told = 0;
  // Loads what is left and calls back once per bundle. "font" is open already, and "system" isn't
  // fetched again after its removal.
  wait(bundles->start(bundles->LoadAssetBundleFromFileAsync(Callback<void()>::unowned([&told] { ++told; }))));
  EXPECT_EQ(told, 2) << "ui and lost";
  EXPECT_EQ(note("ui"), "screens");
  // A bundle without a file counts as dealt with, so nobody waits for it forever.
  EXPECT_TRUE(bundles->IsLoadedAssetBundle("lost"));
  EXPECT_FALSE(bundles->IsLoadedAssetBundles());
  bundles->Release();
  EXPECT_EQ(note("font"), "");
  EXPECT_TRUE(bundles->IsLoadedAssetBundles());
}

TEST_F(Packaged, ATemporaryBundleWaitsForItsTurn) {
  bundles->AddAssetBundle("ui", Bundle::openBytes(bundleWith("old")));
  // The name is taken, so the second bundle is ignored. Only AddTempAssetBundle can bring a
  // successor, and that one takes over when TempAssetBundleCopy is called.
  bundles->AddAssetBundle("ui", Bundle::openBytes(bundleWith("ignored")));
  bundles->AddTempAssetBundle("ui", Bundle::openBytes(bundleWith("new")));
  EXPECT_EQ(note("ui"), "old");
  bundles->TempAssetBundleCopy();
  EXPECT_EQ(note("ui"), "new");
}

// An archive as stores lay it beside a program.
void writeArchive(const std::string& file, const std::vector<std::pair<std::string, std::string>>& entries) {
  const zipFile zip = zipOpen64(file.c_str(), APPEND_STATUS_CREATE);
  for (const auto& [name, bytes] : entries) {
    // Entries that end in "packed" are compressed and the others are stored byte for byte, so the
    // archive holds both kinds.
    const int level = name.ends_with("packed") ? 9 : 0;
    zipOpenNewFileInZip64(zip, name.c_str(), nullptr, nullptr, 0, nullptr, 0, nullptr, level ? Z_DEFLATED : 0,
                          level, 0);
    zipWriteInFileInZip(zip, bytes.data(), static_cast<unsigned>(bytes.size()));
    zipCloseFileInZip(zip);
  }
  zipClose(zip, nullptr);
}

TEST_F(Packaged, OpensWhatLiesInAnArchiveBesideThePackage) {
  // The fixture's program has to stop, because this test starts another with a different data
  // folder. The archive is then found from Android/data/game by way of its neighbour
  // Android/obb/game.
  program::stop();
  const std::string builtIn = folder / "builtin";
  const std::string data = folder / "Android/data/game";
  std::filesystem::create_directories(folder.path / "Android/obb/game");
  // The entry ui occurs twice, in different folders, and the earlier one must win.
  writeArchive(folder / "Android/obb/game/main.1.obb",
               {{"assets/ui", bundleWith("screens")},
                {"other/ui", bundleWith("too late")},
                {"assets/font.packed", bundleWith("fonts")},
                {"assets/system", vaskEncrypt::Encrypt(bundleWith("tables"))}});
  // A file that is no archive must not keep the scan from using the good one.
  files::write(folder / "Android/obb/game/broken.obb", "no archive");
  Lifecycle::reset();
  ASSERT_TRUE(
      program::start({.builtInBundle = builtIn, .dataFolder = data, .headless = true, .scripted = true}));
  configure(R"({"m_resLoadType": "AssetBundle_Mix", "m_localAssetBundleName": ["system", "ui"]})");
  bundles = AssetBundleMgr::Instance();
  int32_t scans = 0;
  const auto scanned = Callback<void()>::unowned([&scans] { ++scans; });
  // The first call only starts the scan and reports in a later frame. Once the scan is done, a
  // further call reports at once, which is why the count is 2 without another frame.
  bundles->PreLoad(scanned);
  EXPECT_EQ(scans, 0);
  while (scans == 0) frame();
  bundles->PreLoad(scanned);
  EXPECT_EQ(scans, 2);
  bundles->FindLocalBundlesAndClearCache();
  wait(bundles->start(bundles->LoadLocalAssetBundleFromFileAsync({"system", "ui"})));
  EXPECT_EQ(note("system") + note("ui"), "tablesscreens");
}

// --- Scrambled bundles

TEST(Scrambling, ChangesPlacesOfTheFirstAndTheLastBlock) {
  // Blocks are 16 bytes long, so a + b is the shortest text here in which both exist, and the
  // middle stays where it is. Swapping twice restores the text. One too short for two blocks, such
  // as "short", is left as it is.
  const std::string a(16, 'a'), b(16, 'b');
  EXPECT_EQ(vaskEncrypt::Encrypt(a + b), b + a);
  EXPECT_EQ(vaskEncrypt::Encrypt(a + "middle" + b), b + "middle" + a);
  EXPECT_EQ(vaskEncrypt::Decrypt(b + "middle" + a), a + "middle" + b);
  EXPECT_EQ(vaskEncrypt::Encrypt("short"), "short");

  const TempFolder folder;
  // The call succeeds for both files but changes only "system"; "ui" keeps its bytes.
  for (const std::string name : {"system", "ui"}) {
    ASSERT_TRUE(files::write(folder / name, a + b));
    ASSERT_TRUE(vaskEncrypt::EncryptBundleFile(folder / name));
  }
  EXPECT_EQ(files::read(folder / "system"), b + a);
  EXPECT_EQ(files::read(folder / "ui"), a + b);
  EXPECT_EQ(vaskEncrypt::GetDecryptFile(folder / "system"), a + b);
}

// --- The helper for web requests

TEST_F(Packaged, WebRequestsTellHowTheyEnded) {
  HttpServer server;
  server.answer("/good", {.body = "yes"});
  std::string told;
  WWWHelper* helper = WWWHelper::Instance();
  helper->OnHttpRequest.add(Callback<void(WebRequestPtr, bool)>::unowned(
      [&told](const WebRequestPtr& request, bool good) { told += request->bytes() + (good ? "+ " : "- "); }));
  // The space and the & in the value are escaped, as a bare & would begin a new field. The fields
  // keep the order in which they are given.
  helper->post(server.address("/good"), {{"name", "Ann & Bo"}, {"id", "7"}});
  while (helper->www) frame();
  EXPECT_EQ(told, "yes+ ");
  EXPECT_EQ(server.questions().back().body, "name=Ann%20%26%20Bo&id=7");
  helper->get(server.address("/bad"));
  // Sent while the first is still under way. Both must be reported as failed, since the loop below
  // ends only at the second minus sign.
  helper->get(server.address("/bad"));
  while (std::count(told.begin(), told.end(), '-') < 2) frame();
}

}  // namespace
