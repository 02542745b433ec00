// Damages a file or an answer so that it keeps its form and gets past the parser: one value becomes absurd,
// goes, or comes twice. It tells the form by itself (package, container of records, object graph, JSON, other
// text) and reaches into what is packed within.
#pragma once

#include <string>

#include "base/random.h"
#include "core/json/json_value.h"

namespace fuzz {

std::string Damage(std::string_view content, base::Random& random);
core::Json DamageValue(const core::Json& value, base::Random& random);

// A text with its Unix times in milliseconds.
std::string InMilliseconds(std::string_view text);

inline bool OneIn(int cases, base::Random& random) {
  return random.Range(0, cases) == 0;
}

// Of a list that is not empty.
template <class List>
auto& AnyOf(List& list, base::Random& random) {
  return std::data(list)[random.Range(0, static_cast<int>(std::size(list)))];
}

}  // namespace fuzz
