#pragma once
// UIEventmodeExchangeMainPanel: the first panel of an exchange event. Its items are traded for rewards, and
// some of those let it tell its story.

#include "lobby/stages/events/EventMainPanel.h"
#include "lobby/stages/events/exchange_items.h"

class UIEventmodeExchangeMainPanel : public EventMainPanel {
  CLASS(UIEventmodeExchangeMainPanel, EventMainPanel)

  std::vector<UIGoodsTex> kGoodsUnits;
  FIELDS(kGoodsUnits, (closedMark_, "kEndTex"))

  void OnClick_EventExchangeBtn();
  void OnClick_EventStoryBtn();
  OPERATIONS(OnClick_EventExchangeBtn, OnClick_EventStoryBtn)

 protected:
  void ShowItems(const events::Event& event) override { ShowExchangeItems(kGoodsUnits, event); }
};
