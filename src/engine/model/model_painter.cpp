#include "engine/model/model_painter.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <array>
#include <span>
#include <tuple>

#include "engine/model/fog.h"
#include "engine/model/light.h"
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
constexpr size_t kMaxBones = 128;     // these two as in the shaders
constexpr size_t kMaxLamps = 16;
constexpr float kShadowDarkness = 0.42f;

Cost cost;

std::vector<Gather>& gatherers() {
  static std::vector<Gather> all;
  return all;
}

Vec4 with(const Vec3& v, float w) { return {v.x, v.y, v.z, w}; }
Vec3 rgb(const Color& color) { return {color.r, color.g, color.b}; }

// As common.glsl has it.
struct Picture {
  std::array<float, 16> toPicture{}, toShadow{};
  Vec4 eye, right, up, forward, fog, fogRange, shadow;

  Picture() = default;
  explicit Picture(const Camera& camera) {
    const SceneObject& object = *camera.object();
    const Fog* shown = camera.fog ? Fog::present() : nullptr;
    const float half = halfHeight(camera, 1);
    toPicture = camera.matrix();
    eye = with(object.worldPosition(), camera.orthographic);
    right = with(object.right(), half * camera.aspect());
    up = with(object.up(), half);
    forward = with(object.forward(), 2 * half / camera.pixelSize().y);
    if (shown) fog = with(rgb(shown->color), shown->color.a);
    fogRange = {shown ? shown->from : 0, shown ? shown->to : 1,
                static_cast<float>(std::fmod(time::now(), 3600.0))};
  }
};

// Draws one camera's models at a time, and keeps their memory on the card.
class Painter {
 public:
  void paint(const Camera& camera, const SceneObject* apart = nullptr);

 private:
  void fitDepths();
  void prepareCard();
  void sendBones();
  void aimShadows();
  void sendPicture();

  void drawShadows();
  void drawSky(const SeenSlot& sky);
  void drawSeeThrough();
  void drawWhole(std::span<const SeenSlot> slots);
  void drawSurface(const SeenSlot& slot);
  void drawOutline(const SeenSlot& slot);
  void draw(const SeenSlot& slot, const Shader* shader);
  void light(const SeenModel& model, const Shader& shader) const;

  const Camera* camera_ = nullptr;
  SeenModels models_;
  std::vector<SeeThrough> others_;
  Picture picture_;
  ShadowMap shadowMap_;
  uint32_t unshadowed_ = 0;         // a bit for each layer that no shadow falls on
  std::vector<Vec4> boneRows_;      // of all models
  std::vector<size_t> firstBones_;  // where those of each begin, in bytes

  uint32_t context_ = 0;
  int32_t alignment_ = 256;
  CardObject pictureBlock_{CardObject::Kind::Buffer};
  CardObject bonesBlock_{CardObject::Kind::Buffer};
  CardObject noCorners_{CardObject::Kind::VertexArray};
};

void Painter::paint(const Camera& camera, const SceneObject* apart) {
  camera_ = &camera;
  others_.clear();
  models_.gather(camera, apart);
  if (!apart)
    for (const Gather gather : gatherers()) gather(camera, others_);
  if (models_.empty() && others_.empty()) return;

  cost = {};
  picture_ = Picture(camera);
  prepareCard();
  if (apart) {
    if (camera.orthographic) fitDepths();
    glClear(GL_DEPTH_BUFFER_BIT);
  }
  sendBones();
  aimShadows();
  sendPicture();

  glEnable(GL_DEPTH_TEST);
  glDepthFunc(GL_LEQUAL);
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  drawShadows();
  const auto& solid = models_.solid();
  const auto stage =
      std::find_if(solid.begin(), solid.end(), [](const SeenSlot& slot) { return !slot.isFigure; });
  std::for_each(solid.begin(), stage, [this](const SeenSlot& figure) { drawSurface(figure); });
  std::for_each(solid.begin(), stage, [this](const SeenSlot& figure) { drawOutline(figure); });
  std::for_each(stage, solid.end(), [this](const SeenSlot& piece) { drawSurface(piece); });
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
    const float middle = dot(model.bounds.center() - eye, forward), reach = length(model.bounds.size()) / 2;
    nearest = std::min(nearest, middle - reach);
    farthest = std::max(farthest, middle + reach);
  }
  const float scale = 2 / std::max(farthest - nearest, 1e-3f);
  const std::array row{forward.x * scale, forward.y * scale, forward.z * scale,
                       -(dot(eye, forward) + nearest) * scale - 1};
  for (size_t i = 0; i < row.size(); ++i) picture_.toPicture[i * 4 + 2] = row[i];
}

// --- What the card must know

