#pragma once
// The place to look at those questions of the store that other screens open, and at the arena's stall. It
// plays on this device's own account.

#include "core/FComponent.h"

class UIStoreGallery : public FComponent {
  CLASS(UIStoreGallery, FComponent)

  void OnClick_Arena();
  void OnClick_Room(int32_t offer);  // by its place in the table
  void OnClick_Question();
  void OnClick_Missing();
  OPERATIONS(OnClick_Arena, OnClick_Room, OnClick_Question, OnClick_Missing)
};
