/*
 * Fills lists on two levels: the popup's list has one cell for each row of HelpCharInfos, and a
 * cell's row component has two more lists, whose cells are faces. onCreated connects the count and
 * update callbacks on both levels, and UpdateList then draws the data through them. For its chart
 * row, a row component looks up the character, keeps the two groups the chart names and has its
 * inner lists updated.
 */
#include "lobby/characters/pickers/UICharTypeChartPopup.h"

#include "core/FLocalizeString.h"
#include "lobby/icons.h"
#include "rules/type_chart.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIAdvantageListSlot)
REGISTER_CLASS(UICharTypeChartListSlot)
REGISTER_CLASS(UICharTypeChartPopup)
SCREEN_LAYOUT(UICharTypeChartPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

static void showFace(Picture* picture, const GameTable::Character::Param& character) {
  if (picture)
    picture->setTexture(GameSupport::LoadIcon(
        fillIn("Icon/Char/MainSlot/MainSlot_{0}_{1}.png", character.Icon, character.InitCostume)));
}

void UIAdvantageListSlot::UpdateSlot(const GameTable::Character::Param& character) {
  showFace(kCharIcoTex, character);
}

// --- A character's row

void UICharTypeChartListSlot::onCreated() {
  Super::onCreated();
  if (!advantageList || !disAdvantageList) return;
  advantageList->EventGetItemCount = {this, &UICharTypeChartListSlot::CountStrong};
  advantageList->EventUpdate = {this, &UICharTypeChartListSlot::UpdateStrong};
  disAdvantageList->EventGetItemCount = {this, &UICharTypeChartListSlot::CountWeak};
  disAdvantageList->EventUpdate = {this, &UICharTypeChartListSlot::UpdateWeak};
}

// Serves both inner lists. An index outside the group leaves the cell untouched, so the vector is
// not read past its end.
void UICharTypeChartListSlot::Fill(const Characters& characters, int32_t index, SceneObject* cell) {
  auto* face = cell->get<UIAdvantageListSlot>();
  if (face && index >= 0 && index < std::ssize(characters))
    face->UpdateSlot(*characters[static_cast<size_t>(index)]);
}

void UICharTypeChartListSlot::UpdateSlot(const GameClientTable::HelpCharInfo::Param& chart) {
  const auto* character = Rows().FindCharacter(chart.CharID);
  // If CharID has no character, nothing has been written yet, and the labels, picture and both
  // groups stay as they were.
  if (!character) return;
  showFace(kCharTex, *character);
  FLocalizeString::SetLabel(kNameLabel, character->Name);
  // The text is found by its distance from the first one: a MonType of 2 takes the text two behind
  // MON_TYPE_TEXT_START. The texts must therefore stay in the order of the types.
  FLocalizeString::SetLabel(kTypeLabel, toNumber(eTEXTID::MON_TYPE_TEXT_START) + character->MonType);
  strong_ = GameSupport::CharactersIn(chart.StrongID);
  weak_ = GameSupport::CharactersIn(chart.WeakID);
  // Both groups are replaced before either list is updated, because the lists' callbacks read
  // them.
  if (advantageList) advantageList->UpdateList();
  if (disAdvantageList) disAdvantageList->UpdateList();
}

// --- The popup

static const auto& charts() {
  // Stands in while the account has no client table, so the list is then simply empty. It is
  // static because a reference to it is returned.
  static const decltype(GameClientTable::HelpCharInfos) kNone;
  const auto table = account().GameClientTable;
  return table ? table->HelpCharInfos : kNone;
}

void UICharTypeChartPopup::onCreated() {
  Super::onCreated();
  if (!CharTypeChartListInstance) return;
  CharTypeChartListInstance->EventGetItemCount = {this, &UICharTypeChartPopup::Count};
  CharTypeChartListInstance->EventUpdate = {this, &UICharTypeChartPopup::UpdateRow};
  CharTypeChartListInstance->InitBottomFixing();
}

int32_t UICharTypeChartPopup::Count() { return static_cast<int32_t>(charts().size()); }

void UICharTypeChartPopup::UpdateRow(int32_t index, SceneObject* cell) {
  auto* row = cell->get<UICharTypeChartListSlot>();
  if (!row || index < 0 || index >= Count()) return;
  row->ParentGO = object();
  row->UpdateSlot(charts().rows()[static_cast<size_t>(index)]);
}

void UICharTypeChartPopup::Renewal(bool bChildren) {
  if (CharTypeChartListInstance) CharTypeChartListInstance->UpdateList();
  Super::Renewal(bChildren);
}
