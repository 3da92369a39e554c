/*
 * Fills and runs the info screen that weapons, cards and gems share. InitComponent() lets the
 * subclass's Read() fetch the thing named on the UIValue board, and Renewal() then draws it
 * through ShowThing(), ShowPlaces() and ShowArrows(). ShowGrowth(), called from ShowThing(),
 * stores uid_ and the limits of growth, which IsOwn() and the button handlers rely on later. That
 * makes the order fixed: read, draw, then react to clicks. Handlers hand over to other screens by
 * writing to the board before they show them.
 */
#include "lobby/inventory/info/ThingInfoPopup.h"

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "core/widgets/label_places.h"
#include "lobby/inventory/bag/UIItemPanel.h"
#include "lobby/inventory/bag/UISellPopup.h"
#include "lobby/inventory/thing_kinds.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/screen_links.h"
#include "rules/card_growth.h"
#include "rules/collection_bonuses.h"
#include "rules/gem_growth.h"
#include "rules/growth_checks.h"
#include "rules/texts.h"
#include "rules/weapon_growth.h"
#include "screens/MessageToastPopup.h"

REGISTER_CLASS(ThingInfoWidgets)
REGISTER_CLASS(ThingInfoPopup)

using enum eContentsPosKind;
using GameSupport::MoveUI;

namespace {

struct Differences {
  // Grow() builds the screen's name from this, a step and "Popup": "Weapon" and "LevelUp" give
  // "WeaponLevelUpPopup".
  std::string_view name;  // the screens of its growth begin with it
  UISellSinglePopup::eSELLTYPE sale;
  int32_t atLastLevel, noSkillMaterials, cantEnchantAtWork, cantEnchantAway;  // texts
};
constexpr Differences kWeapon{"Weapon", UISellSinglePopup::eSELLTYPE::WEAPON, 3007, 3126, 110311, 111114};
constexpr Differences kCard{"Card", UISellSinglePopup::eSELLTYPE::CARD, 3004, 3125, 110806, 3240};
constexpr Differences kGem{"Gem", UISellSinglePopup::eSELLTYPE::GEM, 3007, 0, 0, 0};

const Differences& of(eContentsPosKind kind) {
  // Whatever is neither a weapon nor a card gets the texts of gems.
  return kind == WEAPON ? kWeapon : kind == CARD ? kCard : kGem;
}

int64_t uidOf(const WeaponData& weapon) { return weapon.WeaponUID; }
int64_t uidOf(const CardData& card) { return card.CardUID; }
int64_t uidOf(const GemData& gem) { return gem.GemUID; }
bool isAtLastWake(const WeaponData& weapon) { return GameSupport::IsMaxWakeWeapon(weapon); }
bool isAtLastWake(const CardData& card) { return GameSupport::IsMaxWakeCard(card); }
bool isAtLastWake(const GemData& gem) { return GameSupport::IsMaxWakeGem(gem); }
bool isAtLastSkill(const WeaponData& weapon) {
  // A weapon whose row names no skill effect counts as being at its last skill level, so
  // ShowSkillAndEnchantment() disables the button instead of offering a level of nothing.
  return GameSupport::IsMaxSkillLevelWeapon(weapon.SkillLv) || weapon.TableData->SkillEffectName < 1;
}
bool isAtLastSkill(const CardData& card) { return GameSupport::IsMaxSkillLevelCard(card); }

// The number the account has, whatever the bag filters out. Browse() compares it with the shown
// list to tell whether that list is complete.
size_t ownedOf(eContentsPosKind kind) {
  return kind == WEAPON ? account().WeaponList.size()
         : kind == CARD ? account().CardList.size()
                        : account().GemList.size();
}

// The list of things below, when it shows this kind.
const UIItemPanel* bagOf(eContentsPosKind kind) {
  // Null without a lobby, without an active ItemPanel, or while the panel shows another kind;
  // callers take null as "no browsing".
  const LobbyUIManager* lobby = LobbyUIManager::Instance();
  const auto* bag = lobby ? lobby->GetActiveUI<UIItemPanel>("ItemPanel") : nullptr;
  return bag && bag->Kind() == kind ? bag : nullptr;
}

}  // namespace

// --- Opening and closing

