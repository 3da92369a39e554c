#pragma once
// UIInfluenceSelectionPopup: where a player joins one of the factions of the running event. An event with a
// single one is for the whole town.

#include "assets/tables/game_table.h"
#include "core/widgets/FSlot.h"
#include "engine/effect/particle_system.h"
#include "engine/ui/grid.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "lobby/stages/faction/FactionScreen.h"
#include "requests/Request.h"

// A faction with its picture. Its button is the screen's.
class UIInfluenceSelectListSlot : public FSlot {
  CLASS(UIInfluenceSelectListSlot, FSlot)

  Ref<Picture> InfluTexture;
  Ref<Label> InfluNameLabel, InfluDescLabel;
  FIELDS(InfluTexture, InfluNameLabel, InfluDescLabel)

  void UpdateSlot(const GameTable::InfluenceInfo::Param& faction);
};

class UIInfluenceSelectionPopup : public FactionScreen {
  CLASS(UIInfluenceSelectionPopup, FactionScreen)

  std::vector<Ref<UIInfluenceSelectListSlot>> kInfluenceSelectList;  // from left to right
  Ref<Grid> kInfluenceGrid;                                          // that they stand in
  Ref<ParticleSystem> kParticle;
  Ref<Picture> kBGTexture;
  Ref<Label> kDesciptionLabel;
  FIELDS(kInfluenceSelectList, kInfluenceGrid, kParticle, kBGTexture, kDesciptionLabel)

  void OnClieck_LeftInfluence() { Choice_Influence(0); }
  void OnClieck_RightInfluence() { Choice_Influence(1); }
  OPERATIONS(OnClieck_LeftInfluence, OnClieck_RightInfluence)

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;

 private:
  bool IsInfluence() const { return factions_.size() > 1; }
  void Choice_Influence(size_t index);
  void PlayParticle();
  void OnMsg_Choice();
  void OnNetAckInfluenceChoice(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  void OnNetGetInfluenceInfo(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  void OnTotalsFailed(RequestState) { ShowEvent(); }
  void ShowEvent();

  const GameTable::InfluenceMissionSet::Param* event_ = nullptr;
  std::vector<const GameTable::InfluenceInfo::Param*> factions_;
  const GameTable::InfluenceInfo::Param* chosen_ = nullptr;
};
