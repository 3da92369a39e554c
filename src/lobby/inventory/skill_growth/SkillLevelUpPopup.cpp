/*
 * Lets the player pick one material, previews the skill level it would give, and sends the request
 * to raise it. InitComponent has the subclass find the thing and fill materials_, which feeds the
 * list. The choice is kept as an index into materials_, so the two must change together; each
 * change of choice goes through Renewal, which redraws the preview, the cost and the button. After
 * a successful answer the cycle starts again with fresh materials.
 */
#include "lobby/inventory/skill_growth/SkillLevelUpPopup.h"

#include <algorithm>

#include "core/FLocalizeString.h"
#include "lobby/inventory/thing_kinds.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/goods_prompts.h"
#include "screens/MessageToastPopup.h"

REGISTER_CLASS(SkillLevelUpPopup)

constexpr int32_t kHighest = 3059;

// The list asks back for its cells and their number through these two callbacks, so they are set
// before InitComponent first calls UpdateList.
void SkillLevelUpPopup::onCreated() {
  Super::onCreated();
  if (!ItemListInstance) return;
  ItemListInstance->EventUpdate = {this, &SkillLevelUpPopup::UpdateCell};
  ItemListInstance->EventGetItemCount = {this, &SkillLevelUpPopup::Count};
  ItemListInstance->InitBottomFixing();
}

void SkillLevelUpPopup::onShown() {
  // Clears the earlier choice and gathers the materials before the base class shows the popup.
  InitComponent();
  Super::onShown();
}

void SkillLevelUpPopup::InitComponent() {
  // The choice goes together with the list it points into; kept, the old index could name a
  // different material in the new one.
  chosen_ = -1;
  materials_.clear();
  isThere_ = Find();
  if (!isThere_) return callLater(&SkillLevelUpPopup::OnClickClose, 0);
  if (ItemListInstance) ItemListInstance->UpdateList();
}

// --- Choosing

const MatSkillData* SkillLevelUpPopup::Chosen() const {
  // Gives null for -1 and for a place past the end: with three materials, 0 to 2 are valid. The
  // pointer goes into materials_, so it mustn't be kept across a refill.
  return chosen_ >= 0 && chosen_ < std::ssize(materials_) ? &materials_[static_cast<size_t>(chosen_)]
                                                          : nullptr;
}

ItemCellMarks SkillLevelUpPopup::MarksOf(const UIItemListSlot& cell) const {
  return ItemCellMarks::Chosen(Chosen() && cell.Index() == chosen_);
}

void SkillLevelUpPopup::OnClick_Item(UIItemListSlot& cell) {
  // The choice is frozen while a request is pending, so what is shown stays the material that was
  // sent.
  if (!isThere_ || request_.IsPending()) return;
  if (IsFull()) return MessageToastPopup::Show(kHighest);
  chosen_ = cell.Index();
  Renewal(true);
}

void SkillLevelUpPopup::OnClick_ItemSlot() {
  if (request_.IsPending()) return;
  chosen_ = -1;
  Renewal(true);
}

// --- What it shows

void SkillLevelUpPopup::ShowMaterial(UIItemListSlot& cell, int32_t index, const MatSkillData& material) {
  // Index -1 stands for the separate cell of the chosen material, which gets the Info place
  // instead of the one for cells in the list.
  const bool isInList = index >= 0;
  const ePosType copies = isInList ? Its().copies : ePosType::Info;
  cell.ParentGO = object();
  switch (material.Type) {
    case MatSkillData::eTYPE::WEAPON: return cell.UpdateSlot(copies, index, material.WeaponData);
    case MatSkillData::eTYPE::CARD: return cell.UpdateSlot(copies, index, material.CardData);
    default: return cell.UpdateSlot(isInList ? Its().items : ePosType::Info, index, material.ItemData);
  }
}

void SkillLevelUpPopup::UpdateCell(int32_t index, SceneObject* cell) {
  auto* slot = cell->get<UIItemListSlot>();
  if (slot && index >= 0 && index < Count())
    ShowMaterial(*slot, index, materials_[static_cast<size_t>(index)]);
}

void SkillLevelUpPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  if (!isThere_) return;
  const MatSkillData* material = Chosen();
  const int32_t gain = material ? GameSupport::SkillLevelsOf(*material) : 0;
  // The preview stops at the highest level: at level 4 of 5, a material worth 2 levels shows 5,
  // not 6. Without a choice the present level is passed, which shows the thing without a
  // comparison.
  Show(material ? std::min(SkillLevel() + gain, MaxSkillLevel()) : SkillLevel());

  setActive(kNoneLabel, materials_.empty());
  setActive(kMatEmptySpr, !material);
  setActive(kMatItemListSlot, material != nullptr);
  if (material && kMatItemListSlot) ShowMaterial(*kMatItemListSlot, -1, *material);
  // The price appears with the choice and is 0 before it, in step with the button, which is
  // enabled by a choice too.
  if (kGoldGoodsUnit) kGoldGoodsUnit->InitGoodsUnit(eGOODSTYPE::GOLD, material ? Cost() : 0, true, false);
  if (kLevelUpBtn) kLevelUpBtn->setEnabled(material != nullptr);
  if (ItemListInstance) ItemListInstance->RefreshNotMove();
}

// --- Raising it

void SkillLevelUpPopup::OnClick_LevelUpBtn() {
  const MatSkillData* material = Chosen();
  // Gold is checked after the choice, so a touch with nothing chosen ends without asking about it.
  if (!material || request_.IsPending() || !GameSupport::IsCheckGoods(eGOODSTYPE::GOLD, Cost())) return;
  if (IsFull()) return MessageToastPopup::Show(kHighest);
  request_ = Send(*material, {this, &SkillLevelUpPopup::OnNetSkillLvUp});
}

// The other screens are told at once: this one may be closed before its result is.
void SkillLevelUpPopup::OnNetSkillLvUp(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result != 0) return;
  RefreshAfter(Its().kind);
  if (bClose()) return;
  // The used material may be gone and the level has changed, so the thing and its list are read
  // again and the choice dropped before Renewal draws. The result screen is shown on top of that.
  InitComponent();
  Renewal(true);
  LobbyUIManager::Instance()->ShowUI(Its().result);
}
