#pragma once
// ProgressBar: a value from 0 to 1 shown by a filled or stretched widget and a thumb. Slider: the player sets
// it. ScrollBar: a slider whose thumb covers a part of it, with 0 at the left or at the top.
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
  Rect track;  // where the foreground lies at 1, in the space of this object; empty: as it was drawn
  Event<> changed;

  float value() const { return value_; }
  void set(float value, bool notify = true);

  void onCreated() override { refresh(); }

 protected:
  virtual void refresh();
  // Lets the foreground cover the track from one part of it to the other, 0 to 1 from the left or the bottom.
  void cover(float from, float to);

  float value_ = 0;

 private:
  void measure();
  void moveThumb(float part);

 public:
  FIELDS(foreground, thumb, vertical, inverted, steps, track, changed, (value_, "value"))
};

class Slider : public ProgressBar {
  CLASS(Slider, ProgressBar)

  Event<> dragFinished;  // the player let go of it
  FIELDS(dragFinished)

  void onCreated() override;
  void onPress(bool pressed) override;
  void onDrag(Vec2 delta) override;
  void onHidden() override;

 protected:
  float partUnderPointer() const;  // of the track, from where it grows
  virtual void follow(bool begins);

 private:
  bool isHeld_ = false;
};

class ScrollBar : public Slider {
  CLASS(ScrollBar, Slider)

  float size() const { return size_; }
  void setSize(float size);  // the thumb's part of the bar, 0 to 1; the foreground is the thumb

 protected:
  void refresh() override;
  void follow(bool begins) override;

 private:
  float size_ = 1;
  float grip_ = 0;  // where on the thumb the pointer holds it
};

}  // namespace engine