void ThingInfoPopup::onCreated() {
  Super::onCreated();
  kWidgets = get<ThingInfoWidgets>();
  // The widgets are added when the object doesn't carry them yet. InitComponent() and the drawing
  // methods use kWidgets without a check, so this has to come before them.
  if (!kWidgets) kWidgets = object()->add<ThingInfoWidgets>();
  if (kWidgets->kInfoTypeTab)
    kWidgets->kInfoTypeTab->EventCallBack = {this, &ThingInfoPopup::OnInfoTypeTabSelect};
  if (kWidgets->kLockToggle)
    kWidgets->kLockToggle->EventCallBack = {this, &ThingInfoPopup::OnLockToggleSelect};
}

// Rewards and mails, which lie high, tell about things, too.
static void showOnTop(std::string_view screen) {
  LobbyUIManager& lobby = *LobbyUIManager::Instance();
  if (FComponent* popup = lobby.ShowUI(screen)) lobby.StandOnTop(*popup);
}

void ThingInfoPopup::onShown() {
  if (const LobbyUIManager* lobby = LobbyUIManager::Instance()) lobby->StandOnTop(*this);
  // Reading comes before the base class's onShown(), so isThere_ already holds for this thing if a
  // redraw follows.
  InitComponent();
  Super::onShown();
  // With nothing to show the screen closes itself, but through callLater() and not in the middle
  // of being shown.
  if (!isThere_) callLater(&ThingInfoPopup::OnClickClose, 0);
}

void ThingInfoPopup::InitComponent() {
  isThere_ = Read();
  // Each reading goes back to the first page, so after browsing from the Get page the next thing
  // starts at Info.
  if (kWidgets->kInfoTypeTab) kWidgets->kInfoTypeTab->SetTab(toNumber(ePage::Info), SelectEvent::Code);
}

void ThingInfoPopup::OnClose() {
  Super::OnClose();
  LobbyUIManager* lobby = LobbyUIManager::Instance();
  // The hero panel may show the thing that was just grown or locked here, so it is drawn again.
  if (lobby && lobby->PanelType == ePANELTYPE::CHARINFO) lobby->Renewal("CharInfoPanel");
}

bool ThingInfoPopup::OnInfoTypeTabSelect(int32_t nSelect, SelectEvent) {
  // Tab numbers are taken as values of ePage, so the order of the tabs must match that enum. The
  // event isn't looked at: a tab set by code switches the page just as a click does.
  ShowPage(static_cast<ePage>(nSelect));
  return true;
}

// For ePage::Formation both pages go dark here; UICardInfoPopup adds its own page on top of this.
void ThingInfoPopup::ShowPage(ePage page) {
  Utility::SetActive(kWidgets->kInfo, page == ePage::Info);
  Utility::SetActive(kWidgets->kAcquisition, page == ePage::Get);
}

// --- What it shows

void ThingInfoPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  // The subclasses' ShowThing() dereferences what Read() found, so without a thing nothing below
  // may run.
  if (!isThere_) return;
  // ShowThing() goes first because it sets uid_ through ShowGrowth(); the two calls after it ask
  // IsOwn(), which would otherwise answer for the previous thing.
  ShowThing();
  ShowPlaces();
  ShowArrows();
  // Buttons have been switched on and off by now, so the grid can close the gaps.
  if (kWidgets->Grid) kWidgets->Grid->reposition();
}

