/*
 * Fills one slot widget in three forms: a plain tab with a sprite, a banner of the server, or a
 * tab of the gacha. Each UpdateSlot goes through Begin(), which drops the data of the earlier
 * form, and then switches the parts that its own form uses. index_ serves both ways: a tap hands
 * it to the owning panel, and the gacha form compares it with the selected tab. Banners outside
 * such panels lead on through GameSupport::MoveUI.
 */
#include "lobby/shell/UIBannerSlot.h"

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/device/BannerManager.h"
#include "core/util/scene_objects.h"
#include "lobby/missions/passes/UIPassMissionPopup.h"
#include "lobby/shell/RemotePicture.h"
#include "lobby/shell/screen_links.h"
#include "lobby/store/gacha/UIGachaPanel.h"
#include "rules/store_sales.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIBannerSlot)

// --- Its forms

void UIBannerSlot::Begin(ePosType pos, int32_t index) {
  // Slots may be filled again in another form, so both data pointers are cleared; a tap can't
  // follow an old banner.
  pos_ = pos;
  index_ = index;
  bannerdata_ = nullptr;
  gachatab_ = nullptr;
  setActive(kLoadingSpr, false);
  setActive(kSelSpr, false);
  setActive(kNoticeSpr, false);
}

void UIBannerSlot::UpdateSlot(ePosType pos, int32_t index, int32_t selectIndex) {
  Begin(pos, index);
  setActive(kBannerSpr, true);
  setActive(kBannerTex, false);
  setActive(kSelSpr, index == selectIndex);
}

void UIBannerSlot::UpdateSlot(ePosType pos, int32_t index, Shared<BannerData> data) {
  Begin(pos, index);
  bannerdata_ = std::move(data);
  setActive(kBannerSpr, false);
  setActive(kBannerTex, true);
  Utility::SetActive(kCompleteObj, false);
  if (!bannerdata_) return;
  // FuntionValue3 is a set of bits, so one banner can carry several badges at once.
  const auto has = [badges = toNumber(bannerdata_->FuntionValue3)](eBannerFuntionValue3Flag badge) {
    return (badges & toNumber(badge)) != 0;
  };
  setActive(kRepeatSpr, has(eBannerFuntionValue3Flag::Retro));
  setActive(kLimitedSpr, has(eBannerFuntionValue3Flag::Limit));
  RemotePicture::Show(kBannerTex, bannerdata_->UrlImage,
                      BannerManager::HasPlatformPicture(static_cast<eBannerType>(bannerdata_->BannerType)),
                      bannerdata_->Localizes[0]);
  BannerSetup();
}

void UIBannerSlot::OnClick_Slot() {
  // The owner decides before the banner does: inside these two panels a tap selects a tab and
  // never follows a link.
  if (auto* gacha = Owner<UIGachaPanel>()) return gacha->SetSeleteTab(index_);
  if (auto* passes = Owner<UIPassMissionPopup>()) return passes->SetPassTab(index_);
  if (!bannerdata_) return;
  // A "PackagePopup" banner reacts to taps only in the Event position.
  if (pos_ != ePosType::Event && bannerdata_->FunctionValue1 == "PackagePopup") return;
  GameSupport::MoveUI(bannerdata_->FunctionType, bannerdata_->FunctionValue1, bannerdata_->FunctionValue2,
                      "");
}

// --- The texts of a banner

void UIBannerSlot::ShowName(int32_t type, int32_t text) {
  // The labels are alternatives, one for each look. A type outside the list, such as -1, hides
  // them all.
  for (int32_t i = 0; i < std::ssize(kGachaLabelTypeList); ++i) {
    Label* label = kGachaLabelTypeList[static_cast<size_t>(i)];
    setActive(label, i == type);
    if (i == type) FLocalizeString::SetLabel(label, text);
  }
}

