#pragma once
// EventMainPanel: the first panel of an event, from which its others are reached. The two kinds of events
// differ in what is won there, and in what that buys.

#include "core/FComponent.h"
#include "engine/ui/label.h"
#include "lobby/stages/events/events.h"

class EventMainPanel : public FComponent {
  CLASS(EventMainPanel, FComponent)

  Ref<Picture> kBGTex, kLogoTex;
  Ref<Label> kEventNameLabel, kEventDescLabel;
  Ref<Label> kDayLabel;
  FIELDS(kBGTex, kLogoTex, kEventNameLabel, kEventDescLabel, kDayLabel)

  void OnClick_EventEnterBtn();  // to its stages
  void OnClick_EventRuleBtn() { events::ShowRules(); }
  OPERATIONS(OnClick_EventEnterBtn, OnClick_EventRuleBtn)

  void InitComponent() override;
  void onShown() override;

 protected:
  virtual void ShowItems(const events::Event&) {}  // that the player has won
  Ref<SceneObject> closedMark_;                    // over the way to the stages, once they have closed
};

// A story event: its items are drawn for, out of boxes.
class UIEventmodeStoryMainPanel : public EventMainPanel {
  CLASS(UIEventmodeStoryMainPanel, EventMainPanel)

  Ref<Picture> kGoodUnitTex;
  Ref<Label> kGoodUnitLb;
  FIELDS(kGoodUnitTex, kGoodUnitLb, (closedMark_, "kEventEndSpr"))

  void OnClick_EventGachaBtn();
  OPERATIONS(OnClick_EventGachaBtn)

 protected:
  void ShowItems(const events::Event& event) override;
};
