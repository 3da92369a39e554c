/*
 * Sends requests on characters, from adding them to their lobby places, grades, presents,
 * costumes, weapons and skills, and writes the answers into the account. Nearly all go through Ask
 * or AskConnectedOrDevice; adding a character instead registers its callback by name, sends, and
 * starts the timeout itself, and its answer has to undo both. Where an answer concerns one
 * character, the handler mostly looks it up first and returns if it isn't held, so neither the
 * costs nor RecvProtocolData follow. The main character is kept twice, in MainCharUID and at the
 * front of ArrLobbyBgCharUid, and the two must agree.
 */
#include "requests/characters.h"

#include "core/FLocalizeString.h"
#include "core/Screens.h"
#include "core/platform/Analytics.h"
#include "net/rmi/NETStatic.h"
#include "requests/ask.h"
#include "requests/id_lists.h"
#include "requests/offline/characters.h"
#include "requests/pieces.h"

namespace {

// The flags as the player sees them; the answer turns them back.
PktInfoCharSkinColor SkinColor(int64_t charuid, int32_t costumeid, int32_t color, int32_t flags) {
  PktInfoCharSkinColor skin;
  skin.cuid_ = static_cast<uint64_t>(charuid);
  // The flags are converted for one particular costume. costumeid serves just this step and isn't
  // stored in the packet, so callers have to give the costume that the flags belong to.
  skin.skinStateFlag_ = static_cast<uint32_t>(CostumeStateOf(static_cast<uint32_t>(flags), costumeid));
  skin.costumeClr_ = static_cast<uint8_t>(color);
  return skin;
}

PktInfoChar::WpnSlot WeaponSlot(int64_t weapon, int32_t skin) {
  PktInfoChar::WpnSlot slot;
  slot.wpnUID_ = static_cast<uint64_t>(weapon);
  slot.wpnSkin_ = static_cast<uint32_t>(skin);
  return slot;
}

}  // namespace

// Logs as well as returns, so call it once for each request. The event is logged only during the
// tutorial, but the step is returned in any case.
static uint32_t LoggedTutorialStep() {
  const uint32_t step = account().TutorialStep();
  if (account().IsTutorial()) Analytics::Instance().LogEvent("TutorialStep", {{"StepIndex", step}});
  return step;
}

// Who stood in another place of the lobby changes with the one before.
static std::vector<int64_t> WithMainChar(int64_t charuid) {
  // Works on a copy; the account's own list changes when the answer arrives.
  std::vector<int64_t> chars = account().UserData->ArrLobbyBgCharUid;
  // The 0 makes sure that there is a first place to read, to overwrite and to count begin() + 1
  // from.
  if (chars.empty()) chars.push_back(0);
  // Must run before the first place is overwritten, as it needs the old main character. {7, 8, 9}
  // with 9 becomes {7, 8, 7} and then {9, 8, 7}, so nobody stands there twice. With 5, which isn't
  // in the list, it becomes {5, 8, 9}.
  std::replace(chars.begin() + 1, chars.end(), charuid, chars[0]);
  chars[0] = charuid;
  return chars;
}

// --- New characters

