/*
 * Lets a row of figures be looked at side by side: motions, faces, dresses, weapons, dyes and the
 * looks of their materials. Most changes go through ForEachMaterial or a loop over kFigures, so
 * they reach the whole row at once. weapons_ holds the weapons in the figures' hands, and both the
 * change of dress and the change of weapon rely on it. Dissolve and Trail are routines that spread
 * their work over frames.
 */
#include "dev/FigureGallery.h"

#include "core/util/scene_objects.h"
#include "engine/asset/assets.h"
#include "engine/model/animator.h"
#include "engine/model/model_painter.h"
#include "engine/render/camera.h"
#include "engine/time/time.h"

REGISTER_CLASS(UIFigureGallery)
SCREEN_LAYOUT(UIFigureGallery, {.scenes = {"FigureGallery"}})

template <class Change>
void UIFigureGallery::ForEachMaterial(Change&& change) {
  // Goes through slots, not distinct materials: one that several slots share is visited several
  // times, so a change must give the same result when repeated.
  for (const Figure& f : kFigures)
    if (f.figure)
      for (const Renderer* renderer : f.figure->getAllInChildren<Renderer>())
        for (const Ref<Material>& material : renderer->materials)
          if (material) change(*material);
}

void UIFigureGallery::onStarted() {
  // Each weapon goes to its own bone; without a figure, a weapon or that bone nothing is made.
  for (const Figure& f : kFigures)
    for (const auto& [weapon, bone] :
         {std::pair(f.weapon, "Bip001 Prop1"), std::pair(f.leftWeapon, "Bip001 Prop2")})
      if (SceneObject* hand = f.figure && weapon ? f.figure->findInTree(bone) : nullptr)
        weapons_.push_back(instantiate(weapon, hand));
  Play("Idle01");
}

void UIFigureGallery::onFrame() {
  const modelPainter::Cost cost = modelPainter::lastCost();
  kCost->setText(fillIn("{0} draws, {1:#,##0} triangles", cost.draws, cost.triangles));
  if (!turning_) return;
  // 45 degrees a second, so a full turn takes 8 seconds.
  for (const Figure& f : kFigures)
    if (f.figure) f.figure->turn({0, 45 * time::delta(), 0});
}

void UIFigureGallery::Play(const std::string& state) {
  for (const Figure& f : kFigures)
    if (auto* animator = f.figure ? f.figure->get<Animator>() : nullptr) animator->crossFade(state, 0.1f);
  // The chosen value follows the motion, as OnClick_Motion reads from it where to go on.
  kMotion->set(state, false);
}

void UIFigureGallery::OnClick_Motion() {
  // The first figure's controller provides the list of motions for the whole row.
  const auto* animator = kFigures.empty() ? nullptr : kFigures[0].figure->get<Animator>();
  if (!animator || !animator->controller || animator->controller->states.empty()) return;
  const std::vector<Controller::State>& states = animator->controller->states;
  const auto shown = std::ranges::find(states, kMotion->value(), &Controller::State::name);
  // The last state, or a value that is not among them, leads back to the first.
  Play(shown == states.end() || shown + 1 == states.end() ? states[0].name : shown[1].name);
}

void UIFigureGallery::OnChange_Motion() { Play(kMotion->value()); }

void UIFigureGallery::OnClick_Turn() { turning_ = !turning_; }

void UIFigureGallery::OnClick_Face() { face_ = (face_ + 1) % 4; }

