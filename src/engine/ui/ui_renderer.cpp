/*
 * Draws the widgets that a camera sees. build walks the scenes, where visit passes opacity and the
 * panel's group down the tree and keeps the widgets that meet the window; it sorts them by panel
 * and depth and lets each draw itself. Their shapes arrive through triangles, which gathers them
 * into lots of equal texture, blend, blur and regions. draw then fills one buffer of vertices and
 * one of indices and issues a call for each lot, with model groups painted in between. While a
 * widget draws, group_, object_ and plane_ describe it, and the helpers rely on them.
 */
#include "engine/ui/ui_renderer.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cstddef>
#include <memory>

#include "engine/model/model_painter.h"
#include "engine/object/scenes.h"
#include "engine/ui/model_group.h"
#include "engine/ui/panel.h"
#include "engine/ui/root.h"
#include "engine/ui/widget.h"

namespace engine {

namespace {

constexpr int32_t kPainterOrder = 100;  // above the world
constexpr float kOverhang = 8;  // UI units that shapes may reach beyond their widget: outlines, shadows

// Clip coordinates, which run from -1 to 1 both ways.
constexpr Rect kWholePicture{-1, -1, 2, 2};

Rect overlap(const Rect& a, const Rect& b) {
  const float left = std::max(a.x, b.x), bottom = std::max(a.y, b.y);
  return {left, bottom, std::min(a.x + a.width, b.x + b.width) - left,
          std::min(a.y + a.height, b.y + b.height) - bottom};
}

bool meets(const Rect& a, const Rect& b) {
  const Rect shared = overlap(a, b);
  return shared.width > 0 && shared.height > 0;
}

Rect grown(const Rect& r, float by) { return {r.x - by, r.y - by, r.width + by * 2, r.height + by * 2}; }

// A white texel leaves the tint as it is, so plain shapes need no shader of their own.
Texture* plainWhite() {
  static Texture* const white = Texture::make({1, 1, {255, 255, 255, 255}});
  return white;
}

}  // namespace

// --- Which widgets are seen

void UiRenderer::build(const Camera& camera) {
  // Kept until draw, which paints model groups with it, so the camera must live that long.
  camera_ = &camera;
  orthographic_ = camera.orthographic;
  matrix_ = camera.matrix();
  halfPixels_ = camera.pixelSize() * 0.5f;
  layers_ = camera.layerMask();

  vertices_.clear();
  indices_.clear();
  regions_.clear();
  lots_.clear();
  shown_.clear();
  groups_.assign(1, {.window = kWholePicture});
  for (const Scene* scene : Lifecycle::allScenes())
    for (const SceneObject* top : scene->roots()) visit(*top, 1, 0);

  uint32_t order = 0;
  for (const Panel* panel : Panel::inOrder()) {
    ++order;
    const auto group =
        std::find_if(groups_.begin(), groups_.end(), [&](const Group& g) { return g.panel == panel; });
    if (group != groups_.end()) group->order = order;
  }
  // The panel's place fills the upper half, the depth the lower one, so depth decides only within
  // a panel. The sort is stable: equal widgets keep the order of the tree.
  for (Shown& shown : shown_) shown.order |= uint64_t{groups_[shown.group].order} << 32;
  std::stable_sort(shown_.begin(), shown_.end(),
                   [](const Shown& a, const Shown& b) { return a.order < b.order; });

  for (const Shown& shown : shown_) {
    if (!shown.widget->isShown()) continue;  // one that drew before hid it
    // The pointer holds because no group is added after the visits.
    group_ = &groups_[shown.group];
    object_ = shown.widget->object();
    if (shown.widget->classInfo().isA(ModelGroup::staticClass())) {
      lots_.push_back({.models = object_});
      continue;
    }
    plane_ = planeOf(*object_);
    // A blur that one widget set must not reach the next.
    blur = {};
    shown.widget->draw(*this, shown.widget->color().withAlpha(shown.alpha));
  }
}

// Opacity and group are passed by value, so they reach the children but not the siblings. All
// components are read before a widget is kept, so a panel also counts for widgets that stand
// before it on the same object. Only the first widget's own opacity counts.
void UiRenderer::visit(const SceneObject& object, float alpha, uint32_t group) {
  if (!object.active()) return;
  const Widget* first = nullptr;
  for (const auto& c : object.components()) {
    if (!c->isAlive()) continue;
    const ClassInfo& type = c->classInfo();
    if (type.isA(Panel::staticClass())) {
      const auto& panel = static_cast<const Panel&>(*c);
      alpha *= panel.alpha();
      group = addGroup(panel, group);
    } else if (!first && type.isA(Widget::staticClass())) {
      first = static_cast<const Widget*>(c.get());
      alpha *= first->alpha();
    }
  }
  if (alpha <= 0) return;  // nor can anything below it be seen

  const auto layer = static_cast<uint32_t>(object.layer());
  // Shifting by 32 or more is undefined, hence the test of the layer first.
  if (first && groups_[group].shown && layer < 32 && (layers_ >> layer & 1))
    for (const auto& c : object.components()) {
      if (!c->isAlive() || !c->isShown() || !c->classInfo().isA(Widget::staticClass())) continue;
      const auto* widget = static_cast<const Widget*>(c.get());
      const uint32_t depth = static_cast<uint32_t>(widget->depth()) ^ 0x80000000u;  // ordered without a sign
      if (meets(groups_[group].window, extentOf(planeOf(object), grown(widget->rect(), kOverhang))))
        shown_.push_back({depth, widget, alpha, group});
    }
  // Children are visited even if the layer or the panel leaves this object out, since they may
  // have others of their own.
  for (size_t i = 0; i < object.childCount(); ++i) visit(*object.childAt(i), alpha, group);
}

uint32_t UiRenderer::addGroup(const Panel& panel, uint32_t outer) {
  // A copy, so the window and regions of the outer panel carry over. The push below may move the
  // vector, so callers get an index.
  Group group = groups_[outer];
  group.panel = &panel;
  group.shown = panel.isShown();
  if (panel.clips()) addRegion(panel, group);
  groups_.push_back(group);
  return static_cast<uint32_t>(groups_.size() - 1);
}

void UiRenderer::addRegion(const Panel& panel, Group& group) {
  const Panel::Region clip = panel.finalClip();
  const Affine inside = panel.object()->toWorld().inverse();
  const Vec2 edge = panel.clipSoftness();

  // The regions of a group stand side by side, so those of the outer panel are repeated.
  const uint32_t kept = std::min<uint32_t>(group.regionCount, kMaxRegions - 1);
  // When there are too many, the outermost are dropped; the window was still overlapped with them.
  const uint32_t from = group.firstRegion + group.regionCount - kept;
  group.firstRegion = static_cast<uint32_t>(regions_.size());
  group.regionCount = kept + 1;
  for (uint32_t i = 0; i < kept; ++i) regions_.push_back(Region(regions_[from + i]));
  // Two rows of the inverse turn a world position into the panel's own x and y, counted from the
  // middle of the clip. Then come half its size and the soft edge, which the shader compares them
  // with.
  regions_.push_back({{inside.x.x, inside.y.x, inside.z.x, inside.shift.x - clip.x},
                      {inside.x.y, inside.y.y, inside.z.y, inside.shift.y - clip.y},
                      {clip.width * 0.5f, clip.height * 0.5f, edge.x, edge.y}});

  const Rect rect{clip.x - clip.width * 0.5f, clip.y - clip.height * 0.5f, clip.width, clip.height};
  group.window = overlap(group.window, extentOf(planeOf(*panel.object()), rect));
}

// Multiplies by the column-major matrix. The origin is a point (1) and the axes are directions
// (0), so a point of the widget lies at shift + x * px + y * py, before any division by w.
UiRenderer::Plane UiRenderer::planeOf(const SceneObject& object) const {
  const Affine& place = object.toWorld();
  const auto& m = matrix_;
  const auto seen = [&m](const Vec3& v, float one) {
    const auto row = [&](size_t i) { return m[i] * v.x + m[i + 4] * v.y + m[i + 8] * v.z + m[i + 12] * one; };
    return Vec4{row(0), row(1), row(2), row(3)};
  };
  return {seen(place.shift, 1), seen(place.x, 0), seen(place.y, 0)};
}

// The part of the picture around a rectangle; all of it where lines don't stay parallel.
Rect UiRenderer::extentOf(const Plane& plane, const Rect& rect) const {
  if (!orthographic_) return kWholePicture;
  const Vec4 middle = plane * rect.center();
  // Each axis adds its reach without its sign, so turned widgets fit too: turned by a right angle,
  // with |y.x| = 0.01, a rectangle of 200 by 50 is 0.5 wide.
  const float width = std::abs(plane.x.x) * rect.width + std::abs(plane.y.x) * rect.height;
  const float height = std::abs(plane.x.y) * rect.width + std::abs(plane.y.y) * rect.height;
  return {middle.x - width * 0.5f, middle.y - height * 0.5f, width, height};
}

// --- Their shapes

void UiRenderer::triangles(Texture* texture, std::span<const CanvasVertex> vertices,
                           std::span<const uint16_t> indices, Blend blend) {
  // Replaced before the comparison, so neighbouring plain shapes share a lot.
  if (!texture) texture = plainWhite();
  const auto fits = [&](const Lot& lot) {
    return lot.texture == texture && lot.blend == blend && lot.blur == blur &&
           lot.firstRegion == group_->firstRegion && lot.regionCount == group_->regionCount;
  };
  // Only the last lot can take more, since joining an earlier one would change what covers what.
  if (lots_.empty() || !fits(lots_.back()))
    lots_.push_back({nullptr, texture, blend, blur, group_->firstRegion, group_->regionCount,
                     static_cast<uint32_t>(indices_.size()), 0});
  lots_.back().indexCount += static_cast<uint32_t>(indices.size());

  const auto first = static_cast<uint32_t>(vertices_.size());
  // Indices count from the shape's own first vertex: with 400 vertices stored, 2 becomes 402.
  for (const uint16_t index : indices) indices_.push_back(first + index);
  const Affine& place = object_->toWorld();
  const auto byte = [](float part) { return static_cast<uint8_t>(clamp01(part) * 255 + 0.5f); };
  // Stored in world space, so one matrix serves all lots and the shader can test regions with the
  // same position.
  for (const CanvasVertex& v : vertices)
    vertices_.push_back({place.shift + place.x * v.position.x + place.y * v.position.y,
                         v.uv,
                         {byte(v.color.r), byte(v.color.g), byte(v.color.b), byte(v.color.a)}});
}

float UiRenderer::pixelsPerUnit() const {
  const float distance = std::max(plane_.shift.w, 1e-3f);
  const auto pixels = [&](const Vec4& axis) {
    return length(Vec2{axis.x * halfPixels_.x, axis.y * halfPixels_.y}) / distance;
  };
  const float exact = std::max(pixels(plane_.x), pixels(plane_.y));
  // Negative means not yet looked up; 0 means there is no root. A picture 1080 pixels high and an
  // active height of 720 give 1.5.
  if (group_->rootPixels < 0) {
    const UIRoot* root = UIRoot::of(*object_);
    group_->rootPixels = root ? halfPixels_.y * 2 / static_cast<float>(root->activeHeight()) : 0;
  }
  if (group_->rootPixels <= 0 || exact <= 0) return exact;

  // In steps, so that a text that grows or shrinks doesn't need new glyphs in every frame. Up to the next
  // step, because too many pixels look better than too few.
  const float steps = std::ceil(2 * std::log2(exact / group_->rootPixels) - 0.2f);
  // Each step is a factor of about 1.41. With rootPixels 1, an exact 1.5 gives 2 * 0.585 - 0.2 =
  // 0.97, so step 1 and 1.41; 1.6 gives 1.16, so step 2 and 2. The 0.2 lets a size up to about 7%
  // above a step stay on it.
  return group_->rootPixels * std::exp2(steps * 0.5f);
}

Vec2 UiRenderer::snapped(Vec2 point) const {
  const Vec4 &x = plane_.x, &y = plane_.y;
  // Pixel rows can be met only where the axes aren't turned, and snap divides by their lengths, so
  // neither may be 0.
  if (!orthographic_ || x.y != 0 || y.x != 0 || x.x == 0 || y.y == 0) return point;
  const auto snap = [](float at, float axis, float shift, float half) {
    // Goes to pixels, rounds, and takes the difference back to units: at pixel 10.3, with two
    // pixels to a unit, the point moves by -0.15.
    const float pixel = (shift + axis * at + 1) * half;
    return at + (std::round(pixel) - pixel) / (axis * half);
  };
  return {snap(point.x, x.x, plane_.shift.x, halfPixels_.x),
          snap(point.y, y.y, plane_.shift.y, halfPixels_.y)};
}

// --- On the graphics card

namespace {

constexpr const char* kVertexShader = R"(#version 330 core
uniform mat4 toPicture;
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 color;
out vec3 place;
out vec2 at;
out vec4 tint;
void main() {
  gl_Position = toPicture * vec4(position, 1);
  place = position;
  at = uv;
  tint = vec4(color.rgb * color.a, color.a);
})";

// Colours are multiplied by their opacity throughout.
constexpr const char* kFragmentShader = R"(#version 330 core
uniform sampler2D picture;
uniform bool dodges;
uniform float blur;   // pixels of the picture
uniform vec4 within;  // the least and the greatest place on it whose colours mix
uniform int regionCount;
uniform vec4 regions[24];  // three for each region: x, y, shape
in vec3 place;
in vec2 at;
in vec4 tint;
out vec4 color;
// The mean of a disc around the place, from a smaller version of the picture.
vec4 blurred() {
  const int kPoints = 32;
  const float kGoldenAngle = 2.3999632;
  vec2 pixel = 1 / vec2(textureSize(picture, 0));
  float version = log2(max(blur * 0.3, 1));
  vec2 edge = pixel * exp2(ceil(version)) * 0.5;
  vec4 sum = vec4(0);
  for (int i = 0; i < kPoints; ++i) {
    float angle = float(i) * kGoldenAngle, distance = sqrt((float(i) + 0.5) / float(kPoints));
    vec2 place = at + vec2(cos(angle), sin(angle)) * distance * blur * pixel;
    sum += textureLod(picture, clamp(place, within.xy + edge, within.zw - edge), version);
  }
  return sum / float(kPoints);
}
void main() {
  color = (blur > 0 ? blurred() : texture(picture, at)) * tint;
  if (dodges) color.rgb = min(color.rgb * color.a / max(color.a - color.rgb, 0.001), color.a);
  for (int i = 0; i < regionCount; ++i) {
    vec4 shape = regions[i * 3 + 2];
    vec2 inside = vec2(dot(regions[i * 3], vec4(place, 1)), dot(regions[i * 3 + 1], vec4(place, 1)));
    vec2 pixel = fwidth(inside);
    vec2 shown = clamp((shape.xy - abs(inside) + pixel * 0.5) / max(shape.zw, pixel), 0, 1);
    color *= shown.x * shown.y;
  }
})";

