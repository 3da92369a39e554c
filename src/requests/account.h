#pragma once
// What the player sets of the account: name, marks, words, the tutorial; linked accounts and transfers.
//
// Like all requests, these end as Request.h says: the callback hears the answer, the handle tells the rest.

#include "requests/Request.h"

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
Request Send_ReqUserPkgShowOff(const OnReceiveCallBack& callback);             // the package notice was seen

// --- Tutorials
Request Send_ReqSetTutorialVal(int32_t state, int32_t step, const OnReceiveCallBack& callback);
Request Send_ReqSetTutorialFlag(int32_t flag, const OnReceiveCallBack& callback);  // done, at once
