/*
 * Turns the server's records of offers, gacha tabs, event boxes, banners and packages into the
 * state the client reads, and lists what of it is saved. The SetPktData methods overwrite field by
 * field and turn server times into local ones, except for StoreData, which holds the digits and
 * converts when asked. Rotating gachas and event boxes also have an update path that merges into
 * what is held. Each Persist runs the same calls for saving and loading, so its key names are the
 * format of the save, and the order matters where one loaded value is needed to find the next.
 */
#include "state/records/store.h"

#include "economy/event_boxes.h"
#include "state/GameInfo.h"
#include "state/KeyIndex.h"
#include "state/times.h"

using GameSupport::GetLocalTime;

namespace {

// The signed digits go back into the unsigned field of a PktInfoTime, so a stored moment is
// converted just as one fresh from a packet.
DateTime localTimeOf(int64_t digits) {
  PktInfoTime time;
  time.time_ = static_cast<uint64_t>(digits);
  return GetLocalTime(time);
}

}  // namespace

// --- The store

void StoreData::SetPktData(const PktInfoStoreSale::Piece& sale) {
  TableID = static_cast<int32_t>(sale.tableID_);
  // Stays in digits because it may be a count or a moment, and this record holds no LimitType to
  // tell which.
  TypeVal = static_cast<int64_t>(sale.typeVal_);
  ResetTime = static_cast<int64_t>(sale.resetTM_);
}
DateTime StoreData::GetTime() const { return localTimeOf(TypeVal); }
DateTime StoreData::GetResetTime() const { return localTimeOf(ResetTime); }

void StoreData::Persist(Saved& saved, int32_t n) {
  saved("StoreData_TableID_", n, TableID);
  saved("StoreData_TypeVal_", n, TypeVal);
  // Numbers are cut to 32 bits, which no time fits into.
  for (const auto& [key, digits] :
       {std::pair("StoreData_Until_", &TypeVal), {"StoreData_Reset_", &ResetTime}}) {
    // The text starts from the present digits, so one call serves both directions.
    std::string text = toText(*digits);
    saved(key, n, text);
    // A text that is no number leaves the field as it was.
    if (saved.isLoading()) *digits = parseInt64(text).value_or(*digits);
  }
}

void StoreSaleData::SetPktData(const PktInfoTblSvrStoreSale::Piece& sale) {
  TableID = static_cast<int32_t>(sale.TableID);
  LimitValue = static_cast<int32_t>(sale.LimitValue);
  DiscountRate = sale.DiscountRate;
  LimitType = sale.LimitType;
}

void StoreSaleData::Persist(Saved& saved, int32_t n) {
  saved("StoreSaleData_TableID_", n, TableID);
  saved("StoreSaleData_LimitValue_", n, LimitValue);
  saved("StoreSaleData_DiscountRate_", n, DiscountRate);
  saved("StoreSaleData_LimitType_", n, LimitType);
}

// --- The gacha

void GachaCategoryData::SetPktData(const PktInfoTblSvrGuerrillaStore::Piece& category) {
  StartDate = GetLocalTime(category.StartDate);
  EndDate = GetLocalTime(category.EndDate);
  StoreID1 = static_cast<int32_t>(category.StoreID1);
  StoreID2 = static_cast<int32_t>(category.StoreID2);
  StoreID3 = static_cast<int32_t>(category.StoreID3);
  StoreID4 = static_cast<int32_t>(category.StoreID4);
  Type = category.Type.GetStr();
  Text = static_cast<int32_t>(category.Text);
  Name = static_cast<int32_t>(category.Name);
  Desc = static_cast<int32_t>(category.Desc);
  UrlBtnImage = category.UrlBtnImage.GetStr();
  UrlBGImage = category.UrlBGImage.GetStr();
  UrlAddImage = category.UrlAddImage.GetStr();
  Value1 = category.Val1.GetStr();
  // "1,0,1" gives true, false, true. Flags beyond the third are ignored, and pictures without a
  // flag keep their old value.
  const std::vector<std::string> flags = split(category.Local.GetStr(), ',');
  for (size_t i = 0; i < std::min(flags.size(), Localize.size()); ++i)
    Localize[i] = parseInt32(flags[i]) == 1;
}

