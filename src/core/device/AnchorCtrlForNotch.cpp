/*
 * Holds side anchors still and, on two known phone models, shifts them inward once. onCreated()
 * switches the anchors off, except where FitToNotch meets another phone, which keeps them working.
 * onStarted() then has Reposition() run at the end of the frame, which moves the offsets and
 * switches the anchors on again; in Lock mode they stay off.
 */
#include "core/device/AnchorCtrlForNotch.h"

#include "core/util/scene_objects.h"
#include "engine/device/device.h"
#include "engine/render/screen.h"

REGISTER_CLASS(AnchorCtrlForNotch)

namespace {

constexpr const char* iPhoneX_Identifier_A = "iPhone10,3";
constexpr const char* iPhoneX_Identifier_B = "iPhone10,6";
constexpr float kNotch = 90;  // UI units

// 1 from the left side to the right, -1 from the right to the left, 0 for what stands between them.
float inward(Pivot side) {
  switch (side) {
    case Pivot::TopLeft:
    case Pivot::Left:
    case Pivot::BottomLeft: return 1;
    case Pivot::TopRight:
    case Pivot::Right:
    case Pivot::BottomRight: return -1;
    default: return 0;
  }
}

}  // namespace

bool AnchorCtrlForNotch::IsiPhoneX() {
  const std::string model = device::model();
  return model == iPhoneX_Identifier_A || model == iPhoneX_Identifier_B;
}

void AnchorCtrlForNotch::onCreated() {
  if (mode == RatioMode::FitToNotch && !IsiPhoneX())
    return;  // else wide screens would leave them in the middle
  for (const Ref<Anchor>& anchor : anchorList)
    if (anchor) anchor->setEnabled(false);
}

void AnchorCtrlForNotch::onStarted() {
  if (mode == RatioMode::FitToNotch && IsiPhoneX()) start(RepositionAfterFrame());
}

Routine AnchorCtrlForNotch::RepositionAfterFrame() {
  co_await endOfFrame();
  Reposition();
}

void AnchorCtrlForNotch::Reposition() {
  for (const Ref<Anchor>& anchor : anchorList) {
    if (!anchor) continue;
    // Adds to the offset, so a second call would push the widget another 90 units inward.
    anchor->offset.x += inward(anchor->side) * kNotch;
    anchor->setEnabled(true);
  }
  // Takes the height as 720 units: at 2436 x 1125 pixels a unit is 1.5625 pixels and the width
  // about 1559 units.
  const float pixels = static_cast<float>(screen::height()) / 720;  // of one unit
  const float away = static_cast<float>(screen::width()) / pixels * 0.5f - kNotch / pixels;
  if (blackPanel_L) blackPanel_L->setPosition({-away, 0});
  if (blackPanel_R) blackPanel_R->setPosition({away, 0});
  Utility::RefreshUIAnchor();
}
