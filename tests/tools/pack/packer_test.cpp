/*
 * Writes small content folders, packs them and checks what comes out: either the problems told, by
 * path and line, or the bundles in the out folder, which are loaded again to look at their
 * objects, pixels and glyphs. Steps within a test build on the files left by earlier ones, so
 * their order matters, and some steps undo one fault before trying the next. Signpost is a
 * component made for these tests, with fields that can go wrong in different ways.
 */
#include "engine/object/component.h"
#include "engine/ui/atlas.h"
#include "engine/ui/font.h"
#include "packing.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

// The fields cover a number, links to an object, a component and a file, and an event. OnReach
// takes a number that the event doesn't pass, so naming it without an argument is a problem.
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
      {"{\"name\": \"Top\",\n \"position\": {\"x\": 1, \"y\": 2}}", "2: should be a list of numbers"},
      {"{\"name\": \"Top\",\n \"colour\": 3}", "2: unknown key \"colour\" of an object"}};
  // Must exist, so that "next" fails for lack of a Signpost and not for a missing template.
  write("ui/Plain.template.json", R"({"name": "Plain"})");
  for (const auto& [json, expected] : cases) {
    write("ui/screens/Sign.template.json", json);
    EXPECT_EQ(problems(), "content/ui/screens/Sign.template.json:" + expected + "\n");
  }
  EXPECT_FALSE(fs::exists(folder_ / "out")) << "nothing is written while anything is wrong";

  write("ui/screens/Sign.template.json", "{\"name\": \"Top\",\n \"tag\" \"x\"}");
  EXPECT_TRUE(problems().starts_with("content/ui/screens/Sign.template.json:2: ")) << problems();
  // The file lies in ui/screens but is called ui:Sign: folders within a bundle are no part of a
  // name.
  write("ui/screens/Sign.template.json", R"({"name": "Top", "template": "ui:Sign"})");
  EXPECT_NE(problems().find("Sign.template.json: leads back to itself"), std::string::npos) << problems();
}

TEST_F(Packing, RefusesNamesThatCantBeToldApartAndBrokenFiles) {
  write("ui/a/Door.template.json", R"({"name": "Door"})");
  write("ui/b/door.template.json", R"({"name": "Door"})");
  // Doesn't clash with Door.template.json, since templates are told apart from other files, but
  // does clash with the Door.json written below.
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
  // Takes away the clash with Door.txt, leaving the broken JSON as the first problem.
  erase("ui/b");
  EXPECT_TRUE(problems().starts_with("content/ui/Door.json:1: ")) << problems();
}

TEST_F(Packing, WritesOnlyWhatChangedAndTheSameBytesEveryTime) {
  write("ui/Sign.template.json", signpost("\"number\": 7, \"text\": \"story:Page\""));
  write("story/deep/Page.txt", "once upon a time");
  // Isn't packed: the single entry expected in story is the page.
  write("story/README.md", "for people");
  EXPECT_EQ(pack().written, (std::vector<std::string>{"story", "ui"}));
  EXPECT_TRUE(pack().written.empty());
  EXPECT_EQ(bundle("story")->entries().size(), 1u);

  const auto timeOf = [this](const char* name) { return fs::last_write_time(folder_ / "out" / name); };
  const auto before = timeOf("ui");
  // ui links to this page but doesn't hold its text, so only story may be written again and ui
  // must keep its time.
  write("story/deep/Page.txt", "once upon another time");
  EXPECT_EQ(pack().written, std::vector<std::string>{"story"});
  EXPECT_EQ(timeOf("ui"), before);

  fs::remove(folder_ / "out" / "ui");
  EXPECT_EQ(pack().written, std::vector<std::string>{"ui"}) << "a lost bundle comes back";
  // Drops the link to story:Page before story goes, or packing would tell of a missing file. The
  // erased bundle isn't listed as written, but its old output must vanish.
  write("ui/Sign.template.json", signpost("\"number\": 8"));
  erase("story");
  EXPECT_EQ(pack().written, std::vector<std::string>{"ui"});
  EXPECT_FALSE(fs::exists(folder_ / "out" / "story"));

  assets::open("ui", bundle("ui"));
  SceneObject* sign = assets::loadTemplate("ui", "UI/Sign.prefab");
  ASSERT_TRUE(sign);
  EXPECT_EQ(sign->get<Signpost>()->number, 8);
}

