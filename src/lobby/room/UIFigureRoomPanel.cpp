/*
 * Furnishes a room: a main menu leads to tabs, and these to lists of themes, effects and figures.
 * Each tab stores its choice in showsEffects_, kind_ and hero_, then GetLists gathers matching
 * rows, and only then may a list be updated, as its callbacks read those vectors. Rows call back
 * into Switch, Place and SelectFigureMoveToEditMode, which change the room and refresh the lists
 * or change the screen. A tap in the room selects a figure or else closes the menus. Leaving for
 * the lobby asks first whether to save.
 */
#include "lobby/room/UIFigureRoomPanel.h"

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/LobbyView.h"
#include "lobby/room/UIFigureRoomEnvMenuListSlot.h"
#include "lobby/room/UIFigureRoomIconListSlot.h"
#include "lobby/room/room_ways.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/tutorial_steps.h"
#include "requests/rooms.h"
#include "screens/MessagePopup.h"
#include "screens/MessageToastPopup.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIFigureRoomPanel)
SCREEN_LAYOUT(UIFigureRoomPanel, {.scenes = {"Lobby"},
                                  .values = {{"Type", "Panel"}},
                                  .rows = {{"listEnvSlot", "UIFigureRoomEnvMenuListSlot"},
                                           {"listIconSlot", "UIFigureRoomIconListSlot"},
                                           {"listSetting", "UIFigureRoomSetIconListSlot"}}})

static FigureRoomScene* room() { return FigureRoomScene::Instance(); }
static LobbyUIManager& screens() { return *LobbyUIManager::Instance(); }
// Parts may be missing from the layout, so null is accepted.
static void showPart(Component* part, bool shown) {
  if (part) part->object()->setActive(shown);
}

void UIFigureRoomPanel::onCreated() {
  Super::onCreated();
  tabBasic->EventCallBack = {this, &UIFigureRoomPanel::OnTabBaisc};
  tabEnv->EventCallBack = {this, &UIFigureRoomPanel::OnTabEnv};
  tabFigure->EventCallBack = {this, &UIFigureRoomPanel::OnTabFigure};
  tabEquipment->EventCallBack = {this, &UIFigureRoomPanel::OnTabEquipment};
  listEnvSlot->EventGetItemCount = {this, &UIFigureRoomPanel::EnvCount};
  listEnvSlot->EventUpdate = {this, &UIFigureRoomPanel::UpdateEnv};
  listIconSlot->EventGetItemCount = {this, &UIFigureRoomPanel::FigureCount};
  listIconSlot->EventUpdate = {this, &UIFigureRoomPanel::UpdateFigure};
  listSetting->EventGetItemCount = {this, &UIFigureRoomPanel::PlacedCount};
  listSetting->EventUpdate = {this, &UIFigureRoomPanel::UpdatePlaced};
}

void UIFigureRoomPanel::onShown() {
  InitComponent();
  Super::onShown();
}

void UIFigureRoomPanel::InitComponent() {
  screens().SetUICameraMultiTouch(true);
  CloseLists();
  isMenuOn_ = false;
  // The marks are set by hand because ShowMenu does nothing when the menu already counts as
  // closed.
  showPart(sprMenuOpen, true);
  showPart(sprMenuClose, false);
  showPart(btnOpenSaveLoad, false);
  if (!room()) return;
  room()->ResetRoomCamera();
  if (room()->RoomCamera) room()->RoomCamera->SetCameraType(LobbyCamera::eType::Normal, nullptr, true);
  GameSupport::ShowTutorialFlag(eTutorialFlag::PRIVATEROOM);
}

void UIFigureRoomPanel::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  if (!room()) return;
  screens().Renewal("TopPanel");
  // Comes before any list is refreshed, because the lists ask for counts and rows from what is
  // gathered here.
  GetLists();
  for (FList* list : {listEnvSlot.get(), listIconSlot.get()})
    if (list->object()->activeSelf()) list->RefreshNotMove();
  showPart(kNoneLabel,
           listIconSlot->object()->activeSelf() && kind_ == eContentsPosKind::MONSTER && figures_.empty());
  listSetting->UpdateList();
  const auto* theme = room()->RoomSlotData->TableData;
  // Placed figures against the theme's limit, such as 3/8; a room without theme data shows a limit
  // of 0.
  FLocalizeString::SetLabel(lbSettingCount, "{0}/{1}", placed_.size(), theme ? theme->MaxChar : 0);
}

// --- What there is

