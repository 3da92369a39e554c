/*
 * Checks materials made from looks: which values they have, what a change of look does to them,
 * how copies stay apart, and which errors their JSON is answered with. A look gives the names,
 * kinds and starting values, while a material keeps what was set on it. The two looks here are
 * shared by the tests and must come through unchanged; "_Outline" is a number in one and a colour
 * in the other.
 */
#include <gtest/gtest.h>

#include "engine/asset/assets.h"
#include "support/test_meshes.h"

namespace engine {
namespace {

const std::unique_ptr<Look> figureLook =
    lookOf(R"({"draw": "figure", "values": {"_Color": "#FF0000", "_Outline": 0.5, "_MainTex": null}})");
const std::unique_ptr<Look> glass =
    lookOf(R"({"draw": "unlit", "queue": 3000, "values": {"_Color": "#FFFFFF", "_Outline": "#000000"}})");

// Destroys its material at the end of the scope, as make and copyOf hand out plain pointers.
struct Owned {
  Material* it;
  ~Owned() { destroy(it); }
  Material* operator->() const { return it; }
};

TEST(Materials, HaveTheValuesOfTheirLook) {
  const Owned material{Material::make(figureLook.get())};
  EXPECT_EQ(material->color("_Color"), (Color{1, 0, 0, 1}));
  EXPECT_TRUE(material->has("_MainTex"));
  EXPECT_EQ(material->texture("_MainTex"), nullptr);

  material->setNumber("_Outline", 2);
  // Setting a name the look lacks, or a value of another kind, is ignored; the look keeps its
  // three values.
  material->setNumber("_Missing", 2);
  material->setNumber("_Color", 2);  // no number
  EXPECT_EQ(material->number("_Outline"), 2);
  EXPECT_FALSE(material->has("_Missing"));
  EXPECT_EQ(material->number("_Missing"), 0);
  EXPECT_EQ(material->color("_Missing"), Color{});
  EXPECT_EQ(material->color("_Color"), (Color{1, 0, 0, 1}));
  EXPECT_EQ(figureLook->values.size(), 3u);
}

TEST(Materials, KeepTheirValuesWhileTheirLookChanges) {
  const Owned material{Material::make(figureLook.get())};
  material->setNumber("_Outline", 2);
  material->setColor("_Color", {0, 1, 0, 1});
  material->setLook(glass.get());
  EXPECT_EQ(material->queue, 3000);
  EXPECT_EQ(material->color("_Color"), (Color{0, 1, 0, 1}));
  EXPECT_EQ(material->number("_Outline"), 0);  // it means something else here
  EXPECT_EQ(material->color("_Outline"), (Color{0, 0, 0, 1}));
  // A queue set by hand outlives the change of look, while the one that came from the first look
  // gave way to 3000 above.
  material->queue = 3001;
  material->setLook(figureLook.get());
  EXPECT_EQ(material->queue, 3001);
  EXPECT_EQ(material->number("_Outline"), 2);
}

TEST(Materials, AreCopiedWithTheirQueueAndStayApart) {
  const Owned first{Material::make(figureLook.get())};
  first->name = "eye";
  first->queue = 2100;
  first->setNumber("_Outline", 3);
  const Owned copy{Material::copyOf(*first.it)};
  copy->setNumber("_Outline", 4);
  EXPECT_EQ(copy->name, "eye");
  EXPECT_EQ(copy->queue, 2100);
  EXPECT_EQ(first->number("_Outline"), 3);
  // With the other look first, takeFrom has to bring over the look as well as the values.
  copy->setLook(glass.get());
  copy->takeFrom(*first.it);
  EXPECT_EQ(copy->look(), figureLook.get());
  EXPECT_EQ(copy->number("_Outline"), 3);
}

TEST(Materials, OfContentTellWhatIsWrong) {
  struct Folder : ContentSource {
    Asset* asset(std::string_view name, std::string_view kind) override {
      return kind == Look::kAssetKind && name == "Toon" ? figureLook.get() : nullptr;
    }
    SceneObject* templateRoot(std::string_view) override { return nullptr; }
  } folder;
  std::vector<ContentError> errors;
  const auto check = [&](std::string_view json) {
    errors.clear();
    const std::unique_ptr<Material> material = Material::parse(Json::parse(json), &folder, errors);
    std::string all;
    // Gathers the errors as "line: text", one to a line, so their order and line numbers are
    // checked, too; "none" means that no material came out.
    for (const ContentError& e : errors) all += std::to_string(e.line) + ": " + e.what + "\n";
    return material ? all : "none";
  };
  EXPECT_EQ(check(R"({"look": "Toon", "values": {"_Outline": 2}})"), "");
  EXPECT_EQ(check("{\"look\": \"Tune\"}"), "1: there is no look \"Tune\"\n");
  EXPECT_EQ(check("{\"look\": \"Toon\", \"values\": {\n\"_MainTex\": \"Face\",\n\"_Colour\": \"#123\"}}"),
            "2: there is no texture \"Face\"\n3: \"#123\" is no colour such as \"#FF8800\"\n"
            "3: Toon has no such value \"_Colour\"\n");
  EXPECT_EQ(check("[]"), "none");
}

}  // namespace
}  // namespace engine
