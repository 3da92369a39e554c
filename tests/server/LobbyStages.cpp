// What the lobby server does with stages: by the same rules and tables as the game's.

#include "core/CurrentGameConfig.h"
#include "core/enums/stages.h"
#include "economy/stage_ends.h"
#include "engine/time/clock.h"
#include "rules/account_growth.h"
#include "rules/card_growth.h"
#include "rules/character_growth.h"
#include "rules/special_mode.h"
#include "rules/stage_checks.h"
#include "server/TestServer.h"
#include "server/accounts.h"
#include "state/GameInfo.h"

namespace {

using Stage = GameTable::Stage::Param;
using Campaign = eGuerrillaCampaignType;

// The account rises; every level fills up its tickets once.
void Learn(Gift& gift, Account& account, int32_t exp) {
  // The gain is cut to what is missing to the highest level, and the level is then worked out anew
  // from the total, so one gain can raise several levels.
  PktInfoExpLv& user = account.userInfo_.expLv_;
  const auto held = static_cast<int32_t>(user.exp_);
  user.exp_ += static_cast<uint32_t>(std::min(exp, GameSupport::GetRemainAccountExpToMaxLevel(held)));
  const uint8_t before = user.lv_;
  user.lv_ = static_cast<uint8_t>(GameSupport::GetAccountExpLevel(static_cast<int32_t>(user.exp_)));
  // Rising from level 4 to 6 runs this twice, for 4 and 5, and gives two fillings. The new level
  // is already stored, so MaxAP sees it in both rounds.
  for (int32_t level = before; level < user.lv_; ++level) gift.AddGoods(eGOODSTYPE::AP, MaxAP(account));
}

// The character's grade decides both the highest level and the level that a total of experience
// stands for. Skill points are added in full, even when the experience is cut to 0.
void Learn(PktInfoChar& character, const economy::StageReward& reward) {
  const auto held = static_cast<int32_t>(character.exp_);
  const int32_t gain =
      std::min(reward.heroExp, GameSupport::GetRemainCharExpToMaxLevel(held, character.grade_));
  character.exp_ += static_cast<uint32_t>(gain);
  character.lv_ = static_cast<uint8_t>(GameSupport::GetCharacterExpLevel(held + gain, character.grade_));
  character.passivePT_ += static_cast<uint32_t>(reward.skillPoints);
}

// The cards that the character carries grow fond of it.
void GrowFond(Account& account, const PktInfoChar& character, int32_t exp, PktInfoCardBook& changed) {
  // Fondness is kept in the card book by tableID_, not on the card itself. A carried card without
  // an entry in the book is passed over.
  for (const PktInfoCard::Piece& card : account.cards_.infos_) {
    if (card.posKind_ != eContentsPosKind::CHAR || card.posValue_ != character.cuid_) continue;
    PktInfoCardBook::Piece* entry =
        Find(account.cardBooks_.infos_, &PktInfoCardBook::Piece::tableID_, card.tableID_);
    if (!entry) continue;
    // A copy of the entry from before the gain, needed to work out how much fondness still fits.
    CardBookData known;
    known.SetPktData(*entry);
    entry->favorExp_ +=
        static_cast<uint32_t>(std::min(exp, GameSupport::GetRemainCardFavorToMaxLevel(known)));
    const uint8_t before = entry->favorLv_;
    entry->favorLv_ = static_cast<uint8_t>(
        GameSupport::GetCardFavorLevel(known.TableID, static_cast<int32_t>(entry->favorExp_)));
    // The flag is set only at the moment when the level reaches its maximum; later calls find the
    // level unchanged.
    if (entry->favorLv_ != before && entry->favorLv_ == CurrentGameConfig().CardFavorMaxLevel)
      entry->DoOnFlag(toNumber(PktInfoCardBook::Piece::STATE::MAX_FAVOR_LV));
    changed.infos_.push_back(*entry);
  }
}

// Finds the stage's entry or adds an empty one. The caller gets a reference into the account's
// list, so marks set through it are kept; adding further entries while holding it could leave it
// dangling.
PktInfoStageClear::Piece& ClearOf(Account& account, const Stage& stage) {
  const auto id = static_cast<uint32_t>(stage.ID);
  auto& clears = account.stageClears_.infos_;
  if (auto* known = Find(clears, &PktInfoStageClear::Piece::tableID_, id)) return *known;
  clears.emplace_back().tableID_ = id;
  return clears.back();
}

// By their places; 0 where there is none
std::array<int32_t, 3> CardTypesOf(const Account& account, const PktInfoChar& character) {
  // A card's own type_ goes before the type in its row, unless it is 0. A card in slot 0 with
  // type_ 0 and row type 2, and one in slot 2 with type_ 3, give 2, 0, 3. Slots past the third are
  // ignored.
  std::array<int32_t, 3> types{};
  for (const PktInfoCard::Piece& card : account.cards_.infos_) {
    if (card.posKind_ != eContentsPosKind::CHAR || card.posValue_ != character.cuid_) continue;
    const auto* row = Tables().FindCard(static_cast<int32_t>(card.tableID_));
    if (row && card.posSlotNum_ < types.size())
      types[card.posSlotNum_] = card.type_ != 0 ? card.type_ : row->Type;
  }
  return types;
}

// Copies the old mission marks into doneBefore, so it must run before new ones are set. The caller
// adds cardTypes and rewards.
economy::WonStage Won(const PktInfoStageGameResultReq& end, const PktInfoStageClear::Piece& clear) {
  return {.goldPieces = end.dropGoldItemCnt_,
          .boxes = end.nTakeBoxCnt_,
          .missions = {end.mission0_, end.mission1_, end.mission2_},
          .doneBefore = {clear.IsOnClear(0), clear.IsOnClear(1), clear.IsOnClear(2)}};
}

// Only monsters new to the book go into met. Each is added to the account at once, so one that
// appears twice in the list is reported once.
void MeetMonsters(Account& account, const std::vector<int32_t>& monsters, PktInfoMonsterBook& met) {
  for (const int32_t monster : monsters) {
    PktInfoMonsterBook::Piece entry;
    entry.tableID_ = static_cast<uint32_t>(monster);
    if (Find(account.monsterBooks_.infos_, &PktInfoMonsterBook::Piece::tableID_, entry.tableID_)) continue;
    account.monsterBooks_.infos_.push_back(entry);
    met.infos_.push_back(entry);
  }
}

// --- Tickets. Several runs are paid at once, a fast quest with tickets of its own, too.

using RunOption = PktInfoStageGameStartReq::OPT;
// The enum value is the number of a bit, not a mask.
bool HasOption(const PktInfoStageGameStartReq& start, RunOption option) {
  return PktMsgType::IsOnBitIdx_Func(start.optFlag_, toNumber(option));
}

// Only where all missions are done.
economy::RunChoice RunsOf(const ServerWorld& world, const Account& account, const Stage& stage,
                          const PktInfoStageGameStartReq& start) {
  // Returns the default choice unless the stage allows several runs and its missions are all
  // marked. A mission id of 0 or less means there is none: with ids 5, 0, 8 only marks 0 and 2 are
  // needed.
  const auto& clears = account.stageClears_.infos_;
  const auto known =
      std::ranges::find(clears, static_cast<uint32_t>(stage.ID), &PktInfoStageClear::Piece::tableID_);
  const std::array<int32_t, 3> missions{stage.Mission_00, stage.Mission_01, stage.Mission_02};
  for (uint32_t i = 0; i < missions.size(); ++i)
    if (missions[i] > 0 && (known == clears.end() || !known->IsOnClear(i))) return {};
  if (stage.TicketMultiple != 1) return {};
  // The campaign's effect counts only if the client asked for it with MULTI_AP.
  const int32_t ofCampaign = HasOption(start, RunOption::MULTI_AP)
                                 ? CampaignEffect(world, Campaign::GC_Stage_Multiple, stage.StageType)
                                 : 0;
  return economy::ChooseRuns(CurrentGameConfig(), start.ticketMultipleIdx_, ofCampaign);
}

// Two things can lower the price of a run: the right weekday, in UTC, for daily stages, and a
// campaign, which time attacks do not get. TicketsOfRun settles the price of one run, and the runs
// multiply it: 10 tickets for one make 30 for three.
uint64_t CostOf(const ServerWorld& world, const Stage& stage, int32_t runs) {
  const bool isCheaperDay = stage.StageType == toNumber(eSTAGETYPE::STAGE_DAILY) &&
                            GameSupport::IsOnDayOfWeek(stage.TypeValue, clock::utcNow().dayOfWeek());
  const int32_t cheaper = stage.StageType == toNumber(eSTAGETYPE::STAGE_TIMEATTACK)
                              ? 0
                              : CampaignEffect(world, Campaign::GC_StageClear_APRateDown, stage.StageType);
  const int32_t one = economy::TicketsOfRun(stage, {isCheaperDay, cheaper}, CurrentGameConfig());
  return static_cast<uint64_t>(one * runs);
}

// Goes by the kind of ticket the stage takes: AP has its own recovery time, and any other kind
// uses that of BP.
PktInfoTime NextTicket(const Account& account, const Stage& stage) {
  return economy::TicketOf(stage) == eGOODSTYPE::AP ? account.userInfo_.ticketRemainTM_
                                                    : account.userInfo_.BPNextTM_;
}

// Whatever has become of the player's boosts since then.
bool IsSameRun(const PktInfoStageGameStartReq& a, const PktInfoStageGameStartReq& b) {
  // Switching the boost bit on in both flags hides a difference in it. If the bit were worth 4,
  // flags 1 and 5 would both become 5 and match; any other differing bit still tells the runs
  // apart.
  constexpr uint32_t kBoost = 1u << toNumber(RunOption::SK_BUF);
  return a.stageTID_ == b.stageTID_ && a.cuid_ == b.cuid_ && a.ticketMultipleIdx_ == b.ticketMultipleIdx_ &&
         (a.optFlag_ | kBoost) == (b.optFlag_ | kBoost);
}

// ReqStageStart asks this to check that the tickets suffice, ReqStageEnd to find the stack it
// takes them from.
PktInfoItem::Piece* FastQuestTickets(Account& account, int32_t count) {
  return FindItemsOf(account, CurrentGameConfig().FastQuestTicketID, count);
}

// --- What some kinds of stages keep

void NoteTime(Account& account, const Stage& stage, uint64_t character, uint32_t milliseconds,
              PktInfoTimeAtkStageRec& told) {
  // Keeps one best time per stage, whichever character ran it. An equal or slower time changes
  // nothing and leaves told empty.
  const auto id = static_cast<uint32_t>(stage.ID);
  PktInfoTimeAtkStageRec::Piece* record =
      Find(account.timeRecord_.infos_, &PktInfoTimeAtkStageRec::Piece::stageTID_, id);
  if (record && record->timeRecord_Ms_ <= milliseconds) return;
  if (!record) record = &account.timeRecord_.infos_.emplace_back();
  record->stageTID_ = id;
  record->charUID_ = character;
  record->timeRecord_Ms_ = milliseconds;
  // A new best time also sets a new date of expiry, counted in days.
  record->delTime_ = ServerTime(TimeSpan::fromDays(CurrentGameConfig().TimeAttackModeRecordDay));
  told.infos_ = {*record};
}

// The stage just played decides which one follows. SpecialModeRefreshTime is in minutes: 30
// becomes 1800 seconds.
void OpenNextGame(Account& account, const Stage& played) {
  account.stageInfo_.special_.tableID_ = static_cast<uint32_t>(economy::NextGame(Tables(), played.ID));
  account.stageInfo_.special_.nextTime_ =
      ServerTime(TimeSpan::fromSeconds(60.0 * CurrentGameConfig().SpecialModeRefreshTime));
}

}  // namespace

