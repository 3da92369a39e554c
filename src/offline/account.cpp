// The account on this device: logins, and how it is kept.

#include "core/FGlobalTimer.h"
#include "core/FSaveData.h"
#include "economy/tickets.h"
#include "engine/store/settings_file.h"
#include "offline/NetLocalSvr.h"
#include "rules/account_growth.h"
#include "rules/requirements.h"
#include "state/known_rows.h"
#include "state/times.h"

namespace {

constexpr const char* kAccountKey = "NetLocalSvr";

// Saving and loading share this code: when loading, count is replaced by the stored one and the
// list is emptied before it is filled. If the store claims 5 entries but holds only 0 to 2, the
// loop ends at the first missing key and the list has 3.
void PersistIds(Saved& saved, const std::string& countKey, const std::string& key,
                std::vector<int32_t>& ids) {
  auto count = static_cast<int32_t>(ids.size());
  saved(countKey, count);
  if (saved.isLoading()) ids.clear();
  for (int32_t i = 0; i < count; ++i) {
    if (!saved.isLoading()) {
      saved(key, i, ids[i]);
      continue;
    }
    if (!settings::has(Saved::numbered(key, i))) return;  // a damaged store may claim any length
    saved(key, i, ids.emplace_back());
  }
}

// Screens hold on to the records that they show: what is loaded anew takes its old place in memory.
template <class Record>
class KnownRecords {
 public:
  // Keeps the old records alive by their uid while the list is loaded anew. If two share a uid,
  // emplace keeps the first.
  KnownRecords(SharedList<Record>& list, int64_t Record::*uid) : list_(list), uid_(uid) {
    for (const Shared<Record>& record : list) known_.emplace((*record).*uid, record);
  }
  // Runs when LoadLocalData returns, so the lists are final by then. A record whose uid was known
  // before is copied into the old object, and the list points to that one again; a record with a
  // new uid stays as it was loaded.
  ~KnownRecords() {
    for (Shared<Record>& record : list_)
      if (const auto before = known_.find((*record).*uid_); before != known_.end()) {
        *before->second = *record;
        record = before->second;
      }
  }
  KnownRecords(const KnownRecords&) = delete;
  KnownRecords& operator=(const KnownRecords&) = delete;

 private:
  SharedList<Record>& list_;
  int64_t Record::*uid_;
  std::unordered_map<int64_t, Shared<Record>> known_;
};

}  // namespace

// If another kind of server is in use, a new one of this kind takes its place. The reference is
// taken before the move, because made is empty afterwards.
NetLocalSvr& NetLocalSvr::Instance() {
  if (auto* inUse = dynamic_cast<NetLocalSvr*>(&IOfflineServer::Instance())) return *inUse;
  auto made = std::make_unique<NetLocalSvr>();
  NetLocalSvr& server = *made;
  IOfflineServer::Use(std::move(made));
  return server;
}

bool NetLocalSvr::HasAccount() { return settings::has(kAccountKey); }

void NetLocalSvr::Proc_Login(const Done& done) {
  if (!HasAccount()) {
    // The batch ends with this block, before the ordinary login below. A first login thus also
    // goes through loading, like every later one.
    const settings::Batch together;
    LoadLocalData();  // nothing, where the settings were emptied while the program ran
    Regist();
    SaveLocalData();
    // Set after SaveLocalData, which starts saved_ over only as long as this key is missing.
    settings::setInt(kAccountKey, 1);
    if (!settings::storeBatch()) return done(kNotStored, nullptr);
  }
  LoadLocalData();
  Login();
  SaveLocalData();  // without waiting for the disk: who only looks around can do so on a full one
  done(0, nullptr);
}

// Gachas that take turns: one a day, until midnight.
static void OpenRotation(DateTime now) {
  const auto& rotations = Rows().RotationGachas.rows();
  // Without rows the remainder below would divide by zero.
  if (rotations.empty()) return;
  // The count of whole days picks the row, so the choice needs no saved state: with 3 rows, day 10
  // gives 10 % 3 = 1, the second row, and day 12 starts again at the first.
  const auto day = static_cast<size_t>((now - DateTime()).totalDays());
  const auto today = std::make_shared<RotationGachaData::Piece>();
  today->Time = now.date().addDays(1);
  // RemainCount carries the row's ID here, not a count.
  today->RemainCount = rotations[day % rotations.size()].ID;
  account().ServerRotationGachaData->Infos = {today};
}

