/*
 * Adds the gem requests between weapons and cards in the chain of request classes, so the classes
 * for cards and badges have them too. Sending asks for a change and the RecvAck methods take in
 * the result.
 */
#pragma once
// Requests on gems.

#include "state/requests/GameInfoWeapons.h"

class GameInfoGems : public GameInfoWeapons {
 public:
  Request Send_ReqSellGemList(const Uids& uidlist, const OnReceiveCallBack& callback);
  Request Send_ReqSetLockGemList(const Uids& gemuidlist, const Flags& locklist,
                                 const OnReceiveCallBack& callback);
  Request Send_ReqLvUpGem(int64_t gemuid, const Uids& matlist, const OnReceiveCallBack& callback);
  Request Send_ReqWakeGem(int64_t gemuid, const OnReceiveCallBack& callback);

  // --- A new option for a slot: drawn first, then taken or left
  Request Send_ReqResetOptGem(int64_t gemuid, int32_t slot, const OnReceiveCallBack& callback);
  // Belongs after Send_ReqResetOptGem: bnew says whether the drawn option is taken or left.
  Request Send_ReqResetOptSelectGem(int64_t gemuid, bool bnew, const OnReceiveCallBack& callback);

  // --- Answers
  void RecvAckSellGem(const std::shared_ptr<PktInfoGemSell>& sale);
  void RecvAckSetLockGem(const std::shared_ptr<PktInfoGemLock>& locks);
  // Levelling up and waking are answered with the same packet, so both go to ApplyGemGrow, and a
  // change there affects both.
  void RecvAckLvUpGem(const std::shared_ptr<PktInfoGemGrow>& grown) { ApplyGemGrow(grown); }
  void RecvAckWakeGem(const std::shared_ptr<PktInfoGemGrow>& grown) { ApplyGemGrow(grown); }
  void RecvAckResetOptGem(const std::shared_ptr<PktInfoGemResetOptAck>& drawn);
  void RecvAckResetOptSelectGem(const std::shared_ptr<PktInfoGemResetOptSelect>& choice);

 private:
  void ApplyGemGrow(const std::shared_ptr<PktInfoGemGrow>& grown);
};
