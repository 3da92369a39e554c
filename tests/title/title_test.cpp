// The title as it comes with the program, against a patch server that fails in every way.

#include <filesystem>

#include "assets/vaskEncrypt.h"
#include "core/platform/Analytics.h"
#include "core/platform/Platforms.h"
#include "engine/asset/bundle_cache.h"
#include "engine/engine.h"
#include "engine/store/files.h"
#include "engine/store/settings.h"
#include "engine/store/settings_file.h"
#include "engine/time/clock.h"
#include "lobby/shell/GameScreens.h"
#include "requests/IOfflineServer.h"
#include "screens/MessagePopup.h"
#include "screens/web_pages.h"
#include "state/GameInfo.h"
#include "support/full_disk.h"
#include "support/game_fixture.h"
#include "support/http_server.h"
#include "support/step_until.h"
#include "support/temp_folder.h"
#include "title/TitleUIManager.h"
#include "title/UILawPopup.h"
#include "title/UILoadTipPopup.h"

// Stands in for the synopsis film. Play reports its begin at once, and nothing but ForceQuit
// reports its end, whatever the flag says, so it runs for as long as a test wants.
struct Synopsis : Director {
  CLASS(Synopsis, Director)

  void Play() override { Begun(); }
  void Resume() override {}
  void SetTime(float) override {}
  void ForceQuit(bool) override { Ended(); }
};
REGISTER_CLASS(Synopsis)

namespace {

// Each test runs the whole program without a window against a local server that hands out files
// from the test's own folder. A test usually calls open, then takes turns between next, which runs
// frames until the player is asked something, and answer, which presses a button. Files are
// changed with publish, and single answers are spoilt with server.answer.
class Title : public GameTest {
 protected:
  void SetUp() override {
    GameTest::SetUp();
    settings::close();
    // Found beside the executable and not in the working directory, so the tests can be started
    // from anywhere. /proc/self/exe ties this to Linux.
    const std::filesystem::path builtIn =
        std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content/builtin";
    ASSERT_TRUE(program::start({.builtInBundle = builtIn,
                                .dataFolder = folder / "data",
                                .headless = true,
                                .scripted = true,
                                .now = DateTime(2024, 3, 5, 21, 7, 9),
                                .configuration = {{"TestPatchServerAddr", server.address()},
                                                  {"m_PatchServerAddr", server.address()}}}));
    bundleCache::setFolder({});
    GameScreens::Connect();
    // Addresses are appended, not assigned: a page opened twice, or a second page, makes the
    // comparison with one address fail.
    web::setBrowser([this](const std::string& address) { opened += address; });
    std::filesystem::create_directories(folder.path / "server/live/aos");
    files::write(folder / "server/version.json", "{}");
    files::write(folder / "server/live/server.json", kOpen);
    publish({{"system", 1}, {"ui", 1}});
  }
  // The browser hook goes first because it captures this fixture. The offline server, the texts
  // and the clock are reset as well, since they are reached through static calls and could carry
  // over into the next test.
  void TearDown() override {
    web::setBrowser(nullptr);
    program::stop();
    IOfflineServer::Use(nullptr);
    FLocalizeString::Release();
    clock::useDevice();
    GameTest::TearDown();
  }

  // The server state that lets this client in. Tests that need another state spoil
  // /live/server.json with an answer of their own.
  static constexpr const char* kOpen = R"({"client-version": "1.0.0", "server": true})";

  // Writes one bundle for each package and the list that names them. The note inside is name and
  // version together, "ui3" for version 3 of ui, so that note() can tell which one has arrived.
  // The listed size is 1024 times the version, whatever the file really takes: system 1 and ui 1
  // make 2048 bytes. Only system is encrypted.
  void publish(const std::vector<std::pair<std::string, int32_t>>& packages) {
    Json list = Json::array();
    for (const auto& [name, version] : packages) {
      BundleWriter writer;
      writer.add("file", "note.txt", fillIn("{0}{1}", name, version), false);
      const std::string bytes = writer.bytes();
      files::write(folder / ("server/live/aos/" + name),
                   name == "system" ? vaskEncrypt::Encrypt(bytes) : bytes);
      list.add(Json::object().set("name", name).set("version", version).set("size", 1024 * version));
    }
    const Json version = Json::object().set("version", "1");
    files::write(folder / "server/live/aos/patch.json",
                 Json::object().set("version", version).set("packages", list).dump());
  }

