// Each fuzz program is a table of readers, which it returns from Readers(). In the preset `fuzz`, guided.cpp
// passes them inputs that libFuzzer generates from their seeds. In all other builds, seeds_once.cpp only
// passes them the seeds.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "tests/support/folders.h"

namespace fuzz {

using Input = std::span<const std::uint8_t>;

struct Reader {
  std::string name;
  // Returns true if the input has passed all checks and was used. An exception counts as an error.
  std::function<bool(Input)> read;
  std::vector<std::string> seeds;  // valid inputs
};

std::vector<Reader> Readers();

inline std::string SeedOf(Input bytes) {
  return std::string(base::AsText(bytes));
}

// Reads a file by its path in the checkout.
inline std::string SeedFile(std::string_view path) {
  return base::ReadText(test::CheckoutFolder() / path).value();
}

}  // namespace fuzz
