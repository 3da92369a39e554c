#pragma once
// UiRenderer draws the widgets of a camera's layers.
//
// It walks the shown objects once, taking panel, opacity and clip regions down the tree, leaves out whatever
// can't be seen before it builds any shape, lets the others draw in their order, and sends all of it to the
// graphics card in as few lots as textures, blends and clip regions allow.

#include <array>
#include <cstdint>
#include <vector>

#include "engine/render/camera.h"
#include "engine/ui/canvas.h"

namespace engine {

class Panel;
class Widget;

class UiRenderer final : public Canvas {
 public:
  void build(const Camera& camera);  // needs no graphics card
  void draw() const;                 // what was built, into the picture that is being drawn

  size_t widgetCount() const { return shown_.size(); }
  size_t lotCount() const { return lots_.size(); }

  // --- Canvas, for the widget whose turn it is
  void triangles(Texture* texture, std::span<const CanvasVertex> vertices, std::span<const uint16_t> indices,
                 Blend blend) override;
  float pixelsPerUnit() const override;
  Vec2 snapped(Vec2 point) const override;

  static constexpr size_t kMaxRegions = 8;  // nested ones that are applied; the outermost give way

 private:
  struct Vertex {
    Vec3 position;  // in the world
    Vec2 uv;
    std::array<uint8_t, 4> color;
  };
  // One clip region for the shader: two rows that take a point of the world to the region's space around its
  // centre, then half its size and the width of its soft edges.
  struct Region {
    Vec4 x, y, shape;
  };
  // What holds for the widgets of a panel.
  struct Group {
    const Panel* panel = nullptr;
    uint32_t order = 0;
    bool shown = true;
    Rect window;  // of the picture, whose corners are (-1, -1) and (1, 1), that its widgets can reach
    uint32_t firstRegion = 0, regionCount = 0;
    mutable float rootPixels = -1;  // pixels of one unit of the interface; below 0 while unknown
  };
  struct Shown {
    uint64_t order;
    const Widget* widget;
    float alpha;
    uint32_t group;
  };
  struct Lot {
    Ref<const SceneObject> models;  // a group of them, and nothing else
    Ref<Texture> texture;
    Blend blend;
    Blur blur;
    uint32_t firstRegion, regionCount;
    uint32_t firstIndex, indexCount;
  };
  // Where the points of an object's plane come to lie in the picture, as (x, y, z, w) of the shader.
  struct Plane {
    Vec4 shift, x, y;
    Vec4 operator*(Vec2 p) const { return shift + x * p.x + y * p.y; }
  };

  void visit(const SceneObject& object, float alpha, uint32_t group);
  uint32_t addGroup(const Panel& panel, uint32_t outer);
  void addRegion(const Panel& panel, Group& group);
  Plane planeOf(const SceneObject& object) const;
  Rect extentOf(const Plane& plane, const Rect& rect) const;

  Ref<const Camera> camera_;
  bool orthographic_ = false;
  std::array<float, 16> matrix_{};
  Vec2 halfPixels_;      // half the picture's size
  uint32_t layers_ = 0;  // a bit for each
  std::vector<Group> groups_;
  std::vector<Shown> shown_;

  // Of the widget that draws now.
  const Group* group_ = nullptr;
  const SceneObject* object_ = nullptr;
  Plane plane_;

  std::vector<Vertex> vertices_;
  std::vector<uint32_t> indices_;
  std::vector<Region> regions_;
  std::vector<Lot> lots_;
};

}  // namespace engine