// UrlAddImage, Value1 and Localize aren't among the saved fields; they come from SetPktData alone.
void GachaCategoryData::Persist(Saved& saved, int32_t n) {
  saved("GachaCategoryData_Type_", n, Type);
  saved("GachaCategoryData_Text_", n, Text);
  saved("GachaCategoryData_StoreID1_", n, StoreID1);
  saved("GachaCategoryData_StoreID2_", n, StoreID2);
  saved("GachaCategoryData_StoreID3_", n, StoreID3);
  saved("GachaCategoryData_StoreID4_", n, StoreID4);
  saved("GachaCategoryData_Name_", n, Name);
  saved("GachaCategoryData_Desc_", n, Desc);
  saved("GachaCategoryData_UrlBtnImage_", n, UrlBtnImage);
  saved("GachaCategoryData_UrlBGImage_", n, UrlBGImage);
  saved("GachaCategoryData_StartDate_", n, StartDate);
  saved("GachaCategoryData_EndDate_", n, EndDate);
}

void RotationGachaData::Piece::UpdatePiece(const PktInfoComTimeAndTID::Piece& entry) {
  Time = GetLocalTime(entry.tm_);
  // The table id, and the key by which UpdatePktData finds the piece again.
  RemainCount = static_cast<int32_t>(entry.tid_);
}

void RotationGachaData::SetPktData(const PktInfoComTimeAndTID& gachas) {
  refill(Infos, gachas.infos_);
  // Gachas that were already over when the packet came are dropped at once.
  ResetPktData();
}

// Pieces the packet doesn't name stay, and nothing that is over is dropped here; that waits for
// ResetPktData.
void RotationGachaData::UpdatePktData(const PktInfoComTimeAndTID& gachas) {
  KeyIndex<Piece, &Piece::RemainCount> held;
  for (const PktInfoComTimeAndTID::Piece& entry : gachas.infos_)
    held.findOrNew(Infos, static_cast<int32_t>(entry.tid_)).UpdatePiece(entry);
}

void RotationGachaData::ResetPktData() {
  // Read once, so that all pieces are measured against the same moment. A piece that ends exactly
  // now counts as over.
  const DateTime now = account().GetNetworkTime();
  std::erase_if(Infos, [now](const Shared<Piece>& piece) { return piece->Time <= now; });
}

// --- Events

EventSetData::EventSetData(int32_t tableid, int32_t step, int32_t count) { SetEvent(tableid, step, count); }

// The one place that looks up TableData. Changing TableID alone would leave the row of the former
// event, which is why Persist comes through here after loading. The row may be null.
void EventSetData::SetEvent(int32_t tableid, int32_t step, int32_t count) {
  TableID = tableid;
  RewardStep = step;
  Count = count;
  TableData = Rows().FindEventSet(TableID);
}

void EventSetData::SetPktData(const PktInfoEventReward::Piece& reward) {
  SetEvent(static_cast<int32_t>(reward.tableID_), reward.step_, static_cast<int32_t>(reward.value_));
  RewardItemCount.assign(reward.cnts_.begin(), reward.cnts_.end());
}

// Only the part both lists have is copied: with 5 rewards held and 8 sent, the first 5 are taken;
// with 3 sent, the last 2 keep their counts. An empty list stays empty, so SetPktData or a load
// has to come first.
void EventSetData::UpdatePktData(const PktInfoEventReward::Piece& reward) {
  SetEvent(static_cast<int32_t>(reward.tableID_), reward.step_, static_cast<int32_t>(reward.value_));
  const size_t count = std::min(RewardItemCount.size(), reward.cnts_.size());
  std::copy_n(reward.cnts_.begin(), count, RewardItemCount.begin());
}