void NetLocalSvr::RecoverTickets() {
  const ::GameConfig& config = CurrentGameConfig();
  UserData& user = *account().UserData;
  // next is a reference to the user's own field: the time of the next ticket is read from it and
  // written back, together with the new count.
  const auto recover = [&user](eGOODSTYPE kind, DateTime& next, int64_t all, int32_t secondsForOne) {
    const economy::Tickets now = economy::Recover({user.GetGoods(kind), next}, all, secondsForOne,
                                                  GameSupport::GetCurrentServerTime());
    user.SetGoods(kind, now.count);
    next = now.next;
  };
  recover(eGOODSTYPE::AP, user.APRemainTime, GameSupport::GetMaxAP(true), config.APUpdateTimeSec);
  recover(eGOODSTYPE::BP, user.BPRemainTime, config.BPMaxCount, config.BPUpdateTimeSec);
}

// While one plays on, as a server's notices do.
static void KeepRecovering() {
  // The timer's number outlives a login, so that a second login finds the live timer and doesn't
  // start another beside it.
  static int32_t timer = 0;
  FGlobalTimer* timers = FGlobalTimer::Instance();
  if (!timers || timers->GetIsLiveTimer(timer)) return;
  const auto everySecond = [] {
    // Asked at each tick and not once at the start, because netFlag can change while the timer
    // runs.
    if (!account().netFlag) NetLocalSvr::RecoverTickets();
  };
  timer = timers->AddTimer(1, Callback<void()>::unowned(everySecond), true);
}

// The loop below walks a copy of CharList, because removing a hero from the list itself would
// upset the iteration. Lent heroes go first, so that no boost is granted to them. LoginTime is
// written last: the steps before it still find the earlier value.
void NetLocalSvr::Login() {
  // One that was lent when the program was killed
  for (const Shared<CharData>& character : SharedList<CharData>(account().CharList))
    if (character->CUID == TemporaryCharUID(character->TableID)) RemoveChar(character->CUID);
  for (const Shared<CharData>& character : account().CharList) GrantFavourBoost(*character);
  GiveBackUnbegunRun();
  EndFarTimes();
  BeginDay();
  RecoverTickets();
  KeepRecovering();
  account().ServerData->LoginTime = GameSupport::GetCurrentServerTime();
}

void NetLocalSvr::BeginDay() {
  // Read once for the offers, the rotation and the end of the day, so that these agree even if
  // midnight passes in between.
  const DateTime now = GameSupport::GetCurrentServerTime();
  BeginFacilities();
  BeginEvents();
  BeginPasses();
  BeginAchievements();
  BeginWeek();
  RenewOffers(now);
  OpenRotation(now);
  account().ServerData->DayRemainTime = now.date().addDays(1);
}

// Records that the tables don't know are put back into the lists for the writing and taken out
// again after it. Without ShowUnknown they would be missing from what is saved; without
// HideUnknown the rest of the program would meet them.
void NetLocalSvr::SaveLocalData() {
  const settings::Batch together;
  if (!HasAccount()) saved_.clear();  // also when the settings were emptied
  ShowUnknown();
  Saved saved(Saved::Way::Save, &saved_);
  Persist(saved);
  HideUnknown();
}

void NetLocalSvr::LoadLocalData() {
  // Remembered because Persist overwrites both counters. The larger value wins below: with 120 in
  // memory and 117 in the store, 120 stays, so that a uid given out since the last save isn't
  // given out twice.
  const int32_t nextChar = testcharuid_, nextItem = testitemuid_;
  saved_.clear();
  // These five must be made before Persist replaces the lists. They do their work on leaving the
  // function, after PlaceCards, so the places it sets on new cards are copied into the old ones
  // too.
  const KnownRecords heroes(account().CharList, &CharData::CUID);
  const KnownRecords weapons(account().WeaponList, &WeaponData::WeaponUID);
  const KnownRecords gems(account().GemList, &GemData::GemUID);
  const KnownRecords cards(account().CardList, &CardData::CardUID);
  const KnownRecords items(account().ItemList, &ItemData::ItemUID);
  Saved saved(Saved::Way::Load);
  Persist(saved);
  HideUnknown();
  // Comes after HideUnknown, since only then is it settled which heroes remain in the list.
  replaceUnknownMainHero();
  testcharuid_ = std::max(testcharuid_, nextChar);
  testitemuid_ = std::max(testitemuid_, nextItem);
  HideExpiredMails();
  PlaceCards();
}

