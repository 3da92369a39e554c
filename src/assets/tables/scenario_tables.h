#pragma once
// The story scenes. A scene is a group of numbered steps; its spoken lines and the terms that it explains
// stand beside them in every language. Groups are spread over several tables, and ScenarioInfoTable tells
// which one has a group. Whoever plays a scene loads its table and lets go of it afterwards.

#include <cstdint>
#include <string>

#include "assets/tables/sheet.h"
#include "core/languages.h"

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
#define TERM(language, ...) std::string Title_##language, Desc_##language;  // Title_KOR and so on
#define TERM_FIELDS(language, ...) , Title_##language, Desc_##language
    LANGUAGES(TERM)
    FIELDS(Group LANGUAGES(TERM_FIELDS))
#undef TERM
#undef TERM_FIELDS
  };
};

// A spoken line with its speaker.
struct String {
  struct Param {
    int64_t ID = 0;
#define LINE(language, ...) std::string Name_##language, Text_##language;  // Name_KOR and so on
#define LINE_FIELDS(language, ...) , Name_##language, Text_##language
    LANGUAGES(LINE)
    FIELDS(ID LANGUAGES(LINE_FIELDS))
#undef LINE
#undef LINE_FIELDS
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
#define PLAIN_TABLE(language, ...) using Scenario_##language##Table = PlainScenarioTable;
LANGUAGES(PLAIN_TABLE)
#undef PLAIN_TABLE