Request Send_ReqAddCharacter(int32_t tableid, const OnReceiveCallBack& callback) {
  // RecvAckAddCharacter calls back under the same text, so the two must be changed together.
  constexpr const char* kName = "Send_ReqAddCharacter";
  // Without the network everything happens within this call: the callback is registered, the
  // character added, the lobby set, and the callback called before the function returns.
  if (!account().netFlag) {
    const Request request = NetSession::Instance()->SetCallBackList(kName, callback);
    // Stays 1 if the list below is empty, as done is then never called.
    int32_t result = 1;
    // Holds a reference to the local result, so it must be called before this function returns and
    // not be kept for later.
    const OnReceiveCallBack done = OnReceiveCallBack::unowned(
        [&result](int32_t answer, std::shared_ptr<PktMsgType>) { result = answer; });
    OnDevice<ICharactersOffline>().AddChar(tableid, -1);
    if (!account().CharList.empty())
      OnDevice<ICharactersOffline>().Proc_LobbyChars(WithMainChar(account().CharList.front()->CUID), done);
    NetSession::Instance()->CallBack(kName, result);
    return request;
  }
  // The callback isn't registered yet at this point, so the caller gets an empty Request and no
  // call; the notice leads back to the title.
  if (!account().IsConnect()) {
    Screens::Instance().ShowOK({.title = eTEXTID::TITLE_NOTICE,
                                .text = FLocalizeString::Instance()->GetText(eTEXTID::SERVER_SILENT),
                                .onOK = {NetSession::Instance(), &NetSession::OnMsg_ToTitle}});
    return {};
  }
  Screens::Instance().ShowWait(false);
  // Registered before the packet leaves, so that the answer finds the callback. The timeout
  // started below runs until RecvAckAddCharacter stops it.
  const Request request = NetSession::Instance()->SetCallBackList(kName, callback);
  // The packet has one byte for the table id, so ids up to 255 fit.
  NETStatic::PktGbl().ReqAddCharacter(static_cast<uint8_t>(tableid));
  NetSession::Instance()->StartTimeOutSend();
  Analytics::Instance().LogEvent("AddCharacter", {{"CharTableID", tableid}});
  return request;
}
void RecvAckAddCharacter(const std::shared_ptr<PktInfoAddChar>& added) {
  NetSession::Instance()->StopTimeOut();
  for (const PktInfoAddChar::Piece& piece : added->infos_) {
    account().AddPktNewChar(piece);
    // Only the character with selNum_ 1 becomes the main one; the others are just added.
    if (piece.char_.selNum_ != 1) continue;
    account().UserData->MainCharUID = static_cast<int64_t>(piece.char_.cuid_);
    // An empty lobby list stays empty here, which WithMainChar allows for.
    if (!account().UserData->ArrLobbyBgCharUid.empty())
      account().UserData->ArrLobbyBgCharUid[0] = account().UserData->MainCharUID;
  }
  NetSession::Instance()->CallBack("Send_ReqAddCharacter");
}

// --- Who stands in the lobby

Request Send_ReqChangeMainChar(int64_t charuid, const OnReceiveCallBack& callback) {
  // A change of the main character is sent as a whole new lobby list, so both requests share one
  // message and one answer.
  return Send_ReqChangeLobbyBgChar(WithMainChar(charuid), callback);
}
Request Send_ReqChangeLobbyBgChar(const Requests::Uids& arrBgChar, const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqChangeMainChar>(UIDList(arrBgChar), callback, &ICharactersOffline::Proc_LobbyChars,
                                          arrBgChar);
}
void RecvAckChangeMainChar(const std::shared_ptr<PktInfoUIDValue>& chars) {
  // The answer is passed on only if SetPktData accepts the list.
  if (account().UserData->SetPktData(*chars)) RecvProtocolData(chars);
}

// --- Grades, presents, secret quests

Request Send_ReqGradeUpChar(int64_t charuid, const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqGradeUpChar>(static_cast<uint64_t>(charuid), callback,
                                       &ICharactersOffline::Proc_CharGardeUpRequest, charuid);
}
void RecvAckGradeUpChar(const std::shared_ptr<PktInfoCharGradeUp>& grown) {
  const auto character = account().GetCharData(static_cast<int64_t>(grown->cuid_));
  if (!character) return;
  account().ApplyPktInfoMaterItemGoods(grown->retItemGoods_);
  character->Grade = grown->resultGrade_;
  RecvProtocolData(grown);
}
// Sets grade, level and experience from one answer, all as final values. No Send_ function here
// asks for it.
void RecvAckSetGradeLvChar(const std::shared_ptr<PktInfoCharGradeExpLv>& grown) {
  const auto character = account().GetCharData(static_cast<int64_t>(grown->gradeUp_.cuid_));
  if (!character) return;
  account().AddPktUnexpectedPackage(grown->pkg_);
  account().ApplyPktInfoMaterItemGoods(grown->gradeUp_.retItemGoods_);
  character->Grade = grown->gradeUp_.resultGrade_;
  character->Level = grown->expLv_.lv_;
  character->Exp = static_cast<int32_t>(grown->expLv_.exp_);
  RecvProtocolData(grown);
}