static void PersistAwakenSkills(Saved& saved, SharedList<AwakenSkillInfo>& skills) {
  // Two skills {7, 2} and {9, 1} become 7, 2, 9, 1 with a stored count of 4, not 2.
  std::vector<int32_t> values;  // the id and the level of each
  for (const auto& skill : skills) values.insert(values.end(), {skill->TableId, skill->Level});
  PersistIds(saved, "AwakenSkillList_Count", "AwakenSkillList_", values);
  if (!saved.isLoading()) return;
  skills.clear();
  // A list cut short by a missing key may end with an id without its level; i + 1 leaves that half
  // out.
  for (size_t i = 0; i + 1 < values.size(); i += 2)
    skills.push_back(std::make_shared<AwakenSkillInfo>(AwakenSkillInfo{values[i], values[i + 1]}));
}

// The way of saved decides whether a line writes or reads, so one line serves both. A renamed key
// no longer finds what was stored under its old name.
void NetLocalSvr::Persist(Saved& saved) {
  saved("TestCharUID", testcharuid_);
  saved("TestItemUID", testitemuid_);
  account().ServerData->Persist(saved);
  account().UserData->Persist(saved);
  account().WeekMissionData->Persist(saved);
  PersistPasses(saved);
  PersistMemberships(saved);
  PersistShips(saved);
  PersistCampaigns(saved);

  saved.list("Store_Count", account().StoreList);
  saved.list("AchieveList_Count", account().AchieveList);
  saved.list("CharList_Count", account().CharList);
  PersistFavour(saved);
  PersistBadges(saved);
  PersistArena(saved);
  PersistTower(saved);
  saved.list("WeaponList_Count", account().WeaponList);
  PersistArmory(saved);
  saved.list("GemList_Count", account().GemList);
  saved.list("CardList_Count", account().CardList);
  PersistDispatches(saved);
  saved.list("ItemList_Count", account().ItemList);
  saved.list("FacilityList_Count", account().FacilityList);
  saved.list("StageClearList_Count", account().StageClearList);
  saved.list("WeaponBookList_Count", account().WeaponBookList);
  saved.list("CardBookList_Count", account().CardBookList);
  saved.list("MonsterBookList_Count", account().MonsterBookList);
  saved.list("TimeAttackClearList_Count", account().TimeAttackClearList);
  saved.list("TimeAttackRankList_Count", account().TimeAttackRankList);
  saved.list("RoomThemeSlotList_Count", account().RoomThemeSlotList);
  saved.list("RoomThemeFigureSlotList_Count", account().RoomThemeFigureSlotList);
  // Expired mails are kept out of MailList but are still saved, ahead of the others.
  SharedList<MailData> mails = expiredMails_;
  mails.insert(mails.end(), account().MailList.begin(), account().MailList.end());
  saved.list("MailList_Count", mails);
  // After loading, all mails are in MailList, expired ones included; LoadLocalData then calls
  // HideExpiredMails to part them again.
  if (saved.isLoading()) {
    account().MailList = std::move(mails);
    expiredMails_.clear();
  }
  saved.list("EventSetDataList_Count", account().EventSetDataList);

  PersistAwakenSkills(saved, account().UserData->ListAwakenSkillData);
  PersistIds(saved, "CardFormationFavorList_Count", "CardFormationFavorList_",
             account().CardFormationFavorList);
  PersistIds(saved, "CostumeList_Count", "CostumeList_", account().CostumeList);
  PersistDyes(saved);
  PersistIds(saved, "RoomActionList_Count", "RoomActionList_", account().RoomActionList);
  PersistIds(saved, "RoomThemaList_Count", "RoomThemaList_", account().RoomThemaList);
  PersistIds(saved, "RoomFigureList_Count", "RoomFigureList_", account().RoomFigureList);
  PersistIds(saved, "RoomFuncList_Count", "RoomFuncList_", account().RoomFuncList);
  PersistIds(saved, "RoomUserMark_Count", "UserMarkList_", account().UserMarkList);
}

// --- Things that the tables don't know

// In the order of those that are hidden.
static auto ListsWithRows() {
  // The tuple holds references, so moves reach the account's own lists. Each is matched to
  // unknown_ by position only: a list added here needs its counterpart at the same place there.
  return std::tie(account().CharList, account().WeaponList, account().GemList, account().CardList,
                  account().ItemList, account().FacilityList, account().StageClearList,
                  account().TimeAttackClearList, account().RoomThemeSlotList,
                  account().RoomThemeFigureSlotList, account().AchieveList, account().EventSetDataList,
                  account().UserData->PassSetDataList, account().PassMissionData,
                  account().UserBuffEffectData->BuffEffectDataList);
}

