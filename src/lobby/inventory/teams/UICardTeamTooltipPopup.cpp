/*
 * Fills the tooltip for one card team and sets it beside the button that asked for it. `Show` gets
 * the popup from the lobby's manager and hands over to `InitCardTeamToolTip`, which makes it
 * active, picks the arrow, has `PutBeside` place it and then writes the cards and texts.
 */
#include "lobby/inventory/teams/UICardTeamTooltipPopup.h"

#include <algorithm>

#include "core/AppMgr.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/inventory/teams/UICardTeamSlot.h"
#include "lobby/shell/LobbyUIManager.h"

REGISTER_CLASS(UICardTeamTooltipPopup)
SCREEN_LAYOUT(UICardTeamTooltipPopup,
              {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}, {"kPopupGoodsType", "EXCEPT"}}})

using enum CardTeamToolTipPopup::eCardToolTipDir;

void CardTeamToolTipPopup::Show(int32_t cardFormationTID, SceneObject* target, eCardToolTipDir dir) {
  LobbyUIManager* lobby = LobbyUIManager::Instance();
  if (!lobby || AppMgr::Instance()->SceneType != AppMgr::eSceneType::Lobby) return;
  if (auto* tooltip = lobby->GetUI<UICardTeamTooltipPopup>("CardTeamTooltipPopup"))
    tooltip->InitCardTeamToolTip(cardFormationTID, target, dir);
}

void UICardTeamTooltipPopup::InitCardTeamToolTip(int32_t cardFormationTID, SceneObject* target,
                                                 CardTeamToolTipPopup::eCardToolTipDir dir) {
  const CardTeam* team = Rows().FindCardFormation(cardFormationTID);
  // An unknown team leaves the popup as it was, since nothing has been touched yet.
  if (!team) return;
  SetUIActive(true, true);
  Utility::SetActive(kArrow_L, dir == LEFT);
  Utility::SetActive(kArrow_R, dir == RIGHT);
  // Without a target the tooltip keeps its last place.
  if (target) PutBeside(*target, dir);

  ShowTeamCard(kCardTeamSlot00, team->CardID1, false);
  ShowTeamCard(kCardTeamSlot01, team->CardID2, false);
  ShowTeamCard(kCardTeamSlot02, team->CardID3, false);
  FLocalizeString::SetLabel(kCardTeamNameLabel, team->Name);
  FLocalizeString::SetLabel(kValueLabel, CardTeamDesc(*team));
}

// An object without a widget counts as a point, so only the gap and the other's half size keep the
// two apart.
static Vec2 halfSizeOf(const SceneObject& object) {
  const auto* widget = object.get<Widget>();
  return widget ? Vec2{widget->width() * 0.5f, widget->height() * 0.5f} : Vec2{};
}

void UICardTeamTooltipPopup::PutBeside(SceneObject& target, CardTeamToolTipPopup::eCardToolTipDir dir) {
  constexpr Vec2 kScreen{640, 360};  // half of the smallest
  constexpr float kGap = 16;
  if (!kRootObj) return;
  const Vec2 half = halfSizeOf(*kRootObj), button = halfSizeOf(target);
  // Taking the button's world position and reading back the local one gives the button's place in
  // the coordinates of the tooltip's parent, which the offsets and bounds below use.
  kRootObj->setWorldPosition(target.worldPosition());
  Vec3 place = kRootObj->position();
  // `dir` is the button's side, so the tooltip moves the other way: with half widths of 50 and
  // 200, LEFT shifts it right by 50 + 200 + 16 = 266.
  if (dir == LEFT) place.x += button.x + half.x + kGap;
  if (dir == RIGHT) place.x -= button.x + half.x + kGap;
  if (dir == NONE) place.y += button.y + half.y + kGap;
  // How far the centre may go from the middle with the gap still free at the edge: a tooltip of
  // 400 by 200 gets 640 - 200 - 16 = 424 and 360 - 100 - 16 = 244. Neither may become negative, or
  // the clamps below have crossed bounds.
  const Vec2 room = kScreen - half - Vec2{kGap, kGap};
  kRootObj->setPosition({std::clamp(place.x, -room.x, room.x), std::clamp(place.y, -room.y, room.y), 0});
}
