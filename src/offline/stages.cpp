// Stages: what they cost and what comes of them.

#include "core/enums/stages.h"
#include "assets/config/game_config.h"
#include "core/FSaveData.h"
#include "core/util/texts.h"
#include "economy/stage_ends.h"
#include "engine/store/settings.h"
#include "offline/NetLocalSvr.h"
#include "rules/account_growth.h"
#include "rules/card_growth.h"
#include "rules/character_growth.h"
#include "rules/run_costs.h"
#include "rules/special_mode.h"
#include "rules/stage_checks.h"
#include "rules/weapon_growth.h"
#include "state/times.h"

namespace {

// NoteRecord adds these days to the current time for each new best time.
constexpr int32_t kDaysOfRecord = 15;

// The card of each slot with its entry in the book; slots without either count for nothing.
struct CardInSlot {
  Shared<CardData> card;
  Shared<CardBookData> book;
};
std::array<CardInSlot, 3> CardsOf(const CharData& character) {
  std::array<CardInSlot, 3> slots;
  for (size_t i = 0; i < slots.size(); ++i) {
    // An empty slot leaves both pointers null. A card that isn't in the book keeps its card
    // pointer, so its type still counts in Proc_ReqStageEnd, but it gains no favour.
    slots[i].card = account().GetCardData(character.EquipCard[i]);
    if (slots[i].card) slots[i].book = account().GetCardBookData(slots[i].card->TableID);
  }
  return slots;
}

void OpenNextGame(UserData& user, int32_t played) {
  user.NextPlaySpecialModeTableID = economy::NextGame(Rows(), played);
  // The setting is in minutes: 30 gives 1800 seconds. The stored time therefore lies ahead, not at
  // the moment of play.
  user.LastPlaySpecialModeTime =
      GameSupport::GetCurrentServerTime().addSeconds(60.0 * CurrentGameConfig().SpecialModeRefreshTime);
}

void NoteRecord(int32_t stage, int64_t character, int32_t milliseconds) {
  SharedList<TimeAttackClearData>& records = account().TimeAttackClearList;
  Shared<TimeAttackClearData> record = firstOf(records, &TimeAttackClearData::TableID, stage);
  // The score is a time, so less is better. With 95000 on record, 95000 and 96000 change nothing,
  // while 94000 replaces it along with the character and the expiry.
  if (record && milliseconds >= record->HighestScore) return;
  if (!record) records.push_back(record = std::make_shared<TimeAttackClearData>(stage));
  record->HighestScore = milliseconds;
  record->CharCUID = character;
  record->HighestScoreRemainTime = GameSupport::GetCurrentServerTime().addDays(kDaysOfRecord);
}

// What a run takes from the account before it begins, as it is kept until then.
struct RunPayment {
  // Proc_ReqStageStart writes these values down when it takes them, and GiveBackUnbegunRun reads
  // them to return the same amounts.
  eGOODSTYPE kind = eGOODSTYPE::AP;
  int32_t tickets = 0, fastTickets = 0;
  int64_t secretHero = 0;  // whose try it is

