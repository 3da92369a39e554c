/*
 * Brings a test from the lobby into a mini game's stage and gives it the account to compare before
 * and after.
 */
#pragma once
// Stages that are games of their own, entered from the lobby as players enter them.

#include "core/FManager.h"
#include "lobby/shell/stage_entry.h"
#include "minigames/result/UIBikeModeResultPopup.h"
#include "rules/special_mode.h"
#include "state/GameInfo.h"
#include "support/whole_program.h"

class MiniGameTest : public WholeProgramTest {
 protected:
  void enter(int32_t stageId, const std::function<void()>& before) {
    // A failed assertion leaves just this function, not the test that called it.
    ASSERT_TRUE(beginAtHome());
    // Runs at home, before a hero is chosen and the stage entered, so changes to the account are
    // in place when the game starts.
    before();
    GameInfo& account = *GameInfo::Instance();
    account.SeleteCharUID = account.GetMainCharUID();
    const auto& stage = *Rows().FindStage(stageId);
    EnterStage(stage, stage.Scene);
  }

  static UIBikeModeResultPopup* result() {
    // Null until the popup is active, which lets tests wait with until(result).
    return FManager::Current()->GetActiveUI<UIBikeModeResultPopup>("BikeModeResultPopup");
  }
  static bool isBack() { return FManager::Current() && FManager::Current()->IsActiveUI("StoryMainPanel"); }

  // --- The account
  static int64_t owned(eGOODSTYPE kind) { return GameInfo::Instance()->UserData->GetGoods(kind); }
  static void takeAway(int32_t hero) {
    std::erase_if(GameInfo::Instance()->CharList, [=](const auto& owned) { return owned->TableID == hero; });
  }
  static std::vector<int64_t> listed() {  // its heroes and weapons
    // Heroes first, then weapons: two lists are equal only in the same order.
    std::vector<int64_t> uids;
    for (const auto& hero : GameInfo::Instance()->CharList) uids.push_back(hero->CUID);
    for (const auto& weapon : GameInfo::Instance()->WeaponList) uids.push_back(weapon->WeaponUID);
    return uids;
  }
};
