// The end of a match in the arena: the user's team shows itself, the server hears the result, and a popup
// tells what it brought.

#include "battle/actions/ActionSystem.h"
#include "battle/player/Player.h"
#include "battle/player/costume/CostumeUnit.h"
#include "battle/world/InGameCamera.h"
#include "battle/world/WorldPVP.h"
#include "battle/world/arena_voices.h"
#include "core/FManager.h"
#include "core/util/scene_objects.h"
#include "net/records/arena_user.h"
#include "requests/arena.h"
#include "screens/MessagePopup.h"
#include "state/GameInfo.h"

// From where each is seen, who differ in their size and in how they win and lose.
struct View {
  Vec3 place;
  float yaw;
};
static View viewOf(int32_t characterId, bool isWon, size_t slot) {
  switch (characterId) {
    case 8:
    case 15: return {{0, 1.3f, 1.5f}, 180};
    case 18:
    case 19: return {{0, 1.1f, 1.5f}, 180};
    case 10:
    case 12: return {{0.3f, 1.1f, 1}, -165};
    case 16: return isWon ? View{{-0.05f, 1, 1}, 180} : View{{-1.3f, 1, 1}, 130};
    default: return isWon ? View{{slot == 2 ? 0.1f : 0, 1.1f, 1}, 180} : View{{2.5f, 1.1f, 1}, -110};
  }
}

// Besides showing the team this works out Result, so it has to run before SendResult. Result
// becomes the slot, counted from 1, of the first member still alive after a win: with slot 0 at 0
// curHp and slot 1 alive it is 2. After a defeat it stays 0.
void WorldPVP::ShowTeam(bool won) {
  MessagePopup::ClosePopup();
  SetGameSpeed(1);
  // The portraits below put members on these two layers, so the battle's own camera has to leave
  // them out or it would draw them as well.
  if (InGameCamera)
    for (const eLayer layer : {eLayer::Player, eLayer::Enemy})
      InGameCamera->ExcludCullingMask(toNumber(layer));
  constexpr eLayer kLayers[] = {eLayer::Player, eLayer::Enemy, eLayer::RenderTarget};  // one portrait each
  Result = 0;
  for (size_t slot = 0; slot < std::size(kLayers); ++slot) {
    // This comes before the check for an empty slot, so an opponent's action ends even where the
    // user has nobody in that slot.
    if (::Player* opponent = OpponentChars()[slot]) opponent->actionSystem->CancelCurrentAction();
    ::Player* one = PlayerChars()[slot];
    if (!one) {
      // There may be fewer portrait cameras than slots, hence the check of the size.
      if (slot < CamRenderTex.size() && CamRenderTex[slot]) CamRenderTex[slot]->object()->setActive(false);
      continue;
    }
    one->actionSystem->CancelCurrentAction();
    Utility::ChangeLayersRecursively(one->object(), kLayers[slot]);
    one->Activate();
    one->SetKinematicRigidBody(true, false);
    one->SetInitialPosition({}, Quat::euler({0, 180, 0}), one->scale);
    if (one->costumeUnit && Player) one->costumeUnit->ChangeAllWeaponName(Player->ChangeWeaponName);
    const View view = viewOf(one->tableId, won, slot);
    ShowPortrait(slot, *one, view.place, view.yaw);
    one->EnableBoneFace();
    one->PlayAniImmediate(won ? eAnimation::ArenaWin : eAnimation::Stun);
    if (won && Result == 0 && one->curHp > 0) Result = static_cast<uint8_t>(slot + 1);
  }
}

void WorldPVP::SendResult() {
  if (AsTestScene) {
    ParamCurrentGrade = ParamBeforeGrade;
    if (Result > 0) {
      StreakCount = 324;
      IsNewRecord = true;
    }
    return ShowResultPopup();
  }
  if (IsFriendPVP) return ShowBattleResult(0, nullptr);
  // The time goes out as a whole number of thousandths, with the rest cut off: 83.5 becomes 83500.
  Send_ReqArenaGameEnd(Result, static_cast<uint32_t>(TotalGameTime * 1000), false,
                       {this, &WorldPVP::ShowBattleResult})
      .OnFailed({this, &WorldPVP::LeaveUnanswered});
}

// Why it was refused has been told.
void WorldPVP::LeaveUnanswered(RequestState) { ToLobby(); }

// A match with a friend comes here directly with 0 and no packet. Its branch has to stay ahead of
// the cast, which gives null for it and would end the method without a popup.
void WorldPVP::ShowBattleResult(int32_t result, std::shared_ptr<PktMsgType> pkt) {
  if (result != 0) return ToLobby();
  const UserBattleData& record = *account().UserBattleData;
  if (IsFriendPVP) {
    AddGrade = AddCoin = 0;
    ParamCurrentGrade = Rows().FindArenaGrade(record.Now_GradeId);
    PromoteState = ePromoteState::None;
    return ShowResultPopup();
  }
  const auto end = std::dynamic_pointer_cast<PktInfoArenaGameEndAck>(pkt);
  if (!end) return;
  // Until here AddGrade and AddCoin hold the amounts from before the match, and now they become
  // the gain: 1200 before and 1215 now leave 15. Running this twice for one match would spoil
  // both.
  AddGrade = record.Now_Score - AddGrade;
  AddCoin = account().UserData->GetGoods(eGOODSTYPE::BATTLECOIN) - AddCoin;
  ParamCurrentGrade = Rows().FindArenaGrade(static_cast<int32_t>(end->record_.nowGradeID_));
  // A grade that isn't in the table counts as the old one, so it neither promotes nor fails a
  // test.
  const int32_t grade = ParamCurrentGrade ? ParamCurrentGrade->Grade : CurrentGrade;
  if (PromoteState == ePromoteState::Testing && grade != CurrentGrade)
    PromoteState = grade > CurrentGrade ? ePromoteState::Promotion : ePromoteState::Failure;
  StreakCount = end->record_.nowWinLoseCnt_;
  IsNewRecord = StreakCount > mBeforeStreak_;
  ShowResultPopup();
}

void WorldPVP::ShowResultPopup() {
  arena_voices::End(mPlayerTeam_, Result);
  mbPlayingVoice_ = true;
  ShowScreen("ArenaResultPopup", false);
}
