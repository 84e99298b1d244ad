#pragma once

// Marks the place where an engine that isn't built yet will do its work; until then its result is empty.
// A search for this name lists what is left.
inline void NotBuiltYet(const char* /*engine*/) {}
