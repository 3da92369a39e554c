/*
 * Tests how texts, fonts, labels and atlas names follow the current language. The language is read
 * when the FLocalizeString singleton is made, so tests release it after changing the stored number
 * or the device's locale; InitLocalize switches a living one. Labels then need OnLocalize to take
 * over the new text and size, which the label test calls itself.
 */
#include <filesystem>

#include "core/AppMgr.h"
#include "core/FLocalizeAtlas.h"
#include "core/FLocalizeText.h"
#include "core/StringTable.h"
#include "engine/asset/assets.h"
#include "engine/store/settings.h"
#include "engine/ui/font.h"
#include "support/screen_fixture.h"
#include "support/stored_table.h"

namespace {

class Texts : public ScreenTest {
 protected:
  static void openTable(std::string_view rows) {
    BundleWriter writer;
    writer.add("table", "String", storedTable<StringTable>(fillIn(R"({"Strings": [{0}]})", rows)), false);
    assets::open("system", Bundle::openBytes(writer.bytes()));
  }
  // ID 1 occurs twice, and the first row is the one that counts; ID 5 has English text only.
  static constexpr const char* kRows =
      R"({"ID": 1, "Text_KOR": "확인", "Text_JPN": "はい", "Text_ENG": "OK", "Text_CHS": "确定", "Text_CHT": "確定",
          "Text_ESP": "Aceptar"}, {"ID": 1, "Text_ENG": "twice"}, {"ID": 5, "Text_ENG": "{0} of {1}"})";
};

TEST_F(Texts, ComeInTheStoredLanguage) {
  EXPECT_EQ(FLocalizeString::Instance()->GetText(1), "") << "no table yet";
  openTable(kRows);
  // 17 is no known language and falls back to English.
  const std::pair<int32_t, const char*> cases[] = {{0, "확인"}, {1, "はい"},    {2, "OK"}, {3, "确定"},
                                                   {4, "確定"}, {5, "Aceptar"}, {17, "OK"}};
  for (const auto& [stored, expected] : cases) {
    settings::setInt("LANGUAGE", stored);
    FLocalizeString::Release();
    EXPECT_EQ(FLocalizeString::Instance()->GetText(eTEXTID::OK), expected) << stored;
  }
  FLocalizeString* texts = FLocalizeString::Instance();
  texts->InitLocalize(eLANGUAGE::ESP);
  EXPECT_EQ(fillIn("{0:#,##0.0}", 1234.5), "1.234,5");
  texts->InitLocalize(eLANGUAGE::ENG);
  EXPECT_EQ(texts->GetText(5, 3, "4"), "3 of 4");
  // A placeholder without an argument stays in the text, while a missing ID gives an empty one.
  EXPECT_EQ(texts->GetText(5, 3), "3 of {1}");
  EXPECT_EQ(texts->GetText(6, 3), "");
  // InitLocalize changes the running language without storing it, so the 17 from the loop remains
  // until SaveLanguage.
  EXPECT_EQ(settings::getInt("LANGUAGE"), 17);
  texts->SaveLanguage();
  EXPECT_EQ(settings::getInt("LANGUAGE"), 2);
}

TEST_F(Texts, WhatCodeWritesHasTheTypefaceOfTheLanguage) {
  const auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
  assets::close("builtin");
  ASSERT_TRUE(assets::openBuiltIn(folder / "content/builtin"));
  for (const eLANGUAGE language : {eLANGUAGE::KOR, eLANGUAGE::CHS, eLANGUAGE::ENG}) {
    FLocalizeString::Instance()->InitLocalize(language);
    ASSERT_TRUE(Font::standard());
    EXPECT_EQ(Font::standard()->name, enumMember(language));
  }
  // The standard font outlives this test, so it is taken back for those that follow.
  Font::setStandard(nullptr);
}

