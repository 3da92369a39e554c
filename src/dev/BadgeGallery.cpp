/*
 * Fills an account that has no badges with made-up ones and shows them in the slots of the arena
 * team. onFrame waits for the account, then calls gatherBadges once and hands the equipped badges
 * to the slots. The two buttons open the popups for one badge and for the whole team.
 */
#include "dev/BadgeGallery.h"

#include "core/CurrentGameConfig.h"
#include "economy/badges.h"
#include "lobby/inventory/badges/UIBadgeTooltipPopup.h"
#include "lobby/inventory/thing_kinds.h"
#include "lobby/shell/LobbyUIManager.h"
#include "offline/NetLocalSvr.h"
#include "rules/arena_power.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIBadgeGallery)
SCREEN_LAYOUT(UIBadgeGallery, {.scenes = {"BadgeGallery"}, .leftOut = {"OnClickClose"}})

using enum eContentsPosKind;

static void gatherBadges() {
  constexpr int32_t kBadges = 14, kMaterials = 20, kInTeam = 2;
  constexpr int64_t kGold = 1'000'000;
  const int32_t options = static_cast<int32_t>(Rows().BadgeOpts.size());
  for (int32_t i = 0; i < kBadges; ++i) {
    auto& badge = *account().BadgeList.emplace_back(std::make_shared<BadgeData>());
    badge.BadgeUID = i + 1;
    // Options count from 1 and wrap at the end of the table. Neighbours share the first one:
    // badges 0 and 1 both get option 1, badges 2 and 3 get option 2.
    badge.OptID = {i / 2 % options + 1, (i + 1) % options + 1, (i + 2) % options + 1};
    badge.OptVal = {10 - i % 3, 3 + i % 5, 6};
    badge.Level = i % 4;
    // Level and remaining tries always add up to BadgeLvCnt here.
    badge.RemainLvCnt = CurrentGameConfig().BadgeLvCnt - badge.Level;
    // The first two go into the arena's slots 0 and 1; the others stay unequipped.
    if (i >= kInTeam) continue;
    badge.PosKind = toNumber(ARENA);
    badge.PosSlotNum = i;
  }
  for (const economy::Price& price : {economy::BadgeRaisePrice(Rows(), 0), economy::BadgeResetPrice(Rows())})
    NetLocalSvr::Instance().AddItem(price.ItemID1, kMaterials);
  account().UserData->SetGoods(eGOODSTYPE::GOLD, kGold);
}

void UIBadgeGallery::onFrame() {
  Super::onFrame();
  // The badges made below end this: from the next frame on the list is no longer empty. An account
  // without characters has not arrived yet.
  if (!account().BadgeList.empty() || account().CharList.empty()) return;
  gatherBadges();
  const SharedList<BadgeData> team = GameSupport::GetEquipBadgeList(ARENA);
  // Stops at the shorter of both lists. Slots are numbered from 1 here, although PosSlotNum starts
  // at 0, and each one is given the first option of the first badge.
  for (size_t i = 0; i < kTeam.size() && i < team.size(); ++i)
    kTeam[i]->UpdateSlot(static_cast<int32_t>(i) + 1, team[0]->OptID[0], team[i],
                         UIBatchListSlotSlot::eBadgeSlotType::Equip, ARENA, false);
}

void UIBadgeGallery::OnClick_Info() { ShowThing(BADGE, account().BadgeList.back()->BadgeUID); }

void UIBadgeGallery::OnClick_Tooltip() {
  LobbyUIManager::Instance()
      ->GetUI<UIBadgeTooltipPopup>("BadgeTooltipPopup")
      ->InitBadgeToolTip(GameSupport::GetEquipBadgeList(ARENA), *kTeam[1]->object(),
                         BadgeToolTipPopup::eToolTipDir::LEFT, ARENA);
}
