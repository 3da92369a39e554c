// A hero's clothes, with the program's own content and a game server beside it: trying them on, buying and
// wearing them, dyeing them, and looking at them from near.

#include "battle/player/costume/CostumeUnit.h"
#include "economy/dyes.h"
#include "engine/input/input.h"
#include "lobby/characters/RenderTargetChar.h"
#include "lobby/characters/costume/UICharInfoTabCostumePanel.h"
#include "lobby/characters/costume/UICostumeDyePopup.h"
#include "lobby/characters/info/UICharInfoPanel.h"
#include "lobby/characters/viewer/UICharViewerPopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/reward_popups.h"
#include "lobby/store/StoreBuyPopup.h"
#include "screens/MessagePopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"
#include "support/whole_program.h"

namespace {

// Plays through the wardrobe of hero 1 in the running program, with a game server answering in the
// same test. The fixture opens the costume page by writing the selection to UIValue and switching
// the panel, and the tests then press the page's buttons and let frames pass until answers and
// movements are done. They compare three places that must agree: the hero's data, the model on the
// shared stage, and in part the server's own record. The dyeing tests also cover a restart and a
// refusal, and the later ones follow the stage and its picture as they are lent to the viewer and
// given back.
constexpr int32_t kPlain = 1, kFestival = 5;  // what Velsa can wear
using enum UICharInfoPanel::eCHARINFOTAB;

class Clothes : public WholeProgramTest {
 protected:
  // Looks the hero up on each call, so a test can go on using it after restart() without holding
  // an old reference.
  static CharData& velsa() { return *account().GetCharData(1); }
  // Takes the first account the server holds, so the player must have come in before this is
  // called.
  Account& onServer() { return *server.world.accounts.begin()->second; }
  static LobbyUIManager& lobby() { return *LobbyUIManager::Instance(); }
  static UICharInfoPanel* panel() { return lobby().GetActiveUI<UICharInfoPanel>("CharInfoPanel"); }
  // Goes through panel() without asking whether it is there; use it once openPage() has waited for
  // the panel.
  static UICharInfoTabCostumePanel& page() { return *panel()->PageOf<UICharInfoTabCostumePanel>(COSTUME); }
  static RenderTargetChar& stage() { return *RenderTargetChar::Instance(); }

