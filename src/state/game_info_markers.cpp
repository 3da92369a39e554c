#include "state/GameInfo.h"

#include "core/AppMgr.h"
#include "core/CurrentGameConfig.h"
#include "core/enums/campaigns.h"
#include "engine/store/settings.h"
#include "state/times.h"

namespace {

// The marks of one kind: their list, the settings that keep it on the device, and how a record is flagged.
template <class Id, class SetNew>
struct Marks {
  IdList<Id>& list;
  std::string_view countKey;
  std::string_view entryKey;  // ends in the entry's position
  SetNew setNew;              // (id, is it new): whether that changed anything

  int32_t count() const { return static_cast<int32_t>(list.size()); }
  std::string keyOf(int32_t position) const { return Saved::numbered(entryKey, position); }
  void flagAll(bool isNew) const {
    for (const Id id : list) setNew(id, isNew);
  }
};
template <class Id, class SetNew>
Marks(IdList<Id>&, std::string_view, std::string_view, SetNew) -> Marks<Id, SetNew>;

template <class Record>
bool setNew(const Shared<Record>& record, bool isNew) {
  return record && std::exchange(record->New, isNew) != isNew;
}

void storeId(const std::string& key, int32_t id) { settings::setInt(key, id); }
void storeId(const std::string& key, int64_t id) { settings::setText(key, std::to_string(id)); }

// Nothing where the text is no number.
std::optional<int32_t> storedId(const std::string& key, int32_t) { return settings::getInt(key); }
std::optional<int64_t> storedId(const std::string& key, int64_t) {
  return parseInt64(settings::getText(key));
}

// Marks are added behind those that were saved before, and one message may save them 65,535 times.
template <class Id, class SetNew>
void save(const Marks<Id, SetNew>& marks) {
  settings::setInt(marks.countKey, marks.count());
  for (int32_t i = marks.count() - 1; i >= 0; --i) {
    const Id id = marks.list[static_cast<size_t>(i)];
    const bool isStored = storedId(marks.keyOf(i), Id()) == id;
    if (!marks.setNew(id, true) && isStored) return;
    storeId(marks.keyOf(i), id);
  }
}

// What is damaged is left out, and the list ends where the settings do, whatever length they claim.
template <class Id, class SetNew>
void load(const Marks<Id, SetNew>& marks) {
  marks.list.clear();
  const int32_t count = settings::getInt(marks.countKey);
  for (int32_t i = 0; i < count && settings::has(marks.keyOf(i)); ++i)
    if (const auto id = storedId(marks.keyOf(i), Id())) marks.list.add(*id);
  marks.flagAll(true);
}

template <class Id, class SetNew>
void forget(const Marks<Id, SetNew>& marks) {
  marks.flagAll(false);
  if (!marks.list.empty()) settings::erase(marks.countKey);
  for (int32_t i = 0; i < marks.count(); ++i) settings::erase(marks.keyOf(i));
  marks.list.clear();
}

auto marksOfCard(GameInfo& store) {
  return Marks(store.NewCardList, "NCardList_Count", "NCardList_CardUID_",
               [&store](int64_t uid, bool isNew) { return setNew(store.GetCardData(uid), isNew); });
}
auto marksOfWeapon(GameInfo& store) {
  return Marks(store.NewWeaponList, "NWeaponList_Count", "NWeaponList_WeaponUID_",
               [&store](int64_t uid, bool isNew) { return setNew(store.GetWeaponData(uid), isNew); });
}
auto marksOfGem(GameInfo& store) {
  return Marks(store.NewGemList, "NGemList_Count", "NGemList_GemUID_",
               [&store](int64_t uid, bool isNew) { return setNew(store.GetGemData(uid), isNew); });
}
auto marksOfItem(GameInfo& store) {
  return Marks(store.NewItemList, "NItemList_Count", "NItemList_ItemUID_",
               [&store](int64_t uid, bool isNew) { return setNew(store.GetItemData(uid), isNew); });
}
auto marksOfBadge(GameInfo& store) {
  return Marks(store.NewBadgeList, "NBadgeList_Count", "NBadgeList_BadgeUID_",
               [&store](int64_t uid, bool isNew) { return setNew(store.GetBadgeData(uid), isNew); });
}
// Icons have no record of their own; seeing one also unmarks the item of its number.
auto marksOfIcon(GameInfo& store) {
  return Marks(
      store.NewIconList, "NIconList_Count", "NIconList_TableID_",
      [&store](int32_t tableId, bool isNew) { return !isNew && setNew(store.GetItemData(tableId), false); });
}

// Whether the account's event for such players still runs. Of several groups the last one counts, from the
// start of its first day on.
bool isEventRunning(const GameInfo& store, int32_t target, int32_t days) {
  const auto isForTarget = [&](const Shared<DailyMissionData::Piece>& day) {
    const auto* row =
        store.GameTable ? store.GameTable->FindDailyMissionSet(static_cast<int32_t>(day->GroupID)) : nullptr;
    return row && row->EventTarget == target;
  };
  const auto& missions = store.DailyMissionData->Infos;
  const auto last = std::find_if(missions.rbegin(), missions.rend(), isForTarget);
  if (last == missions.rend()) return false;
  const auto first = firstOf(missions, &DailyMissionData::Piece::GroupID, (*last)->GroupID);
  return GameSupport::GetRemainTime(first->StartTime.addDays(days)) >= TimeSpan();
}

}  // namespace

#define NEW_MARKS_OPERATIONS(Thing)                                \
  void GameInfo::LoadNew##Thing() { load(marksOf##Thing(*this)); } \
  void GameInfo::SaveNew##Thing() { save(marksOf##Thing(*this)); } \
  void GameInfo::DeleteNew##Thing() { forget(marksOf##Thing(*this)); }

NEW_MARKS_OPERATIONS(Card)
NEW_MARKS_OPERATIONS(Weapon)
NEW_MARKS_OPERATIONS(Gem)
NEW_MARKS_OPERATIONS(Item)
NEW_MARKS_OPERATIONS(Badge)
NEW_MARKS_OPERATIONS(Icon)

bool GameInfo::IsNewYouTubeLink() const {
  if (AppMgr::Instance()->config().m_ServiceType != Config::eServiceType::Global) return false;
  if (!settings::has("YOUTUBE_LINK")) return true;
  const std::string opened = settings::getText("YOUTUBE_LINK");
  return !opened.empty() && opened != YouTubeLink;
}

bool GameInfo::IsNewUser() const {
  return isEventRunning(*this, toNumber(eEventTarget::WELCOME), CurrentGameConfig().NewUserTerm);
}

bool GameInfo::IsComebackUser() const {
  return isEventRunning(*this, toNumber(eEventTarget::COMEBACK), CurrentGameConfig().ReturnUserTerm);
}
