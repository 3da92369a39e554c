#pragma once
// UIBannerSlot: a button with a picture that the server sent, or a sprite in its place: a banner of the
// lobby, a tab of the gacha, a tab of the passes.
//
// Rows are used again, so each of its forms sets all that it shows.

#include <optional>

#include "core/widgets/FSlot.h"
#include "core/widgets/UIGaugeUnit.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "state/records/store.h"

using eGachaPickupType = eBannerFuntionValue3Flag;  // the same badges as on banners

// A tab of the gacha panel. Those of the table have sprites, those of the server addresses of pictures.
struct GachaTabParam {
  DateTime StartDate, EndDate;  // local; none for tabs of the table
  std::string Type;             // "PICKUP2", "GOLD", "CASH", "TICKET", "DESIRE", "ROTATION"
  int32_t Category = 0;
  int32_t Name = 0;  // text id
  int32_t Desc = 0;  // text id; 0 for none
  std::string TabIcon, BGTaxture;
  std::string AddTexture;  // the title as a picture
  int32_t StoreID1 = -1;   // rows of StoreDisplayGoods; -1 for none
  int32_t StoreID2 = -1;
  int32_t StoreID3 = 0;  // the same for tickets, which take the place of the first two; 0 for none
  int32_t StoreID4 = 0;
  std::array<bool, 3> Localize{};  // which of the three pictures differ by language
  std::string Value1;              // badges, with commas between them: names, or numbers of bits

  bool IsPickup() const { return Type.find("PICKUP") != std::string::npos; }
  bool IsOfTable() const { return StoreID1 == -1 || StoreID2 == -1; }
  bool Has(eGachaPickupType badge) const;
};

class UIBannerSlot : public FSlot {
  CLASS(UIBannerSlot, FSlot)

  NESTED_ENUM(ePosType, int32_t, None = -1, Event = 0, Banner = 1, Gacha = 2, Mission = 4)

  Ref<Picture> kBannerTex;
  Ref<Sprite> kBannerSpr;
  Ref<Sprite> kLoadingSpr;  // hidden by every form
  Ref<Sprite> kSelSpr;
  Ref<Sprite> kNoticeSpr;
  Ref<SceneObject> kCompleteObj;
  Ref<Sprite> kDesireIconSpr;  // buying there brings desire points
  Ref<SceneObject> kDesireGaugeObj;
  Ref<UIGaugeUnit> kDesireGaugeUnit;
  Ref<SceneObject> kDesireGaugeMaxEff;
  Ref<Sprite> kRepeatSpr, kLimitedSpr;
  std::vector<Ref<Label>> kGachaLabelTypeList;  // the name, in the look of its kind; one at most is shown
  Ref<Label> kDescriptionLabel;
  Ref<SceneObject> kCharPackageObj;  // the name of a character
  Ref<Label> kCharPackageLabel;
  FIELDS(kBannerTex, kBannerSpr, kLoadingSpr, kSelSpr, kNoticeSpr, kCompleteObj, kDesireIconSpr,
         kDesireGaugeObj, kDesireGaugeUnit, kDesireGaugeMaxEff, kRepeatSpr, kLimitedSpr, kGachaLabelTypeList,
         kDescriptionLabel, kCharPackageObj, kCharPackageLabel)

  void UpdateSlot(ePosType pos, int32_t index, int32_t selectIndex);  // with the sprite that it has
  void UpdateSlot(ePosType pos, int32_t index, Shared<BannerData> data);
  void UpdateSlot(ePosType pos, int32_t index, std::shared_ptr<const GachaTabParam> data);
  void OnClick_Slot();
  OPERATIONS(OnClick_Slot)

 private:
  template <class Panel>
  Panel* Owner() const {  // the screen whose tab it is
    return ParentGO ? ParentGO->get<Panel>() : nullptr;
  }
  void Begin(ePosType pos, int32_t index);

  void BannerSetup();
  void ShowName(int32_t type, int32_t text);  // by the place of its look; hides the others
  void ShowGachaTexts(const GachaTabParam& tab);
  void ShowGachaMarks(const GachaTabParam& tab);
  void ShowGachaPicture(const GachaTabParam& tab);

  int32_t index_ = 0;
  ePosType pos_ = ePosType::None;
  Shared<BannerData> bannerdata_;
  std::shared_ptr<const GachaTabParam> gachatab_;
};
