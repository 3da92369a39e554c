/*
 * Switches the lobby's main panels and keeps order among popups, the goods bar, touches and
 * backgrounds. SetPanelType closes the old panel and, at once or after its closing animation,
 * ShowPanel opens the screen that lobby_panels names for the type, with its top bar and
 * background. Tracked popups stand in activepopuplist_ in the order they opened; the last one
 * decides what the goods bar shows, and when the list empties LastPopupClosed refreshes the home
 * panel. Hooks of screens may change the panel again midway, so PanelType is compared anew after
 * such steps.
 */
#include "lobby/shell/LobbyUIManager.h"

#include "assets/ResourceMgr.h"
#include "core/input/BaseCustomInput.h"
#include "engine/render/screen.h"
#include "engine/ui/pointer.h"
#include "engine/ui/root.h"
#include "lobby/LobbyView.h"
#include "lobby/shell/LobbyDoorPopup.h"
#include "lobby/shell/NotificationManager.h"
#include "lobby/shell/UIBGUnit.h"
#include "lobby/shell/lobby_panels.h"
#include "screens/UIValue.h"
#include "screens/backgrounds.h"
#include "state/GameInfo.h"

REGISTER_CLASS(LobbyUIManager)

// --- Life

void LobbyUIManager::onCreated() {
  Super::onCreated();
  if (!s_instance) s_instance = this;
  if (kBlackScene) kBlackScene->setActive(true);
  if (block) block->setActive(false);
  // On screens of any shape all of the interface shows.
  const SceneObject* parent = object()->parent();
  if (UIRoot* root = parent ? parent->get<UIRoot>() : nullptr) root->setFit(true, true);
}

// --- The main panel

ePANELTYPE LobbyUIManager::GetPanelType(std::string_view subject) {
  const auto type = enumValue<ePANELTYPE>(subject);
  return type.value_or(ePANELTYPE::NULL_);
}

FComponent* LobbyUIManager::MainPanel() const { return GetActiveUI(lobby_panels::Of(PanelType).screen); }

void LobbyUIManager::SetPanelType(ePANELTYPE type, bool bImmediately) {
  using enum ePANELTYPE;
  if (type == PanelType) return;
  const bool opensEvent = type == EVENT_STORY_MAIN || type == EVENT_CHANGE_MAIN || type == EVENT_MISSION;
  if (opensEvent && PanelType == MAIN) panelTypeRemamberStart_ = MAIN;

  if (type == MAIN) ForgetWays();
  float wait = 0;
  // MainPanel looks the screen up by PanelType, so the old one must be taken before the exchange
  // below.
  const Ref<FComponent> old = MainPanel();
  PrepanelType = std::exchange(PanelType, type);
  // A change still waiting for its animation is dropped: going from one panel to a second and
  // quickly on to a third shows only the third.
  cancelLater(&LobbyUIManager::ShowPanel);
  if (old) {
    // ShowPanelBG needs this index later to hide the background that the closed panel leaves
    // behind.
    panelbgindex_ = old->kBGIndex;
    wait = old->GetCloseAniTime();
    old->SetUIActive(false, true);
  }
  if (PanelType != type) return;  // the old one's last hook went elsewhere
  if (bImmediately)
    ShowPanel();
  else
    callLater(&LobbyUIManager::ShowPanel, wait);
}

void LobbyUIManager::ShowPanel() {
  const lobby_panels::Row& panel = lobby_panels::Of(PanelType);
  if (PanelType == ePANELTYPE::MAIN) NotificationManager::InitAll();
  if (!panel.screen.empty()) {
    ShowTopPanel();
    showCurrentPanel_ = ShowUI(panel.screen, true);
  }
  // ReturnFromTraining can move on to CHARINFO. The type then no longer matches, and kBlackScene
  // is left to the ShowPanel of that change.
  const ePANELTYPE shown = PanelType;
  if (shown == ePANELTYPE::MAIN) ReturnFromTraining();
  ShowPanelBG();
  if (kBlackScene && PanelType == shown) kBlackScene->setActive(false);
}

void LobbyUIManager::ShowTopPanel() {
  UITopPanel* top = GetUI<UITopPanel>("TopPanel");
  if (!top) return;
  const auto state = lobby_panels::Of(PanelType).top;
  if (!state) return top->OnClose();
  if (!top->object()->activeSelf()) top->SetUIActive(true, false);
  top->SetTopStatePlay(*state);
}

// The training room was entered from one of two screens; the board tells which.
void LobbyUIManager::ReturnFromTraining() {
  UIValue& values = *UIValue::Instance();
  if (!values.ContainsKey(EParamType::LobbyToTrainingRoom) ||
      !values.ContainsKey(EParamType::TrainingCharTID))
    return;
  const std::string screen = *values.GetValue<EParamType::LobbyToTrainingRoom>(true);
  values.RemoveValue(EParamType::TrainingCharTID);
  if (screen == "CharInfoTabSkillPanel") {
    // Tab 2 is the skill tab, the same number that charInfoTabOf uses in the growth guide. It goes
    // onto the board before the panel opens.
    values.SetValue<EParamType::CharInfoTab>(2);
    SetPanelType(ePANELTYPE::CHARINFO);
  } else if (screen == "BookCharInfoPopup") {
    for (const char* popup : {"BookMainPopup", "BookCharListPopup", "BookCharInfoPopup"}) ShowUI(popup, true);
  }
}

