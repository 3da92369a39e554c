/*
 * Gathers what the economy rules need to know about a facility, its table row, level and placed
 * card, and passes it on to them for times and effects. A facility without a table row gets plain
 * fallbacks: the unshortened time, no effect, no icon. Items that end a job early are counted from
 * the time that remains, and icons come from a small table of facility kinds.
 */
#include "rules/facility_times.h"

#include <cmath>

#include "core/enums/items.h"
#include "economy/facility_jobs.h"
#include "state/GameInfo.h"
#include "state/times.h"

namespace GameSupport {
namespace {

constexpr std::string_view kItemCombine = "FAC_ITEM_COMBINE";

struct Kind {
  std::string_view effectType;
  const char* icon;
  const char* sign;
};
// Searched by EffectType. The operation room has a sign but no picture, so its icon name is empty,
// just as for an unknown kind.
constexpr Kind kKinds[] = {
    {"FAC_CHAR_EXP", "Facility_Combat.png", "ico_Combat"},
    {"FAC_CHAR_SP", "Facility_Skill.png", "ico_Skill"},
    {kItemCombine, "Facility_Item.png", "ico_item"},
    {"FAC_WEAPON_EXP", "Facility_WeaponForce.png", "ico_WeaponForce"},
    {"FAC_CARD_TRADE", "Facility_Trade.png", "ico_exchange"},
    {"FAC_OPERATION_ROOM", "", "ico_Operation"},
};

const Kind* kindOf(const FacilityData& facility) {
  if (!facility.TableData) return nullptr;
  for (const Kind& kind : kKinds)
    if (kind.effectType == facility.TableData->EffectType) return &kind;
  return nullptr;
}

economy::Helper helperOf(const CardData& card) { return {card.TableData, card.Level, card.SkillLv}; }
// With no card placed, or one that the account doesn't have, this is a default Helper, so callers
// need no case of their own.
economy::Helper helperIn(const FacilityData& facility) {
  const auto card = facility.EquipCardUID ? account().GetCardData(facility.EquipCardUID) : nullptr;
  return card ? helperOf(*card) : economy::Helper();
}

// The item is found by type and subtype rather than by a fixed id. It may be null.
const GameTable::Item::Param* speedItem() {
  return Rows().FindItem([](const GameTable::Item::Param& item) {
    return item.Type == toNumber(eITEMTYPE::MATERIAL) &&
           item.SubType == toNumber(eITEMSUBTYPE::MATERIAL_FACILITY_TIME);
  });
}

}  // namespace

float GetFacilityTime(const FacilityData& facilitydata, int32_t itemcnt) {
  // A facility that makes items takes its time from the selected recipe, if there is one;
  // otherwise the facility's own time holds. Three pieces of a 20-minute recipe make 60 minutes
  // before the helper's share comes off.
  int32_t minutes = facilitydata.GetEffectTime();
  const bool makesItems = facilitydata.TableData && facilitydata.TableData->EffectType == kItemCombine;
  if (makesItems)
    if (const auto* recipe = Rows().FindFacilityItemCombine(static_cast<int32_t>(facilitydata.Selete)))
      minutes = recipe->Time;

  return GetFacilityItemCombineTime(itemcnt * minutes, facilitydata);
}

float GetFacilityItemCombineTime(int32_t time, const FacilityData& facilitydata) {
  const auto whole = static_cast<float>(time);
  return facilitydata.TableData ? economy::JobMinutes(whole, *facilitydata.TableData, helperIn(facilitydata))
                                : whole;
}

float GetHelperShortening(const CardData& card) { return economy::ShorteningBy(helperOf(card)); }

float GetFacilitySptOptValRate(const FacilityData& facilitydata, const CardData& carddata) {
  return facilitydata.TableData ? economy::SkillRateOf(helperOf(carddata), *facilitydata.TableData) : 0;
}

int32_t GetFacilityEffectValue(const FacilityData& facilitydata, bool isOptValue) {
  if (!facilitydata.TableData) return 0;
  // Without the option a default Helper goes in, even if a card is placed.
  return economy::JobEffect(*facilitydata.TableData, facilitydata.Level,
                            isOptValue ? helperIn(facilitydata) : economy::Helper());
}

int32_t GetFacilityNeedSpeedItem(const FacilityData& facilitydata) {
  const GameTable::Item::Param* item = speedItem();
  // The value is a divisor below, so zero must be turned away here.
  if (!item || item->Value <= 0) return 0;
  // Rounded up, since a started item counts whole: 25 minutes left and 10 minutes per item take 3.
  return toInt(std::ceil(GetRemainTime(facilitydata.RemainTime).totalMinutes() / item->Value));
}

int32_t GetFacilitySpeedItemTableID() {
  const GameTable::Item::Param* item = speedItem();
  return item ? item->ID : 0;
}

std::string GetFacilityIconName(const FacilityData& facilityData) {
  const Kind* kind = kindOf(facilityData);
  return kind ? kind->icon : "";
}

std::string GetFacilitySign(const FacilityData& facilityData) {
  const Kind* kind = kindOf(facilityData);
  return kind ? kind->sign : "";
}

}  // namespace GameSupport
