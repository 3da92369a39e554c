// What the lobby server does with gems: growth, the options that awakening opens, and their places in
// weapons.

#include "core/CurrentGameConfig.h"
#include "engine/math/random.h"
#include "rules/gem_growth.h"
#include "rules/requirements.h"
#include "rules/store_prices.h"
#include "rules/weapon_growth.h"
#include "server/TestServer.h"
#include "server/accounts.h"

namespace {

using Gem = PktInfoGem::Piece;
using Weapon = PktInfoWeapon::Piece;

Gem* FindGem(Account& account, uint64_t uid) { return Find(account.gems_.infos_, &Gem::gemUID_, uid); }
// Takes null, so the result of FindGem can be passed straight in. A row that isn't null therefore
// proves that the gem exists, too, and handlers check only the row.
const GameTable::Gem::Param* GemRowOf(const Gem* gem) {
  return gem ? Tables().FindGem(static_cast<int32_t>(gem->tableID_)) : nullptr;
}

// As the rules know it.
Shared<GemData> DataOf(const Gem& gem) {
  // A copy of the gem as it is now; later changes to the gem don't reach it.
  const auto data = std::make_shared<GemData>();
  data->SetPktData(gem);
  return data;
}

// Picks one row of the group and then a step from 0 to its RndStep. A group without rows gives an
// option that is not filled in.
PktInfoGem::Option Draw(int32_t group) {
  PktInfoGem::Option option;
  const auto rows = Tables().GemRandOpts.findAll([group](const auto& row) { return row.GroupID == group; });
  if (rows.empty()) return option;
  const auto* drawn = rows[static_cast<size_t>(random::below(0, static_cast<int32_t>(rows.size())))];
  option.optID_ = static_cast<uint32_t>(drawn->ID);
  option.value_ = static_cast<uint32_t>(random::inclusive(0, drawn->RndStep));
  return option;
}

// By others, which are used up. False, and nothing changes, when it can't be.
bool LevelUpGem(const ServerWorld& world, Account& account, uint64_t uid, const std::vector<uint64_t>& used) {
  Gem* gem = FindGem(account, uid);
  if (!gem || used.empty() || !CanUseUp(account, account.gems_.infos_, &Gem::gemUID_, used, uid))
    return false;
  SharedList<GemData> materials;
  // Looks up each material without a check, so this has to stay behind the test of the used gems
  // above.
  for (const uint64_t one : used) materials.push_back(DataOf(*FindGem(account, one)));
  const Shared<GemData> data = DataOf(*gem);
  const int32_t cheaper = CampaignEffect(world, eGuerrillaCampaignType::GC_Upgrade_PriceRateDown,
                                         toNumber(eContentsPosKind::GEM));
  const auto price = static_cast<uint64_t>(
      GameSupport::GetSalePrice(GameSupport::GetGemLevelUpCost(*data, materials), cheaper));
  uint64_t& gold = Goods(account, eGOODSTYPE::GOLD);
  // The last test before anything changes. From here on, gold, experience and the list of gems
  // change together.
  if (GameSupport::IsMaxLevelGem(*data) || gold < price) return false;
  gold -= price;
  // No more than is missing up to the highest level is added: if 300 are missing and the materials
  // bring 500, the gem gets 300 and the rest is lost.
  gem->exp_ += static_cast<uint32_t>(
      std::min(GameSupport::GetGemMatExp(materials), GameSupport::GetRemainGemExpToMaxLevel(*data)));
  gem->lv_ = static_cast<uint8_t>(GameSupport::GetGemExpLevel(*data, static_cast<int32_t>(gem->exp_)));
  // Has to be last: erasing moves the gems in the vector, so the pointer to the grown gem may not
  // be used afterwards. TellGrown looks it up again by its uid for that reason.
  std::erase_if(account.gems_.infos_, [&](const Gem& one) {
    return std::find(used.begin(), used.end(), one.gemUID_) != used.end();
  });
  return true;
}

// Call it after the change, since it copies the gem and the gold as they are then. The gem must
// still exist.
void TellGrown(Account& account, uint64_t uid, PktInfoGemGrow& grown) {
  grown.gem_ = *FindGem(account, uid);
  grown.comGrow_.targetUID_ = uid;
  grown.comGrow_.expLv_.exp_ = grown.gem_.exp_;
  grown.comGrow_.expLv_.lv_ = grown.gem_.lv_;
  grown.comGrow_.userGold_ = Goods(account, eGOODSTYPE::GOLD);
}

}  // namespace

