/*
 * Fills the result of a battle and presents it step by step, in one of three ways: missions with
 * stars, a time record, or a tower floor with its allies and prize. Renewal writes the texts and
 * hides the blocks; onShown starts the routine "Present", which reveals them in turn. A press of
 * Select stops that routine and shows the same end state at once. Both ways finish in End, which
 * opens the present if there is one and then lets the player confirm. Leaving is handed to the
 * world.
 */
#include "battle/hud/result_panel.h"

#include "assets/ResourceMgr.h"
#include "assets/audio/SoundManager.h"
#include "assets/config/game_config.h"
#include "battle/hud/stage_screens.h"
#include "battle/player/Player.h"
#include "battle/world/WorldStage.h"
#include "core/AppMgr.h"
#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/FManager.h"
#include "core/input/BaseCustomInput.h"
#include "core/util/scene_objects.h"
#include "rules/arena_power.h"
#include "rules/time_texts.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIResultSlot)
REGISTER_CLASS(UIGameResultPanel)
REGISTER_CLASS(UIGameRewardPopup)
SCREEN_LAYOUT(UIGameResultPanel, {.scenes = {"Stage"}, .values = {{"Type", "Panel"}}})
SCREEN_LAYOUT(UIGameRewardPopup, {.scenes = {"Stage"}, .values = {{"Type", "Popup"}}})

using enum eSTAGETYPE;

static constexpr auto setLabel = [](Label* label, const auto&... text) {
  FLocalizeString::SetLabel(label, text...);
};
template <class T>
static T* at(const std::vector<Ref<T>>& list, size_t index) {
  return index < list.size() ? list[index].get() : nullptr;
}
static eSTAGETYPE stageType() { return World::Instance() ? World::Instance()->StageType : STAGE_NONE; }

// --- Its rows

void UIResultSlot::Play(std::string_view clip) const {
  // A clip that the animation doesn't have gives a negative index, and nothing plays.
  const int32_t place = ani ? ani->indexOf(clip) : -1;
  if (place >= 0) ani->play(static_cast<size_t>(place));
}

// --- Its contents

void UIGameResultPanel::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  const World* world = World::Instance();
  if (!world) return;
  const int32_t played = toInt(world->ProgressTime);
  const GameResultData& result = *account().GameResultData;
  setLabel(kTitleLabel, StageNames::ofBattle().name);
  // 185 seconds read as "03:05".
  setLabel(kTimeLabel, fillIn("{0:00}:{1:00}", played / 60 % 60, played % 60));
  setLabel(kComboLabel, fillIn("{0}", world->Player ? world->Player->maxCombo : 0));
  setLabel(kGoldLabel, fillIn("{0:#,##0}", result.Goods[toNumber(eGOODSTYPE::GOLD)]));
  setLabel(kExpLabel, fillIn("{0:#,##0}", result.UserAfterExp - result.UserBeforeExp));

  // All three start hidden; the routine or the skip brings up the one that fits the stage.
  for (const Ref<SceneObject>& block : {AllyInfo, kMissionInfo, kTimeAttackInfo})
    Utility::SetActive(block, false);
  Utility::SetActive(kGains, world->StageType != STAGE_TOWER);
  setActive(kPrize, world->StageType == STAGE_TOWER);
  // The record is kept in thousandths: 83.456 s become 83456. Missions don't matter here, so the
  // rest is left out.
  if (world->StageType == STAGE_TIMEATTACK)
    return setLabel(kRecordLabel, GameSupport::GetTimeHighestScore(toInt(world->ProgressTime * 1000)));
  if (world->StageType == STAGE_TOWER) {
    ShowPrize();
    return RenewalAllies();
  }
  // Counts the missions that are found, not the stars won. Reset here because RenewalMission adds
  // to it, and a second Renewal would count them twice.
  _starcount = 0;
  // Must be set before RenewalMission, which reads it for the clear marks.
  m_missionCompletes = {world->Mission01, world->Mission02, world->Mission03};
  for (UIResultSlot* row : kMissionInfoList) row->object()->setActive(false);
  if (!world->StageData) return;
  RenewalMission(0, world->StageData->Mission_00);
  RenewalMission(1, world->StageData->Mission_01);
  RenewalMission(2, world->StageData->Mission_02);
}

