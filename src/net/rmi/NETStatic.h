#pragma once
// NETStatic: where every part of the program finds the network: the connection manager and the facades of the
// interfaces. Requests made before there is a network, or without one, go nowhere.

#include "net/rmi/NetMgr.h"
#include "net/rmi/facades.h"

class NETStatic {
 public:
  // Makes the manager, once: one that connects, or one that does nothing.
  static void DoInitNetwork(bool activeFlag);
  static NetMgr* Mgr() { return m_Mgr; }  // none before DoInitNetwork

  static PacketGlobalBase& PktGbl() { return Facade<PacketGlobalBase>(); }  // of the server joined last
  static PacketLoginBase& PktLgn() { return Facade<PacketLoginBase>(); }
  static PacketLobbyBase& PktLby() { return Facade<PacketLobbyBase>(); }
  static PacketBattleBase& PktBtl() { return Facade<PacketBattleBase>(); }
  static PacketProductBase& PktProd() { return Facade<PacketProductBase>(); }

  // Lets the program into the server it was sent to; zeros but during a move. Like a password: never log it.
  static const Guid& creditKey() { return m_CreditKey; }
  static void DoSetCreditKey(const Guid& key) { m_CreditKey = key; }
  static void DoClearCreditKey() { m_CreditKey = {}; }

  // --- For the manager; null for none
  static void SetNetMgr(NetMgr* mgr) { m_Mgr = mgr; }
  template <class PacketBase>
  static void DoSetPkt(PacketBase* facade) {
    m_Pkt<PacketBase> = facade;
  }

  static uint32_t GetRand(int32_t min, int32_t max);  // both included
  static uint32_t GetNowTime_ms();                    // since year 1, as far as 32 bits go

 private:
  template <class PacketBase>
  static inline PacketBase* m_Pkt = nullptr;
  template <class PacketBase>
  static PacketBase& Facade() {
    static PacketBase nothing;
    return m_Pkt<PacketBase> ? *m_Pkt<PacketBase> : nothing;
  }

  static inline NetMgr* m_Mgr = nullptr;
  static inline Guid m_CreditKey;
};
