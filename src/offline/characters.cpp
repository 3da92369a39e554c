// The player's profile, and characters with their skills, costumes and weapons.

#include "assets/config/game_config.h"
#include "offline/NetLocalSvr.h"
#include "rules/character_growth.h"
#include "rules/character_skills.h"
#include "rules/requirements.h"

// --- Profile

void NetLocalSvr::Proc_ReqUserSetMark(int32_t mark, const Done& done) {
  // Marks that the account does not have are refused with 2, before the profile changes.
  if (!account().IsUserMark(mark)) return done(2, nullptr);
  account().UserData->UserMarkID = mark;
  Save(done);
}
void NetLocalSvr::Proc_ReqUserSetName(const std::string& nickname, const Done& done) {
  account().UserData->NickName = nickname;
  Save(done);
}
void NetLocalSvr::Proc_ReqUserSetCommentMsg(const std::string& word, const Done& done) {
  account().UserData->UserWord = word;
  Save(done);
}

// All themes are open to everybody.
void NetLocalSvr::Proc_ReqUserLobbyThemeList(const Done& done) {
  // The list is filled anew at each request; without clearing it the themes would be there twice
  // the second time. Nothing is saved, as it follows from the tables.
  account().UserLobbyThemeList.clear();
  for (const auto& theme : Rows().LobbyThemes) account().UserLobbyThemeList.push_back(theme.ID);
  done(0, nullptr);
}
void NetLocalSvr::Proc_ReqUserSetLobbyTheme(int32_t theme, const Done& done) {
  // Being in the table is enough, in keeping with the list above.
  if (!Rows().FindLobbyTheme(theme)) return done(1, nullptr);
  account().UserData->UserLobbyThemeID = theme;
  Save(done);
}

// --- Characters

void NetLocalSvr::Proc_LobbyChars(const Uids& charuids, const Done& done) {
  const auto isOwned = [](int64_t uid) { return account().GetCharData(uid) != nullptr; };
  // The first one becomes the main character, so it has to be real. It is tested apart because the
  // next test lets 0 pass, and the test for an empty list must come before the first is read.
  if (charuids.empty() || !isOwned(charuids[0])) return done(2, nullptr);
  // Further places may be 0, which leaves them empty.
  if (!std::ranges::all_of(charuids, [&](int64_t uid) { return uid == 0 || isOwned(uid); }))
    return done(2, nullptr);
  account().UserData->MainCharUID = charuids[0];
  account().UserData->ArrLobbyBgCharUid = charuids;
  Save(done);
}

void NetLocalSvr::Proc_CharGardeUpRequest(int64_t charuid, const Done& done) {
  const auto character = account().GetCharData(charuid);
  if (!character || !character->TableData || GameSupport::IsMaxGrade(character->Grade))
    return done(1, nullptr);
  // Looked up by the grade before the rise, which is also the grade that is paid from.
  const auto* price = GameSupport::requirementAt(character->TableData->WakeReqGroup, character->Grade);
  if (!CanPay(price)) return done(1, nullptr);
  Pay(*price);
  ++character->Grade;
  // The new grade is compared: were the start grade 5, the step from 4 to 5 would already bring
  // points.
  if (character->Grade >= CurrentGameConfig().CharWPStartGrade)
    account().UserData->AddGoods(eGOODSTYPE::AWAKEPOINT, CurrentGameConfig().CharAwakeGetWP);
  Save(done);
}

void NetLocalSvr::Proc_CharCostumeEquip(int64_t charuid, int32_t costumeid, int32_t costumecolor,
                                        int32_t costumeflag, const Done& done) {
  const auto character = account().GetCharData(charuid);
  const auto* costume = Rows().FindCostume(costumeid);
  // Having the costume is not enough, as it must also be made for this very character.
  if (!character || !costume || costume->CharacterID != character->TableID ||
      !account().HasCostume(costumeid))
    return done(1, nullptr);
  character->EquipCostumeID = costumeid;
  character->CostumeStateFlag = costumeflag;
  character->CostumeColor = costumecolor;
  Save(done);
}

