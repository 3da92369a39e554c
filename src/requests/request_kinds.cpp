/*
 * Defines the Kind constant of each message in the three C2S lists by expanding one macro over
 * them. A Kind's Send and Log both turn queued ProtocolData back into the message's typed value
 * through ValueOf; Send then calls the NETStatic facade, and Log writes an analytics event. Gate,
 * IsAnswered and IsDoneOffline come from templates with a default, and specializations name the
 * exceptions. All specializations must stand before the lists at the end, since the expansion
 * there uses them. Events look up table ids in the account as it is when Log runs.
 */
#include "requests/request_kinds.h"

#include "core/platform/Analytics.h"
#include "net/rmi/NETStatic.h"
#include "state/GameInfo.h"

using namespace Requests;

namespace {

// --- Table ids for events: -1 for what the account doesn't hold

template <class Record>
int32_t TableID(const SharedList<Record>& list, int64_t Record::*key, uint64_t uid) {
  // Requests carry unique ids unsigned while the account's records keep them signed, so the id is
  // cast back before it is compared.
  const Shared<Record> held = firstOf(list, key, static_cast<int64_t>(uid));
  return held ? held->TableID : -1;
}
int32_t CharTID(uint64_t uid) { return TableID(account().CharList, &CharData::CUID, uid); }
int32_t CardTID(uint64_t uid) { return TableID(account().CardList, &CardData::CardUID, uid); }
int32_t GemTID(uint64_t uid) { return TableID(account().GemList, &GemData::GemUID, uid); }
int32_t WeaponTID(uint64_t uid) { return TableID(account().WeaponList, &WeaponData::WeaponUID, uid); }

// --- Events

void LogEvent(const std::string& name, const std::vector<Analytics::Parameter>& parameters = {}) {
  Analytics::Instance().LogEvent(name, parameters);
}
std::string Flag(bool value) { return value ? "True" : "False"; }

// Does nothing, so a message without an EVENT below is simply not logged. R can't be deduced from
// the argument and must be named in the call, which also keeps apart requests whose Value is the
// same plain integer type.
template <class R>
void Log(const typename R::Value&) {}

// Opens a full specialization of Log, and the braces after it are its body. The parameter r is the
// request's value: a record, or the bare number for requests that carry just one.
#define EVENT(Request) \
  template <>          \
  void Log<Request>([[maybe_unused]] const Request::Value& r)

EVENT(ReqAccountSetPassword) { LogEvent("AccountSetPassword"); }
EVENT(ReqLinkAccountList) { LogEvent("LinkAccountList"); }
EVENT(ReqAddLinkAccountAuth) { LogEvent("AddLinkAccountAuth", {{"LinkAccountType", enumName(r.type_)}}); }
EVENT(ReqPushNotifiTokenSet) { LogEvent("PushNotifiTokenSet"); }
EVENT(ReqReflashLoginBonus) { LogEvent("ReflashLoginBonus"); }
// One event for each group; an empty list logs nothing.
EVENT(ReqRewardTakeAchieve) {
  for (const uint32_t group : r.tids_) LogEvent("RewardTakeAchieve", {{"GroupID", group}});
}
// The indices are raw bytes, turned into the enum so that its name is logged. The braces compile
// only while the enum's underlying type can hold each byte without narrowing.
EVENT(ReqRewardDailyMission) {
  for (const uint8_t index : r.idxs_.idxs_.vals_)
    LogEvent("RewardDailyMission",
             {{"DailyMissionIndex", enumName(PktInfoMission::Daily::Piece::ENUM{index})}});
}
EVENT(ReqRewardWeekMission) {
  for (const uint8_t index : r.idxs_.vals_)
    LogEvent("RewardWeekMission", {{"WeekMissionIndex", enumName(PktInfoMission::Weekly::ENUM{index})}});
}
EVENT(ReqRewardGllaMission) {
  for (const uint32_t group : r.groupIDs_.tids_)
    LogEvent("ReqRewardGllaMission", {{"GllaMissionGroupID", group}});
}
EVENT(ReqEventRewardReset) { LogEvent("EventRewardReset", {{"EventTableID", r}}); }
EVENT(ReqEventRewardTake) {
  LogEvent("EventRewardTake",
           {{"EventTableID", r.eventID_}, {"EventRewardCount", r.cnt_}, {"EventResetStep", r.step_}});
}
// Flags of 0 log nothing. Others go out as the whole value: 8 is logged as 8, not as bit 3.
EVENT(ReqSetTutorialFlag) {
  if (r != 0) LogEvent("TutorialFlag", {{"FlagIndex", static_cast<int64_t>(r)}});
}

// Only the first character, the main one, is logged. The check for an empty list comes first
// because r.uids_[0] needs an element.
EVENT(ReqChangeMainChar) {
  LogEvent("ChangeMainChar", {{"CharTableID", r.uids_.empty() ? -1 : CharTID(r.uids_[0])}});
}
EVENT(ReqGradeUpChar) { LogEvent("GradeUpChar", {{"CharTableID", CharTID(r)}}); }
EVENT(ReqSetMainCostumeChar) {
  LogEvent("SetMainCostumeChar", {{"CostumeID", r.costumeTID_},
                                  {"Costumecolor", r.skinColor_.costumeClr_},
                                  {"Costumeflag", r.skinColor_.skinStateFlag_}});
}
// Reads just the first weapon, so the list must have one; a second weapon isn't mentioned in the
// event.
EVENT(ReqEquipWeaponChar) { LogEvent("EquipWeaponChar", {{"WeaponTableID", WeaponTID(r.wpns_[0].wpnUID_)}}); }
// Each skill adds a parameter under the same name, so three skills give three SkillTableID entries
// in one event. With no skills the event still goes out, without parameters.
EVENT(ReqApplySkillInChar) {
  std::vector<Analytics::Parameter> skills;
  for (const uint32_t skill : r.skilTIDs_) skills.push_back({"SkillTableID", skill});
  LogEvent("ApplySkillInChar", skills);
}
EVENT(ReqLvUpSkill) { LogEvent("LvUpSkill", {{"SkillTableID", r.skillTID_}}); }
EVENT(ReqLvUpUserSkill) { LogEvent("LvUpUserSkill", {{"SkillTableID", r.tid_}}); }
EVENT(ReqResetUserSkill) { LogEvent("ReqResetUserSkill"); }

EVENT(ReqStageStart) {
  LogEvent("StageStart", {{"CharTableID", CharTID(r.cuid_)},
                          {"StageID", r.stageTID_},
                          {"TicketMultiple", r.ticketMultipleIdx_}});
}
// The event counts missions from 1 and the record from 0, so Mission1 is mission0_ and Mission3 is
// mission2_.
EVENT(ReqStageEnd) {
  LogEvent("StageEnd", {{"ClearTime", r.clearTime_Ms},
                        {"GoldCount", r.dropGoldItemCnt_},
                        {"TakeBoxCount", r.nTakeBoxCnt_},
                        {"Mission1", Flag(r.mission0_)},
                        {"Mission2", Flag(r.mission1_)},
                        {"Mission3", Flag(r.mission2_)}});
}
EVENT(ReqStageEndFail) { LogEvent("StageEndFail", {{"PlayTIme", r.playTime_Ms_}}); }
EVENT(ReqBookNewConfirm) {
  LogEvent("BookNewConfirm", {{"CardBookTableID", r.bookTID_}, {"CardBookType", enumName(r.bookGroup_)}});
}
EVENT(ReqTimeAtkRankingList) { LogEvent("TimeAtkRankingList"); }
EVENT(ReqTimeAtkRankerDetail) { LogEvent("TimeAtkRankerDetail", {{"StageID", r.stageID_}}); }

EVENT(ReqUserMarkList) { LogEvent("UserMarkList"); }
EVENT(ReqUserSetMark) { LogEvent("UserSetMark", {{"Mark", r}}); }
EVENT(ReqUserSetName) { LogEvent("UserSetName"); }
EVENT(ReqUserSetCommentMsg) { LogEvent("UserSetCommentMsg"); }
EVENT(ReqUserPkgShowOff) { LogEvent("UserPkgShowOff"); }

EVENT(ReqFacilityUpgrade) { LogEvent("FacilityUpgrade", {{"FacilityTableID", r}}); }
// What operationValue_ means depends on the facility's EffectType: a character's unique id, a
// weapon's, or a combine group. For example, with FAC_WEAPON_EXP and the unique id of a held
// weapon whose TableID is 305, the event carries WeaponTableID 305.
EVENT(ReqFacilityOperation) {
  const auto facility =
      firstOf(account().FacilityList, &FacilityData::TableID, static_cast<int32_t>(r.facilityTID_));
  // Without the facility or its table row the effect is unknown and the value can't be
  // interpreted, so nothing is logged.
  if (!facility || !facility->TableData) return;
  const std::string& effect = facility->TableData->EffectType;
  std::vector<Analytics::Parameter> parameters{{"FacilityTableID", r.facilityTID_}};
  if (effect == "FAC_CHAR_EXP" || effect == "FAC_CHAR_SP") {
    parameters.push_back({"CharTableID", CharTID(r.operationValue_)});
  } else if (effect == "FAC_WEAPON_EXP") {
    parameters.push_back({"WeaponTableID", WeaponTID(r.operationValue_)});
  } else if (effect == "FAC_ITEM_COMBINE") {
    // This value is a group id already, not a unique id, so it goes out without a lookup in the
    // account.
    parameters.push_back({"ItemCombineGroupID", static_cast<int64_t>(r.operationValue_)});
    parameters.push_back({"ItemCombineCount", r.operationCnt_});
  } else {
    // Any other effect drops the event altogether, even the facility's id collected above. A new
    // effect needs its own branch to be logged.
    return;
  }
  LogEvent("FacilityOperation", parameters);
}
EVENT(ReqFacilityOperationConfirm) {
  LogEvent("FacilityComplete", {{"FacilityTableID", r.facilityTID_},
                                {"FacilityClearOperValFlag", Flag(r.clearOperValFlag_)},
                                {"FacilityImmediatelyItemTID", r.consumeVal_}});
}
EVENT(ReqSetMainRoomTheme) { LogEvent("SetMainRoomTheme", {{"RoomThemeIndex", r}}); }
EVENT(ReqRoomPurchase) { LogEvent("RoomPurchase", {{"StoreRoomID", r}}); }
EVENT(ReqRoomThemeSlotDetailInfo) { LogEvent("RoomThemeSlotDetailInfo", {{"RoomThemeIndex", r}}); }
EVENT(ReqRoomThemeSlotSave) { LogEvent("RoomThemeSlotSave"); }
EVENT(ReqStorePurchase) { LogEvent("Purchase", {{"StoreTableID", r.storeID_}}); }

EVENT(ReqAddItemSlot) { LogEvent("AddItemSlot"); }
// posValue_ is taken for a character's unique id here; a value that matches no held character is
// logged as -1.
EVENT(ReqApplyPosCard) {
  LogEvent("ApplyPosCard", {{"CharTableID", CharTID(r.posValue_)},
                            {"CardTableID", CardTID(r.cardUID_)},
                            {"CardSlotNum", r.slotNum_}});
}
EVENT(ReqApplyOutPosCard) { LogEvent("ApplyOutPosCard", {{"CardTableID", CardTID(r)}}); }
EVENT(ReqSellCard) { LogEvent("SellCardList"); }
// One event for each card, with the lock state that is asked for. The lock requests of gems and
// weapons below log a bare name instead.
EVENT(ReqSetLockCard) {
  for (const PktInfoCardLock::Piece& card : r.infos_)
    LogEvent("LockedCard", {{"CardTableID", CardTID(card.cardUID_)}, {"CardLocked", Flag(card.lock_)}});
}
EVENT(ReqLvUpCard) { LogEvent("LvUpCard", {{"CardTableID", CardTID(r.targetUID_)}}); }
EVENT(ReqSkillLvUpCard) { LogEvent("SkillLvUpCard", {{"CardTableID", CardTID(r.targetUID_)}}); }
EVENT(ReqWakeCard) { LogEvent("WakeCard", {{"CardTableID", CardTID(r.targetUID_)}}); }
EVENT(ReqFavorLvRewardCard) { LogEvent("FavorLvRewardCard", {{"CardBookTableID", r.tid_}}); }
EVENT(ReqSellGem) { LogEvent("SellGemList"); }
EVENT(ReqSetLockGem) { LogEvent("SetLockGemList"); }
EVENT(ReqResetOptGem) {
  LogEvent("ResetOptGem", {{"GemTableID", GemTID(r.gemUID_)}, {"SlotIdx", r.slotIdx_}});
}
EVENT(ReqResetOptSelectGem) {
  LogEvent("ResetOptSelectGem", {{"GemTableID", GemTID(r.gemUID_)}, {"NewFlag", Flag(r.newFlag_)}});
}
EVENT(ReqLvUpGem) { LogEvent("LvUpGem", {{"GemTableID", GemTID(r.targetUID_)}}); }
EVENT(ReqWakeGem) { LogEvent("WakeGem", {{"GemTableID", GemTID(r.targetUID_)}}); }
EVENT(ReqSellWeapon) { LogEvent("SellWeaponList"); }
EVENT(ReqSetLockWeapon) { LogEvent("SetLockWeaponList"); }
EVENT(ReqLvUpWeapon) { LogEvent("LvUpWeapon", {{"WeaponTableID", WeaponTID(r.targetUID_)}}); }
EVENT(ReqWakeWeapon) { LogEvent("WakeWeapon", {{"WeaponTableID", WeaponTID(r.targetUID_)}}); }
EVENT(ReqSkillLvUpWeapon) { LogEvent("SkillLvUpWeapon", {{"WeaponTableID", WeaponTID(r.targetUID_)}}); }
// Gems that the account doesn't hold are left out, while a weapon it doesn't hold is still logged
// as -1. Three gem ids of which one is held give two parameters: the weapon and that gem.
EVENT(ReqApplyGemInWeapon) {
  std::vector<Analytics::Parameter> parameters{{"WeaponTableID", WeaponTID(r.weaponUID_)}};
  for (const uint64_t gem : r.gemUIDs_)
    if (const int32_t table = GemTID(gem); table != -1) parameters.push_back({"GemTableID", table});
  LogEvent("ApplyGemInWeapon", parameters);
}

// --- What else is special

template <class R>
constexpr eContentType kGate = eContentType::NONE;
// Both relocation requests share one gate; all others keep NONE.
template <>
constexpr eContentType kGate<ReqRelocateUserInfoSet> = eContentType::SERVER_RELOCATE;
template <>
constexpr eContentType kGate<ReqRelocateUserComplate> = eContentType::SERVER_RELOCATE;

template <class R>
constexpr bool kIsAnswered = true;
// The only request marked as having no answer, so that a reader of its Kind can tell that no reply
// is due.
template <>
constexpr bool kIsAnswered<ReqStageEndFail> = false;

// What only a server wants to know, or would answer with other people: without one there are none.
template <class R>
constexpr bool kIsDoneOffline = false;
// The name must match the message's type letter for letter, odd spellings included, or the
// specialization doesn't compile. The macro brings its own semicolon, so the uses below have none.
#define DONE_OFFLINE(Request) \
  template <>                 \
  constexpr bool kIsDoneOffline<Request> = true;
DONE_OFFLINE(ReqRefrashUserInfo)
DONE_OFFLINE(ReqAccountCode)
DONE_OFFLINE(ReqLinkAccountList)
DONE_OFFLINE(ReqCommunityInfoGet)
DONE_OFFLINE(ReqFriendSuggestList)
DONE_OFFLINE(ReqPushNotifiTokenSet)
DONE_OFFLINE(ReqUserSetCountryAndLangCode)
DONE_OFFLINE(ReqUserPkgShowOff)
DONE_OFFLINE(ReqUpdateGllaMission)

// --- The value that a queued request carries

template <class R>
typename R::Value ValueOf(const ProtocolData& data) {
  using Value = typename R::Value;
  // Plain numbers travel in PktNumData and are cast to the message's own width. A value that is
  // neither a number nor a PktMsgType record comes out value-initialized, as the queued data isn't
  // read for it.
  if constexpr (std::integral<Value>)
    return static_cast<Value>(data.PktNumData);
  else
    return {};
}
// For records both overloads fit, and this one wins because it is the more constrained.
template <class R>
requires std::derived_from<typename R::Value, PktMsgType>
const typename R::Value& ValueOf(const ProtocolData& data) {
  // The cast is unchecked: PktMsgData must be set and point to this very request's record. The
  // result refers into the queued data without a copy, so that data must outlive its use.
  return static_cast<const typename R::Value&>(*data.PktMsgData);
}

}  // namespace

