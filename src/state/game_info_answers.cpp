/*
 * Writes what the server sends into the lists and records of GameInfo. ApplyLogin takes the whole
 * state of an account in a fixed order; the smaller operations take later changes. Most lists are
 * replaced by a Set operation, lengthened by an Add and refreshed in place by an Apply or Update,
 * but passes and lobby themes are merged even by Set. Links between records, such as the cards
 * that a character wears, are worked out again from the lists after a change.
 */
#include "state/GameInfo.h"

#include "core/device/BannerManager.h"
#include "core/enums/campaigns.h"
#include "core/util/capped.h"
#include "engine/store/settings.h"
#include "state/KeyIndex.h"
#include "state/known_rows.h"
#include "state/server_time.h"
#include "state/times.h"

using GameSupport::GetLocalTime;

namespace {

// New records at the list's end. False for one that the tables don't know.
template <class Record, class Piece>
bool addOne(SharedList<Record>& list, const Piece& piece) {
  // The record is filled before it is checked, because the check looks at the filled record. A
  // rejected one never enters the list, and a type without TableData is accepted as it is.
  auto record = std::make_shared<Record>();
  record->SetPktData(piece);
  if constexpr (requires { record->TableData; })
    if (!isKnown(*record)) return false;
  list.push_back(std::move(record));
  return true;
}
template <class Record, class Piece>
void add(SharedList<Record>& list, const std::vector<Piece>& pieces) {
  // Nothing looks for a record with the same id, so a repeated piece gives a second record.
  for (const Piece& piece : pieces) addOne(list, piece);
}

// Each piece refills the first record with its id, or becomes a new one.
template <auto key, class Record, class Piece, class Id>
void merge(SharedList<Record>& list, const std::vector<Piece>& pieces, Id Piece::*id) {
  // The index serves this one merge. Records that no piece names keep their data, unlike with a
  // refill.
  KeyIndex<Record, key> held;
  for (const Piece& piece : pieces) held.findOrNew(list, static_cast<int32_t>(piece.*id)).SetPktData(piece);
  if constexpr (requires(Record & record) { record.TableData; }) removeUnknown(list);
}

// Ids are appended as they come, repeated ones too.
void addIds(std::vector<int32_t>& list, const std::vector<uint32_t>& ids) {
  list.insert(list.end(), ids.begin(), ids.end());
}

// The lobby shows a red dot on what has such a mark.
void markInBook(std::string_view book, uint32_t tableId) {
  // Book "NCharBook_" and id 12 give the key "NCharBook_12".
  settings::setInt(fillIn("{0}{1}", book, tableId), 1);
}

}  // namespace

// --- The login

void GameInfo::SetPktInitData() {
  // Empties what is held of an account. Lobby themes, passes and pass missions are not touched
  // here: ApplyLogin drops those when the account changes.
  UserData->AccountCode.clear();
  FacilityList.clear();
  EventSetDataList.clear();
  CostumeList.clear();
  WeaponList.clear();
  ItemList.clear();
  GemList.clear();
  StageClearList.clear();
  WeaponBookList.clear();
  CardBookList.clear();
  MonsterBookList.clear();
  // Character records are shared, so one that is still held elsewhere would keep its passive
  // skills if only CharList were emptied.
  for (const Shared<CharData>& character : CharList) character->PassvieList.clear();
  CharList.clear();
  CardList.clear();
  StoreList.clear();
  AchieveList.clear();
  RoomActionList.clear();
  RoomThemaList.clear();
  RoomFigureList.clear();
  RoomFuncList.clear();
  RoomThemeSlotList.clear();
  RoomThemeFigureSlotList.clear();
  Dispatches.clear();
  GameResultData->Init();
  FacilityResultData->Init();
  RewardList.clear();
  bStageFailure = false;
  StageClearID = -1;
  ClearScreenValues();
  DailyMissionData->Infos.clear();
}

void GameInfo::SetPktLoginCommonInfo(const PktInfoLoginCommon& common) {
  // Version number 0 marks common information without content; the times and tables held so far
  // stay as they are.
  if (common.verNum_ == 0) return;
  // First: all that follows converts times.
  ServerData->ServerTimeGap = cappedDifference(0, common.gmTimeGap_);
  GameSupport::KeepServerTime(common.svrTime_);
  ServerData->LoginTime = common.svrTime_.GetTime();
  // Season times are kept as local times, which is why the gap and the server time are set before
  // them.
  ServerData->ArenaSeasonEndTime = GetLocalTime(common.arenaSeasonTime_.endTime_);
  ServerData->ArenaNextSeasonStartTime = GetLocalTime(common.arenaSeasonTime_.nextStartTime_);
  ServerData->SetPktSecretQuestData(common.sqOpt_);
  SetPktInfoUserReflashData(common.reflash_);
  SetPktServerRotaionGacha(common.rgacha_);
}

