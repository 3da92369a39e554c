// What the sanitizers' build asks the program itself. Other builds never call it.

extern "C" {

// Leaks of system libraries: of the graphics driver, and of what only a program with a real window meets.
const char* __lsan_default_suppressions() { return "leak:libgallium\nleak:libdbus-1.so\n"; }

}  // extern "C"
