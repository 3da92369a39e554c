/*
 * Places scene objects, moves them between layers, and converts points between world, screen and
 * interface. The layer operations share withAllBelow, which walks the tree, and isLayer, which
 * turns away numbers out of range before they are set or shifted by. Missing objects, cameras or
 * pictures end a call quietly; an unknown name of a layer or an operation is logged.
 */
#include "core/util/scene_objects.h"

#include "engine/render/draw_target.h"
#include "engine/render/screen.h"
#include "engine/ui/anchor.h"
#include "engine/ui/root.h"

namespace Utility {

namespace {

const int32_t kTransparent = toNumber(eLayer::TransparentFX);

bool isLayer(Layer layer) { return layer.number >= 0 && layer.number < SceneObject::kLayerCount; }

// Parents come before their children. `visit` must not add or remove children, since the loop goes
// by index.
template <class Visit>
void withAllBelow(SceneObject& object, bool recursively, const Visit& visit) {
  visit(object);
  if (!recursively) return;
  for (size_t i = 0; i < object.childCount(); ++i) withAllBelow(*object.childAt(i), true, visit);
}

}  // namespace

void InitTransform(SceneObject* gObj, bool useLocalScale) {
  if (gObj) InitTransform(gObj, {}, {}, useLocalScale ? gObj->scale() : Vec3(1, 1, 1));
}

void InitTransform(SceneObject* gObj, const Vec3& pos, const Quat& rot, const Vec3& scale) {
  if (!gObj) return;
  gObj->setPosition(pos);
  gObj->setRotation(rot);
  gObj->setScale(scale);
}

void SetLayer(SceneObject* gObj, Layer layer, bool recursively, Layer skipLayer) {
  if (!gObj || !isLayer(layer)) return;
  const bool skips = isLayer(skipLayer);
  // Without a skip layer the mask is 0 and TransparentFX objects move too. The test also keeps -1
  // out of the shift.
  const uint32_t skipped = skips ? 1u << skipLayer.number | 1u << kTransparent : 0;
  withAllBelow(*gObj, recursively, [&](SceneObject& object) {
    if ((skipped >> object.layer() & 1) == 0) object.setLayer(layer.number);
    // A shadow is judged by its own mask, apart from the object's layer: it stays when that mask
    // shares a bit with the skipped layers.
    if (auto* shadow = object.getInChildren<DrawTarget>(); shadow && (shadow->layerMask & skipped) == 0)
      shadow->layerMask = 1u << layer.number;
  });
}

void ForceChangeTransparentFXLayer(SceneObject* gObj, Layer newLayer, bool recursively) {
  if (!gObj || !isLayer(newLayer)) return;
  withAllBelow(*gObj, recursively, [&](SceneObject& object) {
    if (object.layer() == kTransparent) object.setLayer(newLayer.number);
  });
}

void ChangeLayersRecursively(SceneObject* trans, std::string_view name) {
  if (const auto layer = enumValue<eLayer>(name))
    ChangeLayersRecursively(trans, *layer);
  else
    log::warn("There is no layer \"{0}\"", name);
}

// Unlike SetLayer, this skips nothing and leaves the masks of shadows as they are.
void ChangeLayersRecursively(SceneObject* trans, Layer layer) {
  if (trans && isLayer(layer))
    withAllBelow(*trans, true, [&](SceneObject& object) { object.setLayer(layer.number); });
}

// --- Screen

Vec3 GetUIPosFrom3DPos(const Camera* worldCamera, Layer uiLayer, const Vec3& position) {
  const Camera* uiCamera = Camera::ofLayer(uiLayer.number);
  if (!worldCamera || !uiCamera) return {};
  // The viewport's fractions are what both cameras share: a point shown at (0.5, 0.5) by the
  // world's camera lands in the middle of the UI camera's view. The inner xy drops the depth.
  return uiCamera->viewportToWorld(worldCamera->worldToViewport(position).xy()).xy();
}

Vec3 Get3DPos(const Camera* camera, const Vec3& v, float ditance) {
  return camera ? camera->screenToWorld({v.x, v.y, ditance}) : Vec3();
}

Vec3 GetUIAbsoluteLocalPos(const Vec3& position) {
  const Camera* camera = Camera::ofLayer(toNumber(eLayer::UI));
  return camera ? (camera->object()->toWorld().inverse() * position).xy() : Vec2();
}

bool IsInJoystickArea(const Vec2& touchPos) {
  // On a screen of 1920 by 1080 this is x up to 576 and y up to 486.
  return touchPos.x <= 0.3f * static_cast<float>(screen::width()) &&
         touchPos.y <= 0.45f * static_cast<float>(screen::height());
}

bool IsInViewPort(const Vec3& viewPortPt, float checkValueMin, float checkValueMax) {
  // The limits apply to x alone. Without the test of z, a point behind the camera could pass.
  return IsInViewportPoint(viewPortPt.x, checkValueMin, checkValueMax) &&
         IsInViewportPoint(viewPortPt.y, 0, 1) && viewPortPt.z > 0;
}

// --- Parts

void AddOnClickEvent(Component* target, Button* btn, std::string_view method,
                     const OperationArgument& value) {
  if (!target || !btn) return;
  // The name is looked up here, so a wrong one is logged now and not at the click.
  if (const OperationInfo* operation = target->classInfo().operation(method))
    btn->clicked.add(operation->bind(*target, value));
  else
    log::warn("{0} has no operation {1}", target->classInfo().name, method);
}

Texture* ConvertSpriteToTexture(const Atlas* atlas, std::string_view sprite) {
  // An unknown sprite and an atlas without a texture both give null, so callers must test the
  // result.
  const Atlas::Picture* picture = atlas ? atlas->find(sprite) : nullptr;
  if (!picture || !atlas->texture()) return nullptr;
  const Rect& pixels = picture->pixels;
  return Texture::make(cropped(atlas->texture()->pixels(), toInt(pixels.x), toInt(pixels.y),
                               toInt(pixels.width), toInt(pixels.height)));
}

void RefreshUIAnchor() {
  for (const UIRoot* root : UIRoot::all()) Fitted::layOutBelow(*root->object());
}

}  // namespace Utility