// What all pictures share on the card.
struct Card {
  uint32_t context = 0;
  uint32_t program = 0;
  GLint toPicture = 0, dodges = 0, blur = 0, within = 0, regionCount = 0, regions = 0;
  CardObject attributes{CardObject::Kind::VertexArray};
  CardObject vertices{CardObject::Kind::Buffer};
  CardObject indices{CardObject::Kind::Buffer};

  void make(GLsizei stride, size_t uv, size_t color) {
    context = graphics::context();
    program = graphics::buildProgram(kVertexShader, kFragmentShader);
    toPicture = glGetUniformLocation(program, "toPicture");
    dodges = glGetUniformLocation(program, "dodges");
    blur = glGetUniformLocation(program, "blur");
    within = glGetUniformLocation(program, "within");
    regionCount = glGetUniformLocation(program, "regionCount");
    regions = glGetUniformLocation(program, "regions");
    // Bound first, because the vertex array records the index buffer and the attribute pointers.
    glBindVertexArray(attributes.make());
    glBindBuffer(GL_ARRAY_BUFFER, vertices.make());
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices.make());
    glVertexAttribPointer(0, 3, GL_FLOAT, GL_FALSE, stride, nullptr);
    glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, stride, reinterpret_cast<const void*>(uv));
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, stride, reinterpret_cast<const void*>(color));
    for (const uint32_t attribute : {0u, 1u, 2u}) glEnableVertexAttribArray(attribute);
  }
};

