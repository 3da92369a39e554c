/*
 * Shows what the next level of a facility would change and cost, asks for it, and has the lobby
 * play the result. Everything concerns the head of the group, looked up anew on each call, so the
 * level read after the answer is the one reached. The popup keeps only whether the materials
 * suffice, as found by the last Renewal. After success the panels are hidden and the popup closes;
 * a callback given to the lobby view brings the panels back.
 */
#include "lobby/facility/UIFacilityUpGradePopup.h"

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/LobbyView.h"
#include "lobby/facility/FacilityJob.h"
#include "lobby/inventory/materials.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/goods_prompts.h"
#include "lobby/shell/lobby_panels.h"
#include "lobby/shell/tutorial_steps.h"
#include "requests/facilities.h"
#include "rules/requirements.h"
#include "screens/MessageToastPopup.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIFacilityUpGradePopup)
SCREEN_LAYOUT(UIFacilityUpGradePopup, {.scenes = {"Lobby"},
                                       .values = {{"Type", "Popup"}},
                                       .counts = {{"kInfoList", 2}, {"kMatList", 4}}})

static LobbyUIManager& lobby() { return *LobbyUIManager::Instance(); }

// Any member of the group may have been opened; its ParentsID leads to the head. A missing record
// or table row on the way gives null, so callers need no further test of TableData.
Shared<FacilityData> UIFacilityUpGradePopup::Facility() const {
  const auto opened = account().GetFacilityData(FacilityId);
  const auto head =
      opened && opened->TableData ? account().GetFacilityData(opened->TableData->ParentsID) : nullptr;
  return head && head->TableData ? head : nullptr;
}

// Asked for with the present level: at level 3 this is the cost of the step to 4. Null means that
// there is no such entry.
const GameTable::ItemReqList::Param* UIFacilityUpGradePopup::Cost(const FacilityData& facility) {
  return GameSupport::requirementAt(facility.TableData->LevelUpItemReq, facility.Level);
}

// --- What it shows

void UIFacilityUpGradePopup::Renewal(bool bChildren) {
  constexpr int32_t kLevel = 1099;
  Super::Renewal(bChildren);
  const auto facility = Facility();
  if (!facility) return;
  const auto& row = *facility->TableData;
  const int32_t level = facility->Level;
  FLocalizeString::SetLabel(kNameLabel, row.Name);
  FLocalizeString::SetLabel(kLevelLabel, eTEXTID::LEVEL_OF_MOST_TEXT, level, row.MaxLevel);
  ShowChange(0, kLevel, level, level + 1, true);
  // The effect row is hidden when the effect doesn't grow with the level.
  ShowChange(1, row.EffectDesc, facility->GetEffectValue(level), facility->GetEffectValue(level + 1),
             row.IncEffectValue > 0);

  const auto* cost = Cost(*facility);
  setActive(kGoodsUnit, cost != nullptr);
  // Without a cost an empty requirement is passed, so the material cells and _bmat are still
  // brought up to date.
  _bmat = ShowMaterials(kMatList, cost ? *cost : GameTable::ItemReqList::Param());
  if (cost && kGoodsUnit) kGoodsUnit->InitGoodsUnit(eGOODSTYPE::GOLD, cost->Gold, true, false);
}

void UIFacilityUpGradePopup::ShowChange(size_t row, int32_t text, int32_t now, int32_t next, bool isShown) {
  if (row >= kInfoList.size()) return;
  const FacilityUpgradeInfo& info = kInfoList[row];
  Utility::SetActive(info.bgSprObj, isShown);
  for (const Label* label : {info.textLabel.get(), info.nowLabel.get(), info.nextLabel.get()})
    setActive(label, isShown);
  FLocalizeString::SetLabel(info.textLabel, text);
  FLocalizeString::SetLabel(info.nowLabel, "{0:#,##0}", now);
  FLocalizeString::SetLabel(info.nextLabel, "{0:#,##0}", next);
}

// --- Doing it

void UIFacilityUpGradePopup::OnClick_SeleteBtn() {
  const auto facility = Facility();
  if (!facility) return;
  // Tested before the cost, so the highest level gets its own message rather than one about
  // materials.
  if (facility->Level >= facility->TableData->MaxLevel)
    return MessageToastPopup::Show(eTEXTID::IS_HIGHEST_GRADE);
  const auto* cost = Cost(*facility);
  if (!cost) return;
  if (!_bmat) return MessageToastPopup::Show(eTEXTID::LACKS_MATERIALS);
  if (!GameSupport::IsCheckGoods(eGOODSTYPE::GOLD, cost->Gold)) return;
  // The id sent is that of the head, whichever member was opened.
  Send_ReqFacilityUpgrade(facility->TableID, {this, &UIFacilityUpGradePopup::OnNetFacilityLevelUp});
}

static void bringScreensBack() {
  // This runs from a callback, so the manager is tested before lobby() dereferences it.
  if (!LobbyUIManager::Instance()) return;
  lobby().ShowUI("TopPanel", false);
  if (lobby().PanelType == ePANELTYPE::FACILITY || lobby().PanelType == ePANELTYPE::FACILITYITEM)
    lobby().ShowUI(lobby_panels::Of(lobby().PanelType).screen, true);
  FacilityJob::RenewScreens();
}

// How it works is told once, when the first one of its kind is there.
static void explain(std::string_view kind) {
  using enum eTutorialFlag;
  static const std::map<std::string_view, eTutorialFlag> kGuides = {{"FAC_CHAR_EXP", FAC_CHAR_EXP},
                                                                    {"FAC_CHAR_SP", FAC_CHAR_SP},
                                                                    {"FAC_ITEM_COMBINE", FAC_ITEM_COMBINE},
                                                                    {"FAC_WEAPON_EXP", FAC_WEAPON_EXP}};
  // Kinds without an entry, such as the trade, explain nothing.
  if (const auto guide = kGuides.find(kind); guide != kGuides.end())
    GameSupport::ShowTutorialFlag(guide->second);
}

void UIFacilityUpGradePopup::OnNetFacilityLevelUp(int32_t result, std::shared_ptr<PktMsgType>) {
  const auto facility = Facility();
  // A failed request changes nothing here and leaves the popup open.
  if (result != 0 || !facility) return;
  for (const char* screen : {"TopPanel", "FacilityPanel", "FacilityItemPanel"})
    if (lobby().IsActiveUI(screen)) lobby().HideUI(screen, false);
  // The record has its new level by now, so 1 means that the room was just built, from 0.
  const bool isNew = facility->Level == 1;
  // The callback takes copies and not this, as the popup is closed before the lobby view gets it.
  const auto after = Callback<void()>::unowned([isNew, kind = facility->TableData->EffectType] {
    bringScreensBack();
    if (isNew) explain(kind);
  });
  // The base version is called on purpose: the one below would show the panels again at once,
  // before the lobby view has called back.
  Super::OnClickClose();
  LobbyView& place = LobbyView::Instance();
  isNew ? place.FacilityActivation(*facility, after) : place.SetFacilityUpGrade(*facility, after);
}

// Leaving without an upgrade: the top panel and an open facility panel are shown again before the
// popup goes.
void UIFacilityUpGradePopup::OnClickClose() {
  lobby().ShowUI("TopPanel", false);
  const ePANELTYPE panel = lobby().PanelType;
  if (panel == ePANELTYPE::FACILITY || panel == ePANELTYPE::FACILITYITEM)
    lobby().ShowUI(lobby_panels::Of(panel).screen, false);
  Super::OnClickClose();
}