Request Send_ReqGivePresentChar(int64_t charUid, const SharedList<ItemData>& itemDatas,
                                const OnReceiveCallBack& callback) {
  PktInfoGivePresentCharReq present;
  present.cuid_ = static_cast<uint64_t>(charUid);
  // Count is sent as the number to give, so the caller fills it with that and not with the number
  // held. The pointers are followed unchecked and mustn't be null.
  for (const Shared<ItemData>& item : itemDatas)
    present.maters_.infos_.push_back(Requests::ItemCount(item->ItemUID, item->Count));
  return Ask<Requests::ReqGivePresentChar>(present, callback, &ICharactersOffline::Proc_GivePresentChar,
                                           charUid, itemDatas);
}
void RecvAckGivePresentChar(const std::shared_ptr<PktInfoGivePresentCharAck>& present) {
  const auto character = account().GetCharData(static_cast<int64_t>(present->cuid_));
  if (!character) return;
  // Count, experience and level are the totals after the gift and replace the old ones, so nothing
  // is added up here.
  character->FavorPreCnt = present->preCnt_;
  character->FavorExp = static_cast<int32_t>(present->expLv_.exp_);
  character->FavorLevel = present->expLv_.lv_;
  account().ApplyProduct(present->products_, false, false);
  account().ApplyPktInfoMaterItem(present->maters_);
  RecvProtocolData(present);
}

Request Send_ReqResetSecretCntChar(const Requests::Uids& charUidList, const OnReceiveCallBack& callback) {
  return AskConnectedOrDevice<Requests::ReqResetSecretCntChar>(
      UIDList(charUidList), callback, &ICharactersOffline::Proc_ReqResetSecretCntChar, charUidList);
}
void RecvAckResetSecretCntChar(const std::shared_ptr<PktInfoCharSecretCntRst>& reset) {
  account().ApplyPktInfoMaterItemGoods(reset->consume_);
  for (const uint64_t uid : reset->chars_.uids_)
    if (const auto character = account().GetCharData(static_cast<int64_t>(uid)))
      character->SecretQuestCount = 1;
  RecvProtocolData(reset);
}

// --- Costumes

Request Send_ReqSetMainCostumeChar(int64_t charuid, int32_t costumeid, int32_t costumecolor,
                                   int32_t costumeflag, bool /*bWait*/, const OnReceiveCallBack& callback) {
  PktInfoCharSetMainCostumeReq costume;
  costume.costumeTID_ = static_cast<uint32_t>(costumeid);
  // The costume id is needed twice: on its own as the costume to wear, and here to convert the
  // flags for that same costume.
  costume.skinColor_ = SkinColor(charuid, costumeid, costumecolor, costumeflag);
  return Ask<Requests::ReqSetMainCostumeChar>(costume, callback, &ICharactersOffline::Proc_CharCostumeEquip,
                                              charuid, costumeid, costumecolor, costumeflag);
}
void RecvAckSetMainCostumeChar(const std::shared_ptr<PktInfoCharSetMainCostumeAck>& costume) {
  const auto character = account().GetCharData(static_cast<int64_t>(costume->skinColor_.cuid_));
  if (!character) return;
  // Set before the skin colour, since the flags in it count for the new costume.
  character->EquipCostumeID = static_cast<int32_t>(costume->costumeTID_);
  character->SetPktSkinColorData(costume->skinColor_);
  RecvProtocolData(costume);
}

Request Send_ReqRandomCostumeDyeing(int64_t costumeId, const OnReceiveCallBack& callback) {
  // The parameter is 64 bits wide but holds a table id, not a UID, so it is narrowed to 32 bits
  // for both ways.
  return Ask<Requests::ReqRandomCostumeDyeing>(static_cast<uint32_t>(costumeId), callback,
                                               &ICharactersOffline::Proc_ReqRandomCostumeDyeing,
                                               static_cast<int32_t>(costumeId));
}
// Just the used item is booked. The rolled colours aren't stored here but handed on with the
// answer; Send_ReqSetCostumeDyeing sends the choice.
void RecvAckRandomCostumeDyeing(const std::shared_ptr<PktInfoRandomCostumeDyeing>& dyeing) {
  account().ApplyPktInfoMaterItem(dyeing->useItem_);
  RecvProtocolData(dyeing);
}

