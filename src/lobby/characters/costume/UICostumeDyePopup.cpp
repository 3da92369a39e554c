/*
 * Dyes one costume: the player rolls random colours, picks one for each part that is not locked,
 * and applies the choice. isChoosing_ says which half is on screen, the present colours or the
 * rolled ones, and Shown turns the state into the colours that Paint puts on the model. Requests
 * run inside routines that wait for the server; OnNetAnswer leaves the good answer in answer_,
 * where the waiting routine picks it up. SetCostume has to be called before the popup is shown.
 * Camera and back button are borrowed and given back in onHidden.
 */
#include "lobby/characters/costume/UICostumeDyePopup.h"

#include <algorithm>

#include "assets/audio/SoundManager.h"
#include "assets/audio/VoiceMgr.h"
#include "battle/player/costume/CostumeBody.h"
#include "battle/unit/AniEvent.h"
#include "core/AppMgr.h"
#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/input/BaseCustomInput.h"
#include "core/util/scene_objects.h"
#include "economy/dyes.h"
#include "lobby/characters/RenderTargetChar.h"
#include "lobby/characters/costume/UICharInfoTabCostumePanel.h"
#include "lobby/characters/info/UICharInfoPanel.h"
#include "lobby/inventory/materials.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/UITopPanel.h"
#include "lobby/shell/goods_prompts.h"
#include "lobby/store/ItemBuyMessagePopup.h"
#include "requests/characters.h"
#include "screens/MessagePopup.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UICostumeDyePopup)
SCREEN_LAYOUT(UICostumeDyePopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

namespace {

constexpr int32_t kAllLocked = 1745;

void stand() {
  if (LobbyPlayer* model = RenderTargetChar::Character())
    model->PlayAniImmediate(eAnimation::Idle01, eFaceAnimation::Idle01, 0);
}

UICharInfoPanel* panelOfHero() {
  const LobbyUIManager* lobby = LobbyUIManager::Instance();
  return lobby ? lobby->GetActiveUI<UICharInfoPanel>("CharInfoPanel") : nullptr;
}

void showBackButton(bool isShown) {
  const LobbyUIManager* lobby = LobbyUIManager::Instance();
  if (auto* bar = lobby ? lobby->GetUI<UITopPanel>("TopPanel") : nullptr) bar->SetBackBtnActive(isShown);
}

Color colorOf(const PktInfoColor& bytes) {
  // Bytes from 0 to 255 become shares from 0 to 1, so 51 gives 0.2. The colour is always opaque.
  const auto share = [](uint8_t byte) { return static_cast<float>(byte) / 255; };
  return {share(bytes.red_), share(bytes.green_), share(bytes.blue_), 1};
}

}  // namespace

UICharInfoTabCostumePanel* UICostumeDyePopup::Page() const {
  const UICharInfoPanel* panel = panelOfHero();
  return panel ? panel->PageOf<UICharInfoTabCostumePanel>(UICharInfoPanel::eCHARINFOTAB::COSTUME) : nullptr;
}

// --- What it begins with

void UICostumeDyePopup::SetCostume(const GameTable::Costume::Param* costume) { costume_ = costume; }

void UICostumeDyePopup::SetRandomColor(const PktInfoUserCostumeColor& colors) {
  for (const PktInfoUserCostumeColor::Piece& piece : colors.infos_)
    if (piece.partIndex_ < kParts && piece.colorIndex_ < kChoices)
      random_[piece.partIndex_ * kChoices + piece.colorIndex_] = colorOf(piece.color_);
}

// Holds for one closing: onHidden passes it to the panel and then clears it.
void UICostumeDyePopup::DyeingContinue() { isContinued_ = true; }

void UICostumeDyePopup::onCreated() {
  Super::onCreated();
  if (kRGBToggle) kRGBToggle->EventCallBack = {this, &UICostumeDyePopup::OnEventTabSelect};
  // Both lists of locks share one handler, which finds the part by the toggle's place in its list.
  for (const auto* locks : {&kRoot1LockList, &kRoot2LockList})
    for (FToggle* lock : *locks)
      if (lock) lock->EventCallBackToggle = {this, &UICostumeDyePopup::OnEventTabSelectComponent};
}

void UICostumeDyePopup::onShown() {
  if (!costume_) return Super::onShown();
  const auto* stage = RenderTargetChar::Instance();
  chardata_ = stage ? account().GetCharData(stage->RenderPlayerUID()) : nullptr;
  own_ = account().GetDyeingData(costume_->ID);
  // Two sets of locks are kept: lockFlag_ is what the player sets for the next roll, rolledLock_
  // is what the choices on screen were rolled with.
  lockFlag_ = rolledLock_ = own_ ? own_->LockFlag : 0;
  for (size_t part = 0; part < kParts; ++part) {
    // Until the first dye there are no colours of the player's own, and the costume's base colours
    // take their place.
    const bool isDyed = own_ && !own_->DyeingData->IsFirstDyeing;
    origin_[part] = isDyed ? own_->DyeingData->PartsColorList[part]
                           : CostumeBody::FindCostumeBaseColor(costume_->ID, static_cast<int32_t>(part));
    // -1 marks a locked part without a choice; the others begin with their first one.
    selects_[part] = IsLocked(rolledLock_, part) ? -1 : 0;
  }
  // A roll that was not applied is still open in the account, and the popup then begins with the
  // choice. The colours for it must have come through SetRandomColor, as nothing here fills them.
  isChoosing_ = account().UserData->DyeingCostumeId == costume_->ID;
  showsParts_ = false;
  // Set with SelectEvent::Code, which OnEventTabSelect ignores, so showsParts_ is reset by hand
  // just before.
  if (kRGBToggle) kRGBToggle->SetToggle(0, SelectEvent::Code);
  for (const Component* effect : std::initializer_list<const Component*>{
           kShowerStartParticle.get(), kShowerEndParticle.get(), kRoot2CompleteAnim.get()})
    setActive(effect, false);
  Utility::SetActive(kCurtainObj, false);
  showBackButton(false);
  FLocalizeString::SetLabel(kRoot1NameLabel, costume_->Name);
  if (kRoot1ItemSlot)
    kRoot1ItemSlot->UpdateSlot(UIItemListSlot::ePosType::Dye_MatItemSlot, -1,
                               Rows().FindItem(CurrentGameConfig().RandomDyeingMat));
  camera_ = stage ? stage->kRenderTargetCharCamera : nullptr;
  if (camera_) {
    // Saved before OnValueChange moves the camera for the first time. Later zooming starts from
    // these values, and onHidden returns to them.
    originSize_ = camera_->size;
    originHeight_ = camera_->object()->position().y;
  }
  stand();
  Super::onShown();
  Paint();
  OnValueChange();
  if (isChoosing_) ShowChoices(true);
}

void UICostumeDyePopup::onHidden() {
  Super::onHidden();
  showBackButton(true);
  // Without notifying, so that the slider's way back does not move the camera.
  if (kSlider) kSlider->set(1, /*notify=*/false);
  if (camera_) {
    camera_->size = originSize_;
    const Vec3 place = camera_->object()->position();
    // Only the height was changed by the zoom, so x and z are taken from where the camera is now.
    camera_->object()->setPosition({place.x, originHeight_, place.z});
  }
  // From here on OnValueChange does nothing until the popup is shown again.
  camera_ = nullptr;
  if (UICharInfoPanel* panel = panelOfHero()) panel->CostumeRestore(isContinued_);
  isContinued_ = false;
  stand();
}

// --- What it shows

void UICostumeDyePopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  if (!costume_) return;
  Utility::SetActive(kRoot1Obj, !isChoosing_);
  Utility::SetActive(kRoot2Obj, isChoosing_);
  isChoosing_ ? ShowChoices(false) : ShowNow();
  ShowCost();
}

