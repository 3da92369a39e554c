#include "engine/model/model_painter.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <array>
#include <span>
#include <tuple>
#include <unordered_set>

#include "engine/model/fog.h"
#include "engine/model/light.h"
#include "engine/model/renderer.h"
#include "engine/model/shadow.h"
#include "engine/model/shadow_map.h"
#include "engine/object/scene_object.h"
#include "engine/render/camera.h"
#include "engine/render/screen.h"
#include "engine/render/shader.h"
#include "engine/time/time.h"

namespace engine::modelPainter {

namespace {

constexpr int32_t kPainterOrder = 0;        // below the interface
constexpr int32_t kFirstSeeThrough = 2500;  // of the queue's numbers
constexpr float kNearForm = 0.42f;  // part of the picture's height from which on a mesh shows its near form
constexpr size_t kMaxBones = 128;
constexpr size_t kMaxLamps = 16;
constexpr float kShadowReach = 30;  // metres from the camera
constexpr float kShadowDarkness = 0.42f;

Cost cost;

std::vector<Gather>& gatherers() {
  static std::vector<Gather> all;
  return all;
}

Vec4 with(const Vec3& v, float w) { return {v.x, v.y, v.z, w}; }
Vec3 rgb(const Color& color) { return {color.r, color.g, color.b}; }

struct Model {
  const Mesh* mesh;
  const std::vector<Affine>* pose;
  const std::vector<Ref<Material>>* materials;
  const SceneObject* object;  // none for an image that stands still
  int32_t layer;
  Bounds bounds;
  size_t bones = 0;  // where they begin in the card's memory
};

// One slot of a model.
struct Item {
  const Model* model;
  const Material* material;
  const Shader* shader;
  MeshData::Range range;
  float distance = 0;
  float opacity = 1;
  bool isFigure = false;
  const SceneObject* whole = nullptr;  // of a see-through figure: all of it, which is drawn together
};

const Material* materialOf(const Model& model, size_t slot) {
  const Material* material = (*model.materials)[std::min(slot, model.materials->size() - 1)];
  return material && material->look() ? material : nullptr;
}

bool isFigure(const Material& material) {
  const std::string& program = material.look()->program;
  return program == "figure" || program == "dissolve";
}

float opacityOf(const Material& material) { return material.has("_Color") ? material.color("_Color").a : 1; }

// What is drawn of a camera, and its memory.
class Painter {
 public:
  void paint(const Camera& camera);

 private:
  // As common.glsl has it.
  struct Picture {
    std::array<float, 16> toPicture{}, toShadow{};
    Vec4 eye, right, up, forward, fog, fogRange, shadow;
  };

  void look();
  void gather();
  void add(const Mesh* mesh, const std::vector<Affine>& pose, const std::vector<Ref<Material>>& materials,
           const SceneObject* object, int32_t layer);
  void addItems(const Model& model);
  bool isSeen(const Bounds& bounds) const;
  bool showsNearForm(const Bounds& bounds) const;
  const SceneObject* wholeOf(const SceneObject* object);

  void prepareCard();
  void sendBones();
  void sendPicture();

  bool throwsShadow(const Model& model) const;
  void aimShadows();
  void drawShadows();

  void light(const Item& item, const Shader& shader);
  void draw(const Item& item, const Shader& shader);
  void drawSurface(const Item& item);
  void drawOutline(const Item& item);
  void drawSky(const Item& item);
  void drawSolid();
  void drawSeeThrough();
  void drawWhole(std::span<const Item> items);

  const Camera* camera_ = nullptr;
  const SceneObject* eye_ = nullptr;
  Picture picture_;
  std::vector<Model> models_;
  std::vector<Item> solid_, seeThrough_, skies_, casters_;
  std::vector<SeeThrough> others_;
  std::unordered_set<const SceneObject*> skeletons_;
  std::vector<Vec4> boneRows_;
  ShadowMap shadowMap_;
  uint32_t unshadowed_ = 0;  // a bit for each layer that no shadow falls on