void Painter::prepareCard() {
  (camera_->target ? *camera_->target : screen::picture()).needDepth();
  if (context_ == graphics::context()) return;
  context_ = graphics::context();
  glGetIntegerv(GL_UNIFORM_BUFFER_OFFSET_ALIGNMENT, &alignment_);
  pictureBlock_.make();
  bonesBlock_.make();
  noCorners_.make();
}

void Painter::sendBones() {
  const size_t step = std::max<size_t>(static_cast<size_t>(alignment_) / sizeof(Vec4), 1);
  boneRows_.clear();
  firstBones_.clear();
  for (const SeenModel& model : models_.all()) {
    boneRows_.resize((boneRows_.size() + step - 1) / step * step);
    firstBones_.push_back(boneRows_.size() * sizeof(Vec4));
    for (const Affine& bone : *model.pose)
      for (const auto axis : {&Vec3::x, &Vec3::y, &Vec3::z})
        boneRows_.push_back({bone.x.*axis, bone.y.*axis, bone.z.*axis, bone.shift.*axis});
  }
  boneRows_.resize(boneRows_.size() + kMaxBones * 3);  // the last ones are read as a whole block, too
  glBindBuffer(GL_UNIFORM_BUFFER, bonesBlock_.name());
  glBufferData(GL_UNIFORM_BUFFER, static_cast<GLsizeiptr>(boneRows_.size() * sizeof(Vec4)), boneRows_.data(),
               GL_STREAM_DRAW);
}

void Painter::aimShadows() {
  picture_.shadow = {};
  const auto isStage = [](const SeenSlot& slot) { return slot.material->look()->program == "stage"; };
  const auto& solid = models_.solid();
  if (models_.casters().empty() || screen::qualityLevel() == 0 ||
      std::none_of(solid.begin(), solid.end(), isStage))
    return;

  std::vector<Bounds> figures;
  for (const SeenSlot& caster : models_.casters()) figures.push_back(models_.all()[caster.model].bounds);
  const int32_t layer = models_.all()[models_.casters().front().model].layer;
  shadowMap_.aim(figures, -Lighting::at(figures.front().center(), layer, *camera_->object()).sun);
  picture_.toShadow = shadowMap_.matrix();
  picture_.shadow = {kShadowDarkness, shadowMap_.softness()};
  unshadowed_ = 0;
  for (const Shadow* shadow : Shadow::shown())
    for (const int32_t skipped : shadow->skippedLayers) unshadowed_ |= 1u << (skipped & 31);
}

void Painter::sendPicture() {
  glBindBuffer(GL_UNIFORM_BUFFER, pictureBlock_.name());
  glBufferData(GL_UNIFORM_BUFFER, sizeof picture_, &picture_, GL_STREAM_DRAW);
  glBindBufferBase(GL_UNIFORM_BUFFER, Shader::kPictureBlock, pictureBlock_.name());
}

void Painter::light(const SeenModel& model, const Shader& shader) const {
  const auto set = [](int32_t place, const Vec3& v) { glUniform3f(place, v.x, v.y, v.z); };
  const Lighting lighting = Lighting::at(model.bounds.center(), model.layer, *camera_->object());
  set(shader.places.sun, lighting.sun);
  set(shader.places.sunColor, lighting.sunColor);
  set(shader.places.lamp, lighting.lamp);
  set(shader.places.lampColor, lighting.lampColor);
  glUniform1i(shader.places.shadowed, picture_.shadow.x > 0 && (unshadowed_ >> model.layer & 1) == 0);
  if (shader.places.lampCount < 0) return;

  std::vector<Vec4> lamps;
  std::vector<Vec3> colors;
  for (const Light* lamp : Light::shown()) {
    if (lamp->range <= 0 || !lamp->shinesOn(model.layer) || lamps.size() == kMaxLamps) continue;
    lamps.push_back(with(lamp->object()->worldPosition(), lamp->range));
    colors.push_back(rgb(lamp->color) * lamp->intensity);
  }
  const auto count = static_cast<GLsizei>(lamps.size());
  glUniform1i(shader.places.lampCount, count);
  if (count == 0) return;
  glUniform4fv(shader.places.lamps, count, &lamps[0].x);
  glUniform3fv(shader.places.lampColors, count, &colors[0].x);
}

// --- Drawing

void Painter::draw(const SeenSlot& slot, const Shader* shader) {
  if (!shader) return;
  const SeenModel& model = models_.all()[slot.model];
  const uint32_t mesh = model.mesh->handle();
  shader->use();
  shader->take(*slot.material);
  if (shader->places.sun >= 0) light(model, *shader);
  const Affine& place = model.pose->front();
  glFrontFace(dot(cross(place.x, place.y), place.z) < 0 ? GL_CW : GL_CCW);  // a mirrored one is inside out
  glBindBufferRange(GL_UNIFORM_BUFFER, Shader::kBonesBlock, bonesBlock_.name(),
                    static_cast<GLintptr>(firstBones_[slot.model]), kMaxBones * 3 * sizeof(Vec4));
  glBindVertexArray(mesh);
  glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(slot.range.count), GL_UNSIGNED_INT,
                 reinterpret_cast<const void*>(size_t{slot.range.first} * sizeof(uint32_t)));
  ++cost.draws;
  cost.triangles += static_cast<int32_t>(slot.range.count / 3);
}

