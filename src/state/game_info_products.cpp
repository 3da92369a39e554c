/*
 * Brings rewards, used materials and stage results from the server into the store, and prepares
 * what is shown of them. ApplyProduct builds RewardList first and then adds the records, because
 * some entries depend on what was held before. ApplyStageGameResult works in a similar order: it
 * notes the old levels, changes the records and notes the new ones. Materials are removed by
 * unique id, and the counts of remaining stacks are replaced by those in the packet.
 */
#include "state/GameInfo.h"

#include "core/enums/stages.h"
#include "core/util/capped.h"
#include "state/times.h"

using GameSupport::GetLocalTime;
using DropType = PktInfoProductPack::Lottery::TYPE;

namespace {

// Level and experience of the favour of the cards that the character carried, before or after the stage.
void noteFavor(const GameInfo& store, const std::array<int64_t, 3>& cards, std::array<int32_t, 3>& levels,
               std::array<int32_t, 3>& exps) {
  // The favour belongs to the book entry of the card's table id, so two cards of one kind show the
  // same numbers. A card without a record or book entry leaves its place in the arrays as it was.
  for (size_t i = 0; i < cards.size(); ++i) {
    const auto card = store.GetCardData(cards[i]);
    const auto entry = card ? store.GetCardBookData(card->TableID) : nullptr;
    if (!entry) continue;
    levels[i] = entry->FavorLevel;
    exps[i] = entry->FavorExp;
  }
}

}  // namespace

// --- Rewards

void GameInfo::ApplyProduct(const PktInfoProductPack& pack, bool isGameResult, bool isStacked) {
  // This must come before the records are added below: the counts held so far and the stacks
  // already owned are read from the store while the list is built.
  if (isGameResult)
    SetRewardListOfStage(pack);
  else
    SetRewardListPktProduct(pack, isStacked);

  for (const PktInfoAddChar::Piece& character : pack.charInfos_) AddPktNewChar(character);
  AddPktCostumeList(pack.costumes_);
  AddPktCardList(pack.cards_);
  AddPktCardBookList(pack.cardBooks_);
  AddPktItemList(pack.items_);
  AddPktGemList(pack.gems_);
  AddPktWeaponList(pack.weapons_);
  AddPktWeaponBookList(pack.weaponBooks_);
  AddPktUserMarkList(pack.marks_.tids_);
  AddPktBadgeList(pack.badges_);
  UpdatePktInfoMonthlyFee(pack.monFees_);
  UpdatePktInfoBuffEffect(pack.effs_);
  AddPktCharAniList(pack.charAni_);
  SetPktLobbyTheme(pack.lobbyTheme_.info_);
  for (const PktInfoMail::Piece& mail : pack.mailes_.infos_) {
    MailList.emplace_back(std::make_shared<MailData>())->SetPktData(mail);
    ++MailTotalCount;
  }
  SetPktPassSetData(pack.pass_);
  AddPktUnexpectedPackage(pack.unexpectedPackage_);
  UserData->SetPktData(pack.retGoods_);

  // Only this kind of list holds old item counts in place of gains. RewardList must not be changed
  // between building it and this call.
  if (!isGameResult && isStacked) ShowItemGains(pack.items_);
}

// The character's skills, costumes and weapons come in its own piece, apart from the pack's lists.
// SetRewardListPktProduct shows just the character, not these.
void GameInfo::AddPktNewChar(const PktInfoAddChar::Piece& added) {
  AddPktCharList(added.char_);
  AddPktCharSkillList(added.charSkills_);
  AddPktCostumeList(added.costumes_);
  AddPktWeaponList(added.weapons_);
  AddPktWeaponBookList(added.weaponBooks_);
}