static bool isKnown(const GameTable::RoomFigure::Param& figure) {
  // A costume counts only when it is owned, but for monsters and weapons an entry in their book is
  // enough.
  switch (static_cast<eContentsPosKind>(figure.ContentsType)) {
    case eContentsPosKind::COSTUME: return account().HasCostume(figure.ContentsIndex);
    case eContentsPosKind::MONSTER: return account().GetMonsterBookData(figure.ContentsIndex) != nullptr;
    case eContentsPosKind::WEAPON: return account().GetWeaponBookData(figure.ContentsIndex) != nullptr;
    default: return false;
  }
}

// Fills the three vectors from the current choice. Themes and figures are pointers into the
// tables, while placed_ is a snapshot of the room that goes stale when a figure is put in or taken
// out. Needs a room.
void UIFigureRoomPanel::GetLists() {
  themes_.clear();
  // A theme that isn't visible beforehand is listed only once the player has it.
  for (const auto& theme : Rows().RoomThemes)
    if (theme.PreVisible || account().IsRoomThema(theme.ID)) themes_.push_back(&theme);
  figures_.clear();
  // Figures need a store entry and must be known to the player; weapons are further narrowed down
  // to those of one character.
  for (const auto& figure : Rows().RoomFigures)
    if (figure.ContentsType == toNumber(kind_) && figure.StoreRoomID > 0 && isKnown(figure) &&
        (kind_ != eContentsPosKind::WEAPON || figure.CharacterID == hero_))
      figures_.push_back(&figure);
  placed_ = room()->PlacedFigures();
}

int32_t UIFigureRoomPanel::EnvCount() {
  const size_t effects = room() ? room()->RoomSlotData->RoomThemeFuncList.size() : 0;
  // One list serves both, so the count must follow the same flag as UpdateEnv, or an index could
  // run past the vector.
  return static_cast<int32_t>(showsEffects_ ? effects : themes_.size());
}

template <class Slot>
static Slot* rowOf(SceneObject* row, const UIFigureRoomPanel& panel) {
  auto* slot = row->get<Slot>();
  // Set before the slot is updated or tapped, since it finds its panel through ParentGO.
  if (slot) slot->ParentGO = panel.object();
  return slot;
}

void UIFigureRoomPanel::UpdateEnv(int32_t index, SceneObject* row) {
  auto* slot = rowOf<UIFigureRoomEnvMenuListSlot>(row, *this);
  if (!slot || index < 0 || index >= EnvCount()) return;
  if (showsEffects_)
    slot->UpdateEffectSlot(room()->RoomSlotData->RoomThemeFuncList[static_cast<size_t>(index)]);
  else
    slot->UpdateThemeSlot(*themes_[static_cast<size_t>(index)]);
}
void UIFigureRoomPanel::UpdateFigure(int32_t index, SceneObject* row) {
  auto* slot = rowOf<UIFigureRoomIconListSlot>(row, *this);
  if (!slot || index < 0 || index >= FigureCount()) return;
  const auto& figure = *figures_[static_cast<size_t>(index)];
  // Compared by table ID, so a figure in the list is marked as placed when one with that ID stands
  // in the room.
  const bool stands =
      std::ranges::any_of(placed_, [&](const auto& info) { return info->data.tableId == figure.ID; });
  slot->UpdateSlot(figure, stands);
}
void UIFigureRoomPanel::UpdatePlaced(int32_t index, SceneObject* row) {
  auto* slot = rowOf<UIFigureRoomSetIconListSlot>(row, *this);
  if (slot && index >= 0 && index < PlacedCount()) slot->UpdateSlot(placed_[static_cast<size_t>(index)]);
}

// --- Its menus

void UIFigureRoomPanel::CloseLists() {
  tabBasic->DisableTab();
  for (FTab* tab : {tabEnv.get(), tabFigure.get(), tabEquipment.get()}) showPart(tab, false);
  for (FList* list : {listEnvSlot.get(), listIconSlot.get()}) showPart(list, false);
  showPart(kNoneLabel, false);
}

// Looks at the second row of tabs only; an open main menu alone doesn't count.
bool UIFigureRoomPanel::IsMenuOpen() const {
  return tabEnv->object()->activeSelf() || tabFigure->object()->activeSelf() ||
         tabEquipment->object()->activeSelf();
}

