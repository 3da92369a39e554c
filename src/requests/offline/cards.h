#pragma once
// ICardsOffline: what the device answers about cards, where they are worn, and the collection book.

#include "core/enums/items.h"
#include "requests/offline/OfflineFamily.h"

class ICardsOffline : public OfflineFamily {
 public:
  virtual void Proc_CardCharEquip(int64_t /*carduid*/, int64_t /*charuid*/, int32_t /*slot*/, const Done&) {}
  virtual void Proc_CardCharRemove(int64_t /*carduid*/, const Done&) {}
  virtual void Proc_CardSell(const Uids&, const Done&) {}
  virtual void Proc_CardLock(const Uids&, const Flags&, const Done&) {}
  virtual void Proc_ReqLvUpCard(int64_t /*carduid*/, bool /*bmatitem*/, const Uids& /*matlist*/,
                                const Materials& /*matitemlist*/, const Done&) {}
  virtual void Proc_ReqWakeCard(int64_t /*carduid*/, const Done&) {}
  virtual void Proc_ReqEnchantCard(int64_t /*carduid*/, const Done&) {}
  virtual void Proc_ReqChangeTypeCard(int64_t /*carduid*/, int32_t /*type*/, eGOODSTYPE /*price*/,
                                      const Done&) {}
  virtual void Proc_ReqSkillLvUpCard(int64_t /*carduid*/, int32_t /*mattype*/, int64_t /*matuid*/,
                                     const Done&) {}
  virtual void Proc_ReqFavorLvRewardCard(int32_t /*tableid*/, const std::vector<uint8_t>& /*eBookStateFlags*/,
                                         const Done&) {}
  virtual void Proc_ReqUserSetMainCardFormation(int32_t /*team: 0 for none*/, const Done&) {}
  virtual void Proc_ReqUserCardFormationFavi(const Ids& /*teams*/, const Done&) {}
  virtual void Proc_ReqBookNewConfirm(int32_t /*type*/, int32_t /*tableid*/, const Done&) {}
  virtual void Proc_ReqFacilityCardEquip(int64_t /*carduid*/, int32_t /*tableid*/, uint8_t /*poskind*/,
                                         const Done&) {}
  virtual void Proc_ReqFacilityCardRemove(int64_t /*carduid*/, const Done&) {}
};
