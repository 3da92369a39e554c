// What draws and packages give.

#include "economy/gifts.h"
#include "offline/NetLocalSvr.h"

namespace {

// What a grade-up may follow: its popup shows the old grade first.
bool HasGrade(eREWARDTYPE kind) {
  return kind == eREWARDTYPE::WEAPON || kind == eREWARDTYPE::GEM || kind == eREWARDTYPE::CARD ||
         kind == eREWARDTYPE::ITEM;
}

}  // namespace

// Gives one thing and returns its uid, or -1 for goods, buffs and unknown types, which have none.
// The value counts for goods, items and buffs; the other kinds ignore it and give a single piece
// per call.
int64_t NetLocalSvr::Grant(int32_t type, int32_t index, int32_t value) {
  switch (static_cast<eREWARDTYPE>(type)) {
    case eREWARDTYPE::GOODS: account().UserData->AddGoods(static_cast<eGOODSTYPE>(index), value); return -1;
    case eREWARDTYPE::CHAR: return NewChar(index);
    case eREWARDTYPE::WEAPON: return AddWeapon(index);
    case eREWARDTYPE::GEM: return AddGem(index);
    case eREWARDTYPE::CARD: return AddCard(index);
    case eREWARDTYPE::COSTUME: return AddCostume(index);
    case eREWARDTYPE::ITEM: return AddItem(index, value);
    case eREWARDTYPE::ROOMTHEME: return AddRoomTheme(index);
    case eREWARDTYPE::ROOMFUNC: return AddRoomFunc(index);
    case eREWARDTYPE::ROOMACTION: return AddRoomAction(index);
    case eREWARDTYPE::ROOMFIGURE: return AddRoomFigure(index);
    case eREWARDTYPE::USERMARK: return AddUserMark(index);
    case eREWARDTYPE::BADGE: return AddBadge(index);
    case eREWARDTYPE::BUFF: return GrantBuff(index, value), -1;
    default: return -1;
  }
}

bool NetLocalSvr::Close(const economy::Deal& deal, Rewards& rewards) {
  UserData& user = *account().UserData;
  // Price and cash are both tested before either is taken, so false means that nothing was paid or
  // granted.
  if (!CanPay(&deal.price) || !user.IsGoods(eGOODSTYPE::CASH, deal.cash)) return false;
  Pay(deal.price);
  user.SubGoods(eGOODSTYPE::CASH, deal.cash);
  for (const economy::Gain& gain : deal.gains) {
    const int32_t type = toNumber(gain.type);
    const int64_t uid = Grant(type, gain.index, gain.value);
    // Listed whatever uid came back, also -1, unlike in GrantGain.
    rewards.push_back(std::make_shared<RewardData>(uid, type, gain.index, gain.value, false, false, false));
  }
  return true;
}

void NetLocalSvr::GrantGain(const economy::Gain& gain, Rewards& rewards, bool changeGrade) {
  const int32_t type = toNumber(gain.type);
  const int64_t uid = Grant(type, gain.index, gain.value);
  // Goods have no uid, so -1 is normal for them. For other kinds it keeps the gain off the list,
  // also for a buff, although that has been granted by then.
  if (uid == -1 && gain.type != eREWARDTYPE::GOODS) return;
  rewards.push_back(std::make_shared<RewardData>(uid, type, gain.index, gain.value,
                                                 changeGrade && HasGrade(gain.type), false, false));
}

// Adds to the list without clearing it; whoever wants a fresh one has to clear it first.
void NetLocalSvr::GrantAll(const std::vector<economy::Gain>& gains, Rewards& rewards) {
  for (const economy::Gain& gain : gains) GrantGain(gain, rewards);
}

void NetLocalSvr::Send(const economy::Letter& letter) {
  // The letter's value travels as text, the gift as plain numbers.
  AddMail(letter.kind, std::to_string(letter.value), toNumber(letter.gift.type), letter.gift.index,
          letter.gift.value);
}
