/*
 * Checks how bundles are written, opened and searched, and how long their assets live. Most tests
 * build a bundle in memory with BundleWriter and either ask it directly or open it under a name,
 * after which loads go through the global assets functions. A bundle called "update" is asked
 * before the one that was named. References to assets turn empty once their bundle is closed or
 * replaced. The last tests turn to files on disk, bundles inside larger files and damaged bytes.
 */
#include "engine/asset/assets.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/base/log.h"
#include "engine/object/content.h"
#include "engine/object/scenes.h"

namespace engine {
namespace {

// Has a reference for each case a template can name: an asset of the same bundle, one of a bundle
// that isn't open, and another template.
class Holder : public Component {
  CLASS(Holder, Component)
  Ref<FileAsset> near;
  Ref<FileAsset> far;
  Ref<SceneObject> other;
  // The template JSON below fills the fields by these names, so they must stay the same in both
  // places.
  FIELDS(near, far, other)
};
// Lets "class": "Holder" in the JSON find this type.
REGISTER_CLASS(Holder)

std::string textOf(Asset* file) {
  // The cast isn't checked, so hand it file assets only. The bytes are copied, so the result may
  // outlive the bundle.
  return file ? std::string(static_cast<FileAsset*>(file)->bytes()) : "none";
}

// Takes kind, name and bytes of each asset. Only those over 40 bytes are deflated, so both ways of
// storing are used: "text" lies plain, the JSON of Popup is packed.
std::unique_ptr<Bundle> bundleOf(const std::vector<std::array<std::string, 3>>& assets) {
  BundleWriter writer;
  for (const auto& [kind, name, bytes] : assets) writer.add(kind, name, bytes, /*deflate=*/bytes.size() > 40);
  return Bundle::openBytes(writer.bytes());
}

class Assets : public testing::Test {
 protected:
  // Open bundles are global. An "update" left behind would be asked first in the next test and
  // change what it finds.
  void TearDown() override {
    assets::closeAll();
    assets::close("builtin");
    Lifecycle::reset();
  }
};

TEST_F(Assets, AreFoundByKindAndLastSegmentInAnyCaseWithAndWithoutExtension) {
  const auto bundle = bundleOf({{"file", "Door.png.json", "edges"},
                                {"file", "Door.txt", "text"},
                                {"template", "Door", R"({"name": "Door"})"},
                                {"file", "v1.2", "dotted"}});
  ASSERT_TRUE(bundle);
  // Only the last segment counts, so "Door/" asks for an empty name. One extension can be missing
  // or wrong: "Door" and "door.asset" reach Door.txt, while Door.png.json needs at least
  // "Door.png". The ".2" of "V1.2" is not taken for an extension, as a whole name matches first.
  const std::pair<const char*, const char*> cases[] = {{"Door", "text"},
                                                       {"icon/item/DOOR.TXT", "text"},
                                                       {"Icon/door.asset", "text"},
                                                       {"V1.2", "dotted"},
                                                       {"door.png.json", "edges"},
                                                       {"Door.png", "edges"},
                                                       {"Icon/Gate", "none"},
                                                       {"", "none"},
                                                       {"Door/", "none"}};
  for (const auto& [path, expected] : cases) EXPECT_EQ(textOf(bundle->load(path, "file")), expected) << path;

  // The template shares its name with a file; the kind keeps them apart.
  Asset* door = bundle->load("UI/Door.prefab", "template");
  ASSERT_TRUE(door);
  EXPECT_EQ(static_cast<TemplateAsset*>(door)->root()->name, "Door");
  EXPECT_EQ(bundle->load("door", "template"), door) << "one object for all";
  EXPECT_EQ(textOf(bundle->load("door.txt")), "text") << "of any kind";
  EXPECT_EQ(bundle->loadAll("file").size(), 3u);
}

TEST_F(Assets, OfTheUpdateComeFirstAndThoseOfAClosedBundleAreGone) {
  assets::open("ui", bundleOf({{"file", "a", "old"}, {"file", "b", "stays"}}));
  // A Ref doesn't keep the asset alive, which the end of this test relies on.
  const Ref<Asset> old = assets::load("ui", "a", "file");
  EXPECT_EQ(textOf(old), "old");
  assets::open("update", bundleOf({{"file", "a", "new"}}));
  EXPECT_EQ(textOf(assets::load("ui", "Any/A", "file")), "new");
  EXPECT_EQ(textOf(assets::load("nowhere", "a", "file")), "new") << "whatever the bundle";
  EXPECT_EQ(textOf(assets::load("ui", "b", "file")), "stays");
  // Only the update stands in for other bundles. "b" lies in "ui" alone, so asking elsewhere
  // doesn't find it.
  EXPECT_EQ(assets::load("nowhere", "b", "file"), nullptr);

  destroy(old.get());
  EXPECT_TRUE(old) << "only what was made at run time can be destroyed";
  // Opening under a name in use closes the bundle that had it, and its assets go with it.
  assets::open("ui", bundleOf({{"file", "a", "newer"}}));
  EXPECT_FALSE(old);
}

TEST_F(Assets, TemplatesAreBuiltOnceAndMissingReferencesReadAsNone) {
  // "Text" has no bundle before it and is looked up beside the template, "ui:Inner" names its
  // bundle, and "story:Page" points to one that isn't open.
  assets::open("ui", bundleOf({{"file", "Text", "beside"},
                               {"template", "Popup", R"({"name": "Popup", "components": [{"class": "Holder",
                                 "near": "Text", "far": "story:Page", "other": "ui:Inner"}]})"},
                               {"template", "Inner", R"({"name": "Inner"})"},
                               {"template", "Endless", R"({"name": "Endless", "template": "ui:Endless"})"}}));
  // The count runs on through the whole program, so only the difference means anything.
  const int warnings = log::warningCount();
  SceneObject* popup = assets::loadTemplate("ui", "UI/Popup.prefab");
  ASSERT_TRUE(popup);
  EXPECT_EQ(assets::loadTemplate("ui", "popup"), popup);
  const Holder* holder = popup->get<Holder>();
  EXPECT_EQ(textOf(holder->near), "beside");
  EXPECT_EQ(holder->other, assets::loadTemplate("ui", "Inner"));
  EXPECT_FALSE(holder->far);
  // The one warning is for "story:Page". It is compared before Endless is loaded, which might add
  // its own.
  EXPECT_EQ(log::warningCount(), warnings + 1);
  // Endless names itself as its template. Building it has to end and still give an object.
  EXPECT_TRUE(assets::loadTemplate("ui", "Endless"));

  // The built objects belong to the bundle and go when it closes.
  const Ref<SceneObject> kept = popup;
  assets::close("ui");
  EXPECT_FALSE(kept);
}

