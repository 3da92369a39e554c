#pragma once
// Small components that screens put on their objects.

#include <vector>

#include "core/FComponent.h"
#include "core/widgets/FSlot.h"
#include "engine/ui/label.h"

// Ends its object some time after it was shown.
class UIObjectDestroy : public Component {
  CLASS(UIObjectDestroy, Component)

  float duration = 0;  // seconds
  FIELDS(duration)

  void onShown() override;

 private:
  Routine DestroyLater();
};

// Shows an effect for some time, from its beginning whenever it is asked to.
class UIEffectActive : public Component {
  CLASS(UIEffectActive, Component)

  Ref<SceneObject> effectObject;
  float Duration = 0.5f;  // seconds
  FIELDS(effectObject, Duration)

  void SetEffectActive();

  void onShown() override;

 private:
  Routine EffectDisable();
};

// The way home, beside a screen's way back.
class UIHomeBtnUnit : public FUnit {
  CLASS(UIHomeBtnUnit, FUnit)

  void OnClick_HomeBtn();
  OPERATIONS(OnClick_HomeBtn)
};

// Places in a tree of places, for a preview that stands models there.
class PositionList : public Component {
  CLASS(PositionList, Component)

  int32_t kIndex = 0;
  float kSize = 0.8f;  // of what the preview's camera sees
  std::vector<Ref<SceneObject>> kList;
  FIELDS(kIndex, kSize, kList)

  SceneObject* GetGameObject(int32_t index) const;  // null outside the list
  PositionList* GetPosition(int32_t index) const;   // the list that hangs there
};

// Shows a text for a while. Developers open it by its name.
class UITestPopup : public FComponent {
  CLASS(UITestPopup, FComponent)

  Ref<Label> kTextLabel;
  FIELDS(kTextLabel)

  void OnClick_BG();
  OPERATIONS(OnClick_BG)

  void Renewal(bool bChildren = false) override;
  void onShown() override;
};
