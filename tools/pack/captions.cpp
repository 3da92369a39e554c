/*
 * Turns names from code into words that people can read, and into plain keys for comparing
 * controls. words() splits a name at capitals and underscores, and telling() drops prefixes and
 * words for the kind of control; caption() and controlName() then join what is left, with or
 * without spaces. title() takes the kind of screen off the end before it asks for a caption.
 */
#include "captions.h"

#include <algorithm>
#include <vector>

#include "engine/text/text.h"

using namespace engine;

namespace pack {

namespace {

bool isUpper(char c) { return c >= 'A' && c <= 'Z'; }
bool isLower(char c) { return c >= 'a' && c <= 'z'; }

// "MailHPBar_2" -> Mail HP Bar 2
std::vector<std::string> words(std::string_view name) {
  // Begins with one empty word, so that back() is there from the first letter on.
  std::vector<std::string> words(1);
  for (size_t i = 0; i < name.size(); ++i) {
    const char c = name[i];
    const char before = i > 0 ? name[i - 1] : '_', after = i + 1 < name.size() ? name[i + 1] : '_';
    // In "HPBar" the P follows a capital and has none but the B after it, so it stays with the H;
    // the B is followed by a small letter and starts a word. Digits start none: "Bar2" stays
    // whole.
    const bool starts = c == '_' || (isUpper(c) && (!isUpper(before) || isLower(after)));
    if (starts && !words.back().empty()) words.emplace_back();
    if (c != '_') words.back() += c;
  }
  // Left over from an underscore at the end or an empty name.
  if (words.back().empty()) words.pop_back();
  return words;
}

// Without the words that only tell what kind of thing it is.
std::vector<std::string> telling(std::string_view name) {
  // Prefixes go only where a capital or underscore shows that they are some: "OnClose" loses its
  // On, "Once" doesn't.
  if (name.size() > 1 && name[0] == 'k' && isUpper(name[1])) name.remove_prefix(1);
  if (name.starts_with("m_")) name.remove_prefix(2);
  if (name.size() > 2 && name.starts_with("On") && (isUpper(name[2]) || name[2] == '_'))
    name.remove_prefix(2);
  const std::vector<std::string> all = words(name);
  constexpr std::string_view kKinds[] = {"click",  "btn", "button",  "label", "lb",     "lbl", "spr",
                                         "sprite", "tex", "texture", "obj",   "object", "list"};
  std::vector<std::string> left;
  for (const std::string& word : all)
    if (std::find(std::begin(kKinds), std::end(kKinds), lowerCase(word)) == std::end(kKinds))
      left.push_back(word);
  // A name made of nothing but kinds, such as "BtnList", keeps them all, or its caption would be
  // empty.
  return left.empty() ? all : left;
}

}  // namespace

std::string caption(std::string_view name) {
  std::string text;
  for (const std::string& word : telling(name)) {
    // A digit is no capital, so "HP2" becomes small unless it comes first, where the rest of the
    // word is left alone.
    const bool isShort = std::all_of(word.begin(), word.end(), isUpper);  // HP stays HP
    if (text.empty())
      text = upperCase(word.substr(0, 1)) + word.substr(1);
    else
      text += " " + (isShort ? word : lowerCase(word));
  }
  return text;
}

std::string title(std::string_view screen) {
  // Each ending is tried once, Panel first: "ShopPopupPanel" becomes "Shop", but "ShopPanelPopup"
  // only "Shop panel". A screen called just "Panel" keeps its name.
  for (const std::string_view kind : {"Panel", "Popup"})
    if (screen.size() > kind.size() && screen.ends_with(kind)) screen.remove_suffix(kind.size());
  return caption(screen);
}

// Different spellings come out alike: "btnMail_Box" and "MailBoxButton" are both "mailbox".
std::string controlName(std::string_view name) {
  std::string text;
  for (const std::string& word : telling(name)) text += lowerCase(word);
  return text;
}

std::string screenName(std::string_view className) {
  return std::string(className.starts_with("UI") ? className.substr(2) : className);
}

}  // namespace pack