// The figure in the other dress takes the place, the motion and the weapons of the one that goes.
void UIFigureGallery::OnClick_Dress() {
  // One counter serves figures with different numbers of dresses: at 3, a figure with two shows
  // its dress 1 and a figure with three its dress 0.
  ++dress_;
  for (Figure& f : kFigures) {
    if (!f.figure || f.dresses.empty()) continue;
    // Keeps hold of the old figure, as f.figure is overwritten in the next line.
    const Ref<SceneObject> old = f.figure;
    SceneObject* figure = f.figure = instantiate(f.dresses[dress_ % f.dresses.size()], old->parent());
    figure->name = old->name;
    figure->setPlace(old->position(), old->rotation(), old->scale());
    auto *before = old->get<Animator>(), *animator = figure->getOrAdd<Animator>();
    animator->controller = before->controller;
    // The new figure goes on at the same point of the motion, so it stays in step with the others.
    if (const Controller::State* state = before->current())
      animator->play(state->name, 0, static_cast<float>(before->time()));
    // Weapons move to the bone of the same name before the old figure is destroyed, or they would
    // go with it.
    for (const Ref<SceneObject>& weapon : weapons_)
      if (weapon && weapon->isBelow(old))
        weapon->setParent(figure->findInTree(weapon->parent()->name), false);
    Utility::SetLayer(figure, old->layer(), true);
    destroy(old.get());
  }
}

// Motions have faces of their own, but for the one that was chosen.
void UIFigureGallery::onLateFrame() {
  // Face 0 writes nothing, which leaves the motion's own face.
  if (face_ != 0) ForEachMaterial([this](Material& m) { m.setNumber("_Face", static_cast<float>(face_)); });
}

void UIFigureGallery::OnClick_Dye() {
  static constexpr std::array<Color, 3> kDyes = {{{.30f, .72f, .58f}, {.88f, .35f, .40f}, {.95f, .95f, 1}}};
  // Four steps: 0 is undyed, and 1 to 3 take kDyes 0 to 2.
  dye_ = (dye_ + 1) % static_cast<int32_t>(kDyes.size() + 1);
  ForEachMaterial([this](Material& m) {
    // The undyed colour is read back from the material itself, so no copy has to be kept.
    const Color color = dye_ == 0 ? m.color("_PartsBaseR") : kDyes[static_cast<size_t>(dye_ - 1)];
    m.setColor("_PartsColorR", color);
  });
}

void UIFigureGallery::OnClick_Weapon() {
  // Left-hand weapons go as well, and only the right hands of the first five figures are filled
  // again.
  for (const Ref<SceneObject>& weapon : std::exchange(weapons_, {})) destroy(weapon.get());
  for (size_t i = 0; i < std::min<size_t>(kFigures.size(), 5) && !kWeapons.empty(); ++i)
    if (SceneObject* hand = kFigures[i].figure->findInTree("Bip001 Prop1"))
      weapons_.push_back(instantiate(kWeapons[weapon_++ % kWeapons.size()], hand));
}

void UIFigureGallery::OnClick_Tint() {
  tinted_ = !tinted_;
  ForEachMaterial([this](Material& m) { m.setColor("_Color", tinted_ ? Color{1, .55f, .5f} : Color()); });
}

void UIFigureGallery::OnClick_Dissolve() { restart("Dissolve", Dissolve()); }

// One material in every slot, then the own ones again.
Routine UIFigureGallery::Dissolve() {
  struct Kept {
    Ref<Renderer> renderer;
    std::vector<Ref<Material>> materials;
    Ref<Material> burning;
  };
  std::vector<Kept> all;
  for (const Figure& f : kFigures)
    if (f.figure)
      for (Renderer* renderer : f.figure->getAllInChildren<Renderer>()) {
        const Material* own = renderer->material();
        // Only renderers whose first material has an outline take part; the rest stay as they are.
        if (!own || !own->has("_Outline")) continue;
        // One copy for each renderer, since each carries the texture of its own figure.
        Material* burning = Material::copyOf(*kDissolve);
        burning->setTexture("_Main_Tex", own->texture("_MainTex"));
        // The list of slots is saved before the next line overwrites it.
        all.push_back({renderer, renderer->materials, burning});
        renderer->materials.assign(renderer->materials.size(), burning);
      }
  constexpr float kSeconds = 1.4f;
  for (float gone = 0; gone < kSeconds; gone += time::delta()) {
    // Runs from 1 down towards 0; after 0.7 s it stands at 0.5.
    for (const Kept& kept : all)
      if (kept.burning) kept.burning->setNumber("_Dissolve_power", 1 - gone / kSeconds);
    co_await nextFrame();
  }
  for (const Kept& kept : all) {
    // A renderer may have gone while the routine waited, for instance by a change of dress, but
    // its copy still has to be destroyed.
    if (kept.renderer) kept.renderer->materials = kept.materials;
    destroy(static_cast<Asset*>(kept.burning.get()));
  }
}

