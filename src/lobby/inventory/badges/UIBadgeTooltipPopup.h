#pragma once
// UIBadgeTooltipPopup: what the badges of a team give: the main option, which is that of the first badge, the
// bonus for badges that share it, and every single option. BadgeToolTipPopup::Show opens it beside a button
// of the lobby; a touch closes it.

#include "core/FComponent.h"
#include "core/enums/items.h"
#include "engine/ui/sprite.h"
#include "state/records/equipment.h"

class UIBadgeTooltipPopup;

namespace BadgeToolTipPopup {
ENUM(eToolTipDir, int32_t, LEFT = 0, RIGHT = 1, NONE = 2)  // where its point is

UIBadgeTooltipPopup* GetBadgeToolTipPopup();  // null outside the lobby
// The list may hold null for empty places. `poskind`: ARENA or ARENA_TOWER, whose places count.
void Show(const SharedList<BadgeData>& badgeList, const SceneObject& target, eToolTipDir dir,
          eContentsPosKind poskind);
}  // namespace BadgeToolTipPopup

// A line for one option, with the number of the place it comes from.
class BadgeToolTipSubOpt : public Component {
  CLASS(BadgeToolTipSubOpt, Component)
  Ref<Label> kSubOptLabel;
  Ref<SceneObject> kSubOptSlotObj;
  Ref<Label> kSubOptSlotLabel;
  FIELDS(kSubOptLabel, kSubOptSlotObj, kSubOptSlotLabel)

  void Show(const std::string& text, int32_t place);
  void Hide();
};

class UIBadgeTooltipPopup : public FComponent {
  CLASS(UIBadgeTooltipPopup, FComponent)

  Ref<SceneObject> kRootObj;
  Ref<Sprite> kBGSpr;  // as high as all lines need; lower where there are fewer
  Ref<SceneObject> kBG_L, kBG_R;
  Ref<Picture> kMainOptIcon;
  Ref<Label> kMainOptDescLabel, kSetDescLabel;
  std::vector<Ref<BadgeToolTipSubOpt>> kSubOptList;
  FIELDS(kRootObj, kBGSpr, kBG_L, kBG_R, kMainOptIcon, kMainOptDescLabel, kSetDescLabel, kSubOptList)

  void InitBadgeToolTip(const SharedList<BadgeData>& badgeList, const SceneObject& target,
                        BadgeToolTipPopup::eToolTipDir dir, eContentsPosKind poskind);
  // Empty for an option that the tables don't know. `equipCnt` badges share the main option.
  static std::string GetBadgeOptDesc(const BadgeData& badge, size_t optSlot, int32_t mainOptID,
                                     int32_t equipCnt);

  void OnClick() { SetUIActive(false, true); }
  OPERATIONS(OnClick)

  void onCreated() override;

 private:
  void FitTo(size_t lines);
  int32_t fullHeight_ = 0;
};
