/*
 * Draws the models that a camera sees, as a painter registered with Camera. One lasting Painter
 * does the work: it gathers the seen slots and the see-through things of other code, fills the
 * Picture block that the shaders share, and sends the rows of the models to the card. Then it
 * draws the shadow map, figures with their outlines, the stage, skies and at last see-through
 * things from far to near. paintApart() takes the same path for the objects below one top, over
 * depths that are cleared first. What it cost is counted in a shared variable on the way.
 */
#include "engine/model/model_painter.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <array>
#include <span>
#include <tuple>

#include "engine/model/clear_view.h"
#include "engine/model/fog.h"
#include "engine/model/light.h"
#include "engine/model/model_rows.h"
#include "engine/model/seen_models.h"
#include "engine/model/shadow.h"
#include "engine/model/shadow_map.h"
#include "engine/object/scene_object.h"
#include "engine/render/camera.h"
#include "engine/render/screen.h"
#include "engine/render/shader.h"
#include "engine/time/time.h"

namespace engine::modelPainter {

namespace {

constexpr int32_t kPainterOrder = 0;  // below the interface
constexpr size_t kMaxLamps = 16;      // as in stage.glsl
constexpr Color kShadowColor{0.05f, 0.06f, 0.17f, 0.42f};

Cost cost;

// A static inside a function exists from its first use, so add() works even while other files'
// statics are being initialised.
std::vector<Gather>& gatherers() {
  static std::vector<Gather> all;
  return all;
}

Vec4 with(const Vec3& v, float w) { return {v.x, v.y, v.z, w}; }
Vec3 rgb(const Color& color) { return {color.r, color.g, color.b}; }

// As common.glsl has it.
struct Picture {
  // sendPicture() copies this struct to the card as it lies in memory, so order and sizes must
  // match the block in the shader. It is made of groups of four floats throughout, 256 bytes in
  // all, which leaves no gaps to pad.
  std::array<float, 16> toPicture{}, toShadow{};
  Vec4 eye, right, up, forward, fog, fogRange, shadow, shown;

  Picture() = default;
  explicit Picture(const Camera& camera) {
    const SceneObject& object = *camera.object();
    const Fog* there = camera.fog ? Fog::present() : nullptr;
    const ClearView* view = object.get<ClearView>();
    const float half = halfHeight(camera, 1);
    toPicture = camera.matrix();
    // The fourth places carry numbers of their own: here 1 for an orthographic camera and 0
    // otherwise, then half the width and half the height of the view.
    eye = with(object.worldPosition(), camera.orthographic);
    right = with(object.right(), half * camera.aspect());
    up = with(object.up(), half);
    // The full height divided by the rows of pixels is what one pixel covers: a half of 0.5 and
    // 1000 rows give 0.001.
    forward = with(object.forward(), 2 * half / camera.pixelSize().y);
    if (there) fog = with(rgb(there->color), there->color.a);
    // Without fog the range is 0 to 1, so its two ends never coincide. The time starts over every
    // hour, since a float loses its fine steps as it grows: 3661 seconds become 61.
    fogRange = {there ? there->from : 0, there ? there->to : 1,
                static_cast<float>(std::fmod(time::now(), 3600.0))};
    if (view) shown = view->shown();
  }
};

// Draws one camera's models at a time, and keeps their memory on the card.
class Painter {
 public:
  void paint(const Camera& camera, const SceneObject* apart = nullptr);

 private:
  void fitDepths();
  void prepareCard();
  void aimShadows();
  void sendPicture();

  void drawShadows();
  void drawSky(const SeenSlot& sky);
  void drawSeeThrough();
  void drawWhole(std::span<const SeenSlot> slots);
  void drawSurfaces(std::span<const SeenSlot> slots);
  void drawOutlines(std::span<const SeenSlot> slots);
  void draw(std::span<const SeenSlot> alike, const Shader* shader);
  void lightStage(const SeenModel& model, const Shader& shader) const;
  template <class Draw>
  void forAlike(std::span<const SeenSlot> slots, Draw&& draw) const;

  // Set at the start of paint() and used by its helpers; it means nothing between paints.
  const Camera* camera_ = nullptr;
  SeenModels models_;
  ModelRows rows_;
  std::vector<SeeThrough> others_;
  Picture picture_;
  ShadowMap shadowMap_;
  uint32_t unshadowed_ = 0;  // a bit for each layer that no shadow falls on

