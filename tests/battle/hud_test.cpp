/*
 * Feeds the displays of a fight with values set by hand and reads back what they show: fill, text,
 * colour, alpha or whether an object is active. Gauges, icons and captions change with time, so
 * their tests take turns between calls and play(), while the hero gauge and the clock are updated
 * by direct calls. part() puts a component on an object of its own, and the tests do the wiring.
 */
#include "battle/hud/ScreenEffect.h"
#include "battle/hud/UIHPGaugeUnit.h"
#include "battle/hud/buff_icon_list.h"
#include "battle/hud/hero_gauge.h"
#include "battle/hud/skill_captions.h"
#include "battle/hud/stage_board.h"
#include "state/GameInfo.h"
#include "support/fight_fixture.h"

namespace {

class Hud : public FightTest {
 protected:
  template <class T>
  static T* part(const char* name) {
    return create(name)->add<T>();
  }
  static UIHPGaugeUnit* gauge() {
    auto* gauge = part<UIHPGaugeUnit>("Gauge");
    gauge->kGaugeSpr = part<Sprite>("Fill");
    gauge->kSubSpr = part<Sprite>("Lost");
    gauge->kAddSpr = part<Sprite>("Gained");
    gauge->kLabel = part<Label>("Text");
    // With 0.5 a run of the bars ends within the 0.6 s played after it. Crossing into a boss's
    // next bar takes two such runs.
    gauge->kDownSpeed = gauge->kUpSpeed = 0.5f;
    return gauge;
  }
};

TEST_F(Hud, GaugeRunsAfterWhatIsLost) {
  UIHPGaugeUnit* life = gauge();
  life->kMax = true;
  life->Set(200, 200);
  life->Sub(150);
  EXPECT_FLOAT_EQ(life->kGaugeSpr->fill(), 0.25f) << "at once";
  EXPECT_FLOAT_EQ(life->kSubSpr->fill(), 1);
  play(0.6f);
  EXPECT_FLOAT_EQ(life->kSubSpr->fill(), 0.25f);
  EXPECT_EQ(life->kLabel->text(), "50 / 200");
  life->Add(500);
  EXPECT_EQ(life->Now(), 200);
  EXPECT_FLOAT_EQ(life->kGaugeSpr->fill(), 0.25f) << "it grows into it";
  play(0.6f);
  EXPECT_FLOAT_EQ(life->kGaugeSpr->fill(), 1);

  // Floats of this size lie 128 apart, so a text taken from the moving float would miss the
  // number. It still fits into 32 signed bits.
  life->Set(2'000'000'011, 2'000'000'011);
  life->Sub(10);
  play(0.6f);
  EXPECT_EQ(life->kLabel->text(), "2000000001 / 2000000011") << "the exact value in the end";
}

TEST_F(Hud, GaugeOfABossIsAPileOfBars) {
  UIHPGaugeUnit* life = gauge();
  life->_accGaugeMax = 100;
  life->Set(500, 500);
  EXPECT_EQ(life->kLabel->text(), "x 5");
  life->Sub(50);
  EXPECT_FLOAT_EQ(life->kGaugeSpr->fill(), 0.5f);
  play(0.6f);
  life->Sub(20);
  play(0.6f);
  life->Sub(50);  // from 30 of one bar to 80 of the next
  EXPECT_FALSE(life->kGaugeSpr->object()->activeSelf()) << "this bar runs empty first";
  play(0.52f);
  EXPECT_TRUE(life->kGaugeSpr->object()->activeSelf());
  EXPECT_GT(life->kSubSpr->fill(), 0.8f) << "then the next one from its top";
  play(0.6f);
  EXPECT_FLOAT_EQ(life->kSubSpr->fill(), 0.8f);
  // 380 is left: three whole bars and 0.8 of a fourth, which counts too.
  EXPECT_EQ(life->kLabel->text(), "x 4");
}

TEST_F(Hud, HeroGaugeShowsPointsAndDanger) {
  auto* player = part<Player>("Hero");
  player->maxHp = 1000;
  player->curHp = 500;
  player->curSp = 450;
  auto* hero = part<HeroGauge>("HeroGauge");
  hero->m_playerHp = gauge();
  hero->kScreenEffect = part<ScreenEffect>("Effects");
  hero->kScreenEffect->dangerHp = create("Danger");
  hero->kScreenEffect->kDamage = create("Damage");
  hero->kScreenEffect->HideAll();
  for (int32_t i = 0; i < 5; ++i) {
    auto* bubble = part<UIPlayerSpBubble>("Bubble");
    bubble->sprNormal = part<Sprite>("Fill");
    hero->playerSpBubbles.push_back(bubble);
  }
  hero->SetPlayer(player);
  hero->onFrame();
  const auto fills = [&] {
    std::string text;
    for (const auto& bubble : hero->playerSpBubbles) text += fillIn("{0:0.##} ", bubble->sprNormal->fill());
    return text;
  };
  // A bubble stands for 200 points: 450 fills two and leaves 50 / 200 = 0.25 for the third. Five
  // hold 1000, so 1200 can't show more.
  EXPECT_EQ(fills(), "1 1 0.25 0 0 ");
  player->curSp = 0;
  hero->onFrame();
  EXPECT_EQ(fills(), "0 0 0 0 0 ");
  player->curSp = 1200;
  hero->onFrame();
  EXPECT_EQ(fills(), "1 1 1 1 1 ") << "more than it costs";

  EXPECT_FALSE(hero->kScreenEffect->IsDanger());
  // Of 1000, a life of 250 is dangerous and 400 is not, so the limit lies between them.
  player->curHp = 250;
  hero->onFrame();
  EXPECT_TRUE(hero->kScreenEffect->IsDanger());
  EXPECT_TRUE(hero->kScreenEffect->kDamage->activeSelf());
  player->curHp = 400;
  hero->onFrame();
  EXPECT_FALSE(hero->kScreenEffect->IsDanger());
}

TEST_F(Hud, ClockHurriesAtTheEnd) {
  auto* stage = part<StageBoard>("Stage");
  stage->lbTime = part<Label>("Time");
  const struct {
    float seconds;
    bool withMilliseconds, isTimeLimit;
    const char* text;
    float green;
  } cases[] = {{65, false, true, "01:05", 0.76f},
               {45, false, true, "00:45", 0.35f},
               {12.345f, true, false, "00:12.34", 1},
               {9, false, false, "00:09", 1}};
  // Green drops with a time limit, to 0.76 at 65 s and 0.35 at 45 s, while 9 s without one stay at
  // 1. Hundredths are cut, not rounded: 12.345 reads 12.34.
  for (const auto& c : cases) {
    stage->UpdateTime(c.seconds, c.withMilliseconds, c.isTimeLimit);
    EXPECT_EQ(stage->lbTime->text(), c.text);
    EXPECT_FLOAT_EQ(stage->lbTime->color().g, c.green) << c.text;
  }
}

TEST_F(Hud, TheLongestIconOfAKindStays) {
  using enum eBuffIconType;
  BuffIconList list;
  const auto first = list.Add(Buff_Atk, 10, true, nullptr)->info;
  ASSERT_TRUE(list.Add(Debuff_Atk, 4, false, nullptr));
  EXPECT_FALSE(list.Add(None, 5, false, nullptr));
  EXPECT_FALSE(list.Add(Buff_Def, -1, false, nullptr)) << "it has no end";
  play(3);
  // Count tells whether an icon has ended: at 3 s none has, at 5 s the one of 4 s has.
  EXPECT_FALSE(list.Count());
  EXPECT_FALSE(list.Add(Buff_Atk, 5, true, nullptr)) << "7 seconds are left of the first one";
  ASSERT_TRUE(list.Add(Buff_Atk, 7.5f, true, nullptr));
  EXPECT_FALSE(first->isShown);
  EXPECT_EQ(list.icons().front().alpha(), 1);
  play(2);
  EXPECT_TRUE(list.Count()) << "the other kind is over";
  play(3.2f);
  // Called for its effect on the icons, as its result is dropped. At 8.2 s the icon added at 3 s
  // for 7.5 s has 2.3 s left.
  list.Count();
  ASSERT_EQ(list.icons().size(), 1U);
  EXPECT_LT(list.icons().front().alpha(), 1) << "it blinks before it goes";
}

TEST_F(Hud, NamesOfSkillsComeOneAfterTheOther) {
  auto* captions = part<SkillCaptions>("Captions");
  auto* slot = part<ClipPlayer>("Slot");
  auto* label = create("Name", slot->object())->add<Label>();
  slot->object()->setActive(false);
  captions->aniSkills = {slot};
  captions->ShowSkillName({"Anchor Drop"});
  captions->ShowSkillName({"High Tide"});
  EXPECT_EQ(label->text(), "Anchor Drop");
  play(0.5f);
  EXPECT_EQ(label->text(), "High Tide") << "who waits shortens the other";
  captions->object()->setActive(false);  // the hero falls
  EXPECT_FALSE(slot->object()->activeSelf());
  captions->object()->setActive(true);
  // Switching off has to free the slot and drop the old names, or this one would have to wait.
  captions->ShowSkillName({"Second Wind"});
  EXPECT_EQ(label->text(), "Second Wind");
  play(2);
  EXPECT_FALSE(slot->object()->activeSelf());
}

}  // namespace
