// What mails say, and rewards that follow each other.

#include "lobby/inventory/mail/UIMailBoxPopup.h"
#include "lobby/inventory/rewards/UIRewardListPopup.h"
#include "support/lobby_fixture.h"
#include "support/texts.h"

namespace {

class Mails : public LobbyTest {};

TEST_F(Mails, TellWhyTheyCame) {
  // Two of these texts have no use for the value: 10103 carries no placeholder, so the 5 of a
  // weekly mail never shows, and 2001 is reached only through its own number.
  const OpenTexts texts(std::vector<std::pair<int32_t, const char*>>{
      {10101, "rank {0}"}, {10103, "weekly"}, {10115, "chapter {0}"}, {2001, "news"}, {1261, "{0}"}});
  const auto table = std::make_shared<::GameTable>();
  table->Stages.fill({{.ID = 7, .StageType = 1, .Chapter = 3}, {.ID = 8, .StageType = 2, .Chapter = 4}});
  account().GameTable = table;
  openTemplates({R"({"name": "Row", "components": [{"class": "UIMailListSlot", "ktextLabel": "Text"}],
                     "children": [{"name": "Text", "components": [{"class": "Label"}]}]})"});
  auto* row = place("Row")->get<UIMailListSlot>();
  using enum eMailType;
  // StoryPass_N takes its value as the ID of a stage: "7" finds chapter 3 and text 10115 makes
  // "chapter 3" of it, while stage 8, of another StageType, and a value that is no number give an
  // empty line. A Message is not a format, so its {0} stays. StringNumber looks up a text and
  // falls back to the raw value.
  const std::tuple<eMailType, const char*, const char*> cases[] = {
      {Rank, "12", "rank 12"},         {Weekly, "5", "weekly"},
      {StoryPass_N, "7", "chapter 3"}, {StoryPass_N, "8", ""},
      {StoryPass_N, "nonsense", ""},   {Message, "Hello {0}", "Hello {0}"},
      {StringNumber, "2001", "news"},  {StringNumber, "no number", "no number"}};
  for (const auto& [type, value, text] : cases) {
    MailData mail;
    mail.MailType = type;
    mail.MailTypeValue = value;
    row->UpdateSlot(mail);
    EXPECT_EQ(row->ktextLabel->text(), text) << value;
  }
}

// Asks for the next rewards when the first have been seen.
class Giver : public Component {
  CLASS(Giver, Component)
  UIRewardListPopup* popup = nullptr;
  int left = 1, calls = 0;
  void OnSeen() {
    ++calls;
    // Calls InitPopup from inside the callback of the same popup, while that popup is closing.
    // With left at 1 the first call asks for more and the second, finding 0, does not.
    if (left-- > 0) popup->InitPopup("", "", {std::make_shared<RewardData>(1, 0, 5)}, {this, &Giver::OnSeen});
  }
};
REGISTER_CLASS(Giver)

TEST_F(Mails, RewardsStayOpenWhileThereAreMore) {
  openTemplates(
      {R"({"name": "RewardListPopup", "components": [{"class": "UIRewardListPopup", "Type": "Popup"}]})"});
  auto* popup = place("RewardListPopup")->get<UIRewardListPopup>();
  auto* giver = popup->object()->add<Giver>();
  giver->popup = popup;
  popup->InitPopup("", "", {std::make_shared<RewardData>(1, 0, 5)}, {giver, &Giver::OnSeen});
  // The first close runs OnSeen, which fills the popup anew, so it has to stay shown. Only the
  // second close may hide it.
  popup->OnClickClose();
  EXPECT_TRUE(popup->isShown());
  popup->OnClickClose();
  EXPECT_FALSE(popup->isShown());
  EXPECT_EQ(giver->calls, 2);
}

}  // namespace