// Later steps look things up that earlier ones bring: cards are placed on characters and facilities, missions
// belong to passes, marks to the things they mark.
void GameInfo::ApplyLogin(const PktInfoLoginCommon& common, const PktInfoDetailUser& user) {
  // If this brings no content, the rest of the login still goes on, with the times that are
  // already held.
  SetPktLoginCommonInfo(common);

  // These are merged, so those of another account would stay, and a pass that it bought open its rewards.
  if (UserData->UUID != static_cast<int64_t>(user.userInfo_.uuid_)) {
    // The comparison needs the UUID of the previous login, so it has to stay ahead of the
    // SetPktData call that takes the new user information.
    UserData->PassSetDataList.clear();
    PassMissionData.clear();
    UserLobbyThemeList.clear();
  }
  UserData->SetPktData(user.userInfo_);
  ServerData->SetDayRemainTime();  // the common information came before the date that it counts from
  UserData->SetPktData(user.goodsInfo_);
  UserData->SetPktEvtLoginData(user.events_.login_);

  SetPktFacilityList(user.facilityes_);
  SetPktEventSetDataList(user.events_.reward_);
  SetPktLobbyTheme(user.lobbyTheme_);
  SetPktCostumeList(user.costumes_);
  SetPktWeaponList(user.weapons_);
  SetPktItemList(user.items_);
  SetPktGemList(user.gems_);
  SetPktStageClearList(user.stageClears_);
  SetPktTimeAttackClearList(user.timeRecord_);
  SetPktWeaponBookList(user.weaponBooks_);
  SetPktCardBookList(user.cardBooks_);
  SetPktMonsterBookList(user.monsterBooks_);
  // Characters come before their skills and cards, because both look up their owner in CharList.
  // Skills or cards applied first would find nobody and be passed over.
  SetPktCharList(user.charInfo_);
  SetPktCharSkillList(user.charSkls_);
  // Places the cards as well, so CharList and FacilityList must be complete by now.
  SetPktCardList(user.cards_);
  SetPktSaleStore(user.storeSales_);
  SetPktAchieves(user.achieves_);
  SetPktInfoRoomPurchase(user.roomPackage_.purchase_);
  SetPktInfoRoomThemeSlot(user.roomPackage_.themeSlot_);
  SetPktInfoRoomFigureSlotAndClear(user.roomPackage_.figureSlot_);
  SetPktInfoMonthlyFee(user.monFees_);
  SetPktInfoBuffEffect(user.effs_);
  MailTotalCount = user.mails_.maxCnt_;
  SetPktArenaData(user.arena_);
  SetPktBadgeList(user.badges_);
  SetPktPassSetData(user.pass_);
  // Returns without effect unless the pass that has missions is listed already, so it depends on
  // the line above.
  SetPktPassMissionData(user.mission_.pass_);
  SetPktInfoWpnDepotSet(user.wnpDepot_);
  SetPktDispatch(user.dispatches_);
  SetPktArenaTowerData(user.arenaTower_);
  SetPktAwakenSkillData(user.userSkls_);
  SetPktInfluenceData(user.mission_.influ_);
  ApplyPktMissionDailyData(user.mission_.daily_);
  SetPktInfoRelocateUserInfo(user.relocate_);
  SetPktUserRotaionGacha(user.rgacha_);
  SetPktInfoUnexpectedPackage(user.unexpectedPackage_);
  SetCardFormationFavor(user.cardFormaFavi_);

  settings::setText("User_AccountUUID", std::to_string(user.userInfo_.uuid_));
  ServerData->Version = 1;
  WeekMissionData->SetPktData(user.mission_.weekly_);
  SetPktGllaMissionData(user.mission_.guerrilla_);

  LoadNewCard();
  LoadNewWeapon();
  LoadNewGem();
  LoadNewItem();
  LoadNewIcon();
  LoadNewBadge();

  UserData->LastPlaySpecialModeTime = GetLocalTime(user.stageInfo_.special_.nextTime_);
  UserData->NextPlaySpecialModeTableID = static_cast<int32_t>(user.stageInfo_.special_.tableID_);
  UserData->ArenaPrologueValue = user.stageInfo_.arenaProc_;
}

void GameInfo::SetPktInfoUserReflashData(const PktInfoUserReflash& tables) {
  ServerData->SetPktData(tables);
  // ServerData is filled first, since the banners are built from it. Without a banner manager the
  // tables are still kept.
  if (BannerManager* banners = BannerManager::Instance()) banners->AddServerData(*ServerData);
}

void GameInfo::SetPktInfoRelocateUserInfo(const PktInfoRelocateUser& relocation) {
  // A relocation counts only if id, password and uuid_ are all present. The other two fields hang
  // on this result, so a message that lacks one of the three also resets an earlier relocation.
  IsServerRelocate = !relocation.id_.str_.empty() && !relocation.pw_.str_.empty() && relocation.uuid_ != 0;
  IsServerRelocateComplete = IsServerRelocate && relocation.complete_ != 0;
  ServerRelocateID = IsServerRelocate ? relocation.id_.str_ : "";
}

// --- Characters and what they wear

