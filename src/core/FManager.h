#pragma once
// FManager: owns the screens of one scene and reaches them by name.
//
// The screens that lie below it in the scene are registered when the scene starts and tell it of their
// showing and hiding. Others are made from PrefabLoadList on first use; those have no manager and tell
// nobody. Screens are hidden, never destroyed, until the scene ends.

#include <string>
#include <string_view>
#include <vector>

#include "core/FComponent.h"
#include "engine/asset/assets.h"

// A scene's controller: Prepare() runs once its scene has been loaded.
class FSequenceController : public Component {
  CLASS(FSequenceController, Component)
  virtual void Prepare();
  virtual void OnPrepare() {}
  bool preparedone() const { return preparedone_; }

 private:
  bool preparedone_ = false;
};

class FManager : public FSequenceController {
  CLASS(FManager, FSequenceController)

  std::vector<Ref<TemplateAsset>> PrefabLoadList;  // called like the screens, built on first use
  std::vector<Ref<SceneObject>> PanelBGList;       // panel backgrounds, by a screen's kBGIndex
  Ref<SceneObject> kTouchObj;                      // template of the effect at a tap; none for no effect
  FIELDS(PrefabLoadList, PanelBGList, kTouchObj)

  static FManager* Current() { return s_current; }  // of the running scene; null while scenes are switched

  // --- By name. GetUI, ShowUI and HideUI make an unregistered screen from its template; the others never do.
  virtual FComponent* ShowUI(std::string_view name, bool bani = true);
  FComponent* GetUI(std::string_view name);
  void HideUI(std::string_view name, bool bani = true);
  void HideUI(FComponent* ui);
  FComponent* GetActiveUI(std::string_view name) const;
  bool IsActiveUI(std::string_view name) const { return GetActiveUI(name) != nullptr; }
  template <class T>
  T* GetUI(std::string_view name) const {
    SceneObject* screen = find(name);
    return screen ? screen->get<T>() : nullptr;
  }
  template <class T>
  T* GetActiveUI(std::string_view name) const {
    SceneObject* screen = find(name);
    return screen && screen->activeSelf() ? screen->get<T>() : nullptr;
  }
  template <class T>
  T* GetUI() const {
    for (const auto& [name, screen] : UIComponentDic)
      if (T* found = screen ? screen->template get<T>() : nullptr) return found;
    return nullptr;
  }

  // --- On shown screens
  void InitComponent(std::string_view name);
  void Renewal(std::string_view name);
  void Tick(std::string_view name);
  virtual void Renewal();
  void HideAll();  // switches them off, without clips or notices
  virtual void HideAll(FComponent::TYPE e, bool bani);

  SceneObject* GetPanelBG(int32_t index) const;
  // Leaves all other screens running, but neither drawn nor touchable, and brings back exactly those.
  void HideTemporaryActiveUI(SceneObject* except);
  void ShowTemporaryActiveUI();

  // --- For the scene's own manager
  virtual void OnEscape() {}
  virtual void ShowComponent(FComponent*) {}  // starts to show
  virtual void HideComponent(FComponent*) {}  // starts to hide
  virtual void OnUIOpen(FComponent*) {}       // its opening clip has ended
  virtual void OnUIClose(FComponent*) {}      // it is closed

  void onStarted() override;
  void onFrame() override;
  void onLateFrame() override;

 protected:
  SceneObject* find(std::string_view name) const;
  FComponent* CreateUI(std::string_view name);
  std::vector<Ref<FComponent>> shownScreens() const;  // a snapshot: a screen may register others meanwhile

  // Every registered screen by name, in the order of registration.
  std::vector<std::pair<std::string, Ref<SceneObject>>> UIComponentDic;

 private:
  static inline Ref<FManager> s_current;

  void enlist(SceneObject* screen);
  const Ref<SceneObject>* entry(std::string_view name) const;  // null for an unregistered name
  template <class T>
  void switchOff(const std::vector<T*>& components);
  std::vector<Ref<Component>> temporarilyOff_;
  std::vector<Ref<SceneObject>> TemporaryHideBGList;
};
