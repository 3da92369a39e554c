// The screens that secure, link, move and take over accounts, with the templates of the game and a server
// that writes down what is asked.

#include <filesystem>

#include "core/FManager.h"
#include "core/platform/SignIn.h"
#include "core/platform/WebView.h"
#include "engine/store/settings.h"
#include "engine/ui/root.h"
#include "engine/ui/text_input.h"
#include "requests/NetSession.h"
#include "requests/answers.h"
#include "screens/MessagePopup.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIInputFieldPopup.h"
#include "screens/UIValue.h"
#include "screens/UIWebViewPopup.h"
#include "screens/web_pages.h"
#include "support/requests_fixture.h"
#include "support/stored_table.h"
#include "title/account/UIAccountDateConnectPopup.h"
#include "title/account/UIAccountLinkingPopup.h"
#include "title/account/UIServerAgreePopup.h"

namespace {

using eServiceType = Config::eServiceType;

// Stands in for the sign-in of a platform. It answers inside Ask(), so a test sees the result as
// soon as the button's handler returns; an id that is reset plays a sign-in that gave none.
struct Services : SignIn {
  std::optional<std::string> id = "outside7";
  int32_t asked = 0;
  void Ask(eAccountType, const Answer& answered) override {
    ++asked;
    answered(id);
  }
};

// Writes the address and frame of each page into one string instead of showing it. The close
// callback is kept, so that a test can call it as the page itself would.
struct Pages : WebView {
  std::string told;
  Callback<void()> closeAsked;
  void Open(const std::string& address, const Rect& frame, const Callback<void()>& close) override {
    told += fillIn("{0} {1},{2} {3}x{4} ", address, frame.x, frame.y, frame.width, frame.height);
    closeAsked = close;
  }
};

// Builds the account screens from their templates under one manager. Tests type and press through
// it, and play the server by calling the RecvAck functions themselves.
class AccountScreens : public RequestsTest {
 protected:
  void SetUp() override {
    RequestsTest::SetUp();
    const std::filesystem::path content =
        std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content";
    for (const char* name : {"builtin", "ui"}) assets::open(name, Bundle::open(content / name));
    FLocalizeString::Instance()->InitLocalize(eLANGUAGE::ENG);
    edition(eServiceType::Global);
    SignIn::Use(std::make_unique<Services>());
    WebView::Use(std::make_unique<Pages>());
    row(table->ServerMergeSets, 3) = {};  // only the first row counts

    SceneObject* root = create("UI");
    root->add<UIRoot>();
    SceneObject* screens = create("Screens", root);
    screens->setActive(false);  // until the manager has hidden them
    for (const char* name : {"MessagePopup", "MessageToastPopup", "AccountConnectPopup", "AccountCodePopup",
                             "ServerIDTitlePopup"})
      place("builtin", name, screens);
    for (const char* name : {"AccountLinkingPopup", "AccountDateConnectPopup", "AccountGetCodePopup",
                             "ServerAgreePopup", "ServerIDPopup", "WebViewPopup", "InputFieldPopup"})
      place("ui", name, screens);
    manager = screens->add<FManager>();
    screens->setActive(true);
    frame();
  }
  void TearDown() override {
    UIValue::Release();
    SignIn::Use(nullptr);
    WebView::Use(nullptr);
    RequestsTest::TearDown();
    FLocalizeString::Release();
  }