template <class Unknown, class Do>
static void WithEachList(Unknown& unknown, const Do& move) {
  // The outer apply unpacks the hidden lists, the inner one the shown lists, and the fold pairs
  // the first with the first, and so on. Tuples of different lengths don't compile.
  std::apply(
      [&](auto&... hidden) {
        std::apply([&](auto&... shown) { (move(shown, hidden), ...); }, ListsWithRows());
      },
      unknown);
}

// Unknown records go to the front, each group in its old order: A, x, B, y becomes x, y, A, B, and
// x, y are cut off. What was hidden before is replaced, so a second call without ShowUnknown
// between them would lose those records.
void NetLocalSvr::HideUnknown() {
  WithEachList(unknown_, [](auto& shown, auto& hidden) {
    const auto firstKnown = std::stable_partition(shown.begin(), shown.end(),
                                                  [](const auto& record) { return !isKnown(*record); });
    hidden.assign(shown.begin(), firstKnown);
    shown.erase(shown.begin(), firstKnown);
  });
}

// unknown_ keeps its records, so HideUnknown must follow before the next call, or they would stand
// in the lists twice.
void NetLocalSvr::ShowUnknown() {
  WithEachList(unknown_, [](auto& shown, const auto& hidden) {
    shown.insert(shown.begin(), hidden.begin(), hidden.end());
  });
}

// A card's position is derived from the hero or facility that names it. Uids without a card are
// passed over. Facilities come second, so they win if both name the same card.
void NetLocalSvr::PlaceCards() {
  const auto place = [](int64_t uid, int64_t on, eContentsPosKind kind, int32_t slot) {
    if (const auto card = account().GetCardData(uid)) card->SetPos(on, toNumber(kind), slot);
  };
  for (const Shared<CharData>& character : account().CharList)
    for (int32_t slot = 0; slot < std::ssize(character->EquipCard); ++slot)
      place(character->EquipCard[slot], character->CUID, eContentsPosKind::CHAR, slot);
  for (const Shared<FacilityData>& facility : account().FacilityList)
    place(facility->EquipCardUID, facility->TableID, eContentsPosKind::FACILITY, 0);
}

// --- What the operations share

bool NetLocalSvr::Store(const std::function<void()>& also) {
  // Whatever also() writes to the settings belongs to the same batch as the account, and one
  // storeBatch answers for both.
  const settings::Batch together;
  if (also) also();
  SaveLocalData();
  if (settings::storeBatch()) return true;
  // The operation has already changed the account in memory; it is loaded anew instead of keeping
  // changes that were reported as not stored.
  LoadLocalData();
  return false;
}

void NetLocalSvr::Save(const Done& done) { done(Store() ? 0 : kNotStored, nullptr); }

// Without an answer the operation counts as refused and nothing is saved. If storing fails, the
// answer is held back, so that the caller doesn't show a result that wasn't kept.
void NetLocalSvr::SaveWith(const std::shared_ptr<PktMsgType>& answer, const Done& done) {
  if (!answer) return done(1, nullptr);
  const bool isStored = Store();
  done(isStored ? 0 : kNotStored, isStored ? answer : nullptr);
}

// Each item is looked for in one stack: there is only one of a kind.
bool NetLocalSvr::CanPay(const GameTable::ItemReqList::Param* price, int32_t times) const {
  // Multiplied in 64 bits: 50,000 gold 50,000 times is 2.5 billion, more than an int32_t holds.
  if (!price || !account().UserData->IsGoods(eGOODSTYPE::GOLD, int64_t{price->Gold} * times)) return false;
  std::vector<int32_t> ids, counts;
  GameSupport::SetMatList(*price, ids, counts);
  for (size_t i = 0; i < ids.size(); ++i) {
    const auto stack = account().GetItemData(ids[i]);
    if (!stack || stack->Count < int64_t{counts[i]} * times) return false;
  }
  return true;
}

// Ask CanPay first: a missing stack is skipped here without a word, and the rest would still be
// paid.
void NetLocalSvr::Pay(const GameTable::ItemReqList::Param& price, int32_t times) {
  std::vector<int32_t> ids, counts;
  GameSupport::SetMatList(price, ids, counts);
  for (size_t i = 0; i < ids.size(); ++i)
    if (const auto stack = account().GetItemData(ids[i])) DelItem(stack->ItemUID, counts[i] * times);
  account().UserData->SubGoods(eGOODSTYPE::GOLD, int64_t{price.Gold} * times);
}
