/*
 * Fits objects to the shape of the screen once, in onStarted. One component scales its object by
 * the aspect ratio; the others size a picture in interface units, which ScreenInUnits derives from
 * the root's active height.
 */
#include "core/widgets/screen_fit.h"

#include "engine/render/screen.h"
#include "engine/ui/sprite.h"

REGISTER_CLASS(UIExFullScreenScale)
REGISTER_CLASS(UIExFullScreenTexture)
REGISTER_CLASS(UIExFullScreenTextureWidth)

Vec2 ScreenInUnits(const UIRoot& root) {
  const auto height = static_cast<float>(root.activeHeight());
  // Multiplied first: 800 units of a screen of 2400 x 1080 pixels are not to come out as a little more.
  return {static_cast<float>(screen::width()) * height / static_cast<float>(screen::height()), height};
}

void UIExFullScreenScale::onStarted() {
  const auto width = static_cast<float>(screen::width()), height = static_cast<float>(screen::height());
  const float aspect = width / height;
  if (aspect < 1.3f || (aspect >= 1.7f && aspect < 2)) return;
  // The product is 16:9 divided by the aspect: 2400 x 1080 gives 1 + (1 - 0.8) = 1.2, and 4:3
  // gives 0.67, which the factor 2 below turns into 1.33.
  sx = sy = 1 + (1 - height / 720 * (1280 / width));
  const float factor = aspect >= 2 ? 1 : aspect >= 1.6f ? 1.5f : 2;
  object()->setScale({factor * sx, factor * sy, 1});
}

void UIExFullScreenTexture::onStarted() {
  const UIRoot* root = UIRoot::of(*object());
  ImageWidget* widget = get<ImageWidget>();
  if (!root || !widget) return;
  const Vec2 size = ScreenInUnits(*root);
  if (m_controlSize != eControlSize::Height) widget->setWidth(toInt(size.x));
  if (m_controlSize == eControlSize::Width) return;
  widget->setHeight(root->activeHeight());
  // Rounded up, so that two halves cover an odd width: 801 becomes twice 401.
  if (m_controlSize == eControlSize::WidthHalfAndHeight) widget->setWidth(toInt(std::ceil(size.x * 0.5f)));
}
