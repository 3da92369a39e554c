/*
 * Checks how a fighter is dressed: the costume's model replaces the plain one, and colours, hair,
 * accessories and weapons follow from table rows and the character's data. SetUp fills three
 * costume rows and opens a bundle of small templates, then dressed() builds a fighter in a fixed
 * order and hands back its CostumeUnit. From there the tests change colours and flags through
 * CostumeBody, and weapons and attached pieces through CostumeUnit. They read the outcome from the
 * scene tree and from the live material of the mesh named body.
 */
#include "battle/player/costume/CostumeUnit.h"

#include "engine/asset/bundle.h"
#include "support/fight_fixture.h"

namespace {

constexpr int32_t kRobe = 5, kCloak = 6, kGhost = 7;  // the last one has no model

constexpr int32_t flag(eCostumeStateFlag bit) { return 1 << toNumber(bit); }

class Costumes : public FightTest {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    // ColorCnt 2 matches the two materials of the Robe template, so colours 0 and 1 pick Red and
    // Green, and 2, one past them, stands for dye. BaseColor3 has only two numbers and is read as
    // black.
    row(table->Costumes, kRobe) = {.ID = kRobe,
                                   .Model = "Robe",
                                   .HairModel = "Bun",
                                   .ColorCnt = 2,
                                   .UseDyeing = 1,
                                   .BaseColor1 = "255,0,0",
                                   .BaseColor2 = "0,255,0",
                                   .BaseColor3 = "0,0"};
    // The same body as the robe, but no template is called Wig, so the hair can't be loaded.
    row(table->Costumes, kCloak) = {.ID = kCloak, .Model = "Robe", .HairModel = "Wig", .ColorCnt = 1};
    row(table->Costumes, kGhost) = {.ID = kGhost, .Model = "Ghost"};
    openItems();
  }
  void TearDown() override {
    // The test made this texture itself, so it destroys it by hand. The reference is empty when
    // nobody was dressed in a costume with a body.
    if (mask_) destroy(static_cast<Asset*>(mask_.get()));
    FightTest::TearDown();
  }

  // In the order in which the factory does it.
  CostumeUnit* dressed(const Shared<CharData>& data) {
    Fighter* hero = fighter(eLayer::Player, {});
    hero->costumeUnit = hero->object()->add<CostumeUnit>();
    hero->costumeUnit->InitCostumeChar(data.get());
    hero->Init(1, eCharacterType::Character, "");
    // The mask goes in once the body exists and before SetCostume, so that the dye laid there
    // finds it. A costume without a model has no body, and the step is skipped.
    if (CostumeBody* body = hero->costumeUnit->CostumeBody) body->TexPartsColor = mask();
    hero->costumeUnit->SetCostume(data.get());
    hero->GetBones();
    return hero->costumeUnit;
  }
  CostumeUnit* dressed(int32_t costume, int32_t color, int32_t flags, const Shared<DyeingData>& dye = {}) {
    // Each call makes a new character, so two units in one costume share no CharData.
    const auto data = addChar(++uid_, 1);
    data->EquipCostumeID = costume;
    data->CostumeColor = color;
    data->CostumeStateFlag = flags;
    data->DyeingData = dye;
    return dressed(data);
  }
  static Material& skinOf(const CostumeUnit* unit) {
    return *unit->CostumeBody->object()->findInTree("body")->get<Renderer>()->material();
  }
  static bool shows(const CostumeUnit* unit, const char* part) {
    // A missing part counts as not shown, so false doesn't tell whether it is hidden or absent.
    const SceneObject* found = unit->object()->findInTree(part);
    return found && found->active();
  }
  Texture* mask() {
    if (!mask_) mask_ = Texture::make({});
    return mask_;
  }

