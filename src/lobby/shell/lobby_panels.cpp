/*
 * Answers which panel belongs to a stage, an event or a facility, and which screen, top bar state
 * and name text belong to a panel. One fixed table holds the panels' rows, and the other lookups
 * end in a panel type that can be looked up there. Whether a screen can be opened is asked of the
 * running FManager each time and isn't stored. The functions that lead somewhere pass through the
 * same check, so a missing screen ends in a toast and the player stays where he is.
 */
#include "lobby/shell/lobby_panels.h"

#include <map>

#include "core/FManager.h"
#include "lobby/shell/LobbyUIManager.h"
#include "screens/MessageToastPopup.h"
#include "state/GameInfo.h"

namespace lobby_panels {

const Row& Of(ePANELTYPE type) {
  using enum ePANELTYPE;
  using Top = UITopPanel::eTOPSTATE;
  constexpr int32_t kHeroes = 1031001, kBag = 1031002, kWishes = 1031003, kShop = 1031004, kTown = 1031005,
                    kArena = 1031006, kStory = 1031007, kEvents = 1031014, kRoom = 1031019,
                    kDispatch = 1031020;
  // Stands for a type without a row: empty screen, no bar state, name 0. It is static because Of
  // hands out a reference that must outlive the call.
  static const Row kNone;
  // Built at the first call and never changed, so a returned reference stays good. An empty second
  // value closes the top bar, as in the three figure room modes; a row without a third, such as
  // MAIN, keeps name 0.
  static const std::map<ePANELTYPE, Row> kRows = {
      {MAIN, {"MainPanel", Top::MAIN}},
      {CHARMAIN, {"CharMainPanel", Top::NORMAL, kHeroes}},
      {CHARINFO, {"CharInfoPanel", Top::CHAR, kHeroes}},
      {GACHA, {"GachaPanel", Top::GACHA, kWishes}},
      {ITEM, {"ItemPanel", Top::ITEM, kBag}},
      {STORE, {"StorePanel", Top::STORE, kShop}},
      {FACILITY, {"FacilityPanel", Top::FACILITY_IN, kTown}},
      {FACILITYITEM, {"FacilityItemPanel", Top::FACILITY_IN, kTown}},
      {FIGUREROOM, {"FigureRoomPanel", Top::ROOM, kRoom}},
      {FIGUREROOM_FREELOOK, {"FigureRoomFreeLookPanel", {}}},
      {FIGUREROOM_EDITMODE, {"FigureRoomEditModePanel", {}}},
      {FIGUREROOM_SAVELOAD, {"FigureRoomSaveLoadPanel", {}}},
      {STORYMAIN, {"StoryMainPanel", Top::STAGE, kStory}},
      {STORY, {"StoryPanel", Top::STAGE, kStory}},
      {DAILY, {"DailyPanel", Top::STAGE, kStory}},
      {TIMEATTACK, {"TimeAttackPanel", Top::STAGE, kStory}},
      {EVENT_STORY_MAIN, {"EventmodeStoryMainPanel", Top::STAGE, kEvents}},
      {EVENT_STORY_GACHA, {"EventmodeStoryResetGachaPanel", Top::STAGE, kEvents}},
      {EVENT_STORY_STAGE, {"EventmodeStoryStagePanel", Top::STAGE, kEvents}},
      {EVENT_CHANGE_MAIN, {"EventmodeExchangeMainPanel", Top::STAGE, kEvents}},
      {EVENT_CHANGE_STAGE, {"EventmodeExchangeStagePanel", Top::STAGE, kEvents}},
      {EVENT_CHANGE_REWARD, {"EventmodeExchangePanel", Top::STAGE, kEvents}},
      {ARENA, {"ArenaPanel", Top::STAGE, kArena}},
      {ARENA_TITLE, {"ArenaTitlePanel", Top::STAGE, kArena}},
      {ARENA_MAIN, {"ArenaMainPanel", Top::STAGE, kArena}},
      {CARD_DISPATCH, {"CardDispatchPanel", Top::NORMAL, kDispatch}},
      {ARENATOWER, {"ArenaTowerMainPanel", Top::ARENA_TOWER, kArena}},
      {ARENATOWER_STAGE, {"ArenaTowerStagePanel", Top::ARENA_TOWER, kArena}},
  };
  const auto found = kRows.find(type);
  return found == kRows.end() ? kNone : found->second;
}

bool Exists(ePANELTYPE type) {
  FManager* manager = FManager::Current();
  return manager && manager->GetUI(Of(type).screen);
}

ePANELTYPE OfEvent(int32_t eventId) {
  constexpr int32_t kStory = 1, kExchange = 3;
  const auto* event = Rows().FindEventSet(eventId);
  if (!event) return ePANELTYPE::NULL_;
  // An event of another type ends like an unknown id, so callers have only NULL_ to test.
  return event->EventType == kStory      ? ePANELTYPE::EVENT_STORY_STAGE
         : event->EventType == kExchange ? ePANELTYPE::EVENT_CHANGE_STAGE
                                         : ePANELTYPE::NULL_;
}

ePANELTYPE OfFacility(const GameTable::Facility::Param& facility) {
  using enum ePANELTYPE;
  static const std::map<std::string_view, ePANELTYPE> kPanels = {
      {"FAC_CHAR_EXP", FACILITY},         {"FAC_CHAR_SP", FACILITY},
      {"FAC_CARD_TRADE", FACILITY},       {"FAC_WEAPON_EXP", FACILITYITEM},
      {"FAC_ITEM_COMBINE", FACILITYITEM}, {"FAC_OPERATION_ROOM", FACILITYITEM}};
  const auto found = kPanels.find(facility.EffectType);
  return found == kPanels.end() ? NULL_ : found->second;
}

ePANELTYPE OfStage(const GameTable::Stage::Param& stage) {
  using enum ePANELTYPE;
  switch (static_cast<eSTAGETYPE>(stage.StageType)) {
    case eSTAGETYPE::STAGE_MAIN_STORY: return STORY;
    case eSTAGETYPE::STAGE_DAILY:
    case eSTAGETYPE::STAGE_SECRET: return DAILY;
    case eSTAGETYPE::STAGE_TIMEATTACK: return TIMEATTACK;
    case eSTAGETYPE::STAGE_PVP_PROLOGUE: return EVENT_STORY_STAGE;
    case eSTAGETYPE::STAGE_EVENT:
    // For both event types TypeValue holds the event's id, and the event's own type then decides
    // between the story and the exchange panel.
    case eSTAGETYPE::STAGE_EVENT_BONUS: return OfEvent(stage.TypeValue);
    default: return NULL_;
  }
}

bool IsReady(ePANELTYPE type) { return IsReady(Of(type).screen); }

bool IsReady(std::string_view screen) {
  FManager* manager = FManager::Current();
  const bool isReady = manager && manager->GetUI(screen);
  // The toast is part of the question, so code that only wants to know calls Exists.
  if (!isReady) MessageToastPopup::Show(eTEXTID::NOT_READY);
  return isReady;
}

void Show(ePANELTYPE type) {
  if (IsReady(type)) LobbyUIManager::Instance()->SetPanelType(type, false);
}

void ShowPopup(std::string_view name) {
  // Current() needs no test of its own: IsReady is false without a manager.
  if (IsReady(name)) FManager::Current()->ShowUI(name, true);
}

}  // namespace lobby_panels