void UIGameResultPanel::RenewalMission(size_t index, int32_t missionid) {
  const auto table = account().GameClientTable;
  const auto* mission = table ? table->FindStageMission(missionid) : nullptr;
  if (!mission) return;
  // StartStage and SkipStage walk the places below this count, so the missions in use have to come
  // first among the three.
  ++_starcount;
  setLabel(at(kMissionLabelList, index), mission->Desc, mission->ConditionValue);
  // Off for now, even for a star won earlier: ShowMission or ShowStar lights it when its row has
  // its turn.
  Utility::SetActive(at(kMissionStarList, index), false);
  // Needs both: the mission didn't fail, and the account has clear data for this stage.
  Utility::SetActive(at(kMissionClearList, index),
                     m_missionCompletes[index] != Status::FAIL &&
                         account().GetStageClearData(World::Instance()->StageData->ID));
}

void UIGameResultPanel::RenewalAllies() {
  const SharedList<AllyPlayerData> allies = GameSupport::GetAllyPlayerDataList();
  for (size_t i = 0; i < ListAllyCharInfo.size(); ++i) {
    CharacterFace* place = ListAllyCharInfo[i];
    // Places beyond the list, and allies without character data, get null and are hidden.
    const auto character = i < allies.size() && allies[i] ? allies[i]->GetCharDataOrNull() : nullptr;
    if (place) place->UpdateSlot(character, false);
    if (place) place->SetActive(character != nullptr);
  }
}

// Each floor is won once, so its prize has just been paid.
void UIGameResultPanel::ShowPrize() {
  // The floor's data belongs to WorldStage; in any other world the prize stays as it was.
  const auto* world = dynamic_cast<const WorldStage*>(World::Instance());
  const auto* floor = world ? world->TowerStageData : nullptr;
  if (!floor || !kPrize) return;
  const bool isItem = floor->RewardType == toNumber(eREWARDTYPE::ITEM);
  if (const auto* item = isItem ? Rows().FindItem(floor->RewardIndex) : nullptr)
    kPrize->InitGoodsUnitTexture(ResourceMgr::LoadFromAssetBundle<Texture>("icon", "Icon/Item/" + item->Icon),
                                 floor->RewardValue, {});
  else
    kPrize->InitGoodsUnit(static_cast<eGOODSTYPE>(floor->RewardIndex), floor->RewardValue, false, false);
}

// --- One after the other

static bool hasPresent() {
  if (stageType() == STAGE_TIMEATTACK || stageType() == STAGE_TOWER) return false;
  // Without netFlag the cash is read from the battle's own result, otherwise from the goods in
  // PktProduct.
  if (!account().netFlag) return account().GameResultData->Goods[toNumber(eGOODSTYPE::CASH)] != 0;
  return account().PktProduct &&
         std::ranges::any_of(account().PktProduct->goodsInfos_,
                             [](const auto& goods) { return goods.type_ == eGOODSTYPE::CASH; });
}

void UIGameResultPanel::onShown() {
  Super::onShown();
  // No way on until End, so the presentation can be skipped but not left halfway.
  Utility::SetActive(kConfirm, false);
  // Decided once here and used up by ShowRewardPopup.
  _bcashconfirm = hasPresent();
  isPresenting_ = true;
  // Started by name, so that onFrame can stop it and a second showing begins afresh.
  restart("Present", stageType() == STAGE_TIMEATTACK ? StartTimeAttack()
                     : stageType() == STAGE_TOWER    ? StartTowerStage()
                                                     : StartStage());
}

static constexpr float kBreath = 0.2f, kBetween = 0.5f;  // seconds

Routine UIGameResultPanel::StartStage() {
  // Waits until the panel's opening animation is over, and a breath more.
  co_await seconds(GetOpenAniTime() + kBreath);
  Utility::SetActive(kMissionInfo, true);
  for (size_t i = 0; i < _starcount; ++i) {
    ShowMission(i);
    if (const UIResultSlot* row = at(kMissionInfoList, i)) row->PlayIn();
    co_await seconds(kBetween);
    // CLEAR is a star won in this battle and gets its own moment. CLEARED was lit by ShowMission
    // with its row, and a failed one has none. Three missions with two new stars take 3 * 0.5 + 2
    // * 0.5 = 2.5 s.
    if (m_missionCompletes[i] != Status::CLEAR) continue;
    ShowStar(i);
    co_await seconds(kBetween);
  }
  End();
}

