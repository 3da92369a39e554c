/*
 * Buys from the store, opens rotation gachas, and takes in what the server announces about gachas
 * and secret quests. Answers to requests change the account and end with RecvProtocolData; the two
 * announcements answer no request, so they update the account and then renew a screen.
 */
#include "requests/store.h"

#include "core/CurrentGameConfig.h"
#include "core/Screens.h"
#include "requests/ask.h"
#include "requests/id_lists.h"
#include "requests/offline/store.h"

namespace {

// Outside the lobby nothing is renewed; the new data just waits in the account.
void RenewInLobby(const std::string& screen) {
  if (AppMgr::Instance()->SceneType == AppMgr::eSceneType::Lobby) Screens::Instance().Renewal(screen);
}

}  // namespace

Request Send_ReqStorePurchase(int32_t storeid, bool bfree, int32_t count, const OnReceiveCallBack& callback) {
  PktInfoStorePurchaseReq purchase;
  // Replaced before anything reads it, so the packet and the offline procedure get the same store.
  if (account().IsTutorial()) storeid = CurrentGameConfig().TutorialGachaStoreID;
  purchase.tutoVal_ = account().TutorialStep();
  purchase.storeID_ = static_cast<uint32_t>(storeid);
  purchase.purchaseCnt_ = static_cast<uint8_t>(count);
  // bfree isn't in the packet; the offline procedure alone is told of it.
  return Ask<Requests::ReqStorePurchase>(purchase, callback, &IStoreOffline::Proc_Purchase, storeid, bfree,
                                         count);
}

void RecvAckStorePurchase(const std::shared_ptr<PktInfoStorePurchase>& purchase) {
  account().ApplyPktInfoMaterItem(purchase->consumeItem_);
  account().ApplyProduct(purchase->products_, false, false);
  account().ApplyPktSaleStore(purchase->addSaleInfo_);
  account().ApplyPktSaleStore(purchase->updateSaleInfo_);
  account().ApplyItemWithStoreID(static_cast<int32_t>(purchase->storeID_));
  RecvProtocolData(purchase);
}

Request Send_ReqUserRotationGachaOpen(const std::vector<uint32_t>& tableIDs,
                                      const OnReceiveCallBack& callback) {
  return AskConnectedOrDevice<Requests::ReqUserRotationGachaOpen>(
      TIDList(tableIDs), callback, &IStoreOffline::Proc_ReqUserRotationGachaOpen,
      Requests::Ids(tableIDs.begin(), tableIDs.end()));
}

void RecvAckUserRotationGachaOpen(const std::shared_ptr<PktInfoUserRGachaOpenAck>& opened) {
  account().UserData->SetPktData(opened->goods_);
  account().UserRotationGachaData->UpdatePktData(opened->infos_);
  RecvProtocolData(opened);
}

void RecvNotiSetSvrRotationGacha(const std::shared_ptr<PktInfoComTimeAndTID>& gachas) {
  // The player's own gacha data is reset before the new set goes in, and the renewal comes last so
  // that the panel sees both.
  account().UserRotationGachaData->ResetPktData();
  account().ServerRotationGachaData->SetPktData(*gachas);
  RenewInLobby("GachaPanel");
}

void RecvNotiSetSvrSecretQuestOpt(const std::shared_ptr<PktInfoSecretQuestOpt>& options) {
  account().ServerData->SetPktSecretQuestData(*options);
  RenewInLobby("StageDetailPopup");
}
