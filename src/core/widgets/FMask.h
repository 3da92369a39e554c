#pragma once
// FMask: draws a part of the interface of its own into a texture, which another widget shows as a mask.

#include <vector>

#include "core/prelude.h"
#include "engine/render/camera.h"
#include "engine/ui/sprite.h"

class FMask : public Component {
  CLASS(FMask, Component)

  std::vector<Ref<ImageWidget>> kMaskList;  // for the screen that shows and places them
  FIELDS(kMaskList)

  void SetMaskRoot(RenderTexture* texture);
  // Draws into a new texture that is as large as the interface. Gives its size, or (0, 0) and no texture
  // where there is no UIRoot on the object. The caller destroys it.
  Vec2 SetViewMaskRoot(Ref<RenderTexture>& texture);

 private:
  Ref<Camera> maskCam_;
};