  // The order of the four numbers is the format that FromText reads; a change here needs the same
  // change there.
  std::string ToText() const {
    return fillIn("{0},{1},{2},{3}", toNumber(kind), tickets, fastTickets, secretHero);
  }
  static std::optional<RunPayment> FromText(const std::string& text) {
    const std::vector<int32_t> parts = Utility::SplitToInts(text);
    // Anything but four numbers counts as no payment at all, so a damaged text gives nothing back.
    if (parts.size() != 4) return std::nullopt;
    // Every kind other than BP is read as AP.
    return RunPayment{parts[0] == toNumber(eGOODSTYPE::BP) ? eGOODSTYPE::BP : eGOODSTYPE::AP, parts[1],
                      parts[2], parts[3]};
  }
};

std::array<bool, 3> DoneIn(int32_t stage) {
  const auto record = firstOf(account().StageClearList, &StageClearData::TableID, stage);
  // A stage without a record has none of its missions done.
  if (!record) return {};
  return {record->Mission[0] != 0, record->Mission[1] != 0, record->Mission[2] != 0};
}

void NoteMissions(const GameTable::Stage::Param& stage, const std::array<bool, 3>& newOnes) {
  StageClearData& record = firstOrNew(account().StageClearList, &StageClearData::TableID, stage.ID);
  // A record that doesn't carry the stage's id was only just made and is set up here. One that was
  // found keeps the missions it has.
  if (record.TableID != stage.ID) record = StageClearData(stage.ID);
  const std::array<int32_t, 3> missions{stage.Mission_00, stage.Mission_01, stage.Mission_02};
  for (size_t i = 0; i < missions.size(); ++i) {
    // Only missions fulfilled for the first time are written, so a run that misses one doesn't
    // erase it, and the result lists just the new ones.
    if (!newOnes[i]) continue;
    record.Mission[i] = missions[i];
    account().GameResultData->ClearMissionIDList.push_back(missions[i]);
  }
}

// An id that occurs twice in the list is entered once, since the second look finds the entry made
// by the first.
void NoteMonsters(const std::vector<int32_t>& met) {
  for (const int32_t id : met)
    if (!account().GetMonsterBookData(id))
      account().MonsterBookList.push_back(std::make_shared<MonsterBookData>(id, 0));
}

}  // namespace

// --- Experience never leads beyond the highest level.

void NetLocalSvr::AddUserExp(int32_t exp) {
  UserData& user = *account().UserData;
  const int32_t before = user.Level;
  // Exp is the total over all levels. With 50 left to the highest level a gain of 80 adds 50, and
  // at the highest level nothing is added.
  user.Exp += std::min(exp, GameSupport::GetRemainAccountExpToMaxLevel(user.Exp));
  user.Level = GameSupport::GetAccountExpLevel(user.Exp);
  // Each level gained brings a full load of AP: from level 4 to 6 that is two. It is added to what
  // the player has, not filled up to the maximum.
  for (int32_t level = before; level < user.Level; ++level)
    user.AddGoods(eGOODSTYPE::AP, GameSupport::GetMaxAP(true));
}
void NetLocalSvr::AddCharExp(CharData& character, int32_t exp) {
  // The grade sets the highest level, so the same experience may be cut at one grade and count in
  // full at another.
  character.Exp += std::min(exp, GameSupport::GetRemainCharExpToMaxLevel(character.Exp, character.Grade));
  character.Level = GameSupport::GetCharacterExpLevel(character.Exp, character.Grade);
}
void NetLocalSvr::AddWeaponExp(WeaponData& weapon, int32_t exp) {
  // The experience is limited first and the level worked out from the sum; the other way round the
  // level would lag one gain behind.
  weapon.Exp += std::min(exp, GameSupport::GetRemainWeaponExpToMaxLevel(weapon));
  weapon.Level = GameSupport::GetWeaponExpLevel(weapon, weapon.Exp);
}
void NetLocalSvr::AddCardExp(CardData& card, int32_t exp) {
  card.Exp += std::min(exp, GameSupport::GetRemainCardExpToMaxLevel(card));
  card.Level = GameSupport::GetCardExpLevel(card, card.Exp);
}
void NetLocalSvr::AddCardFavorExp(int32_t tableid, int32_t exp) {
  // Favour belongs to the book entry, so all cards with the same table id share it. Without an
  // entry the gain is dropped.
  const auto book = account().GetCardBookData(tableid);
  if (!book) return;
  const int32_t before = book->FavorLevel;
  book->FavorExp += std::min(exp, GameSupport::GetRemainCardFavorToMaxLevel(*book));
  book->FavorLevel = GameSupport::GetCardFavorLevel(tableid, book->FavorExp);
  // The flag is raised only by the gain that reaches the highest level. Later gains leave the
  // level unchanged and don't raise it again.
  if (book->FavorLevel != before && book->FavorLevel == CurrentGameConfig().CardFavorMaxLevel)
    book->DoOnFlag(eBookStateFlag::MAX_FAVOR_LV);
}

