/*
 * Keeps the shown fogs in order, so that hiding the latest one brings back the one before it.
 */
#include "engine/model/fog.h"

#include <vector>

namespace engine {

REGISTER_CLASS(Fog)

static std::vector<Fog*> shownFogs;

void Fog::onShown() { shownFogs.push_back(this); }
void Fog::onHidden() { std::erase(shownFogs, this); }
const Fog* Fog::present() { return shownFogs.empty() ? nullptr : shownFogs.back(); }

}  // namespace engine
