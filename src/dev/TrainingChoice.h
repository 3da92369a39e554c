#pragma once
// Whose skills are tried out, when a developer starts the training yard by itself. A script chooses by
// number: tap TrainingChoice/Root/Heroes/2.

#include "core/FComponent.h"

class UITrainingChoice : public FComponent {
  CLASS(UITrainingChoice, FComponent)

  Ref<SceneObject> kHeroes;    // a row of them
  Ref<SceneObject> kTemplate;  // of one
  FIELDS(kHeroes, kTemplate)

  void onShown() override;

 private:
  void Choose(int32_t character);
};
