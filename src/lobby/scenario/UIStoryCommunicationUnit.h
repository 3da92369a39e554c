#pragma once
// UIStoryCommunicationUnit: a line of a chat: the one that is being said, or one of those before it. It has a
// side for the player's hero and one for all others; on that of the speaker a face shows, or for somebody who
// can only be heard a name. A group speaks at once, and shows a face for each.
//
// While somebody speaks, a meter shows how loud.

#include "core/widgets/FLabelTextShow.h"
#include "core/widgets/FSlot.h"
#include "engine/audio/audio_source.h"
#include "engine/ui/sprite.h"

// What a row has said, by whom.
struct StoryTalk {
  std::string name;  // of somebody without a face
  std::string text;
  std::vector<Ref<Texture>> faces;  // one may be missing; none at all: only the name shows
  std::vector<std::string> voices;  // of those faces
  std::string voiceBundle;
  bool isGroup = false;
  bool isMainPlayer = false;
};

class UIStoryCommunicationTalkFrameUnit : public FUnit {
  CLASS(UIStoryCommunicationTalkFrameUnit, FUnit)

  Ref<Picture> kCharTex;
  Ref<SceneObject> kVoiceOnlyObj;
  Ref<FLabelTextShow> kVoiceOnlyNameLb;
  FIELDS(kCharTex, kVoiceOnlyObj, kVoiceOnlyNameLb)

  void Init();  // hidden
  void ShowFace(Texture* face);
  void ShowName(const std::string& name);
};

class UIStoryCommunicationTalkUnit : public FUnit {
  CLASS(UIStoryCommunicationTalkUnit, FUnit)

  NESTED_ENUM(CommunicationType, int32_t, Player = 0, NPC = 1, NONE = 2)
  CommunicationType kType = CommunicationType::NONE;  // the others' meter grows from the right to the left
  Ref<UIStoryCommunicationTalkFrameUnit> kSoloTalk;
  std::vector<Ref<UIStoryCommunicationTalkFrameUnit>> kMultiTalks;
  Ref<SceneObject> kVolumes;  // above the bars of the meter
  std::vector<Ref<AudioSource>> kVoicePlayers;
  float maxHeight = 180;  // of a bar at full level
  FIELDS(kType, kSoloTalk, kMultiTalks, kVolumes, kVoicePlayers, maxHeight)

  void Init();
  void SoloSetTalk(const StoryTalk& talk);
  void MultiSetTalk(const StoryTalk& talk);
  void PlayVoice(const StoryTalk& talk);  // all of them at once
  void StopVoice();
  float AudioSpectrumData();  // moves the meter; gives how loud the loudest band is, 0 to 1

 private:
  std::vector<Ref<Sprite>> m_VolumeList;
};

class UIStoryCommunicationUnit : public FUnit {
  CLASS(UIStoryCommunicationUnit, FUnit)

  NESTED_ENUM(CommunicationUnitType, int32_t, TALK = 0, LOG = 1, NONE = 2)
  CommunicationUnitType kType = CommunicationUnitType::LOG;  // whose text stands there at once
  Ref<SceneObject> kRoot;
  Ref<UIStoryCommunicationTalkUnit> kPlayerTalk;
  Ref<UIStoryCommunicationTalkUnit> kNPCTalk;
  Ref<FLabelTextShow> kTextLabel;
  FIELDS(kType, kRoot, kPlayerTalk, kNPCTalk, kTextLabel)

  void Off();  // nobody speaks any more
  void SetText(const StoryTalk& talk, bool playVoice);
  bool CompleteText();        // false when it stood there already
  float AudioSpectrumData();  // of both sides; gives that of the player's
};
