// Damages a file or a response, but mostly keeps its format valid, so that the parser accepts it. Usually,
// one value is replaced with an absurd one, removed or duplicated.
#pragma once

#include <string>

#include "base/random.h"
#include "core/json/json_value.h"

namespace fuzz {

std::string Damage(std::string_view content, base::Random& random);
core::Json DamageValue(const core::Json& value, base::Random& random);

// Converts all Unix timestamps in `text` from seconds to milliseconds. Each number with ten digits is treated
// as a timestamp.
std::string ConvertTimesToMilliseconds(std::string_view text);

inline bool OneIn(int cases, base::Random& random) {
  return random.Range(0, cases) == 0;
}

// Returns a random item of a list, which must not be empty.
template <class List>
auto& ChooseFrom(List& list, base::Random& random) {
  return std::data(list)[random.Range(0, static_cast<int>(std::size(list)))];
}

}  // namespace fuzz