void GameInfo::SetPktCharList(const std::vector<PktInfoChar>& chars) {
  // Replaces the whole list. The records are new, so passive skills and worn cards must be applied
  // again afterwards, as ApplyLogin does.
  refillKnown(CharList, chars);
  UserData->SetPktData(chars);
  replaceUnknownMainHero();
}

void GameInfo::AddPktCharList(const PktInfoChar& added) {
  // A character that addOne rejects gets no marks, so no red dot points at something that the list
  // lacks.
  if (!addOne(CharList, added)) return;
  markInBook("NCharBook_", added.tableID_);
  markInBook("NCharBook_Favor_", added.tableID_);
}

void GameInfo::SetPktCharSkillList(const PktInfoCharSkill& skills) {
  // All characters are emptied, also those that the message doesn't mention, because the call
  // below only appends.
  for (const Shared<CharData>& character : CharList) character->PassvieList.clear();
  AddPktCharSkillList(skills);
}

void GameInfo::AddPktCharSkillList(const PktInfoCharSkill& skills) {
  for (const PktInfoCharSkill::Piece& skill : skills.infos_) {
    const auto tableId = static_cast<int32_t>(skill.tableID_);
    // The owner is found in two steps: the skill's row names a CharacterID, and that leads to the
    // held character. A skill without a row or without a held owner is skipped. A skill that is
    // already listed would be listed twice.
    const auto* row = Rows().FindCharacterSkillPassive(tableId);
    const auto owner = row ? GetCharDataByTableID(row->CharacterID) : nullptr;
    if (owner) owner->PassvieList.push_back(std::make_shared<PassiveData>(tableId, skill.lv_));
  }
}

void GameInfo::SetPktAwakenSkillData(const PktInfoUserSkill& skills) {
  UserData->ListAwakenSkillData.clear();
  for (const PktInfoUserSkill::Piece& skill : skills.infos_) {
    // Level 0 means not learned, so the list holds learned skills only.
    if (skill.lv_ == 0) continue;
    const AwakenSkillInfo learned{static_cast<int32_t>(skill.tableID_), skill.lv_};
    UserData->ListAwakenSkillData.push_back(std::make_shared<AwakenSkillInfo>(learned));
  }
}

void GameInfo::AddPktCharAniList(const PktInfoUIDValue& animations) {
  // Flags are only added, never taken away: 1 held and 4 gained give 5. A character that isn't
  // held is skipped.
  for (const PktInfoUIDValue::Piece& gained : animations.infos_)
    if (const auto character = GetCharData(static_cast<int64_t>(gained.uid_)))
      character->CharAniFlag |= static_cast<int32_t>(gained.val_);
}

void GameInfo::SetPktCostumeList(const PktInfoCostume& costumes) {
  // AddCostumes writes one entry to each of the two lists for a costume, so both must be emptied
  // together.
  CostumeList.clear();
  DyeingDataList.clear();
  AddCostumes(costumes);
}

void GameInfo::AddPktCostumeList(const PktInfoCostume& costumes) {
  AddCostumes(costumes);
  for (const PktInfoCostume::Piece& costume : costumes.infos_) markInBook("NCostumeBook_", costume.tableID_);
}

void GameInfo::AddCostumes(const PktInfoCostume& costumes) {
  for (const PktInfoCostume::Piece& costume : costumes.infos_) {
    CostumeList.push_back(static_cast<int32_t>(costume.tableID_));
    DyeingDataList.push_back(std::make_shared<MyDyeingData>(costume));
  }
}

// --- Equipment, items and their books

void GameInfo::SetPktWeaponList(const PktInfoWeapon& weapons) { refillKnown(WeaponList, weapons.infos_); }

void GameInfo::AddPktWeaponList(const PktInfoWeapon& weapons) {
  // Only a weapon that entered the list is marked as new.
  for (const PktInfoWeapon::Piece& weapon : weapons.infos_)
    if (addOne(WeaponList, weapon)) AddNewWeapon(static_cast<int64_t>(weapon.weaponUID_));
  // Saved once for the whole message, after all marks are set.
  SaveNewWeapon();
}

void GameInfo::SetPktGemList(const PktInfoGem& gems) { refillKnown(GemList, gems.infos_); }

void GameInfo::AddPktGemList(const PktInfoGem& gems) {
  for (const PktInfoGem::Piece& gem : gems.infos_)
    if (addOne(GemList, gem)) AddNewGem(static_cast<int64_t>(gem.gemUID_));
  SaveNewGem();
}

// Cards carry their own place, while characters and facilities hold only a copy of it. After any
// change of CardList that copy has to be made anew.
void GameInfo::SetPktCardList(const PktInfoCard& cards) {
  refillKnown(CardList, cards.infos_);
  ApplySetCardPos();
}

void GameInfo::AddPktCardList(const PktInfoCard& cards) {
  for (const PktInfoCard::Piece& card : cards.infos_)
    if (addOne(CardList, card)) AddNewCard(static_cast<int64_t>(card.cardUID_));
  // Works over all cards rather than the added ones, since the copies are emptied first.
  ApplySetCardPos();
  SaveNewCard();
}

