/*
 * Keeps the account's own figures: goods, tutorial progress, login events, the lobby's characters,
 * the arena record, buffs and monthly fees. Each overload of SetPktData takes over one kind of
 * packet, and Persist saves and loads a part of the fields. Single goods are reached through
 * slotOf, which turns away kinds that aren't counted. The lobby's places are always emptied first
 * and then filled one by one, with the first place and MainCharUID set together. Buffs and monthly
 * fees can be replaced as a whole or merged by table id.
 */
#include "state/records/user.h"

#include "core/CurrentGameConfig.h"
#include "core/util/capped.h"
#include "state/GameInfo.h"
#include "state/KeyIndex.h"
#include "state/times.h"

using GameSupport::GetLocalTime;
using GameSupport::GetLocalTimeByServerTime;

namespace {

// Only the first of the kinds of goods are counted.
template <class List>
auto slotOf(List& goods, eGOODSTYPE type) -> decltype(&goods[0]) {
  // Null for a kind beyond the array. A negative one would become a huge index in the cast and
  // fail the same test.
  const auto index = static_cast<size_t>(type);
  return index < goods.size() ? &goods[index] : nullptr;
}

// The mask keeps the shift defined, so flag 33 means bit 1; the unsigned 1 allows bit 31 as well.
uint32_t tutorialBit(int32_t flag) { return uint32_t{1} << (flag & 31); }

}  // namespace

// -1 stands for a kind that isn't counted, as opposed to 0 for having none.
int64_t UserData::GetGoods(eGOODSTYPE type) const {
  const int64_t* amount = slotOf(Goods, type);
  return amount ? *amount : -1;
}

void UserData::SetGoods(eGOODSTYPE type, int64_t num) {
  if (int64_t* amount = slotOf(Goods, type)) *amount = num;
}

bool UserData::IsGoods(eGOODSTYPE type, int64_t num) const {
  const int64_t* amount = slotOf(Goods, type);
  // Asks for the slot itself and not GetGoods, whose -1 for an uncounted kind would pass as an
  // amount.
  return amount && *amount >= num;
}

// For an uncounted kind the sum starts from -1, but SetGoods throws it away.
void UserData::AddGoods(eGOODSTYPE type, int64_t num) { SetGoods(type, cappedSum(GetGoods(type), num)); }

void UserData::SubGoods(eGOODSTYPE type, int64_t num) {
  SetGoods(type, cappedDifference(GetGoods(type), num));
  // HardCash is lowered by the full amount along with CASH, but not below 0: with 100 CASH and 30
  // HardCash, spending 20 leaves 80 and 10, spending 50 leaves 50 and 0.
  if (type == eGOODSTYPE::CASH) HardCash = std::max<int64_t>(0, cappedDifference(HardCash, num));
}

// ticketNum is the new total, not a gain. The time comes in server time and is stored as local
// time.
void UserData::UpdateAP(int64_t ticketNum, DateTime nextServerTime) {
  SetGoods(eGOODSTYPE::AP, ticketNum);
  APRemainTime = GetLocalTimeByServerTime(nextServerTime);
}

void UserData::UpdateBP(int64_t ticketNum, DateTime nextServerTime) {
  SetGoods(eGOODSTYPE::BP, ticketNum);
  BPRemainTime = GetLocalTimeByServerTime(nextServerTime);
}

// Lowest byte first, whatever the machine's byte order: the state is at index 0 and the step at
// index 1, as SetTutorial packs them.
std::array<uint8_t, 4> UserData::GetTutorialByte() const {
  const auto bytes = static_cast<uint32_t>(TutorialNum);
  return {static_cast<uint8_t>(bytes), static_cast<uint8_t>(bytes >> 8), static_cast<uint8_t>(bytes >> 16),
          static_cast<uint8_t>(bytes >> 24)};
}

// State 3 and step 2 give 3 + 512 = 515, which GetTutorialByte splits into 3, 2, 0, 0. Both are
// cut to 8 bits, and the two upper bytes become 0.
void UserData::SetTutorial(int32_t state, int32_t step) { TutorialNum = (state & 255) + 256 * (step & 255); }