  static std::string text(int32_t id) { return FLocalizeString::Instance()->GetText(id); }
  // Empty when there is no box, when it is hidden and also while it is closing, so a box that was
  // just answered doesn't count as a new question.
  static std::string message() {
    const UIMessagePopup* box = MessagePopup::GetMessagePopup();
    return box && box->object()->activeSelf() && !box->bClose() ? box->kText->text() : "";
  }
  static void frames(int32_t count) {
    for (; count > 0; --count) program::frame(kFixedFrame);
  }
  // Goes on until the player is asked for something: gives the message, or "start" for the prompt.
  static std::string next() {
    // One frame runs before the first look, so that what the test has just pressed can take
    // effect. A box wins over the prompt if both are there. When neither comes, the result names
    // the step where the title stands, and the failed comparison shows it.
    frames(1);
    const auto progress = [] {
      const TitleUIManager* title = TitleUIManager::Instance();
      return title ? title->TitleProgress : TITLEPROGRESS::NONE;
    };
    const bool isAsked =
        stepUntil([&] { return !message().empty() || progress() == TITLEPROGRESS::WAIT; }, [] { frames(1); });
    if (!isAsked) return fillIn("nothing in step {0}", toNumber(progress()));
    return message().empty() ? "start" : message();
  }
  // With the terms accepted beforehand the title goes straight to the server. Without that the law
  // popup comes first, which next() doesn't see because it is no message box.
  void open(bool withTerms = true) {
    if (withTerms) settings::setInt("TERMSOFUSE", 1);
    scenes::load("Title");
  }
  // A box must be up. If it has an OK button, that one is pressed and the argument doesn't matter;
  // only boxes with a choice look at it. The 30 frames afterwards let the box go and the title
  // react.
  static void answer(bool yes) {
    UIMessagePopup* box = MessagePopup::GetMessagePopup();
    box->kOKBtn->object()->activeSelf() ? box->OnClickOK() : yes ? box->OnClickYes() : box->OnClickNo();
    frames(30);
  }
  // The state after each failure: no step is running, the button for another try is there and the
  // loading bar is gone. OnClick_Progress is what that button does.
  static bool canContinue() {
    const UITitlePanel* panel = TitleUIManager::Instance()->Panel();
    return TitleUIManager::Instance()->TitleProgress == TITLEPROGRESS::NONE &&
           panel->kBtnProgress->object()->active() && !panel->kLoadingBarBGSpr->object()->active();
  }
  // Empty when the bundle has no such file, which no published note ever is.
  static std::string note(const std::string& bundle) {
    const auto* file = assets::load<FileAsset>(bundle, "note.txt");
    return file ? std::string(file->bytes()) : "";
  }
  static std::string question(const char* size) {
    return FLocalizeString::Instance()->GetText(916, std::string(size));
  }

