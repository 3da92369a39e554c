// The screens over rooms that players furnish, with the program's own content.

#include "core/AppMgr.h"
#include "core/device/GameScreenShot.h"
#include "core/input/BaseCustomInput.h"
#include "engine/input/input.h"
#include "engine/store/files.h"
#include "engine/store/settings.h"
#include "lobby/LobbyView.h"
#include "lobby/room/UIFigureRoomEditModePanel.h"
#include "lobby/room/UIFigureRoomFreeLookPanel.h"
#include "lobby/room/UIFigureRoomPanel.h"
#include "lobby/room/UIFigureRoomSaveLoadPanel.h"
#include "lobby/room/local_rooms.h"
#include "lobby/shell/LobbyUIManager.h"
#include "requests/friends.h"
#include "screens/MessagePopup.h"
#include "state/GameInfo.h"
#include "support/whole_program.h"

namespace {

// Drives the room panels in the running program: a fixture goes into a room, the tests call the
// panels' handlers as buttons would, and the outcome is read from the scene, the account, the
// device's settings or the server's world. Screens change over several frames, so isAt has to
// succeed before a panel is used. The scene exists while a room is open and is gone at home, which
// makes leaving and coming back the way to see what was really kept. In the constants here, the
// attic and the loggia are themes, the candles and the rain are effects.
constexpr int32_t kAttic = 1, kCandles = 2, kRain = 3, kLoggia = 11;
constexpr int32_t kVelsa = 100001, kMirenne = 100002, kShade = 1001, kSpark = 90001, kFestive = 100007;

class RoomScreens : public WholeProgramTest {
 protected:
  static LobbyUIManager& screens() { return *LobbyUIManager::Instance(); }
  // Dereferences the instance unchecked, and there is none on the main screen: call it, and
  // whatever builds on it, after enter or visit has succeeded.
  static FigureRoomScene& room() { return *FigureRoomScene::Instance(); }
  template <class Panel>
  static Panel& panel(const char* name) {
    return *screens().GetUI<Panel>(name);
  }
  static UIFigureRoomPanel& furnishing() { return panel<UIFigureRoomPanel>("FigureRoomPanel"); }
  static UIFigureRoomSaveLoadPanel& kept() {
    return panel<UIFigureRoomSaveLoadPanel>("FigureRoomSaveLoadPanel");
  }