// --- Stages

void NetLocalSvr::Proc_ReqStageStart(int32_t stageid, int64_t charuid, bool isFastQuest, const Done& done) {
  account().SeleteCharUID = charuid;
  const auto* stage = Rows().FindStage(stageid);
  const auto character = account().GetCharData(charuid);
  if (!stage || !character) return done(1, nullptr);
  // The refund is saved at once because the checks below can still refuse the new run, and a
  // refusal returns without saving.
  if (settings::has(FSaveData::kCostBeforeFight)) {  // this one takes the place of another
    GiveBackUnbegunRun();
    SaveLocalData();
  }
  const bool isSecret = GameSupport::IsOf(*stage, eSTAGETYPE::STAGE_SECRET);
  // Stages that don't allow several runs in one go keep the default choice.
  const economy::RunChoice choice =
      GameSupport::IsMultipleRun(*stage)
          ? GameSupport::GetRunChoice(*stage, account().SelectMultipleIndex, account().MultibleGCFlag)
          : economy::RunChoice();
  // Fast tickets are counted by runs: three runs at once take three. A secretHero of 0 means that
  // no try was used.
  const RunPayment cost{.kind = GameSupport::GetTicketType(*stage),
                        .tickets = GameSupport::GetRunCost(*stage, choice.runs).tickets,
                        .fastTickets = isFastQuest ? choice.runs : 0,
                        .secretHero = isSecret ? charuid : 0};
  const auto fastTickets = account().GetItemData(CurrentGameConfig().FastQuestTicketID);
  UserData& user = *account().UserData;
  // One that was interrupted was paid when it began.
  const bool isPaid =
      FSaveData::Instance()->IsContinueStage() && settings::getInt("SAVE_STAGE_ID_") == stageid;
  // An interrupted run skips both the checks and the payment, so it can go on even if the player
  // couldn't afford it now.
  if (!isPaid) {
    // Everything is checked before anything is taken; a refusal leaves goods, tickets and tries as
    // they were. The check for the ticket stack is also what allows its use in DelItem below.
    if (!user.IsGoods(cost.kind, cost.tickets) || (isSecret && character->SecretQuestCount < 1) ||
        (isFastQuest && (!fastTickets || fastTickets->Count < cost.fastTickets)))
      return done(1, nullptr);
    user.SubGoods(cost.kind, cost.tickets);
    if (isFastQuest) DelItem(fastTickets->ItemUID, cost.fastTickets);
    if (isSecret) --character->SecretQuestCount;
  }
  // Kept until Proc_ReqStageEnd, which takes it for the reward and sets it back to 1.
  rewardRate_ = choice.rewards;
  // -1 stands for no stage won; Proc_ReqStageEnd puts the id here once the victory is stored.
  account().StageClearID = -1;
  account().bStageFailure = false;
  // The note of the payment is written in the same Store as the account it was taken from. A
  // continued run gets no note, as nothing was taken that could be given back.
  const bool isStored = Store([&] {
    if (!isPaid) settings::setText(FSaveData::kCostBeforeFight, cost.ToText());
  });
  done(isStored ? 0 : kNotStored, nullptr);
}

void NetLocalSvr::GiveBackUnbegunRun() {
  const auto cost = RunPayment::FromText(settings::getText(FSaveData::kCostBeforeFight));
  // The note goes before it is used, readable or not, so one payment is returned at most once.
  settings::erase(FSaveData::kCostBeforeFight);
  if (!cost) return;
  account().UserData->AddGoods(cost->kind, cost->tickets);
  if (cost->fastTickets > 0) AddItem(CurrentGameConfig().FastQuestTicketID, cost->fastTickets);
  // Runs outside the secret quests have 0 here. Where no character is found under the id, no try
  // is returned.
  if (const auto hero = account().GetCharData(cost->secretHero)) ++hero->SecretQuestCount;
}

