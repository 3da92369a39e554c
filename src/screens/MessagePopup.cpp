/*
 * Shows modal boxes, each described by one PopupData that the facade functions fill in. The screen
 * shows such a record at once, or queues it while a box is active. Show clears the box through
 * Open and then turns on the parts the record asks for. Answers go through Reply, which notes the
 * result, closes the box and runs the callback. OnClose brings up the next record. Long texts and
 * the screenshot box skip the queue and overwrite what is open.
 */
#include "screens/MessagePopup.h"

#include <cmath>

#include "assets/ResourceMgr.h"
#include "core/device/GameScreenShot.h"
#include "core/util/scene_objects.h"
#include "rules/texts.h"
#include "screens/MessageToastPopup.h"
#include "screens/common_screens.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIMessagePopup)
SCREEN_LAYOUT(UIMessagePopup, {.depth = 900,
                               .scenes = {"Title", "Lobby"},
                               .values = {{"Type", "Popup"}, {"kPopupGoodsType", "EXCEPT"}},
                               .counts = {{"kSecretQuestInfoList", 3}}})

using PopupData = UIMessagePopup::PopupData;

// --- The facade

static void ask(PopupData message, const UIText& title, const UIText& text) {
  UIMessagePopup* popup = MessagePopup::GetMessagePopup();
  if (!popup) return;
  message.strTitle = title;
  message.strText = text;
  popup->InitMessagePopup(message);
}

// Moves the answers out of the caller's variables, which must not be used again after this call.
static PopupData question(const UIText& yes, const UIText& no, MessagePopup::Answer& onYes,
                          MessagePopup::Answer& onNo) {
  return {.bQuestion = true,
          .strYesLabel = yes,
          .strNoLabel = no,
          .CallBackYes = std::move(onYes),
          .CallBackNo = std::move(onNo)};
}

void MessagePopup::OK(UIText title, UIText text, Answer onOK, bool playAni, bool ignoreBGBtn) {
  ask({.strOKLabel = UIText(eTEXTID::OK),
       .CallBackOK = std::move(onOK),
       .bIgnoreBGBtn = ignoreBGBtn,
       .bAni = playAni},
      title, text);
}

void MessagePopup::OK(UIText title, UIText text, UIText btn, Answer onOK, Answer onNo) {
  ask({.strOKLabel = btn, .CallBackOK = std::move(onOK), .CallBackNo = std::move(onNo)}, title, text);
}

// Only the stage id travels with the message. Its options are looked up when the box is shown, so
// a queued box displays those of that moment.
void MessagePopup::OKBoSet(UIText title, int32_t stageId, Answer onOK) {
  ask({.strOKLabel = UIText(eTEXTID::OK), .CallBackOK = std::move(onOK), .nSecretQuestStageID = stageId},
      title, "");
}

void MessagePopup::OKCANCEL(UIText title, UIText text, Answer onYes, Answer onNo, bool playAni,
                            bool includeCloseBtn, bool ignoreBGBtn) {
  PopupData message = question(eTEXTID::OK, eTEXTID::CANCEL, onYes, onNo);
  message.bAni = playAni;
  message.bCloseBtn = includeCloseBtn;
  message.bIgnoreBGBtn = ignoreBGBtn;
  ask(std::move(message), title, text);
}

void MessagePopup::OKCANCEL(UIText title, UIText text, Answer onYes, Answer onNo, Answer onCharBuyMove) {
  PopupData message = question(eTEXTID::OK, eTEXTID::CANCEL, onYes, onNo);
  message.CallBackCharBuyMove = std::move(onCharBuyMove);
  ask(std::move(message), title, text);
}

void MessagePopup::YN(UIText title, UIText text, Answer onYes, Answer onNo, int32_t wpValue) {
  PopupData message = question(eTEXTID::YES, eTEXTID::NO, onYes, onNo);
  message.nWpValue = wpValue;
  ask(std::move(message), title, text);
}

void MessagePopup::CYN(UIText title, UIText text, UIText yes, UIText no, Answer onYes, Answer onNo) {
  ask(question(yes, no, onYes, onNo), title, text);
}