void UICostumeDyePopup::ShowNow() {
  // In the mode that shows the parts these are plain red, green and blue, the same as on the
  // model, so the player sees which slot belongs to which part.
  const Colors colors = Shown();
  setActive(kDescriptionLabel, !showsParts_);
  setActive(kRGBDescriptionLabel, showsParts_);
  for (size_t part = 0; part < std::min(kParts, kRoot1SlotList.size()); ++part) {
    UICostumeDyeSlot* slot = kRoot1SlotList[part];
    if (!slot) continue;
    slot->SetColor(colors[part]);
    slot->SetRGBBtn(showsParts_);
  }
  for (size_t part = 0; part < std::min(kParts, kRoot1LockList.size()); ++part) {
    FToggle* lock = kRoot1LockList[part];
    setActive(lock, !showsParts_);
    // Set by code, the toggle only updates its sign; lockFlag_ changes by clicks alone.
    if (lock) lock->SetToggle(IsLocked(lockFlag_, part), SelectEvent::Code);
  }
}

// Locks that are changed now hold for the next roll.
void UICostumeDyePopup::ShowChoices(bool reveals) {
  for (UICostumeDyeSlot* slot : kRoot2SlotList) {
    // The casts turn a negative part or index into a huge number, so one comparison catches both
    // ends.
    if (!slot || static_cast<size_t>(slot->Part()) >= kParts ||
        static_cast<size_t>(slot->Index()) >= kChoices)
      continue;
    const auto part = static_cast<size_t>(slot->Part()), choice = static_cast<size_t>(slot->Index());
    const bool isLocked = IsLocked(rolledLock_, part);
    // A locked part has nothing to choose from: its first slot shows the kept colour and the
    // others are hidden. Its selection is -1, so no valid slot of it is marked as chosen.
    setActive(slot, !isLocked || choice == 0);
    slot->SetColor(isLocked ? origin_[part] : random_[part * kChoices + choice]);
    slot->SetLock(isLocked);
    slot->SetSlotActive(selects_[part] == slot->Index());
    if (reveals) slot->PlayAnimation();
  }
  for (size_t part = 0; part < std::min(kParts, kRoot2LockList.size()); ++part)
    if (FToggle* lock = kRoot2LockList[part]) lock->SetToggle(IsLocked(lockFlag_, part), SelectEvent::Code);
}

