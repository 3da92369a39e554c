/*
 * Converts points between world, viewport and pixels, builds the matrix for drawing, and runs the
 * registered painters over a camera's picture. Points and matrix share placeOf and halfExtent, so
 * a place worked out here agrees with what is drawn; a change to one side must reach the other.
 * Cameras enter a common list when shown and leave it when hidden, and main, ofLayer and inOrder
 * look only there.
 */
#include "engine/render/camera.h"

#include <epoxy/gl.h>

#include <algorithm>

#include "engine/base/log.h"
#include "engine/object/scene_object.h"
#include "engine/render/screen.h"

namespace engine {

REGISTER_CLASS(Camera)

namespace {

// An entry can have become empty, so each search tests it before use.
std::vector<Ref<Camera>> shownCameras;  // in the order of their showing

struct PainterEntry {
  int32_t order;
  Camera::Painter paint;
};
// Made at the first call, so painters can be added while other files' static variables are still
// being set up, in whatever order that happens.
std::vector<PainterEntry>& painters() {
  static std::vector<PainterEntry> all;
  return all;
}

// The camera shown earliest wins; depth plays no part.
template <class Test>
Camera* firstShown(Test&& test) {
  for (const Ref<Camera>& camera : shownCameras)
    if (camera && test(*camera)) return camera;
  return nullptr;
}

// Cameras have a place and a direction; the size of what holds them doesn't matter.
Affine placeOf(const Camera& camera) {
  // The scale is set to 1 so that z stays a distance in world units.
  const SceneObject& object = *camera.object();
  return Affine::of(object.worldPosition(), object.worldRotation(), {1, 1, 1});
}

// What lies in the plane of a point's distance, from the middle of the picture to its right and upper edge.
Vec2 halfExtent(const Camera& camera, float distance) {
  // Pi / 360 turns the full angle into half of it in radians: 60 degrees at distance 10 give
  // tan(30°) * 10, about 5.77. The clamp keeps the tangent off 0 and off infinity. A negative
  // distance gives a negative extent, which mirrors points behind a perspective camera.
  const float up = camera.orthographic
                       ? camera.size
                       : std::tan(clamp(camera.fieldOfView, 0.01f, 179.0f) * kPi / 360) * distance;
  return {up * camera.aspect(), up};
}

// For divisors: keeps the sign, so a point just behind the camera doesn't change sides.
float notZero(float v) { return std::abs(v) < 1e-6f ? std::copysign(1e-6f, v) : v; }

}  // namespace

bool Camera::draws(int32_t layer) const {
  return layers.empty() || std::find(layers.begin(), layers.end(), layer) != layers.end();
}

// Asks draws for each layer, so an empty list gives all bits; layers 0 and 3 give 9.
uint32_t Camera::layerMask() const {
  uint32_t mask = 0;
  for (int32_t layer = 0; layer < SceneObject::kLayerCount; ++layer)
    if (draws(layer)) mask |= 1u << layer;
  return mask;
}

void Camera::setLayerMask(uint32_t mask) {
  layers.clear();
  for (int32_t layer = 0; layer < SceneObject::kLayerCount; ++layer)
    if (mask >> layer & 1) layers.push_back(layer);
  if (layers.empty()) layers = {-1};  // an empty list would mean all of them
}

// Goes by way of the mask, since an empty list has no entry to remove: hiding layer 2 there writes
// out all the others. The range is tested first because a shift beyond the bits is undefined.
void Camera::showLayer(int32_t layer, bool shown) {
  if (layer < 0 || layer >= SceneObject::kLayerCount) return;
  const uint32_t bit = 1u << layer;
  setLayerMask(shown ? layerMask() | bit : layerMask() & ~bit);
}

void Camera::restoreLayers() { layers = firstLayers_; }

Vec2 Camera::pixelSize() const {
  const RenderTexture* into = target;
  return {static_cast<float>(into ? into->width() : screen::width()),
          static_cast<float>(into ? into->height() : screen::height())};
}

// --- Places

Vec3 Camera::worldToViewport(const Vec3& p) const {
  // In the camera's own space z is the distance ahead, which sets the size of the picture's plane.
  // With half a width of 4, x = 2 becomes (0.5 + 1) / 2 = 0.75.
  const Vec3 seen = placeOf(*this).inverse() * p;
  const Vec2 half = halfExtent(*this, seen.z);
  return {(seen.x / notZero(half.x) + 1) / 2, (seen.y / notZero(half.y) + 1) / 2, seen.z};
}

// Undoes worldToViewport for the same z: 0.75 gives 0.5 * 4 = 2. In perspective, z = 0 puts each
// point at the camera itself.
Vec3 Camera::viewportToWorld(const Vec3& p) const {
  const Vec2 half = halfExtent(*this, p.z);
  return placeOf(*this) * Vec3{(p.x * 2 - 1) * half.x, (p.y * 2 - 1) * half.y, p.z};
}

Vec3 Camera::worldToScreen(const Vec3& p) const {
  const Vec3 part = worldToViewport(p);
  return {part.x * pixelSize().x, part.y * pixelSize().y, part.z};
}

Vec3 Camera::screenToWorld(const Vec3& p) const {
  return viewportToWorld({p.x / pixelSize().x, p.y / pixelSize().y, p.z});
}

std::array<float, 16> Camera::matrix() const {
  const Affine view = placeOf(*this).inverse();
  // Distance 1 is enough: in perspective the division by w, which is z, brings the rest.
  const Vec2 half = halfExtent(*this, 1);
  const float across = 1 / notZero(half.x), up = -1 / notZero(half.y);  // rows from the top
  // With planes at 1 and 3, perspective has scale 2 and shift -3: z = 1 gives -1 / 1 and z = 3
  // gives 3 / 3. Orthographic has scale 1 and shift -2, for the same ends.
  const float depth = notZero(farPlane - nearPlane);
  // Distances z between the planes become -1 to 1 once divided by w.
  const float zScale = (orthographic ? 2 : farPlane + nearPlane) / depth;
  const float zShift = (orthographic ? -(farPlane + nearPlane) : -2 * farPlane * nearPlane) / depth;
  // `one` is 0 for the axes and 1 for the shift, so the depth shift is added once. The last entry
  // becomes w: z in perspective, a constant 1 otherwise.
  const auto column = [&](const Vec3& v, float one) {
    return std::array{v.x * across, v.y * up, v.z * zScale + one * zShift, orthographic ? one : v.z};
  };
  std::array<float, 16> all;
  auto at = all.begin();
  for (const auto& c : {column(view.x, 0), column(view.y, 0), column(view.z, 0), column(view.shift, 1)})
    at = std::copy(c.begin(), c.end(), at);
  return all;
}

// --- Drawing

bool Camera::addPainter(int32_t order, Painter painter) {
  // Goes in before the first higher order, so painters of the same order keep the order of their
  // adding.
  auto& all = painters();
  const auto after = [order](const PainterEntry& p) { return p.order > order; };
  all.insert(std::find_if(all.begin(), all.end(), after), {order, painter});
  return true;
}

void Camera::render() {
  const RenderTexture& picture = target ? *target : screen::picture();
  const uint32_t into = picture.target();
  if (!into) return;

  // A widget may ask another camera for its picture while this one draws.
  GLint outer = 0, outerView[4];
  glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &outer);
  glGetIntegerv(GL_VIEWPORT, outerView);
  glBindFramebuffer(GL_FRAMEBUFFER, into);
  glViewport(0, 0, picture.width(), picture.height());

