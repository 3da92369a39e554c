#pragma once
// UICostumeListSlot: a costume in a list. Whoever lists them is a CostumeCellHost.

#include "assets/tables/game_client_table.h"
#include "assets/tables/game_table.h"
#include "core/widgets/FSlot.h"
#include "engine/ui/sprite.h"
#include "state/records/characters.h"

// A component of the object that the cells' ParentGO names.
class CostumeCellHost {
 public:
  virtual ~CostumeCellHost() = default;
  virtual int32_t SeleteCostumeID() const = 0;
  virtual const CharData* Wearer() const { return nullptr; }  // none: no cell is marked as worn
  virtual void OnClick_Costume(int32_t costumeId) = 0;
};

class UICostumeListSlot : public FSlot {
  CLASS(UICostumeListSlot, FSlot)

  // --- Set by the template; it may lack any of them
  Ref<Sprite> kBGSpr, kBGDisSpr;  // behind an owned one, and behind others
  Ref<Sprite> kSelSpr, kTrySpr;   // selected, worn
  Ref<Sprite> kAttachSpr;
  Ref<Picture> kIconTex;
  Ref<Sprite> kDyeingSpr;      // it can be dyed
  Ref<Sprite> kImpossibleSpr;  // it can't be bought
  Ref<Sprite> kNoticeSpr;      // new in the book
  FIELDS(kBGSpr, kBGDisSpr, kSelSpr, kTrySpr, kAttachSpr, kIconTex, kDyeingSpr, kImpossibleSpr, kNoticeSpr)

  using Costume = GameTable::Costume::Param;
  void UpdateSlot(int32_t index, const Costume* costume);  // of one character
  void UpdateSlot(int32_t selectIdx, int32_t index,
                  const GameClientTable::Book::Param* entry);  // of the book

  void OnClick_Slot();
  OPERATIONS(OnClick_Slot)

 private:
  void Reset(int32_t index, const Costume* costume);
  void ShowOwned(bool isOwned);
  CostumeCellHost* Host() const;

  int32_t index_ = -1;
  const Costume* costume_ = nullptr;
};
