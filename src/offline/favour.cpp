// Gifts for characters, and what their favour brings.

#include <map>

#include "net/records/events.h"
#include "net/records/reward_answers.h"
#include "offline/NetLocalSvr.h"
#include "rules/favour.h"

using namespace GameSupport;

namespace {

// Checks the whole list before anything is used up, because the gifts are deleted one by one
// afterwards. An empty list is refused too, as the count must reach 1.
bool MayGive(const CharData& character, const SharedList<ItemData>& presents) {
  int64_t count = 0;
  // Added up per stack, since one uid may be listed twice: 3 and 4 from a stack of 5 would each
  // pass alone, but together they make 7 and are refused.
  std::map<int64_t, int64_t> taken;
  for (const Shared<ItemData>& present : presents) {
    const auto stack = account().GetItemData(present->ItemUID);
    if (!stack || !IsGift(*stack) || present->Count < 1) return false;
    taken[present->ItemUID] += present->Count;
    if (taken[present->ItemUID] > stack->Count) return false;
    count += present->Count;
  }
  // FavorPreCnt is the number of gifts the character will still take; giving lowers it.
  return count >= 1 && count <= character.FavorPreCnt;
}

std::shared_ptr<PktInfoGivePresentCharAck> AnswerOf(const CharData& character) {
  auto answer = std::make_shared<PktInfoGivePresentCharAck>();
  answer->cuid_ = static_cast<uint64_t>(character.CUID);
  answer->expLv_.exp_ = static_cast<uint32_t>(character.FavorExp);
  answer->expLv_.lv_ = static_cast<uint8_t>(character.FavorLevel);
  answer->preCnt_ = static_cast<uint8_t>(character.FavorPreCnt);
  return answer;
}

}  // namespace

void NetLocalSvr::Proc_GivePresentChar(int64_t charuid, const SharedList<ItemData>& presents,
                                       const Done& done) {
  const auto character = account().GetCharData(charuid);
  if (!character || !character->TableData || !MayGive(*character, presents)) return done(1, nullptr);
  const FavourCurve curve(character->TableData->PreferenceLevelGroup);
  const int32_t before = character->FavorLevel;
  // At the top there is nothing left to gain, so this refuses before any gift is spent.
  if (curve.IsTop(before)) return done(1, nullptr);

  const GiftTaste taste = GiftTaste::Of(*character->TableData);
  for (const Shared<ItemData>& present : presents) {
    // The stack is read before DelItem, which may use it up.
    character->FavorExp += taste.ValueOf(*account().GetItemData(present->ItemUID)) * present->Count;
    character->FavorPreCnt -= present->Count;
    DelItem(present->ItemUID, present->Count);
  }
  character->FavorLevel = curve.LevelAt(before, character->FavorExp);
  account().RewardList.clear();
  // Every level that was passed pays its own reward: going from 2 to 5 looks at 3, 4 and 5. A
  // level without a row, or with a Value1 of 0, pays nothing.
  for (int32_t level = before + 1; level <= character->FavorLevel; ++level) {
    const auto* row = curve.At(level);
    const auto reward = row && row->Value1 > 0 ? economy::FirstOf(Rows(), row->Value1) : std::nullopt;
    if (reward) GrantGain(*reward, account().RewardList);
  }
  GrantFavourBoost(*character);
  // Stores directly so that the answer with the new favour is sent only when storing worked.
  const bool isStored = Store();
  done(isStored ? 0 : kNotStored, isStored ? AnswerOf(*character) : nullptr);
}

void NetLocalSvr::PersistFavour(Saved& saved) {
  // Entries are numbered by the place in CharList and not by CUID, so they depend on the order of
  // that list.
  for (int32_t n = 0; n < std::ssize(account().CharList); ++n) {
    CharData& character = *account().CharList[static_cast<size_t>(n)];
    saved("CharFavor_Exp_", n, character.FavorExp);
    saved("CharFavor_Level_", n, character.FavorLevel);
    saved.kept("CharFavor_PreCnt_", n, character.FavorPreCnt);
    saved.kept("CharSecret_Tries_", n, character.SecretQuestCount);
    saved.kept("CharOperation_Room_", n, character.OperationRoomTID);
  }
}

void NetLocalSvr::GrantFavourBoost(const CharData& character) {
  if (!character.TableData) return;
  const FavourCurve curve(character.TableData->PreferenceLevelGroup);
  // A curve without levels is ruled out first, so it can't count as finished.
  if (curve.Levels().empty() || !curve.IsTop(character.FavorLevel)) return;
  auto& boosts = account().UserBuffEffectData->BuffEffectDataList;
  const int32_t boost = character.TableData->PreferenceBuff;
  // A boost that is already in the list isn't added again, which makes repeated calls harmless.
  if (!Rows().FindBuff(boost) || firstOf(boosts, &BuffEffectData::BuffTableID, boost)) return;
  PktInfoEffect::BuffP buff;
  buff.tableID_ = static_cast<uint32_t>(boost);
  boosts.push_back(std::make_shared<BuffEffectData>());
  boosts.back()->SetBuffEffectData(buff);
}
