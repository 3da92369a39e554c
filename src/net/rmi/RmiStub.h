#pragma once
// Receivers: one slot for each message of an interface, which takes the handler.
//
//   stub.AckPing = {this, &Clock::OnPing};
//   bool Clock::OnPing(HostId, const RmiContext&, std::shared_ptr<PktInfoTime> time);
//
// A handler gets the sender, how the message came and its values, records as shared ones that it may keep. It
// answers whether it could do something with them. Handlers may be replaced at any time.
//
// A program's receivers drop a message that was cut short: half a record would be taken for the account's new
// state. A server's hand it on, with a word in the context.

#include "engine/object/callback.h"
#include "net/records/PN_MarshalerEx.h"
#include "net/rmi/messages.h"

class RmiStub : public StubBase {
 public:
  bool processReceived(ReceivedMessage& received, void* hostTag) final;

  Callback<void(RmiId)> MessageDropped;  // it was cut short
  // Only while `profile` is on.
  Callback<void(const CallSummary&)> BeforeRmiInvocation;
  Callback<void(const CallSummary&)> AfterRmiInvocation;

 protected:
  enum class CutMessages { Dropped, HandedOn };
  explicit RmiStub(CutMessages cutMessages) : cutMessages_(cutMessages) {}

  template <class T>  // as handlers get it
  using Taken = std::conditional_t<std::derived_from<T, PktMsgType>, const std::shared_ptr<T>&, T>;
  template <class... Values>
  using Slot = Callback<bool(HostId sender, const RmiContext& context, Taken<Values>...)>;

  struct Call {
    RmiId id;
    Message& message;
    RmiContext context;
    std::string values = {};  // as text, for onCall
    int64_t startMs = 0;
  };
  // Delivers the message, if its id is one of the interface's.
  virtual bool Dispatch(Call& call) = 0;

  template <class... Values>
  bool Deliver(Call& call, const Slot<Values...>& handler) {
    Delivery<Values...>{*this, call, handler, Take<Values>(call)...};  // in braces: taken in this order
    return true;
  }

 private:
  template <class... Values>
  struct Delivery {
    Delivery(RmiStub& stub, Call& call, const Slot<Values...>& handler, Taken<Values>... values) {
      if (stub.Begin(call)) stub.End(call, handler(call.context.sender, call.context, values...));
    }
  };
  template <class T>
  std::remove_cvref_t<Taken<T>> Take(Call& call) const {
    if constexpr (std::derived_from<T, PktMsgType>) {
      return std::static_pointer_cast<T>(TakeRecord(call, T::New()));
    } else {
      T value;
      if (!call.message.read(value)) call.context.isCutShort = true;
      if (notifyCalls) call.values += TextOf(value);
      return value;
    }
  }
  std::shared_ptr<PktMsgType> TakeRecord(Call& call, PktMsgType* made) const;
  bool Begin(Call& call);  // false when nobody may see it
  void End(const Call& call, bool isHandled) const;

  static std::string TextOf(const PktMsgType& record);  // its type's name
  static std::string TextOf(const Guid& guid);
  static std::string TextOf(uint64_t number);

  const CutMessages cutMessages_;
};

#define RMI_SLOT(id, name, context, ...) Slot<__VA_ARGS__> name;
#define RMI_STUB(Interface)                                                      \
  namespace Interface {                                                          \
  struct Stub : RmiStub {                                                        \
    Stub();                                                                      \
    ~Stub() override;                                                            \
    std::span<const RmiId> idList() const override { return Common::RmiIDList; } \
    bool Dispatch(Call& call) override;                                          \
    Interface##_MESSAGES(RMI_SLOT)                                               \
  };                                                                             \
  }

// Their code, for one .cpp file.
#define RMI_CASE(id, name, context, ...) \
  case id:                               \
    return Deliver<__VA_ARGS__>(call, name);
#define RMI_STUB_CODE(Interface, cutMessages)                    \
  Interface::Stub::Stub() : RmiStub(CutMessages::cutMessages) {} \
  Interface::Stub::~Stub() = default;                            \
  bool Interface::Stub::Dispatch(Call& call) {                   \
    switch (call.id) { Interface##_MESSAGES(RMI_CASE) }          \
    return false;                                                \
  }