// The flags are the low half of the field, and keep its sign.
void UserData::DoOnTutorialFlag(int32_t flag) {
  // The way through int32_t fills the upper half with copies of bit 31: switching on flag 31 in an
  // empty field gives -2147483648, not 2147483648.
  TutorialFlag = static_cast<int32_t>(static_cast<uint32_t>(TutorialFlag) | tutorialBit(flag));
}
void UserData::DoOffTutorialFlag(int32_t flag) {
  TutorialFlag = static_cast<int32_t>(static_cast<uint32_t>(TutorialFlag) & ~tutorialBit(flag));
}
bool UserData::IsOnTutorialFlag(int32_t flag) const {
  // Looks at the low 32 bits only, so the sign in the upper half doesn't matter.
  return (static_cast<uint32_t>(TutorialFlag) & tutorialBit(flag)) != 0;
}

bool UserData::HasLoginEvent() const { return !ListLoginEventInfo.empty(); }

bool UserData::HasAwakenSkill() const {
  // An entry in the list isn't enough; a skill at level 0 doesn't count as had.
  return std::any_of(ListAwakenSkillData.begin(), ListAwakenSkillData.end(),
                     [](const Shared<AwakenSkillInfo>& skill) { return skill->Level > 0; });
}

// Counts from 0, while the numbers PlaceLobbyBgChar takes count from 1. Asking for uid 0 finds the
// first free place.
int32_t UserData::GetLobbyBgCharSlotIndex(int64_t uid) const {
  const auto place = std::find(ArrLobbyBgCharUid.begin(), ArrLobbyBgCharUid.end(), uid);
  return place == ArrLobbyBgCharUid.end() ? -1 : static_cast<int32_t>(place - ArrLobbyBgCharUid.begin());
}

void UserData::SetPktData(const PktInfoUser& user) {
  UUID = static_cast<int64_t>(user.uuid_);
  NickName = user.nickName_;
  UserWord = user.comment_;
  HardCash = static_cast<int64_t>(user.hardCash_);
  Level = user.expLv_.lv_;
  Exp = static_cast<int32_t>(user.expLv_.exp_);
  RoomThemeSlot = static_cast<int32_t>(user.roomSlotNum_);
  APRemainTime = GetLocalTime(user.ticketRemainTM_);
  BPRemainTime = GetLocalTime(user.BPNextTM_);
  UserMarkID = static_cast<int32_t>(user.markID_);
  UserLobbyThemeID = static_cast<int32_t>(user.lobbyThemeID_);
  ItemSlotCnt = user.itemSlotCnt_;
  TutorialNum = static_cast<int32_t>(user.tutoValue_);
  TutorialFlag = static_cast<int64_t>(user.tutoFlag_);
  LoginBonusGroupID = static_cast<int32_t>(user.loginGroupID_);
  LoginBonusGroupCnt = user.loginGroupCnt_;
  // Both get the same moment, and it isn't turned into local time as the others here are.
  PrevLoginTime = LoginBonusRecentDate = user.lastLoginBonusTM_.GetTime();
  LoginTotalCount = user.totalLoginCnt_;
  LoginContinuityCount = user.continueLoginCnt_;
  NextFrientPointGiveTime = GetLocalTime(user.nextFriPTGiveTM_);
  CardFormationID = static_cast<int32_t>(user.cardFrmtID_);
  AccountCodeReward = user.accountCodeReward_;
  AccountLinkReward = user.accountLinkReward_;
  ShowPkgPopup = user.pkgShow_ != 0;
  DyeingCostumeId = user.dyeingCostumeID_;
  // This record says nothing of the places in the lobby, so a packet with the characters has to be
  // applied after it. MainCharUID stays as it was.
  ClearLobbyBgChars();
}

void UserData::SetPktData(const PktInfoGoodsAll& goods) {
  // Copied by position, without slotOf; Goods has to be at least as long as the packet's array.
  std::copy(goods.goodsValues_.begin(), goods.goodsValues_.end(), Goods.begin());
}

void UserData::SetPktData(const PktInfoGoods& goods) {
  // The values are new totals, and kinds the packet doesn't name keep theirs.
  for (const PktInfoGoods::Piece& piece : goods.infos_)
    SetGoods(piece.type_, static_cast<int64_t>(piece.value_));
  // Without the flag the packet has no word on HardCash, and the old value stays.
  if (goods.hardCashFlag_) HardCash = static_cast<int64_t>(goods.nowHardCash_);
}

void UserData::SetPktData(const PktInfoUserSklLvUpAck& skill) {
  const auto tableId = static_cast<int32_t>(skill.tid_);
  // A skill learned just now and one that rose a level take the same way: the entry is found or
  // made, then written whole.
  firstOrNew(ListAwakenSkillData, &AwakenSkillInfo::TableId, tableId) = {tableId, skill.resultLv_};
}