// The look of the name on a banner that leads to the gacha or the store; none for one without a name there.
static std::optional<int32_t> nameTypeOf(const std::string& target) {
  constexpr int32_t kGoods = 2;
  if (target == "CASH" || target == "GOLD") return kGoods;
  if (target.find("PICKUP") == std::string::npos) return std::nullopt;
  // Only the first digit counts: "PICKUP1" and "PICKUP3" give look 0, "PICKUP2" gives 1 and
  // "PICKUP4" gives 3. Without a digit, or with 0, there is no name.
  const size_t digit = target.find_first_of("0123456789");
  const int32_t number = digit == std::string::npos ? 0 : target[digit] - '0';
  if (number < 1) return std::nullopt;
  return number == 3 ? 0 : number - 1;
}

void UIBannerSlot::BannerSetup() {
  constexpr int32_t kNone = -1;
  // Everything is hidden first, because the returns and branches below only switch on what they
  // need.
  ShowName(kNone, 0);
  setActive(kDescriptionLabel, false);
  Utility::SetActive(kCharPackageObj, false);
  const std::string kind = upperCase(bannerdata_->FunctionValue1);
  // The function may be written as a name or as a number; text that is neither becomes None and
  // ends the setup.
  const auto function = enumValue<eBannerFuncType>(kind).value_or(
      static_cast<eBannerFuncType>(parseInt32(kind).value_or(toNumber(eBannerFuncType::None))));
  if (function != eBannerFuncType::GACHA && function != eBannerFuncType::STORE) return;

  const std::string& target = bannerdata_->FunctionValue2;
  if (const auto type = nameTypeOf(target)) {
    ShowName(*type, bannerdata_->Name);
    setActive(kDescriptionLabel, true);
    FLocalizeString::SetLabel(kDescriptionLabel, bannerdata_->Desc);
  } else if (enumValue<eBannerFuncType>(target)) {
    Utility::SetActive(kCharPackageObj, true);
    FLocalizeString::SetLabel(kCharPackageLabel, bannerdata_->Name);
  }
}

// --- A tab of the gacha

bool GachaTabParam::Has(eGachaPickupType badge) const {
  // Value1 is a comma-separated list in which each part is a bit's position or a badge's name. "3"
  // stands for the badge with the value 8, while a part that isn't a number is trimmed and
  // compared by name. Positions from 31 on match nothing, which keeps the shift within 32 bits.
  const auto parts = split(Value1, U',');
  return std::any_of(parts.begin(), parts.end(), [badge](const std::string& part) {
    const int32_t bit = parseInt32(part).value_or(-1);
    return bit >= 0 ? bit < 31 && 1 << bit == toNumber(badge)
                    : enumValue<eGachaPickupType>(trimmed(part)) == badge;
  });
}

static const auto* displayedGoods(int32_t id) {
  const auto& table = account().GameClientTable;
  // Null while the client table isn't there, so callers have to check it as they would an unknown
  // id.
  return table ? table->FindStoreDisplayGoods(id) : nullptr;
}

void UIBannerSlot::UpdateSlot(ePosType pos, int32_t index, std::shared_ptr<const GachaTabParam> data) {
  Begin(pos, index);
  gachatab_ = std::move(data);
  Utility::SetActive(kDesireGaugeObj, false);
  Utility::SetActive(kCompleteObj, false);
  setActive(kDesireIconSpr, false);
  setActive(kLimitedSpr, gachatab_ && gachatab_->Has(eGachaPickupType::Limit));
  setActive(kRepeatSpr, gachatab_ && gachatab_->Has(eGachaPickupType::Retro));
  if (!gachatab_) return;

  ShowGachaTexts(*gachatab_);
  ShowGachaMarks(*gachatab_);
  ShowGachaPicture(*gachatab_);

  // Only the selected tab has full size; the others are shown at 0.9. A slot outside a gacha panel
  // counts as unselected.
  const auto* gacha = Owner<UIGachaPanel>();
  const bool isSelected = gacha && gacha->SeleteTab() == index_;
  setActive(kSelSpr, isSelected);
  object()->setScale(isSelected ? Vec3{1, 1, 1} : Vec3{0.9f, 0.9f, 1});
}

