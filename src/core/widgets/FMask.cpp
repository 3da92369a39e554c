/*
 * Fits the object's UIRoot to the screen and points a camera below it at a texture;
 * SetViewMaskRoot does so twice, first without a texture, so that the fit is set before the size
 * is read.
 */
#include "core/widgets/FMask.h"

#include "core/AppMgr.h"
#include "core/widgets/screen_fit.h"

REGISTER_CLASS(FMask)

void FMask::SetMaskRoot(RenderTexture* texture) {
  if (UIRoot* root = get<UIRoot>()) {
    const AppMgr* app = AppMgr::Instance();
    root->setFit(true, app && app->WideScreen);
  }
  maskCam_ = getInChildren<Camera>();
  if (maskCam_) maskCam_->target = texture;
}

Vec2 FMask::SetViewMaskRoot(Ref<RenderTexture>& texture) {
  texture = nullptr;
  const UIRoot* root = get<UIRoot>();
  if (!root) return {};
  SetMaskRoot(nullptr);
  const Vec2 size = ScreenInUnits(*root);
  texture = RenderTexture::make(toInt(size.x), toInt(size.y), /*withDepth=*/false);
  SetMaskRoot(texture);
  return size;
}