// The path is: note the state before, let EndStage work out the reward, book it, note the state
// after, and store all of it at once. Each step relies on the ones before it.
void NetLocalSvr::Proc_ReqStageEnd(int32_t stageid, int64_t charuid, int32_t clearTime, int32_t goldCnt,
                                   int32_t box1, bool mission1, bool mission2, bool mission3,
                                   const Done& done) {
  const auto character = account().GetCharData(charuid);
  const auto* stage = Rows().FindStage(stageid);
  if (!character || !stage) return done(1, nullptr);

  const auto type = static_cast<eSTAGETYPE>(stage->StageType);
  UserData& user = *account().UserData;
  if (type == eSTAGETYPE::STAGE_SPECIAL) OpenNextGame(user, stageid);
  if (type == eSTAGETYPE::STAGE_DAILY) SetClearMission(eMISSIONTYPE::WM_Con_DailyStageClear);
  if (type == eSTAGETYPE::STAGE_MAIN_STORY) SetClearMission(eMISSIONTYPE::WM_Con_MainStageClear);

  // The slots are looked up once. The pointers share the book entries that AddCardFavorExp
  // changes, so the loops before and after the reward read the same records.
  const std::array<CardInSlot, 3> cards = CardsOf(*character);
  GameResultData& result = *account().GameResultData;
  // The result is emptied and the old values are copied before any gain is booked; later they
  // would already be the new ones.
  result.Init();
  result.StageID = stageid;
  result.UserBeforeLevel = user.Level;
  result.UserBeforeExp = user.Exp;
  result.CharUID = charuid;
  result.CharBeforeGrade = character->Grade;
  result.CharBeforeLevel = character->Level;
  result.CharBeforeExp = character->Exp;
  for (size_t i = 0; i < cards.size(); ++i) {
    // Slots without an entry in the book keep what Init left there, here and in the loop after the
    // reward.
    if (!cards[i].book) continue;
    result.CardUID[i] = cards[i].card->CardUID;
    result.CardFavorBeforeLevel[i] = cards[i].book->FavorLevel;
    result.CardFavorBeforeExp[i] = cards[i].book->FavorExp;
  }

  const bool isTimed = type == eSTAGETYPE::STAGE_TIMEATTACK;
  // The rate is taken and reset to 1 in one step, so a multiple run raises one reward and not that
  // of the next stage.
  economy::WonStage won{.goldPieces = goldCnt, .boxes = box1, .rewards = std::exchange(rewardRate_, 1)};
  for (size_t i = 0; i < cards.size(); ++i)
    if (cards[i].card) won.cardTypes[i] = GameSupport::GetCardType(*cards[i].card);
  // A timed stage has no missions: EndStage gets the defaults, and below NoteRecord takes the
  // place of NoteMissions. DoneIn has to be read before NoteMissions writes the new ones.
  if (!isTimed) won.missions = {mission1, mission2, mission3}, won.doneBefore = DoneIn(stageid);
  // This yields the amounts only; the account changes in the lines that follow.
  const economy::StageReward reward = economy::EndStage(Rows(), CurrentGameConfig(), *stage, won);
  AddUserExp(reward.exp);
  AddCharExp(*character, reward.heroExp);
  for (const CardInSlot& slot : cards)
    if (slot.book) AddCardFavorExp(slot.card->TableID, reward.favour);
  character->PassviePoint += reward.skillPoints;

  if (isTimed)
    NoteRecord(stageid, charuid, clearTime);
  else
    NoteMissions(*stage, reward.newMissions);
  // The progress stops at 100: 90 and a TypeValue of 20 give 100.
  if (type == eSTAGETYPE::STAGE_PVP_PROLOGUE)
    user.ArenaPrologueValue = std::min(user.ArenaPrologueValue + stage->TypeValue, 100);

  // Team, boxes and luck go into one list in this order. It is emptied first, or the rewards of
  // the last request would show up again.
  account().RewardList.clear();
  GrantAll(reward.team, account().RewardList);
  GrantAll(reward.boxes, account().RewardList);
  GrantAll(reward.luck, account().RewardList);
  // Only the gains from boxes count for this mission, each entry as one.
  SetClearMission(eMISSIONTYPE::WM_Con_StageGetItem, static_cast<int32_t>(reward.boxes.size()));
  for (const economy::Gain& goods : reward.goods) {
    // The index of such a gain is both its kind of goods and its place in the result.
    result.Goods[static_cast<size_t>(goods.index)] = goods.value;
    user.AddGoods(static_cast<eGOODSTYPE>(goods.index), goods.value);
  }
  NoteMonsters(reward.monsters);

  // Read after everything is booked, so the difference to the values before is the whole gain of
  // the run.
  result.UserAfterLevel = user.Level;
  result.UserAfterExp = user.Exp;
  result.CharAfterLevel = character->Level;
  result.CharAfterExp = character->Exp;
  // Both levels go in because one run can lead over several of them. The letters are sent before
  // Store and so are saved with the victory.
  for (const auto& letter : economy::RankLetters(Rows(), result.UserBeforeLevel, result.UserAfterLevel))
    Send(letter);
  for (size_t i = 0; i < cards.size(); ++i) {
    if (!cards[i].book) continue;
    result.CardFavorAfterLevel[i] = cards[i].book->FavorLevel;
    result.CardFavorAfterExp[i] = cards[i].book->FavorExp;
  }

  // The run is forgotten in the same moment: neither a kill nor a full disk pays it twice. Where the disk
  // doesn't take it there was no victory, and the run can go on.
  FSaveData& run = *FSaveData::Instance();
  // The block handed to Store ends the run. If storing fails, this copy restores the list, so that
  // the run goes on as it was.
  const std::vector<int32_t> fired = run.ListUsedBOSetId;
  const bool isStored = Store([&] {
    run.EndStageData(stageid);
    // A run that was won must not be refunded, so its note disappears in the same Store as the
    // reward arrives.
    settings::erase(FSaveData::kCostBeforeFight);
  });
  if (!isStored) run.ListUsedBOSetId = fired;
  // The id appears only if the victory was stored; otherwise the stage counts as not won.
  account().StageClearID = isStored ? stageid : -1;
  account().bStageFailure = false;
  done(isStored ? 0 : kNotStored, nullptr);
}