TEST_F(Assets, ScenesAreBuiltAnewFromWhicheverBundleHasThem) {
  assets::open("ui",
               bundleOf({{"scene", "Lobby", R"({"objects": [{"name": "Root"}, {"name": "Camera"}]})"}}));
  // Unlike a template, a scene gives new objects at each call. They belong to the caller, who has
  // to drop them before building again.
  for (int32_t i = 0; i < 2; ++i) {
    const auto objects = assets::buildScene("Lobby");
    ASSERT_TRUE(objects);
    EXPECT_EQ(objects->size(), 2u);
    for (SceneObject* object : *objects) dropTemplate(object);
  }
  EXPECT_FALSE(assets::buildScene("Nowhere"));
}

TEST_F(Assets, SurviveTheReplacingOfTheirFileAndCanLieInsideALargerOne) {
  const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / "bundles";
  std::filesystem::create_directories(folder);
  const std::string file = folder / "ui";
  // Both assets have the same bytes and aren't deflated, so the size shows the sharing: 800 bytes
  // stored twice would already make 1600, over the limit of 1300.
  const auto write = [&](const std::string& text) {
    BundleWriter writer;
    writer.add("file", "a", text, false);
    writer.add("file", "b", text, false);
    EXPECT_TRUE(writer.write(file));
    EXPECT_LT(std::filesystem::file_size(file), 1300u) << "equal bytes are stored once";
  };
  write(std::string(800, 'x'));
  const auto old = Bundle::open(file);
  write(std::string(700, 'y'));
  // Loaded only after the file was replaced, so the open bundle must still reach the old content.
  EXPECT_EQ(textOf(old->load("a")), std::string(800, 'x'));

  std::ifstream in(file, std::ios::binary);
  const std::string bytes(std::istreambuf_iterator<char>(in), {});
  std::ofstream(folder / "larger", std::ios::binary) << "front matter" << bytes << "more";
  // 12 is the length of "front matter", where the bundle begins. What follows its end must not
  // disturb it.
  EXPECT_EQ(textOf(Bundle::open(folder / "larger", 12)->load("b")), std::string(700, 'y'));

  std::string error;
  // At 0 lies the front matter, which is no bundle, so opening fails and says why.
  EXPECT_FALSE(Bundle::open(folder / "larger", 0, &error));
  EXPECT_FALSE(error.empty());
  EXPECT_FALSE(Bundle::open(folder / "missing"));
  // A folder can be opened as a path on Linux, but it has no bytes to read.
  EXPECT_FALSE(Bundle::open(folder));
  BundleWriter writer;
  // The folder above the file must exist; write reports failure and doesn't make it.
  EXPECT_FALSE(writer.write(folder / "no such folder" / "ui"));
  std::filesystem::remove_all(folder);
}

// Whatever is wrong with a file, nothing outside it is read, and a whole check finds it.
TEST_F(Assets, OfDamagedBundlesAreRefused) {
  BundleWriter writer;
  // One packed and one plain asset, so the damage below hits both kinds of data.
  writer.add("file", "a", std::string(100, 'x'), true);
  writer.add("file", "b", "plain", false);
  const std::string sound = writer.bytes();
  ASSERT_TRUE(Bundle::openBytes(sound)->isWhole());
  // A bundle that lacks even its last byte is refused on opening.
  for (size_t size = 0; size < sound.size(); ++size) EXPECT_FALSE(Bundle::openBytes(sound.substr(0, size)));
  for (size_t at = 0; at < sound.size(); ++at) {
    std::string damaged = sound;
    // Flips the lowest bit at odd places and the highest at even ones, so numbers in the bundle
    // become slightly wrong as well as far too large.
    damaged[at] ^= at % 2 ? '\x01' : '\x80';
    const auto bundle = Bundle::openBytes(damaged);
    // Opening may miss some damage. Then isWhole has to find it, and loading everything must still
    // end without a crash.
    if (!bundle) continue;
    EXPECT_FALSE(bundle->isWhole()) << at;
    bundle->loadAll();
  }
}

}  // namespace
}  // namespace engine
