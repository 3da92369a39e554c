#pragma once
// MessagePopup: asks the player a question or tells something that must be read, in every scene.
//
//   MessagePopup::YN(eTEXTID::TITLE_NOTICE, 3046, {this, &UIMailPopup::OnMsg_Delete});
//
// One box is open at a time, others wait for their turn. A button closes the box and then calls its answer,
// which may ask the next question. The back key answers as the player would expect: a box with one button as
// if that was pressed. In a scene without such a box nothing happens and nobody is called.
//
// UIMessagePopup is its screen.

#include <deque>
#include <string>
#include <vector>

#include "core/FComponent.h"
#include "core/UIText.h"
#include "core/enums/items.h"
#include "core/widgets/FToggle.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "engine/ui/text_list.h"
#include "screens/UIGoodsUnit.h"

class GameScreenShot;
class UIMessagePopup;

class MessagePopup {
 public:
  using Answer = Callback<void()>;

  static inline bool IsActive = false;  // a box is open

  // --- One button
  static void OK(UIText title, UIText text, Answer onOK = {}, bool playAni = true, bool ignoreBGBtn = false);
  static void OK(UIText title, UIText text, UIText btn, Answer onOK = {}, Answer onNo = {});
  static void OKBoSet(UIText title, int32_t stageId, Answer onOK = {});  // the options of a secret quest

  // --- Two buttons: OK and cancel, yes and no, or what is written on them
  static void OKCANCEL(UIText title, UIText text, Answer onYes, Answer onNo = {}, bool playAni = true,
                       bool includeCloseBtn = false, bool ignoreBGBtn = false);
  static void OKCANCEL(UIText title, UIText text, Answer onYes, Answer onNo, Answer onCharBuyMove);
  static void YN(UIText title, UIText text, Answer onYes, Answer onNo = {}, int32_t wpValue = -1);
  static void CYN(UIText title, UIText text, UIText yes, UIText no, Answer onYes, Answer onNo = {});
  static void CYN(UIText title, UIText text, UIText yes, UIText no, eGOODSTYPE goods, int64_t count,
                  Answer onYes, Answer onNo = {});
  static void CYNCheck(UIText title, UIText text, UIText yes, UIText no, Answer onYes, Answer onNo = {});
  // For what can't be undone: the text names what is lost, a red button says what it does.
  static void Erase(UIText title, UIText text, UIText erase, Answer onErase);
  // What it costs in things, by their table id; Cash: the price when they are bought instead.
  static void CYNItem(UIText title, UIText text, UIText yes, UIText no, int32_t itemId, int64_t count,
                      Answer onYes, Answer onNo = {});
  static void CYNItemCash(UIText title, UIText text, UIText yes, UIText no, int32_t itemId, int64_t count,
                          Answer onYes, Answer onNo = {});

  // --- These take the place of an open box; its answers are dropped
  static void TextLong(UIText title, UIText text, bool ignoreBGBtn = false, Answer onClose = {});
  static void ScreenShotPopup(UIText title, UIText text);

  static UIMessagePopup* GetMessagePopup();  // null in a scene without one
  static void ShowMessagePopup(bool playAni = true);
  static void ClosePopup();  // at once, and calls nobody
};

class UIMessagePopup : public FComponent {
  CLASS(UIMessagePopup, FComponent)

  using OnClickOKCallBack = MessagePopup::Answer;
  NESTED_ENUM(eMsgResultType, int32_t, NONE = 0, OK = 1, YES = 2, NO = 3, CANCEL = 4, CLOSE = 5,
              CHAR_BUY_MOVE = 6)

  struct SecretQuestInfo {
    Ref<Sprite> optionSpr;
    Ref<Label> optionLabel;
    FIELDS(optionSpr, optionLabel)
  };

