/*
 * Runs the banner cache against a local HTTP server and checks which addresses it asks for, which
 * files it leaves in data/banner and what it refuses to keep. A test describes the server's
 * answers and the banners, passes the banners to load(), which plays frames until the wait screen
 * is gone, and then compares askedSince() with cached(). Service, platform and language are set in
 * SetUp and shape the expected names.
 */
#include "core/device/BannerManager.h"

#include "core/AppMgr.h"
#include "core/FLocalizeString.h"
#include "engine/render/image.h"
#include "engine/store/files.h"
#include "support/http_server.h"
#include "support/program_fixture.h"
#include "support/shown_screens.h"

namespace {

// What the banner cache reads of the account's copy of the server data.
struct ServerData {
  // The tests fill this with designated initializers, so it must stay an aggregate and its fields
  // must keep their order.
  struct Banner {
    int32_t BannerType = 0;
    int32_t BannerTypeValue = 0;
    std::string UrlImage;
    std::string UrlAddImage1;
    std::string UrlAddImage2;
    std::string FunctionValue2;
    std::array<bool, 3> Localizes{};
  };
  struct Category {
    std::string UrlBtnImage;
    std::string UrlBGImage;
    std::string UrlAddImage;
    std::array<bool, 3> Localize{};
  };
  std::vector<std::shared_ptr<Banner>> BannerList;
  std::vector<std::shared_ptr<Category>> GachaCategoryList;

  // Returning the reference allows chained calls on a temporary. The variable initialized from the
  // chain copies the lists before the temporary ends and shares the banners in them.
  ServerData& add(Banner banner) {
    BannerList.push_back(std::make_shared<Banner>(std::move(banner)));
    return *this;
  }
};

class Banners : public ProgramTest {
 protected:
  using Names = std::vector<std::string>;

  void SetUp() override {
    ProgramTest::SetUp();
    config().m_PatchServerAddr = server.address();
    config().m_ServiceType = Config::eServiceType::Global;
    config().ResLoadPlatformType = Config::eResPlatform::aos;
    AppMgr::Instance()->IsLive = true;
    FLocalizeString::Instance()->InitLocalize(eLANGUAGE::ENG);
    banners = BannerManager::Instance();
  }
  void TearDown() override {
    FLocalizeString::Release();
    ProgramTest::TearDown();
  }
  static Config& config() { return *AppMgr::Instance()->configData; }

  static std::string picture(int32_t width) {
    // Four bytes for each pixel in a single row, so a width of 3 needs 12 bytes. The width tells
    // the pictures apart once they are decoded.
    return encodePng({width, 1, std::vector<uint8_t>(size_t{4} * static_cast<size_t>(width), 100)});
  }
  void load(const ServerData& data) {
    const ShownScreens& shown = *ShownScreens::Begin();
    // Ends any wait left from before, because the loop below takes the end of waiting as the end
    // of the downloads.
    Screens::Instance().ShowWait(false);
    banners->AddServerData(data);
    // A failed assertion leaves only this helper; the calling test goes on.
    ASSERT_TRUE(stepWebUntil([&] {
      frame();
      return !shown.isWaiting;
    }));
  }
  Names cached() const {
    Names names;
    for (const auto& entry : std::filesystem::directory_iterator(folder / "data/banner"))
      names.push_back(entry.path().filename());
    // A directory is listed in no particular order, so expected names have to be written in sorted
    // order.
    std::sort(names.begin(), names.end());
    return names;
  }
  Names askedSince() {  // the last call
    Names addresses;
    for (const auto& question : server.questions()) addresses.push_back(question.address);
    // The server's list keeps growing, and `asked` counts what was already returned. After a first
    // load with two requests it is 2, so a second load without any gives an empty list.
    addresses.erase(addresses.begin(), addresses.begin() + static_cast<ptrdiff_t>(asked));
    asked += addresses.size();
    return addresses;
  }

