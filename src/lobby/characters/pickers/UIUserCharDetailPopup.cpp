/*
 * Shows one character of another player with its skills, cards, weapons and gems. onShown runs
 * InitComponent first, where Find turns the values on the board into member_, rank_ and
 * hidesGems_; the Show methods then read these and leave the board alone. Find sends no request,
 * so the account must hold the matching record already. The model is set up on the one
 * RenderTargetChar, and onHidden takes it down again. The chosen gem lives in gem_, and
 * ShowToolTip draws the tooltip from it.
 */
#include "lobby/characters/pickers/UIUserCharDetailPopup.h"

#include <algorithm>

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "core/widgets/label_places.h"
#include "lobby/characters/RenderTargetChar.h"
#include "lobby/characters/pickers/UIUserCharListSlot.h"
#include "lobby/icons.h"
#include "lobby/inventory/weapon_details.h"
#include "rules/card_growth.h"
#include "rules/character_growth.h"
#include "rules/combat_stats.h"
#include "rules/texts.h"
#include "rules/weapon_growth.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIUserCharDetailPopup)
SCREEN_LAYOUT(UIUserCharDetailPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

template <class T>
static Shared<T> thingAt(const SharedList<T>& list, int32_t index) {
  // Null for an index outside the list, so the -1 that Find uses for a missing place finds nobody.
  return index >= 0 && index < std::ssize(list) ? list[static_cast<size_t>(index)] : nullptr;
}

// --- Whose

void UIUserCharDetailPopup::Find() {
  UIValue& board = *UIValue::Instance();
  // Everything is cleared first: the early returns below then leave nobody, instead of the
  // character of the last opening.
  member_ = {};
  gem_ = nullptr;
  rank_ = 0;
  hidesGems_ = false;
  const auto place = board.GetValue<EParamType::ArenaTeamCharSlot>().value_or(-1);
  const auto take = [&](const Shared<TeamCharData>& member, int32_t rank) {
    if (member) member_ = *member;
    rank_ = rank;
  };
  switch (static_cast<eRankUserType>(board.GetValue<EParamType::RankUserType>().value_or(0))) {
    case eRankUserType::TIMEATTACK: {
      const auto user =
          account().GetTimeAttackRankUserData(board.GetValue<EParamType::TimeAttackRankStageID>().value_or(0),
                                              board.GetValue<EParamType::TimeAttackRankUUID>().value_or(0));
      if (!user) return;
      // A time attack record is put into the form of a team member here, so the rest of the screen
      // needs no second way to draw it.
      member_ = {.CharData = user->CharData,
                 .MainWeaponData = user->WeaponData,
                 .SubWeaponData = user->SubWeaponData,
                 .CardList = user->CardList,
                 .MainGemList = user->MainGemList,
                 .SubGemList = user->SubGemList};
      rank_ = user->Rank;
      return;
    }
    case eRankUserType::ARENA:
      if (const auto& team = account().ArenaRankerDetialData)
        take(thingAt(team->charlist, place), team->Rank);
      return;
    case eRankUserType::ARENA_ENEMY:
      // Only the presence of the key counts, not its value: without it the enemy's gems stay
      // hidden in ShowGems.
      hidesGems_ = !board.ContainsKey(EParamType::IsFriendPVP);
      if (const auto& team = account().MatchTeam) take(thingAt(team->charlist, place), team->Rank);
      return;
    case eRankUserType::ARENATOWER_FRIEND: {
      const auto uid = board.GetValue<EParamType::ArenaTowerFriendCUID>().value_or(0);
      // There is no break, so the test for an empty member_.CharData makes the first match win.
      // Rank 0 keeps the rank hidden.
      for (const auto& team : account().TowerFriendTeamData)
        for (const auto& member : team->charlist)
          if (!member_.CharData && member && member->CharData && member->CharData->CUID == uid)
            take(member, 0);
      return;
    }
    default: return;
  }
}

void UIUserCharDetailPopup::InitComponent() {
  Find();
  const auto& character = member_.CharData;
  auto* stage = RenderTargetChar::Instance();
  if (!stage || !character || !character->TableData) return;
  stage->object()->setActive(true);
  stage->InitRenderTargetChar(character->TableID, character->CUID, character.get());
  stage->SetCostumeBody(character->EquipCostumeID, character->CostumeColor, character->CostumeStateFlag,
                        character->DyeingData.get());
  if (LobbyPlayer* model = stage->RenderPlayer())
    model->PlayAniImmediate(eAnimation::Idle01, eFaceAnimation::Idle01, 0);
}

void UIUserCharDetailPopup::onShown() {
  InitComponent();
  Super::onShown();
}

void UIUserCharDetailPopup::onHidden() {
  Super::onHidden();
  if (auto* stage = RenderTargetChar::Instance()) stage->DestroyRenderTarget();
}

// --- What it shows

void UIUserCharDetailPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  // The tooltip and the rank come before the return because they must be right without a character
  // too: Find emptied gem_, which closes the tooltip of the last opening.
  ShowToolTip();
  ShowRank();
  const auto& character = member_.CharData;
  if (!character || !character->TableData) return;
  FLocalizeString::SetLabel(kNameLabel, character->TableData->Name);
  FLocalizeString::SetLabel(kLevelLabel,
                            GameSupport::GetLevelText(toNumber(eTEXTID::LEVEL_TEXT), character->Level,
                                                      GameSupport::GetCharMaxLevel(character->Grade)));
  if (kGradeSpr) {
    kGradeSpr->setSpriteName(fillIn("grade_{0:D2}", character->Grade));
    kGradeSpr->makeNaturalSize();
  }
  ShowEquippedSkills(kSkillList, UISkillListSlot::ePOS::RANKING, character, object(), member_.CardList);
  ShowCards();
  ShowWeapons();
}

