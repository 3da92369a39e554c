#pragma once
// ENGINE_FOR_EACH(macro, a, b, ...) writes macro(a) macro(b) ... for up to some 1,300 arguments.

#define ENGINE_PARENS ()
#define ENGINE_EXPAND(...) ENGINE_EXPAND5(ENGINE_EXPAND5(ENGINE_EXPAND5(ENGINE_EXPAND5(__VA_ARGS__))))
#define ENGINE_EXPAND5(...) ENGINE_EXPAND4(ENGINE_EXPAND4(ENGINE_EXPAND4(ENGINE_EXPAND4(__VA_ARGS__))))
#define ENGINE_EXPAND4(...) ENGINE_EXPAND3(ENGINE_EXPAND3(ENGINE_EXPAND3(ENGINE_EXPAND3(__VA_ARGS__))))
#define ENGINE_EXPAND3(...) ENGINE_EXPAND2(ENGINE_EXPAND2(ENGINE_EXPAND2(ENGINE_EXPAND2(__VA_ARGS__))))
#define ENGINE_EXPAND2(...) ENGINE_EXPAND1(ENGINE_EXPAND1(ENGINE_EXPAND1(ENGINE_EXPAND1(__VA_ARGS__))))
#define ENGINE_EXPAND1(...) __VA_ARGS__

// Every round reads the whole result again, which costs compile time. Few rounds do for up to 16 arguments,
// as most lists have them.
#define ENGINE_EXPANDER(...) ENGINE_EXPANDER_BY(ENGINE_17TH(__VA_ARGS__, , , , , , , , , , , , , , , , , ))
#define ENGINE_17TH(a, b, c, d, e, f, g, h, i, j, k, l, m, n, o, p, q, ...) q
#define ENGINE_EXPANDER_BY(...) ENGINE_EXPANDER_BY_NOW(__VA_ARGS__)
#define ENGINE_EXPANDER_BY_NOW(...) ENGINE_FIRST(__VA_OPT__(ENGINE_EXPAND, ) ENGINE_EXPAND3, )
#define ENGINE_FIRST(first, ...) first

#define ENGINE_FOR_EACH(macro, ...) \
  __VA_OPT__(ENGINE_EXPANDER(__VA_ARGS__)(ENGINE_FOR_EACH_STEP(macro, __VA_ARGS__)))
#define ENGINE_FOR_EACH_STEP(macro, first, ...) \
  macro(first) __VA_OPT__(ENGINE_FOR_EACH_AGAIN ENGINE_PARENS(macro, __VA_ARGS__))
#define ENGINE_FOR_EACH_AGAIN() ENGINE_FOR_EACH_STEP

// The same with one argument more that every call gets first.
#define ENGINE_FOR_EACH_WITH(macro, with, ...) \
  __VA_OPT__(ENGINE_EXPANDER(__VA_ARGS__)(ENGINE_FOR_EACH_WITH_STEP(macro, with, __VA_ARGS__)))
#define ENGINE_FOR_EACH_WITH_STEP(macro, with, first, ...) \
  macro(with, first) __VA_OPT__(ENGINE_FOR_EACH_WITH_AGAIN ENGINE_PARENS(macro, with, __VA_ARGS__))
#define ENGINE_FOR_EACH_WITH_AGAIN() ENGINE_FOR_EACH_WITH_STEP
