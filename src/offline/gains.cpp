// What draws and packages give.

#include "engine/math/random.h"
#include "offline/NetLocalSvr.h"

namespace {

using Row = GameTable::Random::Param;

std::vector<const Row*> RowsOf(int32_t group) {
  return Rows().Randoms.findAll([group](const Row& row) { return row.GroupID == group; });
}

// The shared border of two rows belongs to the first of them.
const Row& Draw(const std::vector<const Row*>& rows) {
  int32_t sum = 0;
  for (const Row* row : rows) sum += row->Prob;
  const int32_t drawn = random::inclusive(0, sum);
  int32_t before = 0;
  for (const Row* row : rows) {
    if (drawn >= before && drawn <= before + row->Prob) return *row;
    before += row->Prob;
  }
  return *rows.front();
}

// What a grade-up may follow: its popup shows the old grade first.
bool HasGrade(int32_t type) {
  const auto kind = static_cast<eREWARDTYPE>(type);
  return kind == eREWARDTYPE::WEAPON || kind == eREWARDTYPE::GEM || kind == eREWARDTYPE::CARD ||
         kind == eREWARDTYPE::ITEM;
}

}  // namespace

int64_t NetLocalSvr::Grant(int32_t type, int32_t index, int32_t value) {
  switch (static_cast<eREWARDTYPE>(type)) {
    case eREWARDTYPE::GOODS:
      GameInfo::Instance()->UserData->AddGoods(static_cast<eGOODSTYPE>(index), value);
      return -1;
    case eREWARDTYPE::CHAR: return NewChar(index);
    case eREWARDTYPE::WEAPON: return AddWeapon(index);
    case eREWARDTYPE::GEM: return AddGem(index);
    case eREWARDTYPE::CARD: return AddCard(index);
    case eREWARDTYPE::COSTUME: return AddCostume(index);
    case eREWARDTYPE::ITEM: return AddItem(index, value);
    case eREWARDTYPE::USERMARK: return AddUserMark(index);
    case eREWARDTYPE::BUFF: return GrantBuff(index, value), -1;
    default: return -1;
  }
}

bool NetLocalSvr::Close(const economy::Deal& deal, Rewards& rewards) {
  if (!CanPay(&deal.price)) return false;
  Pay(deal.price);
  for (const economy::Gain& gain : deal.gains) {
    const int32_t type = toNumber(gain.type);
    const int64_t uid = Grant(type, gain.index, gain.value);
    rewards.push_back(std::make_shared<RewardData>(uid, type, gain.index, gain.value, false, false, false));
  }
  return true;
}

void NetLocalSvr::GrantRow(const Row& row, Rewards& rewards, bool changeGrade) {
  const int64_t uid = Grant(row.ProductType, row.ProductIndex, row.ProductValue);
  if (uid == -1 && row.ProductType != toNumber(eREWARDTYPE::GOODS)) return;
  rewards.push_back(std::make_shared<RewardData>(uid, row.ProductType, row.ProductIndex, row.ProductValue,
                                                 changeGrade && HasGrade(row.ProductType), false, false));
}

void NetLocalSvr::Purchase_Random(int32_t groupid, int32_t count, Rewards& rewards, bool changeGrade) {
  const std::vector<const Row*> rows = RowsOf(groupid);
  if (rows.empty()) return;
  for (int32_t i = 0; i < count; ++i) GrantRow(Draw(rows), rewards, changeGrade);
}

bool NetLocalSvr::Purchase_Package(int32_t packageid, Rewards& rewards) {
  const std::vector<const Row*> rows = RowsOf(packageid);
  for (const Row* row : rows) {
    if (row->ProductType == toNumber(eREWARDTYPE::GACHA))
      Purchase_Random(row->ProductIndex, row->ProductValue, rewards, false);
    else
      GrantRow(*row, rewards, false);
  }
  return !rows.empty();
}