Request Send_ReqSetCostumeDyeing(const Requests::Ids& selectList, const OnReceiveCallBack& callback) {
  PktInfoSetCostumeDyeingReq dyeing;
  for (size_t part = 0; part < selectList.size(); ++part) {
    // The position in the list is the part's number, and a negative colour leaves that part out.
    // {-1, 4, 2} sends colour 4 for part 1 and colour 2 for part 2, so callers must keep the gaps
    // and not shorten the list.
    if (selectList[part] < 0) continue;
    PktInfoSetCostumeDyeingReq::Piece& piece = dyeing.infos_.emplace_back();
    piece.partIndex_ = static_cast<uint8_t>(part);
    piece.colorIndex_ = static_cast<uint8_t>(selectList[part]);
  }
  return Ask<Requests::ReqSetCostumeDyeing>(dyeing, callback, &ICharactersOffline::Proc_ReqSetCostumeDyeing,
                                            selectList);
}
// The answer is a single costume piece, from which the held dyeing data is renewed.
void RecvAckSetCostumeDyeing(const std::shared_ptr<PktInfoCostume::Piece>& costume) {
  if (const auto dyed = account().GetDyeingData(static_cast<int32_t>(costume->tableID_)))
    dyed->ChangeData(*costume);
  RecvProtocolData(costume);
}

Request Send_ReqCostumeDyeingLock(int32_t costumeTableId, uint8_t lockFlag,
                                  const OnReceiveCallBack& callback) {
  PktInfoCostumeDyeingLock lock;
  lock.costumeID_ = static_cast<uint32_t>(costumeTableId);
  lock.lockFlag_ = lockFlag;
  return Ask<Requests::ReqCostumeDyeingLock>(lock, callback, &ICharactersOffline::Proc_ReqCostumeDyeingLock,
                                             costumeTableId, lockFlag);
}
void RecvAckCostumeDyeingLock(const std::shared_ptr<PktInfoCostumeDyeingLock>& lock) {
  if (const auto dyed = account().GetDyeingData(static_cast<int32_t>(lock->costumeID_)))
    dyed->LockFlag = lock->lockFlag_;
  RecvProtocolData(lock);
}

Request Send_ReqUserCostumeColor(int64_t costumeId, const OnReceiveCallBack& callback) {
  return Ask<Requests::ReqUserCostumeColor>(static_cast<uint32_t>(costumeId), callback,
                                            &ICharactersOffline::Proc_ReqUserCostumeColor,
                                            static_cast<int32_t>(costumeId));
}
// Nothing in the account changes; the colours are for whoever waits for the answer.
void RecvAckUserCostumeColor(const std::shared_ptr<PktInfoUserCostumeColor>& colors) {
  RecvProtocolData(colors);
}

// --- Weapons

Request Send_ReqEquipWeaponChar(int64_t charuid, int32_t costumeColor, int32_t skinstateFlag,
                                int64_t mainWeaponUID, int64_t subWeaponUID, int32_t mainSkinTID,
                                int32_t subskinTID, const OnReceiveCallBack& callback) {
  PktInfoCharEquipWeapon weapons;
  const auto character = account().GetCharData(charuid);
  // The request has no costume parameter, so the flags are converted for the costume the character
  // wears now, or for id 0 if the character isn't held.
  weapons.skinColor_ =
      SkinColor(charuid, character ? character->EquipCostumeID : 0, costumeColor, skinstateFlag);
  // The main weapon comes first and the second one after it. The handler below unpacks them in
  // that order, so the two places must agree.
  weapons.wpns_ = {WeaponSlot(mainWeaponUID, mainSkinTID), WeaponSlot(subWeaponUID, subskinTID)};
  return Ask<Requests::ReqEquipWeaponChar>(weapons, callback, &ICharactersOffline::Proc_WeaponCharEquip,
                                           charuid, mainWeaponUID, subWeaponUID, mainSkinTID, subskinTID);
}
void RecvAckEquipWeaponChar(const std::shared_ptr<PktInfoCharEquipWeapon>& weapons) {
  const auto character = account().GetCharData(static_cast<int64_t>(weapons->skinColor_.cuid_));
  if (!character) return;
  const auto& [main, sub] = weapons->wpns_;
  character->EquipWeaponUID = static_cast<int64_t>(main.wpnUID_);
  character->EquipWeaponSkinTID = static_cast<int32_t>(main.wpnSkin_);
  character->EquipWeapon2UID = static_cast<int64_t>(sub.wpnUID_);
  character->EquipWeapon2SkinTID = static_cast<int32_t>(sub.wpnSkin_);
  character->SetPktSkinColorData(weapons->skinColor_);
  RecvProtocolData(weapons);
}

// --- Skills

