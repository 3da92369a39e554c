#include "dev/StoryGallery.h"

#include "lobby/scenario/ScenarioMgr.h"

REGISTER_CLASS(UIStoryGallery)
SCREEN_LAYOUT(UIStoryGallery, {.scenes = {"StoryGallery"}, .leftOut = {"OnClickClose"}})

void UIStoryGallery::OnClick_Story(int32_t group) { ScenarioMgr::Instance()->Open(group); }
