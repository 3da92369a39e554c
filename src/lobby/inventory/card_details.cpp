/*
 * Fills a screen's labels for the two skills of a card from its table row. The main skill's texts
 * follow Wake, the sub skill's follow SkillLv, and nothing is kept between calls.
 */
#include "lobby/inventory/card_details.h"

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "core/widgets/label_places.h"
#include "rules/card_growth.h"
#include "rules/texts.h"

void ShowMainSkill(const CardData* card, const CardSkillWidgets& widgets) {
  // No card, no table row and a name id below 1 all count as no skill; the labels then keep their
  // old texts under the hidden group.
  const bool has = card && card->TableData && card->TableData->MainSkillEffectName >= 1;
  Utility::SetActive(widgets.group, has);
  if (!has) return;
  const GameTable::Card::Param& row = *card->TableData;
  const FLocalizeString& texts = *FLocalizeString::Instance();
  FLocalizeString::SetLabel(widgets.name, row.MainSkillEffectName);
  FLocalizeString::SetLabel(widgets.level,
                            card->Wake == 0 ? ""
                                            : texts.GetText(eTEXTID::COUNT_TEXT_COLOR,
                                                            texts.GetText(eTEXTID::PLUS_TEXT, card->Wake)));
  PlaceBehind(widgets.level, widgets.name);
  setActive(widgets.seconds, row.CoolTime != 0);
  FLocalizeString::SetLabel(widgets.seconds, eTEXTID::SECONDS_TEXT, row.CoolTime);
  FLocalizeString::SetLabel(widgets.description, GameSupport::GetCardMainSkillDesc(row, card->Wake));
}

// Reads the row without a check, so the caller must have made sure of TableData. The group and the
// seconds are left alone here.
void ShowSubSkill(const CardData& card, const CardSkillWidgets& widgets) {
  const GameTable::Card::Param& row = *card.TableData;
  FLocalizeString::SetLabel(widgets.name, row.SkillEffectName);
  FLocalizeString::SetLabel(widgets.level,
                            GameSupport::GetLevelText(toNumber(eTEXTID::SKILL_LEVEL_TEXT), card.SkillLv,
                                                      GameSupport::GetMaxSkillLevelCard()));
  PlaceBehind(widgets.level, widgets.name);
  FLocalizeString::SetLabel(widgets.description, GameSupport::GetCardSubSkillDesc(row, card.SkillLv));
}
