#pragma once
// Request: how something that was asked of the server ends. Every request ends exactly once.
//
//   Send_ReqUserSetName(name, {this, &ProfilePopup::OnNetSetName})
//       .OnFailed({this, &ProfilePopup::Unlock});
//
// The callback of a request hears the answer, and nothing when none comes. Who must know that too, such as a
// screen that is locked until then, asks the request or leaves a second callback with it.

#include <memory>
#include <vector>

#include "core/prelude.h"
#include "net/records/PktMsgType.h"

// 0 for done; what else it may be is said by each request that the device answers itself. The record is null
// where the answer has none.
using OnReceiveCallBack = Callback<void(int32_t result, std::shared_ptr<PktMsgType> pktmsg)>;

// What many of them are about.
struct MatItemData;
namespace Requests {
using Uids = std::vector<int64_t>;  // owned things
using Flags = std::vector<bool>;    // one for each of them
using Ids = std::vector<int32_t>;   // rows of the tables
using Materials = std::vector<std::shared_ptr<MatItemData>>;
}  // namespace Requests

enum class RequestState : uint8_t {
  Pending,
  Answered,
  Refused,  // by the server, which says why in a message of its own
  Dropped,  // never sent, because another one was pending or there was no connection; or never answered
};

class Request {
 public:
  using FailedCallBack = Callback<void(RequestState)>;

  // What a request and its handles share.
  struct Course {
    RequestState state = RequestState::Pending;
    FailedCallBack onFailed;
    bool End(RequestState how);  // false when it had ended before
  };

  Request() = default;  // one that was dropped at once
  explicit Request(std::shared_ptr<Course> course) : course_(std::move(course)) {}

  RequestState State() const { return course_ ? course_->state : RequestState::Dropped; }
  bool IsPending() const { return State() == RequestState::Pending; }
  // Calls it when the request is refused or dropped; now if that has happened.
  const Request& OnFailed(const FailedCallBack& callback) const;

 private:
  std::shared_ptr<Course> course_;
};