int32_t UICostumeDyePopup::dyeItemCount() {
  return account().GetItemIDCount(CurrentGameConfig().RandomDyeingMat);
}

void UICostumeDyePopup::ShowCost() {
  const FLocalizeString& texts = *FLocalizeString::Instance();
  // The price depends on the locks, so this runs after each click on one.
  const int32_t cost = economy::DyeCount(lockFlag_), owned = dyeItemCount();
  if (kRoot1ItemSlot) kRoot1ItemSlot->SetCountLabel(OwnedOfNeeded(owned, cost));
  FLocalizeString::SetLabel(kRoot2ResetBtnLabel,
                            texts.GetText(owned >= cost ? eTEXTID::GREEN_TEXT_COLOR : eTEXTID::RED_TEXT_COLOR,
                                          texts.GetText(eTEXTID::STACK_COUNT_TXT, cost)));
  // Too few dyes do not disable the buttons, since the click then leads through CanPay to the
  // offer to buy more.
  const bool canRoll = own_ && !IsAllLocked();
  if (kRoot1OkBtn) kRoot1OkBtn->setEnabled(canRoll && !showsParts_);
  setActive(kRoot1OkDimdSpr, !canRoll || showsParts_);
  if (kRoot2ResetBtn) kRoot2ResetBtn->setEnabled(canRoll);
}

UICostumeDyePopup::Colors UICostumeDyePopup::Shown() const {
  if (showsParts_) return {Color{1, 0, 0, 1}, Color{0, 1, 0, 1}, Color{0, 0, 1, 1}};
  Colors colors = origin_;
  // Rolled colours replace the present ones only during the choice. With selection 2, part 1 takes
  // the colour at kChoices + 2, while a locked part, at -1, keeps origin_.
  for (size_t part = 0; isChoosing_ && part < kParts; ++part)
    if (selects_[part] >= 0) colors[part] = random_[part * kChoices + static_cast<size_t>(selects_[part])];
  return colors;
}

void UICostumeDyePopup::Paint() {
  auto* stage = RenderTargetChar::Instance();
  if (!stage || !costume_) return;
  const Colors colors = Shown();
  DyeingData dye;
  dye.PartsColorList.assign(colors.begin(), colors.end());
  const auto* page = Page();
  // The colour number just past the costume's own stands for the dye: with ColorCnt 3 these are 0
  // to 2, and 3 is dyed. The switches come from the page behind, so the preview keeps its hair and
  // parts.
  stage->SetCostumeBody(costume_->ID, costume_->ColorCnt, page ? page->GetCostumeStateFlag() : 0, &dye);
}

