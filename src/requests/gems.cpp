/*
 * Turns actions on gems into requests and writes their answers into the account. Each Send_
 * function fills a record and gives it to Ask along with the callback, an offline method and that
 * method's arguments. The matching RecvAck function changes the gems, materials and gold, then
 * passes the record to RecvProtocolData, so a callback finds the account up to date. Sending
 * changes nothing in the account. A new option takes two requests in order: the draw is kept in
 * the gem's Temp fields, and the choice then copies it into a slot or drops it.
 */
#include "requests/gems.h"

#include "requests/ask.h"
#include "requests/offline/gems.h"
#include "requests/pieces.h"

// --- Sales and locks

Request Send_ReqSellGemList(const Requests::Uids& uidlist, const OnReceiveCallBack& callback) {
  const auto sale = Requests::Pieces<PktInfoGemSell>(&PktInfoGemSell::Piece::gemUID_, uidlist);
  return Ask<Requests::ReqSellGem>(sale, callback, &IGemsOffline::Proc_ReqSellGemList, uidlist);
}
void RecvAckSellGem(const std::shared_ptr<PktInfoGemSell>& sale) {
  // The gold in the answer goes in as the new amount; the gains are not summed here.
  account().UserData->SetGoods(eGOODSTYPE::GOLD, static_cast<int64_t>(sale->userGold_));
  removeEach(account().GemList, &GemData::GemUID, sale->infos_, &PktInfoGemSell::Piece::gemUID_);
  RecvProtocolData(sale);
}

Request Send_ReqSetLockGemList(const Requests::Uids& gemuidlist, const Requests::Flags& locklist,
                               const OnReceiveCallBack& callback) {
  const auto locks = Requests::Locks<PktInfoGemLock>(&PktInfoGemLock::Piece::gemUID_, gemuidlist, locklist);
  return Ask<Requests::ReqSetLockGem>(locks, callback, &IGemsOffline::Proc_ReqSetLockGemList, gemuidlist,
                                      locklist);
}
void RecvAckSetLockGem(const std::shared_ptr<PktInfoGemLock>& locks) {
  // A gem that the account no longer holds is skipped, and the rest of the list is still applied.
  for (const PktInfoGemLock::Piece& lock : locks->infos_)
    if (const auto gem = account().GetGemData(static_cast<int64_t>(lock.gemUID_))) gem->Lock = lock.lock_;
  RecvProtocolData(locks);
}

// --- Growth

Request Send_ReqLvUpGem(int64_t gemuid, const Requests::Uids& matlist, const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqLvUpGem>(Requests::Growth(gemuid, matlist), callback,
                                   &IGemsOffline::Proc_ReqLvUpGem, gemuid, matlist);
}
Request Send_ReqWakeGem(int64_t gemuid, const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqWakeGem>(Requests::Growth(gemuid), callback, &IGemsOffline::Proc_ReqWakeGem,
                                   gemuid);
}
static void ApplyGemGrow(const std::shared_ptr<PktInfoGemGrow>& grown) {
  // Materials and gold are applied only along with the gem they were spent on. If it is not found,
  // the account stays as it was, yet the request is still answered below.
  if (const auto gem = account().GetGemData(static_cast<int64_t>(grown->comGrow_.targetUID_))) {
    gem->SetPktData(grown->gem_);
    account().ApplyPktInfoMaterGem(grown->comGrow_.maters_);
    account().ApplyPktInfoMaterItem(grown->comGrow_.materItems_);
    account().UserData->SetGoods(eGOODSTYPE::GOLD, static_cast<int64_t>(grown->comGrow_.userGold_));
  }
  RecvProtocolData(grown);
}

void RecvAckLvUpGem(const std::shared_ptr<PktInfoGemGrow>& grown) { ApplyGemGrow(grown); }
void RecvAckWakeGem(const std::shared_ptr<PktInfoGemGrow>& grown) { ApplyGemGrow(grown); }

// --- Options. Without the gem its time-out ends the request.

Request Send_ReqResetOptGem(int64_t gemuid, int32_t slot, const OnReceiveCallBack& callback) {
  PktInfoGemResetOptReq option;
  option.gemUID_ = static_cast<uint64_t>(gemuid);
  option.slotIdx_ = static_cast<uint8_t>(slot);
  return Ask<Requests::ReqResetOptGem>(option, callback, &IGemsOffline::Proc_ReqResetOptGem, gemuid, slot);
}
void RecvAckResetOptGem(const std::shared_ptr<PktInfoGemResetOptAck>& drawn) {
  const auto gem = account().GetGemData(static_cast<int64_t>(drawn->req_.gemUID_));
  if (!gem) return;
  // The draw leaves RandOptID and RandOptValue alone; the slot is remembered because the later
  // choice names only the gem.
  gem->TempOptIndex = drawn->req_.slotIdx_;
  gem->TempOptID = static_cast<int32_t>(drawn->opt_.optID_);
  gem->TempOptValue = static_cast<int32_t>(drawn->opt_.value_);
  account().ApplyPktInfoMaterItem(drawn->maters_);
  account().UserData->SetGoods(eGOODSTYPE::GOLD, static_cast<int64_t>(drawn->userGold_));
  RecvProtocolData(drawn);
}

Request Send_ReqResetOptSelectGem(int64_t gemuid, bool bnew, const OnReceiveCallBack& callback) {
  PktInfoGemResetOptSelect choice;
  choice.gemUID_ = static_cast<uint64_t>(gemuid);
  choice.newFlag_ = bnew;
  return Ask<Requests::ReqResetOptSelectGem>(choice, callback, &IGemsOffline::Proc_ReqResetOptSelectGem,
                                             gemuid, bnew);
}
void RecvAckResetOptSelectGem(const std::shared_ptr<PktInfoGemResetOptSelect>& choice) {
  const auto gem = account().GetGemData(static_cast<int64_t>(choice->gemUID_));
  if (!gem) return;
  // With no draw waiting the index is -1, which becomes a huge size_t and fails the size test
  // below, so one comparison covers both ends of the range.
  const auto slot = static_cast<size_t>(gem->TempOptIndex);  // none is no slot
  if (choice->newFlag_ && slot < gem->RandOptID.size()) {
    gem->RandOptID[slot] = gem->TempOptID;
    gem->RandOptValue[slot] = gem->TempOptValue;
  }
  // Taken or left, the draw is cleared, so a second answer cannot put it into the slot again.
  gem->TempOptIndex = gem->TempOptID = -1;
  gem->TempOptValue = 0;
  RecvProtocolData(choice);
}