void NetLocalSvr::Proc_WeaponCharEquip(int64_t charuid, int64_t mainWeaponUID, int64_t subWeaponUID,
                                       int32_t mainSkinTID, int32_t subSkinTID, const Done& done) {
  const auto character = account().GetCharData(charuid);
  // Equal uids would put one weapon into both hands. Two zeros are equal as well, so a character
  // cannot be left without any weapon.
  if (!character || mainWeaponUID == subWeaponUID) return done(1, nullptr);
  for (const int64_t uid : {mainWeaponUID, subWeaponUID}) {
    // Only the second weapon may be missing. The two differ by now, so a main weapon of 0 does not
    // match here and goes on to the lookup like any other uid.
    if (uid == 0 && uid == subWeaponUID) continue;
    const auto weapon = account().GetWeaponData(uid);
    // The results tell the cases apart: 2 for a weapon that is not there, 3 for one that belongs
    // to another character.
    if (!weapon) return done(2, nullptr);
    if (!weapon->TableData || weapon->TableData->CharacterID != character->TableID) return done(3, nullptr);
  }
  character->EquipWeaponUID = mainWeaponUID;
  character->EquipWeaponSkinTID = mainSkinTID;
  character->EquipWeapon2UID = subWeaponUID;
  // Without a second weapon no skin for it is kept, whatever was asked for.
  character->EquipWeapon2SkinTID = subWeaponUID == 0 ? 0 : subSkinTID;
  Save(done);
}

// --- Skills

void NetLocalSvr::Proc_CharSkillPassiveLevelUp(int64_t charuid, int32_t skillid, const Done& done) {
  const auto character = account().GetCharData(charuid);
  const auto* skill = Rows().FindCharacterSkillPassive(skillid);
  if (!character || !skill || skill->CharacterID != character->TableID) return done(1, nullptr);
  const auto learned = firstOf(character->PassvieList, &PassiveData::SkillID, skillid);
  // A skill not yet learned counts as level 0, so learning it costs the first row of its prices
  // and each rise the row of the level it starts from.
  const int32_t level = learned ? learned->SkillLevel : 0;
  const auto* price = GameSupport::requirementAt(skill->ItemReqListID, level);
  UserData& user = *account().UserData;
  // GoodsValue is paid in the character's own skill points here, not in goods of the account. A
  // missing price row is refused before its fields are read.
  if ((learned && level >= skill->MaxLevel) || !price || character->Level < price->LimitLevel ||
      character->PassviePoint < price->GoodsValue || !user.IsGoods(eGOODSTYPE::GOLD, price->Gold))
    return done(1, nullptr);

  // Learning and raising share the checks and the payment, and only this step differs. A new skill
  // enters at level 1.
  if (learned)
    ++learned->SkillLevel;
  else
    AddSkill(*character, skillid, 1);
  // Payment is taken once nothing can fail any more, so points and gold go together or not at all.
  character->PassviePoint -= price->GoodsValue;
  user.SubGoods(eGOODSTYPE::GOLD, price->Gold);
  Save(done);
}

void NetLocalSvr::Proc_CharSkillUpdate(int64_t charuid, const Ids& skills, const Done& done) {
  const auto character = account().GetCharData(charuid);
  // A longer list would be copied past the end of the slots. A shorter one fills the first slots
  // and leaves the rest as they were.
  if (!character || skills.size() > character->EquipSkill.size()) return done(1, nullptr);
  std::copy(skills.begin(), skills.end(), character->EquipSkill.begin());
  Save(done);
}

void NetLocalSvr::Proc_CharSkillEquip(int64_t charuid, int32_t slot, int32_t skillid, const Done& done) {
  const auto character = account().GetCharData(charuid);
  const auto* skill = Rows().FindCharacterSkillPassive(skillid);
  const std::vector<int32_t>& limits = CurrentGameConfig().CharSkillSlotLimitLevel;
  // The slot is held within the list of limits before a limit is read from it. The skill must be
  // learned and the character's level high enough. Skills of type 3 fit only the last slot, and
  // that slot takes no others.
  if (!character || !skill || slot < 0 || slot > GameSupport::kLastSkillSlot || slot >= std::ssize(limits) ||
      !firstOf(character->PassvieList, &PassiveData::SkillID, skillid) ||
      (skill->Type == 3) != (slot == GameSupport::kLastSkillSlot) || character->Level < limits[slot])
    return done(1, nullptr);
  // A skill sits in one slot at a time, so it first leaves the one it was in. This must come
  // before the next line, or it would wipe the new slot too.
  std::replace(character->EquipSkill.begin(), character->EquipSkill.end(), skillid, 0);
  character->EquipSkill[slot] = skillid;
  Save(done);
}

