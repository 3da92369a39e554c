#pragma once

// For tests: an attack can be evaded from the moment it begins. Whoever sets it takes it back.
inline bool easyEvade = false;
