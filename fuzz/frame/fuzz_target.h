// Each fuzzer except `fuzz_game` has a table of fuzz targets, which are functions that read one kind of
// input. With the preset `fuzz`, their inputs come from libFuzzer. With all other presets, they only read
// valid examples (seeds).
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "tests/support/folders.h"

namespace fuzz {

using FuzzInput = std::span<const std::uint8_t>;

struct FuzzTarget {
  std::string name;
  // Returns true if the input was accepted as valid. An exception counts as an error.
  std::function<bool(FuzzInput)> read;
  std::vector<std::string> seeds;  // valid inputs
};

std::vector<FuzzTarget> ListFuzzTargets();

inline std::string ToFuzzerSeed(FuzzInput bytes) {
  return std::string(base::AsText(bytes));
}

// Reads a file. The path is relative to the project folder.
inline std::string ReadSeedFile(std::string_view path) {
  return base::ReadText(test::CheckoutFolder() / path).value();
}

}  // namespace fuzz
