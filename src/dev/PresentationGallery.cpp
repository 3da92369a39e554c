/*
 * Gives the account fresh prizes and plays the lobby's celebrations for them. Bring adds weapons,
 * cards and gems through the local server and lists them as rewards, which the wish, gold,
 * restoration and reward scenes need before they start. The scenes for growing and awakening
 * instead take the last weapon, card or gem that the account has, and pass its UID on the UIValue
 * board.
 */
#include "dev/PresentationGallery.h"

#include <algorithm>

#include "lobby/store/presentation/DirectorUIManager.h"
#include "offline/NetLocalSvr.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIPresentationGallery)
SCREEN_LAYOUT(UIPresentationGallery, {.scenes = {"PresentationGallery"}, .leftOut = {"OnClickClose"}})

// One of that grade, or of the next lower one that there is.
template <class Rows>
static int32_t idOf(const Rows& rows, int32_t grade, int32_t nth) {
  std::vector<int32_t> ids;
  // Goes down grade by grade until one has rows: if grade 4 has none, grade 3 is tried. Grades
  // below 1 are not searched.
  for (; ids.empty() && grade > 0; --grade)
    for (const auto& row : rows)
      if (row.Grade == grade) ids.push_back(row.ID);
  // The remainder lets nth run past the end: with three ids, nth 4 gives the second. 0 means that
  // no grade had a row.
  return ids.empty() ? 0 : ids[static_cast<size_t>(nth) % ids.size()];
}

static DirectorUIManager& directors() { return *DirectorUIManager::Instance(); }

// Weapons, cards and gems of any grade in turn, as the tables have them.
void UIPresentationGallery::Bring(int32_t prizes) {
  using enum eREWARDTYPE;
  NetLocalSvr& server = NetLocalSvr::Instance();
  // Both lists start empty, or prizes of the wish before would be shown again.
  directors().CardBookList.clear();
  account().RewardList.clear();
  const auto add = [&](eREWARDTYPE type, int64_t uid, int32_t id) {
    const auto prize = std::make_shared<RewardData>(uid, toNumber(type), id, 1, false, false, false);
    // The size is read before the prize is added, so the second, sixth and tenth are marked as
    // new.
    prize->bNew = account().RewardList.size() % 4 == 1;
    account().RewardList.push_back(prize);
  };
  for (int32_t i = 0; i < prizes; ++i) {
    // Stays within 1 to 4 and depends on the number of prizes: three prizes have the grades 1, 4
    // and 3, a single one has 3.
    const int32_t grade = 4 - (i + prizes) % 4;
    if (i % 3 == 0) {
      server.AddWeapon(idOf(Rows().Weapons.rows(), grade, i));
      // The thing just added is taken from the end of the list, so this must follow directly on
      // AddWeapon; cards and gems work alike.
      add(WEAPON, account().WeaponList.back()->WeaponUID, account().WeaponList.back()->TableID);
    } else if (i % 3 == 1) {
      server.AddCard(idOf(Rows().Cards.rows(), grade, i));
      add(CARD, account().CardList.back()->CardUID, account().CardList.back()->TableID);
    } else {
      server.AddGem(idOf(Rows().Gems.rows(), grade, i));
      add(GEM, account().GemList.back()->GemUID, account().GemList.back()->TableID);
    }
  }
  // The first of the highest grade is taken. There must be at least one prize, because the
  // iterator is dereferenced unchecked. A single prize keeps its grade unchanged.
  const auto rarest =
      std::ranges::max_element(account().RewardList, {}, [](const auto& prize) { return prize->eGrade; });
  (*rarest)->ChangeGrade = prizes > 1;
  account().RewardGachaSupporterPoint = 10 * prizes;
  account().RewardGachaDesirePoint = prizes;
}

void UIPresentationGallery::OnClick_Wish(int32_t prizes) {
  Bring(prizes);
  // One prize plays 1, five play 2, and any other number plays 3.
  directors().PlayGacha(prizes == 1 ? 1 : prizes == 5 ? 2 : 3);
}

void UIPresentationGallery::OnClick_Gold() {
  Bring(3);
  directors().PlayGachaGold();
}

void UIPresentationGallery::OnClick_Restoration() {
  Bring(3);
  directors().PlayGachaRestoration();
}

void UIPresentationGallery::OnClick_Rewards() {
  Bring(3);
  directors().PlayRewardOpen("Rewards", "What was in it:", account().RewardList);
}

void UIPresentationGallery::OnClick_Hero(int32_t id) { directors().PlayCharBuy(id); }

void UIPresentationGallery::OnClick_HeroGrows(int32_t id) {
  // The UID is set only for a hero that the account has; the scene plays in both cases.
  if (const auto hero = account().GetCharDataByTableID(id))
    UIValue::Instance()->SetValue<EParamType::CharSelUID>(hero->CUID);
  directors().PlayCharGradeUp(id);
}

void UIPresentationGallery::OnClick_FullyGrown(const std::string& kind) {
  UIValue& board = *UIValue::Instance();
  // Any kind but "Card" counts as a weapon.
  board.SetValue<EParamType::SelectRewardType>(kind == "Card" ? eREWARDTYPE::CARD : eREWARDTYPE::WEAPON);
  board.SetValue<EParamType::CardUID>(account().CardList.back()->CardUID);
  board.SetValue<EParamType::WeaponUID>(account().WeaponList.back()->WeaponUID);
  directors().PlayMaxLevel();
}

void UIPresentationGallery::OnClick_Awake(const std::string& kind) {
  // All three UIDs are set whatever the kind, so each list needs at least one entry. A kind that
  // is none of the three names plays nothing.
  UIValue& board = *UIValue::Instance();
  board.SetValue<EParamType::WeaponUID>(account().WeaponList.back()->WeaponUID);
  board.SetValue<EParamType::CardUID>(account().CardList.back()->CardUID);
  board.SetValue<EParamType::GemUID>(account().GemList.back()->GemUID);
  if (kind == "Weapon") directors().PlayWeaponWakeUp(*account().WeaponList.back());
  if (kind == "Card") directors().PlayCardWakeUp(*account().CardList.back());
  if (kind == "Gem") directors().PlayGemWakeUp(*account().GemList.back());
}