  HttpServer server;
  size_t asked = 0;
  Ref<BannerManager> banners;
};

TEST_F(Banners, AreNamedByServicePlatformAndLanguage) {
  using enum Config::eServiceType;
  struct Case {
    Config::eServiceType service;
    bool platform, localized;
    std::string_view name;
  };
  // Japan gets no language. Global falls back to KOR for a banner that isn't localized, while
  // ChinaQX has ENG even then.
  const Case cases[] = {
      {Japan, true, true, "a/b_aos.png"},       {Japan, false, true, "a/b.png"},
      {Global, true, false, "a/b_KOR_aos.png"}, {Steam, false, true, "a/b_ENG.png"},
      {ChinaQX, true, false, "a/b_ENG.png"},
  };
  for (const Case& c : cases) {
    config().m_ServiceType = c.service;
    EXPECT_EQ(BannerManager::GetLocalizeURL("a/b", c.platform, c.localized), c.name);
  }
  config().m_ServiceType = Japan;
  config().ResLoadPlatformType = Config::eResPlatform::ios;
  EXPECT_EQ(BannerManager::GetLocalizeURL("a/b", true, true), "a/b.png");

  // The query, the path and everything from the first dot on are dropped.
  EXPECT_EQ(BannerManager::GetFileName("http://x/a/event_01.v2.png?cache=no"), "event_01");
  for (const char* unsafe : {"http://x/a/..", "a/..\\..png", "c:evil.png", "a/"})
    EXPECT_EQ(BannerManager::GetFileNameWithExtension(unsafe), "") << unsafe;
}

TEST_F(Banners, FollowTheServerData) {
  server.answer("/main_ENG_aos.png", {.body = picture(3)});
  server.answer("/main_JPN_aos.png", {.body = picture(5)});
  server.answer("/char_KOR_aos.png", {.body = picture(4)});
  constexpr int32_t kMain = toNumber(eBannerType::EVENT_MAINBG), kVideo = toNumber(eBannerType::SOCIAL);
  // Four banners lead to two downloads: the SOCIAL one's address isn't fetched, and "again/main"
  // ends in the same file name as "main".
  const ServerData data = ServerData()
                              .add({.BannerType = kMain, .UrlImage = "main", .Localizes = {true}})
                              .add({.UrlAddImage1 = "char", .FunctionValue2 = "Char"})
                              .add({.BannerType = kVideo, .BannerTypeValue = 1, .UrlImage = "https://video"})
                              .add({.BannerType = kMain, .UrlImage = "again/main", .Localizes = {true}});
  load(data);
  EXPECT_EQ(askedSince(), (Names{"/main_ENG_aos.png", "/char_KOR_aos.png"}));
  EXPECT_EQ(cached(), (Names{"char_KOR_aos.png", "main_ENG_aos.png"}));
  Texture* texture = banners->LoadTextureWithFileURL("main", true);
  ASSERT_TRUE(texture);
  EXPECT_EQ(texture->width(), 3);
  destroy(texture);

  load(data);
  EXPECT_EQ(askedSince(), Names{});
  // Only the localized banner changes its name with the language. Its English file leaves the
  // cache, and the KOR one stays without being asked for again.
  FLocalizeString::Instance()->InitLocalize(eLANGUAGE::JPN);
  load(data);
  EXPECT_EQ(askedSince(), (Names{"/main_JPN_aos.png"}));
  EXPECT_EQ(cached(), (Names{"char_KOR_aos.png", "main_JPN_aos.png"}));
}

TEST_F(Banners, KeepOnlyWholePictures) {
  const std::string whole = picture(300);
  // The first answer announces more than it sends. The second doesn't tell its size, so only the
  // picture itself shows that half is absent. The third is no picture, and the fourth is a whole
  // one under an error status.
  server.answer("/cut_KOR.png", {.body = whole, .sent = whole.size() / 2});
  server.answer("/short_KOR.png", {.body = whole, .sent = whole.size() / 2, .tellsSize = false});
  server.answer("/login_KOR.png", {.body = "<html>Sign in</html>"});
  server.answer("/gone_KOR.png", {.status = 500, .body = whole});
  server.answer("/good_KOR.png", {.body = whole});
  ServerData data;
  for (const char* name : {"cut", "short", "login", "gone", "good"}) data.add({.UrlImage = name});
  load(data);
  EXPECT_EQ(cached(), (Names{"good_KOR.png"}));
  EXPECT_EQ(files::read(folder / "data/banner/good_KOR.png"), whole);
  EXPECT_EQ(banners->LoadTextureWithFileURL("cut", false, false), nullptr);

  // Called only to move the count past the first five requests.
  askedSince();
  server.answer("/login_KOR.png", {.body = whole});
  load(data);
  EXPECT_EQ(askedSince().size(), 4u);  // the others are tried again
  EXPECT_EQ(cached(), (Names{"good_KOR.png", "login_KOR.png"}));
}

}  // namespace