void GameInfo::ApplySetCardPos() {
  // Emptying comes first, so that a card that was moved or removed leaves no trace in its old
  // place; 0 stands for no card.
  for (const Shared<CharData>& character : CharList) character->EquipCard.fill(0);
  for (const Shared<FacilityData>& facility : FacilityList) facility->EquipCardUID = 0;
  for (const Shared<CardData>& card : CardList) {
    // A card with CardUID 70, PosValue 5 and PosSlot 1 puts 70 into EquipCard[1] of the character
    // with UID 5. If two cards name the same slot, the later one in CardList stays. A missing
    // owner or a slot outside the array leaves the card unplaced.
    if (card->PosKind == toNumber(eContentsPosKind::CHAR)) {
      const auto owner = GetCharData(card->PosValue);
      int64_t* slot =
          owner ? entryAt(owner->EquipCard, card->PosSlot, "The list of a character's cards") : nullptr;
      if (slot) *slot = card->CardUID;
    } else if (card->PosKind == toNumber(eContentsPosKind::FACILITY)) {
      // Here PosValue is a facility's table id, not a UID, and a facility has room for one card
      // only.
      if (const auto owner = GetFacilityData(static_cast<int32_t>(card->PosValue)))
        owner->EquipCardUID = card->CardUID;
    }
  }
}

void GameInfo::SetPktItemList(const PktInfoItem& items) { refillKnown(ItemList, items.infos_); }

void GameInfo::AddPktItemList(const PktInfoItem& items) {
  for (const PktInfoItem::Piece& item : items.infos_) {
    const auto uid = static_cast<int64_t>(item.itemUID_);
    // The message carries the total, not the gain: with 3 held, a count of 10 makes it 10. An item
    // that is already held isn't marked as new.
    if (const auto held = GetItemData(uid)) {
      held->Count = static_cast<int32_t>(item.cnt_);
      continue;
    }
    if (addOne(ItemList, item)) AddNewItem(uid);
  }
  SaveNewItem();
}

void GameInfo::SetPktBadgeList(const PktInfoBadge& badges) { refill(BadgeList, badges.infos_); }

void GameInfo::AddPktBadgeList(const PktInfoBadge& badges) {
  add(BadgeList, badges.infos_);
  for (const PktInfoBadge::Piece& badge : badges.infos_) AddNewBadge(static_cast<int64_t>(badge.badgeUID_));
  SaveNewBadge();
}

void GameInfo::SetPktInfoWpnDepotSet(const PktInfoWpnDepotSet& depot) {
  WeaponArmoryData->SetWeaponArmoryData(depot);
}

void GameInfo::SetPktWeaponBookList(const PktInfoWeaponBook& book) { refill(WeaponBookList, book.infos_); }
void GameInfo::AddPktWeaponBookList(const PktInfoWeaponBook& book) { add(WeaponBookList, book.infos_); }
void GameInfo::UpdatePktWeaponBookList(const PktInfoWeaponBook& book) {
  // Refreshes held entries only; an id that isn't in the book is skipped, not added.
  for (const PktInfoWeaponBook::Piece& entry : book.infos_)
    if (const auto held = GetWeaponBookData(static_cast<int32_t>(entry.tableID_))) held->SetPktData(entry);
}

void GameInfo::SetPktCardBookList(const PktInfoCardBook& book) { refill(CardBookList, book.infos_); }
void GameInfo::AddPktCardBookList(const PktInfoCardBook& book) {
  // Appends without looking for a held entry; for those there is UpdatePktCardBookList.
  add(CardBookList, book.infos_);
  for (const PktInfoCardBook::Piece& entry : book.infos_) markInBook("NCardBook_Favor_", entry.tableID_);
}
void GameInfo::UpdatePktCardBookList(const PktInfoCardBook& book) {
  for (const PktInfoCardBook::Piece& entry : book.infos_)
    if (const auto held = GetCardBookData(static_cast<int32_t>(entry.tableID_))) held->SetPktData(entry);
}

void GameInfo::SetPktMonsterBookList(const PktInfoMonsterBook& book) { refill(MonsterBookList, book.infos_); }
void GameInfo::AddPktMonsterBookList(const PktInfoMonsterBook& book) { add(MonsterBookList, book.infos_); }

void GameInfo::SetCardFormationFavor(const PktInfoCardFormaFavi& favourites) {
  // Formation 1 has bit 0, formation 2 bit 1 and so on. The list follows the order of the table.
  CardFormationFavorList.clear();
  for (const auto& row : Rows().CardFormations)
    if (favourites.IsOnFlag(static_cast<uint32_t>(row.ID - 1))) CardFormationFavorList.push_back(row.ID);
}

// --- Facilities and rooms

