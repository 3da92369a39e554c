/*
 * Turns rows of the Random table into rewards and puts their names into words. A reward is a type,
 * an index and an amount, and the type decides which table the index belongs to. A row that isn't
 * found leads to an empty name instead of an error. The two item checks at the end exclude each
 * other, since one demands the type USE and the other refuses it.
 */
#include "rules/rewards.h"

#include "core/FLocalizeString.h"
#include "state/GameInfo.h"

namespace GameSupport {
namespace {

template <class Row>
std::string nameOf(const Row* row) {
  // Lookups can be passed in directly, because a null row gives an empty string.
  return row ? FLocalizeString::Instance()->GetText(row->Name) : std::string();
}

std::string inOneLine(const std::string& first, const std::string& second) {
  return FLocalizeString::Instance()->GetText(eTEXTID::SPACE_TYPE_TEXT, first, second);
}

}  // namespace

Shared<RewardData> MakeReward(const GameTable::Random::Param& row) {
  return std::make_shared<RewardData>(row.ProductType, row.ProductIndex, row.ProductValue);
}

SharedList<RewardData> GetRewardsOfGroup(int32_t group) {
  SharedList<RewardData> rewards;
  for (const auto* row : Rows().FindAllRandom([group](const auto& r) { return r.GroupID == group; }))
    rewards.push_back(MakeReward(*row));
  return rewards;
}

Shared<RewardData> GetFirstReward(int32_t group) {
  // Random is the name of the table: nothing is drawn here, and the same group gives the same
  // reward.
  const auto* row = Rows().FindRandom([group](const auto& r) { return r.GroupID == group; });
  return row ? MakeReward(*row) : nullptr;
}

std::string GetProductName(const RewardData& data) {
  using enum eREWARDTYPE;
  constexpr int32_t kPackage = 1307;
  const FLocalizeString& texts = *FLocalizeString::Instance();
  const GameTable& rows = Rows();
  const std::string amount = texts.GetText(eTEXTID::GOODSTEXT, data.Value);
  // This wraps the amount in the text for stacks. Items and cash use it; other goods show the bare
  // amount.
  const std::string times = texts.GetText(eTEXTID::STACK_COUNT_TXT, amount);
  switch (static_cast<eREWARDTYPE>(data.Type)) {
    case GOODS: {
      // The texts of goods follow each other in the order of eGOODSTYPE, so the index serves as an
      // offset from the first.
      const std::string goods = texts.GetText(toNumber(eTEXTID::GOODSTYPE_TEXT_START) + data.Index);
      // Cash has its name first and the amount after it, other goods the reverse.
      return data.Index == toNumber(eGOODSTYPE::CASH) ? inOneLine(goods, times) : inOneLine(amount, goods);
    }
    case ITEM: {
      const auto* item = rows.FindItem(data.Index);
      // Tested here although nameOf accepts null, since otherwise an amount would stand without a
      // name.
      return item ? inOneLine(nameOf(item), times) : std::string();
    }
    case CHAR: return nameOf(rows.FindCharacter(data.Index));
    case WEAPON: return nameOf(rows.FindWeapon(data.Index));
    case GEM: return nameOf(rows.FindGem(data.Index));
    case CARD: return nameOf(rows.FindCard(data.Index));
    case COSTUME: return nameOf(rows.FindCostume(data.Index));
    case USERMARK: return nameOf(rows.FindUserMark(data.Index));
    case BUFF: return nameOf(rows.FindBuff(data.Index));
    case LOBBYTHEME: return nameOf(rows.FindLobbyTheme(data.Index));
    // Index 0 stands for no particular option, so it isn't looked up.
    case BADGE: return data.Index == 0 ? std::string() : nameOf(rows.FindBadgeOpt(data.Index));
    case PACKAGE: return texts.GetText(kPackage);
    default: return {};
  }
}

bool IsPackageInfoPopupItem(const GameTable::Item::Param& item) {
  using enum eITEMSUBTYPE;
  // A price of 0 rules out the popup too, even though IsAbleSellItem refuses items of this type at
  // any price.
  if (item.Type != toNumber(eITEMTYPE::USE) || item.SellPrice == 0) return false;
  return item.SubType == toNumber(USE_STORE_PACKAGE) || item.SubType == toNumber(USE_SELECT_ITEM) ||
         item.SubType == toNumber(USE_RANDOM_ITEM) || item.SubType == toNumber(USE_PACKAGE_ITEM);
}

bool IsAbleSellItem(const GameTable::Item::Param& item) {
  return item.Type != toNumber(eITEMTYPE::USE) && item.SellPrice != 0;
}

}  // namespace GameSupport
