/*
 * Packs the generation parameters into a level code and back; Decode() checks only the length, so
 * the limits need a separate call to IsWithinLimits().
 */
#include "game/equations/gen_params.h"

#include <array>

#include "base/base64.h"
#include "base/little_endian.h"

namespace game {

std::string MpGenParams::Encode() const {
  std::array<std::uint8_t, 9> bytes{0, 0, 0, 0, size, symOpts, emptyPerc, maxValue, maxLenght};
  base::StoreNumber(bytes.data(), seed);
  return base::ToBase64(bytes);
}

std::optional<MpGenParams> MpGenParams::Decode(std::string_view code) {
  const base::Bytes bytes = base::FromBase64(code).value_or(base::Bytes());
  // Text that isn't valid Base64 ends here too, as empty data. Bytes after the ninth are ignored.
  if (bytes.size() < 9) return std::nullopt;
  return MpGenParams{
      base::LoadNumber<std::int32_t>(bytes.data()), bytes[4], bytes[5], bytes[6], bytes[7], bytes[8]};
}

std::uint8_t MpGenParams::PackSymOptions(bool symX, bool symY, bool symOptA, bool symOptB) {
  return static_cast<std::uint8_t>(symX | symY << 1 | symOptA << 2 | symOptB << 3);
}

bool MpGenParams::IsWithinLimits() const {
  // An odd size puts numbers on both outer edges: columns 0, 2 and 4 for size 5.
  return size % 2 == 1 && size >= 5 && size <= 33 && maxValue >= 2 && maxLenght >= 3;
}

}  // namespace game
