#include "../../../tools/pack/packer.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>

#include "engine/asset/assets.h"
#include "engine/asset/bundle.h"
#include "engine/object/component.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

class Signpost : public Component {
  CLASS(Signpost, Component)
  int32_t number = 0;
  Ref<SceneObject> target;
  Ref<Signpost> next;
  Ref<FileAsset> text;
  Event<> reached;
  FIELDS(number, target, next, text, reached)
  void OnReach(int32_t) {}
  void OnLeave() {}
  OPERATIONS(OnReach, OnLeave)
};
REGISTER_CLASS(Signpost)

class Packing : public testing::Test {
 protected:
  Packing() : folder_(fs::path(testing::TempDir()) / "packing") { fs::remove_all(folder_); }
  ~Packing() override { fs::remove_all(folder_); }

  void write(const std::string& file, const std::string& text) {
    fs::create_directories((folder_ / "content" / file).parent_path());
    std::ofstream(folder_ / "content" / file, std::ios::binary) << text;
  }
  void erase(const std::string& file) { fs::remove_all(folder_ / "content" / file); }

  pack::Outcome pack(std::vector<const ClassInfo*> screens = {}) {
    return pack::pack(
        {.content = folder_ / "content", .output = folder_ / "out", .screens = std::move(screens)});
  }
  std::string problems() {
    std::string all;
    for (const pack::Problem& problem : pack().problems) all += problem.text() + "\n";
    return all;
  }
  std::unique_ptr<Bundle> bundle(const std::string& name) { return Bundle::open(folder_ / "out" / name); }

  fs::path folder_;
};

std::string signpost(const std::string& fields) {
  return "{\"name\": \"Top\",\n \"components\": [\n  {\"class\": \"Signpost\",\n   " + fields + "}]}";
}

TEST_F(Packing, TellsFileAndLineOfEveryProblem) {
  const std::pair<std::string, std::string> cases[] = {
      {"{\"name\": \"Top\",\n \"components\": [\n  {\"class\": \"Signpots\"}]}",
       "3: there is no class \"Signpots\""},
      {signpost("\"numbre\": 3"), "4: Signpost has no field \"numbre\""},
      {signpost("\"number\": \"three\""), "4: should be a whole number in range"},
      {signpost("\"target\": \"Nowhere/Else\""), "4: \"Nowhere/Else\" leads to no object"},
      {signpost("\"next\": \"ui:Plain\""), "4: \"ui:Plain\" has no Signpost"},
      {signpost("\"text\": \"story:Page\""), "4: there is no file \"story:Page\""},
      {signpost("\"reached\": \"OnJump\""), "4: nothing here has an operation \"OnJump\""},
      {signpost("\"reached\": {\"operation\": \"OnReach\"}"), "4: OnReach takes another argument"},
      {"{\"name\": \"Top\",\n \"template\": \"ui:Missing\"}", "2: there is no template \"ui:Missing\""},
      {"{\"name\": \"Top\",\n \"colour\": 3}", "2: unknown key \"colour\" of an object"}};
  write("ui/Plain.template.json", R"({"name": "Plain"})");
  for (const auto& [json, expected] : cases) {
    write("ui/screens/Sign.template.json", json);
    EXPECT_EQ(problems(), "content/ui/screens/Sign.template.json:" + expected + "\n");
  }
  EXPECT_FALSE(fs::exists(folder_ / "out")) << "nothing is written while anything is wrong";

  write("ui/screens/Sign.template.json", "{\"name\": \"Top\",\n \"tag\" \"x\"}");
  EXPECT_TRUE(problems().starts_with("content/ui/screens/Sign.template.json:2: ")) << problems();
  write("ui/screens/Sign.template.json", R"({"name": "Top", "template": "ui:Sign"})");
  EXPECT_NE(problems().find("Sign.template.json: leads back to itself"), std::string::npos) << problems();
}

TEST_F(Packing, RefusesNamesThatCantBeToldApartAndBrokenFiles) {
  write("ui/a/Door.template.json", R"({"name": "Door"})");
  write("ui/b/door.template.json", R"({"name": "Door"})");
  write("ui/b/Door.txt", "of another kind");
  write("story/Door.txt", "in another bundle");
  EXPECT_EQ(
      problems(),
      "content/ui/b/door.template.json: has the same name as content/ui/a/Door.template.json, but for case "
      "and extension\n");
  erase("ui/b/door.template.json");
  write("ui/Door.json", "{}");
  EXPECT_EQ(problems(),
            "content/ui/b/Door.txt: has the same name as content/ui/Door.json, but for case and extension\n");
  write("ui/Door.json", "{]");
  erase("ui/b");
  EXPECT_TRUE(problems().starts_with("content/ui/Door.json:1: ")) << problems();
}

TEST_F(Packing, WritesOnlyWhatChangedAndTheSameBytesEveryTime) {
  write("ui/Sign.template.json", signpost("\"number\": 7, \"text\": \"story:Page\""));
  write("story/deep/Page.txt", "once upon a time");
  write("story/README.md", "for people");
  EXPECT_EQ(pack().written, (std::vector<std::string>{"story", "ui"}));
  EXPECT_TRUE(pack().written.empty());
  EXPECT_EQ(bundle("story")->entries().size(), 1u);

  const auto timeOf = [this](const char* name) { return fs::last_write_time(folder_ / "out" / name); };
  const auto before = timeOf("ui");
  write("story/deep/Page.txt", "once upon another time");
  EXPECT_EQ(pack().written, std::vector<std::string>{"story"});
  EXPECT_EQ(timeOf("ui"), before);

  fs::remove(folder_ / "out" / "ui");
  EXPECT_EQ(pack().written, std::vector<std::string>{"ui"}) << "a lost bundle comes back";
  write("ui/Sign.template.json", signpost("\"number\": 8"));
  erase("story");
  EXPECT_EQ(pack().written, std::vector<std::string>{"ui"});
  EXPECT_FALSE(fs::exists(folder_ / "out" / "story"));

  assets::open("ui", bundle("ui"));
  SceneObject* sign = assets::loadTemplate("ui", "UI/Sign.prefab");
  ASSERT_TRUE(sign);
  EXPECT_EQ(sign->get<Signpost>()->number, 8);
  assets::closeAll();
}

}  // namespace
}  // namespace engine
