#pragma once
// CharViewer: opens the full-screen viewer on a picture that a screen shows already: that of the characters'
// stage or of the weapons'. The screen lends it and gets it back.

#include <string>

#include "engine/render/camera.h"
#include "state/records/server.h"

class UICharViewerPopup;

// Whom a camera takes pictures of.
struct ViewedStage {
  Ref<Camera> camera;
  Ref<SceneObject> model;  // that a drag turns
};

class CharViewer {
 public:
  static UICharViewerPopup* ShowCharPopup(const std::string& prevUI, SceneObject* originTexObj,
                                          SceneObject* originTexParent);
  static UICharViewerPopup* ShowWeaponViewPopup(const std::string& prevUI, SceneObject* originTexObj,
                                                SceneObject* originTexParent);
  static UICharViewerPopup* CreateCharPopup(const RewardData& costume);  // with a picture of its own
};
