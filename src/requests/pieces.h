#pragma once
// Records of requests that list owned things: sales, locks, materials.

#include "net/records/growth.h"
#include "requests/Request.h"

namespace Requests {

PktInfoItemCnt::Piece ItemCount(int64_t uid, int32_t count);

// One piece for each thing, with its unique id in the field `key`.
template <class Record, class Piece>
Record Pieces(uint64_t Piece::*key, const Uids& uids) {
  Record record;
  for (const int64_t uid : uids) record.infos_.emplace_back().*key = static_cast<uint64_t>(uid);
  return record;
}

template <class Record, class Piece>
Record Locks(uint64_t Piece::*key, const Uids& uids, const Flags& locks) {
  auto record = Pieces<Record>(key, uids);
  record.infos_.resize(std::min(uids.size(), locks.size()));
  for (size_t i = 0; i < record.infos_.size(); ++i) record.infos_[i].lock_ = locks[i];
  return record;
}

// Growth of a thing by others of its kind and by items.
PktInfoProductComGrowReq Growth(int64_t target, const Uids& things = {}, const Materials& items = {});
// By one item, or by one thing of its kind when `mattype` isn't 0.
PktInfoProductComGrowReq SkillGrowth(int64_t target, int32_t mattype, int64_t matuid);

// What weapons and cards have in common when they grew.
template <class Thing, class Grown>
void ApplyGrowth(Thing& thing, const Grown& grown) {
  thing.Level = grown.comGrow_.expLv_.lv_;
  thing.Exp = static_cast<int32_t>(grown.comGrow_.expLv_.exp_);
  thing.Wake = grown.retWake_;
  thing.SkillLv = grown.retSkillLv_;
  thing.EnchantLv = grown.retEnc_;
}

}  // namespace Requests
