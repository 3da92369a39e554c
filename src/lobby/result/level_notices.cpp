/*
 * Compares the character's levels before and after a run with the limits in the tables and the
 * config, and shows a notice for what they reach: skills first, then places for skills, cards and
 * a weapon.
 */
#include "lobby/result/level_notices.h"

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "engine/store/settings.h"
#include "lobby/shell/NoticePopup.h"
#include "rules/character_growth.h"
#include "state/GameInfo.h"

void NoticeNewLevels(const CharData& character, int32_t before, int32_t after) {
  using enum UINoticePopup::eRUNTYPE;
  // isReached counts the starting level, so without this check a run that brought no level could
  // still tell of a place that opens at the present one.
  if (!character.TableData || before == after) return;
  constexpr int32_t kSlot = 4107, kSkill = 4108, kCard = 4109, kWeapon = 4111;
  const FLocalizeString& texts = *FLocalizeString::Instance();
  const GameConfig& config = CurrentGameConfig();
  const std::string name = texts.GetText(character.TableData->Name);
  const auto tell = [&](UINoticePopup::eRUNTYPE leadsTo, const std::string& text) {
    NoticePopup::ShowText(UINoticePopup::eTYPE::SPR, text, "ico_Notice", leadsTo, character.CUID,
                          character.TableID);
  };
  // Both ends count: from 4 to 6, the levels 4, 5 and 6 pass. The skill loop leaves out the
  // starting level by a test of its own.
  const auto isReached = [=](int32_t level) { return before <= level && level <= after; };
  const auto opens = [&](const std::vector<int32_t>& levels, size_t slot) {
    return slot < levels.size() && isReached(levels[slot]);
  };

  for (const auto& skill : Rows().CharacterSkillPassives) {
    if (skill.CharacterID != character.TableID ||
        skill.Type != toNumber(eCHARSKILLPASSIVETYPE::SELECT_NORMAL))
      continue;
    const auto& learned = character.PassvieList;
    const auto* needed = Rows().FindItemReqList(skill.ItemReqListID);
    if (needed && needed->LimitLevel != before && isReached(needed->LimitLevel) &&
        std::none_of(learned.begin(), learned.end(), [&](const auto& p) { return p->SkillID == skill.ID; }))
      tell(CHARSKILL, texts.GetText(kSkill, name, texts.GetText(skill.Name)));
  }
  // Index 0 is never told. A skill place also needs its key in the stored settings.
  for (size_t slot = 1; slot <= 3; ++slot)
    if (opens(config.CharSkillSlotLimitLevel, slot) &&
        settings::has(GameSupport::SlotEffectKey(character.TableID, static_cast<int32_t>(slot))))
      tell(CHARSKILL, texts.GetText(kSlot, name));
  for (size_t slot = 1; slot <= 2; ++slot)
    if (opens(config.CharCardSlotLimitLevel, slot)) tell(CHARCARD, texts.GetText(kCard, name));
  if (opens(config.CharWeaponSlotLimitLevel, 1)) tell(CHARWEAPON, texts.GetText(kWeapon, name));
}