void UserData::SetPktData(const PktInfoTIDList& lostSkills) {
  removeEach(ListAwakenSkillData, &AwakenSkillInfo::TableId, lostSkills.tids_);
}

void UserData::ClearLobbyBgChars() {
  // Sets the length and empties every place at once. A negative count in the configuration is
  // taken as 0, since the cast would make it huge.
  ArrLobbyBgCharUid.assign(static_cast<size_t>(std::max(0, CurrentGameConfig().MaxLobbyBgCharCount)), 0);
}

void UserData::PlaceLobbyBgChar(int64_t uid, uint64_t number) {
  // 0 means that the character has no place in the lobby; the others count from 1, so number 2
  // goes to index 1.
  if (number == 0) return;
  if (int64_t* place = entryAt(ArrLobbyBgCharUid, static_cast<int64_t>(number) - 1, "The lobby's background"))
    *place = uid;
  // Done even if the list has no room for the first place.
  if (number == 1) MainCharUID = uid;
}

void UserData::SetPktData(const std::vector<PktInfoChar>& chars) {
  // Characters that lost their place come with number 0, which clears nothing, so the old places
  // have to go first.
  ClearLobbyBgChars();
  for (const PktInfoChar& character : chars)
    PlaceLobbyBgChar(static_cast<int64_t>(character.cuid_), character.selNum_);
}

bool UserData::SetPktData(const PktInfoUIDValue& chars) {
  ClearLobbyBgChars();
  for (const PktInfoUIDValue::Piece& piece : chars.infos_) {
    const auto uid = static_cast<int64_t>(piece.uid_);
    // The characters must be in the account before this packet. At the first unknown one it stops:
    // the places set so far stay, the rest are empty.
    if (!account().GetCharData(uid)) return false;
    PlaceLobbyBgChar(uid, piece.val_);
  }
  return true;
}

bool UserData::SetPktEvtLoginData(const PktInfoEvtLogin& events) {
  ListLoginEventInfo.clear();
  for (const PktInfoEvtLogin::Piece& event : events.infos_) {
    PktInfoTime end;
    end.time_ = event.endTM_;
    // The end is kept in the packet's own time, not turned into local time.
    ListLoginEventInfo.push_back({static_cast<int32_t>(event.tid_), event.rwds_, event.day_, end.GetTime()});
  }
  return true;
}

void UserData::Persist(Saved& saved) {
  saved("UserData_PlatformType", PlatformType);
  saved("UserData_PlatformID", PlatformID);
  saved("UserData_PID", PID);
  saved("UserData_NickName", NickName);
  saved("UserData_UUID", UUID);
  saved("UserData_MainCharUID", MainCharUID);
  saved("UserData_RoomThemeSlot", RoomThemeSlot);
  saved("UserData_Level", Level);
  saved("UserData_Exp", Exp);
  // The position in the array is part of the key, so reordering the kinds of goods would hand
  // saved amounts to other kinds.
  for (size_t i = 0; i < Goods.size(); ++i) saved("UserData_Goods", static_cast<int32_t>(i), Goods[i]);
  saved("UserData_HardCash", HardCash);
  saved("UserData_UserWord", UserWord);
  saved("UserData_UserMarkID", UserMarkID);
  saved("UserData_ItemSlotCnt", ItemSlotCnt);
  saved("UserData_LoginTotalCount", LoginTotalCount);
  saved("UserData_LoginContinuityCount", LoginContinuityCount);
  saved("UserData_TutorialNum", TutorialNum);
  saved("UserData_TutorialFlag", TutorialFlag);
  saved("UserData_LoginBonusGroupID", LoginBonusGroupID);
  saved("UserData_LoginBonusGroupCnt", LoginBonusGroupCnt);
  saved("UserData_LoginBonusRecentDate", LoginBonusRecentDate);
  saved("UserData_APRemainTime", APRemainTime);
  saved("UserData_BPRemainTime", BPRemainTime);
  saved("UserData_LastPlaySpecialModeTime", LastPlaySpecialModeTime);
  saved("UserData_NextPlaySpecialModeTableID", NextPlaySpecialModeTableID);
  saved("UserData_ArenaPrologueValue", ArenaPrologueValue);
  saved("UserData_CardFormationID", CardFormationID);
  saved.kept("UserData_UserLobbyThemeID", UserLobbyThemeID);  // accounts of before had the first one
  // The loop below goes by the list's length, so on loading the list must get its size from the
  // configuration first.
  if (saved.isLoading()) ClearLobbyBgChars();
  for (size_t i = 0; i < ArrLobbyBgCharUid.size(); ++i)
    saved("UserData_LobbyBgCharUid", static_cast<int32_t>(i), ArrLobbyBgCharUid[i]);
  // MainCharUID, loaded further up, wins over the saved first place, so the two agree after a
  // load.
  if (saved.isLoading() && !ArrLobbyBgCharUid.empty()) ArrLobbyBgCharUid[0] = MainCharUID;
}

