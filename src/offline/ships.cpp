// Gachas that take turns: one is open each day, and who pays opens another until midnight.

#include "offline/NetLocalSvr.h"
#include "rules/campaigns.h"
#include "rules/store_prices.h"
#include "state/times.h"

using Ship = RotationGachaData::Piece;

namespace {

struct KeptShip {  // as it is saved
  Ship ship;

  // RemainCount carries the id of the gacha here, and Time its end. Nothing else of the piece is
  // saved.
  void Persist(Saved& saved, int32_t n) {
    saved("OpenRotation_ID_", n, ship.RemainCount);
    saved("OpenRotation_End_", n, ship.Time);
  }
};

}  // namespace

// Serves both ways. The open ships are copied, the copies pass through the save, and only loading
// writes them back.
void NetLocalSvr::PersistShips(Saved& saved) {
  SharedList<Ship>& open = account().UserRotationGachaData->Infos;
  SharedList<KeptShip> kept;
  for (const auto& ship : open) kept.push_back(std::make_shared<KeptShip>(KeptShip{*ship}));
  saved.list("OpenRotation_Count", kept);
  if (!saved.isLoading()) return;
  open.clear();
  // A saved ship whose id the tables don't know is dropped on loading.
  for (const auto& ship : kept)
    if (Rows().FindRotationGacha(ship->ship.RemainCount)) open.push_back(std::make_shared<Ship>(ship->ship));
}

void NetLocalSvr::Proc_ReqUserRotationGachaOpen(const Ids& rotations, const Done& done) {
  const auto& today = account().ServerRotationGachaData->Infos;
  RotationGachaData& opened = *account().UserRotationGachaData;
  opened.ResetPktData();
  const auto isOpen = [&](int32_t id) {
    const auto is = [id](const Shared<Ship>& ship) { return ship->RemainCount == id; };
    return std::ranges::any_of(today, is) || std::ranges::any_of(opened.Infos, is);
  };
  const auto* row = rotations.size() == 1 ? Rows().FindRotationGacha(rotations[0]) : nullptr;
  // Something must be open today, because the new ship is made from today's first one below. What
  // is open already can't be paid for twice.
  if (!row || today.empty() || isOpen(row->ID)) return done(1, nullptr);
  economy::Deal deal{.cash = row->OpenCash};
  if (const auto sale =
          GameSupport::GetOnGuerrillaCampaignType(eGuerrillaCampaignType::GC_Rotation_OpenCashSale, 0))
    deal.cash = GameSupport::GetSalePrice(row->OpenCash, sale->EffectValue);
  Rewards nothing;
  // The deal is closed before the ship is made, so one that falls through opens nothing.
  if (!Close(deal, nothing)) return done(1, nullptr);
  // The copy brings today's end time along; only the id is replaced.
  const auto ship = std::make_shared<Ship>(*today.front());
  ship->RemainCount = row->ID;
  opened.Infos.push_back(ship);
  Save(done);
}
