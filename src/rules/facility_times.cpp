#include "rules/facility_times.h"

#include <cmath>

#include "core/CurrentGameConfig.h"
#include "core/enums/items.h"
#include "rules/growth.h"
#include "state/GameInfo.h"
#include "state/times.h"

namespace GameSupport {
namespace {

constexpr std::string_view kItemCombine = "FAC_ITEM_COMBINE";

struct Kind {
  std::string_view effectType;
  std::string_view cardOption;  // that helps it
  const char* icon;
  const char* sign;
};
constexpr Kind kKinds[] = {
    {"FAC_CHAR_EXP", "SptSvrOpt_FacCharExpRateUp", "Facility_Combat.png", "ico_Combat"},
    {"FAC_CHAR_SP", "SptSvrOpt_FacCharSPRateUp", "Facility_Skill.png", "ico_Skill"},
    {kItemCombine, "SptSvrOpt_FacItemTimeDown", "Facility_Item.png", "ico_item"},
    {"FAC_WEAPON_EXP", "SptSvrOpt_FacWpnExpRateUp", "Facility_WeaponForce.png", "ico_WeaponForce"},
    {"FAC_CARD_TRADE", "", "Facility_Trade.png", "ico_exchange"},
    {"FAC_OPERATION_ROOM", "", "", "ico_Operation"},
};

const Kind* kindOf(const FacilityData& facility) {
  if (!facility.TableData) return nullptr;
  for (const Kind& kind : kKinds)
    if (kind.effectType == facility.TableData->EffectType) return &kind;
  return nullptr;
}

Shared<CardData> placedCard(const FacilityData& facility) {
  return facility.EquipCardUID ? GameInfo::Instance()->GetCardData(facility.EquipCardUID) : nullptr;
}

const GameTable::Item::Param* speedItem() {
  return Rows().FindItem([](const GameTable::Item::Param& item) {
    return item.Type == toNumber(eITEMTYPE::MATERIAL) &&
           item.SubType == toNumber(eITEMSUBTYPE::MATERIAL_FACILITY_TIME);
  });
}

}  // namespace

float GetFacilityTime(const FacilityData& facilitydata, int32_t itemcnt) {
  int32_t minutes = facilitydata.GetEffectTime();
  const bool makesItems = facilitydata.TableData && facilitydata.TableData->EffectType == kItemCombine;
  if (makesItems)
    if (const auto* recipe = Rows().FindFacilityItemCombine(static_cast<int32_t>(facilitydata.Selete)))
      minutes = recipe->Time;

  float time = static_cast<float>(int64_t{itemcnt} * minutes);
  const Shared<CardData> card = placedCard(facilitydata);
  if (!card) return time;
  if (makesItems) time -= time * GetFacilitySptOptValRate(facilitydata, *card);
  return time + time * GetHelperShortening(*card) * -0.01f;
}

float GetHelperShortening(const CardData& card) {
  const GameConfig& config = CurrentGameConfig();
  const int32_t grade = gradeOf(card);
  const int32_t base =
      valueAt(config.FacilityCardGradeBaseSubTimeRatio, grade, "FacilityCardGradeBaseSubTimeRatio");
  const float perLevel =
      valueAt(config.FacilityCardGradeSubTimeRatio, grade, "FacilityCardGradeSubTimeRatio");
  return perLevel * static_cast<float>(card.Level) + static_cast<float>(base);
}

float GetFacilityItemCombineTime(int32_t time, const FacilityData& facilitydata) {
  const auto whole = static_cast<float>(time);
  const Shared<CardData> card = placedCard(facilitydata);
  if (!card) return whole;
  const float shortened = whole + GetHelperShortening(*card) * whole * -0.01f;
  return shortened - shortened * GetFacilitySptOptValRate(facilitydata, *card);
}

float GetFacilitySptOptValRate(const FacilityData& facilitydata, const CardData& carddata) {
  const Kind* kind = kindOf(facilitydata);
  const GameTable::Card::Param* card = carddata.TableData;
  if (!kind || kind->cardOption.empty() || !card || card->SptSvrOptType != kind->cardOption) return 0;
  return (card->SptSvrOptIncValue * static_cast<float>(carddata.SkillLv - 1) +
          static_cast<float>(card->SptSvrOptValue)) /
         100;
}

int32_t GetFacilityEffectValue(const FacilityData& facilitydata, bool isOptValue) {
  const int32_t value = facilitydata.GetEffectValue();
  const Shared<CardData> card = isOptValue ? placedCard(facilitydata) : nullptr;
  if (!card) return value;
  const float rate = GetFacilitySptOptValRate(facilitydata, *card);
  const int32_t added = toInt(rate * static_cast<float>(value));
  return rate > 0 ? value + std::max(added, 1) : value;  // who helps is felt, also where there is little
}

int32_t GetFacilityNeedSpeedItem(const FacilityData& facilitydata) {
  const GameTable::Item::Param* item = speedItem();
  if (!item || item->Value <= 0) return 0;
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