// Checks everything, then takes the tickets, remembers the run under the player's uuid and
// answers. ReqStageEnd and ReqStageEndFail remove what is remembered here.
void LobbyServer::ReqStageStart(Client& client, const std::shared_ptr<PktInfoStageGameStartReq>& start) {
  Account& account = *client.account;
  const Stage* stage = Tables().FindStage(static_cast<int32_t>(start->stageTID_));
  const auto refuse = [&] { Refuse(client, GlobalC2S::Common::ReqStageStart); };
  PktInfoChar* hero = Find(account.charInfo_, &PktInfoChar::cuid_, start->cuid_);
  if (!stage || !hero) return refuse();
  // Must come before the balance is looked at, so that tickets regained since the last look count
  // for this start.
  RecoverTickets(account);
  // A reference to the account's balance: the subtraction further down changes the account itself.
  uint64_t& tickets = Goods(account, economy::TicketOf(*stage));
  // Paid until its end arrives: whoever lost the connection or the result plays it again.
  const auto begun = world.stages.find(account.userInfo_.uuid_);
  // A repeated start of the same run costs neither tickets nor one of the character's secret
  // tries.
  const bool isPaid = begun != world.stages.end() && IsSameRun(begun->second, *start);
  const int32_t runs = RunsOf(world, account, *stage, *start).runs;
  const uint64_t cost = isPaid ? 0 : CostOf(world, *stage, runs);
  const bool isSecret = stage->StageType == toNumber(eSTAGETYPE::STAGE_SECRET);
  // Fast quest tickets are only checked here; ReqStageEnd takes them. A paid secret stage passes
  // with no tries left, since its try was used at the first start.
  if (tickets < cost || (HasOption(*start, RunOption::FAST_QUEST) && !FastQuestTickets(account, runs)) ||
      (isSecret && !isPaid && hero->secretCnt_ == 0))
    return refuse();
  if (isSecret && !isPaid) --hero->secretCnt_;

  PktInfoUpdateTicketUserNoti paid;
  paid.ticketType_ = economy::TicketOf(*stage);
  // Subtracts the cost and reports what is left in one go. For a repeated run the cost is 0, and
  // the client is still told its balance.
  paid.resultTicket_ = tickets -= cost;
  paid.nextTime_ = NextTicket(account, *stage);
  global.NotiUpdateTicket(client.host, paid);

  // There is one place per player, so starting a different run replaces the one that was open, and
  // that one would have to be paid again.
  world.stages[account.userInfo_.uuid_] = *start;
  PktInfoStageGameStartAck answer;
  answer.cuid_ = start->cuid_;
  answer.stageTID_ = start->stageTID_;
  answer.nBoxMaxCnt_ = static_cast<uint8_t>(stage->N_DropMaxCnt);
  global.AckStageStart(client.host, answer);
}

