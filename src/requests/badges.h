#pragma once
// Requests on badges, which strengthen the account's teams.

#include "requests/Request.h"

// What held the place moves to where the badge was, or leaves. posKind names the team.
Request Send_ReqApplyPosBadge(int64_t badgeUID, int32_t slotNum, eContentsPosKind posKind,
                              const OnReceiveCallBack& callback);
Request Send_ReqApplyOutPosBadge(int64_t badgeUID, const OnReceiveCallBack& callback);
Request Send_ReqSellBadge(const Requests::Uids& uidlist, const OnReceiveCallBack& callback);
Request Send_ReqSetLockBadge(const Requests::Uids& badgeuidlist, const Requests::Flags& locklist,
                             const OnReceiveCallBack& callback);
Request Send_ReqUpgradeBadge(int64_t badgeUID, const OnReceiveCallBack& callback);
Request Send_ReqResetUpgradeBadge(int64_t badgeUID, const OnReceiveCallBack& callback);
