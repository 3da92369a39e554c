#pragma once
// Tests share one process, the program has one of its own: what only the end of a process clears would reach
// the tests that follow, and they come in any order.

// Clears it. Each test begins so; one that starts the program again calls it in between.
void beginLikeNewProcess();