// Source colours are already multiplied by their opacity, so Normal takes them whole. Add and
// Multiply leave the opacity of the picture alone. Multiply yields dst * (src + 1 - a), so a clear
// source changes nothing.
void setBlend(Blend blend) {
  switch (blend) {
    case Blend::Normal:
    case Blend::Dodge: glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA); break;
    case Blend::Add: glBlendFuncSeparate(GL_ONE, GL_ONE, GL_ZERO, GL_ONE); break;
    case Blend::Multiply: glBlendFuncSeparate(GL_DST_COLOR, GL_ONE_MINUS_SRC_ALPHA, GL_ZERO, GL_ONE); break;
  }
}

template <class T>
void fill(GLenum buffer, const std::vector<T>& with) {
  glBufferData(buffer, static_cast<GLsizeiptr>(with.size() * sizeof(T)), with.data(), GL_STREAM_DRAW);
}

}  // namespace

void UiRenderer::draw() const {
  if (lots_.empty() || !graphics::ready()) return;
  static Card card;
  if (card.context != graphics::context())
    card.make(sizeof(Vertex), offsetof(Vertex, uv), offsetof(Vertex, color));
  // make has stored the context, so a failed build isn't tried again until the context changes.
  if (!card.program) return;

  const auto begin = [] {
    glUseProgram(card.program);
    glBindVertexArray(card.attributes.name());
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glEnable(GL_DEPTH_CLAMP);  // the interface is flat: nothing of it is too near or too far
    glEnable(GL_BLEND);
  };
  begin();
  // The vertex array doesn't record this binding, unlike that of the indices, so fill needs it set
  // here.
  glBindBuffer(GL_ARRAY_BUFFER, card.vertices.name());
  fill(GL_ARRAY_BUFFER, vertices_);
  fill(GL_ELEMENT_ARRAY_BUFFER, indices_);
  glUniformMatrix4fv(card.toPicture, 1, GL_FALSE, matrix_.data());

  const Lot* before = nullptr;
  for (const Lot& lot : lots_) {
    if (lot.models && camera_) {
      glDisable(GL_DEPTH_CLAMP);
      modelPainter::paintApart(*camera_, *lot.models);
      // Painting models may leave other state behind, so begin sets it again, and clearing before
      // makes the next lot send blend, blur and regions once more.
      begin();
      before = nullptr;
    }
    const uint32_t texture = lot.texture ? lot.texture->handle() : 0;
    if (!texture) continue;  // a widget that drew later destroyed it, or there is nothing in it
    glBindTexture(GL_TEXTURE_2D, texture);
    if (!before || before->blend != lot.blend) {
      setBlend(lot.blend);
      glUniform1i(card.dodges, lot.blend == Blend::Dodge);
    }
    if (!before || before->blur != lot.blur) {
      const auto& [radius, least, most] = lot.blur;
      glUniform1f(card.blur, radius);
      glUniform4f(card.within, least.x, least.y, most.x, most.y);
    }
    if (!before || before->firstRegion != lot.firstRegion || before->regionCount != lot.regionCount) {
      // The shader's array holds 24 vectors, three for each region, so a lot may have eight at
      // most.
      glUniform1i(card.regionCount, static_cast<GLint>(lot.regionCount));
      if (lot.regionCount)
        glUniform4fv(card.regions, static_cast<GLsizei>(lot.regionCount * 3), &regions_[lot.firstRegion].x.x);
    }
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(lot.indexCount), GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(size_t{lot.firstIndex} * sizeof(uint32_t)));
    before = &lot;
  }
  glDisable(GL_DEPTH_CLAMP);
  glDisable(GL_BLEND);
}

// A widget may ask another camera for its picture while it draws, so each picture has a renderer of its own;
// they are kept for their memory.
static void paint(const Camera& camera) {
  static std::vector<std::unique_ptr<UiRenderer>> idle;
  std::unique_ptr<UiRenderer> renderer;
  if (idle.empty()) {
    renderer = std::make_unique<UiRenderer>();
  } else {
    // Taken out while in use, so a nested call finds another or makes one; the list grows only to
    // the deepest nesting.
    renderer = std::move(idle.back());
    idle.pop_back();
  }
  renderer->build(camera);
  renderer->draw();
  idle.push_back(std::move(renderer));
}
[[maybe_unused]] static const bool added = Camera::addPainter(kPainterOrder, paint);

}  // namespace engine
