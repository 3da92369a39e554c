#pragma once
// UIRoot: the top of a scene's user interface. It fits the 1280 x 720 units of the interface to the screen.
//
// Its object always carries a panel, so that everything in the interface belongs to one.
//
// fitWidth alone keeps 1280 units across and lets the height follow the screen's shape; fitHeight alone keeps
// 720 units up; both keep whichever leaves all 1280 x 720 visible. The root's object is scaled so that the
// interface is 2 world units high, which is what its camera shows.

#include <vector>

#include "engine/object/component.h"

namespace engine {

class UIRoot : public Component {
  CLASS(UIRoot, Component)

  static constexpr int32_t kWidth = 1280, kHeight = 720;

  bool fitWidth() const { return fitWidth_; }
  bool fitHeight() const { return fitHeight_; }
  void setFit(bool width, bool height);
  int32_t activeHeight() const;  // units from the bottom to the top of the screen
  int32_t activeWidth() const;
  float pixelSize() const;  // units of one pixel

  static std::vector<UIRoot*> all();             // the shown ones, those of the current scene first
  static UIRoot* of(const SceneObject& object);  // the nearest one above; may be missing

  void onCreated() override;
  void onShown() override;
  void onHidden() override;
  void onScreenResized() override { fit(); }

 protected:
  void fit();

  bool fitWidth_ = false;
  bool fitHeight_ = true;

 public:
  FIELDS((fitWidth_, "fitWidth"), (fitHeight_, "fitHeight"))
};

}  // namespace engine
