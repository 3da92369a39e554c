// Somebody on the stage of a story: where one stands, what one does, and how one comes and goes.

#include "engine/asset/bundle.h"
#include "lobby/scenario/UIStoryCharUnit.h"
#include "support/fight_fixture.h"
#include "support/sound_files.h"

namespace {

using enum eAnimation;

// The "item:" names are those SetUp's bundle gives. Hand is the bone that the Lamp's kBoneName
// asks for, and face has an Animator apart from the figure's own, which lets the mouth move while
// the body does something else.
constexpr const char* kFigure =
    R"({"name": "Fighter_G", "components": [{"class": "FigureUnit"}], "children": [
  {"name": "Model", "components": [{"class": "Animator"}, {"class": "AniEvent"}], "children": [
    {"name": "root", "children": [{"name": "Hand"}]}, {"name": "Light", "components": [{"class": "Light"}]},
    {"name": "body", "components": [{"class": "SkinnedRenderer", "materials": ["item:Skin"]}]},
    {"name": "face", "components": [{"class": "Animator", "controller": "item:Faces"}]}]}]})";

class StoryFigure : public FightTest {
 protected:
  // The order counts: the clips and the bundle come first, then the hero made of kFigure, and last
  // the actor that shows it. The ASSERT stands before the figure is used, for body is taken from
  // it.
  void SetUp() override {
    FightTest::SetUp();
    clip(Idle02, 1, {}, 0, true);
    // The clips of 0.4 s set the times below: 0.6 s is past the end of one, 0.5 s is inside the
    // second of two.
    clip(Accept01, 0.4f);
    clip(Accept02, 0.4f);
    BundleWriter writer;
    writer.add("look", "Skin", R"({"draw": "figure", "values": {"_Color": "#FFFFFF"}})", false);
    writer.add("material", "Skin", R"({"look": "item:Skin"})", false);
    writer.add("controller", "Faces", R"({"layers": [1, 0], "states": []})", false);
    writer.add("template", "Lamp",
               R"({"name": "Lamp", "components": [{"class": "AttachObject", "kBoneName": "Hand"}]})", false);
    assets::open("item", Bundle::openBytes(writer.bytes()));
    openHeroes({{"Fighter_F", kFigure}});
    actor = StoryCharUnit::CreateStoryUnit(create("Stage"), "Test/Fighter", "", "");
    ASSERT_TRUE(actor->Figure());
    body = actor->Figure()->aniEvent;
  }
  Vec3 place() const { return actor->Root()->position(); }
  // Skin begins with a white _Color, so this is 1 until something fades the figure.
  float opacity() const { return body->GetShaderColor("_Color", 0).a; }

  Ref<UIStoryCharUnit> actor;
  Ref<AniEvent> body;
};

TEST_F(StoryFigure, GoesToItsSlot) {
  // A slot is 256 wide, as the places below show, so 2560 is ten slots from the middle.
  EXPECT_EQ(place(), Vec3(2560, -600, 0)) << "it waits beside the screen";
  // The last argument is a height as text. The blanks around it don't matter, and 120 is added to
  // the usual -600, which gives -480. A name without a hero still gets a root to place.
  EXPECT_EQ(StoryCharUnit::CreateStoryUnit(create("Stage"), "Nobody", "", " 120 ")->Root()->position().y,
            -480);

  actor->SetPos(-5);
  actor->MovePos(1, 0.5f, false);
  // SetPos acts at once: -5 * 256 = -1280. The move to slot 1 hasn't begun to show, since no time
  // has passed.
  EXPECT_EQ(place(), Vec3(-1280, -600, 600));
  play(0.25f);
  actor->SetZAxis(3);  // others come, and it steps back on its way
  play(0.3f);
  // Depth 3 is z 900, 300 for each step, and 600 is depth 2. The new depth doesn't break off the
  // move, which ends at 1 * 256 after its 0.5 s.
  EXPECT_EQ(place(), Vec3(256, -600, 900));
  // A move of no duration arrives without a frame being played, and it keeps the depth.
  actor->MovePos(0, 0, true);
  EXPECT_EQ(place(), Vec3(0, -600, 900));
  actor->MovePos(2, 0.5f, false);
  // SetPos must end the running move. Otherwise the figure would stand at 2 * 256 = 512 after 0.6
  // s. It also brings the depth back to 600.
  actor->SetPos(0);
  play(0.6f);
  EXPECT_EQ(place(), Vec3(0, -600, 600)) << "it was called back";
}

TEST_F(StoryFigure, RestsAfterWhatItDid) {
  EXPECT_EQ(body->curAniType, Idle02);
  actor->SetAnimation("Accept01", "", "");
  EXPECT_EQ(body->curAniType, Accept01);
  play(0.6f);
  EXPECT_EQ(body->curAniType, Idle02);
  // Names parted by commas are played in turn. After 0.5 s the first, 0.4 s long, is over and the
  // second runs.
  actor->SetAnimation("Accept01, Accept02", "", "");
  play(0.5f);
  EXPECT_EQ(body->curAniType, Accept02);
  // NONE at the end takes the place of the return to Idle02, so even after a whole second the last
  // real animation is still the current one.
  actor->SetAnimation("Accept01,NONE", "", "");
  play(1);
  EXPECT_EQ(body->curAniType, Accept01) << "it stays as it stands";
  // The figure still holds Accept01 here, so Idle02 below proves that an unknown name leads back
  // to rest.
  actor->SetAnimation("Somersault", "Grin", "much");  // it has learned neither
  play(0.2f);
  EXPECT_EQ(body->curAniType, Idle02);
}

TEST_F(StoryFigure, FadesAndIsGone) {
  actor->SetPos(0);
  // Fades out in 0.5 s and then belongs in slot 6. Halfway it is half transparent and still at x
  // 0, for the change of place waits until it can't be seen.
  actor->SetCharAlpha(true, 6, 0.5f);
  play(0.25f);
  EXPECT_NEAR(opacity(), 0.5f, 0.1f);
  EXPECT_EQ(place().x, 0);
  // A change of depth during the fade finishes it at once: the opacity drops to 0 and the figure
  // is already in slot 6, at 6 * 256 = 1536.
  actor->SetZAxis(2);  // nobody waits for it
  EXPECT_EQ(opacity(), 0);
  EXPECT_EQ(place(), Vec3(6 * 256, -600, 600));
  actor->SetAnimation("Accept01", "", "");
  play(0.6f);
  EXPECT_EQ(opacity(), 0) << "whatever it does, nobody sees it";

  actor->SetCharAlpha(true, 0.5f);  // a new fade takes the place of the one that runs
  // The fade-in has no duration. If the fade-out of the line before were still running, it would
  // bring the opacity back to 0 within the 0.6 s.
  actor->SetCharAlpha(false, 0);
  play(0.6f);
  EXPECT_EQ(opacity(), 1);
  // Listening halves the colour and leaves the alpha at 1, so a listener is dimmed and not
  // transparent.
  actor->Listen();
  EXPECT_EQ(body->GetShaderColor("_Color", 0), Color(0.5f, 0.5f, 0.5f, 1));
  EXPECT_EQ(actor->UnitState(), UIStoryCharUnit::eStoryCharUnitState::Listen);
}

TEST_F(StoryFigure, TakesAWeaponOnce) {
  const SceneObject* hand = body->GetBoneByName("Hand");
  actor->SetWeapon("Item/Weapon/Lamp");
  actor->HideWeapon();
  // Blanks around the slashes don't matter, and a weapon already in the hand is shown again
  // instead of being made twice. The unknown one after it neither adds a child nor hides the Lamp.
  actor->ShowWeapon("Item / Weapon / Lamp");
  actor->ShowWeapon("Item/Weapon/Sword");  // there is none
  ASSERT_EQ(hand->childCount(), 1u);
  EXPECT_TRUE(hand->childAt(0)->activeSelf());
}

TEST_F(StoryFigure, MovesItsMouth) {
  const Animator* face = body->aniFace();
  auto* label = create("Line")->add<FLabelTextShow>();
  label->kLabel = label->object()->add<Label>();
  // Twelve characters at 0.1 s each make a line of 1.2 s; the checks at 0.12 s and 1.52 s lie
  // inside it and after it.
  label->kCharSpeed = 0.1f;
  label->SetText("Good evening", true);
  actor->PlayTextOnly(label, 0.1f, 0.8f);
  EXPECT_GE(face->layerWeight(1), 0.1f);
  play(0.12f);
  EXPECT_EQ(face->layerWeight(1), 0);
  play(1.4f);
  EXPECT_EQ(face->layerWeight(1), 0) << "the line is over";

  const auto clip = makeClip(1);
  auto* voice = actor->get<AudioSource>();
  // With a clip playing on the actor's own source, the mouth opens without any text.
  voice->setClip(clip.get());
  voice->play();
  play(0.3f);
  EXPECT_GT(face->layerWeight(1), 0.3f);
  actor->StopVoice();
  // The mouth closes gradually after the voice, hence the second of waiting and the small
  // tolerance.
  play(1);
  EXPECT_LT(face->layerWeight(1), 0.05f);
  // The clip is a local of this test and goes before the fixture's actor does, so the source has
  // to let go of it first.
  voice->setClip(nullptr);
  EXPECT_EQ(actor->PlayVoice("Story01", ""), 0);
}

TEST_F(StoryFigure, MayBeDrawn) {
  auto* drawn = create("Drawn")->add<StroyCharUnit>();
  drawn->kBodyTex = create("Body", drawn->object())->add<Picture>();
  // Two bodies without a texture are enough, since only the index is checked: 1 is the last valid
  // one and 2 is refused. A face of -1 asks for none, so Set succeeds although there are no faces.
  drawn->BodyList = {nullptr, nullptr};
  EXPECT_TRUE(drawn->Set(1, -1));
  EXPECT_EQ(drawn->BodyIndex(), 1);
  EXPECT_FALSE(drawn->SetBody(2));
  EXPECT_FALSE(drawn->SetFace(0)) << "it has none";
  actor->_stroycharunit = drawn;
  // With a drawn unit set, the actor's fade reaches the picture's colour. The 0 doesn't make it
  // instant: it is about halfway at 0.2 s and done by 0.5 s.
  actor->FadeOut(0);
  play(0.2f);
  EXPECT_NEAR(drawn->kBodyTex->color().a, 0.5f, 0.1f);
  play(0.3f);
  EXPECT_EQ(drawn->kBodyTex->color().a, 0);
}

}  // namespace
