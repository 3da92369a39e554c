#pragma once
// Reads the texts that figures, motions and stages are written in: one thing a line, words and numbers with
// blanks between them, and "//" before a remark.
//
//   for (TextLines lines(text, file, problems); lines.next();) {
//     if (lines.take("scale")) scale = lines.number();
//     else lines.fail("...");
//   }

#include <string>
#include <string_view>
#include <vector>

#include "engine/math/math.h"
#include "problems.h"

namespace pack {

class TextLines {
 public:
  // `file` as people call it.
  TextLines(const std::string& text, std::string file, Problems& problems);

  bool next();  // goes to the next line with anything in it; false behind the last one
  int32_t line() const { return lines_[at_ - 1].number; }

  // --- The words of this line, from left to right
  bool atEnd() const { return word_ == words().size(); }
  std::string_view peek() const { return atEnd() ? std::string_view() : words()[word_]; }
  bool atNumber() const;
  bool take(std::string_view word);  // when it is the next one
  std::string_view word();           // what should be there and isn't is told, and reads as empty or 0
  float number();
  float number(float otherwise) { return atNumber() ? number() : otherwise; }
  engine::Vec3 vec3();
  std::string name();  // words up to the next number or the end: "Bip001 L Hand"

  void fail(std::string what) { problems_.push_back({file_, line(), std::move(what)}); }

 private:
  struct Line {
    int32_t number;
    std::vector<std::string> words;
  };
  const std::vector<std::string>& words() const { return lines_[at_ - 1].words; }

  std::string file_;
  Problems& problems_;
  std::vector<Line> lines_;
  size_t at_ = 0;  // behind the present line
  size_t word_ = 0;
};

}  // namespace pack
