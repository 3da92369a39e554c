#pragma once
// A newer server may know things that this program's tables don't. They stay out of the account's lists, so
// that no screen and no rule meets them, and are there once the game is updated.

#include "state/GameInfo.h"

// Without any tables nothing can be told.
template <class Record>
bool isKnown(const Record& record) {
  return record.TableData || !account().GameTable;
}
inline bool isKnown(const PassSetData& pass) { return pass.PassTableData; }
inline bool isKnown(const PassMissionData& mission) { return mission.PassMissionTableData; }

template <class Record>
void removeUnknown(SharedList<Record>& list) {
  std::erase_if(list, [](const Shared<Record>& record) { return !isKnown(*record); });
}

// Like refill(), without them.
template <class Record, class Piece>
void refillKnown(SharedList<Record>& list, const std::vector<Piece>& pieces) {
  refill(list, pieces);
  removeUnknown(list);
}

// While the tables don't know the main hero, another one stands at home and sets out.
inline void replaceUnknownMainHero() {
  if (account().CharList.empty() || account().GetMainChar()) return;
  UserData& user = *account().UserData;
  user.MainCharUID = account().CharList.front()->CUID;
  if (!user.ArrLobbyBgCharUid.empty()) user.ArrLobbyBgCharUid[0] = user.MainCharUID;
}
