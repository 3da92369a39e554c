/*
 * Adds a gem's icon, its two stats and its options to the shared info screen. Read() fetches the
 * gem and ShowThing() draws it, ending with ShowOptions(), where the gem's wake decides how many
 * options are open. A gem's one possible user is a weapon, which is where the shared equip button
 * then leads.
 */
#include "lobby/inventory/info/UIGemInfoPopup.h"

#include "core/util/scene_objects.h"
#include "lobby/icons.h"
#include "lobby/shell/LobbyUIManager.h"
#include "rules/combat_stats.h"

REGISTER_CLASS(UIGemInfoPopup)
SCREEN_LAYOUT(UIGemInfoPopup,
              {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}, .counts = {{"kGemOptList", 5}}})

bool UIGemInfoPopup::Read() {
  gem_ = OnBoard<GemData, EParamType::GemUID>();
  return gem_ != nullptr;
}

void UIGemInfoPopup::ShowThing() {
  const GemData& gem = *gem_;
  const GameTable::Gem::Param& row = *gem.TableData;
  // Sets uid_, which ShowOptions() needs for IsOwn().
  ShowGrowth(gem);
  if (kGemTex) kGemTex->setTexture(GameSupport::LoadIcon("Icon/Item/" + row.Icon));

  const auto stat = [&](UIStatusUnit* line, int32_t type) {
    if (line)
      line->InitStatusUnit(toNumber(eTEXTID::STAT_POWER) + type,
                           GameSupport::GetTypeStatusGem(type, gem.Level, gem.Wake, row));
  };
  stat(kWidgets->kFirstStat, row.MainType);
  stat(kWidgets->kSecondStat, row.SubType);
  // A gem with the same main and sub type shows one line.
  setActive(kWidgets->kSecondStat, row.MainType != row.SubType);
  ShowOptions();
}

void UIGemInfoPopup::ShowOptions() {
  Utility::SetActive(kOpt, IsOwn());
  setActive(kOptChangeBtn, IsOwn());
  if (kOptChangeBtn) kOptChangeBtn->setEnabled(gem_->Wake != 0);
  for (size_t i = 0; i < kGemOptList.size(); ++i) {
    const auto slot = static_cast<int32_t>(i);
    if (!kGemOptList[i]) continue;
    // Each wake opens one slot: with wake 3, slots 0 to 2 show options and slots 3 and 4 are
    // locked. At wake 0 all are locked and there is nothing to change, hence the disabled button.
    if (slot < gem_->Wake)
      kGemOptList[i]->Opt(*gem_, slot);
    else
      kGemOptList[i]->Lock(slot);
  }
}

ThingInfoPopup::Places UIGemInfoPopup::FindPlaces() const {
  return {.weapon = account().GetEquipGemWeaponData(gem_->GemUID)};
}

void UIGemInfoPopup::OnClick_OptChangeBtn() {
  if (gem_ && IsOwn()) Open("GemOptChangePopup");
}

// Gems are chosen for a weapon by what they are now.
void UIGemInfoPopup::OnClickClose() {
  // The choosing screen is set up anew before this one closes.
  if (LobbyUIManager* lobby = LobbyUIManager::Instance()) lobby->InitComponent("WeaponGemSeletePopup");
  Super::OnClickClose();
}