void Painter::drawSurface(const SeenSlot& slot) {
  const std::string& program = slot.material->look()->program;
  const bool isFlat = program == "unlit" || program == "glow";
  (isFlat ? glDisable : glEnable)(GL_CULL_FACE);
  draw(slot, Shader::find(program));
}

void Painter::drawOutline(const SeenSlot& slot) {
  if (slot.material->number("_Outline") <= 0 || slot.material->color("_OutlineColor").a <= 0) return;
  glEnable(GL_CULL_FACE);
  glCullFace(GL_FRONT);
  draw(slot, Shader::find("outline"));
  glCullFace(GL_BACK);
}

void Painter::drawShadows() {
  if (picture_.shadow.x <= 0) return;
  shadowMap_.beginDrawing();
  glDisable(GL_CULL_FACE);
  for (const SeenSlot& caster : models_.casters()) draw(caster, Shader::find("shadow"));
  shadowMap_.endDrawing();
  glActiveTexture(GL_TEXTURE0 + Shader::kShadowUnit);
  glBindTexture(GL_TEXTURE_2D, shadowMap_.handle());
  glActiveTexture(GL_TEXTURE0);
}

void Painter::drawSky(const SeenSlot& sky) {
  const Shader* shader = Shader::find("sky");
  if (!shader) return;
  glDisable(GL_CULL_FACE);
  shader->use();
  shader->take(*sky.material);
  glBindVertexArray(noCorners_.name());
  glDrawArrays(GL_TRIANGLES, 0, 3);
  ++cost.draws;
  ++cost.triangles;
}

void Painter::drawSeeThrough() {
  const auto order = [](int32_t queue, float distance) { return std::tuple(queue, -distance); };
  std::stable_sort(others_.begin(), others_.end(), [&](const SeeThrough& a, const SeeThrough& b) {
    return order(a.queue, a.distance) < order(b.queue, b.distance);
  });
  auto other = others_.begin();
  const auto drawOthers = [&](const SeenSlot* until) {
    glDisable(GL_CULL_FACE);
    glDepthMask(GL_FALSE);
    for (; other != others_.end(); ++other) {
      if (until && order(until->material->queue, until->distance) < order(other->queue, other->distance))
        return;
      other->draw(*camera_, other->thing);
    }
  };

  const std::vector<SeenSlot>& slots = models_.seeThrough();
  for (size_t first = 0, end; first < slots.size(); first = end) {
    const SeenSlot& slot = slots[first];
    const auto belongs = [&](const SeenSlot& next) {
      return slot.whole && next.whole == slot.whole && next.material->queue == slot.material->queue;
    };
    for (end = first + 1; end < slots.size() && belongs(slots[end]);) ++end;
    drawOthers(&slot);
    drawWhole({slots.data() + first, end - first});
  }
  drawOthers(nullptr);
  glDepthMask(GL_TRUE);
}

// The depths of a fading figure come first, so that of all its surfaces only the nearest one shows.
void Painter::drawWhole(std::span<const SeenSlot> slots) {
  const bool isFigure = slots.front().isFigure;
  const auto drawAll = [&] {
    for (const SeenSlot& slot : slots) drawSurface(slot);
    for (const SeenSlot& slot : slots)
      if (isFigure) drawOutline(slot);
  };
  glDepthMask(isFigure);
  if (isFigure &&
      std::any_of(slots.begin(), slots.end(), [](const SeenSlot& slot) { return slot.opacity < 1; })) {
    glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
    drawAll();
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
  }
  drawAll();
}

Painter& painter() {
  static Painter one;
  return one;
}

void paint(const Camera& camera) {
  if (!Renderer::shown().empty() || !StillImage::all().empty() || !gatherers().empty())
    painter().paint(camera);
}
[[maybe_unused]] const bool added = Camera::addPainter(kPainterOrder, paint);

}  // namespace

void setApart(const SceneObject& top, bool apart) { SeenModels::setApart(top, apart); }

void paintApart(const Camera& camera, const SceneObject& top) {
  if (!Renderer::shown().empty()) painter().paint(camera, &top);
}

bool add(Gather gather) {
  gatherers().push_back(gather);
  return true;
}

Cost lastCost() { return cost; }

}  // namespace engine::modelPainter