template <class Thing>
void ThingInfoPopup::ShowGrowth(const Thing& thing) {
  const ThingInfoWidgets& widgets = *kWidgets;
  const auto& row = *thing.TableData;
  const auto& growth = GameSupport::GrowthOf<Thing>();
  const int32_t lastLevel = growth.maxLevel(thing);
  // From here on IsOwn() speaks of this thing. For one made from a table row uid_ becomes -1,
  // which hides the buttons that act on it.
  uid_ = uidOf(thing);
  isAtLastLevel_ = thing.Level >= lastLevel;
  isAtLastWake_ = isAtLastWake(thing);

  FLocalizeString::SetLabel(widgets.kNameLabel, row.Name);
  FLocalizeString::SetLabel(widgets.kLevelLabel,
                            GameSupport::GetLevelText(toNumber(eTEXTID::LEVEL_TEXT), thing.Level, lastLevel));
  if (widgets.kGradeSpr) widgets.kGradeSpr->setSpriteName(fillIn("itemgrade_L_{0}", row.Grade));
  if (widgets.kWakeSpr)
    widgets.kWakeSpr->setSpriteName(fillIn(Kind() == GEM ? "itemGemwake_0{0}" : "itemwake_0{0}", thing.Wake));
  if (widgets.kExpGaugeUnit) {
    // The gauge runs from 0 to 1 and its text is in percent: 0.25 is shown as 25. A thing that
    // isn't owned has an empty gauge.
    const float gauge = IsOwn() ? growth.gaugeAt(thing, thing.Level, thing.Exp) : 0;
    widgets.kExpGaugeUnit->InitGaugeUnit(gauge, 1);
    widgets.kExpGaugeUnit->SetText(FLocalizeString::Instance()->GetText(eTEXTID::PERCENT_TEXT, gauge * 100));
  }
  if (widgets.kAcquisitionInfoUnit) widgets.kAcquisitionInfoUnit->UpdateSlot(row.AcquisitionID);
  // UICardInfoPopup::ShowTabs() decides on kInfoTabRoot again after this, since a card's teams can
  // need the tabs even without an AcquisitionID.
  Utility::SetActive(widgets.kInfoTabRoot, row.AcquisitionID > 0);

  setActive(widgets.kSelBtn, IsOwn());
  setActive(widgets.kLockToggle, IsOwn());
  // Set with SelectEvent::Code, which OnLockToggleSelect() ignores; otherwise drawing the lock
  // could send a request to change it.
  if (widgets.kLockToggle) widgets.kLockToggle->SetToggle(thing.Lock ? 1 : 0, SelectEvent::Code);
  // An owned thing has one of the two buttons: levelling up below the last level, grading up from
  // there on. At the last wake the second stays visible but disabled.
  setActive(widgets.kLevelUpBtn, IsOwn() && !isAtLastLevel_);
  setActive(widgets.kGradeUpBtn, IsOwn() && isAtLastLevel_);
  if (widgets.kGradeUpBtn) widgets.kGradeUpBtn->setEnabled(!isAtLastWake_);
  // Gems have no EnchantLv, so this call isn't compiled for them, and their skill flags keep the
  // initial false.
  if constexpr (requires { thing.EnchantLv; }) ShowSkillAndEnchantment(thing);
}
// The template's body is in this file while the subclasses call it from theirs, so each kind needs
// its instantiation here. A new kind without one fails to link.
template void ThingInfoPopup::ShowGrowth(const WeaponData&);
template void ThingInfoPopup::ShowGrowth(const CardData&);
template void ThingInfoPopup::ShowGrowth(const GemData&);

template <class Thing>
void ThingInfoPopup::ShowSkillAndEnchantment(const Thing& thing) {
  const ThingInfoWidgets& widgets = *kWidgets;
  const int32_t group = thing.TableData->EnchantGroup;
  GameSupport::GrowthChecks checks;
  isAtLastSkill_ = isAtLastSkill(thing);
  // Kept for OnClick_SkillLevelUpBtn(), which tells of missing materials after the click; the
  // button itself is disabled only at the last skill level.
  hasSkillMaterials_ = IsOwn() && checks.HasSkillMaterials(thing);

  setActive(widgets.kEnchantLabel, IsOwn());
  FLocalizeString::SetLabel(widgets.kEnchantLabel, "+{0}", thing.EnchantLv);
  // ShowGrowth() has already set the name, so the enchantment is placed against the new text and
  // not the previous thing's.
  PlaceBehind(widgets.kEnchantLabel, widgets.kNameLabel);
  setActive(widgets.kEnchantBtn, IsOwn());
  if (widgets.kEnchantBtn)
    widgets.kEnchantBtn->setEnabled(!GameSupport::IsMaxEnchantLevel(group, thing.EnchantLv));
  setActive(widgets.kSkillLevelUpBtn, IsOwn());
  if (widgets.kSkillLevelUpBtn) widgets.kSkillLevelUpBtn->setEnabled(!isAtLastSkill_);
  setActive(widgets.kEnchantNoticeSpr, IsOwn() && checks.CanEnchant(group, thing.EnchantLv));
  setActive(widgets.kGradeUpNoticeSpr, IsOwn() && checks.CanWake(thing, true));
  setActive(widgets.kSkillLevelUpNoticeSpr, IsOwn() && checks.CanRaiseSkill(thing, true));
}

