/*
 * Opens a scenario by its group, or finds a card's or character's row and hands it to the cinema
 * popup; an ID without a row opens nothing.
 */
#include "dev/StoryGallery.h"

#include "lobby/scenario/ScenarioMgr.h"
#include "lobby/scenario/UIBookCardCinemaPopup.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIStoryGallery)
SCREEN_LAYOUT(UIStoryGallery, {.scenes = {"StoryGallery"}, .leftOut = {"OnClickClose"}})

void UIStoryGallery::OnClick_Story(int32_t group) { ScenarioMgr::Instance()->Open(group); }

void UIStoryGallery::OnClick_Card(int32_t id) {
  if (const auto* card = Rows().FindCard(id)) UIBookCardCinemaPopup::ShowFriend(*card);
}

void UIStoryGallery::OnClick_Hero(int32_t id) {
  if (const auto* hero = Rows().FindCharacter(id)) UIBookCardCinemaPopup::ShowFriend(*hero);
}