void LobbyUIManager::OnlyOneEnable(std::string_view componentName) {
  // With the list emptied first, HideComponent finds nothing to erase for the popups closed below,
  // so they neither move the goods bar nor set off LastPopupClosed.
  activepopuplist_.clear();
  showCurrentPanel_ = nullptr;
  for (const Ref<FComponent>& screen : shownScreens())
    if (screen && screen->object()->activeSelf() && screen->object()->name != componentName)
      screen->SetUIActive(false, true);
  if (componentName != "TopPanel") showCurrentPanel_ = GetUI<FComponent>(componentName);
}

// --- Popups and the goods bar

static constexpr int32_t kGoodsRise = 5;  // of the bar over its popup

// EXCEPT keeps a popup out of the list and away from the goods bar, as in the layout of the lobby
// door.
static bool isTracked(const FComponent& screen) {
  return screen.Type == FComponent::TYPE::Popup && screen.kPopupGoodsType != ePOPUPGOODSTYPE::EXCEPT;
}

// Lifts the popup above the others in the list by moving every Panel inside it by the same amount,
// which keeps their order among themselves. With an original depth of 100, where it now stands,
// and others at 100 and 130 it goes to 140, and an inner Panel at 103 to 143. Once the others are
// gone, the same sum takes it back to 100. The gap of 10 leaves room for the goods bar, 5 above
// its popup.
void LobbyUIManager::StandOnTop(FComponent& popup) const {
  constexpr int32_t kGap = 10;
  int32_t depth = popup.OriginalPanelDepth();
  for (const Ref<FComponent>& other : activepopuplist_)
    if (other && other != &popup) depth = std::max(depth, other->GetPanelDepth() + kGap);
  const int32_t rise = depth - popup.GetPanelDepth();
  if (rise == 0) return;
  for (Panel* panel : popup.object()->getAllInChildren<Panel>()) panel->setDepth(panel->depth() + rise);
  const bool hasGoods = !activepopuplist_.empty() && activepopuplist_.back() == &popup &&
                        popup.kPopupGoodsType != ePOPUPGOODSTYPE::NONE;
  UIGoodsPopup* goods = hasGoods ? GetUI<UIGoodsPopup>("GoodsPopup") : nullptr;
  if (goods) goods->Follow(popup.GetPanelDepth() + kGoodsRise);
}

void LobbyUIManager::ShowComponent(FComponent* comp) {
  if (!isTracked(*comp)) return;
  if (std::find(activepopuplist_.begin(), activepopuplist_.end(), comp) == activepopuplist_.end())
    activepopuplist_.push_back(comp);
  ShowGoods(comp->kPopupGoodsType, comp->GetPanelDepth() + kGoodsRise);
  LobbyView::Instance().SetShowLobbyPlayer();
}

void LobbyUIManager::HideComponent(FComponent* comp) {
  // Dead references go along with comp, so back() below is a living popup. When nothing was erased
  // the popup was not tracked, and the goods bar stays as it is.
  if (std::erase_if(activepopuplist_, [comp](const Ref<FComponent>& p) { return !p || p == comp; }) == 0)
    return;
  if (activepopuplist_.empty()) return LastPopupClosed();
  const FComponent& last = *activepopuplist_.back();
  ShowGoods(last.kPopupGoodsType, last.GetPanelDepth() + 10);
}

void LobbyUIManager::ShowGoods(ePOPUPGOODSTYPE type, int32_t depth) {
  UIGoodsPopup* goods = GetUI<UIGoodsPopup>("GoodsPopup");
  if (!goods) return;
  if (type == ePOPUPGOODSTYPE::NONE)
    goods->HideGoodsStatePlay();
  else
    goods->ShowGoodsStatePlay(type, depth);
}

void LobbyUIManager::LastPopupClosed() {
  ShowGoods(ePOPUPGOODSTYPE::NONE, 0);
  if (PanelType != ePANELTYPE::MAIN) return;
  NotificationManager::InitAll();
  InitComponent("MainPanel");
}

// The home panel begins anew once, when all of them are gone.
void LobbyUIManager::HideAll(FComponent::TYPE e, bool bani) {
  // The list is emptied before the popups close, so HideComponent does not move the goods bar for
  // each one. The second look at the list covers a popup opened by a closing hook: LastPopupClosed
  // then waits until that one closes.
  const bool hadPopups = e == FComponent::TYPE::Popup && !std::exchange(activepopuplist_, {}).empty();
  Super::HideAll(e, bani);
  if (hadPopups && activepopuplist_.empty()) LastPopupClosed();
}

