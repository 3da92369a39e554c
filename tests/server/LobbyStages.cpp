// What the lobby server does with stages: by the same rules and tables as the game's.

#include "core/CurrentGameConfig.h"
#include "core/enums/stages.h"
#include "economy/stage_runs.h"
#include "engine/time/clock.h"
#include "rules/GameSupport.h"
#include "rules/special_mode.h"
#include "server/TestServer.h"
#include "server/accounts.h"
#include "state/GameInfo.h"

namespace {

using Stage = GameTable::Stage::Param;

void GiveGoods(Gift& gift, const Stage& stage, int32_t goldPieces) {
  const GameConfig& config = CurrentGameConfig();
  const auto gold = static_cast<float>(stage.RewardGold);
  const float bonus =
      std::min(config.StageGoldDropAddRate * static_cast<float>(goldPieces), config.StageGoldDropAddMaxRate);
  if (goldPieces > 0) gift.AddGoods(eGOODSTYPE::GOLD, static_cast<int64_t>(bonus * gold + gold));
  gift.AddGoods(eGOODSTYPE::ROOMPOINT,
                static_cast<int64_t>(config.RPRatePerTicket * static_cast<float>(stage.Ticket)));
  if (stage.StageType == toNumber(eSTAGETYPE::STAGE_SPECIAL))
    gift.AddGoods(eGOODSTYPE::CASH, config.SpecialModeRewardCash);
}

// The account rises; every level fills up its tickets once.
void Learn(Gift& gift, Account& account, int32_t exp) {
  PktInfoExpLv& user = account.userInfo_.expLv_;
  const auto held = static_cast<int32_t>(user.exp_);
  user.exp_ += static_cast<uint32_t>(std::min(exp, GameSupport::GetRemainAccountExpToMaxLevel(held)));
  const uint8_t before = user.lv_;
  user.lv_ = static_cast<uint8_t>(GameSupport::GetAccountExpLevel(static_cast<int32_t>(user.exp_)));
  for (int32_t level = before; level < user.lv_; ++level) gift.AddGoods(eGOODSTYPE::AP, MaxAP(account));
}

void Learn(PktInfoChar& character, const Stage& stage) {
  const auto held = static_cast<int32_t>(character.exp_);
  const int32_t gain =
      std::min(stage.RewardCharEXP, GameSupport::GetRemainCharExpToMaxLevel(held, character.grade_));
  character.exp_ += static_cast<uint32_t>(gain);
  character.lv_ = static_cast<uint8_t>(GameSupport::GetCharacterExpLevel(held + gain, character.grade_));
  character.passivePT_ += static_cast<uint32_t>(stage.RewardSkillPoint);
}

// The cards that the character carries grow fond of it.
void GrowFond(Account& account, const PktInfoChar& character, int32_t exp, PktInfoCardBook& changed) {
  for (const PktInfoCard::Piece& card : account.cards_.infos_) {
    if (card.posKind_ != eContentsPosKind::CHAR || card.posValue_ != character.cuid_) continue;
    PktInfoCardBook::Piece* entry =
        Find(account.cardBooks_.infos_, &PktInfoCardBook::Piece::tableID_, card.tableID_);
    if (!entry) continue;
    CardBookData known;
    known.SetPktData(*entry);
    entry->favorExp_ +=
        static_cast<uint32_t>(std::min(exp, GameSupport::GetRemainCardFavorToMaxLevel(known)));
    const uint8_t before = entry->favorLv_;
    entry->favorLv_ = static_cast<uint8_t>(
        GameSupport::GetCardFavorLevel(known.TableID, static_cast<int32_t>(entry->favorExp_)));
    if (entry->favorLv_ != before && entry->favorLv_ == CurrentGameConfig().CardFavorMaxLevel)
      entry->DoOnFlag(toNumber(PktInfoCardBook::Piece::STATE::MAX_FAVOR_LV));
    changed.infos_.push_back(*entry);
  }
}

// The missions that are done by now. The last one that was open brings cash.
uint32_t ClearMissions(Gift& gift, Account& account, const Stage& stage,
                       const PktInfoStageGameResultReq& end) {
  const auto stageId = static_cast<uint32_t>(stage.ID);
  PktInfoStageClear::Piece* clear =
      Find(account.stageClears_.infos_, &PktInfoStageClear::Piece::tableID_, stageId);
  if (!clear) clear = &account.stageClears_.infos_.emplace_back();
  clear->tableID_ = stageId;
  const uint32_t before = clear->rewardFlag_;
  const std::pair<int32_t, bool> missions[] = {{stage.Mission_00, end.mission0_},
                                               {stage.Mission_01, end.mission1_},
                                               {stage.Mission_02, end.mission2_}};
  bool isAllClear = true;
  for (uint32_t i = 0; i < std::size(missions); ++i) {
    if (missions[i].first <= 0) continue;
    if (missions[i].second) clear->DoOnClear(i);
    isAllClear &= clear->IsOnClear(i);
  }
  if (isAllClear && clear->rewardFlag_ != before)
    gift.AddGoods(eGOODSTYPE::CASH, CurrentGameConfig().StageMissionClearCash);
  return clear->rewardFlag_;
}

void MeetMonsters(Account& account, const Stage& stage, PktInfoMonsterBook& met) {
  for (const int32_t monster :
       {stage.Monster1, stage.Monster2, stage.Monster3, stage.Monster4, stage.Monster5}) {
    PktInfoMonsterBook::Piece entry;
    entry.tableID_ = static_cast<uint32_t>(monster);
    if (monster <= 0 ||
        Find(account.monsterBooks_.infos_, &PktInfoMonsterBook::Piece::tableID_, entry.tableID_))
      continue;
    account.monsterBooks_.infos_.push_back(entry);
    met.infos_.push_back(entry);
  }
}

// --- Tickets. Several runs are paid at once, a fast quest with tickets of its own, too.

int32_t RunsOf(const PktInfoStageGameStartReq& start) {
  return economy::ChooseRuns(CurrentGameConfig(), start.ticketMultipleIdx_, 0).runs;
}

bool IsFast(const PktInfoStageGameStartReq& start) {
  return PktMsgType::IsOnBitIdx_Func(start.optFlag_, toNumber(PktInfoStageGameStartReq::OPT::FAST_QUEST));
}

uint64_t CostOf(const Stage& stage, const PktInfoStageGameStartReq& start) {
  const bool isCheaperDay = stage.StageType == toNumber(eSTAGETYPE::STAGE_DAILY) &&
                            GameSupport::IsOnDayOfWeek(stage.TypeValue, clock::utcNow().dayOfWeek());
  const int32_t one = economy::TicketsOfRun(stage, {.isCheaperDay = isCheaperDay}, CurrentGameConfig());
  return static_cast<uint64_t>(one * RunsOf(start));
}

bool IsSameRun(const PktInfoStageGameStartReq& a, const PktInfoStageGameStartReq& b) {
  return a.stageTID_ == b.stageTID_ && a.cuid_ == b.cuid_ && a.ticketMultipleIdx_ == b.ticketMultipleIdx_ &&
         a.optFlag_ == b.optFlag_;
}

PktInfoItem::Piece* FastQuestTickets(Account& account, int32_t count) {
  return FindItemsOf(account, CurrentGameConfig().FastQuestTicketID, count);
}

// --- What some kinds of stages keep

void NoteTime(Account& account, const Stage& stage, uint64_t character, uint32_t milliseconds,
              PktInfoTimeAtkStageRec& told) {
  const auto id = static_cast<uint32_t>(stage.ID);
  PktInfoTimeAtkStageRec::Piece* record =
      Find(account.timeRecord_.infos_, &PktInfoTimeAtkStageRec::Piece::stageTID_, id);
  if (record && record->timeRecord_Ms_ <= milliseconds) return;
  if (!record) record = &account.timeRecord_.infos_.emplace_back();
  record->stageTID_ = id;
  record->charUID_ = character;
  record->timeRecord_Ms_ = milliseconds;
  record->delTime_ = ServerTime(TimeSpan::fromDays(CurrentGameConfig().TimeAttackModeRecordDay));
  told.infos_ = {*record};
}

// The next game of the special mode comes after a while.
void PlayedSpecialMode(Account& account, const Stage& stage) {
  const auto games = Tables().FindAllStage(
      [](const Stage& s) { return s.StageType == toNumber(eSTAGETYPE::STAGE_SPECIAL); });
  const auto played = std::ranges::find(games, &stage);
  const size_t next =
      played == games.end() ? 0 : static_cast<size_t>(played - games.begin() + 1) % games.size();
  account.stageInfo_.special_.tableID_ = static_cast<uint32_t>(games[next]->ID);
  account.stageInfo_.special_.nextTime_ =
      ServerTime(TimeSpan::fromSeconds(60.0 * CurrentGameConfig().SpecialModeRefreshTime));
}

}  // namespace

