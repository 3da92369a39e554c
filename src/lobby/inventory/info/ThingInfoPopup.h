#pragma once
// ThingInfoPopup: all about one weapon, gem or card: how far it has grown, what it can do, who uses it and
// where more of them can be got. From here the player grows, locks and sells it.
//
// ShowThing() opens it for a thing of the account. With the unique id -1 on the board, the key of the table's
// id names a row: that is shown as a new one would be, and nothing can be done with it.

#include "core/FComponent.h"
#include "core/widgets/FTab.h"
#include "core/widgets/FToggle.h"
#include "core/widgets/UIGaugeUnit.h"
#include "engine/ui/grid.h"
#include "lobby/inventory/UIAcquisitionInfoUnit.h"
#include "lobby/inventory/UIItemStateUnit.h"
#include "lobby/inventory/UIStatusUnit.h"
#include "rules/thing_growth.h"
#include "rules/thing_uses.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

// What the template of all these screens holds. Gems have neither a skill nor enchantments.
class ThingInfoWidgets : public Component {
  CLASS(ThingInfoWidgets, Component)

  Ref<FTab> kInfoTypeTab;
  Ref<SceneObject> kInfoTabRoot, kAcquisitionTabBtn;
  Ref<SceneObject> kInfo, kAcquisition;  // the pages
  Ref<UIAcquisitionInfoUnit> kAcquisitionInfoUnit;
  Ref<Label> kNameLabel, kEnchantLabel, kLevelLabel;
  Ref<Sprite> kGradeSpr, kWakeSpr;
  Ref<UIGaugeUnit> kExpGaugeUnit;
  Ref<UIStatusUnit> kFirstStat, kSecondStat;
  Ref<FToggle> kLockToggle;
  Ref<Button> kEquipBtn;  // leads to who uses it
  Ref<UIItemStateUnit> kEquipImageTex;
  Ref<Button> kSelBtn, kDecompositionBtn;
  Ref<Button> kLevelUpBtn, kGradeUpBtn, kSkillLevelUpBtn, kEnchantBtn;
  Ref<Sprite> kGradeUpNoticeSpr, kSkillLevelUpNoticeSpr, kEnchantNoticeSpr;
  Ref<Button> kArrow_LBtn, kArrow_RBtn;
  Ref<engine::Grid> Grid;  // the small buttons
  FIELDS(kInfoTypeTab, kInfoTabRoot, kAcquisitionTabBtn, kInfo, kAcquisition, kAcquisitionInfoUnit,
         kNameLabel, kEnchantLabel, kLevelLabel, kGradeSpr, kWakeSpr, kExpGaugeUnit, kFirstStat, kSecondStat,
         kLockToggle, kEquipBtn, kEquipImageTex, kSelBtn, kDecompositionBtn, kLevelUpBtn, kGradeUpBtn,
         kSkillLevelUpBtn, kEnchantBtn, kGradeUpNoticeSpr, kSkillLevelUpNoticeSpr, kEnchantNoticeSpr,
         kArrow_LBtn, kArrow_RBtn, Grid)
};

class ThingInfoPopup : public FComponent {
  CLASS(ThingInfoPopup, FComponent)

  NESTED_ENUM(ePage, int32_t, Info = 0, Get = 1, Formation = 2)

  Ref<ThingInfoWidgets> kWidgets;  // of the same object

  void OnClick_BackBtn() { OnClickClose(); }
  void OnClick_SellBtn();
  void OnClick_Decomposition();
  void OnClick_EquipBtn();
  void OnClick_LevelUpBtn();
  void OnClick_GradeUpBtn();
  void OnClick_SkillLevelUpBtn();
  void OnClick_EnchantPopup();
  void OnClick_Arrow_LBtn() { Browse(-1); }
  void OnClick_Arrow_RBtn() { Browse(1); }
  OPERATIONS(OnClick_BackBtn, OnClick_SellBtn, OnClick_Decomposition, OnClick_EquipBtn, OnClick_LevelUpBtn,
             OnClick_GradeUpBtn, OnClick_SkillLevelUpBtn, OnClick_EnchantPopup, OnClick_Arrow_LBtn,
             OnClick_Arrow_RBtn)

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void OnClose() override;
  void onCreated() override;
  void onShown() override;

 protected:
  // Who uses it. A weapon may be at work and in the armory at once.
  struct Places {
    Shared<CharData> hero;
    Shared<WeaponData> weapon;
    Shared<FacilityData> facility;
    Shared<Dispatch> dispatch;
    bool isInArmory = false;
  };

  // --- What the kinds differ in
  virtual eContentsPosKind Kind() const { return eContentsPosKind::NONE_; }
  virtual bool Read() { return false; }  // from the board; false when there is nothing to show
  virtual void ShowThing() {}            // calls ShowGrowth() first
  virtual Places FindPlaces() const { return {}; }
  virtual GameSupport::ThingUse Use() const { return GameSupport::ThingUse::None; }
  virtual void ShowPage(ePage page);

  template <class Thing, EParamType key>
  static Shared<Thing> OnBoard();
  template <class Thing>
  void ShowGrowth(const Thing& thing);

  bool IsOwn() const { return uid_ != kOnlyRow; }
  void Open(std::string_view screen);  // about this thing

 private:
  static constexpr int64_t kOnlyRow = -1;

  bool OnInfoTypeTabSelect(int32_t nSelect, SelectEvent type);
  bool OnLockToggleSelect(int32_t nSelect, SelectEvent type);
  void OnNetLock(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  template <class Thing>
  void ShowSkillAndEnchantment(const Thing& thing);
  void ShowPlaces();
  void ShowArrows();
  void Grow(std::string_view step, int32_t refusal);
  int32_t AtWork() const;
  void Browse(int32_t step);
  void GoToHero(const CharData& hero) const;

  bool isThere_ = false;
  int64_t uid_ = kOnlyRow;
  Places places_;
  bool isAtLastLevel_ = false, isAtLastWake_ = false, isAtLastSkill_ = false, hasSkillMaterials_ = false;
};

// The account's own, or a new one that nobody has. Null for what there isn't.
template <class Thing, EParamType key>
Shared<Thing> ThingInfoPopup::OnBoard() {
  UIValue& board = *UIValue::Instance();
  const int64_t uid = board.GetValue<key>().value_or(0);
  const Shared<Thing> thing =
      uid == kOnlyRow ? std::make_shared<Thing>(kOnlyRow, board.GetValue<TableIdKey(key)>().value_or(0))
                      : (account().*GameSupport::GrowthOf<Thing>().find)(uid);
  return thing && thing->TableData ? thing : nullptr;
}