void GameInfo::SetRewardListOfStage(const PktInfoProductPack& pack) {
  RewardList.clear();
  // Amounts are assigned, not added, so a later piece of the same type replaces an earlier one.
  // They go to the stage's result and not into RewardList, which gets the drawn rewards.
  for (const PktInfoProductPack::Goods& goods : pack.goodsInfos_)
    if (int64_t* amount =
            entryAt(GameResultData->Goods, toNumber(goods.type_), "The list of a stage's goods"))
      *amount = goods.value_;
  for (const PktInfoProductPack::Lottery& drawn : pack.lotteryInfos_) {
    const auto drop = static_cast<DropType>(drawn.dropTP_);
    auto reward = std::make_shared<RewardData>(static_cast<int64_t>(drawn.uid_), toNumber(drawn.rwdTP_),
                                               static_cast<int32_t>(drawn.idx_), drawn.value_,
                                               drop == DropType::SPT_DROP, drop == DropType::BUFF_DROP,
                                               drop == DropType::BUFF_DROP_ACTIVE);
    reward->bNew = pack.IsNew(drawn);
    RewardList.push_back(std::move(reward));
  }
}

// Stacked, goods of one type are merged into one entry and items are shown by the gain of each
// stack. Otherwise each goods piece has its own entry, and items are listed as the packet says
// they were added.
void GameInfo::SetRewardListPktProduct(const PktInfoProductPack& pack, bool isStacked) {
  RewardList.clear();
  // Rewards without a unique id of their own, such as goods, costumes and marks, keep 0 here.
  const auto show = [this](eREWARDTYPE type, uint32_t index, int64_t value, uint64_t uid = 0) {
    RewardList.push_back(std::make_shared<RewardData>(static_cast<int64_t>(uid), toNumber(type),
                                                      static_cast<int32_t>(index),
                                                      static_cast<int32_t>(value), false, false, false));
  };

  for (const PktInfoProductPack::Goods& goods : pack.goodsInfos_) {
    if (goods.value_ < 1) continue;
    const int32_t type = toNumber(goods.type_);
    // For example, 100 and 50 of the same type make one entry of 150 when stacked, and two entries
    // otherwise.
    const auto listed =
        isStacked ? firstOf(RewardList, &RewardData::Index, type) : nullptr;  // only goods so far
    if (listed)
      listed->Value = cappedSum(listed->Value, goods.value_);
    else
      show(eREWARDTYPE::GOODS, static_cast<uint32_t>(type), goods.value_);
  }
  for (const PktInfoAddChar::Piece& character : pack.charInfos_)
    show(eREWARDTYPE::CHAR, character.char_.tableID_, 1, character.char_.cuid_);
  for (const PktInfoCostume::Piece& costume : pack.costumes_.infos_)
    show(eREWARDTYPE::COSTUME, costume.tableID_, 1);
  for (const PktInfoCard::Piece& card : pack.cards_.infos_)
    show(eREWARDTYPE::CARD, card.tableID_, 1, card.cardUID_);
  for (const PktInfoWeapon::Piece& weapon : pack.weapons_.infos_)
    show(eREWARDTYPE::WEAPON, weapon.tableID_, 1, weapon.weaponUID_);
  if (isStacked) {
    // For now with the count held before: ShowItemGains makes a gain of it.
    for (const PktInfoItem::Piece& item : pack.items_.infos_) {
      // The cast to int64_t selects the lookup by unique id. A stack not held yet starts from 0,
      // so its whole count becomes the gain.
      const auto held = GetItemData(static_cast<int64_t>(item.itemUID_));
      show(eREWARDTYPE::ITEM, item.tableID_, held ? held->Count : 0, item.itemUID_);
    }
  } else {
    std::map<uint32_t, uint64_t> brought;  // the stacks of the reward itself, by table id
    for (const PktInfoItem::Piece& item : pack.items_.infos_)
      brought.try_emplace(item.tableID_, item.itemUID_);
    for (const PktInfoAddItem::Piece& item : pack.addItemInfos_.infos_) {
      // Here the cast to int32_t selects the lookup by table id. The pack's items are not in the
      // store yet, so a new item's stack has to come from the pack; if it is not there either, the
      // map yields 0.
      const auto held = GetItemData(static_cast<int32_t>(item.tid_));
      const uint64_t stack = held ? static_cast<uint64_t>(held->ItemUID) : brought[item.tid_];
      show(eREWARDTYPE::ITEM, item.tid_, item.addCnt_, stack);
    }
  }
  for (const PktInfoGem::Piece& gem : pack.gems_.infos_) show(eREWARDTYPE::GEM, gem.tableID_, 1, gem.gemUID_);
  for (const uint32_t mark : pack.marks_.tids_.tids_) show(eREWARDTYPE::USERMARK, mark, 1);
  // A badge is listed by the id of its first option rather than by a table id.
  for (const PktInfoBadge::Piece& badge : pack.badges_.infos_)
    show(eREWARDTYPE::BADGE, badge.opt_[0].optID_, 1, badge.badgeUID_);
  for (const uint32_t theme : pack.lobbyTheme_.tids_.tids_) show(eREWARDTYPE::LOBBYTHEME, theme, 1);
}

