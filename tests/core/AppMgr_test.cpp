/*
 * Checks what AppMgr derives from screen, memory and configuration, and how it handles scene
 * switches, long pauses, services and the objects given to it. Instance() reads its surroundings
 * when it is created, so tests configure first and call Lifecycle::reset() to get a fresh one.
 * Time moves only as a test says: the clock through clock::advance, scene switches through played
 * frames. Static callbacks refer to locals of a test, which therefore empties them before it ends.
 */
#include "core/AppMgr.h"

#include <filesystem>

#include "core/FManager.h"
#include "core/FSaveData.h"
#include "core/input/CustomMobileInput.h"
#include "core/input/CustomPCInput.h"
#include "core/platform/Platforms.h"
#include "core/platform/services.h"
#include "core/scene_switch.h"
#include "engine/asset/assets.h"
#include "engine/render/screen.h"
#include "engine/store/settings.h"
#include "engine/time/clock.h"
#include "support/frames.h"
#include "support/game_fixture.h"
#include "support/shown_screens.h"
#include "support/texts.h"

namespace {

using eSceneType = AppMgr::eSceneType;

class Root : public GameTest {
 protected:
  void SetUp() override {
    GameTest::SetUp();
    clock::setManual(DateTime(2024, 5, 31));
  }
  void TearDown() override {
    // The manual clock is shared by the whole process, so it must not stay behind for later tests.
    clock::useDevice();
    GameTest::TearDown();
  }
};

TEST_F(Root, KnowsTheShapeOfTheScreen) {
  struct Case {
    int32_t width, height;
    float ratio;
    bool wide;
    int32_t renderHeight;
  };
  // The render height is that of a picture 1280 wide, rounded down: 1280 * 1170 / 2532 = 591.47
  // gives 591. 2400 by 1080, a ratio of 2.22, isn't wide yet; 2260 by 1000, with 2.26, is.
  const Case cases[] = {
      {2400, 1080, 1, false, 576}, {1920, 1080, 1, false, 720}, {1024, 768, 1.3333333f, false, 960},
      {2532, 1170, 1, false, 591}, {2260, 1000, 1, true, 566},
  };
  for (const Case& c : cases) {
    // Without this, Instance() would still hold the values of the case before.
    Lifecycle::reset();
    screen::setResolution(c.width, c.height, screen::Mode::Windowed);
    const AppMgr* app = AppMgr::Instance();
    EXPECT_EQ(app->DeviceWidth, c.width);
    EXPECT_FLOAT_EQ(app->FieldOfViewRatio, c.ratio);
    EXPECT_EQ(app->WideScreen, c.wide);
    EXPECT_EQ(AppMgr::RenderHeight(c.width, c.height), c.renderHeight);
  }
}

TEST_F(Root, WeakDevicesStartWithLowerOptionsAndKeepThem) {
  // Both limits belong to the lower level: 2048 still gives 0 and 4096 still gives 1.
  for (const auto& [megabytes, level] : {std::pair(2048, 0), {2049, 1}, {4096, 1}, {4097, 2}}) {
    settings::eraseAll();
    AppMgr::StoreMemoryDefaults(megabytes);
    // The fallback is 2, so a level that was never stored reads as the highest.
    EXPECT_EQ(settings::getInt("FSaveData_Graphic", 2), level);
    EXPECT_EQ(settings::getInt("FSaveData_Frame", 2), level);
  }
  settings::eraseAll();
  AppMgr::StoreMemoryDefaults(2048);
  AppMgr::StoreMemoryDefaults(4096);  // the second start changes nothing

  // Whichever of the two is asked for first, saving the options for the first time changes neither.
  for (const bool optionsFirst : {false, true}) {
    // Both singletons are dropped, so each order starts from the stored settings alone.
    Lifecycle::reset();
    FSaveData::Release();
    if (!optionsFirst) AppMgr::Instance();
    FSaveData* options = FSaveData::Instance();
    EXPECT_EQ(options->Graphic, 0) << optionsFirst;
    EXPECT_EQ(options->Frame, 0) << optionsFirst;
  }
  // Level 0 of the frame option stands for 30 frames a second.
  EXPECT_EQ(screen::targetFrameRate(), 30);
  FSaveData::Instance()->SaveLocalData();
  EXPECT_EQ(settings::getInt("FSaveData_Frame"), 0);
}

// Notes the scene type at the moment OnPrepare is called. The text is static, so it can be read
// without the object, and SetUp has to clear it.
class Sequence : public FSequenceController {
  CLASS(Sequence, FSequenceController)
  static inline std::string told;
  void OnPrepare() override { told += fillIn("{0} ", AppMgr::Instance()->SceneType); }
};
REGISTER_CLASS(Sequence)

class SceneSwitches : public Root {
 protected:
  void SetUp() override {
    Root::SetUp();
    Sequence::told.clear();
    // Every scene exists and is empty, except "Nowhere": nullopt tells the loader that there is no
    // such scene.
    Lifecycle::setSceneBuilder([](const std::string& name) -> std::optional<std::vector<SceneObject*>> {
      if (name == "Nowhere") return std::nullopt;
      return std::vector<SceneObject*>();
    });
  }
  // Plays steps of 0.1 s. Rounding can leave a tiny rest that costs one more frame, so tests look
  // before and after a moment, not exactly at it.
  static void pass(float seconds) {
    for (; seconds > 0; seconds -= 0.1f) playFrame(0.1f);
  }
};

TEST_F(SceneSwitches, LastThreeSecondsAndDropOthers) {
  AppMgr* app = AppMgr::Instance();
  create("scene")->add<Sequence>();
  scenes::keepAcrossScenes(scenes::find("scene"));
  engine::time::setScale(0);  // a pause doesn't hold them up
  app->LoadScene(eSceneType::Lobby, "Lobby");
  // Asked for while the first switch is still running, so it is dropped: the scene reached below
  // is the Lobby.
  app->LoadScene(eSceneType::Stage, "Stage01");
  pass(1.5f);
  EXPECT_NEAR(SceneSwitchProgress(), 0.5f, 0.05f) << "its bar doesn't stand still";
  pass(1.3f);
  ASSERT_TRUE(app->Async());
  // After 2.8 of the 3 seconds the load waits at 0.9, and the scene type is still the old one.
  EXPECT_FLOAT_EQ(app->Async()->progress(), 0.9f);
  EXPECT_EQ(app->SceneType, eSceneType::None);
  pass(0.6f);
  EXPECT_FALSE(app->Async());
  EXPECT_EQ(app->SceneType, eSceneType::Lobby);
  EXPECT_EQ(scenes::current()->name, "Lobby");
  EXPECT_EQ(Sequence::told, "None ");  // prepared before the type changes

  std::string told;
  AppMgr::SceneSwitching.set(Callback<void()>::unowned([&] { told += "switching "; }));
  AppMgr::LobbyLeft.set(Callback<void()>::unowned([&] { told += "left"; }));
  app->SetSceneType(eSceneType::Lobby);
  app->LoadScene(eSceneType::Stage, "Stage01");
  pass(3.5f);
  // SceneSwitching is called before LobbyLeft.
  EXPECT_EQ(told, "switching left");
  AppMgr::SceneSwitching.clear();
  AppMgr::LobbyLeft.clear();
  EXPECT_EQ(app->BeForeSceneType, eSceneType::Lobby);
  EXPECT_TRUE(app->IsInGameScene());
  EXPECT_EQ(engine::time::scale(), 1) << "the next scene begins with running time";
}

TEST_F(SceneSwitches, ToAMissingSceneLeadBackToTheTitle) {
  bool returned = false;
  AppMgr::ToTitle = Callback<void()>::unowned([&] { returned = true; });
  // A reference to the live list, so messages shown later appear in it.
  const auto& messages = ShownScreens::Begin()->messages;
  AppMgr* app = AppMgr::Instance();
  app->LoadScene(eSceneType::Stage, "Nowhere");
  pass(1);
  ASSERT_EQ(messages.size(), 1u);
  messages[0].onOK();
  EXPECT_TRUE(returned);
  AppMgr::ToTitle = {};
  // The failed switch left the type as it was, and a new switch can begin.
  EXPECT_EQ(app->SceneType, eSceneType::None);
  app->LoadScene(eSceneType::Lobby, "Lobby");
  pass(2.5f);  // the end of the first one's time doesn't cut this one short
  EXPECT_EQ(app->SceneType, eSceneType::None);
  pass(1);
  EXPECT_EQ(app->SceneType, eSceneType::Lobby);
}

TEST_F(Root, LongPausesLeadToTheTitle) {
  const OpenTexts texts({{3149, "Too long"}});
  auto& messages = ShownScreens::Begin()->messages;
  // Empty until ToTitle is called, which tells "not called" from a scale of 0.
  std::optional<float> scaleAtTitle;
  AppMgr::ToTitle = Callback<void()>::unowned([&] { scaleAtTitle = engine::time::scale(); });
  AppMgr* app = AppMgr::Instance();
  const auto pauseFor = [&](int32_t seconds) {
    app->onPause(true);
    clock::advance(TimeSpan::fromSeconds(seconds));
    app->onPause(false);
  };
  app->SetSceneType(eSceneType::Title);
  // On the title screen even a long pause brings no message.
  pauseFor(9999);
  app->SetSceneType(eSceneType::Lobby);
  pauseFor(1199);
  EXPECT_TRUE(messages.empty());
  // The limit is 1200 seconds and counts as too long itself; 1199 passed quietly. Pauses don't add
  // up, or the one before would have mattered.
  pauseFor(1200);
  ASSERT_EQ(messages.size(), 1u);
  EXPECT_EQ(messages[0].text, "Too long");
  EXPECT_FALSE(scaleAtTitle);
  // Time stands still here, and must run again by the time ToTitle is called.
  engine::time::setScale(0);
  messages[0].onOK();
  EXPECT_EQ(scaleAtTitle, 1);

  // Without a network no pause is too long: the count stays at the one message from before.
  app->configData->m_Network = false;
  pauseFor(9999);
  EXPECT_EQ(messages.size(), 1u);
  AppMgr::ToTitle = {};
}

TEST_F(Root, AddressesOfServersAndBundles) {
  configure(R"({"TestPatchServerAddr": "http://patch", "m_listAssetBundleName": ["ui"],
                "m_TestAddr": ["a", "b"], "m_ServerSelectType": "ExternalQA"})");
  AppMgr* app = AppMgr::Instance();
  // ExternalQA picks the second entry of m_TestAddr.
  EXPECT_EQ(app->GetServerAddr(), "b");
  EXPECT_EQ(app->GetServerPort(), 50001);
  // An address set by hand goes before the configured one, and the port is then 0.
  app->ServerAddr = "other";
  EXPECT_EQ(app->GetServerAddr(), "other");
  EXPECT_EQ(app->GetServerPort(), 0);