// Turns a finished run into rewards. The order matters: old marks and rank are read first, then
// experience, missions and goods are booked, and the answer is filled last from the changed
// account.
void LobbyServer::ReqStageEnd(Client& client, const std::shared_ptr<PktInfoStageGameResultReq>& end) {
  Account& account = *client.account;
  // Taking the run out makes a second end for it be refused. The extracted node keeps the start
  // data alive until this method returns.
  const auto played = world.stages.extract(account.userInfo_.uuid_);
  if (played.empty()) return Refuse(client, GlobalC2S::Common::ReqStageEnd);
  // Stage and character are used without a null test, because ReqStageStart remembers a run only
  // after finding both.
  const Stage& stage = *Tables().FindStage(static_cast<int32_t>(played.mapped().stageTID_));
  PktInfoChar& character = *Find(account.charInfo_, &PktInfoChar::cuid_, played.mapped().cuid_);

  const PktInfoStageGameStartReq& start = played.mapped();
  const auto type = static_cast<eSTAGETYPE>(stage.StageType);
  // Must be chosen before the new missions are marked, or the run that completes the last one
  // would already count as a multiple run.
  const economy::RunChoice choice = RunsOf(world, account, stage, start);
  PktInfoStageClear::Piece noted;  // a time attack has no missions
  // For a time attack the marks go into a local entry that is dropped at the end, so the account
  // gets no clear entry for such a stage.
  PktInfoStageClear::Piece& clear = type == eSTAGETYPE::STAGE_TIMEATTACK ? noted : ClearOf(account, stage);
  economy::WonStage won = Won(*end, clear);
  won.cardTypes = CardTypesOf(account, character);
  won.rewards = choice.rewards;
  economy::StageReward reward = economy::EndStage(Tables(), CurrentGameConfig(), stage, won);
  // The bonus is a percentage in whole numbers: 250 experience at 30 percent gain 75 and make 325,
  // while 15 at 10 percent gain only 1. It has to be added before the character learns.
  reward.heroExp +=
      reward.heroExp * CampaignEffect(world, Campaign::GC_StageClear_ExpRateUP, stage.StageType) / 100;

  PktInfoStageGameResultAck result;
  Gift gift(world, account);
  // Remembers the rank before Learn raises it; the letters further down depend on both the old and
  // the new one.
  const uint8_t rank = account.userInfo_.expLv_.lv_;
  Learn(gift, account, reward.exp);
  Learn(character, reward);
  GrowFond(account, character, reward.favour, result.cardBook_);
  // The reference is still good here, as nothing since ClearOf has added to the list of clears.
  // The flags sent next include these marks.
  for (uint32_t i = 0; i < reward.newMissions.size(); ++i)
    if (reward.newMissions[i]) clear.DoOnClear(i);
  result.missionRewardFlag_ = clear.rewardFlag_;
  for (const auto& drawn : {reward.team, reward.boxes, reward.luck})
    for (const economy::Gain& gain : drawn) gift.Show(gain);
  // Behind the gold of boxes: of two amounts of a kind, the client shows the last as the stage's own.
  for (const economy::Gain& goods : reward.goods) gift.Add(goods);
  MeetMonsters(account, reward.monsters, result.monsterBooks_);
  SendLetters(client, economy::RankLetters(Tables(), rank, account.userInfo_.expLv_.lv_));

  if (type == eSTAGETYPE::STAGE_MAIN_STORY) Count(client, eMISSIONTYPE::WM_Con_MainStageClear);
  if (type == eSTAGETYPE::STAGE_DAILY) Count(client, eMISSIONTYPE::WM_Con_DailyStageClear);
  // Counts once for each gain from the boxes, so five of them move the mission by 5.
  Count(client, eMISSIONTYPE::WM_Con_StageGetItem, static_cast<int32_t>(reward.boxes.size()));
  CountStage(client);

  if (type == eSTAGETYPE::STAGE_TIMEATTACK)
    NoteTime(account, stage, character.cuid_, end->clearTime_Ms, result.timeRecord_);
  if (type == eSTAGETYPE::STAGE_SPECIAL) OpenNextGame(account, stage);
  uint8_t& prologue = account.stageInfo_.arenaProc_;
  // Progress stops at 100: 90 and a TypeValue of 20 give 100, not 110.
  if (type == eSTAGETYPE::STAGE_PVP_PROLOGUE)
    prologue = static_cast<uint8_t>(std::min(prologue + stage.TypeValue, 100));
  // Copied only now, so the client receives the next special game and the new prologue progress
  // along with the result.
  result.info_ = account.stageInfo_;
  // The fast quest tickets are taken at the end of the run, as many as there were runs, and the
  // answer names them.
  if (const auto* stack =
          HasOption(start, RunOption::FAST_QUEST) ? FastQuestTickets(account, choice.runs) : nullptr)
    result.useItem_.infos_ = {TakeItems(account, stack->itemUID_, static_cast<uint32_t>(choice.runs))};

  result.charUID_ = character.cuid_;
  result.clearStageTID_ = static_cast<uint32_t>(stage.ID);
  // Levels, experience and skill points are sent as totals after the gains, not as differences.
  result.userExpLv_ = account.userInfo_.expLv_;
  result.charExpLv_.lv_ = character.lv_;
  result.charExpLv_.exp_ = character.exp_;
  result.charSkillPT_ = character.passivePT_;
  result.charSecretCnt_ = static_cast<int8_t>(character.secretCnt_);
  result.ticketType = economy::TicketOf(stage);
  result.ticketNextTime_ = NextTicket(account, stage);
  result.isChangeUser_ = result.isChangeChar_ = true;
  // The gift is packed last, so it also holds the tickets that Learn added for new levels.
  global.AckStageEnd(client.host, result, gift.Pack());
}

