#include "lobby/shell/PanelName.h"

#include "core/FLocalizeString.h"
#include "engine/ui/label.h"

REGISTER_CLASS(PanelName)

static int32_t nameOf(ePANELTYPE panel) {  // the button's that leads there
  constexpr int32_t kHeroes = 1031001, kBag = 1031002, kWishes = 1031003, kShop = 1031004, kTown = 1031005,
                    kArena = 1031006, kStory = 1031007, kEvents = 1031014, kRoom = 1031019, kDispatch = 1031020;
  using enum ePANELTYPE;
  switch (panel) {
    case CHARMAIN:
    case CHARINFO: return kHeroes;
    case ITEM: return kBag;
    case GACHA: return kWishes;
    case STORE: return kShop;
    case FACILITY:
    case FACILITYITEM: return kTown;
    case ARENA:
    case ARENA_TITLE:
    case ARENA_MAIN:
    case ARENATOWER:
    case ARENATOWER_STAGE: return kArena;
    case STORYMAIN:
    case STORY:
    case DAILY:
    case TIMEATTACK: return kStory;
    case EVENT_STORY_MAIN:
    case EVENT_STORY_GACHA:
    case EVENT_STORY_STAGE:
    case EVENT_CHANGE_MAIN:
    case EVENT_CHANGE_STAGE:
    case EVENT_CHANGE_REWARD: return kEvents;
    case FIGUREROOM: return kRoom;
    case CARD_DISPATCH: return kDispatch;
    default: return 0;
  }
}

void PanelName::Show(ePANELTYPE panel) {
  const int32_t name = nameOf(panel);
  FLocalizeString::SetLabel(object()->get<Label>(), name ? FLocalizeString::Instance()->GetText(name) : "");
}