void NetLocalSvr::Proc_CharSkillRemove(int64_t charuid, int32_t slot, const Done& done) {
  const auto character = account().GetCharData(charuid);
  // The last slot is refused here, although Proc_CharSkillEquip can fill it.
  if (!character || slot < 0 || slot >= GameSupport::kLastSkillSlot) return done(1, nullptr);
  character->EquipSkill[slot] = 0;
  Save(done);
}

// --- Skills that all characters share

void NetLocalSvr::Proc_ReqLvUpUserSkill(int32_t tableid, const Done& done) {
  UserData& user = *account().UserData;
  const auto* skill = Rows().FindAwakeSkill(tableid);
  const auto learned = firstOf(user.ListAwakenSkillData, &AwakenSkillInfo::TableId, tableid);
  const int32_t level = learned ? learned->Level : 0;
  // A null price stands for three cases at once: an unknown skill, one at its highest level, and a
  // level without a row.
  const auto* price =
      skill && level < skill->MaxLevel ? GameSupport::requirementAt(skill->ItemReqListID, level) : nullptr;
  // Here GoodsValue is counted in awakening points, which the account holds for all characters
  // together.
  if (!price || !user.IsGoods(eGOODSTYPE::GOLD, price->Gold) ||
      !user.IsGoods(eGOODSTYPE::AWAKEPOINT, price->GoodsValue))
    return done(1, nullptr);
  // The whole entry is written, so a new one and an old one are treated alike: unlearned becomes
  // level 1, and level 3 becomes 4.
  firstOrNew(user.ListAwakenSkillData, &AwakenSkillInfo::TableId, tableid) = {tableid, level + 1};
  user.SubGoods(eGOODSTYPE::GOLD, price->Gold);
  user.SubGoods(eGOODSTYPE::AWAKEPOINT, price->GoodsValue);
  Save(done);
}

void NetLocalSvr::Proc_ReqResetUserSkill(const Done& done) {
  UserData& user = *account().UserData;
  const int32_t price = CurrentGameConfig().AwakeSkillClearCash;
  // Tested before the price, so that nobody pays for forgetting nothing. The results differ: 1
  // when no skill is learned, 2 when cash is short.
  if (!user.HasAwakenSkill()) return done(1, nullptr);
  if (!user.IsGoods(eGOODSTYPE::CASH, price)) return done(2, nullptr);
  user.SubGoods(eGOODSTYPE::CASH, price);
  ForgetSharedSkills();
  Save(done);
}

// Gives back the points that the shared skills cost, without asking a price. False means that
// there was nothing to forget.
bool NetLocalSvr::ForgetSharedSkills() {
  UserData& user = *account().UserData;
  if (!user.HasAwakenSkill()) return false;
  // The points are reckoned from the skills still listed, so this has to come before the list is
  // cleared.
  user.AddGoods(eGOODSTYPE::AWAKEPOINT, GameSupport::SpentAwakenPoints());
  user.ListAwakenSkillData.clear();
  return true;
}

// --- Secret stages

void NetLocalSvr::Proc_ReqResetSecretCntChar(const Uids& charuids, const Done& done) {
  const ::GameConfig& config = CurrentGameConfig();
  // Each character costs the same: three of them at 2 tickets each need 6.
  const auto count = static_cast<int32_t>(charuids.size()) * config.SecretResetTicketCount;
  const auto tickets = account().GetItemData(config.SecretResetTicketID);
  // All characters are looked up before tickets are taken, so the loop below can use them without
  // asking again.
  for (const int64_t uid : charuids)
    if (!account().GetCharData(uid)) return done(1, nullptr);
  // An empty request needs no tickets and is refused here too.
  if (count < 1 || !tickets || tickets->Count < count) return done(2, nullptr);
  DelItem(tickets->ItemUID, count);
  // The count is set to the full number of entries, not added to what was left.
  for (const int64_t uid : charuids)
    account().GetCharData(uid)->SecretQuestCount = config.SecretQuestEntranceCount;
  Save(done);
}