  app->PatchFolder = "/live";
  using enum Config::eResLoadType;
  // Joined from the patch server, the patch folder, the platform's "aos" and the name of the
  // bundle.
  EXPECT_EQ(app->GetAssetBundlePath("ui", AssetBundle_Server), "http://patch/live/aos/ui");
  EXPECT_EQ(app->GetAssetBundlePath("ui", Folder), "");
  EXPECT_EQ(app->GetAssetBundlePath("ui", AssetBundle_Mix), "ui");
  // Position 0 means that the path begins with the scheme.
  EXPECT_EQ(app->GetAssetBundleLocalPath("ui", AssetBundle_Local).find("file://"), 0u);
  EXPECT_EQ(app->GetAssetBundleName(0), "ui");
  // The list has one name, so -1 and 1 are both outside it and give an empty text.
  EXPECT_EQ(app->GetAssetBundleName(-1), "");
  EXPECT_EQ(app->GetAssetBundleName(1), "");
}

TEST_F(Root, TellsServicesOfItsStart) {
  SocialNetwork::Use(nullptr);
  // The metadata is static; cleared, it holds only what this start reports.
  CrashReports::Metadata().clear();
  configure(R"({"m_ServiceType": "Global", "m_version": "1.2.3", "m_ServerSelectType": "CloudServer"})");
  AppMgr* app = AppMgr::Instance();
  EXPECT_EQ(SocialNetwork::Instance().activations, 1);
  EXPECT_TRUE(SocialNetwork::Instance().advertiserIDCollection);
  EXPECT_EQ(CrashReports::Metadata()["Game Version"], "1.2.3");
  EXPECT_EQ(CrashReports::Metadata()["Game Server Type"], "CloudServer");
  app->SetSceneType(eSceneType::Lobby);
  app->onPause(true);
  app->onPause(false);
  // One activation from the start, one from the return after a pause.
  EXPECT_EQ(SocialNetwork::Instance().activations, 2);
}

