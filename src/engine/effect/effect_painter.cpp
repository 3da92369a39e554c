// Draws the parts of effects among the see-through things of the scene: one lot for each effect and picture,
// from one buffer that all of them share.

#include <epoxy/gl.h>

#include <algorithm>
#include <cstddef>

#include "engine/effect/effect_canvas.h"
#include "engine/effect/particle_system.h"
#include "engine/model/model_painter.h"
#include "engine/model/seen_models.h"
#include "engine/object/scene_object.h"
#include "engine/render/camera.h"
#include "engine/render/graphics.h"
#include "engine/render/shader.h"

namespace engine {

namespace {

using Corner = EffectCanvas::Corner;

// Works for one camera at a time. gather() fills the canvas and the lots and hands out pointers to
// those lots, and drawLot() draws one of them later by its pointer. The next gather() clears the
// lots, so whatever was handed out before must be drawn by then.
class EffectPainter {
 public:
  void gather(const Camera& camera, const SceneObject* apart, std::vector<modelPainter::SeeThrough>& into);

 private:
  struct Lot {
    const SceneObject* effect;
    Texture* texture;
    int32_t queue;
    size_t firstIndex, indexCount;
  };
  static int32_t drawLot(const Camera& camera, const void* lot);
  void prepareCard();
  void send();

