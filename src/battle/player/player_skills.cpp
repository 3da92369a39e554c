/*
 * Builds the player's skill actions from table rows and runs the battle options of supporter,
 * weapon, character and skill. Both SetAction overloads hand AddActions a test for conditions; it
 * picks the row for each skill, and AddSelectSkillAction turns that row into one action or a chain
 * of them. ExecuteBattleOption later finds those actions by table id, so the id given to AddAction
 * links the two halves.
 */
#include "battle/player/Player.h"

#include "battle/actions/ActionPlayerDie.h"
#include "battle/actions/ActionSelectSkillBase.h"
#include "battle/actions/ActionSystem.h"
#include "battle/buffs/options/option_sources.h"
#include "core/util/texts.h"
#include "rules/character_growth.h"
#include "state/GameInfo.h"

// Gives null unless the class can be created and is an action, which the casts to ActionBase below
// rely on.
static const ClassInfo* actionClass(const std::string& name) {
  const ClassInfo* type = ClassInfo::find("Action" + name);
  return type && type->create && type->isA(ActionBase::staticClass()) ? type : nullptr;
}

// --- Skills

void Player::SetAction(bool usePassiveSkillList) {
  AddActions(usePassiveSkillList,
             [this](const SkillRow& row) { return GameSupport::IsCharSkillCond(*charData, row); });
}

void Player::SetAction(bool usePassiveSkillList, const SharedList<CardData>& listEquipCardData) {
  AddActions(usePassiveSkillList, [&](const SkillRow& row) {
    return GameSupport::IsCharSkillCondWithTableData(*charData, listEquipCardData, row);
  });
}

void Player::AddActions(bool usePassiveSkillList, const std::function<bool(const SkillRow&)>& holds) {
  if (!actionSystem->HasAction(eActionCommand::Die))
    actionSystem->AddAction(object()->getOrAdd<ActionPlayerDie>());
  if (ActionBase* hit = actionSystem->GetAction(eActionCommand::Hit))
    hit->OnEndCallback.add(this, &Player::OnEndHit);

  // Filled again by AddSelectSkillAction, with the first skill of each chain.
  ListSelectSkill.clear();
  std::vector<int32_t> ids;
  // An empty entry becomes 0, which the loop below skips.
  if (usePassiveSkillList)
    for (const auto& skill : charData->PassvieList) ids.push_back(skill ? skill->SkillID : 0);
  else
    ids.assign(charData->EquipSkill.begin(), charData->EquipSkill.end());
  // Table id 12 gives 12301. It is added if absent, so the ultimate is tried even when it isn't
  // equipped.
  const int32_t ultimate = charData->TableID * 1000 + 301;
  if (std::ranges::find(ids, ultimate) == ids.end()) ids.push_back(ultimate);

  for (const int32_t id : ids) {
    const SkillRow* row = id > 0 ? Rows().FindCharacterSkillPassive(id) : nullptr;
    if (!row || row->SkillAction.empty()) continue;
    // The last upgrade whose condition holds takes its place, and brings the others with it.
    SkillRows upgrades;
    // With equipped skills, the ultimate keeps its base row.
    if (usePassiveSkillList || id != ultimate)
      upgrades = Rows().FindAllCharacterSkillPassive([&](const SkillRow& upgrade) {
        return upgrade.ParentsID == id && upgrade.Type == toNumber(eCHARSKILLPASSIVETYPE::CONDITION_SKILL) &&
               holds(upgrade);
      });
    // The swap leaves the base row in the list: with base A and upgrades B and C, C becomes the
    // skill and brings B and A.
    if (!upgrades.empty()) std::swap(row, upgrades.back());
    AddSelectSkillAction(*row, upgrades);
  }
}

// A skill takes the place of what the character does of itself at the same command.
static void replaceOwn(ActionSystem& system, const ActionBase& skill) {
  ActionBase* own = system.GetAction(skill.actionCommand);
  // Table id 0 marks an action that no skill row brought; one from another skill stays.
  if (own && own != &skill && own->TableId == 0) system.RemoveAction(skill.actionCommand);
}