Routine UIGameResultPanel::StartTimeAttack() {
  // Hidden first, as the panel may have been shown before with a record.
  Utility::SetActive(kRecordNew, false);
  co_await seconds(GetOpenAniTime() + kBreath);
  Utility::SetActive(kTimeAttackInfo, true);
  Utility::SetActive(kRecordNew, IsNewRecord());
  co_await seconds(kBreath);
  End();
}

Routine UIGameResultPanel::StartTowerStage() {
  co_await seconds(GetOpenAniTime() + kBreath);
  Utility::SetActive(AllyInfo, true);
  End();
}

void UIGameResultPanel::End() {
  // First of all, so that another press of Select doesn't skip and end a second time.
  isPresenting_ = false;
  ShowRewardPopup();
  Utility::SetActive(kConfirm, true);
}

void UIGameResultPanel::ShowMission(size_t index) const {
  if (const UIResultSlot* row = at(kMissionInfoList, index)) row->object()->setActive(true);
  // Won in an earlier battle: the star is there with the row, without sound or clip.
  if (m_missionCompletes[index] == Status::CLEARED) Utility::SetActive(at(kMissionStarList, index), true);
}

void UIGameResultPanel::ShowStar(size_t index) const {
  constexpr int32_t kSound = 22;
  Utility::SetActive(at(kMissionStarList, index), true);
  PlayUISound(kSound);
  if (const UIResultSlot* row = at(kMissionInfoList, index)) row->PlayClear();
}

bool UIGameResultPanel::IsNewRecord() const {
  const World* world = World::Instance();
  const int32_t before = UIValue::Instance()->GetValue<EParamType::TimeAttackClearScore>().value_or(0);
  const auto record =
      world && world->StageData ? account().GetTimeAttackClearData(world->StageData->ID) : nullptr;
  // Less time is better: 85000 after 90000 is a record, the same time again is not. With no
  // earlier time, or no clear data to compare, it counts as one.
  return before == 0 || !record || record->HighestScore < before;
}

// --- All at once

void UIGameResultPanel::onFrame() {
  Super::onFrame();
  BaseCustomInput* input = AppMgr::Instance()->CustomInput;
  // Once the presentation is over, Select does nothing here.
  if (!isPresenting_ || !input || !input->GetButtonDown(BaseCustomInput::eKeyKind::Select)) return;
  // Stopped before the skip, or the routine would go on and reach End as well.
  stop("Present");
  // Takes the opening animation to its end too, as the routine would have waited for it.
  SetEndFrameAnimation(0);
  if (stageType() == STAGE_TIMEATTACK)
    SkipTimeAttack();
  else if (stageType() == STAGE_TOWER)
    SkipTowerStage();
  else
    SkipStage();
  End();
  input->ShowCursor(true);
}

void UIGameResultPanel::SkipStage() {
  Utility::SetActive(kMissionInfo, true);
  for (size_t i = 0; i < _starcount; ++i) {
    ShowMission(i);
    // Stars won at once are all lit in the same frame, each with its sound and clip.
    if (m_missionCompletes[i] == Status::CLEAR) ShowStar(i);
  }
}
void UIGameResultPanel::SkipTimeAttack() {
  Utility::SetActive(kTimeAttackInfo, true);
  Utility::SetActive(kRecordNew, IsNewRecord());
}
void UIGameResultPanel::SkipTowerStage() { Utility::SetActive(AllyInfo, true); }

// --- The present, and the way on

void UIGameResultPanel::ShowRewardPopup() {
  // The flag is cleared as it is read, so the present opens once for each showing of the panel. If
  // there is no manager, it is used up all the same.
  if (std::exchange(_bcashconfirm, false) && manager()) manager()->ShowUI("GameRewardPopup");
}

void UIGameResultPanel::OnClick_Exit() {
  if (World* world = World::Instance()) world->OnEndResult();
}

void UIGameRewardPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  setLabel(kRewardCountLabel, eTEXTID::STACK_COUNT_TXT, CurrentGameConfig().StageMissionClearCash);
}

void UIGameRewardPopup::OnClick_ConfirmBtn() {
  // Confirming the present also ends the result, so the player needn't press the exit of the panel
  // below.
  if (World* world = World::Instance()) world->OnEndResult();
  SetUIActive(false, true);
}