  // Must stay above the server, whose initializer uses it: members are built in the order of their
  // declaration and destroyed in the reverse one.
  TempFolder folder;
  HttpServer server{folder / "server"};
  std::string opened;  // in the browser
};

TEST_F(Title, EveryFailureHasItsMessageAndAWayOut) {
  const std::string update = R"({"client-version": "2.0.0", "client-update": true, "server": false,
      "client-update-url-aos": "https://store.example/game"})";
  // A "*" in more means that a line with some detail follows which isn't compared. Otherwise the
  // message has to match to its end.
  struct Case {
    const char* path;
    HttpServer::Answer answer;
    int32_t text;
    std::string more;  // behind it
  };
  // The rows follow the way of a start: the version file, the state of the server, the list of
  // packages, then a bundle. A number in sent that is smaller than the body makes an answer that
  // breaks off.
  const Case cases[] = {
      {"/version.json", {.status = 500}, 912, ""},
      {"/version.json", {.body = "{}", .sent = 1}, 912, ""},
      {"/version.json", {.body = "<html>Sign in</html>"}, 912, ""},
      {"/live/server.json", {.status = 404}, 912, "*"},
      {"/live/server.json", {.body = kOpen, .sent = 9}, 912, "*"},
      {"/live/server.json", {.body = "[]"}, 912, ""},
      {"/live/server.json", {.body = R"({"client-version": "2.0.0", "server": true})"}, 912, ""},
      {"/live/server.json",
       {.body = R"({"client-version": "1.0.0", "maintenance-text": ["", "", "Soon"]})"},
       0,
       "Soon"},
      {"/live/server.json", {.body = update}, 800, ""},
      {"/live/aos/patch.json", {.status = 503}, 912, "*"},
      {"/live/aos/patch.json", {.body = "{}", .sent = 0}, 912, "*"},
      {"/live/aos/patch.json", {.body = "<html>Sign in</html>"}, 912, ""},
      {"/live/aos/ui", {.status = 404}, 912, "\nError Bundle ui"},
      {"/live/aos/ui", {.body = "half of it", .sent = 5}, 912, "\nError Bundle ui"},
  };
  // Raised in every round, so there is always a new ui to fetch. Without it the rows about
  // /live/aos/ui would find nothing to download after the first success.
  int32_t version = 1;
  for (const Case& c : cases) {
    SCOPED_TRACE(fillIn("{0} {1} {2}", c.path, c.answer.status, c.answer.body));
    publish({{"system", 1}, {"ui", ++version}});
    // The 1 spoils a single request. The second try further down then gets the published file,
    // which is how the test can demand that it succeeds.
    server.answer(c.path, c.answer, 1);
    // Only the first round loads the scene. The later ones start again inside the same title, so
    // whatever a failure leaves behind would disturb the next row.
    if (TitleUIManager* title = TitleUIManager::Instance()) {
      title->OnMsg_Exit();
      title->OnClick_Progress();
    } else {
      open();
    }
    std::string shown = next();
    if (MessagePopup::GetMessagePopup()->kYesBtn->object()->activeSelf()) {
      answer(true);  // the download
      shown = next();
    }
    const std::string expected = text(c.text) + (c.more == "*" ? "\n" : c.more);
    EXPECT_EQ(c.more == "*" ? shown.substr(0, expected.size()) : shown, expected);

    MessagePopup::GetMessagePopup()->OnClickClose();  // as the back key does
    frames(30);
    EXPECT_TRUE(canContinue());
    // The second try may ask about the download first or go straight to the prompt; both are fine.
    // The note then has to carry this round's number, "ui2" in the first round, so an older bundle
    // can't pass for the new one.
    TitleUIManager::Instance()->OnClick_Progress();
    shown = next();
    if (shown != "start") {
      answer(true);
      shown = next();
    }
    EXPECT_EQ(shown, "start");
    EXPECT_EQ(note("ui"), fillIn("ui{0}", version));
  }
  // Compared after all rounds: just the row with the client update may open a page, and just once.
  EXPECT_EQ(opened, "https://store.example/game");
}

TEST_F(Title, AsksForTheSizeOfWhatIsNewAndFetchesNothingElse) {
  open();
  // Both packages are new: 1024 + 1024 bytes. Refusing leads to a message of its own, and nothing
  // may be noted down as patched.
  EXPECT_EQ(next(), question("2.0KB"));
  answer(false);
  EXPECT_EQ(next(), text(917));
  answer(true);
  EXPECT_TRUE(canContinue());
  EXPECT_FALSE(FPatchSaveData::IsPatchData());
  TitleUIManager::Instance()->OnClick_Progress();
  next();
  answer(true);
  EXPECT_EQ(next(), "start");

  scenes::load("Title");
  // The title before this one stood at its prompt. A few frames let the scene change, or next()
  // could take the old prompt for the new one.
  frames(3);
  EXPECT_EQ(next(), "start");

  // Only ui and story are new, 3 * 1024 + 1024 = 4096 bytes. For ui the whole of version 3 counts
  // and not the difference to version 1; system is unchanged and adds nothing.
  publish({{"system", 1}, {"ui", 3}, {"story", 1}});
  scenes::load("Title");
  frames(3);
  EXPECT_EQ(next(), question("4.0KB"));
}