void LobbyServer::ReqStageStart(Client& client, const std::shared_ptr<PktInfoStageGameStartReq>& start) {
  Account& account = *client.account;
  const Stage* stage = Tables().FindStage(static_cast<int32_t>(start->stageTID_));
  const auto refuse = [&] { Refuse(client, GlobalC2S::Common::ReqStageStart); };
  if (!stage || !Find(account.charInfo_, &PktInfoChar::cuid_, start->cuid_)) return refuse();
  uint64_t& tickets = Goods(account, economy::TicketOf(*stage));
  // Paid until its end arrives: whoever lost the connection or the result plays it again.
  const auto begun = world.stages.find(account.userInfo_.uuid_);
  const bool isPaid = begun != world.stages.end() && IsSameRun(begun->second, *start);
  const uint64_t cost = isPaid ? 0 : CostOf(*stage, *start);
  if (tickets < cost || (IsFast(*start) && !FastQuestTickets(account, RunsOf(*start)))) return refuse();

  PktInfoUpdateTicketUserNoti paid;
  paid.ticketType_ = economy::TicketOf(*stage);
  paid.resultTicket_ = tickets -= cost;
  paid.nextTime_ = ServerTime(TimeSpan::fromSeconds(300));
  global.NotiUpdateTicket(client.host, paid);

  world.stages[account.userInfo_.uuid_] = *start;
  PktInfoStageGameStartAck answer;
  answer.cuid_ = start->cuid_;
  answer.stageTID_ = start->stageTID_;
  answer.nBoxMaxCnt_ = static_cast<uint8_t>(stage->N_DropMaxCnt);
  global.AckStageStart(client.host, answer);
}