void ThingInfoPopup::ShowPlaces() {
  // Kept in places_ because AtWork() and the handlers ask it again on a click. A thing that isn't
  // owned gets empty places, so nothing from the thing before remains.
  places_ = IsOwn() ? FindPlaces() : Places();
  const auto& [hero, weapon, facility, dispatch, isInArmory] = places_;
  setActive(kWidgets->kEquipBtn, hero || weapon || facility || dispatch || isInArmory);
  UIItemStateUnit* picture = kWidgets->kEquipImageTex;
  if (!picture) return;
  picture->InitItemStateUnit(hero.get());
  picture->InitItemStateUnit(weapon.get());
  // Facilities are passed by dereferencing, hence the check; the other calls hand over the
  // pointer, which may be null.
  if (facility) picture->InitItemStateUnit(*facility);
  picture->InitItemStateUnit(dispatch.get());
  if (isInArmory) picture->InitArmoryStateUnit();
}

// --- The things beside it in the bag

void ThingInfoPopup::ShowArrows() {
  // Browsing needs an owned thing, a bag of the same kind and at least a second thing to go to.
  const bool canBrowse = IsOwn() && bagOf(Kind()) && ownedOf(Kind()) > 1;
  setActive(kWidgets->kArrow_LBtn, canBrowse);
  setActive(kWidgets->kArrow_RBtn, canBrowse);
}

// Round and round, unless the bag shows only some of them.
void ThingInfoPopup::Browse(int32_t step) {
  const UIItemPanel* bag = bagOf(Kind());
  if (!bag || bag->Shown().empty()) return;
  // Beside() gives 0 when there is no neighbour on that side.
  int64_t next = bag->Beside(uid_, step);
  // With 40 owned and 40 shown, a step of 1 from the last goes to the first. With 12 of the 40
  // shown, browsing stops at either end.
  if (next == 0 && bag->Shown().size() == ownedOf(Kind()))
    next = step > 0 ? bag->Shown().front() : bag->Shown().back();
  if (next == 0) return;
  (UIValue::Instance()->*ThingKindOf(Kind()).name)(next);
  // The new uid is on the board, so Read() fetches the neighbour before Renewal() draws it.
  InitComponent();
  Renewal(true);
}

// --- Locking, selling, taking apart

bool ThingInfoPopup::OnLockToggleSelect(int32_t nSelect, SelectEvent type) {
  if (type == SelectEvent::Click)
    SetLocks(Kind(), {uid_}, {nSelect != 0}, {this, &ThingInfoPopup::OnNetLock});
  return true;
}

void ThingInfoPopup::OnNetLock(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result != 0) return;
  MessageToastPopup::Show(eTEXTID::LOCKS_CHANGED);
  // Draws the thing already held, without reading the board again or leaving the current page.
  Renewal(true);
  LobbyUIManager* lobby = LobbyUIManager::Instance();
  if (auto* bag = lobby ? lobby->GetActiveUI<UIItemPanel>("ItemPanel") : nullptr) bag->RefreshList();
}

void ThingInfoPopup::OnClick_SellBtn() {
  // IsOwn() is asked first, so Use() isn't consulted for a thing that exists only as a row.
  if (!IsOwn() || RefuseInUse(Kind(), Use())) return;
  UIValue::Instance()->SetValue<EParamType::SellSingleType>(toNumber(of(Kind()).sale));
  UIValue::Instance()->SetValue<EParamType::SellSingleUID>(uid_);
  showOnTop("SellSinglePopup");
}

void ThingInfoPopup::OnClick_Decomposition() {
  if (!IsOwn() || RefuseInUse(Kind(), Use())) return;
  auto* popup = LobbyUIManager::Instance()->GetUI<UIDecompositionPopup>("DecompositionPopup");
  if (!popup) return;
  // The popup gets its data before it is shown.
  popup->SetData(Kind(), {uid_});
  showOnTop("DecompositionPopup");
}

// --- Growing

void ThingInfoPopup::Open(std::string_view screen) {
  (UIValue::Instance()->*ThingKindOf(Kind()).name)(uid_);
  showOnTop(screen);
}

// A refusal is the number of a text to show instead of the screen; 0 lets the growth go on.
void ThingInfoPopup::Grow(std::string_view step, int32_t refusal) {
  if (!IsOwn()) return;
  if (refusal != 0) return MessageToastPopup::Show(refusal);
  Open(fillIn("{0}{1}Popup", of(Kind()).name, step));
}

