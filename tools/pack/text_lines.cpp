/*
 * Splits a text into numbered lines of words up front, then hands out the words of one line at a
 * time. Reading moves on through `word_`, and what is wrong goes to the shared `problems_` with
 * its line number while reading continues.
 */
#include "text_lines.h"

#include <charconv>
#include <optional>
#include <sstream>

using namespace engine;

namespace pack {

// ".5", "-.5" and "+5" are numbers too.
static std::optional<float> numberIn(std::string_view word) {
  // from_chars takes a minus but no plus.
  if (word.starts_with('+')) word.remove_prefix(1);
  float value = 0;
  const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), value);
  // The whole word must be used up, so "12a" is none, nor are "inf" and "nan", which from_chars
  // reads.
  if (error != std::errc() || end != word.data() + word.size() || !std::isfinite(value)) return std::nullopt;
  return value;
}

TextLines::TextLines(const std::string& text, std::string file, Problems& problems)
    : file_(std::move(file)), problems_(problems) {
  std::istringstream lines(text);
  std::string line;
  for (int32_t number = 1; std::getline(lines, line); ++number) {
    // Without a remark find() gives npos, and min() keeps the line whole.
    line.resize(std::min(line.find("//"), line.size()));
    std::istringstream parts(line);
    std::vector<std::string> words;
    for (std::string word; parts >> word;) words.push_back(word);
    if (!words.empty()) lines_.push_back({number, std::move(words)});
  }
}

// `at_` is one ahead of the present line, so the other methods need a next() that was true first.
bool TextLines::next() {
  word_ = 0;
  if (at_ == lines_.size()) return false;
  ++at_;
  return true;
}

bool TextLines::atNumber() const { return !atEnd() && numberIn(peek()); }

bool TextLines::take(std::string_view word) {
  if (peek() != word) return false;
  ++word_;
  return true;
}

std::string_view TextLines::word() {
  if (!atEnd()) return words()[word_++];
  fail("something is missing at the end");
  return {};
}

float TextLines::number() {
  if (const auto value = numberIn(peek())) {
    ++word_;
    return *value;
  }
  fail(atEnd() ? "a number is missing at the end" : fillIn("\"{0}\" is no number", peek()));
  // Skips the bad word, but never steps past the end, which atEnd() tests with ==.
  if (!atEnd()) ++word_;
  return 0;
}

Vec3 TextLines::vec3() {
  // Separate variables keep the order x, y, z, which function arguments wouldn't.
  const float x = number(), y = number(), z = number();
  return {x, y, z};
}

std::string TextLines::name() {
  std::string all;
  while (!atEnd() && !atNumber()) all += (all.empty() ? "" : " ") + words()[word_++];
  return all;
}

}  // namespace pack