  static void place(std::string_view bundle, const char* name, SceneObject* parent) {
    SceneObject* copy = instantiate(assets::loadTemplate(bundle, name), parent);
    copy->name = name;
    copy->setActive(false);
  }
  // Changes a copy and swaps it in, so whoever still holds the former configuration goes on seeing
  // the old service.
  static void edition(eServiceType service) {
    auto config = std::make_shared<Config>(AppMgr::Instance()->config());
    config->m_ServiceType = service;
    AppMgr::Instance()->configData = config;
  }
  static void wait(float seconds) {
    for (float t = 0; t < seconds; t += kFixedFrame) frame();
  }
  // The name must be one of those placed in SetUp() and T must fit that screen, as the result is
  // dereferenced at once.
  template <class T>
  T& show(const char* name) {
    manager->ShowUI(name, false);
    frame();
    return *manager->GetUI<T>(name);
  }
  static std::string text(int32_t id) { return FLocalizeString::Instance()->GetText(id); }
  template <class... Args>
  static std::string text(int32_t id, const Args&... args) {
    return FLocalizeString::Instance()->GetText(id, args...);
  }
  // A screen on its way out can still be active, so bClose() decides as well.
  bool isOpen(const char* name) const {
    const FComponent* screen = manager->GetActiveUI(name);
    return screen && !screen->bClose();
  }
  // What the player reads: the message, or else the toast. Closes it.
  std::string told() {
    std::string shown;
    if (isOpen("MessagePopup"))
      shown = manager->GetUI<UIMessagePopup>("MessagePopup")->kText->text();
    else if (isOpen("MessageToastPopup"))
      shown = manager->GetUI<UIMessageToastPopup>("MessageToastPopup")->kTextLabel->text();
    // Both are closed whichever was read, so that the next call reports only what came after this
    // one.
    MessagePopup::ClosePopup();
    manager->HideUI("MessageToastPopup", false);
    return shown;
  }
  // Types into the screen's fields, from the first to the last, and presses its button.
  void fill(const char* name, const std::vector<std::string>& texts, std::string_view operation) {
    FComponent& screen = show<FComponent>(name);
    const auto inputs = screen.object()->getAllInChildren<TextInput>();
    ASSERT_EQ(inputs.size(), texts.size()) << name;
    for (size_t i = 0; i < texts.size(); ++i) inputs[i]->set(texts[i]);
    // The handler is looked up by name in the screen's class, which lets one helper press the
    // buttons of different screens; it runs before fill() returns.
    screen.classInfo().operation(operation)->bind(screen, {})();
  }

  Services& services() { return static_cast<Services&>(SignIn::Instance()); }
  Pages& pages() { return static_cast<Pages&>(WebView::Instance()); }
  FManager* manager = nullptr;
};

// Runs the screens through texts that fail a check and some that pass. A failing text must give
// its message and send nothing; a passing one sends a request, or in ServerIDPopup asks a question
// first.
TEST_F(AccountScreens, OnlySoundTextsLeaveTheirScreen) {
  store().UserData->PasswordSet = true;  // a hint stands in the field then, which is no password
  const std::string length = "6~14";
  const auto wrong = [&](const std::string& what, const auto& right) { return text(3091, what, right); };
  const std::string empty = text(3093), character = text(3094), password = wrong(text(905), length);
  struct Case {
    const char* screen;
    std::vector<std::string> typed;
    std::string told;
    std::string sent;
  };
  // The lengths sit at the edges: five5 has 5 characters and fifteen15fiftee 15, just outside 6 to
  // 14, and ABCD1234 has 8 where 9 are needed. ABCD 2345 has the right length, so only its space
  // is wrong. An empty password is told its length, whereas an empty code is told that it is
  // empty. In the question the 7 characters of secret1 show as 7 stars.
  const std::vector<Case> cases = {
      {"AccountGetCodePopup", {""}, password, ""},
      {"AccountGetCodePopup", {"secret 1"}, text(3092, text(905)), ""},
      {"AccountGetCodePopup", {"secret1"}, "", "ReqAccountSetPassword str=secret1"},
      {"AccountCodePopup", {"", "secret1"}, empty, ""},
      {"AccountCodePopup", {"ABCD1234", "secret1"}, wrong(text(904), 9), ""},
      {"AccountCodePopup", {"ABCD12345", "five5"}, password, ""},
      {"AccountCodePopup", {"ABCD12345", "fifteen15fiftee"}, password, ""},
      {"AccountCodePopup", {"ABCD 2345", "secret1"}, character, ""},
      {"ServerIDPopup", {"Duskwick", "secret1", ""}, empty, ""},
      {"ServerIDPopup", {"Dusk", "secret1", "other"}, wrong("ID", length), ""},
      {"ServerIDPopup", {"Duskwick", "secret1", "other"}, password, ""},
      {"ServerIDPopup", {"Duskwick", "secret1", "secret 2"}, character, ""},
      {"ServerIDPopup", {"Duskwick", "secret1", "secret2"}, text(6014), ""},
      {"ServerIDPopup", {"Duskwick", "secret1", "secret1"}, text(6015, "Duskwick", "*******"), ""},
      {"ServerIDTitlePopup", {"Dusk", "four"}, wrong("ID", length), ""},
      {"ServerIDTitlePopup", {"Duskwick", "secret!"}, character, ""},
      {"ServerIDTitlePopup", {"Duskwick", "secret1"}, "", "ReqRelocateUserComplate"},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.screen + (" " + c.typed.back()));
    sent.clear();
    const bool isCode = std::string_view(c.screen) == "AccountGetCodePopup";
    fill(c.screen, c.typed,
         isCode                                             ? "OnClick_ApplyBtn"
         : std::string_view(c.screen) == "AccountCodePopup" ? "OnClick_LoadBtn"
                                                            : "OnClick_Apply");
    EXPECT_EQ(told(), c.told);
    // Compares only the beginning, as a request may go on after it. For an expected "" this holds
    // whatever was sent, so the next check is what proves that nothing was.
    EXPECT_EQ(sent.substr(0, c.sent.size()), c.sent);
    EXPECT_EQ(sent.empty(), c.sent.empty()) << sent;
    NetSession::Instance()->ClearProtocolData();
    manager->HideUI(c.screen, false);
  }