  // The three values must be on the board before the panel type changes, because they decide whose
  // page opens and which tab. The wait is for the page itself, which may open later than its
  // panel.
  UICharInfoTabCostumePanel& openPage() {
    UIValue::Instance()->SetValue<EParamType::CharSelUID>(1);
    UIValue::Instance()->SetValue<EParamType::CharSelTableID>(1);
    UIValue::Instance()->SetValue<EParamType::CharInfoTab>(toNumber(COSTUME));
    lobby().SetPanelType(ePANELTYPE::CHARINFO);
    until([] { return panel() && page().isOpen(); });
    return page();
  }
  // ASSERT_TRUE can only stand in a function that returns nothing, and it leaves this helper
  // alone, not the test that called it. The frames afterwards give the server's answer time to
  // come in.
  void agree() {
    ASSERT_TRUE(until(isAsked));
    MessagePopup::GetMessagePopup()->OnClickYes();
    frames(60);
  }
};

TEST_F(Clothes, AreTriedOnBoughtAndWorn) {
  ASSERT_TRUE(goHome());
  UICharInfoTabCostumePanel& wardrobe = openPage();
  EXPECT_EQ(wardrobe.SeleteCostumeID(), kPlain);
  EXPECT_TRUE(wardrobe.kDeactivated->activeSelf()) << "she wears it as it is";

  wardrobe.OnClick_Costume(kFestival);
  // One press takes the colour from 0 to 1, and the next line switches the first attachment. Both
  // stay on the stage until she puts the costume on, and they are looked for in her data further
  // down.
  wardrobe.OnClick_ColorBtn();
  wardrobe.OnClick_AttachBtn();
  EXPECT_EQ(stage().RenderPlayer()->costumeUnit->Param->ID, kFestival);
  EXPECT_EQ(velsa().EquipCostumeID, kPlain) << "it is only tried on";
  EXPECT_EQ(velsa().CostumeStateFlag, 0);

  // Kept so that the price can be checked as a difference, whatever gold the player begins with.
  const int64_t before = account().UserData->GetGoods(eGOODSTYPE::GOLD);
  wardrobe.OnClick_BuyBtn();
  StoreBuyPopup::GetStoreBuyPopup()->OnClick_BuyBtn();
  frames(60);
  EXPECT_TRUE(account().HasCostume(kFestival));
  EXPECT_EQ(account().UserData->GetGoods(eGOODSTYPE::GOLD), before - 8000);

  EXPECT_TRUE(wardrobe.kEquipBtn->object()->activeSelf());
  // Wearing sends the costume together with the colour and attachment tried on before, so all
  // three must now be in her data.
  wardrobe.OnClick_EquipBtn();
  frames(30);
  EXPECT_EQ(velsa().EquipCostumeID, kFestival);
  EXPECT_EQ(velsa().CostumeColor, 1);
  EXPECT_TRUE(velsa().IsOnCostumeStateFlag(eCostumeStateFlag::CSF_ATTACH_1));
  // The server's own record is looked at too, since the client's data alone wouldn't show that the
  // request arrived.
  EXPECT_EQ(onServer().charInfo_.front().costumeID_, uint32_t{kFestival});

  // Colours go round, with the player's own at the end.
  for (const int32_t number : {3, 4, 1, 2}) {
    // The label counts from 1 while the colour counts from 0: she wears colour 1, shown as 2, so
    // four presses give 3, 4, 1 and 2. Number 4 is the player's own dye and has the dye icon. At 2
    // the button to set the colour disappears, because that colour is already worn.
    wardrobe.OnClick_ColorBtn();
    EXPECT_EQ(wardrobe.kColorCountLabel->text(), fillIn("{0}", number));
    EXPECT_EQ(wardrobe.kDyeico->activeSelf(), number == 4);
    EXPECT_EQ(wardrobe.kEquipSetColorBtn->object()->activeSelf(), number != 2);
  }

  // Tries on another costume without wearing it, so that leaving the tab has something to undo.
  wardrobe.OnClick_Costume(kPlain);
  panel()->kMainTab->SetTab(toNumber(STATUS), SelectEvent::Click);
  frames(30);
  EXPECT_EQ(stage().RenderPlayer()->costumeUnit->Param->ID, kFestival) << "who leaves finds what she wears";
}

TEST_F(Clothes, AreDyedAlsoAfterTheProgramHasEnded) {
  ASSERT_TRUE(goHome());
  openPage().OnClick_DyeBtn();
  // Asks the lobby each time and keeps no pointer, because the popup after restart() is a
  // different object.
  const auto popup = [] { return lobby().GetActiveUI<UICostumeDyePopup>("CostumeDyePopup"); };
  ASSERT_TRUE(until([&] { return popup() && popup()->isOpen(); }));
  // Without locks a roll costs 5 of the material. The lock on part 1 set below raises that to 7,
  // which is the difference checked after the roll.
  EXPECT_EQ(economy::DyeCount(0), 5);
  popup()->kRoot1LockList[1]->OnClickToggle(0);
  const int32_t material = UICostumeDyePopup::dyeItemCount();
  popup()->OnClick_Root1OkBtn();
  agree();
  ASSERT_TRUE(until([&] { return popup()->kRoot2Obj->activeSelf(); }));
  EXPECT_EQ(UICostumeDyePopup::dyeItemCount(), material - 7);
  // Reads the slots in a row, three to a part: slot = part * 3 + choice. Slots 0 to 2 belong to
  // part 0, 3 to 5 to part 1 and 6 to 8 to part 2.
  const auto colors = [&] {
    std::vector<Color> all;
    for (const UICostumeDyeSlot* slot : popup()->kRoot2SlotList) all.push_back(slot->kColorSpr->color());
    return all;
  };
  const std::vector<Color> drawn = colors();
  // Slot 4 lies in part 1, the locked one.
  EXPECT_FALSE(popup()->kRoot2SlotList[4]->object()->activeSelf())
      << "a locked part has nothing to choose from";

  // The roll is paid for but no colour is chosen yet. After the restart the program has to ask
  // about it and show the same colours, or the player would lose what was drawn.
  ASSERT_TRUE(restart());
  ASSERT_TRUE(until(isAsked));
  answer();
  ASSERT_TRUE(until([&] { return popup() && popup()->isOpen(); }));
  EXPECT_EQ(colors(), drawn);

  // Slot 2 is the third choice of part 0. Part 2 isn't touched and keeps its first choice, slot 6,
  // which is why dyed[2] is compared with drawn[6].
  popup()->OnClick_Select(*popup()->kRoot2SlotList[2]);
  popup()->OnClick_Root2OkBtn();
  agree();
  frames(60);
  // Zero means that no costume is waiting for a choice any more.
  EXPECT_EQ(account().UserData->DyeingCostumeId, 0);
  // The built-in colours are 0 to ColorCnt - 1, so the number just behind them stands for the
  // player's own.
  EXPECT_EQ(velsa().CostumeColor, Rows().FindCostume(kPlain)->ColorCnt) << "she wears her own colours";
  const auto& dyed = account().GetDyeingData(kPlain)->DyeingData->PartsColorList;
  EXPECT_EQ(dyed[0], drawn[2]);
  EXPECT_EQ(dyed[2], drawn[6]);
  EXPECT_TRUE(popup()->kRoot1Obj->activeSelf());
  popup()->OnClickClose();
  EXPECT_TRUE(until([&] { return !popup(); }));
}

TEST_F(Clothes, CanStopBeingDyedWhenARollIsRefused) {
  ASSERT_TRUE(goHome());
  openPage().OnClick_DyeBtn();
  const auto popup = [] { return lobby().GetActiveUI<UICostumeDyePopup>("CostumeDyePopup"); };
  ASSERT_TRUE(until([&] { return popup() && popup()->isOpen(); }));
  popup()->OnClick_Root1OkBtn();
  agree();
  // Waits for the curtain as well, since the second page can already be active while the curtain
  // still covers it.
  ASSERT_TRUE(until([&] { return popup()->kRoot2Obj->activeSelf() && !popup()->kCurtainObj->activeSelf(); }));
  popup()->OnClickClose();
  EXPECT_TRUE(isAsked()) << "first comes the choice";
  answer();

  // Set only now, so that the first roll is served and the repeated one is refused.
  server.world.troubles.emplace(GlobalC2S::Common::ReqRandomCostumeDyeing, Trouble::Refuse);
  popup()->OnClick_Root2ResetBtn();
  agree();
  // The message about the refusal may or may not be open after the frames in agree(), and both are
  // accepted.
  if (isAsked()) answer();  // the server says no
  // Back on the first page there is no roll left to choose from, so the popup can close without a
  // question.
  EXPECT_TRUE(popup()->kRoot1Obj->activeSelf());
  popup()->OnClickClose();
  EXPECT_TRUE(until([&] { return !popup(); }));
}

TEST_F(Clothes, AreSeenFromNear) {
  ASSERT_TRUE(goHome());
  UICharInfoTabCostumePanel& wardrobe = openPage();
  const Picture& picture = *panel()->kCharTex;
  SceneObject* home = picture.object()->parent();
  const SceneObject* above = home->childAt(home->childCount() - 1);
  // If the picture were already the last child, the check of the order at the end would prove
  // nothing.
  ASSERT_NE(above, picture.object());
  // Place, width and camera size are copied now, because the viewer changes the picture and the
  // camera themselves.
  const Vec3 place = picture.object()->position();
  const int32_t width = picture.width();
  const Camera& camera = *stage().kRenderTargetCharCamera;
  const float size = camera.size;
  wardrobe.OnClick_ViewBtn();
  auto* viewer = lobby().GetActiveUI<UICharViewerPopup>("CharViewerPopup");
  ASSERT_TRUE(viewer);
  EXPECT_NE(picture.object()->parent(), home);
  // A close during the opening movement is ignored, so the picture must still be away from home.
  viewer->OnClickClose();
  EXPECT_NE(picture.object()->parent(), home) << "it opens still";
  frames(30);
  // Turns the wheel for 60 frames, long enough to run into a limit, and gives back the camera size
  // reached there.
  const auto zoom = [&](float steps) {
    for (int32_t i = 0; i < 60; ++i) {
      inputSource::wheel(steps);
      frames(1);
    }
    return camera.size;
  };
  // The size stops at exact limits, so the floats can be compared directly: 0.2 is nearest and 2
  // is farthest.
  EXPECT_EQ(zoom(2), 0.2f);
  EXPECT_EQ(zoom(-2), 2);
  viewer->ChangeViewerType();
  frames(30);
  EXPECT_GT(viewer->kScrollList->TotalItemCount(), 0);
  viewer->OnClickClose();
  frames(60);
  EXPECT_FALSE(viewer->object()->activeSelf());
  // The picture has to return to its parent and also to its old place among the children. Put back
  // as the last child, it would lie over the tabs.
  EXPECT_EQ(picture.object()->parent(), home);
  EXPECT_EQ(home->childAt(home->childCount() - 1), above) << "the picture would take the presses of the tabs";
  EXPECT_LT(length(picture.object()->position() - place), 0.01f);
  EXPECT_EQ(picture.object()->scale(), Vec3(1, 1, 1));
  EXPECT_EQ(picture.width(), width);
  EXPECT_EQ(camera.size, size);
}

TEST_F(Clothes, AreShownAsRewards) {
  ASSERT_TRUE(goHome());
  // Reads the costume before closing, because closing clears the stage or brings back who stood
  // there. The result is 0 if no character was shown.
  const auto see = [this](eREWARDTYPE type, int32_t id) {
    GameSupport::OpenRewardTableDataInfoPopup({toNumber(type), id, 1});
    frames(30);
    const LobbyPlayer* model = stage().RenderPlayer();
    const int32_t worn = model ? model->costumeUnit->Param->ID : 0;
    lobby().GetActiveUI<UICharViewerPopup>("CharViewerPopup")->OnClickClose();
    frames(60);
    return worn;
  };
  EXPECT_EQ(see(eREWARDTYPE::COSTUME, 6), 6);
  EXPECT_EQ(see(eREWARDTYPE::CHAR, 2), Rows().FindCharacter(2)->InitCostume);
  // Nobody was on the stage before these two rewards, so nobody is left after them.
  EXPECT_FALSE(stage().Model());
  openPage();
  EXPECT_EQ(see(eREWARDTYPE::COSTUME, 7), 7);
  EXPECT_EQ(stage().RenderPlayerUID(), 1) << "who was there before comes back";
}

TEST_F(Clothes, StandOnOneStage) {
  ASSERT_TRUE(goHome());
  openPage();
  // Held as a Ref, which turns false when the model is destroyed; a plain pointer couldn't tell.
  const Ref<LobbyPlayer> first = stage().RenderPlayer();
  stage().InitRenderTargetChar(1, 1);
  EXPECT_FALSE(first) << "each build is a new one";
  EXPECT_EQ(stage().RenderPlayer()->Uid, 1);
  stage().SetCostumeWeapon(&velsa(), true);
  EXPECT_TRUE(stage().RenderPlayer()->costumeUnit->GetAttachObject(AttachObject::eTYPE::WEAPON_R));
  stage().DestroyRenderTarget();
  EXPECT_FALSE(stage().Model());
  // The stage is empty at this point, so the call has to manage without a model.
  stage().ShowAttachedObject(true);
  lobby().SetPanelType(ePANELTYPE::MAIN);
  frames(60);
  EXPECT_FALSE(stage().object()->activeSelf()) << "at home nobody looks at it";
}

}  // namespace
