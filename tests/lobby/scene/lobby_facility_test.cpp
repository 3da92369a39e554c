// The rooms of the facilities, with the program's own content and without a server.

#include "lobby/scene/LobbyFacility.h"

#include "battle/unit/AniEvent.h"
#include "lobby/scene/Lobby.h"
#include "state/GameInfo.h"
#include "state/times.h"
#include "support/whole_program.h"

namespace {

// The numbers are those of the facilities' data. kSmithy + 1 below is a further facility that is
// shown in the smithy's room.
constexpr int32_t kYard = 1, kSmithy = 3, kOperations = 10;

class FacilityRooms : public WholeProgramTest {
 protected:
  // The cast isn't checked, so this is for use after beginAtHome(), when the view is a Lobby.
  static Lobby& lobby() { return static_cast<Lobby&>(LobbyView::Instance()); }
  static FacilityData& facility(int32_t id) { return *account().GetFacilityData(id); }
  static LobbyFacility& enter(int32_t id) {
    lobby().MoveToFacility(id);
    return *lobby().GetLobbyFacility(id);
  }
  // Only changes the data, as a server's answer would; a room shows it when it is entered or
  // initialised anew. Negative minutes give work that is already over.
  static void begin(FacilityData& place, int32_t minutes) {
    place.Stats = toNumber(eFACILITYSTATS::USE);
    place.Selete = account().GetMainCharUID();
    place.RemainTime = GameSupport::GetCurrentServerTime() + TimeSpan::fromSeconds(minutes * 60);
  }
  // A letter for each: x for what can be seen.
  static std::string shown(const std::vector<Ref<SceneObject>>& objects) {
    std::string all;
    for (const auto& object : objects) all += object->active() ? 'x' : '.';
    return all;
  }
  // None stands for a room without a worker as well as for one whose worker is hidden.
  static eAnimation does(const LobbyFacility& room) {
    const auto* worker = room.getInChildren<LobbyPlayer>();
    return worker && worker->object()->active() ? worker->aniEvent->curAniType : eAnimation::None;
  }
  Callback<void()> after() {
    return Callback<void()>::unowned([this] { ++ends; });
  }
  int32_t ends = 0;  // of presentations
};

TEST_F(FacilityRooms, ShowWhatIsOpenAndWhoWorks) {
  ASSERT_TRUE(beginAtHome());
  // The level is set before entering, because it decides how many of the objects are seen: level 2
  // shows two of three.
  facility(kSmithy).Level = 2;
  const LobbyFacility& smithy = enter(kSmithy);
  EXPECT_EQ(shown(smithy.kFacilityObj), "xx.");
  EXPECT_EQ(shown(smithy.kEffects), "...");
  EXPECT_FALSE(lobby().LobbyBGRoot->active()) << "its moon would shine in";
  EXPECT_EQ(lobby().lobbyCamera->object()->worldPosition(), smithy.kFacilityCamera->worldPosition());
  // The work belongs to the neighbour's number, so the second effect lights up and not the first.
  // The room is already open, hence the call of InitLobbyFacility.
  begin(facility(kSmithy + 1), 5);
  lobby().InitLobbyFacility(facility(kSmithy));
  EXPECT_EQ(shown(smithy.kEffects), ".x.");

  facility(kYard).Level = 1;
  begin(facility(kYard), 5);
  const LobbyFacility& yard = enter(kYard);
  // Entering another room hides everything of the one before.
  EXPECT_EQ(shown(smithy.kFacilityObj), "...");
  EXPECT_EQ(does(yard), eAnimation::Lobby_Facility_EXP);
  // Completing is repeated on purpose: the worker rests after it, and further calls change
  // nothing.
  for (int32_t i = 0; i < 3; ++i) lobby().CompleteFacility(kYard, kYard, false);
  EXPECT_EQ(does(yard), eAnimation::Idle01);
  EXPECT_EQ(shown(yard.kEffects), ".");
  begin(facility(kYard), -1);
  enter(kYard);
  EXPECT_EQ(does(yard), eAnimation::Idle01) << "it was over before anybody came";

  facility(kOperations).Level = 1;
  begin(facility(kOperations), 5);
  // The operations room takes its worker from the character's own OperationRoomTID, so it is set
  // along with the facility's data.
  account().GetMainChar()->OperationRoomTID = kOperations;
  const LobbyFacility& operations = enter(kOperations);
  EXPECT_EQ(does(operations), eAnimation::Lobby_Facility_Operations);
  EXPECT_EQ(shown(operations.kEffects), ".x");
  lobby().CompleteFacility(kOperations, kOperations, true);
  EXPECT_EQ(does(operations), eAnimation::Idle01);

  lobby().MoveToLobby();
  EXPECT_TRUE(lobby().LobbyBGRoot->active());
  EXPECT_EQ(shown(operations.kFacilityObj), ".");
}

TEST_F(FacilityRooms, CelebrateAndThenBringTheScreensBack) {
  ASSERT_TRUE(beginAtHome());
  facility(kSmithy).Level = 2;
  const LobbyFacility& smithy = enter(kSmithy);
  // The data is raised first and then presented. The room goes on showing level 2 until the second
  // presentation, between 130 and 200 frames, and the callback comes by frame 260.
  facility(kSmithy).Level = 3;
  lobby().SetFacilityUpGrade(facility(kSmithy), after());
  // False as long as a presentation runs, and true again once it has ended or been left.
  EXPECT_FALSE(lobby().FacilityUpgreadFlag());
  frames(130);
  EXPECT_EQ(shown(smithy.kFacilityObj), "xx.");
  frames(70);
  EXPECT_EQ(shown(smithy.kFacilityObj), "xxx") << "the new place comes with a second presentation";
  EXPECT_EQ(ends, 0);
  frames(60);
  EXPECT_EQ(ends, 1);
  EXPECT_TRUE(lobby().FacilityUpgreadFlag());

  facility(kYard).Level = 1;
  enter(kYard);
  lobby().FacilityActivation(facility(kYard), after());
  frames(30);
  // Leaving must still call the callback, or whoever hid the screens for the presentation would
  // wait for ever. It has run by the time MoveToLobby returns.
  lobby().MoveToLobby();  // in the middle of it
  EXPECT_EQ(ends, 2);
  EXPECT_TRUE(lobby().FacilityUpgreadFlag());
  // No room is entered now, so there is nothing to present and the callback comes at once.
  lobby().FacilityActivation(facility(kYard), after());
  EXPECT_EQ(ends, 3) << "nobody is there to see it";
}

}  // namespace
