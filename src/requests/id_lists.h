#pragma once
// Lists of ids as records carry them, made of those that the account and its screens hold.

#include "net/records/common.h"

template <class Ids>
PktInfoUIDList UIDList(const Ids& uids) {
  PktInfoUIDList list;
  list.uids_.assign(uids.begin(), uids.end());
  return list;
}

template <class Ids>
PktInfoTIDList TIDList(const Ids& tids) {
  PktInfoTIDList list;
  list.tids_.assign(tids.begin(), tids.end());
  return list;
}

template <std::integral Id>
PktInfoUIDList UIDList(const Id& uid) {
  return UIDList(std::array{uid});
}
template <std::integral Id>
PktInfoTIDList TIDList(const Id& tid) {
  return TIDList(std::array{tid});
}