void LobbyServer::ReqStageEnd(Client& client, const std::shared_ptr<PktInfoStageGameResultReq>& end) {
  Account& account = *client.account;
  const auto played = world.stages.extract(account.userInfo_.uuid_);
  if (played.empty()) return Refuse(client, GlobalC2S::Common::ReqStageEnd);
  const Stage& stage = *Tables().FindStage(static_cast<int32_t>(played.mapped().stageTID_));
  PktInfoChar& character = *Find(account.charInfo_, &PktInfoChar::cuid_, played.mapped().cuid_);

  PktInfoStageGameResultAck result;
  Gift gift(world, account);
  const uint8_t rank = account.userInfo_.expLv_.lv_;
  GiveGoods(gift, stage, end->dropGoldItemCnt_);
  Learn(gift, account, stage.RewardEXP);
  Learn(character, stage);
  GrowFond(account, character, stage.RewardCardFavor, result.cardBook_);
  result.missionRewardFlag_ = ClearMissions(gift, account, stage, *end);
  const int32_t boxes = std::min<int32_t>(stage.N_DropMaxCnt, end->nTakeBoxCnt_);
  gift.Draw(stage.N_DropID, boxes);
  MeetMonsters(account, stage, result.monsterBooks_);
  SendRankMails(client, rank);

  if (stage.StageType == toNumber(eSTAGETYPE::STAGE_MAIN_STORY))
    Count(client, eMISSIONTYPE::WM_Con_MainStageClear);
  if (stage.StageType == toNumber(eSTAGETYPE::STAGE_DAILY))
    Count(client, eMISSIONTYPE::WM_Con_DailyStageClear);
  Count(client, eMISSIONTYPE::WM_Con_StageGetItem, boxes);
  CountStage(client);

  if (stage.StageType == toNumber(eSTAGETYPE::STAGE_TIMEATTACK))
    NoteTime(account, stage, character.cuid_, end->clearTime_Ms, result.timeRecord_);
  if (stage.StageType == toNumber(eSTAGETYPE::STAGE_SPECIAL)) PlayedSpecialMode(account, stage);
  result.info_ = account.stageInfo_;
  const PktInfoStageGameStartReq& start = played.mapped();
  if (const auto* stack = IsFast(start) ? FastQuestTickets(account, RunsOf(start)) : nullptr)
    result.useItem_.infos_ = {TakeItems(account, stack->itemUID_, static_cast<uint32_t>(RunsOf(start)))};

  result.charUID_ = character.cuid_;
  result.clearStageTID_ = static_cast<uint32_t>(stage.ID);
  result.userExpLv_ = account.userInfo_.expLv_;
  result.charExpLv_.lv_ = character.lv_;
  result.charExpLv_.exp_ = character.exp_;
  result.charSkillPT_ = character.passivePT_;
  result.charSecretCnt_ = -1;
  result.ticketType = economy::TicketOf(stage);
  result.ticketNextTime_ = ServerTime(TimeSpan::fromSeconds(300));
  result.isChangeUser_ = result.isChangeChar_ = true;
  global.AckStageEnd(client.host, result, gift.Pack());
}

