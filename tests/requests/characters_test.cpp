/*
 * Checks how choices about characters, costumes and skills are put into messages, and how the
 * answers change the store. SetUp gives the player character 21, and most tests then either send
 * and compare the text or pass a packet to answer and look at that character. Whether the request
 * ends is part of the check: an answer about an unknown character leaves it waiting, and one sent
 * without a connection is dropped. The tutorial counts as over from SetUp on, so a test that wants
 * tutoVal in a message has to set TutorialNum again.
 */
#include "support/requests_fixture.h"

#include "requests/NetSession.h"
#include "requests/answers.h"
#include "requests/characters.h"

namespace {

using Uids = std::vector<int64_t>;

class CharacterRequests : public RequestsTest {
 protected:
  void SetUp() override {
    RequestsTest::SetUp();
    character = addChar(21, 1);
    store().UserData->TutorialNum = 11;  // it is over
  }
  Shared<CharData> character;
};

TEST_F(CharacterRequests, TellWhatThePlayerChose) {
  character->EquipSkill = {4, 0, 6, 7};
  // The chosen character takes the first place of this list, and the one who stood there moves to
  // the place it left: 23 gives 23 22 21. 21 is first already and changes nothing, and 24, which
  // has no place yet, just pushes 21 out.
  store().UserData->ArrLobbyBgCharUid = {21, 22, 23};
  const SharedList<ItemData> gifts{std::make_shared<ItemData>(5001, 3), std::make_shared<ItemData>(5002, 4)};
  gifts[0]->Count = 2;
  GameInfo& s = store();
  expectSent({
      {"ReqChangeMainChar uids=[23 22 21]",
       [&](const auto& done) { return Send_ReqChangeMainChar(23, done); }},
      {"ReqChangeMainChar uids=[21 22 23]",
       [&](const auto& done) { return Send_ReqChangeMainChar(21, done); }},
      {"ReqChangeMainChar uids=[24 22 23]",
       [&](const auto& done) { return Send_ReqChangeMainChar(24, done); }},
      {"ReqChangeMainChar uids=[22 0]",
       [&](const auto& done) {
         // A whole list travels in the same message as a change of the main character, with its
         // length and its 0 kept.
         return Send_ReqChangeLobbyBgChar({22, 0}, done);
       }},
      {"ReqGradeUpChar 21", [&](const auto& done) { return Send_ReqGradeUpChar(21, done); }},
      {"ReqSetMainCostumeChar costumeTID=3 skinColor={cuid=21 skinStateFlag=6 costumeClr=2}",
       [&](const auto& done) { return Send_ReqSetMainCostumeChar(21, 3, 2, 6, true, done); }},
      {"ReqRandomCostumeDyeing 3", [&](const auto& done) { return Send_ReqRandomCostumeDyeing(3, done); }},
      {"ReqSetCostumeDyeing infos=[{partIndex=1 colorIndex=4} {partIndex=2}]",
       [&](const auto& done) {
         // The position is the part and the value its color. A part with -1 is left out, whereas
         // color 0 is sent; the text shows no colorIndex for it because such fields of 0 aren't
         // written.
         return Send_ReqSetCostumeDyeing({-1, 4, 0}, done);
       }},
      {"ReqCostumeDyeingLock costumeID=3 lockFlag=5",
       [&](const auto& done) { return Send_ReqCostumeDyeingLock(3, 5, done); }},
      {"ReqUserCostumeColor 3", [&](const auto& done) { return Send_ReqUserCostumeColor(3, done); }},
      {"ReqEquipWeaponChar wpns=[{wpnUID=31 wpnSkin=8} {wpnUID=32}] "
       "skinColor={cuid=21 skinStateFlag=6 costumeClr=2}",
       [&](const auto& done) { return Send_ReqEquipWeaponChar(21, 2, 6, 31, 32, 8, 0, done); }},
      {"ReqApplySkillInChar cuid=21 skilTIDs=[1 2 3 4]",
       [&](const auto& done) {
         return Send_ReqApplySkillInChar(21, {1, 2, 3, 4}, done);
       }},
      {"ReqLvUpSkill cuid=21 skillTID=9", [&](const auto& done) { return Send_ReqLvUpSkill(21, 9, done); }},
      {"ReqLvUpUserSkill tid=9", [&](const auto& done) { return Send_ReqLvUpUserSkill(9, done); }},
      {"ReqResetUserSkill", [&](const auto& done) { return Send_ReqResetUserSkill(done); }},
      {"ReqGivePresentChar maters={infos=[{uid=5001 cnt=2} {uid=5002}]} cuid=21",
       [&](const auto& done) { return Send_ReqGivePresentChar(21, gifts, done); }},
      {"ReqResetSecretCntChar uids=[21 22]",
       [&](const auto& done) {
         return Send_ReqResetSecretCntChar({21, 22}, done);
       }},
  });

  row(table->Costumes, 4).SubHairChange = 1;  // there the hair's bit travels the other way round
  // The weapon request names no costume, so the worn one decides there. The bit of value 2 is
  // turned round: 6 goes out as 4, and 0 as 2.
  s.GetCharData(21)->EquipCostumeID = 4;
  expectSent(
      {{"ReqSetMainCostumeChar costumeTID=4 skinColor={cuid=21 skinStateFlag=4 costumeClr=2}",
        [&](const auto& done) { return Send_ReqSetMainCostumeChar(21, 4, 2, 6, true, done); }},
       {"ReqEquipWeaponChar wpns=[{wpnUID=31} {wpnUID=32}] skinColor={cuid=21 skinStateFlag=2 costumeClr=2}",
        [&](const auto& done) { return Send_ReqEquipWeaponChar(21, 2, 0, 31, 32, 0, 0, done); }}});

  // This is 261 in decimal, the tutoVal expected below. The events are cleared next because the
  // last check wants its text at position 0.
  s.UserData->TutorialNum = 0x0105;
  events.clear();
  expectSent({{"ReqLvUpSkill cuid=21 tutoVal=261 skillTID=9",
               [&](const auto& done) { return Send_ReqLvUpSkill(21, 9, done); }}});
  EXPECT_EQ(events.find("TutorialStep LvUpSkill TutorialStep "), 0u) << "and not for one that was dropped";
}

TEST_F(CharacterRequests, GiveTheFirstCharacter) {
  store().CharList.clear();
  // Both places are empty, so the answer has to fill the first with 41, which also becomes the
  // main character. 42 is added to the list but gets no place.
  store().UserData->ArrLobbyBgCharUid = {0, 0};
  int32_t answers = 0;
  const auto done = OnReceiveCallBack::unowned([&](int32_t, std::shared_ptr<PktMsgType>) { ++answers; });
  const Request asked = Send_ReqAddCharacter(3, done);
  EXPECT_EQ(sent, "ReqAddCharacter 3");
  EXPECT_EQ(events, "AddCharacter ");
  const auto added = std::make_shared<PktInfoAddChar>();
  added->infos_.resize(2);
  added->infos_[0].char_.cuid_ = 41;
  added->infos_[0].char_.selNum_ = 1;
  added->infos_[0].char_.tableID_ = added->infos_[1].char_.tableID_ = 3;
  added->infos_[1].char_.cuid_ = 42;
  added->infos_[1].weapons_.infos_.resize(1);
  added->infos_[1].weapons_.infos_[0].tableID_ = 1;
  // The packet goes to the handler directly and not through answer, so that the very request sent
  // above can be seen to end and its callback to run once.
  RecvAckAddCharacter(added);
  EXPECT_EQ(asked.State(), RequestState::Answered);
  EXPECT_EQ(answers, 1);
  EXPECT_EQ(store().CharList.size(), 2u);
  EXPECT_EQ(store().WeaponList.size(), 1u);
  EXPECT_EQ(store().UserData->MainCharUID, 41);
  EXPECT_EQ(store().UserData->ArrLobbyBgCharUid, (Uids{41, 0}));

  // Without a connection the request comes back as Dropped and the callback isn't run, so the
  // count stays at 1.
  NetSession::Instance()->SetConnectValue(false);
  EXPECT_EQ(Send_ReqAddCharacter(3, done).State(), RequestState::Dropped);
  EXPECT_EQ(answers, 1);
}

TEST_F(CharacterRequests, AnswersChangeTheCharacter) {
  PktInfoCharGradeExpLv grown;
  grown.gradeUp_.cuid_ = 21;
  grown.gradeUp_.resultGrade_ = 3;
  grown.expLv_.lv_ = 40;
  grown.expLv_.exp_ = 900;
  answer(RecvAckSetGradeLvChar, grown);
  EXPECT_EQ(character->Grade, 3);
  EXPECT_EQ(character->Level, 40);
  grown.gradeUp_.resultGrade_ = 4;
  answer(RecvAckGradeUpChar, grown.gradeUp_);
  EXPECT_EQ(character->Grade, 4);

  PktInfoCharEquipWeapon weapons;
  // This answer and the one on the costume name their character only in skinColor_. Index 0 of
  // wpns_ is the first weapon and index 1 the second, each with its own uid and skin.
  weapons.skinColor_.cuid_ = 21;
  weapons.skinColor_.costumeClr_ = 2;
  weapons.wpns_[0].wpnUID_ = 31;
  weapons.wpns_[1].wpnSkin_ = 8;
  answer(RecvAckEquipWeaponChar, weapons);
  EXPECT_EQ(character->EquipWeaponUID, 31);
  EXPECT_EQ(character->EquipWeapon2SkinTID, 8);
  EXPECT_EQ(character->CostumeColor, 2);
  PktInfoCharSetMainCostumeAck costume;
  costume.skinColor_.cuid_ = 21;
  costume.costumeTID_ = 5;
  answer(RecvAckSetMainCostumeChar, costume);
  EXPECT_EQ(character->EquipCostumeID, 5);

  character->EquipSkill = {1, 2, 3, 4};
  PktInfoCharSlotSkill skills;
  skills.cuid_ = 21;
  skills.skilTIDs_ = {9, 0, 0, 0};
  answer(RecvAckApplySkillInChar, skills);
  EXPECT_EQ(character->EquipSkill, (std::array<int32_t, 4>{9, 0, 0, 0}));
  PktInfoSkillLvUp skill;
  skill.cuid_ = 21;
  skill.skillTID_ = 9;
  skill.skillPT_ = 6;
  // The first pass adds the skill to the list and the second finds it there and raises it, which
  // is why a single entry with level 2 is left.
  for (const uint8_t level : {1, 2}) {
    skill.resultLv_ = level;
    answer(RecvAckLvUpSkill, skill);
  }
  ASSERT_EQ(character->PassvieList.size(), 1u);
  EXPECT_EQ(character->PassvieList[0]->SkillLevel, 2);
  EXPECT_EQ(character->PassviePoint, 6);

  PktInfoGivePresentCharAck present;
  present.cuid_ = 21;
  present.preCnt_ = 4;
  present.expLv_.lv_ = 2;
  answer(RecvAckGivePresentChar, present);
  EXPECT_EQ(character->FavorPreCnt, 4);
  EXPECT_EQ(character->FavorLevel, 2);
  PktInfoCharSecretCntRst reset;
  // A uid that isn't owned is skipped, and one that comes twice still leaves the count at 1.
  reset.chars_.uids_ = {21, 99, 21};
  answer(RecvAckResetSecretCntChar, reset);
  EXPECT_EQ(character->SecretQuestCount, 1);
}

TEST_F(CharacterRequests, AnswersThatNameAnUnknownCharacterEndNothing) {
  answer(RecvAckGradeUpChar, PktInfoCharGradeUp(), kStillWaits);
  answer(RecvAckSetGradeLvChar, PktInfoCharGradeExpLv(), kStillWaits);
  answer(RecvAckSetMainCostumeChar, PktInfoCharSetMainCostumeAck(), kStillWaits);
  answer(RecvAckEquipWeaponChar, PktInfoCharEquipWeapon(), kStillWaits);
  answer(RecvAckApplySkillInChar, PktInfoCharSlotSkill(), kStillWaits);
  answer(RecvAckLvUpSkill, PktInfoSkillLvUp(), kStillWaits);
  answer(RecvAckGivePresentChar, PktInfoGivePresentCharAck(), kStillWaits);

  // val_ is a place counted from 1, so uid 21 with 2 lands at index 1. The old uids are gone
  // afterwards, even though 99 is unknown and its place stays 0, and the request goes on waiting.
  // Once place 1 names 21 too, the request ends and 21 becomes the main character.
  store().UserData->ArrLobbyBgCharUid = {1, 2, 3};
  PktInfoUIDValue places;
  places.infos_.resize(2);
  places.infos_[0].uid_ = 21;
  places.infos_[0].val_ = 2;
  places.infos_[1].uid_ = 99;
  places.infos_[1].val_ = 1;
  answer(RecvAckChangeMainChar, places, kStillWaits);
  EXPECT_EQ(store().UserData->ArrLobbyBgCharUid, (Uids{0, 21, 0}));
  places.infos_[1].uid_ = 21;
  answer(RecvAckChangeMainChar, places);
  EXPECT_EQ(store().UserData->MainCharUID, 21);
}

TEST_F(CharacterRequests, AnswersOnCostumesAndSharedSkills) {
  PktInfoCostume::Piece costume;
  costume.tableID_ = 3;
  // The packet counts colors up to 255 and the store up to 1, so full red ends up as 1.
  costume.part1_.red_ = 255;
  answer(RecvAckSetCostumeDyeing, costume);  // one that isn't owned
  const auto dyed = store().DyeingDataList.emplace_back(std::make_shared<MyDyeingData>());
  dyed->TableId = 3;
  answer(RecvAckSetCostumeDyeing, costume);
  EXPECT_EQ(dyed->DyeingData->PartsColorList[0].r, 1);
  PktInfoCostumeDyeingLock lock;
  lock.costumeID_ = 3;
  lock.lockFlag_ = 6;
  answer(RecvAckCostumeDyeingLock, lock);
  EXPECT_EQ(dyed->LockFlag, 6);

  PktInfoUserSklLvUpAck skill;
  // The answer creates the entry if the skill isn't in the list yet, and the reset below takes it
  // out again by its tid.
  skill.tid_ = 9;
  skill.resultLv_ = 2;
  answer(RecvAckLvUpUserSkill, skill);
  ASSERT_EQ(store().UserData->ListAwakenSkillData.size(), 1u);
  EXPECT_EQ(store().UserData->ListAwakenSkillData[0]->Level, 2);
  PktInfoUserSklReset reset;
  reset.tids_.tids_ = {9};
  answer(RecvAckResetUserSkill, reset);
  EXPECT_TRUE(store().UserData->ListAwakenSkillData.empty());
}

}  // namespace