  // The three conditions must hold in the same frame. The panel's type by itself says nothing of a
  // door popup still lying over it or of a screen that still blocks input.
  bool isAt(ePANELTYPE type) {
    return until([type] {
      return screens().PanelType == type && !screens().IsActiveUI("LobbyDoorPopup") &&
             !screens().IsBlockingUI();
    });
  }
  // The account's own room, as the home panel opens it.
  bool enter() {
    // The copy comes first, since the next line takes the theme to open from the data in use.
    account().UseRoomDataCopySelRoomSlot();
    LobbyView::Instance().MoveToRoom(account().UseRoomThemeData->TableID);
    if (!isAt(ePANELTYPE::FIGUREROOM)) return false;
    frames(30);
    return true;
  }
  bool beginInRoom() {
    if (!beginAtHome()) return false;
    // Four figures for a room with three places, so that one can be refused for want of room.
    account().RoomFigureList = {kVelsa, kMirenne, kShade, kSpark};
    return enter();
  }
  // The frames before let the question come up, those after let the answer take effect. Nothing
  // here checks that a question is open.
  void yes() {
    frames(30);
    MessagePopup::GetMessagePopup()->OnClickYes();
    frames(30);
  }
  void no() {
    frames(30);
    MessagePopup::GetMessagePopup()->OnClickNo();
    frames(30);
  }
  // Keeps the order of the scene's list, and the tests compare that order too.
  static std::vector<int32_t> figures() {
    std::vector<int32_t> ids;
    for (const auto& info : room().PlacedFigures()) ids.push_back(info->data.tableId);
    return ids;
  }
  // Gives the entry of the slot itself, not a copy, so a check after Switch sees the new state.
  // The id has to be in the slot's list.
  static RoomThemeFuncData& effect(int32_t id) {
    return *firstOf(room().RoomSlotData->RoomThemeFuncList, &RoomThemeFuncData::TableID, id);
  }
  static bool tells() { return screens().IsActiveUI("MessageToastPopup"); }
};

using Ids = std::vector<int32_t>;

TEST_F(RoomScreens, FurnishARoomAndKeepItWhenThePlayerWants) {
  ASSERT_TRUE(beginInRoom());
  UIFigureRoomPanel& panel = furnishing();
  for (const int32_t figure : {kVelsa, kShade, kSpark}) panel.Place(figure, true);
  EXPECT_EQ(panel.lbSettingCount->text(), "3/3");
  EXPECT_FALSE(tells());
  // A fourth figure is turned away, and the toast says so. No toast may be up before, which is why
  // that is checked first.
  panel.Place(kMirenne, true);
  EXPECT_TRUE(tells()) << "the room is full";
  panel.Place(kShade, false);
  EXPECT_EQ(panel.lbSettingCount->text(), "2/3");
  panel.Place(kMirenne, true);
  // The order is that of placing: Velsa, Shade, Spark, then without Shade, then Mirenne at the
  // end. Had the refused attempt left something behind, she would stand elsewhere or twice.
  EXPECT_EQ(figures(), (Ids{kVelsa, kSpark, kMirenne}));

  // Effects of a group want the room for themselves.
  panel.Switch(effect(kRain), true);
  // The rain isn't switched off by hand; turning on the candles does it.
  panel.Switch(effect(kCandles), true);
  EXPECT_FALSE(effect(kRain).On);
  EXPECT_TRUE(effect(kCandles).On);

  // Back closes an open list first, then asks.
  panel.tabBasic->OnClickTab(0);
  EXPECT_TRUE(panel.listEnvSlot->object()->active());
  EXPECT_FALSE(panel.Leave(false));
  EXPECT_FALSE(panel.listEnvSlot->object()->active());
  EXPECT_FALSE(isAsked());
  // With the list closed, the same call now gets as far as the question.
  panel.Leave(false);
  yes();
  ASSERT_TRUE(isAt(ePANELTYPE::MAIN));
  // The old scene is gone by now, so the figures read below come from what the account kept.
  ASSERT_TRUE(enter());
  EXPECT_EQ(figures(), (Ids{kVelsa, kSpark, kMirenne}));
  EXPECT_TRUE(effect(kCandles).On);

  // What isn't kept is as it was before.
  panel.Place(kVelsa, false);
  // Velsa's removal is the change to be dropped. Saying no still leads home, it merely leaves the
  // account's copy alone.
  panel.Leave(true);
  no();
  ASSERT_TRUE(isAt(ePANELTYPE::MAIN));
  EXPECT_FALSE(FigureRoomScene::Instance());
  ASSERT_TRUE(enter());
  EXPECT_EQ(figures(), (Ids{kVelsa, kSpark, kMirenne}));
}

TEST_F(RoomScreens, PoseAFigure) {
  ASSERT_TRUE(beginInRoom());
  furnishing().Place(kVelsa, true);
  furnishing().SelectFigureMoveToEditMode(room().PlacedFigures().front());
  ASSERT_TRUE(isAt(ePANELTYPE::FIGUREROOM_EDITMODE));
  frames(30);
  // The variable hides the fixture's template of the same name, even in its own initializer; hence
  // the qualified call.
  auto& panel = RoomScreens::panel<UIFigureRoomEditModePanel>("FigureRoomEditModePanel");
  const SceneObject& figure = *room().SelectedFigureInfo->figure->object();
  // Asks for the direction anew at each call, while the next line keeps a copy of the first one to
  // compare with.
  const auto turned = [&] { return figure.forward(); };
  const Vec3 ahead = turned();

  // A quarter of the slider's way is a quarter turn, and it leads back.
  panel.SliderYRotate->set(0.75f);
  // The slider runs from 0 to 1 with straight ahead at 0.5, and its whole way is 360 degrees. 0.75
  // is 0.25 further, so 90 degrees, and the product of the two directions is 0.
  EXPECT_NEAR(dot(turned(), ahead), 0, 0.001f);
  panel.SliderYRotate->set(0.5f);
  EXPECT_NEAR(dot(turned(), ahead), 1, 0.001f);
  // A press moves the slider by 0.01. Ten lead from 0.5 to 0.6, and 0.1 of 360 degrees are the 36
  // compared below.
  for (int32_t i = 0; i < 10; ++i) panel.OnBtnYRotateRight();
  EXPECT_NEAR(panel.SliderYRotate->value(), 0.6f, 0.001f);
  EXPECT_NEAR(dot(turned(), ahead), std::cos(36 * kPi / 180), 0.001f);
  panel.OnBtnReset();
  EXPECT_FLOAT_EQ(panel.SliderYRotate->value(), 0.5f);

  // So does a game pad, with one step in each frame.
  BaseCustomInput& input = *AppMgr::Instance()->CustomInput;
  // Both keys are down for five frames, which takes the slider from 0.5 to 0.45 at 0.01 a frame.
  // Then they are up for five more, and the value has to stay: without the release it would go on
  // through the rest of the test.
  for (const bool isHeld : {true, false}) {
    inputSource::key(input.GetKeyMapping(BaseCustomInput::eKeyKind::FigureRotZ)->GetGamePadKey(), isHeld);
    inputSource::key(input.GetKeyMapping(BaseCustomInput::eKeyKind::Up)->GetPCKey(), isHeld);
    frames(5);
  }
  EXPECT_NEAR(panel.SliderZRotate->value(), 0.45f, 0.001f);
  panel.OnBtnReset();

  // Clothes: only what can be changed is kept of the flags.
  FigureData& data = room().SelectedFigureInfo->data;
  // Starts with a bit that neither button stands for. The first press drops it and sets 0x2, the
  // other parts add 0x8 to make 0xA, and hair once more takes 0x2 away and leaves 0x8.
  data.CostumeStateFlag = 0x10;
  panel.OnBtnHair();
  EXPECT_EQ(data.CostumeStateFlag, 0x2);
  panel.OnBtnOtherParts();
  EXPECT_EQ(data.CostumeStateFlag, 0xA);
  panel.OnBtnHair();
  EXPECT_EQ(data.CostumeStateFlag, 0x8);

  // Faces
  account().RoomActionList = {102};
  panel.tabAni->OnClickTab(0);
  frames(2);
  EXPECT_TRUE(panel.listAni->object()->active());
  panel.ChangeAction(102);
  EXPECT_EQ(panel.CurrentAction(), 102);
  // Reset takes back the action as well as the sliders; 0 stands for no action.
  panel.OnBtnReset();
  EXPECT_EQ(panel.CurrentAction(), 0);

  // A pose and a view that were kept come back.
  const Vec3 view = room().RoomCamera->object()->worldPosition();
  panel.OnBtnSaveCamera();
  panel.OnBtnSave();
  // Half the slider's way from the middle is a half turn, so the product below would be -1 if
  // loading did nothing.
  panel.SliderYRotate->set(1);
  room().RoomCamera->object()->setWorldPosition({9, 9, 9});
  panel.OnBtnLoad();
  panel.OnBtnLoadCamera();
  EXPECT_NEAR(dot(turned(), ahead), 1, 0.001f);
  EXPECT_EQ(room().RoomCamera->object()->worldPosition(), view);

  // A full album takes no picture, and opens.
  for (int32_t i = 0; i < 50; ++i)
    files::write(fillIn("{0}/2024-01-01_20-00-{1:D2}.png", GameScreenShot::SavePath(), i), "a picture");
  panel.OnBtnScreenShot();
  frames(30);
  ASSERT_TRUE(isAsked());
  answer();
  ASSERT_TRUE(screens().IsActiveUI("FigureAlbumPopup"));
  screens().HideUI("FigureAlbumPopup", false);

  // Going home from here first falls back to the room's own panel, and that one asks. Until there
  // is an answer the room stays open.
  EXPECT_FALSE(panel.Leave(true)) << "home leads over the question what becomes of the room";
  frames(30);
  EXPECT_TRUE(isAsked());
  EXPECT_EQ(screens().PanelType, ePANELTYPE::FIGUREROOM);
}

TEST_F(RoomScreens, KeepRoomsOnTheDevice) {
  ASSERT_TRUE(beginInRoom());
  account().RoomThemaList = {kAttic, kLoggia};
  furnishing().Place(kShade, true);
  furnishing().OnBtnOpenSaveLoad();
  ASSERT_TRUE(isAt(ePANELTYPE::FIGUREROOM_SAVELOAD));
  frames(30);
  // The slot's index comes back as the two digits "03" at the end of its keys.
  UIFigureRoomSaveListSlot& slot = *kept().m_arrSavedSlot[3];
  slot.OnBtnClick();
  EXPECT_FALSE(kept().goLoadBtn->activeSelf()) << "it is empty";
  kept().OnBtnSave();
  yes();
  // The account's id is part of the key, so accounts on one device don't share their slots.
  const std::string ending = fillIn("{0}03", account().UserData->UUID);
  EXPECT_EQ(settings::getInt("RoomThemeSlotData_SlotNum_Local_" + ending), 3);
  EXPECT_EQ(settings::getInt("RoomThemeSlotData_TableID_Local_" + ending), kAttic);
  slot.OnBtnClick();
  EXPECT_TRUE(kept().goLoadBtn->activeSelf());
  slot.OnBtnClick();
  EXPECT_FALSE(kept().Leave(false));
  ASSERT_TRUE(isAt(ePANELTYPE::FIGUREROOM));

  // In another room it leads to the theme that was kept.
  account().UseRoomDataMoveRoom(kLoggia);
  LobbyView::Instance().MoveToRoom(kLoggia);
  // The panel's type is the same in both rooms, so isAt alone could pass while the old one is
  // still there. Waiting for the theme and for a scene tells them apart.
  ASSERT_TRUE(until([] { return LobbyView::Instance().IsSameRoom(kLoggia) && FigureRoomScene::Instance(); }));
  ASSERT_TRUE(isAt(ePANELTYPE::FIGUREROOM));
  EXPECT_TRUE(figures().empty());
  // Gives false instead of asserting, because a fatal assertion can't be used in a function that
  // returns a value.
  const auto select = [&] {
    furnishing().OnBtnOpenSaveLoad();
    if (!isAt(ePANELTYPE::FIGUREROOM_SAVELOAD)) return false;
    frames(30);
    kept().m_arrSavedSlot[3]->OnBtnClick();
    return true;
  };
  ASSERT_TRUE(select());
  // The slot was filled in the attic, so loading it from the loggia changes the room as well as
  // the figures.
  kept().OnBtnLoad();
  yes();
  ASSERT_TRUE(until([] { return LobbyView::Instance().IsSameRoom(kAttic) && FigureRoomScene::Instance(); }));
  ASSERT_TRUE(isAt(ePANELTYPE::FIGUREROOM));
  EXPECT_EQ(figures(), (Ids{kShade}));

  // A damaged one changes nothing, and can be cleared.
  settings::setText("RoomThemeSlotData_Local" + ending, "AAEAAAD/////AQ==");
  ASSERT_TRUE(select());
  kept().OnBtnLoad();
  yes();
  EXPECT_TRUE(tells());
  EXPECT_EQ(figures(), (Ids{kShade}));
  // The failed load leaves the slot selected, so it can be cleared without another click.
  kept().OnBtnClearSlot();
  yes();
  EXPECT_FALSE(LocalRooms::Has(3));
  EXPECT_FALSE(settings::has("RoomThemeSlotData_Local" + ending));
}

// --- With a server

class Visits : public RoomScreens {
 protected:
  static constexpr uint64_t kFriend = 77;
  // A friend lives in the loggia with a shade.
  bool visit() {
    const auto host = std::make_shared<Account>();
    host->roomPackage_.themeSlot_.infos_.emplace_back().tableID_ = kLoggia;
    host->roomPackage_.figureSlot_.infos_.emplace_back().tableID_ = kShade;
    // The host has to be in the server's world before the request goes out, or there would be no
    // room to tell of.
    server.world.accounts[kFriend] = host;
    const auto known = account().CommunityData->FriendList.emplace_back(std::make_shared<FriendUserData>());
    known->UUID = kFriend;
    known->NickName = "Brivet";
    bool isTold = false;
    Send_ReqFriendRoomInfoGet(*known, Callback<void(int32_t, std::shared_ptr<PktMsgType>)>::unowned(
                                          [&](int32_t, std::shared_ptr<PktMsgType>) { isTold = true; }));
    // The room's data has to be there first: its theme is read for the move below.
    if (!until([&] { return isTold; })) return false;
    // Set before the move. With it MoveToRoom ends at the free look panel, where enter ends at the
    // one for furnishing.
    account().FriendRoomUserUUID = kFriend;
    LobbyView::Instance().MoveToRoom(account().FriendRoomSlotData->TableID);
    return isAt(ePANELTYPE::FIGUREROOM_FREELOOK);
  }
};

TEST_F(Visits, EndAtHome) {
  ASSERT_TRUE(goHome());
  ASSERT_TRUE(visit());
  frames(30);
  auto& panel = RoomScreens::panel<UIFigureRoomFreeLookPanel>("FigureRoomFreeLookPanel");
  EXPECT_EQ(panel.kFriendUserDesc->text(), "Brivet's room");
  EXPECT_FALSE(panel.kLobbyBGBtn->object()->activeSelf());
  EXPECT_EQ(figures(), (Ids{kShade}));
  // Gives false although it leads home. A visit has nothing to keep, so no question comes between.
  EXPECT_FALSE(panel.Leave(false));
  ASSERT_TRUE(isAt(ePANELTYPE::MAIN));
  EXPECT_EQ(account().FriendRoomUserUUID, 0);
  EXPECT_FALSE(FigureRoomScene::Instance());
}

TEST_F(Visits, AreForgottenWithTheConnection) {
  ASSERT_TRUE(goHome());
  ASSERT_TRUE(visit());
  ASSERT_TRUE(restart());
  frames(60);
  EXPECT_EQ(account().FriendRoomUserUUID, 0);
}

TEST_F(Visits, ARefusedRoomStaysOpenAndTheAccountAsItWas) {
  ASSERT_TRUE(goHome());
  ASSERT_TRUE(enter());
  account().RoomFigureList = {kFestive};
  furnishing().Place(kFestive, true);
  room().PlacedFigures().front()->data.CostumeStateFlag = 0x2;
  // The trouble is used up by one request: the first attempt to save is refused, the second goes
  // through.
  server.world.troubles.emplace(RmiId(LobbyC2S::Common::ReqRoomThemeSlotSave), Trouble::Refuse);
  furnishing().OnBtnBackToLobby();
  yes();
  ASSERT_TRUE(until(isAsked)) << "that it went wrong";
  answer();
  EXPECT_EQ(screens().PanelType, ePANELTYPE::FIGUREROOM);
  // The account takes over the figures once the server has agreed, not when the player says yes.
  EXPECT_TRUE(account().RoomThemeFigureSlotList.empty());

  furnishing().OnBtnBackToLobby();
  yes();
  ASSERT_TRUE(isAt(ePANELTYPE::MAIN));
  ASSERT_EQ(account().RoomThemeFigureSlotList.size(), 1u);
  EXPECT_EQ(account().RoomThemeFigureSlotList.front()->CostumeStateFlag, 0x2);
  // No friend is added in this test, so the first account is taken for the player's own.
  const auto& sent = server.world.accounts.begin()->second->roomPackage_.figureSlot_.infos_;
  EXPECT_EQ(sent.front().skinStateFlag_, 0u) << "servers have it the other way round";
}

}  // namespace
