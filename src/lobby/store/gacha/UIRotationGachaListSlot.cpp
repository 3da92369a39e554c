/*
 * Shows one of the gachas that take turns, joining two sources: its table row gives the texts, and
 * the server's category whose Text matches the row's ID gives the type, the heroes or card type,
 * and the banner. Without such a category both type objects are hidden and the banner comes from
 * the asset bundle instead.
 */
#include "lobby/store/gacha/UIRotationGachaListSlot.h"

#include "assets/ResourceMgr.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/icons.h"
#include "lobby/shell/RemotePicture.h"
#include "state/GameInfo.h"
#include "state/times.h"

REGISTER_CLASS(UIRotationGachaListSlot)

// The hour at which the server's day changes, here.
static int32_t hourOfChange() {
  // The server's next midnight is turned into local time: nine hours ahead of the server, it gives
  // 9.
  const DateTime midnight = GameSupport::GetCurrentRealServerTime().date().addDays(1);
  return GameSupport::GetLocalTimeByServerTime(midnight).hour();
}

void UIRotationGachaListSlot::UpdateSlot(const GameTable::RotationGacha::Param& param) {
  constexpr int32_t kChangesAt = 1709;
  FLocalizeString::SetLabel(kTitleLabel, param.Name);
  FLocalizeString::SetLabel(kDescLabel, kChangesAt, hourOfChange());

  const auto category = firstOf(account().ServerData->GachaCategoryList, &GachaCategoryData::Text, param.ID);
  const auto type = category
                        ? enumValue<eGachaRotationType>(category->Type).value_or(eGachaRotationType::None)
                        : eGachaRotationType::None;
  Utility::SetActive(kCardObj, type == eGachaRotationType::Card);
  Utility::SetActive(kWeaponObj, type == eGachaRotationType::Weapon);
  // A type other than None comes only from a category that was found, so Value1 can be read here
  // and below without another check.
  if (type == eGachaRotationType::Weapon) ShowHeroes(category->Value1);
  if (type == eGachaRotationType::Card && kCardTypeSpr)
    kCardTypeSpr->setSpriteName(fillIn("SupporterType_{0}", parseInt32(category->Value1).value_or(0)));

  if (category) return RemotePicture::Show(kBannerTex, category->UrlBGImage, true, category->Localize[1]);
  RemotePicture::Clear(kBannerTex);
  if (kBannerTex)
    kBannerTex->setTexture(ResourceMgr::LoadFromAssetBundle<Texture>("temp", "Temp/" + param.Image));
}

void UIRotationGachaListSlot::ShowHeroes(const std::string& ids) {
  const std::vector<std::string> parts = split(ids, U',');
  // The loop runs over the pictures, not the ids: with "3,7" and three pictures the third is
  // hidden, and ids beyond the last picture are ignored.
  for (size_t i = 0; i < kWeaponTexList.size(); ++i) {
    const auto* hero = i < parts.size() ? Rows().FindCharacter(parseInt32(parts[i]).value_or(0)) : nullptr;
    setActive(kWeaponTexList[i], hero);
    if (hero)
      kWeaponTexList[i]->setTexture(GameSupport::LoadIcon(fillIn("Icon/Set/Set_Chara_{0}.png", hero->Icon)));
  }
}
