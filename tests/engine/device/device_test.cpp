/*
 * Checks what the device functions tell about a Linux machine: its kind, language, pictures folder
 * and lasting id. Language and folder come from environment variables, which the tests change and
 * put back, since they hold for the whole process.
 */
#include "engine/device/device.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "support/temp_folder.h"

namespace engine {
namespace {

TEST(Device, KnowsWhatItRunsOn) {
  EXPECT_EQ(device::platform(), Platform::Linux);
  EXPECT_FALSE(device::model().empty());
  EXPECT_GT(device::memoryMegabytes(), 100);
  EXPECT_GE(device::batteryLevel(), 0);
  EXPECT_LE(device::batteryLevel(), 1);
}

TEST(Device, TellsTheKindsOfChineseApart) {
  // Taiwan and Hong Kong give zh-Hant, China zh-Hans, and "zh" without a country stays as it is.
  // "C" names no language.
  const struct {
    const char* locale;
    const char* language;
    const char* country;
  } cases[] = {{"ko_KR.UTF-8", "ko", "KR"},      {"es_MX.UTF-8", "es", "MX"},
               {"zh_TW.UTF-8", "zh-Hant", "TW"}, {"zh_HK", "zh-Hant", "HK"},
               {"zh_CN.UTF-8", "zh-Hans", "CN"}, {"zh", "zh", ""},
               {"fr_FR.UTF-8", "fr", "FR"},      {"C", "", ""}};
  const char* set = std::getenv("LANG");
  // Copied, because setenv may overwrite what getenv points to.
  const std::string before = set ? set : "";
  for (const auto& c : cases) {
    setenv("LANG", c.locale, 1);
    EXPECT_EQ(device::language(), c.language) << c.locale;
    EXPECT_EQ(device::country(), c.country);
  }
  set ? setenv("LANG", before.c_str(), 1) : unsetenv("LANG");
}

TEST(Device, FindsThePlayersPictures) {
  const TempFolder folder;
  const char* set = std::getenv("XDG_CONFIG_HOME");
  const std::string before = set ? set : "", home = std::getenv("HOME");
  setenv("XDG_CONFIG_HOME", folder.path.c_str(), 1);
  // The folder is still empty, so the usual place under HOME is the answer.
  EXPECT_EQ(device::picturesFolder(), home + "/Pictures");
  // The comment must be skipped and $HOME replaced.
  std::ofstream(folder / "user-dirs.dirs") << "# mine\nXDG_PICTURES_DIR=\"$HOME/Bilder\"\n";
  EXPECT_EQ(device::picturesFolder(), home + "/Bilder");
  set ? setenv("XDG_CONFIG_HOME", before.c_str(), 1) : unsetenv("XDG_CONFIG_HOME");
}

TEST(Device, KeepsOnePrivateIdForEachInstallation) {
  namespace fs = std::filesystem;
  // The process id keeps runs at the same time apart.
  const fs::path folder = fs::temp_directory_path() / ("device-test-" + std::to_string(getpid()));
  fs::create_directories(folder);
  const std::string path = folder.string() + "/";
  const std::string id = device::uniqueId(path);
  EXPECT_EQ(id.size(), 32u);
  EXPECT_EQ(device::uniqueId(path), id);
  // Only the owner may read or write the file.
  for (const auto& file : fs::directory_iterator(folder))
    EXPECT_EQ(file.status().permissions(), fs::perms::owner_read | fs::perms::owner_write);

  std::ofstream(path + "device") << "damaged";
  const std::string other = device::uniqueId(path);
  EXPECT_NE(other, id);
  // A damaged id is replaced once, and the new one is kept.
  EXPECT_EQ(device::uniqueId(path), other);
  fs::remove_all(folder);
}

}  // namespace
}  // namespace engine