 private:
  static void openItems() {
    BundleWriter writer;
    const auto add = [&](const char* kind, const char* name, const char* json) {
      writer.add(kind, name, json, false);
    };
    add("look", "Skin", R"({"draw": "figure", "values": {"_Color": "#FFFFFF", "_UsePartsColor": 1,
      "_PartsColorMask": null, "_PartsColorR": "#FFFFFF", "_PartsColorG": "#FFFFFF", "_PartsColorB": "#FFFFFF"}})");
    add("material", "Red", R"({"look": "Skin", "values": {"_Color": "#FF0000"}})");
    add("material", "Green", R"({"look": "Skin", "values": {"_Color": "#00FF00"}})");
    add("template", "Robe", R"({"name": "Robe", "components": [{"class": "Animator"}, {"class": "AniEvent"},
      {"class": "CostumeBody", "kBaseHair": "own hair", "kAttachList": ["lantern"], "BaseOtherParts": "bow",
       "AttachOtherParts": "knot", "kColliderList": ["root"],
       "kCostumeResMaterialList": [{"kMesh": "body", "kMaterialList": ["Red", "Green"]}]}], "children": [
      {"name": "root", "components": [{"class": "SpringCollider"}], "children": [{"name": "Socket_head"}, {"name": "Hand"}]},
      {"name": "body", "components": [{"class": "SkinnedRenderer", "materials": ["Red"]}]},
      {"name": "own hair"}, {"name": "lantern"}, {"name": "bow"}, {"name": "knot"}]})");
    add("template", "Bun", R"({"name": "Bun", "position": [1, 2, 3], "components": [
      {"class": "SpringBones", "colliders": ["."]}, {"class": "SpringCollider"}]})");
    add("template", "Blade", R"({"name": "prf_Blade", "components": [{"class": "BoxCollider"},
      {"class": "AttachObject", "kBoneName": "Hand", "kSlotType": "WEAPON_R", "kEffectList": ["Shine"]}],
      "children": [{"name": "Shine"}]})");
    // kInitTrans is false, so the offset of 0, 1, 0 survives when the shield is put on Hand.
    add("template", "Shield", R"({"name": "Shield", "position": [0, 1, 0], "components": [
      {"class": "AttachObject", "kBoneName": "Hand", "kSlotType": "WEAPON_L", "kInitTrans": false}]})");
    assets::open("item", Bundle::openBytes(writer.bytes()));
  }

  Ref<Texture> mask_;
  int64_t uid_ = 0;
};

TEST_F(Costumes, TakeThePlaceOfPlainClothesIfTheyHaveAModel) {
  const CostumeUnit* dressedUnit = dressed(kRobe, 0, 0);
  EXPECT_EQ(dressedUnit->get<Unit>()->aniEvent->object()->name, "Robe(Clone)");
  // A second AniEvent would mean that the plain model was still there beside the robe.
  EXPECT_EQ(dressedUnit->object()->getAllInChildren<AniEvent>().size(), 1u);

  const CostumeUnit* plain = dressed(kGhost, 0, 0);
  EXPECT_EQ(plain->Param->ID, kGhost);
  EXPECT_FALSE(plain->CostumeBody);
  EXPECT_TRUE(plain->get<Unit>()->aniEvent);
}

TEST_F(Costumes, HaveColoursThatTwoWhoWearOneDontShare) {
  const CostumeUnit *red = dressed(kRobe, 0, 0), *green = dressed(kRobe, 1, 0);
  const auto dye = std::make_shared<DyeingData>();
  dye->PartsColorList = {kBlue, kRed, kGreen};
  const CostumeUnit* dyed = dressed(kRobe, 2, 0, dye);
  // The same object is changed after dyed was dressed, and dyed already has its colours on the
  // material. Only fresh is affected, and falls back to the row's base colours.
  dye->IsFirstDyeing = true;
  const CostumeUnit* fresh = dressed(kRobe, 2, 0, dye);

  EXPECT_EQ(skinOf(red).color("_Color"), kRed);
  EXPECT_EQ(skinOf(green).color("_Color"), kGreen);
  EXPECT_EQ(skinOf(green).texture("_PartsColorMask"), nullptr);
  EXPECT_EQ(skinOf(dyed).color("_Color"), kRed) << "dye lies on the first colour";
  EXPECT_EQ(skinOf(dyed).texture("_PartsColorMask"), mask());
  EXPECT_EQ(skinOf(dyed).color("_PartsColorR"), kBlue);
  EXPECT_EQ(skinOf(dyed).color("_PartsColorB"), kGreen);
  EXPECT_EQ(skinOf(fresh).color("_PartsColorR"), kRed) << "not dyed yet: the costume's own";
  EXPECT_EQ(skinOf(fresh).color("_PartsColorB"), (Color{0, 0, 0})) << "two numbers are no colour";

  // Otherwise a new Red material would come in with the empty mask of its look, and the mask
  // checked below would be gone.
  dyed->CostumeBody->kCostumeResMaterialList[0].kMaterialIndex = -1;  // no slot changes its colour
  skinOf(dyed).setNumber("_UsePartsColor", 0.5f);
  dyed->CostumeBody->SetCostumeBody(kRobe, 0, 0, nullptr);
  EXPECT_EQ(skinOf(dyed).texture("_PartsColorMask"), mask()) << "what takes no dye is left alone";

  // The -1 shows whether count was written: an unknown costume leaves it alone.
  int32_t count = -1;
  EXPECT_FALSE(CostumeBody::HasColor(9999, count));
  EXPECT_EQ(count, -1);
  EXPECT_TRUE(CostumeBody::HasColor(kRobe, count));
  EXPECT_EQ(count, 2);
  EXPECT_FALSE(CostumeBody::HasColor(kCloak, count)) << "one colour, and no dye";
}

