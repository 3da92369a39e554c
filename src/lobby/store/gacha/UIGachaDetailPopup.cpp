/*
 * Lists the prizes of a store offer with their chances. Open leaves the id of the offer in UIValue
 * and shows the popup; InitComponent then turns the rows of the offer's random group into
 * gachadetaillist_ and adds up their weights in totalrate_. The slots get their prizes from that
 * list through the callbacks of the FList, and Renewal sums it up again by grade. Both kinds of
 * chances come from PercentOf, so the total has to be complete before the first one is worked out.
 */
#include "lobby/store/gacha/UIGachaDetailPopup.h"

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "lobby/icons.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/reward_popups.h"
#include "rules/card_growth.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIGachaDetailListSlot)
REGISTER_CLASS(UIGachaDetailPopup)
SCREEN_LAYOUT(UIGachaDetailPopup, {.depth = 450,
                                   .scenes = {"Lobby"},
                                   .values = {{"Type", "Popup"}},
                                   .rows = {{"_CardListInstance", "UIGachaDetailListSlot"}},
                                   .counts = {{"kRateLabelList", 4}, {"kRatSprList", 4}}})

// --- A prize

void UIGachaDetailListSlot::UpdateSlot(const GachaDetailData& data) {
  // Kept for OnClick_Slot, which needs the type and index later.
  data_ = data;
  if (kGradeSpr) {
    kGradeSpr->setSpriteName(fillIn("itemgrade_S_{0}", data.Grade));
    kGradeSpr->makeNaturalSize();
  }
  FLocalizeString::SetLabel(kNameLabel, data.Name);
  FLocalizeString::SetLabel(kRateLabel, data.Percent);
  ShowRate(data.Value != 0);

  const auto type = static_cast<eREWARDTYPE>(data.ProductType);
  // The type decides which table ProductIndex belongs to, so other kinds skip the lookup. The null
  // then hides the picture, which matters when a slot is filled again: a gem ends up with neither
  // hero nor card mark.
  const auto* weapon = type == eREWARDTYPE::WEAPON ? Rows().FindWeapon(data.ProductIndex) : nullptr;
  const auto* hero = weapon ? Rows().FindCharacter(weapon->CharacterID) : nullptr;
  setActive(kWeaponCharTex, hero);
  if (hero && kWeaponCharTex)
    kWeaponCharTex->setTexture(GameSupport::LoadIcon(fillIn("Icon/Set/Set_Chara_{0}.png", hero->Icon)));
  const auto* card = type == eREWARDTYPE::CARD ? Rows().FindCard(data.ProductIndex) : nullptr;
  setActive(kCardTypeSpr, card);
  if (card && kCardTypeSpr)
    kCardTypeSpr->setSpriteName(std::string(GameSupport::GetCardTypeSpriteName(eSTAGE_CONDI(card->Type))));
}

void UIGachaDetailListSlot::ShowRate(bool isRaised) {
  const GameConfig& config = CurrentGameConfig();
  setActive(kRateUpSpr, isRaised);
  // Sets color and effect in both cases, so that a slot filled again with a usual prize loses the
  // marks of a raised one.
  const auto paint = [isRaised, &config](Label* label, const Color& usual) {
    if (!label) return;
    label->setColor(isRaised ? config.GachaPickupFontColor : usual);
    label->setEffect(isRaised ? TextEffect::Outline8 : TextEffect::None);
  };
  paint(kNameLabel, config.GachaNameColor);
  paint(kRateLabel, config.GachaRateColor);
}

void UIGachaDetailListSlot::OnClick_Slot() {
  GameSupport::OpenRewardTableDataInfoPopup(RewardData(data_.ProductType, data_.ProductIndex, 0));
}

// --- All of them

void UIGachaDetailPopup::Open(int32_t storeId) {
  // Has to be set before the popup is shown, since InitComponent reads it then.
  UIValue::Instance()->SetValue<EParamType::GachaDetailStoreID>(storeId);
  LobbyUIManager::Instance()->ShowUI("GachaDetailPopup");
}

void UIGachaDetailPopup::onCreated() {
  Super::onCreated();
  if (!CardListInstance) return;
  CardListInstance->EventUpdate = {this, &UIGachaDetailPopup::UpdateCardListSlot};
  CardListInstance->EventGetItemCount = {this, &UIGachaDetailPopup::GetCardElementCount};
  CardListInstance->InitBottomFixing();
}