// They stand in the list of rewards one behind the other, in the packet's order.
void GameInfo::ShowItemGains(const PktInfoItem& items) {
  const auto isItem = [](const Shared<RewardData>& reward) {
    return reward->Type == toNumber(eREWARDTYPE::ITEM);
  };
  auto reward = std::find_if(RewardList.begin(), RewardList.end(), isItem);
  for (const PktInfoItem::Piece& item : items.infos_) {
    // Each item takes the next entry without a check for the end of the list. RewardList must
    // therefore have been built from these same items, with the stacked form.
    RewardData& shown = **reward++;
    // The entry holds the old count until now: with 7 held before and 10 in the packet, the gain
    // shown is 3.
    shown.Value = cappedDifference(static_cast<int32_t>(item.cnt_), shown.Value);
  }
}

void GameInfo::SetPktUserDataChange(const PktInfoUserDataChange& change) {
  ApplyProduct(change.products_, false, true);
  ApplyPktInfoAchieve(change.achieves_);
  ApplyPktMission(change.mission_);
}

// --- Materials

void GameInfo::ApplyPktInfoMaterCard(const PktInfoUIDList& used) {
  removeEach(CardList, &CardData::CardUID, used.uids_);
}
void GameInfo::ApplyPktInfoMaterWeapon(const PktInfoUIDList& used) {
  removeEach(WeaponList, &WeaponData::WeaponUID, used.uids_);
}
void GameInfo::ApplyPktInfoMaterGem(const PktInfoUIDList& used) {
  removeEach(GemList, &GemData::GemUID, used.uids_);
}

void GameInfo::ApplyPktInfoMaterItem(const PktInfoConsumeItem& used) {
  std::vector<uint64_t> gone;
  // The packet states what remains, not what was used, so the count is replaced and not reduced.
  // Stacks marked as deleted are collected and removed after the loop, and an unknown stack is
  // passed over.
  for (const PktInfoConsumeItem::Piece& item : used.infos_)
    if (item.delFlag_ != 0)
      gone.push_back(item.uid_);
    else if (const auto stack = GetItemData(static_cast<int64_t>(item.uid_)))
      stack->Count = static_cast<int32_t>(item.remainCnt_);
  removeEach(ItemList, &ItemData::ItemUID, gone);
}

void GameInfo::ApplyPktInfoMaterItemGoods(const PktInfoConsumeItemAndGoods& used) {
  ApplyPktInfoMaterItem(used.items_);
  UserData->SetPktData(used.goods_);
}

void GameInfo::ApplyPktInfoFacilityOperationAckMater(
    const std::vector<PktInfoFacilityOperationReq::Mater>& used) {
  std::vector<uint64_t> weapons, cards;
  // Only weapons and cards are taken out here; materials of another kind are left alone.
  for (const PktInfoFacilityOperationReq::Mater& mater : used) {
    if (mater.kind_ == eContentsPosKind::WEAPON) weapons.push_back(mater.uid_);
    if (mater.kind_ == eContentsPosKind::CARD) cards.push_back(mater.uid_);
  }
  removeEach(WeaponList, &WeaponData::WeaponUID, weapons);
  removeEach(CardList, &CardData::CardUID, cards);
}

// --- Stages