TEST_F(Costumes, BringHairAndAccessoriesThatCanBeChanged) {
  const CostumeUnit* unit = dressed(kRobe, 0, 0);
  CostumeBody& body = *unit->CostumeBody;
  const SceneObject* bun = body.CostumeHair();
  ASSERT_TRUE(bun);
  EXPECT_EQ(bun->parent()->name, "Socket_head");
  // The template's offset of 1, 2, 3 is dropped: the hair sits exactly on its socket.
  EXPECT_EQ(bun->position(), Vec3());
  EXPECT_EQ(bun->get<SpringBones>()->colliders[0]->object()->name, "root") << "it keeps clear of this body";

  struct Case {
    int32_t flags;
    bool ownHair, lantern, bow;
  };
  // Each call sets the whole state anew, so no case builds on the one before: the own hair that
  // CSF_HAIR shows is gone again in the next. A set flag takes its piece off, and with
  // CSF_ATTACH_2 the knot replaces the bow.
  for (const Case& c : {Case{0, false, true, true}, Case{flag(eCostumeStateFlag::CSF_HAIR), true, true, true},
                        Case{flag(eCostumeStateFlag::CSF_ATTACH_1), false, false, true},
                        Case{flag(eCostumeStateFlag::CSF_ATTACH_2), false, true, false}}) {
    body.SetCostumeBody(kRobe, 0, c.flags, nullptr);
    EXPECT_EQ(shows(unit, "own hair"), c.ownHair) << c.flags;
    EXPECT_EQ(bun->active(), !c.ownHair) << c.flags;
    EXPECT_EQ(shows(unit, "lantern"), c.lantern) << c.flags;
    EXPECT_EQ(shows(unit, "bow"), c.bow) << c.flags;
    EXPECT_EQ(shows(unit, "knot"), !c.bow) << c.flags;
  }
  // The last case left the bow hidden. Flags of 0 would bring it back if the costume were known.
  body.SetCostumeBody(9999, 1, 0, nullptr);
  EXPECT_FALSE(shows(unit, "bow")) << "an unknown costume changes nothing";
  EXPECT_TRUE(shows(dressed(kCloak, 0, 0), "own hair")) << "its wig is missing, and nobody is bald";
}

