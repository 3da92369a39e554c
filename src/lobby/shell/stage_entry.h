#pragma once
// Stages as the lobby sees them.

#include <functional>
#include <string>

#include "assets/tables/game_table.h"
#include "requests/Request.h"
#include "state/records/characters.h"

// Whether a run that costs so many tickets can begin: there are enough, its event is open, and what it brings
// finds room. If not, the player is told why.
bool MayEnterStage(const GameTable::Stage::Param& stage, int32_t tickets);

struct StageStart {
  const GameTable::Stage::Param& stage;
  const CharData& character;
  int32_t multipleIndex = 0;
  bool isFastQuest = false;         // nobody fights, the rewards come at once
  bool isCampaignMultiple = false;  // in place of the one of the index
};
// Asks the server for it.
void SendStageStart(const StageStart& start, const OnReceiveCallBack& answered);

// Takes the skill out of a slot that the character doesn't have (any more), and then goes on; at once where
// there is none. When the server refuses, nothing follows.
void TakeOutLastSkill(const CharData& character, const std::function<void()>& then);

void DrawBoxes(const GameTable::Stage::Param& stage);  // that can be found; a server has drawn them itself

// From the lobby into a stage that the server has let begin.
void EnterStage(const GameTable::Stage::Param& stage, const std::string& scene);

// From a stage's popup to the character that was looked at, with the way back there. `chosen` is its place
// in the list of characters that was open, or -1.
void LookAtCharacter(const CharData& character, int32_t chosen);