  // With 3 of 3 used up the screen refuses before it looks at the texts: Dusk is too short, yet
  // the message is not the one about its length.
  store().ServerMigrationCountOnWeek = row(table->ServerMergeSets, 1).MaxCount = 3;
  fill("ServerIDPopup", {"Dusk", "secret1", "secret1"}, "OnClick_Apply");
  EXPECT_EQ(told(), text(6022));
}

// Plays three ends of such a request: an answer in time, none within the limit, and no server to
// ask.
TEST_F(AccountScreens, AnAccountIsTakenOverInTimeOrNotAtAll) {
  const auto ask = [this] {
    sent.clear();
    events.clear();
    fill("AccountCodePopup", {"ABCD12345", "secret1"}, "OnClick_LoadBtn");
  };
  const auto answer = [this] {
    auto user = std::make_shared<PktInfoUserInfoFromLinkAck>();
    user->uuid_ = 7000000001;
    RecvAckGetUserInfoFromAccountLink(user);
  };
  // The limit is 2 and the waits below last 2.1 seconds, just past it. After an answer in time,
  // such a wait shows that the limit no longer counts.
  config->NetTimeOutSend = 2;

  ask();
  EXPECT_TRUE(sent.starts_with("ReqGetUserInfoFromAccountLink linkID={str=ABCD12345} password={str=secret1}"))
      << sent;
  settings::setText("LobbyBGWithScreenShot", "mine");
  answer();
  EXPECT_EQ(settings::getText("User_AccountUUID"), "7000000001");
  EXPECT_FALSE(settings::has("LobbyBGWithScreenShot"));
  EXPECT_FALSE(isOpen("AccountCodePopup"));
  wait(2.1f);
  EXPECT_EQ(told(), "") << "the time-out went on";

  ask();
  wait(2.1f);
  EXPECT_EQ(told(), text(110050));
  EXPECT_FALSE(isOpen("AccountCodePopup"));
  // The screen is opened again without a new request, so an answer to the old one must leave it
  // open.
  show<FComponent>("AccountCodePopup");
  answer();
  EXPECT_TRUE(isOpen("AccountCodePopup")) << "a late answer belongs to nobody";

  store().netFlag = false;
  ask();
  EXPECT_EQ(told(), text(1032017)) << "without a server nobody could answer";
  EXPECT_EQ(sent, "");
}