// --- What the player sets

bool UICostumeDyePopup::OnEventTabSelect(int32_t nSelect, SelectEvent type) {
  if (type != SelectEvent::Click) return true;
  showsParts_ = nSelect != 0;
  Renewal();
  Paint();
  return true;
}

bool UICostumeDyePopup::OnEventTabSelectComponent(int32_t nSelect, SelectEvent type, FToggle* toggle) {
  const auto placeIn = [toggle](const std::vector<Ref<FToggle>>& locks) {
    // A toggle that is not in the list gives the list's length, so the smaller of both results is
    // its place. With three locks in each list, the second of the lower half gives 3 and 1, thus
    // part 1.
    return static_cast<size_t>(std::ranges::find(locks, toggle, &Ref<FToggle>::get) - locks.begin());
  };
  const size_t part = std::min(placeIn(kRoot1LockList), placeIn(kRoot2LockList));
  if (part >= kParts || (showsParts_ && type == SelectEvent::Click)) return false;
  // Runs for changes by code as well, so the signs follow ShowChoices and ShowNow.
  if (part < kRoot2LockSprList.size()) setActive(kRoot2LockSprList[part], nSelect != 0);
  if (type != SelectEvent::Click) return true;
  const int32_t bit = 1 << part;
  // Part 2 has the bit 4: locking it turns 1 into 5, unlocking turns 5 back into 1. The server
  // learns of it only in StoreLocks.
  lockFlag_ = static_cast<uint8_t>(nSelect != 0 ? lockFlag_ | bit : lockFlag_ & ~bit);
  ShowCost();
  if (IsAllLocked()) MessageToastPopup::Show(kAllLocked);
  return true;
}

void UICostumeDyePopup::OnClick_Select(const UICostumeDyeSlot& slot) {
  const auto part = static_cast<size_t>(slot.Part());
  // A selection below 0 means that the part was locked in this roll, and its slot cannot be
  // chosen.
  if (!isChoosing_ || part >= kParts || selects_[part] < 0) return;
  selects_[part] = slot.Index();
  ShowChoices(false);
  Paint();
}

void UICostumeDyePopup::OnValueChange() {
  if (!camera_ || !kSlider) return;
  const float far = kSlider->value();
  // Reckoned from the saved size and height, not from the present ones, so repeated calls do not
  // add up. At 0 the view is the original one; if maxSizeRate were 2, a slider at 0.5 would give
  // 1.5 times the size.
  camera_->size = originSize_ * ((maxSizeRate - 1) * far + 1);
  const Vec3 place = camera_->object()->position();
  camera_->object()->setPosition({place.x, originHeight_ - (1 - maxHeightRate) * far, place.z});
}

void UICostumeDyePopup::onFrame() {
  constexpr float kPinch = 0.1f, kSpeed = -0.01f;
  const BaseCustomInput* input = AppMgr::Instance()->CustomInput;
  // Small movements up to 0.1 are ignored, so that resting fingers do not zoom. A Delta of 10
  // moves the slider by -0.1, back towards the original view.
  if (input && kSlider && std::abs(input->Delta) > kPinch)
    kSlider->set(kSlider->value() + input->Delta * kSpeed);
}

// --- Rolling

bool UICostumeDyePopup::CanPay() {
  // Roll reads own_ without a check of its own, so both ways to it pass through here first.
  if (!own_) return false;
  if (IsAllLocked()) {
    MessagePopup::OK(eTEXTID::TITLE_NOTICE, kAllLocked);
    return false;
  }
  const int32_t cost = economy::DyeCount(lockFlag_), owned = dyeItemCount();
  // The popup only offers the missing dyes; the roll is not continued afterwards and needs another
  // click.
  if (owned < cost) ItemBuyMessagePopup::ShowItemBuyPopup(CurrentGameConfig().RandomDyeingMat, owned, cost);
  return owned >= cost;
}

static constexpr int32_t kDyeHouse = 1044130;

