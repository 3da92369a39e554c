// Rooms that players furnish, with real figures in them.

#include <ctime>

#include "engine/input/input.h"
#include "engine/store/settings.h"
#include "lobby/LobbyView.h"
#include "lobby/room/figure/FigureRoomScene.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/UIScreenShotPopup.h"
#include "state/GameInfo.h"
#include "support/whole_program.h"

namespace {

using enum eEditableBoneType;

constexpr int32_t kAtticRoom = 1, kVelsa = 100001, kMirenne = 100006, kSpark = 90001;

// Drives the room as a player would: tests place figures, turn world positions into pixels, press
// and move a pretend mouse, and compare rotations before and after. Saving goes through the
// account's room data, which the next open() reads back.
class FigureRoom : public WholeProgramTest {
 protected:
  using FigureInfo = FigureRoomScene::FigureInfo;
  using eTaken = FigureRoomScene::eTaken;

  // Looks the scene up on each call, so tests that enter the room again hold no reference to an
  // earlier one.
  static FigureRoomScene& room() { return *FigureRoomScene::Instance(); }
  // Entering takes a while, so this waits until the lobby reports the figure room, and is false if
  // that doesn't happen in time.
  bool open() {
    LobbyView::Instance().ForceToRoom(kAtticRoom);
    return until([] { return LobbyUIManager::Instance()->PanelType == ePANELTYPE::FIGUREROOM; });
  }
  // The account's room data is set before the room opens, as opening builds the room from it. The
  // frames at the end let everything settle before a test measures positions.
  bool openEmpty() {
    if (!beginAtHome()) return false;
    account().UseRoomDataMoveRoom(kAtticRoom);
    if (!open()) return false;
    LobbyUIManager::Instance()->SetPanelType(ePANELTYPE::NULL_);  // whose panels would answer touches, too
    frames(60);
    return true;
  }
  // Relies on the new figure being the last in the list. An id without a row adds nothing, so
  // tests of such ids call PlacementFigure themselves.
  static FigureInfo place(int32_t tableId) {
    room().PlacementFigure(tableId, true);
    return room().PlacedFigures().back();
  }
  static EditableBone& bone(const FigureInfo& info, eEditableBoneType type) {
    for (EditableBone* bone : info->figure->Bones)
      if (bone->Type == type) return *bone;
    // A missing bone ends the test with this error rather than with a bad reference.
    throw std::runtime_error("no such bone");
  }

  // What a finger does at a place of the world.
  static Vec2 seen(const Vec3& place) { return room().RoomCamera->camera->worldToScreen(place).xy(); }
  // Presses at a pixel and returns what the room took hold of. The button stays down afterwards,
  // so either drag() or letGo() has to follow.
  eTaken touch(Vec2 pixel) {
    inputSource::mouseMove(pixel);
    inputSource::key(key::kMouse0, true);
    frames(1);
    return room().Take();
  }
  // Moves in four equal steps with a frame for each, as a hand would: a way of {40, 0} passes 10,
  // 20, 30 and 40 pixels. It expects the button to be down from touch() and releases it at the
  // end.
  void drag(Vec2 from, Vec2 way) {
    for (int32_t step = 1; step <= 4; ++step) {
      inputSource::mouseMove(from + way * (static_cast<float>(step) / 4));
      frames(1);
    }
    letGo();
  }
  void letGo() {
    inputSource::key(key::kMouse0, false);
    frames(2);
  }

