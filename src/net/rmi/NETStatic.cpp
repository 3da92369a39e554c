/*
 * Chooses the connection manager once, and supplies random numbers and a millisecond clock.
 */
#include "net/rmi/NETStatic.h"

#include "engine/math/random.h"
#include "engine/time/clock.h"
#include "net/rmi/NetMgrRmi.h"

void NETStatic::DoInitNetwork(bool activeFlag) {
  // Static because m_Mgr keeps its address after the return.
  static NetMgr withoutNetwork;
  if (m_Mgr) return;
  // Set before DoInit, so that code running in there already finds Mgr().
  SetNetMgr(activeFlag ? NetMgrRmi::Instance() : &withoutNetwork);
  if (m_Mgr) m_Mgr->DoInit();
}

uint32_t NETStatic::GetRand(int32_t min, int32_t max) {
  return static_cast<uint32_t>(random::inclusive(min, max));
}

uint32_t NETStatic::GetNowTime_ms() {
  const int64_t ms = clock::localNow().ticks() / (TimeSpan::kTicksPerSecond / 1000);
  return static_cast<uint32_t>(std::clamp<int64_t>(ms, 0, UINT32_MAX));
}
