/*
 * Looks up the ways to a thing, shows a button for each, and follows the one clicked; places_ ties
 * a button's index to its way.
 */
#include "lobby/inventory/UIAcquisitionInfoUnit.h"

#include <algorithm>

#include "core/FLocalizeString.h"
#include "lobby/inventory/ways_to_get.h"

REGISTER_CLASS(UIAcquisitionInfoUnit)

void UIAcquisitionInfoUnit::UpdateSlot(int32_t acquisitionid) {
  places_ = WaysToGet(acquisitionid);
  for (size_t i = 0; i < kBtnList.size(); ++i) {
    setActive(kBtnList[i], i < places_.size());
    // There may be fewer labels than buttons, so both lists bound the index.
    if (i < std::min(places_.size(), kLabelList.size()))
      FLocalizeString::SetLabel(kLabelList[i], places_[i]->Desc);
  }
}

void UIAcquisitionInfoUnit::OnClick_AcquisitionBtn(int32_t i) {
  if (i >= 0 && i < std::ssize(places_)) FollowWay(*places_[static_cast<size_t>(i)]);
}
