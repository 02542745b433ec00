// The parameters for generating a grid. A level code contains them as nine bytes in Base64.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace game {

// Bit numbers in `symOpts`. SymX and SymY mirror the grid. With SymOptB, the grid is rotated instead: by 180
// degrees if either SymX or SymY is set, and by 90 degrees if both are. SymOptA has no effect.
enum class SymOptions { SymX = 0, SymY = 1, SymOptA = 2, SymOptB = 3 };

struct MpGenParams {
  static constexpr float EmptyPercMul = 0.05f;

  std::int32_t seed = 0;  // 0 means a random seed
  std::uint8_t size = 11;
  std::uint8_t symOpts = 0;
  std::uint8_t emptyPerc = 0;  // the fraction of numbers to leave out, in units of EmptyPercMul
  std::uint8_t maxValue = 0;
  std::uint8_t maxLenght = 0;  // how many numbers an equation may have, including its result

  std::string Encode() const;
  static std::optional<MpGenParams> Decode(std::string_view code);
  static std::uint8_t PackSymOptions(bool symX, bool symY, bool symOptA, bool symOptB);
  bool If(SymOptions option) const { return symOpts >> static_cast<int>(option) & 1; }
  // Returns false if the generator doesn't support these parameters.
  bool IsWithinLimits() const;

  friend bool operator==(const MpGenParams&, const MpGenParams&) = default;
};

}  // namespace game
