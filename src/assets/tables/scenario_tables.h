#pragma once
// The story scenes. A scene is a group of numbered steps; its spoken lines and the terms that it explains
// stand beside them in all six languages. Groups are spread over several tables, and ScenarioInfoTable tells
// which one has a group. Whoever plays a scene loads its table and lets go of it afterwards.

#include <cstdint>
#include <string>

#include "assets/tables/sheet.h"

namespace sheets::scenario {

// Which table holds the groups from one number to another, both included.
struct Info {
  struct Param {
    std::string Name;  // of the table's file
    int64_t MinGroupId = 0;
    int64_t MaxGroupId = 0;
    FIELDS(Name, MinGroupId, MaxGroupId)
  };
};

// One step of a scene.
struct Scenario {
  struct Param {
    int32_t Group = 0;
    std::string BundlePath;
    int32_t Num = 0;
    std::string Type;  // the step's command; "CHAR_TALK" and "CHAR_TALK_S" are spoken lines
    float Pos = 0;
    std::string Value1;  // of a spoken line: the number of its row in the sheet Strings
    std::string Value2;
    std::string Value3;
    std::string Value4;
    std::string Value5;
    std::string Voice;
    float Time = 0;
    int32_t Next = 0;
    std::string TremIndex;    // groups of terms that are shown with it, separated by commas
    std::string TremLogOnly;  // those that only the log gets
    FIELDS(Group, BundlePath, Num, Type, Pos, Value1, Value2, Value3, Value4, Value5, Voice, Time, Next,
           TremIndex, TremLogOnly)
  };
};

// A term that a scene explains.
struct Trem {
  struct Param {
    int32_t Group = 0;
    std::string Title_KOR;
    std::string Desc_KOR;
    std::string Title_JPN;
    std::string Desc_JPN;
    std::string Title_ENG;
    std::string Desc_ENG;
    std::string Title_CHS;
    std::string Desc_CHS;
    std::string Title_CHT;
    std::string Desc_CHT;
    std::string Title_ESP;
    std::string Desc_ESP;
    FIELDS(Group, Title_KOR, Desc_KOR, Title_JPN, Desc_JPN, Title_ENG, Desc_ENG, Title_CHS, Desc_CHS,
           Title_CHT, Desc_CHT, Title_ESP, Desc_ESP)
  };
};

// A spoken line with its speaker.
struct String {
  struct Param {
    int64_t ID = 0;
    std::string Name_KOR;
    std::string Text_KOR;
    std::string Name_JPN;
    std::string Text_JPN;
    std::string Name_ENG;
    std::string Text_ENG;
    std::string Name_CHS;
    std::string Text_CHS;
    std::string Name_CHT;
    std::string Text_CHT;
    std::string Name_ESP;
    std::string Text_ESP;
    FIELDS(ID, Name_KOR, Text_KOR, Name_JPN, Text_JPN, Name_ENG, Text_ENG, Name_CHS, Text_CHS, Name_CHT,
           Text_CHT, Name_ESP, Text_ESP)
  };
};

// A term in one language only.
struct PlainTrem {
  struct Param {
    int32_t Group = 0;
    std::string Title;
    std::string Desc;
    FIELDS(Group, Title, Desc)
  };
};

}  // namespace sheets::scenario

struct ScenarioInfoTable {
  KEYED_SHEET(Info, Infos, std::string, sheets::scenario::Info)
  FIELDS(Infos)
};

struct ScenarioTable {
  KEYED_SHEET(Scenario, Scenarios, int32_t, sheets::scenario::Scenario)
  KEYED_SHEET(Trem, Trems, int32_t, sheets::scenario::Trem)
  KEYED_SHEET(String, Strings, int64_t, sheets::scenario::String)
  FIELDS(Scenarios, Trems, Strings)
};

struct Scenario_TremTable {
  KEYED_SHEET(Trem, Trems, int32_t, sheets::scenario::Trem)
  FIELDS(Trems)
};

// A table whose lines stand in its steps, in one language. The game itself loads none of them.
struct PlainScenarioTable {
  KEYED_SHEET(Scenario, Scenarios, int32_t, sheets::scenario::Scenario)
  KEYED_SHEET(Trem, Trems, int32_t, sheets::scenario::PlainTrem)
  FIELDS(Scenarios, Trems)
};
using Scenario_KORTable = PlainScenarioTable;
using Scenario_JPNTable = PlainScenarioTable;
using Scenario_ENGTable = PlainScenarioTable;
using Scenario_CHSTable = PlainScenarioTable;
using Scenario_CHTTable = PlainScenarioTable;
using Scenario_ESPTable = PlainScenarioTable;
