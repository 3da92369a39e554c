// Badges, which strengthen the arena's teams.

#include "economy/badges.h"

#include "core/CurrentGameConfig.h"
#include "offline/NetLocalSvr.h"
#include "rules/thing_uses.h"

namespace {

// As it is saved
struct KeptBadge {
  BadgeData badge;

  void Persist(Saved& saved, int32_t n) {
    saved("Badge_UID_", n, badge.BadgeUID);
    saved("Badge_OptID_", n, badge.OptID);
    saved("Badge_OptVal_", n, badge.OptVal);
    saved("Badge_Level_", n, badge.Level);
    saved("Badge_Attempts_", n, badge.RemainLvCnt);
    saved("Badge_Lock_", n, badge.Lock);
    saved("Badge_Team_", n, badge.PosKind);
    saved("Badge_Place_", n, badge.PosSlotNum);
  }
};

// A badge that is in no team has 0 for both values. Place 0 is also a real place, so it is PosKind
// that tells whether a badge is worn.
void PlaceBadge(BadgeData& badge, int32_t team, int32_t place) {
  badge.PosKind = place == economy::kNoBadgePlace ? 0 : team;
  badge.PosSlotNum = badge.PosKind == 0 ? 0 : place;
}

economy::BadgeGrowth GrowthOfBadge(const BadgeData& badge) { return {badge.Level, badge.RemainLvCnt}; }

}  // namespace

// Screens hold on to the badges that they show.
void NetLocalSvr::PersistBadges(Saved& saved) {
  SharedList<KeptBadge> kept;
  for (const auto& badge : account().BadgeList)
    kept.push_back(std::make_shared<KeptBadge>(KeptBadge{*badge}));
  saved.list("BadgeList_Count", kept);
  if (!saved.isLoading()) return;
  SharedList<BadgeData> badges;
  for (const auto& keeps : kept) {
    // A badge whose uid is already known gets its loaded values in the old object, so that
    // pointers to it stay good. Badges that aren't in the store drop out, because the new list
    // replaces the old one.
    auto badge = account().GetBadgeData(keeps->badge.BadgeUID);
    if (!badge) badge = std::make_shared<BadgeData>();
    *badge = keeps->badge;
    badges.push_back(badge);
  }
  account().BadgeList = std::move(badges);
}

int64_t NetLocalSvr::AddBadge(int32_t mainOption) {
  // Without options in the tables no badge can be drawn, and -1 stands for its uid.
  if (Rows().BadgeOpts.empty()) return -1;
  const auto badge = std::make_shared<BadgeData>();
  // Drawn from the counter that LoadLocalData doesn't let fall back, so a failed save doesn't lead
  // to the same uid twice.
  badge->BadgeUID = testitemuid_++;
  const economy::BadgeOptions options = economy::DrawBadge(Rows(), mainOption);
  for (size_t i = 0; i < options.size(); ++i) {
    badge->OptID[i] = options[i].id;
    badge->OptVal[i] = options[i].value;
  }
  badge->RemainLvCnt = CurrentGameConfig().BadgeLvCnt;
  account().BadgeList.push_back(badge);
  return badge->BadgeUID;
}

void NetLocalSvr::Proc_ReqApplyPosBadge(int64_t badgeUID, int32_t slotNum, eContentsPosKind team,
                                        const Done& done) {
  const auto badge = account().GetBadgeData(badgeUID);
  const int32_t kind = toNumber(team);
  // The lower bound also keeps out negative places; taking a badge off goes through
  // Proc_ReqApplyOutPosBadge.
  if (!badge || slotNum < 0 || slotNum >= economy::kBadgePlaces) return done(1, nullptr);
  for (const auto& other : account().BadgeList)
    if (other != badge && other->PosKind == kind && other->PosSlotNum == slotNum)
      PlaceBadge(*other, kind, economy::PlaceOfDisplaced(badge->PosKind == kind, badge->PosSlotNum));
  // Moved only after the loop, which needs the badge's former place for the one it displaces:
  // going from place 2 to 0 in the same team passes true and 2 to PlaceOfDisplaced.
  PlaceBadge(*badge, kind, slotNum);
  Save(done);
}

void NetLocalSvr::Proc_ReqApplyOutPosBadge(int64_t badgeUID, const Done& done) {
  const auto badge = account().GetBadgeData(badgeUID);
  if (!badge) return done(1, nullptr);
  PlaceBadge(*badge, 0, economy::kNoBadgePlace);
  Save(done);
}

void NetLocalSvr::Proc_ReqSellBadge(const Uids& uids, const Done& done) {
  // All badges are checked before the first is removed, so one that is missing or in use refuses
  // the whole sale.
  for (const int64_t uid : uids) {
    const auto badge = account().GetBadgeData(uid);
    if (!badge || GameSupport::UseOf(*badge) != GameSupport::ThingUse::None) return done(1, nullptr);
  }
  // Paid by how much the list shrinks, not by the number of uids: with 10 badges and the same uid
  // sent twice, 9 are left and one is paid for.
  const size_t before = account().BadgeList.size();
  for (const int64_t uid : uids) removeFirst(account().BadgeList, &BadgeData::BadgeUID, uid);
  const auto sold = static_cast<int64_t>(before - account().BadgeList.size());
  account().UserData->AddGoods(eGOODSTYPE::BATTLECOIN, sold * CurrentGameConfig().BadgeSellPrice);
  Save(done);
}

void NetLocalSvr::Proc_ReqSetLockBadge(const Uids& uids, const Flags& locks, const Done& done) {
  // The shorter list sets the end, so a uid without a flag changes nothing, and unknown uids are
  // passed over.
  for (size_t i = 0; i < std::min(uids.size(), locks.size()); ++i)
    if (const auto badge = account().GetBadgeData(uids[i])) badge->Lock = locks[i];
  Save(done);
}

// Raising and resetting end here alike: the deal already holds the level and attempts that follow,
// and they are written only when Close accepts it. Close stands last in the condition, so it isn't
// reached without both a badge and a deal.
void NetLocalSvr::GrowBadge(int64_t uid, const std::optional<economy::BadgeDeal>& deal, const Done& done) {
  Rewards nothing;
  const auto badge = account().GetBadgeData(uid);
  if (!badge || !deal || !Close(*deal, nothing)) return done(1, nullptr);
  badge->Level = deal->after.level;
  badge->RemainLvCnt = deal->after.attempts;
  Save(done);
}
void NetLocalSvr::Proc_ReqUpgradeBadge(int64_t badgeUID, const Done& done) {
  const auto badge = account().GetBadgeData(badgeUID);
  // An unknown badge yields no deal, which GrowBadge refuses just as it does when the rules offer
  // none.
  GrowBadge(badgeUID, badge ? economy::RaiseBadge(Rows(), GrowthOfBadge(*badge)) : std::nullopt, done);
}
void NetLocalSvr::Proc_ReqResetUpgradeBadge(int64_t badgeUID, const Done& done) {
  const auto badge = account().GetBadgeData(badgeUID);
  GrowBadge(badgeUID, badge ? economy::ResetBadge(Rows(), GrowthOfBadge(*badge)) : std::nullopt, done);
}
