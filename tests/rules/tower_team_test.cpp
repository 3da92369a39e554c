// The tower's team, with a character that a friend lends.

#include "rules/arena_teams.h"

#include <gtest/gtest.h>

namespace {

using Own = std::vector<int64_t>;
using Lent = std::map<int32_t, int64_t>;
// Lent characters have the higher numbers, which lets the test tell them from her own with one
// comparison.
constexpr int64_t kAnna = 1, kBea = 2, kLent = 101, kOther = 102;

TEST(TowerTeam, MembersComeGoAndChangePlaces) {
  // In own the index is the place and 0 means empty; lent maps a place to the friend's character.
  // A place is filled in one of the two at most, so own has a 0 where the lent one stands.
  struct Case {
    const char* what;
    Own own;
    Lent lent;
    int64_t chosen;
    int32_t place;
    Own ownAfter;
    Lent lentAfter;
  };
  // Someone already in the team swaps with whoever holds the chosen place, lent or not. Someone
  // new has no place to offer, so the one who stood there leaves. Choosing the lent one at her own
  // place sends her home.
  const Case cases[] = {
      {"she moves to a free place", {kAnna, 0, 0}, {}, kAnna, 2, {0, 0, kAnna}, {}},
      {"they change places", {kAnna, 0, kBea}, {}, kAnna, 2, {kBea, 0, kAnna}, {}},
      {"a new one sends the lent one home", {0, 0, kBea}, {{1, kLent}}, kAnna, 1, {0, kAnna, kBea}, {}},
      {"the lent one takes her old place",
       {kAnna, 0, 0},
       {{1, kLent}},
       kAnna,
       1,
       {0, kAnna, 0},
       {{0, kLent}}},
      {"the lent one goes home", {0, 0, kBea}, {{1, kLent}}, kLent, 1, {0, 0, kBea}, {}},
      {"she gives way to the lent one", {kAnna, 0, kBea}, {}, kLent, 2, {kAnna, 0, 0}, {{2, kLent}}},
      {"the lent one changes places", {0, 0, kBea}, {{0, kLent}}, kLent, 2, {kBea, 0, 0}, {{2, kLent}}},
      {"another one comes instead", {0, 0, kBea}, {{0, kLent}}, kOther, 0, {0, 0, kBea}, {{0, kOther}}}};
  for (const Case& c : cases) {
    SCOPED_TRACE(c.what);
    const auto team =
        GameSupport::ArenaTowerCharChange({c.own, {c.lent}}, c.chosen, c.place, c.chosen > kBea);
    // An empty result means a refusal, and the lines below would read through it.
    ASSERT_TRUE(team);
    EXPECT_EQ(team->own, c.ownAfter);
    EXPECT_EQ(team->lent.Container, c.lentAfter);
  }
}

TEST(TowerTeam, OnlyOneIsLent) {
  // The lent one stands at 0 and another is asked for at 2, which would make two. At place 0 she
  // would simply be replaced, as in the last case above.
  EXPECT_FALSE(GameSupport::ArenaTowerCharChange({{}, {{{0, kLent}}}}, kOther, 2, true));
}

}  // namespace