std::string square(const std::string& color, int32_t size) {
  return fillIn(
      R"(<svg xmlns="http://www.w3.org/2000/svg" width="{0}" height="{0}"><rect width="{0}" height="{0}" )"
      R"(fill="{1}"/></svg>)",
      size, color);
}

TEST_F(Packing, DrawsTheSmallPicturesOfAFolderOnOneTexture) {
  write("ui/Signs.atlas/roads/red.svg", square("#f00", 20));
  write("ui/Signs.atlas/blue.svg", square("#00f", 7));
  write("ui/Signs.atlas/atlas.json", R"({"borders": {"red": 4, "blue": [1, 0, 2, 0]}})");
  ASSERT_EQ(problems(), "");
  const auto ui = bundle("ui");
  const auto* atlas = static_cast<Atlas*>(ui->load("UI/Atlas/Signs.prefab", "atlas"));
  ASSERT_TRUE(atlas);
  // Pictures are drawn at twice their size: 20 becomes 40 and 7 becomes 14. Borders grow alike, 4
  // to 8 and 2 to 4.
  EXPECT_EQ(atlas->pixelSize(), 0.5f);
  const Image& pixels = atlas->texture()->pixels();
  for (const auto& [name, size, blue] : {std::tuple("red", 40, 0), std::tuple("blue", 14, 255)}) {
    const Atlas::Picture* picture = atlas->find(name);
    ASSERT_TRUE(picture);
    EXPECT_EQ(picture->pixels.width, size);
    for (const int32_t beside : {-1, 0, size - 1, size}) {  // edges are drawn once more for smooth stretching
      const auto x = static_cast<int32_t>(picture->pixels.x) + beside,
                 y = static_cast<int32_t>(picture->pixels.y);
      const uint8_t* pixel = &pixels.rgba[4 * static_cast<size_t>(y * pixels.width + x)];
      EXPECT_EQ((std::array{pixel[0], pixel[2], pixel[3]}),
                (std::array<uint8_t, 3>{uint8_t(255 - blue), uint8_t(blue), 255}));
    }
  }
  EXPECT_EQ(atlas->find("red")->border.y, 8);
  EXPECT_EQ(atlas->find("blue")->border.z, 4);

  // roads/red.svg is still there, and a picture's name leaves out its folder, so the new file
  // clashes with it besides being unreadable.
  write("ui/Signs.atlas/red.svg", "no picture");
  write("ui/Signs.atlas/atlas.json", "{\"borders\":\n {\"green\": 4}}");
  EXPECT_EQ(problems(),
            "content/ui/Signs.atlas/atlas.json:2: there is no picture \"green\"\n"
            "content/ui/Signs.atlas/red.svg: is no picture that can be read\n"
            "content/ui/Signs.atlas/roads/red.svg: has the same name as content/ui/Signs.atlas/red.svg\n");
}

TEST_F(Packing, TellsSpritesThatNoAtlasHas) {
  write("ui/Signs.atlas/red.svg", square("#f00", 4));
  write("ui/Cards.atlas/blue.svg", square("#00f", 4));
  // The Button names no atlas and is checked against that of the Sprite beside it, where "rde" is
  // missing.
  write("ui/Door.template.json", R"({"name": "Door", "components": [
{"class": "Sprite", "atlas": "Signs", "spriteName": "red"},
{"class": "Button", "hoverSprite": "red", "pressedSprite": "rde"}]})");
  // Each child stands on the line of its number. A copy's Sprite is checked together with what it
  // takes from Door: 2 looks for blue in Signs, 3 for Door's red in Cards, 4 replaces both and
  // passes, and 5 has no template to take an atlas from.
  write("ui/Copies.template.json", R"({"name": "Copies", "children": [{"name": "1", "template": "Door"},
{"name": "2", "template": "Door", "components": [{"class": "Sprite", "spriteName": "blue"}]},
{"name": "3", "template": "Door", "components": [{"class": "Sprite", "atlas": "Cards"}]},
{"name": "4", "template": "Door", "components": [{"class": "Sprite", "atlas": "Cards", "spriteName": "blue"}]},
{"name": "5", "components": [{"class": "Sprite", "spriteName": "red"}]}]})");
  EXPECT_EQ(problems(),
            "content/ui/Copies.template.json:2: its atlas has no picture \"blue\"\n"
            "content/ui/Copies.template.json:3: its atlas has no picture \"red\"\n"
            "content/ui/Copies.template.json:5: there is no atlas for the picture \"red\"\n"
            "content/ui/Door.template.json:3: its atlas has no picture \"rde\"\n");
}