void LobbyUIManager::OnUIOpen(FComponent*) { LobbyView::Instance().SetShowLobbyPlayer(); }
void LobbyUIManager::OnUIClose(FComponent*) { LobbyView::Instance().SetShowLobbyPlayer(); }

void LobbyUIManager::ShowHowToStrongPopup() {
  UIValue::Instance()->SetValue<EParamType::HowToBeStrongCUID>(account().SeleteCharUID);
  ShowUI("HowToBeStrongV2Popup", true);
}

// --- Touches

void LobbyUIManager::EnableBlockUI(bool enable, float autoDisableTime) {
  if (block) block->setActive(enable);
  // A further timed block starts the countdown over: 1 second, then 2 seconds asked for half a
  // second later, ends 2.5 seconds after the first call. A time of 0 or less starts no countdown.
  if (enable && autoDisableTime > 0) restart("block", DelayedDisableBlockUI(autoDisableTime));
}

Routine LobbyUIManager::DelayedDisableBlockUI(float delay) {
  co_await seconds(delay);
  EnableBlockUI(false);
}

void LobbyUIManager::SetUICameraMultiTouch(bool flag) { pointer::setMultiTouch(flag); }

// --- Backgrounds of the main panels

static UIBGUnit* unitOf(SceneObject* background) {
  return background ? background->get<UIBGUnit>() : nullptr;
}

// Panels that share an index keep their background up across the change; otherwise the one noted
// by SetPanelType is hidden first. An index of -1 stands for no background at all.
void LobbyUIManager::ShowPanelBG() {
  if (!showCurrentPanel_) return;
  const int32_t index = showCurrentPanel_->kBGIndex;
  if (index == -1) return PanelBGAllHide();
  if (panelbgindex_ != index)
    if (UIBGUnit* old = unitOf(GetPanelBG(panelbgindex_))) old->SetUIActive(false, 0);
  UIBGUnit* background = unitOf(GetPanelBG(index));
  if (background && !background->object()->activeSelf()) background->SetUIActive(true, 0);
}

void LobbyUIManager::PanelBGAllHide() {
  for (const Ref<SceneObject>& background : PanelBGList)
    if (background && background->activeSelf())
      if (UIBGUnit* unit = unitOf(background)) unit->SetUIActive(false, 0);
}

void LobbyUIManager::PanelBGShowAll() {
  for (const Ref<SceneObject>& background : PanelBGList)
    if (background && background->activeSelf())
      if (UIBGUnit* unit = unitOf(background)) unit->SetUIActive(true, 0);
}

void LobbyUIManager::BG_Stage(int32_t bgIndex, int32_t chapter, int32_t difficulty) {
  UIBGUnit* background = unitOf(GetPanelBG(bgIndex));
  if (!background) return;
  const auto& table = account().GameClientTable;
  const auto* row = table ? table->FindChapter(chapter) : nullptr;
  background->SetBgTexture(row ? ResourceMgr::LoadFromAssetBundle<Texture>("story", row->Bg) : nullptr,
                           difficulty);
}

void LobbyUIManager::BG_Arena(int32_t bgIndex, const std::string& bgFilePath, int32_t difficulty) {
  if (UIBGUnit* background = unitOf(GetPanelBG(bgIndex)))
    background->SetBgTexture(ResourceMgr::LoadFromAssetBundle<Texture>("story", bgFilePath), difficulty);
}

void LobbyUIManager::BG_Event(int32_t bgIndex, int32_t eventid, int32_t type, int32_t difficulty) {
  UIBGUnit* background = unitOf(GetPanelBG(bgIndex));
  if (!background || type == 0) return;
  if (const auto banner = FindEventBackground(eventid))
    background->SetBgBanner(banner->UrlImage, banner->Localizes[0], difficulty);
}

// --- Facilities

void LobbyUIManager::ChangeFacility(const std::string& facilityEffectType) {
  for (const auto& facility : account().FacilityList) {
    if (!facility->TableData || facility->TableData->EffectType != facilityEffectType) continue;
    // The first facility with this effect decides, and the return below keeps the door from being
    // shown again for another. Its ParentsID, not its own id, is the place entered.
    const int32_t place = facility->TableData->ParentsID;
    for (const char* panel : {"FacilityPanel", "FacilityItemPanel"})
      if (IsActiveUI(panel)) HideUI(panel, true);
    UIValue::Instance()->SetValue<EParamType::FacilityID>(place);
    LobbyDoorPopup::Show({this, &LobbyUIManager::EnterFacility, place}, true);
    return;
  }
}

void LobbyUIManager::EnterFacility(int32_t place) {
  LobbyView::Instance().MoveToFacility(place);
  const auto* row = Rows().FindFacility(place);
  const ePANELTYPE panel = row ? lobby_panels::OfFacility(*row) : ePANELTYPE::NULL_;
  if (panel == ePANELTYPE::NULL_) return;
  SetPanelType(panel);
  // SetPanelType does nothing if the type is already current, as when one facility follows another
  // with the same panel. ChangeFacility may have hidden that screen, so it has to be shown here.
  ShowUI(lobby_panels::Of(panel).screen, true);
}
