/*
 * Draws a character's equipped skills in their places and answers a tap on one. ShowEquippedSkills
 * gives each cell its index; UpdateSlot stores what the cell is about, resets the widgets and then
 * shows a lock, a skill or an empty place. A tap on an open place writes its index to UIValue and
 * opens the popup for choosing, while a closed one tells what opens it.
 */
#include "lobby/characters/skills/UISkillListSlot.h"

#include "assets/audio/SoundManager.h"
#include "assets/effects/ui_effects.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "engine/store/settings.h"
#include "lobby/characters/skills/UICharInfoTabSkillPanel.h"
#include "lobby/shell/LobbyUIManager.h"
#include "rules/character_growth.h"
#include "rules/user_buffs.h"
#include "screens/MessagePopup.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UISkillListSlot)

static constexpr int32_t kMembership = 2;  // opens the last slot

void ShowEquippedSkills(std::span<const Ref<UISkillListSlot>> cells, UISkillListSlot::ePOS pos,
                        const Shared<CharData>& character, SceneObject* screen,
                        const SharedList<CardData>& cards) {
  // The shorter list sets the end, so a screen may have fewer cells than the character has places.
  for (size_t i = 0; i < std::min(cells.size(), character->EquipSkill.size()); ++i) {
    if (!cells[i]) continue;
    cells[i]->ParentGO = screen;
    cells[i]->UpdateSlot(pos, static_cast<int32_t>(i),
                         GameSupport::LearnedSkill(*character, character->EquipSkill[i]), character, cards,
                         pos != UISkillListSlot::ePOS::RANKING);
  }
}

// --- What it shows

void UISkillListSlot::UpdateSlot(ePOS pos, int32_t index, const Shared<PassiveData>& skill,
                                 const Shared<CharData>& character, const SharedList<CardData>& cards,
                                 bool bmine) {
  pos_ = pos;
  index_ = index;
  chardata_ = character;
  isMine_ = bmine;
  isLocked_ = false;
  // Cells are filled again and again, so whatever an earlier skill, lock or effect left on is
  // switched off before anything is shown.
  Utility::SetActive(effect_, false);
  Utility::SetActive(kLock, false);
  setActive(kSkillSlotSpr, false);
  setActive(kSlotLabel, true);
  setActive(kNumberSpr, true);
  FLocalizeString::SetLabel(kNumberLabel, SkillSlotNumber(index));
  SkillMarks{kOpenOnList, kOpenOffList}.Hide();

  setActive(kEmptySpr, !skill);
  // The ID is built from the hero's: TableID 7 gives 7 * 1000 + 301 = 7301.
  const bool isUltimate = skill && skill->SkillID == character->TableID * 1000 + 301;
  // An empty place is locked unless it is open; a filled one only when RANKING meets the skill
  // with the ID above. Returning here also skips NoteOpening, so the key in the settings waits
  // until the place is open.
  if (!skill ? !IsOpen() : pos == ePOS::RANKING && isUltimate) return ShowLock();
  if (skill && skill->TableData) ShowSkill(*skill, cards);
  if (isMine_) NoteOpening(!skill);
}

bool UISkillListSlot::IsOpen() const {
  if (index_ == GameSupport::kLastSkillSlot && pos_ == ePOS::RANKING) return false;
  return GameSupport::IsSkillSlotOpen(*chardata_, index_);
}

void UISkillListSlot::ShowLock() {
  isLocked_ = true;
  Utility::SetActive(kLock, true);
  // Only the other places open at a level, so the last one has none to name.
  if (index_ != GameSupport::kLastSkillSlot)
    FLocalizeString::SetLabel(kLockLevelLabel, eTEXTID::LEVEL_TEXT, GameSupport::SkillSlotLevel(index_));
}

void UISkillListSlot::ShowSkill(const PassiveData& skill, const SharedList<CardData>& cards) {
  setActive(kSkillSlotSpr, true);
  ::ShowSkill(kSkillNameSpr, kSkillNameLabel, *skill.TableData);
  SkillMarks{kOpenOnList, kOpenOffList}.Show(*skill.TableData, *chardata_,
                                             pos_ == ePOS::RANKING ? &cards : nullptr);
}

// A slot that a new level opened is celebrated once, while it is still empty.
void UISkillListSlot::NoteOpening(bool isEmpty) {
  const std::string key = GameSupport::SlotEffectKey(chardata_->TableID, index_);
  // While the last place is empty its key is kept and nothing plays; the key goes once a skill
  // sits there.
  if (!settings::has(key) || (isEmpty && index_ == GameSupport::kLastSkillSlot)) return;
  // Erased before the effect starts, so the next refresh finds no key and doesn't celebrate again.
  settings::erase(key);
  if (isEmpty && pos_ == ePOS::EQUIPED) restart("effect", ShowEffect());
}

Routine UISkillListSlot::ShowEffect() {
  constexpr float kDelay = 0.2f;
  constexpr int32_t kSound = 12;
  if (!effect_) effect_ = GameSupport::CreateUIEffect("prf_fx_ui_skillslot_activate", object());
  co_await seconds(kDelay);
  // Tested only after the wait, which covers both an effect that couldn't be created and one that
  // has gone in the meantime.
  if (!effect_) co_return;
  GameSupport::ShowAnew(effect_);
  SoundManager::Instance()->PlayUISnd(kSound);
}

// --- Touched

void UISkillListSlot::OnClick_Slot() {
  // An index of -1 means that UpdateSlot hasn't run yet, and then chardata_ is null too.
  if (!ParentGO || !isMine_ || pos_ != ePOS::EQUIPED || index_ == -1) return;
  if (!GameSupport::IsSkillSlotOpen(*chardata_, index_)) {
    if (index_ != GameSupport::kLastSkillSlot)
      return MessageToastPopup::Show(
          FLocalizeString::Instance()->GetText(eTEXTID::OPENS_LATER, GameSupport::SkillSlotLevel(index_)));
    if (!GameSupport::IsHaveMonthlyData(kMembership)) return OfferMembership();
  }
  if (auto* page = ParentGO->get<UICharInfoTabSkillPanel>()) page->HideSkillLevelUpEffectWithSlot();
  UIValue::Instance()->SetValue<EParamType::CharEquipSkillSlot>(index_);
  LobbyUIManager::Instance()->ShowUI("CharSkillSeletePopup");
}

// The name takes two steps: the store row that sells the membership, then the display row whose
// StoreID is that row's ID. The message is shown even if either is missing.
void UISkillListSlot::OfferMembership() const {
  constexpr int32_t kOpensWith = 3216;
  const auto* offer = Rows().FindStore([](const GameTable::Store::Param& row) {
    return row.ProductType == toNumber(eREWARDTYPE::MONTHLYFEE) && row.ProductIndex == kMembership;
  });
  const auto& client = account().GameClientTable;
  const auto* shown =
      offer && client
          ? client->FindStoreDisplayGoods([&](const auto& row) { return row.StoreID == offer->ID; })
          : nullptr;
  const FLocalizeString& texts = *FLocalizeString::Instance();
  const std::string name = shown ? texts.GetText(shown->Name) : "";
  MessagePopup::OKCANCEL(eTEXTID::TITLE_NOTICE, texts.GetText(kOpensWith, name, name), {});
}
