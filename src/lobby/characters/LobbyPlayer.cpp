/*
 * Builds characters for use outside battles and runs their behaviour. The factory loads the model,
 * dresses it and hands it over; Init then chooses who leads. With an animation, each physics step
 * counts the idle time and starts the next motion once that time is up and the clip has ended.
 * With None, the step only moves finished poses on to their resting ones. Taps and greetings enter
 * through Begin, which makes the idle time count as used up, so that the end of the clip alone
 * leads back to Idle01.
 */
#include "lobby/characters/LobbyPlayer.h"

#include "assets/ResourceMgr.h"
#include "assets/audio/VoiceMgr.h"
#include "battle/player/costume/CostumeUnit.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/lips.h"
#include "core/FSaveData.h"
#include "core/util/texts.h"
#include "engine/math/random.h"
#include "lobby/shell/LobbyUIManager.h"
#include "state/GameInfo.h"

REGISTER_CLASS(LobbyPlayer)

namespace {

using enum eAnimation;

// Poses of screens that lead to another one.
struct Pose {
  eAnimation pose, then;
  eFaceAnimation face;
};
constexpr std::array<Pose, 3> kPoses = {{{Lobby_Costume, Idle01, eFaceAnimation::Idle01},
                                         {Lobby_Weapon, Lobby_Weapon_Idle, eFaceAnimation::Weapon_Idle},
                                         {Lobby_Selete, Lobby_Selete_Idle, eFaceAnimation::Selete_Idle}}};

// Nobody is interrupted by taps; screens don't want them either.
constexpr bool answersTaps(eAnimation now) {
  // None means that a screen leads. The greeting and the touch motions run to their end first, so
  // quick taps can't restart them.
  return now != None && now != Enter01 && !(now >= LobbyTouchMotion01 && now <= LobbyTouchMotion03) &&
         !(now >= LobbyTouchMotion04 && now <= LobbyTouchMotion06);
}

template <class E>
E namedAnyCase(std::string_view name) {
  // Compares both sides in lower case and takes the first match; a name that fits no entry becomes
  // None.
  for (const auto& entry : enumEntries<E>())
    if (lowerCase(entry.name) == lowerCase(name)) return entry.value;
  return E::None;
}

bool hasLearned(const CharData* character, const GameTable::LobbyAnimation::Param& motion) {
  // The shift binds before the &, so this reads bit No of the flags: with flags 10 (binary 1010)
  // motion 3 is learned and motion 2 is not. Without a record nothing is learned.
  return character && character->CharAniFlag >> motion.No & 1;
}

}  // namespace

eAnimation LobbyPlayer::BodyOf(const Motion& motion) { return namedAnyCase<eAnimation>(motion.Animation); }
eFaceAnimation LobbyPlayer::FaceOf(const Motion& motion) { return namedAnyCase<eFaceAnimation>(motion.Face); }
bool LobbyPlayer::CanDo(const CharData* character, const Motion& motion) {
  // A LockType of 0 or less needs no record, so characters that aren't owned can do these motions
  // too.
  return motion.LockType <= 0 || hasLearned(character, motion);
}

// --- Set-up

void LobbyPlayer::SetData(int32_t id) {
  const auto* row = account().GetCharacterData(id);
  if (!row) return;
  tableId = id;
  maxHp = curHp = 1;
  folder = Utility::GetFolderFromPath(row->Model);
  SetSpeed(row->MoveSpeed * 0.25f);
  if (!CharLight) CharLight = getInChildren<Light>();
  const auto character = account().GetCharDataByTableID(id);
  // Emptied first, so that setting data again doesn't list motions twice. The list points into the
  // table's rows and doesn't own them.
  mTouchTableList.clear();
  for (const Motion& motion : Rows().LobbyAnimations.rows())
    if (motion.Character == id && motion.Face.find("Touch") != std::string::npos &&
        CanDo(character.get(), motion))
      mTouchTableList.push_back(&motion);
}