void MessagePopup::CYN(UIText title, UIText text, UIText yes, UIText no, eGOODSTYPE goods, int64_t count,
                       Answer onYes, Answer onNo) {
  PopupData message = question(yes, no, onYes, onNo);
  message.eGoodsType = goods;
  message.lGoodsCount = count;
  ask(std::move(message), title, text);
}

void MessagePopup::CYNCheck(UIText title, UIText text, UIText yes, UIText no, Answer onYes, Answer onNo) {
  PopupData message = question(yes, no, onYes, onNo);
  message.bCheck = true;
  ask(std::move(message), title, text);
}

void MessagePopup::Erase(UIText title, UIText text, UIText erase, Answer onErase) {
  // `question` takes its answers by reference, so the missing No needs a named, empty one.
  Answer stay;
  PopupData message = question(erase, eTEXTID::CANCEL, onErase, stay);
  message.bErases = true;
  ask(std::move(message), title, text);
}

static PopupData cost(PopupData message, int32_t itemId, int64_t count) {
  message.nItemID = itemId;
  message.lItemCount = count;
  return message;
}

void MessagePopup::CYNItem(UIText title, UIText text, UIText yes, UIText no, int32_t itemId, int64_t count,
                           Answer onYes, Answer onNo) {
  ask(cost(question(yes, no, onYes, onNo), itemId, count), title, text);
}

void MessagePopup::CYNItemCash(UIText title, UIText text, UIText yes, UIText no, int32_t itemId,
                               int64_t count, Answer onYes, Answer onNo) {
  PopupData message = cost(question(yes, no, onYes, onNo), itemId, count);
  message.bBuyWithCash = true;
  ask(std::move(message), title, text);
}

void MessagePopup::TextLong(UIText title, UIText text, bool ignoreBGBtn, Answer onClose) {
  UIMessagePopup* popup = GetMessagePopup();
  if (!popup) return;
  popup->InitMessagePopupTextLong(title, text, std::move(onClose));
  // Opening leaves this flag alone, so it is set on each call; a box replaced while open would
  // otherwise pass its own setting on.
  popup->IgnoreBGBtn = ignoreBGBtn;
}

void MessagePopup::ScreenShotPopup(UIText title, UIText text) {
  if (UIMessagePopup* popup = GetMessagePopup()) popup->InitScreenShotPopup(title, text);
}

UIMessagePopup* MessagePopup::GetMessagePopup() {
  return common_screens::FindInAnyScene<UIMessagePopup>("MessagePopup");
}

void MessagePopup::ShowMessagePopup(bool playAni) {
  // Fills in nothing: the box comes up with the labels and callbacks it last had.
  if (UIMessagePopup* popup = GetMessagePopup()) common_screens::ShowBox(*popup, playAni);
}

void MessagePopup::ClosePopup() {
  UIMessagePopup* popup = GetMessagePopup();
  // Goes past Reply, so no answer is recorded.
  if (popup && popup->object()->activeSelf()) popup->SetUIActive(false, false);
}

// --- What a box shows

void UIMessagePopup::InitMessagePopup(const PopupData& message) {
  // Tests the object and not MessagePopup::IsActive, which is already false while the closing clip
  // runs. A message that comes in during the clip, such as a question asked by a callback, has to
  // wait for OnClose as well.
  if (object()->activeSelf())
    PopupList.push_back(message);
  else
    Show(message);
}

