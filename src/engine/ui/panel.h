#pragma once
// Panel: a group of widgets that are ordered, moved and cut together.
//
// A clipping panel shows only what lies in its clip region. The region is given by a base rectangle around
// the panel's object and an offset; a scroll view moves its panel's object one way and the offset the other,
// so that the window stays in place while the contents move.

#include "engine/object/component.h"
#include "engine/ui/widget.h"

namespace engine {

class Panel : public Component {
  CLASS(Panel, Component)

  // --- Order. The sorting layer goes before the sorting order, that before the depth. Layers go by name,
  // those without one lie lowest.
  int32_t depth() const { return depth_; }
  void setDepth(int32_t depth) { depth_ = depth; }
  int32_t sortingOrder() const { return sortingOrder_; }
  void setSortingOrder(int32_t order) { sortingOrder_ = order; }
  const std::string& sortingLayer() const { return sortingLayer_; }
  void setSortingLayer(std::string layer) { sortingLayer_ = std::move(layer); }
  // Where its widgets begin in the order of all that is drawn: higher numbers lie above lower ones. 0 while
  // it is hidden.
  int32_t startingRenderQueue() const;
  static constexpr int32_t kQueueStep = 1000;  // from one panel to the next
  int32_t nextFreeDepth() const;               // one above the highest widget in it, hidden ones included
  float alpha() const { return alpha_; }
  void setAlpha(float alpha) { alpha_ = clamp01(alpha); }

  // --- Clip region: (x, y) of these rectangles is the centre, in the space of the panel's object.
  struct Region {
    float x = 0, y = 0, width = 0, height = 0;
    FIELDS(x, y, width, height)
  };
  bool clips() const { return clips_; }
  void setClips(bool clips) { clips_ = clips; }
  const Region& baseClip() const { return baseClip_; }
  void setBaseClip(const Region& region);
  Rect window() const;  // the final region as a rectangle
  Vec2 clipOffset() const { return clipOffset_; }
  void setClipOffset(Vec2 offset);
  Region finalClip() const;  // base and offset; the whole interface for a panel that doesn't clip
  // The edges over which the contents fade out, in UI units.
  Vec2 clipSoftness() const { return clipSoftness_; }
  void setClipSoftness(Vec2 softness) { clipSoftness_ = softness; }
  Vec2 viewSize() const;       // of the final region, without its soft edges
  Callback<void()> clipMoved;  // one handler; setting it replaces the other

  // How far a rectangle of the panel's space must move to lie inside its final region without the soft edges;
  // one that is larger, to leave nothing of it empty.
  Vec2 constrainOffset(Vec2 min, Vec2 max) const;
  // Lays out every anchor below the panel now, for those who measure before the next frame.
  void refreshAnchors();

  static Panel* of(const SceneObject& object);  // the nearest one from the object upward
  static std::vector<Panel*> inOrder();         // all shown ones, lowest first

  void onShown() override;
  void onHidden() override;

 protected:
  int32_t depth_ = 0;
  int32_t sortingOrder_ = 0;
  std::string sortingLayer_;
  float alpha_ = 1;
  bool clips_ = false;
  Region baseClip_{0, 0, 300, 200};
  Vec2 clipOffset_;
  Vec2 clipSoftness_;

 public:
  FIELDS((depth_, "depth"), (sortingOrder_, "sortingOrder"), (sortingLayer_, "sortingLayer"),
         (alpha_, "alpha"), (clips_, "clips"), (baseClip_, "baseClip"), (clipOffset_, "clipOffset"),
         (clipSoftness_, "clipSoftness"))
};

// Whether `a` comes before `b` on a walk through the trees of all scenes: what comes later lies above.
bool comesFirst(const SceneObject& a, const SceneObject& b);

}  // namespace engine