void GameInfo::SetPktFacilityList(const PktInfoFacility& facilities) {
  // Every facility in the tables gets a record first, so that GetFacilityData also finds those the
  // server doesn't mention. The server's pieces then overwrite theirs, and a piece without a table
  // row is skipped.
  FacilityList.clear();
  const DateTime now = GameSupport::GetCurrentServerTime();
  for (const auto& row : Rows().Facilitys)
    FacilityList.push_back(std::make_shared<FacilityData>(row.ID, 0, now, 1));
  for (const PktInfoFacility::Piece& built : facilities.infos_)
    if (const auto facility = GetFacilityData(static_cast<int32_t>(built.tableID_)))
      facility->SetPktData(built);
}

void GameInfo::SetPktInfoRoomPurchase(const PktInfoRoomPurchase& owned) {
  // One message mixes all four kinds, so all four lists are emptied before the pieces are sorted
  // into them.
  RoomActionList.clear();
  RoomThemaList.clear();
  RoomFigureList.clear();
  RoomFuncList.clear();
  for (const PktInfoRoomPurchase::Piece& piece : owned.infos_) SetPktInfoRoomPurchaseOne(piece);
}

void GameInfo::SetPktInfoRoomPurchaseOne(const PktInfoRoomPurchase::Piece& owned) {
  // The type chooses the list, and a piece of another type changes nothing. Nothing is emptied
  // here, which lets a single purchase be added to what is held.
  const auto tableId = static_cast<int32_t>(owned.tableID_);
  if (owned.type_ == eREWARDTYPE::ROOMTHEME) RoomThemaList.push_back(tableId);
  if (owned.type_ == eREWARDTYPE::ROOMFUNC) RoomFuncList.push_back(tableId);
  if (owned.type_ == eREWARDTYPE::ROOMACTION) RoomActionList.push_back(tableId);
  if (owned.type_ == eREWARDTYPE::ROOMFIGURE) RoomFigureList.push_back(tableId);
}

void GameInfo::SetPktInfoRoomThemeSlot(const PktInfoRoomThemeSlot& rooms) {
  refillKnown(RoomThemeSlotList, rooms.infos_);
}
// Appends only; a caller that replaces a slot must remove the old record first.
void GameInfo::SetPktInfoRoomThemeSlotOne(const PktInfoRoomThemeSlot::Piece& room) {
  addOne(RoomThemeSlotList, room);
}
void GameInfo::SetPktInfoRoomFigureSlotAndClear(const PktInfoRoomFigureSlot& figures) {
  refillKnown(RoomThemeFigureSlotList, figures.infos_);
}
// Keeps the figures that are held, unlike the operation above, which replaces them all.
void GameInfo::SetPktInfoRoomFigureSlot(const PktInfoRoomFigureSlot& figures) {
  add(RoomThemeFigureSlotList, figures.infos_);
}

void GameInfo::SetPktInfoRoomThemeSlotDetail(const PktInfoRoomThemeSlotDetail& room) {
  // Replaces one room: for slot 2 its theme record and all figures with RoomThemeSlotNum 2 go, and
  // other rooms stay. Removal must come first, because the two calls at the end only append and
  // would otherwise leave the old records beside the new ones.
  const auto slot = static_cast<int32_t>(room.themeSlot_.slotNum_);
  removeFirst(RoomThemeSlotList, &RoomThemeSlotData::SlotNum, slot);
  std::erase_if(RoomThemeFigureSlotList, [slot](const Shared<RoomThemeFigureSlotData>& figure) {
    return figure->RoomThemeSlotNum == slot;
  });
  RoomThemeFigureDetailInfo = true;
  SetPktInfoRoomThemeSlotOne(room.themeSlot_);
  SetPktInfoRoomFigureSlot(room.figureSlot_);
}

void GameInfo::AddPktUserMarkList(const PktInfoTIDList& marks) { addIds(UserMarkList, marks.tids_); }

// Comes with every reward, often without any flag: what is held stays.
void GameInfo::SetPktLobbyTheme(const PktInfoLobbyTheme& owned) {
  for (const auto& row : Rows().LobbyThemes) {
    // Theme ids count from 1 and flags from 0. Theme 70 has flag 69, which is bit 5 of the second
    // 64-bit word.
    const int32_t flag = row.ID - 1;
    // A negative flag is passed on as -1, because -1 / 64 is 0 in C++ and would read the first
    // word.
    const uint64_t* flags =
        entryAt(owned.flags_, flag < 0 ? -1 : flag / 64, "The list of owned lobby themes");
    // The operators bind as shift by (flag % 64), then & 1. Ids beyond the words that were sent
    // count as not owned.
    if (!flags || (*flags >> flag % 64 & 1) == 0) continue;
    // The same flags come again and again, so a theme that is listed already must not be added
    // twice.
    if (std::find(UserLobbyThemeList.begin(), UserLobbyThemeList.end(), row.ID) == UserLobbyThemeList.end())
      UserLobbyThemeList.push_back(row.ID);
  }
}

void GameInfo::AddUserLobbyThemeList(const PktInfoTIDList& themes) {
  addIds(UserLobbyThemeList, themes.tids_);
}

