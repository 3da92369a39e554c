/*
 * Shows passive skills in the training yard and lets the player choose one there.
 * TrainingroomManager finds the row for a slot, SkillCard fills its labels and picture from it,
 * and SkillCommand adds how it is pressed. A click in the menu runs from the slot through ParentGO
 * to the popup, which hands the row's Slot to the yard and closes. Between onShown and onHidden
 * the popup keeps the player's input paused, so the two must stay paired. Without a
 * TrainingroomManager the panel counts as part of a lesson and offers no menu.
 */
#include "battle/hud/training_screens.h"

#include "battle/player/Player.h"
#include "battle/world/InGameCamera.h"
#include "battle/world/TrainingroomManager.h"
#include "battle/world/World.h"
#include "core/AppMgr.h"
#include "core/FLocalizeString.h"
#include "core/FManager.h"
#include "core/input/BaseCustomInput.h"
#include "engine/input/input.h"
#include "rules/character_growth.h"
#include "state/GameInfo.h"

REGISTER_CLASS(SkillCommand)
REGISTER_CLASS(SkillCard)
REGISTER_CLASS(UISkillTrainingPanel)
REGISTER_CLASS(UISkillTrainingMenuSlot)
REGISTER_CLASS(UISkillTrainingMenuPopup)
SCREEN_LAYOUT(UISkillTrainingPanel, {.scenes = {"Stage"}, .values = {{"Type", "Panel"}}})
SCREEN_LAYOUT(UISkillTrainingMenuPopup, {.scenes = {"Stage"}, .values = {{"Type", "Popup"}}})

// --- A skill

void SkillCommand::Show(eActionCommand command) {
  // A command numbered 3 takes text 1041103, so the texts must lie in the order of the enum.
  constexpr int32_t kFirstText = 1041100;  // and the number of the command
  const std::string picture = fillIn("input_{0}", enumName(command));
  // A command without a picture in the atlas hides the whole object, its text included.
  const bool isKnown = kPicture && kPicture->atlas() && kPicture->atlas()->find(picture);
  object()->setActive(isKnown);
  if (!isKnown) return;
  kPicture->setSpriteName(picture);
  // The picture's own width also places the text: one 40 wide puts it 48 to the right of the
  // picture.
  const Vec2 size = kPicture->naturalSize();
  kPicture->setSize(toInt(size.x), toInt(size.y));
  if (!kText) return;
  constexpr float kGap = 8;
  FLocalizeString::SetLabel(kText, kFirstText + toNumber(command));
  kText->object()->setPosition(kPicture->object()->position() + Vec3{size.x + kGap, 0, 0});
}

void SkillCard::UpdateSlot(const sheets::CharacterSkillPassive::Param& skill) {
  if (kTitleSpr) kTitleSpr->setSpriteName(skill.Icon);
  if (kNameLabel) FLocalizeString::SetLabel(kNameLabel, skill.Name);
  if (kDescLabel) FLocalizeString::SetLabel(kDescLabel, skill.Desc);
  if (kSkillCommand) kSkillCommand->Show(static_cast<eActionCommand>(skill.CommandIndex));
}

// Null when no character is selected or the slot has no skill, so callers must check.
static const sheets::CharacterSkillPassive::Param* skillOf(int32_t slot) {
  const auto character = GameSupport::GetGameSeleteCharUID();
  return character ? TrainingroomManager::FindSkill(character->TableID, slot) : nullptr;
}

// --- What is tried out

// In the yard what was chosen there, in a lesson what the hero has taken along.
static const sheets::CharacterSkillPassive::Param* triedSkill(int32_t slot) {
  const auto character = GameSupport::GetGameSeleteCharUID();
  const bool isLesson = !TrainingroomManager::Instance() && character;
  const auto* taken = isLesson ? Rows().FindCharacterSkillPassive(character->EquipSkill.front()) : nullptr;
  // An equipped skill that has no row falls back to the slot, as in the yard.
  return taken ? taken : skillOf(slot);
}

void UISkillTrainingPanel::SetSkill(int32_t skillSlotIdx) {
  m_skillSlotIdx = skillSlotIdx;
  Renewal(false);
}