void UIMessagePopup::Show(const PopupData& message) {
  // Must come first: it empties the callbacks and hides the optional parts, and what follows
  // mostly turns on only what this message needs.
  Open(message.strTitle, message.bAni);
  m_Anim = message.bAni;
  IgnoreBGBtn = message.bIgnoreBGBtn;
  CallBackOK = message.CallBackOK;
  CallBackYes = message.CallBackYes;
  CallBackNo = message.CallBackNo;
  CallBackCharBuyMove = message.CallBackCharBuyMove;

  // These three pick the buttons. CYNItemCash, for one, gives isNotice false and isBuying true:
  // the cash button and No are shown, OK and Yes stay hidden, and the yes text goes to the cash
  // label.
  const bool isNotice = !message.bQuestion;
  const bool isBuying = message.bBuyWithCash;
  // A template without an erase button falls back to the plain Yes button, which then carries the
  // same text.
  const bool isErasing = message.bErases && kEraseBtn;
  setActive(kText, true);
  FLocalizeString::SetLabel(kText, message.strText);
  FLocalizeString::SetLabel(kOKLabel, message.strOKLabel);
  FLocalizeString::SetLabel(isBuying    ? kItemBuyCashLabel
                            : isErasing ? kEraseLabel
                                        : kYesLabel,
                            message.strYesLabel);
  FLocalizeString::SetLabel(kNoLabel, message.strNoLabel);
  setActive(kOKBtn, isNotice);
  setActive(kYesBtn, !isNotice && !isBuying && !isErasing);
  setActive(kEraseBtn, isErasing);
  setActive(kNoBtn, !isNotice);
  setActive(kItemBuyCashBtn, isBuying);
  // The callback is the switch: without one the button stays hidden.
  setActive(kCharBuyBtn, bool(CallBackCharBuyMove));
  setActive(kCloseBtn, message.bCloseBtn);

  if (message.eGoodsType != eGOODSTYPE::NONE) SetGoodsUnit(message.eGoodsType, message.lGoodsCount);
  if (message.nItemID != 0) ShowItem(message);
  if (message.nSecretQuestStageID != 0) ShowSecretQuest(message.nSecretQuestStageID);
  if (message.bCheck && kCheckToggle) {
    Utility::SetActive(kCheckToggle->object()->parent(), true);
    // Back to 0 for each box, so that the choice made in the last one doesn't carry over.
    kCheckToggle->SetToggle(0, SelectEvent::Code);
  }
  // Zero is a value to show here, unlike the item and stage ids above, where it means none. The
  // default of -1 leaves the part hidden.
  if (message.nWpValue >= 0) {
    Utility::SetActive(kWpGetObj, true);
    FLocalizeString::SetLabel(kWpGetValueLabel, toText(message.nWpValue));
  }
}

// An empty box that nobody answers yet.
void UIMessagePopup::Open(const std::string& title, bool playAni) {
  common_screens::ShowBox(*this, playAni);
  msgResultType_ = lastAnswer_ = eMsgResultType::NONE;
  // This is what drops the answers of a box that is overwritten while open.
  CallBackOK = CallBackYes = CallBackNo = CallBackClose = CallBackCharBuyMove = {};
  FLocalizeString::SetLabel(kTitle, title);
  // kText is not in this list: whoever calls Open switches it on or off.
  for (const Component* part : std::initializer_list<const Component*>{
           kOKBtn, kYesBtn, kNoBtn, kGoodsUnit, kCloseBtn, kScenarioTextList, kScreenShotBtn, kItemBuyCashBtn,
           kCharBuyBtn, kEraseBtn})
    setActive(part, false);
  // The toggle is hidden by its parent, the same object that Show turns on. Hiding the toggle
  // itself would keep it hidden, as Show doesn't activate it.
  for (SceneObject* part : {kItemInfoObj.get(), kWpGetObj.get(), kSecretQuestObj.get(),
                            kCheckToggle ? kCheckToggle->object()->parent() : nullptr})
    Utility::SetActive(part, false);
}

void UIMessagePopup::SetGoodsUnit(eGOODSTYPE type, int64_t count) {
  if (!kGoodsUnit) return;
  kGoodsUnit->SetActive(true);
  kGoodsUnit->InitGoodsUnit(type, count, false, false);
}

