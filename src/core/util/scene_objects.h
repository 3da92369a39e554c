#pragma once
// Utility: places, layers and parts of scene objects, and where things of the world lie on the screen. What
// is missing makes an operation do nothing.

#include <string_view>

#include "core/prelude.h"
#include "core/util/layers.h"
#include "engine/render/camera.h"
#include "engine/render/texture.h"
#include "engine/ui/atlas.h"
#include "engine/ui/button.h"

namespace Utility {

// --- Place
void InitTransform(SceneObject* gObj, bool useLocalScale = false);  // true keeps the scale
void InitTransform(SceneObject* gObj, const Vec3& pos, const Quat& rot, const Vec3& scale);

// --- Layers
// Objects on `skipLayer`, and then those on TransparentFX too, stay where they are; -1 skips none. The shadow
// follows.
void SetLayer(SceneObject* gObj, Layer layer, bool recursively, Layer skipLayer = -1);
void ForceChangeTransparentFXLayer(SceneObject* gObj, Layer newLayer, bool recursively);
void ChangeLayersRecursively(SceneObject* trans, std::string_view name);
void ChangeLayersRecursively(SceneObject* trans, Layer layer);

// --- Screen. Pixels count from the lower left corner.
// Where the camera of a UI layer shows what the world's camera shows at `position`; z is 0.
Vec3 GetUIPosFrom3DPos(const Camera* worldCamera, Layer uiLayer, const Vec3& position);
Vec3 Get3DPos(const Camera* camera, const Vec3& v, float ditance);  // under a pixel, so far from the camera
Vec3 GetUIAbsoluteLocalPos(const Vec3& position);                   // as the camera of the UI sees it; z is 0
bool IsInJoystickArea(const Vec2& touchPos);                        // the corner of the virtual stick
inline bool IsInViewportPoint(float pos, float checkValueMin, float checkValueMax) {
  return checkValueMin <= pos && pos <= checkValueMax;
}
// In front of the camera, between the two limits from left to right.
bool IsInViewPort(const Vec3& viewPortPt, float checkValueMin, float checkValueMax);

// --- Parts
inline void SetActive(SceneObject* gObj, bool active) {
  if (gObj) gObj->setActive(active);
}
// A click calls the operation of that name, one that content may bind too, with this value.
void AddOnClickEvent(Component* target, Button* btn, std::string_view method, const OperationArgument& value);
Texture* ConvertSpriteToTexture(const Atlas* atlas, std::string_view sprite);  // the caller destroys it
void RefreshUIAnchor();  // after the screen or the interface has changed its shape

template <class T>
T* GetComponentInChildrenByName(const SceneObject* parent, std::string_view componentName) {
  if (!parent) return nullptr;
  for (T* component : parent->getAllInChildren<T>())
    if (component->object()->name == componentName) return component;
  return nullptr;
}

}  // namespace Utility