// A failed run is forgotten and its tickets are not returned, so the next start is paid anew. The
// answer is the same if no run was open.
void LobbyServer::ReqStageEndFail(Client& client, const std::shared_ptr<PktInfoStageGameEndFail>&) {
  world.stages.erase(client.account->userInfo_.uuid_);
  global.AckStageEndFail(client.host);
}

// --- Time attack: everybody who plays here, and three neighbours who did before.

static PktInfoTimeAtkRankStage RankingOf(const ServerWorld& world, const Stage& stage) {
  // Builds the ranking afresh from the accounts at each call, so a new record shows up at once.
  constexpr std::pair<const char*, uint8_t> kNeighbours[] = {{"Berta", 30}, {"Anselm", 28}, {"Oda", 27}};
  const auto id = static_cast<uint32_t>(stage.ID);
  PktInfoTimeAtkRankStage ranking;
  ranking.header_.stageID_ = id;
  ranking.header_.updateTM_ = 1;
  const auto add = [&](const std::string& name, uint64_t uuid, uint8_t rank, uint32_t mark,
                       uint32_t milliseconds, const PktInfoChar& character) {
    PktInfoTimeAtkRankStage::Piece& user = ranking.infos_.emplace_back();
    user.nickName_ = name;
    user.uuid_ = uuid;
    user.timeRecord_Ms_ = milliseconds;
    user.userLv_ = rank;
    user.markID_ = mark;
    user.charID_ = character.tableID_;
    user.costumeID_ = character.costumeID_;
    user.charLv_ = character.lv_;
    user.charGrade_ = character.grade_;
  };
  for (const auto& [uuid, account] : world.accounts) {
    const auto* record = Find(account->timeRecord_.infos_, &PktInfoTimeAtkStageRec::Piece::stageTID_, id);
    // The record names a character by uid. An account without a record for this stage, or without
    // that character, stays out of the ranking.
    const auto* character =
        record ? Find(account->charInfo_, &PktInfoChar::cuid_, record->charUID_) : nullptr;
    const PktInfoUser& user = account->userInfo_;
    if (character)
      add(user.nickName_, uuid, user.expLv_.lv_, user.markID_, record->timeRecord_Ms_, *character);
  }
  // The neighbours get uuids 1 to 3 and times of 61000, 78345 and 95690 milliseconds.
  for (uint32_t i = 0; i < std::size(kNeighbours); ++i) {
    PktInfoChar character;
    character.tableID_ = i + 1;
    character.costumeID_ = i + 1;
    character.lv_ = character.grade_ = 1;
    add(kNeighbours[i].first, i + 1, kNeighbours[i].second, 1, 61'000 + 17'345 * i, character);
  }
  // Fastest first. The sort is stable, so at equal times a player, added earlier, stands before a
  // neighbour.
  std::ranges::stable_sort(ranking.infos_, {}, &PktInfoTimeAtkRankStage::Piece::timeRecord_Ms_);
  return ranking;
}