void UIMessagePopup::ShowItem(const PopupData& message) {
  Utility::SetActive(kItemInfoObj, true);
  const auto* row = Rows().FindItem(message.nItemID);
  if (!row) return;
  if (kItemInfoIconTex)
    kItemInfoIconTex->setTexture(ResourceMgr::LoadFromAssetBundle<Texture>("icon", "Icon/Item/" + row->Icon));
  // Read when the box is shown, so one that waited in the queue displays what the player holds
  // now.
  const int32_t held = account().GetItemIDCount(message.nItemID);
  FLocalizeString::SetLabel(kItemInfoCntLabel, GameSupport::OwnedOfNeeded(held, message.lItemCount));
  if (!message.bBuyWithCash || !kItemBuyCashGoodsUnit) return;
  // Rounds up to a whole price: a CashExchange of 0.25 for 5 things makes 1.25, shown as 2.
  const double price =
      std::ceil(static_cast<double>(row->CashExchange * static_cast<float>(message.lItemCount)));
  kItemBuyCashGoodsUnit->InitGoodsUnit(eGOODSTYPE::CASH, static_cast<int64_t>(price), true, false);
}

void UIMessagePopup::ShowSecretQuest(int32_t stageId) {
  Utility::SetActive(kSecretQuestObj, true);
  // Two lookups: the server's option list leads from the stage to a set, and the client table
  // holds the rows of that set. An option with GroupId 7 and BoSetId 12 makes stage 7 show the
  // rows whose Group is 12. The first match counts; 0 means none was found and leaves the rows
  // empty.
  int32_t set = 0;
  for (const auto& option : account().ServerData->SecretQuestOptionList)
    if (option->GroupId == stageId) {
      set = option->BoSetId;
      break;
    }
  std::vector<const GameClientTable::StageBOSet::Param*> rows;
  if (set != 0 && account().GameClientTable)
    rows = account().GameClientTable->FindAllStageBOSet([set](const auto& row) { return row.Group == set; });
  // Goes over the slots of the template, not over the rows. With 3 slots and 2 rows the third slot
  // is cleared and hidden, so nothing stays from the last quest; a fourth row would not be shown.
  for (size_t i = 0; i < kSecretQuestInfoList.size(); ++i) {
    const SecretQuestInfo& info = kSecretQuestInfoList[i];
    const auto* row = i < rows.size() ? rows[i] : nullptr;
    if (info.optionSpr) info.optionSpr->setSpriteName(row ? row->Icon : "");
    setActive(info.optionSpr, row && !row->Icon.empty());
    FLocalizeString::SetLabel(info.optionLabel, row ? row->Desc : 0);
    setActive(info.optionLabel, row && row->Desc > 0);
  }
}

void UIMessagePopup::InitMessagePopupTextLong(const std::string& title, const std::string& text,
                                              OnClickOKCallBack onClose) {
  // Opens even over an active box and leaves PopupList alone, so queued messages still come up
  // when this one closes.
  Open(title, true);
  // Has to follow Open, which empties it. OnClickClose runs it, as this box has neither OK nor No.
  CallBackClose = std::move(onClose);
  setActive(kText, false);
  setActive(kCloseBtn, true);
  if (!kScenarioTextList) return;
  setActive(kScenarioTextList, true);
  // Without this the new text would be added below the last one.
  kScenarioTextList->clear();
  kScenarioTextList->add(text);
}

void UIMessagePopup::InitScreenShotPopup(const std::string& title, const std::string& text) {
  Open(title, true);
  // A tap beside the box doesn't close it, so a stray one can't end the screenshot.
  IgnoreBGBtn = true;
  setActive(kText, true);
  FLocalizeString::SetLabel(kText, text);
  setActive(kCloseBtn, true);
  setActive(kScreenShotBtn, true);
  // Added on first use and kept, so that opening again doesn't put a second one on the object.
  if (!gameScreenShot_) gameScreenShot_ = object()->add<GameScreenShot>();
}

// --- Answers

bool UIMessagePopup::IsNotice() const { return kOKBtn && kOKBtn->object()->activeSelf(); }
// Both tests read the buttons on display, so they follow what Show last set up. A long text and a
// screenshot box are neither notice nor question.
bool UIMessagePopup::IsQuestion() const { return kNoBtn && kNoBtn->object()->activeSelf(); }

