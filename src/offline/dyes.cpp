// Costumes in the player's own colours.

#include "net/records/items.h"
#include "offline/NetLocalSvr.h"
#include "offline/dye_answers.h"

namespace {

using economy::Dye;

// One byte for each colour, red highest: 255, 128, 0 becomes 16744448.
int32_t Packed(const Dye& dye) { return dye.red << 16 | dye.green << 8 | dye.blue; }
// Each cast keeps the lowest byte, so this undoes Packed exactly.
Dye Unpacked(int32_t packed) {
  return {static_cast<uint8_t>(packed >> 16), static_cast<uint8_t>(packed >> 8),
          static_cast<uint8_t>(packed)};
}
Dye DyeOf(const Color& color) {
  // Shares run from 0 to 1. The half rounds to the nearest byte, so that a colour which went from
  // byte to share and back does not end up one lower.
  const auto byte = [](float share) { return static_cast<uint8_t>(toInt(share * 255 + 0.5f)); };
  return {byte(color.r), byte(color.g), byte(color.b)};
}

// As it is saved: its own colours follow from the tables.
struct KeptDye {
  // Only costumes that differ from their first state are kept in this form; PersistDyes leaves out
  // the others.
  int32_t costume = 0, locks = 0;
  bool isDyed = false;
  std::array<int32_t, economy::kDyedParts> colours{};

  void Persist(Saved& saved, int32_t n) {
    saved("Dye_CostumeID_", n, costume);
    saved("Dye_Locks_", n, locks);
    saved("Dye_IsDyed_", n, isDyed);
    saved("Dye_Colours_", n, colours);
  }
};

// Colours that wait for a choice
struct KeptDraw {
  int64_t costume = 0;
  // All choices of the first part come first, then those of the second, and so on.
  std::array<int32_t, economy::kDyedParts * economy::kDyeChoices> colours{};

  void Persist(Saved& saved, int32_t n) {
    saved("Dyes_CostumeID_", n, costume);
    saved("Dyes_Colours_", n, colours);
  }
};

// Lets the three parts be reached by number. The pointers lead into the given record, so they are
// good only as long as it lives and stays in place.
std::array<PktInfoColor*, economy::kDyedParts> ColoursOf(PktInfoCostume::Piece& told) {
  return {&told.part1_, &told.part2_, &told.part3_};
}

// The costume as it is now. Besides being an answer, it is the base that loading and choosing
// alter and hand back to ChangeData, so that whatever they do not touch stays.
PktInfoCostume::Piece Tell(const MyDyeingData& costume) {
  PktInfoCostume::Piece told;
  told.tableID_ = static_cast<uint32_t>(costume.TableId);
  told.lockFlag_ = costume.LockFlag;
  told.isFirstDyeing_ = costume.DyeingData->IsFirstDyeing;
  const auto parts = ColoursOf(told);
  for (size_t part = 0; part < parts.size(); ++part)
    *parts[part] = TellDye(DyeOf(costume.DyeingData->PartsColorList[part]));
  return told;
}

}  // namespace

// Every costume has its record, which screens hold on to.
void NetLocalSvr::BeginDyes() {
  SharedList<MyDyeingData> known;
  for (const int32_t id : account().CostumeList) {
    // A record that exists is taken over as the same object, so whoever holds it goes on seeing
    // its changes. Only a missing one is made, in the colours of the table.
    auto costume = account().GetDyeingData(id);
    if (const auto* row = costume ? nullptr : Rows().FindCostume(id)) {
      PktInfoCostume::Piece fresh;
      fresh.tableID_ = static_cast<uint32_t>(id);
      fresh.part1_ = TellDye(economy::DyeFromText(row->BaseColor1));
      fresh.part2_ = TellDye(economy::DyeFromText(row->BaseColor2));
      fresh.part3_ = TellDye(economy::DyeFromText(row->BaseColor3));
      costume = std::make_shared<MyDyeingData>(fresh);
    }
    if (costume) known.push_back(costume);
  }
  // The list now follows the costumes owned, and records of others fall away.
  account().DyeingDataList = std::move(known);
}

