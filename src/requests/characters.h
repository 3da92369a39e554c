#pragma once
// Requests on characters: new ones, grades, skills, costumes and their colours, weapons, presents.
//
// An answer that names a character whom the account doesn't have changes nothing and completes nothing: what
// was asked then ends by its time-out.

#include "requests/Request.h"

Request Send_ReqAddCharacter(int32_t tableid, const OnReceiveCallBack& callback);  // the first one
Request Send_ReqGradeUpChar(int64_t charuid, const OnReceiveCallBack& callback);
Request Send_ReqGivePresentChar(int64_t charUid, const SharedList<ItemData>& itemDatas,
                                const OnReceiveCallBack& callback);  // the whole stacks
Request Send_ReqResetSecretCntChar(const Requests::Uids& charUidList, const OnReceiveCallBack& callback);

// --- Who stands in the lobby. A new main character changes places with the old one.
Request Send_ReqChangeMainChar(int64_t charuid, const OnReceiveCallBack& callback);
Request Send_ReqChangeLobbyBgChar(const Requests::Uids& arrBgChar, const OnReceiveCallBack& callback);

// --- Costumes. Colours are drawn first and chosen then: a list has one choice for each part, -1 for none.
// Requests::Flags are those of the character's record, here and for weapons.
Request Send_ReqSetMainCostumeChar(int64_t charuid, int32_t costumeid, int32_t costumecolor,
                                   int32_t costumeflag, bool bWait, const OnReceiveCallBack& callback);
Request Send_ReqRandomCostumeDyeing(int64_t costumeId, const OnReceiveCallBack& callback);
Request Send_ReqSetCostumeDyeing(const Requests::Ids& selectList, const OnReceiveCallBack& callback);
Request Send_ReqCostumeDyeingLock(int32_t costumeTableId, uint8_t lockFlag,
                                  const OnReceiveCallBack& callback);
Request Send_ReqUserCostumeColor(int64_t costumeId, const OnReceiveCallBack& callback);

Request Send_ReqEquipWeaponChar(int64_t charuid, int32_t costumeColor, int32_t skinstateFlag,
                                int64_t mainWeaponUID, int64_t subWeaponUID, int32_t mainSkinTID,
                                int32_t subskinTID, const OnReceiveCallBack& callback);

// --- Skills. Screens edit the character's EquipSkill and pass it on: that is what is sent.
Request Send_ReqApplySkillInChar(int64_t charuid, const Requests::Ids& skills,
                                 const OnReceiveCallBack& callback);
Request Send_ReqLvUpSkill(int64_t charuid, int32_t skillid, const OnReceiveCallBack& callback);
Request Send_ReqLvUpUserSkill(int32_t awakenSkillTid, const OnReceiveCallBack& callback);
Request Send_ReqResetUserSkill(const OnReceiveCallBack& callback);