TEST_F(Packing, DrawsPicturesThatMayShowTheirNeighbours) {
  write("icon/Hero/Full_Ann.svg", square("#00f", 8));
  // The viewBox shows 3 by 2 units on 6 by 4 pixels, so the neighbour of 8 by 8 covers the whole
  // picture.
  write("icon/Hero/Slot_Ann.svg",
        R"(<svg xmlns="http://www.w3.org/2000/svg" width="6" height="4" viewBox="0 0 3 2">)"
        R"(<image href="Full_Ann.svg" width="8" height="8"/></svg>)");
  write("temp/Poster.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="6" height="4">)"
                           R"(<image href="/icon/Hero/Full_Ann.svg" width="8" height="8"/></svg>)");
  // The link's target counts from content/temp, a folder that must exist by now. The href inside
  // has to be followed from icon/Hero, where the real file lies, since temp has no Full_Ann.svg.
  fs::create_symlink("../icon/Hero/Slot_Ann.svg", folder_ / "content/temp/Banner.svg");
  ASSERT_EQ(problems(), "");
  const auto icons = bundle("icon"), banners = bundle("temp");
  for (Asset* asset : {icons->load("Icon/Char/Slot_Ann.png", "texture"),
                       banners->load("Banner.png", "texture"), banners->load("Poster.png", "texture")}) {
    ASSERT_TRUE(asset);
    const Image& pixels = static_cast<Texture*>(asset)->pixels();
    ASSERT_EQ((std::pair{pixels.width, pixels.height}), (std::pair{6, 4}));
    // The last pixel is opaque blue only if the neighbour was found and drawn.
    EXPECT_EQ((std::vector(pixels.rgba.end() - 4, pixels.rgba.end())),
              (std::vector<uint8_t>{0, 0, 255, 255}));
  }

  write("icon/Hero/Full_Ann.svg", square("#f00", 8));
  EXPECT_EQ(pack().written, (std::vector<std::string>{"icon", "temp"})) << "who shows it changes with it";
  write("icon/Hero/Full_Ann.svg", square("#00f", 8));
  ASSERT_EQ(problems(), "");

  // Banner.svg links to the file broken next and would be a second picture in trouble.
  erase("temp");
  write("icon/Hero/Slot_Ann.svg", "no picture");
  EXPECT_EQ(problems(), "content/icon/Hero/Slot_Ann.svg: is no picture that can be read\n");
}

TEST_F(Packing, TakesFontsFromTheSystemAndSharesTheirFile) {
  // The test needs this font on the machine it runs on. A .ttc holds several faces, and "face"
  // picks one.
  write("font/KOR.font.json", R"({"file": "NotoSansCJK-Regular.ttc", "face": "KR"})");
  write("font/JPN.font.json", R"({"file": "NotoSansCJK-Regular.ttc", "face": "JP"})");
  ASSERT_EQ(problems(), "");
  const auto font = bundle("font");
  // Two fonts and the one file they share.
  EXPECT_EQ(font->entries().size(), 3u);
  ASSERT_TRUE(font->load("font/KOR.ttf", "font"));
  EXPECT_GT(static_cast<Font*>(font->load("KOR", "font"))->advance(U'가', false), 0.5f);

  // The file's name stands a line below its key, and the problem must point at the name.
  write("font/KOR.font.json", "{\"file\":\n \"Missing.ttf\", \"weight\": 3}");
  EXPECT_EQ(problems(), "content/font/KOR.font.json:2: this machine has no font \"Missing.ttf\"\n");
}

}  // namespace
}  // namespace engine