void NetLocalSvr::PersistDyes(Saved& saved) {
  SharedList<KeptDye> kept;
  if (!saved.isLoading())
    for (const auto& costume : account().DyeingDataList) {
      const bool isDyed = !costume->DyeingData->IsFirstDyeing;
      // Neither dyed nor locked, a costume is just what BeginDyes makes from the tables, and need
      // not be saved.
      if (!isDyed && costume->LockFlag == 0) continue;
      KeptDye& keeps = *kept.emplace_back(std::make_shared<KeptDye>());
      keeps.costume = static_cast<int32_t>(costume->TableId);
      keeps.locks = costume->LockFlag;
      keeps.isDyed = isDyed;
      for (size_t part = 0; part < keeps.colours.size(); ++part)
        keeps.colours[part] = Packed(DyeOf(costume->DyeingData->PartsColorList[part]));
    }
  saved.list("DyeList_Count", kept);

  // A reference, so that loading sets the account's own value further down.
  int64_t& drawnFor = account().UserData->DyeingCostumeId;
  SharedList<KeptDraw> draws;
  // At most one draw waits at a time. It is saved as a list of one or none, so that its absence
  // can be saved as well.
  if (!saved.isLoading() && drawnFor != 0) {
    KeptDraw& draw = *draws.emplace_back(std::make_shared<KeptDraw>());
    draw.costume = drawnFor;
    // The flat index splits into part and choice: were there 5 choices, index 7 would be part 1,
    // choice 2.
    for (size_t i = 0; i < draw.colours.size(); ++i)
      draw.colours[i] = Packed(dyes_[i / economy::kDyeChoices][i % economy::kDyeChoices]);
  }
  saved.list("DyesList_Count", draws);
  if (!saved.isLoading()) return;

  // Zero stands for no draw waiting, and then the colours are not looked at.
  drawnFor = draws.empty() ? 0 : draws[0]->costume;
  for (size_t i = 0; !draws.empty() && i < draws[0]->colours.size(); ++i)
    dyes_[i / economy::kDyeChoices][i % economy::kDyeChoices] = Unpacked(draws[0]->colours[i]);
  // The records must exist before the saved colours can be put into them, and the costumes must be
  // loaded before that.
  BeginDyes();
  for (const auto& keeps : kept) {
    const auto costume = account().GetDyeingData(keeps->costume);
    // Saved colours of a costume without a record are passed over.
    if (!costume) continue;
    PktInfoCostume::Piece told = Tell(*costume);
    told.lockFlag_ = static_cast<uint8_t>(keeps->locks);
    told.isFirstDyeing_ = !keeps->isDyed;
    const auto parts = ColoursOf(told);
    for (size_t part = 0; part < keeps->colours.size(); ++part)
      *parts[part] = TellDye(Unpacked(keeps->colours[part]));
    // The record is changed in place and not replaced, so that those who hold it keep the right
    // one.
    costume->ChangeData(told);
  }
}

void NetLocalSvr::Proc_ReqCostumeDyeingLock(int32_t costumeid, uint8_t locks, const Done& done) {
  const auto costume = account().GetDyeingData(costumeid);
  if (!costume) return done(1, nullptr);
  costume->LockFlag = locks;
  Save(done);
}

void NetLocalSvr::Proc_ReqRandomCostumeDyeing(int32_t costumeid, const Done& done) {
  const auto costume = account().GetDyeingData(costumeid);
  // No draw comes of an unknown costume, and DrawDyes may decline as well, judging by the locks.
  const auto drawn = costume ? economy::DrawDyes(costume->LockFlag) : std::nullopt;
  Rewards nothing;
  if (!drawn || !Close(*drawn, nothing)) return done(1, nullptr);
  // The draw is only remembered, and the costume keeps its colours until a choice is made. A new
  // draw takes the place of one still waiting.
  dyes_ = drawn->dyes;
  account().UserData->DyeingCostumeId = costumeid;
  if (!Store()) return done(kNotStored, nullptr);
  const auto answer = std::make_shared<PktInfoRandomCostumeDyeing>();
  // Tells the colours still worn, next to those to choose from.
  answer->costume_ = Tell(*costume);
  answer->userCostumeColor_ = TellDyes(dyes_);
  done(0, answer);
}

void NetLocalSvr::Proc_ReqUserCostumeColor(int32_t costumeid, const Done& done) {
  // With no draw waiting the account holds 0, so a request for 0 would match and has to be refused
  // by itself.
  if (costumeid == 0 || account().UserData->DyeingCostumeId != costumeid) return done(1, nullptr);
  done(0, std::make_shared<PktInfoUserCostumeColor>(TellDyes(dyes_)));
}

void NetLocalSvr::Proc_ReqSetCostumeDyeing(const Ids& choices, const Done& done) {
  // The request does not name the costume; it is the one that the waiting draw was made for.
  const auto costume = account().GetDyeingData(static_cast<int32_t>(account().UserData->DyeingCostumeId));
  if (!costume) return done(1, nullptr);
  PktInfoCostume::Piece dyed = Tell(*costume);
  const auto parts = ColoursOf(dyed);
  // Choices go by part. Parts beyond the end of the list keep their colours.
  for (size_t part = 0; part < std::min(choices.size(), parts.size()); ++part) {
    const auto choice = static_cast<size_t>(choices[part]);
    // A negative or too large number keeps the part as it is, and so does a part that was locked
    // in the draw. The range is tested first, as the number is then used as an index.
    if (choices[part] < 0 || choice >= economy::kDyeChoices || dyes_[part][choice] == Dye()) continue;
    *parts[part] = TellDye(dyes_[part][choice]);
  }
  // Counts as dyed even when every part kept its colour.
  dyed.isFirstDyeing_ = false;
  costume->ChangeData(dyed);
  // The draw is used up, so a second choice from it finds no costume and is refused.
  account().UserData->DyeingCostumeId = 0;
  dyes_ = {};
  if (!Store()) return done(kNotStored, nullptr);
  done(0, std::make_shared<PktInfoCostume::Piece>(dyed));
}