  // --- Set by the template. Only the title, the text and the three main buttons must be there.
  Ref<Label> kTitle, kText;
  Ref<UIGoodsUnit> kGoodsUnit;
  Ref<Button> kOKBtn, kYesBtn, kNoBtn;
  Ref<Label> kOKLabel, kYesLabel, kNoLabel;
  Ref<Button> kEraseBtn;  // in place of Yes
  Ref<Label> kEraseLabel;
  Ref<FToggle> kCheckToggle;  // shown and hidden with the object above it
  Ref<Button> kCloseBtn, kScreenShotBtn;
  Ref<SceneObject> kItemInfoObj;
  Ref<Picture> kItemInfoIconTex;
  Ref<Label> kItemInfoCntLabel;
  Ref<TextList> kScenarioTextList;
  Ref<SceneObject> kRoot;  // what the opening clip scales
  Ref<Button> kItemBuyCashBtn;
  Ref<UIGoodsUnit> kItemBuyCashGoodsUnit;
  Ref<Label> kItemBuyCashLabel;
  Ref<Button> kCharBuyBtn;
  Ref<SceneObject> kWpGetObj;
  Ref<Label> kWpGetValueLabel;
  Ref<SceneObject> kSecretQuestObj;
  std::vector<SecretQuestInfo> kSecretQuestInfoList;
  FIELDS(kTitle, kText, kGoodsUnit, kOKBtn, kYesBtn, kNoBtn, kOKLabel, kYesLabel, kNoLabel, kEraseBtn,
         kEraseLabel, kCheckToggle, kCloseBtn, kScreenShotBtn, kItemInfoObj, kItemInfoIconTex,
         kItemInfoCntLabel, kScenarioTextList, kRoot, kItemBuyCashBtn, kItemBuyCashGoodsUnit,
         kItemBuyCashLabel, kCharBuyBtn, kWpGetObj, kWpGetValueLabel, kSecretQuestObj, kSecretQuestInfoList)

  // --- All that a box can show
  struct PopupData {
    bool bQuestion = false;  // has Yes and No, else OK
    std::string strTitle, strText;
    std::string strOKLabel, strYesLabel, strNoLabel;
    OnClickOKCallBack CallBackOK, CallBackYes, CallBackNo, CallBackCharBuyMove;
    eGOODSTYPE eGoodsType = eGOODSTYPE::NONE;
    int64_t lGoodsCount = 0;
    int32_t nItemID = 0;  // by its table id; 0 for none
    int64_t lItemCount = 0;
    bool bBuyWithCash = false;
    int32_t nSecretQuestStageID = 0;
    int32_t nWpValue = -1;
    bool bCheck = false;
    bool bErases = false;
    bool bCloseBtn = false;
    bool bIgnoreBGBtn = false;
    bool bAni = true;
  };
  void InitMessagePopup(const PopupData& message);  // at once, or when its turn comes
  void InitMessagePopupTextLong(const std::string& title, const std::string& text, OnClickOKCallBack onClose);
  void InitScreenShotPopup(const std::string& title, const std::string& text);
  void SetGoodsUnit(eGOODSTYPE type, int64_t count);

  // --- Answers
  void OnClickOK();
  void OnClickYes();
  void OnClickNo();
  void OnClickBG();  // a tap beside the box
  void OnClickCharBuyMove();
  void OnClick_ScreenShotBtn();
  OPERATIONS(OnClickOK, OnClickYes, OnClickNo, OnClickBG, OnClickCharBuyMove, OnClick_ScreenShotBtn)

  eMsgResultType MsgResultType() const { return msgResultType_; }  // NONE until it is answered
  eMsgResultType LastAnswer() const { return lastAnswer_; }        // the same, but outlives the closing
  bool IgnoreBGBtn = false;

  void SetUIActive(bool bActive, bool bAnimation = true) override;
  void OnClickClose() override;
  void OnClose() override;
  void onCreated() override;
  void onHidden() override;

 private:
  void Show(const PopupData& message);
  void Open(const std::string& title, bool playAni);
  void ShowItem(const PopupData& message);
  void ShowSecretQuest(int32_t stageId);
  void ShowNextPopup();
  void Reply(eMsgResultType result, OnClickOKCallBack callback);
  bool IsNotice() const;  // has the OK button alone
  bool IsQuestion() const;
  bool OnToggle(int32_t, SelectEvent) { return true; }

  OnClickOKCallBack CallBackOK, CallBackYes, CallBackNo, CallBackClose, CallBackCharBuyMove;
  std::deque<PopupData> PopupList;
  eMsgResultType msgResultType_ = eMsgResultType::NONE;
  eMsgResultType lastAnswer_ = eMsgResultType::NONE;
  bool m_Anim = true;  // for its closing
  Ref<GameScreenShot> gameScreenShot_;
};
