/*
 * Shows the arena's result popup for endings that are made up on the spot. A button of the screen
 * calls end, which finds the running GalleryArena and passes the outcome on; its End fills in the
 * fields of the match and opens the popup last. The buttons for a series first write its state
 * into the account.
 */
#include "dev/ArenaEndGallery.h"

#include "state/GameInfo.h"

REGISTER_CLASS(GalleryArena)
REGISTER_CLASS(UIArenaEndGallery)
SCREEN_LAYOUT(UIArenaEndGallery, {.scenes = {"ArenaEndGallery"}, .leftOut = {"OnClickClose"}})

using enum WorldPVP::ePromoteState;

void GalleryArena::Init(int32_t tableId, eSTAGETYPE stageType) {
  // Set before the base class starts, so that its Init already finds it.
  AsTestScene = true;
  Super::Init(tableId, stageType);
}

void GalleryArena::End(bool isWon, ePromoteState series, bool isAmongFriends) {
  ShowTeam(isWon);
  IsFriendPVP = isAmongFriends;
  PromoteState = series;
  AddGrade = isWon ? 1500 : -20;
  AddCoin = isWon ? 40 : 0;
  StreakCount = isWon ? 7 : -1;
  IsNewRecord = isWon;
  ParamBeforeGrade = Rows().FindArenaGrade(1);
  // The grade changes for a promotion alone; otherwise both are row 1 and no rise is to be seen.
  ParamCurrentGrade = Rows().FindArenaGrade(series == Promotion ? 2 : 1);
  ShowResultPopup();
}

static void end(bool isWon, WorldPVP::ePromoteState series = None, bool isAmongFriends = false) {
  // In any other world, or with none, the buttons do nothing.
  if (auto* arena = dynamic_cast<GalleryArena*>(World::Instance())) arena->End(isWon, series, isAmongFriends);
}

void UIArenaEndGallery::OnClick_Won() { end(true); }
void UIArenaEndGallery::OnClick_Lost() { end(false); }
void UIArenaEndGallery::OnClick_Friends() { end(true, None, true); }

void UIArenaEndGallery::OnClick_Series() {
  account().UserBattleData->Now_PromotionRemainCnt = 1;
  // One bit for each match, the lowest for the first: 0b001 is a win and then a loss, with one
  // match left.
  account().UserBattleData->Now_PromotionWinCnt = 0b001;
  end(false, Testing);
}

void UIArenaEndGallery::OnClick_Promoted() {
  account().UserBattleData->Now_PromotionRemainCnt = 0;
  // 0b101: the first and third matches are won, the second is lost, and none is left.
  account().UserBattleData->Now_PromotionWinCnt = 0b101;
  end(true, Promotion);
}
