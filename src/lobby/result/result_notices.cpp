// What a stage has opened: kinds of stages, and what the character's new level allows.

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "engine/store/settings.h"
#include "lobby/result/UIBattleResultPopup.h"
#include "lobby/shell/NoticePopup.h"
#include "rules/character_growth.h"

void UIBattleResultPopup::NotiCheck() {
  // By place in GameConfig.StageTypeOpenIDList.
  constexpr std::pair<size_t, int32_t> kKinds[] = {{3, 4104}, {4, 4105}, {5, 4103}, {6, 4106}};
  const auto& opening = CurrentGameConfig().StageTypeOpenIDList;
  if (GameInfo::Instance()->bFastStageClear)
    for (const auto& [kind, text] : kKinds)
      if (kind < opening.size() && opening[kind] == stage_->ID)
        NoticePopup::ShowText(UINoticePopup::eTYPE::TEXT, text);
  if (character_ && character_->TableData && char_.growth().isLevelUp()) NoticeChar();
}

void UIBattleResultPopup::NoticeChar() {
  using enum UINoticePopup::eRUNTYPE;
  constexpr int32_t kSlot = 4107, kSkill = 4108, kCard = 4109, kWeapon = 4111;
  const FLocalizeString& texts = *FLocalizeString::Instance();
  const GameConfig& config = CurrentGameConfig();
  const CharData& character = *character_;
  const std::string name = texts.GetText(character.TableData->Name);
  const auto tell = [&](UINoticePopup::eRUNTYPE leadsTo, const std::string& text) {
    NoticePopup::ShowText(UINoticePopup::eTYPE::SPR, text, "ico_Notice", leadsTo, character.CUID,
                          character.TableID);
  };
  const ExpBar::Growth growth = char_.growth();
  const auto isReached = [&growth](int32_t level) {
    return growth.beforeLevel <= level && level <= growth.afterLevel;
  };
  const auto opens = [&](const std::vector<int32_t>& levels, size_t slot) {
    return slot < levels.size() && isReached(levels[slot]);
  };

  for (const auto& skill : Rows().CharacterSkillPassives) {
    if (skill.CharacterID != character.TableID ||
        skill.Type != toNumber(eCHARSKILLPASSIVETYPE::SELECT_NORMAL))
      continue;
    const auto& learned = character.PassvieList;
    const auto* needed = Rows().FindItemReqList(skill.ItemReqListID);
    if (needed && needed->LimitLevel != growth.beforeLevel && isReached(needed->LimitLevel) &&
        std::none_of(learned.begin(), learned.end(), [&](const auto& p) { return p->SkillID == skill.ID; }))
      tell(CHARSKILL, texts.GetText(kSkill, name, texts.GetText(skill.Name)));
  }
  for (size_t slot = 1; slot <= 3; ++slot)
    if (opens(config.CharSkillSlotLimitLevel, slot) &&
        settings::has(GameSupport::SlotEffectKey(character.TableID, static_cast<int32_t>(slot))))
      tell(CHARSKILL, texts.GetText(kSlot, name));
  for (size_t slot = 1; slot <= 2; ++slot)
    if (opens(config.CharCardSlotLimitLevel, slot)) tell(CHARCARD, texts.GetText(kCard, name));
  if (opens(config.CharWeaponSlotLimitLevel, 1)) tell(CHARWEAPON, texts.GetText(kWeapon, name));
}
