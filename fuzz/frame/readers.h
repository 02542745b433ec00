// A fuzz program is a table of readers. guided.cpp feeds them what libFuzzer makes of their seeds,
// seeds_once.cpp only the seeds.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "tests/support/folders.h"

namespace fuzz {

using Input = std::span<const std::uint8_t>;

struct Reader {
  std::string name;
  // True when the input got past all checks and was used. Whatever escapes is a fault.
  std::function<bool(Input)> read;
  std::vector<std::string> seeds;  // sound inputs
};

std::vector<Reader> Readers();

inline std::string SeedOf(Input bytes) {
  return std::string(base::AsText(bytes));
}

// By its path in the checkout.
inline std::string SeedFile(std::string_view path) {
  return base::ReadText(test::CheckoutFolder() / path).value();
}

}  // namespace fuzz