void NetLocalSvr::Proc_ReqStageEndFail(int32_t /*clearTime*/, const Done& done) {
  account().bStageFailure = true;
  // A lost run stays paid: without the note the next start finds nothing to give back.
  settings::erase(FSaveData::kCostBeforeFight);
  Save(done);
}

// --- Time attack: the device knows no other players.

void NetLocalSvr::Proc_ReqTimeAtkRankingList(const Done& done) { SaveAndReload(done); }
void NetLocalSvr::Proc_ReqTimeAtkRankerDetail(const Done& done) { SaveAndReload(done); }

bool NetLocalSvr::AddTimeAttackRankUser(int32_t tableid, int32_t score, int64_t charuid) {
  const auto ranking = account().GetTimeAttackRankData(tableid);
  const auto character = account().GetCharData(charuid);
  if (!ranking || !character) return false;
  const UserData& user = *account().UserData;
  const auto entry = std::make_shared<TimeAttackRankUserData>();
  // The rank follows the order of arrival: with four entries in the list the new one is fifth,
  // whatever its score.
  entry->Rank = static_cast<int32_t>(ranking->RankUserList.size()) + 1;
  entry->HighestScore = score;
  entry->UserNickName = user.NickName;
  entry->UserMark = user.UserMarkID;
  entry->UserRank = user.Level;
  entry->CharData = character;
  entry->WeaponData = account().GetWeaponData(character->EquipWeaponUID);
  // Each slot adds one entry, so a card keeps the position of its slot.
  for (const int64_t card : character->EquipCard) entry->CardList.push_back(account().GetCardData(card));
  ranking->RankUserList.push_back(entry);
  return true;
}