TEST_F(Texts, StartInTheLanguageOfTheDevice) {
  struct Case {
    const char *system, *service;
    eLANGUAGE expected;
  };
  // A known device language wins over the service: Korean stays Korean in Japan. French is not
  // offered, so there the service decides between English and Japanese.
  const Case cases[] = {{"zh_TW.UTF-8", "Global", eLANGUAGE::CHT},
                        {"zh_CN.UTF-8", "Japan", eLANGUAGE::CHS},
                        {"ko_KR.UTF-8", "Japan", eLANGUAGE::KOR},
                        {"fr_FR.UTF-8", "Global", eLANGUAGE::ENG},
                        {"fr_FR.UTF-8", "Japan", eLANGUAGE::JPN}};
  const char* set = std::getenv("LANG");
  // Copied, because setenv may invalidate the text that getenv points to.
  const std::string before = set ? set : "";
  for (const Case& c : cases) {
    // A stored language or a living singleton from the previous case would hide the device's
    // language, so both go first.
    Lifecycle::reset();
    settings::eraseAll();
    FLocalizeString::Release();
    GameTest::configure(fillIn(R"({"m_ServiceType": "{0}"})", c.service));
    setenv("LANG", c.system, 1);
    FLocalizeString::Instance();
    EXPECT_EQ(FLocalizeString::Language(), c.expected) << c.system << c.service;
    EXPECT_EQ(settings::getInt("LANGUAGE", -1), toNumber(c.expected));
  }
  set ? setenv("LANG", before.c_str(), 1) : unsetenv("LANG");
}

TEST_F(Texts, OfLabelsFollowTheLanguageWithTheirSize) {
  // Size changes are listed by language number: Japanese is 1 and gets 20 - 2 = 18; English is 2,
  // past the end of the list, and keeps 20.
  GameTest::configure(R"({"m_resLoadType": "Resources", "m_listLocalizeFontSize": [0, -2]})");
  openTable(kRows);
  openTemplates({R"({"name": "Labels", "children": [
      {"name": "Fixed", "components": [{"class": "Label", "fontSize": 20}, {"class": "FLocalizeLabel", "Key": 1}]},
      {"name": "Own", "components": [{"class": "Label", "fontSize": 20, "text": "Mine"}, {"class": "FLocalizeLabel"}]},
      {"name": "Late", "components": [{"class": "Label", "fontSize": 20},
                                      {"class": "FLocalizeLabel", "Key": 5, "IsInfiniteFind": true}]},
      {"name": "Set", "components": [{"class": "Label", "fontSize": 20}, {"class": "FLocalizeText"}]}]})"});
  settings::setInt("LANGUAGE", 1);
  const SceneObject* labels = place("Labels");
  const auto look = [labels](const char* name) {
    const Label* label = labels->child(name)->get<Label>();
    return fillIn("{0} {1}", label->text(), label->fontSize());
  };
  const auto localize = [labels](eLANGUAGE language) {
    FLocalizeString::Instance()->InitLocalize(language);
    for (FLocalizeLabel* label : labels->getAllInChildren<FLocalizeLabel>()) label->OnLocalize();
  };
  frame();
  EXPECT_EQ(look("Fixed"), "はい 18");
  EXPECT_EQ(look("Own"), "Mine 18");
  // Row 5 has no Japanese text, so the label stays empty and its size is not yet changed.
  EXPECT_EQ(look("Late"), " 20");
  localize(eLANGUAGE::JPN);
  EXPECT_EQ(look("Fixed"), "はい 18") << "the size is taken off once";
  localize(eLANGUAGE::ENG);
  EXPECT_EQ(look("Fixed"), "OK 20") << "a language without a size of its own";

  Label* set = labels->child("Set")->get<Label>();
  localize(eLANGUAGE::JPN);
  FLocalizeString::SetLabel(set, "{0}!", 7);
  EXPECT_EQ(look("Set"), "7! 18");
  FLocalizeString::SetLabel(set, eTEXTID::OK);
  EXPECT_EQ(look("Set"), "はい 18");
  // Counts characters; in UTF-8 the same text takes six bytes.
  EXPECT_EQ(set->get<FLocalizeText>()->GetTextLength(), 2);
  FLocalizeString::SetLabel(nullptr, "nobody");
}

TEST_F(Texts, InPicturesHaveAnAtlasForEachLanguage) {
  const auto name = [](const char* atlas, eLANGUAGE language) {
    FLocalizeString::Instance()->InitLocalize(language);
    return FLocalizeAtlas::VariantName(atlas);
  };
  // A language ending is replaced, or added where there is none; Japanese goes without one.
  EXPECT_EQ(name("Icon-Skill-JPN", eLANGUAGE::ENG), "Icon-Skill-ENG");
  EXPECT_EQ(name("Icon", eLANGUAGE::ENG), "Icon-ENG");
  EXPECT_EQ(name("Icon-Skill-ENG", eLANGUAGE::JPN), "Icon-Skill");
  EXPECT_EQ(name("Icon-Skill", eLANGUAGE::KOR), "Icon-Skill-KOR") << "back from the Japanese one";
}

}  // namespace
