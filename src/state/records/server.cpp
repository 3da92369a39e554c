/*
 * Takes in what the server announces, the mails and the rewards. Announcements are replaced list
 * by list with each packet, never merged, and the options of secret quests come in a packet of
 * their own. Mails are converted once, when the packet arrives, and saved in that converted form.
 * A reward works out its grade from the tables as it is constructed.
 */
#include "state/records/server.h"

#include "state/GameInfo.h"
#include "state/times.h"

// --- The server

SecretQuestOptionData::SecretQuestOptionData(const PktInfoSecretQuestOpt::Piece& option)
    : GroupId(static_cast<int32_t>(option.groupID_)), LevelId(option.lvNo_), BoSetId(option.boSet_) {}

void ServerData::SetPktData(const PktInfoUserReflash& tables) {
  SetDayRemainTime();
  refill(GuerrillaCampList, tables.campaign_.infos_);
  refill(GachaCategoryList, tables.store_.infos_);
  refill(StoreSaleList, tables.sale_.infos_);
  refill(BannerList, tables.banner_.infos_);
  refill(GuerrillaMissionList, tables.mission_.infos_);
}

// Takes the day of the last login bonus, without its time, and adds one: 14:30 on one day gives
// 0:00 of the next. The account's UserData must exist by then.
void ServerData::SetDayRemainTime() {
  DayRemainTime = account().UserData->LoginBonusRecentDate.date().addDays(1);
}

void ServerData::SetPktSecretQuestData(const PktInfoSecretQuestOpt& options) {
  refill(SecretQuestOptionList, options.infos_);
}

// Only the version and these five lists are saved; times, the arena's state and secret quest
// options have to be set again after loading.
void ServerData::Persist(Saved& saved) {
  saved("ServerData_Version", Version);
  saved.list("ServerData_GuerrillaCampCount", GuerrillaCampList);
  saved.list("ServerData_GuerrillaMissionCount", GuerrillaMissionList);
  saved.list("ServerData_GachaCategoryCount", GachaCategoryList);
  saved.list("ServerData_StoreSaleCount", StoreSaleList);
  saved.list("ServerData_BannerCount", BannerList);
}

// --- Mails

void MailData::SetPktData(const PktInfoMail::Piece& mail) {
  MailUID = mail.mailUID_;
  MailType = static_cast<eMailType>(mail.typeID_);
  // An empty value becomes "0", so a packet never leaves the field empty.
  MailTypeValue = mail.typeValue_.empty() ? "0" : mail.typeValue_;
  RemainTime = GameSupport::GetLocalTime(mail.endTime_);
  ProductIndex = mail.productInfo_.index_;
  ProductType = toNumber(mail.productInfo_.type_);
  ProductValue = mail.productInfo_.value_;
}

void MailData::Persist(Saved& saved, int32_t n) {
  saved("MailData_MailUID_", n, MailUID);
  saved("MailData_ProductType_", n, ProductType);
  saved("MailData_ProductIndex_", n, ProductIndex);
  saved("MailData_ProductValue_", n, ProductValue);
  // This is local time already and must not be converted again on loading.
  saved("MailData_RemainTime_", n, RemainTime);
  saved("MailData_MailType_", n, MailType);
  saved("MailData_MailTypeValue_", n, MailTypeValue);
}

// --- Rewards

RewardData::RewardData(int32_t type, int32_t index, int32_t value) : Type(type), Index(index), Value(value) {
  // Has to come after Type and Index are set, since it reads both.
  SetGrade();
}

RewardData::RewardData(int64_t uid, int32_t type, int32_t index, int32_t value, bool changeGrade,
                       bool monthGrade, bool favorGrade)
    : RewardData(type, index, value) {
  UID = uid;
  ChangeGrade = changeGrade;
  MonthGrade = monthGrade;
  FavorGrade = favorGrade;
}

// Without a row, or for a type not listed here, eGrade keeps its value: GRADE_NONE in a new
// reward, but the former grade if Type or Index was changed later.
void RewardData::SetGrade() {
  const auto takeFrom = [this](const auto* row) {
    if (row) eGrade = static_cast<eGRADE>(row->Grade);
  };
  switch (static_cast<eREWARDTYPE>(Type)) {
    case eREWARDTYPE::WEAPON: return takeFrom(Rows().FindWeapon(Index));
    case eREWARDTYPE::GEM: return takeFrom(Rows().FindGem(Index));
    case eREWARDTYPE::CARD: return takeFrom(Rows().FindCard(Index));
    case eREWARDTYPE::COSTUME: return takeFrom(Rows().FindCostume(Index));
    case eREWARDTYPE::ITEM: return takeFrom(Rows().FindItem(Index));
    // Lobby themes get a fixed grade, with no look at a table.
    case eREWARDTYPE::LOBBYTHEME: eGrade = eGRADE::GRADE_N; return;
    default: return;
  }
}
