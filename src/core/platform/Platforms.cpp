/*
 * Keeps the one object for the running system and chooses its class. CreateStart turns the
 * device's platform into a Kind, and Create makes the object, stores it in current and then calls
 * DoInit. Inst gives a plain pointer, null before the first Create; current owns the object, so
 * another Create destroys it and such pointers must not be kept across that.
 */
#include "core/platform/Platforms.h"

#include <ifaddrs.h>
#include <net/if.h>
#include <netpacket/packet.h>

#include "core/AppMgr.h"
#include "engine/device/device.h"

namespace Platforms {

namespace {
std::unique_ptr<IBase> current;
}  // namespace

IBase* IBase::Inst() { return current.get(); }

std::string IBase::GetDeviceUniqueID() const { return device::uniqueId(); }

std::string IBase::GetMACAddr() {
  ifaddrs* all = nullptr;
  if (getifaddrs(&all) != 0) return {};
  // Frees the list on every way out, including the return inside the loop.
  const std::unique_ptr<ifaddrs, void (*)(ifaddrs*)> keeper(all, freeifaddrs);
  for (const ifaddrs* one = all; one; one = one->ifa_next) {
    // An entry may have no address at all, so the null test comes before the family is read.
    if (!one->ifa_addr || one->ifa_addr->sa_family != AF_PACKET || one->ifa_flags & IFF_LOOPBACK) continue;
    const auto& address = *reinterpret_cast<const sockaddr_ll*>(one->ifa_addr);
    std::string text;
    // Takes at most the 8 bytes that sll_addr holds, high half first: 0x0A gives "0A".
    for (int i = 0; i < address.sll_halen && i < 8; ++i)
      for (const int digit : {address.sll_addr[i] >> 4, address.sll_addr[i] & 15})
        text += "0123456789ABCDEF"[digit];
    return text;
  }
  return {};
}

void PlatformsDefault::DoTestAckLogOut() {
  ReleaseConnections();
  AppMgr::Instance()->LoadScene(AppMgr::eSceneType::Title, "NetworkTest");
}

void Factory::CreateStart() {
  if (IBase::Inst()) return;
  switch (device::platform()) {
    case Platform::Android: Create(Kind::AOS); break;
    case Platform::IPhone: Create(Kind::IOS); break;
    case Platform::Windows: Create(Kind::WINOS); break;
    default: Create(Kind::MAX_);
  }
}

IBase* Factory::Create(Kind kind) {
  switch (kind) {
    case Kind::AOS: current = std::make_unique<PlatformsAos>(); break;
    case Kind::IOS: current = std::make_unique<PlatformsIos>(); break;
    case Kind::WINOS: current = std::make_unique<PlatformsWinos>(); break;
    default: current = std::make_unique<PlatformsDefault>();
  }
  current->DoInit();
  return current.get();
}

}  // namespace Platforms