// --- Stages and records

void GameInfo::SetPktStageClearList(const PktInfoStageClear& stages) {
  refillKnown(StageClearList, stages.infos_);
}
void GameInfo::AddPktStageClearList(const PktInfoStageClear& stages) { add(StageClearList, stages.infos_); }

void GameInfo::SetPktTimeAttackClearList(const PktInfoTimeAtkStageRec& records) {
  refillKnown(TimeAttackClearList, records.infos_);
}
void GameInfo::AddPktTimeAttackClearList(const PktInfoTimeAtkStageRec& records) {
  add(TimeAttackClearList, records.infos_);
}
// For stages that may have a record already: it is refilled, where AddPktTimeAttackClearList would
// append another.
void GameInfo::ApplyPktTimeAttackClearList(const PktInfoTimeAtkStageRec& records) {
  merge<&TimeAttackClearData::TableID>(TimeAttackClearList, records.infos_,
                                       &PktInfoTimeAtkStageRec::Piece::stageTID_);
}

void GameInfo::ApplyPktInfoTimeAtkRankStageList(const PktInfoTimeAtkRankStageList& rankings) {
  // Rankings are kept by stage; stages that the message leaves out keep the ranking they have.
  KeyIndex<TimeAttackRankData, &TimeAttackRankData::TableID> held;
  for (const PktInfoTimeAtkRankStage& stage : rankings.infos_) {
    TimeAttackRankData& ranking =
        held.findOrNew(TimeAttackRankList, static_cast<int32_t>(stage.header_.stageID_));
    ranking.SetPktData(stage.header_);
    // A stage's users are replaced as a whole, so nobody stays from an older ranking.
    ranking.RankUserList.clear();
    // The rank is the position in the message plus one. With nobody at position 1, positions 0 and
    // 2 become ranks 1 and 3.
    for (size_t place = 0; place < stage.infos_.size(); ++place) {
      if (stage.infos_[place].uuid_ == 0) continue;  // nobody's, but a place all the same
      auto user = std::make_shared<TimeAttackRankUserData>();
      user->SetPktData(stage.infos_[place], static_cast<int32_t>(place) + 1);
      ranking.RankUserList.push_back(std::move(user));
    }
  }
}

void GameInfo::ApplyPktInfoTimeAtkRankerDetailAck(const PktInfoTimeAtkRankerDetailAck& ranker) {
  // Details only complete a user who is in a held ranking; for anyone else they are dropped.
  const auto held = GetTimeAttackRankUserData(static_cast<int32_t>(ranker.stageID_),
                                              static_cast<int64_t>(ranker.simpleInfo_.uuid_));
  if (held) held->SetPktData(ranker);
}

// --- Store, passes and packages

void GameInfo::SetPktSaleStore(const PktInfoStoreSale& sales) { refill(StoreList, sales.infos_); }
// Sales that the message doesn't name stay, unlike with SetPktSaleStore.
void GameInfo::ApplyPktSaleStore(const PktInfoStoreSale& sales) {
  merge<&StoreData::TableID>(StoreList, sales.infos_, &PktInfoStoreSale::Piece::tableID_);
}

void GameInfo::SetPktPassSetData(const PktInfoPass& passes) {
  // Passes are refilled by id and never removed here.
  KeyIndex<PassSetData, &PassSetData::PassID> held;
  for (const PktInfoPass::Piece& pass : passes.infos_)
    held.findOrNew(UserData->PassSetDataList, static_cast<int32_t>(pass.tid_)).SetPassSetData(pass);
}

void GameInfo::SetPktPassMissionData(const PktInfoMission::Pass& missions) {
  constexpr int32_t kPassWithMissions = 1;
  // Checked before the list is emptied, so without this pass the missions held so far stay.
  if (!firstOf(UserData->PassSetDataList, &PassSetData::PassID, kPassWithMissions)) return;
  PassMissionData.clear();
  for (const auto& row : Rows().PassMissions) {
    if (row.PassID != kPassWithMissions) continue;
    // The leading :: is needed, because inside GameInfo the plain name means the list.
    auto mission = std::make_shared<::PassMissionData>();
    mission->PassID = row.PassID;
    // Points into the tables, so the rows must stay in place as long as the mission is held.
    mission->PassMissionTableData = &row;
    mission->PassMissionID = row.ID;
    PassMissionData.push_back(std::move(mission));
  }
  // The list comes from the tables and the message only adds state and value, so a mission that
  // the server doesn't mention is listed too.
  SetPassMissionProgress(missions);
}

void GameInfo::UpdatePktPassMissionData(const PktInfoMission::Pass& missions) {
  // Progress lands only on listed missions, so an empty list has to be built from the tables
  // first.
  if (PassMissionData.empty()) return SetPktPassMissionData(missions);
  SetPassMissionProgress(missions);
}

