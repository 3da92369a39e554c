/*
 * Works out what can be wished for from the client's store tables and the server's gacha
 * categories. GetGachaTabs brings both sources into one form of tab, and GetGachaButtons turns a
 * tab, or one of the rotations, into pairs of display ids. The offers for tickets and for wish
 * points are read from the same display rows, without a tab. Offers hold bare pointers to table
 * rows, so they must not outlive the tables.
 */
#include "lobby/store/gacha/gacha_offers.h"

#include "state/GameInfo.h"

namespace {

constexpr int32_t kGachaPanel = 0;                // StoreDisplayGoods.PanelType
constexpr int32_t kDesire = 13, kRotations = 15;  // its Category

const GameClientTable& client() { return *account().GameClientTable; }
const auto& categories() { return account().ServerData->GachaCategoryList; }

// Both ends count: a category still runs at the very moment of its EndDate.
bool runs(const GachaCategoryData& category, DateTime now) {
  return category.StartDate <= now && now <= category.EndDate;
}

// Reads store unchecked, so only complete offers may come here; offersOf has dropped the others.
bool isForCrystals(const GachaOffer& offer) {
  return offer.store->PurchaseType == toNumber(eREWARDTYPE::GOODS) &&
         offer.store->PurchaseIndex == toNumber(eGOODSTYPE::CASH);
}

std::vector<GachaOffer> offersOf(const std::string& type, int32_t category) {
  std::vector<GachaOffer> offers;
  for (const auto* row : client().FindAllStoreDisplayGoods([&](const auto& r) {
         return r.PanelType == kGachaPanel && r.Type == type && r.Category == category;
       }))
    if (const GachaOffer offer = GachaOffer::Of(row)) offers.push_back(offer);
  return offers;
}

// Each offer for crystals with the one for something else that stands at the same place among its like.
std::vector<GachaButton> paired(const std::vector<GachaOffer>& offers) {
  // Crystal offers 11 and 12 with ticket offers 21 and 22 give {11, 21} and {12, 22}, however the
  // two kinds are mixed. What counts is the order within each kind. Crystal offers left over keep
  // ticket 0, tickets left over are dropped, and without a crystal offer there is no button at
  // all.
  std::vector<GachaButton> buttons;
  std::vector<int32_t> tickets;
  for (const GachaOffer& offer : offers)
    if (isForCrystals(offer))
      buttons.push_back({offer.display->ID});
    else
      tickets.push_back(offer.display->ID);
  for (size_t i = 0; i < std::min(buttons.size(), tickets.size()); ++i) buttons[i].ticket = tickets[i];
  return buttons;
}

GachaTabParam tabOf(const GameClientTable::GachaTab::Param& row) {
  return {.Type = row.Type,
          .Category = row.Category,
          .Name = row.Name,
          .TabIcon = row.TabIcon,
          .BGTaxture = row.BGTaxture,
          .StoreID1 = row.StoreID1,
          .StoreID2 = row.StoreID2};
}

// The server names rows of Store; both of a pair have to be shown somewhere.
void setOffers(int32_t& first, int32_t& second, int32_t firstStore, int32_t secondStore) {
  // Turns ids of Store into ids of StoreDisplayGoods, so the StoreID fields of a finished tab hold
  // display ids, as GetGachaButtons expects. It is both or neither: if one has no display row,
  // first and second stay as they were.
  const GachaOffer one = GachaOffer::Selling(firstStore), many = GachaOffer::Selling(secondStore);
  if (!one.display || !many.display) return;
  first = one.display->ID;
  second = many.display->ID;
}

GachaTabParam tabOf(const GachaCategoryData& category) {
  GachaTabParam tab{.StartDate = category.StartDate,
                    .EndDate = category.EndDate,
                    .Type = category.Type,
                    .Name = category.Name,
                    .Desc = category.Desc,
                    .TabIcon = category.UrlBtnImage,
                    .BGTaxture = category.UrlBGImage,
                    .AddTexture = category.UrlAddImage,
                    .Localize = category.Localize,
                    .Value1 = category.Value1};
  setOffers(tab.StoreID1, tab.StoreID2, category.StoreID1, category.StoreID2);
  setOffers(tab.StoreID3, tab.StoreID4, category.StoreID3, category.StoreID4);
  return tab;
}

}  // namespace

// --- Offers

GachaOffer GachaOffer::Of(const Display* display) {
  // A display row whose Store row is missing gives an offer that has a display but tests false.
  return {display, display ? Rows().FindStore(display->StoreID) : nullptr};
}

GachaOffer GachaOffer::Of(int32_t displayId) { return Of(client().FindStoreDisplayGoods(displayId)); }

GachaOffer GachaOffer::Selling(int32_t storeId) {
  return Of(client().FindStoreDisplayGoods([=](const auto& row) { return row.StoreID == storeId; }));
}

// --- Tabs and their buttons

