#pragma once
// The rankings of time attack, one for each stage.

#include <cstdint>
#include <string>

#include "net/records/stages.h"
#include "state/Persist.h"
#include "state/records/characters.h"
#include "state/records/equipment.h"

// A player in a ranking. What the character wears comes later, when somebody wants to see it.
class TimeAttackRankUserData : public Persistent<TimeAttackRankUserData> {
 public:
  void SetPktData(const PktInfoTimeAtkRankStage::Piece& user, int32_t rank);
  void SetPktData(const PktInfoTimeAtkRankerDetailAck& detail);
  void Persist(Saved& saved, int32_t tableid, int32_t n);

  int64_t UUID = 0;
  int32_t Rank = 0;          // from 1
  int32_t HighestScore = 0;  // milliseconds
  std::string UserNickName;
  int32_t UserMark = 0;
  int32_t UserRank = 0;  // level
  bool bDetail = false;  // what it wears is known
  Shared<::CharData> CharData;
  SharedList<CardData> CardList;  // by slot, null for an empty one
  Shared<::WeaponData> WeaponData;
  SharedList<GemData> MainGemList;
  Shared<::WeaponData> SubWeaponData;
  SharedList<GemData> SubGemList;

 private:
  void ShowCharacter(const PktInfoTimeAtkRankStage::Piece& user);
  void PersistCards(Saved& saved, const std::string& countKey, int64_t place);
};

class TimeAttackRankData : public Persistent<TimeAttackRankData> {
 public:
  TimeAttackRankData() = default;
  explicit TimeAttackRankData(int32_t tableid);

  void SetPktData(const PktInfoTimeAtkRankingHeader::Piece& header);
  void Persist(Saved& saved, int32_t n);

  int32_t TableID = 0;
  int64_t UpdateTM = 0;  // the server's stamp of this ranking
  SharedList<TimeAttackRankUserData> RankUserList;
  const GameTable::Stage::Param* TableData = nullptr;
};