TEST_F(Root, EachServiceHasItsInput) {
  EXPECT_TRUE(AppMgr::Instance()->object()->get<CustomMobileInput>());
  Lifecycle::reset();
  configure(R"({"m_ServiceType": "Nintendo"})");
  // This service gets no input object, so CustomInput can be null.
  EXPECT_FALSE(AppMgr::Instance()->CustomInput);

  Lifecycle::reset();
  configure(R"({"m_ServiceType": "Steam"})");
  EXPECT_TRUE(AppMgr::Instance()->object()->get<CustomPCInput>());
  // The first start stores its screen defaults, which the next lines read back.
  EXPECT_EQ(settings::getInt("Screen.fullScreen"), 1);
  EXPECT_EQ(settings::getInt("Screen.width"), 1280);
  EXPECT_EQ(screen::mode(), screen::Mode::Borderless);
  EXPECT_FALSE(AppMgr::Instance()->CustomInput->InverseCameraYAxis);

  settings::setInt("Screen.width", 1600);
  settings::setInt("Screen.height", 900);
  settings::setInt("Camera.UpDownToggle", 0);
  Lifecycle::reset();
  // A stored 0 for UpDownToggle means an inverted Y axis; X has no stored value here and stays as
  // it was.
  EXPECT_TRUE(AppMgr::Instance()->CustomInput->InverseCameraYAxis);
  EXPECT_FALSE(AppMgr::Instance()->CustomInput->InverseCameraXAxis);
  EXPECT_EQ(screen::width(), 1600);
  EXPECT_EQ(screen::mode(), screen::Mode::Borderless);

  // None of these heights is applied. The screen stays at 900, and 900 replaces the stored value,
  // so the next start doesn't meet the absurd one again.
  for (const int32_t absurd : {0, -900, 20, 8000, 2'000'000'000}) {
    settings::setInt("Screen.height", absurd);
    Lifecycle::reset();
    AppMgr::Instance();
    EXPECT_EQ(screen::height(), 900) << absurd;
    EXPECT_EQ(settings::getInt("Screen.height"), 900) << absurd;
  }
}

TEST_F(Root, EachLanguageHasItsFont) {
  configure(R"({"m_resLoadType": "AssetBundle_Server"})");
  const auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
  assets::open("font", Bundle::open(folder / "content/builtin"));  // it has the same fonts
  AppMgr* app = AppMgr::Instance();
  app->GetConfigFontLoad();
  const auto& fonts = app->configData->m_listLocalizeFont;
  for (const Language& language : kLanguages) {
    // The list is indexed by the number of the language, and each font bears the name of its enum
    // member.
    const Font* font = fonts[static_cast<size_t>(toNumber(language.id))];
    ASSERT_TRUE(font);
    EXPECT_EQ(font->name, enumMember(language.id));
  }
  assets::close("font");
  // The list doesn't keep fonts alive: closing their bundle empties its entries.
  EXPECT_FALSE(fonts[0]);
}

TEST_F(Root, ContentSwitches) {
  AppMgr* app = AppMgr::Instance();
  EXPECT_TRUE(app->HasContentFlag(eContentType::SERVER_RELOCATE));
  app->RemoveContentFlag(eContentType::STORE_EVENT);
  EXPECT_FALSE(app->HasContentFlag(eContentType::STORE_EVENT));
  EXPECT_FALSE(app->HasContentFlag(eContentType::MAX));
  app->SetContentFlag(eContentType::STORE_EVENT);
  // This flag was on at the start, so setting one flag doesn't mean that the earlier ones stay.
  EXPECT_FALSE(app->HasContentFlag(eContentType::SERVER_RELOCATE));
}

TEST_F(Root, EndsTheObjectsThatWereGivenToIt) {
  AppMgr* app = AppMgr::Instance();
  const Ref<SceneObject> kept = create("kept"), other = create("other");
  app->AddObject(kept);
  app->Release();
  EXPECT_FALSE(kept);
  EXPECT_TRUE(other);
  // The first Release ended only the object given to AddObject; with none left on the list, the
  // second also ends one that was never added.
  app->Release();
  EXPECT_FALSE(other);
}

TEST_F(Root, LoggingOutOfAnUnknownSystemEndsAllConnections) {
  Platforms::Factory::CreateStart();
  Platforms::IBase* first = Platforms::IBase::Inst();
  Platforms::Factory::CreateStart();
  // A second CreateStart keeps the existing instance.
  EXPECT_EQ(Platforms::IBase::Inst(), first);

  int32_t released = 0;
  Platforms::PlatformsDefault::ReleaseConnections = Callback<void()>::unowned([&] { ++released; });
  Platforms::Factory::Create(Platforms::Kind::AOS)->DoTestAckLogOut();
  EXPECT_FALSE(AppMgr::Instance()->Async());
  // MAX_ is no real system, so the default logout runs: it releases the connections and starts
  // loading "NetworkTest". The logout for AOS above started no load.
  Platforms::Factory::Create(Platforms::Kind::MAX_)->DoTestAckLogOut();
  EXPECT_EQ(released, 1);
  ASSERT_TRUE(AppMgr::Instance()->Async());
  EXPECT_EQ(AppMgr::Instance()->Async()->sceneName(), "NetworkTest");
  Platforms::PlatformsDefault::ReleaseConnections = {};
}

}  // namespace
