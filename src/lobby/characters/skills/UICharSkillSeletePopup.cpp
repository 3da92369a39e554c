/*
 * Lets the player look through a character's skills and put one into a slot. InitComponent takes
 * the character and the slot from the board and makes a first choice; each later choice goes
 * through SetSeleteSkill, which starts the movie and renews the popup. What is shown and which
 * buttons appear follow from skill_, slot_ and what the character has learned. Equipping sends the
 * whole set of skills, and the popup closes once the server agrees.
 */
#include "lobby/characters/skills/UICharSkillSeletePopup.h"

#include "assets/audio/VoiceMgr.h"
#include "core/FLocalizeString.h"
#include "core/enums/actions.h"
#include "core/util/scene_objects.h"
#include "core/widgets/label_places.h"
#include "lobby/LobbyView.h"
#include "lobby/characters/skills/UISkillPassvieLeveUpPopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/tutorial_steps.h"
#include "requests/characters.h"
#include "rules/character_growth.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(SkillConditionLine)
REGISTER_CLASS(UICharSkillSeletePopup)
SCREEN_LAYOUT(UICharSkillSeletePopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

// --- Opened

void UICharSkillSeletePopup::onShown() {
  // The lobby's post-processing is off while the popup is shown; onHidden turns it on again.
  LobbyView::Instance().EnablePostProcess(false);
  InitComponent();
  Super::onShown();
}

void UICharSkillSeletePopup::onHidden() {
  Super::onHidden();
  LobbyView::Instance().EnablePostProcess(true);
}

void UICharSkillSeletePopup::InitComponent() {
  const auto uid = UIValue::Instance()->GetValue<EParamType::CharSelUID>();
  chardata_ = uid ? account().GetCharData(*uid) : nullptr;
  // Cleared first, so that a character without skills, or none at all, doesn't keep the choice of
  // the last opening.
  skill_ = nullptr;
  cell_ = nullptr;
  if (!chardata_) return;
  // Kept within the known slots because Put uses it as an index. A missing value means slot 0.
  slot_ = std::clamp(UIValue::Instance()->GetValue<EParamType::CharEquipSkillSlot>().value_or(0), 0,
                     GameSupport::kLastSkillSlot);
  // The first choice is the skill in the slot, then the one to choose at position 1, then the
  // first of all. With none of them nothing is chosen.
  const auto* first = Rows().FindCharacterSkillPassive(InSlot());
  if (!first) first = GameSupport::SkillToChooseAt(chardata_->TableID, 1);
  const auto all = GameSupport::SkillsToChoose(chardata_->TableID);
  if (!first && !all.empty()) first = all.front();
  if (!first) return;
  // The cell with the same slot number as the skill, or else the first cell; null if there are no
  // cells.
  const auto cell = std::ranges::find_if(
      kSkillSlotList, [&](const auto& each) { return each && each->kSkillSlot == first->Slot; });
  SetSeleteSkill(first->ID, cell != kSkillSlotList.end() ? cell->get()
                            : kSkillSlotList.empty()     ? nullptr
                                                         : kSkillSlotList.front().get());
}

void UICharSkillSeletePopup::SetSeleteSkill(int32_t id, UISkillSeleteListSlot* cell) {
  const auto* skill = Rows().FindCharacterSkillPassive(id);
  // An unknown id leaves the former choice and its movie in place.
  if (!skill) return;
  skill_ = skill;
  cell_ = cell;
  if (kMovie) kMovie->Show(skill->SkillMovie);
  Renewal(true);
}

// --- What it shows

void UICharSkillSeletePopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  if (!chardata_) return;
  FLocalizeString::SetLabel(kSkillSlotNumLabel, SkillSlotNumber(slot_));
  for (UISkillSeleteListSlot* cell : kSkillSlotList) {
    if (!cell) continue;
    cell->ParentGO = object();
    cell->UpdateSlot(*chardata_);
  }
  // The cells above are filled even when no skill is chosen; the details need one.
  if (!skill_) return;
  const bool isLearned = GameSupport::LearnedSkill(*chardata_, skill_->ID) != nullptr;
  ShowDetails(isLearned);
  ShowCommand();
  ShowButtons(isLearned);
  const auto conditions = GameSupport::SkillConditions(*skill_);
  for (size_t i = 0; i < kSkillCondList.size(); ++i) {
    // Lines beyond the conditions are hidden: with 2 conditions and 4 lines, the last two go.
    setActive(kSkillCondList[i], i < conditions.size());
    if (kSkillCondList[i] && i < conditions.size()) kSkillCondList[i]->Show(*conditions[i], *chardata_);
  }
}

