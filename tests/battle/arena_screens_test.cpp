/*
 * Checks the arena's battle widgets and its result popup by themselves, with no fight running. A
 * test makes bare parts, hangs them into a widget's public fields, puts limits into the settings,
 * calls a show or init method, and reads back texts, fills and active flags. Widgets keep state
 * between calls, so the order inside a test matters: a later expectation often proves that an
 * earlier picture was replaced.
 */
#include "battle/hud/arena/ArenaTeamInfo.h"
#include "battle/hud/arena/CheerButton.h"
#include "battle/hud/arena/UIArenaResultPopup.h"
#include "state/GameInfo.h"
#include "support/fight_fixture.h"
#include "support/texts.h"

namespace {

class ArenaScreens : public FightTest {
 protected:
  template <class T>
  static T* part(const char* name) {
    return create(name)->add<T>();
  }
};

TEST_F(ArenaScreens, CheersWaitForAFullGauge) {
  battle->CheerMaxGauge = 1000;
  battle->CheerRegenGauge = 10;
  auto* cheer = part<CheerButton>("Cheer");
  cheer->SprCheer = part<Sprite>("Flame");
  cheer->SprCheerGauge = part<Sprite>("Gauge");
  cheer->LbCheerGauge = part<Label>("Share");
  cheer->EffCheer = create("Ready");
  cheer->InitCheer();
  // Ten seconds in 500 steps make a step 0.02 seconds long. The argument isn't a time but
  // stretches the ten seconds of CheerRegenGauge to 15, so 500 steps fill 666 of 1000, and the
  // share is cut down to 66%, not rounded.
  const auto pass = [cheer](int32_t steps) {
    for (int32_t i = 0; i < steps; ++i) cheer->Step(0.5f);  // badges make it half as long again
  };
  pass(500);
  EXPECT_EQ(cheer->LbCheerGauge->text(), "66%") << "of 15 seconds, 10 have passed";
  EXPECT_FLOAT_EQ(cheer->SprCheer->alpha(), 0.3f);
  // 666 and 400 exceed the maximum of 1000, yet IsFull doesn't change with Add. The next Step
  // notices it, and the one after that swaps the percentage for the ready effect.
  cheer->Add(400);
  EXPECT_FALSE(cheer->IsFull());
  pass(1);
  EXPECT_TRUE(cheer->IsFull());
  EXPECT_EQ(cheer->LbCheerGauge->text(), "100%");
  EXPECT_FALSE(cheer->EffCheer->activeSelf());
  pass(1);
  EXPECT_EQ(cheer->LbCheerGauge->text(), "");
  EXPECT_TRUE(cheer->EffCheer->activeSelf());
  EXPECT_FLOAT_EQ(cheer->SprCheer->alpha(), 1);
}

TEST_F(ArenaScreens, ASideShowsWhoFightsAndHowItGoes) {
  battle->USUseSP = 1000;
  battle->DangerHpRatio = 0.4f;
  auto* side = part<ArenaTeamInfo>("Side");
  side->LbHp = part<Label>("Life");
  side->SprHpDanger = create("Danger");
  side->EffMaxSp = create("Full");
  for (int32_t i = 0; i < 5; ++i) {
    auto* bubble = part<UIPlayerSpBubble>("Bubble");
    bubble->sprNormal = part<Sprite>("Fill");
    side->SpBubbles.push_back(bubble);
  }
  for (int32_t i = 0; i < 3; ++i)
    side->CharInfos.push_back({.PlaceObj = create("Place"),
                               .UserCharSlot = part<CharacterFace>("Face"),
                               .BgObj = create("Back"),
                               .DefeatObj = create("Fallen"),
                               .SelectObj = create("Fights")});
  auto *fallen = part<Player>("Fallen"), *fighter = part<Player>("Fighter");
  fighter->maxHp = 250;
  // 99.7 of 250 is 0.399, just below the danger ratio of 0.4, and is written as 99 without
  // rounding up. Later 101 of 250 gives 0.404, just above it.
  fighter->curHp = 99.7f;
  fighter->curSp = 450;
  side->SetTeam({fallen, fighter, nullptr}, 1, 1);
  EXPECT_EQ(side->LbHp->text(), "99/250");
  EXPECT_TRUE(side->SprHpDanger->activeSelf());
  const auto& places = side->CharInfos;
  const auto sizeOf = [&](size_t i) { return places[i].UserCharSlot->object()->scale().x; };
  EXPECT_TRUE(places[0].DefeatObj->activeSelf());
  EXPECT_FALSE(places[1].DefeatObj->activeSelf());
  EXPECT_TRUE(places[1].SelectObj->activeSelf());
  EXPECT_GT(sizeOf(1), sizeOf(0));
  EXPECT_FALSE(places[2].PlaceObj->activeSelf()) << "nobody";
  EXPECT_GT(places[0].BgObj->position().x, 0) << "who waits leans to the edge";

  const auto points = [&] {
    std::string text;
    for (const auto& bubble : side->SpBubbles) text += fillIn("{0:0.##} ", bubble->sprNormal->fill());
    return text;
  };
  // Five bubbles share the 1000 points of USUseSP, 200 apiece: 450 fills two of them and a quarter
  // of the third (50 of 200).
  EXPECT_EQ(points(), "1 1 0.25 0 0 ");
  fighter->curSp = 1100;
  side->ShowSpentSp(*fighter);
  EXPECT_EQ(points(), "0 0 0 0 0 ") << "dark until more comes in";
  EXPECT_TRUE(side->EffMaxSp->activeSelf());
  side->ShowSp(*fighter);
  EXPECT_EQ(points(), "1 1 1 1 1 ");
  fighter->curHp = 101;
  side->ShowHp(*fighter);
  EXPECT_FALSE(side->SprHpDanger->activeSelf());
}

TEST_F(ArenaScreens, ANewSkillTakesThePlaceOfTheOneBefore) {
  auto* ribbon = part<ArenaSkillName>("Skill");
  ribbon->AniSkillName = part<ClipPlayer>("Ribbon");
  ribbon->LbSkillName = part<Label>("Name");
  ribbon->LbCharSkillName = part<Label>("CharName");
  ribbon->Show("Anchor drop", eSkillNameType::Weapon);
  play(0.7f);
  ribbon->Show("High tide", eSkillNameType::Character);
  EXPECT_FALSE(ribbon->LbSkillName->object()->activeSelf());
  EXPECT_EQ(ribbon->LbCharSkillName->text(), "High tide");
  // By the end of this wait 1.4 seconds have passed since the first name but 0.7 since the second.
  // A timer left over from the first Show would have closed the ribbon at 1.0.
  play(0.7f);
  EXPECT_TRUE(ribbon->AniSkillName->object()->activeSelf()) << "it has its whole second";
  play(0.5f);
  EXPECT_FALSE(ribbon->AniSkillName->object()->activeSelf());
}

TEST_F(ArenaScreens, TheResultTellsWhatAMatchChanged) {
  const OpenTexts texts({{222, "white {0}"}, {224, "green {0}"}, {225, "red {0}"}});
  destroy(world->object());
  auto* match = part<WorldPVP>("Arena");
  auto* popup = part<UIArenaResultPopup>("ArenaResultPopup");
  UIArenaResultPopup::sResultInfo& layout = popup->ResultSuccess;
  layout.LbGrade = part<Label>("Score");
  layout.LbGradeAdd = part<Label>("ScoreAdd");
  layout.LbCoinAdd = part<Label>("CoinAdd");
  layout.TexRender = {part<Picture>("Hero")};
  match->Result = 1;
  const struct {
    int64_t change;
    const char *score, *coins;
  } cases[] = {
      {1500, "green +1,500", "green +1500"}, {-20, "red -20", "red -20"}, {0, "white +0", "white +0"}};
  for (const auto& [change, score, coins] : cases) {
    // The same labels are filled again, so each case must overwrite the one before. Scores get a
    // thousands separator and coins don't. Zero takes a plus sign and the neutral text 222.
    match->AddGrade = match->AddCoin = change;
    popup->InitComponent();
    EXPECT_EQ(layout.LbGradeAdd->text(), score);
    EXPECT_EQ(layout.LbCoinAdd->text(), coins);
  }
  EXPECT_FALSE(layout.TexRender[0]->object()->activeSelf()) << "nobody stood there";

  layout.LbCoinAdd->setText("");
  match->IsFriendPVP = true;
  popup->InitComponent();
  EXPECT_EQ(layout.LbCoinAdd->text(), "") << "friends fight for nothing";
}

TEST_F(ArenaScreens, ASeriesShowsMatchesUntilItIsDecided) {
  config->ArenaPromotionCnt = 3;
  destroy(world->object());
  part<WorldPVP>("Arena")->PromoteState = WorldPVP::ePromoteState::Testing;
  auto* popup = part<UIArenaResultPopup>("ArenaResultPopup");
  auto& marks = popup->ResultPromotion.SprResultIcon;
  for (int32_t i = 0; i < 3; ++i) marks.push_back(part<Sprite>("Match"));
  // Bit 0 is the first match. A mark's sprite name ends in 1 for a win and 2 for a loss; a hidden
  // mark reads as '-'. With 0b011 two wins out of three decide the series, so the third stays
  // hidden although nothing remains; with 0b100 two losses at the start don't hide the third.
  const struct {
    int32_t remaining, won;  // matches, and a bit for each that was won
    const char* shown;
  } cases[] = {{0, 0b001, "122"}, {0, 0b011, "11-"}, {0, 0b100, "221"}, {2, 0b001, "1--"}};
  for (const auto& [remaining, won, shown] : cases) {
    store().UserBattleData->Now_PromotionRemainCnt = remaining;
    store().UserBattleData->Now_PromotionWinCnt = won;
    popup->InitComponent();
    std::string seen;
    for (const auto& mark : marks) seen += mark->object()->activeSelf() ? mark->spriteName().back() : '-';
    EXPECT_EQ(seen, shown);
  }
}

}  // namespace
