/*
 * Opens, closes and refreshes one screen of the interface together with its tabs. SetUIActive is
 * the centre: it switches the object on, tells the manager, and either plays a clip whose length
 * delays the follow-up call or goes straight to the end state. Closing works the other way round,
 * as the object stays active until the clip is over. A component that is not a tab itself collects
 * the tabs below it on creation, and refreshes pass down to those that are switched on. A small
 * player of numbered or named clips stands beside it.
 */
#include "core/FComponent.h"

#include "assets/ResourceMgr.h"
#include "assets/audio/SoundManager.h"
#include "core/AppMgr.h"
#include "core/FManager.h"

REGISTER_CLASS(FComponent)
REGISTER_CLASS(FAniPlay)

namespace {

constexpr size_t kOpenClip = 0, kCloseClip = 1;
constexpr int32_t kSilent = -1;             // in place of a sound's number
constexpr float kHomeButtonDistance = 200;  // UI units, from the back button
constexpr int32_t kHomeButtonRise = 10;     // of its depth over the back button's

// The whole name must match, in any case: "CloseBtn" counts, "CloseBtn2" does not.
bool isBackButton(const Button& button) {
  const std::string name = lowerCase(button.object()->name);
  return name == "backbtn" || name == "closebtn" || name == "cancelbtn";
}

int32_t widgetDepth(const SceneObject& object) {
  const Widget* widget = object.get<Widget>();
  return widget ? widget->depth() : 0;
}

}  // namespace

// --- Life

void FComponent::onCreated() {
  uiani_ = get<ClipPlayer>();
  // A tab gathers no list of its own, so tabs nested in it are entered in the list of the
  // component above. All of them start switched off and wait for SetTabActive.
  if (Type != TYPE::Tab)
    for (FComponent* tab : object()->getAllInChildren<FComponent>())
      if (tab->Type == TYPE::Tab) {
        tablist_.push_back(tab);
        tab->object()->setActive(false);
      }
  originalpaneldepth_ = GetPanelDepth();
  if (kVisibleHome) addHomeButton();
}

// What the button does comes with its template.
void FComponent::addHomeButton() {
  const std::vector<Button*> buttons = object()->getAllInChildren<Button>();
  const auto found = std::find_if(buttons.begin(), buttons.end(), [](Button* b) { return isBackButton(*b); });
  if (found == buttons.end()) return;
  const SceneObject& back = *(*found)->object();
  const SceneObject* original =
      ResourceMgr::LoadFromAssetBundle<SceneObject>("ui", "UI/Prefab/Unit/HomeBtnUnit.prefab");
  SceneObject* home = original ? instantiate(original) : nullptr;
  if (!home) return;
  homeBtn_ = home;
  home->setParent(back.parent());
  home->setRotation({});
  home->setScale(back.scale());
  home->setPosition(back.position() + Vec3(kHomeButtonDistance, 0));
  // One shift for all widgets keeps their order among themselves. With the back button at 25 and
  // the template's root at 5 it is 25 + 10 - 5 = 30, which puts the root at 35.
  const int32_t rise = widgetDepth(back) + kHomeButtonRise - widgetDepth(*home);
  for (Widget* widget : home->getAllInChildren<Widget>()) {
    widget->setDepth(widget->depth() + rise);
    widget->object()->setLayer(back.layer());  // else no camera of the interface draws it
  }
}

void FComponent::onShown() {
  bclose_ = false;
  Renewal(false);
}

void FComponent::onHidden() { bclose_ = true; }

// The manager may be absent: each use of it here checks for null first.
void FComponent::InitUI(FManager* manager) { manager_ = manager; }

// --- Showing and hiding

void FComponent::SetUIActive(bool bActive, bool bAnimation) {
  // A follow-up of the previous call may still be waiting. If a screen closes with a clip of 0.5
  // seconds and is opened again after 0.2, the old OnClose would otherwise switch it off 0.3
  // seconds later.
  cancelLater(&FComponent::OnClose);
  cancelLater(&FComponent::OnUIOpen);
  if (bActive) object()->setActive(true);  // may stop game time, and with it every clip
  // Read after the object is switched on, since the follow-up would wait on a clip that stopped
  // game time holds still.
  const bool isAnimated = bAnimation && time::scale() > 0;
  bclose_ = !bActive;
  if (bActive) {
    if (manager_) manager_->ShowComponent(this);
    // OnUIOpen is reached only through this path; ShowComponent has told the manager of the
    // opening in either case.
    if (isAnimated && hasClip(kOpenClip)) return playThen(kOpenClip, kOpenSoundID, &FComponent::OnUIOpen);
    if (!isAnimated) showOpened();
  } else {
    if (manager_) manager_->HideComponent(this);
    if (isAnimated && hasClip(kCloseClip)) return playThen(kCloseClip, kCloseSoundID, &FComponent::OnClose);
    OnClose();
  }
}

// The clip's length serves twice: as the delay of the follow-up and, in the lobby, as the time for
// which input is blocked, so that no press lands on a moving screen.
void FComponent::playThen(int32_t clip, int32_t sound, void (FComponent::*followUp)()) {
  SoundManager* sounds = sound == kSilent ? nullptr : SoundManager::Instance();
  if (sounds) sounds->PlayUISnd(sound, object());
  const float seconds = PlayAnimtion(clip);
  callLater(followUp, seconds);
  const AppMgr* app = AppMgr::Instance();
  if (app && app->SceneType == AppMgr::eSceneType::Lobby && !IsPassing()) BlockInput(seconds);
}