void GameInfo::ApplyStageGameResult(const PktInfoStageGameResultAck& result) {
  ::UserData& user = *UserData;
  ::GameResultData& shown = *GameResultData;
  const auto stageId = static_cast<int32_t>(result.clearStageTID_);
  AddPktMonsterBookList(result.monsterBooks_);
  ApplyPktTimeAttackClearList(result.timeRecord_);

  // Without the character that played, the rest of the result still counts.
  const Shared<CharData> character = GetCharData(static_cast<int64_t>(result.charUID_));
  // The result object is reused from stage to stage, so it is reset before the old values are
  // noted. Those have to be read now, because the records are overwritten in place further down.
  shown.Init();
  shown.StageID = stageId;
  shown.UserBeforeLevel = user.Level;
  shown.UserBeforeExp = user.Exp;
  shown.CharUID = static_cast<int64_t>(result.charUID_);
  if (character) {
    shown.CharBeforeGrade = character->Grade;
    shown.CharBeforeLevel = character->Level;
    shown.CharBeforeExp = character->Exp;
    // The card ids are copied so that both calls of noteFavor look at the same cards.
    shown.CardUID = character->EquipCard;
  }
  noteFavor(*this, shown.CardUID, shown.CardFavorBeforeLevel, shown.CardFavorBeforeExp);

  // Without this flag the user keeps level and experience, and the values before and after come
  // out equal.
  if (result.isChangeUser_) {
    user.Level = result.userExpLv_.lv_;
    user.Exp = static_cast<int32_t>(result.userExpLv_.exp_);
  }
  if (character && result.isChangeChar_) {
    character->Level = result.charExpLv_.lv_;
    character->Exp = static_cast<int32_t>(result.charExpLv_.exp_);
    character->PassviePoint = static_cast<int32_t>(result.charSkillPT_);
  }
  // A negative count leaves the stored one as it is, while 0 is stored like any other.
  if (character && result.charSecretCnt_ >= 0) character->SecretQuestCount = result.charSecretCnt_;
  // The new favour has to arrive between the two calls of noteFavor, or both would note the same
  // state.
  UpdatePktCardBookList(result.cardBook_);

  shown.UserAfterLevel = user.Level;
  shown.UserAfterExp = user.Exp;
  if (character) {
    shown.CharAfterLevel = character->Level;
    shown.CharAfterExp = character->Exp;
  }
  noteFavor(*this, shown.CardUID, shown.CardFavorAfterLevel, shown.CardFavorAfterExp);

  // The ticket time that follows goes to AP for that type and to BP for any other type.
  NoteStageClear(stageId, result.missionRewardFlag_);
  (result.ticketType == eGOODSTYPE::AP ? user.APRemainTime : user.BPRemainTime) =
      GetLocalTime(result.ticketNextTime_);
  // The special part of the packet is read only for a special stage; a stage without a row is
  // treated as an ordinary one.
  const auto* row = Rows().FindStage(stageId);
  if (row && row->StageType == toNumber(eSTAGETYPE::STAGE_SPECIAL)) {
    user.LastPlaySpecialModeTime = GetLocalTime(result.info_.special_.nextTime_);
    user.NextPlaySpecialModeTableID = static_cast<int32_t>(result.info_.special_.tableID_);
  }
  // 0 keeps the prologue value that the user has.
  if (result.info_.arenaProc_ != 0) user.ArenaPrologueValue = result.info_.arenaProc_;
  ApplyPktInfoMaterItem(result.useItem_);
}

void GameInfo::NoteStageClear(int32_t stageId, uint32_t missions) {
  // The clear is wrapped as a packet piece, so the record takes it in through the same SetPktData
  // as one from the server.
  PktInfoStageClear::Piece clear;
  clear.tableID_ = static_cast<uint32_t>(stageId);
  clear.rewardFlag_ = missions;
  // This has to be asked before the next line, which creates the record if it is missing.
  // ClearedFirstTime then runs with the record already in the list.
  const bool isFirst = !GetStageClearData(stageId);
  firstOrNew(StageClearList, &StageClearData::TableID, stageId).SetPktData(clear);
  if (isFirst) ClearedFirstTime(stageId);
}