// The list on the device is a mix of old and new after a download that broke off.
TEST_F(Title, NewTablesAreFetchedAfterABrokenDownloadOfALongerList) {
  open();
  next();
  answer(true);
  ASSERT_EQ(next(), "start");

  // story now stands before system, so a package is already through when system fails, and system
  // has another place in the list than on the device.
  publish({{"story", 1}, {"system", 2}, {"ui", 1}});
  server.answer("/live/aos/system", {.status = 500}, 1);
  scenes::load("Title");
  frames(3);
  next();
  answer(true);
  EXPECT_NE(next().find("Error Bundle system"), std::string::npos);
  answer(true);
  TitleUIManager::Instance()->OnClick_Progress();
  next();
  // The second attempt has to find out again that the tables are new, although the first one broke
  // off in between.
  EXPECT_TRUE(TitleUIManager::Instance()->IsUpdateSystemBundle);
  answer(true);
  EXPECT_EQ(next(), "start");
  EXPECT_EQ(note("system"), "system2");
}

// What an attempt has opened may be old at the next one.
TEST_F(Title, ARetryTakesWhatWasPublishedSince) {
  open();
  next();
  // system 1 arrives before ui fails, so the first attempt has already had a system bundle. The
  // retry must end with system2 all the same.
  server.answer("/live/aos/ui", {.status = 500}, 1);
  answer(true);
  ASSERT_NE(next().find("Error Bundle ui"), std::string::npos);
  answer(true);

  publish({{"system", 2}, {"ui", 1}});
  TitleUIManager::Instance()->OnClick_Progress();
  next();
  answer(true);
  ASSERT_EQ(next(), "start");
  EXPECT_EQ(note("system"), "system2");
}

TEST_F(Title, AFullDiskIsNotTheServersFault) {
  open();
  next();
  server.answer("/live/aos/ui", {.body = std::string(2 << 20, 'x')}, 1);
  {
    // The disk is full only inside this block, while the download is written and its message read.
    // Text 951 is expected, where failures of the server give 912.
    const FullDisk full;
    answer(true);
    EXPECT_EQ(next(), text(951) + "\nError Bundle ui");
  }
  answer(true);
  EXPECT_TRUE(canContinue());
}

// What an attacker or a broken server sends must not fill the memory.
TEST_F(Title, ListsOfTheServerAreSmall) {
  for (const char* list : {"/version.json", "/live/server.json", "/live/aos/patch.json"}) {
    // Valid JSON, blown up with 5 MiB of blanks, so it can't be refused for its form. No size is
    // announced either: the limit has to work while the data comes in.
    server.answer(list, {.body = "{\"a\": [" + std::string(5 << 20, ' ') + "]}", .tellsSize = false}, 1);
    open();
    frames(3);
    EXPECT_EQ(next().substr(0, text(912).size()), text(912)) << list;
    answer(true);
  }
  open();
  frames(3);
  next();
  server.answer("/live/aos/system", {.body = std::string(1025, 'x'), .tellsSize = false},
                1);  // listed as 1024
  // Counted before the download begins. One more request means that a single byte too many stops
  // it at once: system isn't asked for again, and ui isn't asked for at all.
  const size_t before = server.questions().size();
  answer(true);
  EXPECT_NE(next().find("Error Bundle system"), std::string::npos);
  EXPECT_EQ(server.questions().size(), before + 1);
}

