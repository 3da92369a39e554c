// A server that was updated first tells of things that this program's tables don't know.

#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/lobby_panels.h"
#include "screens/UIValue.h"
#include "server/accounts.h"
#include "support/whole_program.h"

namespace {

// Stands for a row that the tables don't have. It is also the value that addUnknown puts into
// lists of plain numbers.
constexpr uint32_t kUnknownRow = 987654;
// Counts up with every use, so that two invented things don't share a number.
uint64_t lastUid = 9'000'000;

// Compares the end of a name without regard to case, so gemUID_ matches uid_. The length is
// checked first because a shorter name would make the start of substr wrap around.
bool isId(std::string_view field, std::string_view end) {
  return field.size() >= end.size() && lowerCase(field.substr(field.size() - end.size())) == end;
}

// The same thing of another kind, with all that belongs to it.
template <class Piece>
void makeUnknown(Piece& piece) {
  // The field's type decides together with its name. A name that ends in uid_ also ends in id_,
  // but 64-bit fields are asked for the first and 32-bit ones for the second. Messages inside are
  // entered, as are the entries of fixed arrays; other fields keep what they had.
  Piece::visitFields(
      []<class Field>(std::string_view name, Field& field) {
        if constexpr (std::derived_from<Field, PktMsgType>) {
          makeUnknown(field);
        } else if constexpr (std::is_same_v<Field, uint64_t>) {
          if (isId(name, "uid_")) field = ++lastUid;
        } else if constexpr (std::is_same_v<Field, uint32_t>) {
          if (isId(name, "id_")) field = kUnknownRow;
        } else if constexpr (requires { std::tuple_size<Field>::value; }) {
          if constexpr (std::derived_from<typename Field::value_type, PktMsgType>)
            for (auto& entry : field) makeUnknown(entry);
        }
      },
      piece);
}

// One more in every list.
template <class Record>
void addUnknown(Record& record) {
  Record::visitFields(
      []<class Field>(std::string_view, Field& field) {
        if constexpr (std::derived_from<Field, PktMsgType>) {
          // A text can be pushed to as well and must be kept out, or it would be taken for a list
          // of numbers.
          addUnknown(field);
        } else if constexpr (!std::is_same_v<Field, std::string> &&
                             requires { field.push_back(field.back()); }) {
          // An empty list has nothing to copy, so it gets a blank entry first and ends with two:
          // the blank one and the unknown one.
          if (field.empty()) field.emplace_back();
          // A copy, so the entry that was there stays as it is and known and unknown things stand
          // side by side.
          auto added = field.back();
          if constexpr (std::derived_from<typename Field::value_type, PktMsgType>)
            makeUnknown(added);
          else
            added = static_cast<typename Field::value_type>(kUnknownRow);
          field.push_back(added);
        }
      },
      record);
}

class NewerServer : public WholeProgramTest {
 protected:
  // Shows a popup for ten frames and hides it again. It expects nothing by itself: trouble has to
  // come up while the frames run, and the trace then names the popup.
  void open(const std::string& popup) {
    SCOPED_TRACE(popup);
    LobbyUIManager::Instance()->ShowUI(popup, false);
    frames(10);
    LobbyUIManager::Instance()->HideUI(popup, false);
    frames(2);
  }
};

TEST_F(NewerServer, BringsNothingThatAScreenStumblesOver) {
  server.world.rank = 25;
  ASSERT_TRUE(goHome());
  // A copy, so the server's own account isn't touched by what is added to it.
  Account news = *server.world.accounts.begin()->second;
  addUnknown(news);
  // The gem at the back is the one that was just invented. It goes into every slot of the first
  // weapon, so that screens meet it on a weapon too and not just in the list of gems.
  for (auto& slot : news.weapons_.infos_[0].slot_) slot.gemUID_ = news.gems_.infos_.back().gemUID_;
  account().ApplyLogin({}, news);
  PktInfoArenaDetail team;
  makeUnknown(team);
  account().MatchTeam->SetPktData(team);

  UIValue& board = *UIValue::Instance();
  // Screens read from this board what the player has selected. It is filled before the first of
  // them opens, so that they have something to show.
  board.SetValue<EParamType::CharSelUID>(account().CharList[0]->CUID);
  board.SetValue<EParamType::WeaponUID>(account().WeaponList[0]->WeaponUID);
  board.SetValue<EParamType::CardUID>(account().CardList[0]->CardUID);
  board.SetValue<EParamType::GemUID>(account().GemList[0]->GemUID);
  LobbyUIManager& lobby = *LobbyUIManager::Instance();
  for (const auto& panel : enumEntries<ePANELTYPE>()) {
    // Some values of the enum have no panel behind them and can't be shown.
    if (!lobby_panels::Exists(panel.value)) continue;
    SCOPED_TRACE(panel.name);
    lobby.SetPanelType(panel.value, true);
    frames(20);
  }
  lobby.SetPanelType(ePANELTYPE::MAIN, true);
  frames(20);
  // The names are collected before the first popup opens, so that showing one can't disturb the
  // walk over the children.
  std::vector<std::string> popups;
  for (const FComponent* screen : lobby.object()->getAllInChildren<FComponent>())
    if (screen->object()->name.ends_with("Popup")) popups.push_back(screen->object()->name);
  for (const std::string& popup : popups) open(popup);

  // All lists of a new pack are empty, so each that addUnknown reaches gets a blank entry and an
  // unknown one. The two popups open once more because there is now a reward for them to show.
  PktInfoProductPack reward;
  addUnknown(reward);
  account().ApplyProduct(reward, false, true);
  open("RewardListPopup");
  open("GachaResultPopup");
}

}  // namespace
