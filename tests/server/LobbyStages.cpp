// What the lobby server does with stages: by the same rules and tables as the game's.

#include "core/CurrentGameConfig.h"
#include "core/enums/stages.h"
#include "rules/GameSupport.h"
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

}  // namespace

void LobbyServer::ReqStageStart(Client& client, const std::shared_ptr<PktInfoStageGameStartReq>& start) {
  Account& account = *client.account;
  const Stage* stage = Tables().FindStage(static_cast<int32_t>(start->stageTID_));
  uint64_t& tickets = Goods(account, eGOODSTYPE::AP);
  if (!stage || !Find(account.charInfo_, &PktInfoChar::cuid_, start->cuid_) ||
      tickets < static_cast<uint64_t>(stage->Ticket))
    return Refuse(client, GlobalC2S::Common::ReqStageStart);

  PktInfoUpdateTicketUserNoti paid;
  paid.ticketType_ = eGOODSTYPE::AP;
  paid.resultTicket_ = tickets -= static_cast<uint64_t>(stage->Ticket);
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

  result.charUID_ = character.cuid_;
  result.clearStageTID_ = static_cast<uint32_t>(stage.ID);
  result.userExpLv_ = account.userInfo_.expLv_;
  result.charExpLv_.lv_ = character.lv_;
  result.charExpLv_.exp_ = character.exp_;
  result.charSkillPT_ = character.passivePT_;
  result.charSecretCnt_ = -1;
  result.ticketType = eGOODSTYPE::AP;
  result.ticketNextTime_ = ServerTime(TimeSpan::fromSeconds(300));
  result.isChangeUser_ = result.isChangeChar_ = true;
  global.AckStageEnd(client.host, result, gift.Pack());
}

void LobbyServer::ReqStageEndFail(Client& client, const std::shared_ptr<PktInfoStageGameEndFail>&) {
  world.stages.erase(client.account->userInfo_.uuid_);
  global.AckStageEndFail(client.host);
}

// The floors open one after another, and each pays once.
void LobbyServer::ReqArenaTowerGameStart(Client& client,
                                         const std::shared_ptr<PktInfoArenaTowerGameStartReq>& start) {
  const uint32_t highest = client.account->arenaTower_.info_.claerID_;
  if (!Tables().FindArenaTower(static_cast<int32_t>(start->towerID_)) || start->towerID_ > highest + 1)
    return Refuse(client, GlobalC2S::Common::ReqArenaTowerGameStart);
  world.floors[client.account->userInfo_.uuid_] = start->towerID_;
  PktInfoArenaTowerGameStartAck answer;
  answer.towerID_ = start->towerID_;
  answer.useCommuUuid_ = start->useCommuUuid_;
  global.AckArenaTowerGameStart(client.host, answer);
}

void LobbyServer::ReqArenaTowerGameEnd(Client& client,
                                       const std::shared_ptr<PktInfoArenaTowerGameEndReq>& end) {
  Account& account = *client.account;
  const auto played = world.floors.extract(account.userInfo_.uuid_);
  if (played.empty()) return Refuse(client, GlobalC2S::Common::ReqArenaTowerGameEnd);
  uint32_t& highest = account.arenaTower_.info_.claerID_;
  Gift gift(world, account);
  if (end->successFlag_ && played.mapped() > highest) {
    highest = played.mapped();
    const auto& floor = *Tables().FindArenaTower(static_cast<int32_t>(highest));
    gift.Add(eREWARDTYPE{static_cast<uint8_t>(floor.RewardType)}, floor.RewardIndex, floor.RewardValue);
  }
  PktInfoArenaTowerGameEndAck answer;
  answer.products_ = gift.Pack();
  answer.info_ = account.arenaTower_;
  global.AckArenaTowerGameEnd(client.host, answer);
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
