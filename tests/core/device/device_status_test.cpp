/*
 * Checks how often a clock label is refreshed and how anchored widgets are moved away from a
 * notch, with a manual clock and a chosen resolution.
 */
#include "core/device/AnchorCtrlForNotch.h"
#include "core/device/DeviceBatteryAndDate.h"
#include "engine/render/screen.h"
#include "engine/time/clock.h"
#include "support/ui_fixture.h"

namespace {

using DeviceStatus = UITest;

TEST_F(DeviceStatus, ShowsTheTimeEveryHalfMinute) {
  clock::setManual(DateTime(2024, 5, 31, 9, 5));
  auto* status = add<DeviceBatteryAndDate>("Status");
  status->kTimeLabel = add<Label>("Time");
  frame();
  EXPECT_EQ(status->kTimeLabel->text(), "09:05");
  // 242 minutes are 4:02 hours, so 09:05 becomes 13:07. The jump of the clock alone doesn't
  // refresh the label; that waits until 30 have been played.
  clock::advance(TimeSpan::fromMinutes(242));
  frame(29);
  EXPECT_EQ(status->kTimeLabel->text(), "09:05");
  frame(1);
  EXPECT_EQ(status->kTimeLabel->text(), "13:07");
  clock::useDevice();
}

TEST_F(DeviceStatus, KeepsWidgetsOffTheNotch) {
  screen::setResolution(2436, 1125, screen::Mode::FullScreen);
  auto* notch = add<AnchorCtrlForNotch>("Notch");
  notch->blackPanel_L = create("Left", panel->object());
  for (const Pivot side : {Pivot::TopLeft, Pivot::Top, Pivot::Right}) {
    auto* anchor = addWidget("Widget", 10, 10)->object()->add<Anchor>();
    anchor->side = side;
    notch->anchorList.push_back(anchor);
  }
  // The list was still empty when the component was added, so this has to run once more.
  notch->onCreated();  // as when a template has filled the list
  frame();
  const auto& anchors = notch->anchorList;
  // A disabled anchor can't overwrite the position that Reposition() gives its widget.
  EXPECT_FALSE(anchors[0]->enabled());
  notch->Reposition();
  const float half = static_cast<float>(root->activeWidth()) / 2;
  EXPECT_NEAR(anchors[0]->object()->position().x, -half + 90, 1);
  EXPECT_NEAR(anchors[1]->object()->position().x, 0, 1);
  EXPECT_NEAR(anchors[2]->object()->position().x, half - 90, 1);
  EXPECT_NEAR(notch->blackPanel_L->position().x, -721.92f, 0.01f);
}

}  // namespace
