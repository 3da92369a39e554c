/*
 * Stores each error with its JSON line, so reading can continue.
 */
#include "engine/object/plain_reader.h"

namespace engine {

void PlainReader::fail(const Json& where, const std::string& what) { errors.push_back({where.line(), what}); }

}  // namespace engine
