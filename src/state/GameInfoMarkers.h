#pragma once
// Marks of things that are new to the player, and checks of the player's standing.
//
// A thing is new from the moment it was gained until the player leaves the inventory, also over restarts.
// Each kind has a list of marked unique ids in the store, a copy of it in the settings, and a flag in the
// records.

#include "state/GameInfoLookups.h"

// The marks of one kind: AddNewCard(uid) notes it, SaveNewCard() stores the list and sets the flags.
#define NEW_MARKS(Thing, Id)                                               \
  void AddNew##Thing(Id id) { New##Thing##List.add(id); }                  \
  bool IsNew##Thing(Id id) const { return New##Thing##List.contains(id); } \
  void LoadNew##Thing();                                                   \
  void SaveNew##Thing();                                                   \
  void DeleteNew##Thing();

class GameInfoMarkers : public GameInfoLookups {
 public:
  NEW_MARKS(Card, int64_t)
  NEW_MARKS(Weapon, int64_t)
  NEW_MARKS(Gem, int64_t)
  NEW_MARKS(Item, int64_t)
  NEW_MARKS(Badge, int64_t)
  NEW_MARKS(Icon, int32_t)  // by table id; records have no flag for it

  bool IsNewYouTubeLink() const;  // the banner's video wasn't opened yet
  bool IsNewUser() const;         // the welcome event of the account runs
  bool IsComebackUser() const;    // the event for those who return runs
};