  uint32_t context_ = 0;
  int32_t alignment_ = 256;
  CardObject pictureBlock_{CardObject::Kind::Buffer};
  CardObject bonesBlock_{CardObject::Kind::Buffer};
  CardObject noCorners_{CardObject::Kind::VertexArray};
};

void Painter::paint(const Camera& camera) {
  camera_ = &camera;
  eye_ = camera.object();
  models_.clear();
  solid_.clear();
  seeThrough_.clear();
  skies_.clear();
  casters_.clear();
  others_.clear();
  skeletons_.clear();
  unshadowed_ = 0;
  gather();
  if (models_.empty() && others_.empty()) return;

  look();
  for (const Model& model : models_)
    if (!model.mesh || isSeen(model.bounds)) addItems(model);
  if (solid_.empty() && seeThrough_.empty() && skies_.empty() && others_.empty()) return;

  cost = {};
  prepareCard();
  sendBones();
  aimShadows();
  sendPicture();

  glEnable(GL_DEPTH_TEST);
  glDepthFunc(GL_LEQUAL);
  drawShadows();
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  drawSolid();
  for (const Item& sky : skies_) drawSky(sky);
  glEnable(GL_BLEND);
  drawSeeThrough();
  glDisable(GL_BLEND);
  glDisable(GL_DEPTH_TEST);
  glDisable(GL_CULL_FACE);
  glBindVertexArray(0);
}

// --- What is seen

void Painter::gather() {
  const uint32_t layers = camera_->layerMask();
  for (const Ref<Renderer>& renderer : Renderer::shown()) {
    const SceneObject* object = renderer ? renderer->object() : nullptr;
    if (object && layers >> object->layer() & 1)
      add(renderer->mesh, renderer->pose(), renderer->materials, object, object->layer());
  }
  if (!StillImage::all().empty() && camera_ == Camera::main())
    for (const StillImage* image : StillImage::all())
      add(image->mesh(), image->pose(), image->materials(), nullptr, 0);
  for (const Gather gather : gatherers()) gather(*camera_, others_);
}

void Painter::add(const Mesh* mesh, const std::vector<Affine>& pose,
                  const std::vector<Ref<Material>>& materials, const SceneObject* object, int32_t layer) {
  if (!materials.empty()) models_.push_back({mesh, &pose, &materials, object, layer, boundsOf(mesh, pose)});
}

void Painter::look() {
  const float half = camera_->orthographic ? camera_->size
                                           : std::tan(clamp(camera_->fieldOfView, 0.01f, 179.0f) * kPi / 360);
  const Fog* fog = camera_->fog ? Fog::present() : nullptr;
  picture_ = {.toPicture = camera_->matrix(),
              .eye = with(eye_->worldPosition(), camera_->orthographic),
              .right = with(eye_->right(), half * camera_->aspect()),
              .up = with(eye_->up(), half),
              .forward = with(eye_->forward(), 2 * half / camera_->pixelSize().y),
              .fog = fog ? with(rgb(fog->color), fog->color.a) : Vec4{},
              .fogRange = {fog ? fog->from : 0, fog ? fog->to : 1,
                           static_cast<float>(std::fmod(time::now(), 3600.0))}};
}

bool Painter::isSeen(const Bounds& bounds) const {
  if (bounds.empty()) return false;
  if (!camera_->culls) return true;
  const auto& m = picture_.toPicture;
  std::array<int, 6> outside{};  // corners beyond each side of the picture
  for (const float x : {bounds.min.x, bounds.max.x})
    for (const float y : {bounds.min.y, bounds.max.y})
      for (const float z : {bounds.min.z, bounds.max.z}) {
        const auto row = [&](size_t i) { return m[i] * x + m[i + 4] * y + m[i + 8] * z + m[i + 12]; };
        const float edge = row(3);
        for (size_t axis = 0; axis < 3; ++axis) {
          outside[axis * 2] += row(axis) < -edge;
          outside[axis * 2 + 1] += row(axis) > edge;
        }
      }
  return std::find(outside.begin(), outside.end(), 8) == outside.end();
}

bool Painter::showsNearForm(const Bounds& bounds) const {
  if (screen::qualityLevel() == 0) return false;
  const float distance = dot(bounds.center() - eye_->worldPosition(), eye_->forward());
  const float height = 2 * picture_.up.w * (camera_->orthographic ? 1 : std::max(distance, 0.1f));
  return length(bounds.size()) > height * kNearForm;
}

// The outermost object whose bones move meshes, or the object alone.
const SceneObject* Painter::wholeOf(const SceneObject* object) {
  if (skeletons_.empty())
    for (const Ref<Renderer>& renderer : Renderer::shown())
      if (renderer && renderer->classInfo().isA(SkinnedRenderer::staticClass()))
        skeletons_.insert(static_cast<const SkinnedRenderer&>(*renderer).skeletonRoot());
  const SceneObject* whole = object;
  for (; object; object = object->parent())
    if (skeletons_.contains(object)) whole = object;
  return whole;
}

void Painter::addItems(const Model& model) {
  const size_t slots = model.mesh ? model.mesh->slots().size() : 1;
  for (size_t slot = 0; slot < slots; ++slot) {
    const Material* material = materialOf(model, slot);
    if (!material) continue;
    const std::string& program = material->look()->program;
    Item item{&model, material, Shader::find(program)};
    if (!item.shader) continue;
    if (program == "sky") skies_.push_back(item);
    if (!model.mesh || program == "sky") continue;

    const MeshData::Slot& forms = model.mesh->slots()[slot];
    item.range = forms.battle.count == 0 || showsNearForm(model.bounds) ? forms.near : forms.battle;
    item.isFigure = isFigure(*material);
    item.opacity = opacityOf(*material);
    if (item.opacity <= 0 || item.range.count == 0) continue;
    Vec3 middle = model.bounds.center();
    const bool seeThrough = material->queue >= kFirstSeeThrough || (item.isFigure && item.opacity < 1);
    if (seeThrough && item.isFigure && model.object) {
      item.whole = wholeOf(model.object);
      middle = item.whole->worldPosition();
    }
    item.distance = dot(middle - eye_->worldPosition(), eye_->forward());
    (seeThrough ? seeThrough_ : solid_).push_back(item);
  }
}

// --- What the card needs to know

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
  for (Model& model : models_) {
    boneRows_.resize((boneRows_.size() + step - 1) / step * step);
    model.bones = boneRows_.size() * sizeof(Vec4);
    for (const Affine& bone : *model.pose)
      for (const auto axis : {&Vec3::x, &Vec3::y, &Vec3::z})
        boneRows_.push_back({bone.x.*axis, bone.y.*axis, bone.z.*axis, bone.shift.*axis});
  }
  boneRows_.resize(boneRows_.size() + kMaxBones * 3);  // each one's place is read as a whole block
  glBindBuffer(GL_UNIFORM_BUFFER, bonesBlock_.name());
  glBufferData(GL_UNIFORM_BUFFER, static_cast<GLsizeiptr>(boneRows_.size() * sizeof(Vec4)), boneRows_.data(),
               GL_STREAM_DRAW);
}

void Painter::sendPicture() {
  glBindBuffer(GL_UNIFORM_BUFFER, pictureBlock_.name());
  glBufferData(GL_UNIFORM_BUFFER, sizeof picture_, &picture_, GL_STREAM_DRAW);
  glBindBufferBase(GL_UNIFORM_BUFFER, Shader::kPictureBlock, pictureBlock_.name());
}

// --- Shadows

bool Painter::throwsShadow(const Model& model) const {
  if (!model.object || !model.mesh || model.bounds.empty()) return false;
  const Vec3 away = model.bounds.center() - eye_->worldPosition();
  if (length(away) > kShadowReach || dot(away, eye_->forward()) < -length(model.bounds.size())) return false;
  if (const auto* renderer = model.object->get<Renderer>(); renderer && renderer->castsShadow) return true;
  return std::any_of(Shadow::shown().begin(), Shadow::shown().end(),
                     [&](const Shadow* shadow) { return shadow->covers(*model.object); });
}

void Painter::aimShadows() {
  const auto isStage = [](const Item& item) { return item.material->look()->program == "stage"; };
  const Shader* shader = Shader::find("shadow");
  if (!shader || screen::qualityLevel() == 0 || std::none_of(solid_.begin(), solid_.end(), isStage)) return;

  std::vector<Bounds> figures;
  for (const Model& model : models_) {
    if (!throwsShadow(model)) continue;
    for (size_t slot = 0; slot < model.mesh->slots().size(); ++slot) {
      const Material* material = materialOf(model, slot);
      if (!material || !isFigure(*material) || opacityOf(*material) < 0.5f) continue;
      const MeshData::Slot& forms = model.mesh->slots()[slot];
      casters_.push_back({&model, material, shader, forms.battle.count ? forms.battle : forms.near});
      figures.push_back(model.bounds);
    }
  }
  if (casters_.empty()) return;
  const Model& first = *casters_.front().model;
  shadowMap_.aim(figures, -Lighting::at(first.bounds.center(), first.layer, *eye_).sun);
  picture_.toShadow = shadowMap_.matrix();
  picture_.shadow = {kShadowDarkness, shadowMap_.softness()};
  for (const Shadow* shadow : Shadow::shown())
    for (const int32_t layer : shadow->skippedLayers) unshadowed_ |= 1u << (layer & 31);
}

void Painter::drawShadows() {
  if (casters_.empty()) return;
  shadowMap_.beginDrawing();
  glDisable(GL_CULL_FACE);
  for (const Item& caster : casters_) draw(caster, *caster.shader);
  shadowMap_.endDrawing();
  glActiveTexture(GL_TEXTURE0 + Shader::kShadowUnit);
  glBindTexture(GL_TEXTURE_2D, shadowMap_.handle());
  glActiveTexture(GL_TEXTURE0);
}

// --- Drawing

void Painter::light(const Item& item, const Shader& shader) {
  const auto set = [](int32_t place, const Vec3& v) { glUniform3f(place, v.x, v.y, v.z); };
  const Vec3 middle = item.model->bounds.center();
  const int32_t layer = item.model->layer;
  const Lighting lighting = Lighting::at(middle, layer, *eye_);
  set(shader.places.sun, lighting.sun);
  set(shader.places.sunColor, lighting.sunColor);
  set(shader.places.lamp, lighting.lamp);
  set(shader.places.lampColor, lighting.lampColor);
  glUniform1i(shader.places.shadowed, !casters_.empty() && (unshadowed_ >> layer & 1) == 0);
  if (shader.places.lampCount < 0) return;

  std::vector<Vec4> lamps;
  std::vector<Vec3> colors;
  for (const Light* light : Light::shown()) {
    if (light->range <= 0 || !light->shinesOn(layer) || lamps.size() == kMaxLamps) continue;
    lamps.push_back(with(light->object()->worldPosition(), light->range));
    colors.push_back(rgb(light->color) * light->intensity);
  }
  const auto count = static_cast<GLsizei>(lamps.size());
  glUniform1i(shader.places.lampCount, count);
  if (count == 0) return;
  glUniform4fv(shader.places.lamps, count, &lamps[0].x);
  glUniform3fv(shader.places.lampColors, count, &colors[0].x);
}

void Painter::draw(const Item& item, const Shader& shader) {
  shader.use();
  shader.take(*item.material);
  if (shader.places.sun >= 0) light(item, shader);
  const Affine& place = item.model->pose->front();
  glFrontFace(dot(cross(place.x, place.y), place.z) < 0 ? GL_CW : GL_CCW);
  glBindBufferRange(GL_UNIFORM_BUFFER, Shader::kBonesBlock, bonesBlock_.name(),
                    static_cast<GLintptr>(item.model->bones), kMaxBones * 3 * sizeof(Vec4));
  glBindVertexArray(item.model->mesh->handle());
  glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(item.range.count), GL_UNSIGNED_INT,
                 reinterpret_cast<const void*>(size_t{item.range.first} * sizeof(uint32_t)));
  ++cost.draws;
  cost.triangles += static_cast<int32_t>(item.range.count / 3);
}

