// Items: room for more, sales and use.

#include "assets/config/game_config.h"
#include "core/enums/stages.h"
#include "economy/things.h"
#include "offline/NetLocalSvr.h"
#include "rules/account_growth.h"
#include "rules/special_mode.h"
#include "rules/thing_sales.h"
#include "state/times.h"

namespace {

// The subtypes that the switch in Proc_ReqUseItem can handle; packages take its default branch. A
// new subtype has to be listed here too, or it is refused with 4. Raising a grade is missing
// because it is handled before this test.
bool IsUsable(eITEMSUBTYPE type) {
  return type == eITEMSUBTYPE::USE_AP_CHARGE || type == eITEMSUBTYPE::USE_BP_CHARGE ||
         type == eITEMSUBTYPE::USE_SELECT_ITEM || type == eITEMSUBTYPE::USE_RANDOM_ITEM ||
         type == eITEMSUBTYPE::USE_PACKAGE_ITEM || type == eITEMSUBTYPE::USE_ADDITEMSLOT ||
         type == eITEMSUBTYPE::USE_RESET_ALL_AWAKEN_Skill;
}

// The hourglass opens the special mode at once, the dice choose its next game, too. False for other items.
bool UseForGames(const GameTable::Item::Param& item, int32_t game) {
  const bool isMaterial = item.Type == toNumber(eITEMTYPE::MATERIAL);
  const bool isDice = isMaterial && item.SubType == GameSupport::kChangesSpecialMode;
  if (!isDice && !(isMaterial && item.SubType == GameSupport::kOpensSpecialMode)) return false;
  const auto* stage = Rows().FindStage(game);
  // Only the dice need a valid game, and it must be a special stage. The hourglass ignores the
  // number it is given.
  if (isDice && !(stage && stage->StageType == toNumber(eSTAGETYPE::STAGE_SPECIAL))) return false;
  UserData& user = *account().UserData;
  if (isDice) user.NextPlaySpecialModeTableID = game;
  user.LastPlaySpecialModeTime = GameSupport::GetCurrentServerTime();
  return true;
}

// Room in the bag; false when it can't have so much.
bool Widen(int32_t times) {
  const ::GameConfig& config = CurrentGameConfig();
  UserData& user = *account().UserData;
  // Multiplied in 64 bits so that a large count can't wrap round the limit. The whole amount must
  // fit: with 20 slots a time, 270 now and 300 at most, one use gives 290 and passes, two would
  // give 310 and are refused.
  if (user.ItemSlotCnt + int64_t{times} * config.AddItemSlotCount > config.MaxItemSlotCount) return false;
  user.ItemSlotCnt += times * config.AddItemSlotCount;
  return true;
}

}  // namespace

void NetLocalSvr::Proc_ReqAddItemSlot(const Done& done) {
  const ::GameConfig& config = CurrentGameConfig();
  UserData& user = *account().UserData;
  // The limit and the gold are both tested before anything changes, so a refusal costs nothing.
  if (user.ItemSlotCnt >= config.MaxItemSlotCount || !user.IsGoods(eGOODSTYPE::GOLD, config.AddItemSlotGold))
    return done(1, nullptr);
  user.ItemSlotCnt += config.AddItemSlotCount;
  user.SubGoods(eGOODSTYPE::GOLD, config.AddItemSlotGold);
  Save(done);
}

void NetLocalSvr::Proc_ReqSellItemList(int64_t uid, int32_t count, const Done& done) {
  const auto stack = account().GetItemData(uid);
  if (!stack || count < 0) return done(1, nullptr);
  if (stack->Count < count) return done(2, nullptr);
  // A stack without a table row can still be removed, but brings no gold. The product is made in
  // 64 bits because count and price together may exceed 32.
  if (stack->TableData)
    account().UserData->AddGoods(eGOODSTYPE::GOLD, int64_t{count} * stack->TableData->SellPrice);
  DelItem(uid, count);
  SetClearMission(eMISSIONTYPE::WM_Con_ItemSell, count);
  Save(done);
}

void NetLocalSvr::Proc_ReqItemExchangeCash(int32_t itemTableID, int32_t count, const Done& done) {
  const auto* item = Rows().FindItem(itemTableID);
  const auto deal = item ? economy::BuyMissing(*item, count) : std::nullopt;
  Rewards bought;
  if (!deal || !Close(*deal, bought)) return done(1, nullptr);
  // Replaced only once the purchase has gone through, so a refusal leaves the earlier list alone.
  account().RewardList = bought;
  Save(done);
}

void NetLocalSvr::Proc_ReqDecomposition(eContentsPosKind kind, const Uids& uids, const Done& done) {
  const bool isWeapon = kind == eContentsPosKind::WEAPON;
  // Collects the parts of everything first. One thing that can't be taken apart then refuses the
  // request while all of them are still there.
  economy::Deal parts;
  for (const int64_t uid : uids) {
    // A uid listed twice would yield its parts twice for one thing. The lookups below dereference
    // the thing and its row, so they rely on CanTakeApart having passed.
    if (!GameSupport::CanTakeApart(kind, uid) || std::ranges::count(uids, uid) > 1) return done(1, nullptr);
    const int32_t group = isWeapon ? account().GetWeaponData(uid)->TableData->Decomposition
                                   : account().GetCardData(uid)->TableData->Decomposition;
    const auto gains = economy::PartsOf(Rows(), group);
    if (gains.empty()) return done(1, nullptr);
    parts.gains.insert(parts.gains.end(), gains.begin(), gains.end());
  }
  Rewards won;
  Close(parts, won);
  for (const int64_t uid : uids) isWeapon ? DelWeapon(uid) : DelCard(uid);
  account().RewardList = won;
  Save(done);
}