// The last closing clip left the screen as it ended: moved away or faded out.
void FComponent::showOpened() {
  SetEndFrameAnimation(kOpenClip);
  if (SceneObject* root = object()->child("Root")) root->setPosition({});
}

void FComponent::OnUIOpen() {
  if (manager_) manager_->OnUIOpen(this);
}

void FComponent::OnUIClose() {
  if (manager_) manager_->OnUIClose(this);
}

void FComponent::OnClose() {
  // The manager hears of the closing while the object is still active.
  OnUIClose();
  object()->setActive(false);
}

// --- Refreshing

template <class Visit>
void FComponent::forEachShownTab(Visit&& visit) {
  // Collected before the first visit, so a tab that a visit destroys is skipped by the check below
  // instead of upsetting the walk. Comparing names keeps a tab from visiting itself, which would
  // recurse without end; it also leaves out a tab that shares this object's name.
  std::vector<Ref<FComponent>> tabs;  // a visit may change the tree
  for (FComponent* child : object()->getAllInChildren<FComponent>())
    if (child->Type == TYPE::Tab && child->object()->name != object()->name && child->object()->activeSelf())
      tabs.push_back(child);
  for (const Ref<FComponent>& tab : tabs)
    if (tab) visit(*tab);
}

void FComponent::Renewal(bool bChildren) {
  if (bChildren) forEachShownTab([](FComponent& tab) { tab.Renewal(true); });
}

void FComponent::Tick(bool bChildren) {
  if (bChildren) forEachShownTab([](FComponent& tab) { tab.Tick(true); });
}

void FComponent::SetTabActive(std::string_view name, bool bactive, bool bgo) {
  const auto found = std::find_if(tablist_.begin(), tablist_.end(), [name](const Ref<FComponent>& tab) {
    return tab && tab->object()->name == name;
  });
  if (found == tablist_.end()) return;
  FComponent& tab = **found;
  // Asking for a tab that is already on only refreshes it, with its own tabs. Otherwise bgo
  // switches the object directly, without clips or word to the manager, and the last branch goes
  // through SetUIActive.
  if (bactive && tab.object()->activeSelf())
    tab.Renewal(true);
  else if (bgo)
    tab.object()->setActive(bactive);
  else
    tab.SetUIActive(bactive, true);
}

// --- Clips

float FComponent::PlayAnimtion(int32_t i) { return PlayAnimtion(i, PlayMode::StopOthers); }

// Gives the clip's length in seconds, which playThen uses as its delay, or 0 without a player.
float FComponent::PlayAnimtion(int32_t i, PlayMode mode) {
  if (!uiani_) return 0;
  uiani_->play(i, mode);
  return uiani_->length(i);
}

void FComponent::RewindAnimation(int32_t i) {
  if (uiani_) uiani_->rewind(i);
}

// Holds the clip's last picture: the time is set to the end and the speed to 0, and playing it
// then applies that pose without moving on.
void FComponent::SetEndFrameAnimation(int32_t i) {
  if (!uiani_) return;
  uiani_->stop(i);
  uiani_->setTime(i, uiani_->length(i));
  uiani_->setSpeed(i, 0);
  uiani_->play(i);
}

bool FComponent::IsPlayAnimtion() const { return uiani_ && uiani_->isPlaying(); }
bool FComponent::IsPlayAnimtion(int32_t i) const { return uiani_ && uiani_->isPlaying(i); }
float FComponent::GetOpenAniTime() const { return uiani_ ? uiani_->length(kOpenClip) : 0; }
float FComponent::GetCloseAniTime() const { return uiani_ ? uiani_->length(kCloseClip) : 0; }

// --- Depth

int32_t FComponent::GetPanelDepth() const {
  const Panel* panel = get<Panel>();
  return panel ? panel->depth() : 0;
}

void FComponent::SetPanelDepth(int32_t depth) {
  if (Panel* panel = get<Panel>()) panel->setDepth(depth);
}

int32_t FComponent::CompareFuncPanelDepth(const FComponent& a, const FComponent& b) {
  // Sorts the deepest number first: for depths 5 and 10 the result is 1 - 0 = 1, which puts the
  // panel with 10 ahead. Equal depths give 0.
  return (a.GetPanelDepth() < b.GetPanelDepth()) - (a.GetPanelDepth() > b.GetPanelDepth());
}

// --- FAniPlay

float FAniPlay::Play(int32_t i) {
  // Kept even when there is no player to start the clip.
  kIndex = i;
  ClipPlayer* player = this->player();
  if (!player) return 0;
  player->play(i);
  return player->length(i);
}

float FAniPlay::Play(std::string_view name) {
  const ClipPlayer* player = this->player();
  // Without a player the index is -1, and the call above then returns 0.
  return Play(player ? player->indexOf(name) : -1);
}

float FAniPlay::GetTime(int32_t i) const { return player() ? player()->length(i) : 0; }
bool FAniPlay::IsPlay() const { return player() && player()->isPlaying(); }
bool FAniPlay::IsPlay(int32_t i) const { return player() && player()->isPlaying(i); }