TEST_F(Title, TellsWhatBecameOfDamagedSettings) {
  const std::string file = folder / "data/settings.db";
  settings::setInt("TERMSOFUSE", 1);
  // The order matters: the repaired case needs the copy beside the file, and the lost case removes
  // it.
  for (const settings::Found found : {settings::Found::Repaired, settings::Found::Lost}) {
    settings::close();
    if (found == settings::Found::Lost) std::filesystem::remove(file + ".copy");
    files::write(file, "damaged");
    ASSERT_TRUE(settings::open(file));
    // Has to be looked at before open(), which accepts the terms again. That is also why lost
    // settings lead to the download question here and not to the terms.
    EXPECT_EQ(settings::has("TERMSOFUSE"), found == settings::Found::Repaired);
    open();
    frames(3);
    EXPECT_EQ(next(), FLocalizeString::Instance()->GetText(951 + toNumber(found), folder / "data/"));
    answer(true);
    EXPECT_EQ(next(), question("2.0KB")) << "and goes on";
    open();
    frames(3);
    EXPECT_EQ(next(), question("2.0KB")) << "once";
  }
}

TEST_F(Title, TermsStandBeforeEverythingElse) {
  open(/*withTerms=*/false);
  const auto terms = [] { return TitleUIManager::Instance()->GetActiveUI<UILawPopup>("LawPopup"); };
  frames(60);
  ASSERT_TRUE(terms());
  // Nothing may be asked of the server before the player has agreed. Turning the terms down with
  // the escape key leaves the way open to see them again.
  EXPECT_TRUE(server.questions().empty());
  TitleUIManager::Instance()->OnEscape();
  frames(30);
  EXPECT_FALSE(terms());
  EXPECT_TRUE(canContinue());

  TitleUIManager::Instance()->OnClick_Progress();
  frames(30);
  ASSERT_TRUE(terms());
  terms()->OnClick_OKBtn();
  EXPECT_EQ(next(), question("2.0KB"));
}

TEST_F(Title, ReadsTheServersSwitches) {
  open();
  next();
  TitleUIManager& title = *TitleUIManager::Instance();
  const std::string device = Platforms::IBase::Inst()->GetDeviceUniqueID();
  // Switches come as text in any case: "TRUE" and "yes" count as on, "false" and a missing key as
  // off. A port that is no number becomes 0. The device's own ID is put into the list to switch
  // Nocheckdid on.
  title.ReadServerInfo(
      Json::parse(R"({"client-review": "TRUE", "client-debuginfo": "false", "serverport": "x",
      "serveraddr": "game.example", "client-tutorial-skip": "yes", "nocheckdid": ["a", ")" +
                  device + R"("]})"));
  const AppMgr& app = *AppMgr::Instance();
  EXPECT_TRUE(app.Review && app.TutorialSkipFlag && app.Nocheckdid);
  EXPECT_FALSE(app.DebugInfo || app.DisableCreateNewUser || title.IsPVPlay);
  EXPECT_EQ(app.ServerAddr, "game.example");
  EXPECT_EQ(app.ServerPort, 0);

  const auto maintenance = [&title](const char* json) { return title.GetMaintenanceText(Json::parse(json)); };
  EXPECT_EQ(maintenance(R"({"maintenance-text": ["x"], "maintenance-type": 2})"),
            FLocalizeString::Instance()->GetText(802, DateTime(), DateTime()));
  // The third text is the one in use. Characters 2 to 4 of a time such as "12:00" are ":00", so
  // the hour is left open. The unknown {9} and the lone brace must not spoil the message.
  EXPECT_EQ(maintenance(R"({"maintenance-text": ["", "", "{0:HH:mm} {9} {"],
                            "maintenance-starttime": "2024/05/31 03:00"})")
                .substr(2, 3),
            ":00");
}

TEST_F(Title, TheLobbyKnowsTheStorePage) {
  open();
  next();
  TitleUIManager::Instance()->ReadServerInfo(
      Json::parse(R"({"client-update-url-steam": "https://store.example/pc",
                      "client-update-url-aos": "https://store.example/phone"})"));
  // The address has to outlive the title that read it. With both addresses given, the one for
  // steam is expected.
  destroy(TitleUIManager::Instance()->object());
  frames(1);
  ASSERT_FALSE(TitleUIManager::Instance());
  GameSupport::OpenStorePage();
  EXPECT_EQ(opened, "https://store.example/pc");
}