void UISkillTrainingPanel::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  if (kMenuBtn) kMenuBtn->setActive(TrainingroomManager::Instance());
  const BaseCustomInput* input = AppMgr::Instance()->CustomInput;
  if (PCObject) PCObject->setActive(input && input->InputType == BaseCustomInput::eInputType::KMGP);
  const auto* skill = triedSkill(m_skillSlotIdx);
  // Without a skill the card keeps what it showed before.
  if (skill && kCard) kCard->UpdateSlot(*skill);
}

void UISkillTrainingPanel::OnClick_SkillTrainingBtn() {
  // While time is slowed or stopped the menu doesn't open. Keys come through here too, but closing
  // by key isn't bound to this.
  if (time::scale() >= 1 && manager()) manager()->ShowUI("SkillTrainingMenuPopup");
}

void UISkillTrainingPanel::onFrame() {
  Super::onFrame();
  constexpr int32_t kPadBack = key::kPad0 + 6;
  const bool isAsked = input::keyDown(key::kTab) || input::keyDown(kPadBack);
  if (!isAsked || !TrainingroomManager::Instance() || !manager()) return;
  if (!manager()->IsActiveUI("SkillTrainingMenuPopup")) return OnClick_SkillTrainingBtn();
  manager()->HideUI("SkillTrainingMenuPopup");
}

// --- The menu

void UISkillTrainingMenuSlot::UpdateSlot(int32_t selectIdx) {
  // Set ahead of the early return, because the mark moves with each choice while the skill is
  // looked up just until it is found.
  if (kSelSpr) kSelSpr->setActive(kSlotIdx == selectIdx);
  if (m_skillInfo) return;
  // m_skillInfo is a bare pointer into the table; holding the table keeps that row alive if the
  // account gets another one.
  table_ = account().GameTable;
  m_skillInfo = skillOf(kSlotIdx);
  SetActive(m_skillInfo);
  if (m_skillInfo && kCard) kCard->UpdateSlot(*m_skillInfo);
}

void UISkillTrainingMenuSlot::OnClick_Slot() {
  auto* menu = ParentGO ? ParentGO->get<UISkillTrainingMenuPopup>() : nullptr;
  // ParentGO comes from the popup's Renewal; before that a click does nothing.
  if (menu && m_skillInfo) menu->OnClick_SkillTrainingBtn(m_skillInfo->Slot);
}

void UISkillTrainingMenuPopup::onShown() {
  Hold(true);
  // Read before the base class shows the popup, so that a refresh from there already marks the
  // right slot. Without a yard the last choice stays.
  if (const auto* yard = TrainingroomManager::Instance()) m_selectId = yard->kSkillSlotIdx;
  Super::onShown();
}
void UISkillTrainingMenuPopup::onHidden() {
  Super::onHidden();
  Hold(false);
}

void UISkillTrainingMenuPopup::Hold(bool hold) {
  World* world = World::Instance();
  if (!world) return;
  if (InGameCamera* camera = world->InGameCamera) {
    // On release the camera goes to DEFAULT, whatever mode it had before the menu.
    camera->Mode = hold ? InGameCamera::EMode::_COUNT : InGameCamera::EMode::DEFAULT;
    if (!hold) camera->EndTouch();
  }
  // Pausing centres the stick and makes the controller drop button presses, so clicks in the menu
  // don't reach the hero.
  if (world->Player && world->Player->Input) world->Player->Input->Pause(hold);
  if (BaseCustomInput* input = AppMgr::Instance()->CustomInput) input->ShowCursor(hold);
}

void UISkillTrainingMenuPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  for (UISkillTrainingMenuSlot* slot : kTrainingSkillSlot) {
    if (!slot) continue;
    slot->ParentGO = object();
    slot->UpdateSlot(m_selectId);
  }
}

void UISkillTrainingMenuPopup::OnClick_SkillTrainingBtn(int32_t skillIdx) {
  if (auto* yard = TrainingroomManager::Instance()) yard->SetSkillSlot(skillIdx);
  OnClick_CloseBtn();
}