// --- Growth

void LobbyServer::ReqLvUpGem(Client& client, const std::shared_ptr<PktInfoProductComGrowReq>& growth) {
  if (!LevelUpGem(world, *client.account, growth->targetUID_, growth->maters_.uids_))
    return Refuse(client, ProductC2S::Common::ReqLvUpGem);
  PktInfoGemGrow grown;
  grown.comGrow_.maters_ = growth->maters_;
  TellGrown(*client.account, growth->targetUID_, grown);
  // The mission counts the gems used up, not the growth as one.
  Count(client, eMISSIONTYPE::WM_Con_GemUpgrade, static_cast<int32_t>(growth->maters_.uids_.size()));
  product.AckLvUpGem(client.host, grown);
}

void LobbyServer::ReqWakeGem(Client& client, const std::shared_ptr<PktInfoProductComGrowReq>& growth) {
  Account& account = *client.account;
  Gem* gem = FindGem(account, growth->targetUID_);
  const auto* row = GemRowOf(gem);
  PktInfoGemGrow grown;
  // Pay stands at the end of the chain, so that nothing is taken when another condition fails. The
  // cost depends on how often the gem was awakened before.
  if (!row || !GameSupport::IsGemWakeUp(*DataOf(*gem), false) || gem->wake_ >= gem->opt_.size() ||
      !Pay(account, GameSupport::requirementAt(row->WakeReqGroup, gem->wake_), grown.comGrow_.materItems_))
    return Refuse(client, ProductC2S::Common::ReqWakeGem);
  // The old wake_ is the index of the new option, and then it goes up: at 1, opt_[1] is filled and
  // wake_ becomes 2. Level and experience start over after that.
  gem->opt_[gem->wake_++] = Draw(row->RandOptGroup);
  gem->lv_ = 1;
  gem->exp_ = 0;
  TellGrown(account, growth->targetUID_, grown);
  product.AckWakeGem(client.host, grown);
}

// --- Options: a new one waits until the player has chosen

void LobbyServer::ReqResetOptGem(Client& client, const std::shared_ptr<PktInfoGemResetOptReq>& wish) {
  Account& account = *client.account;
  Gem* gem = FindGem(account, wish->gemUID_);
  const auto* row = GemRowOf(gem);
  PktInfoGemResetOptAck answer;
  // A second draw isn't possible while one waits for the choice. Only options that awakening has
  // opened can be drawn again: with wake_ at 2, those are 0 and 1.
  if (!row || gem->rstOpt_.optID_ != 0 || wish->slotIdx_ >= gem->wake_ ||
      !Pay(account, Tables().FindItemReqList(row->OptResetReqGroup), answer.maters_))
    return Refuse(client, ProductC2S::Common::ReqResetOptGem);
  // The draw is only put aside, together with its place. The option in use stays in opt_ until
  // ReqResetOptSelectGem decides.
  gem->rstOpt_ = Draw(row->RandOptGroup);
  gem->rstIdx_ = wish->slotIdx_;
  answer.opt_ = gem->rstOpt_;
  answer.req_ = *wish;
  answer.userGold_ = Goods(account, eGOODSTYPE::GOLD);
  product.AckResetOptGem(client.host, answer);
}

void LobbyServer::ReqResetOptSelectGem(Client& client,
                                       const std::shared_ptr<PktInfoGemResetOptSelect>& choice) {
  Gem* gem = FindGem(*client.account, choice->gemUID_);
  if (!gem || gem->rstOpt_.optID_ == 0) return Refuse(client, ProductC2S::Common::ReqResetOptSelectGem);
  // Without newFlag_ the old option simply stays, and what was paid for the draw isn't given back
  // here.
  if (choice->newFlag_) gem->opt_.at(gem->rstIdx_) = gem->rstOpt_;
  // Cleared for either choice, since an optID_ other than 0 would block the next ReqResetOptGem.
  gem->rstOpt_ = {};
  gem->rstIdx_ = 0;
  product.AckResetOptSelectGem(client.host, *choice);
}