void LobbyPlayer::Init(eAnimation animation) {
  mCurAni = animation;
  if (aniEvent) aniEvent->PlayFaceAni(eFaceAnimation::MouthIdle, 1);
  // Leaves mCurAni at None without playing anything, which sends each physics step to HoldPose.
  if (animation == None) return;
  PlayAni(animation, 0, eFaceAnimation::Idle01, 0);
  mCheckTime = 0;
  mAniRandTime = IDLE_INIT_TIME;
}

void LobbyPlayer::DressFor(bool battle) {
  if (!costumeUnit || !costumeUnit->Param) return;
  // The two calls get opposite values, so parts for battle and parts for the lobby aren't shown
  // together.
  costumeUnit->ShowObject(costumeUnit->Param->InGameOnly, battle);
  costumeUnit->ShowObject(costumeUnit->Param->LobbyOnly, !battle);
}

void LobbyPlayer::ShowLight(bool show) {
  if (CharLight) CharLight->object()->setActive(show);
}

// --- What it does

// One that it lacks is over at once.
void LobbyPlayer::Begin(eAnimation animation, eFaceAnimation face) {
  const bool has = aniEvent->HasAni(animation);
  mCurAni = has ? animation : Idle01;
  PlayAni(mCurAni, 0, has ? face : eFaceAnimation::Idle01, 0);
  // Marks the waiting time as over. GoOnIdling then waits only for the clip to end, however long
  // or short it is.
  mCheckTime = mAniRandTime;
}

void LobbyPlayer::Touch() {
  if (!aniEvent || !answersTaps(mCurAni)) return;
  const int32_t own = static_cast<int32_t>(mTouchTableList.size());
  // HasAni adds one more choice when the clip exists: with 2 motions in the list the draw is 0 to
  // 2, and 2 stands for LobbyTouchMotion03. This also works with an empty list, where only that
  // clip is left.
  const int32_t chosen = random::below(0, own + aniEvent->HasAni(LobbyTouchMotion03));
  if (chosen >= own) return Begin(LobbyTouchMotion03, eFaceAnimation::Touch03);
  const Motion& motion = *mTouchTableList[static_cast<size_t>(chosen)];
  Begin(BodyOf(motion), FaceOf(motion));
}

bool LobbyPlayer::EnterAnimation() {
  const LobbyUIManager* lobby = LobbyUIManager::Instance();
  // The greeting is played by Main, whichever player this is called on, so Main's animations are
  // checked as well.
  if (!aniEvent || !Main || !Main->aniEvent || (lobby && !lobby->ActivePopupList().empty())) return false;
  const auto& rows = Rows().LobbyAnimations.rows();
  const auto motion = std::find_if(rows.begin(), rows.end(), [](const Motion& row) {
    return row.Character == Main->tableId && BodyOf(row) == Enter01;
  });
  if (motion == rows.end()) return false;
  const auto character = account().GetCharDataByTableID(motion->Character);
  // Asks for the learned bit itself and not CanDo, so a greeting with LockType 0 still has to be
  // learned.
  if (!hasLearned(character.get(), *motion) || !Main->aniEvent->HasAni(Enter01)) return false;
  Main->Begin(Enter01, enumValue(motion->Face, eFaceAnimation::None));
  return true;
}

float LobbyPlayer::NextAniRandTime() const {
  return random::inclusive(IDLE_TIME_RAND_MIN, IDLE_TIME_RAND_MAX);
}

void LobbyPlayer::onPhysicsStep() {
  if (!aniEvent) return;
  if (mCurAni == None) return HoldPose();
  mCheckTime += time::kPhysicsStep;
  // Both conditions must hold: when the time runs out in the middle of a clip, the change waits
  // for the clip's end.
  if (mCheckTime >= mAniRandTime && HasEnded(mCurAni)) GoOnIdling();
  UpdateLipSync();
}