void UserBattleData::SetPktData(const PktInfoUserArenaRec& record) {
  Now_Score = static_cast<int32_t>(record.nowScore_);
  Now_WinLoseCnt = record.nowWinLoseCnt_;
  Now_RewardDate = GetLocalTime(record.lastRewardTime_);
  Now_GradeId = static_cast<int32_t>(record.nowGradeID_);
  Now_PromotionWinCnt = record.promotionWinCnt_;
  Now_PromotionRemainCnt = record.promotionRemainCnt_;
  SR_BestScore = static_cast<int32_t>(record.sr_BestScore_);
  SR_BestWinningStreak = static_cast<int32_t>(record.sr_BestWinCnt_);
  SR_TotalCnt = static_cast<int32_t>(record.sr_TotalCnt_);
  SR_FirstWinCnt = static_cast<int32_t>(record.sr_FirstWinCnt_);
  SR_SecondWinCnt = static_cast<int32_t>(record.sr_SecondWinCnt_);
  SR_ThirdWinCnt = static_cast<int32_t>(record.sr_ThirdWinCnt_);
  SR_Rank = record.exSeasonRank_;
}

void UserBuffEffectData::SetUserBuffEffectData(const PktInfoEffect& buffs) {
  // The packet's two lists end up in one, those of bufs_ first.
  BuffEffectDataList.clear();
  for (const PktInfoEffect::Buff& buff : buffs.bufs_)
    BuffEffectDataList.emplace_back(std::make_shared<BuffEffectData>())->SetBuffEffectData(buff);
  for (const PktInfoEffect::BuffP& buff : buffs.bufSs_)
    BuffEffectDataList.emplace_back(std::make_shared<BuffEffectData>())->SetBuffEffectData(buff);
}

void UserBuffEffectData::UpdateUserBuffEffectData(const PktInfoEffect& buffs) {
  // One index serves both loops: an id that is in both lists ends up as one entry, with the data
  // of bufSs_. Buffs the packet doesn't name stay.
  KeyIndex<BuffEffectData, &BuffEffectData::BuffTableID> held;
  for (const PktInfoEffect::Buff& buff : buffs.bufs_)
    held.findOrNew(BuffEffectDataList, buff.tableID_).SetBuffEffectData(buff);
  for (const PktInfoEffect::BuffP& buff : buffs.bufSs_)
    held.findOrNew(BuffEffectDataList, buff.tableID_).SetBuffEffectData(buff);
}

void UserMonthlyData::SetUserMonthlyData(const PktInfoMonthlyFee& fees) {
  // Everything held goes, so a fee that is missing from this packet is gone; UpdateUserMonthlyData
  // keeps it.
  MonthlyDataList.clear();
  for (const PktInfoMonthlyFee::Piece& fee : fees.infos_)
    MonthlyDataList.emplace_back(std::make_shared<MonthlyData>())->SetMonthlyData(fee);
}

void UserMonthlyData::UpdateUserMonthlyData(const PktInfoMonthlyFee& fees) {
  KeyIndex<MonthlyData, &MonthlyData::MonthlyTableID> held;
  // A renewed fee keeps its record and only gets the new end time; an unknown id adds a record.
  for (const PktInfoMonthlyFee::Piece& fee : fees.infos_)
    held.findOrNew(MonthlyDataList, fee.tableID_).SetMonthlyData(fee);
}

Shared<MonthlyData> UserMonthlyData::GetMonthlyDataWithStoreID(int32_t tableID) const {
  // In spite of the method's name, the number is compared with the table id of the fee.
  return firstOf(MonthlyDataList, &MonthlyData::MonthlyTableID, tableID);
}