void EventSetData::Persist(Saved& saved, int32_t n) {
  saved("EventSetData_TableID_", n, TableID);
  // On loading, the step and the count get a starting value before they are read. The step goes
  // first because the count's is derived from it.
  if (saved.isLoading()) RewardStep = 1;
  saved.kept("EventSetData_RewardStep_", n, RewardStep);
  // A box at step 3 was reset twice: 3 - 1 = 2. A step of 0 or less gives 0.
  if (saved.isLoading()) Count = std::max(RewardStep, 1) - 1;
  saved.kept("EventSetData_Count_", n, Count);

  auto length = static_cast<int32_t>(RewardItemCount.size());
  if (saved.isLoading()) {
    // Needs the loaded id and step. The full box then gives the list its length and each reward a
    // starting count, over which the loop below reads the saved ones. Without a row the list stays
    // as it was.
    SetEvent(TableID, RewardStep, Count);
    if (TableData) RewardItemCount = economy::FullBox(Rows(), *TableData, RewardStep);
  } else {
    // Written only; a load takes the length from the table.
    saved("EventSetData_ItemCount_", n, length);
  }
  const std::string key = fillIn("EventSetData_ItemCount_{0}_", n);
  for (int32_t i = 0; i < std::ssize(RewardItemCount); ++i) saved.kept(key, i, RewardItemCount[i]);
  if (!saved.isLoading()) settings::flush();
}

// --- Banners

void BannerData::SetPktData(const PktInfoTblSvrBanner::Piece& banner) {
  StartDate = GetLocalTime(banner.StartDate);
  EndDate = GetLocalTime(banner.EndDate);
  BannerType = banner.Type;
  BannerTypeValue = static_cast<int32_t>(banner.TypeValue);
  UrlImage = banner.URL.GetStr();
  UrlAddImage1 = banner.URL_Add1.GetStr();
  UrlAddImage2 = banner.URL_Add2.GetStr();
  Name = static_cast<int32_t>(banner.Name);
  Desc = static_cast<int32_t>(banner.Desc);
  FunctionType = banner.FuncTP.GetStr();
  FunctionValue1 = banner.FuncVal1.GetStr();
  FunctionValue2 = banner.FuncVal2.GetStr();
  // Without any text the flags stay as they are. Otherwise only an exact "1" sets one, compared as
  // text and not as a number.
  if (const std::string local = banner.Local.GetStr(); !local.empty()) {
    const std::vector<std::string> flags = split(local, ',');
    for (size_t i = 0; i < std::min(flags.size(), Localizes.size()); ++i) Localizes[i] = flags[i] == "1";
  }
  // Each number names a bit: "1,3" gives 2 | 8 = 10, Limit and Event together. What isn't a number
  // is skipped, and the mask keeps the shift within 0 to 31, so 33 would count as 1.
  uint32_t badges = 0;
  for (const std::string& badge : split(banner.FuncVal3.GetStr(), ','))
    if (const auto bit = parseInt32(badge)) badges |= 1u << (*bit & 31);
  FuntionValue3 = static_cast<eBannerFuntionValue3Flag>(badges);
}

// The type, its value, the additional pictures, the language flags and the badges aren't saved;
// they come from SetPktData alone.
void BannerData::Persist(Saved& saved, int32_t n) {
  saved("BannerData_UrlImage_", n, UrlImage);
  saved("BannerData_Name_", n, Name);
  saved("BannerData_Desc_", n, Desc);
  saved("BannerData_FunctionType_", n, FunctionType);
  saved("BannerData_FunctionValue1_", n, FunctionValue1);
  saved("BannerData_FunctionValue2_", n, FunctionValue2);
  saved("BannerData_StartDate_", n, StartDate);
  saved("BannerData_EndDate_", n, EndDate);
}

// --- Packages and plans

UnexpectedPackageData::UnexpectedPackageData(const PktInfoUnexpectedPackage::Piece& piece, bool isAdd)
    : TableId(static_cast<int32_t>(piece.tableID_)) {
  UpdateData(piece, isAdd);
}

// Replaces everything but TableId, which only the constructor takes from a piece; the caller has
// to pass the piece of the same package.
void UnexpectedPackageData::UpdateData(const PktInfoUnexpectedPackage::Piece& piece, bool isAdd) {
  EndTime = GetLocalTime(piece.endTime_);
  RepeatCount = piece.repeatCount_;
  RewardBitFlag = piece.rewardBitFlag_;
  IsPurchase = piece.isPurchase_;
  IsAdd = isAdd;
}

void MonthlyData::SetMonthlyData(const PktInfoMonthlyFee::Piece& fee) {
  MonthlyEndTime = GetLocalTime(fee.endTM_);
  // Also the key by which UserMonthlyData finds this record, so a newly made one gets its key
  // here.
  MonthlyTableID = fee.tableID_;
}
