#pragma once
// SoundTable: every sound that is played by its number, how many versions there are of a spoken line, and who
// has lines for the arena.

#include <cstdint>
#include <string>

#include "assets/tables/sheet.h"

namespace sheets {

struct Sound {
  struct Param {
    int32_t ID = 0;
    int32_t Type = 0;  // SoundManager.eType
    std::string Name;
    std::string Path;  // below "Sound/" in the bundle "sound"
    float Volume = 0;
    FIELDS(ID, Type, Name, Path, Volume)
  };
};

struct VoiceRndCount {
  struct Param {
    int32_t Group = 0;  // whose voice: 1 characters, 2 supporters, 3 monsters
    int32_t ID = 0;     // the occasion, eVOICECHAR and its like
    int32_t Value = 0;
    int32_t Count = 0;  // versions, numbered from 1
    FIELDS(Group, ID, Value, Count)
  };
};

struct VoiceArenaType {
  struct Param {
    int32_t CharID = 0;
    int32_t Type = 0;    // eVOICEARENATYPE
    int32_t RndCnt = 0;  // versions
    int32_t SameCnt = 0;
    std::string ConnectChar;  // characters with a line that goes with this one's, separated by commas
    FIELDS(CharID, Type, RndCnt, SameCnt, ConnectChar)
  };
};

}  // namespace sheets

struct SoundTable {
  SHEET(Sound, Sounds)
  SHEET(VoiceRndCount, VoiceRndCounts)
  SHEET(VoiceArenaType, VoiceArenaTypes)
  FIELDS(Sounds, VoiceRndCounts, VoiceArenaTypes)
};
