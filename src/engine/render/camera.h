#pragma once
// Camera: draws the objects of its layers, to the screen or into a texture.
//
// Screen points are pixels from the lower left corner; viewport points run from (0, 0) to (1, 1) over the
// camera's picture, with z the distance from the camera. A point whose z is 0 or less lies behind the camera
// and comes out mirrored: it isn't visible, and nothing is placed by it. Cameras draw in the order of their
// depth.

#include <array>
#include <vector>

#include "engine/math/math.h"
#include "engine/object/component.h"
#include "engine/render/texture.h"

namespace engine {

class Camera : public Component {
  CLASS(Camera, Component)

  NESTED_ENUM(ClearMode, int32_t, Color, Depth, Nothing)

  float depth = 0;
  std::vector<int32_t> layers;  // numbers of the layers it draws; empty for all
  bool orthographic = false;
  float size = 1;          // half the height of an orthographic picture, in world units
  float fieldOfView = 60;  // degrees, from top to bottom
  float nearPlane = 0.3f;
  float farPlane = 1000;
  ClearMode clear = ClearMode::Color;
  Color background{0, 0, 0, 1};
  Ref<RenderTexture> target;  // none: the screen. It is emptied when the camera is hidden
  bool fog = true;            // whether things fade into the scene's fog
  bool culls = true;          // leaves out at once what lies outside of its picture

  bool draws(int32_t layer) const;
  // To change the layers while the game runs: as bits, so that a camera without any layer left draws nothing.
  uint32_t layerMask() const;
  void setLayerMask(uint32_t mask);
  void showLayer(int32_t layer, bool shown);
  void restoreLayers();  // those that it had when it was made

  Vec2 pixelSize() const;  // of its picture
  float aspect() const { return pixelSize().x / pixelSize().y; }

  Vec3 worldToViewport(const Vec3& p) const;
  Vec3 viewportToWorld(const Vec3& p) const;
  Vec3 worldToScreen(const Vec3& p) const;
  Vec3 screenToWorld(const Vec3& p) const;

  void render();  // now, whatever the order of the frame; also while it is hidden

  static Camera* main();  // the first shown one on an object tagged "MainCamera"; may be missing
  static Camera* ofLayer(int32_t layer);  // the first shown one that draws the layer
  static std::vector<Camera*> inOrder();  // all shown ones by depth

  // --- For the drawing code
  // From the world to the picture, column by column, with y turned over.
  std::array<float, 16> matrix() const;
  // Something that draws into every camera's picture, lower orders first: the user interface is at 100.
  using Painter = void (*)(const Camera& camera);
  static bool addPainter(int32_t order, Painter painter);

  void onCreated() override;
  void onShown() override;
  void onHidden() override;

 private:
  std::vector<int32_t> firstLayers_;
  Ref<Texture> contentsTarget_;

 public:
  FIELDS(depth, layers, orthographic, size, fieldOfView, nearPlane, farPlane, clear, background, fog, culls,
         (contentsTarget_, "target"))
};

}  // namespace engine
