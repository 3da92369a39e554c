// The stage whose picture screens show: figures of the collection book, and those that aren't there.

#include "engine/asset/assets.h"
#include "engine/asset/bundle.h"
#include "lobby/characters/RenderTargetChar.h"
#include "support/rules.h"

namespace {

// Puts collection figures and characters on a RenderTargetChar and watches which model and camera
// settings result. SetUp writes a bundle with one figure template, links it to a book monster
// through a room figure, and hangs a camera on the stage. The tests then ask for figures by book
// number, one after another, since what matters is what a build keeps or resets from the one
// before.
class CharacterStage : public RulesTest {
 protected:
  void SetUp() override {
    RulesTest::SetUp();
    BundleWriter writer;
    // The template is called by the row's Model with "_F" behind it, so Model "Shade" finds
    // "Shade_F".
    writer.add("template", "Shade_F", R"({"name": "Shade_F", "components": [{"class": "FigureUnit"}]})",
               false);
    assets::open("unit", Bundle::openBytes(writer.bytes()));
    row(table->RoomFigures, 5).Model = "Shade";
    // Number 4 points to room figure 9, which is given no model here, so it serves as the figure
    // that can't be shown.
    client->BookMonsters.fill(
        {{.ID = 3, .RoomFigureID = 5, .Scale = 2, .Height = 0.5f}, {.ID = 4, .RoomFigureID = 9}});
    stage = create("Stage")->add<RenderTargetChar>();
    stage->kRenderTargetCharCamera = create("Camera", stage->object())->add<Camera>();
  }
  Ref<RenderTargetChar> stage;
};

TEST_F(CharacterStage, KeepsTheFigureThatStandsThere) {
  stage->InitRenderTargetFigure(3);
  const Ref<FigureUnit> figure = stage->Figure();
  ASSERT_TRUE(figure);
  EXPECT_EQ(figure->object()->position(), Vec3(0, 0.5f, 0));
  EXPECT_EQ(figure->object()->scale(), Vec3(2, 2, 2));
  EXPECT_EQ(stage->kRenderTargetCharCamera->size, 0.88f);

  stage->kRenderTargetCharCamera->size = 2;  // the player is looking closer
  // Asking for the number that already stands there must neither build again nor touch the camera,
  // or the player's zoom would jump back to 0.88.
  stage->InitRenderTargetFigure(3);
  EXPECT_EQ(stage->Figure(), figure);
  EXPECT_EQ(stage->kRenderTargetCharCamera->size, 2);

  stage->InitRenderTargetFigure(4);
  EXPECT_FALSE(stage->Model()) << "it has no model";
  // A character now uses number 3, as the first figure did. The stage has to remember the kind as
  // well as the number, or the next call would take the figure for already built.
  stage->InitRenderTargetChar(3, -1);
  // A Ref turns false once its object is destroyed, so this shows that the first figure is really
  // gone.
  EXPECT_FALSE(figure);
  stage->InitRenderTargetFigure(3);
  EXPECT_TRUE(stage->Figure()) << "a character had that number before";
  stage->DestroyRenderTarget();
  EXPECT_FALSE(stage->Model());
  EXPECT_EQ(stage->RenderPlayerTableID(), -1);
}

TEST_F(CharacterStage, LooksAtTheNextOneFromWhereItStood) {
  SceneObject& camera = *stage->kRenderTargetCharCamera->object();
  camera.setPosition({0, 1, 6});
  // The camera goes from height 1 to 1.4 here, and the next build has to bring it back to 1 and
  // not start from 1.4.
  stage->StandBack(1.4f);
  EXPECT_NEAR(camera.position().y, 1.4f, 1e-5f);
  stage->InitRenderTargetFigure(3);
  EXPECT_NEAR(camera.position().y, 1, 1e-5f);
}

}  // namespace
