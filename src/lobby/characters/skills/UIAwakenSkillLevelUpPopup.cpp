/*
 * Shows what one more level of a shared skill brings and costs, and sends the request for it; a
 * second popup does the same for resetting all of them. The list calls Set before the popup is
 * shown, Renewal works out the cost, and the button relies on that cost. Both popups renew the
 * screens behind them and close only after the server has agreed.
 */
#include "lobby/characters/skills/UIAwakenSkillLevelUpPopup.h"

#include "assets/audio/SoundManager.h"
#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/goods_prompts.h"
#include "requests/characters.h"
#include "rules/requirements.h"
#include "screens/MessageToastPopup.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIAwakenSkillLevelUpPopup)
REGISTER_CLASS(UICharAwakenSkillResetPopup)
SCREEN_LAYOUT(UIAwakenSkillLevelUpPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})
SCREEN_LAYOUT(UICharAwakenSkillResetPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

using namespace awaken_skills;

static void renewAll() {
  for (const char* screen : {"TopPanel", "GoodsPopup", "CharInfoPanel", "CharAwakenSkillPopup"})
    LobbyUIManager::Instance()->Renewal(screen);
}

// --- The next level

void UIAwakenSkillLevelUpPopup::Set(int32_t index, const AwakenSkillRow& skill) {
  // Only remembers the choice; the labels and the cost follow in Renewal.
  index_ = index;
  skill_ = &skill;
}

void UIAwakenSkillLevelUpPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  if (auto* top = LobbyUIManager::Instance()->GetUI<UITopPanel>("TopPanel"))
    top->SetTopStatePlay(UITopPanel::eTOPSTATE::AWAKEN_SKILL);
  if (!skill_) return;
  const int32_t level = LevelOf(*skill_);
  ShowIcon(TexIcon, *skill_);
  FLocalizeString::SetLabel(LbName, skill_->Name);
  FLocalizeString::SetLabel(LbCurrentLevel, LevelText(*skill_, level));
  FLocalizeString::SetLabel(LbCurrentDesc, level < 1 ? "" : Effect(*skill_, level));
  // With MaxLevel 5 and level 4 this reads "MAX", since LevelText names the last level so.
  FLocalizeString::SetLabel(LbNextLevel, LevelText(*skill_, level + 1));
  FLocalizeString::SetLabel(LbNextDesc, Effect(*skill_, level + 1));

  // The requirement is looked up by the present level, not the next: going from 2 to 3 uses the
  // entry for 2. At the highest level there is none, which hides the cost and the button.
  cost_ = level < skill_->MaxLevel ? GameSupport::requirementAt(skill_->ItemReqListID, level) : nullptr;
  for (SceneObject* part : OnOffObj) Utility::SetActive(part, cost_ != nullptr);
  if (!cost_) return;
  const UserData& user = *account().UserData;
  const auto showCost = [&](Label* label, eGOODSTYPE type, int32_t value) {
    // The template of the text depends on whether the player has enough of these goods.
    FLocalizeString::SetLabel(label, user.IsGoods(type, value) ? eTEXTID::GOODSTEXT_W : eTEXTID::GOODSTEXT_R,
                              value);
  };
  showCost(LbGold, eGOODSTYPE::GOLD, cost_->Gold);
  showCost(LbAwakenPoint, eGOODSTYPE::AWAKEPOINT, cost_->GoodsValue);
}

void UIAwakenSkillLevelUpPopup::OnBtnUpgrade() {
  // A cost is set only after Renewal has found a skill, so this check covers skill_ as well.
  if (!cost_) return;
  // Missing points get a toast from here; gold is left to IsCheckGoods, which ends the attempt
  // when it returns false.
  if (!account().UserData->IsGoods(eGOODSTYPE::AWAKEPOINT, cost_->GoodsValue))
    return MessageToastPopup::Show(eTEXTID::LACKS_POINTS);
  if (!GameSupport::IsCheckGoods(eGOODSTYPE::GOLD, cost_->Gold)) return;
  Send_ReqLvUpUserSkill(skill_->ID, {this, &UIAwakenSkillLevelUpPopup::OnReqLvUpUserSkill});
}

void UIAwakenSkillLevelUpPopup::OnReqLvUpUserSkill(int32_t result, std::shared_ptr<PktMsgType>) {
  constexpr int32_t kSound = 12;
  if (result != 0) return;
  SoundManager::Instance()->PlaySnd(SoundManager::eSoundType::FX, kSound, 1);
  // Has to be set before renewAll: the list uses up the index while it fills its cells, and the
  // upgraded cell would otherwise be filled without its effect.
  if (auto* list = LobbyUIManager::Instance()->GetUI<UICharAwakenSkillPopup>("CharAwakenSkillPopup"))
    list->UpgradeSlotIndex = index_;
  renewAll();
  OnClickClose();
}

// --- Forgetting them

void UICharAwakenSkillResetPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  // Grouped by thousands, so 1500 reads "1,500".
  FLocalizeString::SetLabel(LbCash, fillIn("{0:#,##0}", CurrentGameConfig().AwakeSkillClearCash));
  FLocalizeString::SetLabel(LbAwakenSkillPoint, fillIn("{0:#,##0}", GameSupport::SpentAwakenPoints()));
}

void UICharAwakenSkillResetPopup::OnBtnReset() {
  // The same price as on the label, taken from the configuration both times.
  if (!GameSupport::IsCheckGoods(eGOODSTYPE::CASH, CurrentGameConfig().AwakeSkillClearCash)) return;
  Send_ReqResetUserSkill({this, &UICharAwakenSkillResetPopup::OnReqResetAwakenSkill});
}

void UICharAwakenSkillResetPopup::OnReqResetAwakenSkill(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result != 0) return;
  renewAll();
  OnClickClose();
}
