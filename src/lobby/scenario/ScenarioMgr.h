#pragma once
// ScenarioMgr: finds a story in the tables and has it told.
//
//   ScenarioMgr::Instance()->Open(1001, {this, &UIExchangePanel::OnStoryEnd});
//
// A story is a group of rows, see ScenarioParam.h. Its first row, SHOW, names the player by its Pos: 0 the
// visual novel, 1 the chat, 2 the cinema of cards. The callback comes when the story is over, however it
// ends, also when there is none to tell; by then the next one may begin on the same screen.

#include "core/Singleton.h"
#include "core/languages.h"
#include "lobby/scenario/ScenarioParam.h"

class ActiveVisualNovel;
class StoryPlayer;

class ScenarioMgr : public FSingleton<ScenarioMgr> {
 public:
  // `step`: of the cut-scene that the story belongs to and that goes on at its end. Without a callback an
  // earlier one stays. False when there is nothing to tell.
  bool Open(int32_t group, const Callback<void()>& endCallback = {}, ActiveVisualNovel* step = nullptr);
  void OnPopupEnd(bool isInCutScene);  // each player says so, once it is closed; a cut-scene leads the battle
  void InitOnEndAction() { OnEnd = {}; }  // nobody waits for the end any more
  StoryPlayer* Player() const;            // that tells a story now; null for none

  // --- The rows of the running story. The players load them when they begin.
  void InitScenarioScene(int32_t group);
  const ScenarioParam* GetScenarioParam(int32_t index) const;    // null behind the last one
  const TremParam* GetScenarioTremParam(int32_t tableID) const;  // null for a word that isn't there
  std::vector<ScenarioParam> Scenarios;
  std::vector<TremParam> ScenarioTrems;  // each once, in the order of their first use

  // What is said in one row, for the subtitles of cut-scenes; empty for a row without it.
  std::string GetText(int32_t groupId, int32_t num);

  static inline eLANGUAGE Language = eLANGUAGE::KOR;  // of the texts that were loaded last

 private:
  bool LoadScenarioByGroupId(int32_t groupId);
  void AddTrems(const std::string& ids);

  std::shared_ptr<const ScenarioInfoTable> mScenarioInfoTable;
  std::shared_ptr<const Scenario_TremTable> mScenarioTremTable;
  std::shared_ptr<const ScenarioTable> mScenarioTable;  // that was loaded last
  Callback<void()> OnEnd;
};

void ConnectStories();  // battles, cut-scenes and their subtitles have their stories told