void Painter::drawSurface(const Item& item) {
  const std::string& program = item.material->look()->program;
  if (program == "unlit" || program == "glow")
    glDisable(GL_CULL_FACE);
  else
    glEnable(GL_CULL_FACE);
  draw(item, *item.shader);
}

void Painter::drawOutline(const Item& item) {
  const Shader* outline = item.isFigure ? Shader::find("outline") : nullptr;
  if (!outline || item.material->number("_Outline") <= 0 || item.material->color("_OutlineColor").a <= 0)
    return;
  glEnable(GL_CULL_FACE);
  glCullFace(GL_FRONT);
  draw(item, *outline);
  glCullFace(GL_BACK);
}

void Painter::drawSky(const Item& sky) {
  glDisable(GL_CULL_FACE);
  sky.shader->use();
  sky.shader->take(*sky.material);
  glBindVertexArray(noCorners_.name());
  glDrawArrays(GL_TRIANGLES, 0, 3);
  ++cost.draws;
  ++cost.triangles;
}

// Figures come first: they hide much of the stage, whose pixels then cost nothing.
void Painter::drawSolid() {
  const auto order = [](const Item& item) {
    return std::tuple(item.material->queue, !item.isFigure, item.shader, item.distance);
  };
  std::sort(solid_.begin(), solid_.end(), [&](const Item& a, const Item& b) { return order(a) < order(b); });
  for (const Item& item : solid_)
    if (item.isFigure) drawSurface(item);
  for (const Item& item : solid_) drawOutline(item);
  for (const Item& item : solid_)
    if (!item.isFigure) drawSurface(item);
}

