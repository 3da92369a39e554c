/*
 * Registers the screens of a scene, shows and hides them by name, and passes refreshes on to those
 * that are shown. Calls by name go through one registry, which is filled at the start and grows
 * when a screen is built from its template. Calls to all screens walk a snapshot of the shown
 * ones, as a screen's reaction may change the registry or hide another. Each frame it also draws
 * the effect of a tap and turns the back key into OnEscape.
 */
#include "core/FManager.h"

#include "core/AppMgr.h"
#include "core/input/BaseCustomInput.h"
#include "engine/effect/particle_system.h"
#include "engine/input/input.h"
#include "engine/render/camera.h"

REGISTER_CLASS(FSequenceController)
REGISTER_CLASS(FManager)

static constexpr float kTouchEffectSeconds = 1;

static BaseCustomInput* customInput() {
  const AppMgr* app = AppMgr::Instance();
  return app ? app->CustomInput.get() : nullptr;
}

void FSequenceController::Prepare() {
  OnPrepare();
  // Set after OnPrepare returns, so preparedone() stays false while it runs.
  preparedone_ = true;
}

// --- The registry

void FManager::onStarted() {
  // The first manager to start becomes the current one; a second leaves it in place.
  if (!s_current) s_current = this;
  // Each screen gets InitUI before its object is switched. Tabs get no more than that: they aren't
  // registered, and whether they are shown is left as it was. Of the others, only Fixed screens
  // start switched on.
  for (FComponent* screen : object()->getAllInChildren<FComponent>()) {
    screen->InitUI(this);
    if (screen->Type == FComponent::TYPE::Tab) continue;
    enlist(screen->object());
    screen->object()->setActive(screen->Type == FComponent::TYPE::Fixed);
  }
  if (BaseCustomInput* input = customInput()) input->OnStart();
}

// The first object of a name keeps it. A second one is reported but not registered, so calls by
// name never reach it.
void FManager::enlist(SceneObject* screen) {
  const Ref<SceneObject>* known = entry(screen->name);
  if (!known) UIComponentDic.emplace_back(screen->name, screen);
  if (known && *known != screen) log::warn("{0} has two screens called {1}", object()->name, screen->name);
}

const Ref<SceneObject>* FManager::entry(std::string_view name) const {
  for (const auto& [known, screen] : UIComponentDic)
    if (known == name) return &screen;
  return nullptr;
}

SceneObject* FManager::find(std::string_view name) const {
  const Ref<SceneObject>* known = entry(name);
  return known ? known->get() : nullptr;
}

// Gives null when no template has that name. The new screen is registered under it, so the next
// call by this name finds it instead of building another.
FComponent* FManager::CreateUI(std::string_view name) {
  const auto found =
      std::find_if(PrefabLoadList.begin(), PrefabLoadList.end(),
                   [name](const Ref<TemplateAsset>& asset) { return asset && asset->name == name; });
  const SceneObject* original = found == PrefabLoadList.end() ? nullptr : (*found)->root();
  // It is made inactive, so that it isn't shown before it has its name, its place and its entry;
  // SetUIActive shows it later.
  SceneObject* screen = original ? instantiate(original, object(), /*active=*/false) : nullptr;
  if (!screen) return nullptr;
  screen->name = name;
  screen->setPosition({});
  screen->setRotation({});
  screen->setScale({1, 1, 1});
  enlist(screen);
  return screen->get<FComponent>();
}

// An entry may be null, when an active object has no FComponent, and a screen may be hidden or
// gone by the time its turn comes. Callers therefore test each one again.
std::vector<Ref<FComponent>> FManager::shownScreens() const {
  std::vector<Ref<FComponent>> shown;
  for (const auto& [name, screen] : UIComponentDic)
    if (screen && screen->activeSelf()) shown.push_back(screen->get<FComponent>());
  return shown;
}

// --- By name

FComponent* FManager::GetUI(std::string_view name) {
  // The entry decides, not the object: a registered name whose object is gone gives null and isn't
  // built a second time.
  return entry(name) ? GetUI<FComponent>(name) : CreateUI(name);
}

FComponent* FManager::GetActiveUI(std::string_view name) const { return GetActiveUI<FComponent>(name); }

// The warning is held back when a class with "UI" before the name exists: for "Shop", a class
// UIShop is enough.
FComponent* FManager::ShowUI(std::string_view name, bool bani) {
  FComponent* ui = GetUI(name);
  if (ui) ui->SetUIActive(true, bani);
  // A scene may well do without a box that others have.
  if (!ui && !ClassInfo::find("UI" + std::string(name))) log::warn("There is no screen called {0}", name);
  return ui;
}

void FManager::HideUI(std::string_view name, bool bani) {
  if (FComponent* ui = GetUI(name)) ui->SetUIActive(false, bani);
}

void FManager::HideUI(FComponent* ui) {
  if (ui) ui->SetUIActive(false, false);
}

