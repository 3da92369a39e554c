/*
 * Sends purchases and openings of rotating gachas, and applies their answers along with two
 * notices on what the server offers. Answers end with RecvProtocolData; the notices redraw a
 * screen instead, once their data is stored.
 */
#include "state/requests/GameInfoStore.h"

#include "core/CurrentGameConfig.h"
#include "core/Screens.h"
#include "state/ask.h"
#include "state/requests/id_lists.h"

namespace {

// Outside the lobby nothing is redrawn; the caller has stored the new data by then.
void RenewInLobby(const std::string& screen) {
  if (AppMgr::Instance()->SceneType == AppMgr::eSceneType::Lobby) Screens::Instance().Renewal(screen);
}

}  // namespace

Request GameInfoStore::Send_ReqStorePurchase(int32_t storeid, bool bfree, int32_t count,
                                             const OnReceiveCallBack& callback) {
  PktInfoStorePurchaseReq purchase;
  // Overwrites the argument itself, so the packet and the offline method both get the tutorial's
  // store.
  if (IsTutorial()) storeid = CurrentGameConfig().TutorialGachaStoreID;
  purchase.tutoVal_ = TutorialStep();
  purchase.storeID_ = static_cast<uint32_t>(storeid);
  // The count has one byte, so 255 is the most. bfree isn't in the packet; only the offline method
  // gets it.
  purchase.purchaseCnt_ = static_cast<uint8_t>(count);
  return Ask<Requests::ReqStorePurchase>(purchase, callback, &IOfflineServer::Proc_Purchase, storeid, bfree,
                                         count);
}

void GameInfoStore::RecvAckStorePurchase(const std::shared_ptr<PktInfoStorePurchase>& purchase) {
  ApplyPktInfoMaterItem(purchase->consumeItem_);
  ApplyProduct(purchase->products_, false, false);
  // New and changed sales go through the same call, so it has to cope with both.
  ApplyPktSaleStore(purchase->addSaleInfo_);
  ApplyPktSaleStore(purchase->updateSaleInfo_);
  ApplyItemWithStoreID(static_cast<int32_t>(purchase->storeID_));
  RecvProtocolData(purchase);
}

Request GameInfoStore::Send_ReqUserRotationGachaOpen(const std::vector<uint32_t>& tableIDs,
                                                     const OnReceiveCallBack& callback) {
  return AskConnected<Requests::ReqUserRotationGachaOpen>(TIDList(tableIDs), callback);
}

void GameInfoStore::RecvAckUserRotationGachaOpen(const std::shared_ptr<PktInfoUserRGachaOpenAck>& opened) {
  UserData->SetPktData(opened->goods_);
  UserRotationGachaData->UpdatePktData(opened->infos_);
  RecvProtocolData(opened);
}

void GameInfoStore::RecvNotiSetSvrRotationGacha(const std::shared_ptr<PktInfoComTimeAndTID>& gachas) {
  // What the user had from the previous gachas is dropped before the new ones are set, so none of
  // it is carried over.
  UserRotationGachaData->ResetPktData();
  ServerRotationGachaData->SetPktData(*gachas);
  RenewInLobby("GachaPanel");
}

void GameInfoStore::RecvNotiSetSvrSecretQuestOpt(const std::shared_ptr<PktInfoSecretQuestOpt>& options) {
  ServerData->SetPktSecretQuestData(*options);
  RenewInLobby("StageDetailPopup");
}