void UIFigureGallery::OnClick_View() {
  if (kViews.empty()) return;
  const SceneObject* place = kViews[view_++ % kViews.size()];
  if (const Camera* camera = place ? Camera::main() : nullptr) {
    camera->object()->setWorldPosition(place->worldPosition());
    camera->object()->setWorldRotation(place->worldRotation());
  }
}

void UIFigureGallery::OnClick_Picture() {
  auto* effects = Camera::main() ? Camera::main()->get<PictureEffects>() : nullptr;
  if (!effects || kProfiles.empty()) return;
  // One step more than there are profiles: with two, 0 and 1 pick a profile and 2 means none.
  picture_ = (picture_ + 1) % (kProfiles.size() + 1);
  effects->profile = picture_ < kProfiles.size() ? kProfiles[picture_] : nullptr;
}

void UIFigureGallery::OnClick_Blur() {
  if (auto* blur = Camera::main() ? Camera::main()->get<RadialBlur>() : nullptr)
    blur->setEnabled(!blur->enabled());
}

void UIFigureGallery::OnClick_Trail() { restart("Trail", Trail()); }

// The heroes dash to the side and back, and what they were fades behind them.
Routine UIFigureGallery::Trail() {
  constexpr float kSeconds = 0.5f, kInterval = 0.05f, kFade = 0.6f, kWay = 1.3f;
  std::vector<std::pair<std::unique_ptr<StillImage>, float>> images;  // and their opacities
  std::vector<Vec3> places;
  // A missing figure gets an entry too, so that places and kFigures share their indices.
  for (const Figure& f : kFigures) places.push_back(f.figure ? f.figure->position() : Vec3());
  // Goes on after the dash until the last image has faded.
  for (float passed = 0, next = 0; passed < kSeconds || !images.empty(); passed += time::delta()) {
    // Half a sine wave: 1.3 to the side after 0.25 s and back after 0.5 s, where the limit of 1
    // then holds the figure at its starting place.
    const float way = std::sin(std::min(passed / kSeconds, 1.0f) * kPi) * kWay;
    for (size_t i = 0; i < kFigures.size(); ++i)
      if (SceneObject* figure = kFigures[i].figure) figure->setPosition(places[i] + Vec3{way, 0, 0});
    // Catches up after a long frame: if the second frame comes at 0.12 s, the images due at 0.05
    // and 0.10 are both taken then, in the same pose.
    for (; passed >= next && passed < kSeconds; next += kInterval)
      for (const Figure& f : kFigures)
        if (f.figure)
          for (const Renderer* renderer : f.figure->getAllInChildren<Renderer>())
            if (renderer->isShown()) images.emplace_back(std::make_unique<StillImage>(*renderer), 0.75f);
    for (auto& [image, opacity] : images) {
      // From 0.75, at a rate of one in 0.6 s, an image lasts about 0.45 s.
      opacity -= time::delta() / kFade;
      for (const Ref<Material>& material : image->materials())
        for (const char* color : {"_Color", "_OutlineColor"})
          if (material) material->setColor(color, material->color(color).withAlpha(opacity));
    }
    std::erase_if(images, [](const auto& image) { return image.second <= 0; });
    co_await nextFrame();
  }
}

void UIFigureGallery::OnClick_Reflect() {
  reflected_ = !reflected_;
  static const Ref<Look> usual = assets::loadBuiltIn<Look>("Figure");
  ForEachMaterial([this](Material& m) {
    // Swaps only materials that have the look being replaced, so others keep theirs, and a shared
    // one is not changed again on a second visit.
    if (m.look() == (reflected_ ? usual : kReflection)) m.setLook(reflected_ ? kReflection : usual);
  });
}