void LobbyServer::ReqStageEndFail(Client& client, const std::shared_ptr<PktInfoStageGameEndFail>&) {
  world.stages.erase(client.account->userInfo_.uuid_);
  global.AckStageEndFail(client.host);
}

// --- Time attack: everybody who plays here, and three neighbours who did before.

static PktInfoTimeAtkRankStage RankingOf(const ServerWorld& world, const Stage& stage) {
  constexpr const char* kNeighbours[] = {"Berta", "Anselm", "Oda"};
  const auto id = static_cast<uint32_t>(stage.ID);
  PktInfoTimeAtkRankStage ranking;
  ranking.header_.stageID_ = id;
  ranking.header_.updateTM_ = 1;
  const auto add = [&](const std::string& name, uint64_t uuid, uint32_t milliseconds,
                       const PktInfoChar& character) {
    PktInfoTimeAtkRankStage::Piece& user = ranking.infos_.emplace_back();
    user.nickName_ = name;
    user.uuid_ = uuid;
    user.timeRecord_Ms_ = milliseconds;
    user.markID_ = user.userLv_ = 1;
    user.charID_ = character.tableID_;
    user.costumeID_ = character.costumeID_;
    user.charLv_ = character.lv_;
    user.charGrade_ = character.grade_;
  };
  for (const auto& [uuid, account] : world.accounts) {
    const auto* record = Find(account->timeRecord_.infos_, &PktInfoTimeAtkStageRec::Piece::stageTID_, id);
    const auto* character =
        record ? Find(account->charInfo_, &PktInfoChar::cuid_, record->charUID_) : nullptr;
    if (character) add(account->userInfo_.nickName_, uuid, record->timeRecord_Ms_, *character);
  }
  for (uint32_t i = 0; i < std::size(kNeighbours); ++i) {
    PktInfoChar character;
    character.tableID_ = i + 1;
    character.costumeID_ = i + 1;
    character.lv_ = character.grade_ = 1;
    add(kNeighbours[i], i + 1, 61'000 + 17'345 * i, character);
  }
  std::ranges::stable_sort(ranking.infos_, {}, &PktInfoTimeAtkRankStage::Piece::timeRecord_Ms_);
  return ranking;
}

void LobbyServer::ReqTimeAtkRankingList(Client& client,
                                        const std::shared_ptr<PktInfoTimeAtkRankingHeader>& known) {
  PktInfoTimeAtkRankStageList rankings;
  for (const auto& wanted : known->infos_)
    if (const Stage* stage = Tables().FindStage(static_cast<int32_t>(wanted.stageID_)))
      rankings.infos_.push_back(RankingOf(world, *stage));
  global.AckTimeAtkRankingList(client.host, rankings);
}

