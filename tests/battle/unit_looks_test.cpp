#include "battle/player/PlayerMinion.h"
#include "battle/unit/UnitIK.h"
#include "battle/unit/clip_relays.h"
#include "battle/world/InGameCamera.h"
#include "core/FSaveData.h"
#include "engine/asset/bundle.h"
#include "engine/model/shadow.h"
#include "support/fight_fixture.h"
#include "support/test_meshes.h"

namespace {

const std::unique_ptr<Look> skin = lookOf(R"({"draw": "figure", "values": {
  "_Color": "#FFFFFF", "_RimColor": "#FFFFFF", "_RimMin": 1, "_RimMax": 1, "_PartsColorR": "#FFFFFF"}})");
const std::unique_ptr<Look> glass = lookOf(R"({"draw": "figure", "values": {"_Color": "#FFFFFF"}})");

class UnitLooksTest : public FightTest {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    clip(eAnimation::Win, 2);
    unit = fighter(eLayer::Player, {});
  }
  void TearDown() override {
    for (const Ref<Material>& material : made_) destroy(static_cast<Asset*>(material.get()));
    FightTest::TearDown();
  }

  Renderer* part(const char* name, Look* look) {
    SceneObject* object = create(name, unit->aniEvent->object());
    object->setLayer(unit->object()->layer());
    auto* renderer = object->add<MeshRenderer>();
    renderer->materials = {made_.emplace_back(Material::make(look))};
    return renderer;
  }

  Fighter* unit = nullptr;

 private:
  std::vector<Ref<Material>> made_;
};

TEST_F(UnitLooksTest, FlashForAMomentAndLookAsBefore) {
  Renderer *head = part("Head", skin.get()), *visor = part("Visor", glass.get()),
           *boots = part("Boots", skin.get());
  head->material()->setColor("_RimColor", kGreen);
  boots->material()->setNumber("_RimMin", 0.4f);
  unit->GetBones();
  AniEvent& model = *unit->aniEvent;

  int32_t ends = 0;
  model.SetFlash(kRed, 0.1f, 0.2f, 1, {unit, [&] { ends += 10; }});
  EXPECT_EQ(head->material()->color("_RimColor"), kRed);
  EXPECT_EQ(boots->material()->number("_RimMin"), 0.1f);
  EXPECT_FALSE(visor->material()->has("_RimColor"));
  play(0.1f);
  model.SetFlash(kBlue, 0, 1, 0.2f, {unit, [&] { ++ends; }});
  play(0.1f);
  EXPECT_EQ(head->material()->color("_RimColor"), kBlue);
  play(0.16f);
  EXPECT_EQ(head->material()->color("_RimColor"), kGreen) << "not the colour of the first flash";
  EXPECT_EQ(boots->material()->number("_RimMin"), 0.4f);
  EXPECT_EQ(ends, 1) << "one that was replaced doesn't end";

  model.SetFlash(kRed, 0, 1, 1);
  unit->GetBones();
  EXPECT_EQ(head->material()->color("_RimColor"), kGreen);
  model.SetFlash(kRed, 0, 1, 1);
  unit->Deactivate();
  EXPECT_EQ(head->material()->color("_RimColor"), kGreen);
}

TEST_F(UnitLooksTest, BurnAwayAndGetTheirMaterialsBack) {
  BundleWriter writer;
  writer.add("look", "Burning",
             R"({"draw": "dissolve", "values": {"_Main_Tex_Color": "#FFFFFF", "_Dissolve_power": 1}})",
             false);
  writer.add("material", "mat_fx_graxul_die_dissolve", R"({"look": "Burning"})", false);
  assets::open("etc", Bundle::openBytes(writer.bytes()));
  Renderer* body = part("Body", skin.get());
  const Material* own = body->material();
  unit->GetBones();

  unit->StartDissolve(0, false, kRed);
  EXPECT_EQ(body->material(), own);
  unit->StartDissolve(0.4f, false, kRed);
  play(0.2f);
  ASSERT_TRUE(body->material()->has("_Dissolve_power"));
  EXPECT_NEAR(body->material()->number("_Dissolve_power"), 0.5f, 0.06f);
  EXPECT_EQ(body->material()->color("_Main_Tex_Color"), kRed);
  play(0.24f);
  EXPECT_EQ(body->material(), own);

  unit->StartDissolve(0.4f, true, kRed);
  play(0.1f);
  EXPECT_NEAR(body->material()->number("_Dissolve_power"), 0.25f, 0.06f);
  unit->Deactivate();
  EXPECT_EQ(body->material(), own) << "who was hidden in the middle of it is whole again";
}

TEST_F(UnitLooksTest, StayHiddenAsLongAsSomebodyWants) {
  Renderer* body = part("Body", skin.get());
  unit->GetBones();
  const auto shadow = [&] { return unit->getInChildren<Shadow>()->object()->active(); };
  EXPECT_TRUE(shadow());
  EXPECT_FALSE(unit->ShowMesh(true, true)) << "it is shown, so nothing was locked";
  EXPECT_TRUE(unit->ShowMesh(false, true));
  EXPECT_FALSE(unit->ShowMesh(true));
  EXPECT_FALSE(body->enabled());
  EXPECT_FALSE(shadow());

  Renderer* sword = part("Sword", skin.get());  // it changes its weapon meanwhile
  unit->GetBones();
  EXPECT_FALSE(sword->enabled());
  unit->ReleaseLockShowMesh();
  FSaveData::Instance()->Graphic = 0;
  EXPECT_TRUE(unit->ShowMesh(true));
  EXPECT_TRUE(body->enabled());
  EXPECT_TRUE(sword->enabled());
  EXPECT_FALSE(shadow()) << "the lowest quality has no shadows";
  FSaveData::Instance()->Graphic = 2;
}