void NetLocalSvr::Proc_ReqUseItem(int64_t uid, int32_t count, int64_t value, const Done& done) {
  const auto stack = account().GetItemData(uid);
  if (!stack || !stack->TableData || count < 0) return done(1, nullptr);
  const GameTable::Item::Param& item = *stack->TableData;
  const auto use = static_cast<eITEMSUBTYPE>(item.SubType);
  // The codes tell refusals apart: 2 for too few in the stack, 3 for an item that isn't of the USE
  // type, 4 for a use that isn't possible.
  if (stack->Count < count) return done(2, nullptr);
  const auto choice = static_cast<int32_t>(value);
  // Must come before the type check: these items are materials, which that check would refuse with
  // 3.
  if (UseForGames(item, choice)) {
    DelItem(uid, count);
    return Save(done);
  }
  if (item.Type != toNumber(eITEMTYPE::USE)) return done(3, nullptr);
  // RaiseGrade sends its own answer and takes one item, whatever the count is.
  if (use == eITEMSUBTYPE::USE_CHARACTER_GRADE_UP) return RaiseGrade(*stack, value, done);
  if (!IsUsable(use)) return done(4, nullptr);

  const bool isCharge = use == eITEMSUBTYPE::USE_AP_CHARGE || use == eITEMSUBTYPE::USE_BP_CHARGE;
  // Charges go straight to the player's goods and list no rewards, so they leave the list as it
  // is.
  if (!isCharge) account().RewardList.clear();
  switch (use) {
    case eITEMSUBTYPE::USE_AP_CHARGE:
      // Each one is worth a full charge: with a maximum of 100, two of them add 200.
      account().UserData->AddGoods(eGOODSTYPE::AP, int64_t{count} * GameSupport::GetMaxAP(true));
      break;
    case eITEMSUBTYPE::USE_BP_CHARGE:
      account().UserData->AddGoods(eGOODSTYPE::BP, int64_t{count} * item.Value);
      break;
    case eITEMSUBTYPE::USE_SELECT_ITEM: GrantChoice(item.Value, choice, count); break;
    case eITEMSUBTYPE::USE_RANDOM_ITEM:
      GrantAll(economy::Draw(Rows(), item.Value, count), account().RewardList);
      break;
    case eITEMSUBTYPE::USE_ADDITEMSLOT:
      // Returning from inside the switch skips DelItem, so a refused item isn't used up.
      if (!Widen(count)) return done(4, nullptr);
      break;
    case eITEMSUBTYPE::USE_RESET_ALL_AWAKEN_Skill:
      if (!ForgetSharedSkills()) return done(4, nullptr);
      break;
    default:
      // The whole package is granted once per item used.
      for (int32_t i = 0; i < count; ++i) GrantAll(economy::AllOf(Rows(), item.Value), account().RewardList);
  }
  // Comes after the switch so that only a use that worked costs the items.
  DelItem(uid, count);
  Save(done);
}

// Up to the grade that the item leads to.
void NetLocalSvr::RaiseGrade(const ItemData& item, int64_t hero, const Done& done) {
  const auto character = account().GetCharData(hero);
  // The item leads to a fixed grade and not one step up: a Value of 4 takes a character from 2
  // straight to 4, and is refused at 4 or above.
  if (!character || character->Grade >= item.TableData->Value) return done(4, nullptr);
  character->Grade = item.TableData->Value;
  auto answer = std::make_shared<PktInfoCharGradeExpLv>();
  answer->gradeUp_.cuid_ = static_cast<uint64_t>(hero);
  answer->gradeUp_.resultGrade_ = static_cast<uint8_t>(character->Grade);
  answer->expLv_.exp_ = static_cast<uint32_t>(character->Exp);
  answer->expLv_.lv_ = static_cast<uint8_t>(character->Level);
  DelItem(item.ItemUID, 1);
  // Carries its own answer, since the new grade has to be sent along with level and experience.
  SaveWith(answer, done);
}

// Each pick is listed, also one that gave nothing.
void NetLocalSvr::GrantChoice(int32_t group, int32_t choice, int32_t count) {
  // The choice is matched with the row's Value within the group, not with its position. Without a
  // match the loop below doesn't run.
  const auto* row = Rows().FindRandom(
      [=](const GameTable::Random::Param& r) { return r.GroupID == group && r.Value == choice; });
  for (int32_t i = 0; row && i < count; ++i) {
    const int64_t uid = Grant(row->ProductType, row->ProductIndex, row->ProductValue);
    account().RewardList.push_back(std::make_shared<RewardData>(uid, row->ProductType, row->ProductIndex,
                                                                row->ProductValue, false, false, false));
  }
}