void LobbyServer::ReqTimeAtkRankerDetail(Client& client,
                                         const std::shared_ptr<PktInfoTimeAtkRankerDetailReq>& wanted) {
  const Stage* stage = Tables().FindStage(static_cast<int32_t>(wanted->stageID_));
  PktInfoTimeAtkRankStage ranking = stage ? RankingOf(world, *stage) : PktInfoTimeAtkRankStage();
  const auto* ranker = Find(ranking.infos_, &PktInfoTimeAtkRankStage::Piece::uuid_, wanted->uuid_);
  if (!ranker) return Refuse(client, GlobalC2S::Common::ReqTimeAtkRankerDetail);
  PktInfoTimeAtkRankerDetailAck detail;
  detail.stageID_ = wanted->stageID_;
  detail.simpleInfo_ = *ranker;
  detail.charInfo_.charID_ = ranker->charID_;
  detail.charInfo_.costumeID_ = ranker->costumeID_;
  detail.charInfo_.lv_ = ranker->charLv_;
  detail.charInfo_.grade_ = ranker->charGrade_;
  global.AckTimeAtkRankerDetail(client.host, detail);
}

// --- The special mode and the secret stages

bool LobbyServer::UseForSpecialMode(Client& client, const PktInfoUseItemReq& use) {
  Account& account = *client.account;
  const PktInfoItem::Piece* stack = FindItems(account, use.item_.uid_, use.item_.cnt_);
  const auto* item = stack ? Tables().FindItem(static_cast<int32_t>(stack->tableID_)) : nullptr;
  if (!item || item->Type != toNumber(eITEMTYPE::MATERIAL)) return false;
  const bool isChange = item->SubType == GameSupport::kChangesSpecialMode;
  if (!isChange && item->SubType != GameSupport::kOpensSpecialMode) return false;

  PktInfoStage::Special& special = account.stageInfo_.special_;
  if (isChange) special.tableID_ = static_cast<uint32_t>(use.value1_);
  special.nextTime_ = ServerTime();
  PktInfoUseItemStageSpecialAck answer;
  answer.useItem_.infos_ = {TakeItems(account, use.item_.uid_, use.item_.cnt_)};
  answer.special_ = special;
  answer.subItemType_ = static_cast<uint8_t>(item->SubType);
  product.AckUseItemStageSpecial(client.host, answer);
  return true;
}

// Tickets bring the tries back.
void LobbyServer::ReqResetSecretCntChar(Client& client, const std::shared_ptr<PktInfoUIDList>& wanted) {
  Account& account = *client.account;
  const ::GameConfig& config = CurrentGameConfig();
  std::vector<PktInfoChar*> heroes;
  for (const uint64_t uid : wanted->uids_)
    heroes.push_back(Find(account.charInfo_, &PktInfoChar::cuid_, uid));
  const int32_t price = config.SecretResetTicketCount * static_cast<int32_t>(heroes.size());
  const auto* tickets = FindItemsOf(account, config.SecretResetTicketID, price);
  if (!tickets || std::ranges::count(heroes, nullptr) > 0)
    return Refuse(client, GlobalC2S::Common::ReqResetSecretCntChar);
  for (PktInfoChar* hero : heroes) hero->secretCnt_ = static_cast<uint8_t>(config.SecretQuestEntranceCount);
  PktInfoCharSecretCntRst answer;
  answer.consume_.items_.infos_ = {TakeItems(account, tickets->itemUID_, static_cast<uint32_t>(price))};
  answer.chars_ = *wanted;
  global.AckResetSecretCntChar(client.host, answer);
}

// For every rank since then.
void LobbyServer::SendRankMails(Client& client, uint8_t before) {
  Account& account = *client.account;
  for (int32_t rank = before + 1; rank <= account.userInfo_.expLv_.lv_; ++rank) {
    const auto* reward = Tables().FindRankUPReward(rank);
    const auto* product =
        reward ? Tables().FindRandom([&](const auto& row) { return row.GroupID == reward->RewardGroupID; })
               : nullptr;
    if (!product) continue;
    PktInfoProductOne one;
    one.type_ = eREWARDTYPE{static_cast<uint8_t>(product->ProductType)};
    one.index_ = static_cast<uint32_t>(product->ProductIndex);
    one.value_ = static_cast<uint32_t>(product->ProductValue);
    AddMail(world, account, toNumber(eMailType::Rank), rank, one);
    global.NotiAddMail(client.host, PageOf(account, 0, 0));
  }
}
