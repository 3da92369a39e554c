#pragma once
// MiniGameWorld: a stage that is a game of its own and no fight. The game sets up its place and what happens
// in it; all of them share the hero, who is lent to accounts without one, the clock, and the way out.
//
//   Init       SeatCharacter, the cut-scenes, then PostInit
//   EndIntro   StartClock
//   Finish     once, as soon as it is won or lost
//
// From there on IsEndGame holds, and nothing counts any more: neither the clock nor points, nor another end.
// However it ends, the player gets to the result, or to the lobby where there is none to show.

#include "battle/world/World.h"
#include "minigames/result/UIBikeModeResultPopup.h"

class UISpecialModePanel;

class MiniGameWorld : public World {
  CLASS(MiniGameWorld, World)

  Ref<UISpecialModePanel> UIGame;  // its play screen

  void Init(int32_t tableId, eSTAGETYPE stageType) override;
  void EndIntro() override;
  void Pause(bool pause, bool withTimeScale, Unit* exceptUnit, bool withoutUIPlayWidgetAlpha) override;
  void ShowGamePlayUI(int32_t aniIndex, Unit* exceptUnit) override;
  void ShowResultUI() override;
  std::string OwnScreen() const override;

 protected:
  // The account's own hero, else one as at first, with the weapon of the beginning. Nobody steers it. Null
  // when it can't be made.
  ::Player* SeatCharacter(int32_t tableId);
  void StartClock();
  virtual void ShowClock();  // the time played; each physics step

  // Plays the cut-scene of that name, if there is one, and leads to the result after so many seconds. `gold`
  // counts pieces, which a server or the device turns into what is paid.
  void Finish(bool won, int32_t gold, const char* cutScene, float wait);
  virtual void ShowResult(bool won, const GamePrize& prize) = 0;

  // The game can't be played, or its result wasn't taken: says so and leads to the lobby.
  void GiveUp();

 private:
  void HoldHero();
  Routine RunClock();
  Routine LeadToResult(bool won, float wait);
  void OnNetGameResult(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  void LeaveUnanswered(RequestState) { ToLobby(); }  // why has been told

  int32_t gold_ = 0;
  int64_t goldBefore_ = 0, crystalsBefore_ = 0;  // of the account
};