GachaTabs GetGachaTabs(DateTime now) {
  GachaTabs tabs;
  for (const auto& row : client().GachaTabs)
    tabs.push_back(std::make_shared<const GachaTabParam>(tabOf(row)));
  // Each one goes in at the front: table tabs T1, T2 and running categories A, B end up as B, A,
  // T1, T2. The dates are checked only now, so a tab stays in a list that was fetched before it
  // ended.
  for (const auto& category : categories())
    if (!category->Type.empty() && runs(*category, now))
      tabs.insert(tabs.begin(), std::make_shared<const GachaTabParam>(tabOf(*category)));
  return tabs;
}

std::vector<GachaButton> GetGachaButtons(const GachaTabParam& tab) {
  // One id that is set is enough to pass over the search by Type and Category.
  if (tab.StoreID1 != -1 || tab.StoreID2 != -1) {
    const auto button = [](int32_t display, int32_t ticket) {
      const GachaOffer offer = GachaOffer::Of(display);
      return offer && offer.display->ShowButton == 1 ? GachaButton{display, ticket} : GachaButton{};
    };
    // There are two entries even if one can't be shown: it becomes {0, 0} and is hidden, so the
    // other keeps its place.
    return {button(tab.StoreID1, tab.StoreID3), button(tab.StoreID2, tab.StoreID4)};
  }
  const std::vector<GachaOffer> offers = offersOf(tab.Type, tab.Category);
  if (offers.size() < 2) return {};
  // Two offers are taken as one wish and many, each with a button of its own, whatever they cost.
  // Pairing with tickets starts at three.
  if (offers.size() == 2) return {{offers[0].display->ID}, {offers[1].display->ID}};
  return paired(offers);
}

std::vector<GachaButton> GetGachaButtons(const GameTable::RotationGacha::Param& rotation,
                                         const GachaTabParam& tab) {
  const std::vector<GachaOffer> shown = offersOf(tab.Type, kRotations);
  std::vector<GachaOffer> offers;
  // The order of these four ids decides the pairs: if the first two cost crystals and the last two
  // tickets, the first goes with the third and the second with the fourth. Ids below 1 stand for
  // no offer.
  for (const int32_t store : {rotation.StoreID1, rotation.StoreID2, rotation.StoreID3, rotation.StoreID4}) {
    const auto offer = std::find_if(shown.begin(), shown.end(),
                                    [store](const GachaOffer& o) { return o.display->StoreID == store; });
    if (store >= 1 && offer != shown.end()) offers.push_back(*offer);
  }
  return paired(offers);
}

// --- Tickets

std::vector<GachaOffer> GetTicketOffers() {
  const auto rows = client().FindAllStoreDisplayGoods(
      [](const auto& row) { return row.PanelType == kGachaPanel && row.Type == "TICKET"; });
  std::vector<GachaOffer> owned, others;
  // Relies on the row for many following directly on the row for one. The step of two is kept even
  // when a pair is skipped, so later pairs stay aligned; a single row at the end is left out.
  for (size_t i = 0; i + 1 < rows.size(); i += 2) {
    const GachaOffer one = GachaOffer::Of(rows[i]), many = GachaOffer::Of(rows[i + 1]);
    if (!one) continue;
    auto& block = account().GetItemIDCount(one.store->PurchaseIndex) >= 1 ? owned : others;
    block.insert(block.end(), {one, many});
  }
  owned.insert(owned.end(), others.begin(), others.end());
  return owned;
}

// --- What wish points buy

static const GachaCategoryData* categoryOf(int32_t storeId) {
  for (const auto& category : categories())
    if (category->StoreID1 == storeId || category->StoreID2 == storeId) return category.get();
  return nullptr;
}

static bool isOffered(const GachaOffer& offer, DateTime now) {
  constexpr int32_t kSeasonal = 1, kWithGacha = 2;  // Store.SaleType
  const int32_t gacha = offer.store->ConnectStoreID, type = offer.store->SaleType;
  const bool isSeasonal = gacha == 0 && type == kSeasonal;
  // A seasonal offer depends on the category that names its own Store id, one tied to a gacha on
  // the category that names that gacha's. Either is refused without a running category. Only the
  // seasonal one is then spared the check of IsShowStoreDisplay.
  if (isSeasonal || (gacha != 0 && type == kWithGacha)) {
    const GachaCategoryData* category = categoryOf(isSeasonal ? offer.store->ID : gacha);
    if (!category || !runs(*category, now)) return false;
  }
  return isSeasonal || GameSupport::IsShowStoreDisplay(*offer.display);
}

std::vector<const GachaOffer::Store*> GetDesireOffers(DateTime now) {
  std::vector<const GachaOffer::Store*> offers;
  for (const auto* row : client().FindAllStoreDisplayGoods(
           [](const auto& r) { return r.Type == "DESIRE" && r.Category == kDesire; }))
    if (const GachaOffer offer = GachaOffer::Of(row); offer && isOffered(offer, now))
      offers.push_back(offer.store);
  return offers;
}
