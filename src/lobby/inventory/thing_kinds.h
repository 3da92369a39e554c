#pragma once
// The kinds of things that an account owns, one row each: how their screens are called and what they have in
// common. A kind is that of `eContentsPosKind`: WEAPON, GEM, CARD, ITEM or BADGE.

#include <cstdint>

#include "core/enums/items.h"
#include "requests/Request.h"
#include "rules/thing_uses.h"
#include "screens/UIValue.h"

struct ThingKind {
  eContentsPosKind kind;
  void (UIValue::*name)(int64_t uid);  // tells its screens which one they show
  const char* info;                    // the screen that tells all about one
  const char* picker;                  // where a hero or a weapon gets one; null for items
  int32_t noun;                        // texts: "weapon"
  int32_t sale;                        // "Sell these weapons?"
};
const ThingKind& ThingKindOf(eContentsPosKind kind);

void ShowThing(eContentsPosKind kind, int64_t uid);  // opens the screen that tells all about it

// After one has grown, changed or gone: all screens that show it, the goods above them, and the list of
// things.
void RefreshAfter(eContentsPosKind kind);

// Locks or unlocks each of them.
void SetLocks(eContentsPosKind kind, const std::vector<int64_t>& uids, const std::vector<bool>& locks,
              const OnReceiveCallBack& answer);

// Tells the player why it can't be sold or taken apart. False when it can.
bool RefuseInUse(eContentsPosKind kind, GameSupport::ThingUse use);
// "Choose for me" has found nothing that it may take (rules/expendables.h).
void TellOnlyDearOnesLeft();
