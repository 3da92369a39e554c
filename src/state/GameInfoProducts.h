#pragma once
// What the player gains and spends: reward packs, used materials, results of stages.

#include "core/LayerHook.h"
#include "state/GameInfoAppliers.h"

class GameInfoProducts : public GameInfoAppliers {
 public:
  // Puts everything in the pack into the account and lists it in RewardList, for the popups. Of a stage's
  // result only what was drawn is listed. Stacked, a kind of goods is one line, and an item shows its gain.
  void ApplyProduct(const PktInfoProductPack& pack, bool isGameResult, bool isStacked);
  void SetRewardListPktProduct(const PktInfoProductPack& pack, bool isStacked);  // before the pack is applied

  void AddPktNewChar(const PktInfoAddChar::Piece& added);  // with all that came along

  void SetPktUserDataChange(const PktInfoUserDataChange& change);
  void UpdatePktInfoMonthlyFee(const PktInfoMonthlyFee& fees);
  void UpdatePktInfoBuffEffect(const PktInfoEffect& buffs);

  // --- Used as materials: no longer in the store, also where a screen still shows them
  void ApplyPktInfoMaterCard(const PktInfoUIDList& used);
  void ApplyPktInfoMaterWeapon(const PktInfoUIDList& used);
  void ApplyPktInfoMaterGem(const PktInfoUIDList& used);
  void ApplyPktInfoMaterItem(const PktInfoConsumeItem& used);
  void ApplyPktInfoMaterItemGoods(const PktInfoConsumeItemAndGoods& used);
  void ApplyPktInfoFacilityOperationAckMater(const std::vector<PktInfoFacilityOperationReq::Mater>& used);

  // The end of a stage, with the state before and after it in GameResultData.
  void ApplyStageGameResult(const PktInfoStageGameResultAck& result);

  static inline HOOK(void(int32_t stageId), ClearedFirstTime);  // the screens tell the player

 private:
  void SetRewardListOfStage(const PktInfoProductPack& pack);
  void ShowItemGains(const PktInfoItem& items);
  void NoteStageClear(int32_t stageId, uint32_t missions);
};
