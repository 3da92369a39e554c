/*
 * Narrows the list of another screen by rows of buttons; a table ties a row to a field of the
 * filter and to the kinds of things that have it. When the popup shows, it finds the screen that
 * opened it by name, copies its filter, picks the rows for its kind and sets the buttons from the
 * copy. The buttons then hold the choices until OnClickClose reads them back, while Turn writes
 * the badge options into the copy at once. The screen gets the copy back if it differs from the
 * filter there.
 */
#include "lobby/inventory/bag/UIItemFilterPopup.h"

#include <algorithm>
#include <variant>

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "engine/ui/anchor.h"
#include "lobby/icons.h"
#include "lobby/shell/LobbyUIManager.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(FilterButtons)
REGISTER_CLASS(UIItemFilterPopup)
SCREEN_LAYOUT(UIItemFilterPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

using enum eContentsPosKind;
using GameSupport::BagFilter;

// --- Buttons

void FilterButtons::onCreated() {
  Super::onCreated();
  EventCallBack = {this, &FilterButtons::OnSelect};
}

// The last one can't be taken away.
uint32_t FilterButtons::Pressed(uint32_t bits, int32_t button) {
  if (button < 1) return BagFilter::kAll;
  // Button 0 has no bit, so button 1 stands for bit 0. The mask keeps the shift below 32, beyond
  // which it would be undefined.
  const uint32_t bit = 1u << ((button - 1) & 31);
  // From everything, a press narrows to that one. Starting with kAll, button 3 gives 4, button 1
  // then makes it 5, button 3 again leaves 1, and one more press on button 1 keeps 1.
  if (bits == BagFilter::kAll || bits == bit) return bit;
  return bits ^ bit;
}

bool FilterButtons::OnSelect(int32_t select, SelectEvent type) {
  if (!multiTab) return true;
  if (type == SelectEvent::Click) Show(Pressed(bits_, select));
  return false;
}

// Without multiTab the value is the number of a tab, with it a set of bits: 5 lights buttons 1 and
// 3.
void FilterButtons::Show(uint32_t value) {
  if (!multiTab) return SetTab(static_cast<int32_t>(value), SelectEvent::Code);
  bits_ = value;
  const bool isAll = value == BagFilter::kAll;
  ActiveTabButton(0, isAll);
  for (int32_t i = 1; i < std::ssize(kBtnList); ++i)
    ActiveTabButton(i, !isAll && (value >> ((i - 1) & 31) & 1) != 0);
}

// --- What they stand for

static constexpr uint32_t lists(std::initializer_list<eContentsPosKind> kinds) {
  // The table below is constexpr, so a kind whose number isn't from 0 to 31 stops the build.
  uint32_t bits = 0;
  for (const eContentsPosKind kind : kinds) bits |= 1u << toNumber(kind);
  return bits;
}

struct Row {
  Ref<FilterButtons> UIItemFilterPopup::*buttons;
  std::variant<uint32_t BagFilter::*, int32_t BagFilter::*, bool BagFilter::*> value;
  uint32_t kinds;  // that have it
};
// Two rows may share a field, as kWakeLv and kGemWake share isAsleep, as long as they have no kind
// in common. Otherwise both would be read on closing and the later one would win.
static constexpr Row kFilters[] = {
    {&UIItemFilterPopup::kRare, &BagFilter::grades, lists({WEAPON, GEM, CARD})},
    {&UIItemFilterPopup::kBasicLv, &BagFilter::isNew, lists({WEAPON, GEM, CARD})},
    {&UIItemFilterPopup::kSkillLv, &BagFilter::isSkillNew, lists({WEAPON, CARD})},
    {&UIItemFilterPopup::kWakeLv, &BagFilter::isAsleep, lists({WEAPON, CARD})},
    {&UIItemFilterPopup::kGemWake, &BagFilter::isAsleep, lists({GEM})},
    {&UIItemFilterPopup::kEnchantLv, &BagFilter::isPlain, lists({WEAPON, CARD})},
    {&UIItemFilterPopup::kCardType, &BagFilter::types, lists({CARD, CHAR})},
    {&UIItemFilterPopup::kCharMonType, &BagFilter::tribes, lists({CHAR})},
    {&UIItemFilterPopup::kGemType, &BagFilter::types, lists({GEM})},
    {&UIItemFilterPopup::kWeaponType, &BagFilter::characters, lists({WEAPON, COSTUME})},
    {&UIItemFilterPopup::kBadgeLv, &BagFilter::badgeLevel, lists({BADGE})},
    {&UIItemFilterPopup::kBadgeLvUpCnt, &BagFilter::badgeTries, lists({BADGE})},
    {&UIItemFilterPopup::kFormationFlagTab, &BagFilter::teamStates, lists({kTeamsOfCards})},
    {&UIItemFilterPopup::kFormationOptTab, &BagFilter::teamEffects, lists({kTeamsOfCards})},
    {&UIItemFilterPopup::kFormationFavorTab, &BagFilter::teamStars, lists({kTeamsOfCards})}};

static bool has(const Row& row, eContentsPosKind kind) { return (row.kinds >> toNumber(kind) & 1) != 0; }

// --- Opening

void UIItemFilterPopup::onCreated() {
  Super::onCreated();
  if (!kHeroBtn || !kWeaponType) return;
  // The number must equal the place in kBtnList, since Show lights by place while a click reports
  // the number. So the list has to hold just the button for everything before the loop.
  int32_t button = 0;
  for (const auto& hero : Rows().Characters.rows()) {
    SceneObject* copy = instantiate(kHeroBtn, kHeroBtn->parent(), true);
    copy->name = fillIn("{0}", ++button);
    kWeaponType->kBtnList.push_back(copy);
    Utility::AddOnClickEvent(kWeaponType, copy->get<Button>(), "OnClickTab", button);
    if (auto* face = Utility::GetComponentInChildrenByName<Picture>(copy, "Face"))
      face->setTexture(GameSupport::LoadIcon(fillIn("Icon/Set/Set_Chara_{0}.png", hero.Icon)));
    FLocalizeString::SetLabel(Utility::GetComponentInChildrenByName<Label>(copy, "Name"), hero.Name);
  }
}

// Looked up anew at each call, so that no pointer to a closed screen is kept. Null when the screen
// isn't a FilterHost.
FilterHost* UIItemFilterPopup::Host() const {
  const LobbyUIManager* lobby = LobbyUIManager::Instance();
  return lobby ? dynamic_cast<FilterHost*>(lobby->GetActiveUI(opener_)) : nullptr;
}

void UIItemFilterPopup::onShown() {
  InitComponent();
  Super::onShown();
}

void UIItemFilterPopup::InitComponent() {
  opener_ = UIValue::Instance()->GetValue<EParamType::FilterOpenUI>().value_or("");
  const FilterHost* host = Host();
  // With no host there is nothing to filter. Closing is put off, as the popup is still in the
  // middle of being shown.
  if (!host) return callLater(&UIItemFilterPopup::OnClickClose, 0);
  filter_ = host->Filter();
  // Rows come before values, because ShowFilter skips rows that aren't active.
  ShowRows(host->Kind());
  ShowFilter();
}

void UIItemFilterPopup::ShowRows(eContentsPosKind kind) {
  constexpr int32_t kRowless = 196, kHeroes = 152;  // heroes need two lines more
  constexpr int32_t kWeapons = 1409, kCards = 1407;
  for (const Row& row : kFilters) setActive(this->*row.buttons, has(row, kind));
  for (const BadgeOption& option : {kBadgeMainOpt, kBadgeSubOpt})
    Utility::SetActive(option.row, kind == BADGE);
  if (kRare) {  // there are no such cards and gems
    // Set for each kind anew, so that a button turned off for cards comes back for weapons.
    kRare->SetEnabled(1, kind != CARD, false);
    kRare->SetEnabled(4, kind != GEM, false);
  }
  // Two texts in a row: 1407 and 1408 for cards, otherwise 1409 and 1410.
  for (int32_t i = 0; kWakeLv && i < 2; ++i)
    kWakeLv->SetTabLabel(i, FLocalizeString::Instance()->GetText((kind == CARD ? kCards : kWeapons) + i));
  if (!kRows || !kWindow) return;
  kRows->reposition();
  const auto& rows = kRows->object()->children();
  const auto shown = std::ranges::count_if(rows, [](const SceneObject* row) { return row->activeSelf(); });
  // With cells 60 high and three rows shown this gives 196 + 180 = 376, and 528 if the heroes are
  // among them.
  kWindow->setHeight(kRowless + toInt(kRows->cell.y) * static_cast<int32_t>(shown) +
                     (kWeaponType && kWeaponType->object()->activeSelf() ? kHeroes : 0));
  engine::Fitted::layOutBelow(*kWindow->object()->parent());
}

void UIItemFilterPopup::ShowFilter() {
  for (const Row& row : kFilters)
    if (FilterButtons* buttons = this->*row.buttons; buttons && buttons->object()->activeSelf())
      buttons->Show(
          std::visit([this](auto value) { return static_cast<uint32_t>(filter_.*value); }, row.value));
}

// --- Options of badges

void UIItemFilterPopup::Renewal(bool bChildren) {
  constexpr int32_t kShort = 100000;  // to the short form of a description
  Super::Renewal(bChildren);
  for (const auto& [widgets, id] :
       {std::pair(kBadgeMainOpt, filter_.mainOption), {kBadgeSubOpt, filter_.subOption}}) {
    const auto* option = Rows().FindBadgeOpt(id);
    setActive(widgets.allLabel, !option);
    setActive(widgets.texture, option);
    if (widgets.texture && option) widgets.texture->setTexture(GameSupport::GetBadgeIcon(option));
    FLocalizeString::SetLabel(widgets.label,
                              option ? FLocalizeString::Instance()->GetText(option->Desc + kShort) : "-");
  }
}

// All of them in a circle, and before the first one none.
void UIItemFilterPopup::Turn(int32_t& option, int32_t step) {
  // Place 0 is for all and place n for row n - 1; an unknown id counts as 0. With three options
  // there are four places: a step back from 0 gives (0 - 1 + 4) % 4 = 3, the last option, and a
  // step on from there gives 0, stored as -1.
  const auto& rows = Rows().BadgeOpts.rows();
  const auto found = std::ranges::find(rows, option, &GameTable::BadgeOpt::Param::OptionID);
  const auto places = static_cast<int32_t>(rows.size()) + 1;
  const int32_t place = found == rows.end() ? 0 : static_cast<int32_t>(found - rows.begin()) + 1;
  const int32_t next = (place + step + places) % places;
  option = next == 0 ? -1 : rows[static_cast<size_t>(next - 1)].OptionID;
  Renewal();
}

// --- Closing

void UIItemFilterPopup::OnClick_CancelBtn() {
  filter_ = {};
  // The buttons must be reset too, because OnClickClose reads them back into filter_ and would
  // restore the old choice.
  ShowFilter();
  OnClickClose();
}

void UIItemFilterPopup::OnClickClose() {
  if (FilterHost* host = Host()) {
    // Rows of other kinds are left out, as their buttons may hold old values for a field that a
    // visible row shares.
    for (const Row& row : kFilters)
      if (const FilterButtons* buttons = this->*row.buttons; buttons && has(row, host->Kind()))
        std::visit(
            [&](auto value) {
              filter_.*value =
                  static_cast<std::remove_reference_t<decltype(filter_.*value)>>(buttons->Value());
            },
            row.value);
    // An unchanged filter isn't handed over, which spares the host from listing again.
    if (filter_ != host->Filter()) host->SetFilter(filter_);
  }
  Super::OnClickClose();
}