void UIUserCharDetailPopup::ShowRank() {
  // Rank 0 hides all of it, rank 1 shows the first icon, rank 2 and beyond the second.
  Utility::SetActive(kRank, rank_ >= 1);
  setActive(kIcon_1Spr, rank_ == 1);
  setActive(kIcon_2Spr, rank_ > 1);
  FLocalizeString::SetLabel(kRankLabel, eTEXTID::RANK_TEXT, rank_);
}

// The level of its skill stands below it.
template <class T>
void UIUserCharDetailPopup::ShowThing(UIItemListSlot& cell, const Shared<T>& thing) {
  cell.ParentGO = object();
  cell.UpdateSlot(UIItemListSlot::ePosType::Info, -1, thing);
  cell.SetSortLabel(eItemSort::SkillLevel);
  if (cell.kSortLabel) cell.kSortLabel->object()->setPosition({0, -98, 0});
}

void UIUserCharDetailPopup::ShowCards() {
  // Goes by the cells and not by the cards, so with three cells and two cards the third is hidden.
  for (size_t i = 0; i < kCardItemList.size(); ++i) {
    const auto card = thingAt(member_.CardList, static_cast<int32_t>(i));
    setActive(kCardItemList[i], card != nullptr);
    if (!card || !kCardItemList[i]) continue;
    ShowThing(*kCardItemList[i], card);
  }
  // The skill shown in words is that of the first card; if its row has no MainSkillEffectName
  // above 0, the block is hidden.
  const auto main = thingAt(member_.CardList, 0);
  const auto* row = main ? main->TableData : nullptr;
  Utility::SetActive(kMainSkill, row && row->MainSkillEffectName > 0);
  if (!row || row->MainSkillEffectName <= 0) return;
  const FLocalizeString& texts = *FLocalizeString::Instance();
  FLocalizeString::SetLabel(kMainSkillNameLabel, row->MainSkillEffectName);
  FLocalizeString::SetLabel(kMainSkillDesceLabel, GameSupport::GetCardMainSkillDesc(*row, main->Wake));
  FLocalizeString::SetLabel(kMainSkillLevelLabel,
                            main->Wake != 0 ? texts.GetText(eTEXTID::COUNT_TEXT_COLOR,
                                                            texts.GetText(eTEXTID::PLUS_TEXT, main->Wake))
                                            : "");
  PlaceBehind(kMainSkillLevelLabel, kMainSkillNameLabel);
  setActive(kMainSkillTimeLabel, row->CoolTime != 0);
  FLocalizeString::SetLabel(kMainSkillTimeLabel, eTEXTID::SECONDS_TEXT, row->CoolTime);
}