// Checks what the sign-in buttons ask for in two editions, when the service gives no id, and when
// its account is already linked. That link shows once the server's list has come and the screens
// are renewed.
TEST_F(AccountScreens, ServicesAreLinkedOnceAndWhereTheyExist) {
  auto& popup = show<UIAccountDateConnectPopup>("AccountDateConnectPopup");
  const auto press = [&](void (UISignInPopup::*button)()) {
    sent.clear();
    (popup.*button)();
    const std::string asked = sent;
    NetSession::Instance()->ClearProtocolData();
    return asked;
  };
  const std::string link = "ReqAddLinkAccountAuth linkID={str=outside7} type=";
  EXPECT_EQ(press(&UISignInPopup::OnClick_AOSBtn), link + "10");
  // The Global edition has the social service, type 13, but no blog; in Japan it is the other way
  // round, with the blog as type 12.
  EXPECT_EQ(press(&UISignInPopup::OnClick_BlogBtn), "");
  EXPECT_EQ(press(&UISignInPopup::OnClick_SocialBtn), link + "13");
  edition(eServiceType::Japan);
  EXPECT_EQ(press(&UISignInPopup::OnClick_BlogBtn), link + "12");
  EXPECT_EQ(press(&UISignInPopup::OnClick_SocialBtn), "");
  edition(eServiceType::Global);

  services().id.reset();
  EXPECT_EQ(press(&UISignInPopup::OnClick_MessengerBtn), "");
  EXPECT_EQ(told(), text(3090, text(315)));
  services().id = "outside7";

  auto& screen = show<UIAccountLinkingPopup>("AccountLinkingPopup");
  NetSession::Instance()->ClearProtocolData();
  const auto isOpenReward = [&] { return screen.LinkRewardEnableSpr->object()->activeSelf(); };
  EXPECT_FALSE(isOpenReward());
  popup.OnClick_MessengerBtn();
  RecvAckAddLinkAccountAuth(std::make_shared<PktInfoAccountLinkInfo>());
  EXPECT_EQ(told(), text(3095, text(315)));
  auto links = std::make_shared<PktInfoAccountLinkList>();
  links->infos_.emplace_back().type_ = eAccountType::LINE;
  RecvAckLinkAccountList(links);
  EXPECT_EQ(screens, "renew AccountLinkingPopup ");
  screen.Renewal(true);
  EXPECT_TRUE(isOpenReward());
  popup.Renewal(true);
  EXPECT_EQ(popup.kGlobalStates.kMessenger->text(), text(1036));
  // The count shows that a linked service isn't even asked, which the empty request alone wouldn't
  // tell.
  const int32_t before = services().asked;
  EXPECT_EQ(press(&UISignInPopup::OnClick_MessengerBtn), "");
  EXPECT_EQ(services().asked, before);
}

// The reward has two conditions, met here one after the other: a password must be set, and the
// reward must not have been claimed yet. The second part answers the reset question with yes and
// finds the stored account gone.
TEST_F(AccountScreens, RewardsAreClaimedOnceAndTheDeviceForgetsEverything) {
  auto& screen = show<UIAccountLinkingPopup>("AccountLinkingPopup");
  NetSession::Instance()->ClearProtocolData();
  sent.clear();
  screen.OnClick_CodeReward();
  EXPECT_EQ(sent, "");
  store().UserData->PasswordSet = true;
  screen.OnClick_CodeReward();
  EXPECT_EQ(sent, "ReqAccountCodeReward");
  RecvAckAccountCodeReward(std::make_shared<PktInfoGoods>());
  EXPECT_EQ(screen.CodeRewardLabel->text(), text(1685));
  sent.clear();
  screen.OnClick_CodeReward();
  EXPECT_EQ(sent, "");

  settings::setText("User_AccountUUID", "5");
  store().UserData->AccountCode = "ABCD12345";
  screen.OnClick_InitBtn();
  auto* question = manager->GetUI<UIMessagePopup>("MessagePopup");
  EXPECT_EQ(question->kText->text(), text(3088));
  question->OnClickYes();
  EXPECT_FALSE(settings::has("User_AccountUUID"));
  EXPECT_EQ(store().UserData->AccountCode, "");
}

// Walks through both steps of a move, with the server played by hand: after its count of 0 the ID
// screen follows, and after its answer to the registration that screen can be closed.
TEST_F(AccountScreens, AMoveIsAgreedToThenRegistered) {
  edition(eServiceType::Japan);
  show<UIServerAgreePopup>("ServerAgreePopup").OnClick_Agree();
  RecvAckGetTotlaRelocateCntToNotComplete(0);
  wait(0.6f);
  EXPECT_FALSE(isOpen("ServerAgreePopup"));
  EXPECT_EQ(pages().told, "") << "it was closed before the page came";
  EXPECT_TRUE(isOpen("ServerIDPopup"));

  sent.clear();
  fill("ServerIDPopup", {"Duskwick", "secret1", "secret1"}, "OnClick_Apply");
  // One box serves twice: first it asks whether to register, where yes sends the request, then it
  // brings the result, where OK closes the screen.
  auto* message = manager->GetUI<UIMessagePopup>("MessagePopup");
  EXPECT_EQ(sent, "");
  message->OnClickYes();
  EXPECT_EQ(sent, "ReqRelocateUserInfoSet id={str=Duskwick} pw={str=secret1}");
  wait(0.5f);
  RecvAckRelocateUserInfoSet(std::make_shared<PktInfoRelocateUser>());
  EXPECT_EQ(message->kText->text(), text(6005));
  message->OnClickOK();
  EXPECT_FALSE(isOpen("ServerIDPopup"));
}

