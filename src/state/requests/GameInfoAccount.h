#pragma once
// What the player sets of the account: name, marks, words, the tutorial; linked accounts and transfers.
//
// Like all requests, these end as Request.h says: the callback hears the answer, the handle tells the rest.

#include "state/GameInfoNotices.h"

class GameInfoAccount : public GameInfoNotices {
 public:
  using Uids = Requests::Uids;
  using Flags = Requests::Flags;
  using Ids = Requests::Ids;
  using Materials = Requests::Materials;

  // --- The transfer code and linked accounts, also asked on the title
  Request Send_ReqAccountCode(const OnReceiveCallBack& callback);
  Request Send_ReqAccountSetPassword(const std::string& password, const OnReceiveCallBack& callback);
  Request Send_ReqLinkAccountList(const OnReceiveCallBack& callback);
  Request Send_ReqAddLinkAccountAuth(eAccountType type, const std::string& linkid,
                                     const OnReceiveCallBack& callback);
  // The account that is linked there becomes that of this device, from the next login on.
  Request Send_ReqGetUserInfoFromAccountLink(eAccountType type, const std::string& linkid,
                                             const std::string& password, const OnReceiveCallBack& callback);

  Request Send_ReqAccountCodeReward(const OnReceiveCallBack& callback);  // for setting up a code, once
  Request Send_ReqAccountLinkReward(const OnReceiveCallBack& callback);  // for the first link, once
  Request Send_ReqPushNotifiTokenSet(const std::string& token, const OnReceiveCallBack& callback);

  // --- Moving to another service: the id and password are set at the old one and named at the new one
  Request Send_ReqGetTotalRelocateCntToNotComplete(const OnReceiveCallBack& callback);
  Request Send_ReqRelocateUserInfoSet(const std::string& MoveID, const std::string& MovePW,
                                      const OnReceiveCallBack& callback);
  Request Send_ReqRelocateUserComplate(const std::string& MoveID, const std::string& MovePW,
                                       const OnReceiveCallBack& callback);

  // --- Profile
  Request Send_ReqUserMarkList(const OnReceiveCallBack& callback);
  Request Send_ReqUserSetMark(int32_t mark, const OnReceiveCallBack& callback);
  Request Send_ReqUserLobbyThemeList(const OnReceiveCallBack& callback);
  Request Send_ReqUserSetLobbyTheme(int32_t tableid, const OnReceiveCallBack& callback);
  Request Send_ReqUserSetMainCardFormation(int32_t tableid, const OnReceiveCallBack& callback);
  Request Send_ReqUserCardFormationFavi(int32_t tableId, const OnReceiveCallBack& callback);  // on or off
  Request Send_ReqUserSetName(const std::string& nickname, const OnReceiveCallBack& callback);
  Request Send_ReqUserSetCommentMsg(const std::string& word, const OnReceiveCallBack& callback);
  Request Send_ReqUserSetCountryAndLangCode(const OnReceiveCallBack& callback);  // those of the device
  Request Send_ReqUserPkgShowOff(const OnReceiveCallBack& callback);  // the package notice was seen

  // --- Tutorials
  Request Send_ReqSetTutorialVal(int32_t state, int32_t step, const OnReceiveCallBack& callback);
  Request Send_ReqSetTutorialFlag(int32_t flag, const OnReceiveCallBack& callback);  // done, at once

  bool IsTutorial() const;  // not finished yet; never in a build without one

  // --- Answers and notices
  void RecvAckAccountCode(const std::shared_ptr<PktInfoStr>& code,
                          const std::shared_ptr<PktInfoStr>& password);
  void RecvAckAccountSetPassword();
  void RecvAckAccountCodeReward(const std::shared_ptr<PktInfoGoods>& goods);
  void RecvAckAccountLinkReward(const std::shared_ptr<PktInfoGoods>& goods);
  void RecvAckLinkAccountList(const std::shared_ptr<PktInfoAccountLinkList>& links);
  void RecvAckAddLinkAccountAuth(const std::shared_ptr<PktInfoAccountLinkInfo>& link);
  void RecvAckGetUserInfoFromAccountLink(const std::shared_ptr<PktInfoUserInfoFromLinkAck>& user);
  void RecvAckPushNotifiTokenSet(const std::shared_ptr<PktInfoPushNotiSetToken>& token);
  void RecvAckGetTotlaRelocateCntToNotComplete(uint32_t count);
  void RecvAckRelocateUserInfoSet(const std::shared_ptr<PktInfoRelocateUser>& relocation);
  void RecvAckRelocateUserComplate(const std::shared_ptr<PktInfoRelocateUser>& relocation);
  void RecvAckUserMarkList(const std::shared_ptr<PktInfoTIDList>& marks);
  void RecvAckUserSetMark(uint32_t mark);
  void RecvAckUserLobbyThemeList(const std::shared_ptr<PktInfoTIDList>& themes);
  void RecvAckUserSetLobbyTheme(uint32_t theme);
  void RecvAckUserSetMainCardFormation(uint32_t formation);
  void RecvAckUserCardFormationFavi(const std::shared_ptr<PktInfoCardFormaFavi>& favourites);
  void RecvAckUserSetName(const std::shared_ptr<PktInfoStr>& name);
  void RecvAckUserSetCommentMsg(const std::shared_ptr<PktInfoStr>& word);
  void RecvAckUserSetCountryAndLangCode(const std::shared_ptr<PktInfoCountryLangCode>& codes);
  void RecvAckUserPkgShowOff();
  void RecvAckSetTutorialVal(uint32_t value);
  void RecvAckSetTutorialFlag(uint64_t flags);
  void RecvNotiUpdateTicket(const std::shared_ptr<PktInfoUpdateTicketUserNoti>& ticket);
  void RecvNotiUserMarkTake(const std::shared_ptr<PktInfoUserMarkTake>& marks);

 protected:
  uint32_t TutorialStep() const;  // that requests name to the server; 0 after the tutorial

 private:
  void SetCash(const PktInfoGoods& goods);
};
