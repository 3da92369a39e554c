#pragma once
// A row of a story: one command, with its arguments in the player's language. Commands read it and never
// change it. What its columns mean depends on the command, and each player of stories obeys some of them.

#include "assets/tables/scenario_tables.h"
#include "core/prelude.h"

ENUM(eScenarioType, int32_t, SHOW = 0, CLOSE = 1, CHAR_LOAD = 2, CHAR_FACE_LOAD = 3, CHAR_DESTROY = 4,
     CHAR_SET = 5, CHAR_FADE = 6, CHAR_STATE = 7, CHAR_ROT = 8, CHAR_SCALE = 9, CHAR_WEAPON = 10,
     CHAR_TALK = 11, CHAR_TALK_S = 12, CHAR_YAXIS = 13, MOVE_TO = 14, EYE_EFFECT = 15, EFF_PLAY = 16,
     EFF_STOP = 17, BG_COLOR = 18, BG_LOAD = 19, BG_INGAME_CAMERA = 20, BG_INGAME_CAMERA_CHANGE = 21,
     BGM_PLAY = 22, BGM_STOP = 23, BLR_ON = 24, BLR_OFF = 25, BG_FADE_IN = 26, BG_FADE_OUT = 27, SE_PLAY = 28,
     SE_STOP = 29, CHAR_SHAKE = 30, SHAKE_BG = 31, TALK_IN = 32, TALK_OUT = 33, TEXT_CENTER = 34,
     POST_COLOR = 35, CHAR_SHAKE_ON = 36, CHAR_SHAKE_OFF = 37, SEL_TALK = 38, BLR_TEX_ON = 39,
     BLR_TEX_OFF = 40, MOVE_NONE_Z = 41, NONE = 42)

// Spaces are gone from all arguments but Value2 and what is said.
struct ScenarioParam : sheets::scenario::Scenario::Param {
  eScenarioType Command = eScenarioType::NONE;

  bool IsTalk() const { return Command == eScenarioType::CHAR_TALK || Command == eScenarioType::CHAR_TALK_S; }
  const std::string& Words() const {
    return TremIndex.empty() ? TremLogOnly : TremIndex;
  }  // that it explains
};

// A word that a story explains.
struct TremParam {
  int32_t Group = 0;  // its id
  std::string Title;
  std::string Desc;
};

namespace story {

std::vector<std::string> KeysIn(const std::string& list);  // between commas; empty ones are left out
std::vector<float> NumbersIn(const std::string& list);     // none when one of them is no number
std::string WithoutSpaces(std::string text);
std::string BundleOf(const std::string& path);  // "Story/BG/Pier" lies in "story"

}  // namespace story
