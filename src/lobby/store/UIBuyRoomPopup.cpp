/*
 * Sells one offer for the figure room, which can cost room points, other goods or both. Show turns
 * the offer into a Product with a name, a kind of picture and an icon path, and the kind decides
 * which parts of the popup are visible. OnBtnBuy checks both prices and sends the request; OnBuy
 * closes the popup, renews the parent and then runs the callback.
 */
#include "lobby/store/UIBuyRoomPopup.h"

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "engine/ui/grid.h"
#include "lobby/icons.h"
#include "lobby/shell/goods_prompts.h"
#include "requests/rooms.h"
#include "rules/goods_icons.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIBuyRoomPopup)
SCREEN_LAYOUT(UIBuyRoomPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

using enum UIBuyRoomPopup::eBuyRoomImgType;

void UIBuyRoomPopup::Show(FComponent& parentComponent, const Offer& param, Callback<void()> callback) {
  // Kept as a pointer and read again in OnBtnBuy, so the offer has to outlive the open popup.
  param_ = &param;
  parentComponent_ = &parentComponent;
  BuyCallBack_ = std::move(callback);
  ShowProduct(ProductOf(param));
  ShowPrices();
  SetUIActive(true, true);
}

UIBuyRoomPopup::Product UIBuyRoomPopup::ProductOf(const Offer& offer) {
  constexpr int32_t kHero = 3, kMonster = 4, kThing = 8;  // RoomFigure.ContentsType
  const GameTable& tables = Rows();
  const int32_t id = offer.ProductIndex;
  switch (static_cast<eREWARDTYPE>(offer.ProductType)) {
    case eREWARDTYPE::ROOMTHEME:
      if (const auto* row = tables.FindRoomTheme(id)) return {row->Name, Theme, row->Icon};
      break;
    case eREWARDTYPE::ROOMFUNC:
      if (const auto* row = tables.FindRoomFunc(id)) return {row->Name, Icon, row->Icon};
      break;
    case eREWARDTYPE::ROOMACTION:
      // A pose has a name but no picture: kind stays None, and ShowProduct switches to the layout
      // with text alone.
      if (const auto* row = tables.FindRoomAction(id)) return {row->Name};
      break;
    case eREWARDTYPE::ROOMFIGURE: {
      const auto* row = tables.FindRoomFigure(id);
      if (!row) break;
      if (row->ContentsType == kHero) return {row->Name, Costume, "Char/ListSlot/" + row->IconBuy};
      if (row->ContentsType == kMonster) return {row->Name, Icon, "Monster/" + row->IconBuy};
      // Other content types keep the Icon layout with an empty path, which ShowProduct turns into
      // a cleared texture.
      return {row->Name, Icon, row->ContentsType == kThing ? "Item/" + row->IconBuy : ""};
    }
    default: break;
  }
  // Reached for an unknown product type or a missing row. The popup still opens, with an empty
  // name and no picture.
  return {};
}

void UIBuyRoomPopup::ShowProduct(const Product& product) {
  const std::string name = product.name == 0 ? "" : FLocalizeString::Instance()->GetText(product.name);
  Utility::SetActive(buyWithImg, product.kind != None);
  Utility::SetActive(buyWithText, product.kind == None);
  FLocalizeString::SetLabel(lbNameWithImg, name);
  FLocalizeString::SetLabel(lbNameWithText, name);
  Utility::SetActive(buyWithImgIcon, product.kind == Icon);
  Utility::SetActive(buyWithImgChar, product.kind == Costume);
  setActive(texRoom, product.kind == Theme);
  // For None this falls through to imgIcon, which is hidden then and just gets its texture
  // cleared.
  Picture* shown = product.kind == Theme ? texRoom : product.kind == Costume ? imgChar : imgIcon;
  if (shown) shown->setTexture(product.icon.empty() ? nullptr : GameSupport::LoadIcon(product.icon));
}

void UIBuyRoomPopup::ShowPrices() {
  // Each price shows by itself: 50 room points and a PurchaseValue of 0 leave just the points
  // visible.
  Utility::SetActive(goRoomPoint, param_->NeedRoomPoint > 0);
  FLocalizeString::SetLabel(lbRoomPoint, eTEXTID::GOODSTEXT, param_->NeedRoomPoint);
  Utility::SetActive(goGoods, param_->PurchaseValue > 0);
  FLocalizeString::SetLabel(lbGoods, eTEXTID::GOODSTEXT, param_->PurchaseValue);
  if (sprGoods)
    sprGoods->setSpriteName(
        GameSupport::GetGoodsIconName(static_cast<eGOODSTYPE>(param_->PurchaseType), true));
  // The grid is arranged last, once it is settled which of the prices are visible.
  const SceneObject* row = goGoods ? goGoods->parent() : nullptr;
  if (Grid* grid = row ? row->get<Grid>() : nullptr) grid->reposition();
}

void UIBuyRoomPopup::OnBtnBuy() {
  // Both prices must pass before anything is sent. If the room points don't suffice, the second
  // check isn't made.
  if (!param_ || !GameSupport::IsCheckGoods(eGOODSTYPE::ROOMPOINT, param_->NeedRoomPoint) ||
      !GameSupport::IsCheckGoods(static_cast<eGOODSTYPE>(param_->PurchaseType), param_->PurchaseValue))
    return;
  Send_RoomPurchase(param_->ID, {this, &UIBuyRoomPopup::OnBuy});
}

void UIBuyRoomPopup::OnBuy(int32_t result, std::shared_ptr<PktMsgType>) {
  if (result != 0) return;
  SetUIActive(false, true);
  // Taken out before the parent is renewed, so a Show called during that renewal can store its own
  // callback without this purchase running it.
  const Callback<void()> bought = std::exchange(BuyCallBack_, {});
  if (parentComponent_) parentComponent_->Renewal(true);
  bought();
}
