#pragma once
// Requests on items: use, sale, exchange, decomposition, and room for more of them.

#include "state/requests/GameInfoCharacters.h"

class GameInfoItems : public GameInfoCharacters {
 public:
  Request Send_ReqSellItemList(int64_t uid, int32_t count, const OnReceiveCallBack& callback);
  // `value` is what the item asks for: the chosen reward or stage, 0 for most; 64 bits name a character.
  Request Send_ReqUseItem(int64_t uid, int32_t count, int32_t value, const OnReceiveCallBack& callback);
  Request Send_ReqUseItem(int64_t uid, int32_t count, int64_t value, const OnReceiveCallBack& callback);
  Request Send_ReqAddItemSlot(int32_t addCount, const OnReceiveCallBack& callback);
  Request Send_ReqDecomposition(eContentsPosKind kind, const Uids& uids,
                                const OnReceiveCallBack& callback);  // cards or weapons
  Request Send_ReqItemExchangeCash(int32_t itemTableID, int32_t itemCnt, const OnReceiveCallBack& callback);
  Request Send_ReqUnexpectedPackageDailyReward(int32_t tableId, int32_t dayNumber,
                                               const OnReceiveCallBack& callback);

  // --- Answers
  void RecvAckSellItem(const std::shared_ptr<PktInfoItemSell>& sale);
  void RecvAckUseItemGoods(const std::shared_ptr<PktInfoUseItemGoodsAck>& used);
  void RecvAckUseItemProduct(const std::shared_ptr<PktInfoUseItemProductAck>& used);
  void RecvAckUseItemCode(const std::shared_ptr<PktInfoUseItemCodeAck>& used);
  void RecvAckUseItemStageSpecial(const std::shared_ptr<PktInfoUseItemStageSpecialAck>& used);
  void RecvAckAddItemSlot(const std::shared_ptr<PktInfoAddSlot>& slots);
  void RecvAckDecomposition(const std::shared_ptr<PktInfoDecompositionAck>& decomposition);
  void RecvAckItemExchangeCash(const std::shared_ptr<PktInfoRwdItemGoods>& bought);
  void RecvAckUnexpectedPackageDailyReward(
      const std::shared_ptr<PktInfoUnexpectedPackageDailyRewardAck>& reward);
};