TEST_F(Title, ABuildHasItsOwnFolder) {
  // Live, qa and the third entry all name the same version; qa has to win. Only a live folder is
  // published, so what next() returns isn't looked at.
  server.answer("/version.json", {.body = R"({"version-live": "1.0.0", "version-qa": "1.0.0",
                                              "version-review": "1.0.0"})"});
  open();
  next();
  EXPECT_EQ(AppMgr::Instance()->PatchFolder, "/qa");
  EXPECT_FALSE(AppMgr::Instance()->IsLive);
}

// --- Movies beside the download

struct Video : VideoPlayer {
  static inline bool isPlaying = false;
  static inline float seconds = 2;
  ~Video() override { isPlaying = false; }
  Texture* picture() override { return nullptr; }
  float length() const override { return seconds; }
  void play() override { isPlaying = true; }
  void stop() override { isPlaying = false; }
};

// Counts the events with exactly this name, in the spelling that the program logs.
struct Watched : Analytics {
  int32_t videos = 0;
  void LogEvent(const std::string& name, const std::vector<Parameter>&) override {
    videos += name == "Wathcing PV";
  }
};

class Movies : public Title {
 protected:
  void SetUp() override {
    Title::SetUp();
    VideoPlayer::Open = [](std::string_view) -> std::unique_ptr<VideoPlayer> {
      return std::make_unique<Video>();
    };
    auto service = std::make_unique<Watched>();
    // Kept before the ownership moves on. The pointer is good until TearDown gives Analytics
    // another service.
    watched = service.get();
    Analytics::Use(std::move(service));
    server.answer("/live/server.json",
                  {.body = R"({"client-version": "1.0.0", "server": true, "client-pv-play": true})"});
  }
  void TearDown() override {
    // Open is static, so the stub would otherwise stay for every later test.
    VideoPlayer::Open = VideoPlayer::openFile;
    Analytics::Use(nullptr);
    Title::TearDown();
  }
  // From here on the title downloads and plays its movies.
  TitleUIManager& download() {
    open();
    next();
    TitleUIManager& title = *TitleUIManager::Instance();
    title.DirectorSynopsis = create("synopsis")->add<Synopsis>();
    answer(true);
    return title;
  }
  // Two of four bytes arrive and then nothing more, so the download neither ends nor fails while
  // the movies are tested.
  void holdDownload() { server.answer("/live/aos/ui", {.body = "half", .sent = 2, .goesSilent = true}); }
  static bool hasPrompt() { return TitleUIManager::Instance()->Panel()->kBtnStart->object()->active(); }
  static UILoadTipPopup* tips() {
    return TitleUIManager::Instance()->GetActiveUI<UILoadTipPopup>("LoadTipPopup");
  }

  Watched* watched = nullptr;
};

TEST_F(Movies, TheirEndShowsThePromptWhenTheDownloadWasFaster) {
  Video::seconds = 1e6f;  // the test's frames are faster than any server
  TitleUIManager& title = download();
  Video::seconds = 2;
  ASSERT_EQ(next(), "start");
  EXPECT_TRUE(Video::isPlaying);
  EXPECT_FALSE(hasPrompt());
  // The download is done, so skipping leads to the prompt and the synopsis is left out. In the
  // next test the download still runs, and there the synopsis follows.
  title.Panel()->SkipPV();
  EXPECT_FALSE(Video::isPlaying || Director::IsPlaying());
  EXPECT_TRUE(hasPrompt());
  EXPECT_EQ(title.MovieState, eMovieState::None);
}