  CardObject pictureBlock_{CardObject::Kind::Buffer};
  CardObject noCorners_{CardObject::Kind::VertexArray};
};

void Painter::paint(const Camera& camera, const SceneObject* apart) {
  camera_ = &camera;
  others_.clear();
  models_.gather(camera, apart);
  for (const Gather gather : gatherers()) gather(camera, apart, others_);
  // Leaves before anything is reset, so lastCost() still tells of the last paint that had
  // something to draw.
  if (models_.empty() && others_.empty()) return;

  cost = {};
  picture_ = Picture(camera);
  prepareCard();
  // Cleared depths put these objects in front of all that was drawn before, however near that was.
  if (apart) {
    if (camera.orthographic) fitDepths();
    glClear(GL_DEPTH_BUFFER_BIT);
  }
  rows_.send(models_.all(), *camera.object());
  // Aiming the shadows and fitting the depths both write into picture_, so they must come before
  // it is sent.
  aimShadows();
  sendPicture();

  glEnable(GL_DEPTH_TEST);
  // Equal depths must pass: drawWhole() draws the same surfaces twice, first for their depths and
  // then for their colours.
  glDepthFunc(GL_LEQUAL);
  // Expects colours already multiplied by their alpha. A surface with alpha 0.25 keeps 0.75 of
  // what is behind it, and one with alpha 0 just adds its light.
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  drawShadows();
  const std::span<const SeenSlot> solid = models_.solid();
  // Splits the list at the first slot that isn't a figure, so the figures must come first in
  // solid(); one behind a stage slot would get no outline.
  const auto stage =
      std::find_if(solid.begin(), solid.end(), [](const SeenSlot& slot) { return !slot.isFigure; });
  drawSurfaces({solid.begin(), stage});
  drawOutlines({solid.begin(), stage});
  drawSurfaces({stage, solid.end()});
  // Before the see-through things, which blend with whatever colour is already there.
  for (const SeenSlot& sky : models_.skies()) drawSky(sky);
  glEnable(GL_BLEND);
  drawSeeThrough();
  glDisable(GL_BLEND);
  glDisable(GL_DEPTH_TEST);
  glDisable(GL_CULL_FACE);
  glBindVertexArray(0);
}

// Spreads the depths over what there is, in place of the camera's planes.
void Painter::fitDepths() {
  const Vec3 eye = camera_->object()->worldPosition(), forward = camera_->object()->forward();
  float nearest = std::numeric_limits<float>::max(), farthest = std::numeric_limits<float>::lowest();
  for (const SeenModel& model : models_.all()) {
    // The distance along the view, give or take half the diagonal of the bounds, so the model fits
    // in however it is turned.
    const float middle = dot(model.bounds.center() - eye, forward), reach = length(model.bounds.size()) / 2;
    nearest = std::min(nearest, middle - reach);
    farthest = std::max(farthest, middle + reach);
  }
  for (const SeeThrough& other : others_) {
    nearest = std::min(nearest, other.distance - other.reach);
    farthest = std::max(farthest, other.distance + other.reach);
  }
  // Maps the nearest depth to -1 and the farthest to 1. From 4 to 8 the scale is 0.5, and a point
  // at 6 lands on 0. The lower limit avoids a division by zero when all lies at one depth.
  const float scale = 2 / std::max(farthest - nearest, 1e-3f);
  const std::array row{forward.x * scale, forward.y * scale, forward.z * scale,
                       -(dot(eye, forward) + nearest) * scale - 1};
  // Replaces the third row of a matrix stored by columns, the one that yields depth. A straight
  // line is enough because fitting is done for orthographic cameras alone, where no division by
  // distance follows.
  for (size_t i = 0; i < row.size(); ++i) picture_.toPicture[i * 4 + 2] = row[i];
}

// --- What the card must know

void Painter::prepareCard() {
  (camera_->target ? *camera_->target : screen::picture()).needDepth();
  // The objects on the card are made at the first paint and kept for later ones.
  if (pictureBlock_.name()) return;
  pictureBlock_.make();
  noCorners_.make();
}

void Painter::aimShadows() {
  // A shadow strength of 0 in w means no shadows; drawShadows() and lightStage() both go by it, so
  // leaving early below turns them off.
  picture_.shadow = {};
  const auto isStage = [](const SeenSlot& slot) { return slot.material->look()->program == "stage"; };
  const auto& solid = models_.solid();
  // The map is worth drawing only if something casts a shadow and a stage surface is there to
  // receive it.
  if (models_.casters().empty() || screen::qualityLevel() == 0 ||
      std::none_of(solid.begin(), solid.end(), isStage))
    return;

  std::vector<Bounds> figures;
  for (const SeenSlot& caster : models_.casters()) figures.push_back(models_.all()[caster.model].bounds);
  // There is one map and so one direction of light for all: the one at the first caster, on its
  // layer.
  const int32_t layer = models_.all()[models_.casters().front().model].layer;
  shadowMap_.aim(figures, -Lighting::at(figures.front().center(), layer, *camera_->object()).sun);
  picture_.toShadow = shadowMap_.matrix();
  // The fourth place of the fog's range is otherwise unused.
  picture_.fogRange.w = shadowMap_.softness();

  Color color = kShadowColor;
  unshadowed_ = 0;
  for (const Shadow* shadow : Shadow::shown()) {
    // Layer 3 sets bit 3, the value 8, which lightStage() tests for the model that it lights.
    for (const int32_t skipped : shadow->skippedLayers) unshadowed_ |= 1u << (skipped & 31);
    // If several shadows have a material, the last one decides. A colour with alpha 0 turns the
    // shadows off.
    if (shadow->material) color = shadow->material->color("_Color");
  }
  picture_.shadow = with(rgb(color), color.a);
}

void Painter::sendPicture() {
  glBindBuffer(GL_UNIFORM_BUFFER, pictureBlock_.name());
  glBufferData(GL_UNIFORM_BUFFER, sizeof picture_, &picture_, GL_STREAM_DRAW);
  glBindBufferBase(GL_UNIFORM_BUFFER, Shader::kPictureBlock, pictureBlock_.name());
}

void Painter::lightStage(const SeenModel& model, const Shader& shader) const {
  // The shift binds tighter than the &, so this picks the bit of the model's layer. It needs the
  // shader in use already, since glUniform calls go to the current program.
  glUniform1i(shader.places.shadowed, picture_.shadow.w > 0 && (unshadowed_ >> model.layer & 1) == 0);
  std::vector<Vec4> lamps;
  std::vector<Vec3> colors;
  for (const Light* lamp : Light::shown()) {
    // Once 16 lamps are taken the rest are left out, in the order of the list and not by distance.
    if (lamp->range <= 0 || !lamp->shinesOn(model.layer) || lamps.size() == kMaxLamps) continue;
    lamps.push_back(with(lamp->object()->worldPosition(), lamp->range));
    colors.push_back(rgb(lamp->color) * lamp->intensity);
  }
  const auto count = static_cast<GLsizei>(lamps.size());
  glUniform1i(shader.places.lampCount, count);
  // With no lamps there is no first element to point at below.
  if (count == 0) return;
  glUniform4fv(shader.places.lamps, count, &lamps[0].x);
  glUniform3fv(shader.places.lampColors, count, &colors[0].x);
}

// --- Drawing

// Cuts them into as few draws as can be: several figures that look the same are one.
template <class Draw>
void Painter::forAlike(std::span<const SeenSlot> slots, Draw&& draw) const {
  // alike() must return at least one slot from the front, or this would not end. Five slots of
  // which the first three match and then the last two make two draws.
  while (!slots.empty()) {
    const std::span<const SeenSlot> alike = rows_.alike(slots);
    draw(alike);
    slots = slots.subspan(alike.size());
  }
}

void Painter::draw(std::span<const SeenSlot> alike, const Shader* shader) {
  if (!shader) return;
  const SeenSlot& slot = alike.front();
  shader->use();
  // The first slot's material stands for the whole run, as alike() has put together what looks the
  // same.
  shader->take(*slot.material);
  // OpenGL gives -1 as the place of a uniform that a program lacks, so only programs that take
  // lamps get them.
  if (shader->places.lampCount >= 0) lightStage(models_.all()[slot.model], *shader);
  rows_.draw(alike, *shader);
  ++cost.draws;
  // A range of 300 indices drawn for 4 figures counts as 100 * 4 = 400 triangles.
  cost.triangles += static_cast<int32_t>(slot.range.count / 3 * alike.size());
}

void Painter::drawSurfaces(std::span<const SeenSlot> slots) {
  forAlike(slots, [this](std::span<const SeenSlot> alike) {
    const std::string& program = alike.front().material->look()->program;
    const bool isFlat = program == "unlit" || program == "glow";
    (isFlat ? glDisable : glEnable)(GL_CULL_FACE);
    draw(alike, Shader::find(program));
  });
}

void Painter::drawOutlines(std::span<const SeenSlot> slots) {
  glEnable(GL_CULL_FACE);
  // Only faces turned away are drawn, so the outline doesn't cover the front of the figure.
  glCullFace(GL_FRONT);
  forAlike(slots, [this](std::span<const SeenSlot> alike) {
    const Material& material = *alike.front().material;
    if (material.number("_Outline") > 0 && material.color("_OutlineColor").a > 0)
      draw(alike, Shader::find("outline"));
  });
  // drawSurfaces() switches culling on without saying which side, so it relies on this being put
  // back.
  glCullFace(GL_BACK);
}

void Painter::drawShadows() {
  if (picture_.shadow.w <= 0) return;
  shadowMap_.beginDrawing();
  // Both sides cast a shadow, so thin or open shapes leave no holes.
  glDisable(GL_CULL_FACE);
  forAlike(models_.casters(),
           [this](std::span<const SeenSlot> alike) { draw(alike, Shader::find("shadow")); });
  shadowMap_.endDrawing();
  glActiveTexture(GL_TEXTURE0 + Shader::kShadowUnit);
  glBindTexture(GL_TEXTURE_2D, shadowMap_.handle());
  // Back to unit 0, so that textures bound later without choosing a unit don't replace the shadow
  // map.
  glActiveTexture(GL_TEXTURE0);
}

void Painter::drawSky(const SeenSlot& sky) {
  const Shader* shader = Shader::find("sky");
  if (!shader) return;
  glDisable(GL_CULL_FACE);
  shader->use();
  shader->take(*sky.material);
  // The sky has no corners in memory, but a vertex array must still be bound to draw. The shader
  // places its one triangle from the number of the vertex.
  glBindVertexArray(noCorners_.name());
  glDrawArrays(GL_TRIANGLES, 0, 3);
  ++cost.draws;
  ++cost.triangles;
}

void Painter::drawSeeThrough() {
  // Lower queues come first and within a queue the farther thing: at distance 10 the key is (3000,
  // -10), which sorts before (3000, -2). The stable sort leaves equals in the order they were
  // gathered.
  const auto order = [](int32_t queue, float distance) { return std::tuple(queue, -distance); };
  std::stable_sort(others_.begin(), others_.end(), [&](const SeeThrough& a, const SeeThrough& b) {
    return order(a.queue, a.distance) < order(b.queue, b.distance);
  });
  auto other = others_.begin();
  // Merges the two lists: draws the other things up to the first that belongs behind the given
  // slot in the order, and remembers where it stopped. At equal keys the other thing is drawn
  // first. Null draws all that remain.
  const auto drawOthers = [&](const SeenSlot* until) {
    // Set on each call, because drawWhole() changes both in between.
    glDisable(GL_CULL_FACE);
    glDepthMask(GL_FALSE);
    for (; other != others_.end(); ++other) {
      if (until && order(until->material->queue, until->distance) < order(other->queue, other->distance))
        return;
      cost.triangles += other->draw(*camera_, other->thing);
      ++cost.draws;
    }
  };

  const std::vector<SeenSlot>& slots = models_.seeThrough();
  for (size_t first = 0, end; first < slots.size(); first = end) {
    const SeenSlot& slot = slots[first];
    // Collects neighbouring slots of one whole at the same distance and queue, so that drawWhole()
    // can settle their depths together. A slot without a whole is drawn by itself.
    const auto belongs = [&](const SeenSlot& next) {
      return slot.whole && next.whole == slot.whole && next.distance == slot.distance &&
             next.material->queue == slot.material->queue;
    };
    for (end = first + 1; end < slots.size() && belongs(slots[end]);) ++end;
    drawOthers(&slot);
    drawWhole({slots.data() + first, end - first});
  }
  drawOthers(nullptr);
  // Must be on again for the next paint: glClear() leaves the depths alone while writing them is
  // off.
  glDepthMask(GL_TRUE);
}

// The depths of a fading figure come first, so that of all its surfaces only the nearest one shows.
void Painter::drawWhole(std::span<const SeenSlot> slots) {
  const bool isFigure = slots.front().isFigure;
  glDepthMask(isFigure);
  if (isFigure &&
      std::any_of(slots.begin(), slots.end(), [](const SeenSlot& slot) { return slot.opacity < 1; })) {
    // This pass writes depths and no colours. In the next one just the nearest surface still
    // passes the depth test, so an arm in front of the body doesn't show the body through it.
    glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
    drawSurfaces(slots);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
  }
  drawSurfaces(slots);
  if (isFigure) drawOutlines(slots);
}

Painter& painter() {
  static Painter one;
  return one;
}

void paint(const Camera& camera) {
  // With nothing to show, not even the Painter is made.
  if (!Renderer::shown().empty() || !StillImage::all().empty() || !gatherers().empty())
    painter().paint(camera);
}
// Its initialiser registers paint() at program start; the value itself isn't needed.
[[maybe_unused]] const bool added = Camera::addPainter(kPainterOrder, paint);

}  // namespace

void setApart(const SceneObject& top, bool apart) { SeenModels::setApart(top, apart); }
const SceneObject* apartAbove(const SceneObject& object) { return SeenModels::apartAbove(&object); }

// Shares the Painter with the cameras' own paints, so lastCost() afterwards tells of this one if
// it drew anything.
void paintApart(const Camera& camera, const SceneObject& top) {
  if (!Renderer::shown().empty() || !gatherers().empty()) painter().paint(camera, &top);
}

// Returns true so that it can initialise a static, as with added above. Gatherers are called in
// the order they were added, at each paint.
bool add(Gather gather) {
  gatherers().push_back(gather);
  return true;
}

Cost lastCost() { return cost; }

}  // namespace engine::modelPainter
