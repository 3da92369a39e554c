/*
 * Runs the bundle cache against a local server and a temporary folder. A fetch goes on only while
 * the web is stepped, so the tests step until it is done and then take the bundle or the error.
 * What arrives is kept as one file per name and version, and the tests compare the files left on
 * disk as well as the text that comes back. The folder of the cache is global and has to be set
 * before the first fetch.
 */
#include "engine/asset/bundle_cache.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/asset/assets.h"
#include "engine/store/files.h"
#include "support/full_disk.h"
#include "support/http_server.h"
#include "support/temp_folder.h"

namespace engine {
namespace {

// Not deflated, so that the text stands readable in the bytes and a test can find it and damage it
// there.
std::string bundleWith(const std::string& text) {
  BundleWriter writer;
  writer.add("file", "note.txt", text, false);
  return writer.bytes();
}

class BundleCacheTest : public testing::Test {
 protected:
  BundleCacheTest() { bundleCache::setFolder(folder / "bundles"); }
  // Takes the cache off the folder while that still exists; the members are destroyed after this
  // body.
  ~BundleCacheTest() override { bundleCache::setFolder({}); }

  // What the fetched bundle says, or the error.
  std::string fetch(std::string_view name, int32_t version, const std::string& path = "/ui") {
    const BundleFetchPtr fetch = bundleCache::fetch(name, version, server.address(path));
    EXPECT_TRUE(stepWebUntil([&] { return fetch->done(); }));
    const std::unique_ptr<Bundle> bundle = fetch->takeBundle();
    // A fetch must either fail or hand over a bundle, not both and not neither.
    EXPECT_EQ(fetch->failed(), !bundle);
    return bundle ? std::string(static_cast<FileAsset*>(bundle->load("note.txt"))->bytes()) : fetch->error();
  }
  std::vector<std::string> keptFiles() const {
    std::vector<std::string> names;
    // Goes into subfolders too, so half arrived files are counted with the kept ones.
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder.path))
      if (entry.is_regular_file()) names.push_back(entry.path().filename());
    // The order of a directory listing isn't fixed.
    std::sort(names.begin(), names.end());
    return names;
  }

  TempFolder folder;
  HttpServer server;
};

TEST_F(BundleCacheTest, AsksForEachVersionOnce) {
  server.answer("/ui", {.body = bundleWith("one")});
  EXPECT_EQ(fetch("ui", 1), "one");
  EXPECT_EQ(fetch("ui", 1), "one");
  EXPECT_EQ(fetch("../ui", 1), "one");
  // One question for "ui" and one for "../ui"; the second "ui" came from disk.
  EXPECT_EQ(server.questions().size(), 2u);
  server.answer("/ui", {.body = bundleWith("two")});
  EXPECT_EQ(fetch("ui", 2), "two");
  // The name is escaped, so "../ui" can't leave the folder. Version 2 has taken the place of
  // version 1 of the same name.
  EXPECT_EQ(keptFiles(), (std::vector<std::string>{"%2E%2E%2Fui.1", "ui.2"}));

  bundleCache::clear("ui");
  EXPECT_EQ(keptFiles(), std::vector<std::string>{"%2E%2E%2Fui.1"});
  EXPECT_EQ(fetch("ui", 2), "two");
  bundleCache::clearAll();
  EXPECT_TRUE(keptFiles().empty());
}

TEST_F(BundleCacheTest, KeepsTheOldVersionUntilTheNewOneIsSound) {
  server.answer("/ui", {.body = bundleWith("old")});
  EXPECT_EQ(fetch("ui", 1), "old");
  std::string damaged = bundleWith("new");
  // One changed byte leaves the length right, so only a check of the content can notice it.
  damaged[damaged.find("new")] = 'N';
  // In turn: an error with a sound body, a page that is no bundle, a body cut short, a connection
  // that ends after 60 bytes, and the changed byte.
  const HttpServer::Answer badAnswers[] = {
      {.status = 500, .body = bundleWith("new")},
      {.body = "<html>Please log in</html>"},
      {.body = bundleWith("new").substr(0, 60)},
      {.body = bundleWith("new"), .sent = 60},
      {.body = damaged},
  };
  for (const HttpServer::Answer& answer : badAnswers) {
    server.answer("/ui", answer);
    EXPECT_NE(fetch("ui", 2), "new");
    EXPECT_EQ(keptFiles(), std::vector<std::string>{"ui.1"});
  }
  // The server still gives the damaged answer, so "old" can only come from disk.
  EXPECT_EQ(fetch("ui", 1), "old");

  // What a killed program left goes at the next start; a damaged file counts as none.
  ASSERT_TRUE(files::write(folder / "bundles/arriving/7", "half"));
  ASSERT_TRUE(files::write(folder / "bundles/ui.2", "half"));
  // Setting the folder again stands for the next start of the program.
  bundleCache::setFolder(folder / "bundles");
  server.answer("/ui", {.body = bundleWith("new")});
  EXPECT_EQ(fetch("ui", 2), "new");
  EXPECT_EQ(keptFiles(), std::vector<std::string>{"ui.2"});
}

TEST_F(BundleCacheTest, FetchesAgainWhatTheDiskHasDamaged) {
  server.answer("/ui", {.body = bundleWith("note")});
  EXPECT_EQ(fetch("ui", 1), "note");
  std::string damaged = bundleWith("note");
  damaged[damaged.find("note")] = 'N';
  ASSERT_TRUE(files::write(folder / "bundles/ui.1", damaged));
  EXPECT_EQ(fetch("ui", 1), "note");
  // The fetch has also put a sound file in place of the damaged one.
  EXPECT_EQ(files::read(folder / "bundles/ui.1"), bundleWith("note"));

  // Without a server the game has none, not half of one.
  ASSERT_TRUE(files::write(folder / "bundles/ui.1", damaged));
  server.answer("/ui", {.status = 500});
  EXPECT_NE(fetch("ui", 1).find("500"), std::string::npos);
}

TEST_F(BundleCacheTest, TellsThatTheDiskIsFull) {
  server.answer("/ui", {.body = bundleWith("old")});
  EXPECT_EQ(fetch("ui", 1), "old");
  // About two megabytes, far more than the small bundle before it.
  server.answer("/ui", {.body = bundleWith(std::string(2 << 20, 'x'))});
  // Made only after the first version was stored, and in force until the test ends.
  const FullDisk full;
  const BundleFetchPtr fetch = bundleCache::fetch("ui", 2, server.address("/ui"));
  ASSERT_TRUE(stepWebUntil([&] { return fetch->done(); }));
  EXPECT_TRUE(fetch->failed() && fetch->hadNoRoom());
  EXPECT_EQ(keptFiles(), std::vector<std::string>{"ui.1"});
}

TEST_F(BundleCacheTest, ADroppedFetchLeavesNothing) {
  // The server stops after 60 bytes without closing, which holds the fetch halfway.
  server.answer("/ui", {.body = bundleWith("new"), .sent = 60, .goesSilent = true});
  BundleFetchPtr fetch = bundleCache::fetch("ui", 1, server.address("/ui"));
  ASSERT_TRUE(stepWebUntil([&] { return fetch->progress() > 0; }));
  EXPECT_LT(fetch->progress(), 1);
  EXPECT_EQ(keptFiles().size(), 1u);
  // Dropping the last pointer ends the fetch, and that must remove the file it was writing.
  fetch.reset();
  EXPECT_TRUE(keptFiles().empty());
}

}  // namespace
}  // namespace engine