// False comes only from an unknown ReplacedAction; an unknown SkillAction is logged and left out
// of the chain.
bool Player::AddSelectSkillAction(const SkillRow& param, const SkillRows& listAddParam) {
  if (!param.ReplacedAction.empty()) {
    const ClassInfo* replaced = actionClass(param.ReplacedAction);
    if (!replaced) return false;
    if (const Ref<ActionBase> action = static_cast<ActionBase*>(object()->get(*replaced))) {
      actionSystem->RemoveAction(action->actionCommand);
      // Removal may already have destroyed it, so the reference is tested again.
      if (action) destroy(action.get());
    }
  }

  const std::vector<std::string> names = Utility::Split(param.SkillAction, ',');
  std::vector<const ClassInfo*> chain;
  for (const std::string& name : names) {
    const ClassInfo* type = actionClass(name);
    // A single name may be any action, but links of a chain need the Child field of a select
    // skill.
    if (type && (names.size() == 1 || type->isA(ActionSelectSkillBase::staticClass())))
      chain.push_back(type);
    else
      log::warnOnce("skill {0}: there is no action \"{1}\"", param.ID, name);
  }
  ActionSelectSkillBase* before = nullptr;
  for (size_t i = 0; i < chain.size(); ++i) {
    auto* action = static_cast<ActionBase*>(object()->add(*chain[i]));
    if (auto* skill = dynamic_cast<ActionSelectSkillBase*>(action)) {
      // For "A,B,C" the indexes are 0, 1 and 2, C is the last and A's Child is B. Each Child is
      // set only after its parent was added, so the parent can't use it while being added.
      skill->Index = static_cast<int32_t>(i);
      skill->IsLastSkill = i + 1 == chain.size();
      if (before) before->Child = skill;
      if (i == 0) ListSelectSkill.push_back(skill);
      before = skill;
    }
    actionSystem->AddAction(action, param.ID, listAddParam);
    replaceOwn(*actionSystem, *action);
  }
  return true;
}

// --- Battle options

void Player::AddBOCharBattleOptionSet(int32_t boSetId, int32_t level) {
  if (boSetId < 1) return;
  // Made on first need, so a null boCharacter means that no option was added this way.
  if (!boCharacter) boCharacter = std::make_shared<BOCharacter>(std::vector<int32_t>(), this);
  boCharacter->AddBattleOptionSet(boSetId, level);
}

void Player::DeleteUsedBattleOptionSet(int32_t boSetId) {
  if (boCharacter) boCharacter->DeleteBattleOptionSet(boSetId);
  if (boSupporter) boSupporter->DeleteBattleOptionSet(boSetId);
  // Goes through all the weapons, not only the one in hand.
  for (const WeaponSlot& weapon : weapons)
    if (weapon.options) weapon.options->DeleteBattleOptionSet(boSetId);
}

// Taking the pointer by value keeps the source alive while its options run.
static void execute(std::shared_ptr<BattleOption> source, eBOTimingType timing, int32_t actionTableId,
                    bool isProjectile, bool skipRepeat) {
  if (source) source->Execute(timing, actionTableId, isProjectile, skipRepeat);
}

void Player::ExecuteBattleOption(eBOTimingType timingType, int32_t actionTableId, bool isProjectile,
                                 bool skipWeaponBO, Projectile*) {
  if (isClone) return;
  // Despite its name, the flag leaves out all three sources; the skill's own options below still
  // run.
  if (!skipWeaponBO) {
    execute(boSupporter, timingType, actionTableId, isProjectile, false);
    execute(weapons[static_cast<size_t>(curWeaponIndex)].options, timingType, actionTableId, isProjectile,
            false);
    execute(boCharacter, timingType, actionTableId, isProjectile, false);
  }
  auto* skill = actionTableId >= 1 && actionSystem
                    ? actionSystem->GetActionOrNullByTableId<ActionSelectSkillBase>(actionTableId)
                    : nullptr;
  if (skill) skill->ExecuteBattleOption(timingType, skill->TableId, isProjectile);
}

// Unlike ExecuteBattleOption, this starts with the weapon, serves clones too and runs no skill
// options.
void Player::ExecuteSources(eBOTimingType timingType, bool skipRepeatOfSupporter) {
  execute(weapons[static_cast<size_t>(curWeaponIndex)].options, timingType, 0, false, false);
  execute(boSupporter, timingType, 0, false, skipRepeatOfSupporter);
  execute(boCharacter, timingType, 0, false, false);
}
