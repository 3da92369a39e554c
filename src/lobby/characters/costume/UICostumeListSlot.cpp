/*
 * Fills a costume cell in one of two ways: for a character, where the host tells who the wearer is
 * and what is selected, or for the book, where the caller passes the selection. Both ways begin
 * with Reset, so that a reused cell sheds its old marks before new ones are set. A tap goes back
 * to the host with the costume's ID.
 */
#include "lobby/characters/costume/UICostumeListSlot.h"

#include "engine/store/settings.h"
#include "lobby/icons.h"
#include "rules/costumes.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UICostumeListSlot)

static std::string newsKey(int32_t costumeId) { return fillIn("NCostumeBook_{0}", costumeId); }

void UICostumeListSlot::Reset(int32_t index, const Costume* costume) {
  index_ = index;
  costume_ = costume;
  for (const Sprite* mark : {kSelSpr.get(), kTrySpr.get(), kAttachSpr.get(), kImpossibleSpr.get(),
                             kNoticeSpr.get(), kDyeingSpr.get()})
    setActive(mark, false);
  if (!costume_) return;
  setActive(kDyeingSpr, costume_->UseDyeing != 0);
  if (kIconTex)
    kIconTex->setTexture(GameSupport::LoadIcon(fillIn("Icon/Char/ListSlot/{0}.png", costume_->Icon)));
}

// Reads costume_ unchecked, so callers must have ruled out null. An owned costume isn't marked as
// impossible, even when it is no longer sold.
void UICostumeListSlot::ShowOwned(bool isOwned) {
  constexpr float kPale = 0.6f;
  setActive(kBGSpr, isOwned);
  setActive(kBGDisSpr, !isOwned);
  setActive(kImpossibleSpr, !isOwned && !GameSupport::IsCostumeSold(*costume_));
  if (kIconTex) kIconTex->setColor({1, 1, 1, isOwned ? 1 : kPale});
}

void UICostumeListSlot::UpdateSlot(int32_t index, const Costume* costume) {
  Reset(index, costume);
  const CostumeCellHost* host = Host();
  if (!costume_ || !host) return;
  const CharData* wearer = host->Wearer();
  const bool isWorn = wearer && wearer->EquipCostumeID == costume_->ID;
  // A worn costume counts as owned without asking the account; with no wearer, none does.
  ShowOwned(wearer && (isWorn || account().HasCostume(costume_->ID)));
  setActive(kTrySpr, isWorn);
  setActive(kSelSpr, host->SeleteCostumeID() == costume_->ID);
}

void UICostumeListSlot::UpdateSlot(int32_t selectIdx, int32_t index,
                                   const GameClientTable::Book::Param* entry) {
  Reset(index, entry ? Rows().FindCostume(entry->ItemID) : nullptr);
  if (!costume_) return;
  ShowOwned(account().HasCostume(costume_->ID));
  setActive(kSelSpr, selectIdx == costume_->ID);
  setActive(kNoticeSpr, settings::has(newsKey(costume_->ID)));
}

CostumeCellHost* UICostumeListSlot::Host() const {
  if (!ParentGO) return nullptr;
  for (const auto& component : ParentGO->components())
    if (auto* host = dynamic_cast<CostumeCellHost*>(component.get())) return host;
  return nullptr;
}

void UICostumeListSlot::OnClick_Slot() {
  CostumeCellHost* host = Host();
  if (!costume_ || !host) return;
  // The mark has to be read before the next line hides it. Erasing the key keeps it from returning
  // when the book is filled again.
  if (kNoticeSpr && kNoticeSpr->object()->activeSelf()) settings::erase(newsKey(costume_->ID));
  setActive(kNoticeSpr, false);
  host->OnClick_Costume(costume_->ID);
}
