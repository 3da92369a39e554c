/*
 * Tests how the build configuration is loaded, changed by name and asked for derived values. The
 * first test reads the content that lies beside the running program, so it fails when that
 * configuration itself is wrong; the others start from a default Config in memory. Setting by name
 * reports through its returned text, where an empty one means success.
 */
#include "core/Config.h"

#include <filesystem>

#include "core/AppMgr.h"
#include "engine/asset/assets.h"
#include "support/game_fixture.h"

namespace {

class Configuration : public GameTest {};

TEST_F(Configuration, OfThisProgramIsSound) {
  assets::close("builtin");
  const auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
  ASSERT_TRUE(assets::openBuiltIn(folder / "content/builtin"));
  // Warnings are counted from here, so those from earlier work in the same process don't matter.
  const int warnings = log::warningCount();
  const auto config = Config::Load();
  EXPECT_EQ(log::warningCount(), warnings);
  ASSERT_TRUE(config);
  EXPECT_GT(config->GetVersion(), 0);
}

TEST_F(Configuration, SingleValuesAreSetByName) {
  Config config;
  EXPECT_EQ(config.Set("m_Network", "false"), "");
  EXPECT_FALSE(config.m_Network);
  EXPECT_EQ(config.Set("m_version", "2.1"), "");  // a text, though it looks like a number
  EXPECT_EQ(config.m_version, "2.1");
  EXPECT_EQ(config.Set("m_ServiceType", "Steam"), "");
  EXPECT_EQ(config.m_ServiceType, Config::eServiceType::Steam);
  EXPECT_EQ(config.Set("m_localAssetBundleName", R"(["ui", "font"])"), "");
  EXPECT_EQ(config.m_localAssetBundleName.size(), 2u);
  EXPECT_EQ(config.Set("_Tutorial", "false"), "");
  EXPECT_FALSE(config.Tutorial);

  // Names match by exact case, and a refused value leaves the field as it was.
  EXPECT_EQ(config.Set("m_network", "true"), "The build configuration has no value m_network.");
  EXPECT_EQ(config.Set("m_Network", "maybe"), "m_Network=maybe: should be true or false.");
  EXPECT_FALSE(config.m_Network);
}

TEST_F(Configuration, VersionsAndServers) {
  Config config;
  config.m_version = "2.1.16";
  // 2.1.16 without its dots reads 2116; 0.0.1 reads 001, which is 1.
  EXPECT_EQ(config.GetVersion(), 2116);
  config.m_version = "0.0.1";
  EXPECT_EQ(config.GetVersion(), 1);
  config.m_ServerSelectType = Config::eServerSelectType::Custom;
  EXPECT_EQ(config.GetSelSvrTypePort(), 51001);
  config.m_ServerSelectType = Config::eServerSelectType::MAX_;
  EXPECT_EQ(config.GetSelSvrTypePort(), 0);

  config.TestPatchServerAddr = "test";
  config.InternalPatchServerAddr = "internal";
  config.m_PatchServerAddr = "live";
  EXPECT_EQ(config.GetPatchServerAddr(false), "test");
  EXPECT_EQ(config.GetPatchServerAddr(true), "internal");
  // A live program overrides the argument: the same true now yields the live address, not the
  // internal one.
  AppMgr::Instance()->IsLive = true;
  EXPECT_EQ(config.GetPatchServerAddr(true), "live");

  config.AddAssetBundleName("UI");
  config.AddAssetBundleName("ui");
  EXPECT_EQ(config.m_AssetBundleNames, std::vector<std::string>{"ui"});
}

}  // namespace
