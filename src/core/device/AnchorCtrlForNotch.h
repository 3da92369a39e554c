#pragma once
// AnchorCtrlForNotch: on the phones whose notch it knows, moves what is anchored to the sides of a screen
// inward, and covers the space with black panels. Elsewhere its widgets stay at the sides; locked ones always
// stay where the template has them.

#include <vector>

#include "core/prelude.h"
#include "engine/ui/anchor.h"

class AnchorCtrlForNotch : public Component {
  CLASS(AnchorCtrlForNotch, Component)

  NESTED_ENUM(RatioMode, int32_t, Lock = 0, FitToNotch = 1)

  RatioMode mode = RatioMode::Lock;
  std::vector<Ref<Anchor>> anchorList;
  Ref<SceneObject> blackPanel_L;
  Ref<SceneObject> blackPanel_R;
  FIELDS(mode, anchorList, blackPanel_L, blackPanel_R)

  static bool IsiPhoneX();
  void Reposition();

  void onCreated() override;
  void onStarted() override;

 private:
  Routine RepositionAfterFrame();
};