void UICharSkillSeletePopup::ShowDetails(bool isLearned) {
  constexpr float kNotYet = 0.5f;
  ShowSkill(kSkillNameSpr, kSkillNameLabel, *skill_);
  ShowSkill(kSkillLargeSpr, nullptr, *skill_);
  ShowSkillGroup(kSkillTypeSpr, *skill_);
  if (kSkillOpenSpr) kSkillOpenSpr->setSpriteName("SkillSlot_00");
  FLocalizeString::SetLabel(kSkillDescLabel, skill_->Desc);
  // A cooldown of 0 is shown as a dash, not as zero seconds.
  if (skill_->CoolTime != 0)
    FLocalizeString::SetLabel(kSkillTimeLabel, eTEXTID::SECONDS_TEXT, skill_->CoolTime);
  else
    FLocalizeString::SetLabel(kSkillTimeLabel, "-");
  // The texts of a skill that isn't learned are at half strength.
  for (Label* label : {kSkillDescLabel.get(), kSkillTimeLabel.get()})
    if (label) label->setAlpha(isLearned ? 1 : kNotYet);
}

// Only commands that can be drawn are told.
void UICharSkillSeletePopup::ShowCommand() {
  constexpr int32_t kFirstText = 1041100;  // and the number of the command
  const std::string picture =
      fillIn("input_{0}", enumName(static_cast<eActionCommand>(skill_->CommandIndex)));
  // The atlas decides: without a picture of that name both the picture and the text are hidden.
  const bool isKnown = kCommandSpr && kCommandSpr->atlas() && kCommandSpr->atlas()->find(picture);
  setActive(kCommandSpr, isKnown);
  setActive(kCommandLabel, isKnown);
  if (!isKnown) return;
  kCommandSpr->setSpriteName(picture);
  // Has to come before the width is read, since the label is placed by the size of the new
  // picture.
  kCommandSpr->makeNaturalSize();
  // Command 3 takes text 1041103.
  FLocalizeString::SetLabel(kCommandLabel, kFirstText + skill_->CommandIndex);
  if (!kCommandLabel) return;
  constexpr float kGap = 8;
  const auto width = static_cast<float>(kCommandSpr->width());
  // A picture at x 10 that is 64 wide puts the label at 10 + 64 + 8 = 82.
  kCommandLabel->object()->setPosition(kCommandSpr->object()->position() + Vec3{width + kGap, 0, 0});
}

void UICharSkillSeletePopup::ShowButtons(bool isLearned) {
  // There is no cost for a learned skill, so it is never too early for one.
  const auto* cost = isLearned ? nullptr : GameSupport::SkillCost(*chardata_, *skill_);
  const bool isTooEarly = cost && chardata_->Level < cost->LimitLevel;
  // A skill already in this slot offers only the release. Otherwise a learned one can be equipped,
  // one with a cost can be learned, and below its level limit it is disabled: limit 20 at level 15
  // shows the lock, at level 20 the button to learn.
  const bool isHere = InSlot() == skill_->ID;
  Utility::SetActive(kSkilLock, isTooEarly);
  setActive(kReleaseBtn, isHere);
  setActive(kEquipBtn, !isHere && isLearned);
  Utility::SetActive(kDisableSpr, !isHere && isTooEarly);
  setActive(kSkillGetBtn, !isHere && cost && !isTooEarly);
  // Past this line there is a cost, because being too early requires one.
  if (!isTooEarly) return;
  FLocalizeString::SetLabel(kLockLevelLabel, eTEXTID::LEVEL_TEXT, cost->LimitLevel);
  FLocalizeString::SetLabel(kDisableLabel, eTEXTID::LEARNED_AT_LEVEL, cost->LimitLevel);
}

