#pragma once
// UICampaignMarkUnit: a sign beside a button or a stage that a campaign of the server changes its rules now.
// Whoever owns it hides it first; then it shows itself for a campaign that concerns it.

#include "core/enums/campaigns.h"
#include "core/widgets/FSlot.h"
#include "engine/ui/sprite.h"
#include "state/records/missions.h"

class UICampaignMarkUnit : public FUnit {
  CLASS(UICampaignMarkUnit, FUnit)

  struct CampaignType {
    eGuerrillaCampaignType kType = eGuerrillaCampaignType::None;
    int32_t kCondition = 0;  // what the campaign is limited to
    FIELDS(kType, kCondition)
  };
  // Whether its own conditions count; a child leaves the question to its screen.
  NESTED_ENUM(eMarkType, int32_t, None = 0, Parents = 1, Child = 2)

  std::vector<CampaignType> kCampaignTypeList;
  eMarkType kMarkType = eMarkType::None;
  Ref<Sprite> kCampaignTextSpr;
  FIELDS(kCampaignTypeList, kMarkType, kCampaignTextSpr)

  void UpdateSlot(const GuerrillaCampData& campaign, bool isChildShow);
  bool IsCampaignType(eGuerrillaCampaignType type) const;
  bool IsCampaignTypeCondition(const GuerrillaCampData& campaign, int32_t condition) const;

 private:
  bool Concerns(const GuerrillaCampData& campaign, bool isChildShow) const;
};
