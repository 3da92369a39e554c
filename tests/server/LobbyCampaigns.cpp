// The campaigns of the test server, and how far a player is in their missions. What is done brings a mail,
// see the wishes.

#include "server/TestServer.h"
#include "server/accounts.h"
#include "state/packet_time.h"

namespace {

// AnnounceCampaigns puts the stage missions into this group and CountStage counts for it, so both
// must use the same number.
constexpr uint32_t kStageMissions = 2;  // their group
constexpr const char* kForStages = "GM_StageClear_Cnt";

void Set(PktInfoStr8& text, std::string_view value) { text.str_.assign(value.begin(), value.end()); }

}  // namespace

// Fills the list with samples around the given time. All start a day earlier, so they are already
// running when a client first sees them.
void AnnounceCampaigns(PktInfoUserReflash& announced, DateTime now) {
  struct Sample {
    const char* type;
    uint32_t text, effect;
    double days;
  };
  constexpr Sample kCampaigns[] = {{"GC_StageClear_ExpRateUP", 1020050, 50, 3},
                                   {"GC_Rotation_OpenCashSale", 1020052, 30, 1},
                                   {"GC_Upgrade_PriceRateDown", 1020054, 20, 7}};
  for (const Sample& sample : kCampaigns) {
    PktInfoTblSvrGuerrillaCamp::Piece& campaign = announced.campaign_.infos_.emplace_back();
    Set(campaign.Type, sample.type);
    campaign.Title = sample.text;
    // The description is the text after the title: 1020050 has its description in 1020051.
    campaign.Desc = sample.text + 1;
    campaign.EffectValue = sample.effect;
    campaign.StartDate = ToPktTime(now.addDays(-1));
    campaign.EndDate = ToPktTime(now.addDays(sample.days));
  }
  for (const uint32_t order : {1, 2, 3}) {
    PktInfoTblSvrGuerrillaMission::Piece& step = announced.mission_.infos_.emplace_back();
    Set(step.Type, kForStages);
    step.Name = 1020056;
    step.Desc = 1020057;
    step.StartDate = ToPktTime(now.addDays(-1));
    step.EndDate = ToPktTime(now.addDays(7));
    // The three steps need 1, 4 and 9 stages and pay 10, 20 and 30.
    step.Count = order * order;
    step.GroupID = kStageMissions;
    step.GroupOrder = order;
    step.RewardType = toNumber(eREWARDTYPE::GOODS);
    step.RewardIndex = toNumber(eGOODSTYPE::CASH);
    step.RewardValue = 10 * order;
  }
}

// The strength of the first running campaign of that type, or 0 if there is none. Several at once
// don't add up: the earlier in the list wins.
int32_t CampaignEffect(const ServerWorld& world, eGuerrillaCampaignType type, int32_t subject) {
  const uint64_t now = ServerTime().time_;
  for (const auto& campaign : world.announced.campaign_.infos_) {
    // A campaign with Condition 0 is about every subject, others about the one they name. Start
    // and end both belong to the campaign's time.
    const bool isAbout = campaign.Condition == 0 || static_cast<int32_t>(campaign.Condition) == subject;
    if (isAbout && campaign.Type.GetStr() == enumName(type) && campaign.StartDate.time_ <= now &&
        now <= campaign.EndDate.time_)
      return static_cast<int32_t>(campaign.EffectValue);
  }
  return 0;
}

// Finds the player's progress in a group or begins it, so asking is enough to create an entry. The
// reference leads into a vector and may dangle once another group is begun.
PktInfoMission::Guerrilla::Piece& CampaignProgress(Account& account, uint32_t group) {
  using Progress = PktInfoMission::Guerrilla::Piece;
  std::vector<Progress>& groups = account.mission_.guerrilla_.infos_;
  if (Progress* known = Find(groups, &Progress::groupID_, group)) return *known;
  Progress& begun = groups.emplace_back();
  begun.groupID_ = group;
  // GroupOrder counts from 1, and a step is compared with it.
  begun.step_ = 1;
  return begun;
}

void MailReward(ServerWorld& world, Account& account, const PktInfoTblSvrGuerrillaMission::Piece& step) {
  PktInfoProductOne reward;
  reward.type_ = eREWARDTYPE{static_cast<uint8_t>(step.RewardType)};
  reward.index_ = step.RewardIndex;
  reward.value_ = step.RewardValue;
  // The mission's name is a text number, which the mail takes as its subject.
  AddMail(world, account, toNumber(eMailType::StringNumber), static_cast<int32_t>(step.Name), reward);
}

void LobbyServer::CountStage(Client& client) {
  const auto& steps = world.announced.mission_.infos_;
  // Without a stage mission on offer no progress is begun and the client hears nothing.
  if (std::ranges::none_of(steps, [](const auto& step) { return step.Type.GetStr() == kForStages; })) return;
  // The count is a running total for the whole group. No reward is given here.
  ++CampaignProgress(*client.account, kStageMissions).count_;
  global.NotiUpdateGllaMission(client.host, client.account->mission_.guerrilla_);
}

// Some have a gift for everybody who comes home.
void LobbyServer::ReqUpdateGllaMission(Client& client,
                                       const std::shared_ptr<PktInfoUpdateGllaMission>& reported) {
  // Counts a visit for each mail mission and sends its reward when the step is full. What the
  // client reported isn't read, just sent back.
  Account& account = *client.account;
  for (const auto& step : world.announced.mission_.infos_) {
    if (step.Type.GetStr() != "GM_MailReward") continue;
    auto& progress = CampaignProgress(account, step.GroupID);
    // The order matters: the count rises just for the step the player is on, not for those done or
    // still to come. With a Count of 2, the first call makes it 1 and goes on, and the second
    // makes it 2 and sends the mail.
    if (progress.step_ != step.GroupOrder || ++progress.count_ < step.Count) continue;
    // Moving on before the next call keeps this step from paying again.
    ++progress.step_;
    MailReward(world, account, step);
  }
  // Progress and mailbox are sent even if nothing was completed, and both go out before the
  // acknowledgement.
  global.NotiUpdateGllaMission(client.host, account.mission_.guerrilla_);
  global.NotiAddMail(client.host, PageOf(account, 0, 0));
  global.AckUpdateGllaMission(client.host, *reported);
}
