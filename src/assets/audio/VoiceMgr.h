#pragma once
// VoiceMgr: finds the recording of a spoken line and has the sound manager play it.
//
// A line is asked for by who speaks and on which occasion. An index of -1 takes one of its versions by
// chance; without any nothing is played. The result is the started sound, or none.

#include "assets/audio/SoundManager.h"
#include "core/enums/voices.h"

class VoiceMgr : public FMonoSingleton<VoiceMgr> {
  CLASS(VoiceMgr, FMonoSingleton<VoiceMgr>)

  using SoundInfo = SoundManager::SoundInfo;

  int32_t CurVoicePlayingCharTableId = 0;  // the character that spoke last; its lips move with the voice

  void Init() {}
  SoundInfo PlayChar(eVOICECHAR kind, int32_t id, int32_t index);
  SoundInfo PlayPVPChar(int32_t tableId, eVOICEARENATYPE type, eVOICEARENATYPENAME typeName, int32_t index,
                        int32_t rndCount);
  SoundInfo PlaySupporter(eVOICESUPPORTER kind, int32_t id, int32_t index);
  SoundInfo PlayMonster(eVOICEMONSTER kind, int32_t id, int32_t index);
  SoundInfo PlayPassiveSkill(int32_t charTableId, int32_t id);
  SoundInfo PlayStory(const std::string& bundlePath, const std::string& file);
  SoundInfo PlayStory(const std::string& bundlePath, const std::string& file, float volume);

  void onCreated() override { DontDestroyOnLoad(); }

 private:
  struct PassingCall {  // what heroes call out at blows and hits
    int32_t hero = 0;
    eVOICECHAR kind = eVOICECHAR::None;
    int32_t version = 0;
    bool operator==(const PassingCall&) const = default;
  };
  // In fights only one speaks at a time. Passing calls wait until everybody is quiet, there is a pause
  // between them, and none is heard twice in a row; who has more to say takes the word. False for whoever had
  // better be silent.
  bool TakesTheWord(const std::optional<PassingCall>& passing = {});

  PassingCall lastCall_;
  double nextCallAt_ = 0;  // at the earliest, in unscaled time
};
