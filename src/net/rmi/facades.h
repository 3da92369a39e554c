#pragma once
// What the program asks of its servers: a facade for each interface with a function for each request, and the
// receiver of the answers. NETStatic gives those in use.
//
//   NETStatic::PktGbl().ReqSetTutorialVal(value);
//   NETStatic::PktLby().Recv().AckMailList = ...;
//
// These classes drop every request: they stand in until there is a network. Nobody learns whether a request
// went out; a missing answer tells.

#include <memory>

#include "engine/kit/kit_client.h"
#include "net/rmi/stubs.h"

enum class ePacketType : int32_t { None = 0, Global = 1, Login = 2, Lobby = 3, Battle = 4, Product = 5 };

#define RMI_REQUEST(id, name, context, ...) \
  virtual void name(__VA_OPT__(const __VA_ARGS__&)) {}
#define RMI_FACADE(Interface)                          \
  class Packet##Interface##Base {                      \
    Interface##S2C::Stub m_S2CStub;                    \
                                                       \
   public:                                             \
    virtual ~Packet##Interface##Base();                \
    Interface##S2C::Stub& Recv() { return m_S2CStub; } \
    Interface##C2S_MESSAGES(RMI_REQUEST)               \
  };                                                   \
  /* The one that sends over this connection. */       \
  std::unique_ptr<Packet##Interface##Base> MakePacket##Interface(KitClient& connection);

RMI_FACADE(Global)
RMI_FACADE(Login)
RMI_FACADE(Lobby)
RMI_FACADE(Battle)
RMI_FACADE(Product)