TEST_F(Movies, TheTipsFollowAndOfferThemAgain) {
  holdDownload();
  TitleUIManager& title = download();
  EXPECT_TRUE(Video::isPlaying);
  title.Panel()->SkipPV();
  EXPECT_FALSE(Video::isPlaying);
  EXPECT_TRUE(Director::IsPlaying());
  EXPECT_FALSE(tips());
  Director::CurrentPlaying()->ForceQuit(true);
  ASSERT_TRUE(tips());
  EXPECT_EQ(tips()->kNameLabel->text(), text(960));
  // Going left from the first tip wraps round to the last.
  tips()->OnClick_Arrow_LBtn();
  EXPECT_EQ(tips()->kNameLabel->text(), text(980));

  tips()->OnBtnPlayPVOnly();
  EXPECT_TRUE(Video::isPlaying);
  EXPECT_FALSE(tips());
  EXPECT_EQ(watched->videos, 0);
  // Long enough for the video's two seconds. Only a video seen to its end is counted: the one
  // skipped above left the count at 0.
  frames(130);
  ASSERT_TRUE(tips());
  EXPECT_EQ(watched->videos, 1);
  tips()->OnBtnPlaySynopsisOnly();
  EXPECT_TRUE(Director::IsPlaying());

  title.OnMsg_Exit();  // as after a bundle that failed
  EXPECT_FALSE(Video::isPlaying || Director::IsPlaying() || tips());
  EXPECT_TRUE(canContinue());
}

TEST_F(Movies, WhatIsMissingIsSkipped) {
  // download() isn't used, because it would provide a synopsis. With neither movie there, the tips
  // come at once and don't offer them.
  VideoPlayer::Open = nullptr;
  holdDownload();
  open();
  next();
  answer(true);
  ASSERT_TRUE(tips());
  EXPECT_FALSE(tips()->BtnPV->object()->activeSelf() || tips()->BtnSynopsis->object()->activeSelf());
}

// --- The login

struct Device : IOfflineServer {
  int32_t result = 0;
  int32_t logins = 0;
  void Proc_Login(const Done& done) override {
    ++logins;
    done(result, nullptr);
  }
};

TEST_F(Title, LeadsNewPlayersIntoTheFirstStage) {
  auto used = std::make_unique<Device>();
  Device& device = *used;
  IOfflineServer::Use(std::move(used));
  open();
  next();
  answer(true);
  ASSERT_EQ(next(), "start");

  TitleUIManager& title = *TitleUIManager::Instance();
  device.result = 5;
  title.OnClick_Start();
  EXPECT_EQ(next(), text(912));
  answer(true);
  EXPECT_TRUE(canContinue());
  title.OnClick_Progress();
  ASSERT_EQ(next(), "start");

  device.result = 0;
  title.OnClick_Start();
  title.OnClick_Start();
  // One login failed and one succeeded, so the second of the two quick clicks must not have
  // started another.
  EXPECT_EQ(device.logins, 2);
  EXPECT_TRUE(account().CharSelete) << "there they get their first hero";
  EXPECT_EQ(account().SelecteStageTableId, 1);
}

TEST_F(Title, ClosedForNewPlayers) {
  server.answer("/live/server.json",
                {.body = R"({"client-version": "1.0.0", "server": true, "client-disable-create-newuser": true,
                             "client-serverrelocate-update-url-aos": "file:///etc/passwd"})"});
  open();
  next();
  answer(true);
  ASSERT_EQ(next(), "start");
  TitleUIManager::Instance()->OnClick_Start();
  EXPECT_EQ(next(), text(6020));
  answer(true);
  EXPECT_TRUE(canContinue());
  EXPECT_EQ(opened, "");  // only web pages are opened
}

TEST(TitleSizes, AreWrittenInTheUnitThatFits) {
  struct Case {
    int64_t bytes;
    int32_t decimals;
    const char* text;
  };
  // 5 << 31 is ten times 1 GiB and needs 64 bits. 1572864 is 1.5 * 1024 * 1024, and even 0 bytes
  // are told in KB.
  const Case cases[] = {{0, 1, "0.0KB"},       {700, 1, "0.7KB"},     {1024, 1, "1.0KB"},
                        {1572864, 1, "1.5MB"}, {1048577, 1, "1.0MB"}, {int64_t{5} << 31, 2, "10.00GB"},
                        {2560, 0, "2KB"}};
  for (const Case& c : cases) EXPECT_EQ(TitleUIManager::GetSize(c.bytes, c.decimals), c.text);
}

}  // namespace