// The text that says so; 0 when it isn't.
int32_t ThingInfoPopup::AtWork() const {
  // A facility is named before a dispatch. A hero, a weapon or the armory doesn't count as work
  // here, so things used there can still grow.
  constexpr int32_t kInFacility = 3145, kDispatched = 3218;
  return places_.facility ? kInFacility : places_.dispatch ? kDispatched : 0;
}

void ThingInfoPopup::OnClick_LevelUpBtn() {
  // The limit is told before the work: a weapon at its last level inside a facility gets text
  // 3007, not 3145.
  Grow("LevelUp", isAtLastLevel_ ? of(Kind()).atLastLevel : AtWork());
}

void ThingInfoPopup::OnClick_GradeUpBtn() {
  Grow("GradeUp", isAtLastWake_ ? toNumber(eTEXTID::IS_HIGHEST_GRADE) : AtWork());
}

void ThingInfoPopup::OnClick_SkillLevelUpBtn() {
  // First the limit, then the materials, then the work; the first that applies is the one told.
  Grow("SkillLevelUp", isAtLastSkill_        ? toNumber(eTEXTID::IS_HIGHEST_GRADE)
                       : !hasSkillMaterials_ ? of(Kind()).noSkillMaterials
                                             : AtWork());
}

void ThingInfoPopup::OnClick_EnchantPopup() {
  UIValue::Instance()->SetValue<EParamType::EnchantUID>(uid_);
  // Enchanting is stricter than the other steps: being in the armory prevents it too, and the
  // texts differ by kind.
  const bool isAway = places_.dispatch || places_.isInArmory;
  Grow("Enchant", places_.facility ? of(Kind()).cantEnchantAtWork : isAway ? of(Kind()).cantEnchantAway : 0);
}

// --- To who uses it

void ThingInfoPopup::OnClick_EquipBtn() {
  // A copy, because closing this screen or hiding the popups comes before the last use of the
  // places.
  const Places places = places_;
  if (places.weapon) {
    OnClickClose();
    // The leading :: is needed, as the member ShowThing() would hide the free function that opens
    // a thing's screen.
    return ::ShowThing(WEAPON, places.weapon->WeaponUID);
  }
  LobbyUIManager& lobby = *LobbyUIManager::Instance();
  lobby.HideAll(TYPE::Popup, false);  // this one may lie above others
  if (places.hero) return GoToHero(*places.hero);
  if (places.facility && places.facility->TableData)
    MoveUI("UIPANEL", "FACILITY", fillIn("{0}", places.facility->TableData->ParentsID));
  else if (places.dispatch)
    MoveUI("UIPANEL", "CARD_DISPATCH", "");
  // Being in a facility or dispatched doesn't end the way here: a thing that is also in the armory
  // goes on to it.
  if (!places.isInArmory) return;
  lobby.SetPanelType(ePANELTYPE::MAIN);
  UIValue::Instance()->SetValue<EParamType::UserInfoPopup>(0);
  lobby.ShowUI("UserInfoPopup");
  UIValue::Instance()->SetValue<EParamType::CardFormationType>(eCharSelectFlag::USER_INFO);
  lobby.ShowUI("ArmoryPopup");
}

void ThingInfoPopup::GoToHero(const CharData& hero) const {
  constexpr int32_t kWeaponPage = 1, kSupporterPage = 3;
  LobbyUIManager& lobby = *LobbyUIManager::Instance();
  UIValue& board = *UIValue::Instance();
  const bool isAtHeroes = lobby.PanelType == ePANELTYPE::CHARINFO;
  // The hero is already on the panel and the popups above are hidden, so nothing has to move.
  if (isAtHeroes && board.GetValue<EParamType::CharSelUID>() == hero.CUID) return;
  board.SetValue<EParamType::CharSelUID>(hero.CUID);
  board.SetValue<EParamType::CharSelTableID>(hero.TableID);
  board.SetValue<EParamType::CharInfoTab>(Kind() == WEAPON ? kWeaponPage : kSupporterPage);
  // A change of panel takes the hero and page from the board, so both are set before it. A panel
  // that is already open has to be set up and drawn again by hand.
  if (!isAtHeroes) return lobby.SetPanelType(ePANELTYPE::CHARINFO);
  lobby.InitComponent("CharInfoPanel");
  lobby.Renewal("CharInfoPanel");
}