// --- Places in a weapon: only those that are open are set. A gem leaves the one where it was.

void LobbyServer::ReqApplyGemInWeapon(Client& client, const std::shared_ptr<PktInfoWeaponSlotGem>& gems) {
  Account& account = *client.account;
  Weapon* weapon = Find(account.weapons_.infos_, &Weapon::weaponUID_, gems->weaponUID_);
  const auto* row = weapon ? Tables().FindWeapon(static_cast<int32_t>(weapon->tableID_)) : nullptr;
  // A uid of 0 stands for an empty place and needs no gem.
  const bool areOwned = std::all_of(gems->gemUIDs_.begin(), gems->gemUIDs_.end(),
                                    [&](uint64_t uid) { return uid == 0 || FindGem(account, uid); });
  if (!row || !areOwned) return Refuse(client, ProductC2S::Common::ReqApplyGemInWeapon);
  const int32_t open = GameSupport::GetWeaponGradeSlotCount(row->Grade, weapon->wake_);
  for (size_t i = 0; i < weapon->slot_.size() && static_cast<int32_t>(i) < open; ++i) {
    const uint64_t gem = gems->gemUIDs_[i];
    // The gem is first taken out of every weapon, this one included, so it is never in two places.
    // If a request names gem 7 for places 0 and 1, the second round clears place 0 and 7 ends up
    // in place 1. For 0 the search changes nothing.
    for (Weapon& other : account.weapons_.infos_)
      for (auto& slot : other.slot_)
        if (slot.gemUID_ == gem) slot.gemUID_ = 0;
    weapon->slot_[i].gemUID_ = gem;
  }
  PktInfoWeaponSlotGem answer = *gems;
  // Tells what the weapon really holds now, as places that aren't open kept their gems whatever
  // was asked for.
  for (size_t i = 0; i < weapon->slot_.size(); ++i) answer.gemUIDs_[i] = weapon->slot_[i].gemUID_;
  product.AckApplyGemInWeapon(client.host, answer);
}

// --- Sale and lock

void LobbyServer::ReqSellGem(Client& client, const std::shared_ptr<PktInfoGemSell>& sale) {
  Account& account = *client.account;
  // All are checked before the first is sold, so a gem that isn't free stops the whole sale.
  // Unknown gems don't stop it.
  for (const auto& sold : sale->infos_) {
    const Gem* gem = FindGem(account, sold.gemUID_);
    if (gem && !IsFree(account, *gem)) return Refuse(client, ProductC2S::Common::ReqSellGem);
  }
  for (auto& sold : sale->infos_) {
    const auto* row = GemRowOf(FindGem(account, sold.gemUID_));
    // Unknown gems bring 0. That also holds for a uid listed twice, because the first round has
    // removed the gem. The price must be read before the erase.
    sold.addGold_ = row ? static_cast<uint32_t>(row->SellPrice) : 0;
    Goods(account, eGOODSTYPE::GOLD) += sold.addGold_;
    std::erase_if(account.gems_.infos_, [&](const Gem& gem) { return gem.gemUID_ == sold.gemUID_; });
  }
  sale->userGold_ = Goods(account, eGOODSTYPE::GOLD);
  product.AckSellGem(client.host, *sale);
}

void LobbyServer::ReqSetLockGem(Client& client, const std::shared_ptr<PktInfoGemLock>& locks) {
  Account& account = *client.account;
  // Finding every gem first means that no lock changes on a refusal, and that the loop below can
  // use the results without a check.
  for (const auto& lock : locks->infos_)
    if (!FindGem(account, lock.gemUID_)) return Refuse(client, ProductC2S::Common::ReqSetLockGem);
  for (const auto& lock : locks->infos_) FindGem(account, lock.gemUID_)->lock_ = lock.lock_;
  product.AckSetLockGem(client.host, *locks);
}
