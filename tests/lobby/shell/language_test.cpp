// The popup that changes the language: what the server hears of it.

#include <filesystem>

#include "engine/asset/assets.h"
#include "lobby/shell/UILanguageSeletePopup.h"
#include "requests/NetSession.h"
#include "support/requests_fixture.h"

namespace {

// The requests that go out are gathered as text in sent, so the test can tell silence from a
// message. It goes through three endings: no real change, a change that waits for the server's
// answer, and a change without a network.
TEST_F(RequestsTest, TheServerHearsOfAnotherLanguageWhenItsPopupCloses) {
  SceneObject* made = create("LanguageSeletePopup");
  FTab* tabs = create("Tabs", made)->add<FTab>();
  made->add<UILanguageSeletePopup>()->kLanguageTab = tabs;
  auto* popup = instantiate(made)->get<UILanguageSeletePopup>();
  FLocalizeString::Instance()->InitLocalize(eLANGUAGE::JPN);

  // Opens it, presses these languages and closes it again: gives what the server was told.
  const auto choose = [&](const std::vector<eLANGUAGE>& languages) {
    sent.clear();
    // Hidden first, so that showing it is a new opening even if the last round left it on.
    popup->SetUIActive(false, false);
    popup->SetUIActive(true, false);
    for (const eLANGUAGE language : languages) popup->kLanguageTab->OnClickTab(toNumber(language));
    popup->OnClickClose();
    // Keeps the name of the first request, up to the first space. Without a request the text stays
    // empty.
    return sent.substr(0, sent.find(' '));
  };
  const auto isOpen = [popup] { return popup->object()->activeSelf(); };

  EXPECT_EQ(choose({}), "");
  // The language is compared at closing, not at each press: from JPN to ENG and back to JPN is no
  // change.
  EXPECT_EQ(choose({eLANGUAGE::ENG, eLANGUAGE::JPN}), "");
  EXPECT_FALSE(isOpen());

  EXPECT_EQ(choose({eLANGUAGE::ENG}), "ReqUserSetCountryAndLangCode");
  EXPECT_TRUE(sent.ends_with("lang={str=ENG}")) << sent;
  // The popup stays until the answer is received, which is why closing has to be checked on both
  // sides of RecvProtocolData.
  EXPECT_TRUE(isOpen());
  NetSession::Instance()->RecvProtocolData();
  EXPECT_FALSE(isOpen());

  // Without the network nothing is sent, so there is no answer to wait for: the popup closes at
  // once and the language is already the new one.
  store().netFlag = false;
  EXPECT_EQ(choose({eLANGUAGE::ESP}), "");
  EXPECT_FALSE(isOpen());
  EXPECT_EQ(FLocalizeString::Language(), eLANGUAGE::ESP);
  // The language lives in a shared instance and would otherwise reach the tests that follow.
  FLocalizeString::Release();
}

// Loads the real popup from the content folder beside the test program, which it finds through
// /proc and not through the working directory. A language that is added without its own button
// makes the counts differ.
TEST_F(RequestsTest, ThePopupOffersEveryLanguage) {
  const auto content = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content";
  for (const char* name : {"builtin", "ui"}) assets::open(name, Bundle::open(content / name));
  const auto* popup =
      instantiate(assets::loadTemplate("ui", "LanguageSeletePopup"))->get<UILanguageSeletePopup>();
  EXPECT_EQ(popup->kLanguageTab->kBtnList.size(), kLanguageCount);
  assets::close("ui");
}

}  // namespace
