#pragma once
// UICostumeDyePopup: gives a costume colours of the player's own.
//
// A costume has three parts. On the first page the player locks those that are to keep their colour, and pays
// for a roll: the server draws three colours for each of the others. The second page lets him choose among
// them, and apply them or roll again. What was rolled stays with the account until it is applied, also when
// the program ends: then the character's panel brings the second page back.

#include "core/FComponent.h"
#include "core/widgets/FToggle.h"
#include "engine/effect/particle_system.h"
#include "engine/render/camera.h"
#include "engine/ui/slider.h"
#include "lobby/characters/costume/UICostumeDyeSlot.h"
#include "lobby/inventory/UIItemListSlot.h"
#include "net/records/user.h"
#include "requests/Request.h"
#include "state/records/characters.h"

class UICharInfoTabCostumePanel;

class UICostumeDyePopup : public FComponent {
  CLASS(UICostumeDyePopup, FComponent)

  static constexpr size_t kParts = 3, kChoices = 3;  // for each part

  // --- Set by the template
  float changeTimeRate = 1;     // share of the shower after which the colours are there
  float maxSizeRate = 2;        // of the camera, at the far end of the slider
  float maxHeightRate = 0.68f;  // how much lower it is there: 1 minus this
  Ref<ParticleSystem> kShowerStartParticle, kShowerEndParticle;
  Ref<SceneObject> kCurtainObj;  // takes the touches away while colours are drawn
  Ref<Slider> kSlider;           // 0 near, 1 far

  Ref<SceneObject> kRoot1Obj;
  Ref<Label> kRoot1NameLabel;
  Ref<UIItemListSlot> kRoot1ItemSlot;  // what a roll costs
  Ref<Button> kRoot1OkBtn;
  Ref<Sprite> kRoot1OkDimdSpr;
  std::vector<Ref<FToggle>> kRoot1LockList;  // one for each part, 1 when it is locked
  std::vector<Ref<UICostumeDyeSlot>> kRoot1SlotList;
  Ref<Label> kDescriptionLabel, kRGBDescriptionLabel;
  Ref<FToggle> kRGBToggle;  // shows which part is which

  Ref<SceneObject> kRoot2Obj;
  Ref<Button> kRoot2ResetBtn;
  Ref<Label> kRoot2ResetBtnLabel;
  std::vector<Ref<FToggle>> kRoot2LockList;
  std::vector<Ref<Sprite>> kRoot2LockSprList;
  std::vector<Ref<UICostumeDyeSlot>> kRoot2SlotList;  // all choices
  Ref<ClipPlayer> kRoot2CompleteAnim;
  FIELDS(changeTimeRate, maxSizeRate, maxHeightRate, kShowerStartParticle, kShowerEndParticle, kCurtainObj,
         kSlider, kRoot1Obj, kRoot1NameLabel, kRoot1ItemSlot, kRoot1OkBtn, kRoot1OkDimdSpr, kRoot1LockList,
         kRoot1SlotList, kDescriptionLabel, kRGBDescriptionLabel, kRGBToggle, kRoot2Obj, kRoot2ResetBtn,
         kRoot2ResetBtnLabel, kRoot2LockList, kRoot2LockSprList, kRoot2SlotList, kRoot2CompleteAnim)

  // --- Before it is shown
  void SetCostume(const GameTable::Costume::Param* costume);
  void SetRandomColor(const PktInfoUserCostumeColor& colors);  // drawn earlier
  void DyeingContinue();                                       // with them

  static int32_t dyeItemCount();  // that the account has

  void OnClick_Root1OkBtn();
  void OnClick_Root2OkBtn();
  void OnClick_Root2ResetBtn();
  void OnClick_Select(const UICostumeDyeSlot& slot);
  void OnClick_BackBtn() { OnClickClose(); }
  void OnValueChange();
  OPERATIONS(OnClick_Root1OkBtn, OnClick_Root2OkBtn, OnClick_Root2ResetBtn, OnClick_BackBtn, OnValueChange)

  void OnClickClose() override;
  void Renewal(bool bChildren = false) override;
  void onCreated() override;
  void onShown() override;
  void onHidden() override;
  void onFrame() override;

 private:
  using Colors = std::array<Color, kParts>;
  bool OnEventTabSelect(int32_t nSelect, SelectEvent type);
  bool OnEventTabSelectComponent(int32_t nSelect, SelectEvent type, FToggle* toggle);
  bool IsLocked(uint8_t flags, size_t part) const { return flags >> part & 1; }
  bool IsAllLocked() const { return lockFlag_ == (1 << kParts) - 1; }

  void ShowNow();
  void ShowChoices(bool reveals);
  void ShowCost();
  void Paint();
  Colors Shown() const;
  UICharInfoTabCostumePanel* Page() const;

  // --- What the server is asked, one after the other
  OnReceiveCallBack Answer();
  void OnNetAnswer(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  static Routine Ended(Request request);
  bool CanPay();
  void OnMsg_Roll();
  void OnMsg_Apply();
  void OnMsg_RollAgain();
  Routine StoreLocks();
  Routine Roll(bool isAgain);
  Routine Shower(bool isAgain);
  Routine Apply();
  Routine ApplyAndWear();
  Routine ApplyAndRoll();
  Routine Complete();
  Routine StoreLocksAndClose();

  const GameTable::Costume::Param* costume_ = nullptr;
  Shared<MyDyeingData> own_;  // the account's dye of it; none for a costume that isn't owned
  Shared<CharData> chardata_;
  uint8_t lockFlag_ = 0;    // as the player sets them
  uint8_t rolledLock_ = 0;  // when the choices were drawn
  Colors origin_;
  std::array<Color, kParts * kChoices> random_;
  std::array<int32_t, kParts> selects_{};  // -1 for a locked part
  bool isChoosing_ = false;                // the second page
  bool isContinued_ = false;
  bool showsParts_ = false;
  std::shared_ptr<PktMsgType> answer_;  // none for what wasn't done

  Ref<Camera> camera_;
  float originSize_ = 0, originHeight_ = 0;
};
