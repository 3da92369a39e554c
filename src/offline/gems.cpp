// Gems.

#include "offline/materials.h"
#include "rules/gem_growth.h"
#include "rules/requirements.h"

using namespace GameSupport;

namespace {

// What the shared material code needs to know about gems: how they are found and grow, how they
// are deleted and which mission an upgrade counts for.
const MaterialRules<GemData> kGems{GrowthOf<GemData>(), &NetLocalSvr::DelGem,
                                   eMISSIONTYPE::WM_Con_GemUpgrade};

}  // namespace

void NetLocalSvr::Proc_ReqSellGemList(const Uids& uids, const Done& done) {
  const SharedList<GemData> gems = FindAll(kGems.growth.find, uids);
  const int32_t refusal = RefusalOfSale(gems);
  // A refusal other than 0 is passed on as the answer's code, and no gem has been sold by then.
  if (refusal != 0) return done(refusal, nullptr);
  Sell(gems, uids, kGems.use);
  Save(done);
}

void NetLocalSvr::Proc_ReqSetLockGemList(const Uids& uids, const Flags& locks, const Done& done) {
  if (!SetLocks(FindAll(kGems.growth.find, uids), locks)) return done(1, nullptr);
  Save(done);
}

void NetLocalSvr::Proc_ReqLvUpGem(int64_t gemuid, const Uids& matlist, const Done& done) {
  const auto gem = account().GetGemData(gemuid);
  // Raise comes last because it does the work as well as judging the materials.
  if (!gem || IsMaxLevelGem(*gem) || !Raise(kGems, *gem, false, matlist, {})) return done(1, nullptr);
  Save(done);
}

void NetLocalSvr::Proc_ReqWakeGem(int64_t gemuid, const Done& done) {
  const auto gem = account().GetGemData(gemuid);
  if (!gem || !gem->TableData || !IsMaxLevelGem(*gem) || IsMaxWakeGem(*gem)) return done(1, nullptr);
  const auto* price = requirementAt(gem->TableData->WakeReqGroup, gem->Wake);
  if (!CanPay(price)) return done(1, nullptr);
  Pay(*price);
  // Has to run before Awaken, as it takes the Wake from before this step.
  SetGemOpt(gemuid, gem->Wake);
  Awaken(*gem);
  Save(done);
}

void NetLocalSvr::Proc_ReqResetOptGem(int64_t gemuid, int32_t slot, const Done& done) {
  const auto gem = account().GetGemData(gemuid);
  const auto* price =
      gem && gem->TableData ? Rows().FindItemReqList(gem->TableData->OptResetReqGroup) : nullptr;
  if (!CanPay(price)) return done(1, nullptr);
  Pay(*price);
  SetGemOpt(gemuid, -1);
  // The new option is not in force yet. Its slot waits here until Proc_ReqResetOptSelectGem takes
  // or drops it.
  gem->TempOptIndex = slot;
  Save(done);
}

void NetLocalSvr::Proc_ReqResetOptSelectGem(int64_t gemuid, bool bnew, const Done& done) {
  const auto gem = account().GetGemData(gemuid);
  // Refuses when no choice is open, which -1 marks. The slot must also be below both Wake and 5:
  // with a Wake of 3, slots 0 to 2 pass.
  if (!gem || gem->TempOptIndex < 0 || gem->TempOptIndex >= std::min(gem->Wake, 5)) return done(1, nullptr);
  if (bnew) {
    gem->RandOptID[gem->TempOptIndex] = gem->TempOptID;
    gem->RandOptValue[gem->TempOptIndex] = gem->TempOptValue;
  }
  // Cleared whichever option was picked, so each choice is made once.
  gem->TempOptIndex = gem->TempOptID = -1;
  gem->TempOptValue = 0;
  Save(done);
}