void GameInfo::SetPassMissionProgress(const PktInfoMission::Pass& missions) {
  for (const PktInfoMission::Pass::Piece& piece : missions.infos_) {
    // A mission that is no longer listed is skipped, not brought back.
    const auto mission = firstOf(PassMissionData, &::PassMissionData::PassMissionID, piece.missionID_);
    if (!mission) continue;
    mission->PassMissionState = piece.state_;
    mission->PassMissionValue = static_cast<int32_t>(piece.value_);
  }
}

void GameInfo::EndPktPassMissions(const PktInfoTIDList& ended) {
  removeEach(PassMissionData, &::PassMissionData::PassMissionID, ended.tids_);
}

void GameInfo::ApplyItemWithStoreID(int32_t storeId) {
  // Follows a purchase to its pass: the store row must sell a pass, and the pass whose table row
  // names the same store id becomes bought until the EndTime of that row. Only the first match
  // changes, and passes without a table row are passed over.
  const auto* sold = Rows().FindStore(storeId);
  if (!sold || sold->ProductType != toNumber(eREWARDTYPE::PASS)) return;
  for (const Shared<PassSetData>& pass : UserData->PassSetDataList) {
    if (!pass->PassTableData || pass->PassTableData->PassStoreID != storeId) continue;
    pass->PassBuyEndTime = GameSupport::GetTimeWithString(pass->PassTableData->EndTime, true);
    return;
  }
}

void GameInfo::SetPktInfoMonthlyFee(const PktInfoMonthlyFee& fees) {
  UserMonthlyData->SetUserMonthlyData(fees);
}

void GameInfo::UpdatePktInfoMonthlyFee(const PktInfoMonthlyFee& fees) {
  UserMonthlyData->UpdateUserMonthlyData(fees);
}

void GameInfo::SetPktInfoBuffEffect(const PktInfoEffect& buffs) {
  UserBuffEffectData->SetUserBuffEffectData(buffs);
}

void GameInfo::UpdatePktInfoBuffEffect(const PktInfoEffect& buffs) {
  UserBuffEffectData->UpdateUserBuffEffectData(buffs);
}

void GameInfo::SetPktServerRotaionGacha(const PktInfoComTimeAndTID& gachas) {
  ServerRotationGachaData->SetPktData(gachas);
}

void GameInfo::SetPktUserRotaionGacha(const PktInfoComTimeAndTID& gachas) {
  UserRotationGachaData->SetPktData(gachas);
}

void GameInfo::SetPktInfoUnexpectedPackage(const PktInfoUnexpectedPackage& packages) {
  UnexpectedPackageDataDict.clear();
  // Packages that come with the login are put in with isNew false, and sorting waits until all are
  // in.
  for (const PktInfoUnexpectedPackage::Piece& package : packages.infos_) PutUnexpectedPackage(package, false);
  SortUnexpectedPackages();
}

// Unsorted as long as packages are only added: who asks for the next one to end compares them.
void GameInfo::AddPktUnexpectedPackage(const PktInfoUnexpectedPackage& packages) {
  // Sorting is needed only if a held package was updated, since its end may have moved within the
  // list. The |= runs the call for every piece, where a short-circuiting || would stop putting
  // packages after the first held one.
  bool wasOneHeld = false;
  for (const PktInfoUnexpectedPackage::Piece& package : packages.infos_)
    wasOneHeld |= AddPktUnexpectedPackagePiece(package);
  if (wasOneHeld) SortUnexpectedPackages();
}

// True if the package was already held. It doesn't sort, so that is left to the caller.
bool GameInfo::AddPktUnexpectedPackagePiece(const PktInfoUnexpectedPackage::Piece& package) {
  return PutUnexpectedPackage(package, true);
}

bool GameInfo::PutUnexpectedPackage(const PktInfoUnexpectedPackage::Piece& package, bool isNew) {
  const auto* row =
      GameTable ? GameTable->FindUnexpectedPackage(static_cast<int32_t>(package.tableID_)) : nullptr;
  // An unknown package gives false, just as a newly added one does.
  if (!row) return false;
  // Makes an empty list for a type that has none yet.
  auto& ofItsType = UnexpectedPackageDataDict[row->UnexpectedType];
  const auto held = firstOf(ofItsType, &UnexpectedPackageData::TableId, package.tableID_);
  if (held)
    held->UpdateData(package, false);
  else
    ofItsType.push_back(std::make_shared<UnexpectedPackageData>(package, isNew));
  return held != nullptr;
}

// Strictly earlier, as sorting requires; packages with equal ends keep their order.
static bool endsEarlier(const Shared<UnexpectedPackageData>& a, const Shared<UnexpectedPackageData>& b) {
  return a->EndTime < b->EndTime;
}

void GameInfo::SortUnexpectedPackages() {
  for (auto& [type, packages] : UnexpectedPackageDataDict)
    std::stable_sort(packages.begin(), packages.end(), endsEarlier);
}

