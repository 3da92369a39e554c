#pragma once
// The arena, its tower, dispatches, trades and what else a login brings besides the account's lists.

#include <span>

#include "net/records/account.h"
#include "net/records/reward_answers.h"
#include "state/GameInfoMarkers.h"

class GameInfoArena : public GameInfoMarkers {
 public:
  // --- What a login brings
  void SetPktInfoUserReflashData(const PktInfoUserReflash& tables);  // also whenever the server reloads them
  void SetPktInfoMonthlyFee(const PktInfoMonthlyFee& fees);
  void SetPktInfoBuffEffect(const PktInfoEffect& buffs);
  void SetPktArenaTowerData(const PktInfoUserArenaTower& tower);
  void SetPktAwakenSkillData(const PktInfoUserSkill& skills);
  void SetPktInfoRelocateUserInfo(const PktInfoRelocateUser& relocation);
  void SetPktServerRotaionGacha(const PktInfoComTimeAndTID& gachas);
  void SetPktUserRotaionGacha(const PktInfoComTimeAndTID& gachas);
  void SetPktInfoUnexpectedPackage(const PktInfoUnexpectedPackage& packages);

  // --- Places from which cards are sent on missions
  void SetPktDispatch(const PktInfoDispatch& dispatches);     // those that are held are refilled
  void SetPktDispatch(const PktInfoContentsSlotPos& cards_);  // sent out
  void SetPktDispatch(const PktInfoUIDList& cards_);          // returned
  void SetPktDispatch(const std::shared_ptr<const PktInfoProductPack>& products_);
  void SetPktDispatch(const std::shared_ptr<const PktInfoDispatchOperConfirmAck>& returned);
  bool IsUsingDispatch(const CardData& data) const;
  Shared<Dispatch> GetUsingDispatchData(int64_t carduid) const;  // that has the card

  // --- The tower's team. What its characters carry is the account's, or that of the friend who lent them.
  void SetPktInfoUserArenaTowerTeam(const PktInfoUserArenaTeam& team);
  SharedList<CharData> GetArenaTowerCharList(bool withoutFriendChar, bool onlyFriendChar) const;
  Shared<CharData> GetArenaTowerCharData(int64_t uid) const;
  Shared<WeaponData> GetArenaTowerWeaponData(const CharData& charData) const;
  Shared<GemData> GetArenaTowerGemData(const CharData& charData, int32_t slotIndex) const;
  void ClearArenaTower() { ++TowerClearID; }  // one more floor

  void SetCardFormationData(int32_t tid);  // of the next battle

  // --- Materials of the facility that trades
  void SetTradeMaterialUID(std::span<const int64_t> uids);
  void ApplyTradeMaterialUID(int32_t selectIndex, int64_t uid);  // choosing the same again takes it out
  void ClearTradeMaterialUID();
  bool IsEmptyTradeMaterialUID() const;
  std::vector<uint64_t> GetListTradeMaterialUID() const;

 protected:
  // Refills a package that is held, and says whether it was; else adds it, as a new one when it is.
  bool PutUnexpectedPackage(const PktInfoUnexpectedPackage::Piece& package, bool isNew);
  void SortUnexpectedPackages();  // the earliest end first

 private:
  Shared<TeamCharData> FindLentChar(int64_t cuid) const;
};
