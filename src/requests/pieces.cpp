/*
 * Builds records that name owned things by unique id: ItemCount makes one counted piece, Growth
 * lists things and items, and SkillGrowth uses both for a single material.
 */
#include "requests/pieces.h"

#include "requests/id_lists.h"

namespace Requests {

PktInfoItemCnt::Piece ItemCount(int64_t uid, int32_t count) {
  PktInfoItemCnt::Piece piece;
  piece.uid_ = static_cast<uint64_t>(uid);
  // Counts must lie within 0 to 65535, all that the cast keeps.
  piece.cnt_ = static_cast<uint16_t>(count);
  return piece;
}

PktInfoProductComGrowReq Growth(int64_t target, const Uids& things, const Materials& items) {
  PktInfoProductComGrowReq growth;
  growth.targetUID_ = static_cast<uint64_t>(target);
  growth.maters_ = UIDList(things);
  // Each entry must have its ItemData set.
  for (const Shared<MatItemData>& item : items)
    growth.materItems_.infos_.push_back(ItemCount(item->ItemData->ItemUID, item->Count));
  return growth;
}

PktInfoProductComGrowReq SkillGrowth(int64_t target, int32_t mattype, int64_t matuid) {
  if (mattype != 0) return Growth(target, {matuid});
  PktInfoProductComGrowReq growth = Growth(target);
  growth.materItems_.infos_ = {ItemCount(matuid, 1)};
  return growth;
}

}  // namespace Requests