void UIFigureRoomPanel::FitCard(size_t menu, const FList* list, int32_t rows, int32_t rowHeight) const {
  constexpr int32_t kAround = 92;  // its tabs and edges
  const auto* place = list ? list->object()->get<Widget>() : nullptr;
  if (menu >= kMenuCards.size() || !kMenuCards[menu] || !place) return;
  // The card grows with its rows, but no further than the list's own height, and keeps at least
  // one row. With rows of 68, two give 92 + 136 = 228 and none gives 160; ten rows in a list 300
  // high give 392.
  kMenuCards[menu]->setHeight(kAround + std::min(std::max(rows, 1) * rowHeight, place->height()));
}

// The tabs below tell what is listed as soon as they are shown.
bool UIFigureRoomPanel::OnTabBaisc(int32_t select, SelectEvent) {
  // Everything is closed before the chosen tabs are shown, so two sets are never open together.
  CloseLists();
  ShowMenu(false);
  showPart(select == 0 ? tabEnv : select == 1 ? tabFigure : tabEquipment, true);
  return true;
}

bool UIFigureRoomPanel::OnTabEnv(int32_t select, SelectEvent) {
  constexpr int32_t kNoEffects = 3219, kRow = 68;
  if (!room()) return false;
  showsEffects_ = select == 1;
  GetLists();
  showPart(listEnvSlot, true);
  listEnvSlot->UpdateList();
  // Fitted after GetLists, since the number of rows comes from the new choice.
  FitCard(0, listEnvSlot, EnvCount(), kRow);
  if (showsEffects_ && EnvCount() == 0) MessageToastPopup::Show(kNoEffects);
  return true;
}

bool UIFigureRoomPanel::OnTabFigure(int32_t select, SelectEvent) {
  return ShowFigures(select == 0 ? eContentsPosKind::COSTUME : eContentsPosKind::MONSTER, 0);
}
bool UIFigureRoomPanel::OnTabEquipment(int32_t select, SelectEvent) {
  // Characters are numbered from 1 and tabs from 0, so the first tab lists the weapons of
  // character 1.
  return ShowFigures(eContentsPosKind::WEAPON, select + 1);
}

bool UIFigureRoomPanel::ShowFigures(eContentsPosKind kind, int32_t hero) {
  constexpr int32_t kColumns = 3, kCell = 112, kRowsForText = 3;
  if (!room()) return false;
  // Kept in the panel because Renewal gathers the same kind again later.
  kind_ = kind;
  hero_ = hero;
  GetLists();
  showPart(listIconSlot, true);
  listIconSlot->UpdateList();
  // Rounds up to whole rows of three: 7 figures give (7 + 2) / 3 = 3 rows. An empty list still
  // gets three, to leave space for the text.
  const int32_t rows = figures_.empty() ? kRowsForText : (FigureCount() + kColumns - 1) / kColumns;
  FitCard(kind == eContentsPosKind::WEAPON ? 2 : 1, listIconSlot, rows, kCell);
  showPart(kNoneLabel, kind == eContentsPosKind::MONSTER && figures_.empty());
  return true;
}

void UIFigureRoomPanel::OnBtnMenu() {
  CloseLists();
  // CloseLists leaves isMenuOn_ alone, so the toggle still sees the state from before the tap.
  ShowMenu(!isMenuOn_);
}

void UIFigureRoomPanel::ShowMenu(bool open) {
  // Stores the new state and compares the old one, so the clip plays only on a real change and
  // callers may close a closed menu.
  if (std::exchange(isMenuOn_, open) == open) return;
  showPart(sprMenuOpen, !open);
  showPart(sprMenuClose, open);
  // Closing doesn't hide this button again; InitComponent does so when the panel is next set up.
  if (open) showPart(btnOpenSaveLoad, true);
  PlayClip(open ? "MainMenu_Show" : "MainMenu_Hide");
}

// --- The room

void UIFigureRoomPanel::Switch(RoomThemeFuncData& effect, bool on) {
  if (!room() || effect.On == on) return;
  const auto set = [](RoomThemeFuncData& changed, bool isOn) {
    changed.On = isOn;
    room()->ActiveRoomFunc(changed);
  };
  // All effects go off first, this one and those of other groups included, and the chosen one is
  // turned on last. In the other order it would be switched off again.
  if (on && effect.TableData && effect.TableData->GroupID > 0)  // it wants the room for itself
    for (const auto& other : room()->RoomSlotData->RoomThemeFuncList) set(*other, false);
  set(effect, on);
  listEnvSlot->RefreshNotMove();
}

