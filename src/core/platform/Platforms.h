#pragma once
// Platforms: the object that stands for the system the program runs on. It names the device to the server and
// hears some of the server's notices, so that a system can react to them.

#include <memory>
#include <string>

#include "core/LayerHook.h"
#include "core/prelude.h"
#include "engine/kit/message.h"

struct PktMsgType;

namespace Platforms {

ENUM(Kind, int32_t, AOS = 0, IOS = 1, WINOS = 2, MAX_ = 3)
ENUM_SPELLING(Kind, {Kind::MAX_, "_MAX_"})

class IBase {
 public:
  virtual ~IBase() = default;
  static IBase* Inst();  // the one that the program's start made

  virtual std::string GetDeviceUniqueID() const;  // like a password: never log or show it unasked
  static std::string GetMACAddr();                // of the first network interface: "0A1B2C3D4E5F"

  // --- What the server says, with the record that came
  virtual void DoLogNotiCommonErr(uint64_t /*errNum*/) {}
  virtual void DoLogAckErrLoginUserBlock(const PktMsgType& /*blockTime*/) {}
  virtual void DoNotiMoveUserInSvrToSvr(uint64_t /*errNum*/, const Guid& /*creditKey*/,
                                        const PktMsgType& /*server*/) {}
  virtual void DoTestNotiUpdateTicket(const PktMsgType&) {}
  virtual void DoTestNotiAddMail(const PktMsgType&) {}
  virtual void DoTestNotiResetWeekMission(const PktMsgType&) {}
  virtual void DoTestNotiUpdateWeekMission(const PktMsgType&) {}
  virtual void DoTestNotiUserEventChange(const PktMsgType&) {}
  virtual void DoTestAckLogOut() {}
  virtual void DoLogAckLogOnCreditKey(uint64_t /*errNum*/) {}
  virtual void DoLogAckBookNewConfirm(const PktMsgType&) {}

 protected:
  friend class Factory;
  virtual void DoInit() {}  // once, when Inst() already gives it
};

class PlatformsAos : public IBase {};
class PlatformsIos : public IBase {};
class PlatformsWinos : public IBase {};

// Every other system. Logging out ends all connections there and opens the scene of network tests.
class PlatformsDefault : public IBase {
 public:
  void DoTestAckLogOut() override;
  static inline HOOK(void(), ReleaseConnections);  // set by the network: ends them as after a logout
};

class Factory {
 public:
  static void CreateStart();        // the one of the running system, unless there is one
  static IBase* Create(Kind kind);  // in place of the one there is
};

}  // namespace Platforms
