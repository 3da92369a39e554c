/*
 * Records calls in place of drawing: messages, notices and toasts go into lists of their own, the
 * rest into `told` in the order of the calls. Nothing answers a question by itself; a test does so
 * through the stored answers.
 */
#pragma once
// In place of the interface: notes what the session and the rules have it show, until the test's end.

#include <string>
#include <vector>

#include "core/Screens.h"

struct ShownScreens : Screens {
  // Screens::Use() takes ownership, and the returned pointer is only for looking.
  static ShownScreens* Begin() {
    auto made = std::make_unique<ShownScreens>();
    ShownScreens* const shown = made.get();
    Use(std::move(made));
    return shown;
  }

  std::vector<Message> messages;
  std::vector<Answer> noAnswers;
  std::vector<std::string> notices;
  std::vector<std::string> toasts;
  std::string told;  // what else it was asked to do
  // Not a count: one HideWait() ends any number of ShowWait() calls.
  bool isWaiting = false;

  void ShowWait(bool) override { isWaiting = true; }
  void HideWait() override { isWaiting = false; }
  void ShowOK(const Message& message) override { messages.push_back(message); }
  void ShowYN(const Message& message, const Answer& onNo) override {
    messages.push_back(message);
    // Grows only with questions, so its indexes differ from those of `messages`: after one
    // ShowOK() and one ShowYN(), messages[1] belongs to noAnswers[0].
    noAnswers.push_back(onNo);
  }
  void ShowNotify(const std::string& text, float seconds) override {
    notices.push_back(fillIn("{0} {1}", text, seconds));
  }
  void ShowToast(const std::string& text) override { toasts.push_back(text); }
  void Renewal(const std::string& name) override { told += "renew " + name + " "; }
  void Close(const std::string& name) override { told += "close " + name + " "; }
  void ShowLoading(int32_t type, int32_t stage) override { told += fillIn("loading {0} {1} ", type, stage); }
  void ResetTitle() override { told += "reset "; }
  void ShowDisableCreateNewUserPopup() override { told += "closed "; }
};