TEST_F(UnitLooksTest, LeaveImagesBehind) {
  Renderer *body = part("Body", skin.get()), *cape = part("Cape", skin.get());
  cape->object()->setActive(false);
  auto* trail = unit->object()->add<AfterImageComponent>();
  trail->Play({body, cape}, 0.3f, 0.1f, 0.4f);
  ASSERT_EQ(trail->count(), 1u);
  EXPECT_EQ(StillImage::all().size(), 1u);
  play(0.2f);
  EXPECT_NEAR(StillImage::all()[0]->materials()[0]->color("_Color").a, 0.75f - 0.2f / 0.4f, 0.03f);
  EXPECT_EQ(body->material()->color("_Color").a, 1);
  play(0.8f);
  EXPECT_EQ(trail->count(), 0u);

  trail->Play({body}, 0.1f, 0.5f, 1);
  trail->Play({body}, 1, 0.1f, 0);
  play(0.5f);
  EXPECT_EQ(trail->count(), 1u) << "one image of a short trail, none that fade at once";
  unit->Deactivate();
  EXPECT_TRUE(StillImage::all().empty());
}

TEST_F(UnitLooksTest, FaceAheadOrBehindInAFightAlongALine) {
  SceneObject& object = *unit->object();
  unit->LookAtTarget({0, 5, 0});
  EXPECT_NEAR(object.forward().z, 1, 0.001f) << "nobody looks up";
  unit->LookAtTarget({3, 5, 0});
  EXPECT_NEAR(object.forward().x, 1, 0.001f);

  world->InGameCamera = create("Camera")->add<InGameCamera>();
  world->InGameCamera->Mode = InGameCamera::EMode::SIDE;
  world->InGameCamera->SideSetting.LockAxis = Unit::eAxisType::X;
  unit->LookAtTarget({-1, 0, 8});
  EXPECT_NEAR(object.forward().x, -1, 0.001f);
}

TEST_F(UnitLooksTest, ReachForThings) {
  auto* ik = unit->object()->add<UnitIK>();
  EXPECT_FALSE(ik->InitIK()) << "without limbs";
  EXPECT_EQ(ik->GetIKObject(UnitIK::eBipedIK::LeftHand), nullptr);

  SceneObject* root = create("Bip001", unit->aniEvent->object());
  create("Bip001 Spine", root);
  for (const char* side : {"L", "R"})
    for (const auto& [upper, lower, end] :
         {std::array{"UpperArm", "Forearm", "Hand"}, std::array{"Thigh", "Calf", "Foot"}}) {
      SceneObject* bone = root;
      for (const char* name : {upper, lower, end}) {
        bone = create(fillIn("Bip001 {0} {1}", side, name), bone);
        bone->setPosition({0.5f, 0, 0.02f});
      }
    }
  ASSERT_TRUE(ik->InitIK());
  using enum UnitIK::eBipedIK;
  UnitIK::sIKObject* hand = ik->GetIKObject(LeftHand);
  SceneObject* bone = ik->limbs->bone(LeftHand);
  hand->SetBiped(LeftHand, bone, true, 0);
  EXPECT_EQ(hand->targetMovement->worldPosition(), bone->worldPosition());

  const Vec3 goal{0.7f, 0.6f, 0.2f};
  hand->targetMovement->setWorldPosition(goal);
  ik->limbs->target(LeftHand).weight = 1;
  ik->EnableIK(false);
  play(0.04f);
  EXPECT_GT(length(bone->worldPosition() - goal), 0.3f);
  ik->EnableIK(true);
  play(0.04f);
  EXPECT_LT(length(bone->worldPosition() - goal), 0.02f);
}

TEST_F(UnitLooksTest, KeepTheirMinions) {
  const auto summon = [&](int32_t id) {
    auto* minion = create("Minion")->add<PlayerMinion>();
    minion->tableId = id;
    minion->IsShow = true;
    unit->AddPlayerMinion(minion);
    return minion;
  };
  PlayerMinion *bird = summon(16), *wolf = summon(18), *bear = summon(19);
  EXPECT_EQ(unit->GetMinionOrNullByIds({18}), wolf);
  EXPECT_EQ(unit->GetMinionOrNullByIds({}), nullptr);
  EXPECT_EQ(unit->GetMinionOrNullByIds({20}), nullptr);
  unit->DeactivatePlayerMinionByIds({16, 18});
  EXPECT_FALSE(bird->IsActivate());
  EXPECT_EQ(unit->GetAllActiveMinion(), std::vector<Ref<PlayerMinion>>{bear});
  unit->DeactivateAllPlayerMinion();
  EXPECT_TRUE(unit->GetAllActiveMinion().empty());
}

TEST_F(UnitLooksTest, GoBackToWhatTheyDid) {
  const auto playing = [&] { return unit->aniEvent->curAniType; };
  EXPECT_EQ(unit->PlayAniImmediate(eAnimation::Win, 0.25f, true), 2);
  play(1.4f);
  EXPECT_EQ(playing(), eAnimation::Win);
  play(0.2f);
  EXPECT_EQ(playing(), eAnimation::Idle01);

  unit->PlayAniImmediateToBackAni(eAnimation::Win, 0, true, eAnimation::Run);
  play(1);
  unit->PlayAniImmediate(eAnimation::Win);
  play(1.5f);
  EXPECT_EQ(playing(), eAnimation::Win) << "the next animation takes the way back with it";

  unit->Pause();
  EXPECT_EQ(unit->PlayAniImmediate(eAnimation::Run), 0);
  EXPECT_EQ(unit->PlayAni(eAnimation::Run), 0);
  unit->Resume();
  EXPECT_EQ(unit->PlayAni(eAnimation::CastingBuff), 0) << "it lacks that one";
}

}  // namespace
