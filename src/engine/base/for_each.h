/*
 * Writes one macro call for each argument of a list. The ENGINE_EACH macros form a chain in which
 * each handles one argument and passes on the rest. Since the preprocessor never expands a macro
 * inside its own expansion, the sixteenth leaves behind a postponed call of the first, which the
 * next scan by an ENGINE_EXPAND macro sets going. With M, a and b the chain gives
 * ENGINE_WITHOUT(M, a) ENGINE_WITHOUT(M, b), thus M(a) M(b).
 */
#pragma once
// ENGINE_FOR_EACH(macro, a, b, ...) writes macro(a) macro(b) ... for up to some 300 arguments.
// ENGINE_FOR_EACH_WITH(macro, with, a, b, ...) gives every call one argument more, its first.

#define ENGINE_FOR_EACH(macro, ...) ENGINE_FOR_EACH_WITH(ENGINE_WITHOUT, macro, __VA_ARGS__)
#define ENGINE_WITHOUT(macro, x) macro(x)
#define ENGINE_FOR_EACH_WITH(macro, with, ...) \
  __VA_OPT__(ENGINE_EXPANDER(__VA_ARGS__)(ENGINE_EACH_0(macro, with, __VA_ARGS__)))

// A round takes sixteen arguments and reads all that was written so far once more, which costs compile time:
// the many short lists have one, the others twenty-one.
#define ENGINE_EXPANDER(...) ENGINE_EXPANDER_BY(ENGINE_17TH(__VA_ARGS__, , , , , , , , , , , , , , , , , ))
// Something when the list is longer than sixteen, else one of the empty arguments appended to it.
#define ENGINE_17TH(a, b, c, d, e, f, g, h, i, j, k, l, m, n, o, p, q, ...) q
// This step has ENGINE_17TH replaced by its result before __VA_OPT__ asks whether there is
// anything.
#define ENGINE_EXPANDER_BY(...) ENGINE_EXPANDER_BY_NOW(__VA_ARGS__)
#define ENGINE_EXPANDER_BY_NOW(...) ENGINE_FIRST(__VA_OPT__(ENGINE_EXPAND3, ) ENGINE_EXPAND1, )
#define ENGINE_FIRST(first, ...) first

// ENGINE_EXPAND2 scans 4 * 1 + 1 = 5 times, this one 4 * 5 + 1 = 21 times.
#define ENGINE_EXPAND3(...) ENGINE_EXPAND2(ENGINE_EXPAND2(ENGINE_EXPAND2(ENGINE_EXPAND2(__VA_ARGS__))))
#define ENGINE_EXPAND2(...) ENGINE_EXPAND1(ENGINE_EXPAND1(ENGINE_EXPAND1(ENGINE_EXPAND1(__VA_ARGS__))))
#define ENGINE_EXPAND1(...) __VA_ARGS__

#define ENGINE_EACH_0(macro, with, x, ...) macro(with, x) __VA_OPT__(ENGINE_EACH_1(macro, with, __VA_ARGS__))
#define ENGINE_EACH_1(macro, with, x, ...) macro(with, x) __VA_OPT__(ENGINE_EACH_2(macro, with, __VA_ARGS__))
#define ENGINE_EACH_2(macro, with, x, ...) macro(with, x) __VA_OPT__(ENGINE_EACH_3(macro, with, __VA_ARGS__))
#define ENGINE_EACH_3(macro, with, x, ...) macro(with, x) __VA_OPT__(ENGINE_EACH_4(macro, with, __VA_ARGS__))
#define ENGINE_EACH_4(macro, with, x, ...) macro(with, x) __VA_OPT__(ENGINE_EACH_5(macro, with, __VA_ARGS__))
#define ENGINE_EACH_5(macro, with, x, ...) macro(with, x) __VA_OPT__(ENGINE_EACH_6(macro, with, __VA_ARGS__))
#define ENGINE_EACH_6(macro, with, x, ...) macro(with, x) __VA_OPT__(ENGINE_EACH_7(macro, with, __VA_ARGS__))
#define ENGINE_EACH_7(macro, with, x, ...) macro(with, x) __VA_OPT__(ENGINE_EACH_8(macro, with, __VA_ARGS__))
#define ENGINE_EACH_8(macro, with, x, ...) macro(with, x) __VA_OPT__(ENGINE_EACH_9(macro, with, __VA_ARGS__))
#define ENGINE_EACH_9(macro, with, x, ...) macro(with, x) __VA_OPT__(ENGINE_EACH_10(macro, with, __VA_ARGS__))
#define ENGINE_EACH_10(macro, with, x, ...) \
  macro(with, x) __VA_OPT__(ENGINE_EACH_11(macro, with, __VA_ARGS__))
#define ENGINE_EACH_11(macro, with, x, ...) \
  macro(with, x) __VA_OPT__(ENGINE_EACH_12(macro, with, __VA_ARGS__))
#define ENGINE_EACH_12(macro, with, x, ...) \
  macro(with, x) __VA_OPT__(ENGINE_EACH_13(macro, with, __VA_ARGS__))
#define ENGINE_EACH_13(macro, with, x, ...) \
  macro(with, x) __VA_OPT__(ENGINE_EACH_14(macro, with, __VA_ARGS__))
#define ENGINE_EACH_14(macro, with, x, ...) \
  macro(with, x) __VA_OPT__(ENGINE_EACH_15(macro, with, __VA_ARGS__))
// In this scan ENGINE_EACH_AGAIN is followed by a name and not by a parenthesis, so it isn't
// called until the next scan finds the parentheses written out.
#define ENGINE_EACH_15(macro, with, x, ...) \
  macro(with, x) __VA_OPT__(ENGINE_EACH_AGAIN ENGINE_PARENS(macro, with, __VA_ARGS__))
#define ENGINE_EACH_AGAIN() ENGINE_EACH_0
#define ENGINE_PARENS ()