SharedList<UnexpectedPackageData> GameInfo::GetUnexpectedPackageFirstByType() const {
  const DateTime now = GameSupport::GetCurrentServerTime();
  SharedList<UnexpectedPackageData> offers;
  // Offers at most one package of each type: the one that ends next among those neither purchased
  // nor over. At 9:00, with ends at 10:00 (purchased), 11:00 and 12:00, it is the one of 11:00.
  // The whole list is searched because additions leave it unsorted, and a package that ends
  // exactly now is out.
  for (const auto& [type, packages] : UnexpectedPackageDataDict) {
    Shared<UnexpectedPackageData> next;
    for (const Shared<UnexpectedPackageData>& package : packages)
      if (!package->IsPurchase && package->EndTime > now && (!next || endsEarlier(package, next)))
        next = package;
    if (next) offers.push_back(next);
  }
  // The offers come in the order of their types until here; now the one that ends first leads.
  std::stable_sort(offers.begin(), offers.end(), endsEarlier);
  return offers;
}

// --- Missions, events and the rest

void GameInfo::SetPktAchieves(const PktInfoAchieve& achieves) { refillKnown(AchieveList, achieves.infos_); }

void GameInfo::ApplyPktInfoAchieve(const PktInfoAchieve& achieves) {
  for (const PktInfoAchieve::Piece& piece : achieves.infos_) {
    // Achievements are held by group, so a new step changes the group's record instead of adding
    // one.
    const auto held = GetAchieveData(static_cast<int32_t>(piece.groupID_));
    if (!held) {
      addOne(AchieveList, piece);
      continue;
    }
    held->GroupOrder = piece.nowStep_;
    // The value never falls here: with 7 held, 5 leaves 7 and 9 makes it 9.
    held->Value = std::max(held->Value, static_cast<int32_t>(piece.condiVal_));
    // Called after GroupOrder has the new step.
    held->SetTable();
  }
}

void GameInfo::ApplyPktMission(const PktInfoMission& missions) {
  // Group 0 means that the message brings no influence missions, and those held must not be
  // overwritten by it.
  if (missions.influ_.groupID_ != 0) SetPktInfluenceData(missions.influ_);
  ApplyPktMissionDailyData(missions.daily_);
}

void GameInfo::SetPktInfluenceData(const PktInfoMission::Influ& missions) {
  InfluenceMissionData->SetPktData(missions);
}

void GameInfo::ApplyPktMissionDailyData(const PktInfoMission::Daily& missions) {
  DailyMissionData->ApplyPktData(missions);
}

void GameInfo::SetPktGllaMissionData(const PktInfoMission::Guerrilla& missions) {
  refill(GllaMissionList, missions.infos_);
}
void GameInfo::AddPktMissionGuerrilla(const PktInfoMission::Guerrilla& missions) {
  // Held groups are refilled and new ones added; groups that the message doesn't name stay.
  merge<&GllaMissionData::GroupID>(GllaMissionList, missions.infos_,
                                   &PktInfoMission::Guerrilla::Piece::groupID_);
}

void GameInfo::SetPktEventSetDataList(const PktInfoEventReward& events) {
  refillKnown(EventSetDataList, events.infos_);
}

// An event has one record, but an exchange one for each step. Missions of events change by other answers.
void GameInfo::UpdatePktEventSetDataList(const PktInfoEventReward& events) {
  // Finding by event id alone would give the same record for every step of an exchange. If two
  // records share event and step, try_emplace keeps the first.
  std::map<std::pair<int32_t, int32_t>, Shared<EventSetData>> exchanges;  // by event and step
  for (const Shared<EventSetData>& event : EventSetDataList)
    exchanges.try_emplace({event->TableID, event->RewardStep}, event);
  for (const PktInfoEventReward::Piece& piece : events.infos_) {
    const auto eventId = static_cast<int32_t>(piece.tableID_);
    Shared<EventSetData> held = GetEventSetData(eventId);
    // The kind is looked up only for an event that is held; a piece of any other event goes
    // straight to addOne.
    const auto* row = held ? Rows().FindEventSet(eventId) : nullptr;
    const auto kind = static_cast<eEventRewardKind>(row ? row->EventType : 0);
    // With step 1 of event 30 held, a piece for step 2 finds the event but not the pair {30, 2}.
    // The [] then yields an empty pointer, so the piece becomes a record of its own.
    if (kind == eEventRewardKind::EXCHANGE) held = exchanges[{eventId, piece.step_}];
    if (held) {
      // A held event of another kind is left as it is, and no second record is added for it.
      if (kind == eEventRewardKind::EXCHANGE || kind == eEventRewardKind::RESET_LOTTERY)
        held->UpdatePktData(piece);
    } else if (addOne(EventSetDataList, piece)) {
      // Indexed at once, so that a later piece of the same message with this event and step finds
      // the new record.
      exchanges[{eventId, piece.step_}] = EventSetDataList.back();
    }
  }
}

// MailTotalCount takes 16 bits, so counts up to 65535 are kept unchanged.
void GameInfo::SetPktMailCount(uint32_t count) { MailTotalCount = static_cast<uint16_t>(count); }
