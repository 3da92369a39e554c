#pragma once
// UIBuyRoomPopup: sells something for the figure room: a theme, one of its functions, a pose or a figure.
//
//   LobbyUIManager::Instance()->GetUI<UIBuyRoomPopup>("BuyRoomPopup")->Show(*this, roomId, *offer);

#include "assets/tables/game_table.h"
#include "core/FComponent.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "requests/Request.h"

class UIBuyRoomPopup : public FComponent {
  CLASS(UIBuyRoomPopup, FComponent)

  NESTED_ENUM(eBuyRoomImgType, int32_t, None = 0, Icon = 1, Theme = 2, Costume = 3)
  using Offer = GameTable::StoreRoom::Param;

  Ref<SceneObject> buyWithImg;
  Ref<Label> lbNameWithImg;
  Ref<Picture> texRoom;
  Ref<SceneObject> buyWithImgIcon;
  Ref<Picture> imgIcon;
  Ref<SceneObject> buyWithImgChar;
  Ref<Picture> imgChar;
  Ref<SceneObject> buyWithText;  // for what has no picture
  Ref<Label> lbNameWithText;
  Ref<SceneObject> goRoomPoint;  // the two prices
  Ref<Label> lbRoomPoint;
  Ref<SceneObject> goGoods;
  Ref<Sprite> sprGoods;
  Ref<Label> lbGoods;
  FIELDS(buyWithImg, lbNameWithImg, texRoom, buyWithImgIcon, imgIcon, buyWithImgChar, imgChar, buyWithText,
         lbNameWithText, goRoomPoint, lbRoomPoint, goGoods, sprGoods, lbGoods)

  // `parentComponent` is renewed after the purchase, and then `callback` follows.
  void Show(FComponent& parentComponent, const Offer& param, Callback<void()> callback = {});

  void OnBtnBuy();
  void OnBtnCancel() { OnClickClose(); }
  OPERATIONS(OnBtnBuy, OnBtnCancel)

 private:
  struct Product {
    int32_t name = 0;
    eBuyRoomImgType kind = eBuyRoomImgType::None;
    std::string icon = {};
  };
  static Product ProductOf(const Offer& offer);
  void ShowProduct(const Product& product);
  void ShowPrices();
  void OnBuy(int32_t result, std::shared_ptr<PktMsgType> pktmsg);

  const Offer* param_ = nullptr;
  Ref<FComponent> parentComponent_;
  Callback<void()> BuyCallBack_;
};