void Painter::drawSeeThrough() {
  const auto order = [](const Item& item) {
    return std::tuple(item.material->queue, -item.distance, item.whole);
  };
  std::stable_sort(seeThrough_.begin(), seeThrough_.end(),
                   [&](const Item& a, const Item& b) { return order(a) < order(b); });
  std::stable_sort(others_.begin(), others_.end(), [](const SeeThrough& a, const SeeThrough& b) {
    return std::tuple(a.queue, -a.distance) < std::tuple(b.queue, -b.distance);
  });

  auto other = others_.begin();
  const auto drawOthers = [&](const Item* before) {
    for (; other != others_.end(); ++other) {
      if (before && std::tuple(before->material->queue, -before->distance) <=
                        std::tuple(other->queue, -other->distance))
        return;
      glDisable(GL_CULL_FACE);
      glDepthMask(GL_FALSE);
      other->draw(*camera_, other->thing);
    }
  };
  for (size_t i = 0; i < seeThrough_.size();) {
    const Item& item = seeThrough_[i];
    drawOthers(&item);
    size_t end = i + 1;
    while (item.whole && end < seeThrough_.size() && seeThrough_[end].whole == item.whole &&
           seeThrough_[end].material->queue == item.material->queue)
      ++end;
    drawWhole({seeThrough_.data() + i, end - i});
    i = end;
  }
  drawOthers(nullptr);
  glDepthMask(GL_TRUE);
}

// Depths come first, so that of all that lies one behind the other only the nearest shows.
void Painter::drawWhole(std::span<const Item> items) {
  const bool isFigure = items.front().isFigure;
  const bool fades =
      std::any_of(items.begin(), items.end(), [](const Item& item) { return item.opacity < 1; });
  const auto drawAll = [&] {
    for (const Item& item : items) drawSurface(item);
    for (const Item& item : items) drawOutline(item);
  };
  glDepthMask(isFigure);
  if (isFigure && fades) {
    glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
    drawAll();
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
  }
  drawAll();
}

// A widget may ask another camera for its picture while this one draws, but only above the models.
void paint(const Camera& camera) {
  if (Renderer::shown().empty() && StillImage::all().empty() && gatherers().empty()) return;
  static Painter painter;
  painter.paint(camera);
}
[[maybe_unused]] const bool added = Camera::addPainter(kPainterOrder, paint);

}  // namespace

Cost lastCost() { return cost; }

bool add(Gather gather) {
  gatherers().push_back(gather);
  return true;
}

}  // namespace engine::modelPainter