void UICostumeDyePopup::OnClick_Root1OkBtn() {
  constexpr int32_t kQuestion = 1747;
  if (CanPay()) MessagePopup::YN(kDyeHouse, kQuestion, {this, &UICostumeDyePopup::OnMsg_Roll});
}
void UICostumeDyePopup::OnClick_Root2OkBtn() {
  constexpr int32_t kQuestion = 1746;
  MessagePopup::YN(kDyeHouse, kQuestion, {this, &UICostumeDyePopup::OnMsg_Apply});
}
void UICostumeDyePopup::OnClick_Root2ResetBtn() {
  constexpr int32_t kQuestion = 1757;
  if (CanPay()) MessagePopup::YN(kDyeHouse, kQuestion, {this, &UICostumeDyePopup::OnMsg_RollAgain});
}
void UICostumeDyePopup::OnMsg_Roll() { restart("dye", Roll(false)); }
void UICostumeDyePopup::OnMsg_Apply() { restart("dye", ApplyAndWear()); }
void UICostumeDyePopup::OnMsg_RollAgain() { restart("dye", ApplyAndRoll()); }

OnReceiveCallBack UICostumeDyePopup::Answer() {
  // Cleared before the request goes out, so that an old answer cannot be taken for the new one.
  // After a failure it stays null.
  answer_ = nullptr;
  return {this, &UICostumeDyePopup::OnNetAnswer};
}
void UICostumeDyePopup::OnNetAnswer(int32_t result, std::shared_ptr<PktMsgType> pktmsg) {
  answer_ = result == 0 ? pktmsg : nullptr;
}
// Callers read answer_ or the account right after this, so the callback has to have run by the
// time the request is no longer pending.
Routine UICostumeDyePopup::Ended(Request request) {
  while (request.IsPending()) co_await nextFrame();
}

Routine UICostumeDyePopup::StoreLocks() {
  // Sends nothing if the locks are as stored. Success shows in own_->LockFlag, not in the return.
  if (own_ && lockFlag_ != own_->LockFlag)
    co_await Ended(Send_ReqCostumeDyeingLock(costume_->ID, lockFlag_, Answer()));
}

Routine UICostumeDyePopup::Roll(bool isAgain) {
  co_await StoreLocks();
  std::shared_ptr<PktInfoRandomCostumeDyeing> drawn;
  // If the locks could not be stored, no roll is asked for: it would be made with other locks than
  // the player sees.
  if (lockFlag_ == own_->LockFlag) {
    co_await Ended(Send_ReqRandomCostumeDyeing(costume_->ID, Answer()));
    // Null after a failure as well as for an answer of another type, and both count as no roll.
    drawn = std::dynamic_pointer_cast<PktInfoRandomCostumeDyeing>(answer_);
  }
  if (drawn) {
    account().UserData->DyeingCostumeId = drawn->costume_.tableID_;
    SetRandomColor(drawn->userCostumeColor_);
    // Only now do the new locks belong to the colours on screen, and the selections start afresh
    // with them.
    rolledLock_ = lockFlag_;
    for (size_t part = 0; part < kParts; ++part) selects_[part] = IsLocked(rolledLock_, part) ? -1 : 0;
    co_await Shower(isAgain);
  } else if (isAgain) {  // the old choice is applied, and there is nothing new to choose from
    isChoosing_ = false;
    Renewal();
    Paint();
  }
}

Routine UICostumeDyePopup::Shower(bool isAgain) {
  constexpr int32_t kSound = 83;
  constexpr int32_t kPageClip = 2;
  stand();
  // While the curtain is up, OnClickClose does nothing, so the popup cannot be closed in the
  // middle of the change.
  Utility::SetActive(kCurtainObj, true);
  setActive(kRoot2CompleteAnim, false);
  setActive(kShowerEndParticle, false);
  setActive(kShowerStartParticle, true);
  PlayUISound(kSound);
  // Waits for a share of the shower's length, so the colours change while it is still running.
  if (kShowerStartParticle) co_await seconds(kShowerStartParticle->duration * changeTimeRate);
  isChoosing_ = true;
  Renewal();
  // Renewal has filled the slots already; this second pass plays their animations.
  ShowChoices(true);
  Paint();
  // After a repeated roll the lower half is on screen already and needs no clip to bring it in.
  if (!isAgain) co_await seconds(PlayAnimtion(kPageClip));
  Utility::SetActive(kCurtainObj, false);
  while (kShowerStartParticle && kShowerStartParticle->isPlaying()) co_await nextFrame();
  setActive(kShowerStartParticle, false);
}