bool LobbyPlayer::HasEnded(eAnimation animation) const {
  return aniEvent->IsAniPlaying(animation, animation == Idle01) == AniEvent::eAniPlayingState::End;
}

void LobbyPlayer::GoOnIdling() {
  mCheckTime = 0;
  mAniRandTime = NextAniRandTime();
  // Main alternates: Idle01 for a drawn time, then Idle02 or Idle03 at even odds until that clip
  // ends, then Idle01 with a new time. The others just start Idle01 again.
  if (Main != this || mCurAni != Idle01) {
    mCurAni = Idle01;
    PlayAni(Idle01, 0, eFaceAnimation::Idle01, 0);
  } else if (random::below(0, 2) == 0) {
    Begin(Idle02, eFaceAnimation::Idle02);
  } else {
    Begin(Idle03, eFaceAnimation::Idle03);
  }
}

void LobbyPlayer::HoldPose() {
  // Takes the first pose that has ended and leaves mCurAni at None, so the screen stays in charge.
  for (const Pose& pose : kPoses)
    if (HasEnded(pose.pose)) {
      PlayAni(pose.then, 0, pose.face, 0);
      return;
    }
}

// --- Its mouth

void LobbyPlayer::UpdateLipSync() {
  const AudioSource* voice = SoundManager::Instance()->GetAudioSource(SoundManager::eSoundType::Voice);
  const bool isIts = VoiceMgr::Instance()->CurVoicePlayingCharTableId == tableId;
  // While somebody else speaks, or nobody, null is passed on, so this mouth doesn't follow another
  // character's voice.
  if (aniEvent) lips::Follow(aniEvent->aniFace(), isIts ? voice : nullptr);
}

// --- The factory

namespace GameSupport {

LobbyPlayer* CreateLobbyPlayer(int32_t tableid, const CharData* charData) {
  const auto* row = account().GetCharacterData(tableid);
  // Passes the first costume and false for isBook, so a character without a record appears in
  // InitCostume.
  return row ? CreateLobbyPlayer(tableid, row->InitCostume, charData, false) : nullptr;
}

LobbyPlayer* CreateLobbyPlayer(int32_t tableid, int32_t costumeID, const CharData* charData, bool isBook) {
  const auto* row = account().GetCharacterData(tableid);
  if (!row) return nullptr;
  const std::string path = fillIn("Unit/{0}/{1}_L/{1}_L", Utility::GetFolderFromPath(row->Model),
                                  Utility::GetNameFromPath(row->Model));
  auto* character = ResourceMgr::CreateFromAssetBundle<LobbyPlayer>("unit", path);
  if (!character) return nullptr;
  if (FSaveData::Instance()->Graphic < 1) character->RemoveShadow();

  CostumeUnit* dress = character->costumeUnit;
  // A record takes precedence over costumeID, both here and in the dressing after Init.
  if (dress && charData)
    dress->InitCostumeChar(charData);
  else if (dress)
    dress->InitCostumeChar(costumeID);
  character->Init(tableid, eCharacterType::Character, "");
  if (charData) character->Uid = charData->CUID;
  if (dress && charData) {
    dress->SetCostume(charData, false);
  } else if (dress) {
    // costumeID is worn only in the book or while the account has no characters. In other cases a
    // character without a record gets its first costume, whatever id was passed.
    const int32_t worn = isBook || account().CharList.empty() ? costumeID : row->InitCostume;
    const auto* costume = Rows().FindCostume(worn);
    const bool showsOwnHair = costume && costume->SubHairChange == 1;
    // Shifting the bool gives a flag set with only the CSF_HAIR bit, or 0 when the costume doesn't
    // ask for it.
    dress->SetCostumeBody(worn, 0, showsOwnHair << toNumber(eCostumeStateFlag::CSF_HAIR), nullptr);
  }
  character->GetBones();
  return character;
}

}  // namespace GameSupport
