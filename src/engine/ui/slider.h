#pragma once
// ProgressBar: a value from 0 to 1 shown by a filled or stretched widget and a thumb. Slider: the player sets
// it. ScrollBar: a slider whose thumb covers a part of it.
//
// Values are clamped, not-a-number counts as 0. A set value that is already there calls nobody.

#include "engine/object/component.h"
#include "engine/ui/widget.h"

namespace engine {

class ProgressBar : public Component {
  CLASS(ProgressBar, Component)

  Ref<Widget> foreground;  // filled when it is a filled image, else as wide or high as the value
  Ref<SceneObject> thumb;
  bool vertical = false;  // grows upward
  bool inverted = false;  // grows from the other end
  int32_t steps = 0;      // 0: any value; n: the n values from 0 to 1
  Event<> changed;

  float value() const { return value_; }
  void set(float value, bool notify = true);

  void onShown() override { refresh(); }

 protected:
  virtual void refresh();
  float value_ = 0;

 public:
  FIELDS(foreground, thumb, vertical, inverted, steps, changed, (value_, "value"))
};

class Slider : public ProgressBar {
  CLASS(Slider, ProgressBar)

  Event<> dragFinished;
  FIELDS(dragFinished)

  void onPress(bool pressed) override;
  void onDrag(Vec2 delta) override;
  void onDragEnd() override;

 private:
  void follow();
};

class ScrollBar : public Slider {
  CLASS(ScrollBar, Slider)

  float size() const { return size_; }
  void setSize(float size);  // the thumb's part of the bar, 0 to 1

 protected:
  void refresh() override;
  float size_ = 1;
};

}  // namespace engine