void UIBannerSlot::ShowGachaTexts(const GachaTabParam& tab) {
  // Pickups come first, whatever their category: with a Limit or Retro badge they take look 0,
  // otherwise look 1. Category 13 takes look 3; 10 to 12 and 15 take look 2.
  if (tab.IsPickup())
    ShowName(tab.Has(eGachaPickupType::Limit) || tab.Has(eGachaPickupType::Retro) ? 0 : 1, tab.Name);
  else if (tab.Category == 13)
    ShowName(3, tab.Name);
  else if ((tab.Category >= 10 && tab.Category <= 12) || tab.Category == 15)
    ShowName(2, tab.Name);

  setActive(kDescriptionLabel, tab.Desc != 0);
  // The description of a "PICKUP2" tab has the character's name filled in, found through the goods
  // of its first store id. If any step of that finds nothing, the text is shown without it.
  const auto* goods = tab.Type == "PICKUP2" ? displayedGoods(tab.StoreID1) : nullptr;
  if (const auto* character = goods ? Rows().FindCharacter(goods->CharacterID) : nullptr)
    FLocalizeString::SetLabel(kDescriptionLabel, tab.Desc,
                              FLocalizeString::Instance()->GetText(character->Name));
  else
    FLocalizeString::SetLabel(kDescriptionLabel, tab.Desc);
}

void UIBannerSlot::ShowGachaMarks(const GachaTabParam& tab) {
  const GameConfig& config = CurrentGameConfig();
  // Three answers: empty if the goods or their store offer can't be found, else whether the offer
  // gives points.
  const auto bringsPoints = [](int32_t displayId) {
    const auto* goods = displayedGoods(displayId);
    const auto* offer = goods ? Rows().FindStore(goods->StoreID) : nullptr;
    return offer ? std::optional(offer->GetableDP != 0) : std::nullopt;
  };
  const auto first = bringsPoints(tab.StoreID1), second = bringsPoints(tab.StoreID2);
  // Both offers must be found, and one of them must give points: 0 and 10 show the icon, 10 and a
  // missing offer don't. The bare names test for presence, the starred ones for the answer.
  const bool isShownWithPoints = first && second && (*first || *second);
  setActive(kDesireIconSpr, isShownWithPoints || tab.Type == "CASH" || tab.Type == "ROTATION");

  if (tab.Type == "GOLD") {
    setActive(kNoticeSpr, GameSupport::IsStoreSaleApply(config.FreeGachaStoreID) ||
                              GameSupport::IsStoreSaleApply(config.SaleGoldGachaStoreID));
  } else if (tab.Type == "CASH") {
    setActive(kNoticeSpr, GameSupport::IsStoreSaleApply(config.SalePremiumGachaStoreID));
  } else if (tab.Type == "DESIRE") {
    const int64_t points = account().UserData->GetGoods(eGOODSTYPE::DESIREPOINT);
    // At least 1, so that a limit of 0 in the config doesn't divide by zero. With 150 points and a
    // limit of 300 the gauge stands at 0.5.
    const auto most = static_cast<float>(std::max(config.LimitMaxDP, 1));
    Utility::SetActive(kDesireGaugeObj, true);
    Utility::SetActive(kDesireGaugeMaxEff, points >= config.LimitMaxDP);
    if (kDesireGaugeUnit) kDesireGaugeUnit->InitGaugeUnit(static_cast<float>(points) / most, 0);
  }
}

void UIBannerSlot::ShowGachaPicture(const GachaTabParam& tab) {
  // TabIcon has two meanings: a sprite's name for a tab of the table, otherwise the name of a
  // server picture to be fetched. Just one of the two widgets is shown.
  setActive(kBannerSpr, tab.IsOfTable());
  setActive(kBannerTex, !tab.IsOfTable());
  if (!tab.IsOfTable())
    RemotePicture::Show(kBannerTex, tab.TabIcon, false, tab.Localize[0]);
  else if (kBannerSpr)
    kBannerSpr->setSpriteName(tab.TabIcon);
}