void SkillConditionLine::Show(const GameSupport::SkillRow& condition, const CharData& character) {
  constexpr int32_t kFirstText = 4200;  // and the kind of the condition
  constexpr float kPale = 0.55f;
  const bool isMet = GameSupport::IsCharSkillCond(character, condition);
  if (kTypeSpr) kTypeSpr->setSpriteName(SkillMarks::Name(condition, isMet));
  // A condition of kind 2 takes text 4202, with its value filled in.
  FLocalizeString::SetLabel(kNameLabel, kFirstText + condition.CondType, condition.CondValue);
  FLocalizeString::SetLabel(kEffectLabel, condition.Desc);
  // The effect follows the name, so its place depends on the text just set. The width below is
  // computed from that place and has to come later.
  PlaceBehind(kEffectLabel, kNameLabel);
  auto* line = get<Widget>();
  if (!line) return;
  line->setAlpha(isMet ? 1 : kPale);
  if (kEffectLabel)  // has what the condition leaves of the line
    kEffectLabel->setWidth(line->width() / 2 - toInt(kEffectLabel->object()->position().x));
}

// --- Buttons

void UICharSkillSeletePopup::OnClick_EquipBtn() {
  constexpr int32_t kIsIn = 3099, kExcludes = 3113;
  // Checked again here, whatever the buttons show.
  if (!chardata_ || !skill_ || !GameSupport::LearnedSkill(*chardata_, skill_->ID)) return;
  if (chardata_->IsEquipSkill(skill_->ID)) return MessageToastPopup::Show(kIsIn);
  const FLocalizeString& texts = *FLocalizeString::Instance();
  // A skill that can't go together with the chosen one stops the change, and the message names it.
  // The slot is passed along, as that is the one to be replaced.
  if (const auto* other = GameSupport::ExcludingSkill(*chardata_, slot_, *skill_))
    return MessageToastPopup::Show(texts.GetText(kExcludes, texts.GetText(other->Name)));
  Put(skill_->ID);
}

void UICharSkillSeletePopup::Put(int32_t skillId) {
  if (!chardata_) return;
  // The request takes all slots at once, so the present set is copied and one entry replaced. The
  // character itself isn't changed here.
  std::vector<int32_t> skills(chardata_->EquipSkill.begin(), chardata_->EquipSkill.end());
  skills[static_cast<size_t>(slot_)] = skillId;
  Send_ReqApplySkillInChar(
      chardata_->CUID, skills,
      OnReceiveCallBack(this, &UICharSkillSeletePopup::OnNetCharSkillEquip, chardata_->TableID));
}

void UICharSkillSeletePopup::OnNetCharSkillEquip(int32_t result, std::shared_ptr<PktMsgType>, int32_t hero) {
  if (result != 0) return;
  // Renewed only on success; after an error the popup stays open with the choice intact.
  for (const char* screen : {"TopPanel", "GoodsPopup", "CharInfoPanel"})
    LobbyUIManager::Instance()->Renewal(screen);
  OnClickClose();
  VoiceMgr::Instance()->PlayChar(eVOICECHAR::SkillSet, hero, -1);
  GameSupport::TutorialNext();
}

void UICharSkillSeletePopup::OnClick_SkillGet() {
  // The popup for learning is opened from a cell, so a chosen skill without one does nothing here.
  if (cell_ && skill_) UISkillPassvieLeveUpPopup::Open(*cell_);
}
