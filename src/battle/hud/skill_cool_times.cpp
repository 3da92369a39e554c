/*
 * Ties the hero's skills to their slots and draws how long each must still wait. SetPlayer picks
 * the ids, finds each one's row and through it the action component on the player, and hands that
 * to the slot's Init. From then on the slot reads the action on every frame, so nobody has to tell
 * it that a skill was used.
 */
#include "battle/hud/skill_cool_times.h"

#include "battle/actions/ActionSelectSkillBase.h"
#include "battle/world/World.h"
#include "core/util/texts.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UICoolTimeSprite)
REGISTER_CLASS(SkillCoolTimes)

void UICoolTimeSprite::Init(ActionSelectSkillBase* skill, const std::string& icon) {
  skill_ = skill;
  object()->setActive(skill);
  // An icon the atlas lacks leaves the former sign in place.
  if (SkillUpSpr && SkillUpSpr->atlas() && SkillUpSpr->atlas()->find(icon)) SkillUpSpr->setSpriteName(icon);
}

void UICoolTimeSprite::onFrame() {
  const bool waits = skill_ && !skill_->PossibleToUse;
  // CoolTime counts up towards the maximum: 5.5 of 8 s leave 2.5, which gives a cover of 0.3125
  // and the text 3.
  const float whole = waits ? skill_->CalcMaxCoolTime : 0, left = waits ? whole - skill_->CoolTime : 0;
  const bool counts = waits && skill_->PassingCoolTime;  // else it waits for something to happen
  if (SprCoolTime) SprCoolTime->setFill(!waits ? 0 : counts && whole > 0 ? left / whole : 1);
  if (LbCoolTime) LbCoolTime->setText(counts ? fillIn("{0:0}", std::ceil(left)) : "");
}

static ActionSelectSkillBase* actionOf(const Player& player,
                                       const GameTable::CharacterSkillPassive::Param& row) {
  // Only the first name counts: "Dash,Jump" looks for the class ActionDash.
  const std::vector<std::string> names = Utility::Split(row.SkillAction, ',');
  const ClassInfo* type = names.empty() ? nullptr : ClassInfo::find("Action" + names.front());
  return type ? dynamic_cast<ActionSelectSkillBase*>(player.object()->get(*type)) : nullptr;
}

void SkillCoolTimes::SetPlayer(Player* player) {
  Super::SetPlayer(player);
  const World* world = World::Instance();
  std::vector<int32_t> ids;
  // For tableId 12 this is 12301.
  const int32_t ultimate = player ? player->tableId * 1000 + 301 : 0;
  if (player && player->charData && world && world->StageType == eSTAGETYPE::STAGE_TRAINING)
    for (const auto& skill : player->charData->PassvieList) {
      if (skill && skill->SkillID != ultimate) ids.push_back(skill->SkillID);  // that one has its button
    }
  else if (player && player->charData)
    ids.assign(player->charData->EquipSkill.begin(), player->charData->EquipSkill.end());
  const size_t shown = world && world->IsLesson ? 3 : 4;
  for (size_t i = 0; i < SkillCoolTimeSprite.size(); ++i) {
    // Slots past the list or the limit get id 0, and so the null skill that hides them.
    const int32_t id = i < std::min(ids.size(), shown) ? ids[i] : 0;
    const auto* row = id > 0 ? Rows().FindCharacterSkillPassive(id) : nullptr;
    if (SkillCoolTimeSprite[i])
      SkillCoolTimeSprite[i]->Init(row ? actionOf(*player, *row) : nullptr, row ? row->Icon : "");
  }
}