  EffectCanvas canvas_;
  std::vector<Lot> lots_;
  // False after each gather(): the first lot drawn sends the corners and indices of all lots, and
  // the later ones find them on the card.
  bool isSent_ = false;
  CardObject array_{CardObject::Kind::VertexArray};
  CardObject corners_{CardObject::Kind::Buffer};
  CardObject indices_{CardObject::Kind::Buffer};
};

EffectPainter& painter() {
  static EffectPainter one;
  return one;
}

// What is drawn together: all below the topmost particle system, else below one parent.
const SceneObject* effectOf(const EffectPart& part) {
  // A part without a parent stands for itself. The loop runs on up to the root, so an outer system
  // replaces an inner one.
  const SceneObject* effect = part.object()->parent() ? part.object()->parent() : part.object();
  for (const SceneObject* o = part.object(); o; o = o->parent())
    if (o->get<ParticleSystem>()) effect = o;
  return effect;
}

bool sees(const Camera& camera, const Vec3& place, float reach) {
  // Parts that don't override reach() give infinity and pass untested.
  if (!camera.culls || std::isinf(reach)) return true;
  const SceneObject& eye = *camera.object();
  const Vec3 way = place - eye.worldPosition();
  const float distance = dot(way, eye.forward());
  if (!camera.orthographic && (distance < -reach || distance - reach > camera.farPlane)) return false;
  // A ball whose middle lies behind the eye may still reach into the picture, so its distance
  // counts as 0 here.
  const float high = halfHeight(camera, std::max(distance, 0.0f)), wide = high * camera.aspect();
  // The sides of the picture lean outward, so a ball beside it reaches in from farther away.
  const auto slope = [&](float half) {
    // Where the picture is as high by half as it is far, lean is 1, and a ball of reach 1 counts
    // up to 1.41 beyond the edge. The cap keeps the factor near 10 close to the eye.
    const float lean = camera.orthographic ? 0 : half / std::max(distance, 1e-3f);
    return half + reach * std::sqrt(1 + std::min(lean * lean, 100.0f));
  };
  return std::abs(dot(way, eye.up())) < slope(high) && std::abs(dot(way, eye.right())) < slope(wide);
}

void EffectPainter::gather(const Camera& camera, const SceneObject* apart,
                           std::vector<modelPainter::SeeThrough>& into) {
  lots_.clear();
  isSent_ = false;
  if (EffectPart::shown().empty()) return;
  canvas_.lookFrom(camera);
  const uint32_t layers = camera.layerMask();
  for (const EffectPart* part : EffectPart::shown()) {
    const SceneObject& object = *part->object();
    // Bit n of the mask stands for layer n, so layer 5 needs the bit of value 32.
    if ((layers >> object.layer() & 1) == 0 || modelPainter::apartAbove(object) != apart) continue;
    if (!sees(camera, object.worldPosition(), part->reach())) continue;
    canvas_.take(*part);
    const size_t first = canvas_.indices().size();
    part->draw(canvas_);
    const size_t count = canvas_.indices().size() - first;
    if (count == 0) continue;
    const SceneObject* effect = effectOf(*part);
    const Lot* last = lots_.empty() ? nullptr : &lots_.back();
    // A lot is one unbroken run of indices, so a part can join only the lot before it: 6 indices
    // and then 12 become one lot of 18. The blend isn't compared because the corners carry it in
    // `adds`.
    if (last && last->effect == effect && last->texture == canvas_.texture() && last->queue == part->queue)
      lots_.back().indexCount += count;
    else
      lots_.push_back({effect, canvas_.texture(), part->queue, first, count});
  }

  const Vec3 eye = camera.object()->worldPosition(), forward = camera.object()->forward();
  // Needs a loop of its own: while lots are still being added, the vector may move them, and the
  // pointers handed out here would dangle.
  for (const Lot& lot : lots_) {
    const float distance = dot(lot.effect->worldPosition() - eye, forward);
    float reach = 0;
    // Without `apart` the reach stays 0 and no corner is looked at. Otherwise it is the greatest
    // depth by which a corner lies before or behind the effect's place.
    for (size_t i = 0; apart && i < lot.indexCount; ++i) {
      const Corner& corner = canvas_.corners()[canvas_.indices()[lot.firstIndex + i]];
      reach = std::max(reach, std::abs(dot(corner.place - eye, forward) - distance));
    }
    into.push_back({lot.queue, distance, reach, &EffectPainter::drawLot, &lot});
  }
}

// --- On the graphics card

void EffectPainter::prepareCard() {
  // Runs once, at the first draw. The vertex array remembers the index buffer and where the
  // numbers lie, so later draws bind just the array.
  if (array_.name()) return;
  const auto at = [](size_t offset) { return reinterpret_cast<const void*>(offset); };
  const auto numbers = [&](GLuint place, GLint count, GLenum type, size_t offset) {
    glEnableVertexAttribArray(place);
    // Whole numbers are scaled to 0 to 1 on the way in: a byte of 255 and a uv of 65535 both
    // arrive as 1.
    glVertexAttribPointer(place, count, type, type != GL_FLOAT, sizeof(Corner), at(offset));
  };
  glBindVertexArray(array_.make());
  glBindBuffer(GL_ARRAY_BUFFER, corners_.make());
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices_.make());
  // The same places as in render/shaders/common.glsl.
  numbers(0, 3, GL_FLOAT, offsetof(Corner, place));
  numbers(2, 4, GL_UNSIGNED_BYTE, offsetof(Corner, color));
  numbers(4, 4, GL_UNSIGNED_BYTE, offsetof(Corner, adds));
  numbers(6, 2, GL_UNSIGNED_SHORT, offsetof(Corner, uv));
}

void EffectPainter::send() {
  const auto fill = [](GLenum buffer, const auto& with) {
    glBufferData(buffer, static_cast<GLsizeiptr>(with.size() * sizeof with[0]), with.data(), GL_STREAM_DRAW);
  };
  // The vertex array must be bound already, as the index buffer is reached through it. The corner
  // buffer isn't part of that binding and is bound here.
  glBindBuffer(GL_ARRAY_BUFFER, corners_.name());
  fill(GL_ARRAY_BUFFER, canvas_.corners());
  fill(GL_ELEMENT_ARRAY_BUFFER, canvas_.indices());
  isSent_ = true;
}

int32_t EffectPainter::drawLot(const Camera&, const void* thing) {
  // One white pixel stands in for a missing picture, so that plain shapes go through the same
  // shader.
  static Texture* const plain = Texture::make({1, 1, {255, 255, 255, 255}});
  const Lot& lot = *static_cast<const Lot*>(thing);
  const Shader* shader = Shader::find("effect");
  const uint32_t texture = (lot.texture ? lot.texture : plain)->handle();
  // Counts as no triangles drawn while the shader or the picture isn't there.
  if (!shader || !texture) return 0;
  EffectPainter& own = painter();
  own.prepareCard();
  shader->use();
  glBindTexture(GL_TEXTURE_2D, texture);
  glBindVertexArray(own.array_.name());
  if (!own.isSent_) own.send();
  // The offset is in bytes: a lot that starts at index 30 begins at byte 120.
  glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(lot.indexCount), GL_UNSIGNED_INT,
                 reinterpret_cast<const void*>(lot.firstIndex * sizeof(uint32_t)));
  return static_cast<int32_t>(lot.indexCount / 3);
}

void gather(const Camera& camera, const SceneObject* apart, std::vector<modelPainter::SeeThrough>& into) {
  painter().gather(camera, apart, into);
}
// The value itself isn't used; initialising it is what registers gather() with the model painter.
[[maybe_unused]] const bool added = modelPainter::add(gather);

}  // namespace
}  // namespace engine