// The three wrappers differ in the interface and its facade: this one yields ePacketType::Global,
// ids from GlobalC2S::Common and calls through NETStatic::PktGbl(). The list's own id is dropped,
// as PacketID is found by name.
#define GLOBAL_KIND(id, name, ...) REQUEST_KIND(Global, PktGbl, name, __VA_ARGS__)
#define LOBBY_KIND(id, name, ...) REQUEST_KIND(Lobby, PktLby, name, __VA_ARGS__)
#define PRODUCT_KIND(id, name, ...) REQUEST_KIND(Product, PktProd, name, __VA_ARGS__)
// Arguments after context tell only whether the message carries data. If there are some, Send
// passes the single value from ValueOf; if there are none, __VA_OPT__ removes both the lambda's
// parameter name and the argument, and the facade is called with nothing. constinit makes the
// compiler reject a Kind that would need initialization at run time, so each is ready before
// dynamic initializers run.
#define REQUEST_KIND(Interface, Facade, name, context, ...)                              \
  constinit const RequestKind name::Kind{                                                \
      .PacketType = ePacketType::Interface,                                              \
      .PacketID = Interface##C2S::Common::name,                                          \
      .Send = [](const ProtocolData& __VA_OPT__(                                         \
                  data)) { NETStatic::Facade().name(__VA_OPT__(ValueOf<name>(data))); }, \
      .Log = [](const ProtocolData& data) { Log<name>(ValueOf<name>(data)); },           \
      .Gate = kGate<name>,                                                               \
      .IsAnswered = kIsAnswered<name>,                                                   \
      .IsDoneOffline = kIsDoneOffline<name>};
namespace Requests {
// A static member must be defined in a namespace that encloses its class, hence the reopened
// Requests. Each listed message needs a type there that declares Kind, or the expansion doesn't
// compile.
GlobalC2S_MESSAGES(GLOBAL_KIND) LobbyC2S_MESSAGES(LOBBY_KIND) ProductC2S_MESSAGES(PRODUCT_KIND)
}  // namespace Requests