  // The angle in degrees, from 0 to 180, of the turn that leads from one rotation to the other. A
  // quaternion and its negative are the same rotation, hence the absolute value of w. For a
  // quarter turn both parts are about 0.707, atan2 gives 45 degrees, and twice that is 90.
  static float between(const Quat& a, const Quat& b) {
    const Quat way = a.inverse() * b;
    return 2 * std::atan2(length(Vec3(way.x, way.y, way.z)), std::abs(way.w)) * 180 / kPi;
  }
  // World rotations, the figure's own first and then the bones in their list order. Two such lists
  // can be compared only by position, so they must come from figures with the same bones.
  static std::vector<Quat> poseOf(const FigureInfo& info) {
    std::vector<Quat> pose = {info->figure->object()->worldRotation()};
    for (const EditableBone* bone : info->figure->Bones) pose.push_back(bone->object()->worldRotation());
    return pose;
  }
  // The largest single difference counts, so one wrong bone isn't hidden by many right ones. Lists
  // of different length give 360, which is above any angle between() can return and so fails every
  // upper limit.
  static float farthest(const std::vector<Quat>& a, const std::vector<Quat>& b) {
    float worst = a.size() == b.size() ? 0.0f : 360.0f;
    for (size_t i = 0; i < std::min(a.size(), b.size()); ++i) worst = std::max(worst, between(a[i], b[i]));
    return worst;
  }
};

TEST_F(FigureRoom, LetsFiguresBePosedByHand) {
  ASSERT_TRUE(openEmpty());
  const FigureInfo velsa = place(kVelsa), mirenne = place(kMirenne);
  SceneObject& figure = *velsa->figure->object();
  EXPECT_GT(length(mirenne->figure->object()->worldPosition()), 0.5f) << "she stands beside her";
  frames(1);
  EXPECT_EQ(velsa->figure->Bones.size(), 35u);
  ASSERT_TRUE(room().SetEditMode(velsa));

  // The dots of the fingers wait until one comes closer.
  SceneObject& eye = *room().RoomCamera->object();
  const Vec3 from = eye.worldPosition();
  // A frame has to pass first, since the dots are switched as the room updates and not when the
  // camera is moved.
  const auto showsFinger = [&] {
    frames(1);
    return bone(velsa, L_Thumb).object()->findInTree("FigureSelectBone(Clone)")->active();
  };
  EXPECT_FALSE(showsFinger());
  eye.setWorldPosition(from + eye.forward() * 2);
  EXPECT_TRUE(showsFinger());
  // The camera goes back, as all pixels below are worked out from where it stands.
  eye.setWorldPosition(from);

  // A foot swings the leg above it; what has no joint stays.
  EditableBone &knee = bone(velsa, KneeLeft), &ankle = bone(velsa, AnkleLeft),
               &thigh = bone(velsa, ThighLeft);
  const Vec3 before = ankle.object()->worldPosition();
  // These rotations are relative to the parent, so a turn further up the body doesn't count as a
  // turn of the bone itself.
  const Quat kneeBefore = knee.object()->rotation(), thighBefore = thigh.object()->rotation();
  const Vec2 foot = seen(before);
  EXPECT_EQ(touch(foot), eTaken::Other);
  EXPECT_EQ(room().SelectedBone, &ankle);
  drag(foot, {30, 5});
  EXPECT_GT(between(knee.object()->rotation(), kneeBefore), 5);
  // The foot follows the finger sideways to within four pixels. It can't follow freely, because
  // the next check demands that the lower leg keeps its length.
  EXPECT_NEAR(seen(ankle.object()->worldPosition()).x, foot.x + 30, 4);
  EXPECT_NEAR(length(ankle.object()->worldPosition() - knee.object()->worldPosition()),
              length(before - knee.object()->worldPosition()), 0.001f);
  // The ankle is selected already, so touching it again is told apart from taking something new.
  EXPECT_EQ(touch(seen(ankle.object()->worldPosition())), eTaken::Same);
  letGo();
  const Vec2 hip = seen(thigh.object()->worldPosition());
  EXPECT_EQ(touch(hip), eTaken::Other);
  drag(hip, {40, 0});
  EXPECT_EQ(thigh.object()->rotation(), thighBefore);

  // Sliders turn the bone about its own axes: a quarter of the way is a quarter turn.
  room().RotateSelected(RotateAxis::eType::X, 0.25f);
  // 0.25 of 360 degrees is 90. The turn is multiplied on the right and so applies to the bone's
  // own axes, where the X slider turns about {0, 1, 0}.
  EXPECT_NEAR(between(thigh.object()->rotation(), thighBefore * Quat::angleAxis(90, {0, 1, 0})), 0, 0.1f);
  // The amounts add up: the same amount backwards brings the bone to where it was.
  room().RotateSelected(RotateAxis::eType::X, -0.25f);
  EXPECT_NEAR(between(thigh.object()->rotation(), thighBefore), 0, 0.1f);

  // The figure follows the hand, as far from the camera as before.
  const Vec2 head = seen({0, 1.35f, 0});
  EXPECT_EQ(touch(head), eTaken::Other);
  drag(head, {-60, 0});
  // A drag to the left must move the figure against the camera's right. The product is negative
  // whichever way the camera looks.
  EXPECT_LT(figure.worldPosition().x * room().RoomCamera->object()->right().x, -0.1f);
  EXPECT_NEAR(figure.worldPosition().z, 0, 0.001f);

  // Its rings turn it: right and up add to each other, right and down take each other back.
  room().ShowRotAxis(true);
  frames(1);
  const Vec3 pelvis = bone(velsa, Pelvis).object()->worldPosition();
  // A point on the ring, 0.45 above the pelvis.
  const Vec2 ring = seen(pelvis + Vec3{0, 0.45f, 0});
  ASSERT_EQ(touch(ring), eTaken::Ring);
  // Across and up count alike, 0.35 degrees for each pixel. Here 10 - 10 gives nothing; the next
  // drag has 10 + 10 = 20 pixels and turns the figure by 7 degrees.
  drag(ring, {10, -10});
  EXPECT_NEAR(between(figure.rotation(), Quat()), 0, 0.01f);
  ASSERT_EQ(touch(ring), eTaken::Ring);
  drag(ring, {10, 10});
  EXPECT_NEAR(between(figure.rotation(), Quat()), 7, 0.01f);

  // Touching the second figure at head height selects her in place of the first.
  EXPECT_EQ(touch(seen(mirenne->figure->object()->worldPosition() + Vec3{0, 1.35f, 0})), eTaken::OtherFigure);
  EXPECT_EQ(room().SelectedFigureInfo, mirenne);
  letGo();
  EXPECT_EQ(touch({1270, 700}), eTaken::Nothing);
  letGo();

  // The lamp is carried and turned likewise.
  RoomLight& lamp = *scenes::findOfType<RoomLight>();
  // The lamp's first pose is kept for comparison, since resetting has to bring back this very
  // place.
  const LightPose hung = lamp.Pose();
  const Vec2 hook = seen(hung.Pos);
  ASSERT_EQ(touch(hook), eTaken::Other);
  EXPECT_EQ(room().SelectedLight, &lamp);
  drag(hook, {20, -30});
  EXPECT_NEAR(length(seen(lamp.Pose().Pos) - hook - Vec2{20, -30}), 0, 0.5f);
  room().ShowRotAxis(true);
  frames(1);
  // The point is given in the lamp's own space and taken through its matrix, so it lies on the
  // ring however the lamp hangs.
  const Vec2 around = seen(lamp.object()->toWorld() * Vec3{0, -0.45f, 0});
  ASSERT_EQ(touch(around), eTaken::Ring);
  drag(around, {20, 0});
  // Twenty pixels are 7 degrees for the lamp, too.
  EXPECT_NEAR(between(lamp.object()->rotation(), Quat::euler(hung.Rot)), 7, 0.01f);

  room().ResetSelectedFigure();
  EXPECT_GT(length(mirenne->figure->object()->worldPosition()), 0.5f) << "somebody stands in the middle";
  EXPECT_EQ(lamp.Pose().Pos, hung.Pos);
  // With the other figure moved out of the way, the same reset now puts this one exactly in the
  // middle.
  figure.setWorldPosition({2, 0, 0});
  room().ResetSelectedFigure();
  EXPECT_EQ(mirenne->figure->object()->worldPosition(), Vec3());
  room().EndEditMode();
  EXPECT_FALSE(room().SetEditMode(nullptr));
}

TEST_F(FigureRoom, StaysAsItWasHoweverOftenItIsSaved) {
  ASSERT_TRUE(openEmpty());
  const FigureInfo velsa = place(kVelsa);
  place(kSpark)->figure->object()->setWorldPosition({1, 0, 0.5f});
  float angle = 0;
  for (EditableBone* bone : velsa->figure->Bones) {
    // Each bone gets a turn of its own, the first {7.3, 21.9, -7.3}, so mixed-up bones or axes
    // would show.
    angle += 7.3f;
    bone->object()->turn({angle, angle * 3, -angle});
  }
  velsa->figure->object()->setWorldPosition({-0.5f, 0, 0.25f});
  ASSERT_TRUE(room().SetEditMode(velsa));
  room().SetCostumeBody(1, 1 << toNumber(eCostumeStateFlag::CSF_ATTACH_1));
  room().ChangeAction(1);
  room().SelectedLight = scenes::findOfType<RoomLight>();
  ASSERT_TRUE(room().SelectedLight);
  room().SelectedLight->object()->setWorldPosition({0.5f, 1, 1});
  room().EndEditMode();
  // Read only after the costume and the action were changed, so it is the pose that is really
  // saved.
  const std::vector<Quat> pose = poseOf(velsa);

  // Each visit saves what the last one loaded. Rounding that added up over twenty visits would go
  // beyond the half degree allowed below.
  for (int32_t visit = 0; visit < 20; ++visit) {
    account().UseRoomThemeFigureList = room().SaveFigures();
    // A deep copy keeps the account's data apart from the room's own. The lights come after it, as
    // they are written into that copy.
    account().UseRoomThemeData = room().RoomSlotData->DeepCopy();
    account().UseRoomThemeData->ArrLightInfo = room().SaveLights();
    ASSERT_TRUE(open());
  }
  ASSERT_EQ(room().PlacedFigures().size(), 2u);
  // The figures are looked up again, since the visit has built the room from the saved data.
  const FigureInfo again = room().PlacedFigures().front();
  EXPECT_LE(farthest(pose, poseOf(again)), 0.5f);
  EXPECT_EQ(again->figure->object()->worldPosition(), Vec3(-0.5f, 0, 0.25f));
  EXPECT_EQ(again->data.CostumeColor, 1);
  EXPECT_EQ(again->data.CostumeStateFlag, 1 << toNumber(eCostumeStateFlag::CSF_ATTACH_1));
  EXPECT_EQ(again->data.actionData.tableId, 1);
  EXPECT_EQ(room().PlacedFigures().back()->figure->object()->worldPosition(), Vec3(1, 0, 0.5f));
  EXPECT_EQ(scenes::findOfType<RoomLight>()->object()->worldPosition(), Vec3(0.5f, 1, 1));
}

// Each hero can strike each of their poses, on the ground, and looks the same after a visit to the server.
TEST_F(FigureRoom, LetsHeroesStrikePoses) {
  ASSERT_TRUE(openEmpty());
  // The lower of the two ankles stands for the ground, so a pose with one raised foot still
  // passes.
  const auto feet = [](const FigureInfo& info) {
    return std::min(bone(info, AnkleLeft).object()->worldPosition().y,
                    bone(info, AnkleRight).object()->worldPosition().y);
  };
  for (const auto& row : Rows().RoomFigures) {
    if (row.ContentsType != toNumber(eContentsPosKind::COSTUME)) continue;
    SCOPED_TRACE(row.Model);
    const FigureInfo hero = place(row.ID);
    ASSERT_TRUE(room().SetEditMode(hero));
    // Each hero's own actions start at a hundred times the character's id, plus one: character 6
    // begins with 601. This one is a face, and the poses tried below must leave it in place.
    room().ChangeAction(row.CharacterID * 100 + 1);
    const float ground = feet(hero);
    std::vector<Quat> before = poseOf(hero);
    int32_t poses = 0;
    for (const auto& action : Rows().RoomActions) {
      if (action.CharacterID != row.CharacterID || action.Type != 2) continue;
      room().ChangeAction(action.ID);
      // Compared with the pose just before, some bone has to turn by more than 20 degrees; an
      // action that did nothing would fail.
      EXPECT_GT(farthest(before, poseOf(hero)), 20) << action.Action;
      EXPECT_NEAR(feet(hero), ground, 0.001f) << action.Action;
      before = poseOf(hero);
      ++poses;
    }
    // Without this lower limit the test would pass for a hero whose poses weren't found at all.
    EXPECT_GE(poses, 6);
    EXPECT_EQ(hero->data.actionData.tableId, row.CharacterID * 100 + 1) << "the face stays";
    room().EndEditMode();
    const sSaveData kept = *sSaveData::FromBytes(hero->data.saveData.ToBytes());
    // The figure is reset first, so the pose can only have come from the bytes.
    hero->figure->ResetFigure();
    hero->figure->Load(kept);
    EXPECT_LE(farthest(before, poseOf(hero)), 0.5f);
    // Taken out again, so the next hero is placed in an empty room.
    room().PlacementFigure(row.ID, false);
  }
}

TEST_F(FigureRoom, IsPosedWithoutAPauseWhenItIsFull) {
  ASSERT_TRUE(openEmpty());
  for (const int32_t hero : {kVelsa, kMirenne, 100004}) place(hero);
  // Processor time, not time on the wall, so waiting doesn't count. Three figures with twenty
  // frames each make sixty frames.
  const std::clock_t start = std::clock();
  for (const FigureInfo& hero : room().PlacedFigures()) {
    ASSERT_TRUE(room().SetEditMode(hero));
    room().ShowRotAxis(true);
    frames(20);
  }
  EXPECT_LT(static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC, 1) << "these frames last a second";
}

TEST_F(FigureRoom, KeepsTheDyeInWhichAFigureWasPosed) {
  ASSERT_TRUE(openEmpty());
  const FigureInfo velsa = place(kVelsa);
  EXPECT_EQ(velsa->figure->GetAttachObjectsInfo().ColorCount, 3);
  const auto dyed = account().GetDyeingData(velsa->data.tableData->ContentsIndex);
  ASSERT_TRUE(dyed);
  // Changed behind the placed figure's back: it has to count the new dye without being placed
  // again.
  dyed->DyeingData = std::make_shared<DyeingData>();
  dyed->DyeingData->PartsColorList.front() = {1, 0, 0};
  EXPECT_EQ(velsa->figure->GetAttachObjectsInfo().ColorCount, 4) << "the dye is one more";
  ASSERT_TRUE(room().SetEditMode(velsa));
  // Colours count from 0, so 3 is the fourth one, the dye.
  room().SetCostumeBody(3, 0);
  account().UseRoomThemeFigureList = room().SaveFigures();
  dyed->DyeingData->PartsColorList.front() = {0, 1, 0};  // the hero gets another one later
  ASSERT_TRUE(open());
  // Read from the room after it was opened again. Red has to be there although the hero's dye is
  // green by now, which shows that the saved figure carries colours of its own.
  const sSaveData saved = *sSaveData::FromBytes(*room().SaveFigures().front()->detailarry);
  EXPECT_TRUE(saved.UseDye);
  EXPECT_EQ(saved.PartsColors.front(), Color(1, 0, 0));
}

TEST_F(FigureRoom, OpensWhateverItsBytesSay) {
  ASSERT_TRUE(openEmpty());
  const std::vector<Quat> asMade = poseOf(place(kVelsa));
  Block whole = room().SaveFigures().front()->detailarry;

  auto figure = std::make_shared<RoomThemeFigureSlotData>(kVelsa);
  figure->Action1 = 987;
  // Forty bytes short, the pose can't be read as a whole. The figure still appears, and stands as
  // it was made.
  figure->detailarry = std::make_shared<std::vector<uint8_t>>(whole->begin(), whole->end() - 40);
  account().UseRoomThemeFigureList = {std::make_shared<RoomThemeFigureSlotData>(987), figure};
  // The second number, low byte first, is 2147483647, and nothing comes after it. The room has to
  // keep its one lamp.
  const std::vector<uint8_t> manyLights = {1, 0, 0, 0, 255, 255, 255, 127};
  account().UseRoomThemeData->ArrLightInfo = std::make_shared<std::vector<uint8_t>>(manyLights);
  ASSERT_TRUE(open());
  ASSERT_EQ(room().ListFigureInfo.size(), 1u) << "one has no row";
  EXPECT_LE(farthest(asMade, poseOf(room().ListFigureInfo.front())), 0.1f);
  EXPECT_EQ(scenes::findAll<RoomLight>().size(), 1u);
}

TEST_F(FigureRoom, KeepsWhatWasTakenOutForTheNextTime) {
  ASSERT_TRUE(openEmpty());
  const FigureInfo velsa = place(kVelsa);
  const std::vector<Quat> asMade = poseOf(velsa);
  bone(velsa, ElbowLeft).object()->turn({0, 0, 40});
  velsa->figure->object()->setWorldPosition({1, 0, 1});
  const std::vector<Quat> posed = poseOf(velsa);
  const std::string file = folder / "pose";
  EXPECT_TRUE(velsa->figure->SaveToFile(file));
  room().PlacementFigure(kVelsa, false);
  EXPECT_TRUE(room().PlacedFigures().empty());
  EXPECT_TRUE(room().SaveFigures().empty());
  // Taking a figure out keeps its object: placing it again returns the same one, but at the middle
  // and in its first pose.
  EXPECT_EQ(place(kVelsa), velsa);
  EXPECT_EQ(velsa->figure->object()->worldPosition(), Vec3());
  EXPECT_LE(farthest(asMade, poseOf(velsa)), 0.01f);
  EXPECT_TRUE(velsa->figure->LoadFromFile(file));
  EXPECT_LE(farthest(posed, poseOf(velsa)), 0.05f);
  // No file has this name, so loading says no instead of throwing.
  EXPECT_FALSE(velsa->figure->LoadFromFile(file + "?"));
  room().PlacementFigure(987, true);
  EXPECT_EQ(room().ListFigureInfo.size(), 1u);

  // One thing of a group is on at a time.
  const auto& functions = room().RoomSlotData->RoomThemeFuncList;
  ASSERT_EQ(functions.size(), 4u);
  EXPECT_TRUE(functions[0]->On) << "the fire burns in a new room";
  const auto isOn = [](const char* name) { return room().RoomFuncs->child(name)->activeSelf(); };
  // Two more are switched on, each by its flag first and then by the call that applies it to the
  // room.
  for (const size_t i : {1, 2}) {
    functions[i]->On = true;
    room().ActiveRoomFunc(*functions[i]);
  }
  // The fire went out for something of its own group, while candles and rain stay on together and
  // so belong to different ones.
  EXPECT_FALSE(isOn("Fireplace"));
  EXPECT_TRUE(isOn("Candles"));
  EXPECT_TRUE(isOn("Rain"));
}

TEST_F(FigureRoom, IsPhotographedWithoutHandles) {
  ASSERT_TRUE(openEmpty());
  const FigureInfo velsa = place(kVelsa);
  ASSERT_TRUE(room().SetEditMode(velsa));
  const auto showsHandles = [&] {
    const SceneObject* handle = bone(velsa, Spine).object()->findInTree("FigureSelectBone(Clone)");
    // A handle that isn't there counts as not shown.
    return handle && handle->active();
  };
  EXPECT_TRUE(showsHandles());
  // Gets one letter for each finished picture, x for a kept one and - for a lost one, so it tells
  // both how many there were and how they ended.
  std::string told;
  room().OnPostScreenShot.add(
      Callback<void(bool)>::unowned([&](bool isKept) { told += isKept ? 'x' : '-'; }));
  EXPECT_TRUE(room().ScreenShot());
  EXPECT_FALSE(room().ScreenShot()) << "one is taken already";
  // Hidden as soon as the picture is asked for, and back once it has been taken.
  EXPECT_FALSE(showsHandles());
  EXPECT_TRUE(until([&] { return told == "x"; }));
  EXPECT_TRUE(showsHandles());
  room().EndEditMode();
  frames(60);
  ScreenShotPopup::GetScreenShotPopup()->OnClickClose();  // which shows it
  frames(60);

  // Also takes a picture first, so the setting turns true only after the second x.
  room().SetLobbyBGWithScreenShot();
  EXPECT_NE(settings::getText("LobbyBGWithScreenShot"), "true") << "there is none yet";
  EXPECT_TRUE(until([&] { return told == "xx"; }));
  EXPECT_EQ(settings::getText("LobbyBGWithScreenShot"), "true");

  EXPECT_TRUE(room().SaveScreenShot(5));
  // The slot's folder has two digits, its file has not: slot 5 is 05/5.png, below a folder for the
  // player.
  EXPECT_TRUE(FigureRoomScene::ScreenShotFile(5).ends_with(
      fillIn("/FigureRoom/LocalSave/{0}/05/5.png", account().UserData->UUID)));
  EXPECT_TRUE(std::filesystem::exists(FigureRoomScene::ScreenShotFile(5)));
}

}  // namespace
