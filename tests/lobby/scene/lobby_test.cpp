// The place behind the lobby's screens, with the program's own content and without a server.

#include "lobby/scene/Lobby.h"

#include "assets/audio/SoundManager.h"
#include "core/device/GameScreenShot.h"
#include "engine/store/files.h"
#include "engine/store/settings.h"
#include "lobby/scene/RoomScene.h"
#include "lobby/shell/LobbyUIManager.h"
#include "requests/characters.h"
#include "state/GameInfo.h"
#include "support/whole_program.h"

namespace {

class LobbyPlace : public WholeProgramTest {
 protected:
  static LobbyUIManager& screens() { return *LobbyUIManager::Instance(); }
  // An unchecked cast: it needs the lobby to be there, so each test calls beginAtHome() first.
  static Lobby& lobby() { return static_cast<Lobby&>(LobbyView::Instance()); }
  // A letter for each place: who stands there can be seen, is hidden, or nobody is there.
  static std::string stands() {
    std::string all;
    for (const auto& stand : lobby().ListBGCharInfo)
      all += !stand.BGChar ? '-' : stand.BGChar->object()->active() ? 'x' : '.';
    return all;
  }
  static std::string background() {
    // The background is the first child of the root; without one the name is empty.
    const SceneObject* shown = lobby().LobbyBGRoot->childAt(0);
    return shown ? shown->name : "";
  }
  // Returns who could be seen while the popup was open. The frames before and after give the lobby
  // time to hide the heroes and bring them back, so stands() can be asked right afterwards.
  std::string with(const char* popup) {
    screens().ShowUI(popup);
    frames(30);
    const std::string all = stands();
    screens().GetActiveUI(popup)->SetUIActive(false, false);
    frames(30);
    return all;
  }
};

TEST_F(LobbyPlace, HasHeroesWhoStepAsideForPopups) {
  ASSERT_TRUE(beginAtHome());
  Send_ReqAddCharacter(2, {});
  // A reference into the account: writing to it changes what the next ChangeMainChar() reads.
  std::vector<int64_t>& places = account().UserData->ArrLobbyBgCharUid;
  const int64_t friendUid = account().CharList.back()->CUID;
  ASSERT_NE(friendUid, places[0]);

  // A 0 is a place left free and is passed over, so the third hero still appears.
  places = {places[0], 0, friendUid};
  lobby().ChangeMainChar();
  EXPECT_EQ(stands(), "x-x");
  // Unlike a 0, a number that belongs to no character ends the filling. The third place stays
  // empty although its hero exists.
  places[1] = 987654;  // who isn't there
  lobby().ChangeMainChar();
  EXPECT_EQ(stands(), "x--") << "those behind come no more";
  places[1] = friendUid;
  places[2] = 0;
  lobby().ChangeMainChar();
  EXPECT_EQ(stands(), "xx-");

  EXPECT_EQ(with("MenuPopup"), "xx-");
  // Some popups hide the heroes and others leave them; hidden ones keep their places, so they are
  // dots and not dashes.
  EXPECT_EQ(with("BookMainPopup"), "..-");
  EXPECT_EQ(stands(), "xx-");

  lobby().ShowBgChar(false, true);  // a door closes
  // The heroes are set up anew while they are meant to be hidden, and must not become visible by
  // that.
  lobby().ChangeMainChar();
  EXPECT_EQ(stands(), "..-");
  lobby().MoveToLobby();
  lobby().SetShowLobbyPlayer();
  EXPECT_EQ(stands(), "xx-");
}

TEST_F(LobbyPlace, HasHeroesWhoAnswerTaps) {
  ASSERT_TRUE(beginAtHome());
  LobbyPlayer& hero = *lobby().ListBGCharInfo.front().BGChar;
  const Camera& camera = *lobby().lobbyCamera->camera;
  // A point on the screen so many metres over the hero's feet: 0.8 m is on the body, 1.9 m over
  // the head.
  const auto above = [&](float metres) {
    return camera.worldToScreen(hero.object()->worldPosition() + Vec3{0, metres, 0}).xy();
  };
  EXPECT_TRUE(lobby().IsCharacterAt(above(0.8f)));
  EXPECT_FALSE(lobby().IsCharacterAt(above(1.9f)));

  const auto voice = [] {
    const AudioSource* source = SoundManager::Instance()->GetAudioSource(SoundManager::eSoundType::Voice);
    return source && source->clip() ? source->clip()->name : "";
  };
  hero.Touch();
  frames(30);
  EXPECT_EQ(voice(), "C_1_Emotion_1");
  // The hero still stands there. Only the camera is off, and with it the answer to taps.
  lobby().EnableCamera(false);
  EXPECT_FALSE(lobby().IsCharacterAt(above(0.8f))) << "something else covers the place";
}

TEST_F(LobbyPlace, LiesWhereThePlayerWants) {
  ASSERT_TRUE(beginAtHome());
  EXPECT_TRUE(background().starts_with("HarbourNight"));
  lobby().SetBackGround(65);
  EXPECT_TRUE(background().starts_with("SnowSquare"));
  lobby().SetBackGround(987);
  EXPECT_TRUE(background().starts_with("SnowSquare")) << "there is no such theme";

  // A picture of his own, as long as it is there.
  const std::string file = GameScreenShot::LobbyBGFile();
  // Four by two pixels of four bytes each make the 32 bytes, all of them 255.
  ASSERT_TRUE(files::write(file, encodePng({4, 2, std::vector<uint8_t>(32, 255)})));
  // Written in capitals here and in small letters below: both are taken as yes.
  settings::setText("LobbyBGWithScreenShot", "TRUE");
  lobby().InitLobby();
  EXPECT_TRUE(background().starts_with("lobby_screen"));
  const auto* picture = lobby().LobbyBGRoot->getInChildren<WorldPicture>();
  ASSERT_TRUE(picture && picture->texture);
  const Camera& camera = *lobby().lobbyCamera->camera;
  // The picture's upper right corner, drawn in by a thousandth, in parts of the view. At 0.99 or
  // more on both axes the picture reaches the edges of the screen.
  const Vec3 edge =
      camera.worldToViewport(picture->object()->toWorld() * (Vec3(picture->size * 0.5f) * 0.999f));
  EXPECT_GE(edge.x, 0.99f) << "it covers all that one sees";
  EXPECT_GE(edge.y, 0.99f);

  for (const bool isDamaged : {true, false}) {
    // First the file holds something that isn't a picture, then it is missing. In both cases the
    // usual background returns and the setting is switched off, so it has to be set again in each
    // round.
    isDamaged ? files::write(file, "no picture") : std::filesystem::remove(file);
    settings::setText("LobbyBGWithScreenShot", "true");
    lobby().InitLobby();
    EXPECT_TRUE(background().starts_with("HarbourNight"));
    EXPECT_EQ(settings::getText("LobbyBGWithScreenShot"), "false");
  }
}

// A room that stands empty.
class EmptyRoom : public RoomScene {
  CLASS(EmptyRoom, RoomScene)
  void Init() override { ++entered; }
  // Static, so that it can be read without the room at hand.
  static inline int32_t entered = 0;
};
REGISTER_CLASS(EmptyRoom)

TEST_F(LobbyPlace, IsWhereEveryWayToARoomEndsThatLeadsNowhere) {
  ASSERT_TRUE(beginAtHome());
  // Home is not enough: the door must be open again and input no longer blocked.
  const auto isBack = [] {
    return isHome() && !screens().IsActiveUI("LobbyDoorPopup") && !screens().IsBlockingUI();
  };
  // The visit to a friend's room is given up together with the move, so the number must be 0
  // again.
  account().FriendRoomUserUUID = 7;
  lobby().MoveToRoom(987);  // no such theme
  EXPECT_EQ(account().FriendRoomUserUUID, 0);
  EXPECT_TRUE(isBack());

  const auto openWith = [](bool hasScene) {
    // No value means that the scene can't be built. An empty list is a scene that loads but brings
    // no objects, and so no room.
    Lifecycle::setSceneBuilder([hasScene](const std::string&) -> std::optional<std::vector<SceneObject*>> {
      if (hasScene) return std::vector<SceneObject*>{};
      return std::nullopt;
    });
    lobby().MoveToRoom(1);
  };
  for (const bool hasScene : {false, true}) {  // no scene, and one without a room
    openWith(hasScene);
    // Input is blocked at once, before the door is there, so that nothing can be tapped in
    // between.
    EXPECT_TRUE(screens().IsBlockingUI());
    frames(30);
    EXPECT_TRUE(screens().IsActiveUI("LobbyDoorPopup"));
    EXPECT_TRUE(until(isBack));
    EXPECT_FALSE(lobby().IsSameRoom(1));
  }

  // The scene built below is empty, so the room that is found is this one, made beforehand. Its
  // Init must run exactly once.
  create("Attic")->add<EmptyRoom>();
  openWith(true);
  EXPECT_TRUE(until([] { return screens().PanelType == ePANELTYPE::FIGUREROOM; }));
  EXPECT_EQ(EmptyRoom::entered, 1);
  EXPECT_TRUE(lobby().IsSameRoom(1));
  EXPECT_FALSE(lobby().LobbyBGRoot->active());
  // Going back forgets the room, so the same one can be entered anew.
  lobby().MoveToLobby();
  EXPECT_FALSE(lobby().IsSameRoom(1));
  EXPECT_TRUE(lobby().LobbyBGRoot->active());
}

}  // namespace
