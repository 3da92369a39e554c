#include "dev/FigureGallery.h"

#include "engine/model/animator.h"
#include "engine/render/camera.h"
#include "engine/time/time.h"

REGISTER_CLASS(UIFigureGallery)
SCREEN_LAYOUT(UIFigureGallery, {.scenes = {"FigureGallery"}})

template <class Change>
void UIFigureGallery::ForEachMaterial(Change&& change) {
  for (const Figure& f : kFigures)
    if (f.figure)
      for (const Renderer* renderer : f.figure->getAllInChildren<Renderer>())
        for (const Ref<Material>& material : renderer->materials)
          if (material) change(*material);
}

void UIFigureGallery::onStarted() {
  for (const Figure& f : kFigures)
    for (const auto& [weapon, bone] :
         {std::pair(f.weapon, "Bip001 Prop1"), std::pair(f.leftWeapon, "Bip001 Prop2")})
      if (SceneObject* hand = f.figure && weapon ? f.figure->findInTree(bone) : nullptr)
        weapons_.push_back(instantiate(weapon, hand));
  Play("Idle01");
}

void UIFigureGallery::onFrame() {
  if (!turning_) return;
  for (const Figure& f : kFigures)
    if (f.figure) f.figure->turn({0, 45 * time::delta(), 0});
}

void UIFigureGallery::Play(const std::string& state) {
  for (const Figure& f : kFigures)
    if (auto* animator = f.figure ? f.figure->get<Animator>() : nullptr) animator->crossFade(state, 0.1f);
  kMotion->set(state, false);
}

void UIFigureGallery::OnClick_Motion() {
  const auto* animator = kFigures.empty() ? nullptr : kFigures[0].figure->get<Animator>();
  if (!animator || !animator->controller || animator->controller->states.empty()) return;
  const std::vector<Controller::State>& states = animator->controller->states;
  Play(states[++motion_ % states.size()].name);
}

void UIFigureGallery::OnChange_Motion() { Play(kMotion->value()); }

void UIFigureGallery::OnClick_Turn() { turning_ = !turning_; }

void UIFigureGallery::OnClick_Face() { face_ = (face_ + 1) % 4; }

// Motions have faces of their own, but for the one that was chosen.
void UIFigureGallery::onLateFrame() {
  if (face_ != 0) ForEachMaterial([this](Material& m) { m.setNumber("_Face", static_cast<float>(face_)); });
}

void UIFigureGallery::OnClick_Dye() {
  static constexpr std::array<Color, 3> kDyes = {{{.30f, .72f, .58f}, {.88f, .35f, .40f}, {.95f, .95f, 1}}};
  dye_ = (dye_ + 1) % static_cast<int32_t>(kDyes.size() + 1);
  ForEachMaterial([this](Material& m) {
    const Color color = dye_ == 0 ? m.color("_PartsBaseR") : kDyes[static_cast<size_t>(dye_ - 1)];
    m.setColor("_PartsColorR", color);
  });
}

void UIFigureGallery::OnClick_Weapon() {
  for (const Ref<SceneObject>& weapon : weapons_)
    if (weapon) weapon->setActive(!weapon->activeSelf());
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
        if (!own || !own->has("_Outline")) continue;
        Material* burning = Material::copyOf(*kDissolve);
        burning->setTexture("_Main_Tex", own->texture("_MainTex"));
        all.push_back({renderer, renderer->materials, burning});
        renderer->materials.assign(renderer->materials.size(), burning);
      }
  constexpr float kSeconds = 1.4f;
  for (float gone = 0; gone < kSeconds; gone += time::delta()) {
    for (const Kept& kept : all)
      if (kept.burning) kept.burning->setNumber("_Dissolve_power", 1 - gone / kSeconds);
    co_await nextFrame();
  }
  for (const Kept& kept : all) {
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
