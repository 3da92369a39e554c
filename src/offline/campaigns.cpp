// Gifts for many wishes. They are there for a week, and their groups are numbered by it, so that the next
// week's begin anew.

#include "offline/NetLocalSvr.h"
#include "offline/samples.h"
#include "state/times.h"

namespace {

// As it is saved
struct KeptProgress {
  // A step of 0 means that nothing has been counted yet; CountWishes raises it to 1.
  int32_t group = 0, count = 0, step = 0;

  // The same three calls write and read back, so the keys have to stay as they are for earlier
  // saves to be found.
  void Persist(Saved& saved, int32_t n) {
    saved("Campaign_GroupID_", n, group);
    saved("Campaign_Count_", n, count);
    saved("Campaign_Step_", n, step);
  }
};

}  // namespace

// The offers are built anew at each call, while progress in groups of the current week stays.
void NetLocalSvr::OfferWishGifts(DateTime now, DateTime end) {
  constexpr int32_t kGroupsOfAWeek = 10;
  constexpr uint32_t kLanterns[] = {2000001, 2000011, 2000021};  // what those of the first heroes bring
  auto& missions = account().ServerData->GuerrillaMissionList;
  missions.clear();
  // Were the end on day 1000, the base would be 10000 and the groups 10001 to 10003; a week later
  // the base is 10070. The end must stay the same through a week, or the progress made in it is
  // lost.
  auto group = static_cast<int32_t>((end - DateTime()).totalDays()) * kGroupsOfAWeek;
  // The group is still the bare base here. Last week's numbers lie below it and are dropped, while
  // those of this week lie above it.
  std::erase_if(account().GllaMissionList,
                [group](const auto& progress) { return progress->GroupID < group; });
  // The order of the draws decides their group numbers, so changing it within a week would hand
  // the progress of one draw to another.
  for (const uint32_t draw : kLanterns)
    for (const auto& gift : SampleWishGifts(draw, static_cast<uint32_t>(++group), now, end).infos_) {
      GuerrillaMissionData& mission = *missions.emplace_back(std::make_shared<GuerrillaMissionData>());
      mission.SetPktData(gift);
      mission.StartDate = now;  // local already
      mission.EndDate = end;
    }
}

void NetLocalSvr::CountWishes(int32_t draw, int32_t times) {
  for (const auto& gift : account().ServerData->GuerrillaMissionList) {
    // A group may have several steps with the same condition. Looking at its first step alone
    // counts the wishes once for the group.
    if (gift->GroupOrder != 1 || gift->Condition != draw) continue;
    GllaMissionData& progress =
        firstOrNew(account().GllaMissionList, &GllaMissionData::GroupID, gift->GroupID);
    progress.GroupID = gift->GroupID;
    // New progress begins at step 1, and a step already reached is kept.
    progress.Step = std::max(progress.Step, 1);
    progress.Count += times;
  }
}

void NetLocalSvr::Proc_ReqRewardGllaMission(int32_t group, const Done& done) {
  const auto progress = firstOf(account().GllaMissionList, &GllaMissionData::GroupID, group);
  const auto& gifts = account().ServerData->GuerrillaMissionList;
  // The count must reach what the current step asks. It is not lowered by taking a gift, so 10
  // wishes pay for a step at 5 and then for one at 10. Without progress nothing matches, and the
  // request is refused.
  const auto gift = std::ranges::find_if(gifts, [&](const auto& step) {
    return progress && step->GroupID == group && step->GroupOrder == progress->Step &&
           step->Count <= progress->Count;
  });
  if (gift == gifts.end()) return done(1, nullptr);
  AddMail(eMailType::StringNumber, std::to_string((*gift)->Name), (*gift)->RewardType, (*gift)->RewardIndex,
          (*gift)->RewardValue);
  // Moving on is what keeps a gift from being taken twice; after the last step no gift matches any
  // more.
  ++progress->Step;
  Save(done);
}

void NetLocalSvr::PersistCampaigns(Saved& saved) {
  SharedList<KeptProgress> kept;
  for (const auto& progress : account().GllaMissionList)
    kept.push_back(
        std::make_shared<KeptProgress>(KeptProgress{progress->GroupID, progress->Count, progress->Step}));
  saved.list("CampaignList_Count", kept);
  // Saving ends here. Only loading replaces the account's list by what was kept.
  if (!saved.isLoading()) return;
  account().GllaMissionList.clear();
  for (const auto& keeps : kept) {
    auto& progress = *account().GllaMissionList.emplace_back(std::make_shared<GllaMissionData>());
    progress.GroupID = keeps->group;
    progress.Count = keeps->count;
    progress.Step = keeps->step;
  }
}
