#pragma once
// FComponent: the base of every screen: panels, popups, tabs, loading and tutorial overlays.
//
// A screen is shown and hidden with SetUIActive, usually through its scene's FManager. Clip 0 of its clip
// player opens it, clip 1 closes it. Showing it refreshes it: Renewal(false) runs in the shown hook. A screen
// that overrides a hook or an operation calls its base's.

#include <string>
#include <string_view>
#include <vector>

#include "core/LayerHook.h"
#include "core/enums/screens.h"
#include "core/prelude.h"
#include "engine/ui/button.h"
#include "engine/ui/clip_player.h"
#include "engine/ui/panel.h"
#include "engine/ui/ui_screen.h"

class FManager;

class FComponent : public UIScreen {
  CLASS(FComponent, UIScreen)

  NESTED_ENUM(TYPE, int32_t, Fixed = 0, Panel = 1, Popup = 2, Tab = 3, Loading = 4, Tutorial = 5, Count = 6)

  // --- Set by the template
  TYPE Type = TYPE::Fixed;
  ePOPUPGOODSTYPE kPopupGoodsType =
      ePOPUPGOODSTYPE::NONE;  // what the goods bar shows while this popup is open
  int32_t kBGIndex = -1;      // the manager's background that belongs to this panel; -1 for none
  int32_t kOpenSoundID = -1;  // played with the clips; -1 for none
  int32_t kCloseSoundID = -1;
  bool kVisibleHome = false;  // puts a home button beside the back button
  FIELDS(Type, kPopupGoodsType, kBGIndex, kOpenSoundID, kCloseSoundID, kVisibleHome)

  // --- Virtual operations
  virtual void InitComponent() {}  // before it is shown with new arguments
  virtual void InitUI(FManager* manager);
  virtual void SetUIActive(bool bActive, bool bAnimation = true);
  virtual void OnUIOpen();
  virtual void OnUIClose();
  virtual void Renewal(bool bChildren = false);  // with children: the shown tabs below, too
  virtual void Tick(bool bChildren = false);
  virtual void OnClickClose() { SetUIActive(false, true); }
  virtual void OnClose();
  virtual bool IsBackButton() { return true; }  // whether the back key may close it now
  // Back or home lead out of it. False: it stays for now, or goes its own way.
  virtual bool Leave(bool /*isHome*/) { return true; }
  // Whether it comes and goes by itself while the player goes on. Others keep touches away in the lobby as
  // long as they open or close.
  virtual bool IsPassing() const { return false; }
  OPERATIONS(OnClickClose)

  // --- Clips, by their place in the player; a missing one lasts 0 seconds
  ClipPlayer* UIAni() const { return uiani_; }
  float PlayAnimtion(int32_t i);
  float PlayAnimtion(int32_t i, PlayMode mode);
  void RewindAnimation(int32_t i);
  void SetEndFrameAnimation(int32_t i);  // shows the clip's last picture and stays there
  bool IsPlayAnimtion() const;
  bool IsPlayAnimtion(int32_t i) const;
  float GetOpenAniTime() const;
  float GetCloseAniTime() const;

  // --- State
  bool bClose() const { return bclose_; }  // hidden or closing
  FManager* manager() const { return manager_; }
  const std::vector<Ref<FComponent>>& TabList() const { return tablist_; }
  // With bgo the tab's object is switched directly, without clip or notice.
  void SetTabActive(std::string_view name, bool bactive, bool bgo);
  int32_t GetPanelDepth() const;
  void SetPanelDepth(int32_t depth);
  int32_t OriginalPanelDepth() const { return originalpaneldepth_; }
  static int32_t CompareFuncPanelDepth(const FComponent& a, const FComponent& b);  // -1 when a lies above b

  // The lobby's manager takes touches away while a clip plays; called with the clip's seconds.
  static inline HOOK(void(float), BlockInput);

  void onCreated() override;
  void onShown() override;
  void onHidden() override;

 private:
  bool hasClip(int32_t i) const { return uiani_ && uiani_->length(i) > 0; }
  void playThen(int32_t clip, int32_t sound, void (FComponent::*followUp)());
  void showOpened();
  void addHomeButton();
  template <class Visit>
  void forEachShownTab(Visit&& visit);

  Ref<ClipPlayer> uiani_;
  Ref<FManager> manager_;
  std::vector<Ref<FComponent>> tablist_;
  Ref<SceneObject> homeBtn_;
  int32_t originalpaneldepth_ = 0;
  bool bclose_ = false;
};

// Plays the clips of any object, by place or by name.
class FAniPlay : public Component {
  CLASS(FAniPlay, Component)

  int32_t kIndex = 0;  // the clip last played; -1 after an unknown name
  FIELDS(kIndex)

  float Play(int32_t i);
  float Play(std::string_view name);
  float GetTime(int32_t i) const;
  bool IsPlay() const;
  bool IsPlay(int32_t i) const;

 private:
  ClipPlayer* player() const { return get<ClipPlayer>(); }
};