void UIFigureRoomPanel::OnThemeBought(int32_t theme) {
  constexpr int32_t kGoThere = 3268;
  const auto* row = Rows().FindRoomTheme(theme);
  if (!row) return;
  const FLocalizeString& texts = *FLocalizeString::Instance();
  // The inner call fetches the theme's name, which the outer one puts into the question.
  MessagePopup::OKCANCEL(eTEXTID::TITLE_NOTICE, texts.GetText(kGoThere, texts.GetText(row->Name)),
                         {this, [theme] { RoomWays::Enter(theme); }});
}

void UIFigureRoomPanel::Place(int32_t figure, bool placement) {
  constexpr int32_t kFull = 3045;
  if (!room()) return;
  const auto* theme = room()->RoomSlotData->TableData;
  // The limit applies only to placing, so a full room still lets figures be taken out. With a
  // limit of 5 and 5 placed, a sixth is refused, as is any figure when the theme has no table
  // data.
  if (placement && (!theme || PlacedCount() >= theme->MaxChar)) return MessageToastPopup::Show(kFull);
  room()->PlacementFigure(figure, placement);
  // Reads the placed figures anew, so that the count, the marks and the next check of the limit
  // are right.
  Renewal();
}

void UIFigureRoomPanel::SelectFigureMoveToEditMode(const FigureRoomScene::FigureInfo& figure) {
  // The screen changes only after the scene has accepted the figure, because the edit panel does
  // nothing without a posed one.
  if (room() && figure && room()->SetEditMode(figure))
    screens().SetPanelType(ePANELTYPE::FIGUREROOM_EDITMODE);
}

void UIFigureRoomPanel::onFrame() {
  if (!room() || !IsRoomTapped()) return;
  // A figure under the tap takes precedence; only a tap beside the figures closes the menus.
  if (const auto figure = room()->GetPickingFigureInfo()) return SelectFigureMoveToEditMode(figure);
  CloseLists();
  ShowMenu(false);
}

// --- Other screens

void UIFigureRoomPanel::OnBtnHideUI() {
  // The top panel is a screen of its own, so it has to be hidden and brought back along with this
  // one.
  screens().HideUI("TopPanel", true);
  Super::OnBtnHideUI();
}
void UIFigureRoomPanel::OnBtnShowUI() {
  screens().ShowUI("TopPanel", true);
  Super::OnBtnShowUI();
}
void UIFigureRoomPanel::OnBtnFreeLook() { screens().SetPanelType(ePANELTYPE::FIGUREROOM_FREELOOK); }
void UIFigureRoomPanel::OnBtnAlbum() { screens().ShowUI("FigureAlbumPopup"); }
void UIFigureRoomPanel::OnBtnOpenSaveLoad() {
  ShowMenu(false);
  screens().SetPanelType(ePANELTYPE::FIGUREROOM_SAVELOAD);
}

// --- Leaving

void UIFigureRoomPanel::GoBack(bool isHome) {
  // Going back first closes open tabs and asks about leaving only when there are none; going home
  // asks at once.
  if (isHome || !IsMenuOpen()) {
    OnBtnBackToLobby();
  } else {
    CloseLists();
    ShowMenu(false);
  }
}

void UIFigureRoomPanel::OnBtnBackToLobby() {
  constexpr int32_t kKeepIt = 3108;
  // The first answer saves and then leaves, the second leaves without saving.
  MessagePopup::OKCANCEL(eTEXTID::TITLE_NOTICE, kKeepIt, {this, &UIFigureRoomPanel::OnSaveAndBackToLooby},
                         {this, &UIFigureRoomPanel::OnBackToLobby}, true, true, true);
}

// The account has the room only when the server does.
void UIFigureRoomPanel::OnSaveAndBackToLooby() {
  if (!room()) return;
  // The lights are written into a copy, so the room's own slot data isn't altered by the request.
  const auto kept = room()->RoomSlotData->DeepCopy();
  kept->ArrLightInfo = room()->SaveLights();
  Send_RoomThemeSlotSave(kept, room()->SaveFigures(), {this, &UIFigureRoomPanel::onNetRoomThemeSlotSave});
}
void UIFigureRoomPanel::onNetRoomThemeSlotSave(int32_t result, std::shared_ptr<PktMsgType>) {
  // Any other result keeps the player in the room with the changes still there, so saving can be
  // tried again.
  if (result == 0) OnBackToLobby();
}

void UIFigureRoomPanel::OnBackToLobby() {
  CloseLists();
  ShowMenu(false);
  RoomWays::GoHome();
}