TEST_F(Costumes, GoWithTwoWeaponsOfWhichOneIsInHand) {
  row(table->Weapons, 1).ModelR = "Blade";
  row(table->Weapons, 1).ModelL = "Shield";
  row(table->Weapons, 2).ModelR = "Blade";
  // No template is called Nothing, so weapon 12 gets a model only through the skin, row 2, that
  // EquipWeapon2SkinTID names below.
  row(table->Weapons, 3).ModelR = "Nothing";
  addWeapon(11, 1);
  addWeapon(12, 3);
  const auto data = addChar(1, 1);
  data->EquipCostumeID = kRobe;
  data->EquipWeaponUID = 11;
  data->EquipWeapon2UID = 12;
  data->EquipWeapon2SkinTID = 2;  // it looks like another one
  CostumeUnit& unit = *dressed(data);

  sWeaponItem *main = unit.GetWeaponItemOrNull(0), *sub = unit.GetWeaponItemOrNull(1);
  ASSERT_TRUE(main && sub && main->LeftObj && main->RightObj && sub->RightObj);
  EXPECT_FALSE(unit.GetWeaponItemOrNull(2) || unit.GetWeaponItemOrNull(-1));
  EXPECT_EQ(main->RightObj->object()->parent()->name, "Hand");
  EXPECT_EQ(main->LeftObj->object()->position(), (Vec3{0, 1, 0}))
      << "as far from the hand as its template says";
  EXPECT_EQ(main->RightObj->GetModelName(), "Blade");
  const auto inHand = [&] {
    return std::pair(main->RightObj->object()->active(), sub->RightObj->object()->active());
  };
  EXPECT_EQ(inHand(), std::pair(true, false));

  unit.ShowWeaponByIndex(1, "Drawn");
  EXPECT_EQ(inHand(), std::pair(false, true));
  EXPECT_EQ(sub->RightObj->object()->name, "Drawn");
  unit.ShowWeaponByWeaponUID(11);
  EXPECT_EQ(inHand(), std::pair(true, false));
  EXPECT_EQ(sub->RightObj->object()->name, "prf_Blade(Clone)") << "put away, it has its own name again";
  // A UID that neither weapon has puts both away, rather than leaving the last one in hand.
  unit.ShowWeaponByWeaponUID(99);
  EXPECT_EQ(inHand(), std::pair(false, false));
}

TEST_F(Costumes, ShowPiecesAtHomeOneForEachPlace) {
  CostumeUnit& unit = *dressed(kRobe, 0, 0);
  AttachObject* blade = unit.AttachItem("Blade", false, false);
  ASSERT_TRUE(blade);
  EXPECT_FALSE(shows(&unit, "Shine"));
  // Both blades go to WEAPON_R, and the second destroys the first. The plain pointer would dangle,
  // while the Ref reads as null.
  const Ref<AttachObject> first = blade;
  EXPECT_TRUE(unit.AttachItem("Blade", true, false));
  EXPECT_FALSE(first) << "the new one takes its place";
  EXPECT_TRUE(shows(&unit, "Shine")) << "a fully grown weapon";
  EXPECT_FALSE(unit.AttachItem("Nothing", true, false));
  unit.SetWeaponAttach(*addChar(50, 1), false);
  EXPECT_FALSE(unit.GetAttachObject(AttachObject::eTYPE::WEAPON_R)->object()->active())
      << "hidden, even if nothing is equipped";
}

TEST_F(Costumes, GiveFiguresEyesThatCanBeSurprised) {
  const CostumeUnit* unit = dressed(kRobe, 0, 0);
  CostumeBody& body = *unit->CostumeBody;
  std::vector<Ref<Material>> eyes;
  // Three separate copies, so that comparing pointers tells which one the face wears. They belong
  // to the test, which destroys them at its end.
  for (int32_t i = 0; i < 3; ++i) eyes.push_back(Material::copyOf(skinOf(unit)));
  eyes[0]->name = "mat_eye";
  auto* face = create("Face", body.object())->add<SkinnedRenderer>();
  face->materials = {eyes[0]};
  body.MtrlEyeNormal = eyes[1];
  body.MtrlEyeSurprise = eyes[2];
  body.SetSurpriseEye();
  EXPECT_EQ(face->material(), eyes[0]) << "nobody has looked for the face yet";

  // These take the place of DyeingData. CostumeColor 2 again means dye, and the first entry,
  // green, goes to _PartsColorR.
  const CostumeBody::PartsColors own{kGreen, kRed, kBlue};
  body.InitCostumeBody(
      CostumeBody::FigureDress{.CostumeId = kRobe, .CostumeColor = 2, .OwnPartsColors = own});
  EXPECT_EQ(skinOf(unit).color("_PartsColorR"), kGreen);
  EXPECT_EQ(body.kBaseHair->layer(), toNumber(eLayer::Figure));
  body.SetSurpriseEye();
  EXPECT_EQ(face->material(), eyes[2]);
  body.SetNormalEye();
  EXPECT_EQ(face->material(), eyes[1]);
  for (const Ref<Material>& eye : eyes) destroy(static_cast<Asset*>(eye.get()));
}

}  // namespace
