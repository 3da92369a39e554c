#pragma once
// FilterHost: a screen whose list the player filters in UIItemFilterPopup. It opens that with its own name on
// the board (FilterOpenUI). What the list holds decides what can be chosen there.

#include "rules/bag.h"

constexpr eContentsPosKind kTeamsOfCards = eContentsPosKind::NONE_;  // not a thing, so without a kind

class FilterHost {
 public:
  virtual ~FilterHost() = default;
  virtual eContentsPosKind Kind() const = 0;
  virtual GameSupport::BagFilter Filter() const = 0;
  virtual void SetFilter(const GameSupport::BagFilter& filter) = 0;  // when it closes
};
