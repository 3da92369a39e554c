/*
 * Serves both themes and effects with one kind of row: the update method that ran last decides
 * what a tap, the off button and the buy button act on. A set effect_ means an effect, otherwise
 * theme_ holds the theme's ID.
 */
#include "lobby/room/UIFigureRoomEnvMenuListSlot.h"

#include "lobby/LobbyView.h"
#include "lobby/room/UIFigureRoomPanel.h"
#include "lobby/room/room_ways.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIFigureRoomEnvMenuListSlot)

UIFigureRoomPanel* UIFigureRoomEnvMenuListSlot::Panel() const {
  return ParentGO ? ParentGO->get<UIFigureRoomPanel>() : nullptr;
}

void UIFigureRoomEnvMenuListSlot::UpdateThemeSlot(const GameTable::RoomTheme::Param& theme) {
  theme_ = theme.ID;
  // Cleared because the handlers test effect_ first; one left from earlier use would make this
  // theme act as an effect.
  effect_ = nullptr;
  const bool isOwned = account().IsRoomThema(theme.ID);
  Show(theme.Name, isOwned, isOwned && LobbyView::Instance().IsSameRoom(theme.ID), theme.PreVisible != 0);
  setActive(btnOff, false);
}

void UIFigureRoomEnvMenuListSlot::UpdateEffectSlot(const Shared<RoomThemeFuncData>& effect) {
  theme_ = 0;
  effect_ = effect;
  const bool isOwned = account().IsRoomFunc(effect->TableID);
  Show(effect->TableData ? effect->TableData->Name : 0, isOwned, isOwned && effect->On, true);
  setActive(btnOff, isOwned && effect->On);
}

void UIFigureRoomEnvMenuListSlot::OnBtnClick() {
  UIFigureRoomPanel* panel = Panel();
  if (!IsOwned() || !panel) return;
  // A tap on the theme that is already open does nothing, so the room isn't entered twice.
  if (effect_)
    panel->Switch(*effect_, true);
  else if (!LobbyView::Instance().IsSameRoom(theme_))
    RoomWays::Enter(theme_);
}

void UIFigureRoomEnvMenuListSlot::OnBtnOff() {
  if (UIFigureRoomPanel* panel = Panel(); panel && effect_) panel->Switch(*effect_, false);
}

void UIFigureRoomEnvMenuListSlot::OnBtnBuy() {
  UIFigureRoomPanel* panel = Panel();
  if (!panel) return;
  // Only a theme passes a callback, which offers to go there once it is bought.
  if (effect_)
    RoomWays::ShowOffer(*panel, RoomWays::OfferOf(eREWARDTYPE::ROOMFUNC, effect_->TableID));
  else
    RoomWays::ShowOffer(*panel, RoomWays::OfferOf(eREWARDTYPE::ROOMTHEME, theme_),
                        {panel, &UIFigureRoomPanel::OnThemeBought, theme_});
}
