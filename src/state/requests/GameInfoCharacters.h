#pragma once
// Requests on characters: new ones, grades, skills, costumes and their colours, weapons, presents.
//
// An answer that names a character whom the account doesn't have changes nothing and completes nothing: what
// was asked then ends by its time-out.

#include "state/requests/GameInfoAccount.h"

class GameInfoCharacters : public GameInfoAccount {
 public:
  Request Send_ReqAddCharacter(int32_t tableid, const OnReceiveCallBack& callback);  // the first one
  Request Send_ReqGradeUpChar(int64_t charuid, const OnReceiveCallBack& callback);
  Request Send_ReqGivePresentChar(int64_t charUid, const SharedList<ItemData>& itemDatas,
                                  const OnReceiveCallBack& callback);  // the whole stacks
  Request Send_ReqResetSecretCntChar(const Uids& charUidList, const OnReceiveCallBack& callback);

  // --- Who stands in the lobby. A new main character changes places with the old one.
  Request Send_ReqChangeMainChar(int64_t charuid, const OnReceiveCallBack& callback);
  Request Send_ReqChangeLobbyBgChar(const Uids& arrBgChar, const OnReceiveCallBack& callback);

  // --- Costumes. Colours are drawn first and chosen then: a list has one choice for each part, -1 for none.
  // Flags are those of the character's record, here and for weapons.
  Request Send_ReqSetMainCostumeChar(int64_t charuid, int32_t costumeid, int32_t costumecolor,
                                     int32_t costumeflag, bool bWait, const OnReceiveCallBack& callback);
  Request Send_ReqRandomCostumeDyeing(int64_t costumeId, const OnReceiveCallBack& callback);
  Request Send_ReqSetCostumeDyeing(const Ids& selectList, const OnReceiveCallBack& callback);
  Request Send_ReqCostumeDyeingLock(int32_t costumeTableId, uint8_t lockFlag,
                                    const OnReceiveCallBack& callback);
  Request Send_ReqUserCostumeColor(int64_t costumeId, const OnReceiveCallBack& callback);

  Request Send_ReqEquipWeaponChar(int64_t charuid, int32_t costumeColor, int32_t skinstateFlag,
                                  int64_t mainWeaponUID, int64_t subWeaponUID, int32_t mainSkinTID,
                                  int32_t subskinTID, const OnReceiveCallBack& callback);

  // --- Skills. Screens edit the character's EquipSkill and pass it on: that is what is sent.
  Request Send_ReqApplySkillInChar(int64_t charuid, const Ids& skills, const OnReceiveCallBack& callback);
  Request Send_ReqLvUpSkill(int64_t charuid, int32_t skillid, const OnReceiveCallBack& callback);
  Request Send_ReqLvUpUserSkill(int32_t awakenSkillTid, const OnReceiveCallBack& callback);
  Request Send_ReqResetUserSkill(const OnReceiveCallBack& callback);

  // --- Answers
  void RecvAckAddCharacter(const std::shared_ptr<PktInfoAddChar>& added);
  void RecvAckChangeMainChar(const std::shared_ptr<PktInfoUIDValue>& chars);
  void RecvAckGradeUpChar(const std::shared_ptr<PktInfoCharGradeUp>& grown);
  void RecvAckSetGradeLvChar(const std::shared_ptr<PktInfoCharGradeExpLv>& grown);  // by an item
  void RecvAckSetMainCostumeChar(const std::shared_ptr<PktInfoCharSetMainCostumeAck>& costume);
  void RecvAckRandomCostumeDyeing(const std::shared_ptr<PktInfoRandomCostumeDyeing>& dyeing);
  void RecvAckSetCostumeDyeing(const std::shared_ptr<PktInfoCostume::Piece>& costume);
  void RecvAckCostumeDyeingLock(const std::shared_ptr<PktInfoCostumeDyeingLock>& lock);
  void RecvAckUserCostumeColor(const std::shared_ptr<PktInfoUserCostumeColor>& colors);
  void RecvAckEquipWeaponChar(const std::shared_ptr<PktInfoCharEquipWeapon>& weapons);
  void RecvAckApplySkillInChar(const std::shared_ptr<PktInfoCharSlotSkill>& skills);
  void RecvAckLvUpSkill(const std::shared_ptr<PktInfoSkillLvUp>& skill);
  void RecvAckLvUpUserSkill(const std::shared_ptr<PktInfoUserSklLvUpAck>& skill);
  void RecvAckResetUserSkill(const std::shared_ptr<PktInfoUserSklReset>& skills);
  void RecvAckGivePresentChar(const std::shared_ptr<PktInfoGivePresentCharAck>& present);
  void RecvAckResetSecretCntChar(const std::shared_ptr<PktInfoCharSecretCntRst>& reset);

 private:
  uint32_t LoggedTutorialStep() const;
};
