#pragma once
// The screens that come and go with a stage by themselves: its banner, its defeat, and what covers it while
// it changes.

#include "core/FComponent.h"
#include "engine/ui/label.h"

// What the running stage is called: its place, which may be empty, and its name.
struct StageNames {
  std::string place, name;
  static StageNames ofBattle();
};

class UIGameStartPanel : public FComponent {
  CLASS(UIGameStartPanel, FComponent)

  Ref<Label> kPlaceLabel, kNameLabel;
  FIELDS(kPlaceLabel, kNameLabel)

  void Renewal(bool bChildren) override;
  void onShown() override;

 private:
  void Leave() { SetUIActive(false, true); }
};

// It tells why the stage was lost. The battle leaves by itself a few seconds later.
class UIGameFailPanel : public FComponent {
  CLASS(UIGameFailPanel, FComponent)

  Ref<Label> kReasonLabel, kAdviceLabel;
  FIELDS(kReasonLabel, kAdviceLabel)

  void Renewal(bool bChildren) override;
  void onShown() override;
};

class UIGameOffPopup : public FComponent {
  CLASS(UIGameOffPopup, FComponent)
};
