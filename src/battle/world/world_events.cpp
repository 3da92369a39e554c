// What happens in the battle: who falls, who escapes, who joins; and the stage's missions.

#include "battle/enemy/Enemy.h"
#include "battle/hud/battle_panel.h"
#include "battle/player/Player.h"
#include "battle/scenery/OtherObject.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/World.h"
#include "core/AppMgr.h"
#include "core/FSaveData.h"
#include "core/input/BaseCustomInput.h"
#include "core/util/texts.h"
#include "engine/store/settings.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

void World::OnEvent(BaseEvent& evt) {
  if (IsOver()) return;
  using enum eEventType;
  const auto end = [&] {
    ProcessingEnd = true;
    EndGame(evt.eventType);
  };
  switch (evt.eventType) {
    case EVENT_GAME_PLAYER_DEAD:
    case EVENT_GAME_OTHER_OBJECT_DEAD:
    case EVENT_GAME_END_TIMER:
    case EVENT_RACE_FAILED:
    case EVENT_RACE_SUCCESS: return end();
    case EVENT_GAME_ENEMY_DEAD: return CountDefeated();
    case EVENT_GAME_ALL_ENEMY_DEAD:
      // In the other modes an empty field isn't the end: MonsterCount, for one, goes by its own
      // count in CountDefeated.
      if (ClearMode == eClearMode::AllEnemyDead) end();
      return;
    case EVENT_GAME_PASS_PORTAL:
      // With 3 left, the third pass ends the battle. CheckWinGame doesn't accept this event, so
      // the end is a defeat.
      if (--mCheckConditionValue <= 0) end();
      return;
    case EVENT_GAME_ENEMY_BOSS_APPEAR: return ChangeBoss(dynamic_cast<Enemy*>(evt.sender.get()));
    case EVENT_GAME_ENEMY_BOSS_DIE: {
      // In BossDie mode this flag makes OnAttack drop melee and projectile hits.
      IsBossDead = true;
      const auto* death = dynamic_cast<const EndGameEvent*>(&evt);
      constexpr float kFrame = 1 / 60.0f;
      // Stored before EndGame, which chooses between slow motion and this wait by it. The frame
      // added here is taken off again in Win; a missing or non-positive duration becomes 0.
      mBossDieDuration_ = death && death->duration > 0 ? death->duration + kFrame : 0;
      if (ClearMode == eClearMode::BossDie) EndGame(evt.eventType);
      return;
    }
    case EVENT_BATTLE_ON_MELEE_ATTACK:
    case EVENT_BATTLE_ON_PROJECTILE_ATTACK:
    case EVENT_BATTLE_ON_DIRECT_HIT:
    case EVENT_BATTLE_DAMAGE_ONCE:
      if (auto* attack = dynamic_cast<AttackEvent*>(&evt)) OnAttack(*attack);
      return;
    case EVENT_SUMMON_PLAYER_MINION: AddPlayerSummons(evt.sender); return AllUnitRetarget();
    case EVENT_SUMMON_OFF_PLAYER_MINION: RemovePlayerSummons(evt.sender); return AllUnitRetarget();
    default: return;
  }
}

void World::CountDefeated() {
  ++DieMonsterCount;
  if (ClearMode != eClearMode::MonsterCount) return;
  if (!FSaveData::Instance()->IsOfAnotherStage())
    settings::setInt("SAVE_STAGE_DIE_MONSTER_COUNT_", DieMonsterCount);
  if (UIPlay) UIPlay->UpdateMonsterCount(DieMonsterCount, ClearConditionValue);
  // The end goes by the name of EVENT_GAME_ALL_ENEMY_DEAD, though others may still live, because
  // CheckWinGame can take that event for a win. With a condition of 20, the twentieth fall ends
  // the battle.
  if (DieMonsterCount >= ClearConditionValue) EndGame(eEventType::EVENT_GAME_ALL_ENEMY_DEAD);
}

void World::ChangeBoss(Enemy* enemy) {
  // A sender that isn't an Enemy arrives as null from the cast in OnEvent: it clears Boss, and the
  // gauge stays as it was.
  Boss = enemy;
  if (!enemy || !UIPlay) return;
  UIPlay->ActiveTargetGauge(true, enemy);
  UIPlay->UpdateTargetHp(enemy, enemy->tableName, enemy->curHp, enemy->maxHp);
  if (enemy->maxShield > 0) UIPlay->UpdateTargetShield(enemy->curShield, enemy->maxShield);
}

// --- Missions

static bool compares(eCompareType type, float value, float wanted) {
  using enum eCompareType;
  switch (type) {
    case Equal: return value == wanted;
    case NotEqual: return value != wanted;
    case Less: return value < wanted;
    case LessEqual: return value <= wanted;
    case Greater: return value > wanted;
    case GreaterEqual: return value >= wanted;
    case None: break;
  }
  // A comparison of None is never met, so a mission whose comparison isn't recognised fails.
  return false;
}

World::EMissionClearStatus World::CheckStageMission(int32_t index, int32_t missionId) const {
  using enum EMissionClearStatus;
  const auto table = account().GameClientTable;
  const auto* mission = table ? table->FindStageMission(missionId) : nullptr;
  if (!mission || !StageData) return FAIL;
  const auto record = account().GetStageClearData(StageData->ID);
  // A mission on record as done stays CLEARED, whatever this battle brought.
  if (record && record->Mission[static_cast<size_t>(index)] > 0) return CLEARED;

  const OtherObject* defended = EnemyMgr ? EnemyMgr->otherObject.get() : nullptr;
  const auto lifeOf = [](const Unit* unit) {
    // A percentage. It is 0 for a unit that is missing or has no maxHp, which also keeps the
    // division away from zero.
    return unit && unit->maxHp > 0 ? unit->curHp / unit->maxHp * 100 : 0;
  };
  float value = 0;
  switch (enumValue(mission->MissionCondition, eStageClearCondition::NONE)) {
    using enum eStageClearCondition;
    case STAGE_CLEAR: return CLEAR;
    case MAX_COMBO_COUNT: value = Player ? static_cast<float>(Player->maxCombo) : 0; break;
    case REMAIN_HP_PERCENTAGE: value = lifeOf(Player); break;
    // Not GameTime, which runs down under a time limit.
    case CLEAR_TIME: value = ProgressTime; break;
    case HIT_COUNT: value = Player ? static_cast<float>(Player->hitCount) : 0; break;
    case NPC_REMAIN_HP_PERCENTAGE: value = lifeOf(defended); break;
    case NPC_HIT_COUNT: value = defended ? static_cast<float>(defended->HitCount) : 0; break;
    case NONE: break;
  }
  const auto how = enumValue(mission->ConditionCompareType, eCompareType::None);
  // With CLEAR_TIME, LessEqual and 90, a battle of 83.5 seconds gives CLEAR and one of 95 gives
  // FAIL.
  return compares(how, value, static_cast<float>(mission->ConditionValue)) ? CLEAR : FAIL;
}

// --- How to play

void World::OnCloseHelpPopup() {
  const auto isOverPause = UIValue::Instance()->GetValue<EParamType::ShowHelpPopupInPausePopup>(true);
  if (isOverPause.value_or(false)) return;  // the pause goes on below it
  // Those who listen hear of it before the battle runs on.
  Moments(eMoment::HelpClosed);
  Pause(false, true, nullptr, false);
  if (BaseCustomInput* input = AppMgr::Instance()->CustomInput) input->ShowCursor(false);
}
