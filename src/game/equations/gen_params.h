// What the generator makes a grid of. A level code is its nine bytes in Base64.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace game {

// Numbers of bits. SymOptB turns a mirror into a point reflection, and two mirrors into a quarter turn;
// SymOptA only travels along.
enum class SymOptions { SymX = 0, SymY = 1, SymOptA = 2, SymOptB = 3 };

struct MpGenParams {
  static constexpr float EmptyPercMul = 0.05f;

  std::int32_t seed = 0;  // 0: another one each time
  std::uint8_t size = 11;
  std::uint8_t symOpts = 0;
  std::uint8_t emptyPerc = 0;  // in units of EmptyPercMul
  std::uint8_t maxValue = 0;
  std::uint8_t maxLenght = 0;  // the most numbers of one equation, with its result

  std::string Encode() const;
  static std::optional<MpGenParams> Decode(std::string_view code);
  static std::uint8_t PackSymOptions(bool symX, bool symY, bool symOptA, bool symOptB);
  bool If(SymOptions option) const { return symOpts >> static_cast<int>(option) & 1; }
  // The generator takes no others.
  bool IsWithinLimits() const;

  friend bool operator==(const MpGenParams&, const MpGenParams&) = default;
};

}  // namespace game