Request Send_ReqApplySkillInChar(int64_t charuid, const Requests::Ids& skills,
                                 const OnReceiveCallBack& callback) {
  // Checked before LoggedTutorialStep, so a request that isn't sent logs no step either. The
  // caller gets an empty Request.
  if (IsProtocolData()) return {};
  PktInfoCharSlotSkill slots;
  slots.cuid_ = static_cast<uint64_t>(charuid);
  slots.tutoVal_ = LoggedTutorialStep();
  // Copies no more than the packet has room for: skills beyond that are dropped from it, and with
  // fewer the last slots keep their initial value.
  std::copy_n(skills.begin(), std::min(skills.size(), slots.skilTIDs_.size()), slots.skilTIDs_.begin());
  return Ask<Requests::ReqApplySkillInChar>(slots, callback, &ICharactersOffline::Proc_CharSkillUpdate,
                                            charuid, skills);
}
void RecvAckApplySkillInChar(const std::shared_ptr<PktInfoCharSlotSkill>& skills) {
  const auto character = account().GetCharData(static_cast<int64_t>(skills->cuid_));
  if (!character) return;
  // Copies the whole array, unused slots included, so a skill that was taken out disappears.
  // EquipSkill must be at least as long as skilTIDs_.
  std::copy(skills->skilTIDs_.begin(), skills->skilTIDs_.end(), character->EquipSkill.begin());
  RecvProtocolData(skills);
}

Request Send_ReqLvUpSkill(int64_t charuid, int32_t skillid, const OnReceiveCallBack& callback) {
  if (IsProtocolData()) return {};
  PktInfoSkillLvUpReq skill;
  skill.cuid_ = static_cast<uint64_t>(charuid);
  skill.tutoVal_ = LoggedTutorialStep();
  skill.skillTID_ = static_cast<uint32_t>(skillid);
  return Ask<Requests::ReqLvUpSkill>(skill, callback, &ICharactersOffline::Proc_CharSkillPassiveLevelUp,
                                     charuid, skillid);
}
void RecvAckLvUpSkill(const std::shared_ptr<PktInfoSkillLvUp>& skill) {
  const auto character = account().GetCharData(static_cast<int64_t>(skill->cuid_));
  if (!character) return;
  account().UserData->SetGoods(eGOODSTYPE::GOLD, static_cast<int64_t>(skill->userGold_));
  // Points and gold are what remains after the payment, not the price.
  character->PassviePoint = static_cast<int32_t>(skill->skillPT_);
  const auto id = static_cast<int32_t>(skill->skillTID_);
  // One answer serves both a first lesson and a later level: a known skill gets the new level, and
  // an unknown one is added with it, so the list holds no second entry for an id.
  if (const auto learned = firstOf(character->PassvieList, &PassiveData::SkillID, id))
    learned->SkillLevel = skill->resultLv_;
  else
    character->PassvieList.push_back(std::make_shared<PassiveData>(id, skill->resultLv_));
  account().ApplyPktInfoMaterItem(skill->maters_);
  RecvProtocolData(skill);
}

Request Send_ReqLvUpUserSkill(int32_t awakenSkillTid, const OnReceiveCallBack& callback) {
  PktInfoUserSklLvUpReq skill;
  skill.tid_ = static_cast<uint32_t>(awakenSkillTid);
  return Ask<Requests::ReqLvUpUserSkill>(skill, callback, &ICharactersOffline::Proc_ReqLvUpUserSkill,
                                         awakenSkillTid);
}
// Goods, skill and materials are three separate parts of the answer, and each has to be applied.
void RecvAckLvUpUserSkill(const std::shared_ptr<PktInfoUserSklLvUpAck>& skill) {
  account().UserData->SetPktData(skill->goods_);
  account().UserData->SetPktData(*skill);
  account().ApplyPktInfoMaterItem(skill->maters_);
  RecvProtocolData(skill);
}

Request Send_ReqResetUserSkill(const OnReceiveCallBack& callback) {
  // The packet is empty because the reset names no single skill.
  return Ask<Requests::ReqResetUserSkill>({}, callback, &ICharactersOffline::Proc_ReqResetUserSkill);
}
void RecvAckResetUserSkill(const std::shared_ptr<PktInfoUserSklReset>& skills) {
  account().ApplyPktInfoMaterItemGoods(skills->consume_);
  // The answer brings the skill ids along, so the handler needn't work out what a reset leaves.
  account().UserData->SetPktData(skills->tids_);
  RecvProtocolData(skills);
}
