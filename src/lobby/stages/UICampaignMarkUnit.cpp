/*
 * Decides whether a campaign concerns this mark and, if so, shows it with the campaign's sprite.
 * UpdateSlot asks Concerns, which judges by kMarkType, and the other two queries let a screen ask
 * about types itself.
 */
#include "lobby/stages/UICampaignMarkUnit.h"

#include "rules/campaigns.h"

REGISTER_CLASS(UICampaignMarkUnit)

bool UICampaignMarkUnit::IsCampaignType(eGuerrillaCampaignType type) const {
  return std::any_of(kCampaignTypeList.begin(), kCampaignTypeList.end(),
                     [type](const CampaignType& entry) { return entry.kType == type; });
}

bool UICampaignMarkUnit::IsCampaignTypeCondition(const GuerrillaCampData& campaign, int32_t condition) const {
  return campaign.Condition == condition &&
         IsCampaignType(GameSupport::GetGuerrillaCampaignType(campaign.Type));
}

bool UICampaignMarkUnit::Concerns(const GuerrillaCampData& campaign, bool isChildShow) const {
  const eGuerrillaCampaignType type = GameSupport::GetGuerrillaCampaignType(campaign.Type);
  // Parents match on type alone, whatever the condition. A child takes the caller's answer, and
  // the rest need type and condition to match in the same entry.
  switch (kMarkType) {
    case eMarkType::Parents: return IsCampaignType(type);
    case eMarkType::Child: return isChildShow;
    default:
      return std::any_of(kCampaignTypeList.begin(), kCampaignTypeList.end(), [&](const CampaignType& entry) {
        return entry.kType == type && entry.kCondition == campaign.Condition;
      });
  }
}

void UICampaignMarkUnit::UpdateSlot(const GuerrillaCampData& campaign, bool isChildShow) {
  // A campaign that doesn't match leaves the mark as it is, so one call per campaign can't undo an
  // earlier match.
  if (!Concerns(campaign, isChildShow)) return;
  SetActive(true);
  if (!kCampaignTextSpr) return;
  kCampaignTextSpr->setSpriteName(GameSupport::GetGuerrillaCampaignSprName(campaign.Type));
  kCampaignTextSpr->makeNaturalSize();
}