// Without a closing clip the next box is up when the callback runs; with one, this one takes no second
// answer.
void UIMessagePopup::Reply(eMsgResultType result, OnClickOKCallBack callback) {
  if (bClose()) return;
  // Set before closing: without a clip, SetUIActive may already open the next box, and Open puts
  // both back to NONE. Set afterwards, the old answer would land on the new box.
  msgResultType_ = lastAnswer_ = result;
  SetUIActive(false, m_Anim);
  // The parameter is a copy on purpose. The members it came from may by now be cleared or belong
  // to the next box.
  callback();
}

void UIMessagePopup::OnClickOK() { Reply(eMsgResultType::OK, CallBackOK); }
void UIMessagePopup::OnClickYes() { Reply(eMsgResultType::YES, CallBackYes); }
void UIMessagePopup::OnClickCharBuyMove() { Reply(eMsgResultType::CHAR_BUY_MOVE, CallBackCharBuyMove); }

void UIMessagePopup::OnClickNo() {
  // A notice that has no answer for No goes on with its OK answer; the recorded result is NO all
  // the same.
  Reply(eMsgResultType::NO, IsNotice() && !CallBackNo ? CallBackOK : CallBackNo);
}

void UIMessagePopup::OnClickBG() {
  if (IgnoreBGBtn) return;
  // A tap beside a question counts as No, while the back key outside the title gives CANCEL.
  IsQuestion() ? OnClickNo() : OnClickClose();
}

// The back key comes here, too. Whoever shows a notice goes on from its answer, and the title from every
// answer: closing must not lose it.
void UIMessagePopup::OnClickClose() {
  if (IsNotice()) return OnClickOK();
  if (IsQuestion() && common_screens::CurrentScene() == AppMgr::eSceneType::Title) return OnClickNo();
  // For a question this calls nobody, since Show leaves CallBackClose empty. A long text gets its
  // onClose here.
  Reply(eMsgResultType::CANCEL, CallBackClose);
}

void UIMessagePopup::OnClick_ScreenShotBtn() {
  // Doesn't go through Reply, so the box stays open. Until InitScreenShotPopup has added the
  // component, nothing happens.
  if (gameScreenShot_) gameScreenShot_->ScreenShotSaveToAlbum({this, [] { MessageToastPopup::Show(1422); }});
}

// --- Opening and closing

void UIMessagePopup::SetUIActive(bool bActive, bool bAnimation) {
  Super::SetUIActive(bActive, bAnimation);
  // Without the opening clip nothing else here would bring kRoot to full size, and the box could
  // keep a scale that an earlier clip left.
  if (bActive && !bAnimation && kRoot) kRoot->setScale({1, 1, 1});
  MessagePopup::IsActive = !bClose();  // the next box may be up already
}

void UIMessagePopup::OnClose() {
  // Only this one turns to CLOSE; lastAnswer_ keeps the real answer. It must precede
  // ShowNextPopup, which starts the next box at NONE.
  msgResultType_ = eMsgResultType::CLOSE;
  Super::OnClose();
  ShowNextPopup();
}

void UIMessagePopup::ShowNextPopup() {
  if (PopupList.empty()) return;
  // Moved out and taken off the queue before it is shown, so the record stays valid while Show
  // reads it and can't come up twice.
  const PopupData next = std::move(PopupList.front());
  PopupList.pop_front();
  // Calls Show directly, since InitMessagePopup would queue the record again if the object were
  // still active.
  Show(next);
}

void UIMessagePopup::onCreated() {
  if (kCheckToggle) kCheckToggle->EventCallBack = {this, &UIMessagePopup::OnToggle};
  Super::onCreated();
}

void UIMessagePopup::onHidden() {
  if (AppMgr::IsQuit()) return;
  Super::onHidden();
  // Back to the defaults, for the ways of opening that don't set them: the long text and the
  // screenshot box leave m_Anim alone, and ShowMessagePopup leaves both.
  IgnoreBGBtn = false;
  m_Anim = true;
  MessagePopup::IsActive = false;
}