void UIUserCharDetailPopup::ShowWeapons() {
  const auto fill = [this](UIItemListSlot* cell, const Shared<WeaponData>& weapon) {
    setActive(cell, weapon != nullptr);
    if (cell && weapon) ShowThing(*cell, weapon);
  };
  const auto &main = member_.MainWeaponData, &sub = member_.SubWeaponData;
  Utility::SetActive(kWeapon, main != nullptr);
  fill(kWeaponItemListSlot, main);
  fill(kSubWeaponItemListSlot, sub);
  // Called without a weapon too, as that switches off every gem place.
  ShowGems(main.get(), member_.MainGemList, kGemList);
  ShowGems(sub.get(), member_.SubGemList, kSubGemList);
  if (main && main->TableData)
    ShowWeaponSkill(*main, {kWeaponSkillNameLabel, kWeaponSkillLevelLabel, kWeaponSkillDescLabel,
                            kWeaponSkillCountSpr, kWeaponSkillCountLabel});
}

void UIUserCharDetailPopup::ShowGems(const WeaponData* weapon, const SharedList<GemData>& gems,
                                     const std::vector<GemPlace>& places) const {
  constexpr int32_t kFullyAwake = 2;
  // An empty gem list counts like hidden gems: most and open are 0 and all places go, locked ones
  // included.
  const bool isShown = weapon && weapon->TableData && !hidesGems_ && !gems.empty();
  const int32_t grade = isShown ? weapon->TableData->Grade : 0;
  const int32_t most = isShown ? GameSupport::GetWeaponGradeSlotCount(grade, kFullyAwake) : 0;
  const int32_t open = isShown ? GameSupport::GetWeaponGradeSlotCount(grade, weapon->Wake) : 0;
  // most is what the weapon's grade gives at full wake, open what it gives now. If these are 4 and
  // 3, places 0 to 2 are open, place 3 carries the lock, and from 4 on the buttons are hidden.
  for (int32_t i = 0; i < std::ssize(places); ++i) {
    const GemPlace& place = places[static_cast<size_t>(i)];
    const auto gem = i < most ? thingAt(gems, i) : nullptr;
    const auto* row = gem ? gem->TableData : nullptr;
    setActive(place.kButton, i < most);
    setActive(place.kLockSpr, i < most && i >= open);
    setActive(place.kGemTex, row != nullptr);
    if (row && place.kGemTex) place.kGemTex->setTexture(GameSupport::LoadIcon("Icon/Item/" + row->Icon));
  }
}

// --- A gem from near

static const GameTable::Gem::Param* rowOf(const Shared<GemData>& gem) {
  return gem ? gem->TableData : nullptr;
}

void UIUserCharDetailPopup::ChooseGem(const SharedList<GemData>& gems, int32_t index) {
  const auto gem = thingAt(gems, index);
  // A touch on a place without a gem changes nothing, so an open tooltip stays with its gem.
  if (!rowOf(gem)) return;
  gem_ = gem;
  ShowToolTip();
}

void UIUserCharDetailPopup::OnClick_HideToolTip() {
  gem_ = nullptr;
  ShowToolTip();
}

void UIUserCharDetailPopup::ShowToolTip() {
  const auto* row = rowOf(gem_);
  Utility::SetActive(kGem_Tooltip, row != nullptr);
  if (!row) return;
  const auto show = [&](UIStatusUnit* line, int32_t type) {
    if (line)
      line->InitStatusUnit(toNumber(eTEXTID::STAT_POWER) + type,
                           GameSupport::GetTypeStatusGem(type, gem_->Level, gem_->Wake, *row));
  };
  show(kGemStatusUnit_00, row->MainType);
  // A gem with the same type twice shows one line; the second is filled as well but switched off.
  setActive(kGemStatusUnit_01, row->SubType != row->MainType);
  show(kGemStatusUnit_01, row->SubType);
  for (int32_t i = 0; i < std::ssize(kGemOptList); ++i) {
    UIGemOptUnit* line = kGemOptList[static_cast<size_t>(i)];
    // Wake tells how many options are open: with a Wake of 2 and four lines, 0 and 1 show their
    // option, 2 and 3 are locked.
    if (line) i < gem_->Wake ? line->Opt(*gem_, i) : line->Lock(i);
  }
}
