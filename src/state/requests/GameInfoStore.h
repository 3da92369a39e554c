#pragma once
// Requests on the store and gachas.

#include "state/requests/GameInfoMatches.h"

class GameInfoStore : public GameInfoMatches {
 public:
  // While the tutorial runs, whatever is bought is the tutorial's gacha.
  Request Send_ReqStorePurchase(int32_t storeid, bool bfree, int32_t count,
                                const OnReceiveCallBack& callback);
  Request Send_ReqUserRotationGachaOpen(const std::vector<uint32_t>& tableIDs,
                                        const OnReceiveCallBack& callback);

  // --- Answers and notices
  void RecvAckStorePurchase(const std::shared_ptr<PktInfoStorePurchase>& purchase);
  void RecvAckUserRotationGachaOpen(const std::shared_ptr<PktInfoUserRGachaOpenAck>& opened);
  void RecvNotiSetSvrRotationGacha(const std::shared_ptr<PktInfoComTimeAndTID>& gachas);
  void RecvNotiSetSvrSecretQuestOpt(const std::shared_ptr<PktInfoSecretQuestOpt>& options);
};