// --- Applying

Routine UICostumeDyePopup::Apply() {
  // One number for each part: the chosen place, or -1 for a locked one.
  co_await Ended(Send_ReqSetCostumeDyeing({selects_.begin(), selects_.end()}, Answer()));
  const auto dyed = std::dynamic_pointer_cast<PktInfoCostume::Piece>(answer_);
  // An answer of the wrong type becomes null here, so callers need to test only answer_.
  answer_ = dyed;
  if (!dyed) co_return;
  account().UserData->DyeingCostumeId = 0;
  // The applied colours are now the present ones, and a later Paint outside the choice shows them.
  origin_ = {colorOf(dyed->part1_), colorOf(dyed->part2_), colorOf(dyed->part3_)};
}

Routine UICostumeDyePopup::ApplyAndRoll() {
  co_await Apply();
  // Without a good answer the old choice stays open, and no new roll is made.
  if (!answer_) co_return;
  if (chardata_) UICharInfoTabCostumePanel::ShowInLobby(*chardata_);
  co_await Roll(true);
}

// The dye is over with the good answer to the first request, whatever comes of the others.
Routine UICostumeDyePopup::ApplyAndWear() {
  co_await Apply();
  // Tested before StoreLocks, whose own request would overwrite answer_.
  if (!answer_) co_return;
  co_await StoreLocks();
  const bool isWorn =
      chardata_ && chardata_->EquipCostumeID == costume_->ID && chardata_->CostumeColor == costume_->ColorCnt;
  // Worn means this costume in its dyed colour. With ColorCnt 3, a hero who wears it in colour 1
  // still needs the request, which sends 3.
  if (chardata_ && !isWorn)
    co_await Ended(Send_ReqSetMainCostumeChar(chardata_->CUID, costume_->ID, costume_->ColorCnt,
                                              CostumeLook::First(*costume_).Flags(), true, Answer()));
  isChoosing_ = false;
  Renewal();
  if (auto* page = Page()) {  // there the hero strikes a pose in the new colours
    // InitComponent reads this value as the wished costume, so it has to be set first.
    UIValue::Instance()->SetValue<EParamType::CharCostumeID>(costume_->ID);
    page->InitComponent();
    page->Renewal();
  }
  // The page may have dressed the model anew and moved the camera, so colours and zoom are applied
  // once more.
  Paint();
  OnValueChange();
  co_await Complete();
}

Routine UICostumeDyePopup::Complete() {
  constexpr int32_t kSound = 85;
  if (chardata_) UICharInfoTabCostumePanel::ShowInLobby(*chardata_);
  if (chardata_) VoiceMgr::Instance()->PlayChar(eVOICECHAR::CostumeChange, chardata_->TableID, -1);
  setActive(kShowerEndParticle, true);
  setActive(kRoot2CompleteAnim, true);
  if (kRoot2CompleteAnim) kRoot2CompleteAnim->play(0);
  PlayUISound(kSound);
  const LobbyPlayer* model = RenderTargetChar::Character();
  // The closing picture stays for as long as the costume pose lasts; without a model it goes at
  // once.
  if (model && model->aniEvent) co_await seconds(model->aniEvent->GetAniLength(eAnimation::Lobby_Costume));
  setActive(kRoot2CompleteAnim, false);
  while (kShowerEndParticle && kShowerEndParticle->isPlaying()) co_await nextFrame();
  setActive(kShowerEndParticle, false);
}

// --- Closing

void UICostumeDyePopup::OnClickClose() {
  constexpr int32_t kChooseFirst = 1744;
  if (kCurtainObj && kCurtainObj->activeSelf()) return;
  // Outside the choice the popup may close, but the locks are stored first.
  if (!isChoosing_) return (void)restart("dye", StoreLocksAndClose());
  // With a message already open, closing is left to the base class; otherwise the player is told
  // to choose first, and the popup stays.
  if (MessagePopup::IsActive) return Super::OnClickClose();
  MessagePopup::OK(eTEXTID::TITLE_NOTICE, kChooseFirst);
}

Routine UICostumeDyePopup::StoreLocksAndClose() {
  // Closing waits for the answer but does not depend on it: after a failure the popup closes just
  // the same.
  co_await StoreLocks();
  Super::OnClickClose();
}
