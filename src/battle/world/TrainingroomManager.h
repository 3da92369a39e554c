#pragma once
// TrainingroomManager: the yard where the skills of a hero are tried out, one at a time. It is the registry
// of a WorldTraining, on the same object.
//
// Two stand there to practise on, and only one at a time: the first one holds still, the second one strikes,
// for skills that answer a blow. Nobody loses life here.
//
// A skill is what stands in its row; the one that was tried before is taken off the hero. What the hero can
// do without it stays.

#include "battle/world/BaseEnemyMgr.h"
#include "core/enums/actions.h"
#include "core/enums/animation.h"

class ActionBase;
class Player;

class TrainingroomManager : public BaseEnemyMgr {
  CLASS(TrainingroomManager, BaseEnemyMgr)
  using SkillRow = sheets::CharacterSkillPassive::Param;

  static TrainingroomManager* Instance() { return s_instance; }  // null outside of the yard

  std::vector<int32_t> EnemyTableId;  // of monsters
  FIELDS(EnemyTableId)

  using Super::Init;
  void Init(Player* player);  // once, before the battle begins

  int32_t kSkillSlotIdx = 1;                // that is tried out
  void SetSkillSlot(int32_t skillSlotIdx);  // nothing while a skill is used, and for a slot without one
  bool IsUsingSkill() const;

  // What a character can choose for a slot; null for nothing.
  static const SkillRow* FindSkill(int32_t characterId, int32_t slot);

  void onCreated() override;

 private:
  static inline Ref<TrainingroomManager> s_instance;

  void InitEnemy();
  void TakeOffSkill();
  void LearnSkill(const SkillRow& row);
  void ChooseEnemy();
  void Bring(Unit* comes, Unit* leaves);

  // The blows that a hero has without a skill, which a skill may replace.
  struct Combo {
    std::vector<eActionCommand> conditionActionCommand, cancelActionCommand;
    std::vector<eActionCondition> extraCondition, extraCancelCondition;
    int32_t cancelDuringSameActionCount = 0;
    bool cancelDuringSameActionByCutFrame = false;
    Unit::eSuperArmor superArmor = Unit::eSuperArmor::None;
    std::vector<eAnimation> animations;
    bool isTargeting = false;
  };
  std::optional<Combo> combo_;
  void KeepCombo(ActionBase* action);
  void GiveBackCombo();

  Ref<Player> m_Player;
  std::vector<Ref<Unit>> partners_;  // to practise on
  struct Learned {
    Ref<ActionBase> action;
    eActionCommand command;
  };
  std::vector<Learned> m_PrevAction;  // of the skill that is tried out
  bool hasTrained_ = false;
};
