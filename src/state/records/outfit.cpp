/*
 * Builds another player's gear from a packet as ordinary weapon, gem and card records, so that
 * code for the account's own things can work with them. Each thing starts in thingOf; the callers
 * then add what only their kind has.
 */
#include "state/records/outfit.h"

namespace {

using ComInfo = PktInfoConPosCharDetail::ComInfo;

// An id of 0 gives an object with table id 0, not null, and leaves its other fields as
// constructed.
template <class Thing>
Shared<Thing> thingOf(const ComInfo& info, int64_t uid = 0) {
  auto thing = std::make_shared<Thing>(uid, static_cast<int32_t>(info.ID_));
  if (info.ID_ == 0) return thing;
  thing->Level = info.lv_;
  thing->Wake = info.wake_;
  // Gems have neither field, so this part is compiled only for weapons and cards.
  if constexpr (requires { thing->SkillLv; }) {
    thing->SkillLv = info.skilLv_;
    thing->EnchantLv = info.enc_;
  }
  return thing;
}

Shared<GemData> gemOf(const PktInfoConPosCharDetail::GemInfo& info) {
  const Shared<GemData> gem = thingOf<GemData>(info.info_);
  // An empty gem skips the loop and keeps its options at -1.
  for (size_t i = 0; info.info_.ID_ != 0 && i < info.opt_.size(); ++i) {
    gem->RandOptID[i] = static_cast<int32_t>(info.opt_[i].optID_);
    gem->RandOptValue[i] = static_cast<int32_t>(info.opt_[i].value_);
  }
  return gem;
}

}  // namespace

void outfit::SetLook(CharData& character, const PktInfoConPosCharDetail& detail) {
  character.CostumeStateFlag = static_cast<int32_t>(detail.skinStateFlag_);
  character.CostumeColor = detail.costumeClr_;
  character.DyeingData = std::make_shared<DyeingData>(detail.costumeDyeing_);
}

void outfit::SetSkills(CharData& character, const std::array<uint32_t, 4>& skills) {
  for (size_t i = 0; i < skills.size(); ++i) {
    const auto id = static_cast<int32_t>(skills[i]);
    character.EquipSkill[i] = id;
    // Adds to the list without emptying it, so a second call for the same character would repeat
    // its passives.
    if (id != 0) character.PassvieList.push_back(std::make_shared<PassiveData>(id, 1));
  }
}

void outfit::SetWeapon(Shared<WeaponData>& weapon, SharedList<GemData>& gems,
                       const PktInfoConPosCharDetail::WpnInfo& info) {
  if (info.info_.ID_ == 0) return;
  weapon = thingOf<WeaponData>(info.info_);
  gems.clear();
  for (const auto& gem : info.gems_) gems.push_back(gemOf(gem));
}

void outfit::SetCards(CharData& character, SharedList<CardData>& cards,
                      const std::array<PktInfoConPosCharDetail::CardInfo, 3>& infos) {
  // Starts with a null for each slot, so that skipping an empty one doesn't shift the cards after
  // it.
  cards.assign(infos.size(), nullptr);
  for (size_t slot = 0; slot < infos.size(); ++slot) {
    character.EquipCard[slot] = infos[slot].info_.ID_;
    if (infos[slot].info_.ID_ == 0) continue;
    const Shared<CardData> card = thingOf<CardData>(infos[slot].info_, static_cast<int64_t>(slot));
    card->Type = infos[slot].type_;
    // Without a type in the packet, the card has the one of its row.
    if (card->Type == 0 && card->TableData) card->Type = card->TableData->Type;
    cards[slot] = card;
  }
}
