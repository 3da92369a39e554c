#pragma once
// Requests on cards and the collection book.

#include "requests/Request.h"

// --- Places on characters and facilities. What held the place moves to where the card was, or leaves.
Request Send_ReqApplyPosCard(int64_t carduid, int64_t charuid, int32_t slot,
                             const OnReceiveCallBack& callback);
Request Send_ReqApplyOutPosCard(int64_t carduid, const OnReceiveCallBack& callback);
Request Send_ReqFacilityCardEquip(int32_t tableid, int64_t carduid, const OnReceiveCallBack& callback);
Request Send_ReqFacilityCardRemove(int64_t carduid, const OnReceiveCallBack& callback);

Request Send_ReqSellCardList(const Requests::Uids& uidlist, const OnReceiveCallBack& callback);
Request Send_ReqSetLockCardList(const Requests::Uids& carduidlist, const Requests::Flags& locklist,
                                const OnReceiveCallBack& callback);
Request Send_ReqChangeCardType(int64_t cardUid, int32_t type, int32_t goodsType,
                               const OnReceiveCallBack& callback);  // goodsType pays for it

// --- Growth, by cards and items
Request Send_ReqLvUpCard(int64_t carduid, bool bmatitem, const Requests::Uids& matlist,
                         const Requests::Materials& matitemlist, const OnReceiveCallBack& callback);
Request Send_ReqWakeCard(int64_t carduid, const OnReceiveCallBack& callback);
Request Send_ReqEnchantCard(int64_t TargetUID, const OnReceiveCallBack& callback);
Request Send_ReqSkillLvUpCard(int64_t carduid, int32_t mattype, int64_t matuid,
                              const OnReceiveCallBack& callback);  // mattype 0: an item, else a card

// --- The collection book
Request Send_ReqFavorLvRewardCard(int32_t tableid, int32_t level, const std::vector<uint8_t>& favorList,
                                  const OnReceiveCallBack& callback);
Request Send_ReqBookNewConfirm(int32_t type, int32_t tableid, const OnReceiveCallBack& callback);