void UIGachaDetailPopup::onShown() {
  InitComponent();
  Super::onShown();
}

void UIGachaDetailPopup::UpdateCardListSlot(int32_t index, SceneObject* slot) {
  auto* prize = slot->get<UIGachaDetailListSlot>();
  if (!prize || index < 0 || index >= GetCardElementCount()) return;
  prize->ParentGO = object();
  prize->UpdateSlot(gachadetaillist_[static_cast<size_t>(index)]);
}

// Heroes, goods and the like aren't listed; nothing comes of a row whose thing is missing.
static std::optional<GachaDetailData> prizeOf(const GameTable::Random::Param& row) {
  constexpr int32_t kName = 400;  // one text for each kind
  // Works for each row type that has Grade and Name. The text id is 400 plus the kind, with the
  // thing's own name put in: ProductType 3 uses text 403. Percent stays empty, as the total isn't
  // known yet.
  const auto prize = [&row](const auto* thing) -> std::optional<GachaDetailData> {
    if (!thing) return std::nullopt;
    const FLocalizeString& texts = *FLocalizeString::Instance();
    return GachaDetailData{.Grade = thing->Grade,
                           .Name = texts.GetText(kName + row.ProductType, texts.GetText(thing->Name)),
                           .Rate = row.Prob,
                           .ProductType = row.ProductType,
                           .ProductIndex = row.ProductIndex,
                           .Value = row.Value};
  };
  switch (static_cast<eREWARDTYPE>(row.ProductType)) {
    case eREWARDTYPE::WEAPON: return prize(Rows().FindWeapon(row.ProductIndex));
    case eREWARDTYPE::GEM: return prize(Rows().FindGem(row.ProductIndex));
    case eREWARDTYPE::CARD: return prize(Rows().FindCard(row.ProductIndex));
    case eREWARDTYPE::ITEM: return prize(Rows().FindItem(row.ProductIndex));
    default: return std::nullopt;
  }
}

void UIGachaDetailPopup::InitComponent() {
  Super::InitComponent();
  const auto store = UIValue::Instance()->GetValue<EParamType::GachaDetailStoreID>();
  const auto* offer = store ? Rows().FindStore(*store) : nullptr;
  if (!offer) return;
  gachadetaillist_.clear();
  totalrate_ = 0;
  for (const auto* row :
       Rows().FindAllRandom([=](const auto& r) { return r.GroupID == offer->ProductIndex; })) {
    // Counted even if the row isn't listed, so the percentages are those of the whole group and
    // may add up to less than 100. With weights 10 and 30 listed and 60 not, the list shows 10 and
    // 30 percent.
    totalrate_ += row->Prob;
    if (const auto prize = prizeOf(*row)) gachadetaillist_.push_back(*prize);
  }
  for (GachaDetailData& prize : gachadetaillist_)
    prize.Percent =
        FLocalizeString::Instance()->GetText(eTEXTID::PERCENT_TWO_POINTS_TEXT, PercentOf(prize.Rate));
  if (CardListInstance) CardListInstance->UpdateList();
}

// Gives 0 for a group without weight instead of dividing by zero; 25 in a total of 200 gives 12.5.
float UIGachaDetailPopup::PercentOf(int32_t weight) const {
  return totalrate_ > 0 ? static_cast<float>(weight) / static_cast<float>(totalrate_) * 100 : 0;
}

void UIGachaDetailPopup::Renewal(bool bChildren) {
  constexpr int32_t kPercent = 275;
  Super::Renewal(bChildren);
  for (size_t i = 0; i < kRateLabelList.size(); ++i) {
    // Label i stands for grade i + 1, so the third one sums up the weights of grade 3. A grade
    // without weight keeps its label, at 0, and loses only its sprite.
    int32_t weight = 0;
    for (const GachaDetailData& prize : gachadetaillist_)
      if (prize.Grade == static_cast<int32_t>(i) + 1) weight += prize.Rate;
    FLocalizeString::SetLabel(kRateLabelList[i], kPercent, PercentOf(weight));
    if (i < kRatSprList.size()) setActive(kRatSprList[i], weight > 0);
  }
  // Comes last, as the sprites switched above change what the grid has to place.
  if (kRateGrid) kRateGrid->reposition();
}
