#pragma once
// The arena, its tower, dispatches, trades and what else a login brings besides the account's lists.

#include "net/records/account.h"
#include "state/GameInfoMarkers.h"

class GameInfoArena : public GameInfoMarkers {
 public:
  // --- What a login brings
  void SetPktInfoUserReflashData(const PktInfoUserReflash& tables);  // also whenever the server reloads them
  void SetPktInfoMonthlyFee(const PktInfoMonthlyFee& fees);
  void SetPktInfoBuffEffect(const PktInfoEffect& buffs);
  void SetPktDispatch(const PktInfoDispatch& dispatches);  // those that are held are refilled
  void SetPktArenaTowerData(const PktInfoUserArenaTower& tower);
  void SetPktAwakenSkillData(const PktInfoUserSkill& skills);
  void SetPktInfoRelocateUserInfo(const PktInfoRelocateUser& relocation);
  void SetPktServerRotaionGacha(const PktInfoComTimeAndTID& gachas);
  void SetPktUserRotaionGacha(const PktInfoComTimeAndTID& gachas);
  void SetPktInfoUnexpectedPackage(const PktInfoUnexpectedPackage& packages);

  // --- What characters of the tower team carry: the account's own things, else those of the friend who lent
  // the character.
  Shared<WeaponData> GetArenaTowerWeaponData(const CharData& charData) const;
  Shared<GemData> GetArenaTowerGemData(const CharData& charData, int32_t slotIndex) const;

 protected:
  // Refills a package that is held, and says whether it was; else adds it, as a new one when it is.
  bool PutUnexpectedPackage(const PktInfoUnexpectedPackage::Piece& package, bool isNew);
  void SortUnexpectedPackages();  // the earliest end first

 private:
  Shared<TeamCharData> FindLentChar(int64_t cuid) const;
};
