#pragma once
// Sharing: hands a file to another program of the player's choice, with a subject and a text for the message
// that goes with it. A PC opens the file in the program that it has for it; the player takes it from there.

#include <string>

#include "core/platform/Service.h"

class Sharing : public Service<Sharing> {
 public:
  virtual void Share(const std::string& file, const std::string& subject, const std::string& text);
};