void FManager::InitComponent(std::string_view name) {
  if (FComponent* ui = GetActiveUI(name)) ui->InitComponent();
}

void FManager::Renewal(std::string_view name) {
  if (FComponent* ui = GetActiveUI(name)) ui->Renewal(true);
}

void FManager::Tick(std::string_view name) {
  if (FComponent* ui = GetActiveUI(name)) ui->Tick(true);
}

// --- All of them

void FManager::Renewal() {
  // The second look at activeSelf skips a screen that the Renewal of an earlier one has hidden.
  for (const Ref<FComponent>& ui : shownScreens())
    if (ui && ui->object()->activeSelf()) ui->Renewal(true);
}

void FManager::HideAll() {
  for (const Ref<FComponent>& ui : shownScreens())
    if (ui) ui->object()->setActive(false);
}

void FManager::HideAll(FComponent::TYPE e, bool bani) {
  for (const Ref<FComponent>& ui : shownScreens())
    if (ui && ui->Type == e && ui->object()->activeSelf()) ui->SetUIActive(false, bani);
}

SceneObject* FManager::GetPanelBG(int32_t index) const {
  // Any index outside the list gives null, which covers the -1 of a screen without a background.
  return index >= 0 && index < std::ssize(PanelBGList) ? PanelBGList[index].get() : nullptr;
}

// --- For a presentation that wants the screen to itself

// Nothing on a panel that is off can be touched, so buttons stay as they are: screens go on changing them.
void FManager::HideTemporaryActiveUI(SceneObject* except) {
  // The excepted screen, loading screens and those already closing are left alone. With null for
  // the exception, no screen is spared on that account.
  for (const Ref<FComponent>& ui : shownScreens()) {
    if (!ui || ui->object() == except || ui->Type == FComponent::TYPE::Loading || ui->bClose()) continue;
    switchOff(ui->object()->getAllInChildren<Panel>());
  }
  // Without any registered screen the backgrounds stay on.
  if (UIComponentDic.empty()) return;
  for (const Ref<SceneObject>& background : PanelBGList) {
    if (!background || !background->activeSelf()) continue;
    background->setActive(false);
    TemporaryHideBGList.push_back(background);
  }
}

template <class T>
void FManager::switchOff(const std::vector<T*>& components) {
  for (T* component : components) {
    // What is already off isn't noted, so ShowTemporaryActiveUI won't switch it on. For the same
    // reason a second hiding before the return adds only what has come on since.
    if (!component->enabled()) continue;
    component->setEnabled(false);
    temporarilyOff_.push_back(component);
  }
}

void FManager::ShowTemporaryActiveUI() {
  // The list is emptied before the first component comes back, and those destroyed meanwhile are
  // skipped.
  for (const Ref<Component>& component : std::exchange(temporarilyOff_, {}))
    if (component) component->setEnabled(true);
  for (const Ref<SceneObject>& background : std::exchange(TemporaryHideBGList, {}))
    if (background) background->setActive(true);
}

// --- Each frame

// A pause doesn't hold it.
static Routine playTouch(Ref<ParticleSystem> effect) {
  // The reference is tested in each round, because onFrame has the effect's object destroyed after
  // the same number of seconds.
  for (float played = 0; effect && played < kTouchEffectSeconds; played += time::unscaledDelta()) {
    effect->showAt(played);
    co_await nextFrame();
  }
}

void FManager::onFrame() {
  if (input::isCursorLocked()) return;  // the button strikes, and nobody touches anything
  // Without a template there is no input to ask, and the next line ends the frame's work.
  BaseCustomInput* input = kTouchObj ? customInput() : nullptr;
  if (!input || !input->GetButtonDown(BaseCustomInput::eKeyKind::Select)) return;
  const Camera* world = Camera::main();
  const Camera* ui = Camera::ofLayer(object()->layer());
  if (!world || !ui) return;
  SceneObject* effect = instantiate(kTouchObj, object());
  if (!effect) return;
  const Vec2 picture = world->pixelSize();
  const Vec3 touched = input->GetTouchPos();
  // Dividing by the picture's size turns pixels into a share of it: 480 of 1920 becomes 0.25. The
  // interface camera turns that share into a point of its own world, of which only x and y are
  // used.
  effect->setWorldPosition(ui->viewportToWorld({touched.x / picture.x, touched.y / picture.y}).xy());
  effect->setScale({1, 1, 1});
  start(playTouch(effect->get<ParticleSystem>()));
  destroyLater(effect, kTouchEffectSeconds);
}

// Screens that test the key themselves came first and used it up.
void FManager::onLateFrame() {
  const BaseCustomInput* custom = customInput();
  // Both keys lead to the same single call, even when they go down in one frame. OnEscape does
  // nothing unless the scene's manager overrides it.
  if (input::keyDown(key::kEscape) || (custom && custom->GetButtonDown(BaseCustomInput::eKeyKind::Pause)))
    OnEscape();
}
