#pragma once
// UIValue: the board through which one screen hands values to the next.
//
//   UIValue::Instance()->SetValue<EParamType::StageID>(stageId);
//   manager->ShowUI("StageDetailPopup");
//   ...
//   const std::optional<int32_t> tab = UIValue::Instance()->GetValue<EParamType::CharInfoTab>(true);
//
// Values stay until they are written or removed, also when the scene changes: whoever opens a screen writes
// all that it reads, each time. Each key has one type, so a wrong one doesn't compile.

#include <any>
#include <map>
#include <optional>
#include <string>

#include "core/Singleton.h"
#include "core/enums/campaigns.h"
#include "core/enums/items.h"
#include "core/enums/parameters.h"
#include "core/enums/screens.h"

namespace ui_value {

template <EParamType key, EParamType... others>
constexpr bool kIsOneOf = ((key == others) || ...);

// Everything that isn't named here is a number of 32 bits.
template <EParamType key>
auto ValueOf() {
  using enum EParamType;
  if constexpr (kIsOneOf<key, CharSelUID, WeaponUID, GemUID, CardUID, ItemUID, StageCharCUID, SellSingleUID,
                         TimeAttackRankUUID, HowToBeStrongCUID, BadgeUID, ArenaTowerFriendCUID,
                         ArmoryWeaponUID, EnchantUID, TemporaryCharTraining, TemporaryWeaponTraining>)
    return int64_t{};
  else if constexpr (kIsOneOf<key, GachaGreetings, ShowHelpPopupInPausePopup, SkipCinemaPictureMode,
                              IsFriendPVP>)
    return bool{};
  else if constexpr (kIsOneOf<key, GachaTab, WebViewTitle, WebViewAddr, ScenarioFavorBGStr,
                              ScenarioFavorBGSprite, TestString, LobbyToTrainingRoom, FilterOpenUI>)
    return std::string();
  else if constexpr (key == SelectRewardType)
    return eREWARDTYPE{};
  else if constexpr (key == BadgeType)
    return eContentsPosKind{};
  else if constexpr (key == CardFormationType)
    return eCharSelectFlag{};
  else if constexpr (key == DailyEventType)
    return eEventTarget{};
  else
    return int32_t{};
}

}  // namespace ui_value

class UIValue : public FSingleton<UIValue> {
 public:
  template <EParamType key>
  using Value = decltype(ui_value::ValueOf<key>());

  template <EParamType key>
  void SetValue(Value<key> value) {
    DicParameter[key] = std::move(value);
  }
  template <EParamType key>
  std::optional<Value<key>> GetValue(bool isRemove = false) {
    const auto found = DicParameter.find(key);
    if (found == DicParameter.end()) return std::nullopt;
    std::optional<Value<key>> value = std::any_cast<Value<key>>(found->second);
    if (isRemove) DicParameter.erase(found);
    return value;
  }
  bool ContainsKey(EParamType key) const { return DicParameter.contains(key); }
  bool RemoveValue(EParamType key) { return DicParameter.erase(key) > 0; }  // whether there was one
  void ClearParameter() { DicParameter.clear(); }

 private:
  std::map<EParamType, std::any> DicParameter;
};

// The key that names a thing's row in its table, from the key of its unique id.
constexpr EParamType TableIdKey(EParamType uniqueIdKey) {
  return static_cast<EParamType>(toNumber(uniqueIdKey) + 5);
}