// Unknown stages are left out without refusing the rest. Each known one is sent whole, as only the
// stage ID of the client's header is looked at.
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
  // The ranking must stay in a local variable, because ranker points into it. An unknown stage
  // gives an empty ranking, so it ends in the same refusal as an unknown player.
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
  // Handles two kinds of material: one opens the special mode, the other also changes its stage.
  // False means that the item is neither, or that the request does not fit what the account holds;
  // nothing has been changed or sent then.
  Account& account = *client.account;
  const PktInfoItem::Piece* stack = FindItems(account, use.item_.uid_, use.item_.cnt_);
  const auto* item = stack ? Tables().FindItem(static_cast<int32_t>(stack->tableID_)) : nullptr;
  if (!item || use.item_.cnt_ == 0 || item->Type != toNumber(eITEMTYPE::MATERIAL)) return false;
  const bool isChange = item->SubType == GameSupport::kChangesSpecialMode;
  if (!isChange && item->SubType != GameSupport::kOpensSpecialMode) return false;

  PktInfoStage::Special& special = account.stageInfo_.special_;
  // The client chooses the new stage through value1_; an item that merely opens the mode keeps the
  // current one.
  if (isChange) special.tableID_ = static_cast<uint32_t>(use.value1_);
  // Replaces the waiting time that OpenNextGame had set.
  special.nextTime_ = ServerTime();
  PktInfoUseItemStageSpecialAck answer;
  // The item's row belongs to the tables and not to the stack, so its SubType can still be read
  // after the items are taken.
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
  // Uids without a character stay in the list as null, so that the check below can refuse the
  // whole request.
  std::vector<PktInfoChar*> heroes;
  for (const uint64_t uid : wanted->uids_)
    heroes.push_back(Find(account.charInfo_, &PktInfoChar::cuid_, uid));
  // The price goes by the number of uids sent: at 2 tickets each, three of them cost 6.
  const int32_t price = config.SecretResetTicketCount * static_cast<int32_t>(heroes.size());
  const auto* tickets = FindItemsOf(account, config.SecretResetTicketID, price);
  if (!tickets || std::ranges::count(heroes, nullptr) > 0)
    return Refuse(client, GlobalC2S::Common::ReqResetSecretCntChar);
  // Reached only when no entry is null and the tickets suffice. The tries are set to the full
  // number, not added to those left.
  for (PktInfoChar* hero : heroes) hero->secretCnt_ = static_cast<uint8_t>(config.SecretQuestEntranceCount);
  PktInfoCharSecretCntRst answer;
  answer.consume_.items_.infos_ = {TakeItems(account, tickets->itemUID_, static_cast<uint32_t>(price))};
  answer.chars_ = *wanted;
  global.AckResetSecretCntChar(client.host, answer);
}
