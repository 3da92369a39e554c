/*
 * Shows what a skill's next level brings and costs, and sends the request for it. Open puts the
 * skill's ID into UIValue and shows the popup; Renewal looks up the character and the skill from
 * there, and the other methods work on what it found. OnClick_UpgradeBtn checks everything before
 * it sends, and a successful reply refreshes the screens, lets the cell celebrate and closes the
 * popup.
 */
#include "lobby/characters/skills/UISkillPassvieLeveUpPopup.h"

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/goods_prompts.h"
#include "lobby/shell/tutorial_steps.h"
#include "requests/characters.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UISkillPassvieLeveUpPopup)
SCREEN_LAYOUT(UISkillPassvieLeveUpPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

static bool isLearnedOnce(const GameSupport::SkillRow& skill) {
  // Depends on the order of the enum: SELECT_NORMAL and whatever has a higher number get the view
  // without levels.
  return skill.Type >= toNumber(eCHARSKILLPASSIVETYPE::SELECT_NORMAL);
}

void UISkillPassvieLeveUpPopup::Open(SkillCell& cell) {
  constexpr const char* kName = "SkillPassvieLeveUpPopup";
  LobbyUIManager& lobby = *LobbyUIManager::Instance();
  // Only the celebration needs the cell. The skill itself travels as an ID through UIValue, which
  // has to be set before ShowUI.
  if (auto* popup = lobby.GetUI<UISkillPassvieLeveUpPopup>(kName)) popup->cell_ = &cell;
  UIValue::Instance()->SetValue<EParamType::CharSkillPassiveID>(cell.SkillID());
  lobby.ShowUI(kName);
}

// --- What it shows

void UISkillPassvieLeveUpPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  const auto uid = UIValue::Instance()->GetValue<EParamType::CharSelUID>();
  const auto id = UIValue::Instance()->GetValue<EParamType::CharSkillPassiveID>();
  chardata_ = uid ? account().GetCharData(*uid) : nullptr;
  skill_ = id ? Rows().FindCharacterSkillPassive(*id) : nullptr;
  // OnClick_UpgradeBtn tests the same two, so a tap does nothing after this return.
  if (!chardata_ || !skill_) return;
  const bool isNew = isLearnedOnce(*skill_);
  Utility::SetActive(kSelect, isNew);
  Utility::SetActive(kUpgrade, !isNew);
  if (isNew) {
    ShowSkill(kSelectSkillIconSpr, kSelectNameLabel, *skill_);
    FLocalizeString::SetLabel(kSelectDescLabel, skill_->Desc);
  } else {
    const auto learned = GameSupport::LearnedSkill(*chardata_, skill_->ID);
    ShowSkill(kSkillSpr, kNameLabel, *skill_);
    ShowLevels(learned ? learned->SkillLevel : 0);
  }
  ShowCost(GameSupport::SkillCost(*chardata_, *skill_));
}

// With a MaxLevel of 10, level 9 shows 9 and then the text for the highest level, as 10 is no
// longer below 10. At level 10 both sides show that text.
void UISkillPassvieLeveUpPopup::ShowLevels(int32_t level) {
  constexpr int32_t kMost = 219;
  const auto show = [&](Label* label, int32_t shown) {
    shown < skill_->MaxLevel ? FLocalizeString::SetLabel(label, eTEXTID::LEVEL_TEXT, shown)
                             : FLocalizeString::SetLabel(label, kMost);
  };
  show(kBefore_LevelLabel, level);
  show(kNext_LevelLabel, level + 1);
  FLocalizeString::SetLabel(kBefore_DecsLabel, EffectAt(level));
  // Held at the highest level, so that no effect is worked out for a level beyond the table's
  // limit.
  FLocalizeString::SetLabel(kNext_DecsLabel, EffectAt(level < skill_->MaxLevel ? level + 1 : level));
}

// The table counts in thousandths. What nobody has learned yet does nothing.
std::string UISkillPassvieLeveUpPopup::EffectAt(int32_t level) const {
  const FLocalizeString& texts = *FLocalizeString::Instance();
  // A temporary PassiveData gives the value of a level that the character doesn't have yet.
  const float share = level > 0 ? PassiveData(skill_->ID, level).GetValue1() / 1000 * 100 : 0;
  return texts.GetText(skill_->Desc, texts.GetText(eTEXTID::GREEN_TEXT_COLOR,
                                                   texts.GetText(eTEXTID::PERCENT_ONE_POINT_TEXT, share)));
}

void UISkillPassvieLeveUpPopup::ShowCost(const GameTable::ItemReqList::Param* cost) {
  const bool isTooEarly = cost && chardata_->Level < cost->LimitLevel;
  Utility::SetActive(kPoint, cost != nullptr);
  Utility::SetActive(kGold, cost != nullptr);
  setActive(kUpgradeBtn, cost && !isTooEarly);
  Utility::SetActive(kDisableSpr, isTooEarly);
  if (!cost) return;
  const bool hasGold = account().UserData->IsGoods(eGOODSTYPE::GOLD, cost->Gold);
  FLocalizeString::SetLabel(kGoldLabel, hasGold ? eTEXTID::GOODSTEXT_W : eTEXTID::GOODSTEXT_R, cost->Gold);
  FLocalizeString::SetLabel(
      kPointLabel, chardata_->PassviePoint >= cost->GoodsValue ? eTEXTID::GOODSTEXT_W : eTEXTID::GOODSTEXT_R,
      cost->GoodsValue);
  if (isTooEarly) FLocalizeString::SetLabel(kDisableLabel, eTEXTID::LEARNED_AT_LEVEL, cost->LimitLevel);
}

// --- The next level

void UISkillPassvieLeveUpPopup::OnClick_UpgradeBtn() {
  constexpr int32_t kNeedsLevel = 3008;
  if (!chardata_ || !skill_) return;
  const auto learned = GameSupport::LearnedSkill(*chardata_, skill_->ID);
  // Comes before the cost, so that the highest level gets its message even if there is no cost row
  // for it.
  if (learned && learned->SkillLevel >= skill_->MaxLevel)
    return MessageToastPopup::Show(eTEXTID::IS_HIGHEST_GRADE);
  const auto* cost = GameSupport::SkillCost(*chardata_, *skill_);
  if (!cost) return;
  if (chardata_->Level < cost->LimitLevel) return MessageToastPopup::Show(kNeedsLevel);
  if (chardata_->PassviePoint < cost->GoodsValue) return MessageToastPopup::Show(eTEXTID::LACKS_POINTS);
  if (!GameSupport::IsCheckGoods(eGOODSTYPE::GOLD, cost->Gold)) return;
  // Kept apart from skill_, which a Renewal may change before the reply arrives.
  sent_ = skill_->ID;
  Send_ReqLvUpSkill(chardata_->CUID, sent_, {this, &UISkillPassvieLeveUpPopup::OnNetCharSkillPassiveOpen});
}

void UISkillPassvieLeveUpPopup::OnNetCharSkillPassiveOpen(int32_t result, std::shared_ptr<PktMsgType>) {
  // After a failure the popup stays open and keeps its cell, so the player can try again.
  if (result != 0) return;
  // The screens come first because a cell's UpdateSlot can hide its effect, which would cut short
  // a celebration already begun.
  for (const char* screen : {"TopPanel", "GoodsPopup", "CharInfoPanel", "CharSkillSeletePopup"})
    LobbyUIManager::Instance()->Renewal(screen);
  // By now the cell may show another skill.
  if (cell_ && cell_->SkillID() == sent_) cell_->ShowEffect();
  cell_ = nullptr;
  GameSupport::TutorialNext();
  OnClickClose();
}