  // The colour is multiplied by its alpha: red 1 at alpha 0.5 is cleared to 0.5.
  glClearColor(background.r * background.a, background.g * background.a, background.b * background.a,
               background.a);
  if (clear == ClearMode::Color) glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
  if (clear == ClearMode::Depth) glClear(GL_DEPTH_BUFFER_BIT);
  for (const PainterEntry& painter : painters()) painter.paint(*this);

  glBindFramebuffer(GL_FRAMEBUFFER, static_cast<uint32_t>(outer));
  glViewport(outerView[0], outerView[1], outerView[2], outerView[3]);
}

// --- All of them

void Camera::onCreated() {
  // restoreLayers goes back to this copy. A target set already is kept; a texture that can't be
  // drawn into leaves none, which means the screen.
  firstLayers_ = layers;
  if (!contentsTarget_ || target) return;
  target = dynamic_cast<RenderTexture*>(contentsTarget_.get());
  if (!target) log::warn("\"{0}\" is a finished picture, no camera can draw into it", contentsTarget_->name);
}
void Camera::onShown() { shownCameras.push_back(this); }
void Camera::onHidden() {
  if (target) target->clear();
  // Sweeps out entries that have become empty along with this one.
  std::erase_if(shownCameras, [this](const Ref<Camera>& camera) { return !camera || camera == this; });
}

Camera* Camera::main() {
  return firstShown([](const Camera& camera) { return camera.object()->tag == "MainCamera"; });
}

Camera* Camera::ofLayer(int32_t layer) {
  return firstShown([layer](const Camera& camera) { return camera.draws(layer); });
}

std::vector<Camera*> Camera::inOrder() {
  std::vector<Camera*> all;
  for (const Ref<Camera>& camera : shownCameras)
    if (camera) all.push_back(camera);
  // Stable, so cameras of equal depth draw in the order in which they were shown.
  std::stable_sort(all.begin(), all.end(),
                   [](const Camera* a, const Camera* b) { return a->depth < b->depth; });
  return all;
}

}  // namespace engine