// A page opens some time after its popup, and the two must end together: closing the popup early
// means that no page comes, and a page that closes takes the popup with it.
TEST_F(AccountScreens, AWebPageEndsWithItsPopup) {
  // The frame expected below follows from this size: 1280 less 50 on each side is 1180, and 720
  // less 150 at one end and 50 at the other is 520.
  AppMgr::Instance()->DeviceWidth = 1280;
  AppMgr::Instance()->DeviceHeight = 720;
  const auto open = [this] {
    pages().told.clear();
    GameSupport::OpenWebView("News", "https://news.example");
    frame();
    return manager->GetUI<UIWebViewPopup>("WebViewPopup");
  };
  open()->OnClickClose();
  wait(1);
  EXPECT_EQ(pages().told, "");

  UIWebViewPopup* popup = open();
  EXPECT_EQ(popup->kTitleLabel->text(), "News");
  wait(0.6f);
  EXPECT_EQ(pages().told, "https://news.example 50,150 1180x520 ");
  EXPECT_FALSE(popup->IsBackButton());
  pages().closeAsked();
  wait(1);
  EXPECT_FALSE(isOpen("WebViewPopup"));

  // In Japan the notice of the move comes behind the first page, once its publisher has given an address.
  edition(eServiceType::Japan);
  AppMgr::Instance()->AddContentFlag(eContentType::SERVER_RELOCATE);
  // Nothing follows the first page yet, since the notice has no address so far.
  open()->OnClickClose();
  wait(1);
  EXPECT_FALSE(isOpen("WebViewPopup"));
  GameSupport::OpenWebView_ServerRelocate("Moving", "https://move.example");
  EXPECT_EQ(popup->kTitleLabel->text(), "Moving");
  popup->OnClickClose();
  wait(1);
  GameSupport::OpenWebView_ServerRelocate("Moving", "https://move.example");
  EXPECT_FALSE(isOpen("WebViewPopup")) << "once";
}

// Sends texts through the input popup, which refuses the old text, an empty one, one beyond 10
// characters and one with a listed word. An accepted text is fetched by the callback, which closes
// the popup as well.
TEST_F(AccountScreens, ATypedTextIsNewShortAndClean) {
  BundleWriter words;
  // The one listed word is gm, so big gmail is refused for holding it, while g m with a space
  // passes.
  words.add("table", "CommandCheckList",
            storedTable<CommandCheckListTable>(R"({"Keywords": [{"keyword": "gm"}]})"), false);
  assets::open("system", Bundle::openBytes(words.bytes()));
  std::string accepted;
  const auto type = [&](const std::string& typed) {
    accepted.clear();
    // The limit is 10, and the field takes 5 more: 11 characters stay in it and bring the message
    // about the length, while 20 are cut to 15. The callback refers to accepted, which therefore
    // has to outlive the popup.
    InputFieldPopup::Show("Name", "", "Velsa", 10, 5, false, Callback<void()>::unowned([&accepted] {
                            accepted = InputFieldPopup::GetInputTextWithClose();
                          }));
    auto* popup = manager->GetUI<UIInputFieldPopup>("InputFieldPopup");
    popup->kInputField->set(typed);
    popup->OnClickOKBtn();
    return told();
  };
  EXPECT_EQ(type("Velsa"), text(3096));
  EXPECT_EQ(type(""), text(3093));
  EXPECT_EQ(type("12345678901"), text(3091, "Name", 10));
  EXPECT_EQ(InputFieldPopup::GetInputText(), "12345678901");
  type("12345678901234567890");
  EXPECT_EQ(InputFieldPopup::GetInputText(), "123456789012345");
  EXPECT_EQ(type("big gmail"), text(3141, "Name", 10));
  EXPECT_EQ(accepted, "");
  EXPECT_EQ(type("g m"), "");
  EXPECT_EQ(accepted, "g m");
  EXPECT_FALSE(isOpen("InputFieldPopup"));
  assets::close("system");
}

}  // namespace
