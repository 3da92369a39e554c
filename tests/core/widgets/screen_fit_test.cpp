/*
 * Sets resolutions and checks that scales, pictures and the texture of a mask take the shape of
 * the screen, in units where the interface is 720 high. A fill that grows over time is checked
 * here too. The fitting components are set up first and get a frame to act before their sizes are
 * read.
 */
#include "core/widgets/screen_fit.h"

#include "core/widgets/FMask.h"
#include "core/widgets/widget_effects.h"
#include "engine/render/screen.h"
#include "support/screen_fixture.h"

namespace {

TEST_F(ScreenTest, PicturesTakeTheShapeOfTheScreen) {
  struct Case {
    int32_t width, height;
    float scale;
    Vec2 all, half;  // sizes of pictures
  };
  // Widths are 720 times the screen's ratio: 720 * 2400 / 1080 = 1600, and 720 * 1920 / 1200 =
  // 1152 with 576 as its half. The scale is a separate figure: 1.2 goes with 1600, though that is
  // 1.25 times 1280.
  const Case cases[] = {
      {2400, 1080, 1.2f, {1600, 720}, {800, 720}},
      {1920, 1200, 1.3333334f, {1152, 720}, {576, 720}},
      {1024, 768, 1.3333333f, {960, 720}, {480, 720}},
      {1920, 1080, 1, {1280, 720}, {640, 720}},
  };
  for (const Case& c : cases) {
    screen::setResolution(c.width, c.height, screen::Mode::Windowed);
    auto* scaled = add<UIExFullScreenScale>("Scaled");
    const auto picture = [this](UIExFullScreenTexture::eControlSize size) {
      auto* widget = add<Sprite>("Picture");
      widget->object()->add<UIExFullScreenTexture>()->m_controlSize = size;
      return widget;
    };
    using Size = UIExFullScreenTexture::eControlSize;
    const Sprite *all = picture(Size::All), *half = picture(Size::WidthHalfAndHeight),
                 *wide = picture(Size::Width), *high = picture(Size::Height);
    frame();
    EXPECT_FLOAT_EQ(scaled->object()->scale().x, c.scale) << c.width;
    const auto size = [](const Widget* w) {
      return Vec2{static_cast<float>(w->width()), static_cast<float>(w->height())};
    };
    EXPECT_EQ(size(all), c.all) << c.width;
    EXPECT_EQ(size(half), c.half) << c.width;
    // One side follows the screen, the other keeps the 100 of a new sprite.
    EXPECT_EQ(size(wide), (Vec2{c.all.x, 100})) << c.width;
    EXPECT_EQ(size(high), (Vec2{100, 720})) << c.width;
  }
}

TEST_F(ScreenTest, FillsGrowToTheirTarget) {
  auto* picture = add<Sprite>("Gauge");
  auto* grower = picture->object()->add<UIExTimeFillAmount>();
  picture->setFill(0.8f);
  grower->SetFillAmountTime(0.5f);
  EXPECT_EQ(picture->fill(), 0.5f) << "less is reached at once";
  grower->time = 0.1f;
  grower->SetFillAmountTime(0.65f);
  grower->SetFillAmountTime(0.7f);  // in place of the first
  EXPECT_FLOAT_EQ(picture->fill(), 0.7f);
  grower->SetFillAmountTime(1);
  // The call itself already adds 0.1, from 0.7 to 0.8, and the rest comes while time passes.
  EXPECT_FLOAT_EQ(picture->fill(), 0.8f);
  wait(0.1f);
  EXPECT_EQ(picture->fill(), 1);
}

TEST_F(ScreenTest, MasksAreAsLargeAsTheInterface) {
  screen::setResolution(2400, 1080, screen::Mode::Windowed);
  auto* mask = create("Mask")->add<FMask>();
  Ref<RenderTexture> texture = RenderTexture::make(4, 4, false);
  // Without a camera and a root the call empties the reference it is given, so a second one is
  // needed to destroy the texture.
  const Ref<RenderTexture> old = texture;
  EXPECT_EQ(mask->SetViewMaskRoot(texture), Vec2{});
  EXPECT_FALSE(texture);
  destroy(old.get());

  auto* camera = create("Camera", mask->object())->add<Camera>();
  mask->object()->add<UIRoot>();
  const Vec2 size = mask->SetViewMaskRoot(texture);
  ASSERT_TRUE(texture);
  EXPECT_FLOAT_EQ(size.x / size.y, 2400.0f / 1080);
  EXPECT_EQ(texture->width(), toInt(size.x));
  EXPECT_EQ(camera->target.get(), texture.get());
  destroy(texture.get());
}

}  // namespace
